#pragma once

#include "engine/animation/controller.h"

/// The names that every character's animator controller has. Each of its layers has the three states.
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
