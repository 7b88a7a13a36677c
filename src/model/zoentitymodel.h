#pragma once

#include "engine/rendering/assets/property.h"
#include "entity/zoentitycomponent.h"
#include "model/modeltypes.h"
#include "model/transformtable.h"
#include "resources/assethold.h"

#include <optional>

class AABB;
class ElementEffectInfo;
class ZoActorEntity;
class ZoAnimationStateData;
class ZoAttachData;
class ZoEyeMovementsParam;
class ZoLogicActionBarMan;
class ZoModelAnimationImplement;
class ZoModelAttachImplement;
class ZoModelCompData;
class ZoModelData;
class ZoModelDynCovImplement;
class ZoModelImplement;
class ZoModelNodeImplement;
class ZoModelSkeleImplement;
class ZoModelSkinImplement;
class ZoSkinData;
class ZoTransformMove;
struct ZoActionParam;
struct ZoEntityMessageParam;

namespace engine
{
class Material;
class MeshFilter;
class Renderer;
} // namespace engine

/// What an actor is made of. It reads a model file, makes a part for each record in it, loads the skeleton and then all
/// others, merges the skins into one mesh, and tells the actor when all is there. It also owns the actor's action
/// player. Every notification may end in a script that gives the actor back, or loads another model into it.
class ZoEntityModel : public ZoEntityComponent
{
public:
    using Parts = std::vector<engine::Ref<ZoModelImplement>>;
    using Attachments = std::vector<engine::Ref<ZoModelAttachImplement>>;
    using Renderers = std::vector<engine::Renderer*>;

    ZoEntityModel();
    ~ZoEntityModel() override;

    MODEL_LOAD_STATE LoadingState = MODEL_LOAD_STATE::INIT;
    bool HasDefaultSkin = false;
    /// The node part and the name above the head move only while it is set.
    bool Visible = true;
    bool TryLoadRagdoll = false;

    ZoModelData* ModelData() const;
    void ModelData(ZoModelData* data);
    ZoLogicActionBarMan* ActionBarMan() const;
    ZoModelSkeleImplement* Skeleton() const { return mSkeleton; }
    ZoModelAnimationImplement* ModelAnimation() const { return mModelAnimation; }
    ZoModelNodeImplement* NodeImplement() const { return mNodeImplement; }
    ZoModelDynCovImplement* DynCovImplement() const { return mDynCovImplement; }
    const Parts& Implements() const { return mListImplement; }
    /// The first part of exactly that class.
    template <class T>
    T* GetModelImplement() const
    {
        return static_cast<T*>(FindImplement(typeid(T)));
    }
    /// The model file's first record of exactly that class.
    template <class T>
    T* GetModelData() const
    {
        return static_cast<T*>(FindRecord(typeid(T)));
    }
    /// The path of the model file.
    const std::string& GetModName() const { return mModelName; }
    /// The folder of the skeleton.
    std::string GetModelPath() const;

    // Life and assembly: zoentitymodel.cpp
    void InitComp() override;
    void OnEntityLoaded() override;
    void OnBegin() override;
    void Update(float deltaTime) override;
    void LateUpdate() override;
    void OnReset() override;
    void OnDestroy() override;

    /// The present parts stay until the file is there.
    void LoadModelData(const std::string& name);
    bool SetModelData(ZoModelData* data);
    /// False when it is refused; the part has then gone back to its pool.
    bool AddModelImplement(const engine::Ref<ZoModelImplement>& part, ZoModelCompData* record);
    bool IsResLoaded(ZoMODEL_TYPE type) const;
    bool IsAllModelComponentLoaded(ZoMODEL_TYPE type) const;
    /// Where the parts report to, through the actor.
    void OnModelComponentLoaded(const ZoEntityMessageParam& param);
    void OnModelComponentFailed(const ZoModelImplement& part);
    /// Lets go of what all models share. For the engine root's end.
    static void ReleaseShared();

    // Bones and hang points: zoentitymodelbones.cpp
    engine::Transform* ModelTransform() const;
    /// The root bone.
    engine::Transform* SpinTrans() const { return mSpinTrans; }
    engine::vec3 GetCenterPos() const;
    engine::Transform* GetSkeletonTransform(const std::string& name) const;
    const TransformTable& GetSkeletonTransforms() const { return mDictSkeletonTransforms; }
    std::vector<engine::Transform*> GetSkeletonTransformArray() const;
    /// The names that hold the text anywhere.
    std::vector<std::string> GetBoneListByPreName(const std::string& text) const;
    engine::Transform* GetNearestBJHangPoint(const engine::vec3& position) const;
    /// In the attachment on that hanger; an empty hanger and "default" mean the first attachment.
    engine::Transform* GetAttachTransform(const std::string& name, const std::string& hanger,
                                          bool useModelTransform) const;
    engine::Renderer* GetSpecialRender(ZoMODEL_TYPE type, const std::string& hanger) const;
    engine::MeshFilter* GetSpecialFilter(ZoMODEL_TYPE type, const std::string& hanger) const;
    void AddSwingBone();
    void RemoveSwingBone();

    // Skins and attachments: zoentitymodeloutfit.cpp
    /// An empty path removes the skin. False also when the slot has this skin already.
    bool SetModelSkin(const std::string& path, SkinModelType type);
    bool RemoveSkin(SkinModelType type);
    std::string GetCurModelSkin(SkinModelType type) const;
    ZoModelSkinImplement* GetSkinImplementByType(SkinModelType type) const;
    /// Adds an empty part when the slot has none.
    ZoModelSkinImplement* GetSkinImplement(SkinModelType type);
    bool FashionDyeing(FashionDyeingInfo* info);
    void Dyeing();

    bool EquipAttacher(const std::string& hanger, const std::string& path, const std::string& parentPoint,
                       const std::string& childPoint);
    bool AddEntityAttacher(const std::string& hanger, ZoActorEntity* entity, const std::string& parentPoint,
                           const std::string& childPoint);
    /// An entity that hung there lives on, as it does when the model goes; RemoveAttacher gives it back to the pool.
    bool DettachEntityHanger(const std::string& hanger);
    void RemoveAttacher(const std::string& hanger);
    void RemoveAttachImplementByHangerName(const std::string& hanger);
    void ChangeAttacherHangPoint(const std::string& hanger, const std::string& parentPoint,
                                 const std::string& childPoint, ATTACH_FOLLOW_TYPE followType);
    bool IsAttachSameHanger(const std::string& hanger, const std::string& parentPoint,
                            const std::string& childPoint) const;
    bool SetDefaultAttacher();
    void RemoveDefaultAttacher();
    ZoModelAttachImplement* GetAttachImplementByHangerName(const std::string& hanger) const;
    Attachments GetAllAttachImplement() const;
    /// An actor or a node.
    engine::Counted* GetAttacher(const std::string& hanger) const;
    engine::Node* GetModelAttacher(const std::string& hanger) const;
    ZoActorEntity* GetModelAttacherEntity(const std::string& hanger) const;
    std::vector<engine::Ref<ZoActorEntity>> GetModelAllAttacherEntity() const;
    bool ApplyElementInfo(ElementEffectInfo* info);
    /// Puts on what the other one wears.
    bool CopyModel(ZoEntityModel* other);
    void DeletUnNecessaryAttachImplement(ZoEntityModel* other);

    // For the parts.
    bool LoadSkinAttach(const Attachments& attachments);
    void DoChangeHanger();
    void OnWeaponStelletLoaded();
    void OnCompDestroyObject();

    // How it is drawn, and what it only passes on: zoentitymodellook.cpp
    /// The attachments and the flag; the skins are switched by SetRendererVisible.
    void SetVisible(bool visible);
    void SetAttachVisible(bool visible);
    void SetRendererVisible(bool visible);
    bool IsRendererVisible() const;
    /// The skins and the model's own weapons together. What an action hides stays hidden.
    void ShowBody(bool visible);
    void SetNameBindVisible(bool visible);
    void SetRenderLayer(int layer, const std::string& exceptHanger);
    int GetEntityLayer() const;
    /// The list is used again by the next call, and by the switches below.
    Renderers& GetActiveRenderer(bool inAttach, bool inCombine);
    /// All that the renderer shows or gets back when the looks on it end. What is meant to last is written to these.
    std::vector<engine::Ref<engine::Material>> GetMaterials(const engine::Renderer* renderer) const;
    void SetCastShadow(bool cast);
    void EnableShaderPassByLightMode(const std::string& pass, bool enable);
    void SetOutline(bool on);
    void SetBlockOutline(bool on);
    void EnableCustomLightDir(bool enable, const engine::vec3& direction);
    /// Sets the value on its materials, now and after each change of them.
    void KeepMaterialValue(engine::PropertyId id, const engine::PropertyValue& value);
    void ApplyMaterialValues();
    void SetUpdateWhenOffscreen(bool update);
    void ApplyUpdateWhenOffscreen();
    void DestorySkeleMesh();
    /// All as in their assets, but for the dyes.
    void ResetMaterialValues();

    bool GetModelAABB(AABB& box) const;
    void OpenEyeMovementControl(bool enable, bool immediately);
    void OpenEyeMovementsCamControl(bool enable);
    void EnableEyeMovementsComponent(bool enable);
    void SetEyeMoventsWeight(float weight, bool isTweenClose, float tweenTime);
    void SetEyeMovementsCenter(engine::Transform* center);
    engine::Transform* GetEyeMovementsCenter() const;
    void SetEyeMovementsParam(const ZoEyeMovementsParam* param);
    void ResetEyeMovementsParam();
    bool IsRagdoll() const;
    bool HaveRagdollData() const;
    void CheckAction();
    bool IsMoveActionRun() const;
    ZoAnimationStateData* GetAnimDataByClipName(const std::string& clipName) const;
    ZoAnimationStateData* GetAnimDataByClipNameHash(std::uint32_t hash) const;
    std::optional<std::vector<std::string>> GetAnimationClipList() const;
    std::optional<std::vector<std::string>> GetAnimationClipPathNameList() const;

    // For the model editor: zoentitymodelediting.cpp
    ZoModelCompData* AddModelCompData(ZoMODEL_TYPE type);
    void DelModelCompData(int index);
    ZoModelCompData* GetModelCompDataByIndex(int index) const;
    int GetModelDataCount() const;
    bool CanAddCompData(ZoModelCompData* record) const;
    bool SaveData(const std::string& path, bool asText);
    bool SaveEditerData(const std::string& path);
    void LoadEditerMod(const std::string& path);
    void OnLoadEditerData(const std::string& path, engine::Object* asset);
    void ApplyModel();
    void ApplyAnim();
    void ApplySkin();
    void ApplyAttach();
    void UpdateAABBInEditor();
    void PlayAnimByClipNameInEditor(const std::string& clipName);
    void PlayChildEntityActionInEditor(const ZoActionParam& param);

private:
    void OnModelDataLoaded(const std::string& name, engine::Object* asset);
    engine::Ref<ZoModelData> GetModelData(const std::string& name, engine::Object* asset);
    void SkipRemovableComponents();
    void LoadSkeleton();
    void OnSkeletonLoaded();
    void SetupTransforms();
    bool LoadOtherParts();
    bool HasSkeletonOnly() const;
    void CheckCombineSkin(const ZoEntityMessageParam& param);
    bool NeedCombineSkin() const;
    void CombineSkins(SkinModelType type);
    void CombineRemainingSkins(SkinModelType removed);
    void OnSkinCombined();
    void DestroyRenderMesh();
    void Complete();
    void GoOnWithoutPart();
    void Fail(MODEL_LOAD_STATE state);
    void NotifyEntityLoaded();

    void UpdateNodeTransform();
    void UpdateSpecialHanger();
    void DoBeginForSpecialHanger();
    bool MovesHeadName() const;
    engine::Ref<ZoTransformMove> GetTransformMove();
    void CheckImplementReload();
    /// Whether the model file names that slot or hanger.
    bool IsOfModelFile(const ZoModelImplement& part) const;
    void TakeOffAdditions();
    void ReloadDefaultSkin(ZoSkinData& record, int earlierOfItsSlot);
    void ResetInfo();
    void UnbindModelData();

    /// A listed part from the pool; none for a kind without parts, or when it is refused.
    ZoModelImplement* NewImplement(ZoMODEL_TYPE type, ZoModelCompData* record = nullptr);
    void RemoveImplement(engine::Ref<ZoModelImplement> part);
    ZoModelImplement* FindImplement(const std::type_info& type) const;
    ZoModelCompData* FindRecord(const std::type_info& type) const;
    bool HasImplement(ZoMODEL_TYPE type) const;
    void ReloadInEditor(ZoMODEL_TYPE type);
    bool IsSkeletonLoaded() const;
    bool IsAssembled() const { return LoadingState == MODEL_LOAD_STATE::LOADING_SUCCED; }
    std::vector<engine::Ref<ZoModelSkinImplement>> Skins() const;
    /// The hanger's part, made if need be; none for an actor that goes without attachments.
    ZoModelAttachImplement* AttachmentOn(const std::string& hanger);
    bool EquipDefault(const ZoAttachData& record);
    static bool IsOrCarries(const ZoActorEntity& carrier, const ZoActorEntity& load);
    /// Visits the parts while visits change the list.
    template <class Visit>
    void ForEachImplement(Visit visit)
    {
        for (std::size_t i = 0; i < mListImplement.size(); ++i)
            visit(*Parts::value_type(mListImplement[i]));
    }

    std::string mModelName;
    AssetHold mModelFile, mEditerFile;
    engine::Ref<ZoModelData> mData;
    engine::Ref<ZoLogicActionBarMan> mActionBarMan;
    std::uint32_t mAssembly = 0; // counts the sets of parts, so that a step notices when a callback has replaced them
    bool mHasReportedFailure = false;

    Parts mListImplement;
    ZoModelSkeleImplement* mSkeleton = nullptr;
    ZoModelAnimationImplement* mModelAnimation = nullptr;
    ZoModelNodeImplement* mNodeImplement = nullptr;
    ZoModelDynCovImplement* mDynCovImplement = nullptr;

    TransformTable mDictSkeletonTransforms;
    std::vector<engine::Ref<engine::Transform>> mListBJHangPointTransforms;
    engine::Ref<engine::Transform> mSpinTrans;
    engine::Ref<ZoTransformMove> mNameMove;
    bool mSwingBoneAdded = false;

    Renderers mRenderers;
    engine::PropertyBlock mMaterialValues;
    bool mUpdateWhenOffscreen = false;
};
