#pragma once

#include "entity/flock/zosheepstates.h"

#include <array>
#include <memory>

enum class ENUM_SHEEP_FSM_EVENT_ID
{
    NONE = -1,
    EVENT_DEAD = 0
};

/// Lets a sheep do the things in the list of its flock, one after the other (a state machine).
class ZoSheepFSM : public engine::Watched
{
public:
    explicit ZoSheepFSM(ZoSheep& sheep) : mSheep(sheep) {}

    ZoSheep* GetSheep() const { return &mSheep; }
    void Tick(float seconds);
    /// Goes on to the next entry of the list. In one tick this happens at most as often as the list has entries; then
    /// it waits for the next tick.
    void SwitchToNextState();
    /// The state for the type of an entry. It is made when it is first needed; null for an unknown type.
    ZoSheepStateBase* GetSheepState(const ZoFlockParamBase* param);
    void DispatchEvent(ENUM_SHEEP_FSM_EVENT_ID event);

private:
    int NextIndex(const std::vector<engine::Ref<ZoFlockParamBase>>& entries) const;

    ZoSheep& mSheep;
    ZoSheepStateBase* mState = nullptr;
    int mStateIndex = -1;
    int mSwitches = 0; // how often the state has changed in this tick
    bool mWantsSwitch = true, mIsSwitching = false;
    std::array<std::unique_ptr<ZoSheepStateBase>, 6> mDictState; // by type
};
