#pragma once

#include "engine/rendering/assets/texture.h"

namespace engine
{

class Material;

enum class TargetFormat
{
    Device, // what the device likes best
    Bits4,  // a channel
    Bits8,
    Half,  // 16-bit floats
    Depth, // no colours: a shadow map
};

/// What a render target is made of.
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

    /// Gives the device memory back; drawing into it brings it back.
    void Release() { OnDevice().Set(nullptr); }
    /// The content is no longer needed.
    void Discard() {}

    // Only kept.
    bool isPowerOfTwo = false;
    bool isSaved = false;

    /// From the pool, matched by description; the content is whatever was left there.
    static Ref<RenderTexture> Take(const TargetInfo& info);
    static void GiveBack(RenderTexture* texture);

    /// What read-backs read; none for the screen.
    static RenderTexture* Active() { return sActive; }
    static void Active(RenderTexture* texture) { sActive = texture; }

    /// Draws the source over the whole destination (none: the screen), through a material if there is one: with the
    /// given pass, or all in turn. The material sees the source as "_MainTex".
    static void Copy(Texture* source, RenderTexture* destination, Material* material = nullptr, int pass = -1);

    void Describe(Fields& f) override;

private:
    void Info(const TargetInfo& info);

    TargetInfo mInfo;
    static Ref<RenderTexture> sActive;
};

} // namespace engine
