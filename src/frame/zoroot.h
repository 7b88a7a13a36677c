#pragma once

#include "foundation/nodes/zodraxtools.h"

class ZoMainFrame;
class ZoProfilerToolDrax;
namespace engine
{
struct Gesture;
}

/// The one way into the client: the start scene's root node carries it. It makes the main frame and hands the engine's
/// events on to it. An error in one of them is logged, and the game goes on.
class ZoRoot : public engine::Component
{
public:
    static ZoRoot* GetInstance();

    static inline bool isDestroyed = false;

    /// On the root node; none when there is no root.
    template <class T>
    static T* AddComponent()
    {
        return msInstance ? msInstance->GetNode()->Add<T>() : nullptr;
    }
    template <class T>
    static void RemoveComponent()
    {
        if (msInstance)
            ZoDraxTools::RemoveComponents<T>(msInstance->GetNode());
    }

    // The developers' tools on the root node. Each is added when it is first asked for.
    static void EnableOnGUI(bool isEnable);
    static ZoProfilerToolDrax* EnableProfilerOnGUI(bool isEnable);
    static void EnableOnBundleTest(bool active);
    static void ToggleShowLuaCsRef();
    static void ToggleShowLuaMemory();

    void Created();
    void Enabled();
    void First();
    void EachFrame();
    void Late();
    void Paused(bool paused);
    void Focused(bool focus);
    void SceneLoaded(engine::Scene& scene);
    void Quitting();
    void Disabled();
    void Destroyed();

private:
    static engine::Node* RootNode() { return msInstance ? msInstance->GetNode() : nullptr; }
    void OnTouchStart(const engine::Gesture& gesture);
    void OnLowMemory();

    static inline ZoRoot* msInstance = nullptr;

    double mLastReceiveLowMemoryWarningTime = 0; // of the last one passed on
};
