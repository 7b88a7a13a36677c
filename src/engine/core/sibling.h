#pragma once

#include "engine/core/node.h"

namespace engine
{

/// Finds another component of the same node without a search, when asked again. It holds nothing, so it makes no ring
/// and keeps no template loaded.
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
