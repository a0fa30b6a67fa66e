#include "imaging/bdcodec/openjpeg/openjpeg_wrapper.h"

#include <openjpeg.h>

#include <algorithm>
#include <bit>
#include <cstring>
#include <exception>
#include <thread>

#include "datamodel/values/TextUtils.h"

namespace {

// For unique_ptr: codec and stream are of the same type to the compiler, so the function tells them apart.
template <auto Function>
struct FreeWith {
    template <class Object>
    void operator()(Object* object) const {
        Function(object);
    }
};
using Codec = std::unique_ptr<opj_codec_t, FreeWith<opj_destroy_codec>>;
using Stream = std::unique_ptr<opj_stream_t, FreeWith<opj_stream_destroy>>;
using Image = std::unique_ptr<opj_image_t, FreeWith<opj_image_destroy>>;

// The library reads and writes through callbacks. This is its file in memory; a constant one for reading.
class MemoryStream {
  public:
    explicit MemoryStream(std::span<const std::uint8_t> data)
        : m_data(data), m_stream(opj_stream_default_create(OPJ_TRUE)) {
        opj_stream_set_read_function(m_stream.get(), Read);
        opj_stream_set_user_data_length(m_stream.get(), data.size());
        SetCommon();
    }
    explicit MemoryStream(std::vector<std::uint8_t>& output)
        : m_output(&output), m_stream(opj_stream_default_create(OPJ_FALSE)) {
        opj_stream_set_write_function(m_stream.get(), Write);
        SetCommon();
    }
    MemoryStream(const MemoryStream&) = delete;
    MemoryStream& operator=(const MemoryStream&) = delete;

    opj_stream_t* Get() const { return m_stream.get(); }

  private:
    static constexpr OPJ_SIZE_T Failed = static_cast<OPJ_SIZE_T>(-1);

    void SetCommon() {
        opj_stream_set_skip_function(m_stream.get(), Skip);
        opj_stream_set_seek_function(m_stream.get(), Seek);
        opj_stream_set_user_data(m_stream.get(), this, nullptr);
    }

    static OPJ_SIZE_T Read(void* buffer, OPJ_SIZE_T size, void* user) {
        auto& self = *static_cast<MemoryStream*>(user);
        if (self.m_position >= self.m_data.size()) return Failed;
        size = std::min(size, self.m_data.size() - self.m_position);
        std::memcpy(buffer, self.m_data.data() + self.m_position, size);
        self.m_position += size;
        return size;
    }

    static OPJ_SIZE_T Write(void* buffer, OPJ_SIZE_T size, void* user) noexcept try {
        auto& self = *static_cast<MemoryStream*>(user);
        if (self.m_output->size() < self.m_position + size) self.m_output->resize(self.m_position + size);
        std::memcpy(self.m_output->data() + self.m_position, buffer, size);
        self.m_position += size;
        return size;
    } catch (const std::exception&) {
        return Failed;
    }

    static OPJ_OFF_T Skip(OPJ_OFF_T count, void* user) {
        auto& self = *static_cast<MemoryStream*>(user);
        if (count < 0) return -1;
        self.m_position += count;
        return count;
    }

    static OPJ_BOOL Seek(OPJ_OFF_T position, void* user) {
        auto& self = *static_cast<MemoryStream*>(user);
        if (position < 0) return OPJ_FALSE;
        self.m_position = position;
        return OPJ_TRUE;
    }

    std::span<const std::uint8_t> m_data;
    std::vector<std::uint8_t>* m_output = nullptr;
    std::size_t m_position = 0;
    Stream m_stream;
};

OPJ_CODEC_FORMAT DetectFormat(std::span<const std::uint8_t> stream) {
    static constexpr std::uint8_t codestream[] = {0xFF, 0x4F};
    static constexpr std::uint8_t signature[] = {0, 0, 0, 12, 'j', 'P', ' ', ' '};
    static constexpr std::uint8_t brand[] = {'j', 'p', '2'};
    constexpr std::size_t brandOffset = 20;
    const auto has = [&](std::span<const std::uint8_t> bytes, std::size_t offset) {
        return stream.size() >= offset + bytes.size() &&
               std::equal(bytes.begin(), bytes.end(), stream.begin() + offset);
    };
    if (has(codestream, 0)) return OPJ_CODEC_J2K;
    return has(signature, 0) && has(brand, brandOffset) ? OPJ_CODEC_JP2 : OPJ_CODEC_UNKNOWN;
}

template <class Sample>
void SplitRow(const std::uint8_t* samples, const opj_image_t& image, std::size_t offset) {
    const auto* from = reinterpret_cast<const Sample*>(samples);
    const std::size_t count = image.numcomps;
    for (std::size_t c = 0; c < count; ++c) {
        OPJ_INT32* to = image.comps[c].data + offset;
        for (std::size_t x = 0; x < image.comps[c].w; ++x) to[x] = from[x * count + c];
    }
}

template <class Sample>
void JoinRow(const opj_image_t& image, std::size_t offset, std::uint8_t* samples) {
    auto* to = reinterpret_cast<Sample*>(samples);
    const std::size_t count = image.numcomps;
    for (std::size_t c = 0; c < count; ++c) {
        const OPJ_INT32* from = image.comps[c].data + offset;
        for (std::size_t x = 0; x < image.comps[c].w; ++x) to[x * count + c] = static_cast<Sample>(from[x]);
    }
}

// Blocks of a large image are coded side by side; beyond a few threads little is gained.
void UseThreads(opj_codec_t* codec, std::size_t bytes) {
    constexpr std::size_t worthThreads = std::size_t{1} << 18;
    if (bytes < worthThreads) return;
    opj_codec_set_threads(codec, static_cast<int>(std::clamp(std::thread::hardware_concurrency(), 1u, 4u)));
}

// The library refuses more levels than halvings of the smaller side.
int CountResolutions(int width, int height) {
    return std::min(6, static_cast<int>(std::bit_width(static_cast<unsigned>(std::min(width, height)))));
}

}  // namespace

struct BDEncoderJpeg2000::State {
    Image image;
    std::vector<std::uint8_t>& stream;
};

BDEncoderJpeg2000::BDEncoderJpeg2000(const BDBuffer2DInfo& format, BDRowSource& source,
                                     BDCodecProgress* progress)
    : BDEncoder(format, source, progress) {}

BDEncoderJpeg2000::~BDEncoderJpeg2000() = default;

bool BDEncoderJpeg2000::EncodeToFile(const std::string& path) {
    m_writeJp2 = BrelmontDental::DataModule::ToLower(path).ends_with(".jp2");
    const bool done = BDEncoder::EncodeToFile(path);
    m_writeJp2 = false;
    return done;
}

bool BDEncoderJpeg2000::BeginCompress(std::vector<std::uint8_t>& stream) {
    opj_image_cmptparm_t component{};
    component.dx = component.dy = 1;
    component.w = width;
    component.h = height;
    component.prec = precision != 0 ? precision : GetContainerBits();
    component.sgnd = isSigned;
    std::vector<opj_image_cmptparm_t> parameters(components, component);
    Image image(
        opj_image_create(components, parameters.data(), components == 3 ? OPJ_CLRSPC_SRGB : OPJ_CLRSPC_GRAY));
    if (!image) return false;
    image->x1 = width;
    image->y1 = height;
    m_state.reset(new State{std::move(image), stream});
    return true;
}

bool BDEncoderJpeg2000::WriteRow(int row, const std::uint8_t* samples, std::size_t) {
    const std::size_t offset = static_cast<std::size_t>(row) * width;
    const opj_image_t& image = *m_state->image;
    if (GetContainerBits() == 8) {
        image.comps[0].sgnd != 0 ? SplitRow<std::int8_t>(samples, image, offset)
                                 : SplitRow<std::uint8_t>(samples, image, offset);
    } else {
        image.comps[0].sgnd != 0 ? SplitRow<std::int16_t>(samples, image, offset)
                                 : SplitRow<std::uint16_t>(samples, image, offset);
    }
    return true;
}

bool BDEncoderJpeg2000::FinishCompress() {
    const Codec codec(opj_create_compress(m_writeJp2 ? OPJ_CODEC_JP2 : OPJ_CODEC_J2K));
    opj_cparameters_t parameters;
    opj_set_default_encoder_parameters(&parameters);
    parameters.cp_disto_alloc = 1;
    parameters.tcp_numlayers = 1;
    parameters.tcp_rates[0] = 0;
    parameters.numresolution = CountResolutions(width, height);
    parameters.tcp_mct = components == 3;
    MemoryStream output(m_state->stream);
    if (!opj_setup_encoder(codec.get(), &parameters, m_state->image.get())) return false;
    UseThreads(codec.get(), GetRowBytes() * height);
    return opj_start_compress(codec.get(), m_state->image.get(), output.Get()) &&
           opj_encode(codec.get(), output.Get()) && opj_end_compress(codec.get(), output.Get());
}

void BDEncoderJpeg2000::Close() { m_state.reset(); }

struct BDDecoderJpeg2000::State {
    MemoryStream stream;
    Codec codec;
    Image image;
};

BDDecoderJpeg2000::BDDecoderJpeg2000(BDRowSink* sink, BDCodecProgress* progress)
    : BDDecoder(sink, progress) {}

BDDecoderJpeg2000::~BDDecoderJpeg2000() = default;

bool BDDecoderJpeg2000::ReadHeader(std::span<const std::uint8_t> stream) {
    const OPJ_CODEC_FORMAT format = DetectFormat(stream);
    if (format == OPJ_CODEC_UNKNOWN) return false;
    m_state.reset(new State{MemoryStream(stream), Codec(opj_create_decompress(format)), nullptr});
    opj_dparameters_t parameters;
    opj_set_default_decoder_parameters(&parameters);
    opj_image_t* image = nullptr;
    if (!opj_setup_decoder(m_state->codec.get(), &parameters)) return false;
    UseThreads(m_state->codec.get(), stream.size());
    const bool done = opj_read_header(m_state->stream.Get(), m_state->codec.get(), &image);
    m_state->image.reset(image);
    if (!done || image == nullptr) return false;
    if (opj_codestream_info_v2_t* info = opj_get_cstr_info(m_state->codec.get())) {
        const opj_tile_info_v2_t& tile = info->m_default_tile_info;
        m_hasConvertedColors = tile.mct != 0;
        m_isLossless = tile.tccp_info != nullptr && tile.tccp_info->qmfbid == 1;
        opj_destroy_cstr_info(&info);
    }
    m_pageCount = 1;
    return TakeFormat();
}

bool BDDecoderJpeg2000::TakeFormat() {
    const opj_image_t& image = *m_state->image;
    if (image.numcomps == 0 || image.x1 <= image.x0 || image.y1 <= image.y0) return false;
    width = static_cast<int>(image.x1 - image.x0);
    height = static_cast<int>(image.y1 - image.y0);
    components = static_cast<int>(image.numcomps);
    bits = static_cast<int>(image.comps[0].prec);
    return width > 0 && height > 0 && components <= BDBuffer2D::MaxPlanes && bits <= 16;
}

bool BDDecoderJpeg2000::StartDecompress() {
    const opj_image_t& image = *m_state->image;
    const std::span comps(image.comps, image.numcomps);
    const auto isWhole = [](const opj_image_comp_t& component) {
        return component.dx == 1 && component.dy == 1;
    };
    // The library works in 32 bits for each sample.
    if (!std::ranges::all_of(comps, isWhole) || CheckedImageBytes(width, height, components, 4) == 0)
        return false;
    if (!opj_decode(m_state->codec.get(), m_state->stream.Get(), m_state->image.get()) ||
        !opj_end_decompress(m_state->codec.get(), m_state->stream.Get())) {
        return false;
    }
    // A palette has made more components of one.
    if (!TakeFormat()) return false;
    const auto isComplete = [this](const opj_image_comp_t& component) {
        return component.data != nullptr && component.w == static_cast<OPJ_UINT32>(width) &&
               component.h == static_cast<OPJ_UINT32>(height) &&
               component.prec == static_cast<OPJ_UINT32>(bits);
    };
    return std::ranges::all_of(std::span(image.comps, image.numcomps), isComplete);
}

bool BDDecoderJpeg2000::ReadRow(int row, std::uint8_t* samples, std::size_t) {
    const std::size_t offset = static_cast<std::size_t>(row) * width;
    if (GetContainerBits() == 8) {
        JoinRow<std::uint8_t>(*m_state->image, offset, samples);
    } else {
        JoinRow<std::uint16_t>(*m_state->image, offset, samples);
    }
    return true;
}

void BDDecoderJpeg2000::Close() { m_state.reset(); }
