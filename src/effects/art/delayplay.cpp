/*
 * Two components that delay what a node shows, both starting over whenever they are enabled.
 * DelayPlayAnimation switches clip players and animators off and compares game time with its
 * start, while DelayPlayEffect hides nodes and adds up frame times. Both do the release in
 * EachFrame, once for each enabling.
 */
#include "effects/art/delayplay.h"

#include "engine/animation/animator.h"
#include "engine/animation/clipplayer.h"
#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "script/hook.h"

namespace
{

const auto registeredDelayPlayAnimation = engine::Register<DelayPlayAnimation>("DelayPlayAnimation");
const auto registeredDelayPlayEffect = engine::Register<DelayPlayEffect>("DelayPlayEffect");

template <class T>
std::vector<engine::Ref<T>> DelayedPlayers(const engine::Node& node, bool withChildren)
{
    // Without children the list holds one pointer, which is null if the node has no such
    // component; the erase below then leaves it empty.
    const std::vector<T*> found = withChildren ? node.GetAllBelow<T>() : std::vector{node.Get<T>()};
    std::vector<engine::Ref<T>> players(found.begin(), found.end());
    std::erase(players, nullptr);
    return players;
}

} // namespace

void DelayPlayAnimation::Enabled()
{
    HOOK_VOID(this);
    _isPlayed = false;
    DelayAnimation();
}

void DelayPlayAnimation::DelayAnimation()
{
    HOOK_VOID(this);
    if (!GetNode())
        return;
    const auto players = DelayedPlayers<engine::ClipPlayer>(*GetNode(), _includeChildren);
    const auto animators = DelayedPlayers<engine::Animator>(*GetNode(), _includeChildren);
    // The players are collected anew, so components added since the last time are held back too.
    // They are switched off before being set to their first frame, so that they do not run on from
    // there.
    mHeldBack.assign(players.begin(), players.end());
    mHeldBack.insert(mHeldBack.end(), animators.begin(), animators.end());
    Switch(false);
    for (const auto& player : players)
        player->Rewind();
    for (const auto& animator : animators)
        animator->Update(0);
    // EachFrame releases only while _isPlayed is false, so Enabled clears it before it calls this
    // method.
    _startTime = engine::Time::Game();
}

void DelayPlayAnimation::EachFrame()
{
    HOOK_VOID(this);
    if (_isPlayed || engine::Time::Game() - _startTime < _delayTime)
        return;
    _isPlayed = true;
    Switch(true);
}

void DelayPlayAnimation::Switch(bool on)
{
    // Walks a copy, so the loop stays valid even if enabling a component leads to code that
    // refills mHeldBack.
    for (const auto& player : std::vector(mHeldBack))
        if (player)
            player->Enable(on);
}

void DelayPlayAnimation::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("_delayTime", _delayTime);
    f("_includeChildren", _includeChildren);
}

void DelayPlayEffect::Enabled()
{
    HOOK_VOID(this);
    counter = 0;
    Show(false);
}

void DelayPlayEffect::EachFrame()
{
    HOOK_VOID(this);
    // False once the nodes are shown, which makes the release happen once. With a time of 0.1 and
    // frames of 0.04, counter goes 0.04, 0.08, 0.12: the third frame shows them and the fourth
    // returns here.
    if (!(counter < time))
        return;
    counter += engine::Time::Frame();
    if (counter >= time)
        Show(true);
}

void DelayPlayEffect::Show(bool on)
{
    for (const auto& node : std::vector(effects))
        if (node)
            node->Activate(on);
}

void DelayPlayEffect::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("time", time);
    f("effects", effects);
}
