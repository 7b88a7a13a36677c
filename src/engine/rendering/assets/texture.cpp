#include "engine/rendering/assets/texture.h"

#include "engine/assets/assetkind.h"
#include "engine/core/fields.h"
#include "engine/core/type.h"
#include "engine/rendering/assets/rendertexture.h"
#include "engine/rendering/device.h"

namespace engine
{

namespace
{

const auto registeredTexture = Register<Texture>("Texture").Base<Asset>();
const auto registered2D = Register<Texture2D>("Texture2D").Base<Texture>();

const auto filters = Enumeration::Enter<Filter>({{"Point", 0}, {"Bilinear", 1}, {"Trilinear", 2}});
const auto wraps = Enumeration::Enter<Wrap>({{"Repeat", 0}, {"Clamp", 1}});

constexpr int PLACEHOLDER_SIDE = 8;
constexpr std::uint32_t PLACEHOLDER_COLOR = 0xff00ffff;

Picture PictureOrPlaceholder(std::span<const std::uint8_t> bytes, bool& isPicture)
{
    std::optional<Picture> picture = Picture::Decode(bytes);
    isPicture = picture.has_value();
    return isPicture ? std::move(*picture) : Picture::Filled(PLACEHOLDER_SIDE, PLACEHOLDER_SIDE, PLACEHOLDER_COLOR);
}

struct DecodedPicture : Counted
{
    Picture picture;
};

Ref<Counted> Decode(const SharedBytes& content)
{
    const Ref<DecodedPicture> decoded = Make<DecodedPicture>();
    bool isPicture = false;
    decoded->picture =
        PictureOrPlaceholder({reinterpret_cast<const std::uint8_t*>(content.Data()), content.Size()}, isPicture);
    return decoded;
}

Ref<Object> Load(AssetFile& file)
{
    const Ref<Texture2D> texture = Make<Texture2D>(std::move(static_cast<DecodedPicture&>(*file.Decoded()).picture));
    file.ReadSettings(*texture);
    return texture;
}

const bool enteredTexture = AssetKind::Enter("texture", {".png", ".jpg", ".jpeg", ".tga"}, Load, Decode);

} // namespace

void Texture::Describe(Fields& f)
{
    f("filter", mFilter);
    f("wrap", mWrap);
    f("mipBias", mMipBias);
}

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
    bool isPicture = false;
    Picture(PictureOrPlaceholder(bytes, isPicture));
    return isPicture;
}

void Texture2D::ReadPixels(const Rect& source)
{
    if (Device* device = Device::Current())
    {
        engine::Picture picture = device->Read(RenderTexture::Active(), source);
        picture.hasAlpha = false;
        Picture(std::move(picture));
    }
}

void Texture2D::Describe(Fields& f)
{
    Texture::Describe(f);
    f("mipMaps", mHasMipMaps);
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
