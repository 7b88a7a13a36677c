/*
 * Sorts the nodes of a loaded scene into the members that the rest of the class uses, and lets
 * callers change how they look. InitScnObject has to come first: it finds the root and stores its
 * known children, which ProcessScnObject then thins out and InitDynamicBuilding and InitGrass turn
 * into scene objects. Later calls find buildings by name in the object table and pass them a
 * MaterialParam or a simple command. The debug switches at the end share the bits of mIsDebug.
 */
#include "scene/zoscene.h"

#include "diagnostics/zologman.h"
#include "effects/art/removenormalmap.h"
#include "effects/material/materialparam.h"
#include "engine/rendering/pipeline.h"
#include "engine/services/text.h"
#include "foundation/contentlayout.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "scene/data/zoscndataarea.h"
#include "scene/environment/zosky.h"
#include "scene/objects/zoscndynbuilding.h"
#include "scene/objects/zoscngrassman.h"
#include "script/hook.h"
#include "world/collision/zocollide.h"

using engine::Node;
using engine::Ref;

namespace
{

MaterialParam BuildingEffect(float seconds)
{
    MaterialParam param;
    param.TotalTime = seconds;
    return param;
}

} // namespace

// What the scene's nodes become

Ref<Node> ZoScene::FindSceneObjRoot() const
{
    HOOK(this);
    if (mSceneName.empty())
        return nullptr;
    Node* const root = Node::FindInWorld(mSceneName);
    // The full name is tried first, then the part before the first underscore, so city_night falls
    // back to city. Without an underscore, find gives npos and the second search repeats the full
    // name.
    return root ? root : Node::FindInWorld(mSceneName.substr(0, mSceneName.find('_')));
}

bool ZoScene::EqualsObjectName(const Node* node, const std::string& name)
{
    HOOK(node, name);
    return node && engine::EqualsIgnoringCase(node->Name(), name);
}

bool ZoScene::IsSceneNode(const Node* node) const
{
    HOOK(this, node);
    // These children are kept although no member holds them; InitScnObject destroys those that are
    // neither listed in its places nor named here.
    return EqualsObjectName(node, ContentLayout::msRigidbodyCollider) ||
           EqualsObjectName(node, ContentLayout::msCollider) || EqualsObjectName(node, "SceneObj");
}

void ZoScene::InitSky()
{
    HOOK_VOID(this);
    if (mSky)
        return;
    // mSky is set before Init, so a nested InitSky returns at once and code called from Init can
    // find the sky. The temporary Ref keeps the object alive should mSky be replaced in the
    // meantime.
    mSky = engine::Make<ZoSky>();
    Ref(mSky)->Init();
}

void ZoScene::InitScnObject()
{
    HOOK_VOID(this);
    // Pairs each expected child name with the member that will hold it. To support another group,
    // add a line here; otherwise its node is destroyed as unknown.
    const std::pair<const char*, Ref<Node>*> places[] = {
        {ContentLayout::msStaticBuilding, &mStaticBuilding},
        {ContentLayout::msEffect, &mEffect},
        {ContentLayout::msLight, &mLight},
        {ContentLayout::msDynamicBuilding, &mDynamicBuilding},
        {ContentLayout::msRainSplash, &mRainSplash},
        {ContentLayout::msWater, &mWater},
        {ContentLayout::msGrass, &mGrass},
        {ContentLayout::msTree, &mTree},
    };
    const Ref<Node> root = FindSceneObjRoot();
    // A named scene without a root is reported, while an empty scene name just means there is
    // nothing to sort.
    if (!root && !mSceneName.empty())
        return ZoLogMan::LogException(
            {"找不到场景的根结点, 请检查场景根结点命名和场景名是否匹配！sceneName : ", mSceneName});
    if (!root)
        return;
    // Works on a copy of the child list, because destroying a child can change the original. If
    // two children match the same name, the later one is held.
    for (const Ref<Node>& child : std::vector(root->Children()))
    {
        const auto place = std::find_if(std::begin(places), std::end(places),
                                        [&](const auto& one) { return EqualsObjectName(child, one.first); });
        if (place != std::end(places))
            *place->second = child;
        else if (!IsSceneNode(child))
            ZoStelletUtil::Destroy(child.Get());
    }
    const auto lowQuality = [](const Ref<Node>& parent)
    { return parent ? parent->Find(ContentLayout::msLowQuality) : nullptr; };
    // Looked up after the loop, since both groups lie below members that the loop fills.
    mLowQuality = lowQuality(mStaticBuilding);
    mLowQualityDynamic = lowQuality(mDynamicBuilding);
    // Written in both cases, so a scene without water, or with an empty water node, switches the
    // depth texture off again.
    if (engine::Pipeline* const pipeline = engine::Pipeline::Current())
        pipeline->hasDepthTexture = mWater && mWater->ChildCount() > 0;
}

void ZoScene::ProcessScnObject()
{
    HOOK_VOID(this);
    if (mRainSplash)
        mRainSplash->Activate(false); // until scripts show it
    ZoStelletUtil::Destroy(mLight.Get());
    // Cleared along with the node, so later code sees no light group and not a destroyed one.
    mLight = nullptr;
    // Everything below is for devices short of memory, which give up the effects, the static
    // ornaments and, when loading from bundles, the normal maps.
    if (!ZoEngineRoot::IsLowMemoryIphone())
        return;
    ZoStelletUtil::Destroy(mEffect.Get());
    mEffect = nullptr;
    if (!mStaticBuilding)
        return;
    if (auto* const normalMaps = mStaticBuilding->Get<RemoveNormalMap>(); normalMaps && ZoEngineRoot::LoadFromBundle())
        normalMaps->RemoveNormalMapFromMat();
    ZoStelletUtil::Destroy(mStaticBuilding->Find(ContentLayout::msStaticOrnament));
}

void ZoScene::InitDynamicBuilding()
{
    HOOK_VOID(this);
    // Load runs before AddScnObject, so the building has been set up from its node by the time
    // others can find it.
    const auto add = [this](Node* node)
    {
        const Ref<ZoScnObject> building = ZoScnObject::CreateScnObject(ScnObjType::SOT_DYNBUILDING);
        building->Load(node);
        AddScnObject(building);
    };
    if (!mDynamicBuilding)
        return;
    // Again a copy of the children, since some are destroyed on the way. The msLowIphoneBuilding
    // child is a group and not a building: devices short of memory drop it whole, others add each
    // of its children as a building of its own.
    for (const Ref<Node>& child : std::vector(mDynamicBuilding->Children()))
        if (child->Name() != ContentLayout::msLowIphoneBuilding)
            add(child);
        else if (ZoEngineRoot::IsLowMemoryIphone())
            ZoStelletUtil::Destroy(child);
        else
            std::ranges::for_each(std::vector(child->Children()), add);
}

void ZoScene::InitGrass()
{
    const ScnObjDict& patches = mLstObjMap[static_cast<std::size_t>(ScnObjType::SOT_GRASS)];
    // A filled table means the grass is already set up, so calling this again does nothing until
    // the objects have been unloaded.
    if (!mGrass || !patches.empty())
        return;
    for (const auto* const component : mGrass->GetAllBelow<ZoScnSkillAffectedObjBase>(true))
    {
        const auto patch = engine::Make<ZoScnGrass>();
        // The node's instance id serves as key. A negative one wraps round, so -2 becomes
        // 4294967294 and still differs from the others.
        patch->ID = static_cast<std::uint32_t>(component->GetNode()->InstanceId());
        patch->Load(component->GetNode());
        AddScnObject(patch);
    }
    // Passes the scene's own table and not a copy, and does so after all patches have been added.
    mGrassMan->Load(&patches);
}

// Buildings by their names

Ref<ZoScnDynBuilding> ZoScene::GetDynamicBuildingByName(const std::string& name) const
{
    HOOK(this, name);
    // Objects are keyed by id, so a name means going through them all. The first match wins if two
    // names differ just in case.
    for (const auto& [id, object] : mLstObjMap[static_cast<std::size_t>(ScnObjType::SOT_DYNBUILDING)])
        if (engine::EqualsIgnoringCase(object->Name, name))
            return engine::Cast<ZoScnDynBuilding>(object);
    return nullptr;
}

Ref<ZoScnDynBuilding> ZoScene::NeededBuilding(const std::string& name) const
{
    const Ref<ZoScnDynBuilding> building = GetDynamicBuildingByName(name);
    // Logs here so that callers need no message of their own, but they still have to test for
    // null.
    if (!building)
        ZoLogMan::LogError({"Get Dynamic building error: ", name});
    return building;
}

bool ZoScene::DissolveDynamicBuilding(const std::string& name, const std::string& materialPath,
                                      const std::string& endTexturePath, float time)
{
    HOOK(this, name, materialPath, endTexturePath, time);
    MaterialParam param = BuildingEffect(time);
    param.SceneDissParam = {materialPath, endTexturePath};
    const auto building = NeededBuilding(name);
    return building && building->DissolveDynBuild(param);
}

bool ZoScene::FadeDynamicBuilding(const std::string& name, bool fadeIn, float time)
{
    HOOK(this, name, fadeIn, time);
    MaterialParam param = BuildingEffect(time);
    param.FadeParam = FadeParam(fadeIn);
    const auto building = NeededBuilding(name);
    return building && building->FadeDynBuild(param);
}

bool ZoScene::ChangeDynamicBuildingMatProp(const std::string& name,
                                           const std::vector<Ref<ZoMaterialProperty>>& properties, float time)
{
    HOOK(this, name, properties, time);
    MaterialParam param = BuildingEffect(time);
    param.ChangePropParam.propertys = properties;
    // Null entries are removed from the copy in param; the caller's list stays as it was.
    std::erase_if(param.ChangePropParam.propertys, [](const auto& property) { return !property; });
    const auto building = NeededBuilding(name);
    return building && building->ChangeMatPropDynBuild(param);
}

bool ZoScene::PlayDynamicBuildingAnim(const std::string& name, const std::string& state)
{
    HOOK(this, name, state);
    const auto building = NeededBuilding(name);
    return building && building->PlayAnimation(state);
}

bool ZoScene::StopDynamicBuildingAnim(const std::string& name)
{
    HOOK(this, name);
    const auto building = NeededBuilding(name);
    return building && building->StopAnimation();
}

void ZoScene::SetDynamicBuildingVisible(const std::string& name, bool visible)
{
    HOOK_VOID(this, name, visible);
    if (const auto building = NeededBuilding(name))
        building->SetActive(visible);
}

void ZoScene::SetDynamicBuildingPosition(const std::string& name, const engine::vec3& position)
{
    HOOK_VOID(this, name, position);
    if (const auto building = NeededBuilding(name))
        building->SetPosition(position);
}

engine::vec3 ZoScene::GetDynamicBuildingPosition(const std::string& name) const
{
    HOOK(this, name);
    const auto building = NeededBuilding(name);
    // A missing building gives the zero position, which looks the same as a building at the
    // origin; the logged error is the difference.
    return building ? building->GetPosition() : engine::vec3(0);
}

// All of the scenery

void ZoScene::OnSkillAffectedEvent(ZoScnSkillAffectedObjParam* param)
{
    HOOK_VOID(this, param);
    // Grass hidden by SetLowQualityScene is left out, while a scene without a grass node still
    // passes the event on. Buildings receive it either way.
    if (!mGrass || mGrass->IsActive()) // bent grass stands apart, and would be seen
        mGrassMan->OnEvent(param);
    EachOf(mLstObjMap[static_cast<std::size_t>(ScnObjType::SOT_DYNBUILDING)],
           [param](const Ref<ZoScnObject>& object)
           {
               if (const auto building = engine::Cast<ZoScnDynBuilding>(object))
                   building->OnEvent(param);
           });
}

void ZoScene::SetLowQualityScene(bool isLow)
{
    HOOK_VOID(this, isLow);
    // Low quality hides these groups and normal quality shows them again. Groups that the scene
    // lacks, or that ProcessScnObject removed, are null and skipped.
    for (const Ref<Node>& group : {mTree, mGrass, mEffect, mLowQuality, mLowQualityDynamic})
        if (group)
            group->Activate(!isLow);
}

void ZoScene::SetRainSplashVisible(bool visible)
{
    HOOK_VOID(this, visible);
    if (mRainSplash)
        mRainSplash->Activate(visible);
}

void ZoScene::ChangeSceneColorFadeInOut(bool isUseSceneColor, float time, float timeScale)
{
    HOOK_VOID(this, isUseSceneColor, time, timeScale);
    // Does nothing until InitSky has made a sky.
    if (mSky)
        mSky->ChangeSceneColorFadeInOut(isUseSceneColor, time, timeScale);
}

// Drawings for developers

bool ZoScene::FlipDebug(DEBUG_FLAG flag)
{
    // The exclusive or turns over this flag's bit and leaves the others: with mIsDebug at 1, a
    // flag of 4 gives 5, and a second call gives 1 again. The result is the new state.
    mIsDebug ^= static_cast<std::int32_t>(flag);
    return ZoDebugRender::IsDebug(mIsDebug, flag);
}

bool ZoScene::DebugTerrainColliderLine(float size)
{
    HOOK(this, size);
    // Each call switches the drawing over, so calling twice restores the state. The size is stored
    // before drawing, so the lines drawn by this call can use it.
    IsDebug = FlipDebug(DEBUG_FLAG::HEIGHT_MAP);
    if (const auto& look = mTerrain.DebugParam())
        look->Size = size;
    mTerrain.DebugColliderLine(IsDebug, engine::vec3(0));
    return IsDebug;
}

void ZoScene::UpdateDebugColliderLine(const engine::vec3& position)
{
    HOOK_VOID(this, position);
    // IsDebug is also a field that scripts can reach, so the flag itself is tested too; both must
    // be on before anything is drawn.
    if (IsDebug && ZoDebugRender::IsDebug(mIsDebug, DEBUG_FLAG::HEIGHT_MAP))
        mTerrain.DebugColliderLine(true, position);
}

void ZoScene::DebugConvexCollision()
{
    HOOK_VOID(this);
    // Flipped once ahead of the loop, so that both kinds of shape and the collision manager get
    // the same state.
    const bool on = FlipDebug(DEBUG_FLAG::CONVEX_DATA);
    for (const TERRAINDATA_TYPE type : {TERRAINDATA_TYPE::CONVEX_HULL, TERRAINDATA_TYPE::DYN_CONVEX_DATA})
        EachOf(mLstTerrData[static_cast<std::size_t>(type)],
               [on](const Ref<ZoTerrData>& data)
               {
                   if (const auto shape = engine::Cast<ZoCollide>(data))
                       shape->DebugRender(on);
               });
    mCollisioinMan.DebugRender = on;
}

void ZoScene::DebugAreasCollision()
{
    HOOK_VOID(this);
    const bool on = FlipDebug(DEBUG_FLAG::AREA_DATA);
    // Reaches the areas that are active now; records that become active later are not told by this
    // call.
    EachOf(mLstDataMap[static_cast<std::size_t>(ScnDataType::SDT_AREA)],
           [on](const Ref<ZoScnData>& data)
           {
               if (const auto area = engine::Cast<ZoScnDataArea>(data))
                   area->DebugRender(on);
           });
}
