/*
 * Plays short sessions with the dialog system and compares what ends up on screen: which dialogs
 * show, their panel depths, background, blur and cameras. A case puts its dialogs and reject rules
 * into place first and calls Begin after that. Then it opens, hides and closes dialogs, by name or
 * through the panel, and lets frames pass with Step. A check made before the next Step demands
 * that the effect is there at once, while one made after it allows the work to be put off, so
 * moving a Step changes what is tested.
 */
#include "ui/dialog/dialoggame.h"

#include "camera/postfx/zoimageeffect.h"
#include "camera/zocamera.h"
#include "engine/widgets/sprites/uitexture.h"
#include "engine/widgets/uipanel.h"

namespace
{

class DialogScreen : public DialogGame
{
protected:
    // The DlgChildSetting makes the part a sub-dialog: rules address it as "Shop/Goods", and
    // GetDlgDialog finds it by its bare name.
    static Json Child(const std::string& name) { return Part(name, Json::array({Of("DlgChildSetting")})); }
    // A delay above 0 leaves a gap between showing the dialog and its blur, in which a case can
    // hide it again.
    static Json Blur(int intensity, float delay = 0)
    {
        return {{"BackgroundSetting",
                 {{"BackgroundEffect", "Blur"}, {"BlurIntensity", intensity}, {"DelayShowTime", delay}}}};
    }
    /// Negative while it is off.
    static int BlurNow()
    {
        // The sign carries the switch and the size carries the strength, so one comparison covers
        // both: strength 3 reads as 3 while on and -3 while off. A strength of 0 would read the
        // same either way.
        const ZoImageEffect& effect = *ZoEngineRoot::ZoCamera()->ImageEffect();
        return effect.isBlur() ? effect.blurIteration() : -effect.blurIteration();
    }
    // Writes the whole file anew, so a second call would drop the rules of the first; all rules of
    // a case go into one string.
    void Rules(const std::string& sections) { files["Config/UIRejectConf.xml"] = "<Root>" + sections + "</Root>"; }
    static void Tap(const engine::vec2& place)
    {
        // The place counts from the middle of the screen. Press and lift each get a frame of their
        // own, so the input code sees them one after the other.
        engine::InputFeed::FingerDown(0, engine::Screen::Size() / 2.0f + place), Step();
        engine::InputFeed::FingerUp(0), Step();
    }
};

TEST_F(DialogScreen, DialogsStackWithinTheirBands)
{
    AddDialog("A", Json::object(),
              {Part("High", Json::array({Of("UIPanel", {{"depth", 5}})})),
               Part("Low", Json::array({Of("UIPanel", {{"depth", -3}})}))});
    AddDialog("B");
    AddDialog("Top", {{"PanelDepth", "Top"}}, {Part("Far", Json::array({Of("UIPanel", {{"depth", 98}})}))});
    AddDialog("Full", {{"PanelDepth", "Top"}});
    Begin();
    std::vector<int> depths;
    for (const char* name : {"A", "B", "Top", "Full"})
        for (const auto& panel : *Open(name)->GetUIPanels())
            depths.push_back(panel->depth());
    // A's own panel lies at 1 and High at 1 + 5 = 6. Low asks for -3 but may not sink below its
    // own dialog, so it gets 2. B follows A's highest part with 7. The Top band starts at 1001 and
    // ends at 1099: Far takes the last depth with 1001 + 98, and Full, which would need 1100, has
    // to share it.
    EXPECT_EQ(depths, (std::vector{1, 6, 2, 7, 1001, 1099, 1099}));
}

TEST_F(DialogScreen, OnlyTheTopDialogShowsItsBackground)
{
    AddDialog("A", {{"WithBackground", true}}), AddDialog("B", {{"WithBackground", true}});
    // Opened first and so at the bottom, this one is to move to the front when it is shown again.
    AddDialog("Rising", {{"WithBackground", true}, {"ChangeLayerOnShow", true}});
    AddDialog("Leaving", {{"WithBackground", true}, {"TweenSetting", HIDES}}, {Tweens()});
    Begin();
    const Panel rising = Open("Rising"), a = Open("A"), b = Open("B");
    Step();
    EXPECT_EQ(UI().GetFocusPanelName(), "B");
    EXPECT_TRUE(b->IsShowBackground() && !a->IsShowBackground());
    // There is no Step before the next checks: focus and background have to pass to A within the
    // call to Hide.
    b->Hide();
    EXPECT_EQ(UI().GetFocusPanelName(), "A");
    EXPECT_TRUE(a->IsShowBackground());

    a->Hide(), b->Show();
    Step();
    // A has no ChangeLayerOnShow, so it returns to its old layer beneath B, and being shown last
    // gives it neither focus nor background.
    a->Show();
    Step();
    EXPECT_EQ(UI().GetFocusPanelName(), "B");
    EXPECT_TRUE(b->IsShowBackground() && !a->IsShowBackground());

    rising->Hide(), rising->Show();
    Step();
    EXPECT_TRUE(rising->IsShowBackground() && !b->IsShowBackground());

    // The dialog is closed once after a frame on screen and once in the very frame that opened it.
    for (const int frames : {1, 0})
    {
        const Panel leaving = Open("Leaving");
        Step(frames);
        // Hiding and showing B makes the system choose the owner of the background anew while
        // Leaving still plays its hide tween. A dialog on its way out may not be chosen.
        leaving->Close(), b->Hide(), b->Show();
        Step();
        EXPECT_EQ(leaving->ShowState(), UIShowState::PlayHide);
        EXPECT_FALSE(leaving->IsShowBackground()) << frames;
    }
}

TEST_F(DialogScreen, ABackgroundThatAScriptHasTakenAwayStaysAwayWhenTheDialogBelowCloses)
{
    AddDialog("Shop", {{"WithBackground", true}}), AddDialog("Fitting", {{"WithBackground", true}});
    Begin();
    const Panel shop = Open("Shop"), fitting = Open("Fitting");
    Step();
    fitting->ShowBackground(false);
    // Closing a dialog makes the background be handed out again, and Fitting, as the top one,
    // would be the natural choice. The script's wish has to outlast that.
    shop->Close();
    Step();
    EXPECT_FALSE(fitting->IsShowBackground());
}

TEST_F(DialogScreen, TheBackgroundFadesInWithItsDialog)
{
    // Window and background get the same tween, so their alphas can be compared for equality in
    // each frame. It is disabled in the prefab because showing the dialog is what has to start it.
    const Json fade = Of("TweenAlpha", {{"from", 0}, {"to", 1}, {"duration", 0.2}, {"enabled", false}});
    const Json window = Part("Window", Json::array({Of("UIWidget"), fade}));
    files["Interface/Dialog/DynWidget/DlgBackground.prefab"] =
        Part("DlgBackground", Json::array({Of("UIWidget"), Of("DlgBackground"), fade})).dump();
    AddDialog("New", {{"WithBackground", true}}, {window});
    AddDialog("Kept", {{"WithBackground", true}, {"UseCache", true}}, {window});
    AddDialog("Third", {{"WithBackground", true}}, {window});
    AddDialog("Back", {{"WithBackground", true}, {"TweenSetting", HIDES}}, {Tweens()});
    AddDialog("Sudden", {{"WithBackground", true}, {"TweenSetting", {{"EnableDefaultTween", false}}}});
    Begin();
    const auto alpha = [](const Panel& dialog, const char* part)
    { return dialog->GetStellet()->Find(part)->Get<engine::UIRect>()->alpha(); };

    const Panel back = Open("Back");
    Step(20);
    back->Hide(), Step(), back->Show(), Step();
    EXPECT_EQ(alpha(back, "DlgBackground"), 1); // it has never left the screen
    // Skips the hide tween, so the loop starts over a scene that nothing dims; otherwise the first
    // background would appear at full alpha instead of fading.
    back->CloseImmediately(), Step();

    // The second round opens both dialogs again, one with UseCache and one without, and the fade
    // has to start over for either.
    for (const char* name : {"New", "Kept", "New", "Kept"})
    {
        const Panel dialog = Open(name);
        // Five steps of 0.06 make 0.3, more than the 0.2 of the tween, so the rise and the end
        // value are both compared.
        for (int frame = 0; frame < 5; ++frame)
        {
            Step(1, 0.06);
            EXPECT_GT(alpha(dialog, "DlgBackground"), 0) << name << frame;
            EXPECT_EQ(alpha(dialog, "DlgBackground"), alpha(dialog, "Window")) << name << frame;
        }
        const Panel above = Open("Sudden"); // it takes the dimming over
        Step();
        EXPECT_EQ(alpha(above, "DlgBackground"), 1);
        above->Close(), dialog->Close();
        Step(3);
    }
    // With the default tween switched off there is nothing to raise the alpha later, so the
    // background has to be visible after the first step.
    const Panel sudden = Open("Sudden");
    Step();
    EXPECT_GT(alpha(sudden, "DlgBackground"), 0);
    for (const char* name : {"Kept", "Third"}) // each above the last, which has dimmed the scene
    {
        const Panel above = Open(name);
        Step();
        EXPECT_EQ(alpha(above, "DlgBackground"), 1) << name;
    }
}

TEST_F(DialogScreen, TheSceneGetsItsOwnLookBackInWhateverOrderDialogsGo)
{
    // The four strengths differ, so the number alone tells whose blur is on.
    AddDialog("A", Blur(3)), AddDialog("B", Blur(5)), AddDialog("Refused", Blur(2)), AddDialog("Late", Blur(4, 0.1f));
    // Refused is turned away while B is open, and its strength of 2 may not get into the
    // bookkeeping on the way.
    Rules(R"(<RejectList><I dlgName="B"><RejectInfo dlgName="Refused" needRecover="false"/></I></RejectList>)");
    Begin();
    const int own = BlurNow();
    const Panel a = Open("A");
    Step();
    EXPECT_EQ(BlurNow(), 3);
    const Panel b = Open("B");
    Step();
    EXPECT_FALSE(Open("Refused")->IsShow());
    // Late lies on top of B, but it is hidden after three frames, before its delay has run out.
    // The ten frames further down give a forgotten timer time to fire, and 5 instead of 4 shows
    // that it was stopped.
    const Panel late = Open("Late");
    Step(3);
    late->Hide();
    // A goes before B although it was opened first. Putting back what A had found on opening would
    // wipe out B's blur here, and B would later bring back A's 3 instead of the scene's own look.
    a->Hide();
    Step(10);
    EXPECT_EQ(BlurNow(), 5);
    b->Hide();
    EXPECT_EQ(BlurNow(), own);
    // The cancelled delay has to run again from its start on the next show.
    late->Show();
    Step(8);
    EXPECT_EQ(BlurNow(), 4);
    late->Hide();

    ZoImageEffect& scene = *ZoEngineRoot::ZoCamera()->ImageEffect();
    // Now the scene itself changes its blur around the dialog. Restoring the state read when A
    // opened would switch strength 7 back on after the scene has ended it.
    scene.SetBlur(true, 7);
    a->Show();
    Step();
    scene.SetBlur(false); // it ends while the dialog is open
    a->Hide();
    EXPECT_FALSE(scene.isBlur());
}

TEST_F(DialogScreen, ATouchOutsideReachesTheTopListenerAlone)
{
    const Json window =
        Part("Window", Json::array({Of("UIWidget", {{"depth", 1}}), Of("BoxCollider", {{"size", {200, 200, 0}}})}));
    const Json listens = {{"WithBackground", true}, {"OuterAreaEvent", {{"EnableOuterAreaEvent", true}}}};
    AddDialog("A", listens, {window}), AddDialog("B", listens, {window});
    Begin();
    Open("A"), Open("B");
    Step(2);
    // The window is 200 wide and high around the middle, so this tap lands inside it and closes
    // nothing, while 400 to the side is well outside.
    Tap({0, 0});
    // A true result means that the script has dealt with the tap. B then stays open, and A may not
    // be offered the tap instead.
    Lua("on.B = {ClickOuterArea = function() return true end}");
    Tap({400, 0});
    EXPECT_EQ(OnScreen(), "A B");
    Lua("on.B = nil");
    // Without a handler the tap closes the top dialog. Each tap takes just one, so it needs two to
    // clear the screen.
    Tap({400, 0});
    EXPECT_EQ(OnScreen(), "A");
    Tap({400, 0});
    EXPECT_EQ(OnScreen(), "");
}

TEST_F(DialogScreen, ASecondTapOnAQuestionThatLeavesIsNoneBesideTheWindowBelow)
{
    const Json box =
        Part("Box", Json::array({Of("UIWidget", {{"depth", 1}}), Of("BoxCollider", {{"size", {200, 200, 0}}})}));
    AddDialog("Shop", {{"OuterAreaEvent", {{"EnableOuterAreaEvent", true}}}}, {box});
    AddDialog("Question", {{"TweenSetting", HIDES}}, {Tweens(), box});
    Begin();
    Open("Shop");
    const Panel question = Open("Question");
    Step(2);
    question->Close();
    // Both boxes cover this point, with the one of the leaving Question in front. If the tap
    // counted as being outside of Shop, Shop would close as well.
    Tap({0, 0});
    Step(20);
    EXPECT_EQ(OnScreen(), "Shop");
}

TEST_F(DialogScreen, AFullScreenDialogHidesAllButItsExceptionsAndGivesThemBack)
{
    AddDialog("F"), AddDialog("P"), AddDialog("R"), AddDialog("Own");
    AddDialog("Q", Json::object(), {Child("Child"), Child("Other")});
    // F hides whatever is not listed. P is spared by way of the group g, and Q stays although only
    // its Child is listed, since a child can't show without its panel; Other, also in Q, goes.
    Rules(R"(<CustomGroupList><G groupName="g"><ExceptRejectInfo dlgName="P"/></G></CustomGroupList>
        <ExceptRejectList><I dlgName="F"><ExceptRejectInfo dlgName="Q/Child"/><CustomGroupInfo groupName="g"/></I></ExceptRejectList>)");
    Begin();
    Open("P"), Open("R"), Open("Q"), Open("Own");
    Step();
    const Panel full = Open("F");
    EXPECT_EQ(OnScreen(), "Child F P Q");
    UI().CloseDialog("P", true);
    Open("P");
    EXPECT_EQ(OnScreen(), "Child F P Q") << "an exception may come later, too";
    // F has already hidden Own, and now a script hides it too. The later wish counts, so Own is
    // missing when F gives the others back.
    UI().HideDialog("Own");
    Step();
    full->Close();
    // Empties the record after the close and before the Step. The events looked for below must
    // therefore come from the frame in which the hidden dialogs return.
    Heard();
    Step();
    EXPECT_EQ(OnScreen(), "Child Other P Q R");
    const std::string events = Heard();
    for (const char* event : {"R.IsShowChanged(tf)", "R.Show", "Other.Show"})
        EXPECT_NE(events.find(event), std::string::npos) << events;
    EXPECT_EQ(Complaints(), 0);
}

TEST_F(DialogScreen, RulesInARingComeToRest)
{
    AddDialog("A"), AddDialog("B"), AddDialog("C");
    // The begin message holds a broken placeholder, which has to be logged as it stands instead of
    // failing.
    Rules(R"(<Debug ShowDebug="true" AddRejectMsg="{0} hides {1}" RejectBeginMsg="odd {7"/><RejectList>
        <I dlgName="A"><RejectInfo dlgName="B"/></I><I dlgName="B"><RejectInfo dlgName="C"/></I>
        <I dlgName="C"><RejectInfo dlgName="A"/></I></RejectList>)");
    Begin();
    // B is there when C opens and hides it, then A opens and hides B. That frees C, whose own rule
    // hides A, which would free B and so on without end. A was asked for last, so it is the one to
    // remain.
    Open("B"), Open("C"), Open("A");
    EXPECT_EQ(log.Count("B hides C"), 1);
    EXPECT_EQ(log.Count("odd {7"), 2);
    Step(2);
    EXPECT_EQ(OnScreen(), "A");
}

TEST_F(DialogScreen, WhatASubDialogHidComesBackWhenItsPanelCloses)
{
    AddDialog("A", Json::object(), {Child("Sub")}), AddDialog("B"), AddDialog("C");
    Rules(
        R"(<RejectList><I dlgName="A/Sub"><RejectInfo dlgName="B"/><RejectInfo dlgName="C" needRecover="false"/></I></RejectList>)");
    Begin();
    // In the second round A is hidden before it is closed. Its rule then lets go at the hide, and
    // the close that follows may not hide or return B a second time.
    for (const bool hidesFirst : {false, true})
    {
        Open("A");
        // Both open after Sub is already there, so the rule has to work on newcomers too. B waits
        // for its return, while C, with needRecover off, is closed for good.
        Open("B"), Open("C");
        EXPECT_EQ(OnScreen(), "A Sub");
        if (hidesFirst)
        {
            UI().HideDialog("A"), Step();
            EXPECT_EQ(OnScreen(), "B");
        }
        UI().CloseDialog("A", false);
        Step();
        EXPECT_EQ(OnScreen(), "B") << hidesFirst;
        EXPECT_FALSE(UI().GetDlgPanel("C"));
        // Clears the screen, as B would otherwise be open already when the next round begins.
        UI().CloseDialog("B", true);
    }
}

TEST_F(DialogScreen, PagesExcludeEachOtherAlsoWhenTheirDialogWasAway)
{
    Json details = Child("Details");
    details["active"] = false;
    AddDialog("Full"), AddDialog("Shop", Json::object(), {Child("Goods"), details});
    AddDialog("Temple", Json::object(), {Child("Goods"), details});
    // Temple has an entry without exceptions and so is a full-screen dialog itself, while Shop is
    // a plain one. The rules between their pages have to work the same in both.
    Rules(R"(<ExceptRejectList><I dlgName="Full"/><I dlgName="Temple"/></ExceptRejectList><RejectList>
        <I dlgName="Shop/Details"><RejectInfo dlgName="Shop/Goods"/></I>
        <I dlgName="Temple/Details"><RejectInfo dlgName="Temple/Goods"/></I></RejectList>)");
    Begin();
    for (const std::string name : {"Shop", "Temple"})
    {
        const Panel dialog = Open(name);
        // The dialog goes away by its own Hide, then because Full covers it, then by Hide again,
        // so that each way follows the other.
        for (const bool isCovered : {false, true, false})
        {
            dialog->GetDlgDialog("Details")->Show();
            Step();
            if (isCovered)
                Open("Full");
            else
                dialog->Hide();
            Step();
            // In the rounds without cover Full is not open, and closing it has to change nothing.
            UI().CloseDialog("Full", true);
            Step();
            Open(name);
            Step();
            // Goods was hidden by Details before the dialog left. A return that simply showed all
            // pages would bring it up beside Details.
            EXPECT_EQ(OnScreen(), "Details " + name) << isCovered;
            dialog->GetDlgDialog("Details")->Hide();
            Step();
            EXPECT_EQ(OnScreen(), "Goods " + name) << isCovered;
        }
        dialog->Hide();
        // The page is switched while its dialog is hidden, so the rule has no visible page to act
        // on until the dialog comes back.
        dialog->GetDlgDialog("Details")->Show();
        Open(name);
        Step();
        EXPECT_EQ(OnScreen(), "Details " + name) << "switched while it was away";
        dialog->CloseImmediately();
    }
    // Two instances have pages of the same names. A rule has to look for its target within the
    // instance that set it off, so the first keeps its Goods.
    const Panel first = Open("Shop"), further = Open("Shop", true);
    further->GetDlgDialog("Details")->Show();
    EXPECT_TRUE(first->GetDlgDialog("Goods")->IsShow());
    EXPECT_FALSE(further->GetDlgDialog("Goods")->IsShow());
}

TEST_F(DialogScreen, APageThatIsOffStaysOffWhenWhatExcludesItGoes)
{
    Json details = Child("Details");
    // The page is off in the prefab. Talk's rule covers both pages, but its end may only return
    // what it took away, which is Goods.
    details["active"] = false;
    AddDialog("Talk"), AddDialog("Shop", Json::object(), {Child("Goods"), details});
    Rules(
        R"(<RejectList><I dlgName="Talk"><RejectInfo dlgName="Shop/Goods"/><RejectInfo dlgName="Shop/Details"/></I></RejectList>)");
    Begin();
    Open("Talk"), Open("Shop");
    Step();
    EXPECT_EQ(OnScreen(), "Shop Talk");
    UI().CloseDialog("Talk", true);
    Step();
    EXPECT_EQ(OnScreen(), "Goods Shop");
}

TEST_F(DialogScreen, WhatIsOpenedWhileAFullScreenDialogHidesTheOthersIsHiddenToo)
{
    for (const char* name : {"Full", "Other", "Earlier", "Late"})
        AddDialog(name);
    // Earlier is a full-screen dialog as well, so it has to except Other and Late or they could
    // not stand beside it at the end.
    Rules(R"(<ExceptRejectList><I dlgName="Full"/>
        <I dlgName="Earlier"><ExceptRejectInfo dlgName="Other"/><ExceptRejectInfo dlgName="Late"/></I></ExceptRejectList>)");
    Begin();
    Open("Other"), Open("Earlier");
    // Late opens in the middle of the pass in which Full hides the others. A pass over a list made
    // beforehand would miss it.
    Lua("on.Other = {Hide = function() open 'Late' end}");
    Open("Full");
    EXPECT_EQ(OnScreen(), "Full");
    UI().CloseDialog("Full", true);
    Step();
    EXPECT_EQ(OnScreen(), "Earlier Late Other");
}

TEST_F(DialogScreen, ADialogWhoseHideOpensAFullScreenOneComesBackOnlyIfItIsAskedFor)
{
    AddDialog("Map"), AddDialog("Talk"), AddDialog("Shop");
    Rules(R"(<ExceptRejectList><I dlgName="Shop"/></ExceptRejectList>)");
    Begin();
    for (const bool opensAgain : {false, true})
    {
        Open("Map"), Open("Talk"), Step();
        // The handler removes itself first, so a further hide of Talk doesn't open Shop again. In
        // the second round it also asks for Talk while Shop covers the screen, which counts as a
        // new wish and brings Talk back later.
        Lua("on.Talk = {Hide = function() on.Talk = nil open 'Shop' " + std::string(opensAgain ? "open 'Talk'" : "") +
            " end}");
        UI().HideDialog("Talk"), Step(2);
        EXPECT_EQ(OnScreen(), "Shop");
        UI().CloseDialog("Shop", true), Step(2);
        EXPECT_EQ(OnScreen(), opensAgain ? "Map Talk" : "Map");
    }
}

TEST_F(DialogScreen, WhatIsOpenedWhileOthersAreAwayStaysAboveThem)
{
    const std::vector names = {"Old", "Refused", "Later", "New"};
    for (const char* name : names)
        AddDialog(name, Json::object(), {Part("List", Json::array({Of("UIPanel", {{"depth", 4}})}))});
    AddDialog("Full");
    Rules(R"(<ExceptRejectList><I dlgName="Full"/></ExceptRejectList>)");
    Begin();
    Open("Old"), Open("Full");
    Open("Refused"), Open("Later");
    UI().CloseDialog("Full", true);
    // There is no Step since Full was closed, so the hidden dialogs may not have returned yet. New
    // still has to be placed above the layers that they hold.
    Open("New");
    Step();
    std::vector<int> depths;
    for (const char* name : names)
        for (const auto& panel : *UI().GetDialog(name)->GetUIPanels())
            depths.push_back(panel->depth());
    // Finds the first neighbours that don't rise; none means strictly rising depths over all four
    // dialogs. 1, 5, 6, 10 would pass, while 1, 5, 5, 9 would fail at the shared 5.
    EXPECT_EQ(std::ranges::adjacent_find(depths, std::greater_equal()), depths.end()) << testing::PrintToString(depths);
}

TEST_F(DialogScreen, NothingOfADialogThatLeavesOrComesBackLiesAmongTheNextOnesParts)
{
    const Json list = Part("List", Json::array({Of("UIPanel", {{"depth", 4}})}));
    AddDialog("A", {{"TweenSetting", HIDES}, {"ChangeLayerOnShow", true}}, {list, Tweens()});
    AddDialog("B", Json::object(), {list});
    Begin();
    // Gives one letter for each panel in list order and skips panels outside of dialogs. A and B
    // have two panels each, so "AABB" means cleanly apart and "ABAB" would mean interleaved.
    const auto order = []
    {
        std::string names;
        for (const engine::UIPanel* panel : engine::UIPanel::list)
            if (const auto* const dialog = panel->GetNode()->GetAbove<DlgPanelSetting>())
                names += dialog->Name();
        return names;
    };
    for (const bool closes : {true, false})
        for (const int framesOfHide : {1, 30})
        {
            Open("A"), Step(20);
            if (closes)
                UI().CloseDialog("A", false);
            else
                UI().HideDialog("A");
            Open("B"), Step(framesOfHide);
            // After one frame A still plays its hide tween below B; after 30 it is gone.
            EXPECT_EQ(order(), framesOfHide == 1 ? "AABB" : "BB") << closes;
            Open("A"), Step(20);
            EXPECT_EQ(order(), "BBAA") << closes << framesOfHide;
            // Coming to the front may not push the depth up a little each time.
            EXPECT_LT(UI().GetDialog("A")->UIPanelDepth(), 10);
            UI().CloseAllDialog(), Step();
        }
}

TEST_F(DialogScreen, AWindowThatItsShowEventHidesLeavesInFrontOfTheOthers)
{
    const Json list = Part("List", Json::array({Of("UIPanel", {{"depth", 4}})}));
    AddDialog("Mail", {{"TweenSetting", HIDES}, {"ChangeLayerOnShow", true}}, {Tweens()});
    AddDialog("Shop", Json::object(), {list});
    Begin();
    const Panel mail = Open("Mail");
    Step(), mail->Hide(), Step(30);
    Open("Shop"), Step();
    // Mail is hidden from within its own show event, before the opening is complete. It still has
    // to be moved in front of Shop first, or its hide tween would play behind it.
    Lua("on.Mail = {Show = function(mail) mail:Hide() end}");
    Open("Mail"), Step();
    EXPECT_EQ(mail->ShowState(), UIShowState::PlayHide);
    EXPECT_EQ(engine::UIPanel::list.back(), mail->Panel());
}

TEST_F(DialogScreen, TheLastOfSeveralNoticesLeavesInFrontOfTheOthers)
{
    AddDialog("Notice", {{"TweenSetting", HIDES}}, {Tweens()});
    Begin();
    // The true asks for a further instance; without it the name would lead to the one that is
    // open.
    const Panel notices[] = {Open("Notice"), Open("Notice", true), Open("Notice", true)};
    Step(20);
    notices[2]->Close(), Step();
    EXPECT_EQ(notices[2]->ShowState(), UIShowState::PlayHide);
    EXPECT_EQ(engine::UIPanel::list.back(), notices[2]->Panel());
}

TEST_F(DialogScreen, DialogsThatComeBackKeepTheirOrder)
{
    AddDialog("Map"), AddDialog("Chat"), AddDialog("Notice");
    Begin();
    const Panel map = Open("Map"), chat = Open("Chat");
    for (const bool mapFirst : {true, false})
    {
        map->Hide(), chat->Hide();
        Open("Notice"), Step();
        Open(mapFirst ? "Map" : "Chat"), Step();
        UI().CloseDialog("Notice", true);
        // One of the two is already back and the other joins it. When Chat came first, Map has to
        // slip in beneath it instead of going on top.
        Open("Map"), Open("Chat"), Step();
        EXPECT_LT(map->UIPanelDepth(), chat->UIPanelDepth()) << mapFirst;
    }
}

TEST_F(DialogScreen, DialogsThatTakeTurnsInFrontDontClimb)
{
    for (const char* name : {"A", "B"})
        AddDialog(name, {{"ChangeLayerOnShow", true}});
    Rules(R"(<ExceptRejectList><I dlgName="A"/><I dlgName="B"/></ExceptRejectList>)");
    Begin();
    // These are ten openings. With one new depth for each, B would end near 10, so the layer left
    // by the hidden dialog has to be used again.
    for (int turn = 0; turn < 5; ++turn)
        for (const char* name : {"A", "B"})
            Open(name), Step();
    EXPECT_LT(UI().GetDialog("B")->UIPanelDepth(), 5);
}

TEST_F(DialogScreen, DialogsThatChangeTheirLayerComeBackInTheirOrder)
{
    for (const char* name : {"Shop", "Bag", "Mail"})
        AddDialog(name, {{"ChangeLayerOnShow", true}});
    AddDialog("Fight");
    Rules(R"(<ExceptRejectList><I dlgName="Fight"/></ExceptRejectList>)");
    Begin();
    const Panel mail = Open("Mail"), shop = Open("Shop"), bag = Open("Bag");
    Step();
    // Mail was at the bottom and moves to the front, which makes the order Shop, Bag, Mail.
    mail->Hide(), Open("Mail"), Step();
    Open("Fight"), Step();
    // The return after a cover is not a show that changes layers. Otherwise the order would depend
    // on which dialog happens to come back first.
    UI().CloseDialog("Fight", true), Step(2);
    EXPECT_LT(bag->UIPanelDepth(), mail->UIPanelDepth());
    EXPECT_LT(shop->UIPanelDepth(), bag->UIPanelDepth());
}

TEST_F(DialogScreen, WhatTheRulesWouldCloseStaysWhenItIsOpenedAgain)
{
    AddDialog("A", {{"TweenSetting", HIDES}}, {Tweens()}), AddDialog("B");
    Rules(R"(<RejectList><I dlgName="A"><RejectInfo dlgName="B" needRecover="false"/></I></RejectList>)");
    Begin();
    for (const bool atOnce : {true, false})
    {
        Open("B"), Open("A");
        Step(2);
        UI().CloseDialog("A", atOnce);
        // B is opened in the same frame as the close, while A is either gone or still leaving. The
        // rule may not catch B in either case, and the 30 frames let the hide tween run out before
        // the check.
        Open("B");
        Step(30);
        EXPECT_EQ(OnScreen(), "B") << atOnce;
    }
}

TEST_F(DialogScreen, FurtherInstancesDontMakeTheRulesForgetTheFirst)
{
    AddDialog("Notice"), AddDialog("Page");
    Rules(R"(<ExceptRejectList><I dlgName="Page"/></ExceptRejectList>)");
    Begin();
    // The second Notice is hidden on arrival. Both share a name, so a record kept by name alone
    // would lose one of them, and only one would return.
    Open("Notice"), Open("Page"), Open("Notice", true);
    EXPECT_EQ(OnScreen(), "Page");
    UI().CloseDialog("Page", true), Step();
    EXPECT_EQ(OnScreen(), "Notice Notice");

    const Panel first = Open("Page"), second = Open("Page", true), third = Open("Page", true);
    Step();
    // The later pages go in reverse order, and the first has to be on screen once they are gone.
    third->Close(), second->Close(), Step();
    EXPECT_TRUE(first->IsShow());
}

TEST_F(DialogScreen, ADialogThatHadToWaitHasItsCamera)
{
    AddDialog("Full"), AddDialog("A", {{"ChangeLayerOnShow", true}});
    Rules(R"(<ExceptRejectList><I dlgName="Full"/></ExceptRejectList>)");
    Begin();
    Open("Full");
    // A is asked for while Full keeps it off the screen. The camera has to be on when A finally
    // shows, not just when the call is made.
    const Panel a = UI().OpenDialog("A", false, true, true);
    UI().CloseDialog("Full", true);
    Step(2);
    EXPECT_TRUE(a->IsShow() && DlgRoot::Instance().Camera3D->GetNode()->IsActive());
}

TEST_F(DialogScreen, WhatLeftWithATweenComesBackInSightAndByTheRules)
{
    // The end value mirrors the start: group 0 rises from 0 to 1, group -4 falls from 1 to 0. Both
    // act on the same widget, so a hide leaves the window invisible or half faded until something
    // sets it right.
    const auto fade = [](int group, float from)
    {
        return Of("TweenAlpha",
                  {{"tweenGroup", group}, {"from", from}, {"to", 1 - from}, {"duration", 0.2}, {"enabled", false}});
    };
    const Json window = Part("Window", Json::array({Of("UIWidget"), fade(0, 0), fade(-4, 1)}));
    // With UseCache the panel outlives the close, so the one taken at the start of a round can
    // still be looked at in its end.
    AddDialog("A", {{"TweenSetting", HIDES}, {"UseCache", true}}, {window}), AddDialog("Full");
    Rules(R"(<ExceptRejectList><I dlgName="Full"/></ExceptRejectList>)");
    Begin();
    for (const int framesOfHide : {40, 2}) // in the second round the hide is taken back
        for (const bool closes : {false, true})
        {
            const Panel a = Open("A");
            Step(20);
            UI().HideDialog("A");
            Step(framesOfHide);
            if (closes)
                UI().CloseDialog("A", false);
            // Full opens first, so A has to obey its rule on return, even where A is merely taking
            // back a hide that is still running.
            Open("Full"), Open("A");
            Step(20);
            EXPECT_EQ(OnScreen(), "Full") << framesOfHide << closes;
            UI().CloseDialog("Full", true);
            Step(20);
            EXPECT_EQ(OnScreen(), "A") << framesOfHide << closes;
            EXPECT_EQ(a->Find("Window")->Get<engine::UIRect>()->alpha(), 1) << framesOfHide << closes;
        }
}

TEST_F(DialogScreen, TheTextureCameraIsTheGamesWhileItsViewHasNoLightOfItsOwn)
{
    Begin();
    DlgRoot& root = DlgRoot::Instance();
    const ZoCamera& camera = *ZoEngineRoot::ZoCamera();
    // Going back and forth shows that the camera is handed over in both directions. The last round
    // leaves it with the texture camera, so switching that off afterwards has something to undo.
    for (const bool hasOwnLight : {true, false, true, false})
    {
        root.Enable3DTextureCamera(true, hasOwnLight);
        EXPECT_EQ(camera.GetCurActiveCamera() == root.Camera3DTexture, !hasOwnLight);
    }
    root.Enable3DTextureCamera(false, false);
    EXPECT_NE(camera.GetCurActiveCamera(), root.Camera3DTexture);
}

TEST_F(DialogScreen, A3DViewIsWholeOnceItsDialogHasSlidIn)
{
    const auto at = [](const char* name) { return Json{{"node", name}}; };
    Json low = Part("Low", Json::array()), high = low;
    high["name"] = "High", high["position"] = {480, 540, 0};
    const Json view =
        Of("Dlg3DTextureViewSetting", {{"texture", at("View")}, {"bottomLeft", at("Low")}, {"topRight", at("High")}});
    const Json screen = Of("UITexture", {{"width", 1920}, {"height", 1080}});
    AddDialog("A", Json::object(), {low, high, Part("View", Json::array({view, screen}))});
    Begin();
    const Panel a = Open("A");
    const auto* const texture = a->Find("View")->Get<engine::UITexture>();
    // The dialog stands far to the right, far to the left and then in place. A cut-out computed
    // while it was off the screen has to be computed again at rest.
    for (const float x : {2000, -2000, 0})
        a->localPosition({x, 0, 0}), Step();
    // Low lies in the middle of the 1920 wide picture, at 960 / 1920 = 0.5, and High 480 further
    // right, at 1440 / 1920 = 0.75.
    EXPECT_FLOAT_EQ(texture->fillAmountXMin(), 0.5f);
    EXPECT_FLOAT_EQ(texture->fillAmountXMax(), 0.75f);
}

} // namespace
