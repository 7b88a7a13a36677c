/*
 * Calls the UI helpers, some directly and some through Lua as scripts do, and checks their results
 * on live nodes, files and a local web server. Coroutines, flights and full screen widgets need
 * frames to pass before their result can be read, while markup and paths answer at once. The host
 * activity and the screen size are process-wide, so tests that install a host take it away at the
 * end.
 */
#include "ui/scriptstage.h"
#include "web/httpserver.h"

#include "engine/core/file.h"
#include "engine/services/standinhost.h"
#include "ui/controls/widgets/zodlgtexture.h"
#include "ui/dialog/effects/uieffectsetting.h"
#include "ui/tools/uiwidgettofullscreen.h"
#include "ui/tools/zouitools.h"

#include <thread>

namespace
{

using UITools = ScriptStage;

// The helpers accept broken markup: an unreadable colour gives opaque white, an unknown tag stays
// as plain text, and a link that isn't closed isn't counted.
TEST_F(UITools, ReadAndWriteMarkup)
{
    // Is raises its error at level 2, so a failure names the line of the check and not Is itself.
    // Stripping goes on until no tag is left: "[[b]b]x" loses the inner [b], becomes "[b]x" and
    // then "x". The input with 100000 nested brackets has to be done at once, which rules out a
    // new pass over the text for each level. select(2, ...) skips the first result, which says
    // whether the name could be read.
    Lua(R"lua(
        local function Is(actual, wanted) if actual ~= wanted then error(tostring(actual), 2) end end
        local function Channels(c) return table.concat({c.r, c.g, c.b, c.a}, " ") end
        Is(tools.GetColorString(Color32(255, 128, 0)), "[ff8000]")
        for text, channels in pairs({["[ff8000]"] = "255 128 0 255", ff800080 = "255 128 0 128",
                                     ["[FF800080]"] = "255 128 0 128", ff80 = "255 255 255 255",
                                     [""] = "255 255 255 255", ["-f800080"] = "255 255 255 255"}) do
            Is(Channels(tools.CovertStringToColor32(text)), channels)
        end
        Is(tools.GetInheritSimbol("a[b][no][ff0000]b[/b]["), "[b][ff0000][/b]")
        Is(tools.StripSymbols("[[b]b]x"), "x")
        Is(tools.StripSymbols(("["):rep(1e5) .. ("b]"):rep(1e5)), "") -- at once
        Is(tools.RemoveNewLine("a\\nb\nc"), "abc")

        Is(tools.GetTextByPlatfrom(" ##a:one^default:two", "A:"), "one")
        Is(tools.GetTextByPlatfrom(" ##a:one^default:two", "B:"), "one") -- the first choice stays
        Is(tools.GetTextByPlatfrom("##A:one^DEFAULT:two", "B:"), "two")
        Is(tools.GetTextByPlatfrom("##A:one", nil), "##A:one")

        local links = "[url=a]1[/url] [url=b]2[/url]"
        Is(tools.GetUrlNumInString(links .. "[url=c]"), 2)
        Is(tools.GetUrl(links), "b")
        Is(tools.GetUrl(links .. "[url=c]"), nil)
        Is(tools.GetStartUrl(links), "[url=a]1[/url]")

        for text, wanted in pairs({["word   [b][/b]"] = "word[b][/b]", ["word [b] [/b]"] = "word [b][/b]",
                                   ["word\226\128\137\t[b]"] = "word[b]", [" word [no] "] = "word [no]",
                                   ["]"] = "]", ["[b][/b]"] = "[b][/b]"}) do
            Is(tools.RemoveLastSpaceNearBySymbol(text), wanted)
        end

        Is(table.concat({select(2, tools.GetAnimSpriteInfo("a_b_17"))}, " "), "17 a_b_")
        Is(tools.GetAnimSpriteInfo("abc_x"), false)
        Is(table.concat({select(2, tools.GetAnimTextureInfo("a_01.b_2 .png"))}, " "), "1 a_{0}.b_{0}.png")
    )lua");
}

TEST_F(UITools, MeasureTheDeviceOnceAndAWindowAgain)
{
    auto host = std::make_unique<engine::StandInHost>();
    host->Answer("SDKGetScreenWidth", 1080);
    host->Answer("SDKGetScreenHeight", 2400);
    engine::HostActivity::Current(std::move(host));
    engine::Screen::Resize(1280, 720);
    // The device reports 1080 by 2400, upright. Its short side becomes the height, and the
    // window's shape gives the width: 1080 * 1280 / 720 = 1920.
    ZoUITools::InitScreenWidthAndHeight();
    EXPECT_EQ(ZoUITools::GetScreenOriWidth(), 1920);
    EXPECT_EQ(ZoUITools::GetScreenOriHeight(), 1080);
    EXPECT_EQ(log.Count("GetScreenOriHeight > android 1080"), 1);

    // This host has no answers for the screen size, so the measures come from the window.
    engine::HostActivity::Current(std::make_unique<engine::StandInHost>());
    engine::Screen::Resize(800, 600);
    ZoUITools::ResetScreenSafeWidthHeight();
    EXPECT_EQ(ZoUITools::GetScreenOriWidth(), 800);
    engine::HostActivity::Current(nullptr);
}

TEST_F(UITools, NameNodesAndKeepTheFirstNameOfALivingOne)
{
    engine::Node *top = panel->GetNode(), *child = NodeAt({}), *grandchild = NodeAt({}, child);
    child->Name("a\"");
    grandchild->Name("b");
    // The quote in the name a" is left out of the path.
    EXPECT_EQ(ZoUITools::GetStelletPath(grandchild, top, false), "a/b");
    EXPECT_EQ(ZoUITools::GetStelletPath(top, top, false), "#PATH_SELF");
    grandchild->Name("renamed");
    child->Activate(false);
    for (int i = 0; i < 1000; ++i) // the cache is thinned out meanwhile
    {
        engine::Node* const passing = NodeAt({});
        ZoUITools::GetHierarchy(passing, true);
        engine::DestroyNow(passing);
    }
    // The grandchild was renamed, but its first name b stays as long as it lives, even after a
    // thousand other nodes went through the cache. Without a top node the path starts at the root.
    EXPECT_EQ(ZoUITools::GetStelletPath(grandchild, nullptr, true), "root/panel/a/b");
}

TEST_F(UITools, WakeAnInactiveTreeAndLeaveItAsItWas)
{
    struct Sleeper : engine::Component
    {
        void Created() { isCreated = true; }
        bool isCreated = false;
    };
    engine::Node* const node = NodeAt({3, 4});
    NodeAt({});
    // Switched off before the Sleeper is added; otherwise Created could run at once and the check
    // below would prove nothing.
    node->Activate(false);
    const Sleeper* const sleeper = NodeAt({}, node)->Add<Sleeper>();
    ZoUITools::MakeSureStelletAwake(node);
    EXPECT_TRUE(sleeper->isCreated);
    EXPECT_FALSE(node->IsActiveItself());
    EXPECT_EQ(node->Parent(), panel->GetNode());
    EXPECT_EQ(node->GetTransform().LocalPosition(), vec3(3, 4, 0));
}

TEST_F(UITools, CleanALayout)
{
    panel->depth(5);
    std::vector<engine::UIPanel*> panels;
    for (const int depth : {10, 3, 7})
        panels.emplace_back(Add<engine::UIPanel>())->depth(depth);
    auto* const picture = Add<engine::UITexture>();
    picture->mainTexture(texture);
    picture->GetTransform().LocalPosition({10.4f, 2.5f, 0});
    // The collider is destroyed by the cleaning. The Ref then reads as empty, where a plain
    // pointer would dangle.
    const Ref<engine::MeshCollider> collider = Add<engine::MeshCollider>();

    // A node of this name is left as it is, and the result says that nothing changed.
    panel->GetNode()->Name("DlgUpdate");
    EXPECT_FALSE(ZoUITools::RemoveAttachRes(panel->GetNode()));
    panel->GetNode()->Name("DlgBag");
    EXPECT_TRUE(ZoUITools::RemoveAttachRes(panel->GetNode()));
    // The root panel gets 0 although its 5 wasn't the lowest. The others keep their order but
    // close the gaps: 3, 7 and 10 become 1, 2 and 3.
    EXPECT_EQ((std::vector{panel->depth(), panels[0]->depth(), panels[1]->depth(), panels[2]->depth()}),
              (std::vector{0, 3, 1, 2}));
    EXPECT_FALSE(picture->mainTexture() || collider);
    // Places become whole numbers: 10.4 gives 10, and the half in 2.5 isn't rounded up.
    EXPECT_EQ(PlaceOf(picture), vec2(10, 2));
    // A second run finds nothing more to change, so the result is false.
    EXPECT_FALSE(ZoUITools::RemoveAttachRes(panel->GetNode()));
    EXPECT_TRUE(ZoUITools::RemoveAttachRes(Add<UIEffectSetting>()->GetNode()));
}

TEST_F(UITools, FlyANodeToItsGoalUnlessItIsStoppedOrEnds)
{
    engine::Node *flier = engine::Node::New(), *stopped = engine::Node::New(), *ended = engine::Node::New();
    Offer("flier", flier), Offer("stopped", stopped), Offer("ended", ended);
    // The points between are random, so only the last of the ten is known: it is the goal itself.
    // Points 2 and 7 bend the path.
    Lua(R"(local from, to = vec3(0, 0, 0), vec3(4, 2, 0)
           local points = tools.RandomPoints(from, to)
           assert(#points == 10 and points[10] == to)
           for _, node in ipairs {flier, stopped, ended} do
               tools.MoveOnRandomBezier(node, from, to, points[2], points[7], 0.4, 0.1, EaseType.linear)
           end)");
    Frames(15);
    Lua("tools.StopRandomBezier(stopped, false)");
    // The node goes away in the middle of its flight. The frames that follow must cope with that
    // and still bring the flier home.
    engine::DestroyNow(ended);
    Frames(30);
    EXPECT_AT(flier->GetTransform().Position(), 4, 2);
    EXPECT_GT(stopped->GetTransform().Position().x, 0);
    EXPECT_LT(stopped->GetTransform().Position().x, 4);
}

TEST_F(UITools, SaveAPictureIntoANewFolder)
{
    Offer("picture", engine::Make<engine::Texture2D>(8, 4, false));
    // The folder "new" doesn't exist yet and has to be made by the call. JPEG doesn't keep exact
    // colours, so the width serves as the check.
    Lua("local path = '" + log.Folder() + R"(/new/shot.jpg'
        tools.SaveTexture2D(picture, path)
        assert(tools.GetPictureByURL(path).Width == 8))");
}

TEST_F(UITools, ShowTheLastPictureAskedForAndForgetFailures)
{
    HttpServer server;
    // The width fills the second digit of one escaped byte, so it has to be from 1 to 9. A width
    // of 2 needs 3 * 2 = 6 bytes of pixels.
    const auto address = [&](int width, const std::string& more)
    {
        // A plain TGA of that width and one row: all its bytes can stand in an address.
        return server.At("/p?body=%00%00%02%00%00%00%00%00%00%00%00%00%0" + std::to_string(width) + "%00%01%00%18%00" +
                         std::string(static_cast<std::size_t>(3 * width), 'x') + more);
    };
    auto* const widget = Add<engine::UITexture>();
    Offer("widget", widget);
    Lua("running = 0");
    // Starts a load without waiting for it. running counts the loads under way and falls when a
    // coroutine ends; routine stays behind as a global.
    const auto ask = [](const std::string& url)
    {
        Lua("running = running + 1 routine = tools.LoadTextureFromUrl('" + url + "', widget) " +
            "ZoEngine.ZoEngineUtil.StartThrowingCoroutine(widget, routine, function() running = running - 1 end)");
    };
    // Waits until all loads have ended, then gives the width shown, or 0 for no picture. The limit
    // of 10000 rounds keeps a load that never ends from hanging the test.
    const auto widthAtLast = [&]
    {
        for (int i = 0; i < 10000 && script::State::Main()->Globals().Get<int>("running") > 0; ++i)
            Frames(), std::this_thread::sleep_for(std::chrono::milliseconds(2));
        return widget->mainTexture() ? widget->mainTexture()->Width() : 0;
    };

    ask(address(1, "&pause=200"));
    // The first answer comes 200 ms late and must not replace the picture that was asked for after
    // it.
    ask(address(2, ""));
    EXPECT_EQ(widthAtLast(), 2);
    widget->Enable(false); // as by a switch to a stand-in that can't be had
    // The late picture wasn't shown but was kept, so the same address now answers without a single
    // frame.
    ask(address(1, "&pause=200"));
    EXPECT_EQ(widget->mainTexture()->Width(), 1); // at once
    EXPECT_TRUE(widget->IsEnabled());
    TextureLoad standIn;
    standIn.Begin(*widget, "unknown.png");
    ask(address(2, ""));
    EXPECT_EQ(widget->mainTexture()->Width(), 2);
    EXPECT_FALSE(standIn.Take(*widget, "unknown.png")); // it would come on top
    standIn.Begin(*widget, "unknown.png");
    ask(address(3, "&status=404"));
    EXPECT_EQ(widthAtLast(), 0); // before the stand-in, which is to stay
    standIn.End();
    ask(address(3, "&pause=200"));
    MakeWrapper<ZoDlgTexture>(nullptr, widget)->ReleaseTexture(); // as for the next friend in the cell
    EXPECT_EQ(widthAtLast(), 0);
    for (const int later : {0, 1}) // its own stand-in, and the picture of a next friend who has none from the web
    {
        ask(address(4 + later, "&pause=200")), Frames(later);
        MakeWrapper<ZoDlgTexture>(nullptr, widget)->LoadTexture("unknown.png", nullptr);
        EXPECT_EQ(widthAtLast(), 4);
    }
    EXPECT_THROW(Lua("ZoEngine.ZoEngineUtil.StartThrowingCoroutine(widget, routine, nil)"), script::Error);

    engine::File::Replace(log.Folder() + "/a.png", "no picture");
    for (const std::string& url : {address(3, "&status=404"), server.At("/p?body=text"), "file://" + log.Folder()})
    {
        // A picture is put in first, so that 0 proves the failed load removed it.
        widget->mainTexture(texture);
        ask(url);
        EXPECT_EQ(widthAtLast(), 0) << url;
    }
    EXPECT_FALSE(ZoUITools::GetPictureByURL(log.Folder() + "/a.png"));
    // The log is counted over the whole test, so the failed loads above must not write this text.
    EXPECT_EQ(log.Count("CaptureByPath url="), 1);
}

using FullScreenWidgets = ScriptStage;

TEST_F(FullScreenWidgets, GrowInTheirShapeUntilTheyCoverTheScreen)
{
    engine::HostActivity::Current(std::make_unique<engine::StandInHost>());
    engine::Screen::Resize(2400, 1080);
    ZoUITools::InitScreenWidthAndHeight();
    // The larger of the two scales wins. For 200 by 100 these are 2400 / 200 = 12 and 1080 / 100 =
    // 10.8, which gives 2400 by 1200. A widget that covers the screen already, like 3000 by 2000,
    // keeps its size.
    const std::pair<glm::ivec2, vec2> cases[] = {{{200, 100}, {2400, 1200}},
                                                 {{200, 90}, {2400, 1080}},
                                                 {{400, 100}, {4320, 1080}},
                                                 {{3000, 2000}, {3000, 2000}}};
    for (const auto& [size, wanted] : cases)
    {
        engine::UISprite* const widget = Sprite();
        widget->SetDimensions(size.x, size.y);
        widget->GetNode()->Add<UIWidgetToFullScreenForPad>();
        Frames(2);
        EXPECT_EQ(widget->localSize(), wanted);
    }
    engine::HostActivity::Current(nullptr);
}

} // namespace
