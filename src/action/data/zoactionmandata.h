#pragma once

#include "action/data/zoentityactiondata.h"
#include "foundation/sparepool.h"

#include <map>

/// All actions of one model file.
class ZoActionManData : public engine::Counted
{
public:
    std::vector<engine::Ref<ZoEntityActionData>> ActionList;
    /// Only in the editor; in the game all characters of a model share the set.
    ZoEntityModel* Parent = nullptr;

    ~ZoActionManData() override;

    void InitClass(ZoEntityModel* model);
    void ClearActionLst();
    void OnResetClass();
    /// One that a cleared set left, else a new one.
    static engine::Ref<ZoEntityActionData> GetEntityActionData();
    /// Frees what cleared sets left.
    static void ReleaseSpares() { mCachedLstActionData.Clear(); }

    // False for a file that is not open for it. What can't be read throws EndOfData.
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool SaveText(ZoEditTextFile* file);
    /// As authors write them in x.mod.json:
    ///
    ///     "Actions": [{"ActName": "run", "mLayer": "MOVE_LAYER", "mLifeTime": 0.6, "IsLoop": true,
    ///                  "Elements": [{"ActionType": "AnimationQueue", "Animation": "run"}]}]
    void Describe(engine::Fields& f);

    // The first that fits, or null.
    ZoEntityActionData* GetActionInListByHashCode(std::uint32_t hash) const;
    ZoEntityActionData* GetActionByName(const std::string& name) const;
    ZoEntityActionData* GetActionInListByIndex(std::int32_t index) const;

    std::vector<std::string> GetActionNameList() const;
    /// A name for each time that it comes again.
    std::vector<std::string> GetTheSameNameLst() const;
    /// Of the first action whose name ends so; true when there is none.
    bool PreLoadData(const std::string& nameEnd, LOAD_ASYNC loadType);
    /// The effects of each action that has some.
    std::map<std::string, std::vector<std::string>> GetActionEffectRefDic() const;

    ZoEntityActionData* AddAction(ZoLogicActionBar* bar);
    /// Answers the index to select next.
    std::int32_t RemoveAction(std::int32_t index);
    // These append copies.
    ZoEntityActionData* CloneData(std::int32_t index);
    bool CloneData(const ZoActionManData* other);

    /// -1, 0 or 1: ASCII without regard to case, then Chinese by its initial sound, then what has no name.
    static std::int32_t IncSortAction(const ZoEntityActionData* left, const ZoEntityActionData* right);
    static std::int32_t DecSortAction(const ZoEntityActionData* left, const ZoEntityActionData* right);
    static std::int32_t GetSpellByOneChar(char32_t character);

private:
    engine::Ref<ZoEntityActionData> NewAction() const;
    ZoEntityActionData* AppendCopy(const ZoEntityActionData* source);
    void DropActions();

    static inline SparePool<ZoEntityActionData> mCachedLstActionData;
};
