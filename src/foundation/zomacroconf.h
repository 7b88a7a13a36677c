#pragma once

#include "engine/core/math.h"

#include <string>

enum class LOG_TYPE;
class ZoRayTrace;
namespace engine
{
class Shader;
class SkinnedMeshRenderer;
} // namespace engine

/// Answers that depend on how the client was built. What does nothing in this build is there for scripts to hook.
class ZoMacroConf
{
public:
    static bool IsNoLog(LOG_TYPE type);
    static void WriteBundleLog(const std::string& text);
    static void ChineseWarning(const std::string& path);
    static void RayTraceTerrainHitUV(const engine::vec3& hitPoint, const engine::Rect& terrain, ZoRayTrace* trace);
    static void SetAdvancedSkinRenderer(engine::SkinnedMeshRenderer* renderer);
    static bool IsVarneEditor();

    /// Whether the text has nothing but Chinese characters.
    static bool IsChinese(const std::string& text);
    /// Turns the path of a skin into that of its variant for this platform.
    static void ProcessAndroidSkinPathName(std::string& path);
    /// The shader with this asset path; null when there is none.
    static engine::Shader* GetShader(const std::string& name);
    /// How much memory is in use, as a text with whole megabytes.
    static std::string GetMemeryInfo();
};
