#include "datamodel/dicomcodec/DeflatedData.h"

#include <zlib.h>

#include <algorithm>
#include <string>
#include <utility>

namespace BrelmontDental::DataModule {
namespace {

constexpr std::size_t blockSize = 1 << 18;

class DeflatingWriter : public Platform::SafeFileWriter {
  public:
    explicit DeflatingWriter(Platform::SafeFileWriter& output) : m_output(output) {
        m_ready = deflateInit2(&m_zip, Z_DEFAULT_COMPRESSION, Z_DEFLATED, -MAX_WBITS, 8,
                               Z_DEFAULT_STRATEGY) == Z_OK;
    }
    ~DeflatingWriter() override {
        if (m_ready) deflateEnd(&m_zip);
    }

    bool Write(const void* data, std::size_t size) override {
        // zlib does not write to its input.
        m_zip.next_in = static_cast<Bytef*>(const_cast<void*>(data));
        while (size != 0) {
            m_zip.avail_in = static_cast<uInt>(std::min(size, blockSize));
            size -= m_zip.avail_in;
            if (!Run(Z_NO_FLUSH)) return false;
        }
        return m_ready;
    }
    bool Seek(std::uint64_t) override { return false; }
    std::uint64_t Tell() const override { return m_zip.total_in; }

    // The packed data has an even length, too.
    bool Finish() { return Run(Z_FINISH) && (m_zip.total_out % 2 == 0 || m_output.Write("", 1)); }

  private:
    bool Run(int flush) {
        if (!m_ready) return false;
        do {
            m_zip.next_out = reinterpret_cast<Bytef*>(m_block.data());
            m_zip.avail_out = static_cast<uInt>(m_block.size());
            deflate(&m_zip, flush);
            if (!m_output.Write(m_block.data(), m_block.size() - m_zip.avail_out)) return false;
        } while (m_zip.avail_out == 0);
        return true;
    }

    Platform::SafeFileWriter& m_output;
    z_stream m_zip{};
    bool m_ready = false;
    std::string m_block = std::string(blockSize, '\0');
};

}  // namespace

std::shared_ptr<MemoryDataStream> InflateDataStream(const IDataStream& source, std::uint64_t offset,
                                                    std::uint64_t limit) {
    auto result = std::make_shared<MemoryDataStream>();
    std::string head(static_cast<std::size_t>(offset), '\0');
    if (!source.ReadExactly(0, head.data(), head.size())) return nullptr;
    result->Append(std::move(head));

    z_stream zip{};
    if (inflateInit2(&zip, -MAX_WBITS) != Z_OK) return nullptr;
    const std::unique_ptr<z_stream, int (*)(z_stream*)> owner(&zip, inflateEnd);
    std::string input(blockSize, '\0');
    std::string output(blockSize, '\0');
    int status = Z_OK;
    while (status != Z_STREAM_END) {
        if (zip.avail_in == 0) {
            const std::size_t count = source.ReadAt(offset, input.data(), input.size());
            offset += count;
            zip.next_in = reinterpret_cast<Bytef*>(input.data());
            zip.avail_in = static_cast<uInt>(count);
        }
        zip.next_out = reinterpret_cast<Bytef*>(output.data());
        zip.avail_out = static_cast<uInt>(output.size());
        status = inflate(&zip, Z_NO_FLUSH);
        if (status != Z_OK && status != Z_STREAM_END) return nullptr;
        result->Append(output.substr(0, output.size() - zip.avail_out));
        if (result->GetSize() > limit) return nullptr;
    }
    return result;
}

bool WriteDeflated(Platform::SafeFileWriter& output,
                   const std::function<bool(Platform::SafeFileWriter&)>& writer) {
    DeflatingWriter packed(output);
    return writer(packed) && packed.Finish();
}

}  // namespace BrelmontDental::DataModule
