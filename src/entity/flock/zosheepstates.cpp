/*
 * Carries out the entries of a flock's list: wandering, following a path, changing zone, playing
 * an animation, starting again at the birthplace and staying beside a master. OnEnter takes the
 * entry and sets up destination, speed and animation on the sheep; Tick then moves it or counts
 * time down. A state that is done asks the machine for the next entry, while the one beside a
 * master makes no such request.
 */
#include "entity/flock/zosheepstates.h"

#include "engine/core/random.h"
#include "entity/flock/zosheep.h"
#include "script/hook.h"

namespace
{

// The list must not be empty; the callers check this first.
template <class T>
const T& SheepsChoice(const std::vector<T>& list)
{
    return list[static_cast<std::size_t>(engine::Random::Int(0, static_cast<std::int32_t>(list.size())))];
}

} // namespace

ZoSheepStateBase::ZoSheepStateBase(ZoSheepFSM& machine) : mFsm(machine), mSheep(*machine.GetSheep()) {}

void ZoSheepStateBase::Tick(float seconds)
{
    HOOK_VOID(this, seconds);
}

// Overrides call this before their own work, because their Tick relies on the mark that it sets.
void ZoSheepStateBase::OnEnter(ZoFlockParamBase* param)
{
    HOOK_VOID(this, param);
    mParam = param;
    isEnter = true;
}

void ZoSheepStateBase::OnLeave()
{
    HOOK_VOID(this);
}

void ZoSheepStateBase::OnEvent_Die()
{
    HOOK_VOID(this);
}

// Wandering

void ZoSheepStateRandomPatrol::OnEnter(ZoFlockParamBase* param)
{
    HOOK_OVER_VOID(ZoSheepStateBase::OnEnter(param), this, param);
    ZoSheepStateBase::OnEnter(param);
    mSheep.SetDestPos(mSheep.GetRandomPoint(mSheep.ZoneIndex()));
    // The speed comes before the animation, since SetSpeedConfig also chooses the animation speed
    // used below.
    if (const auto* const patrol = dynamic_cast<ZoFlockParamRandomPatrol*>(param))
        mSheep.SetSpeedConfig(patrol->speedConfigID);
    if (param)
        mSheep.PlayAction(param->actionName, mSheep.AnimSpeed());
}

void ZoSheepStateRandomPatrol::Tick(float seconds)
{
    HOOK_OVER_VOID(ZoSheepStateBase::Tick(seconds), this, seconds);
    if (IsEnter() && mSheep.TickMove(seconds))
        mFsm.SwitchToNextState();
}

// Along a path

void ZoSheepStateMoveToPos::OnEnter(ZoFlockParamBase* param)
{
    HOOK_OVER_VOID(ZoSheepStateBase::OnEnter(param), this, param);
    ZoSheepStateBase::OnEnter(param);
    // An entry that moves to a zone derives from this type, so the cast accepts it too.
    mPath = dynamic_cast<ZoFlockParamMoveToPos*>(param);
    if (mPath)
        mSheep.SetSpeedConfig(mPath->defaultSpeed);
    SwitchToNextPos();
}

void ZoSheepStateMoveToPos::SwitchToNextPos()
{
    HOOK_VOID(this);
    // From here on the index names the following group, which is what Tick compares with LegCount.
    const std::size_t group = mPosGroupIndex++;
    if (!mPath)
        return;
    // A group without positions, or an index past the groups, leaves the destination as it was.
    if (group < GroupCount() && !mPath->pathPos[group].empty())
        mSheep.SetDestPos(SheepsChoice(mPath->pathPos[group]));
    // A group's own speed replaces the default from OnEnter; without one the last speed stays.
    if (group < mPath->lstSpeed.size())
        mSheep.SetSpeedConfig(mPath->lstSpeed[group]);
    if (!mPath->actionName.empty())
        mSheep.PlayAction(mPath->actionName, mSheep.AnimSpeed());
}

void ZoSheepStateMoveToPos::Tick(float seconds)
{
    HOOK_OVER_VOID(ZoSheepStateBase::Tick(seconds), this, seconds);
    if (!IsEnter() || !mSheep.TickMove(seconds))
        return;
    if (mPosGroupIndex < LegCount())
        SwitchToNextPos();
    else
        mFsm.SwitchToNextState();
}

void ZoSheepStateMoveToPos::OnLeave()
{
    HOOK_OVER_VOID(ZoSheepStateBase::OnLeave(), this);
    // The state object is used again, and the next visit must begin at the first group.
    mPosGroupIndex = 0;
}

void ZoSheepStateMoveToZone::OnEnter(ZoFlockParamBase* param)
{
    HOOK_OVER_VOID(ZoSheepStateMoveToPos::OnEnter(param), this, param);
    // The point is chosen before the base is entered, because that starts the first leg at once
    // and needs the point already if there are no groups.
    if (const auto* const move = dynamic_cast<ZoFlockParamMoveToZone*>(param))
        mDestPos = mSheep.GetRandomPoint(move->destZoneID);
    ZoSheepStateMoveToPos::OnEnter(param);
}

void ZoSheepStateMoveToZone::SwitchToNextPos()
{
    HOOK_OVER_VOID(ZoSheepStateMoveToPos::SwitchToNextPos(), this);
    // The test comes before the base call, which advances the index. With a GroupCount of 2, the
    // calls at 0 and 1 go to the groups and the one at 2 goes to the zone.
    if (mPosGroupIndex == GroupCount())
        mSheep.SetDestPos(mDestPos);
    ZoSheepStateMoveToPos::SwitchToNextPos();
}

// On the spot

void ZoSheepStatePlayAnim::OnEnter(ZoFlockParamBase* param)
{
    HOOK_OVER_VOID(ZoSheepStateBase::OnEnter(param), this, param);
    ZoSheepStateBase::OnEnter(param);
    const auto* const play = dynamic_cast<ZoFlockParamPlayAnim*>(param);
    if (!play)
        return;
    mTime = play->time;
    const std::string& name = play->animNames.empty() ? play->actionName : SheepsChoice(play->animNames);
    if (!name.empty())
        mSheep.PlayAction(name, 1);
}

void ZoSheepStatePlayAnim::Tick(float seconds)
{
    HOOK_OVER_VOID(ZoSheepStateBase::Tick(seconds), this, seconds);
    // A time of 1 second with ticks of 0.4 ends on the third tick, at about -0.2. Zero or NaN ends
    // on the first.
    if (IsEnter() && !((mTime -= seconds) > 0))
        mFsm.SwitchToNextState();
}

void ZoSheepStateReborn::OnEnter(ZoFlockParamBase* param)
{
    HOOK_OVER_VOID(ZoSheepStateBase::OnEnter(param), this, param);
    ZoSheepStateBase::OnEnter(param);
    mSheep.ResetPos();
    // The machine is still entering this state, so this leaves a wish that its loop takes up after
    // the return.
    mFsm.SwitchToNextState();
}

// Beside a master

void ZoSheepStateBindMaster::OnEnter(ZoFlockParamBase* param)
{
    HOOK_OVER_VOID(ZoSheepStateBase::OnEnter(param), this, param);
    ZoSheepStateBase::OnEnter(param);
    mBind = dynamic_cast<ZoFlockParamBindMaster*>(param);
    // The speed and names come from the entry, so mBind has to be set before the idle animation is
    // requested.
    if (mBind)
        mSheep.SetSheepRunSpeed(mBind->runSpeed);
    PlayAnim(MasterState::MasterIdle);
}

void ZoSheepStateBindMaster::Tick(float seconds)
{
    HOOK_OVER_VOID(ZoSheepStateBase::Tick(seconds), this, seconds);
    if (mMasterState == MasterState::MasterDie)
        return;
    const engine::vec3 place = mSheep.GetSheepBindPos();
    mSheep.SetDestPos(place);
    // TickMove stands first because it does the walking. An animal that keeps up arrives in each
    // frame, so it rests only if its place has also hardly moved since the last tick.
    const bool rests = mSheep.TickMove(seconds) && engine::Near(place, mLastDestPos);
    PlayAnim(rests ? MasterState::MasterIdle : MasterState::MasterRun);
    mLastDestPos = place;
}

void ZoSheepStateBindMaster::OnEvent_Die()
{
    HOOK_OVER_VOID(ZoSheepStateBase::OnEvent_Die(), this);
    PlayAnim(MasterState::MasterDie);
}

void ZoSheepStateBindMaster::PlayAnim(MasterState state)
{
    HOOK_VOID(this, state);
    // A repeated request does not restart the animation. A refused one leaves mMasterState
    // unchanged, so a later Tick can ask again.
    if (state == mMasterState || !mSheep.IsLoaded() || !mBind)
        return;
    mMasterState = state;
    mSheep.PlayAction(state == MasterState::MasterDie   ? mBind->dieAimName
                      : state == MasterState::MasterRun ? mBind->runAimName
                                                        : mBind->idleAnimName,
                      1);
}
