/*
 * Plays whole attacks between two characters in a running game and checks what can be seen and
 * heard of them over time. A test first writes its attack files and prefabs into `files`, then
 * calls Begin, which starts the game and loads the target. It starts attacks through the manager,
 * an action or Lua, lets time pass and looks for the effects by name. Many tests disturb an attack
 * on its way, by releasing a character, changing a model or removing the attack, and then require
 * that nothing of it is left.
 */
#include "action/actiongame.h"
#include "attack/aim/zoaimman.h"
#include "attack/runtime/zoattackactionimplement.h"
#include "attack/zoattackactionman.h"
#include "effects/effectgame.h"
#include "effects/zoeffectpool.h"
#include "effects/zoeffectsetting.h"
#include "engine/rendering/assets/material.h"
#include "engine/rendering/renderers/ribbonrenderer.h"
#include "engine/sound/audiosource.h"
#include "scene/zoscene.h"
#include "tools/pack/attackfile.h"

namespace
{

/// `actor` attacks `target`, which stands 10 m away. The action "it" starts the attack "a", and "late" half a second
/// after its own start.
class Attacks : public ActionGame
{
protected:
    Attacks()
    {
        for (const std::string name : {"ball", "burst"})
            files[name + ".prefab"] = R"({"name": ")" + name + R"(", "components": [{"type": "ZoEffectSetting",
                "LifeTime": 0}]})";
        files["bolt.prefab"] = R"({"name": "bolt", "components": [{"type": "ZoEffectSetting", "LifeTime": 0},
            {"type": "LineRenderer"}, {"type": "ZoLightningChainByMidPoint"}]})";
        files["iron.prefab"] = R"({"name": "iron", "components": [{"type": "ZoIronChain"}]})";
        files["strand.prefab"] = R"({"name": "strand", "components": [{"type": "ZoLightningChain"}]})";
        // A real sound from the content folder, because the tests count sources that are playing.
        files["hum.ogg"] = engine::File::ReadAll("content/Assets/Resources/Sound/Hit.ogg");
    }
    // Wraps the components in a document and sends it through the packer's own converter, so the
    // game reads what a packed game would hold. The name x.att.json is only for the converter; the
    // result is stored under `name`.
    void Add(const std::string& name, const std::vector<Json>& components)
    {
        files["AttackAction/" + name] =
            ConvertAttackFile({"x.att.json", Json{{"Components", components}}.dump()})[0].text;
    }
    // "flinch" lasts 9 s, so it still plays when a test looks for it after a hit. It has a layer
    // of its own, apart from the two actions that throw. The target is taken off its parent and
    // put at x = 10, so a ball with the FlySpeed 10 of `fly` needs about one second to reach it.
    void Begin()
    {
        Start(R"([{"ActName": "flinch", "mLayer": "STRIKE_LAYER", "mLifeTime": 9}, {"ActName": "it",
            "mLayer": "SKILL_LAYER", "Elements": [{"ActionType": "AttackAction",
            "AttackActionName": "Assets&Resources&AttackAction&a.att.bytes"}]}, {"ActName": "late",
            "mLayer": "SKILL_LAYER", "mLifeTime": 1, "Elements": [{"ActionType": "AttackAction", "TriggerTime": 0.5,
            "AttackActionName": "Assets&Resources&AttackAction&a.att.bytes"}]}])");
        target = Load("actor");
        target->SetParent(nullptr);
        target->Position({10, 0, 0});
        Tick(2);
    }
    ZoAttackActionParam At(const std::string& name) const
    {
        ZoAttackActionParam param(Path("AttackAction/" + name));
        param.CastEntityID = actor->GUID();
        param.TargetEntityID = target->GUID();
        return param;
    }
    // `component` is a copy, so the shared constants below stay as they are. Keys in `more`
    // replace those of the same name and add the others.
    static Json With(Json component, const Json& more) { return component.update(more), component; }
    static ZoAttackActionMan& Manager() { return *ZoEngineRoot::ZoAttackActionMan(); }
    // Compares only the start of the name, so an instance whose name has something appended is
    // found too. It sees only nodes with a ZoEffectSetting, which the iron and strand prefabs
    // lack; their test searches for line renderers instead. The result is null when there is none.
    static engine::Node* Shown(const std::string& name)
    {
        for (auto* setting : engine::Node::FindAllInWorld<ZoEffectSetting>())
            if (setting->GetNode()->Name().starts_with(name))
                return setting->GetNode();
        return nullptr;
    }
    // An attack has ended when the manager plays none, none of the three effects is in the world
    // and no sound is playing. A stuck loop of `hum` is thus noticed as well.
    static bool AllHaveEnded()
    {
        return !Manager().PlayingCount() && !Shown("ball") && !Shown("burst") && !Shown("bolt") && Hums() == 0;
    }
    static std::ptrdiff_t Hums()
    {
        return std::ranges::count_if(engine::Node::FindAllInWorld<engine::AudioSource>(),
                                     &engine::AudioSource::IsPlaying);
    }

    // Building blocks for the attack files. `hum` is no component by itself: it is merged into one
    // with With() to give it a looping sound.
    const Json hum{{"Sound", {{"SoundPath", Path("hum.ogg")}, {"Loop", true}}}};
    const Json iron{{"AttackType", "IronChainEffect"},
                    {"EffectName", Path("iron.prefab")},
                    {"LightEffectName", Path("strand.prefab")},
                    {"TargetBindPoint", "RangeBJ"},
                    {"MaxHitTime", 1}};
    const Json fly{{"AttackType", "FlyEffect"}, {"EffectName", Path("ball.prefab")}, {"FlySpeed", 10}};
    const Json hit{{"AttackType", "HitEffect"}, {"EffectName", Path("burst.prefab")}, {"ActionName", "flinch"}};
    const Json bolt{
        {"AttackType", "LightningChainEffect"}, {"LightEffectName", Path("bolt.prefab")}, {"MaxHitTime", 0}};
    Actor target;
};

} // namespace

TEST_F(Attacks, AnActionThrowsAndTheTargetFlinches)
{
    Add("a.att.bytes", {fly, hit});
    Begin();
    // The second round shows that an attack can be repeated with the file that the manager still
    // holds.
    for (int round = 0; round < 2; ++round)
    {
        ZoActionParam wish = Wish("it");
        wish.targetentityid = target->GUID();
        wish.restart = true;
        ASSERT_TRUE(actor->PlayAction(wish));
        // The ball would be at 8.75 m if it had started at once. The range from 3.4 to 8.6 leaves
        // room for a late start and still proves that it is on its way.
        Pass(0.875);
        ASSERT_TRUE(Shown("ball"));
        EXPECT_NEAR(Shown("ball")->GetTransform().Position().x, 6, 2.6);
        EXPECT_FALSE(target->IsActionPlaying(Hash("flinch")));
        Pass(1);
        EXPECT_TRUE(target->IsActionPlaying(Hash("flinch")) && Shown("burst") && !Shown("ball"));
        Pass(1);
        EXPECT_FALSE(Shown("burst") || Manager().PlayingCount());
        // The one reference outlasts the attack and is given up only by OnLeaveScene below.
        EXPECT_EQ(References("AttackAction/a.att.bytes"), 1);
        // Without this the 9 s flinch of the first round would still play when the second one
        // checks that the target has not been hit yet.
        target->StopAllChannelAction(true);
    }
    Manager().OnLeaveScene();
    EXPECT_EQ(References("AttackAction/a.att.bytes"), 0);
    EXPECT_EQ(log.Count("Error: "), errorsOfStart);
}

TEST_F(Attacks, AlwaysEnd)
{
    // Each entry is an unusual attack: no components at all, a way back without a way there, no or
    // a negative number of balls, a link, and a volley whose second ball starts 1.5 s after the
    // first. They are stored under their index, 0 to 5.
    const Json back = With(fly, {{"AttackType", "FlyBackEffect"}, {"FlySpeed", 100}});
    const std::vector<std::vector<Json>> attacks{{},
                                                 {back},
                                                 {With(fly, {{"FlyCount", 0}}), hit},
                                                 {With(fly, {{"FlyCount", -1}}), hit},
                                                 {With(fly, {{"FlyType", "enumLink"}}), hit},
                                                 {With(fly, {{"FlyCount", 2}, {"FlyDelayTime", 1.5}}), hit, back}};
    for (std::size_t i = 0; i < attacks.size(); ++i)
        Add(std::to_string(i) + ".att.bytes", attacks[i]);
    // Attack 6 is the last one cut off after 99 characters, so its text is incomplete.
    files["AttackAction/6.att.bytes"] = files["AttackAction/5.att.bytes"].substr(0, 99);
    Begin();
    // "full pool" has to come last, because the limit of 0 that it sets on the pool is not taken
    // back.
    for (const std::string hindrance : {"none", "no hit", "full pool"})
    {
        if (hindrance == "full pool")
            ZoEngineRoot::EffectPool()->TotalMaxCachedCount = 0;
        for (int i = 0; i <= 7; ++i) // the last is missing
        {
            ZoAttackActionParam param = At(std::to_string(i) + ".att.bytes");
            param.hidehiteffect = hindrance == "no hit";
            Manager().AddAttackAction(param);
        }
        Pass(4.5);
        EXPECT_TRUE(RunUntil([] { return Manager().PlayingCount() == 0; })) << hindrance;
        EXPECT_FALSE(Shown("ball") || Shown("burst")) << hindrance;
    }
}

TEST_F(Attacks, LightningFollowsBothUntilOneLeaves)
{
    Add("a.att.bytes", {bolt, fly, hit});
    Begin();
    Manager().AddAttackAction(At("a.att.bytes"));
    // After 0.5 s the ball is still under way, and moving the target to x = 20 keeps it from
    // landing before the target is released. Both ends of the line must have followed by the next
    // check.
    Pass(0.5);
    actor->Position({0, 0, 3});
    target->Position({20, 0, 0});
    Pass(0.25);
    ASSERT_TRUE(Shown("bolt"));
    const auto& line = *Shown("bolt")->Get<engine::LineRenderer>();
    EXPECT_LT(glm::distance(line.Point(0), actor->Position()), 1e-3f);
    EXPECT_LT(glm::distance(line.Point(line.PointCount() - 1), target->Position()), 1e-3f);

    // The pool hands out the released object again under its old id, so neither the pointer nor
    // the id tells the attack that its target has gone. The new user must get neither the
    // lightning nor the hit.
    Pool().ReleaseActorEntity(target);
    const Actor next = Load("actor"); // the same object, with the same id
    ASSERT_EQ(next, target);
    Pass(3);
    EXPECT_FALSE(Shown("bolt") || Manager().PlayingCount());
    EXPECT_FALSE(next->IsActionPlaying(Hash("flinch")));
}

TEST_F(Attacks, LightningStaysOnWhoeverChangesModelOrWeapon)
{
    files["wand.prefab"] = R"({"name": "wand", "children": [{"name": "Gem", "position": [0, 1, 0]}]})";
    AddModel("wand", {{"Skeleton", {{"Name", Path("wand.prefab")}}}});
    // The lightning starts at the Gem of whatever the right hand holds and ends at the target's
    // head. Both points belong to models that are replaced while it shows.
    Add("a.att.bytes",
        {With(bolt,
              {{"EmitterBindPoint", "Gem"}, {"EmitterAttachHangerName", "RightHand"}, {"TargetBindPoint", "Head"}})});
    Begin();
    Equip(actor, "wand.mod.bytes");
    Tick();
    Manager().AddAttackAction(At("a.att.bytes"));
    Pass(0.25);
    // The new weapon has a Gem too. The line has to move to that one and must not stay on the Gem
    // of the weapon that was put away.
    Equip(actor, "wand.prefab"); // the first goes back to its pool
    target->LoadModel(Path("pet.mod.bytes"));
    Pass(0.25);
    ASSERT_TRUE(Shown("bolt"));
    const auto& points = Shown("bolt")->Get<engine::LineRenderer>()->Points();
    // The expected ends are looked up anew after the change, so they belong to the present models.
    // The comparison is exact: the line must have been updated in the last frame.
    EXPECT_EQ(points.front(), actor->GetModelTransform("Gem", "RightHand", false)->Position());
    EXPECT_EQ(points.back(), target->GetModelTransform("Head", "", false)->Position());
}

TEST_F(Attacks, NeverGoOnToACharactersNextUser)
{
    Add("a.att.bytes", {fly, hit});
    Begin();
    // Six rounds: each of the two characters leaves once with the attack under way, once before it
    // is asked for, and once between the start of an action and its throw. `leaver` points at the
    // member, which stays valid because the same object is loaded again.
    for (const Actor* leaver : {&target, &actor})
        for (const std::string asked : {"before it leaves", "after it has left", "by an action that throws later"})
        {
            SCOPED_TRACE(asked + (leaver == &target ? ": the target" : ": the caster"));
            // The round before may have left a flinch and has put one of the two at z = 20, so
            // both are reset.
            target->StopAllChannelAction(true);
            actor->Position({0, 0, 0});
            target->Position({10, 0, 0});
            if (asked == "before it leaves")
                Manager().AddAttackAction(At("a.att.bytes"));
            if (asked == "by an action that throws later")
            {
                ZoActionParam wish = Wish("late");
                wish.targetentityid = target->GUID();
                ASSERT_TRUE(actor->PlayAction(wish));
                // "late" throws at 0.5 s, so the character leaves while the throw is still to
                // come.
                Pass(0.25);
            }
            Pool().ReleaseActorEntity(*leaver);
            if (asked == "after it has left")
                Manager().AddAttackAction(At("a.att.bytes"));
            ASSERT_EQ(Load("actor"), *leaver); // the same object, with the same id
            (*leaver)->SetParent(nullptr);
            (*leaver)->Position({0, 0, 20});
            // 24 frames of 0.125 s are 3 s, enough for the throw, the flight and the hit. The old
            // places all have z = 0 and the new user stands at z = 20, so a ball that followed or
            // started from the new user would soon pass z = 1. No ball counts as 0.
            for (int frame = 0; frame < 24; ++frame)
            {
                Pass(0.125);
                const engine::Node* const ball = Shown("ball");
                EXPECT_LT(ball ? ball->GetTransform().Position().z : 0, 1);
                // Checked only when the target leaves. If the caster leaves, the target is still
                // the one that was aimed at and may be hit.
                EXPECT_FALSE(leaver == &target && target->IsActionPlaying(Hash("flinch")));
            }
            EXPECT_TRUE(AllHaveEnded());
        }
}

TEST_F(Attacks, ScriptsRemoveThemAtAnyMoment)
{
    Add("a.att.bytes", {bolt, fly, hit});
    Begin();
    script::State::Main()->Globals().Set("target", target);
    // Removes the attack after 0 to 15 frames of 0.125 s, that is up to 1.875 s. This covers the
    // moment before its first frame, the flight and the time after the landing. From the fourth
    // frame on the lightning must have shown, so the removal really has something to remove.
    for (int frames = 0; frames < 16; ++frames)
    {
        Lua("actor:PreLoadAtt('a.att.bytes') id = ZoEngine.ZoEngineUtil.PlayAttackActionByName(actor, 'a.att.bytes', "
            "target.Position, target.GUID, 0, '', true, 1000)");
        Tick(frames, 0.125);
        EXPECT_TRUE(frames < 4 || Shown("bolt")) << frames;
        Lua("ZoEngine.ZoEngineUtil.RemoveAttackAction(id)");
        Tick();
        EXPECT_FALSE(Shown("ball") || Shown("burst") || Shown("bolt") || Manager().PlayingCount()) << frames;
    }
    // Neither the preload nor the attacks may keep the file once the last one is removed.
    EXPECT_EQ(References("AttackAction/a.att.bytes"), 0);
}

TEST_F(Attacks, EndWhateverScriptsDoInsideTheirSteps)
{
    const Json back = With(fly, {{"AttackType", "FlyBackEffect"}});
    const Json late = With(hit, {{"TargetUseType", "Scene"}, {"FlyDelayTime", 0.2}, {"ActionRange", 1}});
    // The components together have to reach each step listed below, because assert(done) fails for
    // a step that was not called. That is why there is a chain, a volley, sounds, a hit shader, a
    // late hit on the scene with a range, and a way back.
    Add("a.att.bytes", {With(bolt, {{"MaxHitTime", 1}}), iron, With(With(fly, hum), {{"FlyCount", 2}}),
                        With(With(hit, hum), {{"IsHitShader", true}}), With(late, hum), back});
    files["Texture/Flash/NONE.tga"] = OnePixel();
    Begin();
    for (const auto& [file, text] : files) // so that they outlast the scene
        Man().GetAsset(Path(file));
    Lua("Root, Util = ZoEngine.ZoEngineRoot, ZoEngine.ZoEngineUtil");
    // Runs 22 steps with 3 deeds at 2 moments, 132 attacks in all. In each, a script removes the
    // attack, releases the target or unloads the scene from inside the step, while the code that
    // called the step is still running and has to go on with what is left.
    for (const std::string step : {"ZoAttackActionImplement.SetData",
                                   "ZoAttackActionImplement.BeginAction",
                                   "ZoAttackActionImplement.OnReset",
                                   "ZoAttackActionImplement.GetTargetEntity",
                                   "ZoAttackActionImplement.OnPartFlyFinished",
                                   "ZoAttackActionCompImplement.OnTrigger",
                                   "ZoAttackActionCompImplement.OnFinished",
                                   "ZoAttackFlightBase.FlyToTarget",
                                   "ZoAttackActionEvent.SetFlyParam",
                                   "ZoAttackActionEvent.GetPosition",
                                   "ZoAttackActionEvent.GetTransformByID",
                                   "ZoAttackActionEvent.HitTarget",
                                   "ZoAttackActionMoveBase.StartMove",
                                   "ZoScene.AddSceneEffect",
                                   "ZoScene.AddSceneEffectReturnID",
                                   "ZoScene.OnSkillAffectedEvent",
                                   "ZoEntity.AddEffect",
                                   "ZoActorEntity.Highlight",
                                   "ZoEffectPool.CacheEffect",
                                   "ZoSoundParam.PlaySound",
                                   "ZoIronChainEffect.BeginIronChain",
                                   "ZoLightningEffect.UpdateLightning"})
        for (const std::string deed :
             {"Util.RemoveAttackAction(id)", "Util.ReleaseActorEntity(target)", "Root.Scene:UnLoadScene(false, 0)"})
            for (const std::string when : {"1", "2"})
            {
                SCOPED_TRACE(step + " " + when + " " + deed);
                // Makes the manager give up the attack files that it kept, so that each round
                // begins with loading them.
                Manager().OnLeaveScene();
                const int errors = log.Count("Error: ") + log.Count("Exception: ");
                // The target is loaded anew after each round, so the script's global has to be set
                // again.
                script::State::Main()->Globals().Set("target", target);
                // `done` is set before the deed runs. A deed that leads back into the same step
                // therefore does not repeat itself, and later calls of the step do nothing.
                Lua("done = false hotfix('" + step + "', " + when + ", function() if not done then done = true " +
                    deed + " end end) id = Util.PlayAttackActionByName(actor, 'a.att.bytes', target.Position, " +
                    "target.GUID, 0, '', true, 1000)");
                Pass(6);
                // Takes the hook off again before the next step gets its own; the assert proves
                // that the step was reached.
                Lua("hotfix('" + step + "', 0, nil) assert(done)");
                EXPECT_TRUE(AllHaveEnded());
                EXPECT_EQ(log.Count("Error: ") + log.Count("Exception: "), errors) << log.Lines().back().text;
                // Whatever the deed did to the target, the next round starts with a freshly loaded
                // one at the usual place.
                Pool().ReleaseActorEntity(target);
                target = Load("actor");
                target->SetParent(nullptr);
                target->Position({10, 0, 0});
                RunUntil([&] { return target->IsLoaded(); });
            }
}

TEST_F(Attacks, AProjectileKnowsItsEndsWhoeverLeaves)
{
    using engine::vec3;
    // The two stand 5 m apart and far from the origin, so a ball that wrongly starts or ends at
    // (0, 0, 0) is caught by the check of x below.
    const vec3 here{500, 0, 300}, there{505, 0, 300}, nowhere = ZoMathUtil::INVALID_VECTOR3;
    Add("there.att.bytes", {fly});
    Add("lost.att.bytes", {With(fly, {{"EmitterBindPoint", "Nowhere"}, {"TargetBindPoint", "Nowhere"}})});
    Add("scene.att.bytes", {With(fly, {{"TargetUseType", "Scene"}, {"Offset", {0, 0, 5}}})});
    const Json back = With(fly, {{"AttackType", "FlyBackEffect"}, {"FlySpeed", 5}});
    const Json sceneBack = With(back, {{"EmitterUseType", "Scene"}, {"TargetUseType", "Scene"}});
    Add("back.att.bytes", {With(fly, {{"FlySpeed", 1000}}), back});
    Add("sceneBack.att.bytes", {With(fly, {{"FlySpeed", 1000}}), sceneBack});
    Begin();
    // Turns the caster's forward direction from z to x. The offset of 5 along z in "scene" then
    // leads from `here` exactly to `there`.
    actor->SetRotation(engine::FromEuler({0, 90, 0}));

    struct Case
    {
        const char* attack;
        bool hasTarget;
        float leavesAfter;
        vec3 asked, from, to;
    };
    // 9 s is longer than the loop, so it stands for a target that stays. With neither a target nor
    // a point to aim at, the ball ends where it began. Bind points that do not exist fall back to
    // the characters' places. The "back" attacks fly out at speed 1000 and return at 5, so what is
    // seen is the return, from `there` to `here`.
    for (const Case& c : {Case{"there", true, 9, nowhere, here, there},
                          {"there", true, 0.25f, nowhere, here, there},
                          {"there", false, 9, there, here, there},
                          {"there", false, 9, nowhere, here, here},
                          {"lost", true, 9, nowhere, here, there},
                          {"scene", false, 9, nowhere, here, there},
                          {"back", true, 9, nowhere, there, here},
                          {"back", true, 0.25f, nowhere, there, here},
                          {"back", false, 9, there, there, here},
                          {"sceneBack", true, 9, nowhere, there, here}})
    {
        SCOPED_TRACE(std::string(c.attack) + (c.hasTarget ? " at a target" : "") +
                     (c.leavesAfter < 9 ? " that leaves" : ""));
        actor->Position(here);
        target->Position(there);
        ZoAttackActionParam param = At(std::string(c.attack) + ".att.bytes");
        param.TargetEntityID = c.hasTarget ? param.TargetEntityID : 0;
        param.TargetPos = c.asked;
        Manager().AddAttackAction(param);
        std::vector<vec3> places;
        // 0.0625 is a power of two, so the sum is exact and `time == c.leavesAfter` is hit after
        // four steps of 0.0625. At speed 10 the 5 m take 0.5 s, so the target leaves halfway.
        for (float time = 0; time < 3; time += 0.0625f)
        {
            if (time == c.leavesAfter)
                Pool().ReleaseActorEntity(target);
            Tick(1, 0.0625);
            // Places are taken only while the ball is active, so one that waits hidden does not
            // spoil the first or last place.
            if (const engine::Node* ball = Shown("ball"); ball && ball->IsActive())
                places.push_back(ball->GetTransform().Position());
        }
        EXPECT_TRUE(AllHaveEnded());
        if (places.empty())
            ADD_FAILURE() << "it did not show";
        else
        {
            EXPECT_LT(glm::distance(places.front(), c.from), 1);
            EXPECT_LT(glm::distance(places.back(), c.to), 1);
        }
        // Allows x from 499.5 to 505.5, just the way between the two with half a metre to spare.
        for (const vec3& place : places)
            EXPECT_NEAR(place.x, 502.5f, 3);
        if (c.leavesAfter < 9)
        {
            target = Load("actor");
            target->SetParent(nullptr);
            RunUntil([&] { return target->IsLoaded(); });
        }
    }
}

TEST_F(Attacks, AVolleyGoesOnFromWhereItsCasterLeft)
{
    Add("a.att.bytes", {With(fly, {{"FlyCount", 2}, {"FlyDelayTime", 1.5}})});
    Begin();
    actor->Position({500, 0, 300});
    target->Position({505, 0, 300});
    Manager().AddAttackAction(At("a.att.bytes"));
    // The first ball needs 0.5 s for its 5 m and is gone by 1.25 s. The second is due at 1.5 s,
    // after the caster has been released. At 1.75 s it has flown for about 0.25 s, so it is near x
    // = 502.5 if it started from the caster's last place.
    Pass(1.25);
    EXPECT_FALSE(Shown("ball"));
    Pool().ReleaseActorEntity(actor);
    Pass(0.5);
    ASSERT_TRUE(Shown("ball"));
    EXPECT_NEAR(Shown("ball")->GetTransform().Position().x, 502, 2);
    Pass(1);
    EXPECT_TRUE(AllHaveEnded());
}

TEST_F(Attacks, EachLandingShowsItsHitForItsTime)
{
    // At speed 100 a ball lands after 0.1 s, and the three start 0.5 s apart. A hit of 0.25 s is
    // over before the next begins, so they can be counted one by one. In the late file each hit
    // waits 0.5 s, as long as the gap, so the next ball lands while a hit is still due.
    for (const double delay : {0.0, 0.5})
        Add(delay == 0 ? "a.att.bytes" : "late.att.bytes",
            {With(fly, {{"FlyCount", 3}, {"FlyDelayTime", 0.5}, {"FlySpeed", 100}}),
             With(hit, {{"MaxHitTime", 0.25}, {"FlyDelayTime", delay}})});
    Begin();
    for (const char* attack : {"a.att.bytes", "late.att.bytes"})
        for (const double frame : {0.1, 1.0 / 30})
        {
            Manager().AddAttackAction(At(attack));
            int begun = 0;
            double shown = 0;
            for (double time = 0; time < 3; time += frame)
            {
                const bool before = Shown("burst") != nullptr;
                Tick(1, frame);
                // Counts a hit only in the frame in which it appears. The time shown is summed in
                // whole frames, hence the tolerance of 3.5 frames for three hits.
                begun += Shown("burst") && !before;
                shown += Shown("burst") ? frame : 0;
            }
            EXPECT_EQ(begun, 3) << attack << frame;
            EXPECT_NEAR(shown, 3 * 0.25, 3.5 * frame) << attack << frame;
            EXPECT_TRUE(AllHaveEnded());
        }
}

TEST_F(Attacks, AProjectileLeavesThroughTheSceneThatItCameFrom)
{
    Add("a.att.bytes", {fly});
    Begin();
    // The parameter type in the name picks one overload of RemoveSceneEffect. One ball must pass
    // through it exactly once, neither skipping it nor leaving twice.
    Lua("removed = 0 hotfix('ZoScene.RemoveSceneEffect(ZoEffect*)', 2, function() removed = removed + 1 end)");
    Manager().AddAttackAction(At("a.att.bytes"));
    Pass(2);
    EXPECT_TRUE(AllHaveEnded());
    Lua("assert(removed == 1, removed)");
}

TEST_F(Attacks, EachStopsItsOwnLoopingSound)
{
    Add("a.att.bytes", {With(fly, hum)});
    Begin();
    Manager().AddAttackAction(At("a.att.bytes"));
    // The second attack starts 0.75 s after the first. At 1.125 s both are heard, at 1.75 s only
    // the second, and at 2.75 s neither. Both play the same file, so the landing of the first must
    // not silence the second.
    Pass(0.75);
    Manager().AddAttackAction(At("a.att.bytes"));
    Pass(0.375);
    EXPECT_EQ(Hums(), 2);
    Pass(0.625);
    EXPECT_EQ(Hums(), 1);
    Pass(1);
    EXPECT_TRUE(AllHaveEnded());
}

TEST_F(Attacks, ALateHitShowsInTheSceneAndPushesIt)
{
    // A hit without a flight: it waits for its own delay of 0.5 s and is aimed at the scene, so
    // the target does not flinch. The place comes from BeginTargetPos and not from where the
    // target stands.
    Add("a.att.bytes", {With(hit, {{"TargetUseType", "Scene"}, {"FlyDelayTime", 0.5}, {"ActionRange", 4}})});
    files["AttackAction/cut.att.bytes"] = files["AttackAction/a.att.bytes"].substr(0, 99);
    Begin();
    // Keeps the event that the scene receives in a global, so that its radius, taken from
    // ActionRange, and its centre can be checked later.
    Lua("hotfix('ZoScene.OnSkillAffectedEvent', 2, function(scene, hit) push = hit end)");
    ZoAttackActionParam param = At("a.att.bytes");
    param.UsingBeginTargetPos = true;
    param.BeginTargetPos = {1, 2, 3};
    Manager().AddAttackAction(param);
    Pass(0.5);
    EXPECT_FALSE(Shown("burst"));
    Pass(0.5);
    ASSERT_TRUE(Shown("burst"));
    EXPECT_EQ(Shown("burst")->GetTransform().Position(), param.BeginTargetPos);
    EXPECT_FALSE(target->IsActionPlaying(Hash("flinch")));
    Lua("assert(push._effectRadius == 4 and push._centerPos == vec3(1, 2, 3))");
    Pass(0.5);
    EXPECT_TRUE(Shown("burst"));
    Pass(0.25);
    EXPECT_TRUE(AllHaveEnded());

    // A cut file may add exactly one line to the log, and its attack has to end all the same.
    const std::size_t lines = log.Lines().size();
    Manager().AddAttackAction(At("cut.att.bytes"));
    Tick();
    EXPECT_TRUE(RunUntil(AllHaveEnded));
    EXPECT_EQ(log.Lines().size(), lines + 1) << log.Lines().back().text;
}

TEST_F(Attacks, AnIronChainGrowsToTheNearestHangPointAndCanBeEdited)
{
    Add("a.att.bytes", {iron});
    Begin();
    // The caster stands at z = -8 and the target at z = 0, so the hang point on the caster's side,
    // at z = -1, is the nearest. Both the chain and its lightning must end there.
    actor->Position({10, 0, -8});
    const auto attack = Manager().PlayAttackAction(At("a.att.bytes"));
    Pass(0.875);
    for (const char* name : {"iron", "strand"})
    {
        const auto lines = engine::Node::FindAllInWorld<engine::LineRenderer>();
        const auto line = std::ranges::find_if(lines, [&](auto* line) { return line->Name().starts_with(name); });
        ASSERT_NE(line, lines.end()) << name;
        EXPECT_LT(glm::distance((*line)->Points().back(), engine::vec3(10, 1, -1)), 1e-3f) << name;
    }

    // Adding a component to a playing attack takes the chain away at once. The new hit names no
    // effect, so the attack has something missing until component 1 is removed. A second removal
    // fails, because only the chain at index 0 is left.
    EXPECT_TRUE(attack->AddAttackActionComponent(ZoAttackActionType::HitEffect));
    EXPECT_TRUE(engine::Node::FindAllInWorld<engine::LineRenderer>().empty());
    EXPECT_TRUE(attack->HasMissing());
    EXPECT_TRUE(attack->RemoveAttackActionComponent(1));
    EXPECT_FALSE(attack->RemoveAttackActionComponent(1) || attack->HasMissing());
    Tick();
    EXPECT_TRUE(AllHaveEnded());
}

TEST_F(Attacks, IndicatorsTakeTheirShapeAndAreReused)
{
    // A small shader with just the values and the two keywords that the indicator sets, so that
    // the test can read them back from the material.
    files["aim.shader"] = "name Test/Aim\nfloat _RingMinWidth 0\nfloat _Factor 0\ntexture _BackgroundTex\n"
                          "keywords RING SQUARE\n[pass Base]\n"
                          "[vertex]\nvoid main() {}\n[fragment]\nvoid main() {}\n";
    files["ground.tga"] = OnePixel();
    files["aim.mat"] = Json{{"shader", Asset("aim.shader")}}.dump();
    for (const std::string name : {"round", "long"})
        files[name + ".prefab"] =
            Json{{"name", name}, {"components", {{{"type", "MeshRenderer"}, {"materials", {Asset("aim.mat")}}}}}}
                .dump();
    Begin();
    // Looks up the renderer at each call, because a change of prefab replaces it.
    const auto shown = [] { return ZoEngineRoot::ZoAimMan()->AimMan->GetBelow<engine::Renderer>(); };
    Lua("look = ZoAimParam(AIM_TYPE.RING) look.AimPathName = 'Assets&Resources&round.prefab' look.AnimTime = 500 "
        "look.RingInsideWidth, look.RingOutsideWidth = 2, 4 aim = ZoEngine.ZoEngineUtil.GetAim(look)");
    ASSERT_TRUE(shown());
    // The outer width 4 becomes the scale. The inner width is passed on as a share of the full
    // size: 2 / (2 * 4) = 0.25. AnimTime is in milliseconds, so after 0.375 s of 500 ms the factor
    // is 0.75, and 0.125 s later the animation is finished.
    EXPECT_EQ(shown()->GetTransform().LocalScale(), engine::vec3(4, 1, 4));
    EXPECT_EQ(shown()->SharedMaterial()->Float("_RingMinWidth"), 0.25f);
    Pass(0.375);
    EXPECT_EQ(shown()->SharedMaterial()->Float("_Factor"), 0.75f);
    Pass(0.125);
    Lua("assert(aim:IsAnimFinished()) aim:Stop() look.AimType, look.Lenth, look.Width = AIM_TYPE.RECTANGLE, 6, 2 "
        "look.AimPathName = 'Assets&Resources&long.prefab' assert(ZoEngine.ZoEngineUtil.GetAim(look) == aim)");
    // A rectangle takes its width 2 as it is and twice its length, 2 * 6 = 12, along z. The
    // stopped indicator is handed out again for it, so the old keyword and the old prefab must be
    // gone.
    EXPECT_EQ(shown()->GetTransform().LocalScale(), engine::vec3(2, 1, 12));
    EXPECT_TRUE(shown()->SharedMaterial()->Keyword("SQUARE") && !shown()->SharedMaterial()->Keyword("RING"));
    EXPECT_EQ(References("round.prefab"), 0);
    Lua("aim:Release() aim:Stop() ZoEngine.ZoEngineUtil.GetAim(look)");
    EXPECT_TRUE(shown());
    EXPECT_EQ(References("long.prefab"), 1);
    // A reused indicator must not keep the place and direction of its last use.
    Lua("aim.Position, aim.Direction = vec3(1, 2, 3), vec3(1, 0, 0) aim:Stop() ZoEngine.ZoEngineUtil.GetAim(look) "
        "assert(aim.Position == vec3(0, 0, 0) and aim.Direction == vec3(0, 0, 1))");

    // A file that is no texture or does not exist clears the background and gives up the texture
    // set before. The ground is therefore set twice, to be replaced once by each kind of failure.
    for (const std::string file : {"ground.tga", "note.txt", "ground.tga", "missing.tga"})
    {
        Lua("aim:SetBackGroundTexture('" + Path(file) + "')");
        EXPECT_EQ(References("ground.tga"), file == "ground.tga") << file;
        EXPECT_EQ(shown()->SharedMaterial()->Texture("_BackgroundTex") != nullptr, file == "ground.tga") << file;
    }
    EXPECT_EQ(References("note.txt"), 0);
}
