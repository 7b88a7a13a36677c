#pragma once

#include "engine/core/node.h"
#include "entity/recyclable.h"
#include "entity/zoentityparam.h"
#include "model/data/zomodelcompdata.h"
#include "resources/assethold.h"

namespace engine
{
class Renderer;
}

enum class MODEL_PART_LOAD_STATE
{
    INIT = 0,
    LOADING_DATA = 1,
    LOADING_COMPONENT = 2, // it waits for its asset
    LOADING_DATA_FAILED = 3,
    LOADING_FAILED = 4,
    BEFORE_LOADING_ATTACH_FOR_ELEMENT = 5,
    LOADING_SKIN_SUCCEED = 6, // a skin is bound to the skeleton and waits for the merge
    LOADING_SUCCEED = 7
};

/// A part of an actor's model: it loads one asset, puts it in place and reports to the model. What it shows stays until
/// the next asset is there. Used parts are kept by kind for other models.
class ZoModelImplement : public engine::Counted, public Recyclable
{
public:
    /// Makes a part; null for a kind that has no parts.
    static engine::Ref<ZoModelImplement> CreateModelImplement(ZoMODEL_TYPE type);
    /// A used part or a new one, set up for this model.
    static engine::Ref<ZoModelImplement> TakeFromPool(ZoMODEL_TYPE type, ZoEntityModel* model);
    /// Ends the part and keeps it for another model. In the editor it is only ended.
    void ReturnToPool();

    std::string PathName; // the path of the asset that it loads
    MODEL_PART_LOAD_STATE State = MODEL_PART_LOAD_STATE::INIT;
    ZoEntityModel* ZoModel = nullptr; // null while it waits in its pool

    ZoMODEL_TYPE ModelType() const { return mType; }
    engine::Node* CompObject() const { return mCompObj; }
    engine::Transform* GetTransform() const;
    /// The record from the model file that describes this part, if that is of class T; otherwise null.
    template <class T>
    T* GetData() const
    {
        return dynamic_cast<T*>(mData.Get());
    }
    bool IsRemovable() const;

    virtual void InitClass(ZoEntityModel* model);
    virtual void SetData(ZoModelCompData* record);
    virtual void OnResetClass();
    virtual void DestoryObject();

    /// Starts loading its path; an earlier load that still runs is dropped. False when that is not possible.
    bool LoadModelPart();
    virtual bool Load();
    virtual std::string GetLoadPathName() const;
    virtual void ClearCallBack();
    void OnLoaded(const std::string& name, engine::Object* asset);
    virtual bool OnLoadModelAsset(const std::string& name, engine::Object* asset);
    virtual bool IsLoaded() const;
    /// Tells the model that this part has loaded or could not be loaded. NONE stands for the kind of this part. When
    /// this returns, the part may be back in its pool.
    void NotifyTypeLoaded(ZoMODEL_TYPE type = ZoMODEL_TYPE::NONE);
    /// Called when a load has failed: the part then counts as loaded with what it has. False when it has nothing.
    virtual bool KeepWhatItHas();
    virtual ZoEntityMessageParam CreateMessageParam(ZoMODEL_TYPE type) const;

    virtual bool IsCompMatchSkeleton() const;
    virtual bool BindToSkeleton();
    virtual void RemoveFromSkeleton();

    // These do nothing unless a kind of part overrides them.
    virtual void Update();
    virtual void LateUpdate();
    virtual void OnBegin();
    virtual void OnReset();
    virtual void OnEntityLoaded();
    virtual void ResetInfo();
    virtual void SetName();
    virtual void SetVisible(bool visible);
    virtual void SetRenderLayer(int layer, const std::string& exceptHanger);
    virtual void GetActiveRenderer(std::vector<engine::Renderer*>& renderers, bool inAttach, bool inCombine) const;
    virtual bool Dyeing(FashionDyeingInfo* info);

protected:
    explicit ZoModelImplement(ZoMODEL_TYPE type) : mType(type) {}

    // The actor, and the path of its model file; null and empty without a model.
    ZoActorEntity* Actor() const;
    std::string ModelPath() const;
    /// " entity: PATH gameobjname: NAME", for the log.
    std::string ActorText() const;

    /// Whether this is the asset that it waits for. If not, the log gets an error.
    bool IsAwaited(const std::string& name) const;
    /// Keeps the asset that has just arrived and gives the earlier one back.
    void KeepArrivedAsset() { mAsset = std::move(mRequest); }
    void ReleaseHeldAsset() { mAsset.Release(); }
    const std::string& HeldPath() const { return mAsset.Path(); }
    void Fail(ZoMODEL_TYPE notified = ZoMODEL_TYPE::NONE);

    engine::Ref<ZoModelCompData> mData;
    engine::Ref<engine::Node> mCompObj;

private:
    /// Whether the part is complete without an asset of its own.
    virtual bool IsAssetOptional() const { return false; }

    ZoMODEL_TYPE mType;
    AssetHold mRequest, mAsset;
};
