#pragma once

#include <memory>

namespace engine
{

/// What a device keeps of an asset: buffers, textures, programs. It goes with the asset or with the device.
class DeviceCopy
{
public:
    virtual ~DeviceCopy() = default;
};

/// An asset's place for its device copy. A copied asset starts without one.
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
