#pragma once

#include <string_view>

namespace engine
{

class Material;
class Shader;

/// The text of a file in engine/rendering/shaders/. Throws for an unknown name.
std::string_view BuiltInShaderFile(std::string_view name);
/// A shader from that folder; null for an unknown name.
Shader* BuiltInShader(std::string_view name);

/// The shader for things that have none. It shows only the vertex colours.
const Shader* PlainShader();
/// The shader that draws a material into a shadow map, and its pass: the material's own pass "Shadow", or else a common
/// one.
const Shader* ShadowShader(const Material& material, int& pass);

/// These draw pictures over a whole target.
Material& CopyMaterial();
Material& NearPictureMaterial(float alpha, bool isStretched);
Material& PostMaterial();

} // namespace engine
