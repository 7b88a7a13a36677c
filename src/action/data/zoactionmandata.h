#pragma once

#include "action/data/zoentityactiondata.h"
#include "foundation/sparepool.h"

#include <map>

/// All actions of one model file.
class ZoActionManData : public engine::Counted
{
public:
    std::vector<engine::Ref<ZoEntityActionData>> ActionList;
    /// The model that has these actions. It is set only in the editor: in the game all characters of a model share the
    /// set.
    ZoEntityModel* Parent = nullptr;

    ~ZoActionManData() override;

    void InitClass(ZoEntityModel* model);
    void ClearActionLst();
    void OnResetClass();
    /// An empty action: one that a cleared set has left behind, or a new one.
    static engine::Ref<ZoEntityActionData> GetEntityActionData();
    /// Frees the actions that cleared sets have left behind.
    static void ReleaseSpares() { mCachedLstActionData.Clear(); }

    // These give false when the file is not open for them. Load throws EndOfData when the file ends too early.
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool SaveText(ZoEditTextFile* file);
    /// As authors write them in x.mod.json:
    ///
    ///     "Actions": [{"ActName": "run", "mLayer": "MOVE_LAYER", "mLifeTime": 0.6, "IsLoop": true,
    ///                  "Elements": [{"ActionType": "AnimationQueue", "Animation": "run"}]}]
    void Describe(engine::Fields& f);

    // These give the first action that fits, or null.
    ZoEntityActionData* GetActionInListByHashCode(std::uint32_t hash) const;
    ZoEntityActionData* GetActionByName(const std::string& name) const;
    ZoEntityActionData* GetActionInListByIndex(std::int32_t index) const;

    std::vector<std::string> GetActionNameList() const;
    /// The names that more than one action has; a name with three actions is listed twice.
    std::vector<std::string> GetTheSameNameLst() const;
    /// Starts loading what an action needs: the first one whose name ends with `nameEnd`. True also when there is none.
    bool PreLoadData(const std::string& nameEnd, LOAD_ASYNC loadType);
    /// The paths of the effects by the name of their action. Actions without effects are left out.
    std::map<std::string, std::vector<std::string>> GetActionEffectRefDic() const;

    ZoEntityActionData* AddAction(ZoLogicActionBar* bar);
    /// Removes an action, and gives the index that the editor should select next.
    std::int32_t RemoveAction(std::int32_t index);
    // These append copies: of one action, or of all actions of another set.
    ZoEntityActionData* CloneData(std::int32_t index);
    bool CloneData(const ZoActionManData* other);

    /// Compares the names of two actions, and gives -1, 0 or 1. ASCII comes first, without regard to case, then Chinese
    /// by its initial sound, then actions without a name.
    static std::int32_t IncSortAction(const ZoEntityActionData* left, const ZoEntityActionData* right);
    static std::int32_t DecSortAction(const ZoEntityActionData* left, const ZoEntityActionData* right);
    /// The place of a character in the order of IncSortAction.
    static std::int32_t GetSpellByOneChar(char32_t character);

private:
    engine::Ref<ZoEntityActionData> NewAction() const;
    ZoEntityActionData* AppendCopy(const ZoEntityActionData* source);
    void DropActions();

    static inline SparePool<ZoEntityActionData> mCachedLstActionData;
};
