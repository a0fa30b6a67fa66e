#pragma once

// How a user interface follows an ImageProcessor: lines that tell how each request went, and the table and
// the window of one step. Derive from it, override the three notifications, and hand it to SetNotifier after
// SetImage. Processor and notifier may end in either order.
//
// A slider goes the other way:
//
//     notifier.SetRequestedRange(low, high) && notifier.ApplyRequestedRange() && processor.Update(false);

#include <deque>
#include <memory>
#include <string>

#include "imaging/luts/BDLut.h"

class ImageProcessor;

class NotifierCallback {
  public:
    NotifierCallback(ImageProcessor* owner, int watchedStep);
    NotifierCallback(const NotifierCallback&) = delete;
    NotifierCallback& operator=(const NotifierCallback&) = delete;
    virtual ~NotifierCallback();

    // There are lines for TakeMessages.
    virtual bool FlushMessages() { return true; }
    // An update has set the table, the range and the windows.
    virtual bool OnLutWindowChanged() { return true; }
    // An update has failed; there is no table and no window.
    virtual bool OnLutWindowReset() { return true; }

    // Null when the processor has ended.
    ImageProcessor* GetOwner() const;
    int GetWatchedStep() const { return m_watchedStep; }

    // Oldest first, each with its line break. Of lines that nobody takes only the latest stay.
    void QueueMessage(std::string text);
    std::deque<std::string> TakeMessages();

    // A copy of the step's table as of the last notification; null when there is none.
    const BDLut* GetLut() const { return m_lut.IsValid() ? &m_lut : nullptr; }
    // False, and no table, for one that is null or invalid.
    bool SetLut(const BDLut* lut);

    // The samples that the image can hold. A minimum above the maximum is refused, and the reverse.
    int GetRangeMin() const { return m_range.low; }
    int GetRangeMax() const { return m_range.high; }
    bool SetRangeMin(int value);
    bool SetRangeMax(int value);

    // The window that the LUT job found by itself.
    int GetDefaultLow() const { return m_default.low; }
    int GetDefaultHigh() const { return m_default.high; }
    void SetDefaultLow(int value) { m_default.low = value; }
    void SetDefaultHigh(int value) { m_default.high = value; }

    // The window of the picture. One that lies wholly outside the range is refused.
    int GetLow() const { return m_window.low; }
    int GetHigh() const { return m_window.high; }
    bool SetWindow(int low, int high) { return SetWithinRange(m_window, low, high); }

    // The window that the user wants, refused in the same way. Once applied it shows with the next update.
    bool SetRequestedRange(int low, int high) { return SetWithinRange(m_requested, low, high); }
    bool ApplyRequestedRange();

  private:
    struct Window {
        int low = 0;
        int high = 0;
    };
    bool SetWithinRange(Window& window, int low, int high) const;

    std::weak_ptr<ImageProcessor*> m_owner;
    const int m_watchedStep;
    std::deque<std::string> m_messages;
    BDLut m_lut;
    Window m_range;
    Window m_default;
    Window m_window;
    Window m_requested;
};
