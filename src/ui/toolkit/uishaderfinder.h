#pragma once

#include "engine/rendering/assets/shader.h"

#include <unordered_map>

/// The user interface's shaders by name.
class UIShaderFinder
{
public:
    static constexpr char WIVEL_SHADER_PATH_FORMAT[] = "Assets&Resources&shader&UI&WivelShaders&{0}.shader";
    static constexpr char CUSTOM_UI_SHADER_PATH_FORMAT[] = "Assets&Resources&shader&UI&{0}.shader";
    /// Where the shaders are whose names the table lacks.
    static constexpr char CUSTOM_UI_SHADER_PATH_FORMAT2[] = "Assets&Resources&shader&UI&CustomShaders&{0}.shader";

    /// The shader of that name; null for a missing one, which is not looked for again until the cache is cleared.
    static engine::Shader* Find(const std::string& name);
    static std::string GetShaderPathByName(const std::string& name);
    static void ClearCache();

    /// The further names under which the table knows a shader inside clipping panels. One program serves them all.
    static std::vector<std::string> ClipVariantsOf(const std::string& name);

private:
    static inline std::unordered_map<std::string, engine::Ref<engine::Shader>> msPathShaderCacheDict;
};
