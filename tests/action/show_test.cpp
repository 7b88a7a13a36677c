/*
 * Plays actions on a character and checks what can be seen and heard of them: pooled effects,
 * sounds, material looks, camera shakes and colour grading. Each test on a played action writes
 * its elements as JSON, starts the action, lets time pass and then asks the engine's managers, or
 * reads a log that Lua hooks over engine methods have kept. The action "it" lasts two seconds a
 * pass, and the waiting times are reckoned from that: an element with a TriggerTime of 0.5 in a
 * looping action comes at 0.5, 2.5 and 4.5 s.
 */
#include "action/actiongame.h"
#include "action/elements/zosoundcompaction.h"
#include "allocations.h"
#include "audio/zoaudio.h"
#include "audio/zoaudioman.h"
#include "camera/zocamera.h"
#include "effects/material/materialparam.h"
#include "effects/material/zomaterialman.h"
#include "effects/zoeffectpool.h"
#include "engine/sound/audiosource.h"
#include "engine/core/random.h"

#include <gmock/gmock.h>

namespace action_show
{

using testing::ElementsAre;

struct ActionShow : ActionGame
{
    ActionShow()
    {
        // A glow has a LifeTime of 0 and is still there after 0.75 s in a test below, so its end
        // has to come from its action. A puff destroys itself after half a second, even when no
        // action stops it.
        files["glow.prefab"] = R"({"name": "glow", "components": [{"type": "ZoEffectSetting", "LifeTime": 0}]})";
        files["puff.prefab"] =
            R"({"name": "puff", "components": [{"type": "ZoEffectSetting", "AutoDestory": true, "LifeTime": 0.5}]})";
    }

    /// Those in use.
    static std::vector<ZoEffect*> Effects(const std::string& name)
    {
        std::vector<ZoEffect*> effects;
        // A component made just now gives the upper bound, and the pool is asked for each id below
        // it. The result is therefore in rising order of id, which the test that reads effects[0]
        // to effects[2] relies on.
        for (std::uint32_t id = 1, last = MakeComponent<ZoBaseComponent>()->GUID(); id < last; ++id)
            if (ZoEntity* effect = ZoEngineRoot::EffectPool()->GetEntityByEntityID(id))
                if (effect->PathName() == Path(name + ".prefab"))
                    effects.push_back(static_cast<ZoEffect*>(effect));
        return effects;
    }
    /// Notes in `sounds` what the audio manager is asked.
    static void Listen()
    {
        // A played sound is noted as its path and volume, such as "step1 ". A stop is noted as
        // "stop " if a request with the same hash code was played before, and as "stranger " if
        // not, so a stop that is asked with something other than its start shows in the text.
        Lua(R"(sounds, ids = '', {}
            hotfix('ZoAudioMan.PlaySound(const ZoAudioParam&)', 3, function(_, request)
                sounds = sounds .. request.ResPathName .. request.Volume .. ' '
                ids[request:GetParamHashCode()] = true
                return 1
            end)
            hotfix('ZoAudioMan.StopSound(ZoAudioParam)', 3, function(_, request)
                sounds = sounds .. (ids[request:GetParamHashCode()] and 'stop ' or 'stranger ')
            end))");
    }
    static std::string Heard()
    {
        // Reading also empties the log, so each call tells only of what came since the last one.
        // Listen has to run first, because it creates the log.
        Lua("function Heard() local text = sounds sounds = '' return text end");
        return script::State::Main()->Globals().GetFunction("Heard").Call<std::string>();
    }
};

TEST_F(ActionShow, PlayingAgainWithAnimationSoundsAndEffectsAllocatesNothing)
{
    files["step.ogg"] = engine::File::ReadAll("content/Assets/Resources/Sound/Footstep.ogg");
    StartWith(R"({"ActionType": "AnimationQueue", "Animation": "cast"},
                 {"ActionType": "ActionSound", "SoundPath": ["Assets&Resources&step.ogg"], "DestroyByAction": true},
                 {"ActionType": "ActionSound", "SoundPath": ["Assets&Resources&step.ogg"], "LimitNum": 2,
                  "LimitDuration": 1},
                 {"ActionType": "ActorEffect", "EffectName": "Assets&Resources&glow.prefab", "BindPoint": "Bip001"},
                 {"ActionType": "ActorEffect", "EffectName": "Assets&Resources&puff.prefab", "DestroyByAction": false},
                 {"ActionType": "SceneEffect", "EffectName": "Assets&Resources&puff.prefab", "TriggerTime": 1})");
    const ZoAudio& sounds = *ZoEngineRoot::SoundMan()->GetAudioByType(ZO_SOUND_TYPE::SOUND_ACTION);
    const auto playThrough = [this]
    {
        Play("it");
        // Three seconds outlast the action and also the late puff, which starts at 1 s and lives
        // for 0.5 s. Each round thus begins with no effect of the last one still in use.
        Pass(3);
    };
    for (int round = 0; round < 3; ++round) // until all is loaded and the pools are filled
        playThrough();

    const std::int64_t before = Allocations();
    playThrough();
    EXPECT_EQ(Allocations() - before, 0);

    // A count of zero would also come from an action that shows and plays nothing, which this last
    // play rules out. It has to follow the count, since Effects fills a vector and so allocates.
    Play("it");
    Pass(0.125);
    EXPECT_TRUE(sounds.HasClipInPlay() && !Effects("glow").empty()) << "so there was something to start";
}

TEST_F(ActionShow, AnEffectPlaysWhereRequestAndRecordLetIt)
{
    StartWith(
        R"({"ActionType": "ActorEffect", "EffectName": "Assets&Resources&glow.prefab", "CanPlayWithInactive": true},
                 {"ActionType": "SceneEffect", "EffectName": "Assets&Resources&puff.prefab", "CanPlayIgnoreAll": true})");
    // Each row after the first changes one thing. A request without effects stops both elements,
    // the level NO_PLAY is overcome only by CanPlayIgnoreAll, and a hidden character only by
    // CanPlayWithInactive. The first row fixes the tuple type for the others.
    for (const auto& [shows, level, visible, glows, puffs] : {std::tuple(true, EffectLV::NORMAL, true, 1u, 1u),
                                                              {false, EffectLV::NORMAL, true, 0, 0},
                                                              {true, EffectLV::NO_PLAY, true, 0, 1},
                                                              {true, EffectLV::NORMAL, false, 1, 0}})
    {
        ZoActionParam param = Wish("it");
        param.showeffect = shows;
        ZoEngineRoot::EffectPool()->SetEffectAndSoundLv(0, static_cast<int>(level));
        actor->Visible(visible);
        actor->PlayAction(param);
        EXPECT_EQ(Effects("glow").size(), glows);
        EXPECT_EQ(Effects("puff").size(), puffs);
        // Without this stop a glow would live on into the next row and be counted there.
        actor->StopAllChannelAction(false);
        EXPECT_TRUE(Effects("glow").empty() && Effects("puff").empty());
    }
}

TEST_F(ActionShow, FreeEffectsArePlacedByTheCharacterAndStayThere)
{
    StartWith(R"({"ActionType": "ActorEffect", "EffectName": "Assets&Resources&glow.prefab", "AttachToActor": false,
                  "BindPoint": "Bip001", "LocalPosition": [0, 0, 1], "LocalScale": [1, 0.5, 1]},
                 {"ActionType": "SceneEffect", "EffectName": "Assets&Resources&glow.prefab", "Offset": [0, 3, 2],
                  "SetToGround": true},
                 {"ActionType": "SceneEffect", "EffectName": "Assets&Resources&glow.prefab", "Offset": [0, 0, 2],
                  "TriggerTime": 0.5, "UsingBeginCastPos": true})");
    // Scale and turn are set before the start, and the move to (5, 0, 5) comes after it. An effect
    // that followed the character, or was placed late by its new position, would be about 7 units
    // off.
    actor->SetScale(engine::vec3(2));
    actor->SetRotation(engine::FromEuler({0, 90, 0}));
    Play("it");
    actor->SetPos({5, 0, 5});
    Pass(0.75);
    const auto effects = Effects("glow");
    ASSERT_EQ(effects.size(), 3u);
    EXPECT_LT(distance(effects[0]->Position(), engine::vec3(1, 2, 0)), 0.001f);
    // The character's scale multiplies that of the record: 2 * (1, 0.5, 1) = (2, 1, 2).
    EXPECT_EQ(effects[0]->Scale(), engine::vec3(2, 1, 2));
    // A quarter turn about y takes the offset (0, 3, 2) to (2, 3, 0). The scale of 2 does not
    // stretch it, or it would be (4, 6, 0).
    EXPECT_LT(distance(effects[1]->Position(), engine::vec3(2, 3, 0)), 0.001f); // there is no ground
    // This one starts at 0.5 s, after the move, yet stands where the cast began. Its Offset of 2
    // is not applied.
    EXPECT_EQ(effects[2]->Position(), engine::vec3(0));
}

TEST_F(ActionShow, WithoutItsBindPointAnEffectIsWhereTheCharacterIs)
{
    StartWith(R"({"ActionType": "ActorEffect", "EffectName": "Assets&Resources&glow.prefab", "BindPoint": "Nowhere"},
                 {"ActionType": "ActorEffect", "EffectName": "Assets&Resources&glow.prefab", "BindPoint": "Nowhere",
                  "AttachToActor": false})");
    actor->SetPos({500, 2, 300});
    Play("it");
    Pass(0.25);
    ASSERT_EQ(Effects("glow").size(), 2u);
    for (ZoEffect* effect : Effects("glow"))
        EXPECT_EQ(effect->Position(), engine::vec3(500, 2, 300));
    actor->SetPos({510, 2, 300});
    const auto hasFollowed = [](const ZoEffect* effect) { return effect->Position() == engine::vec3(510, 2, 300); };
    // Both start at the character, but only the attached one goes along when it moves by 10, so
    // exactly one of the two is at the new place.
    EXPECT_EQ(std::ranges::count_if(Effects("glow"), hasFollowed), 1);
}

TEST_F(ActionShow, AStopInTheMiddleOfItsStartEndsAnEffectToo)
{
    StartWith(R"({"ActionType": "SceneEffect", "EffectName": "Assets&Resources&glow.prefab"},
                 {"ActionType": "ActorEffect", "EffectName": "Assets&Resources&glow.prefab", "AttachToActor": false},
                 {"ActionType": "ActorEffect", "EffectName": "Assets&Resources&glow.prefab"})");
    // The hooks stop the action from inside the very calls that are starting its effects. That
    // makes six rounds, three steps with two kinds of hook each, and no glow may be left in any of
    // them, even if the stop came before the effect was fully set up.
    for (const std::string step : {"ZoScene.AddSceneEffectReturnID", "ZoEntity.AddEffect", "ZoEffect.InitSetting"})
        for (const std::string when : {"1", "2"})
        {
            Lua("hotfix('" + step + "', " + when + ", function() actor:StopActionByName('it') end)");
            Play("it");
            EXPECT_TRUE(Effects("glow").empty()) << step << when;
            // Takes the hook off, so that the next round is stopped in its own step only.
            Lua("hotfix('" + step + "', 0, nil)");
        }
}

TEST_F(ActionShow, AnAttachedEffectHidesBehindAHigherActionAndMayOutliveItsOwn)
{
    StartWith(R"({"ActionType": "ActorEffect", "EffectName": "Assets&Resources&glow.prefab"},
                 {"ActionType": "ActorEffect", "EffectName": "Assets&Resources&puff.prefab", "DestroyByAction": false,
                  "TriggerTime": 1.75})");
    Play("it");
    Pass(0.25);
    Play("higher");
    EXPECT_FALSE(Effects("glow").at(0)->ObjectVisible());
    actor->StopActionByName("higher");
    EXPECT_TRUE(Effects("glow").at(0)->ObjectVisible());
    // This makes 2 s in all. The action is over and its glow gone, but the puff began at 1.75 s
    // and lives until 2.25 s, as its DestroyByAction is false.
    Pass(1.75);
    EXPECT_TRUE(Effects("glow").empty());
    EXPECT_EQ(Effects("puff").size(), 1u);
    Pass(1);
    EXPECT_TRUE(Effects("puff").empty());

    Play("it");
    // At 1.875 s the puff has been in play for 0.125 s, so it is still there when the model is
    // changed under it.
    Pass(1.875);
    actor->LoadModel(Path("pet.mod.bytes"));
    EXPECT_TRUE(Effects("puff").at(0)->ObjectVisible());
}

TEST_F(ActionShow, AStopLeavesALaterEffectOfThePathAlone)
{
    StartWith(R"({"ActionType": "SceneEffect", "EffectName": "Assets&Resources&puff.prefab"})");
    Play("it");
    Pass(0.125);
    // Ends the puff early, while its action is still running. The action has then lost its effect
    // but has yet to be stopped.
    Effects("puff").at(0)->SetPlayState(EFFECT_PLAY_STATE::TO_BE_SET_AUTODESTROY);
    Pass(1);
    ASSERT_TRUE(Effects("puff").empty());
    // Added without an action, under the same path. A stop that looked for its effects by path
    // would take this one too.
    ZoEffectParam(Path("puff.prefab"), EffectLV::NORMAL).AddSceneEffect();
    actor->StopAllChannelAction(true);
    EXPECT_EQ(Effects("puff").size(), 1u);
}

TEST_F(ActionShow, AMaterialEffectEndsWithItsActionAndWithItsOwner)
{
    StartWith(R"({"ActionType": "MaterialEffect", "CurEffectType": "PBS_CARTOON_HOLOGRAPHIC", "TriggerTime": 0.5})");
    // FindMaterialMan is asked first, so that MaterialMan is called only when there is one.
    const auto shows = [&]
    { return actor->FindMaterialMan() && actor->MaterialMan()->GetMaterial(ZoMaterialType::PBSCartoonHolographic); };
    Play("it");
    // At 0.25 s the look has not begun, at 1.75 s it is on, and at 2.25 s the action is over and
    // has taken it away.
    Pass(0.25);
    EXPECT_FALSE(shows());
    Pass(1.5);
    EXPECT_TRUE(shows());
    Pass(0.5);
    EXPECT_FALSE(shows());

    Play("it");
    Pass(1);
    // The release comes in the middle of the look, at 1 s, so it is the owner's end and not the
    // action's that has to clear it.
    Pool().ReleaseActorEntity(actor);
    EXPECT_FALSE(actor->FindMaterialMan());
}

TEST_F(ActionShow, AnActionThatIsLongOverEndsNoLookWhenTheModelChanges)
{
    StartWith(R"({"ActionType": "MaterialEffect", "CurEffectType": "PBS_CARTOON_HOLOGRAPHIC"})");
    Play("it");
    Pass(3);
    // The look has the same type as the one the finished action had set. If that action cleaned up
    // once more when the model is changed, it would take this one away.
    MaterialParam look(actor);
    look.MatType = ZoMaterialType::PBSCartoonHolographic;
    look.Continued = true;
    ASSERT_TRUE(actor->MaterialMan()->SetMaterial(look));
    actor->LoadModel(Path("actor.mod.bytes"));
    Tick(5);
    EXPECT_TRUE(actor->MaterialMan()->IsMaterialActive(look.MatType));
}

TEST_F(ActionShow, SoundsComeAgainInEachPassAndAStopEndsOnlyTheirOwn)
{
    StartWith(R"({"ActionType": "ActionSound", "SoundPath": ["step"], "TriggerTime": 0.5, "LoopWithLogicBar": true},
                 {"ActionType": "ActionSound", "SoundPath": ["hum"], "TriggerTime": 1, "Loop": true},
                 {"ActionType": "ActionSound", "SoundPath": ["splash"], "SpecialFootstepId": 7})",
              true);
    Listen();
    Play("it");
    Pass(5);
    actor->StopAllChannelAction(false);
    // In five seconds the step is heard at 0.5, 2.5 and 4.5 s, but the hum only at 1 s, as it
    // lacks LoopWithLogicBar. The splash is left out while its SpecialFootstepId is not the
    // current one. There is one stop, and it matches a sound that was played.
    EXPECT_EQ(Heard(), "step1 hum1 step1 step1 stop ");
    Play("it");
    actor->StopAllChannelAction(false);
    // Stopped at once, the action has played nothing yet, so it must not ask for a stop either.
    EXPECT_EQ(Heard(), "");

    ZoActionParam near = Wish("it");
    near.soundplaydistance = 30;
    Lua("ZoEngine.ZoEngineRoot.SoundMan.SpecialFootStepId = 7");
    actor->PlayAction(near);
    // Hidden from the start until 2 s, the character makes neither the step at 0.5 s nor the hum
    // at 1 s. The splash came before that, and the step of the second pass, at 2.5 s, is heard
    // again. The hum is not made up for later.
    actor->Visible(false);
    Pass(2);
    actor->Visible(true);
    Pass(1.5);
    EXPECT_EQ(Heard(), "splash0.25 step0.25 ");
}

TEST_F(ActionShow, ALoopLeavesNothingOutAtAnyFrameRate)
{
    // The triggers at 0.99 and 1.99 s fall inside a frame at all four rates. At 8 frames a second
    // the last frame of a pass runs from 1.875 to 2 s, so the clap and the end of the Visible
    // element must be dealt with before the pass begins again. "late" sits right on the end of the
    // pass and is never heard.
    StartWith(R"({"ActionType": "ActionSound", "SoundPath": ["step"], "TriggerTime": 0.99, "LoopWithLogicBar": true},
                 {"ActionType": "ActionSound", "SoundPath": ["clap"], "TriggerTime": 1.99, "LoopWithLogicBar": true},
                 {"ActionType": "ActionSound", "SoundPath": ["late"], "TriggerTime": 2, "LoopWithLogicBar": true},
                 {"ActionType": "Visible", "mEndTime": 1.99})",
              true);
    Listen();
    for (const int rate : {8, 10, 15, 30})
    {
        Play("it");
        // Twenty seconds at any rate, which is ten passes.
        Tick(rate * 20, 1.0 / rate);
        std::string expected;
        for (int pass = 0; pass < 10; ++pass)
            expected += "step1 clap1 ";
        EXPECT_EQ(Heard(), expected) << rate;
        EXPECT_FALSE(IsHidden()) << rate;
        actor->StopAllChannelAction(true);
        // Throws away what the stop may have noted, so that the next rate starts with an empty
        // log.
        Heard();
    }
}

TEST_F(ActionShow, ASoundComesFromTheCharacterAtItsPitch)
{
    files["step.ogg"] = engine::File::ReadAll("content/Assets/Resources/Sound/Footstep.ogg");
    StartWith(R"({"ActionType": "ActionSound", "SoundPath": ["Assets&Resources&step.ogg"], "Pitch": 0.6})");
    actor->Position({3, 0, 4});
    Play("it");
    Pass(0.25);
    const engine::Ref<engine::Node> sound = engine::Node::FindInWorld("sound_Assets&Resources&step.ogg");
    ASSERT_TRUE(sound);
    EXPECT_TRUE(engine::Near(sound->GetTransform().Position(), engine::vec3(3, 0, 4)));
    EXPECT_FLOAT_EQ(sound->Get<engine::AudioSource>()->pitch, 0.6f);
}

TEST_F(ActionShow, TheCameraShakesForWhoAsksFromNearEnoughUntilTheStop)
{
    StartWith(R"({"ActionType": "CameraShake", "MaxTime": 5000, "WeakValue": 0, "Distance": 10})");
    // The limit counts as near: at 10 of 10 the camera shakes, at 11 it does not. The last row is
    // near enough but does not ask.
    for (const auto& [asks, distance, shakes] : {std::tuple(true, 10.0f, true), {true, 11, false}, {false, 0, false}})
    {
        ZoActionParam param = Wish("it");
        param.shakecamera = asks;
        param.shakecameradistance = distance;
        actor->PlayAction(param);
        Pass(0.5);
        EXPECT_EQ(ZoEngineRoot::ZoCamera()->IsCameraShakeEnable(), shakes);
        actor->StopActionByName("it");
        Tick(2);
        EXPECT_FALSE(ZoEngineRoot::ZoCamera()->IsCameraShakeEnable());
    }
    ZoEngineRoot::ZoCamera()->CameraShake(5000, 20, 0, 1, 0, false, true); // another's
    Play("it");
    Pass(0.5);
    actor->StopActionByName("it");
    Tick(2);
    // The action's stop may end only a shake of its own, so the one started directly on the camera
    // goes on.
    EXPECT_TRUE(ZoEngineRoot::ZoCamera()->IsCameraShakeEnable());
}

TEST_F(ActionShow, ThePictureIsGradedInEachPassAndNoMoreAfterTheStop)
{
    StartWith(R"({"ActionType": "PostProcessColorGrading", "TriggerTime": 1, "Red": 120, "Green": 80, "Blue": 100})",
              true);
    Lua(R"(gradings = ''
        hotfix('ZoImageEffect.SetPostProcessColorGrading', 1, function(_, on, red, green, blue)
            gradings = gradings .. ('%s %d %d %d, '):format(tostring(on), red, green, blue)
        end))");
    Play("it");
    Pass(3.5);
    actor->StopActionByName("it");
    Play("it");
    Pass(0.5); // not yet
    actor->StopActionByName("it");
    // The triggers at 1 and 3 s give two gradings within 3.5 s, and the first stop switches them
    // off. The second play is stopped before its trigger, so it must add neither a grading nor a
    // switching off.
    Lua("assert(gradings == 'true 120 80 100, true 120 80 100, false 0 0 0, ', gradings)");
}

TEST_F(ActionShow, WeightsAreChancesInTenths)
{
    const auto element = engine::Make<ZoSoundCompAction>();
    // A weight is a share of ten, taken in order. With {6, 6} the first takes six tenths and
    // leaves four for the second, hence 400. Two huge weights must not overflow when added up, and
    // an empty list gives index 0.
    const std::map<std::vector<std::int32_t>, int> secondOfThousand{
        {{5, 5}, 500}, {{3}, 0}, {{0, 10}, 1000}, {{6, 6}, 400}, {{INT32_MAX, INT32_MAX}, 0}, {{}, 0}};
    // With a fixed seed the draws are the same in each run. The map goes through its rows in order
    // of their keys, so a new row shifts the numbers that later rows draw.
    engine::Random::Seed(1);
    for (const auto& [weights, expected] : secondOfThousand)
    {
        int second = 0;
        // With at most two weights the index is 0 or 1, so the sum counts how often the second was
        // chosen.
        for (int i = 0; i < 1000; ++i)
            second += element->GetRandomIdx(weights);
        // Sure results, 0 and 1000, must be exact. The others may be off by 45, nearly three
        // standard deviations of about 16.
        EXPECT_NEAR(second, expected, expected % 1000 ? 45 : 0);
    }
}

} // namespace action_show
