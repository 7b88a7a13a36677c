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

/// Builds an actor from the parts that a model file lists. It makes a part for each record, loads the skeleton first
/// and then all others, merges the skins into one mesh, and tells the actor when all is there. It also owns the player
/// of the actor's actions. After each notification look again: a script may have given the actor back, or loaded
/// another model into it.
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
    /// While this is false, the name above the head and the hang point of the node part do not move.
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
    /// The first part of exactly this class; null when there is none.
    template <class T>
    T* GetModelImplement() const
    {
        return static_cast<T*>(FindImplement(typeid(T)));
    }
    /// The first record of exactly this class in the model file; null when there is none.
    template <class T>
    T* GetModelData() const
    {
        return static_cast<T*>(FindRecord(typeid(T)));
    }
    /// The path of the model file.
    const std::string& GetModName() const { return mModelName; }
    /// The folder in which the skeleton is.
    std::string GetModelPath() const;

    // Life and assembly, in zoentitymodel.cpp
    void InitComp() override;
    void OnEntityLoaded() override;
    void OnBegin() override;
    void Update(float deltaTime) override;
    void LateUpdate() override;
    void OnReset() override;
    void OnDestroy() override;

    /// Loads a model file. The parts that are there stay until the file has loaded.
    void LoadModelData(const std::string& name);
    bool SetModelData(ZoModelData* data);
    /// Adds a part. False when it is refused; the part is back in its pool then.
    bool AddModelImplement(const engine::Ref<ZoModelImplement>& part, ZoModelCompData* record);
    bool IsResLoaded(ZoMODEL_TYPE type) const;
    bool IsAllModelComponentLoaded(ZoMODEL_TYPE type) const;
    /// The parts report here, through the actor, that something has loaded.
    void OnModelComponentLoaded(const ZoEntityMessageParam& param);
    void OnModelComponentFailed(const ZoModelImplement& part);
    /// Drops what all models share. To be called at the end of the engine root.
    static void ReleaseShared();

    // Bones and hang points, in zoentitymodelbones.cpp
    engine::Transform* ModelTransform() const;
    /// The root bone.
    engine::Transform* SpinTrans() const { return mSpinTrans; }
    /// The position of the root bone; zero without one.
    engine::vec3 GetCenterPos() const;
    engine::Transform* GetSkeletonTransform(const std::string& name) const;
    const TransformTable& GetSkeletonTransforms() const { return mDictSkeletonTransforms; }
    std::vector<engine::Transform*> GetSkeletonTransformArray() const;
    /// The names of all bones that contain this text.
    std::vector<std::string> GetBoneListByPreName(const std::string& text) const;
    /// The nearest of the points that attacks aim at; the root of the model when it has none.
    engine::Transform* GetNearestBJHangPoint(const engine::vec3& position) const;
    /// A node of the attachment on a hanger. An empty hanger and "default" stand for the first attachment. Without an
    /// attachment it is null, or with `useModelTransform` the root of the model.
    engine::Transform* GetAttachTransform(const std::string& name, const std::string& hanger,
                                          bool useModelTransform) const;
    engine::Renderer* GetSpecialRender(ZoMODEL_TYPE type, const std::string& hanger) const;
    engine::MeshFilter* GetSpecialFilter(ZoMODEL_TYPE type, const std::string& hanger) const;
    void AddSwingBone();
    void RemoveSwingBone();

    // Skins and attachments, in zoentitymodeloutfit.cpp
    /// Puts a skin on; an empty path takes it off. False also when it wears this skin already.
    bool SetModelSkin(const std::string& path, SkinModelType type);
    bool RemoveSkin(SkinModelType type);
    std::string GetCurModelSkin(SkinModelType type) const;
    ZoModelSkinImplement* GetSkinImplementByType(SkinModelType type) const;
    /// The part for this skin. An empty one is added when there is none.
    ZoModelSkinImplement* GetSkinImplement(SkinModelType type);
    bool FashionDyeing(FashionDyeingInfo* info);
    void Dyeing();

    bool EquipAttacher(const std::string& hanger, const std::string& path, const std::string& parentPoint,
                       const std::string& childPoint);
    bool AddEntityAttacher(const std::string& hanger, ZoActorEntity* entity, const std::string& parentPoint,
                           const std::string& childPoint);
    /// Takes off the actor that hangs there, which lives on, as it also does when the model ends. RemoveAttacher gives
    /// it back to its pool instead.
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
    /// What hangs there: an actor or a node.
    engine::Counted* GetAttacher(const std::string& hanger) const;
    engine::Node* GetModelAttacher(const std::string& hanger) const;
    ZoActorEntity* GetModelAttacherEntity(const std::string& hanger) const;
    std::vector<engine::Ref<ZoActorEntity>> GetModelAllAttacherEntity() const;
    bool ApplyElementInfo(ElementEffectInfo* info);
    /// Puts on all that another model wears.
    bool CopyModel(ZoEntityModel* other);
    void DeletUnNecessaryAttachImplement(ZoEntityModel* other);

    // Called by the parts.
    bool LoadSkinAttach(const Attachments& attachments);
    void DoChangeHanger();
    void OnWeaponStelletLoaded();
    void OnCompDestroyObject();

    // How it is drawn, and what it only passes on, in zoentitymodellook.cpp
    /// Shows or hides the attachments and sets Visible.
    void SetVisible(bool visible);
    void SetAttachVisible(bool visible);
    /// Who hides the skins. They are seen while nobody does. A look hides the model's own weapons with them.
    enum BodyHider : unsigned
    {
        ACTION = 1,
        LOOK = 2,
        CARRIERS_LOOK = 4
    };
    /// Hides the skins, or ends only that.
    void HideBody(BodyHider by, bool hide = true);
    bool IsHiddenByLook() const { return (mBodyHiders & (LOOK | CARRIERS_LOOK)) != 0; }
    /// Hides the skins for an action, or shows them, whoever has hidden them.
    void SetRendererVisible(bool visible);
    bool IsRendererVisible() const;
    /// Shows the skins and the model's own weapons, whoever has hidden them. What an action hides stays hidden.
    void ShowBody();
    void SetNameBindVisible(bool visible);
    void SetRenderLayer(int layer, const std::string& exceptHanger);
    int GetEntityLayer() const;
    /// All active renderers. The next call changes the same list, and so do the switches below.
    Renderers& GetActiveRenderer(bool inAttach, bool inCombine);
    /// All materials that a renderer shows now, or will show again when the material effects on it end. Write lasting
    /// changes into all of these.
    std::vector<engine::Ref<engine::Material>> GetMaterials(const engine::Renderer* renderer) const;
    void SetCastShadow(bool cast);
    void EnableShaderPassByLightMode(const std::string& pass, bool enable);
    void SetOutline(bool on);
    void SetBlockOutline(bool on);
    void EnableCustomLightDir(bool enable, const engine::vec3& direction);
    /// Sets a value on its materials, and again whenever it gets other materials.
    void KeepMaterialValue(engine::PropertyId id, const engine::PropertyValue& value);
    void ApplyMaterialValues();
    void SetUpdateWhenOffscreen(bool update);
    void ApplyUpdateWhenOffscreen();
    void DestorySkeleMesh();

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
    /// Lets the running action show its animation again.
    void CheckAction();
    bool IsMoveActionRun() const;
    ZoAnimationStateData* GetAnimDataByClipName(const std::string& clipName) const;
    ZoAnimationStateData* GetAnimDataByClipNameHash(std::uint32_t hash) const;
    std::optional<std::vector<std::string>> GetAnimationClipList() const;
    std::optional<std::vector<std::string>> GetAnimationClipPathNameList() const;

    // For the model editor, in zoentitymodelediting.cpp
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
    engine::Ref<ZoTransformMove> GetTransformMove();
    void CheckImplementReload();
    /// Whether the model file has a record for the same skin or hanger. False for an actor that hangs there.
    bool IsOfModelFile(const ZoModelImplement& part) const;
    void TakeOffAdditions();
    void ReloadDefaultSkin(ZoSkinData& record, int earlierOfItsSlot);
    void ResetInfo();
    void UnbindModelData();

    /// Takes a part from the pool and adds it. Null for a kind without parts, or when it is refused.
    ZoModelImplement* NewImplement(ZoMODEL_TYPE type, ZoModelCompData* record = nullptr);
    void RemoveImplement(engine::Ref<ZoModelImplement> part);
    ZoModelImplement* FindImplement(const std::type_info& type) const;
    ZoModelCompData* FindRecord(const std::type_info& type) const;
    bool HasImplement(ZoMODEL_TYPE type) const;
    void ReloadInEditor(ZoMODEL_TYPE type);
    bool IsSkeletonLoaded() const;
    bool IsAssembled() const;
    std::vector<engine::Ref<ZoModelSkinImplement>> Skins() const;
    /// The part for a hanger, which is made if need be. Null for an actor that was loaded without attachments.
    ZoModelAttachImplement* AttachmentOn(const std::string& hanger);
    bool EquipDefault(const ZoAttachData& record);
    static bool IsOrCarries(const ZoActorEntity& carrier, const ZoActorEntity& load);
    /// Visits all parts. The visits may change the list.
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
    /// Grows with each new set of parts, so that a step notices when a callback has replaced them.
    std::uint32_t mAssembly = 0;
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
    unsigned mBodyHiders = 0; // a sum of BodyHider
};
