#include "shell/host/Commands.h"

#include <dlfcn.h>
#include <png.h>

#include <algorithm>
#include <charconv>
#include <iostream>
#include <sstream>

#include "platform/FileIo.h"
#include "platform/ProgramFolder.h"
#include "shell/host/Desktop.h"
#include "shell/host/Extension.h"

namespace Kestrin {
namespace {

using Arguments = std::vector<std::string>;

enum ExitCode : int { Done = 0, Failure = 1, WrongArguments = 2 };

constexpr char usage[] = R"(Kestrin: DICOM files in the file manager

Usage: Kestrin register                     add thumbnails, columns, menu and property page to Caja
       Kestrin unregister                   take them away again
       Kestrin menu FILE...                 list the entries of "Dicom Tools..." with their numbers
       Kestrin run N FILE...                do what entry N does; results lie beside the files
       Kestrin columns FILE                 print title and value of each column
       Kestrin tip FILE                     print the infotip
       Kestrin page FILE                    print the tree of the property page
       Kestrin thumbnail SIZE OUT.png FILE  save the file's icon, fitted into SIZE x SIZE pixels
)";

ExitCode Fail(const std::string& message) {
    std::cerr << "Kestrin: " << ToOneLine(message) << "\n";
    return Failure;
}

ExitCode FailToRead(const std::string& path) { return Fail("'" + path + "' is no readable DICOM file."); }
ExitCode FailToSelect() { return Fail("There is no DICOM file among the files."); }

std::string Describe(HRESULT result) {
    if (result == E_ACCESSDENIED) return "E_ACCESSDENIED";
    if (result == E_INVALIDARG) return "E_INVALIDARG";
    return result == E_OUTOFMEMORY ? "E_OUTOFMEMORY" : "E_FAIL";
}

template <typename Number>
bool ReadNumber(const std::string& text, Number& number) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

ExitCode Register(const Extension& extension, const Arguments&) {
    if (const HRESULT result = extension.Register(); Failed(result))
        return Fail("Cannot register: the registry cannot be written (" + Describe(result) + ").");
    const Desktop desktop(Platform::ProgramFolder());
    if (!desktop.AddThumbnailer())
        return Fail("Cannot write '" + desktop.GetThumbnailerEntry().string() + "'.");
    if (desktop.LinkModule(desktop.GetSharedLink())) {
        std::cout << "Registered. Caja loads the extension when it starts again (caja -q).\n";
        return Done;
    }
    // The line names a link and not the module itself, so that it does nothing after unregistering.
    if (!desktop.LinkModule(desktop.GetOwnLink()))
        return Fail("Cannot write '" + desktop.GetOwnLink().string() + "'.");
    std::cout << "Registered, but '" << desktop.GetSharedLink().string() << "' may not be written.\n"
              << "Put this line into ~/.profile and log in again:\n"
              << "export CAJA_EXTENSION_DIRS=" << QuoteWord(desktop.GetOwnLink().parent_path()) << "\n";
    return Done;
}

ExitCode Unregister(const Extension& extension, const Arguments&) {
    if (const HRESULT result = extension.Unregister(); Failed(result)) {
        return Fail("Cannot unregister: not registered, or the registry cannot be written (" +
                    Describe(result) + ").");
    }
    const Desktop desktop(Platform::ProgramFolder());
    ExitCode code = Done;
    if (!desktop.RemoveThumbnailer())
        code = Fail("Cannot remove '" + desktop.GetThumbnailerEntry().string() + "'.");
    for (const std::filesystem::path& link : {desktop.GetOwnLink(), desktop.GetSharedLink()})
        if (!Desktop::UnlinkModule(link)) code = Fail("Cannot remove '" + link.string() + "'.");
    if (code == Done) std::cout << "Unregistered.\n";
    return code;
}

ExitCode PrintMenu(const Extension& extension, const Arguments& files) {
    const auto tools = extension.Select(files).As<IContextMenu>();
    if (!tools) return FailToSelect();
    for (const MenuItem& entry : GetMenu(tools)) {
        std::cout << entry.text << "\n";
        for (const MenuItem& item : entry.submenu) {
            if (item.isSeparator)
                std::cout << "-\n";
            else
                std::cout << item.id << "\t" << item.text << (item.isGreyed ? " (greyed)" : "") << "\n";
        }
    }
    return Done;
}

ExitCode RunVerb(const Extension& extension, const Arguments& arguments) {
    std::uint32_t verb = 0;
    if (!ReadNumber(arguments[0], verb)) return WrongArguments;
    const auto tools = extension.Select({arguments.begin() + 1, arguments.end()}).As<IContextMenu>();
    if (!tools) return FailToSelect();
    const HRESULT result = tools->InvokeCommand(verb);
    if (!Failed(result)) return Done;
    return Fail("There is no entry " + arguments[0] + ", or its program does not start (" + Describe(result) +
                ").");
}

ExitCode PrintColumns(const Extension& extension, const Arguments& files) {
    const std::vector<std::string> values = extension.ReadColumns({files[0]});
    if (values.empty()) return FailToRead(files[0]);
    for (std::size_t i = 0; i < values.size(); ++i)
        std::cout << extension.GetColumns()[i].title << "\t" << values[i] << "\n";
    return Done;
}

ExitCode PrintTip(const Extension& extension, const Arguments& files) {
    const auto info = extension.Load(files[0]).As<IQueryInfo>();
    char* tip = nullptr;
    if (!info || Failed(info->GetInfoTip(0, &tip))) return FailToRead(files[0]);
    const std::unique_ptr<char, void (*)(void*)> owner(tip, std::free);
    std::istringstream lines(tip);
    for (std::string line; std::getline(lines, line);) std::cout << ToOneLine(line) << "\n";
    return Done;
}

void PrintItems(const std::vector<TreeItem>& items, const std::string& indent) {
    for (const TreeItem& item : items) {
        std::cout << indent << ToOneLine(item.text) << "\n";
        PrintItems(item.children, indent + "  ");
    }
}

ExitCode PrintPage(const Extension& extension, const Arguments& files) {
    const std::vector<ComPtr<IPropertyPage>> pages = extension.GetPages(files);
    if (pages.empty()) return FailToRead(files[0]);
    std::cout << ToOneLine(pages[0]->GetTitle()) << "\n" << ToOneLine(pages[0]->GetPath()) << "\n";
    PrintItems(pages[0]->GetTree().items, "");
    return Done;
}

// Whatever the name: the desktop chooses one without an extension.
bool WritePng(const std::string& path, const DibSection& bitmap) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = bitmap.GetWidth();
    image.height = bitmap.GetHeight();
    image.format = bitmap.GetBitCount() == 8 ? PNG_FORMAT_GRAY : PNG_FORMAT_BGR;
    std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
    png_alloc_size_t size = bytes.size();
    return png_image_write_to_memory(&image, bytes.data(), &size, 0, bitmap.GetBits().data(),
                                     -bitmap.GetStride(), nullptr) &&
           Platform::WriteFileSafely(path, std::string_view(bytes.data(), size));
}

ExitCode SaveThumbnail(const Extension& extension, const Arguments& arguments) {
    const std::string &output = arguments[1], &path = arguments[2];
    std::int32_t size = 0;
    if (!ReadNumber(arguments[0], size)) return WrongArguments;
    if (Platform::IsSameFile(output, path)) return Fail("The thumbnail would replace '" + path + "'.");
    const auto extractor = extension.Load(path).As<IExtractImage>();
    BitmapHandle bitmap;
    if (!extractor || Failed(extractor->GetLocation({size, size}, 0)) || Failed(extractor->Extract(bitmap)))
        return FailToRead(path);
    if (!bitmap) return Fail("'" + path + "' has no icon that can be shown.");
    return WritePng(output, *bitmap) ? Done : Fail("Cannot write '" + output + "'.");
}

struct Command {
    std::string_view name;
    std::size_t fewestArguments;
    std::size_t mostArguments;
    ExitCode (*run)(const Extension&, const Arguments&);
};

// clang-format off
constexpr Command commands[] = {
    {"register",   0, 0,        Register},
    {"unregister", 0, 0,        Unregister},
    {"menu",       1, SIZE_MAX, PrintMenu},
    {"run",        2, SIZE_MAX, RunVerb},
    {"columns",    1, 1,        PrintColumns},
    {"tip",        1, 1,        PrintTip},
    {"page",       1, 1,        PrintPage},
    {"thumbnail",  3, 3,        SaveThumbnail},
};
// clang-format on

ExitCode Dispatch(const std::string& name, const Arguments& arguments) {
    const Command* const command = std::ranges::find(commands, name, &Command::name);
    if (command == std::end(commands) || arguments.size() < command->fewestArguments ||
        arguments.size() > command->mostArguments)
        return WrongArguments;
    Extension extension;
    if (!extension.Open(Platform::ProgramFolder())) {
        const char* const reason = ::dlerror();
        return Fail(std::string("Cannot load the extension. ") + (reason ? reason : ""));
    }
    return command->run(extension, arguments);
}

}  // namespace

int RunCommand(const Arguments& arguments) {
    ExitCode code = Done;
    if (arguments.empty())
        std::cout << usage;
    else
        code = Dispatch(arguments[0], {arguments.begin() + 1, arguments.end()});
    if (code == WrongArguments) std::cerr << usage;
    return std::cout.flush() ? code : Fail("Cannot write the output.");
}

}  // namespace Kestrin
