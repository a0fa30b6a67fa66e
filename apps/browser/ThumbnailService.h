#pragma once

// Makes the pictures of the thumbnail grids. A small file is rendered at once. All others wait in one queue,
// which one worker thread serves in the order of arrival; each picture comes back to the control that asked
// as a ThumbnailReadyEvent. Nothing is kept, on disk or here.
//
// Everything is called from the thread of the windows.

#include <wx/event.h>
#include <wx/image.h>

#include <functional>

namespace Browser {

class ThumbnailReadyEvent;
wxDECLARE_EVENT(wxEVT_COMMAND_THUMBNAIL_READY, ThumbnailReadyEvent);

// Its string is the path that was asked for.
class ThumbnailReadyEvent : public wxThreadEvent {
  public:
    // Copies the pixels: the counter of a shared image does not bear two threads.
    ThumbnailReadyEvent(const wxString& path, const wxImage& picture);

    const wxImage& GetPicture() const { return m_picture; }
    wxEvent* Clone() const override { return new ThumbnailReadyEvent(GetString(), m_picture); }

  private:
    wxImage m_picture;
};

struct ThumbInfo {
    wxString path;
    wxEvtHandler* control = nullptr;
    wxSize box;
};

// Runs on both threads, at the same time. One that throws has failed.
using ThumbnailRenderer = std::function<bool(wxImage& picture, const wxString& path, const wxSize& box)>;

// None stands for the default, which reads the image formats that the toolkit has handlers for.
void SetThumbnailRenderer(ThumbnailRenderer renderer);

// The finished picture, or else the loading placeholder and an event later on. Invalid for an empty path.
wxImage GetThumbnail(wxEvtHandler* control, const wxString& path, const wxSize& box);
// Gives the loading placeholder. A request that waits already for the same path and control serves both.
wxImage RequestThumbnail(ThumbInfo request);

// Drops the waiting requests of a control, or of all for null. The one in progress is still answered.
void CancelThumbnailRequests(const wxEvtHandler* control);
// For a control that is about to die: not even the request in progress is answered.
void ForgetThumbnailControl(const wxEvtHandler& control);
// Drops all requests and waits for the worker to end; it posts nothing more. A new request starts it again.
void StopThumbnailFactory();

const wxImage& GetLoadingImage();
// Comes in place of a picture that could not be made.
const wxImage& GetFailedImage();

}  // namespace Browser
