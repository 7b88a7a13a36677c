/*
 * Tears down the node world and builds a new root, with a helper node to bridge the frames
 * between. RestartGame must destroy first and call CallNextFrame afterwards, or the helper would
 * be destroyed with the rest. The waiting action is static and there is one place for it, so a
 * second request replaces the first.
 */
#include "frame/zorestartgame.h"

#include "engine/core/scene.h"
#include "foundation/nodes/zodraxtools.h"
#include "frame/zoroot.h"
#include "platform/platformlogic.h"

namespace
{

const auto registeredRestartGame = engine::Register<ZoRestartGame>("ZoRestartGame");

constexpr int FRAMES_TO_WAIT = 2;

} // namespace

void ZoRestartGame::RestartGame()
{
    HOOK_VOID();
    mIsRestarting = true;
    DestoryAllStellets();
    CallNextFrame(&CreateMainFramework);
}

void ZoRestartGame::DestoryAllStellets()
{
    HOOK_VOID();
    std::vector<engine::Ref<engine::Node>> roots = engine::Scenes::Active().Roots();
    for (engine::Node* kept : ZoStelletUtil::GetDontDestroyOnLoadStellets())
        roots.push_back(kept);
    for (const engine::Ref<engine::Node>& root : roots)
        ZoDraxTools::DestroyAllChildren(root, true);
}

void ZoRestartGame::CallNextFrame(engine::Callback<void()> action)
{
    HOOK_VOID(action);
    mAction = std::move(action);
    const engine::Ref<engine::Node> node = ZoStelletUtil::NewStellet("_RestartGame");
    node->Add<ZoRestartGame>();
    ZoStelletUtil::DontDestroyOnLoad(node); // the old root's end loads another scene
}

void ZoRestartGame::EachFrame()
{
    HOOK_VOID(this);
    // The count goes 0, 1, 2: the first two calls return, and the third runs the action and
    // removes the helper.
    if (frameCount++ < FRAMES_TO_WAIT)
        return;
    std::exchange(mAction, nullptr)();
    ZoStelletUtil::Destroy(GetNode());
}

void ZoRestartGame::CreateMainFramework()
{
    HOOK_VOID();
    mIsRestarting = false;
    ZoStelletUtil::NewStellet("MainFramework")->Add<ZoRoot>();
    PlatformLogic::SkipShowLogoAndHealth();
}
