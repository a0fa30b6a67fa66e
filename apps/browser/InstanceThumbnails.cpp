#include "apps/browser/InstanceThumbnails.h"

#include <wx/filefn.h>

#include "apps/browser/ThumbnailScaling.h"
#include "apps/browser/ThumbnailService.h"
#include "apps/common/InputFiles.h"
#include "datamodel/core/rows/InstanceDataRow.h"
#include "gui/controls/WxText.h"
#include "loading/FirstImage.h"

namespace Browser {

wxString GetSourcePath(const DataModule::InstanceDataRow* row) {
    return row && !row->SourceFile.IsEmpty() ? FromPathBytes(row->SourceFile.GetValue()) : wxString();
}

wxInstanceThumbnailsCtrlBase::wxInstanceThumbnailsCtrlBase(wxWindow* parent, wxWindowID id,
                                                           const wxPoint& position, const wxSize& size,
                                                           long style)
    : wxThumbnailsBase(parent, id, position, size, style) {
    SetBorder(BorderMode::Picture);
    SetThumbnailRenderer(RenderInstanceThumbnail);
}

wxInstanceThumbnailsCtrlBase::~wxInstanceThumbnailsCtrlBase() { StopThumbnailFactory(); }

void wxInstanceThumbnailsCtrlBase::AddInstance(DataModule::InstanceDataRow* row) {
    auto item = CreateInstanceItem(row);
    if (!item) return;
    item->SetOrder(GetItemCount());
    Insert(std::move(item));
}

DataModule::InstanceDataRow* wxInstanceThumbnailsCtrlBase::GetItemRow(int index) const {
    const auto* item = dynamic_cast<const wxInstanceThumbnailItemBase*>(GetItem(index));
    return item ? item->GetRow() : nullptr;
}

std::unique_ptr<wxInstanceThumbnailItemBase> wxInstanceThumbnailsCtrlBase::CreateInstanceItem(
    DataModule::InstanceDataRow* row) {
    const wxString path = GetSourcePath(row);
    if (!wxFileExists(path)) return nullptr;
    return std::make_unique<wxInstanceThumbnailItemBase>(row, ToShownName(path));
}

bool wxInstanceThumbnailsCtrlBase::RenderInstanceThumbnail(wxImage& picture, const wxString& path,
                                                           const wxSize& box) {
    BDImageMemory image;
    return LoadIconOrFirstFrame(ToPathBytes(path), image) &&
           BufferToThumbnail(picture, image, box, ScaleMode::Bicubic) && picture.IsOk();
}

}  // namespace Browser
