#include "engine/rendering/device.h"

namespace engine
{

std::unique_ptr<Device> Device::sCurrent;

} // namespace engine
