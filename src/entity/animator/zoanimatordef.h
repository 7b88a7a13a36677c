#pragma once

#include "engine/animation/controller.h"

/// The names that the animator controller of every character must have. Each of its layers has the first three as
/// states.
struct ZoAnimatorDef
{
    static constexpr char ACTIVE_NAME0[] = "active0";
    static constexpr char ACTIVE_NAME1[] = "active1";
    static constexpr char STOP_NAME[] = "stop";
    static constexpr char SPEED_NAME[] = "Speed";
    static constexpr char DownMaskAvatar[] = "DownMaskAvatar";
    static constexpr char UpMaskAvatar[] = "UpMaskAvatar";
    static constexpr char ANIMATOR_CONTROL_NAME[] = "PlayerControl";

    static inline const std::int32_t ACTIVE_NAME0_HASH = engine::NameHash(ACTIVE_NAME0);
    static inline const std::int32_t ACTIVE_NAME1_HASH = engine::NameHash(ACTIVE_NAME1);
    static inline const std::int32_t STOP_NAME_HASH = engine::NameHash(STOP_NAME);
};
