#pragma once

#include "engine/input/gui.h"

namespace engine
{

/// Draws labels and buttons over all that the cameras have drawn, in one draw call.
void DrawGui(std::span<const Gui::Item> items, const std::string& fontPath);

} // namespace engine
