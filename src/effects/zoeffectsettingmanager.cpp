/*
 * Keeps one list of settings and ticks each of them from a single frame callback. Settings add
 * themselves and are removed when destroyed; removal only blanks the entry, and EachFrame closes
 * the gaps after its walk.
 */
#include "effects/zoeffectsettingmanager.h"

#include "engine/core/node.h"
#include "foundation/nodes/zostelletutil.h"
#include "script/hook.h"

namespace
{

const auto managerRegistered =
    engine::Register<ZoEffectSettingManager>("ZoEffectSettingManager").Base<engine::Component>();

} // namespace

ZoEffectSettingManager* ZoEffectSettingManager::Instance()
{
    HOOK();
    if (msInstance)
        return msInstance;
    // A manager already in the world is adopted, unless its node is marked.
    for (ZoEffectSettingManager* found : engine::Node::FindAllInWorld<ZoEffectSettingManager>())
        if (!found->GetNode()->IsMarked())
            return msInstance = found;
    const engine::Ref<engine::Node> node = ZoStelletUtil::NewStellet("_EffectSettingManager");
    ZoStelletUtil::DontDestroyOnLoad(node);
    return msInstance = node->Add<ZoEffectSettingManager>();
}

void ZoEffectSettingManager::ReleaseInstance()
{
    // The static reference is cleared first, so Existing gives null while the node is being
    // destroyed.
    if (const auto manager = std::exchange(msInstance, nullptr))
    {
        manager->mEffectSettingList.clear();
        ZoStelletUtil::Destroy(manager->GetNode());
    }
}

void ZoEffectSettingManager::AddEffectSetting(ZoEffectSetting* setting)
{
    HOOK_VOID(this, setting);
    mEffectSettingList.emplace_back(setting);
}

void ZoEffectSettingManager::RemoveObject(ZoEffectSetting* setting)
{
    HOOK_VOID(this, setting);
    const auto found = std::ranges::find(mEffectSettingList, setting, &engine::Ref<ZoEffectSetting>::Identity);
    if (found != mEffectSettingList.end())
        *found = nullptr;
}

void ZoEffectSettingManager::EachFrame()
{
    HOOK_VOID(this);
    // Tick can run handlers that add or remove settings. An index survives growth of the vector,
    // where an iterator would not, and blanked entries do not shift the rest.
    for (std::size_t i = 0; i < mEffectSettingList.size(); ++i)
        if (const engine::Ref<ZoEffectSetting> setting = mEffectSettingList[i])
            setting->Tick();
    std::erase(mEffectSettingList, nullptr);
}
