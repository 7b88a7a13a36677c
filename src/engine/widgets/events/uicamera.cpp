/*
 * Handles the UI's events for all enabled cameras through one of them, the front of `list`, which
 * is sorted by depth. In its update or late update that camera hands the frame to the shared
 * `TouchDispatcher`. `Raycast` asks the cameras in the order of `list` until one hits something,
 * and `Notify` brings a call to the handlers of a node. The last hit, the selection and the
 * dispatcher belong to no single camera, so they are reset only when the last one is disabled.
 */
#include "engine/widgets/events/uicamera.h"

#include "engine/core/fields.h"
#include "engine/input/screen.h"
#include "engine/rendering/camera.h"
#include "engine/widgets/events/touchdispatcher.h"
#include "engine/widgets/events/uipicking.h"
#include "engine/widgets/pass.h"
#include "engine/widgets/uiroot.h"
#include "script/hook.h"

#include <algorithm>

namespace engine
{

namespace
{

const auto uiCameraType = Register<UICamera>("UICamera").Base<Component>();
const bool uiCameraChoicesAreNamed = Enumeration::Enter<UICamera::EventType>({{"UI_3D", 1}}) &&
                                     Enumeration::Enter<UICamera::ProcessEventsIn>({{"Update", 0}, {"LateUpdate", 1}});

TouchDispatcher touchDispatcher;
Ref<Camera> lastHitCamera;
Ref<Node> selectedNode;
// Starts at zero, so the first late pass with a real screen size counts as a resize.
vec2 lastScreenSize{0};

// Goes through a copy of the components, since a handler may add or remove some. Whether one is
// enabled is asked just before its turn, so a handler can still switch off a later one.
void CallHandlers(const Node* node, const std::function<void(TouchHandler&)>& call)
{
    if (!node || node->IsDestroyed())
        return;
    for (const Ref<Component>& component : std::vector(node->Components()))
        if (auto* handler = dynamic_cast<TouchHandler*>(component.Get()); handler && component->IsActiveAndEnabled())
            try
            {
                call(*handler);
            }
            catch (...)
            {
                ReportException();
            }
}

} // namespace

// The passes

void UICamera::UpdateUICameras()
{
    HOOK_VOID();
    SortList();
    StepAll(list, &UICamera::_Update);
}

void UICamera::LateUpdateUICameras()
{
    HOOK_VOID();
    StepAll(list, &UICamera::_LateUpdate);
}

void UICamera::_Update()
{
    HOOK_VOID(this);
    if (HandlesEvents() && processEventsIn == ProcessEventsIn::Update)
        ProcessEvents();
}

void UICamera::_LateUpdate()
{
    HOOK_VOID(this);
    if (!HandlesEvents())
        return;
    if (processEventsIn == ProcessEventsIn::LateUpdate)
        ProcessEvents();
    // The new size is stored before the listeners run, so each change is announced once.
    if (std::exchange(lastScreenSize, Screen::Size()) == Screen::Size())
        return;
    onScreenResize.Raise();
    UIRoot::Broadcast("UpdateAnchors");
}

bool UICamera::HandlesEvents() const
{
    return !list.empty() && list.front() == this;
}

void UICamera::ProcessEvents()
{
    HOOK_VOID(this);
    if (ignoreAllEvents)
        touchDispatcher.CancelAll();
    else
        touchDispatcher.Process();
}

/// Sorts the cameras by their depth, which is a plain field and may have changed at any time.
void UICamera::SortList()
{
    const auto depthOf = [](const UICamera* own) { return own->cachedCamera() ? own->cachedCamera()->depth : 0; };
    // Equal depths keep their order, and a missing `Camera` counts as depth 0: depths 1, 5, -2 and
    // none become 5, 1, none, -2.
    if (!std::ranges::is_sorted(list, std::greater(), depthOf))
        std::ranges::stable_sort(list, std::greater(), depthOf);
}

// Picking

bool UICamera::Raycast(const vec2& position)
{
    HOOK(position);
    SortList();
    lastHit = nullptr;
    for (const UICamera* own : list)
    {
        Camera* const camera = own->cachedCamera();
        if (const std::optional<RayHit> hit =
                camera ? PickWidget(*camera, own->eventReceiverMask, position) : std::nullopt)
        {
            lastHit = hit->node;
            lastWorldPosition = hit->point;
            lastHitCamera = camera;
            return true;
        }
    }
    return false;
}

bool UICamera::Raycast(UITouch& touch)
{
    HOOK(touch);
    const bool hasHit = Raycast(touch.position);
    // After a miss this may still be the fall-through node or the generic handler, though the
    // result is false.
    touch.current = GetRayHitObject();
    return hasHit;
}

Node* UICamera::GetRayHitObject()
{
    HOOK();
    return lastHit ? lastHit.Get() : fallThrough ? fallThrough.Get() : genericEventHandler.Get();
}

Camera* UICamera::currentCamera()
{
    return lastHitCamera ? lastHitCamera.Get() : list.empty() ? nullptr : list.front()->cachedCamera();
}

Camera* UICamera::cachedCamera() const
{
    return Get<Camera>();
}

std::optional<vec3> UICamera::PointOnPlane(const Plane& plane, const vec2& position, const Camera* camera)
{
    if (!camera && !(camera = currentCamera()))
        return {};
    const Ray ray = camera->ScreenToRay(position);
    float distance = 0;
    return plane.Hit(ray, distance) ? std::optional(ray.At(distance)) : std::nullopt;
}

// Who is touched

Node* UICamera::hoveredObject()
{
    HOOK();
    return touchDispatcher.Hovered();
}

Node* UICamera::selectedObject()
{
    return selectedNode;
}

void UICamera::selectedObject(Node* node)
{
    HOOK_VOID(node);
    const Ref<Node> wanted = node;
    if (selectedNode == node)
        return;
    // The new node is stored before the old one is told, so a handler may select yet another. If A
    // gives way to B and A's handler selects C, the inner call tells B false and C true, and the
    // check below then keeps B from being told true.
    Notify(std::exchange(selectedNode, wanted), &TouchHandler::OnSelect, false);
    if (selectedNode == wanted)
        Notify(wanted, &TouchHandler::OnSelect, true);
}

bool UICamera::IsPressed(const Node* node)
{
    HOOK(node);
    return touchDispatcher.IsPressed(node);
}

UITouch* UICamera::TouchOf(int id)
{
    return touchDispatcher.Find(id);
}

void UICamera::Notify(Node* node, const std::function<void(TouchHandler&)>& call)
{
    const Ref<Node> keep = node;
    CallHandlers(node, call);
    // A null node reaches nobody, not even the generic handler. When that handler is the node
    // itself, it is not called twice.
    if (node && genericEventHandler != node)
        CallHandlers(genericEventHandler, call);
}

UICamera::GestureScope::~GestureScope()
{
    currentTouch = mTouch;
    if (mTouch) // the dispatch that was interrupted goes on
        currentTouchID = mTouchID;
}

// Life

void UICamera::Enabled()
{
    HOOK_VOID(this);
    list.push_back(this);
    SortList();
}

void UICamera::Disabled()
{
    HOOK_VOID(this);
    std::erase(list, this);
    if (!list.empty())
        return;
    // Handlers still run in these two calls and may select another node, so the fields are cleared
    // after them.
    touchDispatcher.CancelAll();
    selectedObject(nullptr);
    selectedNode = lastHit = nullptr; // also what is left of a destroyed one
    lastHitCamera = nullptr;
}

void UICamera::Dead()
{
    // The list holds plain pointers, so a camera that died without `Disabled` having run would
    // leave a dangling one.
    std::erase(list, this);
    Component::Dead();
}

void UICamera::Describe(Fields& f)
{
    f("eventType", eventType);
    f("eventReceiverMask", eventReceiverMask);
    f("eventsGoToColliders", eventsGoToColliders);
    f("useController", useController);
    f("processEventsIn", processEventsIn);
    f("debug", debug);
}

} // namespace engine
