#include "shell/KestrinShellTreeView.h"

#include <algorithm>
#include <array>

#include "datamodel/dicomcodec/DicomElementText.h"
#include "datamodel/factory/AdapterFactory.h"
#include "datamodel/values/CharConverter.h"
#include "datamodel/values/TextUtils.h"

namespace Kestrin {
namespace {

using namespace BrelmontDental::DataModule;

// A folder for sequences, a tag for elements, a sheet for items.
// clang-format off
constexpr std::string_view rowPictures[TreeControl::imageSize] = {
    "                " "                " "                ",
    "                " "                " "   ggggggg      ",
    " aaaaaa         " "                " "   gwwwwwgg     ",
    " abbbbba        " "                " "   gwwwwwgwg    ",
    " abbbbbbaaaaaaa " "     dddddddddd " "   gwwwwwgggg   ",
    " abbbbbbbbbbbba " "    deeeeeeeeed " "   gwwwwwwwwg   ",
    " aaaaaaaaaaaaaa " "   deeeeeeeeeed " "   gwhhhhhhwg   ",
    " acccccccccccca " "  dewweeddddeed " "   gwwwwwwwwg   ",
    " acccccccccccca " "  dewweeeeeeeed " "   gwhhhhhhwg   ",
    " acccccccccccca " "   deeeedddeeed " "   gwwwwwwwwg   ",
    " acccccccccccca " "    deeeeeeeeed " "   gwhhhhwwwg   ",
    " acccccccccccca " "     dddddddddd " "   gwwwwwwwwg   ",
    " acccccccccccca " "                " "   gwwwwwwwwg   ",
    " aaaaaaaaaaaaaa " "                " "   gggggggggg   ",
    "                " "                " "                ",
    "                " "                " "                ",
};
// clang-format on

struct Ink {
    char letter;
    std::array<std::uint8_t, 3> blueGreenRed;
};

constexpr Ink inks[] = {
    {' ', {255, 0, 255}},   {'a', {24, 120, 176}}, {'b', {64, 176, 232}},
    {'c', {120, 212, 252}}, {'d', {164, 101, 52}}, {'e', {244, 212, 180}},
    {'g', {112, 108, 104}}, {'h', {72, 156, 64}},  {'w', {255, 255, 255}},
};

DibSection DrawRowPictures() {
    DibSection strip;
    strip.Create(static_cast<int>(rowPictures[0].size()), TreeControl::imageSize, 24);
    for (int y = 0; y < strip.GetHeight(); ++y) {
        std::uint8_t* pixel = strip.GetRow(y);
        for (const char letter : rowPictures[y])
            pixel = std::ranges::copy(std::ranges::find(inks, letter, &Ink::letter)->blueGreenRed, pixel).out;
    }
    return strip;
}

}  // namespace

KestrinShellTreeView::KestrinShellTreeView(TreeControl& tree, bool expand) : m_tree(tree), m_expand(expand) {
    if (!tree.items.empty()) m_openItems.push_back(&tree.items.front());
    tree.images = DrawRowPictures();
}

KestrinShellTreeView::~KestrinShellTreeView() {
    if (!m_tree.items.empty()) m_tree.items.front().isExpanded = true;
}

void KestrinShellTreeView::BeginSequence(const std::string& label, const Columns& columns) {
    m_openItems.push_back(&InsertItem(label + " " + FormatValues(columns, " "), SequenceImage));
}

void KestrinShellTreeView::BeginItem(const std::string& label) {
    m_openItems.push_back(&InsertItem(label, ItemImage));
}

void KestrinShellTreeView::EndLevel() {
    if (!m_openItems.empty()) m_openItems.pop_back();
}

void KestrinShellTreeView::AddElement(const std::string& label, const Columns& columns) {
    InsertItem(label + " " + FormatValues(columns, " "), ElementImage);
}

TreeItem& KestrinShellTreeView::InsertItem(const std::string& text, Image image) {
    std::vector<TreeItem>& siblings = m_openItems.empty() ? m_tree.items : m_openItems.back()->children;
    // What explains a value quotes a code that no table knows as the file has it.
    siblings.push_back({DecodeUndeclaredText(text), image, m_expand});
    return siblings.back();
}

std::string KestrinShellTreeView::FormatValues(const Columns& columns, const std::string& separator) {
    if (columns.size() < 3) return Join(columns, separator);
    Columns shown(columns.begin(), columns.end() - 2);
    const std::string& value = columns[columns.size() - 2];
    const std::string& details = columns.back();
    if (value != details) shown.push_back(MakeDisplayable(value));
    if (!details.empty()) shown.push_back(details);
    return Join(shown, separator);
}

std::string KestrinShellTreeView::MakeDisplayable(const std::string& text) {
    return IsValidUtf8(text) ? text : DicomCodec::ToHexEscapes(text);
}

void FillDataSetTree(TreeControl& tree, const std::string& path) {
    const auto adapter =
        DataAdapterModule::CreateDataAdapter(DataAdapterModule::DataAdapterType::VornexFile, path);
    if (!adapter) return;
    KestrinShellTreeView view(tree, true);
    DicomCodec::DicomTreeDumpDataAdapterCallbackHandler handler(view, "Dicom Data Set");
    adapter->Traverse(handler);
}

}  // namespace Kestrin
