#pragma once

// What the suite asks of the outside processing engine: an engine library and, in the same folder, its
// utility library. Both are loaded at run time; standin/ has the smallest pair that honours this contract.
//
// Texts are UTF-8. Operations that give an int give 0 for success. Every object that a library creates or
// hands out through a reference belongs to the caller, who gives it to the engine library's ReleaseObject
// exactly once. An object that is passed in is borrowed.

#include <cstdint>

namespace QRB {

class IZephane_Object {
  public:
    virtual ~IZephane_Object() = default;
};

template <class Sample>
class IQRB_Image : public IZephane_Object {
  public:
    virtual Sample* GetData() = 0;  // null without pixels
    virtual int GetStride() = 0;    // in samples
};

template <class Entry>
class IQRB_Buffer : public IZephane_Object {
  public:
    virtual Entry* GetData() = 0;
};

// Where an event came from (perhaps null), a number, and what happened.
using LogCallback = void (*)(const char* source, int number, const char* message);

inline constexpr char kUtilityLibrary[] = "Morvel.Imaging.Utility.dll";

}  // namespace QRB

namespace Zephane_IPL {

// The engine works on samples of 12 bits, and its table has an entry for each.
inline constexpr int kBits = 12;
inline constexpr int kLutSize = 1 << kBits;

using Image = QRB::IQRB_Image<std::uint16_t>;
using LutBuffer = QRB::IQRB_Buffer<std::uint16_t>;

template <class Character>
class IZephane_Collection : public QRB::IZephane_Object {
  public:
    virtual int GetCount(int& count) = 0;
    virtual const Character* GetAt(int index) = 0;  // may be null
};
using Names = IZephane_Collection<char>;

class IZephane_SystemManager : public QRB::IZephane_Object {
  public:
    // Before anything else.
    virtual int Initialise(const char* connection) = 0;
    virtual int GetLooks(Names*& names) = 0;
    virtual int GetBodyParts(Names*& names) = 0;
    virtual int GetProjections(Names*& names) = 0;
    virtual int GetProjectionsOf(const char* bodyPart, Names*& names) = 0;
};

class IZephane_Params : public QRB::IZephane_Object {
  public:
    virtual int GetValue(double& value) = 0;
    // The film and the light box that the result is meant for; light in cd/m².
    virtual int GetDensityMin(double& value) = 0;
    virtual int GetDensityMax(double& value) = 0;
    virtual int GetIllumination(double& value) = 0;
    virtual int GetAmbientLight(double& value) = 0;
};

class IZephane_ExposureField : public QRB::IZephane_Object {
  public:
    virtual int GetParams(IZephane_Params*& parameters) = 0;
};

class IZephane_State : public QRB::IZephane_Object {
  public:
    virtual int SetLook(const char* name) = 0;
    virtual int SetBodyPart(const char* name) = 0;
    virtual int SetProjection(const char* name) = 0;
    // Numbers 1 to 20; all but 6, 7 and 8 take whole values.
    virtual int SetParameter(int number, double value) = 0;

    // Either of the two gives the input, which must last until the operation has run. The stride counts
    // samples, the pixel size micrometres.
    virtual int SetImageData(const std::uint16_t* pixels, int width, int height, int stride, int bits,
                             int pixelSize, int reserved) = 0;
    virtual int SetImage(Image& image) = 0;

    // After the run: an image of the input's size, and the table that makes a picture of it.
    virtual int GetImage(Image*& image) = 0;
    virtual int GetLutBuffer(LutBuffer*& buffer) = 0;
    virtual int GetExposureField(int index, IZephane_ExposureField*& field) = 0;
};

class IZephane_Operation : public QRB::IZephane_Object {
  public:
    // The state that Run works on.
    virtual int CreateState(IZephane_State*& state) = 0;
    virtual int Run() = 0;
};

// The operation that equalises the contrast tile by tile.
class IZephane_Pneumothorax : public IZephane_Operation {
  public:
    virtual int SetParameters(double tileWidth, double tileHeight, double clipLimit) = 0;
};

}  // namespace Zephane_IPL

#pragma GCC visibility push(default)
extern "C" {

// The engine library. Kinds are "system", "imagechain" and "pneumothorax"; null for what it cannot create.
QRB::IZephane_Object* Zephane_IPL_Create(const char* kind);
int ReleaseObject(QRB::IZephane_Object* object);

// The utility library. It creates "image.ushort.WIDTH.HEIGHT.STRIDE.12.MICROMETRES".
QRB::IZephane_Object* QRB_Create(const char* description);
int EnableLog(int category, bool enable);
int EnableDebug(int category, bool enable);
int SetDebugCallback(QRB::LogCallback callback);
int SetErrorCallback(QRB::LogCallback callback);
int SetInfoCallback(QRB::LogCallback callback);
int SetWarningCallback(QRB::LogCallback callback);
}
#pragma GCC visibility pop
