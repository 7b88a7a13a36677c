/*
 * A device that draws nothing and keeps the command lists it is given, so that tests can ask which
 * draw calls were made, in what order and with which camera.
 */
#include "rendering/keepingdevice.h"

namespace engine
{

KeepingDevice& KeepingDevice::Start()
{
    auto device = std::make_unique<KeepingDevice>();
    // Taken before the pointer is moved away. The device itself stays where it is, so the
    // reference holds until another device becomes current.
    KeepingDevice& kept = *device;
    Device::Current(std::move(device));
    return kept;
}

std::vector<KeepingDevice::Call> KeepingDevice::Calls() const
{
    std::vector<Call> calls;
    for (const List& list : mLists)
        calls.insert(calls.end(), list.calls.begin(), list.calls.end());
    return calls;
}

void KeepingDevice::Run(const CommandList& list)
{
    List& kept = mLists.emplace_back(List{list.Name(), list.Steps(), {}});
    // A draw belongs to the last view step before it in the same list, and has no camera if there
    // was none.
    Camera* camera = nullptr;
    for (const CommandList::Step& step : list.Steps())
        if (step.kind == CommandList::Step::VIEW)
            camera = const_cast<Camera*>(list.ViewOf(step).camera);
        else if (step.kind == CommandList::Step::DRAW)
            for (const DrawCall& call : list.CallsOf(step))
                kept.calls.push_back(
                    {camera, call.mesh, call.subMesh, const_cast<Material*>(call.material), call.queue, call.pass});
}

Picture KeepingDevice::Read(RenderTexture*, const Rect& pixels)
{
    // Gives an even grey picture of the requested size, whatever the target holds. Fractions of a
    // pixel are dropped.
    return Picture::Filled(static_cast<int>(pixels.width), static_cast<int>(pixels.height), 0x808080ff);
}

} // namespace engine
