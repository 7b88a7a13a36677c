/*
 * Times one frame of action playback for 200 actors with two looping actions each, and sets it
 * against advancing 4,000 small objects through virtual calls. Crowd builds the actors once and
 * keeps their players. PlayActions then only updates those players, so that loading and starting
 * stay outside the timed loop.
 */
#include "action/actions.h"
#include "action/zologicactionbarman.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "model/zoentitymodel.h"
#include "ratio.h"

namespace
{

constexpr int CHARACTERS = 200;
constexpr float FRAME = 1.0f / 60;

// Ten elements, a number that AdvanceClocks relies on for its own count. The text is the inside of
// a JSON object without braces; Crowd puts them around it, together with a name and a layer.
const std::string ELEMENTS = R"("mLifeTime": 1, "IsLoop": true, "Elements": [{"ActionType": "AnimationQueue"},
    {"ActionType": "ActionSound", "TriggerTime": 0.1}, {"ActionType": "ActionSound", "TriggerTime": 0.6},
    {"ActionType": "ActorEffect", "TriggerTime": 0.2}, {"ActionType": "SceneEffect", "TriggerTime": 0.3},
    {"ActionType": "Visible", "TriggerTime": 0.4}, {"ActionType": "EyeMovements"}, {"ActionType": "DynamicBone"},
    {"ActionType": "AttachHoming", "TriggerTime": 0.5}, {"ActionType": "StartOpration"}])";

/// Characters without bodies, each with two running actions.
struct Crowd
{
    Crowd()
    {
        ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_RESOURCES, LOG_TYPE::LOG_NO, false);
        const auto actions = WrittenActions(R"([{"ActName": "run", "mLayer": "MOVE_LAYER", )" + ELEMENTS +
                                            R"(}, {"ActName": "cast", "mLayer": "SKILL_LAYER", )" + ELEMENTS + "}]");
        for (int i = 0; i < CHARACTERS; ++i)
        {
            ZoActorEntity& actor = *actors.emplace_back(MakeComponent<ZoActorEntity>());
            actor.ResStatus = ResStatus::OK;
            ZoLogicActionBarMan* const player =
                actor.AddEntityComp<ZoEntityModel>(ENTITY_COMP_TYPE::MODEL)->ActionBarMan();
            player->SetData(actions);
            for (const char* name : {"run", "cast"})
            {
                ZoActionParam param;
                param.actNameHashCode = ZoEngineUtil::GetStringHashCode(name);
                // Spreads the starting points over the loop: character 50 of 200 starts at 0.25,
                // so that the characters don't all reach a trigger time in the same frame.
                param.cliptimeInNormalize = static_cast<float>(i) / CHARACTERS;
                player->PlayAction(param);
            }
            players.push_back(player);
        }
    }
    ~Crowd()
    {
        // The actors go first, while the root they were made under still exists.
        for (const auto& actor : actors)
            actor->Destroy();
        ZoEngineRoot::DestroyRoot();
    }

    std::vector<engine::Ref<ZoActorEntity>> actors;
    // Plain pointers taken from the actors' model components, so they are good only while the
    // entities live.
    std::vector<ZoLogicActionBarMan*> players;
};

void PlayActions(benchmark::State& state)
{
    const Crowd crowd;
    for (auto _ : state)
        for (ZoLogicActionBarMan* player : crowd.players)
            player->Update(FRAME);
}

} // namespace

/// Seen from outside this file, so that the compiler can't know what a call leads to.
struct BareClock
{
    virtual ~BareClock() = default;
    [[gnu::noinline]] virtual void Advance(float seconds) { time += seconds; }
    float time = 0;
};

namespace
{

void AdvanceClocks(benchmark::State& state)
{
    // Two actions of ten elements for each character: 200 * 20 = 4,000 clocks, each in an
    // allocation of its own.
    std::vector<std::unique_ptr<BareClock>> clocks(CHARACTERS * 20);
    for (auto& clock : clocks)
        clock = std::make_unique<BareClock>();
    for (auto _ : state)
        for (const auto& clock : clocks)
            clock->Advance(FRAME);
}
const Ratio playing("actions' frame", "a virtual call an element", PlayActions, AdvanceClocks);

} // namespace
