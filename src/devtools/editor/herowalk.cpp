/*
 * Moves the hero of the test scene by keys and keeps its actions in step with that. Each frame
 * turns the held keys into a direction relative to the camera, moves and turns the hero, and then
 * starts or stops the stand and walk actions as needed.
 */
#include "devtools/editor/herowalk.h"

#include "action/zologicactionbar.h"
#include "action/zologicactionbarman.h"
#include "devtools/editor/editordisplays.h"
#include "devtools/editor/zoeditorroot.h"
#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineutil.h"
#include "script/hook.h"

namespace
{

const auto heroWalkType = engine::Register<HeroWalk>("HeroWalk").Base<engine::Component>();

float KeyAxis(char less, char more)
{
    // D alone gives 1, A alone gives -1, and both together cancel out to 0.
    return static_cast<float>(engine::Input::IsKeyHeld(engine::Key(more)) -
                              engine::Input::IsKeyHeld(engine::Key(less)));
}

void KeepPlaying(ZoActorEntity& actor, const std::string& action, bool isWanted)
{
    ZoActionParam request(action);
    request.actNameHashCode = ZoEngineUtil::GetStringHashCode(action);
    // Requests go out only when the state differs from the wanted one. Otherwise the action would
    // be started anew in each frame.
    if (isWanted == actor.IsActionPlaying(request.actNameHashCode))
        return;
    if (isWanted)
        actor.PlayAction(request);
    else
        actor.StopActionByNameHashCode(request.actNameHashCode, true);
}

} // namespace

void HeroWalk::EachFrame()
{
    HOOK_VOID(this);
    const engine::Ref<ZoActorEntity> hero = ZoEditorRoot::Hero();
    if (!hero || !hero->ActionMan())
        return;
    const engine::vec3 keys(KeyAxis('a', 'd'), 0, KeyAxis('s', 'w'));
    const bool isWalking = keys != engine::vec3(0);
    if (isWalking)
    {
        // Only the turn about the vertical axis counts, so a camera that looks down does not push
        // the hero into the ground. W and D together give (1, 0, 1), which is scaled to about
        // (0.71, 0, 0.71), so a diagonal is no faster. Without a key there would be no length to
        // divide by, hence the check above.
        const engine::vec3 way = engine::FromEuler({0, GetTransform().Euler().y, 0}) * glm::normalize(keys);
        hero->Position(hero->Position() + way * speed * engine::Time::Frame());
        hero->Rotation(engine::LookRotation(way));
    }
    // Standing is wanted even during a walk. It comes first, so in a frame that starts both, the
    // walk is requested last.
    KeepPlaying(*hero, standAction, true);
    KeepPlaying(*hero, walkAction, isWalking);
    if (ZoEditActionDisplayInfo* const display = ZoEditorRoot::ActionDisplayInfo())
        display->Action = hero->ActionMan()->CurActiveAct;
}

void HeroWalk::Describe(engine::Fields& f)
{
    f("speed", speed);
    f("standAction", standAction);
    f("walkAction", walkAction);
}
