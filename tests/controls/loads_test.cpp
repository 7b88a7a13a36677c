/*
 * Loads pictures and animation clips through the script wrappers and checks what the widget shows,
 * which callbacks are heard and how many references stay on the assets. The fixture packs a small
 * bundle, wraps widgets on one shared node and gathers the callbacks' marks in one string. A test
 * asks for loads, lets frames run through Hear, RunUntil or Step, and then compares picture and
 * counts. Many checks put a second wrapper on the same widget, since the widget's picture must
 * follow the latest request, whichever wrapper made it.
 */
#include "resources/packedgame.h"

#include "engine/widgets/uipanel.h"
#include "ui/controls/widgets/zodlganimator.h"
#include "ui/controls/widgets/zodlgshadertexture.h"
#include "ui/controls/widgets/zodlgtexture.h"
#include "ui/toolkit/uishadertexture.h"

#include <fstream>

namespace
{

struct WrapperLoads : PackedGame, testing::Test
{
    // Reads from the working directory; a file that can't be opened gives an empty string, not an
    // error.
    static std::string SampleFile(const std::string& path)
    {
        std::ifstream file("content/Assets/Resources/Interface/" + path, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    WrapperLoads()
    {
        // All four pictures have the same bytes, so the tests tell them apart by path, reference
        // count or object, not by content.
        const std::string picture = SampleFile("AtlasSource/Common/white.png"),
                          folder = "Interface/Dependency/Animation/";
        Content::Files files{{"a.png", picture}, {"b.png", picture}, {"fx_1.png", picture}, {"fx_2.png", picture}};
        for (const std::string name : {"DlgCommonAnimController.controller", "Pulse.anim"})
            files[folder + name] = SampleFile("Dependency/Animation/" + name);
        // Three names for one sample clip, each with a reference count of its own.
        files[folder + "Other.anim"] = files[folder + "Third.anim"] = files[folder + "Pulse.anim"];
        Start({{"ui.bundle", {files}}});
    }
    // This body runs before node, heard and the packed game are destroyed, so the frame ends while
    // they still exist.
    ~WrapperLoads() override { engine::Frame::End(); }

    template <class Wrapper, class Widget>
    engine::Ref<Wrapper> Wrap()
    {
        // Adds a new component to the shared node at each call. For a second wrapper of the same
        // widget the tests call MakeWrapper with that widget instead.
        return MakeWrapper<Wrapper>(nullptr, node->Add<Widget>());
    }
    static int References(const std::string& name)
    {
        // An asset that isn't loaded counts as 0, just like a loaded one that nobody holds.
        const ZoAsset* const asset = Assets().GetLoadedAsset(Path(name));
        return asset ? asset->GetReference() : 0;
    }
    auto Noting(const std::string& what)
    {
        return [this, what](ZoDlgObjectBase*) { heard += what; };
    }
    bool Hear(const std::string& what)
    {
        // Waits for the length, not the text, and then three steps more, so that a surplus
        // callback is caught too: with "b" expected, a late "a" gives "ba" and fails. The string
        // is emptied whether it matched or not, but stays as it is when the wait runs out.
        return RunUntil([&] { return heard.size() >= what.size(); }) && (Step(3), std::exchange(heard, "") == what);
    }

    engine::Ref<engine::Node> node = engine::Node::New("widget");
    std::string heard;
};

TEST_F(WrapperLoads, OnlyTheLatestTextureShowsAndHoldsAReference)
{
    const auto texture = Wrap<ZoDlgTexture, engine::UITexture>();
    texture->LoadTexture(Path("a.png"), Noting("a"));
    // The bundle has no b_low.png; the reference is expected on b.png. The first request is
    // overtaken, so its "a" must not be heard.
    texture->LoadTexture(Path("b_low.png"), Noting("b"));
    EXPECT_TRUE(Hear("b"));
    EXPECT_EQ(References("a.png"), 0);
    EXPECT_EQ(References("b.png"), 1);
    EXPECT_TRUE(texture->mainTexture() && texture->GetUITexture()->IsEnabled());
    // Asking again for the path that the wrapper already has gives nothing back, so an empty
    // answer doesn't by itself mean a failed load.
    EXPECT_FALSE(texture->LoadTextureSync(Path("b.png"), true));

    // A list's cell may have a wrapper for each of its items, and the next item no picture.
    texture->LoadTexture(Path("a.png"), Noting("a"));
    // This second wrapper has loaded nothing, yet its release must keep the first one's pending
    // picture off the widget. The callback still comes.
    MakeWrapper<ZoDlgTexture>(nullptr, texture->GetUITexture())->ReleaseTexture();
    EXPECT_TRUE(Hear("a"));
    EXPECT_FALSE(texture->mainTexture());
    EXPECT_TRUE(texture->GetUITexture()->IsEnabled()) << "a picture from elsewhere would not be seen";
    texture->ReleaseTexture();

    // Nor does the next item show the last one's while its own loads, unless that is there at once.
    for (const std::string next : {"a.png", "fx_1.png", "missing.png"})
    {
        texture->LoadTextureSync(Path("a.png"), true);
        const auto another = MakeWrapper<ZoDlgTexture>(nullptr, texture->GetUITexture());
        another->LoadTexture(Path(next), Noting("x"));
        // Checked before any step: a.png is already loaded and shows at once, while the other two
        // must leave the widget empty.
        EXPECT_EQ(texture->mainTexture() != nullptr, next == "a.png") << next;
        // No callback is awaited for missing.png; the empty string expected at the end of the test
        // covers it.
        EXPECT_TRUE(next == "missing.png" || (Hear("x") && texture->mainTexture()));
        another->ReleaseTexture();
        texture->ReleaseTexture();
    }

    // What it never took it doesn't give back.
    AssetHold others;
    // This hold keeps one reference to a.png to the end. The refused request must not give that
    // one back, and the accepted one must give back just its own, so 1 is left.
    others.Load(Path("a.png"));
    EXPECT_FALSE(texture->LoadTextureSync(Path("a.png"), false));
    EXPECT_TRUE(texture->LoadTextureSync(Path("a.png"), true));
    texture->LoadTexture(Path("b.png"), Noting("late"));
    // Destroyed while b.png is still loading: no callback, no reference and no pending load may
    // remain.
    engine::DestroyNow(node);
    Step(3);
    EXPECT_EQ(heard, "");
    EXPECT_EQ(References("a.png"), 1);
    EXPECT_EQ(References("b.png"), 0);
    EXPECT_EQ(TextureLoad::Count(), 0u);
}

TEST_F(WrapperLoads, AFaceFromTheWebStaysAtARefreshUntilTheTextureIsReleased)
{
    const auto texture = Wrap<ZoDlgTexture, engine::UITexture>();
    texture->LoadTexture(Path("a.png"), Noting("a"));
    EXPECT_TRUE(Hear("a"));
    const auto face = engine::Make<engine::Texture2D>(8, 8, false);
    // Set on the widget behind the wrapper's back. A request for the path loaded before must leave
    // it alone and not answer: a heard "again" would spoil the next Hear. After a release the same
    // path loads anew.
    texture->GetUITexture()->mainTexture(face); // as by LoadTextureFromUrl
    texture->LoadTexture(Path("a.png"), Noting("again"));
    EXPECT_EQ(texture->mainTexture(), face);

    texture->ReleaseTexture();
    texture->LoadTexture(Path("a.png"), Noting("a"));
    EXPECT_TRUE(Hear("a"));
    EXPECT_TRUE(texture->mainTexture() && texture->mainTexture() != face);
}

TEST_F(WrapperLoads, FilesBesideTheApplicationAreGivenBackToo)
{
    for (const std::string name : {"a.png", "b.png"})
        content.Write("data/StreamingAssets/" + name, SampleFile("AtlasSource/Common/white.png"));
    const auto texture = Wrap<ZoDlgTexture, engine::UITexture>();
    texture->LoadTextureFromStreamingAssets("a.png", Noting("a"));
    texture->LoadTextureFromStreamingAssets("b.png", Noting("b"));
    EXPECT_TRUE(Hear("b"));
    EXPECT_TRUE(texture->mainTexture() && texture->GetUITexture()->IsEnabled());

    // A loaded file answers inside the request; this callback goes on to another.
    texture->ReleaseTexture();
    // The inner request begins before the outer one has returned, so the wrapper must end up with
    // a.png and keep no reference to b.png.
    texture->LoadTextureFromStreamingAssets("b.png", [this](ZoDlgTexture* loaded)
                                            { loaded->LoadTextureFromStreamingAssets("a.png", Noting("a")); });
    EXPECT_TRUE(Hear("a"));
    texture->ReleaseTexture();

    // With no reference left, one taken and given back at once drops the file.
    for (const std::string name : {"a.png", "b.png"})
    {
        const AssetCallback note = [this](const std::string&, const engine::Ref<engine::Object>&) { heard += "x"; };
        Man().GetAssetFromStreamingAssets(name, note, WWWLOAD_TYPE::TEXTURE, false);
        EXPECT_TRUE(Hear("x"));
        Man().ReleaseAssetForWWW(name, true);
        // A file still held by someone would be loaded and answer inside this call, so the empty
        // string right after it proves that the release dropped the file.
        Man().GetAssetFromStreamingAssets(name, note, WWWLOAD_TYPE::TEXTURE, false);
        EXPECT_EQ(heard, "") << name;
        EXPECT_TRUE(Hear("x"));
    }
}

TEST_F(WrapperLoads, FramesEndWithTheirTexture)
{
    node->Parent(engine::Node::New("panel", {&engine::TypeOf<engine::UIPanel>()}));
    const auto texture = Wrap<ZoDlgTexture, engine::UITexture>();
    const auto play = []
    {
        // Besides the step, rects and panels are updated by hand, in this order.
        Step();
        engine::UIRect::UpdateUIRects();
        engine::UIPanel::LateUpdateUIPanels();
    };
    texture->LoadTextureSync(Path("fx_1.png"), true);
    texture->MakeDynamic(0.01f);
    const auto copy =
        MakeWrapper<ZoDlgTexture>(nullptr, engine::CloneUnder(node, *node->Parent())->Get<engine::UITexture>());
    const engine::Ref<engine::Object> itsOwn = copy->LoadTextureSync(Path("b.png"), true);
    // A reference to fx_2.png shows that playing has gone past the first picture.
    EXPECT_TRUE(RunUntil([&] { return play(), References("fx_2.png") > 0; }));
    for (int frame = 0; frame < 10; ++frame)
        play();
    EXPECT_EQ(copy->mainTexture(), itsOwn.Get());

    // A list's cell may have a wrapper for each of its items, and an earlier load call back after the next one.
    for (const auto& next : {texture, MakeWrapper<ZoDlgTexture>(nullptr, texture->GetUITexture())})
    {
        texture->LoadTextureSync(Path("fx_1.png"), true);
        texture->MakeDynamic(0.01f);
        EXPECT_TRUE(RunUntil([&] { return play(), References("fx_2.png") > 0; }));

        next->LoadTexture(Path("missing.png"), nullptr);
        EXPECT_FALSE(texture->mainTexture());
        const engine::Ref<engine::Object> shown = next->LoadTextureSync(Path("b.png"), true);
        texture->MakeDynamic(0.01f);
        for (int frame = 0; frame < 10; ++frame)
            play();
        EXPECT_EQ(texture->mainTexture(), shown.Get());
    }
    texture->ReleaseTexture();
    EXPECT_EQ(References("fx_1.png") + References("fx_2.png"), 0);
}

TEST_F(WrapperLoads, AShaderTextureAsksForEachPathOnce)
{
    const auto texture = Wrap<ZoDlgShaderTexture, UIShaderTexture>();
    texture->LoadTexture(Path("a.png"), Noting("a"));
    // The later request wins although the earlier one answers after it: "a" is heard, but changes
    // neither picture nor count.
    const engine::Ref<engine::Object> shown = texture->LoadTextureSync(Path("b.png"), true);
    EXPECT_TRUE(Hear("a"));
    EXPECT_EQ(texture->mainTexture(), shown.Get());
    EXPECT_EQ(References("a.png"), 0);

    // a_low.png isn't packed and comes down to a.png, so three paths give two answers and one
    // reference to a.png.
    texture->SetTextureValues(std::vector{Path("a.png"), Path("b.png"), Path("a_low.png")}, Noting("x"));
    EXPECT_TRUE(Hear("xx"));
    EXPECT_EQ(References("a.png"), 1);
    texture->ReleaseTexture();
    EXPECT_EQ(References("a.png") + References("b.png"), 0);

    // A list's cell may have a wrapper for each of its items, and the next item no picture.
    texture->LoadTexture(Path("a.png"), Noting("a"));
    MakeWrapper<ZoDlgShaderTexture>(nullptr, texture->GetUIShaderTexture())->ReleaseTexture();
    EXPECT_TRUE(Hear("a"));
    EXPECT_FALSE(texture->mainTexture());

    // The old one stays on the widget when the new one can't be had, and must not be unloaded there.
    texture->LoadTexture(Path("a.png"), Noting("a"));
    EXPECT_TRUE(Hear("a"));
    // The failed request is silent: "x" would spoil the next Hear. The reference to a.png goes
    // only when b.png has taken its place.
    texture->LoadTexture(Path("missing.png"), Noting("x"));
    EXPECT_EQ(References("a.png"), 1);
    texture->LoadTexture(Path("b.png"), Noting("b"));
    EXPECT_TRUE(Hear("b"));
    EXPECT_EQ(References("a.png"), 0);
}

TEST_F(WrapperLoads, ClipsTakeTurnsInTwoStatesThatHoldThem)
{
    const auto animator = Wrap<ZoDlgAnimator, engine::Animator>();
    const auto held = [](const std::string& clip)
    { return References("Interface/Dependency/Animation/" + clip + ".anim"); };
    // Pulse goes to State2, Other to State1 and Third to State2 again, where it replaces Pulse.
    // That leaves Pulse with 0 references and the other two with one each. Waiting for the state
    // makes sure that a clip has arrived before the next is asked for.
    for (const auto& [clip, state] : {std::pair{"Pulse", "State2"}, {"Other", "State1"}, {"Third", "State2"}})
    {
        EXPECT_FALSE(animator->PlayAnimation(clip, 0, 0));
        EXPECT_TRUE(RunUntil([&] { return node->Get<engine::Animator>()->CurrentState(0).Is(state); })) << clip;
    }
    EXPECT_EQ(held("Pulse"), 0);
    EXPECT_EQ(held("Other") + held("Third"), 2);
    animator->PlayAnimation("Pulse", 0, 0), animator->StopAllAnimation(), Step(3);
    EXPECT_EQ(held("Pulse"), 0); // it came after it was stopped
    EXPECT_THROW(animator->PlayAnimation("Pulse", 2, 0), std::out_of_range);
    animator->TryRelease(false);
    EXPECT_EQ(held("Other") + held("Third"), 0);
}

} // namespace
