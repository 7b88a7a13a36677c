#pragma once

#include "engine/assets/loadrequest.h"
#include "engine/core/object.h"

namespace engine
{

class AssetSlot;

/// The load of one asset, with those that it names ahead of it. Closing its bundle ends it with none.
class AssetRequest : public LoadRequest
{
public:
    /// None for an unknown path: done at once.
    AssetRequest(std::string path, AssetSlot* slot);
    ~AssetRequest() override;

    const std::string& Path() const override { return mPath; }
    bool IsDone() const override;
    float Progress() const override;
    using Operation::Priority;
    void Priority(int priority) override;

    /// None when missing or damaged. Reading it early loads the asset at once, ahead of all others.
    Ref<Object> Result();

protected:
    bool Advance() override;

private:
    std::string mPath;
    Ref<AssetSlot> mSlot;
    std::vector<Ref<AssetSlot>> mAll; // what the asset names first, itself last
    std::vector<Ref<Object>> mMade;   // held until the asset holds them itself
    Ref<Object> mResult;
    bool mIsDone = false;
};

} // namespace engine
