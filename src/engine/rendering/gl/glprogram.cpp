/*
 * Turns the passes of a shader into linked programs and keeps them with the shader, by pass and
 * set of keywords. A call gets the keeper from GlShader::Of and asks it for a program; on a miss
 * the keywords become defines, both stages are compiled and linked, and the uniforms are looked
 * up. Texture units are given out at that moment and stay with the program. A program that fails
 * is kept too, with name 0, so its error is not repeated on every call.
 */
#include "engine/rendering/gl/glprogram.h"

#include "engine/core/console.h"
#include "engine/rendering/assets/builtinshaders.h"
#include "engine/rendering/renderstate.h"

#include <string>

namespace engine
{

namespace
{

/// Compiles one stage of a shader. Gives 0 and an error line when that fails.
GLuint Compile(const Shader& shader, GLenum stage, const char* stageName, const std::string& defines,
               const std::string& code)
{
    // The version has to be the first line of the text. The defines come before the prelude, so
    // that both it and the pass can test them.
    const std::string text = "#version 300 es\n#define " + std::string(stageName) + "\n" + defines +
                             std::string(BuiltInShaderFile("prelude.glsl")) + code;
    const char* pointer = text.c_str();
    const GLuint name = glCreateShader(stage);
    glShaderSource(name, 1, &pointer, nullptr);
    glCompileShader(name);
    GLint done = 0;
    glGetShaderiv(name, GL_COMPILE_STATUS, &done);
    if (done)
        return name;

    char message[2048] = "";
    glGetShaderInfoLog(name, sizeof message, nullptr, message);
    Console::Error("The shader " + shader.Name() + " does not compile: " + message);
    glDeleteShader(name);
    return 0;
}

bool IsSampler(GLenum type)
{
    return type == GL_SAMPLER_2D || type == GL_SAMPLER_2D_SHADOW;
}

} // namespace

// Both stages are compiled before either result is looked at, so one attempt reports the errors of
// both.
GlProgram::GlProgram(const Shader& shader, const ShaderPass& pass, const std::string& defines) : context(glContext)
{
    const GLuint vertex = Compile(shader, GL_VERTEX_SHADER, "VERTEX", defines, pass.vertex);
    const GLuint fragment = Compile(shader, GL_FRAGMENT_SHADER, "FRAGMENT", defines, pass.fragment);
    if (vertex && fragment)
    {
        name = glCreateProgram();
        glAttachShader(name, vertex);
        glAttachShader(name, fragment);
        glLinkProgram(name);
        GLint done = 0;
        glGetProgramiv(name, GL_LINK_STATUS, &done);
        if (!done)
        {
            char message[2048] = "";
            glGetProgramInfoLog(name, sizeof message, nullptr, message);
            Console::Error("The shader " + shader.Name() + " does not link: " + message);
            glDeleteProgram(std::exchange(name, 0));
        }
    }
    // A linked program keeps what it needs, so the stages can go. A stage that failed is 0, which
    // the library ignores.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    if (name)
        FindUniforms();
}

GlProgram::~GlProgram()
{
    // After a change of context the same number may name another program, which must not be
    // deleted.
    if (name && context == glContext)
        glDeleteProgram(name);
}

void GlProgram::FindUniforms()
{
    // Setting a uniform affects the program in use, so this one has to be current first. It stays
    // current afterwards.
    glUseProgram(name);
    if (const GLuint block = glGetUniformBlockIndex(name, "ViewData"); block != GL_INVALID_INDEX)
        glUniformBlockBinding(name, block, 0);
    placements = glGetUniformLocation(name, "Placements");
    ownBones = glGetUniformLocation(name, "OwnBones");
    lightMapArea = glGetUniformLocation(name, "LightMapArea");
    receivesShadows = glGetUniformLocation(name, "ReceivesShadows");
    meshBox = glGetUniformLocation(name, "MeshBox");
    glUniform1i(glGetUniformLocation(name, "LightMap"), GL_UNIT_LIGHT_MAP);
    glUniform1i(glGetUniformLocation(name, "SceneDepth"), GL_UNIT_SCENE_DEPTH);
    glUniform1i(glGetUniformLocation(name, "ShadowMap"), GL_UNIT_SHADOW_MAP);
    glUniform1i(glGetUniformLocation(name, "BoneMatrices"), GL_UNIT_BONES);

    GLint count = 0;
    glGetProgramiv(name, GL_ACTIVE_UNIFORMS, &count);
    int unit = 0;
    // Samplers get units 0 to 10 in the order in which they are listed; numbers get -1. A texture,
    // a color and a second texture thus get 0, -1 and 1.
    for (GLint i = 0; i < count; ++i)
    {
        char text[256] = "";
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(name, static_cast<GLuint>(i), sizeof text, nullptr, &size, &type, text);
        const std::string_view uniform = text;
        const GLint location = glGetUniformLocation(name, text);
        // Members of a uniform block have no location. Arrays are compared by location because
        // they are listed with "[0]" behind their name.
        if (location < 0 || location == placements || location == ownBones || location == lightMapArea ||
            location == receivesShadows || location == meshBox || uniform == "LightMap" || uniform == "SceneDepth" ||
            uniform == "ShadowMap" || uniform == "BoneMatrices")
            continue;
        if (IsSampler(type) && unit < GL_UNIT_WORK)
        {
            glUniform1i(location, unit);
            uniforms.push_back({uniform, location, type, unit++});
        }
        else if (!IsSampler(type))
            uniforms.push_back({uniform, location, type, -1});
    }
}

GlShader& GlShader::Of(const Shader& shader)
{
    auto* copy = static_cast<GlShader*>(shader.OnDevice().Get());
    // Programs of an earlier context are of no use, so an empty keeper replaces theirs.
    if (copy && copy->mContext == glContext)
        return *copy;
    shader.OnDevice().Set(std::make_unique<GlShader>());
    return static_cast<GlShader&>(*shader.OnDevice().Get());
}

bool GlVariant::IsOn(PropertyId keyword) const
{
    static const PropertyId LIGHT_MAP = "LIGHT_MAP_ON", RELIEF = "RELIEF_ON";
    return (keywords && keywords->IsOn(keyword)) || RenderState::keywords.IsOn(keyword) ||
           (hasLightMap && keyword == LIGHT_MAP) || (hasRelief && keyword == RELIEF);
}

GlProgram& GlShader::Program(const Shader& shader, const ShaderPass& pass, const GlVariant& variant)
{
    // Bit 0 stands for skinning and bit i + 1 for declared keyword i, which leaves room for 63
    // keywords. A skinned call with only the third one on gives 1 | 2 << 2 = 9. Keywords that the
    // shader does not declare make no new program.
    std::uint64_t set = variant.isSkinned;
    const std::vector<PropertyId>& declared = shader.Keywords();
    for (std::size_t i = 0; i < declared.size() && i < 63; ++i)
        if (variant.IsOn(declared[i]))
            set |= std::uint64_t(2) << i;

    // The key holds the address of the pass, so passes must not move while their programs are
    // kept.
    std::unique_ptr<GlProgram>& program = mPrograms[{&pass, set}];
    if (!program)
    {
        std::string defines = variant.isSkinned ? "#define SKINNED\n" : "";
        for (std::size_t i = 0; i < declared.size() && i < 63; ++i)
            if (set >> (i + 1) & 1)
                defines += "#define " + declared[i].Name() + " 1\n";
        program = std::make_unique<GlProgram>(shader, pass, defines);
    }
    return *program;
}

} // namespace engine
