#pragma once

#include "entity/flock/zosheepstates.h"

#include <array>
#include <memory>

enum class ENUM_SHEEP_FSM_EVENT_ID
{
    NONE = -1,
    EVENT_DEAD = 0
};

/// Takes a sheep through the entries of its flock's list.
class ZoSheepFSM : public engine::Watched
{
public:
    explicit ZoSheepFSM(ZoSheep& sheep) : mSheep(sheep) {}

    ZoSheep* GetSheep() const { return &mSheep; }
    void Tick(float seconds);
    /// In one tick at most as often as the list has entries; a further one is made up for in the next.
    void SwitchToNextState();
    /// One for each type, made at the first need; none for an unknown type.
    ZoSheepStateBase* GetSheepState(const ZoFlockParamBase* param);
    void DispatchEvent(ENUM_SHEEP_FSM_EVENT_ID event);

private:
    int NextIndex(const std::vector<engine::Ref<ZoFlockParamBase>>& entries) const;

    ZoSheep& mSheep;
    ZoSheepStateBase* mState = nullptr;
    int mStateIndex = -1;
    int mSwitches = 0; // in this tick
    bool mWantsSwitch = true, mIsSwitching = false;
    std::array<std::unique_ptr<ZoSheepStateBase>, 6> mDictState; // by type
};
