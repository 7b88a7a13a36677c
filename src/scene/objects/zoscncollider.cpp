/*
 * Loads a dynamic object in two steps: first the node that shows it, then its collision shape.
 * LoadDynObj requests the node's asset, and the answer makes the instance, places it and goes on
 * to ActiveConvex. That takes the shape from the scene by key, or requests it by path and finishes
 * in OnLoadConvex. A shape loaded by path is transformed with the node's matrix, so the node has
 * to be placed first.
 */
#include "scene/objects/zoscncollider.h"

#include "engine/assets/textasset.h"
#include "engine/services/encoding.h"
#include "foundation/contentlayout.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "scene/zoscene.h"
#include "script/hook.h"
#include "world/collision/zoconvexsavetool.h"

void ZoScnCollider::LoadDynObj()
{
    HOOK_VOID(this);
    if (!ObjPathName.empty())
        mObject.Request(ObjPathName, {this, &ZoScnCollider::OnLoadDynObj});
}

void ZoScnCollider::OnLoadDynObj(const std::string& name, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, name, asset);
    if (!asset)
        return;
    // The instance of an earlier answer goes first, so that loading again does not leave two
    // nodes.
    ZoStelletUtil::Destroy(_ScnObj);
    _ScnObj = ZoStelletUtil::Instantiate(engine::Cast<engine::Node>(asset));
    if (!ZoEngineRoot::IsEditor())
        ZoStelletUtil::DontDestroyOnLoad(_ScnObj);
    SetPositionInfo();
    ActiveConvex();
}

void ZoScnCollider::SetPositionInfo()
{
    HOOK_VOID(this);
    if (!_ScnObj)
        return;
    engine::Node* const group = engine::Node::FindInWorld(ContentLayout::msCollider);
    // A group that lies below this node cannot become its parent, as that would close a loop.
    if (group && !group->IsBelow(_ScnObj))
        _ScnObj->Parent(group);
    if (!DynData)
        return;
    SetPosition(DynData->Position);
    _ScnObj->GetTransform().Forward(DynData->Dir);
}

bool ZoScnCollider::ActiveConvex()
{
    HOOK(this);
    // Without a path the shape is looked up by key on each call. With a path, a shape that is
    // there already is kept and only the collision map is reset.
    if (ConvexPathName.empty())
    {
        const ZoScene* const scene = ZoEngineRoot::Scene();
        if (ConvexKey == 0 || !scene)
            return false;
        _Collide = engine::Cast<ZoCollide>(scene->GetTerrData(ConvexKey, TERRAINDATA_TYPE::CONVEX_HULL));
        if (!_Collide)
            return false;
    }
    else if (!_Collide)
        return mConvex.Request(ConvexPathName, {this, &ZoScnCollider::OnLoadConvex});
    ResetCollisionMan();
    return true;
}

void ZoScnCollider::OnLoadConvex(const std::string& name, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, name, asset);
    const auto text = engine::Cast<engine::TextAsset>(asset);
    const auto shape = engine::Make<ZoCollide>();
    const bool isRead = text && ZoConvexSaveTool::LoadCollide(engine::AsBytes(text->Content()->Text()), shape);
    // The text has been read by now, so the asset is given back whether or not reading worked.
    mConvex.Release();
    ZoScene* const scene = ZoEngineRoot::Scene();
    if (!isRead || !scene)
        return;
    _Collide = shape;
    if (_ScnObj)
        shape->Transform(_ScnObj->GetTransform().LocalToWorld());
    scene->AddOwnedTerrData(shape);
    ResetCollisionMan();
}

void ZoScnCollider::DeActiveConvex()
{
    HOOK_VOID(this);
    mConvex.Release();
    // The member is emptied first, so ResetCollisionMan below finds no shape to draw.
    const engine::Ref<ZoCollide> shape = std::exchange(_Collide, nullptr);
    ZoScene* const scene = ZoEngineRoot::Scene();
    if (!shape || shape->Info->IsDynamic || !scene)
        return;
    scene->RemoveOwnedTerrData(shape);
    ResetCollisionMan();
}

void ZoScnCollider::ResetCollisionMan()
{
    HOOK_VOID(this);
    ZoScene* const scene = ZoEngineRoot::Scene();
    if (!scene)
        return;
    scene->CollisioinMan().ResetCollisionMap();
    if (_Collide && scene->CollisioinMan().DebugRender)
        _Collide->DebugRender(true);
}

void ZoScnCollider::UnLoad()
{
    HOOK_OVER_VOID(ZoScnObject::UnLoad(), this);
    mObject.Release();
    // The base class would only forget the node; this object made its own instance and has to
    // destroy it too.
    ZoStelletUtil::Destroy(std::exchange(_ScnObj, nullptr));
    DeActiveConvex();
    DynData = nullptr;
}
