#pragma once

#include "engine/assets/asset.h"
#include "engine/core/math.h"
#include "engine/rendering/assets/devicecopy.h"
#include "engine/rendering/assets/picture.h"

#include <functional>

namespace engine
{

enum class Filter
{
    Point,
    Bilinear,
    Trilinear
};

enum class Wrap
{
    Repeat,
    Clamp
};

/// Anything from which shaders can read colours.
class Texture : public Asset
{
public:
    virtual int Width() const = 0;
    virtual int Height() const = 0;

    engine::Filter Filter() const { return mFilter; }
    void Filter(engine::Filter filter) { mFilter = filter; }
    engine::Wrap Wrap() const { return mWrap; }
    void Wrap(engine::Wrap wrap) { mWrap = wrap; }
    float MipBias() const { return mMipBias; }
    void MipBias(float bias) { mMipBias = bias; }

    DeviceSlot& OnDevice() const { return mOnDevice; }

    void Describe(Fields& f) override;

protected:
    void Dead() override;

private:
    engine::Filter mFilter = engine::Filter::Bilinear;
    engine::Wrap mWrap = engine::Wrap::Repeat;
    float mMipBias = 0; // only kept
    mutable DeviceSlot mOnDevice;
};

/// A texture with pixels of its own. Pixels out of a file are freed once the device has them, and are read again when
/// somebody asks for them.
class Texture2D : public Texture
{
public:
    /// Reads the pixels again, at any time. It throws when that fails.
    using Source = std::function<engine::Picture()>;

    Texture2D() : Texture2D(1, 1) {}
    Texture2D(int width, int height, bool withMipMaps = true);
    explicit Texture2D(engine::Picture picture, bool withMipMaps = true);
    Texture2D(engine::Picture picture, Source source);
    /// Makes a texture of a PNG, JPEG or TGA file. Other bytes give a small placeholder.
    static Ref<Texture2D> FromFile(std::span<const std::uint8_t> bytes);

    int Width() const override { return mPicture.width; }
    int Height() const override { return mPicture.height; }
    bool HasMipMaps() const { return mHasMipMaps; }

    /// The pixels. When they were freed they are read again, and it throws when that fails.
    const engine::Picture& Picture() const;
    void Picture(engine::Picture picture);
    /// Writes a picture with the same channels into a part of the texture. Only that part is sent to the device. It
    /// throws when the picture does not fit.
    void Write(int left, int bottom, const engine::Picture& part);
    /// Reads a PNG, JPEG or TGA file and takes its size. For other bytes it shows the placeholder and gives false.
    bool Load(std::span<const std::uint8_t> bytes);
    /// Copies a rectangle of the active render target; see RenderTexture::Active.
    void ReadPixels(const Rect& source);

    /// A number that changes with the pixels.
    std::uint32_t Version() const { return mVersion; }
    struct Area
    {
        int left = 0, bottom = 0, right = 0, top = 0;
    };
    /// The area that has changed since a version. It is then forgotten: only the device calls this, to bring its copy
    /// up to date.
    Area TakeChangesSince(std::uint32_t version) const;
    /// Tells that the device has the pixels now, so that they can be freed.
    void OnUploaded() const;

    /// Frees the pixels and the device's copy until the texture is next drawn. Pixels that are in no file stay.
    void Unload() override;
    void Describe(Fields& f) override;
    Ref<Object> Copied() const override;

protected:
    void Dead() override;

private:
    mutable engine::Picture mPicture; // without pixels while only the device has them
    Source mSource;
    bool mIsReadable = false; // scripts often read the pixels, which therefore stay
    std::uint32_t mVersion = 1;
    mutable Area mWritten; // since the version that the device has
    mutable std::uint32_t mWrittenSince = 0;
    bool mHasMipMaps;
};

} // namespace engine
