#include "imaging/bdcodec/BDImageFrontEnds.h"

bool BDImageProgress::OnProgress(int percent) {
    if (m_callback == nullptr || !m_image.IsValid()) return true;
    return m_callback(m_image, static_cast<int>(std::int64_t{m_image.height} * percent / 100), m_user);
}

bool BDImageRowSource::BeginRows(const BDEncoder& encoder) {
    m_interlacer = BDInterlacer(m_buffer, encoder.GetPrecisionShift());
    return m_interlacer.IsValid();
}

bool BDImageRowSource::ReadRow(int row, std::uint8_t* samples, std::size_t bytes) {
    return m_interlacer.Interlace(row, samples, static_cast<std::ptrdiff_t>(bytes), 1);
}

bool BDImageRowSink::BeginRows(const BDDecoder& decoder) {
    if (!m_image.Create(decoder.GetFormat())) return false;
    m_deinterlacer = BDDeinterlacer(m_image);
    return m_deinterlacer.IsValid();
}

bool BDImageRowSink::StoreRow(int row, std::uint8_t* samples, std::size_t bytes) {
    return m_deinterlacer.Deinterlace(row, samples, static_cast<std::ptrdiff_t>(bytes), 1);
}
