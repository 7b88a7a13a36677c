#pragma once

#include "engine/rendering/commandlist.h"

namespace engine
{

class Light;
class Pipeline;

/// The view from which a light sees everything that the camera sees, up to the shadow distance.
View ShadowView(const View& camera, const Light& light, const Pipeline& settings);

} // namespace engine
