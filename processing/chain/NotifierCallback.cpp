#include "processing/chain/NotifierCallback.h"

#include <utility>

#include "processing/chain/ImageProcessor.h"

NotifierCallback::NotifierCallback(ImageProcessor* owner, int watchedStep) : m_watchedStep(watchedStep) {
    if (owner) m_owner = owner->m_self;
}

NotifierCallback::~NotifierCallback() {
    ImageProcessor* owner = GetOwner();
    if (owner && owner->m_notifier == this) owner->m_notifier = nullptr;
}

ImageProcessor* NotifierCallback::GetOwner() const {
    const auto owner = m_owner.lock();
    return owner ? *owner : nullptr;
}

void NotifierCallback::QueueMessage(std::string text) {
    constexpr std::size_t mostLines = 200;
    if (m_messages.size() == mostLines) m_messages.pop_front();
    m_messages.push_back(std::move(text));
}

std::deque<std::string> NotifierCallback::TakeMessages() { return std::exchange(m_messages, {}); }

bool NotifierCallback::SetLut(const BDLut* lut) {
    if (lut && lut->IsValid() && lut->CopyTo(m_lut)) return true;
    m_lut.Release();
    return false;
}

bool NotifierCallback::SetRangeMin(int value) {
    if (value > m_range.high) return false;
    m_range.low = value;
    return true;
}

bool NotifierCallback::SetRangeMax(int value) {
    if (value < m_range.low) return false;
    m_range.high = value;
    return true;
}

bool NotifierCallback::SetWithinRange(Window& window, int low, int high) const {
    if (low > m_range.high || high < m_range.low) return false;
    window = {low, high};
    return true;
}

bool NotifierCallback::ApplyRequestedRange() {
    ImageProcessor* owner = GetOwner();
    return owner && owner->SetStepParameterEx(m_watchedStep, m_requested.low, m_requested.high);
}
