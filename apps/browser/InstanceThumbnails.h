#pragma once

// The thumbnail grid for instances of a data set: a cell for each one whose file exists. The grid points into
// the data set: clear it before the rows go.

#include "apps/browser/ThumbnailGrid.h"

namespace BrelmontDental::DataModule {
class InstanceDataRow;
}
namespace DataModule = BrelmontDental::DataModule;

namespace Browser {

// The file that an instance was read from, as the grid names it. Empty without one, and for null.
wxString GetSourcePath(const DataModule::InstanceDataRow* row);

class wxInstanceThumbnailItemBase : public wxThumbnailItem {
  public:
    wxInstanceThumbnailItemBase(DataModule::InstanceDataRow* row, const wxString& label)
        : wxThumbnailItem(GetSourcePath(row), label), m_row(row) {}

    DataModule::InstanceDataRow* GetRow() const { return m_row; }

  private:
    DataModule::InstanceDataRow* m_row;
};

class wxInstanceThumbnailsCtrlBase : public wxThumbnailsBase {
  public:
    // Installs RenderInstanceThumbnail in the thumbnail service; the destructor stops that service.
    wxInstanceThumbnailsCtrlBase(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                                 long style);
    ~wxInstanceThumbnailsCtrlBase() override;

    void AddInstance(DataModule::InstanceDataRow* row);
    // Null outside the items.
    DataModule::InstanceDataRow* GetItemRow(int index) const;

    // The icon of a file, or else its first frame. Any thread may call it.
    static bool RenderInstanceThumbnail(wxImage& picture, const wxString& path, const wxSize& box);

  protected:
    // Null for a row that gets no cell.
    virtual std::unique_ptr<wxInstanceThumbnailItemBase> CreateInstanceItem(DataModule::InstanceDataRow* row);
};

}  // namespace Browser
