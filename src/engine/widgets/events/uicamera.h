#pragma once

#include "engine/core/node.h"
#include "engine/widgets/events/touchhandler.h"

#include <optional>

namespace engine
{

class Camera;

/// One finger or mouse button on the UI. Handlers may rewrite it in the middle of a dispatch.
struct UITouch : Counted
{
    enum class ClickNotification
    {
        None,
        Always,
        BasedOnDelta // unless it has moved
    };

    vec2 position{0}; // pixels of the screen
    vec2 delta{0}, totalDelta{0};
    Ref<Node> current, last, pressed, dragged;
    ClickNotification clickNotification = ClickNotification::Always;
    bool isDown = true, isDragging = false;
};

/// Turns touches into the calls of `TouchHandler` on the nodes whose box colliders they hit. The camera with the
/// highest depth does it for all.
class UICamera : public Component
{
public:
    enum class EventType
    {
        UI_3D = 1
    };
    enum class ProcessEventsIn
    {
        Update,
        LateUpdate
    };
    static constexpr int LEFT_MOUSE = -1, RIGHT_MOUSE = -2, MIDDLE_MOUSE = -3; // ids beside the fingers' 0, 1 ...

    std::uint32_t eventReceiverMask = ~0u; // of the layers that the camera draws
    ProcessEventsIn processEventsIn = ProcessEventsIn::Update;
    // Only kept.
    EventType eventType = EventType::UI_3D;
    bool eventsGoToColliders = true, useController = false, debug = false;

    /// The enabled ones, highest depth first.
    static inline std::vector<UICamera*> list;

    /// None outside a dispatch.
    static inline Ref<UITouch> currentTouch;
    // These keep their values between dispatches.
    static inline int currentTouchID = LEFT_MOUSE;
    static Camera* currentCamera();
    static inline Ref<Node> lastHit;
    static inline vec3 lastWorldPosition{0};
    static inline vec2 lastEventPosition{0};

    static inline bool ignoreAllEvents = false;
    /// Gets the calls when nothing is hit.
    static inline Ref<Node> fallThrough;
    /// Gets every call besides the node that it is meant for.
    static inline Ref<Node> genericEventHandler;
    static inline Event<> onScreenResize;

    static void UpdateUICameras();
    static void LateUpdateUICameras();

    /// Looks for the topmost node at a pixel; see `lastHit`. A miss keeps the camera and the world position.
    static bool Raycast(const vec2& position);
    /// Writes the touch's current node.
    static bool Raycast(UITouch& touch);
    /// The last hit; after a miss the fall-through node, or else the generic handler.
    static Node* GetRayHitObject();

    /// Where the ray through a pixel meets a plane; the current camera's unless one is given.
    static std::optional<vec3> PointOnPlane(const Plane& plane, const vec2& position, const Camera* camera = nullptr);

    /// The node under the finger; none over no UI, or with no finger down.
    static Node* hoveredObject();
    static Node* selectedObject();
    static void selectedObject(Node* node);
    static bool IsPressed(const Node* node);

    /// Makes a call on the handlers of an active node: Notify(node, &TouchHandler::OnPress, false);
    template <class... P, class... A>
    static void Notify(Node* node, void (TouchHandler::*call)(P...), const A&... arguments)
    {
        const auto run = [&](TouchHandler& handler) { (handler.*call)(arguments...); };
        Notify(node, std::cref(run));
    }

    /// While it lives there is no current touch and always the same touch id, as the gestures' handlers expect.
    class GestureScope
    {
    public:
        GestureScope() = default;
        GestureScope(const GestureScope&) = delete;
        ~GestureScope();

    private:
        Ref<UITouch> mTouch = std::exchange(currentTouch, nullptr);
        int mTouchID = std::exchange(currentTouchID, LEFT_MOUSE);
    };

    Camera* cachedCamera() const;

    virtual void _Update();
    virtual void _LateUpdate();
    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

protected:
    void Dead() override;

private:
    static void Notify(Node* node, const std::function<void(TouchHandler&)>& call);
    static void SortList();
    bool HandlesEvents() const;
    void ProcessEvents();
};

} // namespace engine
