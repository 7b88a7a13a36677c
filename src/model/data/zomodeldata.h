#pragma once

#include "model/data/zomodelcompdata.h"

#include <map>
#include <optional>
#include <span>

class ZoActionManData;
class ZoEyeMovementsParam;
class ZoModelAABBData;

struct ZoModelDataVersion
{
    static constexpr std::uint32_t MODEL_EDITER_DATA_VERSION = 1;
    static constexpr std::uint32_t MODEL_DATA_VERSION = 46;
    static constexpr std::uint32_t SKIN_DATA_VERSION = 1;
    static constexpr std::uint32_t ATTACKACTION_DATA_VERSION = 15;
};

/// A model file, "x.mod.bytes": what a character is made of, and its actions. It is read once, when its asset arrives,
/// and all its actors share it; only the model editor changes it.
class ZoModelData : public engine::Object, public Recyclable
{
public:
    using Records = std::vector<engine::Ref<ZoModelCompData>>;

    /// The kinds of records, in the order of their lists in the file.
    static constexpr ZoMODEL_TYPE LISTS[] = {ZoMODEL_TYPE::SKELETON,  ZoMODEL_TYPE::SKIN, ZoMODEL_TYPE::ATTACH,
                                             ZoMODEL_TYPE::ANIMATION, ZoMODEL_TYPE::NODE, ZoMODEL_TYPE::DYNCOV};

    ZoModelData();
    ~ZoModelData() override;

    float Scale = 1;
    std::int32_t ModelAnimatorCullingMode = 1;
    Records ListComponent;
    ZoEntityModel* ModelImplement = nullptr; // the model that the editor shows; null outside the editor
    // These are there after InitClass.
    engine::Ref<ZoModelAABBData> AABBInfo;
    engine::Ref<ZoEyeMovementsParam> EyeMovementsParam;
    ZoActionManData* GetActionManData() const;

    /// To be called before anything is read or written.
    void InitClass(ZoEntityModel* model);
    void Release();
    void OnResetClass();

    /// Gives the data of a model file. If the asset was read already, it is the data itself. Null for damaged data.
    static engine::Ref<ZoModelData> LoadData(const std::string& name, engine::Object* asset, ZoEntityModel* model);
    bool LoadDataFromBytes(const std::string& name, engine::Object* asset, bool isEditerData);
    // These throw when the data end too early.
    bool LoadDataByBytes(std::span<const std::byte> bytes, bool isEditerData);
    bool Load(ZoBinaryFile* file);
    bool LoadComp(ZoBinaryFile* file, std::uint32_t version, ZoMODEL_TYPE type);

    Records GetModelCompDataLst(ZoMODEL_TYPE type) const;
    int GetDataCount() const;
    template <class T = ZoModelCompData>
    T* GetCompDataByIndex(int index) const
    {
        return index >= 0 && index < GetDataCount() ? dynamic_cast<T*>(ListComponent[index].Get()) : nullptr;
    }
    /// The first record of exactly this class; null when there is none.
    template <class T>
    T* GetModelData() const
    {
        return static_cast<T*>(FindRecord(typeid(T)));
    }
    ZoModelCompData* FindRecord(const std::type_info& type) const;
    std::optional<std::map<std::string, std::vector<std::string>>> GetActionEffectRefDic() const;

    // For the tools. What has "Editer" in its name is about the sets of skins, which are in a file of their own.
    static engine::Ref<ZoModelData> LoadModelDataByPathForEdit(const std::string& path);
    static void LoadEditerData(ZoModelData* data, const std::string& name, engine::Object* asset);
    bool LoadModelByPath(const std::string& path);
    bool LoadEditer(ZoBinaryFile* file);
    bool SaveModelByPath(const std::string& path);
    bool SaveEditerModelByPath(const std::string& path);
    bool SaveModelByPathAsText(const std::string& path);
    /// Writes the file, always in the newest version.
    bool Save(ZoBinaryFile* file, const std::string& pathName = {});
    bool SaveComp(ZoBinaryFile* file, ZoMODEL_TYPE type, const std::string& pathName = {});
    bool SaveEditerData(ZoBinaryFile* file, const std::string& pathName = {});
    bool SaveText(ZoEditTextFile* file);

    ZoModelCompData* AddModelCompData(ZoMODEL_TYPE type);
    void AddCompData(const engine::Ref<ZoModelCompData>& record);
    bool CanAddCompData(const ZoModelCompData* record) const;
    void DelData(int index);
    /// Adds copies of another model's records and actions.
    bool CloneData(ZoModelData* other);
    void PlayAnimByClipNameInEditor(const std::string& clipName);
    /// Adapts the paths in all records to the new place of the model file.
    void FixResPath(const std::string& modelPath);
    static std::string GetFixedPath(const std::string& oldPath, const std::string& modelPath);

private:
    std::uint32_t mEditerVersion = 0, mVersion = 0;
    engine::Ref<ZoActionManData> mActionData;
};
