/*
 * Draws a small scene off screen in software, switches effects on and off from Lua, and compares
 * pixels with those of a plain picture. A test opens the scene first, which packs the shaders and
 * textures into a bundle, and then alternates between giving orders and drawing frames. The dialog
 * has its own camera on top of the main one, so its corner shows whether an effect reaches too
 * far. Besides pixels, the tests count references to assets, log lines and recorded draw commands,
 * because a leak or a needless pass can't be seen in the picture.
 */
#include "camera/postfx/legacy/heatdistortion.h"
#include "camera/postfx/legacy/sepiatone.h"
#include "camera/postfx/legacy/zomotionblur.h"
#include "camera/postfx/zocommandbufferfordistortmask.h"
#include "camera/postfx/zoimageeffectvolumecomponent.h"
#include "camera/postfx/zosequencerdissolvefeature.h"
#include "camera/rig.h"
#include "engine/rendering/display.h"
#include "engine/rendering/light.h"
#include "engine/rendering/post/posteffects.h"
#include "engine/rendering/renderers/renderer.h"
#include "rendering/keepingdevice.h"

namespace
{

/// The sample's shaders and textures, drawn by software: a white cube before blue, and a dialog's cube in a corner.
class ImageEffects : public CameraRig
{
protected:
    static constexpr int SIDE = 96, DIALOG_LAYER = 16;
    static constexpr const char* NOISE = "Texture/TexForShader/HeatDistortion.png";

    ~ImageEffects() override
    {
        // The display, the device and its answers are static, so a shader declared unsupported in
        // one test would stay so in the next.
        engine::Display::Close();
        engine::Device::Current(nullptr);
        engine::Device::answers = {};
    }

    /// From that folder, or else one of those that are built in.
    static std::string ReadShader(const std::string& folder, const std::string& name)
    {
        const std::string own = folder + name;
        return engine::File::ReadAll(engine::File::Exists(own) ? own : "src/engine/rendering/shaders/" + name);
    }

    // Files whose path ends in the given text are left out of the bundle, which is how a test
    // plays a missing asset.
    void Open(const std::string& without = "nothing")
    {
        engine::Display::OpenOffScreen(SIDE, SIDE);
        const std::string root = "content/Assets/Resources/";
        const auto include = [&](const std::string& name) { return ReadShader(root + "shader/ImageEffect/", name); };
        for (const char* folder : {"shader/ImageEffect", "Texture/TexForShader"})
            for (const auto& file : std::filesystem::directory_iterator(root + folder))
                if (const std::string path = file.path();
                    !path.ends_with(".glsl") && !path.ends_with(".json") && !path.ends_with(without))
                {
                    const std::string text = engine::File::ReadAll(path);
                    // The key is the path below the root, such as
                    // "shader/ImageEffect/BlackFade.shader", which is the name the game asks for.
                    files[path.substr(root.size())] =
                        path.ends_with(".shader") ? engine::Shader::Expand(text, include) : text;
                }
        Begin({{"effects", {files}}});

        Lens().clear = engine::ClearKind::Color;
        Lens().background = {0.2f, 0.3f, 0.7f, 1};
        engine::Node::New("sun")->Add<engine::Light>()->intensity = 1.5f;
        cube = engine::NewCube();
        cube->GetTransform().Position({0, 0, 4});

        engine::Camera& dialogs = *engine::Node::New("dialogs")->Add<engine::Camera>();
        // This camera draws the dialog's layer and nothing else. The main camera's usual mask has
        // bit 16 off, so the dialog's cube is drawn once, after the effects.
        dialogs.cullingMask = 1 << DIALOG_LAYER;
        ZoEngineRoot::BuildBaseCameraStack(&Lens(), &dialogs);
        dialog = engine::NewCube();
        dialog->Layer(DIALOG_LAYER);
        dialog->GetTransform().Position({-1.7f, -1.7f, 4});
    }

    // Runs the frames first and reads the screen after the last. With 0 seconds a picture is drawn
    // without moving any effect that fades with time, so two pictures can be compared exactly.
    static engine::Picture Drawn(int frames = 1, double seconds = 0.1)
    {
        Step(frames, seconds);
        return engine::Device::Current()->Read(nullptr, {0, 0, SIDE, SIDE});
    }
    static glm::ivec3 At(const engine::Picture& picture, int x, int y)
    {
        const std::uint8_t* const pixel = picture.At(x, y);
        return {pixel[0], pixel[1], pixel[2]};
    }
    // Adds up the references to all assets of the bundle; one that isn't loaded counts as none.
    // The result is 0 when the effects have given everything back.
    int References() const
    {
        int count = 0;
        for (const auto& [name, text] : files)
            if (const ZoAsset* const asset = Assets().GetLoadedAsset(Path(name)))
                count += asset->GetReference();
        return count;
    }
    static bool IsOn(ZoImageEffect::IMAGE_EFFECT_TYPE type)
    {
        // The type is used as an index, so the list of components must keep the order of the enum.
        return Rig().ImageEffect()->VolumeComponents()[static_cast<std::size_t>(type)]->IsActive();
    }

    Content::Files files;
    engine::Ref<engine::Node> cube, dialog;
};

TEST_F(ImageEffects, EachChangesThePictureButNoDialogAndLeavesNoTrace)
{
    Open();
    // Each text reads the global "on", so the same call with the same values switches its effect
    // on and then off.
    const char* const switches[] = {
        "fx:SetBlendColor(on, Color(1, 0, 0, 0.5))",
        "fx:SetDeadEffect(on)",
        "fx:SetBadHurt(on)",
        "fx:SetPoison(on)",
        "fx:SetBlackFade(on, 0)",
        "fx:SetBlur(on, 2)",
        "fx:SetCameraEffect(on, 0.7, 0.2, 0, 1, 0.5, true, true)",
        "fx:SetLoadingDungeon(on)",
        "fx:TimeWalk(on)",
        "fx:SetDistort(on)",
        "fx:SetBloomSettings(on, 2, 0.5)",
        "fx:DepthOfField(on, 1.5, false, 200)",
        "fx:SetPostProcessColorGrading(on, 100, 50, 20, 1)",
        "fx:SetColorAdjustmentsSettings(on, 0.5, 10, Color(1, 1, 1, 1), 40, 0)",
        "fx:SetVignetteSettings(on, Color(0, 0, 0, 1), 0.5, 0.5, 0.6, 0.5, false)",
        "fx:SetBlur(on) fx:SetDistort(on) fx:SetBadHurt(on) fx:SetVignette(on) fx:SetBloom(on)",
    };
    const engine::Picture plain = Drawn();
    const std::size_t lines = log.Lines().size();
    // Makes sure that the dialog does cover the pixel at 8, 8; otherwise the check of that pixel
    // below would prove nothing.
    ASSERT_NE(At(plain, 8, 8), At(plain, 8, 88));
    for (const std::string effect : switches)
    {
        SCOPED_TRACE(effect);
        Lua("on = true " + effect);
        const engine::Picture changed = Drawn(4);
        EXPECT_FALSE(changed.pixels == plain.pixels);
        EXPECT_EQ(At(changed, 8, 8), At(plain, 8, 8));
        Lua("on = false " + effect);
        // Every pixel must be back after a single frame, so nothing may fade out slowly or stay
        // behind in a material.
        EXPECT_TRUE(Drawn().pixels == plain.pixels);
    }
    // No effect may have logged anything along the way, such as a missing property or texture.
    EXPECT_EQ(log.Lines().size(), lines) << log.Lines().back().text;

    Rig().ImageEffect()->Enable(false);
    EXPECT_EQ(References(), 0);
    Rig().ImageEffect()->Enable(true); // in the frame in which its old volume goes
    // With the first value at 0 the white cube loses all its red, which shows that the grading
    // reached the new volume and not the one that is going.
    Lua("fx:SetPostProcessColorGrading(true, 0, 100, 100, 1)");
    EXPECT_EQ(At(Drawn(2), 48, 48).r, 0);
}

TEST_F(ImageEffects, ShowWhatTheirNamesSay)
{
    Open();
    const engine::Picture plain = Drawn();
    const glm::ivec3 blue = At(plain, 90, 90);
    // Resets everything first, so that the cases don't add up.
    const auto with = [](const std::string& effect, double seconds = 0.1)
    {
        Lua("fx:ResetAllEffect() " + effect);
        return Drawn(1, seconds);
    };
    // 0.25 s into a fade of 0.5 s is half way, so half of the blue is left.
    EXPECT_NEAR(At(with("fx:SetBlackFade(true, 0.5)", 0.25), 90, 90).b, blue.b / 2, 2);
    const glm::ivec3 gray = At(with("fx:SetBadHurt(true) fx:SetDeadEffect(true, 0)", 0), 90, 90);
    // The plain background has far more blue than red, so equal values mean that its colour was
    // taken out.
    EXPECT_TRUE(gray.r == gray.b && gray.r > 50);
    EXPECT_NEAR(At(with("fx.isCameraEffect = true"), 90, 90).b, blue.b, 1);

    const engine::Picture hurt = with("fx:SetBadHurt(true)");
    // The hurt effect reddens the rim and leaves the middle as it was.
    EXPECT_TRUE(At(hurt, 94, 94).r > At(hurt, 94, 94).b && At(hurt, 48, 48) == At(plain, 48, 48));
    // This tint takes out all red and the hurt effect would add some, so a red of 0 proves that
    // just one of them was drawn.
    const engine::Picture tinted = with("fx:SetBlendColor(true, Color(0, 1, 1, 1)) fx:SetBadHurt(true)");
    EXPECT_EQ(At(tinted, 94, 94), glm::ivec3(0, blue.g, blue.b)) << "the lower id keeps the other from drawing";

    const engine::Picture blurred = with("fx:SetBlur(true, 1)");
    // This pixel lies just beside the white cube. Blurring carries white into it, which shows as
    // more red, and the pixel below the cube must get as much, so the blur works in both
    // directions.
    EXPECT_EQ(At(plain, 66, 48), blue);
    EXPECT_GT(At(blurred, 66, 48).r, blue.r + 10);
    EXPECT_NEAR(At(blurred, 48, 66).r, At(blurred, 66, 48).r, 3);

    // The frozen picture keeps the cube and knows no dialog.
    Lua("fx:ResetAllEffect() fx:TimeWalk(true)");
    cube->Activate(false);
    dialog->Activate(false);
    const engine::Picture frozen = Drawn(1, 0);
    EXPECT_TRUE(At(frozen, 48, 48) == At(plain, 48, 48) && At(frozen, 8, 8) == blue);
    // After 1.9 s the frozen picture is almost dark; at 2.1 s it is over, and the live scene
    // shows, now without the cube.
    EXPECT_LT(At(Drawn(19), 48, 48).g, 40);
    EXPECT_EQ(At(Drawn(2), 48, 48), blue);
    const glm::ivec3 dark = At(with("fx:SetColorAdjustmentsSettings(true, -1, 0, Color(1, 1, 1, 1), 0, 0)"), 90, 90);
    // The exposure is still lowered here. A frozen picture taken after that step and then put
    // through it again would come out darker than the one before.
    Lua("fx:TimeWalk(true)");
    EXPECT_NEAR(At(Drawn(1, 0), 90, 90).b, dark.b, 2) << "it was darkened twice";

    Lua("fx:LoadingDungeon()");
    // 33 steps make 3.3 s, in which the effect is still on; the next step ends it at 3.4 s.
    Step(33, 0.1);
    EXPECT_TRUE(IsOn(ZoImageEffect::IMAGE_EFFECT_TYPE::LOADING_DUNGEON));
    Step(1, 0.1);
    EXPECT_FALSE(IsOn(ZoImageEffect::IMAGE_EFFECT_TYPE::LOADING_DUNGEON));
}

TEST_F(ImageEffects, SceneryNearTheFarPlaneTurnsIntoSky)
{
    Open();
    const auto read = [](const std::string& name)
    { return ReadShader("content/Assets/Resources/shader/Scene/", name); };
    const auto shader = engine::Shader::Parse(engine::Shader::Expand(read("Scenery.shader"), read));
    const auto material = engine::Make<engine::Material>(shader);
    material->Color("_Color", {1, 0, 0, 1});
    cube->Get<engine::Renderer>()->SharedMaterial(material);
    Lens().clear = engine::ClearKind::Sky;
    const auto middle = [](const std::string& culling)
    {
        Lua("camera:SetCullAndDistance(" + culling + ")");
        return engine::vec3(At(Drawn(2), SIDE / 2, SIDE / 2 + 4));
    };

    // The two are drawn in this order: the red face without culling first, then the bare sky, as a
    // distance of 3 cuts the face off. They are the two ends between which the mixtures below are
    // measured.
    const engine::vec3 red = middle("false, 0"), sky = middle("true, 3"); // the cube's face is 3.5 away
    ASSERT_GT(glm::distance(red, sky), 100);
    EXPECT_EQ(middle("true, 50"), red);
    // Blending covers the last 40 before the distance. For 23.5 it starts at -16.5, so the face at
    // 3.5 is (3.5 + 16.5) / 40 = half way. For 50 it starts at 10, behind the face, and for 3.6
    // the face is at 39.9 / 40, almost all sky.
    EXPECT_LT(glm::distance(middle("true, 23.5"), (red + sky) / 2.0f), 8);
    EXPECT_LT(glm::distance(middle("true, 3.6"), sky), 8);

    Lens().Aspect(2.5f); // as when a phone is unfolded
    Step();
    EXPECT_EQ(engine::Node::FindInWorld("skyCam")->Get<engine::Camera>()->Aspect(), 2.5f);
}

TEST_F(ImageEffects, TakeAsFewTargetsAsTheyCan)
{
    Open();
    // The drawing display gives way to a device that keeps the command lists, since what is
    // counted here are commands and not pixels.
    engine::Display::Close();
    engine::KeepingDevice& device = engine::KeepingDevice::Start();
    // Nothing is reset between the rows, so the last one has blur and distortion on together, and
    // they still share one pass.
    for (const auto& [effect, wanted] : {std::pair("", 0), {"fx:SetBlur(true)", 1}, {"fx:SetDistort(true)", 2}})
    {
        Lua(effect);
        // Drops the lists recorded so far, so that the counts are those of one frame.
        device.Forget();
        Step();
        int targets = 0, passes = 0;
        for (const auto& list : device.Lists())
        {
            passes += list.name.starts_with("ZoImageEffect");
            targets +=
                std::ranges::count(list.steps, engine::CommandList::Step::ALLOCATE, &engine::CommandList::Step::kind);
        }
        EXPECT_EQ(std::pair(targets, passes), std::pair(wanted, wanted > 0 ? 1 : 0));
    }
}

TEST_F(ImageEffects, WhatIsMissingOrUnsupportedLeavesThePictureAlone)
{
    Open(".tga");
    const engine::Picture plain = Drawn();
    engine::Device::answers.unsupportedShaders = {"ImageEffect/DepthOfField", "ImageEffect/BlackFade"};
    // The return values differ on purpose: the blur is accepted, while the fade is refused because
    // its shader isn't supported. Forcing support on must not get it drawn either, and neither a
    // texture that doesn't exist nor type 99 may do any harm.
    for (const char* effect :
         {"fx:SetBadHurt(true)", "assert(fx:SetBlur(true))", "assert(not fx:SetBlackFade(true, 0))",
          "fx:SetBlackFade(true, 0) ZoEngine.ZoEngineUtil.SetSupportImageEffect(4, true)",
          "fx:SetColorLookUpSetting(true, 'none.png', 1) ZoEngine.ZoEngineUtil.SetSupportImageEffect(99, true)"})
    {
        Lua(std::string("fx:ResetAllEffect() ") + effect);
        EXPECT_TRUE(Drawn(3).pixels == plain.pixels) << effect;
    }
    // The texture was missing during three frames but is reported once.
    EXPECT_EQ(log.Count("badHurt.tga"), 1);
}

TEST_F(ImageEffects, AMissingShaderIsOneLine)
{
    Open("BlendColor.shader");
    Lua("assert(not fx:SetBlendColor(true, Color(1, 0, 0, 1)))");
    Step(5);
    // Five frames have passed since the refused call, so trying to load the shader again in each
    // would give more lines.
    EXPECT_EQ(log.Count("BlendColor.shader"), 1);
}

TEST_F(ImageEffects, WishesComeBackWithTheirSupport)
{
    Open();
    Lua("T = ZoImageEffect.IMAGE_EFFECT_TYPE ZoEngine.ZoEngineUtil.SetBloomBySetting(true) fx:SetBlur(true, 3)");
    // Taking support away switches the effects off but keeps the wish and its value, so the blur
    // comes back with its 3 iterations without being asked for again.
    for (const std::string support : {"false", "true"})
    {
        Lua("on = " + support +
            " ZoEngine.ZoEngineUtil.SetSupportImageEffect(T.BLOOM, on) "
            "ZoEngine.ZoEngineUtil.SetSupportImageEffect(T.BLUR, on)");
        Step(2);
        Lua("assert(fx.Bloom.isActive == on and fx.isBlur == on and fx.blurIteration == 3)");
        EXPECT_EQ(Lens().isHdr, support == "true");
    }
    ZoEngineRoot::MemoryLevel(1);
    // At the lowest memory level depth of field is refused unless the third argument insists on
    // it.
    Lua("assert(not fx:DepthOfField(true, 10) and fx:DepthOfField(true, 10, true) and fx.depthOfFieldDistance == 10)");
}

TEST_F(ImageEffects, WhatWasAskedForWithoutSupportComesAsItWasAskedFor)
{
    Open();
    Lua("T = ZoImageEffect.IMAGE_EFFECT_TYPE Support = ZoEngine.ZoEngineUtil.SetSupportImageEffect");
    for (const auto& [type, effect] :
         {std::pair<std::string, std::string>("BLEND_COLOR", "SetBlendColor(on, Color(1, 0, 0, 0.5))"),
          {"CAMEAR_EFFECT", "SetCameraEffect(on, 0.7, 0.2, 0, 1, 0.5, true, true)"},
          {"DISORT", "SetDistort(on)"},
          {"BLUR", "SetBlur(on, 2)"}})
    {
        SCOPED_TRACE(type);
        // The effect is asked for while its type has no support, so its values must be kept until
        // support comes.
        Lua("Support(T." + type + ", false) on = true fx:" + effect);
        const engine::Picture without = Drawn(3, 0);
        Lua("Support(T." + type + ", true)");
        const engine::Picture late = Drawn(3, 0);
        EXPECT_FALSE(late.pixels == without.pixels);
        // The same call with support in place gives the picture to compare with. If any value had
        // been lost while waiting, the two would differ.
        Lua("fx:" + effect);
        EXPECT_TRUE(late.pixels == Drawn(1, 0).pixels);
        Lua("on = false fx:" + effect);
        EXPECT_TRUE(Drawn(1, 0).pixels == without.pixels);
    }
}

TEST_F(ImageEffects, TheLookupHoldsItsTextureOnce)
{
    Open();
    const engine::ColorLookup& lookup =
        *Lens().GetNode()->GetBelow<engine::Volume>()->Profile()->Get<engine::ColorLookup>();
    const std::string on = "fx:SetColorLookUpSetting(true, '" + Path(NOISE) + "', 1) ";
    const std::string off = "fx:SetColorLookUpSetting(false, nil, 0)";
    // Switched off while the texture is still loading: the texture may arrive, but its arrival
    // must not switch the lookup on.
    Lua(on + "fx:SetColorLookUp(false)"); // before its texture has come
    ASSERT_TRUE(RunUntil([&] { return lookup.texture.value != nullptr; }));
    EXPECT_FALSE(lookup.isActive);
    // Asking twice for the same texture must take one reference, or the single "off" later on
    // couldn't free it.
    Lua(off + on + on);
    ASSERT_TRUE(RunUntil([&] { return lookup.isActive; }));
    Lua("fx:SetColorLookUp(false) " + on);
    EXPECT_TRUE(lookup.isActive && References() == 1);
    Lua(off);
    // All three come before the load can finish, so the texture arrives when nobody wants it any
    // more and has to be released then.
    Lua(on + on + off);
    Step(3);
    EXPECT_TRUE(!lookup.isActive && References() == 0);
}

TEST_F(ImageEffects, DistortMasksCountUntilTheSceneIsLeft)
{
    Open();
    const auto isDistorted = [] { return IsOn(ZoImageEffect::IMAGE_EFFECT_TYPE::DISORT); };
    cube->Add<ZoCommandBufferForDistortMask>()->IsViewCamera = true;
    dialog->Add<ZoCommandBufferForDistortMask>();
    // One of the two masks goes with the dialog. The effect has to stay on for the other, so masks
    // are counted and not just noted as present.
    engine::DestroyNow(dialog);
    Step();
    // The camera stands at the origin and the cube at z = 4, so a cube that faces the camera looks
    // along -z.
    EXPECT_TRUE(isDistorted() && cube->GetTransform().Forward().z < -0.99);
    cube->Activate(false);
    EXPECT_FALSE(isDistorted());
    cube->Activate(true);
    // The cube's mask still exists and is active here; leaving the scene sets the count back
    // regardless.
    Rig().OnLeaveScene();
    EXPECT_FALSE(isDistorted());
}

TEST_F(ImageEffects, ThoseOfCutScenes)
{
    Open();
    const engine::Picture plain = Drawn();
    engine::Node& node = *Lens().GetNode();
    HeatDistortion* const heat = node.Add<HeatDistortion>();
    heat->HeatForce(0.1f);
    heat->LoadResources();
    // Loading twice must not take a second reference, or the count at the end of the loop wouldn't
    // be 0.
    heat->LoadResources();
    ASSERT_TRUE(RunUntil([&] { return heat->Mat()->Texture("_NoiseTex"); }));
    // All three are added before the loop starts. Each round removes one and expects the picture
    // to change, so an effect that draws nothing is noticed even among the others.
    for (engine::Component* const effect :
         std::initializer_list<engine::Component*>{heat, node.Add<SepiaTone>(), node.Add<ZoMotionBlur>()})
    {
        const engine::Picture before = Drawn();
        engine::DestroyNow(effect);
        EXPECT_FALSE(Drawn().pixels == before.pixels);
    }
    EXPECT_TRUE(Drawn().pixels == plain.pixels);
    EXPECT_EQ(References(), 0);

    const auto shader =
        engine::Cast<engine::Shader>(Man().GetAsset(Path("shader/ImageEffect/SequencerDissolve.shader")));
    ZoSequencerDissolveFeature::sequencerDissolveMat = engine::Make<engine::Material>(shader);
    ZoSequencerDissolveFeature::sequencerDissolveMat->Float("_Alpha", 0.5f);
    // The material alone draws nothing: the dissolve also needs to know its camera, which is set
    // next. An alpha of 0.5 then leaves half the blue.
    EXPECT_TRUE(Drawn().pixels == plain.pixels);
    ZoSequencerDissolveFeature::targetCam = &Lens();
    EXPECT_NEAR(At(Drawn(), 90, 90).b, At(plain, 90, 90).b / 2, 2);
    // The material is static and would otherwise outlive this test's device.
    ZoSequencerDissolveFeature::sequencerDissolveMat = nullptr;
}

} // namespace
