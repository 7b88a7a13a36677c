#pragma once

#include <GLES3/gl3.h>

#include <utility>

namespace engine
{

/// Texture units. The properties of materials take the lowest ones. GL_UNIT_WORK serves for making and finishing
/// textures, so that the others keep theirs.
enum GlUnit
{
    GL_UNIT_WORK = 11,
    GL_UNIT_LIGHT_MAP,
    GL_UNIT_SCENE_DEPTH,
    GL_UNIT_SHADOW_MAP,
    GL_UNIT_BONES
};

/// The number of the current context; 0 for none. Each context has a new number, which shows that things of an earlier
/// one are gone.
inline int glContext = 0;

/// Owns one name of the graphics library.
template <void (*Generate)(GLsizei, GLuint*), void (*Delete)(GLsizei, const GLuint*)>
class GlHandle
{
public:
    GlHandle() = default;
    GlHandle(GlHandle&& other) noexcept : mName(std::exchange(other.mName, 0)), mContext(other.mContext) {}
    GlHandle& operator=(GlHandle&& other) noexcept
    {
        std::swap(mName, other.mName);
        std::swap(mContext, other.mContext);
        return *this;
    }
    ~GlHandle()
    {
        if (mName && mContext == glContext)
            Delete(1, &mName);
    }

    /// The name, which is made when first needed.
    GLuint Get()
    {
        if (!mName)
        {
            Generate(1, &mName);
            mContext = glContext;
        }
        return mName;
    }
    explicit operator bool() const { return mName != 0; }

private:
    GLuint mName = 0;
    int mContext = 0;
};

using GlBufferName = GlHandle<glGenBuffers, glDeleteBuffers>;
using GlTextureName = GlHandle<glGenTextures, glDeleteTextures>;
using GlFramebufferName = GlHandle<glGenFramebuffers, glDeleteFramebuffers>;
using GlRenderbufferName = GlHandle<glGenRenderbuffers, glDeleteRenderbuffers>;
using GlVertexArrayName = GlHandle<glGenVertexArrays, glDeleteVertexArrays>;

} // namespace engine
