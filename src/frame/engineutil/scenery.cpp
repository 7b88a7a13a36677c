/*
 * Changes how the scene looks: building materials, shadows, light colour, scene quality and colour
 * fades. Material changes come in as a script table, which is turned into a list before the scene
 * gets it. The shadow level passes a range check and a memory rule first, and then sets the render
 * state and the shadow manager together.
 */
#include "engine/rendering/renderstate.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "scene/data/zomaterialproperty.h"
#include "scene/environment/zolightman.h"
#include "scene/zoscene.h"
#include "scene/zoshadowmanager.h"
#include "script/hook.h"
#include "script/stack.h"

bool ZoEngineUtil::ChangeDynamicBuildingMatProp(const std::string& buildname, const script::Table& propertys,
                                                float matPropTransTime)
{
    HOOK(buildname, propertys, matPropTransTime);
    auto properties = GetMatChangePropertyLst(propertys);
    // The scene takes a list in any case, so a null table is replaced by an empty one made in the
    // optional.
    return ZoEngineRoot::Scene()->ChangeDynamicBuildingMatProp(
        buildname, properties ? *properties : properties.emplace(), matPropTransTime);
}

std::optional<std::vector<engine::Ref<ZoMaterialProperty>>> ZoEngineUtil::GetMatChangePropertyLst(
    const script::Table& table)
{
    HOOK(table);
    // No value means there was no table, which keeps that case apart from a table with no entries.
    if (!table)
        return std::nullopt;
    std::vector<engine::Ref<ZoMaterialProperty>> properties;
    // Script tables count from 1, so a table of length 3 is read at 1, 2 and 3.
    for (int i = 1, count = table.Length(); i <= count; ++i)
        properties.push_back(table.Get<engine::Ref<ZoMaterialProperty>>(i));
    return properties;
}

void ZoEngineUtil::SetShadowLvBySetting(std::int32_t shadowlv, std::int32_t shadowCount, float shadowRadius)
{
    HOOK_VOID(shadowlv, shadowCount, shadowRadius);
    // Levels outside 0 to 2 are ignored, and the present settings stay.
    if (shadowlv < 0 || shadowlv > 2)
        return;
    const std::int32_t level = ZoEngineRoot::IsLowMemoryIphone() ? 0 : shadowlv;
    // Uses the level after the memory rule, not the one asked for. A request for 2 on a low-memory
    // iPhone becomes level 0 with a maximum of 200; elsewhere it stays 2 with 300.
    engine::RenderState::maximumLevel = level == 0 ? 200 : 300;
    ZoShadowManager::GetInstance().SetShadowLv(static_cast<ZoShadowManager::ShadowLv>(level), shadowCount,
                                               shadowRadius);
}

void ZoEngineUtil::SetLowQualityScene(bool isSet)
{
    HOOK_VOID(isSet);
    ZoEngineRoot::Scene()->SetLowQualityScene(isSet);
}

void ZoEngineUtil::SetShadowLightColor(const engine::Color& lightColor)
{
    HOOK_VOID(lightColor);
    ZoEngineRoot::Scene()->LightMan().SetShadowLightColor(lightColor);
}

void ZoEngineUtil::SetSceneColorFadeInOut(bool isUseSceneColor, float time, float timeScale)
{
    HOOK_VOID(isUseSceneColor, time, timeScale);
    if (ZoScene* const scene = ZoEngineRoot::Scene())
        scene->ChangeSceneColorFadeInOut(isUseSceneColor, time, timeScale);
}
