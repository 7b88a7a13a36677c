/*
 * Holds the pixels of textures and decides when they may be freed and which part the device must
 * fetch again. A picture file is decoded, wrapped in a Texture2D and given a source that can
 * decode it once more. While that source exists, the pixels can go after an upload and come back
 * through Picture(). Changing the pixels drops the source, since the file no longer matches them,
 * and raises the version by which the device sees that its copy is old.
 */
#include "engine/rendering/assets/texture.h"

#include "engine/assets/assetkind.h"
#include "engine/core/console.h"
#include "engine/core/fields.h"
#include "engine/core/type.h"
#include "engine/rendering/assets/packedpicture.h"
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

Picture OrPlaceholder(std::optional<Picture> picture)
{
    return picture ? std::move(*picture) : Picture::Filled(PLACEHOLDER_SIDE, PLACEHOLDER_SIDE, PLACEHOLDER_COLOR);
}

// Carries the result from Decode to Load; an empty picture means that the bytes could not be read.
struct DecodedPicture : Counted
{
    std::optional<Picture> picture;
};

// The picture is moved out, so each decoded object serves for one call. It must come from Decode,
// as the cast does not check that.
Picture TakePicture(Counted& decoded)
{
    return OrPlaceholder(std::move(static_cast<DecodedPicture&>(decoded).picture));
}

Ref<Counted> Decode(const SharedBytes& content)
{
    const Ref<DecodedPicture> decoded = Make<DecodedPicture>();
    decoded->picture = UnpackPicture(content.Text());
    return decoded;
}

Ref<Object> Load(AssetFile& file)
{
    if (!static_cast<DecodedPicture&>(*file.Decoded()).picture)
        Console::Error("the asset " + file.Path() + " is no picture");
    // The source decodes anew each time, because the first result has been emptied by then.
    const Ref<Texture2D> texture =
        Make<Texture2D>(TakePicture(*file.Decoded()), [decode = file.DecodeAgain()] { return TakePicture(*decode()); });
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

Texture2D::Texture2D(engine::Picture picture, Source source) : Texture2D(std::move(picture))
{
    mSource = std::move(source);
}

Ref<Texture2D> Texture2D::FromFile(std::span<const std::uint8_t> bytes)
{
    const Ref<Texture2D> texture = Make<Texture2D>();
    texture->Load(bytes);
    return texture;
}

const Picture& Texture2D::Picture() const
{
    if (mPicture.pixels.empty() && mSource)
    {
        engine::Picture again = mSource();
        // Freeing the pixels leaves size and channels in place, so a file that has been replaced
        // by a differently shaped one is noticed here.
        if (again.width != Width() || again.height != Height() || again.channels != mPicture.channels)
            throw std::runtime_error("its file is another one now");
        mPicture = std::move(again);
    }
    return mPicture;
}

void Texture2D::Picture(engine::Picture picture)
{
    mPicture = std::move(picture);
    mSource = nullptr;
    ++mVersion;
    // Versions start at 1, so 0 matches none of them and the device is told to take the whole
    // picture.
    mWrittenSince = 0;
}

void Texture2D::Write(int left, int bottom, const engine::Picture& part)
{
    // Subtracting from the size, after the test for negative positions, avoids the overflow that
    // left + part.width could have.
    if (left < 0 || bottom < 0 || part.width > Width() - left || part.height > Height() - bottom ||
        part.channels != mPicture.channels)
        throw std::invalid_argument("the picture does not fit into the texture");
    // Freed pixels must come back before the source is dropped; afterwards nothing could restore
    // the part that is not written.
    Picture();
    mSource = nullptr;
    for (int y = 0; y < part.height; ++y)
        std::copy_n(part.At(0, y), part.width * part.channels,
                    mPicture.pixels.begin() + (mPicture.At(left, bottom + y) - mPicture.pixels.data()));
    // One rectangle covers all writes: after (0, 0, 2, 2) and (6, 6, 8, 8) it is (0, 0, 8, 8).
    mWritten = {std::min(mWritten.left, left), std::min(mWritten.bottom, bottom),
                std::max(mWritten.right, left + part.width), std::max(mWritten.top, bottom + part.height)};
    ++mVersion;
}

Texture2D::Area Texture2D::TakeChangesSince(std::uint32_t version) const
{
    // The new area is inside out, so the next write's minimum and maximum give exactly that
    // write's rectangle.
    const Area written = std::exchange(mWritten, {Width(), Height(), 0, 0});
    // If the last call was at version 5 and two writes have made it 7, asking with 5 gives their
    // rectangle. Any other version gets the whole texture.
    return std::exchange(mWrittenSince, mVersion) == version ? written : Area{0, 0, Width(), Height()};
}

void Texture2D::OnUploaded() const
{
    if (mSource && !mIsReadable)
        mPicture.pixels = Pixels();
}

void Texture2D::Unload()
{
    // Without a source the pixels exist nowhere else, so they must stay.
    if (!mSource)
        return;
    mPicture.pixels = Pixels();
    OnDevice().Set(nullptr);
}

bool Texture2D::Load(std::span<const std::uint8_t> bytes)
{
    std::optional<engine::Picture> picture = engine::Picture::Decode(bytes);
    const bool isPicture = picture.has_value();
    Picture(OrPlaceholder(std::move(picture)));
    return isPicture;
}

// The picture that was read replaces the whole texture, its size included. Without a device
// nothing changes.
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
    f("readable", mIsReadable);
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
    // Without the source, Picture() cannot bring the pixels back after this.
    mSource = nullptr;
    Texture::Dead();
}

} // namespace engine
