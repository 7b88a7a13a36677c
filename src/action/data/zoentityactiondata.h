#pragma once

#include "action/data/zoactiondata.h"

#include <string>
#include <vector>

class ZoAnimationStateData;
class ZoEntityModel;
class ZoLogicActionBar;
enum class ZoAnimatorLayer;

/// One action of a model: its name, its layer, how long it lasts, and its elements.
class ZoEntityActionData : public engine::Counted
{
public:
    std::int32_t Version = 0;
    float LiftTime = 3, LiftTimeOnMove = 3; // seconds that one play lasts, standing and moving
    bool IsLoop = false;
    std::vector<engine::Ref<ZoActionData>> LstData;
    std::string Explain; // the editor's comment; never saved

    ~ZoEntityActionData() override;

    const std::string& ActName() const { return mActName; }
    void ActName(std::string name);
    std::uint32_t ActionNameHashCode() const { return mNameHashCode; }
    bool IsActionName(std::uint32_t hash) const;
    ZoACTIONLAYER ActionLayer() const { return mLayer; }
    LOADPRIORITY GetPriority() const;
    /// Whether the action belongs to a branch; -1 stands for all branches.
    bool IsBranch(std::int32_t branch) const;

    void AddActionData(const engine::Ref<ZoActionData>& record);
    /// The record of the element at this index; null outside the list.
    ZoActionData* GetActionData(std::int32_t index) const;
    /// The first record of that kind; null when there is none.
    template <class Kind>
    Kind* GetActionData() const
    {
        for (const auto& record : LstData)
            if (Kind* found = record->template As<Kind>())
                return found;
        return nullptr;
    }
    std::int32_t GetDataCount() const;
    void DelData(std::int32_t index);

    // These give false when the file is not open for them. Load throws EndOfData when the file ends too early.
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool SaveText(ZoEditTextFile* file);
    void Describe(engine::Fields& f);
    bool CloneData(const ZoEntityActionData* source);
    void OnResetClass();
    bool PreLoadData(LOAD_ASYNC loadType);
    std::vector<std::string> GetActionEffectRefLst() const;

    // In the editor an action knows its model and the bar that shows it.
    void SetModel(ZoEntityModel* model);
    std::string GetModName() const;
    void InitClass(ZoLogicActionBar* bar);
    ZoLogicActionBar* ActionBar() const { return mBar ? mBar->bar : nullptr; }
    void ActionBar(ZoLogicActionBar* bar) { InitClass(bar); }
    void SetDirty();

    // For the editor's property lists. A text that does not parse changes nothing, and gives false.
    std::string Layer() const;
    bool Layer(std::string_view name);
    std::string Priority() const;
    bool Priority(std::string_view text);
    std::string Branch() const;
    bool Branch(std::string_view text);

    // What the editor fills into animation elements.
    float GetAnimTimeByAnimName(const std::string& name) const;
    bool IsAnimLoopOfAnimName(const std::string& name) const;
    std::vector<ZoAnimatorLayer> GetAnimLayers() const;
    /// Sets the animator layers of the animations. The list has an entry for each element; those of other kinds are
    /// skipped.
    void SetAnimLayers(const std::vector<ZoAnimatorLayer>& layers);

    /// Shared by a bar and the actions bound to it; the bar empties it when it goes.
    struct BarLink : engine::Counted
    {
        ZoLogicActionBar* bar = nullptr;
    };

private:
    struct Element;

    void DescribeHead(engine::Fields& f);
    engine::Ref<ZoActionData> NewElement(ZoActionDataType type);
    void DropElements();
    ZoAnimationStateData* StateOf(const std::string& clipName) const;

    std::string mActName;
    std::uint32_t mNameHashCode = 0;
    ZoACTIONLAYER mLayer = ZoACTIONLAYER::NONE;
    LOADPRIORITY mPriority = LOADPRIORITY::NORMAL;
    std::int32_t mBranch = 0;
    ZoEntityModel* mModel = nullptr;
    engine::Ref<BarLink> mBar;
};
