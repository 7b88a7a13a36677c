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
void GatherDelayed(const engine::Node& node, bool withChildren, std::vector<engine::Ref<engine::Component>>& found)
{
    for (T* const one : withChildren ? node.GetAllBelow<T>() : std::vector{node.Get<T>()})
        found.emplace_back(one);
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
    mHeldBack.clear();
    GatherDelayed<engine::ClipPlayer>(*GetNode(), _includeChildren, mHeldBack);
    GatherDelayed<engine::Animator>(*GetNode(), _includeChildren, mHeldBack);
    Switch(false);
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
