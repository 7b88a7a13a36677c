#pragma once

#include "engine/rendering/assets/shader.h"
#include "engine/rendering/gl/glhandle.h"

#include <map>
#include <memory>

namespace engine
{

/// The number of placements for which a shader has room in one call.
constexpr std::size_t GL_MOST_COPIES = 16;

/// One pass of a shader, compiled for one set of keywords.
struct GlProgram
{
    struct Uniform
    {
        PropertyId id;
        GLint location;
        GLenum type;
        int unit;    // for textures
        vec4 set{0}; // the numbers that the device has
    };

    GlProgram(const Shader& shader, const ShaderPass& pass, const std::string& defines);
    GlProgram(const GlProgram&) = delete;
    GlProgram& operator=(const GlProgram&) = delete;
    ~GlProgram();

    GLuint name = 0; // 0: it did not compile, and draws nothing
    int context;
    GLint placements = -1, ownBones = -1, lightMapArea = -1, receivesShadows = -1, meshBox = -1;
    std::vector<Uniform> uniforms;

private:
    void FindUniforms();
};

/// What decides which program of a pass is used.
struct GlVariant
{
    const engine::Keywords* keywords = nullptr; // besides the global ones
    bool isSkinned = false, hasLightMap = false, hasRelief = false;

    bool IsOn(PropertyId keyword) const;
};

/// The programs of one shader.
class GlShader : public DeviceCopy
{
public:
    static GlShader& Of(const Shader& shader);

    /// The program for a pass. It is compiled when it is first needed.
    GlProgram& Program(const Shader& shader, const ShaderPass& pass, const GlVariant& variant);

private:
    int mContext = glContext;
    std::map<std::pair<const ShaderPass*, std::uint64_t>, std::unique_ptr<GlProgram>> mPrograms;
};

} // namespace engine
