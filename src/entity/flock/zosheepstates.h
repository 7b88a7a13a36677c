/*
 * These classes are the states that a sheep's state machine can be in, one class for each kind of
 * entry. A state gets its parameter in OnEnter, its share of time in Tick and a last call in
 * OnLeave. The base holds the machine, the sheep and a counted parameter for all of them. The zone
 * state builds on the path state and overrides its switch to the next position and its number of
 * legs.
 */
#pragma once

#include "entity/flock/zoflockparam.h"

class ZoSheep;
class ZoSheepFSM;

/// What a sheep does for one type of entry. zoflockparam.h describes the types.
class ZoSheepStateBase : public engine::Watched
{
public:
    explicit ZoSheepStateBase(ZoSheepFSM& machine);

    /// True once it has been entered for the first time.
    bool IsEnter() const { return isEnter; }
    virtual void Tick(float seconds);
    virtual void OnEnter(ZoFlockParamBase* param);
    virtual void OnLeave();
    virtual void OnEvent_Die();

protected:
    ZoSheepFSM& mFsm;
    // Both references are bound at construction and cannot be changed later, so a state object
    // serves one machine and one sheep for its whole life.
    ZoSheep& mSheep;
    engine::Ref<ZoFlockParamBase> mParam;

private:
    // Private, so a derived OnEnter cannot set it; only code of the base can.
    bool isEnter = false;
};

class ZoSheepStateRandomPatrol : public ZoSheepStateBase
{
public:
    using ZoSheepStateBase::ZoSheepStateBase;

    void Tick(float seconds) override;
    void OnEnter(ZoFlockParamBase* param) override;
};

class ZoSheepStateMoveToPos : public ZoSheepStateBase
{
public:
    using ZoSheepStateBase::ZoSheepStateBase;

    void Tick(float seconds) override;
    void OnEnter(ZoFlockParamBase* param) override;
    void OnLeave() override;
    virtual void SwitchToNextPos();

protected:
    // Without a path this gives 0 instead of reading through null.
    std::size_t GroupCount() const { return mPath ? mPath->pathPos.size() : 0; }
    /// How many stretches it walks.
    virtual std::size_t LegCount() const { return GroupCount(); }

    engine::Ref<ZoFlockParamMoveToPos> mPath;
    std::size_t mPosGroupIndex = 0; // the group to go to next
};

class ZoSheepStateMoveToZone : public ZoSheepStateMoveToPos
{
public:
    using ZoSheepStateMoveToPos::ZoSheepStateMoveToPos;

    void OnEnter(ZoFlockParamBase* param) override;
    void SwitchToNextPos() override;

private:
    // One leg more than there are groups: 3 groups make 4 legs, and an empty or absent path still
    // makes 1. An index below LegCount() can therefore equal GroupCount(), which is past the end
    // of pathPos.
    std::size_t LegCount() const override { return GroupCount() + 1; }

    engine::vec3 mDestPos{0};
};

class ZoSheepStatePlayAnim : public ZoSheepStateBase
{
public:
    using ZoSheepStateBase::ZoSheepStateBase;

    void Tick(float seconds) override;
    void OnEnter(ZoFlockParamBase* param) override;

private:
    float mTime = 0; // the seconds that are left
};

class ZoSheepStateReborn : public ZoSheepStateBase
{
public:
    using ZoSheepStateBase::ZoSheepStateBase;

    void OnEnter(ZoFlockParamBase* param) override;
};

class ZoSheepStateBindMaster : public ZoSheepStateBase
{
public:
    enum class MasterState
    {
        // Differs from all real states, so a fresh mMasterState equals none of them.
        None = -1,
        MasterIdle = 0,
        MasterRun = 1,
        MasterDie = 2 // the last state: it never ends
    };

    using ZoSheepStateBase::ZoSheepStateBase;

    void Tick(float seconds) override;
    void OnEnter(ZoFlockParamBase* param) override;
    void OnEvent_Die() override;
    void PlayAnim(MasterState state);

private:
    engine::Ref<ZoFlockParamBindMaster> mBind;
    MasterState mMasterState = MasterState::None;
    engine::vec3 mLastDestPos{0};
};
