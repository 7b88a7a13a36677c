#pragma once

#include "engine/rendering/commandlist.h"

namespace engine
{

class Light;
class Pipeline;

/// From where a light sees what the camera sees, up to the shadow distance.
View ShadowView(const View& camera, const Light& light, const Pipeline& settings);

} // namespace engine
