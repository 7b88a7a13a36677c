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
        BasedOnDelta // not when the touch has moved
    };

    vec2 position{0}; // pixels of the screen
    vec2 delta{0}, totalDelta{0};
    float reach = 0; // the farthest that it was from its start, in pixels of a screen that is 1080 high
    Ref<Node> current, last, pressed, dragged;
    ClickNotification clickNotification = ClickNotification::Always;
    bool isDown = true, isDragging = false;

    /// False once it has dragged a list or a map, also when it has come back.
    bool MayClick() const;
};

/// Turns touches into calls of `TouchHandler` on the nodes whose box colliders they hit. The camera with the largest
/// depth does this for all cameras.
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
    static constexpr int LEFT_MOUSE = -1, RIGHT_MOUSE = -2, MIDDLE_MOUSE = -3; // touch ids; fingers have 0, 1 ...

    std::uint32_t eventReceiverMask = ~0u; // selects among the layers that the camera draws
    ProcessEventsIn processEventsIn = ProcessEventsIn::Update;
    // These are only kept.
    EventType eventType = EventType::UI_3D;
    bool eventsGoToColliders = true, useController = false, debug = false;

    /// The enabled cameras, with the largest depth first.
    static inline std::vector<UICamera*> list;

    /// The touch that the running call is about; null outside such a call.
    static inline Ref<UITouch> currentTouch;
    // These keep their values after a call.
    static inline int currentTouchID = LEFT_MOUSE;
    static Camera* currentCamera();
    static inline Ref<Node> lastHit;
    static inline vec3 lastWorldPosition{0};
    static inline vec2 lastEventPosition{0};

    static inline bool ignoreAllEvents = false;
    /// The node that gets the calls when no other is hit.
    static inline Ref<Node> fallThrough;
    /// A node that gets every call, besides the node that the call is for.
    static inline Ref<Node> genericEventHandler;
    static inline Event<> onScreenResize;

    static void UpdateUICameras();
    static void LateUpdateUICameras();

    /// Looks for the topmost node at a pixel and sets `lastHit`. When there is none, the camera and the world position
    /// stay as they were.
    static bool Raycast(const vec2& position);
    /// Looks for the topmost node under a touch, and sets the touch's current node.
    static bool Raycast(UITouch& touch);
    /// The node that was hit last. After a miss it is the fall-through node, or else the generic handler.
    static Node* GetRayHitObject();

    /// The point of a plane at a pixel, seen by a camera or else by the current one. Nothing when the ray misses the
    /// plane.
    static std::optional<vec3> PointOnPlane(const Plane& plane, const vec2& position, const Camera* camera = nullptr);

    /// The node under the finger. Null when that is not over the UI, and when no finger is down.
    static Node* hoveredObject();
    static Node* selectedObject();
    static void selectedObject(Node* node);
    static bool IsPressed(const Node* node);
    /// The UI's touch of a finger that a gesture is about; null when there is none.
    static UITouch* TouchOf(int id);

    /// Calls the handlers of an active node: Notify(node, &TouchHandler::OnPress, false);
    template <class... P, class... A>
    static void Notify(Node* node, void (TouchHandler::*call)(P...), const A&... arguments)
    {
        const auto run = [&](TouchHandler& handler) { (handler.*call)(arguments...); };
        Notify(node, std::cref(run));
    }

    /// As long as it lives there is no current touch, and the touch id is always the same. The handlers of gestures
    /// expect that.
    class GestureScope
    {
    public:
        GestureScope() = default;
        GestureScope(const GestureScope&) = delete;
        GestureScope& operator=(const GestureScope&) = delete;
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
