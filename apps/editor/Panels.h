#pragma once

// The six tabs of a page. Five show attributes of the instance or of a row above it in fields; the last has
// options for the new file. A panel scrolls when the window is too small for it.

#include <wx/scrolwin.h>

#include <functional>
#include <vector>

#include "datamodel/core/PatientDataSet.h"
#include "datamodel/values/LutValues.h"

class wxCheckBox;
class wxFlexGridSizer;
class wxTextCtrl;

namespace BrelmontDental::DataModule {
class ImageDataRow;
}

namespace Editor {

namespace DataModule = BrelmontDental::DataModule;

class MordalTextCtrl;

class MordalPanel : public wxScrolledWindow {
  public:
    // Shows the values of the file. False when the instance lacks the panel's row.
    virtual bool Load(const DataModule::InstanceDataRow& instance) = 0;
    // Sets what is ticked in the empty rows of a save, and nothing else.
    virtual bool Store(DataModule::InstanceDataRow& changes) const = 0;

  protected:
    explicit MordalPanel(wxWindow* parent);
};

// Labelled fields, each for one member of a row.
template <typename Row>
class FieldPanel : public MordalPanel {
  protected:
    explicit FieldPanel(wxWindow* parent);

    void AddRow(const wxString& label, wxWindow* window, bool isMultiLine = false);
    void AddSpacerRow();
    template <typename Ctrl, typename Value>
    Ctrl* AddField(const wxString& label, Ctrl* ctrl, Value Row::*member, bool isMultiLine = false);
    void AddText(const wxString& label, wxWindowID id, DataModule::WStringDataType Row::*member);
    void AddDescription(wxWindowID id, DataModule::WStringDataType Row::*member);
    // A field that shows the whole UID, and below it a button with the next identifier that puts a new one of
    // a UidKind into it.
    template <typename Value>
    void AddUid(const wxString& label, wxWindowID id, Value Row::*member, int uidKind, long style = 0);

    // These give false without a row.
    bool LoadFields(const Row* row);
    bool StoreFields(Row* row) const;

  private:
    struct Field {
        std::function<void(const Row&)> load;
        std::function<void(Row&)> store;
    };

    wxFlexGridSizer* m_grid;
    std::vector<Field> m_fields;
};

// The fields of the row that FindRow reaches from an instance.
template <typename Row, Row* (*FindRow)(const DataModule::InstanceDataRow*)>
class ParentRowPanel : public FieldPanel<Row> {
  public:
    bool Load(const DataModule::InstanceDataRow& instance) override {
        return this->LoadFields(FindRow(&instance));
    }
    bool Store(DataModule::InstanceDataRow& changes) const override {
        return this->StoreFields(FindRow(&changes));
    }

  protected:
    using FieldPanel<Row>::FieldPanel;
};

class MordalPatientPanel
    : public ParentRowPanel<DataModule::PatientDataRow, DataModule::GetPatientOfInstance> {
  public:
    explicit MordalPatientPanel(wxWindow* parent);
};

class MordalStudyPanel : public ParentRowPanel<DataModule::StudyDataRow, DataModule::GetStudyOfInstance> {
  public:
    explicit MordalStudyPanel(wxWindow* parent);
};

class MordalSeriesPanel : public ParentRowPanel<DataModule::SeriesDataRow, DataModule::GetSeriesOfInstance> {
  public:
    explicit MordalSeriesPanel(wxWindow* parent);
};

class MordalEquipmentPanel
    : public ParentRowPanel<DataModule::EquipmentDataRow, DataModule::GetEquipmentOfInstance> {
  public:
    explicit MordalEquipmentPanel(wxWindow* parent);
};

// Only an image has comments.
class MordalInstancePanel : public FieldPanel<DataModule::ImageDataRow> {
  public:
    explicit MordalInstancePanel(wxWindow* parent);
    bool Load(const DataModule::InstanceDataRow& instance) override;
    bool Store(DataModule::InstanceDataRow& changes) const override;

  private:
    wxTextCtrl* AddShownText(const wxString& label, wxWindowID id);

    MordalTextCtrl* m_comments;
    wxTextCtrl* m_instanceUid;
    wxTextCtrl* m_sopClass;
    wxTextCtrl* m_transferSyntax;
};

class MordalAdvancedPanel : public MordalPanel {
  public:
    explicit MordalAdvancedPanel(wxWindow* parent);
    bool Load(const DataModule::InstanceDataRow& instance) override;
    // In place of the LUT, the first window of an image shows the whole range of its pixels.
    bool Store(DataModule::InstanceDataRow& changes) const override;

    // The ids of the attributes that the new file is not to have.
    std::vector<int> GetExclusions() const;

  private:
    wxCheckBox* AddOption(wxWindowID id, const wxString& label);

    wxCheckBox* m_removeIcon;
    wxCheckBox* m_convertLut;
    int m_bitsStored = 0;
    DataModule::CoreMultiDataType<DataModule::WindowDataType, unsigned int> m_loadedWindows;
};

}  // namespace Editor
