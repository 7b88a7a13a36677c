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

/// What depends on how the client was built, each as this build decides it. Scripts may hook the empty ones.
class ZoMacroConf
{
public:
    static bool IsNoLog(LOG_TYPE type);
    static void WriteBundleLog(const std::string& text);
    static void ChineseWarning(const std::string& path);
    static void RayTraceTerrainHitUV(const engine::vec3& hitPoint, const engine::Rect& terrain, ZoRayTrace* trace);
    static void SetAdvancedSkinRenderer(engine::SkinnedMeshRenderer* renderer);
    static bool IsVarneEditor();

    /// Ideographs from first to last.
    static bool IsChinese(const std::string& text);
    /// Skins have a variant of their own on this platform.
    static void ProcessAndroidSkinPathName(std::string& path);
    /// By its asset path; none when there is no such shader.
    static engine::Shader* GetShader(const std::string& name);
    /// "memery: ", and the whole megabytes in use.
    static std::string GetMemeryInfo();
};
