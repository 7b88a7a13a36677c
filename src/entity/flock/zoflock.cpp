/*
 * Makes the sheep of one flock from its record and passes ticks and the order to die on to them.
 * InitFlock drops the old sheep first, then places new ones around the master or zone by zone, up
 * to MOST_SHEEP in total. The getters read the record and give a neutral value when there is none.
 */
#include "entity/flock/zoflock.h"

#include "engine/core/itemat.h"
#include "engine/core/random.h"
#include "entity/flock/zosheep.h"
#include "script/hook.h"

namespace
{

/// Draws a random number that was not drawn before, or gives up after some tries.
float DrawForFlock(float low, float high, std::vector<float>& drawn)
{
    // One draw and at most 199 more. The last value is kept even if it repeats an earlier one, so
    // a range too narrow for the flock cannot hang the loop.
    float value = engine::Random::Float(low, high);
    for (int draws = 1; draws < 200 && std::ranges::count(drawn, value) > 0; ++draws)
        value = engine::Random::Float(low, high);
    return drawn.emplace_back(value);
}

} // namespace

ZoFlock::ZoFlock(engine::Ref<ZoFlockConfig> config, engine::Transform* bindMaster)
    : mConfig(std::move(config)), mBindMaster(bindMaster)
{
}

ZoFlock::~ZoFlock()
{
    for (const engine::Ref<ZoSheep>& sheep : mSheeps)
        sheep->Release();
}

void ZoFlock::InitFlock()
{
    HOOK_VOID(this);
    Release();
    // Without a record GetProcessType gives INORDER, so this branch implies that mConfig is set.
    if (GetProcessType() == ENUM_FLOCK_PROCESS_TYPE::FOLLOW_MASTER)
        MakeBoundSheep();
    else if (mConfig)
        MakeZoneSheep();
}

void ZoFlock::MakeBoundSheep()
{
    const engine::Ref<ZoFlockParamBindMaster> bind = GetBindMasterParam();
    std::vector<float> radii, angles;
    // The test of bind is part of the condition: without such an entry no sheep are made.
    for (int i = 0; bind && i < bind->bornCount && mSheeps.size() < MOST_SHEEP; ++i)
    {
        const float radius = DrawForFlock(0.5f, bind->bornRadius, radii);
        const auto sheep = engine::Make<ZoSheep>(this, radius, DrawForFlock(0, 360, angles));
        // The sheep joins the list before InitSheep, so it is already among Sheeps() while it sets
        // itself up.
        mSheeps.push_back(sheep);
        sheep->InitSheep();
    }
}

void ZoFlock::MakeZoneSheep()
{
    // The limit counts over all zones. Zones that ask for 300, 300 and 100 get 300, 200 and 0.
    for (int zone = 0; zone < std::ssize(mConfig->zones); ++zone)
        for (int i = 0; i < engine::ItemAt(mConfig->zones, zone)->num && mSheeps.size() < MOST_SHEEP; ++i)
        {
            const auto sheep = engine::Make<ZoSheep>(this, zone, i);
            mSheeps.push_back(sheep);
            sheep->InitSheep();
        }
}

void ZoFlock::Tick(float seconds)
{
    HOOK_VOID(this, seconds);
    // The index and the extra reference allow for a list that changes during a tick: the size is
    // read anew each time, and the sheep lives until its call returns.
    for (std::size_t i = 0; i < mSheeps.size(); ++i)
        engine::Ref(mSheeps[i])->Tick(seconds);
}

void ZoFlock::KillFlock()
{
    HOOK_VOID(this);
    for (std::size_t i = 0; i < mSheeps.size(); ++i)
        engine::Ref(mSheeps[i])->Killed();
}

void ZoFlock::RemoveBut(int index)
{
    HOOK_VOID(this, index);
    // With five sheep and index 2, sheep 4 and 3 are released, 2 is kept, then 1 and 0 are
    // released. An index outside the list keeps none.
    const auto all = std::exchange(mSheeps, {});
    for (auto i = std::ssize(all); i-- > 0;)
        if (const auto& sheep = all[static_cast<std::size_t>(i)]; i == index)
            mSheeps.push_back(sheep);
        else
            sheep->Release();
}

void ZoFlock::Release()
{
    HOOK_VOID(this);
    // The member is already empty when the first sheep is released; the list taken from it lives
    // until the loop ends.
    for (const engine::Ref<ZoSheep>& sheep : std::exchange(mSheeps, {}))
        sheep->Release();
}

// Its record

std::int64_t ZoFlock::GetFlockID() const
{
    HOOK(this);
    return mConfig ? mConfig->flockID : 0;
}

std::string ZoFlock::GetModelPath() const
{
    HOOK(this);
    return mConfig ? mConfig->modelPath : "";
}

ENUM_FLOCK_PROCESS_TYPE ZoFlock::GetProcessType() const
{
    HOOK(this);
    return mConfig ? mConfig->processType : ENUM_FLOCK_PROCESS_TYPE::INORDER;
}

const std::vector<engine::Ref<ZoFlockParamBase>>* ZoFlock::GetFlockParams() const
{
    HOOK(this);
    return mConfig ? &mConfig->param : nullptr;
}

const std::vector<engine::Ref<ZoFlockZoneConfig>>* ZoFlock::GetFlockZones() const
{
    HOOK(this);
    return mConfig ? &mConfig->zones : nullptr;
}

ZoFlockParamBindMaster* ZoFlock::GetBindMasterParam() const
{
    HOOK(this);
    // The first entry of this type counts; later ones are ignored.
    if (mConfig)
        for (const engine::Ref<ZoFlockParamBase>& entry : mConfig->param)
            if (auto* const bind = dynamic_cast<ZoFlockParamBindMaster*>(entry.Get()))
                return bind;
    return nullptr;
}

ZoFlockSpeedConfig* ZoFlock::GetSpeedConfig(int index) const
{
    HOOK(this, index);
    return mConfig ? engine::ItemAt(mConfig->speeds, index) : nullptr;
}

engine::vec3 ZoFlock::GetRandomPoint(int index) const
{
    HOOK(this, index);
    const ZoFlockZoneConfig* const zone = mConfig ? engine::ItemAt(mConfig->zones, index) : nullptr;
    if (!zone)
        return engine::vec3(0);
    // A negative size would swap the bounds of the draw, hence the absolute values. Length 10 and
    // width 4 give x from -5 to 5 and z from -2 to 2, before the turn by the zone's angle.
    const float halfLength = std::abs(zone->length / 2), halfWidth = std::abs(zone->width / 2);
    const engine::vec3 offset{engine::Random::Float(-halfLength, halfLength), 0,
                              engine::Random::Float(-halfWidth, halfWidth)};
    const engine::vec3 point = zone->bornPos + engine::FromEuler({0, zone->angle, 0}) * offset;
    return {point.x, 0, point.z};
}

engine::vec3 ZoFlock::GetMasterPos() const
{
    HOOK(this);
    return mBindMaster ? mBindMaster->Position() : engine::vec3(0);
}
