#pragma once

#include "engine/core/component.h"

namespace engine
{

/// Stands in for a desktop's own movie player: it keeps what it is told, and ends when somebody raises its end.
class MediaPlayer : public Component
{
public:
    float volume = 1;
    std::string fileName;
    Callback<void()> onEnd;
};

} // namespace engine
