/*
 * Works on the nodes of dialogs, their paths, positions, labels and buttons, and writes log lines
 * with a prefix for their weight. Paths are kept by instance id; before a new one is added, a
 * cache that has reached its limit is thinned out to nodes still in a scene. GetStelletPath and
 * FindStelletByChildPath are counterparts: one turns a node into a path below a root, the other
 * finds a node by such a path.
 */
#include "ui/tools/zouitools.h"

#include "engine/core/scene.h"
#include "engine/widgets/text/uilabel.h"
#include "engine/widgets/wiveltools.h"
#include "foundation/nodes/zodraxtools.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"
#include "ui/controls/buttons/dlgbutton.h"
#include "ui/dialog/object/zodlgobjectbase.h"

#include <unordered_map>

namespace
{

/// Paths by instance id, so that no node is kept in memory.
using Hierarchies = std::unordered_map<std::int32_t, std::string>;
Hierarchies msCachedHierarchys;

void TakeHierarchiesBelow(const std::vector<engine::Ref<engine::Node>>& nodes, Hierarchies& from)
{
    for (const engine::Ref<engine::Node>& node : nodes)
    {
        // A node without a cached path gives an empty handle, and inserting that does nothing.
        msCachedHierarchys.insert(from.extract(node->InstanceId()));
        TakeHierarchiesBelow(node->Children(), from);
    }
}

/// Whenever the cache has doubled, only the nodes that are still in the world stay in it.
void ThinOutHierarchies()
{
    constexpr std::size_t FEW = 256;
    static std::size_t limit = FEW;
    if (msCachedHierarchys.size() < limit)
        return;
    Hierarchies all = std::exchange(msCachedHierarchys, {});
    for (const engine::Scene* scene : engine::Scenes::Loaded())
        TakeHierarchiesBelow(scene->Roots(), all);
    TakeHierarchiesBelow(engine::Scenes::Kept().Roots(), all);
    // The limit never falls below 256: with 200 paths left it becomes 400, with 50 left it is 256.
    limit = std::max(FEW, 2 * msCachedHierarchys.size());
}

} // namespace

std::string ZoUITools::GetHierarchy(Node* node, bool useCache)
{
    HOOK(node, useCache);
    if (!node)
        return "";
    // A cached path is the one from the first call, so a node renamed or moved since still gets
    // its old one. With useCache false the path is worked out afresh and the cache stays as it is.
    if (const auto known = msCachedHierarchys.find(node->InstanceId()); useCache && known != msCachedHierarchys.end())
        return known->second;
    std::string path = engine::WivelTools::GetHierarchy(node);
    std::erase(path, '"');
    if (useCache)
    {
        // Thinning comes before the insertion; the other way round it could drop the new path at
        // once if the node is in none of the scenes.
        ThinOutHierarchies();
        msCachedHierarchys[node->InstanceId()] = path;
    }
    return path;
}

std::string ZoUITools::GetStelletPath(Node* node, Node* root, bool isAbsolute)
{
    HOOK(node, root, isAbsolute);
    std::string path = GetHierarchy(node, true);
    if (!isAbsolute && root)
    {
        const std::string rootPath = GetHierarchy(root, true);
        if (path == rootPath)
            return PATH_SELF_MARK;
        // The one more character is the separator: with the root at "UI/Dlg", "UI/Dlg/Btn" becomes
        // "Btn". A path that does not start with the root's stays whole.
        if (path.starts_with(rootPath))
            path.erase(0, rootPath.size() + 1);
    }
    std::ranges::replace(path, '\\', '/');
    return path;
}

engine::Node* ZoUITools::FindStelletByChildPath(Node* node, const std::string& path)
{
    HOOK(node, path);
    if (!node || path.empty())
        return nullptr;
    return path == PATH_SELF_MARK ? node : node->Find(path);
}

void ZoUITools::ExchangePosition(ZoDlgObjectBase* a, ZoDlgObjectBase* b)
{
    HOOK_VOID(a, b);
    if (!a || !b)
        return;
    // Both are read before the first is written; otherwise both objects would end up in one place.
    const vec3 first = a->position(), second = b->position();
    a->position(second);
    b->position(first);
}

void ZoUITools::ClearAllLabel(Node* ui)
{
    HOOK_VOID(ui);
    for (engine::UILabel* label : ZoDraxTools::GetComponentsInChildren<engine::UILabel>(ui, true))
        if (label->IsEnabled())
            label->text("");
}

void ZoUITools::SetBtnsOnClickCallback(const std::vector<DlgButton*>& buttons, const engine::Callback<void()>& callback)
{
    HOOK_VOID(buttons, callback);
    for (DlgButton* const button : buttons)
        if (button && callback)
            button->SetOnClickCallback(callback);
}

bool ZoUITools::IsInPrefabMode()
{
    HOOK();
    return false;
}

bool ZoUITools::IsGamePlaying()
{
    HOOK();
    return ZoEngineRoot::IsRunning();
}

// The log

void ZoUITools::LogException(const std::string& msg)
{
    HOOK_VOID(msg);
    ZoLogMan::LogException({"~~~~~~~~~~~~~~~~Fatal Error ! ", msg});
}

void ZoUITools::LogError(const std::string& msg)
{
    HOOK_VOID(msg);
    // This also goes through LogException, so just the prefix sets it apart from a fatal error.
    ZoLogMan::LogException({"~~~~~~~~~~~~~~~~Error ! ", msg});
}

void ZoUITools::LogWarning(const std::string& msg)
{
    HOOK_VOID(msg);
    ZoLogMan::LogWarning({"~~~~~~~~~~~~~~~~Warning ! ", msg});
}
