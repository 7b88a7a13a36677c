/*
 * Opens the match-three game from a prefab and closes it again, with one game at a time. The
 * loaded prefab and the copy made from it are kept in file-level variables, so closing can find
 * them without help from the caller.
 */
#include "frame/zoengineutil.h"

#include "foundation/nodes/zodraxtools.h"
#include "frame/minigame/zomatch3level.h"
#include "resources/assethold.h"
#include "script/hook.h"
#include "ui/dialog/labels/dlglocalize.h"

namespace
{

AssetHold match3Layout;
engine::Ref<engine::Node> match3Copy;

// Translates the layout's labels, then destroys the component so that it cannot translate them
// again.
void TranslateOnce(engine::Node& layout)
{
    if (const engine::Ref<DlgLocalize> localize = layout.Get<DlgLocalize>())
    {
        localize->Translate(false);
        ZoDraxTools::Destroy(localize, true);
    }
}

} // namespace

bool ZoEngineUtil::OpenMatch3Game(std::int32_t level, const std::string& prefabPath,
                                  const engine::Callback<void(std::int32_t)>& callback, bool isMuteMusic,
                                  bool isMuteSound)
{
    HOOK(level, prefabPath, callback, isMuteMusic, isMuteSound);
    // Closing comes first because it also clears the stored prefab path and releases the held
    // prefab, both of which are set anew below.
    CloseMatch3Game();
    lastMatch3PrefabPath = prefabPath;
    const engine::Ref<engine::Node> layout = engine::Clone(engine::Cast<engine::Node>(match3Layout.Load(prefabPath)));
    if (layout)
        TranslateOnce(*layout);
    const engine::Ref<ZoMatch3Level> manager = layout ? layout->GetBelow<ZoMatch3Level>() : nullptr;
    if (!manager)
    {
        engine::Destroy(layout);
        match3Layout.Release();
        return false;
    }
    // Stored before the game starts, so that a close during ZoStartGame already finds the copy.
    match3Copy = layout;
    manager->ZoStartGame(level, callback, isMuteMusic, isMuteSound);
    return true;
}

void ZoEngineUtil::CloseMatch3Game()
{
    HOOK_VOID();
    match3Layout.Release();
    lastMatch3PrefabPath.clear();
    // The variable is emptied before the copy is destroyed, so a second close finds null there.
    engine::Destroy(std::exchange(match3Copy, nullptr)); // wherever in it the level stands, and also when it is hidden
    if (const engine::Match3Level* level = engine::Match3Level::Current())
        engine::Destroy(level->GetNode()->Parent());
}
