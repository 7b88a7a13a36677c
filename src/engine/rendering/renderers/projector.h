#pragma once

#include "engine/core/component.h"

namespace engine
{

/// Content places these; they show nothing.
class Projector : public Component
{
};

} // namespace engine
