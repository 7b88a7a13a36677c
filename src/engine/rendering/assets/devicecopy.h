#pragma once

#include <memory>

namespace engine
{

/// What the device keeps for an asset: buffers, textures or programs. It is freed with the asset or with the device.
class DeviceCopy
{
public:
    virtual ~DeviceCopy() = default;
};

/// The place in an asset for its copy on the device. A copied asset starts without one.
class DeviceSlot
{
public:
    DeviceSlot() = default;
    DeviceSlot(const DeviceSlot&) {}
    DeviceSlot& operator=(const DeviceSlot&) { return *this; }

    DeviceCopy* Get() const { return mCopy.get(); }
    void Set(std::unique_ptr<DeviceCopy> copy) { mCopy = std::move(copy); }

private:
    std::unique_ptr<DeviceCopy> mCopy;
};

} // namespace engine
