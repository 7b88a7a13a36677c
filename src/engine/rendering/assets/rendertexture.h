#pragma once

#include "engine/rendering/assets/texture.h"

namespace engine
{

class Material;

enum class TargetFormat
{
    Device, // the format that suits the device best
    Bits4,  // 4 bits for each channel
    Bits8,
    Half,  // 16-bit floats
    Depth, // no colours: a shadow map
};

/// The size and format of a render target.
struct TargetInfo
{
    int width = 0, height = 0;
    int depthBits = 24; // anything above 0 means a depth buffer
    TargetFormat format = TargetFormat::Device;
    int samples = 1;
    bool hasMipMaps = false;

    bool operator==(const TargetInfo&) const = default;
};

/// A texture that cameras and materials can draw into.
class RenderTexture : public Texture
{
public:
    RenderTexture() : RenderTexture(TargetInfo{256, 256}) {}
    explicit RenderTexture(const TargetInfo& info);

    int Width() const override { return mInfo.width; }
    int Height() const override { return mInfo.height; }
    const TargetInfo& Info() const { return mInfo; }

    /// Frees the memory on the device. Drawing into the texture takes new memory.
    void Release() { OnDevice().Set(nullptr); }

    bool isPowerOfTwo = false; // it is only kept

    /// Takes a texture with this description from the pool. It may still have an old content.
    static Ref<RenderTexture> Take(const TargetInfo& info);
    static void GiveBack(RenderTexture* texture);

    /// The texture that Texture2D::ReadPixels reads. Null stands for the screen.
    static RenderTexture* Active() { return sActive; }
    static void Active(RenderTexture* texture) { sActive = texture; }

    /// Draws a texture over a whole destination; null stands for the screen. With a material, that draws it with the
    /// given pass, or with all passes in turn, and sees the source as "_MainTex".
    static void Copy(Texture* source, RenderTexture* destination, Material* material = nullptr, int pass = -1);

    void Describe(Fields& f) override;

private:
    void Info(const TargetInfo& info);

    TargetInfo mInfo;
    static Ref<RenderTexture> sActive;
};

} // namespace engine
