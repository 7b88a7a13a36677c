/*
 * Does small jobs for logging, text, skin paths, shaders and memory figures. Each function passes
 * its arguments to HOOK or HOOK_VOID before anything else, and some have no further work.
 * GetShader alone keeps state between calls, in a table without a lock.
 */
#include "foundation/zomacroconf.h"

#include "diagnostics/zologman.h"
#include "engine/assets/resources.h"
#include "engine/rendering/assets/shader.h"
#include "engine/services/text.h"
#include "foundation/config/commonutility.h"
#include "foundation/zoenginefileutil.h"
#include "script/hook.h"

#include <unordered_map>

#include <malloc.h>

using Util = ZoEngineFileUtil;

bool ZoMacroConf::IsNoLog(LOG_TYPE type)
{
    HOOK(type);
    return type == LOG_TYPE::LOG_NO;
}

void ZoMacroConf::WriteBundleLog(const std::string& text)
{
    HOOK_VOID(text);
}

void ZoMacroConf::ChineseWarning(const std::string& path)
{
    HOOK_VOID(path);
}

void ZoMacroConf::RayTraceTerrainHitUV(const engine::vec3& hitPoint, const engine::Rect& terrain, ZoRayTrace* trace)
{
    HOOK_VOID(hitPoint, terrain, trace);
}

void ZoMacroConf::SetAdvancedSkinRenderer(engine::SkinnedMeshRenderer* renderer)
{
    HOOK_VOID(renderer);
}

bool ZoMacroConf::IsVarneEditor()
{
    HOOK();
    return false;
}

// The loop accepts U+4E00 to U+9FA5, so one digit, space or punctuation mark makes the answer
// false. Empty text skips the loop and is false too.
bool ZoMacroConf::IsChinese(const std::string& text)
{
    HOOK(text);
    for (std::size_t at = 0; at < text.size();)
        if (const char32_t character = engine::NextCharacter(text, at); character < 0x4E00 || character > 0x9FA5)
            return false;
    return !text.empty();
}

// Call this once for a path: the result still contains PrefabExt, so a second call would insert
// AndroidEndName again.
void ZoMacroConf::ProcessAndroidSkinPathName(std::string& path)
{
    HOOK_VOID(path);
    path = engine::Replace(path, Util::PrefabExt, std::string(Util::AndroidEndName) + Util::PrefabExt);
}

engine::Shader* ZoMacroConf::GetShader(const std::string& name)
{
    HOOK(name);
    if (const auto shader = engine::Cast<engine::Shader>(CommonUtility::GetAsset(name)))
    {
        static auto& counted = *new std::unordered_map<std::string, std::int32_t>; // one reference for each shader
        // The exchange stores the current id and yields the former one. A name's first call finds
        // 0 and keeps its reference; a later call with the same shader releases the one just
        // taken.
        if (std::exchange(counted[name], shader->InstanceId()) == shader->InstanceId())
            CommonUtility::ReleaseAsset(name, {}, false);
        return shader;
    }
    return engine::Resources::Load<engine::Shader>(Util::GetResourcesLoadPathByName(name));
}

std::string ZoMacroConf::GetMemeryInfo()
{
    HOOK();
    // The division drops the remainder: 3000000 bytes are shown as 2M.
    return "memery: \nGCTotalMemory:" + std::to_string(::mallinfo2().uordblks / 1048576) + "M\n";
}
