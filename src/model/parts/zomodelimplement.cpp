/*
 * Carries the life cycle that the kinds of model part share, from the pool through loading to the
 * reset. LoadModelPart drops an earlier wait and calls Load, whose request is answered through
 * OnLoaded and OnLoadModelAsset; there the node is instantiated and the hold on the asset passes
 * from mRequest to mAsset. State ties the steps together, since an answer counts only during
 * LOADING_COMPONENT. The base loading code does not report its outcome; that takes a call of
 * NotifyTypeLoaded or Fail.
 */
#include "model/parts/zomodelimplement.h"

#include "diagnostics/zologman.h"
#include "engine/core/enumname.h"
#include "engine/services/text.h"
#include "entity/zoactorentity.h"
#include "entity/zodraxhelperutil.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "model/parts/zomodelanimationimplement.h"
#include "model/parts/zomodelattachimplement.h"
#include "model/parts/zomodeldyncovimplement.h"
#include "model/parts/zomodelnodeimplement.h"
#include "model/parts/zomodelskeleimplement.h"
#include "model/parts/zomodelskinimplement.h"
#include "model/zoentitymodel.h"

namespace
{

// Names and numbers repeat the enum of the header, so a new state has to be entered in both
// places.
const bool partStatesEntered =
    engine::Enumeration::Enter<MODEL_PART_LOAD_STATE>({{"INIT", 0},
                                                       {"LOADING_DATA", 1},
                                                       {"LOADING_COMPONENT", 2},
                                                       {"LOADING_DATA_FAILED", 3},
                                                       {"LOADING_FAILED", 4},
                                                       {"BEFORE_LOADING_ATTACH_FOR_ELEMENT", 5},
                                                       {"LOADING_SKIN_SUCCEED", 6},
                                                       {"LOADING_SUCCEED", 7}});

} // namespace

engine::Ref<ZoModelImplement> ZoModelImplement::CreateModelImplement(ZoMODEL_TYPE type)
{
    HOOK(type);
    switch (type)
    {
    case ZoMODEL_TYPE::SKELETON:
        return engine::Make<ZoModelSkeleImplement>();
    case ZoMODEL_TYPE::SKIN:
        return engine::Make<ZoModelSkinImplement>();
    case ZoMODEL_TYPE::ATTACH:
        return engine::Make<ZoModelAttachImplement>();
    case ZoMODEL_TYPE::ANIMATION:
        return engine::Make<ZoModelAnimationImplement>();
    case ZoMODEL_TYPE::NODE:
        return engine::Make<ZoModelNodeImplement>();
    case ZoMODEL_TYPE::DYNCOV:
        return engine::Make<ZoModelDynCovImplement>();
    default:
        return nullptr;
    }
}

engine::Ref<ZoModelImplement> ZoModelImplement::TakeFromPool(ZoMODEL_TYPE type, ZoEntityModel* model)
{
    engine::Ref<ZoModelImplement> part = ZoDraxHelperUtil::GetModelImplementClass(type);
    // Sets only the model and State. That a used part has no old record, path or object left is
    // the work of OnResetClass.
    if (part)
        part->InitClass(model);
    return part;
}

void ZoModelImplement::ReturnToPool()
{
    if (ZoEngineRoot::IsEditor())
        OnResetClass();
    else
        ZoDraxHelperUtil::ReleaseModelImplementClass(this);
}

engine::Transform* ZoModelImplement::GetTransform() const
{
    HOOK(this);
    return mCompObj ? &mCompObj->GetTransform() : nullptr;
}

bool ZoModelImplement::IsRemovable() const
{
    HOOK(this);
    return mData && mData->IsRemovable;
}

void ZoModelImplement::InitClass(ZoEntityModel* model)
{
    HOOK_VOID(this, model);
    ZoModel = model;
    State = MODEL_PART_LOAD_STATE::INIT;
}

void ZoModelImplement::SetData(ZoModelCompData* record)
{
    HOOK_VOID(this, record);
    // A null record clears mData but leaves the earlier PathName standing.
    mData = record;
    if (record)
        PathName = record->Name();
}

void ZoModelImplement::OnResetClass()
{
    HOOK_VOID(this);
    // Goes first, so that no answer arrives for a part being emptied, and because it still needs
    // State, PathName and the model for its log text. ZoModel is cleared last for the overrides of
    // DestoryObject.
    ClearCallBack();
    DestoryObject();
    mData = nullptr;
    PathName.clear();
    State = MODEL_PART_LOAD_STATE::INIT;
    ZoModel = nullptr;
}

void ZoModelImplement::DestoryObject()
{
    HOOK_VOID(this);
    // mCompObj is already null while Destroy runs, and the asset is let go only after the instance
    // made from it.
    ZoStelletUtil::Destroy(std::exchange(mCompObj, nullptr));
    ReleaseHeldAsset();
}

bool ZoModelImplement::LoadModelPart()
{
    HOOK(this);
    if (IsAssetOptional() && PathName.empty())
        return true;
    // Load may end in a report after which the model lets this part go; the reference keeps the
    // object alive until the return.
    const engine::Ref<ZoModelImplement> held = this;
    // Must run before State changes, since it logs a dropped load only while State is
    // LOADING_COMPONENT.
    ClearCallBack();
    State = MODEL_PART_LOAD_STATE::INIT;
    return Load();
}

bool ZoModelImplement::Load()
{
    HOOK(this);
    if (PathName.empty() || !ZoEngineRoot::ResMgr())
    {
        State = MODEL_PART_LOAD_STATE::LOADING_FAILED;
        return false;
    }
    // Set before the request: OnLoaded ignores an answer in any other state, so one given within
    // Request itself would be lost.
    State = MODEL_PART_LOAD_STATE::LOADING_COMPONENT;
    const AssetCallback arrived(this, &ZoModelImplement::OnLoaded);
    if (const ZoActorEntity* actor = Actor())
        return mRequest.Request(PathName, arrived, actor->Priority, actor->StayType, actor->AsyncType);

    // A missing actor is logged but does not stop the load; the request then goes out without the
    // actor's priority, stay type and async type.
    if (ZoModel)
        ZoLogMan::LogError(
            {"ZoModel.Entity == null ", ModelPath(), " type: ", engine::EnumName(mType), " pathname: ", PathName});
    else
        ZoLogMan::LogError({"zomodel == null ", PathName});
    return mRequest.Request(PathName, arrived);
}

std::string ZoModelImplement::GetLoadPathName() const
{
    HOOK(this);
    return PathName;
}

void ZoModelImplement::ClearCallBack()
{
    HOOK_VOID(this);
    // Both values are taken before Release ends the wait. A request still waiting gives its own
    // path, which may differ from a PathName changed since.
    const bool wasWaiting = mRequest.IsWaiting();
    const std::string path = wasWaiting ? mRequest.Path() : PathName;
    mRequest.Release();
    if (path.empty() || State != MODEL_PART_LOAD_STATE::LOADING_COMPONENT)
        return;
    const std::string what = "pathname: " + path + " model: " + ModelPath() + " type: " + engine::EnumName(mType) +
                             " entity: " + engine::Text(Actor() ? Actor()->GUID() : 0);
    if (wasWaiting)
        ZoLogMan::LogError({"ClearCallBack succed ", what});
    else
        ZoLogMan::LogMsg({"ClearCallBack not succed ", what});
}

void ZoModelImplement::OnLoaded(const std::string& name, engine::Object* asset)
{
    HOOK_VOID(this, name, asset);
    // A late answer, after State has moved on, is not used. OnLoadModelAsset empties mRequest when
    // it accepts the asset, so a hold that remains below means a refusal.
    if (State == MODEL_PART_LOAD_STATE::LOADING_COMPONENT)
        OnLoadModelAsset(name, asset);
    if (mRequest.IsHeld()) // nobody took it
        mRequest.Release();
}

bool ZoModelImplement::OnLoadModelAsset(const std::string& name, engine::Object* asset)
{
    HOOK(this, name, asset);
    // An answer under another name leaves State alone, so the part goes on waiting. A null asset
    // or one that is not a node sets LOADING_FAILED; in each of these cases the object shown so
    // far stays.
    if (!IsAwaited(name))
        return false;
    if (!asset)
    {
        State = MODEL_PART_LOAD_STATE::LOADING_FAILED;
        ZoLogMan::LogError({"OnLoadModelAsset Error, ", name, " is not exist "});
        return false;
    }
    auto* const original = dynamic_cast<engine::Node*>(asset);
    State = original ? MODEL_PART_LOAD_STATE::LOADING_SUCCEED : MODEL_PART_LOAD_STATE::LOADING_FAILED;
    if (!original)
        return false;
    // A part with an optional asset loses only the node and its asset here. The virtual call would
    // make ZoModelDynCovImplement drop its collision shape too, which comes from another file.
    if (IsAssetOptional())
        ZoModelImplement::DestoryObject();
    else
        DestoryObject();

    mCompObj = ZoStelletUtil::Instantiate(engine::Ref(original));
    // Has to follow DestoryObject, which releases mAsset: kept earlier, the new asset would be
    // given back at once. Until here mRequest holds it.
    KeepArrivedAsset();
    mCompObj->Name(engine::Replace(mCompObj->Name(), "(Clone)", ""));
    return true;
}

bool ZoModelImplement::IsLoaded() const
{
    HOOK(this);
    return State == MODEL_PART_LOAD_STATE::LOADING_SUCCEED;
}

void ZoModelImplement::NotifyTypeLoaded(ZoMODEL_TYPE type)
{
    HOOK_VOID(this, type);
    if (type == ZoMODEL_TYPE::NONE)
        type = mType;
    // The report can send this part back to its pool, where ZoModel becomes null; the local
    // references keep model and actor alive until the end.
    const engine::Ref<ZoEntityModel> model = ZoModel;
    const engine::Ref<ZoActorEntity> actor = Actor();
    if (actor && IsLoaded())
        return actor->NotifyModelLoaded(CreateMessageParam(type), {model, &ZoEntityModel::OnModelComponentLoaded});

    // Without an actor even a loaded part falls back to INIT, and the log below shows that state.
    if (!actor)
        State = MODEL_PART_LOAD_STATE::INIT;
    const char* const start = !model   ? "NotifyTypeLoaded----------- error: "
                              : !actor ? "NotifyTypeLoaded error: "
                                       : "NotifyTypeLoaded error: IsLoaded() == false, ";
    ZoLogMan::LogError({start, engine::EnumName(type), " name: ", model ? ModelPath() : PathName,
                        " state: ", engine::EnumName(State), " hashcode; ",
                        static_cast<std::int32_t>(std::hash<const void*>()(this))});
    // An actor is found only through ZoModel, so model is not null here. Nothing of the part is
    // touched afterwards.
    if (actor)
        model->OnModelComponentFailed(*this);
}

bool ZoModelImplement::KeepWhatItHas()
{
    HOOK(this);
    return false;
}

ZoEntityMessageParam ZoModelImplement::CreateMessageParam(ZoMODEL_TYPE type) const
{
    HOOK(this, type);
    ZoEntityMessageParam message(type);
    message.Path = PathName;
    message.LoadSuccess = IsLoaded();
    message.SkinType = SkinModelType::Body;
    return message;
}

bool ZoModelImplement::IsCompMatchSkeleton() const
{
    HOOK(this);
    // The base asks only whether there is an object; it compares no bones.
    return mCompObj != nullptr;
}

bool ZoModelImplement::BindToSkeleton()
{
    HOOK(this);
    return true;
}

void ZoModelImplement::RemoveFromSkeleton()
{
    HOOK_VOID(this);
    // The object leaves the skeleton but stays owned by mCompObj, so it can be bound again.
    if (mCompObj)
        mCompObj->Parent(nullptr);
}

void ZoModelImplement::Update()
{
    HOOK_VOID(this);
}

void ZoModelImplement::LateUpdate()
{
    HOOK_VOID(this);
}

void ZoModelImplement::OnBegin()
{
    HOOK_VOID(this);
}

void ZoModelImplement::OnReset()
{
    HOOK_VOID(this);
}

void ZoModelImplement::OnEntityLoaded()
{
    HOOK_VOID(this);
}

void ZoModelImplement::ResetInfo()
{
    HOOK_VOID(this);
}

void ZoModelImplement::SetName()
{
    HOOK_VOID(this);
}

void ZoModelImplement::SetVisible(bool visible)
{
    HOOK_VOID(this, visible);
}

void ZoModelImplement::SetRenderLayer(int layer, const std::string& exceptHanger)
{
    HOOK_VOID(this, layer, exceptHanger);
}

void ZoModelImplement::GetActiveRenderer(std::vector<engine::Renderer*>& renderers, bool inAttach, bool inCombine) const
{
    HOOK_VOID(this, renderers, inAttach, inCombine);
}

bool ZoModelImplement::Dyeing(FashionDyeingInfo* info)
{
    HOOK(this, info);
    return true;
}

ZoActorEntity* ZoModelImplement::Actor() const
{
    // Also null for a model that has no actor yet, which is why Load and NotifyTypeLoaded check
    // both.
    return ZoModel ? ZoModel->ActorEntity() : nullptr;
}

std::string ZoModelImplement::ModelPath() const
{
    return ZoModel ? ZoModel->GetModelPath() : "";
}

std::string ZoModelImplement::ActorText() const
{
    const ZoActorEntity* actor = Actor();
    // The labels stay when a value is lacking: without an actor the text is " entity:
    // gameobjname: ".
    return " entity: " + (actor ? actor->PathName() : "") +
           " gameobjname: " + (actor && actor->Stellet() ? actor->Stellet()->Name() : "");
}

bool ZoModelImplement::IsAwaited(const std::string& name) const
{
    // An empty name is refused even when PathName is empty too, so a part without a path accepts
    // no asset.
    if (!name.empty() && name == PathName)
        return true;
    ZoLogMan::LogError({"OnLoaded name : ", name, " is not equal pathname: ", PathName});
    return false;
}

void ZoModelImplement::Fail(ZoMODEL_TYPE notified)
{
    // Set first, because NotifyTypeLoaded chooses between success and failure by IsLoaded. Callers
    // should return right after Fail, as the part may already be in its pool.
    State = MODEL_PART_LOAD_STATE::LOADING_FAILED;
    NotifyTypeLoaded(notified);
}
