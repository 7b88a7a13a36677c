/*
 * Serves assets from the application's own resources. Outside the editor InitAssetMan has to run
 * first, because HasAsset knows only the paths that it collected. A request is then answered from
 * the assets already loaded, by a load at once, or through the resource manager's queue of loads.
 * In the editor these steps are skipped, and objects come straight from GetObjectInResources.
 */
#include "resources/zoeditassetman.h"

#include "diagnostics/zodebugtime.h"
#include "diagnostics/zologman.h"
#include "engine/assets/assetslot.h"
#include "engine/assets/resources.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/core/scene.h"
#include "engine/services/text.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "resources/assetcallbacks.h"
#include "resources/zoeditassetloading.h"
#include "resources/zoresourceman.h"

using engine::Folders;
using engine::Ref;

namespace
{

/// Which files of which folder below "Resources" are assets.
constexpr std::pair<std::string_view, std::string_view> FileAndSearchPattern[] = {
    {"Animator", "*.anim"},
    {"AttackAction", "*.att.bytes"},
    {"Audio", "*.mp3|*.ogg"},
    {"Config", "*.txt|*.xml|*.bytes"},
    {"Data", "*.bytes"},
    {"Tarvessel", "*.prefab"},
    {"Effect", "*.prefab|*.mat|*.png|*.tga"},
    {"Convex", "*.cov.bytes"},
    {"Model", "*.mod.bytes|*.prefab|*.anim|*.controller|*.png|*.tga"},
    {"Movie", "*.prefab|*.mp4"},
    {"shader", "*.shader|*.shadervariants"},
    {"Texture", "*.png|*.tga"},
    {"ReelixData", "*.prefab"},
    {"MapRes", "*.bytes|*.varne|*.mat|*.prefab"},
    {"VolumeProfile", "*.asset"},
    {"Blocks", "*.prefab"},
    {"Boosts", "*.prefab"},
    {"Levels", "*.asset"},
    {"Localization", "*.txt"},
    {"Prefabs", "*.prefab"},
    {"Scriptable", "*.asset"},
    {"Data_DB", "*.db"},
};
// Stands apart from the table because LoadInterface applies it to some subfolders only, not to the
// whole folder.
constexpr std::string_view INTERFACE_PATTERN = "*.prefab|*.png|*.mat|*.tga|*.ttf|*.controller|*.anim";

std::string NameOf(const std::string& path)
{
    // Without a slash rfind gives npos, and npos + 1 is 0, so the whole string comes back:
    // "a/Model" and "Model" both give "Model".
    return path.substr(path.rfind('/') + 1);
}

} // namespace

ZoEditAssetMan::ZoEditAssetMan(ZoDLCMan& parent) : ZoAssetMan(parent)
{
    CreateUIPrefabRoot();
}

void ZoEditAssetMan::CreateUIPrefabRoot()
{
    HOOK_VOID(this);
    constexpr char NAME[] = "_EditAssetMan";
    // A root with this name may be left from an earlier manager, since it outlives scene changes;
    // it goes before the new one is made.
    ZoStelletUtil::Destroy(engine::Node::FindInWorld(NAME));
    const Ref<engine::Node> root = ZoStelletUtil::NewStellet(NAME);
    mUIPrefabRoot = ZoStelletUtil::NewStellet("UIPrefabRoot");
    mUIPrefabRoot->Parent(root);
    mUIPrefabRoot->Activate(false);
    // Keeping the root is enough, as UIPrefabRoot hangs below it.
    ZoStelletUtil::DontDestroyOnLoad(root);
}

// Finding

bool ZoEditAssetMan::InitAssetMan()
{
    HOOK(this);
    LoadAllAssetPath("Assets/Resources");
    LoadAllAssetPath("Assets/Candor/Resources");
    ZoDebugTime::Mark("load all asset end", DebugTimeGroupType::GameInit);
    CopyDBDataFile(ZoEngineFileUtil::SRC_DB_DATA_PATH(), ZoEngineFileUtil::DATA_DB_PATH());
    ZoDebugTime::Mark("copy db end", DebugTimeGroupType::GameInit);
    return true;
}

void ZoEditAssetMan::LoadAllAssetPath(const std::string& folder)
{
    HOOK_VOID(this, folder);
    const std::string path = ZoEngineFileUtil::GetPathByName(folder, true);
    // A missing folder is passed over without a message, so either of the two content folders may
    // be absent.
    if (!Folders::Exists(path))
        return;
    for (const std::string& subfolder : Folders::Subfolders(path))
    {
        const std::string name = NameOf(subfolder);
        // Here the end of the name is enough, while the folders of the table must match exactly,
        // including upper and lower case.
        if (name.ends_with("Interface"))
            LoadInterface(subfolder);
        for (const auto& [known, patterns] : FileAndSearchPattern)
            if (name == known)
                LoadPerDir(subfolder, patterns);
    }
}

void ZoEditAssetMan::LoadInterface(const std::string& folder)
{
    HOOK_VOID(this, folder);
    // What lies in other subfolders is not collected, so outside the editor HasAsset gives false
    // for it.
    for (const std::string& subfolder : Folders::Subfolders(folder))
        if (subfolder.ends_with("Atlas") || subfolder.ends_with("Dependency") || subfolder.ends_with("Dialog"))
            LoadPerDir(subfolder, INTERFACE_PATTERN);
}

void ZoEditAssetMan::LoadPerDir(const std::string& folder, std::string_view patterns)
{
    HOOK_VOID(this, folder, patterns);
    for (const std::string_view pattern : engine::Split(patterns, '|'))
        for (const std::string& file : Folders::Files(folder, std::string(pattern), true))
        {
            const std::string path = ZoEngineFileUtil::GetPathNameByPath(file);
            // The key is the path by which assets are asked for; LoadAssetSynchronous makes the
            // engine's load path from the value. A path that is met twice keeps its first entry.
            mDicFilePath.emplace(path, ZoEngineFileUtil::GetPathByName(path));
        }
}

// Copies a whole tree by calling itself for each subfolder: "source/a/b.db" becomes
// "target/a/b.db". The target folder is created before anything is copied into it. A missing
// source does nothing.
void ZoEditAssetMan::CopyDBDataFile(const std::string& source, const std::string& target)
{
    HOOK_VOID(this, source, target);
    if (!Folders::Exists(source))
        return;
    Folders::Create(target);
    for (const std::string& file : Folders::Files(source))
        engine::File::Copy(file, target + "/" + NameOf(file));
    for (const std::string& folder : Folders::Subfolders(source))
        CopyDBDataFile(folder, target + "/" + NameOf(folder));
}

bool ZoEditAssetMan::HasAsset(const std::string& path) const
{
    HOOK(this, path);
    return !path.empty() && (ZoEngineRoot::IsEditor() || mDicFilePath.contains(path));
}

// Loading

bool ZoEditAssetMan::GetAsset(const std::string& path, const AssetCallback& callback, ASSET_STAY_TYPE stayType,
                              LOADPRIORITY priority, LOAD_ASYNC mode)
{
    HOOK(this, path, callback, stayType, priority, mode);
    // True means that the path counts as there, not that its object could be loaded. In the editor
    // that holds for every path but the empty one, so the callback may get null although the
    // result is true.
    const bool isThere = HasAsset(path);
    if (!isThere || ZoEngineRoot::IsEditor())
        AssetCallbacks::Call(callback, path, isThere ? GetObjectInResources(path) : nullptr);
    else if (ZoAsset* asset = GetLoadedAsset(path))
        CallBackLoaded(*asset, callback, stayType, mode);
    else if (mode == LOAD_ASYNC::SYNC)
        AssetCallbacks::Call(callback, path, LoadAssetSynchronous(path, ASSET_STAY_TYPE::USE_LIFE));
    else
    {
        // The callback is not part of the braces but is added afterwards. If the path is being
        // loaded already, the queue lets this request join that load.
        ZoEditAssetLoadParam param{{path, this, nullptr, priority, stayType}};
        param.AddCallBackAction(callback);
        ZoEngineRoot::ResMgr()->EditLoadingMan().LoadAsset(param);
    }
    return isThere;
}

Ref<engine::Object> ZoEditAssetMan::LoadAssetSynchronous(const std::string& path, ASSET_STAY_TYPE stayType)
{
    HOOK(this, path, stayType);
    if (ZoEngineRoot::IsEditor())
        return GetObjectInResources(path);
    // A path of nothing but blanks counts as empty too.
    if (engine::Trim(path).empty())
    {
        ZoLogMan::LogWarning("Load Asset Path is Empty");
        return nullptr;
    }
    if (!HasAsset(path))
    {
        ZoLogMan::LogError({"LoadAssetSynchronous error not in resources : ", path});
        return nullptr;
    }
    if (ZoAsset* asset = GetLoadedAsset(path))
        return asset->GetAsset(false);
    // The look-up with at() cannot fail: HasAsset has found the path in mDicFilePath, and the
    // editor, where it would not look there, has returned further up.
    ZoAsset* asset =
        AddAsset(path, Internal_LoadResource(ZoEngineFileUtil::GetResourcesLoadPathByName(mDicFilePath.at(path))));
    if (!asset)
    {
        ZoLogMan::LogError({"LoadAssetSynchronous Resources.Load error in resources : ", path});
        return nullptr;
    }
    asset->SetStayType(stayType);
    return asset->GetAsset(true);
}

// Gives the loaded object itself, except for dialogs: of those it makes a copy, gives it the
// original's name and hangs it below the inactive UIPrefabRoot. A load that fails gives null.
Ref<engine::Object> ZoEditAssetMan::Internal_LoadResource(const std::string& path)
{
    HOOK(this, path);
    const Ref<Object> loaded = engine::Resources::Load(path);
    if (!loaded || !path.starts_with(ZoEngineFileUtil::INTERFACE_DIALOG_PATH))
        return loaded;
    const Ref<engine::Node> copy = engine::Cast<engine::Node>(ZoStelletUtil::Instantiate(loaded));
    if (copy)
    {
        copy->Name(loaded->Name());
        copy->Parent(mUIPrefabRoot, false);
    }
    return copy;
}

Ref<engine::Object> ZoEditAssetMan::GetObjectInResources(const std::string& path) const
{
    HOOK(this, path);
    // For example, "Assets&Tools&a.png" becomes "Assets/Tools/a.png" and then, with the folder
    // inserted after the first seven characters, "Assets/Resources/Tools/a.png".
    std::string file = engine::Replace(path, "&", "/");
    if (file.starts_with("Assets/Tools/")) // where the packer builds them in
        file.insert(std::string_view("Assets/").size(), "Resources/");
    if (engine::AssetSlot* const exact = engine::Resources::Open(file))
        return exact->Load(); // a skin and its mesh differ only in their extensions
    // Reached when there is no slot for the exact file. It starts from the path as it was given,
    // not from the changed one.
    return engine::Resources::Load(ZoEngineFileUtil::GetResourcesLoadPathByName(path));
}

bool ZoEditAssetMan::ReleaseAssetCallback(const std::string& path, const AssetCallback& callback)
{
    HOOK(this, path, callback);
    // A callback can wait in the queue of loads or among the calls of the next tick. The second
    // place is searched only when the first does not have it.
    return ZoEngineRoot::ResMgr()->EditLoadingMan().ReleaseAssetCallback(path, callback) ||
           ReleaseCallbackOfNextTick(path, callback);
}

bool ZoEditAssetMan::GetScene(const std::string& path, const engine::Callback<void()>& callback)
{
    HOOK(this, path, callback);
    if (path.empty())
        return false;
    if (!HasAsset(path))
    {
        ZoLogMan::LogException({"GetScene Error, scene is not exist : ", path});
        return false;
    }
    // Called before the engine is told to load, so the callback cannot count on the new scene
    // being there. For an empty or unknown path it is not called.
    callback();
    engine::Scenes::Load(ZoEngineFileUtil::GetFileNameWithoutExtentByPathName(path));
    return true;
}
