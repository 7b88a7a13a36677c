/*
 * Drives dialogs through awkward sequences: taking back a hide, closing from inside an event,
 * emptying the cache during an opening, calling members with nonsense. A test registers its
 * dialogs as JSON before Begin(), acts through C++ or Lua, and lets Step() run the frames in which
 * deferred work happens. OnScreen() then gives what is visible, a dialog before its parts, as in
 * "A Sub". Some tests also look at the camera blur or the asset references, which an interrupted
 * show could leave behind.
 */
#include "ui/dialog/dialoggame.h"

#include "camera/postfx/zoimageeffect.h"
#include "camera/zocamera.h"

namespace
{

class DialogMisuse : public DialogGame
{
protected:
    static Json Sub() { return Part("Sub", Json::array({Of("DlgChildSetting"), Of("UISprite")})); }
};

TEST_F(DialogMisuse, ADialogComesBackTheWayItWentWhateverTheCacheSwitchSaysByThen)
{
    AddDialog("A", {{"UseCache", true}});
    Begin();
    const Panel panel = Open("A");
    // The switch changes while the dialog is hidden, off in the first pass and on in the second,
    // and the panel held here must still be the one that comes back.
    for (const bool caches : {false, true})
    {
        panel->Hide();
        UI().EnablePanelCache(caches);
        panel->Show();
        EXPECT_EQ(OnScreen(), "A") << caches;
    }
}

TEST_F(DialogMisuse, EmptyingTheCacheSparesTheDialogThatIsComingOutOfIt)
{
    AddDialog("A", {{"UseCache", true}}, {Sub()});
    Begin();
    Open("A")->Close();
    // The handler is set after the first opening has ended, so just the second one can run it,
    // while the dialog is on its way from the cache to the screen.
    Lua("on.A = {Create = function() ui:ReleaseAllCachePanel() end}");
    const Panel panel = Open("A");
    Step(2);
    EXPECT_EQ(OnScreen(), "A Sub");
    EXPECT_TRUE(panel->GetLuaTable());
}

TEST_F(DialogMisuse, OneTouchOutsideClosesOneDialogInWhateverOrderTheyCame)
{
    const Json listens = {{"EnableOuterAreaEvent", true}};
    AddDialog("High", {{"OuterAreaEvent", listens}, {"PanelDepth", "Top"}});
    AddDialog("Low", {{"OuterAreaEvent", listens}});
    Begin();
    Open("High"), Step(), Open("Low"), Step();
    // High was opened first but lies at the Top depth, so the first touch takes it and leaves Low,
    // although Low is the newer; the second touch leaves nothing.
    for (const char* left : {"Low", ""})
    {
        engine::InputFeed::FingerDown(0, {100, 100}), Step();
        engine::InputFeed::FingerUp(0), Step();
        EXPECT_EQ(OnScreen(), left);
    }
}

TEST_F(DialogMisuse, AHideThatIsTakenBackTakesTheFocusBackToo)
{
    for (const char* name : {"A", "B", "C"})
        AddDialog(name, {{"WithBackground", true}, {"TweenSetting", HIDES}}, {Tweens()});
    Begin();
    const Panel a = Open("A"), b = Open("B"), c = Open("C");
    Step(20);
    for (const bool closes : {false, true})
    {
        // No frame passes until c->Show(), so C is called back while its hide tween has yet to
        // play, once from Hide() and once from Close().
        if (closes)
            c->Close();
        else
            c->Hide();
        b->RealHide(); // the focus goes to A
        c->Show();
        Step(20);
        EXPECT_EQ(UI().GetFocusPanelName(), "C") << closes;
        EXPECT_TRUE(c->IsShowBackground() && !a->IsShowBackground()) << closes;
        b->Show();
        Step(20);
    }
}

TEST_F(DialogMisuse, WhatAScriptAsksForInTheMiddleOfAShowOrAHideHolds)
{
    const Json blurs = {{"UseCache", true}, {"BackgroundSetting", {{"BackgroundEffect", "Blur"}}}};
    AddDialog("A", blurs, {Sub()}), AddDialog("HidesA"), AddDialog("HidesSub");
    // Opening HidesA makes A give way, and HidesSub does the same to the one part A/Sub. The last
    // two cases open A under such a rule and answer it from an event.
    files["Config/UIRejectConf.xml"] = R"(<Root><RejectList><I dlgName="HidesA"><RejectInfo dlgName="A"/></I>
        <I dlgName="HidesSub"><RejectInfo dlgName="A/Sub"/></I></RejectList></Root>)";
    Begin();
    // The handler removes itself before it acts. In the second case the act calls Hide() within
    // the Hide event, which could otherwise start the same handler again without end.
    Lua("function once(name, event, act) on[name] = {[event] = function(dialog) on[name] = nil act(dialog) end} end");
    const std::pair<const char*, const char*> cases[] = {
        {"open 'A' once('A', 'IsShowInHierarchyChanged', function(a) a:Hide() end) ui:HideDialog 'A'", ""},
        {"open 'A' once('A', 'Hide', function(a) a:Hide() a:Show() end) ui:HideDialog 'A'", "A Sub"},
        {"open 'HidesA' once('A', 'Init', function(a) ui:CloseDialog('HidesA', true) a:Show() end) open 'A'", "A Sub"},
        {"open 'HidesSub' once('Sub', 'Hide', function(sub) sub.ParentPanel:Close() end) open 'A'", "HidesSub"}};
    for (const auto& [script, seen] : cases)
    {
        Lua(script), Step(2);
        // The expected text starts with 'A' just where dialog A itself remains; "HidesSub" does
        // not, so there A must be closed and its blur gone.
        const bool shows = *seen == 'A';
        EXPECT_EQ(OnScreen(), seen) << script;
        EXPECT_EQ(UI().GetDlgPanel("A") && UI().GetDlgPanel("A")->IsShow(), shows) << script;
        EXPECT_EQ(ZoEngineRoot::ZoCamera()->ImageEffect()->isBlur(), shows) << script;
        UI().CloseAllDialog(), Step();
    }
    EXPECT_EQ(Complaints(), 0);
}

TEST_F(DialogMisuse, AHotFixMayCloseADialogInTheMiddleOfItsShowEvent)
{
    AddDialog("A", {{"BackgroundSetting", {{"BackgroundEffect", "Blur"}}}}, {Sub(), Sub(), Sub()});
    Begin();
    // Both hooks stay in place for the whole test and act when now names their step. now is
    // cleared before the close, so a close that passes through the same step does not close again.
    Lua(R"(
        local function closing(step)
            hotfix(step, 2, function()
                if now ~= step then return end
                now = nil
                ui:CloseDialog("A", true)
            end)
        end
        closing "ZoDlgObject.TryOnShow" closing "UIManager.FocusPanel")");
    for (const std::string step : {"ZoDlgObject.TryOnShow", "UIManager.FocusPanel"})
    {
        Open("A");
        // now is set after Open() has returned, so the hooked step has to come in the two frames
        // that follow.
        Lua("now = '" + step + "'"), Step(2);
        EXPECT_EQ(OnScreen(), "") << step;
        EXPECT_FALSE(ZoEngineRoot::ZoCamera()->ImageEffect()->isBlur()) << step;
    }
    EXPECT_EQ(Complaints(), 0);
}

// A wrong argument may be a script error, and a dialog may be left useless, but the game goes on.
TEST_F(DialogMisuse, EveryMemberSurvivesWildArgumentsInEveryState)
{
    for (const bool caches : {false, true})
        AddDialog(caches ? "Kept" : "Once",
                  {{"UseCache", caches},
                   {"TweenSetting", HIDES},
                   {"WithBackground", true},
                   {"OuterAreaEvent", {{"EnableOuterAreaEvent", true}}},
                   {"BackgroundSetting", {{"BackgroundEffect", "Blur"}}}},
                  {Sub(), Tweens()});
    Begin();
    // prepare() leaves panel, sub, setting and node as globals for attack(), which builds its
    // value list from them anew. The list carries its length in n because it begins with nil,
    // where # could not be relied on. Each member call runs in its own pcall, which also covers a
    // member that the part or the dialog does not have. Properties are read in each attack, but
    // written only in the IsShow one. finish() closes the panel and empties the cache for the next
    // round.
    Lua(R"lua(
        local words = function(text) local list = {} for word in text:gmatch("%S+") do list[#list + 1] = word end return list end
        members = words [[InitDialog InitDialogWithPanel IsPanel Close IsClosed SetCameraLayer GetCameraLayer
            ResetCameraLayer IsSameSetting SetFromLua RealHide CloseImmediately PanelShowTweenOnFinish
            PanelHideTweenOnFinish GetDefaultTweens IsOpenAnimDialogOnClose ChangeDepth ChangeCustomDepthPanelsDepth
            ContainsLayer GetDialogByLayer Focus OnFocus OnUnfocus ShowBackground IsShowBackground EnableOuterAreaEvent
            SetIsUpdate FindDlgObjectByPath GetDlgDialog GetDialogs GetShownDialogs RemoveDialog GetUIPanels Show Hide
            ToggleShow IsShow OnCreate OnInit OnPostInit OnShow OnHide Update SetLuaTable GetLuaTable IsFromLua Create
            GetRelativePath GetFullName SetLayer SetParent SetParentTransform DestroyAllChildren PlayTween StopTween
            StopAllTween ResetTween SetTweenNewID SetTweenStyle IsPlayingTween ChangeWidgetsDepthInChildren AddEffect
            SetChildIdentity InitResPool ReleaseRes ReleaseAllRes ReleasePool StartChangeAlpha MarkAsContentIgnore
            SetRotationFloat4 SetLocalRotationFloat4 CalculateRelativeWidgetBounds BindWithTransform GetComponent]]
        local properties = words [[BackButton CloseButton PanelName PrefabPath ShowState LastCacheTimeStamp Panel name
            ExceptCollider UIPanelDepth IsOnFocus WithBackground WithDefaultAnim PanelDepth IsPanelUseCache
            IsPanelNerverDestroy IsEnableOuterAreaEvent AllowUIReject localPosition localScale forward]]
        function prepare(name, state)
            panel = open(name)
            sub = panel:GetDlgDialog("Sub")
            setting, node = sub:GetComponent("DlgChildSetting", false), sub:GetTransform(false)
            if state then panel[state](panel) end
        end
        function attack(member)
            local values = {n = 13, nil, 0 / 0, 1 / 0, -2 ^ 31, 2 ^ 31 - 1, 7, true, false, "Sub", {}, panel, sub, node}
            for _, dialog in ipairs {sub, panel} do
                local function call(...) pcall(function(...) dialog[member](dialog, ...) end, ...) end
                call()
                for i = 1, values.n do
                    local v = values[i]
                    call(v) call(v, v) call(v, setting) call(v, true) call(v, v, true) call(v, v, v, v)
                    call(v, v, sub, v, v, true)
                end
                for _, property in ipairs(properties) do
                    pcall(function() return dialog[property] end)
                    if member == "IsShow" then
                        for i = 1, values.n do pcall(function() dialog[property] = values[i] end) end
                    end
                end
            end
        end
        function finish()
            pcall(panel.Show, panel) panel:CloseImmediately() ui:CloseAllDialogBut {} ui:ReleaseAllCachePanel() told()
        end)lua");
    const auto members = script::State::Main()->Globals().Get<std::vector<std::string>>("members");
    // Sixteen rounds for a member: two dialogs, four states, and an attack at once or two frames
    // after the state change. The states are pieces of Lua source, hence their inner quotes; "nil"
    // leaves the panel open.
    for (const std::string& member : members)
        for (const std::string name : {"Once", "Kept"})
            for (const std::string state : {"nil", "'Hide'", "'Close'", "'CloseImmediately'"})
                for (const int frames : {0, 2})
                {
                    Lua("prepare('" + name + "', " + state + ")"), Step(frames);
                    Lua("attack('" + member + "')"), Step();
                    Lua("finish()"), Step();
                    EXPECT_EQ(OnScreen(), "") << member << ' ' << name << ' ' << state;
                    EXPECT_EQ(References("Interface/Dialog/Phone/" + name + ".prefab"), 0) << member << name << state;
                    if (HasFailure())
                        return;
                }
    EXPECT_FALSE(ZoEngineRoot::ZoCamera()->ImageEffect()->isBlur());
}

} // namespace
