#pragma once

// One cell of a thumbnail grid: the picture of a file, and a label that is wrapped below it.

#include <wx/bitmap.h>
#include <wx/image.h>

#include <functional>
#include <vector>

class wxEvtHandler;

namespace Browser {

class wxThumbnailItem {
  public:
    // For each character of a text, the width from its start to the end of that character.
    using TextMeasure = std::function<std::vector<int>(const wxString& text)>;

    wxThumbnailItem(const wxString& path, const wxString& label) : m_path(path), m_label(label) {}
    virtual ~wxThumbnailItem() = default;

    const wxString& GetFilename() const { return m_path; }
    void SetFilename(const wxString& path);
    void SetPicture(const wxImage& picture);

    int GetOrder() const { return m_order; }
    void SetOrder(int order) { m_order = order; }

    // The picture, as large as fits the box. An item that has none asks the thumbnail service in the name of
    // the control, once, and shows what that gives until SetPicture.
    const wxBitmap& GetBitmap(wxEvtHandler* control, const wxSize& box);

    // Only the first call with a width of 16 or more counts. A line may be one character too wide.
    void WrapLabel(int width, const TextMeasure& measure);
    // None before the label is wrapped.
    int GetLabelLineCount() const;
    // Empty beyond the last line.
    wxString GetLabelLine(int line) const;

  protected:
    // For an item without a file.
    virtual wxImage GetDefaultImage() const;

  private:
    wxImage m_picture;
    wxString m_path;
    int m_order = 0;
    wxBitmap m_bitmap;
    wxString m_label;
    std::vector<std::size_t> m_breaks;  // where the lines start, and the label's length
};

}  // namespace Browser
