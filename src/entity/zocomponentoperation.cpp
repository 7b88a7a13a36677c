/*
 * Holds an ordered list of components through counted references and passes the frame, start,
 * reset and destroy calls on to them. Adding a component makes this object its owner, and tearing
 * the list down clears that pointer again. Reset and destruction sort the list by kind first,
 * while updates take it in whatever order it has by then.
 */
#include "entity/zocomponentoperation.h"

#include "engine/core/itemat.h"
#include "entity/zoentitycomponent.h"
#include "script/hook.h"

#include <algorithm>

ZoComponentOperation::~ZoComponentOperation()
{
    // A component can outlive this object if others hold references to it, so its pointer back to
    // here must not stay behind.
    for (const auto& component : mListComponent)
        Disown(*component);
}

void ZoComponentOperation::Disown(ZoBaseComponent& component) const
{
    // A component that has found another owner meanwhile keeps that one.
    if (component.Owner() == this)
        component.Owner(nullptr);
}

void ZoComponentOperation::AddComponent(ZoBaseComponent* component)
{
    HOOK_VOID(this, component);
    if (!component)
        return;
    component->Owner(this);
    mListComponent.emplace_back(component);
}

void ZoComponentOperation::DelComponent(ZoBaseComponent* component)
{
    HOOK_VOID(this, component);
    // For an unknown component the position equals the size, say 3 in a list of three, and
    // DelComponentByIndex ignores it.
    const auto found = std::ranges::find(mListComponent, component, &engine::Ref<ZoBaseComponent>::Identity);
    DelComponentByIndex(static_cast<int>(found - mListComponent.begin()));
}

void ZoComponentOperation::DelComponentByIndex(int index)
{
    HOOK_VOID(this, index);
    if (index >= 0 && index < std::ssize(mListComponent))
        mListComponent.erase(mListComponent.begin() + index);
}

int ZoComponentOperation::GetComponentCount() const
{
    HOOK(this);
    return static_cast<int>(mListComponent.size());
}

ZoBaseComponent* ZoComponentOperation::GetComponentByIndex(int index) const
{
    HOOK(this, index);
    return engine::ItemAt(mListComponent, index);
}

void ZoComponentOperation::Update(float deltaTime)
{
    HOOK_OVER_VOID(ZoBaseComponent::Update(deltaTime), this, deltaTime);
    ForEachComponent(
        [deltaTime](ZoBaseComponent& component)
        {
            // Asked at its turn, so a component that an earlier one has just disabled is skipped
            // in this same frame.
            if (component.Enable())
                component.Update(deltaTime);
        });
}

void ZoComponentOperation::LateUpdate()
{
    HOOK_OVER_VOID(ZoBaseComponent::LateUpdate(), this);
    ZoBaseComponent::LateUpdate();
    ForEachComponent(
        [](ZoBaseComponent& component)
        {
            if (!component.LifeOver() && component.Enable())
                component.LateUpdate();
        });
}

void ZoComponentOperation::Start()
{
    HOOK_OVER_VOID(ZoBaseComponent::Start(), this);
    ForEachComponent([](ZoBaseComponent& component) { component.Start(); });
}

void ZoComponentOperation::OnReset()
{
    HOOK_OVER_VOID(ZoBaseComponent::OnReset(), this);
    SortByKind();
    ForEachComponent([](ZoBaseComponent& component) { component.OnReset(); });
}

void ZoComponentOperation::OnDestroy()
{
    HOOK_OVER_VOID(ZoBaseComponent::OnDestroy(), this);
    SortByKind();
    // Each leaves the list first: once given back, it may have another owner before this walk is over.
    while (!mListComponent.empty())
    {
        // This reference keeps the component alive after its entry is erased, until it has been
        // ended and disowned.
        const engine::Ref<ZoBaseComponent> component = std::move(mListComponent.front());
        mListComponent.erase(mListComponent.begin());
        if (auto* ofEntity = dynamic_cast<ZoEntityComponent*>(component.Get()))
            ZoDraxHelperUtil::ReleaseEntityCompClass(ofEntity);
        else
            component->OnDestroy();
        Disown(*component);
    }
    ZoBaseComponent::OnDestroy();
}

/// Sorts the list. Equal kinds keep their order, no memory is allocated, and a component without a kind stays where it
/// is, with no other moving past it.
void ZoComponentOperation::SortByKind()
{
    auto& list = mListComponent;
    // Each entry moves down by swaps with its neighbour until the one below is not greater. If
    // Sort puts lower kinds first, 3, 1, 2 becomes 1, 3, 2 and then 1, 2, 3.
    for (std::size_t next = 1; next < list.size(); ++next)
        for (std::size_t i = next; i > 0 && ZoEntityComponent::Sort(list[i], list[i - 1]) < 0; --i)
            std::swap(list[i], list[i - 1]);
}
