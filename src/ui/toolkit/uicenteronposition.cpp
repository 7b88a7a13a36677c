/*
 * Moves a scroll view until a chosen cell rests at a place in the world, and finds the child
 * nearest to a place with the view's momentum counted in. Both need a scroll view with a panel
 * above this node. CenterOn notes the node and leaves the movement to a spring, while
 * GetClosestToPos only returns an index and moves nothing.
 */
#include "ui/toolkit/uicenteronposition.h"

#include "engine/core/console.h"
#include "engine/core/fields.h"
#include "engine/widgets/controls/springpanel.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/wiveltools.h"
#include "script/hook.h"

#include <algorithm>

namespace
{

const auto centerOnPositionType = engine::Register<UICenterOnPosition>("UICenterOnPosition").Base<engine::Component>();

} // namespace

engine::UIScrollView* UICenterOnPosition::FindScrollView() const
{
    auto* const view = engine::WivelTools::FindInParents<engine::UIScrollView>(GetNode());
    if (!view)
        engine::Console::Error("mScrollView == null");
    return view && view->panel() ? view : nullptr;
}

void UICenterOnPosition::CenterOn(engine::Transform* target, const engine::vec3& worldPosition)
{
    HOOK_VOID(this, target, worldPosition);
    Enable(true);
    const engine::UIScrollView* const view = FindScrollView();
    // A failed call clears the node noted before, so centeredObject() does not go on naming an old
    // one.
    mCenteredObject = view && target ? target->GetNode() : nullptr;
    if (!mCenteredObject)
        return;
    const engine::Transform& panel = view->GetTransform();
    // Both places are compared in the panel's space, and an axis that cannot scroll is multiplied
    // by 0. Example: a target at (300, -40) and a place at (100, 0) give (200, 0, 0) for a
    // horizontal view, so the panel goes 200 to the left.
    const engine::vec3 away = (panel.ToLocal(target->Position()) - panel.ToLocal(worldPosition)) *
                              engine::vec3(view->canMoveHorizontally(), view->canMoveVertically(), 0);
    // The spring gets the callback as it is now, so onFinished must be set before this call.
    engine::SpringPanel::Begin(*view->GetNode(), panel.LocalPosition() - away, springStrength)->onFinished = onFinished;
}

int UICenterOnPosition::GetClosestToPos(const engine::vec3& panelCenter)
{
    HOOK(this, panelCenter);
    engine::UIScrollView* const view = FindScrollView();
    if (!view)
        return -1;
    const engine::vec3 momentum = std::exchange(view->currentMomentum, engine::vec3(0));
    // The place is shifted against the momentum instead of shifting every child along with it.
    // Example: a momentum of 20 and an amount of 35 make 70, so a centre at 0 is looked for at
    // -70.
    const engine::vec3 predicted = panelCenter - momentum * (view->momentumAmount * 0.1f);
    const auto distanceOf = [&](const engine::Ref<engine::Node>& child)
    { return glm::distance(child->GetTransform().Position(), predicted); };
    const auto& children = GetNode()->Children();
    // Of equally near children the first one wins. Without children the result is 0.
    return static_cast<int>(std::ranges::min_element(children, {}, distanceOf) - children.begin());
}

void UICenterOnPosition::Dead()
{
    onFinished = nullptr;
    mCenteredObject = nullptr;
    Component::Dead();
}

void UICenterOnPosition::Describe(engine::Fields& f)
{
    f("springStrength", springStrength);
    f("nextPageThreshold", nextPageThreshold);
    // The sign is dropped after the field is visited, so -5 becomes 5.
    nextPageThreshold = std::abs(nextPageThreshold);
}
