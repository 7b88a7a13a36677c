/*
 * Keeps the callbacks that wait for an asset, takes references for them and calls them in the
 * order they were added. Call moves the list into a Delivery on the stack, and running Deliveries
 * form a chain from the innermost outwards. RemoveFromDelivery walks that chain, so a callback can
 * still be withdrawn after its list has left the object.
 */
#include "resources/assetcallbacks.h"

#include "diagnostics/logged.h"
#include "resources/zoasset.h"

namespace
{

/// Callbacks that are being called, while one of them runs. A callback may load at once, so these nest.
struct Delivery
{
    Delivery(const std::string& assetPath, AssetCallbacks callbacks) : path(assetPath), rest(std::move(callbacks)) {}
    ~Delivery() { sInnermost = outer; }

    static inline Delivery* sInnermost = nullptr;
    const std::string& path;
    AssetCallbacks rest;
    Delivery* const outer = std::exchange(sInnermost, this);
};

} // namespace

void AssetCallbacks::Add(const AssetCallback& callback)
{
    if (callback && std::ranges::find(mWaiters, callback, &Waiter::callback) == mWaiters.end())
        mWaiters.push_back({callback});
}

void AssetCallbacks::Add(const AssetCallbacks& others)
{
    for (const Waiter& waiter : others.mWaiters)
        Add(waiter.callback);
}

bool AssetCallbacks::Remove(const AssetCallback& callback)
{
    return std::erase_if(mWaiters, [&](const Waiter& waiter) { return waiter.callback == callback; }) > 0;
}

bool AssetCallbacks::RemoveFromDelivery(const std::string& path, const AssetCallback& callback)
{
    for (Delivery* delivery = Delivery::sInnermost; delivery; delivery = delivery->outer)
        if (delivery->path == path && delivery->rest.Remove(callback))
            return true;
    return false;
}

void AssetCallbacks::TakeReferences(ZoAsset& asset)
{
    for (Waiter& waiter : mWaiters)
        if (!std::exchange(waiter.holds, true))
            asset.GetAsset(true);
}

void AssetCallbacks::Call(const std::string& path, ZoAsset* asset, bool holdTogether)
{
    if (asset && !holdTogether)
        TakeReferences(*asset);
    // For three new waiters the count rose by 3 above, or rises by 1 here with holdTogether. The
    // Ref keeps the object alive even if a callback gives the asset up.
    const engine::Ref<engine::Object> object = asset ? asset->GetAsset(holdTogether && !mWaiters.empty()) : nullptr;

    // This object is now empty and is not touched again; what callbacks add to it waits for a
    // later Call.
    Delivery delivery(path, std::exchange(*this, {}));
    for (std::deque<Waiter>& rest = delivery.rest.mWaiters; !rest.empty();)
    {
        // Moved out and popped first, because the callback may change this list through
        // RemoveFromDelivery.
        const AssetCallback callback = std::move(rest.front().callback);
        rest.pop_front();
        Call(callback, path, object);
    }
}

void AssetCallbacks::Call(const AssetCallback& callback, const std::string& path,
                          const engine::Ref<engine::Object>& object)
{
    Logged([&] { callback(path, object); });
}
