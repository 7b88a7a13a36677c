#pragma once

#include <string_view>

namespace engine
{

class Material;
class Shader;

/// The text of a file of engine/rendering/shaders/. Throws for an unknown name.
std::string_view BuiltInShaderFile(std::string_view name);
/// The shaders of that folder. None for an unknown name.
Shader* BuiltInShader(std::string_view name);

/// Vertex colours and nothing else, for what has no shader.
const Shader* PlainShader();
/// What draws a material into a shadow map: its own pass "Shadow", or the common one.
const Shader* ShadowShader(const Material& material, int& pass);

/// For pictures over a whole target.
Material& CopyMaterial();
Material& NearPictureMaterial(float alpha);
Material& PostMaterial();

} // namespace engine
