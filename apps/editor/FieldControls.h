#pragma once

// The fields of the panels: a check box in front of an editor. The box says that the field is to be written.
// An edit ticks it, SetValue never does, and unticking brings back the value of SetValue, the loaded one.
//
// A field that is ticked but still shows the loaded value gives exactly that value back, with whatever it
// holds that the editor cannot show.

#include <wx/panel.h>

#include <functional>

#include "apps/editor/FilteredTextCtrl.h"
#include "datamodel/codes/CodedValue.h"
#include "datamodel/codes/Modality.h"
#include "datamodel/codes/PatientTerms.h"
#include "datamodel/values/DateTime.h"
#include "datamodel/values/PersonName.h"

class wxCheckBox;
class wxComboBox;

namespace Editor {

namespace DataModule = BrelmontDental::DataModule;

// A field that shows a text, which can be copied but not changed. The style is that of a text control.
wxTextCtrl* NewReadOnlyText(wxWindow* parent, wxWindowID id = wxID_ANY, long style = 0);
// Makes a field of several lines large enough to show all of the sample, wrapped at the width of half a UID.
void MakeRoomFor(wxTextCtrl& field, const wxString& sample);

class FieldCtrl : public wxPanel {
  public:
    bool IsFieldChecked() const;

  protected:
    FieldCtrl(wxWindow* parent, wxWindowID id, bool isMultiLine = false);

    void AddEditor(wxWindow* editor, int proportion = 1);
    // The button that opens the field's dialog.
    void AddButton(std::function<void()> onButton);
    void Tick();
    virtual void ShowLoadedValue() = 0;

  private:
    wxCheckBox* m_check;
};

class MordalTextCtrl : public FieldCtrl {
  public:
    // The style is that of a text control.
    MordalTextCtrl(wxWindow* parent, wxWindowID id, TextFilter filter = TextFilter::SingleValue,
                   long style = 0);

    void MakeRoomFor(const wxString& sample) { Editor::MakeRoomFor(*m_text, sample); }

    void SetValue(const DataModule::WStringDataType& value);
    // As if the user had typed it.
    void SetValueAndTick(const DataModule::WStringDataType& value);
    // Never without a value: an empty field gives an empty text.
    DataModule::WStringDataType GetValue() const;

  private:
    void ShowLoadedValue() override;

    FilteredTextCtrl* m_text;
    DataModule::WStringDataType m_loaded;
    // As the control holds it.
    wxString m_loadedText;
};

class MordalPersonNameCtrl : public FieldCtrl {
  public:
    MordalPersonNameCtrl(wxWindow* parent, wxWindowID id);

    void SetValue(const DataModule::PersonNameDataType& name);
    const DataModule::PersonNameDataType& GetValue() const { return m_current; }

  private:
    void ShowValue(const DataModule::PersonNameDataType& name);
    void ShowLoadedValue() override { ShowValue(m_loaded); }
    void OnButton();

    wxTextCtrl* m_text;
    DataModule::PersonNameDataType m_loaded;
    DataModule::PersonNameDataType m_current;
};

class MordalDateCtrl : public FieldCtrl {
  public:
    MordalDateCtrl(wxWindow* parent, wxWindowID id) : MordalDateCtrl(parent, id, false) {}

    void SetValue(const DataModule::DateTimeDataType& value);
    const DataModule::DateTimeDataType& GetValue() const { return m_current; }

  protected:
    MordalDateCtrl(wxWindow* parent, wxWindowID id, bool withTime);

  private:
    void ShowValue(const DataModule::DateTimeDataType& value);
    void ShowLoadedValue() override { ShowValue(m_loaded); }
    void OnButton();

    wxTextCtrl* m_date;
    // Null for a date alone.
    wxTextCtrl* m_time;
    DataModule::DateTimeDataType m_loaded;
    DataModule::DateTimeDataType m_current;
};

class MordalDateTimeCtrl : public MordalDateCtrl {
  public:
    MordalDateTimeCtrl(wxWindow* parent, wxWindowID id) : MordalDateCtrl(parent, id, true) {}
};

// A choice among the terms of a list, in alphabetical order.
class MordalComboBox : public FieldCtrl {
  protected:
    MordalComboBox(wxWindow* parent, wxWindowID id, const DataModule::CodeList& terms);

    void SetLoadedTerm(int term);
    int GetTerm() const;
    bool ShowsLoadedTerm() const { return GetTerm() == m_loadedTerm; }

  private:
    int GetTermAt(unsigned int item) const;
    void ShowLoadedValue() override;

    wxComboBox* m_combo;
    int m_loadedTerm = 0;
};

// A code that the list does not know shows as its unknown term, and so does a missing one.
template <typename Terms>
class CodedValueCtrl : public MordalComboBox {
  public:
    using Value = DataModule::CodedStringDataType<typename Terms::Enum>;

    CodedValueCtrl(wxWindow* parent, wxWindowID id) : MordalComboBox(parent, id, Terms::Codes) {}

    void SetValue(const Value& value) {
        m_loaded = value;
        SetLoadedTerm(value.IsEmpty() ? Terms::Unknown : value.GetValue());
    }
    Value GetValue() const {
        return ShowsLoadedTerm() ? m_loaded : Value(static_cast<typename Terms::Enum>(GetTerm()));
    }

  private:
    Value m_loaded;
};

using MordalSexCtrl = CodedValueCtrl<DataModule::Sex>;
using MordalModalityCtrl = CodedValueCtrl<DataModule::Modality>;

}  // namespace Editor
