#pragma once

#include "engine/core/callback.h"
#include "engine/core/component.h"

/// Restarts the client inside the running program. Everything in the world is destroyed, and two frames later a new
/// root node begins from the start.
class ZoRestartGame : public engine::Component
{
public:
    static void RestartGame();
    /// True from the end of the old root until the new one is there.
    static bool IsRestarting() { return mIsRestarting; }

    static void DestoryAllStellets();
    /// Runs the action in the third frame from now.
    static void CallNextFrame(engine::Callback<void()> action);
    static void CreateMainFramework();

    void First() { frameCount = 0; }
    void EachFrame();

private:
    static inline engine::Callback<void()> mAction;
    static inline bool mIsRestarting = false;

    int frameCount = 0;
};
