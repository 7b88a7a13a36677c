#pragma once

/// How the UI is built: `DlgRoot`'s two loops step it, and not the engine's callbacks.
struct UIInterface
{
    static constexpr bool IS_UNIFORM_UPDATE = true;
    static constexpr bool IS_UNIFORM_LATE_UPDATE = true;

    UIInterface() = delete;
};
