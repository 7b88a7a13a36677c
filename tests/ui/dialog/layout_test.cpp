/*
 * Builds small dialogs out of JSON layouts, opens them in a running engine and checks what the
 * layouts' settings do to the camera, sounds, textures, depths, buttons and labels. A test first
 * fills the fixture's file table and dialog list, then calls Begin, and only then opens anything.
 * Effects that come with a frame are read after Step, and those expected at once are read without
 * it. Reference counts and the complaint log then show whether what a dialog loaded was let go
 * again. Cached dialogs hold on to their assets after closing, so such checks release the cache
 * first.
 */
#include "ui/dialog/dialoggame.h"

#include "audio/zoaudio.h"
#include "audio/zoaudioman.h"
#include "camera/postfx/zoimageeffect.h"
#include "camera/zocamera.h"
#include "engine/widgets/text/uilabel.h"
#include "ui/controls/buttons/zodlgbutton.h"
#include "ui/controls/widgets/zodlgshadertexture.h"
#include "ui/controls/widgets/zodlgtexture.h"
#include "ui/dialog/object/zodlgcustomcontainer.h"
#include "ui/dialog/object/zodlgstellet.h"
#include "ui/dialog/shared/uiatlasman.h"

#include <fstream>

namespace
{

/// What a layout's author can ask for.
class DialogLayout : public DialogGame
{
protected:
    static Json Link(const std::string& path) { return {{"node", path}}; }
    // The path is relative to the working directory. A file that can't be opened gives an empty
    // string and no error here, so the failure shows only later, when the content is loaded.
    static std::string SampleFile(const std::string& path)
    {
        std::ifstream file("content/Assets/Resources/" + path, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    // The path must lead to a node that carries a UIPanel, since neither lookup is checked before
    // it is used.
    static int DepthAt(const Panel& panel, const std::string& path)
    {
        return panel->Find(path)->Get<engine::UIPanel>()->depth();
    }
    // Each dialog gets a distance of its own, so the distance read from the camera tells whose
    // setting is in force.
    static Json DepthOfField(float distance)
    {
        return {{"LowerSceneSoundVolume", true},
                {"BackgroundSetting", {{"BackgroundEffect", "DepthOfField"}, {"DepthOfFieldDistance", distance}}}};
    }
};

TEST_F(DialogLayout, TheSceneIsOutOfFocusAndQuieterWhileADialogAsksForIt)
{
    AddDialog("A", DepthOfField(3)), AddDialog("B", DepthOfField(5)), AddDialog("Refused", DepthOfField(7));
    // While B is open, Refused is turned away, and without recovery it doesn't come back when B
    // closes. Its distance of 7 must therefore never reach the camera.
    files["Config/UIRejectConf.xml"] =
        R"(<Root><RejectList><I dlgName="B"><RejectInfo dlgName="Refused" needRecover="false"/></I></RejectList></Root>)";
    Begin();
    const ZoImageEffect& effect = *ZoEngineRoot::ZoCamera()->ImageEffect();
    // A switched-off effect is read as distance 0 whatever distance it still holds, so (0, 1)
    // means that both focus and volume are back to normal.
    const auto scene = [&]
    {
        return std::pair(effect.isDepthOfField() ? effect.depthOfFieldDistance() : 0,
                         ZoEngineRoot::SoundMan()->GetScaleVolume(ZO_SOUND_TYPE::SOUND_ACTION));
    };
    const Panel a = Open("A");
    Step();
    const Panel b = Open("B");
    Open("Refused");
    Step();
    EXPECT_EQ(scene(), std::pair(5.0f, 0.2f));
    // B still asks for the effect, so hiding the dialog opened before it changes nothing. Once B
    // closes too, A is hidden and doesn't count, and the scene is restored without waiting for a
    // frame.
    a->Hide();
    EXPECT_EQ(scene(), std::pair(5.0f, 0.2f));
    b->Close();
    EXPECT_EQ(scene(), std::pair(0.0f, 1.0f));
    a->Show();
    Step();
    EXPECT_EQ(scene(), std::pair(3.0f, 0.2f));
    // Destroying the object directly goes past Close, and the effect must end all the same, here
    // after a frame.
    a->DestroyStellet();
    Step();
    EXPECT_EQ(scene(), std::pair(0.0f, 1.0f));
}

TEST_F(DialogLayout, SoundsAndTexturesAreHeldForAsLongAsTheDialog)
{
    files["Audio/UI/Hit.ogg"] = SampleFile("Sound/Hit.ogg");
    files["a.png"] = files["b.png"] = files["late.png"] = SampleFile("Interface/AtlasSource/Common/white.png");
    // The same clip is named by two components besides the preloading one, and yet one reference
    // to it is expected. The tweens are disabled and in a group of their own, so opening the
    // dialog needn't play them for the clip to be held.
    const Json sound = Of("TweenFinishSound", {{"soundName", "Hit.ogg"}, {"enabled", false}, {"tweenGroup", 9}});
    // The three entries cover a synchronous load, an entry without a widget, which must do no
    // harm, and a load that finishes later.
    const Json textures = {{{"texture", Link("One")}, {"texturePath", Path("a.png")}, {"synchronous", true}},
                           {{"texturePath", "no widget"}},
                           {{"texture", Link("Two")}, {"texturePath", Path("b.png")}}};
    AddDialog("A", {{"loadTextures", textures}, {"UseCache", true}},
              {Part("One", Json::array({Of("UITexture")})), Part("Two", Json::array({Of("UITexture")})),
               Part("Sounds", Json::array({Of("DlgPreloadSound"), sound, sound}))});
    Begin();
    Open("A")->Close(); // before the second texture has come
    for (int opening = 0; opening < 2; ++opening)
    {
        // The counter starts again at 0 for each opening, so a value of 1 means that the event
        // came once in this opening, also when the panel is from the cache.
        Lua("loaded = 0 on.A = {TexturesLoaded = function() loaded = loaded + 1 end}");
        const Panel panel = Open("A");
        const auto loaded = [] { return script::State::Main()->Globals().Get<int>("loaded"); };
        ASSERT_TRUE(RunUntil([&] { return loaded() > 0 && References("Audio/UI/Hit.ogg") > 0; }));
        // The extra frames give a second event or a surplus reference time to appear before the
        // counts are compared.
        Step(3);
        EXPECT_EQ(std::tuple(loaded(), References("a.png"), References("b.png"), References("Audio/UI/Hit.ogg")),
                  std::tuple(1, 1, 1, 1));
        for (const char* name : {"One", "Two"})
        {
            auto* const widget = panel->Find(name)->Get<engine::UITexture>();
            EXPECT_TRUE(widget->mainTexture() && widget->IsEnabled()) << name << opening;
            MakeWrapper<ZoDlgTexture>(panel, name)->LoadTexture(Path("late.png"), nullptr);
            EXPECT_TRUE(widget->mainTexture()) << "until a script's own picture is there";
        }
        panel->Close();
    }
    // Closing only put the panel into the cache, where it keeps its textures and sound. The
    // references can fall to 0 only after the cache is emptied and the frames have run.
    UI().ReleaseAllCachePanel();
    Step(2);
    EXPECT_EQ(References("a.png") + References("b.png") + References("Audio/UI/Hit.ogg"), 0);

    const ZoAudio& group = *ZoEngineRoot::SoundMan()->GetAudioByType(ZO_SOUND_TYPE::SOUND_UI);
    // An empty name and a missing file must pass without a complaint and must not keep the third
    // sound from playing. Scripts give the bare file name, while the playing clip is found by its
    // full path.
    Lua("ui:PlaySound('') ui:PlaySound('Missing.ogg') ui:PlaySound('Hit.ogg')");
    EXPECT_TRUE(RunUntil([&] { return group.GetPlayingClipInLst(Path("Audio/UI/Hit.ogg")); }));
    EXPECT_EQ(Complaints(), 0) << log.Lines().back().text;
}

TEST_F(DialogLayout, OneWithoutAPictureOfHisOwnHasTheLayoutsAlsoAfterOthers)
{
    files["face.png"] = files["badge.png"] = files["nobody.png"] = SampleFile("Interface/AtlasSource/Common/white.png");
    const Json nobody = {{"texture", {{"asset", "Assets/Resources/nobody.png"}}}};
    AddDialog("Card", {{"UseCache", true}},
              {Part("Face", Json::array({Of("UITexture", nobody)})),
               Part("Portrait", Json::array({Of("UIShaderTexture", nobody)}))});
    Begin();
    // Holds the texture for the whole test, so that it can be set directly on the widgets without
    // a load by the dialog.
    AssetHold badge;
    badge.Load(Path("badge.png"));
    // Each picture of one's own is followed by an opening that sets none. As the card is cached,
    // the face or the badge would still be seen there if closing didn't bring back the layout's
    // texture.
    for (const std::string shown : {"nobody", "face", "nobody", "badge", "nobody"})
    {
        const Panel card = Open("Card");
        const auto face = MakeWrapper<ZoDlgTexture>(card, "Face");
        const auto portrait = MakeWrapper<ZoDlgShaderTexture>(card, "Portrait");
        if (shown == "face")
        {
            face->LoadTextureSync(Path("face.png"), true);
            portrait->LoadTextureSync(Path("face.png"), true);
        }
        if (shown == "badge")
        {
            face->mainTexture(badge.Get<engine::Texture>());
            portrait->mainTexture(badge.Get<engine::Texture>());
        }
        for (const engine::Texture* const picture : {face->mainTexture(), portrait->mainTexture()})
            EXPECT_EQ(picture ? picture->Name() : "none", shown);
        card->Close();
    }
}

TEST_F(DialogLayout, CustomDepthsFollowAnotherDialog)
{
    const auto panel = [](const char* name) { return Part(name, Json::array({Of("UIPanel", {{"depth", 2}})})); };
    // Makes one entry that ties the panel at own to a panel in another dialog, with an offset of
    // 5. Further keys come in through more.
    const auto entry = [](const char* own, const char* dialog, const char* path, Json more = Json::object())
    {
        more.update({{"CustomDepthPanel", Link(own)},
                     {"TargetDlgPanelName", dialog},
                     {"TargetUIPanelPath", path},
                     {"DepthOffset", 5}});
        return more;
    };
    AddDialog("A", Json::object(), {Part("Deep", Json::array(), Json::array({panel("List")}))});
    // The entries for Tied fail in turn on a missing dialog, a missing node and a node without a
    // UIPanel, each with its own log line. The fourth succeeds, with a backslash as path
    // separator. The last works the other way round: it changes A's list instead of B's panel, and
    // not on showing.
    AddDialog("B",
              {{"CustomDepthNodes",
                {entry("Fixed", "", "", {{"CustomDepthType", "Top"}}), entry("Tied", "Gone", ""),
                 entry("Tied", "A", "Nowhere"), entry("Tied", "A", "Deep"), entry("Tied", "A", "Deep\\List"),
                 entry("Fixed", "A", "Deep/List", {{"SetDepthOnShow", false}, {"ChangeSelfPanelDepth", false}})}}},
              {panel("Fixed"), panel("Tied")});
    Begin();
    const Panel a = Open("A"), b = Open("B");
    // Tied gets the list's 3 plus the offset 5, which is 8. Fixed is of type Top and gets 1000 +
    // 5. The list itself is still at 3, because its entry has SetDepthOnShow off.
    EXPECT_EQ(std::tuple(DepthAt(a, "Deep/List"), DepthAt(b, "Fixed"), DepthAt(b, "Tied")), std::tuple(3, 1005, 8));
    // Now the entry that waited is applied: the list goes to Fixed's 1005 plus 5, which is 1010.
    Lua("ui:GetDlgPanel('B'):ChangeCustomDepthPanelsDepth()");
    EXPECT_EQ(DepthAt(a, "Deep/List"), 1010);
    for (const char* text :
         {"SrcDialog == null:Gone", "targetDialogPanel == null:Nowhere", "targetDialogUIPanel == null"})
        EXPECT_EQ(log.Count(text), 1) << text;
}

TEST_F(DialogLayout, TheBackButtonClosesADialogWithoutAScript)
{
    const auto button = [](const char* name) { return Part(name, Json::array({Of("UIWidget"), Of("DlgButton")})); };
    AddDialog("A", {{"BackButton", Link("Back")}, {"CloseButton", Link("Close")}, {"UseCache", true}},
              {button("Back"), button("Close"), Part("Corner", Json::array({Of("UIAnchor")}))});
    Begin();
    // With its script the dialog stays open on the back button, in contrast to the openings below.
    Lua("open('A').BackButton:SimulateClick() assert(ui:GetDlgPanel('A'):IsShow())");
    UI().CloseDialog("A", true), UI().ReleaseAllCachePanel();
    // Puts a counter in place of CloseAll, so the clicks can be counted without the real call
    // closing anything.
    Lua("closeAlls = 0 hotfix('UIManager.CloseAll', 3, function() closeAlls = closeAlls + 1 end)");
    const auto clickThrough = []
    {
        // Registers a plain native panel under the name, so that Open uses it instead of the
        // scripted one. It has to be done again in each run, since the cache is released at the
        // end.
        UI().AddDialogData("A", ZoDlgPanel::CreateInstance(&engine::TypeOf<ZoDlgPanel>(), "A", false));
        for (int opening = 0; opening < 2; ++opening) // the second from the cache
        {
            const Panel panel = Open("A");
            Step(50);
            panel->CloseButton->SimulateClick();
            panel->BackButton->SimulateClick();
            EXPECT_EQ(OnScreen(), "");
        }
        // Objects may be held by the cache, by the frame or by Lua, so each is emptied in turn,
        // with frames between, before the count is taken.
        UI().ReleaseAllCachePanel(), Step(2);
        script::References::Sweep();
        Lua("collectgarbage() collectgarbage()"), Step(2);
        return engine::Object::CountInMemory();
    };
    // The first run may create things that stay for good. Only growth from the first run to the
    // second is a leak.
    const auto afterFirst = clickThrough();
    EXPECT_EQ(clickThrough(), afterFirst);
    // Two runs with two openings each make 4, so the two clicks of an opening lead to one call.
    Lua("assert(closeAlls == 4)");
}

TEST_F(DialogLayout, The3DCameraIsOnWhileADialogNeedsIt)
{
    AddDialog("Flat"), AddDialog("Deep", {{"WithBackground", true}}, {Part("Icon", Json::array({Of("UISprite")}))});
    Begin();
    const auto isOn = [] { return DlgRoot::Instance().Camera3D->GetNode()->IsActive(); };
    Open("Flat");
    EXPECT_FALSE(isOn());
    // Opened on top of Flat, which is then closed: the camera must stay on for the dialog that
    // remains.
    const Panel deep = UI().OpenDialog("Deep", false, true, true);
    Step();
    UI().CloseDialog("Flat", true);
    EXPECT_TRUE(isOn());
    for (const char* path : {"Icon", "DlgBackground"})
        EXPECT_EQ(deep->Find(path)->GetNode()->Layer(), 17) << path;
    deep->Close();
    EXPECT_FALSE(isOn());
}

TEST_F(DialogLayout, ABuiltInDialogShowsByItsNodeAlone)
{
    AddDialog("A", DepthOfField(3));
    Begin();
    // Made directly and not through the manager, which is why A.added is missing from the events
    // below.
    const auto panel = ZoDlgPanel::CreateInstance<ZoDlgResourcePanel>(Path("Interface/Dialog/Phone/A"), true);
    ASSERT_TRUE(panel);
    Step();
    EXPECT_EQ(Heard(), "A.IsShowChanged(ft) A.Create A.Init A.Show A.PostInit");
    panel->Hide();
    EXPECT_EQ(OnScreen(), "");
    EXPECT_TRUE(panel->Show());
    Step();
    EXPECT_EQ(OnScreen(), "A");
    panel->Close();
    Step();
    // A closed panel refuses to show again, and its depth of field has gone with it.
    EXPECT_FALSE(panel->Show() || ZoEngineRoot::ZoCamera()->ImageEffect()->isDepthOfField());
    EXPECT_EQ(References("Interface/Dialog/Phone/A.prefab") + Complaints(), 0);
}

TEST_F(DialogLayout, LabelsTakeTheLookOfTheRegionAndAtlasesTheLanguage)
{
    const auto look = [](const char* region, int size) -> Json {
        return {{"region", region}, {"labelSetting", {{"applySize", true}, {"fontSize", size}, {"spacing", {9, 9}}}}};
    };
    // Only the entry of the current region may count, hence size 33 and not 11. Its spacing of 9
    // is left out because only applySize is set, so spacingX stays 0.
    const Json looks = {{"label", Link("Title")},
                        {"regionSettings", {look("EUROPE_AND_OSTREVAN", 11), look("KALMIRE", 33)}}};
    // Written out by hand because DlgLocalize has to sit on the root, beside DlgPanelSetting.
    files["Interface/Dialog/Phone/A.prefab"] =
        Part("A",
             Json::array(
                 {Of("UIPanel"), Of("DlgPanelSetting"), Of("DlgLocalize", {{"LabelSettings", Json::array({looks})}})}),
             Json::array({Part("Title", Json::array({Of("UILabel")}))}))
            .dump();
    const std::string atlas = "Interface/Atlas/Atlas_Bag_Language/Language_ZH_CN/Atlas_Bag_Language.prefab";
    files[atlas] = Part("Atlas", Json::array({Of("UIAtlas")})).dump();
    Begin();
    const auto* const title = Open("A")->Find("Title")->Get<engine::UILabel>();
    EXPECT_EQ(std::pair(title->fontSize(), int(title->spacingX())), std::pair(33, 0));

    UIAtlasMan& atlases = UIAtlasMan::Instance();
    // The name works with and without its prefix, and both calls share one reference to the
    // prefab.
    EXPECT_TRUE(atlases.GetLanguageAtlas("Atlas_Bag") && atlases.GetLanguageAtlas("Bag"));
    EXPECT_FALSE(atlases.GetLanguageAtlas("Atlas_None"));
    EXPECT_EQ(References(atlas), 1);
    UIManager::ClearAllCache();
    EXPECT_EQ(References(atlas), 0);
}

TEST_F(DialogLayout, AContainerReleasesWhatWasMadeUnderIt)
{
    Begin();
    const engine::Ref<engine::Node> node = engine::Node::New("Plate");
    node->Add<DlgCustomContainer>();
    engine::Node::New("Icon")->Parent(node);
    const auto container = ZoDlgCustomContainer::Of(node, true);
    // The link doesn't keep the wrapper alive, and the temporary from MakeWrapper is gone after
    // this line. That the icon is still there shows that the container holds it, until
    // DestroyStellet and a frame have passed.
    const DlgLink icon(MakeWrapper<ZoDlgStellet>(container, "Icon").Get());
    EXPECT_TRUE(icon.Get() && icon.Get()->ObjectContainer()->IsFromLua());
    container->DestroyStellet();
    Step();
    EXPECT_FALSE(icon.Get());
}

} // namespace
