#pragma once

#include "engine/core/component.h"

namespace engine
{

/// Some content has this component. It shows nothing.
class Projector : public Component
{
};

} // namespace engine
