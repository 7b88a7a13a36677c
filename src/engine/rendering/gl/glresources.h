#pragma once

#include "engine/rendering/assets/mesh.h"
#include "engine/rendering/assets/rendertexture.h"
#include "engine/rendering/gl/glhandle.h"

namespace engine
{

/// A mesh's buffers.
class GlMesh : public DeviceCopy
{
public:
    /// Up to date and bound.
    static GlMesh& Bind(const Mesh& mesh);
    void Draw(const Mesh& mesh, int subMesh, std::size_t copies) const;

private:
    void Upload(const Mesh& mesh);
    void UploadIndices(const Mesh& mesh);

    int mContext = glContext;
    std::uint32_t mVersion = 0;
    GlVertexArrayName mArray;
    GlBufferName mVertices, mIndices;
    std::vector<std::size_t> mStarts; // of each sub-mesh in the index buffer
};

/// The filter and wrap that a texture has on the device, which keeps them.
class GlSampling
{
public:
    /// Of the bound texture.
    void Set(const Texture& texture, bool hasMipMaps);

private:
    bool mIsSet = false, mHasMipMaps = false;
    Filter mFilter{};
    Wrap mWrap{};
};

/// A texture with pixels of its own.
class GlPixels : public DeviceCopy
{
public:
    /// Up to date and bound.
    static void Bind(const Texture2D& texture);

private:
    void Upload(const Texture2D& texture);
    void Allocate(const Picture& picture, GLenum layout);

    int mContext = glContext;
    std::uint32_t mVersion = 0;
    int mWidth = -1, mHeight = -1, mChannels = 0;
    GlTextureName mTexture;
    GlSampling mSampling;
};

/// What a render texture consists of: colours and depth as textures, and with samples the buffers in front of them.
class GlTarget : public DeviceCopy
{
public:
    static GlTarget& Of(const RenderTexture& texture);
    explicit GlTarget(const TargetInfo& info);
    /// Its colours, for a shader.
    static void BindColors(const RenderTexture& texture);

    /// For drawing into it.
    void Bind();
    /// For reading from it, in a frame buffer or a shader. True when other frame buffers were bound for that.
    bool Resolve();
    bool HasFloats() const;
    GLuint Colors() { return mColors.Get(); }
    GLuint Depth() { return mDepth.Get(); }
    GLuint Framebuffer() { return mResolved.Get(); }

private:
    void AddSamples(GLenum format);

    int mContext = glContext;
    TargetInfo mInfo;
    GlTextureName mColors, mDepth;
    GlSampling mSampling; // of the colours
    GlFramebufferName mResolved, mSampled;
    GlRenderbufferName mSampledColors, mSampledDepth;
    bool mIsResolved = true;
};

/// Bound to the active unit, with its filter and wrap.
void BindTexture(const Texture& texture);

} // namespace engine
