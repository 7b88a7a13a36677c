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
    void Draw(const Mesh& mesh, int subMesh) const;

private:
    void Upload(const Mesh& mesh);
    void UploadIndices(const Mesh& mesh);

    int mContext = glContext;
    std::uint32_t mVersion = 0;
    GlVertexArrayName mArray;
    GlBufferName mVertices, mIndices;
    std::vector<std::size_t> mStarts; // of each sub-mesh in the index buffer
};

/// A texture with pixels of its own.
class GlPixels : public DeviceCopy
{
public:
    static GLuint Of(const Texture2D& texture);

private:
    void Upload(const Texture2D& texture);
    void Allocate(const Picture& picture, GLenum layout);

    int mContext = glContext;
    std::uint32_t mVersion = 0;
    int mWidth = -1, mHeight = -1, mChannels = 0;
    GlTextureName mTexture;
};

/// What a render texture consists of: colours and depth as textures, and with samples the buffers in front of them.
class GlTarget : public DeviceCopy
{
public:
    static GlTarget& Of(const RenderTexture& texture);
    explicit GlTarget(const TargetInfo& info);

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
    GlFramebufferName mResolved, mSampled;
    GlRenderbufferName mSampledColors, mSampledDepth;
    bool mIsResolved = true;
};

/// Bound to the active unit, with its filter and wrap.
void BindTexture(const Texture& texture);

} // namespace engine
