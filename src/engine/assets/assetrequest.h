#pragma once

#include "engine/assets/loadrequest.h"
#include "engine/core/object.h"

namespace engine
{

class AssetSlot;

/// Loads one asset in the background, after the assets that it names. When its bundle is closed, it ends without a
/// result.
class AssetRequest : public LoadRequest
{
public:
    /// A null slot, for an unknown path, makes a request that is done at once.
    AssetRequest(std::string path, AssetSlot* slot);
    ~AssetRequest() override;

    const std::string& Path() const override { return mPath; }
    bool IsDone() const override;
    float Progress() const override;
    using Operation::Priority;
    void Priority(int priority) override;

    /// The asset; null when it is missing or damaged. Asked before the request is done, it loads the asset at once,
    /// ahead of all others.
    Ref<Object> Result();

protected:
    bool Advance() override;

private:
    std::string mPath;
    Ref<AssetSlot> mSlot;
    std::vector<Ref<AssetSlot>> mAll; // the assets that it names, then itself
    std::vector<Ref<Object>> mMade;   // keeps them until the asset itself holds them
    Ref<Object> mResult;
    bool mIsDone = false;
};

} // namespace engine
