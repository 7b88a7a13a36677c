/*
 * Chooses which entry of the flock's list an animal carries out and passes ticks and events to the
 * state for it. Tick waits for the model, makes a pending switch and then runs the current state.
 * States ask for the next entry through SwitchToNextState, also from their own OnEnter. State
 * objects are kept by type and used again, so OnLeave has to reset what must not last into the
 * next visit.
 */
#include "entity/flock/zosheepfsm.h"

#include "engine/core/random.h"
#include "entity/flock/zoflock.h"
#include "entity/flock/zosheep.h"
#include "script/hook.h"

namespace
{

template <class State>
std::unique_ptr<ZoSheepStateBase> MakeSheepState(ZoSheepFSM& machine)
{
    return std::make_unique<State>(machine);
}

/// One function for each ENUM_FLOCK_STATE_TYPE, in their order.
constexpr std::array SHEEP_STATES{MakeSheepState<ZoSheepStateRandomPatrol>, MakeSheepState<ZoSheepStateMoveToPos>,
                                  MakeSheepState<ZoSheepStatePlayAnim>,     MakeSheepState<ZoSheepStateReborn>,
                                  MakeSheepState<ZoSheepStateMoveToZone>,   MakeSheepState<ZoSheepStateBindMaster>};

} // namespace

void ZoSheepFSM::Tick(float seconds)
{
    HOOK_VOID(this, seconds);
    if (!mSheep.IsLoaded())
        return;
    mSwitches = 0;
    mIsSwitching = false;
    if (mWantsSwitch || !mState)
        SwitchToNextState();
    if (mState && mState->IsEnter())
        mState->Tick(seconds);
}

// The caller has checked that there is a flock and that the list is not empty, so the remainder
// below has a valid divisor.
int ZoSheepFSM::NextIndex(const std::vector<engine::Ref<ZoFlockParamBase>>& entries) const
{
    const auto count = static_cast<int>(entries.size());
    switch (mSheep.Flock()->GetProcessType())
    {
    case ENUM_FLOCK_PROCESS_TYPE::RANDOM:
        return engine::Random::Int(0, count);
    case ENUM_FLOCK_PROCESS_TYPE::FOLLOW_MASTER:
    {
        const auto bind = std::ranges::find(entries, ENUM_FLOCK_STATE_TYPE::BIND_MASTER,
                                            [](const auto& entry) { return entry->paramType; });
        // Without such an entry the index stays as it is; at the start that is -1, which ends the
        // switch.
        return bind != entries.end() ? static_cast<int>(bind - entries.begin()) : mStateIndex;
    }
    default:
        // From -1 this gives the first entry, and with three entries 2 is followed by 0.
        return (mStateIndex + 1) % count;
    }
}

/// A state may call this while it is being entered. The running call then makes a further round, so that the stack does
/// not grow.
void ZoSheepFSM::SwitchToNextState()
{
    HOOK_VOID(this);
    mWantsSwitch = true;
    if (std::exchange(mIsSwitching, true))
        return;
    while (mWantsSwitch && mSheep.Flock())
    {
        const engine::Ref<ZoFlock> flock = mSheep.Flock();
        const auto* const entries = flock->GetFlockParams();
        // With three REBORN entries, each asks for the next on entering. After three rounds the
        // loop stops here with the wish still set, and the next Tick goes on.
        if (!entries || mSwitches >= std::ssize(*entries))
            break;
        ++mSwitches;
        // Cleared before OnEnter, which may set it again.
        mWantsSwitch = false;
        mStateIndex = NextIndex(*entries);
        if (mStateIndex < 0)
            break;
        const engine::Ref<ZoFlockParamBase> entry = entries->at(static_cast<std::size_t>(mStateIndex));
        // Leaving comes before entering because both may concern the same object, when two entries
        // in a row have one type.
        if (mState)
            mState->OnLeave();
        mState = GetSheepState(entry);
        if (mState)
            mState->OnEnter(entry);
    }
    mIsSwitching = false;
}

ZoSheepStateBase* ZoSheepFSM::GetSheepState(const ZoFlockParamBase* param)
{
    HOOK(this, param);
    // NONE is -1 and becomes a huge unsigned number, so the one comparison below rejects it along
    // with types past the end.
    const auto type = static_cast<std::size_t>(param ? param->paramType : ENUM_FLOCK_STATE_TYPE::NONE);
    if (type >= mDictState.size())
        return nullptr;
    if (!mDictState[type])
        mDictState[type] = SHEEP_STATES[type](*this);
    return mDictState[type].get();
}

void ZoSheepFSM::DispatchEvent(ENUM_SHEEP_FSM_EVENT_ID event)
{
    HOOK_VOID(this, event);
    if (event == ENUM_SHEEP_FSM_EVENT_ID::EVENT_DEAD && mState)
        mState->OnEvent_Die();
}
