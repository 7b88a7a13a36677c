/*
 * Plays and stops groups of tweens below a node and sends nodes along curved flights. The tween
 * methods that take a group share one UIPlayTween per node, which GetUIPlayTween finds or adds and
 * sets up anew on each call. Finish handlers can destroy nodes while a player is being stopped,
 * which is why players are held in Refs. A flight is ten points on a Bezier curve, which PathMove
 * follows.
 */
#include "ui/tools/zouitools.h"

#include "engine/core/random.h"
#include "engine/widgets/tween/pathmove.h"
#include "engine/widgets/tween/uiplaytween.h"
#include "engine/widgets/tween/uitweener.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"
#include "ui/anim/tweens/bezier.h"

namespace
{

std::vector<engine::vec3> FlightPoints(const engine::vec3& p0, const engine::vec3& p1, const engine::vec3& p2,
                                       const engine::vec3& p3)
{
    std::vector<engine::vec3> points;
    // The start point is left out: the parameter runs from 0.1 to 1 in ten steps.
    for (int i = 1; i <= 10; ++i)
        points.push_back(Bezier::GetPoint(p0, p1, p2, p3, static_cast<float>(i) * 0.1f));
    return points;
}

} // namespace

// Tween groups. Stopping one runs its finish handler, which may end the node.

engine::UIPlayTween* ZoUITools::GetUIPlayTween(Node* parent, int groupId, bool playForward, bool continueIfPlaying)
{
    HOOK(parent, groupId, playForward, continueIfPlaying);
    using engine::UIPlayTween;
    UIPlayTween* const player = ZoDraxTools::GetOrAddComponent<UIPlayTween>(parent);
    if (!player)
        return nullptr;
    player->Enable(true);
    player->tweenGroup = groupId;
    player->includeChildren = true;
    player->resetOnPlay = player->resetIfDisabled = !continueIfPlaying;
    player->trigger = UIPlayTween::Trigger::None;
    player->playDirection = UIPlayTween::Direction::Forward;
    player->ifDisabledOnPlay = UIPlayTween::EnableCondition::DoNothing;
    player->disableWhenFinished = UIPlayTween::DisableCondition::DoNotDisable;
    return player;
}

bool ZoUITools::PlayTween(Node* parent, int groupId, bool playForward, const engine::Callback<void()>& callback,
                          bool continueIfPlaying, bool useCache)
{
    HOOK(parent, groupId, playForward, callback, continueIfPlaying, useCache);
    const engine::Ref<engine::UIPlayTween> player = GetUIPlayTween(parent, groupId, playForward, continueIfPlaying);
    if (!player)
        return false;
    player->SetOnFinishedCallback(callback);
    player->tweenGroup = groupId; // the handler of an earlier play, which ends now, may have set another
    return player->Play(playForward, true, useCache);
}

void ZoUITools::StopTween(Node* parent, int groupId)
{
    HOOK_VOID(parent, groupId);
    // Asking for the player adds one to a node that had none, so stopping can leave a new
    // component behind.
    if (const engine::Ref<engine::UIPlayTween> player = GetUIPlayTween(parent, groupId, true, false))
        player->Stop();
}

void ZoUITools::ResetTween(Node* parent, int groupId, bool isBegin, bool isForceReset)
{
    HOOK_VOID(parent, groupId, isBegin, isForceReset);
    const engine::Ref<engine::UIPlayTween> player = GetUIPlayTween(parent, groupId, true, false);
    if (player)
        player->Stop();
    // The second test keeps Reset off a player that went with its node during Stop.
    if (player)
        player->Reset(isBegin, isForceReset);
}

void ZoUITools::StopAllTween(Node* parent, bool invodeCallback)
{
    HOOK_VOID(parent, invodeCallback);
    const auto found = ZoDraxTools::GetComponentsInChildren<engine::UIPlayTween>(parent);
    // The handler of one player may destroy another that is still to come in the list. Its Ref is
    // null by then, where the pointers in found would dangle.
    for (const auto& player : std::vector<engine::Ref<engine::UIPlayTween>>(found.begin(), found.end()))
        if (player)
            player->StopAll(invodeCallback);
}

// Flights

std::vector<engine::vec3> ZoUITools::RandomPoints(const vec3& fromPoint, const vec3& toPoint)
{
    HOOK(fromPoint, toPoint);
    // A flight may go towards smaller coordinates, so the bounds are sorted for each axis. Both
    // control points are drawn in x and y and keep the z of the start: from (0, 10, 5) to (4, 2,
    // 9), x lies between 0 and 4, y between 2 and 10, and z is 5.
    const vec3 low = glm::min(fromPoint, toPoint), high = glm::max(fromPoint, toPoint);
    vec3 first = fromPoint, second = fromPoint;
    for (const int axis : {0, 1})
    {
        first[axis] = engine::Random::Float(low[axis], high[axis]);
        second[axis] = engine::Random::Float(low[axis], high[axis]);
    }
    return FlightPoints(fromPoint, first, second, toPoint);
}

void ZoUITools::MoveOnRandomBezier(Node* obj, const vec3& fromPos, const vec3& toPos, const vec3& control1,
                                   const vec3& control2, float flyTime, float delayTime, engine::EaseType tweenType)
{
    HOOK_VOID(obj, fromPos, toPos, control1, control2, flyTime, delayTime, tweenType);
    // Nothing is random here: the caller chooses the control points, which RandomPoints would draw
    // itself.
    if (obj)
        engine::PathMove::Begin(*obj,
                                {FlightPoints(fromPos, control1, control2, toPos), flyTime, delayTime, tweenType});
}

void ZoUITools::StopRandomBezier(Node* obj, bool includeChildren)
{
    HOOK_VOID(obj, includeChildren);
    if (obj)
        engine::PathMove::Stop(*obj, includeChildren);
}
