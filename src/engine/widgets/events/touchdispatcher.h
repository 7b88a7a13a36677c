#pragma once

#include "engine/input/input.h"
#include "engine/widgets/events/uicamera.h"

namespace engine
{

/// `UICamera`'s memory of the running touches, and the order of the calls that each of them makes. Any call may end
/// nodes, rewrite the touch or cancel all touches, so everything is read again after it.
class TouchDispatcher
{
public:
    /// Once a frame.
    void Process();
    /// The pressed nodes hear of their release, and nothing is clicked.
    void CancelAll();

    Node* Hovered() const { return mHovered; }
    bool IsPressed(const Node* node) const;

private:
    struct Running
    {
        int id;
        Ref<UITouch> touch;
    };

    void ProcessTouches();
    void ProcessButton(int button, int id);
    /// Runs the calls with the touch as the current one.
    template <class F>
    void Dispatch(int id, Ref<UITouch> touch, F&& calls);
    void Begin(int id, const vec2& position);
    void Continue(int id, const vec2& position, Touch::Phase phase);
    void Cancel(int id);
    void Look(UITouch& touch);
    void Move(UITouch& touch);
    void Release(UITouch& touch, bool mayClick);
    void Click(Ref<Node> node);

    std::vector<Running> mRunning;
    Ref<Node> mHovered;
    int mLastClicked = 0; // the node's instance id
    double mLastClickTime = 0;
    int mLastFrame = -1;
};

} // namespace engine
