#pragma once

#include "engine/core/callback.h"
#include "engine/core/node.h"

#include <type_traits>

namespace engine
{

/// Runs one callback on every component of the world that has it, is enabled and stands on an active node.
template <class... A>
void Broadcast(void (*ComponentCalls::*call)(Component&, A...), std::type_identity_t<A>... arguments)
{
    const std::vector<Component*> all = Node::FindAllInWorld<Component>();
    for (const Ref<Component>& component : std::vector<Ref<Component>>(all.begin(), all.end()))
        if (component->IsActiveAndEnabled() && component->Calls().*call)
            try
            {
                (component->Calls().*call)(*component, arguments...);
            }
            catch (...)
            {
                ReportException();
            }
}

} // namespace engine
