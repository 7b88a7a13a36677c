/*
 * Lends out aims and keeps them all in mAimLst. GetAim takes a stopped aim before it makes a new
 * one, and keeps its node if that came from the same template.
 */
#include "attack/aim/zoaimman.h"

#include "engine/core/itemat.h"
#include "foundation/nodes/zostelletutil.h"
#include "script/hook.h"

using engine::Ref;

ZoAimMan::ZoAimMan() : AimMan(ZoStelletUtil::NewStellet("AimMan"))
{
    ZoStelletUtil::DontDestroyOnLoad(AimMan);
}

Ref<ZoAim> ZoAimMan::GetAim(const ZoAimParam& param)
{
    HOOK(this, param);
    Ref<ZoAim> aim = GetAimInactive();
    const bool needsNode = !aim || !aim->IsMadeFrom(param.AimPathName);
    if (aim)
    {
        if (needsNode)
            aim->Release();
        aim->Param = param;
        aim->Reset();
        aim->SetPosition(engine::vec3(0)); // its node still stands as the last user left it
        aim->SetDirection({0, 0, 1});
    }
    else
        aim = mAimLst.emplace_back(engine::Make<ZoAim>(param));
    if (needsNode)
        aim->LoadAim();
    // This follows loading because LoadAim resets the fill time, and it replaces the NONE state
    // left by Reset.
    aim->BeginAnim();
    return aim;
}

ZoAim* ZoAimMan::GetAimInactive() const
{
    HOOK(this);
    for (const Ref<ZoAim>& aim : mAimLst)
        if (aim->AnimState == AIM_ANIMATION_STATE::STOPED)
            return aim;
    return nullptr;
}

ZoAim* ZoAimMan::GetAimByIndex(std::int32_t index) const
{
    HOOK(this, index);
    return engine::ItemAt(mAimLst, index);
}

void ZoAimMan::Update(float milliseconds)
{
    HOOK_VOID(this, milliseconds);
    // The index and the extra Ref keep this step valid even if an update changes the list.
    for (std::size_t i = 0; i < mAimLst.size(); ++i)
        Ref(mAimLst[i])->Update(milliseconds);
}

void ZoAimMan::OnLeaveScene()
{
    HOOK_VOID(this);
}

void ZoAimMan::Destroy()
{
    HOOK_VOID(this);
    // The list is emptied before anything is released. The aims go newest first, and their common
    // parent node goes last.
    const std::vector<Ref<ZoAim>> aims = std::exchange(mAimLst, {});
    std::for_each(aims.rbegin(), aims.rend(), [](const Ref<ZoAim>& aim) { aim->Release(); });
    ZoStelletUtil::Destroy(std::exchange(AimMan, nullptr));
}
