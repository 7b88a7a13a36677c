/*
 * Gives a node its own place, size and colour for each combination of shown and hidden watched
 * nodes. Init puts a UIObject on the watched nodes, and that component asks for a refresh when it
 * is enabled or disabled. RefreshObjectState turns the activity of the watched nodes into a
 * number, one bit for each, and SelectState applies the entry of states with that index. InitState
 * prepares and names these entries in the same bit order.
 */
#include "ui/toolkit/uiobjectstate.h"

#include "engine/core/fields.h"
#include "engine/widgets/uiwidget.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"
#include "ui/tools/zouitools.h"

#include <algorithm>

namespace
{

const auto objectStateType = engine::Register<UIObjectState>("UIObjectState").Base<engine::Component>();
const auto watchedObjectType = engine::Register<UIObject>("UIObject").Base<engine::Component>();

constexpr std::size_t MOST_WATCHED_NODES = 16; // each doubles the states

} // namespace

void UIObjectState::State::Describe(engine::Fields& f)
{
    f("stateName", stateName);
    f("stateIndex", stateIndex);
    f("position", position);
    f("rotation", rotation);
    f("scale", scale);
    f("color", color);
    f("width", width);
    f("height", height);
}

void UIObjectState::Created()
{
    HOOK_VOID(this);
    // Init must come first, since it finds the target that the refresh writes to.
    Init();
    RefreshObjectState();
}

void UIObjectState::Init()
{
    HOOK_VOID(this);
    if (!mTarget && GetNode())
        mTarget = &GetTransform();
    mDlgBgContent = ZoDraxTools::FindInParents<DlgBgContent>(GetNode());
    // The loop runs over a copy, because adding a component can run other code. A repeated Init
    // does no harm to the lists, as AddUIObjectState skips a state it already has.
    for (const engine::Ref<engine::Node>& watched : std::vector(objs))
        if (watched)
            ZoDraxTools::GetOrAddComponent<UIObject>(watched)->AddUIObjectState(this);
}

void UIObjectState::RefreshObjectState()
{
    HOOK_VOID(this);
    mCurStateIndex = 0;
    // Bit i is set when node i is inactive. Example: of three nodes the first and the third are
    // hidden, which gives 1 + 4 = 5. An empty entry counts as shown.
    for (std::size_t i = 0; i < std::min(objs.size(), MOST_WATCHED_NODES); ++i)
        if (objs[i] && !objs[i]->IsActive())
            mCurStateIndex |= 1 << i;
    SelectState(mCurStateIndex);
}

void UIObjectState::SelectState(int index)
{
    HOOK_VOID(this, index);
    // A combination without an entry leaves the node as it looks now.
    if (index < 0 || index >= std::ssize(states))
        return;
    const engine::Ref<UIObjectState> keep = this;
    // The copy stays the same even if a setter below leads to another SelectState or a change of
    // states.
    const State state = curState = states[static_cast<std::size_t>(index)];
    if (mTarget)
        ApplyToTransform(state);
    // The target is tested again, since code run by the first step may have cleared it.
    if (mTarget)
        ApplyToWidget(state);
}

void UIObjectState::ApplyToTransform(const State& state)
{
    if (changePosition)
        TransformExtensions::SetLocalPosition(*mTarget, state.position);
    if (changeRotation)
        mTarget->LocalEuler(state.rotation);
    // The squared length is compared, so a scale shorter than 0.00001 is reported and the old one
    // stays. A single zero axis passes: (1, 0, 1) gives 2.
    if (changeScale && glm::dot(state.scale, state.scale) < 1e-10f)
        Complain("Cannot scale a widget by setting scale to zero ! ");
    else if (changeScale)
        TransformExtensions::SetLocalScale(*mTarget, state.scale);
    // The background comes after the transform changes, so that it is updated from the new values.
    if (mDlgBgContent)
        mDlgBgContent->UpdateBgContent();
}

void UIObjectState::ApplyToWidget(const State& state)
{
    const engine::Ref<engine::UIWidget> widget = mTarget->Get<engine::UIWidget>();
    // Only an alpha of exactly 0 is refused, and then the whole colour stays as it was.
    if (widget && changeColor && state.color.a == 0)
        Complain("Cannot hide a widget by setting alpha to zero ! ");
    else if (widget && changeColor)
        widget->color(state.color);
    if (widget && changeWidth)
        widget->width(state.width);
    if (widget && changeHeight)
        widget->height(state.height);
}

void UIObjectState::Complain(const std::string& mistake) const
{
    ZoUITools::LogException("UIObjectState Error, " + mistake + ZoUITools::GetHierarchy(GetNode(), true));
}

void UIObjectState::InitState()
{
    HOOK_VOID(this);
    if (objs.empty() || objs.size() > MOST_WATCHED_NODES)
        return;
    // Three nodes make 8 entries. Existing entries keep their positions, colours and sizes; only
    // their index and name are written anew.
    if (states.empty())
        states.resize(std::size_t(1) << objs.size());
    for (std::size_t index = 0; index < states.size(); ++index)
    {
        State& state = states[index];
        state.stateIndex = static_cast<int>(index);
        state.stateName.clear();
        // Example: for nodes A and B, index 1 is named "A(Hide) && B(Show)", since a set bit means
        // hidden, as in RefreshObjectState.
        for (std::size_t i = 0; i < objs.size(); ++i)
            if (objs[i])
                state.stateName +=
                    objs[i]->Name() + (index >> i & 1 ? "(Hide)" : "(Show)") + (i + 1 < objs.size() ? " && " : "");
    }
}

void UIObjectState::Describe(engine::Fields& f)
{
    f("changePosition", changePosition);
    f("changeRotation", changeRotation);
    f("changeScale", changeScale);
    f("changeColor", changeColor);
    f("changeWidth", changeWidth);
    f("changeHeight", changeHeight);
    f("objs", objs);
    f("states", states);
    f("mTarget", mTarget);
}

void UIObject::AddUIObjectState(UIObjectState* state)
{
    HOOK_VOID(this, state);
    // Entries that have become null are dropped here, before the new state is looked for.
    std::erase(objectStates, nullptr);
    if (state && !std::ranges::count(objectStates, state, &engine::Ref<UIObjectState>::Get))
        objectStates.push_back(state);
}

void UIObject::RefreshObjectStates()
{
    HOOK_VOID(this);
    // A refresh can run code that adds states to this node, so the loop goes over a copy.
    for (const engine::Ref<UIObjectState>& state : std::vector(objectStates))
        if (state)
            state->RefreshObjectState();
}

void UIObject::Enabled()
{
    HOOK_VOID(this);
    RefreshObjectStates();
}

void UIObject::Disabled()
{
    HOOK_VOID(this);
    // Hiding needs the same full refresh as showing, because the index depends on all nodes that a
    // state watches.
    RefreshObjectStates();
}

void UIObject::Dead()
{
    objectStates.clear();
    Component::Dead();
}
