#pragma once

// The pixel kernels: every operation that walks over the samples of a plane goes through this interface.
//
//     BufferTools* tools = GetBufferTools();
//     tools->Copy16u(source, destination, width, height, sourceStride, destinationStride);
//
// Conventions, unless a kernel says otherwise:
// - The ending tells the sample type: 8u and 16u unsigned, 8s and 16s signed, 32f float.
// - A plane is a pointer to its first sample. Widths and heights count samples, strides count bytes.
// - The result is false when the input is refused: a missing plane, or what the comment names. Nothing
//   is written then. A width or height of 0 or less has nothing to do, which is no failure.
// - The destination may be the source itself, except where "not in place" stands.
// - Kernels keep nothing between calls and may run on several threads at once.

#include <cstdint>

class BufferTools {
  public:
    using U8 = std::uint8_t;
    using U16 = std::uint16_t;
    using S8 = std::int8_t;
    using S16 = std::int16_t;

    // The type for GetBufferTools that asks for whatever is in use.
    static constexpr int kCurrent = 3;

    // The implementation of a type (0 generic, 1 MMX, 2 image-primitive kit); null for any other type
    // and for one that cannot run here. Nobody owns it.
    static BufferTools* CreateByType(int type);
    // Chooses the implementation that everybody uses from now on, downgrading when the wanted one cannot
    // run. A type outside 0 .. 2 keeps the choice that was made, or makes the preferred one.
    static BufferTools* CreateInstance(int type);

    virtual const char* GetDescription() const = 0;
    virtual const char* GetName() const = 0;
    virtual int GetType() const = 0;
    virtual const char* GetBuildKind() const = 0;
    virtual bool IsAvailable() const = 0;

    // ---- Neighbourhood filters over a square of side k, not in place ----
    // The result of a window stands at its middle, for even k at the upper left of the middle four. The
    // frame that no window reaches is copied from the source, for the range it is 0. A square below 2 or
    // larger than the plane copies the plane (range: clears it).

    // Mean, rounded down.
    bool FilterBox8u(const U8* src, U8* dst, int width, int height, int k, int srcStride,
                     int dstStride) const;
    bool FilterBox16u(const U16* src, U16* dst, int width, int height, int k, int srcStride,
                      int dstStride) const;
    bool FilterMin8u(const U8* src, U8* dst, int width, int height, int k, int srcStride,
                     int dstStride) const;
    bool FilterMin16u(const U16* src, U16* dst, int width, int height, int k, int srcStride,
                      int dstStride) const;
    bool FilterMax8u(const U8* src, U8* dst, int width, int height, int k, int srcStride,
                     int dstStride) const;
    bool FilterMax16u(const U16* src, U16* dst, int width, int height, int k, int srcStride,
                      int dstStride) const;
    // Always a sample of the window: for even k the upper of the two middle ones.
    bool FilterMedian8u(const U8* src, U8* dst, int width, int height, int k, int srcStride,
                        int dstStride) const;
    bool FilterMedian16u(const U16* src, U16* dst, int width, int height, int k, int srcStride,
                         int dstStride) const;
    // Largest minus smallest sample.
    bool FilterRange8u(const U8* src, U8* dst, int width, int height, int k, int srcStride,
                       int dstStride) const;
    bool FilterRange16u(const U16* src, U16* dst, int width, int height, int k, int srcStride,
                        int dstStride) const;

    // One of the filters by its code: 0 minimum, 1 maximum, 2 box mean, 3 range, 4 opening, 5 closing,
    // 6 median. Any other code is refused.
    bool Morphology8u(int operation, const U8* src, U8* dst, int width, int height, int k, int srcStride,
                      int dstStride) const;
    bool Morphology16u(int operation, const U16* src, U16* dst, int width, int height, int k, int srcStride,
                       int dstStride) const;
    // Minimum then maximum; closing the other way round. The work plane, as large as the source, may be
    // null: the call then allocates one.
    bool Opening8u(const U8* src, U8* dst, U8* work, int width, int height, int k, int srcStride,
                   int dstStride, int workStride) const;
    bool Opening16u(const U16* src, U16* dst, U16* work, int width, int height, int k, int srcStride,
                    int dstStride, int workStride) const;
    bool Closing8u(const U8* src, U8* dst, U8* work, int width, int height, int k, int srcStride,
                   int dstStride, int workStride) const;
    bool Closing16u(const U16* src, U16* dst, U16* work, int width, int height, int k, int srcStride,
                    int dstStride, int workStride) const;

    // ---- Convolution, not in place ----
    // The kernel is applied mirrored. The anchor is the place in the window, from its top left, that gets
    // the result; a value outside the kernel means the middle. The frame that no window reaches is copied
    // from the source, and the whole plane when the kernel does not fit. Integer sums are divided by the
    // divisor (1 or more), rounding toward zero, and limited to the sample type.
    bool Convolve8u(const U8* src, U8* dst, int width, int height, const std::int32_t* kernel,
                    int kernelWidth, int kernelHeight, int divisor, int anchorX, int anchorY, int srcStride,
                    int dstStride) const;
    bool Convolve16u(const U16* src, U16* dst, int width, int height, const std::int32_t* kernel,
                     int kernelWidth, int kernelHeight, int divisor, int anchorX, int anchorY, int srcStride,
                     int dstStride) const;
    bool Convolve8s(const S8* src, S8* dst, int width, int height, const std::int32_t* kernel,
                    int kernelWidth, int kernelHeight, int divisor, int anchorX, int anchorY, int srcStride,
                    int dstStride) const;
    bool Convolve16s(const S16* src, S16* dst, int width, int height, const std::int32_t* kernel,
                     int kernelWidth, int kernelHeight, int divisor, int anchorX, int anchorY, int srcStride,
                     int dstStride) const;
    bool Convolve32f(const float* src, float* dst, int width, int height, const float* kernel,
                     int kernelWidth, int kernelHeight, int anchorX, int anchorY, int srcStride,
                     int dstStride) const;

    // ---- Colour, three planes each ----
    bool RGBToYUV8u(const U8* const src[3], U8* const dst[3], int width, int height, int srcStride,
                    int dstStride) const;
    bool YUVToRGB8u(const U8* const src[3], U8* const dst[3], int width, int height, int srcStride,
                    int dstStride) const;
    // Luminance; white gives 254.
    bool RGBToGray8u(const U8* const src[3], U8* dst, int width, int height, int srcStride,
                     int dstStride) const;
    // Hue runs from 0 to 254 for a full turn.
    bool RGBToHLS8u(const U8* const src[3], U8* const dst[3], int width, int height, int srcStride,
                    int dstStride) const;
    bool HLSToRGB8u(const U8* const src[3], U8* const dst[3], int width, int height, int srcStride,
                    int dstStride) const;
    // Channel i becomes (row i of the 3 x 3 matrix times the three samples) >> shift, limited to the type.
    bool ColorTwist8u(const U8* const src[3], U8* const dst[3], const std::int32_t matrix[9], int shift,
                      int width, int height, int srcStride, int dstStride) const;
    bool ColorTwist16u(const U16* const src[3], U16* const dst[3], const std::int32_t matrix[9], int shift,
                       int width, int height, int srcStride, int dstStride) const;

    // ---- Statistics ----
    // Samples with low <= v <= high, both bounds first limited to the sample type; -1 for refused input.
    std::int64_t CountInRange8u(const U8* src, int width, int height, int low, int high, int stride) const;
    std::int64_t CountInRange16u(const U16* src, int width, int height, int low, int high, int stride) const;
    // The same in percent of all samples; 0 for refused input.
    float PercentInRange8u(const U8* src, int width, int height, int low, int high, int stride) const;
    float PercentInRange16u(const U16* src, int width, int height, int low, int high, int stride) const;
    // 0 for refused input, also for an empty plane.
    float Mean8u(const U8* src, int width, int height, int stride) const;
    float Mean16u(const U16* src, int width, int height, int stride) const;
    // The deviation of the whole population. Empty planes are refused, here and below.
    bool MeanStdDev8u(const U8* src, int width, int height, float& mean, float& deviation, int stride) const;
    bool MeanStdDev16u(const U16* src, int width, int height, float& mean, float& deviation,
                       int stride) const;
    bool Min8u(const U8* src, int width, int height, int& result, int stride) const;
    bool Min16u(const U16* src, int width, int height, int& result, int stride) const;
    bool Min32f(const float* src, int width, int height, float& result, int stride) const;
    bool Max8u(const U8* src, int width, int height, int& result, int stride) const;
    bool Max16u(const U16* src, int width, int height, int& result, int stride) const;
    bool Max32f(const float* src, int width, int height, float& result, int stride) const;
    bool MinMax8u(const U8* src, int width, int height, int& minimum, int& maximum, int stride) const;
    bool MinMax16u(const U16* src, int width, int height, int& minimum, int& maximum, int stride) const;
    bool MinMax32f(const float* src, int width, int height, float& minimum, float& maximum, int stride) const;
    // Clears the bins, then counts sample v in bin v. Samples at or above binCount are not counted.
    bool Histogram8u(const U8* src, int width, int height, int stride, std::uint32_t* bins,
                     int binCount) const;
    bool Histogram16u(const U16* src, int width, int height, int stride, std::uint32_t* bins,
                      int binCount) const;

    // ---- Blending ----
    // dst = b + (((a - b) * alpha + 128) >> 8): b at alpha 0, nearly a at alpha 255.
    // One alpha for the whole plane; 255 gives a exactly.
    bool BlendConstAlpha8u(const U8* a, const U8* b, U8 alpha, U8* dst, int width, int height, int aStride,
                           int bStride, int dstStride) const;
    bool BlendConstAlpha16u(const U16* a, const U16* b, U8 alpha, U16* dst, int width, int height,
                            int aStride, int bStride, int dstStride) const;
    // Without an alpha plane the result is b everywhere.
    bool BlendWithColor8u(const U8* a, U8 b, const U8* alpha, U8* dst, int width, int height, int aStride,
                          int alphaStride, int dstStride) const;
    bool BlendWithColor16u(const U16* a, U16 b, const U8* alpha, U16* dst, int width, int height, int aStride,
                           int alphaStride, int dstStride) const;
    bool BlendColorWith8u(U8 a, const U8* b, const U8* alpha, U8* dst, int width, int height, int bStride,
                          int alphaStride, int dstStride) const;
    bool BlendColorWith16u(U16 a, const U16* b, const U8* alpha, U16* dst, int width, int height, int bStride,
                           int alphaStride, int dstStride) const;
    bool BlendAlphaMap8u(const U8* a, const U8* b, const U8* alpha, U8* dst, int width, int height,
                         int aStride, int bStride, int alphaStride, int dstStride) const;
    bool BlendAlphaMap16u(const U16* a, const U16* b, const U8* alpha, U16* dst, int width, int height,
                          int aStride, int bStride, int alphaStride, int dstStride) const;

    // ---- Fill, copy and frames ----
    bool Set8u(U8* dst, int width, int height, U8 value, int stride) const;
    bool Set16u(U16* dst, int width, int height, U16 value, int stride) const;
    bool Copy8u(const U8* src, U8* dst, int width, int height, int srcStride, int dstStride) const;
    bool Copy16u(const U16* src, U16* dst, int width, int height, int srcStride, int dstStride) const;
    // Only a frame of the given widths along the edges; one that covers the plane takes all of it.
    bool CopyBorderFrame8u(const U8* src, U8* dst, int width, int height, int left, int right, int top,
                           int bottom, int srcStride, int dstStride) const;
    bool CopyBorderFrame16u(const U16* src, U16* dst, int width, int height, int left, int right, int top,
                            int bottom, int srcStride, int dstStride) const;
    bool FillBorderFrame8u(U8* dst, int width, int height, int left, int right, int top, int bottom, U8 value,
                           int stride) const;
    bool FillBorderFrame16u(U16* dst, int width, int height, int left, int right, int top, int bottom,
                            U16 value, int stride) const;
    // Fills the margins of the destination from the source's samples inside them, mirrored or shifted.
    // Refused when a margin is wider than what lies inside.
    bool ExtendBorder8u(const U8* src, U8* dst, int width, int height, int left, int right, int top,
                        int bottom, bool mirror, int srcStride, int dstStride) const;
    bool ExtendBorder16u(const U16* src, U16* dst, int width, int height, int left, int right, int top,
                         int bottom, bool mirror, int srcStride, int dstStride) const;

    // ---- Resize, not in place ----
    // Interpolation 0 cubic, 1 linear, 2 nearest. Samples are limited to low .. high. Refused: sizes below
    // 1, sizes of 2^18 (linear) or 2^16 (nearest) and more, high < low, any other interpolation.
    bool Resize8u(const U8* src, U8* dst, int srcWidth, int srcHeight, int dstWidth, int dstHeight,
                  int interpolation, int srcStride, int dstStride, U8 low, U8 high) const;
    bool Resize16u(const U16* src, U16* dst, int srcWidth, int srcHeight, int dstWidth, int dstHeight,
                   int interpolation, int srcStride, int dstStride, U16 low, U16 high) const;

    // ---- Samples outside low .. high become the value below or the value above ----
    // Refused: high < low, sizes below 1. The full range of the type leaves everything as it is.
    bool ThresholdOutside8u(const U8* src, U8* dst, int width, int height, U8 low, U8 high, U8 below,
                            U8 above, int srcStride, int dstStride) const;
    bool ThresholdOutside16u(const U16* src, U16* dst, int width, int height, U16 low, U16 high, U16 below,
                             U16 above, int srcStride, int dstStride) const;
    bool ThresholdOutside32f(const float* src, float* dst, int width, int height, float low, float high,
                             float below, float above, int srcStride, int dstStride) const;
    bool ThresholdOutsideInPlace8u(U8* plane, int width, int height, U8 low, U8 high, U8 below, U8 above,
                                   int stride) const;
    bool ThresholdOutsideInPlace16u(U16* plane, int width, int height, U16 low, U16 high, U16 below,
                                    U16 above, int stride) const;
    bool ThresholdOutsideInPlace32f(float* plane, int width, int height, float low, float high, float below,
                                    float above, int stride) const;

    // ---- 8 x 8 discrete cosine transform ----
    // Blocks are 64 values, row after row. The inverse gives no value below 0.
    bool DCT8x8Fwd16s(const S16* block, S16* coefficients) const;
    bool DCT8x8Fwd8u(const U8* samples, S16* coefficients, int stride) const;
    bool DCT8x8Inv16s(const S16* coefficients, S16* block) const;
    bool DCT8x8Inv8u(const S16* coefficients, U8* samples, int stride) const;

    // ---- Sample types ----
    // Narrowing saturates, float rounds to nearest (ties to even, NaN to the smallest value), signed and
    // unsigned of one width map by half the range.
    bool Convert8u16u(const U8* src, U16* dst, int width, int height, int srcStride, int dstStride) const;
    bool Convert16u8u(const U16* src, U8* dst, int width, int height, int srcStride, int dstStride) const;
    bool Convert8u8s(const U8* src, S8* dst, int width, int height, int srcStride, int dstStride) const;
    bool Convert8s8u(const S8* src, U8* dst, int width, int height, int srcStride, int dstStride) const;
    bool Convert16u16s(const U16* src, S16* dst, int width, int height, int srcStride, int dstStride) const;
    bool Convert16s16u(const S16* src, U16* dst, int width, int height, int srcStride, int dstStride) const;
    bool Convert8u32f(const U8* src, float* dst, int width, int height, int srcStride, int dstStride) const;
    bool Convert16u32f(const U16* src, float* dst, int width, int height, int srcStride, int dstStride) const;
    bool Convert16s32f(const S16* src, float* dst, int width, int height, int srcStride, int dstStride) const;
    bool Convert32f8u(const float* src, U8* dst, int width, int height, int srcStride, int dstStride) const;
    bool Convert32f16u(const float* src, U16* dst, int width, int height, int srcStride, int dstStride) const;
    bool Convert32f16s(const float* src, S16* dst, int width, int height, int srcStride, int dstStride) const;

    // ---- Extremes of two planes ----
    bool Max2Buffers8u(const U8* src1, const U8* src2, U8* dst, int width, int height, int src1Stride,
                       int src2Stride, int dstStride) const;
    bool Max2Buffers16u(const U16* src1, const U16* src2, U16* dst, int width, int height, int src1Stride,
                        int src2Stride, int dstStride) const;
    bool Min2Buffers8u(const U8* src1, const U8* src2, U8* dst, int width, int height, int src1Stride,
                       int src2Stride, int dstStride) const;
    bool Min2Buffers16u(const U16* src1, const U16* src2, U16* dst, int width, int height, int src1Stride,
                        int src2Stride, int dstStride) const;
    bool MinMax2Buffers8u(const U8* src1, const U8* src2, U8* minimum, U8* maximum, int width, int height,
                          int src1Stride, int src2Stride, int minimumStride, int maximumStride) const;
    bool MinMax2Buffers16u(const U16* src1, const U16* src2, U16* minimum, U16* maximum, int width,
                           int height, int src1Stride, int src2Stride, int minimumStride,
                           int maximumStride) const;

    // ---- Turns and mirrors ----
    // 0 copy, 1 a quarter to the left, 2 a half, 3 a quarter to the right. Quarters are not done in place,
    // and their destination is height samples wide and width rows high.
    bool Rotate8u(const U8* src, U8* dst, int width, int height, int code, int srcStride,
                  int dstStride) const;
    bool Rotate16u(const U16* src, U16* dst, int width, int height, int code, int srcStride,
                   int dstStride) const;
    // 0 copy, 1 left and right exchanged, 2 top and bottom exchanged, 3 both.
    bool Mirror8u(const U8* src, U8* dst, int width, int height, int code, int srcStride,
                  int dstStride) const;
    bool Mirror16u(const U16* src, U16* dst, int width, int height, int code, int srcStride,
                   int dstStride) const;

    // ---- Arithmetic; integer results are limited to the sample type ----
    bool Add8u(const U8* src1, const U8* src2, U8* dst, int width, int height, int src1Stride, int src2Stride,
               int dstStride) const;
    bool Add16u(const U16* src1, const U16* src2, U16* dst, int width, int height, int src1Stride,
                int src2Stride, int dstStride) const;
    bool Add32f(const float* src1, const float* src2, float* dst, int width, int height, int src1Stride,
                int src2Stride, int dstStride) const;
    bool AddC8u(const U8* src, U8* dst, int constant, int width, int height, int srcStride,
                int dstStride) const;
    bool AddC16u(const U16* src, U16* dst, int constant, int width, int height, int srcStride,
                 int dstStride) const;
    bool AddC8s(const S8* src, S8* dst, int constant, int width, int height, int srcStride,
                int dstStride) const;
    bool AddC16s(const S16* src, S16* dst, int constant, int width, int height, int srcStride,
                 int dstStride) const;
    bool AddC32f(const float* src, float* dst, float constant, int width, int height, int srcStride,
                 int dstStride) const;
    // src1 + src2 + offset
    bool AddOffset8u(const U8* src1, const U8* src2, U8* dst, int offset, int width, int height,
                     int src1Stride, int src2Stride, int dstStride) const;
    bool AddOffset16u(const U16* src1, const U16* src2, U16* dst, int offset, int width, int height,
                      int src1Stride, int src2Stride, int dstStride) const;
    // src1 - src2 + offset
    bool SubOffset8u(const U8* src1, const U8* src2, U8* dst, int offset, int width, int height,
                     int src1Stride, int src2Stride, int dstStride) const;
    bool SubOffset16u(const U16* src1, const U16* src2, U16* dst, int offset, int width, int height,
                      int src1Stride, int src2Stride, int dstStride) const;
    bool Sub8u(const U8* src1, const U8* src2, U8* dst, int width, int height, int src1Stride, int src2Stride,
               int dstStride) const;
    bool Sub16u(const U16* src1, const U16* src2, U16* dst, int width, int height, int src1Stride,
                int src2Stride, int dstStride) const;
    bool Sub32f(const float* src1, const float* src2, float* dst, int width, int height, int src1Stride,
                int src2Stride, int dstStride) const;
    // Sizes below 1 are refused.
    bool AbsDiff8u(const U8* src1, const U8* src2, U8* dst, int width, int height, int src1Stride,
                   int src2Stride, int dstStride) const;
    bool AbsDiff16u(const U16* src1, const U16* src2, U16* dst, int width, int height, int src1Stride,
                    int src2Stride, int dstStride) const;
    // (src * factor) >> shift, not rounded; shift 0 .. 31.
    bool MulC8u(const U8* src, U8* dst, U8 factor, int shift, int width, int height, int srcStride,
                int dstStride) const;
    bool MulC16u(const U16* src, U16* dst, U16 factor, int shift, int width, int height, int srcStride,
                 int dstStride) const;
    bool MulC32f(const float* src, float* dst, float factor, int width, int height, int srcStride,
                 int dstStride) const;
    // (src1 * src2) >> scale to the nearest, halves down; scale 0 .. 31.
    bool MulScaled8u(const U8* src1, const U8* src2, U8* dst, int scale, int width, int height,
                     int src1Stride, int src2Stride, int dstStride) const;
    bool MulScaled16u(const U16* src1, const U16* src2, U16* dst, int scale, int width, int height,
                      int src1Stride, int src2Stride, int dstStride) const;
    bool MulScaled16s(const S16* src1, const S16* src2, S16* dst, int scale, int width, int height,
                      int src1Stride, int src2Stride, int dstStride) const;
    bool Mul32f(const float* src1, const float* src2, float* dst, int width, int height, int src1Stride,
                int src2Stride, int dstStride) const;
    bool XorC8u(const U8* src, U8* dst, U8 constant, int width, int height, int srcStride,
                int dstStride) const;
    bool XorC16u(const U16* src, U16* dst, U16 constant, int width, int height, int srcStride,
                 int dstStride) const;
    bool OrC8u(const U8* src, U8* dst, U8 constant, int width, int height, int srcStride,
               int dstStride) const;
    bool OrC16u(const U16* src, U16* dst, U16 constant, int width, int height, int srcStride,
                int dstStride) const;
    bool AndC8u(const U8* src, U8* dst, U8 constant, int width, int height, int srcStride,
                int dstStride) const;
    bool AndC16u(const U16* src, U16* dst, U16 constant, int width, int height, int srcStride,
                 int dstStride) const;

    // ---- Look-up ----
    // dst = table[src]. The table has a power of two of entries, at most 256 or 65536; samples beyond it
    // are looked up by their low bits. Any other size is refused.
    bool LUT8u(const U8* src, U8* dst, const U8* table, int tableSize, int width, int height, int srcStride,
               int dstStride) const;
    bool LUT16u(const U16* src, U16* dst, const U16* table, int tableSize, int width, int height,
                int srcStride, int dstStride) const;

  protected:
    ~BufferTools() = default;
};

// The implementation that the whole process uses; never null. Any thread may ask.
BufferTools* GetBufferTools(int type = BufferTools::kCurrent);

// Forgets the choice, so that the next GetBufferTools makes it anew. Pointers given out stay good.
void ReleaseBufferTools();

// What the processor offers.
bool HasMMX();
bool HasSSEInteger();
