#pragma once

#include "action/data/zoentityactiondata.h"
#include "action/zoactionparam.h"
#include "entity/entityhold.h"
#include "entity/zobasecomponent.h"
#include "foundation/scopedcount.h"

#include <optional>

namespace engine
{
class Clip;
enum class WrapMode;
} // namespace engine
class ZoActionBase;
class ZoActorEntity;
class ZoEntityComponent;

/// One action while a character plays it: the request, the clock, and an element for each record. An element may end in
/// a script that stops the bar, so whoever calls it holds it.
class ZoLogicActionBar : public ZoBaseComponent
{
public:
    float LocalTime = 0; // seconds on the action's time line
    float SpeedRatio = 1;
    // These are set when the action starts.
    float ActionLifeCycleTime = 0, ActionLifeCycleTimeOnMove = 0;
    engine::vec3 BeginCastPos{0}, BeginTargetPos{0};

    ZoLogicActionBar();
    ~ZoLogicActionBar() override;

    ZoEntityActionData* ActionData() const { return mActData; }
    void ActionData(ZoEntityActionData* action) { mActData = action; }
    const ZoActionParam& Param() const { return mParam; }
    ZoActorEntity* ActorEntity() const { return mActorEntity; }
    /// The target of the request; null once it has gone or is somebody else.
    ZoEntity* Target() const { return mTarget.Get(); }
    ZoEntityModel* OwnerModel() const { return mOwnerModel; }
    ZoACTIONLAYER ActionLayer() const { return mActData ? mActData->ActionLayer() : ZoACTIONLAYER::NONE; }

    void SetParam(const ZoActionParam& param, ZoEntityComponent* owner);
    void SetActClipTimeInNormalize(float start);
    /// Sets the action to play. Elements that the bar has already for the records of this action are used again. The
    /// bar stays idle until it is started.
    bool SetActionData(ZoEntityActionData* action, bool create);
    /// The element that plays this very record.
    ZoActionBase* GetActionBaseByType(const ZoActionData* record) const;

    void Start() override;
    void Update(float deltaTime) override;
    void RecordPosition();
    /// Changes the speed. True when every element could follow.
    bool ResetSpeed(float speed);
    void StopAction(bool immediately);
    /// Stops the elements only.
    void StopActionBase(bool immediately);
    void StopAnim(std::uint32_t clipNameHash, bool immediately);
    /// Stops the action, but keeps it and its elements for the next play.
    void Reset(bool immediately);
    void ClearData();
    void OnDestroy() override;

    /// Whether one of its elements is in the middle of a call.
    bool IsBusy() const { return mWalks > 0; }
    /// Gives the bar back to the pool, as soon as it is not busy.
    void GiveBack();

    bool IsActionBar(std::uint32_t nameHash) const;
    bool IsLoop() const;
    LOADPRIORITY GetPriority() const;
    bool IsBranch(std::int32_t branch) const;
    /// Whether the request may take its place.
    bool CanPlayAction(const ZoActionParam& param) const;
    /// Seconds since the start of the present pass.
    float GetActionLocalTime() const;
    float GetActionLocalTimePercent() const;
    float GetMoveLeftTime() const;

    // Passed on to all elements.
    void PlayActionAtEnd();
    bool CheckAction();
    /// The same for its elements of one kind only. True when there was something to do.
    bool CheckElements(ZoActionDataType kind);
    void ChangeHanger();
    void OnActionActived(bool active);
    void SetDirty();
    bool HasMissing();

    // For the action editor: zologicactionbarediting.cpp
    /// Holds the action still at that time.
    bool SetActionLocalTime(float time);
    using ZoBaseComponent::SetEnable;
    /// Pauses it, or lets it go on.
    void SetEnable();
    void SetLifeTimeByAnimName(float time);
    float GetAnimTimeByAnimName(const std::string& clipName) const;
    bool IsAnimLoopOfAnimName(const std::string& clipName) const;
    /// Sets how a clip repeats. Always false.
    bool SetAnimLoopByAnimName(const std::string& clipName, engine::WrapMode mode);
    std::optional<std::vector<std::string>> GetAnimationClipPathNameList() const;
    std::optional<std::vector<std::string>> GetAnimationClipNameList() const;
    bool CloneData(const ZoLogicActionBar* source);
    /// Adds a record to its action; null stands for a new animation record.
    ZoEntityActionData* AddAction(engine::Ref<ZoActionData> record);
    ZoActionData* GetActionData(std::int32_t index) const;
    template <class Kind>
    Kind* GetActionData() const
    {
        return mActData ? mActData->GetActionData<Kind>() : nullptr;
    }
    std::int32_t GetDataCount() const;
    void DelActionData(std::int32_t index);
    bool Save(ZoBinaryFile* file);
    const engine::Ref<ZoEntityActionData::BarLink>& Link();
    /// The clip of an animation state; null outside the editor.
    static engine::Ref<engine::Clip> ClipInEditor(const ZoAnimationStateData* state);

private:
    /// Calls `visit` for each element. It ends early and gives false when such a call stops the bar, which may then be
    /// back in the pool.
    template <class Visit>
    bool ForEachElement(Visit visit, bool backwards = false);
    /// Like ForEachElement, for steps that start something. An element whose step went on after the bar was stopped is
    /// stopped once more.
    template <class Step>
    bool RunElements(Step step, bool backwards = false);
    /// Stops an element again, because the rest of its step came after its stop.
    void StopOnceMore(ZoActionBase& element);
    void AddElement(engine::Ref<ZoActionBase> element, ZoActionData* record);
    /// Called before a looping action begins its next pass: fires the elements that were due since the last frame.
    bool EndPass();
    bool HasRunOut() const;
    void EnsureAction();
    engine::Ref<engine::Clip> ClipNamed(const std::string& clipName) const;

    std::vector<engine::Ref<ZoActionBase>> mListComponent;
    engine::Ref<ZoEntityActionData> mActData;
    ZoActorEntity* mActorEntity = nullptr;
    ZoEntityModel* mOwnerModel = nullptr;
    std::uint32_t mStops = 0; // counts the stops, so that a walk over the elements notices one
    std::int32_t mWalks = 0;
    bool mIsGiveBackDue = false;
    ZoActionParam mParam;
    EntityHold mTarget;
    engine::Ref<ZoEntityActionData::BarLink> mLink;
};

template <class Visit>
bool ZoLogicActionBar::ForEachElement(Visit visit, bool backwards)
{
    const std::uint32_t stops = mStops;
    {
        const ScopedCount walking(mWalks);
        for (std::size_t i = 0; i < mListComponent.size() && stops == mStops; ++i)
            visit(*mListComponent[backwards ? mListComponent.size() - 1 - i : i].Identity());
    }
    if (mIsGiveBackDue)
        GiveBack();
    return stops == mStops;
}
