#pragma once

#include "engine/rendering/assets/mesh.h"
#include "engine/rendering/assets/rendertexture.h"
#include "engine/rendering/gl/glhandle.h"

namespace engine
{

/// The buffers of a mesh.
class GlMesh : public DeviceCopy
{
public:
    /// Binds the mesh's buffers, after bringing them up to date.
    static GlMesh& Bind(const Mesh& mesh);
    void Draw(const Mesh& mesh, int subMesh, std::size_t copies) const;

private:
    void Upload(const Mesh& mesh);
    void UploadIndices(const Mesh& mesh);

    int mContext = glContext;
    std::uint32_t mVersion = 0;
    GlVertexArrayName mArray;
    GlBufferName mVertices, mIndices;
    std::vector<std::size_t> mStarts; // where each sub-mesh starts in the index buffer
};

/// The filter and wrap that a texture has on the device, which keeps them.
class GlSampling
{
public:
    /// Sets the filter and wrap of the bound texture, if they have changed.
    void Set(const Texture& texture, bool hasMipMaps);

private:
    bool mIsSet = false, mHasMipMaps = false;
    Filter mFilter{};
    Wrap mWrap{};
};

/// The device's copy of a texture with pixels of its own.
class GlPixels : public DeviceCopy
{
public:
    /// Binds the texture, after bringing it up to date.
    static void Bind(const Texture2D& texture);

private:
    void Upload(const Texture2D& texture);
    void ShowNothing(const Texture2D& texture, const char* reason);
    void Allocate(const Picture& picture, GLenum layout);

    int mContext = glContext;
    std::uint32_t mVersion = 0;
    double mNextTry = 0; // of a file that could not be read again, in real seconds
    int mWidth = -1, mHeight = -1, mChannels = 0;
    GlTextureName mTexture;
    GlSampling mSampling;
};

/// The parts of a render texture: colours and depth as textures and, with several samples, the buffers that are drawn
/// into first.
class GlTarget : public DeviceCopy
{
public:
    static GlTarget& Of(const RenderTexture& texture);
    explicit GlTarget(const TargetInfo& info);
    /// Binds the colours, for a shader that reads them.
    static void BindColors(const RenderTexture& texture);

    /// Binds the buffers for drawing.
    void Bind();
    /// Makes the content ready to be read. True when other frame buffers were bound for that.
    bool Resolve();
    bool HasFloats() const;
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

/// Binds a texture to the active unit, with its filter and wrap.
void BindTexture(const Texture& texture);

} // namespace engine
