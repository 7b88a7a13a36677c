/*
 * Keeps a texture's picture in main memory and counts its changes. Loading, reading back from the
 * device and replacing the picture all go through one setter, which raises the version. When a
 * texture dies, the picture is dropped first, then the base class lets go of what is on the
 * device.
 */
#include "engine/rendering/texture.h"

#include "engine/core/type.h"
#include "engine/rendering/device.h"
#include "engine/rendering/rendertexture.h"

namespace engine
{

namespace
{

const auto registered = Register<Texture>("Texture").Base<Asset>();
const auto registered2D = Register<Texture2D>("Texture2D").Base<Texture>();

constexpr int PLACEHOLDER_SIDE = 8;
constexpr std::uint32_t PLACEHOLDER_COLOR = 0xff00ffff;

} // namespace

void Texture::Dead()
{
    mOnDevice.Set(nullptr);
    Asset::Dead();
}

Texture2D::Texture2D(int width, int height, bool withMipMaps)
    : Texture2D(engine::Picture::Filled(width, height, 0xffffffff), withMipMaps)
{
}

Texture2D::Texture2D(engine::Picture picture, bool withMipMaps) : mPicture(std::move(picture)), mHasMipMaps(withMipMaps)
{
}

Ref<Texture2D> Texture2D::FromFile(std::span<const std::uint8_t> bytes)
{
    const Ref<Texture2D> texture = Make<Texture2D>();
    texture->Load(bytes);
    return texture;
}

void Texture2D::Picture(engine::Picture picture)
{
    mPicture = std::move(picture);
    ++mVersion;
}

bool Texture2D::Load(std::span<const std::uint8_t> bytes)
{
    std::optional<engine::Picture> picture = engine::Picture::Decode(bytes);
    const bool isPicture = picture.has_value();
    // Bytes that can't be decoded still replace the old picture, by a plain one of 8 by 8 pixels,
    // and raise the version. The failure shows only in the result, which FromFile doesn't pass on.
    Picture(isPicture ? std::move(*picture)
                      : engine::Picture::Filled(PLACEHOLDER_SIDE, PLACEHOLDER_SIDE, PLACEHOLDER_COLOR));
    return isPicture;
}

void Texture2D::ReadPixels(const Rect& source)
{
    // Without a current device, the old picture and its version stay.
    if (Device* device = Device::Current())
    {
        engine::Picture picture = device->Read(RenderTexture::Active(), source);
        picture.hasAlpha = false;
        Picture(std::move(picture));
    }
}

Ref<Object> Texture2D::Copied() const
{
    const Ref<Texture2D> copy = Make<Texture2D>(*this);
    copy->Path("");
    return copy;
}

void Texture2D::Dead()
{
    mPicture = {};
    Texture::Dead();
}

} // namespace engine
