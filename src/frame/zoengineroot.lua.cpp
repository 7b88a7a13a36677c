/*
 * Offers ZoEngineRoot and its two enumerations to Lua scripts. Objects at namespace scope do this
 * as the program starts, and Describe gives the class its script names: operations are called,
 * properties go through a getter and perhaps a setter, and fields reach a static variable
 * directly. Managers come back as Checked wrappers, which the Stack specialisation turns into
 * plain objects for Lua.
 */
#include "frame/zoengineroot.h"
#include "attack/aim/zoaimman.h"
#include "attack/zoattackactionman.h"
#include "audio/zoaudioman.h"
#include "camera/zocamera.h"
#include "effects/zoeffectpool.h"
#include "entity/pool/zoactorentitypool.h"
#include "resources/zoresourceman.h"
#include "scene/zoscene.h"
#include "script/class.h"
#include "update/downloads/zohttpasyncdownloadman.h"
#include "update/versions/zopackageman.h"
#include "update/zoruntimecheckupdateman.h"

/// Scripts get the object, or nil.
template <class T>
struct script::Stack<engine::Checked<T>>
{
    // The wrapper is handed on as a plain pointer, so a script that asks for a manager while no
    // root runs gets nil and can test for it. Only Push is defined here: a Checked value can go to
    // a script, but not come back as an argument.
    static void Push(lua_State* L, engine::Checked<T> object) { Stack<T*>::Push(L, object); }
};

namespace
{

void Describe(script::Members<ZoEngineRoot>& c)
{
    using Root = ZoEngineRoot;
    c.Operation("InitRoot", &Root::InitRoot);
    c.Operation("Reset", &Root::Reset);
    c.Operation("DestroyRoot", &Root::DestroyRoot);
    c.Operation("SetPlatformInfo", &Root::SetPlatformInfo);
    c.Operation("SetEditor", &Root::SetEditor);
    c.Operation("IsLowMemoryIphone", &Root::IsLowMemoryIphone);
    c.Operation("IsIosLowMemoryIphone", &Root::IsIosLowMemoryIphone);

    // From here on the operations are member functions and need an instance, which a script gets
    // from the Root property. Those above are static.
    c.Operation("OnDestory", &Root::OnDestory);
    c.Operation("Update", &Root::Update);
    c.Operation("LateUpdate", &Root::LateUpdate);
    c.Operation("OnLevelWasLoaded", &Root::OnLevelWasLoaded);
    c.Operation("BuildCameraStack", &Root::BuildCameraStack);
    c.Operation("OnDrawGizmos", &Root::OnDrawGizmos);
    c.Operation("CleaningUpMemory", &Root::CleaningUpMemory);

    c.Property("Root", &Root::Root);
    c.Property("IsRunning", &Root::IsRunning);
    c.Property("ResMgr", &Root::ResMgr);
    c.Property("Scene", &Root::Scene);
    c.Property("SoundMan", &Root::SoundMan);
    c.Property("ZoAttackActionMan", &Root::ZoAttackActionMan);
    c.Property("ZoAimMan", &Root::ZoAimMan);
    c.Property("ZoCamera", &Root::ZoCamera);
    c.Property("EffectPool", &Root::EffectPool);
    c.Property("ActorEntityPool", &Root::ActorEntityPool);
    c.Property("PackageMan", &Root::PackageMan);
    c.Property("RuntimeCheckUpdateMan", &Root::RuntimeCheckUpdateMan);
    // Getter and setter share one name, so pick chooses the overload by its parameter types: an
    // empty list for the getter, the pointer for the setter.
    c.Property("AysnDownLoadMan", script::pick<>(&Root::AysnDownLoadMan),
               script::pick<ZoHttpAsyncDownLoadMan*>(&Root::AysnDownLoadMan));
    c.Property("IsEditor", &Root::IsEditor);
    c.Property("LoadFromBundle", &Root::LoadFromBundle);
    // The getters of this property and the next three go through Root(), so a script that may run
    // without a root asks IsRunning first.
    c.Property("LoadFromResource", &Root::LoadFromResource);
    c.Property("LoadFromBundleAndRes", &Root::LoadFromBundleAndRes);
    c.Property("ResLoadType", script::pick<>(&Root::ResLoadType), script::pick<RES_LOAD_TYPE>(&Root::ResLoadType));
    c.Property("PauseUpdate", script::pick<>(&Root::PauseUpdate), script::pick<bool>(&Root::PauseUpdate));
    c.Property("PersistentDataPath", script::pick<>(&Root::PersistentDataPath),
               script::pick<std::string>(&Root::PersistentDataPath));
    c.Property("MemoryLevel", script::pick<>(&Root::MemoryLevel), script::pick<int>(&Root::MemoryLevel));
    c.Property("HasBase64Coder", script::pick<>(&Root::HasBase64Coder), script::pick<bool>(&Root::HasBase64Coder));
    // Scripts write these variables directly, so no code of the root runs when one changes.
    c.Field("DebugAABBBox", &Root::DebugAABBBox);
    c.Field("AllShadersHaveWarmup", &Root::AllShadersHaveWarmup);
    c.Field("IsEnableGarCode", &Root::IsEnableGarCode);
    c.Field("InPack", &Root::InPack);
}
const script::Class<ZoEngineRoot> offeredEngineRoot("ZoEngine.ZoEngineRoot", Describe);

// The constant exists so that Enter runs during start-up. Objects in one source file are
// initialised from top to bottom, so the names are entered before the two script enumerations
// below are made. The numbers repeat those of the header, such as 3 for MEMORY_HIGH, and have to
// change with them.
const bool enteredRootNames =
    engine::Enumeration::Enter<MEMORY_LEVEL>(
        {{"MEMORY_LOW", 1}, {"MEMORY_MIDDLE", 2}, {"MEMORY_HIGH", 3}, {"MEMORY_PERFECT", 4}}) &&
    engine::Enumeration::Enter<RES_LOAD_TYPE>({{"RESLOAD_NONE", 0},
                                               {"RESLOAD_FROM_BUNDLE", 1},
                                               {"RESLOAD_FROM_RESOURCES", 2},
                                               {"RESLOAD_FROM_RESOURCES_AND_BUNDLE", 3}});
const script::Enumeration<MEMORY_LEVEL> memoryLevels("ZoEngine.MEMORY_LEVEL");
const script::Enumeration<RES_LOAD_TYPE> loadTypes("ZoEngine.RES_LOAD_TYPE");

} // namespace
