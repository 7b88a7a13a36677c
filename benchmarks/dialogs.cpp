/*
 * Times opening a dialog through the UI manager against cloning its layout of 501 nodes below the
 * dialog root. StartDialogGame provides the assets and the script side, and TimeOpenings runs the
 * rounds and cleans up after them. Closing and sweeping are needed between two openings but stay
 * out of the figure, which goes to Ratio as a counter. This is done for two dialogs that differ in
 * UseCache.
 */
#include "engine/core/frame.h"
#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/text/uilabel.h"
#include "frame/zoengineroot.h"
#include "ratio.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"
#include "script/state.h"
#include "ui/controls/buttons/dlgbutton.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/uimanager.h"

#include <chrono>

namespace
{

/// Fifty buttons of ten nodes each.
engine::Ref<engine::Node> DialogLayout(bool useCache)
{
    const auto root = engine::Make<engine::Node>("Dialog");
    root->Add<engine::UIPanel>();
    root->Add<DlgPanelSetting>()->UseCache = useCache;
    engine::Node* button = nullptr;
    for (int i = 0; i < 500; ++i)
    {
        const auto node = engine::Make<engine::Node>("Part" + std::to_string(i));
        node->Add(i % 3 == 0 ? engine::TypeOf<engine::UILabel>() : engine::TypeOf<engine::UISprite>());
        // Parts 0, 10, 20 and so on hang from the root and become buttons, and the nine after each
        // hang from that button. Part 0 is such a button, so the pointer is set before a child
        // needs it.
        node->Parent(i % 10 == 0 ? root.Get() : button);
        if (i % 10 == 0)
            (button = node)->Add<DlgButton>();
    }
    return root;
}

/// A game that has the two dialogs, and scripts that give each a table.
void StartDialogGame()
{
    if (!ZoEngineRoot::IsRunning())
        ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_NO, false);
    // The root isn't destroyed in TimeOpenings, so a later benchmark may find the dialogs there
    // already; those are skipped.
    for (const std::string name : {"Plain", "Cached"})
        if (const std::string path = "Assets&Resources&Interface&Dialog&Phone&" + name + ".prefab";
            !ZoEngineRoot::ResMgr()->HasAsset(path))
        {
            const auto bundle = engine::Make<ZoBundle>(name + ".bundle");
            bundle->AddFile(path);
            ZoEngineRoot::ResMgr()->DLCMan().BundleMap().AddBundle(bundle);
            ZoEngineRoot::ResMgr()->DLCMan().CompressedAssetMan().AddAsset(path, DialogLayout(name == "Cached"));
        }
    script::State::Create().Start();
    // Replaces the function that makes a dialog's script table. The new table answers every key it
    // lacks with an empty function, so a callback looked up in it is found and does nothing.
    script::State::Main()->Run(R"(
        local function nothing() end
        local class = {__index = function() return nothing end}
        hotfix("ZoDlgObject.NewLuaTable", 3, function(dialog) return setmetatable({dialog = dialog}, class) end))");
}

/// Only `open` is timed.
template <class Open, class Close>
void TimeOpenings(benchmark::State& state, Open open, Close close)
{
    StartDialogGame();
    std::chrono::duration<double, std::nano> spent{};
    for (auto _ : state)
    {
        // The clock is read right before and after open, so the cleaning up below costs time in
        // the run but not in spent.
        const auto start = std::chrono::steady_clock::now();
        const auto opened = open();
        spent += std::chrono::steady_clock::now() - start;
        close(opened);
        engine::SweepMarked();
        UIManager::Instance().LateUpdate();
    }
    // The mean for a round in nanoseconds: 3,000,000 spent over 1,000 iterations give 3,000.
    state.counters[Ratio::OWN_TIME] = spent.count() / static_cast<double>(state.iterations());
    // The manager and the dialog root go before the script state closes, because the dialogs'
    // tables live in that state.
    UIManager::ReleaseInstance();
    DlgRoot::ReleaseInstance();
    engine::SweepMarked();
    script::State::Close();
}

void OpenByName(benchmark::State& state, const std::string& name)
{
    TimeOpenings(
        state, [&] { return UIManager::Instance().OpenDialog(name, false, true, false); },
        [](ZoDlgPanel* panel) { panel->CloseImmediately(); });
}

void CloneDialogLayout(benchmark::State& state)
{
    const engine::Ref<engine::Node> layout = DialogLayout(false);
    // The clone goes below the same root as real dialogs. What Destroy leaves marked is freed by
    // the sweep in TimeOpenings.
    TimeOpenings(
        state, [&] { return engine::CloneUnder(layout, *DlgRoot::Instance().GetNode()); }, &engine::Destroy);
}

const Ratio openingDialog(
    "opening a dialog", "cloning its layout", [](benchmark::State& state) { OpenByName(state, "Plain"); },
    CloneDialogLayout);
const Ratio openingCachedDialog(
    "opening a cached dialog", "cloning its layout", [](benchmark::State& state) { OpenByName(state, "Cached"); },
    CloneDialogLayout);

} // namespace
