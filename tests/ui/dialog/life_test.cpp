/*
 * Follows dialogs from opening to closing, through the cache and back, and checks the events their
 * scripts hear, what is on the screen and what stays in memory. Open runs part of the work at once
 * and leaves the rest to the next frame, so the number of frames between two calls is often the
 * very thing under test. Many tests close a cached dialog in the middle of something and open it
 * again, because the same object must then look newly made. Tests that change the screen's size
 * put it back to 1920 by 1080 for those that follow. The last test mixes all these calls at
 * random.
 */
#include "ui/dialog/dialoggame.h"

#include "camera/postfx/zoimageeffect.h"
#include "camera/zocamera.h"

namespace
{

using DialogLife = DialogGame;

TEST_F(DialogLife, AScriptHearsOfEachStageInOrder)
{
    AddDialog("A");
    Begin();
    const Panel panel = Open("A");
    // Everything up to Init happens inside Open. Show and PostInit come with the next frame, so a
    // script can still set up its dialog between the two.
    EXPECT_EQ(Heard(), "A.IsShowChanged(ft) A.Create A.added A.IsShowChanged(ft) A.IsShowChanged(tt) A.Init");
    Step();
    EXPECT_EQ(Heard(), "A.Show A.PostInit");
    // Opening a dialog that is already open gives back the same panel and sends no events, not
    // even in the next frame.
    EXPECT_EQ(Open("A"), panel);
    Step();
    EXPECT_EQ(Heard(), "");
    UI().CloseDialog("A", false);
    EXPECT_EQ(Heard(), "A.removed A.IsShowInHierarchyChanged(f) A.Hide A.IsShowChanged(ft) A.Release");
    // A dialog without a cache can't be shown again after it was closed. The handle is still valid
    // to ask, but a frame later it reports IsNull, and the prefab is released.
    EXPECT_FALSE(panel->Show());
    Step();
    EXPECT_EQ(Heard(), "");
    EXPECT_TRUE(panel->IsNull());
    EXPECT_EQ(References("Interface/Dialog/Phone/A.prefab"), 0);
    EXPECT_EQ(Complaints(), 0);
}

TEST_F(DialogLife, ACachedDialogComesBackAsItWasMadeUntilItsTimeIsUp)
{
    AddDialog("A", {{"UseCache", true}}, {Part("Sub", Json::array({Of("DlgChildSetting")}))});
    AddDialog("Kept", {{"UseCache", true}, {"NerverDestroy", true}});
    Begin();
    const Panel panel = Open("A");
    // A change made by hand: the cached copy must forget it, so Sub is on the screen again after
    // the next opening.
    panel->GetDlgDialog("Sub")->Hide();
    panel->Close();
    Open("Kept")->Close();
    Step();
    EXPECT_EQ(OnScreen(), "");
    // Reading the events also empties the record, so the A.Create found below belongs to the
    // second opening, although the panel is the same object.
    Heard();
    EXPECT_EQ(Open("A"), panel);
    EXPECT_TRUE(HasHeard("A.Create"));
    EXPECT_EQ(OnScreen(), "A Sub");

    panel->Close();
    // After 59 seconds the closed panel is still kept, and one second more removes it along with
    // its prefab. Kept goes through the same wait and stays, because of NerverDestroy.
    engine::Time::Advance(59);
    Step();
    EXPECT_EQ(UI().GetClosedDialog("A"), panel.Get());
    engine::Time::Advance(1);
    Step();
    EXPECT_TRUE(panel->IsNull());
    EXPECT_EQ(References("Interface/Dialog/Phone/A.prefab"), 0);
    EXPECT_EQ(UI().GetAllExistDialogNames(true), UIManager::Names{"Kept"});
    EXPECT_EQ(Complaints(), 0);
}

TEST_F(DialogLife, APressOnACachedDialogDoesNotClickInItsNextOpening)
{
    const Json button = Json::array({Of("UIWidget"), Of("BoxCollider", {{"size", {100, 100, 0}}}), Of("DlgButton")});
    AddDialog("Ask", {{"UseCache", true}}, {Part("Yes", button)});
    Begin();
    // Asking again closes the dialog at once and takes the same object from the cache, with a new
    // callback for the new question. The callback writes into the list that Heard reads.
    Lua(R"(function ask(question)
               ui:CloseDialog("Ask", true)
               ZoDialog.ZoDlgButton(open("Ask"), "Yes"):SetOnClickCallback(function() table.insert(heard, question) end)
           end ask "A")");
    Step(2), Heard();
    // The finger goes down in the middle of the screen, where the button's box of 100 by 100 lies.
    const auto press = [] { engine::InputFeed::FingerDown(0, engine::Screen::Size() / 2.0f), Step(); };
    const auto lift = [] { engine::InputFeed::FingerUp(0), Step(); };
    // The press begins on question A and the finger is lifted on question B. Neither may be
    // answered by that.
    press(), Lua("ask 'B'"), Step(2), Heard(), lift();
    EXPECT_EQ(Heard(), "");
    // A whole press in the second opening gives B alone. If the first opening's callback were
    // still attached, A would be heard too.
    press(), lift();
    EXPECT_EQ(Heard(), "B");
}

TEST_F(DialogLife, ABoxIsTickedInEachOpeningThoughItsScriptAsksForItOnlyAtTheEnd)
{
    const Json box = Json::array({Of("UIWidget"), Of("BoxCollider", {{"size", {100, 100, 0}}}), Of("DlgCheckBox")});
    AddDialog("Terms", {{"UseCache", true}}, {Part("Agree", box)});
    Begin();
    // The tick survives in the cached dialog, so the tap in the first opening sets it and the one
    // in the second clears it. A tap that was missed in either opening would give the wrong value.
    for (const std::string isTicked : {"true", "false"})
    {
        Lua("terms = open 'Terms'");
        Step(2);
        engine::InputFeed::FingerDown(0, engine::Screen::Size() / 2.0f), Step();
        engine::InputFeed::FingerUp(0), Step();
        // The script makes its wrapper only here, after the tap, so the box must have reacted
        // without one.
        Lua("assert(ZoDialog.ZoDlgCheckBox(terms, 'Agree'):IsChecked() == " + isTicked + ") terms:Close()");
    }
}

TEST_F(DialogLife, ACachedDialogFitsTheScreenThatHasChangedMeanwhile)
{
    const std::vector<Json> corner = {Part("Corner", Json::array({Of("UIAnchor", {{"side", "BottomLeft"}})}))};
    // Fresh has the same layout but no cache. It is laid out anew at each opening and serves as
    // the measure for A.
    AddDialog("A", {{"UseCache", true}}, corner), AddDialog("Fresh", Json::object(), corner);
    Begin();
    const auto corners = []
    {
        const Panel a = Open("A"), fresh = Open("Fresh");
        Step(2);
        const auto placeOf = [](const Panel& panel)
        { return panel->GetStellet()->Find("Corner")->GetTransform().LocalPosition(); };
        EXPECT_LT(glm::distance(placeOf(a), placeOf(fresh)), 0.1f) << engine::ToText(placeOf(a));
        fresh->Close();
        return a;
    };
    // A is closed or hidden first and the screen is resized while it is away, so it must catch up
    // when it is opened again. Going to 1440 and back to 1920 tries both directions.
    for (const auto leave : {&ZoDlgPanel::Close, &ZoDlgPanel::Hide})
        for (const int width : {1440, 1920})
        {
            (*corners().*leave)();
            Step();
            engine::Screen::Resize(width, 1080);
            Step(2);
            corners();
        }
}

TEST_F(DialogLife, AWindowIsSeenWholeAlsoAfterThePhoneWasUnfoldedOrFolded)
{
    AddDialog("A", {}, {Part("Window", Json::array({Of("UIWidget", {{"width", 1900}, {"height", 1060}})}))});
    Begin();
    Open("A");
    // The window nearly fills 1920 by 1080. On 2208 by 1768 a scale that kept 1080 units of height
    // would show only about 1349 units of width, too few for 1900. On 2400 by 1080 a scale that
    // kept 1920 units of width would show 864 of height, too few for 1060. So the scale must
    // follow the tighter side in each case.
    for (const engine::vec2 size : {engine::vec2(2208, 1768), engine::vec2(2400, 1080)})
    {
        engine::Screen::Resize(static_cast<int>(size.x), static_cast<int>(size.y)), Step(2);
        const engine::Corners corners = engine::Node::FindInWorld("Window")->Get<engine::UIWidget>()->worldCorners();
        for (const engine::vec3& corner : corners)
        {
            // Pixels divided by the screen's size give 0 to 1 for whatever is visible, so clamping
            // to that range must change nothing.
            const engine::vec2 seen = engine::vec2(DlgRoot::Instance().Camera2D->WorldToScreen(corner)) / size;
            EXPECT_EQ(seen, glm::clamp(seen, 0.0f, 1.0f)) << size.x;
        }
    }
    engine::Screen::Resize(1920, 1080);
}

TEST_F(DialogLife, TheCornerOfAPartThatStretchesWithTheScreenStaysInItsPlace)
{
    const auto edge = [](float share) { return Json{{"target", {{"node", ""}}}, {"relative", share}}; };
    // The part reaches from the middle to the right edge and follows its anchors only when it is
    // enabled. Its corner must still end up at the corner of the screen.
    const Json half = Of(
        "UIWidget",
        {{"leftAnchor", edge(0.5f)}, {"rightAnchor", edge(1)}, {"topAnchor", edge(1)}, {"updateAnchors", "OnEnable"}});
    const Json corner = Part("Corner", Json::array({Of("UIAnchor", {{"side", "TopRight"}})}));
    // The same part once more, but inactive at first, so that its anchors are worked out only when
    // it is turned on after the opening.
    Json late = Part("Late", Json::array({half}), Json::array({corner}));
    late["active"] = false;
    AddDialog("A", {{"UseCache", true}}, {Part("Half", Json::array({half}), Json::array({corner})), late});
    Begin();
    const auto expectCorners = [](const Panel& panel, int width)
    {
        Step(2);
        const engine::Node* const root = panel->GetStellet();
        for (const char* const part : {"Half/Corner", "Late/Corner"})
        {
            // Measured in the dialog's own space, so it doesn't matter where the stretched parent
            // has its centre. For a width of 1920 the corner is at (960, 540), for 2400 at (1200,
            // 540).
            const engine::vec3 place = root->GetTransform().ToLocal(root->Find(part)->GetTransform().Position());
            EXPECT_LT(glm::distance(place, {width / 2, 540, 0}), 1) << part << engine::ToText(place);
        }
    };
    const Panel panel = Open("A");
    Step();
    panel->GetStellet()->Find("Late")->Activate(true);
    expectCorners(panel, 1920);
    engine::Screen::Resize(2400, 1080);
    expectCorners(panel, 2400);
    // Resized while the dialog lies in the cache. The next opening must not keep the corner at
    // 1200.
    panel->Close();
    engine::Screen::Resize(1920, 1080);
    Step(2);
    expectCorners(Open("A"), 1920);
}

TEST_F(DialogLife, AnAnchoredPartIsInPlaceOnceItsDialogHasGrown)
{
    const Json corner = Part("Corner", Json::array({Of("UIAnchor", {{"side", "TopRight"}})}));
    const Json stretching = Of("UIWidget", {{"rightAnchor", {{"target", {{"node", ""}}}, {"relative", 1}}}});
    const Json grow = Of("TweenScale", {{"from", {0, 0, 0}}, {"duration", 0.2}, {"enabled", false}});
    // The tween has to sit on the dialog's root, beside DlgPanelSetting, so the prefab is written
    // out by hand.
    files["Interface/Dialog/Phone/A.prefab"] =
        Part("A", Json::array({Of("UIPanel"), Of("DlgPanelSetting", {{"UseCache", true}}), grow}),
             Json::array({corner, Part("Bar", Json::array({stretching}), Json::array({corner}))}))
            .dump();
    Begin();
    for (const int frames : {20, 3, 20}) // the second time it is closed while it grows
    {
        const Panel panel = Open("A");
        Step(frames);
        const engine::Node* const root = panel->GetStellet();
        // The place is taken relative to the growing root, which cancels its scale. That is why
        // Corner can be checked even after 3 frames.
        const auto expectInPlace = [root](const char* part)
        {
            const engine::vec3 place = root->GetTransform().ToLocal(root->Find(part)->GetTransform().Position());
            EXPECT_LT(glm::distance(place, {960, 540, 0}), 1) << part << engine::ToText(place);
        };
        expectInPlace("Corner");
        if (frames == 20) // until then the bar reaches beyond its dialog, to the edge of the screen
            expectInPlace("Bar/Corner");
        UI().CloseDialog("A", true);
        Step();
    }
}

TEST_F(DialogLife, AnAnchoredPartThatIsFirstShownOnTheWayInKeepsItsPlace)
{
    // The window comes up from 900 units below, and the page inside it is first shown by the Show
    // handler, while the window is still moving. A place worked out then and kept would be wrong
    // once the window has arrived.
    const Json slide = Of("TweenPosition", {{"from", {0, -900, 0}}, {"duration", 0.2}});
    const Json corner = Part("Corner", Json::array({Of("UIAnchor", {{"side", "TopRight"}})}));
    Json page = Part("Page", Json::array({Of("UIWidget")}), Json::array({corner}));
    page["active"] = false;
    AddDialog("A", {{"UseCache", true}}, {Part("Window", Json::array({slide}), Json::array({page, corner}))});
    Begin();
    Lua("on.A = {Show = function(dialog) ZoDialog.ZoDlgWidget(dialog, 'Window/Page'):Show() end}");
    for (const bool isHiddenOnTheWay : {false, true})
    {
        const Panel panel = Open("A");
        Step(5);
        const engine::Node* const root = panel->GetStellet();
        const engine::vec3 shown =
            root->GetTransform().ToLocal(root->Find("Window/Page/Corner")->GetTransform().Position());
        EXPECT_LT(glm::distance(shown, {960, 540, 0}), 100) << engine::ToText(shown); // a frame behind its dialog
        root->Find("Window/Corner")->GetTransform().LocalPosition({700, 300, 0});     // as a script may do
        // Hiding and showing again breaks into the tween, and the page's corner must still get to
        // its place.
        if (isHiddenOnTheWay)
            panel->Hide(), panel->Show();
        Step(20);
        // The window has arrived by now, so the local position can be compared directly with the
        // screen's corner. The other corner must still be where it was put by hand, at 700, and
        // not be pulled back to its anchor.
        const engine::vec3 place = root->Find("Window/Page/Corner")->GetTransform().LocalPosition();
        EXPECT_LT(glm::distance(place, {960, 540, 0}), 1) << engine::ToText(place);
        EXPECT_EQ(root->Find("Window/Corner")->GetTransform().LocalPosition().x, 700);
        // Leaves the page hidden, so that in the next opening it is again the Show handler that
        // turns it on.
        root->Find("Window/Page")->Activate(false);
        panel->Close();
        Step();
    }

    const Panel panel = Open("A");
    // The same interruption by way of Reject and Recover instead of Hide and Show.
    Step(5), panel->Reject(), Step(5), panel->Recover(), Step(20);
    engine::Transform& late = panel->GetStellet()->Find("Window/Page/Corner")->GetTransform();
    EXPECT_LT(glm::distance(late.LocalPosition(), {960, 540, 0}), 1) << engine::ToText(late.LocalPosition());
    // Once the window stands still, nothing may go on moving the corner back to its anchor.
    late.LocalPosition({700, 300, 0}), Step(2);
    EXPECT_EQ(late.LocalPosition().x, 700) << "its script can't move it";
}

TEST_F(DialogLife, WhatSlidesInToWhereItStandsGetsThere)
{
    // With toUseCurrent the tween ends wherever the part stands when it starts. If a close on the
    // way left the part at, say, 700, the next opening would slide it to 700 instead of 0.
    const Json slide =
        Of("TweenPosition", {{"from", {1500, 0, 0}}, {"toUseCurrent", true}, {"duration", 0.2}, {"enabled", false}});
    Json page = Part("Page", Json::array({slide})); // hidden until a script turns to it
    page["active"] = false;
    AddDialog("A", {{"UseCache", true}}, {Part("Window", Json::array({slide})), page});
    Begin();
    for (const int frames : {3, 20}) // the first time it is closed on its way
    {
        const Panel panel = Open("A");
        Step(frames);
        // After 3 frames both parts must be on their way, and after 20 both must be at 0. Page
        // stays inactive throughout, yet its position is expected to move as well.
        for (const char* const part : {"Window", "Page"})
            EXPECT_EQ(panel->GetStellet()->Find(part)->GetTransform().LocalPosition().x == 0, frames == 20) << part;
        UI().CloseDialog("A", true);
        Step();
    }
}

TEST_F(DialogLife, WhatSlidesInGetsThereWhateverTweensItsScriptPlaysOrStops)
{
    const Json slide =
        Of("TweenPosition", {{"from", {1500, 0, 0}}, {"toUseCurrent", true}, {"duration", 0.2}, {"enabled", false}});
    const Json flash = Of("TweenScale", {{"tweenGroup", 5}, {"duration", 0.2}, {"enabled", false}});
    AddDialog("A", {{"UseCache", true}}, {Part("Window", Json::array({slide, flash}))});
    Begin();
    // Each script meddles with the tweens while the window is still sliding in: one plays another
    // group, the other stops them all. Then the dialog is closed at once, and the next opening
    // must still bring the window to 0.
    for (const char* const script : {"PlayTween(5, true, function() hasFlashed = true end)", "StopAllTween(false)"})
    {
        Open("A"), Step(3), Lua("open('A'):" + std::string(script)), UI().CloseDialog("A", true);
        const Panel panel = Open("A");
        Step(20);
        EXPECT_EQ(panel->GetStellet()->Find("Window")->GetTransform().LocalPosition().x, 0) << script;
        UI().CloseDialog("A", true);
    }
    // The flash was cut off by the close, so its callback must not come later, not even while the
    // same object is open again.
    Lua("assert(not hasFlashed, 'it was closed before')");
}

TEST_F(DialogLife, WhatSlidesInAndOutIsInPlaceWheneverItWasClosed)
{
    // Both tweens take one of their ends from the current position. The slide in ends where the
    // window stands, and the slide out, in group -4, starts from there and leaves it at -1500.
    // Either could make a wrong place permanent if the original one weren't restored.
    const Json in =
        Of("TweenPosition", {{"from", {1500, 0, 0}}, {"toUseCurrent", true}, {"duration", 0.2}, {"enabled", false}});
    const Json out = Of(
        "TweenPosition",
        {{"tweenGroup", -4}, {"fromUseCurrent", true}, {"to", {-1500, 0, 0}}, {"duration", 0.1}, {"enabled", false}});
    AddDialog("A", {{"UseCache", true}, {"TweenSetting", HIDES}}, {Part("Window", Json::array({in, out}))});
    Begin();
    // Tries a close after each number of frames from 0 to 14, from before the slide in has begun
    // until it is over. The 20 frames after Close let the slide out finish before the dialog is
    // opened again.
    for (int frames = 0; frames < 15; ++frames)
    {
        const Panel panel = Open("A");
        Step(frames), panel->Close(), Step(20);
        Open("A"), Step(20);
        EXPECT_EQ(panel->GetStellet()->Find("Window")->GetTransform().LocalPosition().x, 0) << frames;
        UI().CloseDialog("A", true);
    }
}

/// The event comes after the frame's own pass over the anchors.
TEST_F(DialogLife, ADialogThatAnEventOpensFitsTheScreenInThatVeryFrame)
{
    // Edge is anchored to Corner, which is itself anchored to the screen. Corner has to be placed
    // first, or Edge takes over its old position.
    AddDialog("A", {{"UseCache", true}},
              {Part("Top", Json::array({Of("UIAnchor", {{"side", "TopRight"}})})),
               Part("Left", Json::array({Of("UIAnchor", {{"side", "Left"}})})),
               Part("Corner", Json::array({Of("UIAnchor", {{"side", "BottomLeft"}})})),
               Part("Edge", Json::array({Of("UIWidget", {{"rightAnchor", {{"target", {{"node", "Corner"}}}}}})}))});
    AddDialog("Opener");
    Begin();
    Lua("on.Opener = {Show = function() open 'A' end}");
    // From the second round on, A comes from the cache with the places of the former width, so
    // leftovers would show in its first frame.
    for (const int width : {1920, 1440, 1920})
    {
        engine::Screen::Resize(width, 1080);
        Step(2);
        Open("Opener");
        Step();
        const auto places = []
        {
            std::vector<engine::vec3> found;
            for (const engine::Ref<engine::Node>& part : UI().GetDialog("A")->GetStellet()->Children())
                found.push_back(part->GetTransform().LocalPosition());
            return found;
        };
        // Taken after a single frame and compared exactly with the places two frames later. A part
        // that settled late would differ.
        const auto first = places();
        Step(2);
        EXPECT_EQ(first, places()) << width;
        UI().CloseAllDialog();
        Step();
    }
}

TEST_F(DialogLife, ASubDialogThatClosesItselfIsGoneUntilTheNextOpening)
{
    for (const bool caches : {false, true})
        AddDialog(caches ? "Cached" : "Plain", {{"UseCache", caches}},
                  {Part("Sub", Json::array({Of("DlgChildSetting")}))});
    Begin();
    for (const std::string name : {"Cached", "Plain"})
    {
        const Panel panel = Open(name);
        Step();
        Heard();
        panel->GetDlgDialog("Sub")->Close();
        Step();
        EXPECT_EQ(OnScreen(), name);
        // The sub-dialog goes through the events of a close, but without a removed event like the
        // one its dialog gets.
        EXPECT_EQ(Heard(), "Sub.IsShowInHierarchyChanged(f) Sub.Hide Sub.IsShowChanged(ft) Sub.Release");
        // The dialog itself has to be closed and opened again to bring Sub back, whether it comes
        // from the cache or is made anew.
        panel->Close();
        Open(name);
        Step();
        EXPECT_EQ(OnScreen(), name + " Sub");
        UI().CloseAllDialog();
    }
    EXPECT_EQ(Complaints(), 0);
}

TEST_F(DialogLife, ASubDialogHearsOfEachHideOfItsDialogOnce)
{
    for (const bool caches : {false, true})
        AddDialog(caches ? "Cached" : "Plain", {{"UseCache", caches}},
                  {Part("Sub", Json::array({Of("DlgChildSetting")}))});
    Begin();
    Lua("hides = 0 on.Sub = {Hide = function() hides = hides + 1 end}");
    for (const std::string name : {"Cached", "Plain"})
    {
        // Closed before the frame in which Show would be heard, and still Hide must come exactly
        // once.
        Open(name)->Close(); // before the frame's end
        Lua("assert(hides == 1, hides) hides = 0");
        const Panel panel = Open(name);
        Step();
        panel->Hide();
        Lua("assert(hides == 1, hides)");
        panel->Show();
        Step();
        // The count goes on from the hide above: that one makes 1, and closing after another Show
        // makes 2. A dialog that passed its close on twice would give 3.
        panel->Close();
        Lua("assert(hides == 2, hides) hides = 0");
    }
    EXPECT_EQ(Complaints(), 0);
}

TEST_F(DialogLife, ASubDialogThatClosesOrHidesItselfWhileItIsMadeMayStayAtTheNextOpening)
{
    AddDialog("A", {{"UseCache", true}}, {Part("Sub", Json::array({Of("DlgChildSetting")}))});
    Begin();
    for (const std::string leave : {"Close", "Hide"})
    {
        Lua("on.Sub = {Create = function(dialog) dialog:" + leave + "() end}");
        // The first two openings, one newly made and one from the cache, run the handler and lose
        // Sub. For the third the handler is gone, and Sub must be back: having left earlier may
        // not stick to the cached object.
        for (const char* const seen : {"A", "A", "A Sub"})
        {
            if (std::string_view(seen) != "A")
                Lua("on.Sub = nil");
            Open("A");
            Step();
            EXPECT_EQ(OnScreen(), seen) << leave;
            UI().CloseDialog("A", true);
        }
    }
    EXPECT_EQ(Complaints(), 0);
}

TEST_F(DialogLife, ACloseThatWaitsForItsTweenCanBeTakenBackOrOvertaken)
{
    AddDialog("A", {{"UseCache", true}, {"TweenSetting", HIDES}}, {Tweens()});
    Begin();
    const Panel panel = Open("A");
    EXPECT_EQ(panel->ShowState(), UIShowState::PlayOpen);
    Step(15);
    EXPECT_EQ(panel->ShowState(), UIShowState::Show);

    panel->Close();
    Step(3);
    // While the hide tween runs, the dialog counts as closed and not shown but can still be seen.
    EXPECT_TRUE(panel->IsClosed() && !panel->IsShow() && OnScreen() == "A");
    // Show takes the close back and stops the tweens of group -4. Otherwise the end of the tween
    // would still finish the close.
    panel->Show();
    EXPECT_FALSE(panel->IsPlayingTween(-4));
    // Longer than a closed dialog is kept. If the withdrawn close had left its time running, the
    // dialog would be lost here.
    engine::Time::Advance(61);
    Step(30);
    EXPECT_EQ(UI().GetDlgPanel("A"), panel.Get());
    EXPECT_EQ(OnScreen(), "A");

    // The later Hide wins over the waiting close: the panel stays registered and ends up hidden,
    // not closed.
    panel->Close();
    panel->Hide();
    Step(30);
    EXPECT_EQ(UI().GetDlgPanel("A"), panel.Get());
    EXPECT_EQ(panel->ShowState(), UIShowState::Hide);

    // Opened again during the hide tween, the close is first finished, so Release is heard before
    // Create on the same object. An event that isn't found gives npos, so a missing Release fails
    // as well.
    Open("A")->Close();
    Heard();
    EXPECT_EQ(Open("A"), panel);
    const std::string events = Heard();
    EXPECT_LT(events.find("A.Release"), events.find("A.Create"));
    EXPECT_EQ(Complaints(), 0);
}

TEST_F(DialogLife, AHideTweenHasATimeLimit)
{
    // The limit of 0.09 seconds falls between the fourth and the fifth frame. The dialog isn't
    // cached, so it is destroyed when the time is up.
    AddDialog("A", {{"TweenSetting", {{"PlayWhenHide", true}, {"MaxHideTime", 0.09}}}}, {Tweens()});
    Begin();
    const Panel panel = Open("A");
    Step();
    panel->Close();
    Step(4);
    EXPECT_EQ(OnScreen(), "A");
    Step();
    EXPECT_TRUE(panel->IsNull());
}

TEST_F(DialogLife, AnExtraInstanceLeavesTheRegisteredOneAlone)
{
    AddDialog("A", {{"UseCache", true}});
    Begin();
    // The second argument asks for another instance instead of the one that is already open.
    const Panel first = Open("A"), extra = Open("A", true);
    EXPECT_EQ(OnScreen(), "A A");
    Heard();
    extra->Close();
    Step();
    // Only the registered panel belongs to the manager's list. Closing the extra one sends no
    // removed event, and it is destroyed instead of being cached in spite of UseCache.
    EXPECT_FALSE(HasHeard("removed"));
    EXPECT_TRUE(extra->IsNull());
    EXPECT_EQ(UI().GetDlgPanel("A"), first.Get());
    EXPECT_FALSE(UI().GetClosedDialog("A"));

    // Destroyed without a Close, the first panel must not be handed out again by its name.
    first->DestroyStellet();
    EXPECT_NE(Open("A"), first);
    Step();
    EXPECT_EQ(OnScreen(), "A");
}

TEST_F(DialogLife, WhatCannotBeMadeIsOneLineAndNothingOnTheScreen)
{
    files["Interface/Dialog/Phone/Bare.prefab"] = R"({"name": "Bare"})";
    AddDialog("A");
    Begin();
    // Counted beforehand, so that a half-made dialog left under the root would be noticed.
    const int below = DlgRoot::Instance().GetNode()->ChildCount();
    // All four attempts run only if each one fails, and the counts below confirm it: a missing
    // prefab, one without DlgPanelSetting, a blank name and a type that doesn't match.
    EXPECT_FALSE(Open("Missing") || Open("Bare") || Open(" ") || UI().OpenDialog("A", false, false, false));
    for (const char* text :
         {"Cannot find ui path : ", "no script 'DlgPanelSetting'", "is null or empty", "type is not"})
        EXPECT_EQ(log.Count(text), 1) << text;
    EXPECT_EQ(DlgRoot::Instance().GetNode()->ChildCount(), below);
    EXPECT_EQ(References("Interface/Dialog/Phone/Bare.prefab"), 0);

    // An error in a handler is logged once and doesn't keep the dialog from being shown.
    Lua("on.A = {Create = function() error('broken') end}");
    EXPECT_TRUE(Open("A")->IsShow());
    EXPECT_EQ(log.Count("broken"), 1);
}

TEST_F(DialogLife, APadTakesItsOwnLayoutWhereThereIsOne)
{
    AddDialog("A"), AddDialog("A", Json::object(), {}, "Pad"), AddDialog("B");
    Begin();
    engine::Screen::Resize(1024, 768);
    // The choice between Pad and Phone is made here and not on resizing, so this call is needed
    // after each change, also after the one that restores the screen below.
    UIAdapter::InitUIAdapter();
    EXPECT_EQ(Open("A")->PrefabPath(), Path("Interface/Dialog/Pad/A.prefab"));
    // There is no Pad layout for B, so the Phone one is taken, and without a complaint.
    EXPECT_EQ(Open("B")->PrefabPath(), Path("Interface/Dialog/Phone/B.prefab"));
    EXPECT_EQ(Complaints(), 0);
    engine::Screen::Resize(1920, 1080);
    UIAdapter::InitUIAdapter();
}

// Scripts open, show, hide and close at random, also from inside the events and during the tweens.
TEST_F(DialogLife, NoOrderOfCallsLosesADialogOrLeavesAnythingBehind)
{
    const Json sub = Part("Sub", Json::array({Of("DlgChildSetting")}));
    // B and D are cached, A and C are not. C and D also have the tweens, so each of the four
    // stands for a different combination.
    for (int kind = 0; kind < 4; ++kind)
        AddDialog(std::string(1, static_cast<char>('A' + kind)),
                  {{"UseCache", kind % 2 == 1},
                   {"TweenSetting", HIDES},
                   {"WithBackground", true},
                   {"BackgroundSetting", {{"BackgroundEffect", "Blur"}}}},
                  kind < 2 ? std::vector{sub} : std::vector{sub, Tweens()});
    // A pushes B aside until A has gone and C for good, so some dialogs also vanish and return
    // without being asked to.
    files["Config/UIRejectConf.xml"] = R"(<Root><ExceptRejectList><I dlgName="D"/></ExceptRejectList><RejectList>
        <I dlgName="A"><RejectInfo dlgName="B"/><RejectInfo dlgName="C" needRecover="false"/></I></RejectList></Root>)";
    Begin();
    // The seed is fixed, so a failing round can be repeated. Handlers call meddle again from
    // inside events, up to three levels deep. Choices 1 and 2 open, 3 shows, 4 hides, 5 and 6
    // close, 7 closes immediately and 8 empties the cache. The table sometimes answers to whatever
    // event name is looked up, and its handlers act about once in ten calls.
    Lua(R"(
        math.randomseed(7)
        local depth = 0
        function meddle(dialog)
            if calm or depth > 2 then return end
            depth = depth + 1
            local name = ({"A", "B", "C", "D"})[math.random(4)]
            local panel = dialog or ui:GetDlgPanel(name) or ui:GetClosedDialog(name)
            local choice = math.random(8)
            if choice <= 2 or not panel then open(choice == 1 and dialog and dialog.PanelName or name)
            elseif choice == 8 then ui:ReleaseAllCachePanel()
            elseif choice == 3 then if panel == ui:GetDlgPanel(panel.PanelName) or panel == ui:GetClosedDialog(panel.PanelName) then panel:Show() end
            elseif choice == 4 then if not panel:IsClosed() then panel:Hide() end
            else panel[({"Close", "Close", "CloseImmediately"})[choice - 4]](panel) end
            depth = depth - 1
        end
        local sometimes = setmetatable({}, {__index = function()
            return function(dialog) if math.random(10) == 1 then meddle(math.random(2) == 1 and dialog.PanelName and dialog or nil) end end
        end})
        on = {A = sometimes, B = sometimes, C = sometimes, D = sometimes}
        function finish() calm = true ui:CloseAllDialogBut({}) ui:ReleaseAllCachePanel() told() end)");
    // finish sets calm first, so no handler opens anything while all is being closed. The 30
    // frames let hide tweens run out, and the second finish with two collections takes what was
    // released only after the sweep.
    const auto leftOver = []
    {
        Lua("finish()");
        Step(30);
        script::References::Sweep();
        Lua("finish() collectgarbage() collectgarbage() calm = false");
        Step(2);
        return std::tuple(engine::Object::CountInMemory(), script::References::All().size());
    };
    // Each dialog is opened once before the first count, so that whatever is created on first use
    // and then kept isn't taken for a leak.
    Lua("calm = true for _, name in ipairs {'A', 'B', 'C', 'D'} do open(name):CloseImmediately() end");
    const auto before = leftOver();

    for (int round = 0; round < 3000; ++round)
    {
        Lua("told() meddle() meddle()");
        Step(1, 0.05);
        // Goes from the nodes back to the panels. One that is neither waiting to close nor
        // registered under its name would be an orphan that nobody can close.
        for (const DlgPanelSetting* setting : DlgRoot::Instance().GetNode()->GetAllBelow<DlgPanelSetting>())
        {
            const auto* const panel = static_cast<ZoDlgPanel*>(setting->GetObject());
            ASSERT_TRUE(panel->IsWaitingToClose() || UI().GetDlgPanel(panel->PanelName()) == panel) << round << Heard();
            // A dialog found here must be shown or be on its way out.
            ASSERT_TRUE(panel->IsShow() || panel->ShowState() == UIShowState::PlayHide) << round << Heard();
        }
        // The check in the other direction: what the manager lists as shown must be visible and
        // still have its Lua table.
        for (const Panel& panel : UI().GetAllShownPanels())
            ASSERT_TRUE(panel->IsShowInHierarchy() && panel->GetLuaTable()) << round << Heard();
    }
    // After 3000 rounds the numbers of objects and script references must be exactly those from
    // before, and the blur and the prefabs must be gone too.
    EXPECT_EQ(leftOver(), before);
    EXPECT_FALSE(ZoEngineRoot::ZoCamera()->ImageEffect()->isBlur());
    for (const char* file : {"Phone/A", "Phone/B", "Phone/C", "Phone/D", "DynWidget/DlgBackground"})
        EXPECT_EQ(References("Interface/Dialog/" + std::string(file) + ".prefab"), 0) << file;
    EXPECT_EQ(Complaints(), 0) << log.Lines().back().text;
}

} // namespace
