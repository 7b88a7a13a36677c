#include "ui/anim/changers/atrest.h"

#include "engine/widgets/tween/transformtweens.h"
#include "engine/widgets/tween/widgettweens.h"
#include "ui/anim/changers/uichanges.h"

using engine::Node;
using engine::vec3;

namespace
{

/// The changer that is just at work on a node. It stands on the node from which it was started, mostly the same one or
/// the dialog's.
template <class Change>
const Change* ChangerOf(const Node& node)
{
    for (const Change* const change : node.GetAllAbove<Change>(true))
        if (change->IsEnabled() && change->canUpdate && change->target.Get() == &node.GetTransform())
            return change;
    return nullptr;
}

template <class Change, class Value>
Value InFull(const Node& node, const Value& otherwise)
{
    const Change* const change = ChangerOf<Change>(node);
    if (!change)
        return otherwise;
    const Value full(1);
    return glm::distance(change->from, full) < glm::distance(change->to, full) ? change->from : change->to;
}

} // namespace

vec3 AtRest::Place(const Node& node)
{
    if (const auto* const move = ChangerOf<UIChangePosition>(node); move && move->isLocal)
        return move->changeDirection == UIChangeBase::ChangeDirection::Forward ? move->to : move->from;
    return engine::TweenPosition::Destination(node);
}

vec3 AtRest::Scale(const Node& node)
{
    return InFull<UIChangeScale>(node, engine::TweenScale::InFull(node, node.GetTransform().LocalScale()));
}

float AtRest::Alpha(const Node& node, float now)
{
    return InFull<UIChangeAlpha>(node, engine::TweenAlpha::InFull(node, now));
}
