#pragma once

#include "engine/core/component.h"

namespace engine
{

/// Stands in for a desktop's own movie player. It only keeps its settings, and the movie ends when somebody calls
/// `onEnd`.
class MediaPlayer : public Component
{
public:
    float volume = 1;
    std::string fileName;
    Callback<void()> onEnd;
};

} // namespace engine
