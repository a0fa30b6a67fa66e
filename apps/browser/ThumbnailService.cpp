#include "apps/browser/ThumbnailService.h"

#include <wx/log.h>

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <mutex>
#include <thread>

#include "apps/browser/Pictures.h"
#include "apps/browser/ThumbnailScaling.h"
#include "gui/controls/WxText.h"

namespace Browser {

wxDEFINE_EVENT(wxEVT_COMMAND_THUMBNAIL_READY, ThumbnailReadyEvent);

ThumbnailReadyEvent::ThumbnailReadyEvent(const wxString& path, const wxImage& picture)
    : wxThreadEvent(wxEVT_COMMAND_THUMBNAIL_READY, 0),
      m_picture(picture.IsOk() ? picture.Copy() : wxImage()) {
    SetString(path.Clone());
}

namespace {

constexpr std::uintmax_t quickLoadLimit = 100 * 1024;

bool RenderImageFile(wxImage& picture, const wxString& path, const wxSize& box) {
    const wxLogNull quiet;
    if (!picture.LoadFile(path)) return false;
    const wxSize size = FitThumbnailSize(picture.GetSize(), box, 0);
    picture.Rescale(size.x, size.y, wxIMAGE_QUALITY_HIGH);
    return true;
}

// Invalid on failure.
wxImage Render(const ThumbnailRenderer& renderer, const ThumbInfo& request) {
    try {
        if (wxImage picture; renderer(picture, request.path, request.box)) return picture;
    } catch (...) {
        // A damaged file costs its picture, not the program.
    }
    return {};
}

class wxThumbnailFactory {
  public:
    ~wxThumbnailFactory() { Stop(); }

    ThumbnailRenderer GetRenderer() {
        const std::lock_guard lock(m_mutex);
        return m_renderer ? m_renderer : RenderImageFile;
    }

    void SetRenderer(ThumbnailRenderer renderer) {
        const std::lock_guard lock(m_mutex);
        m_renderer = std::move(renderer);
    }

    void Add(ThumbInfo request) {
        const std::lock_guard lock(m_mutex);
        const auto isSame = [&](const ThumbInfo& waiting) {
            return waiting.control == request.control && waiting.path == request.path;
        };
        if (std::ranges::any_of(m_queue, isSame)) return;
        m_queue.push_back(std::move(request));
        if (!m_worker.joinable()) StartWorker();
        m_changed.notify_one();
    }

    void Cancel(const wxEvtHandler* control, bool alsoInProgress) {
        const std::lock_guard lock(m_mutex);
        std::erase_if(m_queue,
                      [&](const ThumbInfo& waiting) { return !control || waiting.control == control; });
        if (alsoInProgress && m_receiver == control) m_receiver = nullptr;
    }

    void Stop() {
        {
            const std::lock_guard lock(m_mutex);
            m_queue.clear();
            m_receiver = nullptr;
            m_stopping = true;
        }
        m_changed.notify_one();
        if (m_worker.joinable()) m_worker.join();
    }

  private:
    void StartWorker() {
        m_stopping = false;
        m_failedImage = GetFailedImage().Copy();
        try {
            m_worker = std::thread(&wxThumbnailFactory::ThumbnailWorkerEntry, this);
        } catch (const std::system_error&) {
            // The requests wait, and the next one tries again.
        }
    }

    void ThumbnailWorkerEntry() {
        std::unique_lock lock(m_mutex);
        while (true) {
            m_changed.wait(lock, [this] { return m_stopping || !m_queue.empty(); });
            if (m_stopping) return;
            const ThumbInfo request = std::move(m_queue.front());
            m_queue.pop_front();
            m_receiver = request.control;
            lock.unlock();
            const wxImage picture = Render(GetRenderer(), request);
            lock.lock();
            // Under the lock, so that the control cannot die between the test and the posting.
            if (!m_receiver) continue;
            wxQueueEvent(m_receiver,
                         new ThumbnailReadyEvent(request.path, picture.IsOk() ? picture : m_failedImage));
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_changed;
    std::deque<ThumbInfo> m_queue;
    wxEvtHandler* m_receiver = nullptr;  // of the request in progress
    bool m_stopping = false;
    ThumbnailRenderer m_renderer;
    wxImage m_failedImage;  // the worker's own copy
    std::thread m_worker;
};

wxThumbnailFactory& GetFactory() {
    static wxThumbnailFactory factory;
    return factory;
}

wxImage QuickLoadThumbnail(const ThumbInfo& request) {
    std::error_code error;
    const std::uintmax_t size = std::filesystem::file_size(ToPathBytes(request.path), error);
    return !error && size < quickLoadLimit ? Render(GetFactory().GetRenderer(), request) : wxImage();
}

}  // namespace

void SetThumbnailRenderer(ThumbnailRenderer renderer) { GetFactory().SetRenderer(std::move(renderer)); }

wxImage GetThumbnail(wxEvtHandler* control, const wxString& path, const wxSize& box) {
    if (path.empty()) return {};
    const ThumbInfo request{path, control, box};
    const wxImage picture = QuickLoadThumbnail(request);
    return picture.IsOk() ? picture : RequestThumbnail(request);
}

wxImage RequestThumbnail(ThumbInfo request) {
    GetFactory().Add(std::move(request));
    return GetLoadingImage();
}

void CancelThumbnailRequests(const wxEvtHandler* control) { GetFactory().Cancel(control, false); }

void ForgetThumbnailControl(const wxEvtHandler& control) { GetFactory().Cancel(&control, true); }

void StopThumbnailFactory() { GetFactory().Stop(); }

const wxImage& GetLoadingImage() {
    static const wxImage image = GetPictureImage(Picture::Loading);
    return image;
}

const wxImage& GetFailedImage() {
    static const wxImage image = GetPictureImage(Picture::Failed);
    return image;
}

}  // namespace Browser
