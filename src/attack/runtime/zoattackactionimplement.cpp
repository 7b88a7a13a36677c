/*
 * Runs one attack from its request to its finish. Play and PreLoadData differ in the PlayState
 * they set before asking for the data; once that is there, SetData builds the runtimes and
 * BeginOrPreCache reads the state to show the attack or just warm it up. Update then ticks the
 * runtimes, and their callbacks return here to start hits after a landing or to mark the end.
 * Calls into runtimes may change the list, so loops go by index and hold a reference to the
 * current one.
 */
#include "attack/runtime/zoattackactionimplement.h"

#include "attack/runtime/chains.h"
#include "attack/runtime/flights.h"
#include "attack/runtime/zoattackhitimplement.h"
#include "entity/pool/zoactorentitypool.h"
#include "script/hook.h"

using engine::Ref;

namespace
{

// Looks the entity up by its id and holds it. If nobody is found, the hold stays empty and the
// next call tries again. The test is IsEmpty rather than a null Get, so an entity that has gone
// back to its pool is not looked up a second time.
ZoEntity* FindActorOnce(EntityHold& hold, std::uint32_t id)
{
    if (const ZoActorEntityPool* actors = ZoEngineRoot::ActorEntityPool(); actors && hold.IsEmpty())
        hold = actors->GetEntityByEntityID(id);
    return hold.Get();
}

} // namespace

ZoAttackActionImplement::ZoAttackActionImplement(ZoAttackActionParam param) : Param(std::move(param)) {}
ZoAttackActionImplement::~ZoAttackActionImplement() = default;

std::string ZoAttackActionImplement::GetAttackActionName() const
{
    HOOK(this);
    return Param.AttName;
}

void ZoAttackActionImplement::SetEffectLv(EffectLV level)
{
    HOOK_VOID(this, level);
    Param.SetEffectLv(level);
}

ZoEntity* ZoAttackActionImplement::GetEmitterEntity()
{
    HOOK(this);
    return FindActorOnce(mCastEntity, Param.CastEntityID);
}

ZoEntity* ZoAttackActionImplement::GetTargetEntity()
{
    HOOK(this);
    return FindActorOnce(mTargetEntity, Param.TargetEntityID);
}

// Update calls this on each tick, so the last place is still known after the target has gone. Play
// sets the starting value from the request.
engine::vec3 ZoAttackActionImplement::TargetPlace()
{
    HOOK(this);
    if (const ZoEntity* const target = GetTargetEntity())
        mTargetPlace = target->Position();
    return mTargetPlace;
}

bool ZoAttackActionImplement::IsStop() const
{
    HOOK(this);
    return PlayState == FINISHED;
}

// The state is set when the loading is asked for, so true does not tell that the file has arrived.
bool ZoAttackActionImplement::CanPlayCachedAction() const
{
    HOOK(this);
    return PlayState == PRECACHE_DATA;
}

// A runtime that has not begun counts as unfinished here, which is why Update has a test of its
// own. An empty list counts as finished.
bool ZoAttackActionImplement::IsAllAttackActionFinished() const
{
    HOOK(this);
    return std::ranges::all_of(mLstImplement, [](const Ref<Runtime>& runtime)
                               { return runtime->TriggerType == AttackActionTriggerType::Finish; });
}

bool ZoAttackActionImplement::HasMissing()
{
    HOOK(this);
    bool hasMissing = false;
    ForEachRuntime([&](Runtime& runtime) { hasMissing |= runtime.HasMissing(); });
    return hasMissing;
}

// Its file

void ZoAttackActionImplement::Play()
{
    HOOK_VOID(this);
    // This is set before the loading, because data that is already there begins the attack within
    // the call.
    PlayState = LOADING_DATA;
    // Now, for their pool may lend them to somebody else while the file loads.
    FindActorOnce(mCastEntity, Param.CastEntityID);
    FindActorOnce(mTargetEntity, Param.TargetEntityID);
    mTargetPlace = Param.TargetPos;
    LoadAttackActionData();
}

void ZoAttackActionImplement::PreLoadData()
{
    HOOK_VOID(this);
    PlayState = PRECACHE_DATA;
    LoadAttackActionData();
}

void ZoAttackActionImplement::LoadAttackActionData()
{
    HOOK_VOID(this);
    // A further play reuses the data and its runtimes and needs no request. While a request is
    // under way no second one is made: after PreLoadData, a Play just changes the state, and the
    // arriving file then begins the attack instead of caching it.
    if (ActionData)
    {
        for (const Ref<Runtime>& runtime : mLstImplement)
        {
            runtime->TriggerType = AttackActionTriggerType::None;
            ListenTo(*runtime);
        }
        BeginOrPreCache();
    }
    else if (!mFile.IsWaiting() && !mFile.Request(Param.AttName, {this, &ZoAttackActionImplement::OnLoadData},
                                                  Param.Priority, Param.StayType))
        Release();
}

// The file arrives either as finished data, which is shared with its other users, or as a raw
// asset, which is read into data of this attack's own. Null means that the loading failed.
void ZoAttackActionImplement::OnLoadData(const std::string& name, const Ref<engine::Object>& object)
{
    HOOK_VOID(this, name, object);
    if (!object)
        return Release();
    const auto shared = engine::Cast<ZoAttackActionData>(object);
    // LoadDataFromBytes has already released the attack when it fails.
    if (!shared && !LoadDataFromBytes(name, object))
        return;
    if (SetData(shared ? shared : ActionData))
        BeginOrPreCache();
    else
        Release();
}

bool ZoAttackActionImplement::LoadDataFromBytes(const std::string& name, engine::Object* asset)
{
    HOOK(this, name, asset);
    if (MadeData().LoadDataFromBytes(name, asset))
        return true;
    // Release drops ActionData only if it came from the file hold, so data made here has to be
    // dropped separately.
    Release();
    ActionData = nullptr; // so that the next play tries the file again
    return false;
}

bool ZoAttackActionImplement::LoadData(std::span<const std::byte> bytes)
{
    HOOK(this, bytes);
    return MadeData().LoadData(bytes);
}

ZoAttackActionData& ZoAttackActionImplement::MadeData()
{
    if (!ActionData)
        ActionData = engine::Make<ZoAttackActionData>();
    return *ActionData;
}

bool ZoAttackActionImplement::SetData(ZoAttackActionData* data)
{
    HOOK(this, data);
    if (!data)
        return false;
    // The argument may be ActionData itself, as when a component has been added.
    ActionData = data;
    // The list is emptied before the resets, so a call that comes back meanwhile meets none of the
    // old runtimes.
    for (const Ref<Runtime>& runtime : std::exchange(mLstImplement, {}))
        runtime->OnReset(); // or what it shows would stay for ever
    // The loop runs over a copy, so it holds its records even if the list in the data changes. A
    // record whose type yields no runtime is passed over.
    for (const Ref<ZoAttackActionComponentData>& record : std::vector(data->LstData))
        if (const Ref<Runtime> runtime = Runtime::CreateAttackActionComp(record->AttackType, this))
        {
            ListenTo(*runtime);
            runtime->SetData(record);
            mLstImplement.push_back(runtime);
            if (ZoEngineRoot::IsEditor())
                record->Implement = runtime;
        }
    return true;
}

void ZoAttackActionImplement::ListenTo(Runtime& runtime) const
{
    runtime.FinishCallback = mOnFinished;
    if (auto* const flight = dynamic_cast<ZoAttackFlyImplement*>(&runtime))
        flight->PartFinishCallback = mOnLanded;
}

// A play, in its order

void ZoAttackActionImplement::BeginOrPreCache()
{
    // Any state but LOADING_DATA leads to caching. An attack that was reset while its file was
    // loading is FINISHED, so a late file does not start it.
    if (PlayState == LOADING_DATA)
        BeginAction();
    else
        PreCacheAction();
}

void ZoAttackActionImplement::PreCacheAction()
{
    HOOK_VOID(this);
    ForEachRuntime([](Runtime& runtime) { runtime.PreCacheAction(); });
}

void ZoAttackActionImplement::BeginAction()
{
    HOOK_VOID(this);
    if (PlayState != LOADING_DATA && PlayState != PRECACHE_DATA)
        return;
    // This goes before the runtimes begin, since one that ends at once may set FINISHED, which a
    // later assignment would overwrite.
    PlayState = PLAYING;
    // Hits normally wait for a landing. When no flight begins there will be none, so they begin
    // now.
    if (!BeginAction<ZoAttackFlyImplement>())
        BeginAction<ZoAttackHitImplement>();
    BeginAction<ZoAttackLightningChainImplement>();
    BeginAction<ZoAttackIronChainImplement>();
}

void ZoAttackActionImplement::Update(float seconds)
{
    HOOK_VOID(this, seconds);
    if (PlayState == FINISHED)
        return;
    LocalTime += seconds;
    TargetPlace(); // remembers it
    const auto plays = [](const Ref<Runtime>& runtime) { return runtime->IsPlaying(); };
    // The size is read anew for each step and the reference keeps the runtime alive, because an
    // update may reset or release the attack.
    for (std::size_t i = 0; i < mLstImplement.size(); ++i)
        if (plays(mLstImplement[i]))
            Ref(mLstImplement[i])->Update(seconds);
    // Some may never begin, such as the hit of a flight that found the effect pool full.
    if (PlayState == PLAYING && std::ranges::none_of(mLstImplement, plays))
        PlayState = FINISHED;
}

void ZoAttackActionImplement::OnPartFlyFinished(Runtime* flight)
{
    HOOK_VOID(this, flight);
    const auto* const landed = dynamic_cast<ZoAttackFlyImplement*>(flight);
    // The offset must be there before the hits begin, for a hit without a delay shows its effect
    // within BeginAction.
    if (auto* const hit = GetAction<ZoAttackHitImplement>(); hit && landed)
        hit->Offset = landed->Offset;
    BeginAction<ZoAttackHitImplement>();
    BeginAction<ZoAttackFlyBackImplement>();
}

// Ends the attack without waiting for the next Update, provided that all runtimes have finished.
// Those that have not begun leave the decision to Update.
void ZoAttackActionImplement::OnFlyFinished(Runtime* runtime)
{
    HOOK_VOID(this, runtime);
    if (IsAllAttackActionFinished())
        PlayState = FINISHED;
}

void ZoAttackActionImplement::OnReset()
{
    HOOK_VOID(this);
    PlayState = FINISHED;
    ForEachRuntime([](Runtime& runtime) { runtime.OnReset(); });
    LocalTime = 0;
    // The entities go last, for a hit that is being reset asks for its target to take the effect
    // off it. Emptying the holds also lets the next play look the ids up afresh.
    mCastEntity = mTargetEntity = nullptr;
}

void ZoAttackActionImplement::Release()
{
    HOOK_VOID(this);
    // The runtimes must end what they show while they are still in the list.
    OnReset();
    mLstImplement.clear();
    // The comparison has to come before the file is released. Data that was read from bytes or
    // made in the editor differs from the file's and stays.
    if (ActionData == mFile.Get<ZoAttackActionData>()) // the pool will fill it with another file
        ActionData = nullptr;
    mFile.Release();
}

// For the editor

void ZoAttackActionImplement::Replay()
{
    HOOK_VOID(this);
    if (!ZoEngineRoot::IsEditor())
        return;
    OnReset();
    // The data survives the reset, so this normally begins at once and without loading.
    Play();
}

bool ZoAttackActionImplement::SaveData(const std::string& name)
{
    HOOK(this, name);
    return ActionData && ActionData->SaveData(name);
}

bool ZoAttackActionImplement::AddAttackActionComponent(ZoAttackActionType type)
{
    HOOK(this, type);
    MadeData().AddComponent(type);
    // All runtimes are made anew, not just the added one, so whatever the attack is showing ends.
    return SetData(ActionData);
}

bool ZoAttackActionImplement::RemoveAttackActionComponent(std::int32_t index)
{
    HOOK(this, index);
    if (ActionData)
        ActionData->DelComponent(index);
    // The result speaks of the runtime alone; the record has been handled above by then.
    if (index < 0 || index >= std::ssize(mLstImplement))
        return false;
    // The local reference keeps the runtime alive between leaving the list and its release. The
    // others play on undisturbed.
    const Ref<Runtime> runtime = mLstImplement[index];
    mLstImplement.erase(mLstImplement.begin() + index);
    runtime->Release();
    return true;
}
