#pragma once

#include "engine/core/node.h"
#include "engine/widgets/area.h"

namespace engine
{

class Camera;
class UIWidget;

/// Puts its node at a side or corner of a container or of the screen.
class UIAnchor : public Component
{
public:
    enum class Side
    {
        BottomLeft,
        Left,
        TopLeft,
        Top,
        TopRight,
        Right,
        BottomRight,
        Bottom,
        Center
    };
    enum class AdaptType
    {
        Screen,
        SafeArea // the container's own area when there is one
    };

    Side side = Side::Center;
    AdaptType adaptType = AdaptType::SafeArea;
    Ref<Node> container;
    /// The camera whose picture it is placed in. Without one it is the camera that draws its layer.
    Ref<Camera> uiCamera;
    vec2 relativeOffset{0}, pixelOffset{0};
    /// Disables the component once it has placed the node. It then places it again only when the screen is resized.
    bool runOnlyOnce = true;

    UIAnchor();
    ~UIAnchor() override;

    void SetUpdateAnchor(bool isUpdate);
    /// Sets a callback that runs after every placement.
    void SetOnUpdatedCallback(Callback<void()> callback);
    void OnDestory();
    bool IsUseSafeArea() const;

    static void UpdateUIAnchor();
    /// Places those that were enabled after this frame's pass. They would be drawn where they last stood.
    static void UpdateLatecomers();
    void _Update();

    void Enabled();
    void First();
    void Disabled();
    void Describe(Fields& f) override;

protected:
    void Dead() override;

private:
    vec2 PointIn(const vec4& area) const;
    vec3 PlaceByContainer() const;
    vec3 PlaceByCamera() const;
    void ScreenSizeChanged();

    Ref<UIWidget> widgetContainer; // the container in older layouts
    Callback<void()> mOnAnchorUpdated;
    bool mIsUpdateAnchor = true;
    bool mStarted = false;
    bool mIsDisablingItself = false;

    static inline std::vector<UIAnchor*> msUIAnchors;
    static inline bool msHasLatecomers = false;
};

} // namespace engine
