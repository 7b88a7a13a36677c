#pragma once

#include "engine/core/node.h"

namespace engine
{

/// Remembers where another component of the same node was found, so that asking again needs no search. It holds no
/// reference, so it keeps nothing loaded.
template <class T>
class Sibling
{
public:
    T* Of(const Component& asking) const
    {
        const Node* node = asking.GetNode();
        if (!node)
            return nullptr;
        const auto& all = node->Components();
        if (mPlace < all.size() && all[mPlace] && all[mPlace]->InstanceId() == mId)
            return static_cast<T*>(all[mPlace].Identity());
        for (mPlace = 0; mPlace < all.size(); ++mPlace)
            if (T* found = dynamic_cast<T*>(all[mPlace].Get()))
            {
                mId = found->InstanceId();
                return found;
            }
        return nullptr;
    }

private:
    mutable std::uint32_t mPlace = 0;
    mutable std::int32_t mId = 0;
};

} // namespace engine
