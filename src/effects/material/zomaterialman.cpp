/*
 * Keeps one channel for each material kind and lets only the highest occupied one be shown. A
 * request goes first to the shown effect and otherwise into its channel, where it waits. Update
 * runs the channels and then, if MaterialChanged is set, lets OnMaterialChanged pause the old
 * effect, tell the others what covers them and play the new one. Effects share one owner record
 * with the manager, so a change of owner reaches them without a further call. Their callbacks may
 * come back into the manager, which is why effects are held by a Ref while they are called.
 */
#include "effects/material/zomaterialman.h"

#include "effects/material/zomaterialchannel.h"
#include "engine/core/time.h"
#include "entity/zoactorentity.h"
#include "entity/zodraxhelperutil.h"
#include "script/hook.h"

#include <ranges>

using engine::Ref;

namespace
{

// Guards the array index: with kinds 1 to 27, 27 passes while 0 and 28 don't.
bool HasChannel(ZoMaterialType type)
{
    return type > ZoMaterialType::None && type < ZoMaterialType::MAX;
}

} // namespace

ZoMaterialMan::ZoMaterialMan() : mOwner(engine::Make<LookOwner>()) {}
ZoMaterialMan::~ZoMaterialMan() = default;

void ZoMaterialMan::SetEntity(ZoEntity* parent)
{
    HOOK_VOID(this, parent);
    mParent = parent;
}

// Writes into the record that SetMaterial hands to each effect, so effects already running see the
// new owner, or null, at once.
void ZoMaterialMan::HeldBy(ZoEntity* owner)
{
    mOwner->entity = owner;
}

// Null means either a kind outside the range or a channel that no request has made yet; callers
// treat both as nothing running.
ZoMaterialChannel* ZoMaterialMan::FindChannel(ZoMaterialType type) const
{
    return HasChannel(type) ? mMaterialChannelMap[static_cast<std::size_t>(type)].Get() : nullptr;
}

bool ZoMaterialMan::CanSetMaterial(ZoMaterialType type, bool restart) const
{
    HOOK(this, type, restart);
    return restart || !IsMaterialActive(type);
}

bool ZoMaterialMan::SetMaterial(const MaterialParam& param)
{
    HOOK(this, param);
    if (!Enable || !HasChannel(param.MatType) || !CanSetMaterial(param.MatType, param.ReStart))
        return false;
    // The shown effect may absorb the request, and then no channel is touched. The Ref keeps it
    // alive if its own handling ends it.
    if (const Ref<ZoMaterial> shown = mCurActiveAct; shown && shown->HandleNewMaterial(param))
        return true;

    const Ref<ZoMaterial> mat = ZoDraxHelperUtil::GetMaterialClass(param.MatType);
    if (!mat)
        return false;
    Ref<ZoMaterialChannel>& channel = mMaterialChannelMap[static_cast<std::size_t>(param.MatType)];
    if (!channel)
        channel = engine::Make<ZoMaterialChannel>(param.MatType, this);
    mat->Owner(mOwner);
    MaterialParam waiting = param;
    waiting.CanPlay = false; // until it is the highest
    return channel->PlayMat(mat, waiting);
}

ZoMaterial* ZoMaterialMan::GetMaterial(ZoMaterialType type) const
{
    HOOK(this, type);
    const ZoMaterialChannel* channel = FindChannel(type);
    return channel ? channel->ActiveMat() : nullptr;
}

bool ZoMaterialMan::IsMaterialActive(ZoMaterialType matType) const
{
    HOOK(this, matType);
    const ZoMaterialChannel* channel = FindChannel(matType);
    return channel && channel->IsMatPlaying();
}

// The remaining effects hear of the stop even when this kind has no channel, since one of them may
// have taken the request over in HandleNewMaterial.
void ZoMaterialMan::StopMaterial(ZoMaterialType type)
{
    HOOK_VOID(this, type);
    if (ZoMaterialChannel* channel = FindChannel(type))
    {
        channel->StopMat();
        // Runs the channel at once with this frame's time instead of leaving the stop to the next
        // Update.
        channel->Update(engine::Time::Frame());
    }
    for (const ZoMaterialChannel* channel : mMaterialChannelMap)
        if (const Ref<ZoMaterial> mat = channel ? channel->ActiveMat() : nullptr)
            mat->HandleStop(type);
}

void ZoMaterialMan::StopAllMaterial()
{
    HOOK_VOID(this);
    for (int type = CHANNELS - 1; type > 0; --type)
        StopMaterial(static_cast<ZoMaterialType>(type));
}

// Lists the lowest kind's materials first and doesn't remove duplicates.
std::vector<Ref<engine::Material>> ZoMaterialMan::GetOldMaterials(const engine::Renderer& renderer) const
{
    std::vector<Ref<engine::Material>> materials;
    for (const ZoMaterialChannel* channel : mMaterialChannelMap)
        if (const ZoMaterial* mat = channel ? channel->ActiveMat() : nullptr)
            if (const RenderMatInfo* info = mat->OldMaterials(renderer))
                materials.insert(materials.end(), info->Mats.begin(), info->Mats.end());
    return materials;
}

void ZoMaterialMan::EndPassedOn()
{
    HOOK_VOID(this);
    for (int type = CHANNELS - 1; type > 0; --type)
        EndPassedOn(static_cast<ZoMaterialType>(type));
}

void ZoMaterialMan::PutBackOverwritten(int carrier)
{
    HOOK_VOID(this, carrier);
    mOwner->overwritten->PutBack(carrier);
}

// Follows the effect down through hung entities, whose managers end the same kind first. An effect
// that wasn't passed on only gets EndTakenOver and stays in its channel.
void ZoMaterialMan::EndPassedOn(ZoMaterialType type)
{
    ZoMaterialChannel* const channel = FindChannel(type);
    const Ref<ZoMaterial> look = channel ? channel->ActiveMat() : nullptr;
    if (look)
        look->EndTakenOver();
    if (!look || !look->IsPassedOn())
        return;
    for (const Ref<ZoActorEntity>& hung : look->HungEntities())
        if (const Ref<ZoMaterialMan> manager = hung ? hung->FindMaterialMan() : nullptr)
            manager->EndPassedOn(type);
    channel->OnResetClass(); // whoever stops a fade hides the entity
    OnMaterialChanged();
}

void ZoMaterialMan::ResetAllMaterial()
{
    HOOK_VOID(this);
    // A look may lie on one that refused to pause: all come off from the top before any goes on again.
    std::vector<Ref<ZoMaterial>> looks;
    for (ZoMaterialChannel* channel : std::views::reverse(mMaterialChannelMap))
        if (channel && channel->IsMatPlaying() && channel->ActiveMat()->CanResetMaterial())
            looks.emplace_back(channel->ActiveMat());
    for (const Ref<ZoMaterial>& look : looks)
        look->ResetCurMaterialsToOld();
    // Goes through the list backwards, so the lowest goes on first. With kinds 5 and 9, 9 comes
    // off before 5, and 5 goes on before 9.
    for (const Ref<ZoMaterial>& look : std::views::reverse(looks))
        if (look->MaterialSeted())
            look->ChangeMaterial();

    // Runs the effects on the new renderers without letting any time pass.
    for (ZoMaterialChannel* channel : std::views::reverse(mMaterialChannelMap))
        if (channel && channel->IsMatPlaying())
            channel->Update(0);
    if (const Ref<ZoMaterial> shown = mCurActiveAct; shown && shown->Enable())
        shown->StartHung(true);
}

void ZoMaterialMan::Update(float deltatime)
{
    HOOK_VOID(this, deltatime);
    UpdateActionChannels(deltatime);
    // The flag is cleared before the call, so a change that is flagged during the callbacks is
    // kept for the next Update.
    if (std::exchange(MaterialChanged, false))
        OnMaterialChanged();
}

void ZoMaterialMan::UpdateActionChannels(float deltatime)
{
    HOOK_VOID(this, deltatime);
    for (ZoMaterialChannel* channel : mMaterialChannelMap)
        if (channel)
            channel->Update(deltatime);
}

ZoMaterial* ZoMaterialMan::GetHighestPriorityChannelMat() const
{
    HOOK(this);
    // The array index is the priority: with kinds 3 and 8 occupied, the search from the end
    // returns 8.
    for (const ZoMaterialChannel* channel : std::views::reverse(mMaterialChannelMap))
        if (channel && channel->ActiveMat())
            return channel->ActiveMat();
    return nullptr;
}

void ZoMaterialMan::OnMaterialChanged()
{
    HOOK_VOID(this);
    if (mCurActiveAct == GetHighestPriorityChannelMat())
        return;
    // Emptied before Pause, so that a nested call made by its callback chooses from a clean state
    // and doesn't pause the same effect twice.
    if (const Ref<ZoMaterial> shown = std::exchange(mCurActiveAct, nullptr); shown && shown->Enable())
        shown->Pause();
    if (mCurActiveAct) // its callback has started or stopped one, and with that chosen
        return;

    const Ref<ZoMaterial> highest = mCurActiveAct = GetHighestPriorityChannelMat();
    // The highest gets null, as nothing lies on it; each other effect gets the highest. This comes
    // before Play, so the covers are already right when its callbacks run.
    for (const ZoMaterialChannel* channel : mMaterialChannelMap)
        if (ZoMaterial* mat = channel ? channel->ActiveMat() : nullptr)
            mat->CoveredBy(highest == mat ? nullptr : highest.Get());
    if (highest)
        highest->Play();
}

// Without this the manager could later pause an effect that already serves another entity. An
// effect that isn't the shown one changes nothing here.
void ZoMaterialMan::Forget(const ZoMaterial* mat)
{
    if (mCurActiveAct == mat)
        mCurActiveAct = nullptr;
}

void ZoMaterialMan::OnResetClass()
{
    HOOK_VOID(this);
    for (ZoMaterialChannel* channel : std::views::reverse(mMaterialChannelMap))
        if (channel)
            channel->OnResetClass();
    mCurActiveAct = nullptr;
    mParent = nullptr;
    mOwner->overwritten->Clear();
    MaterialChanged = false;
}

void ZoMaterialMan::Destroy()
{
    HOOK_VOID(this);
    OnResetClass();
}
