#pragma once

#include "foundation/nodes/zodraxtools.h"

class ZoMainFrame;
class ZoProfilerToolDrax;
namespace engine
{
struct Gesture;
}

/// The client's entry, on the root node of the start scene. It makes the main frame and passes the engine's events on
/// to it. An error in one of them is logged, and the game goes on.
class ZoRoot : public engine::Component
{
public:
    static ZoRoot* GetInstance();

    static inline bool isDestroyed = false;

    /// Adds a component to the root node; null when there is no root.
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

    // These switch the developers' tools on the root node. A tool is added when it is first switched on.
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

    double mLastReceiveLowMemoryWarningTime = 0; // when the main frame was last told, in real seconds
};
