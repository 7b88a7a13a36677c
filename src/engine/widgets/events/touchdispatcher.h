#pragma once

#include "engine/input/input.h"
#include "engine/widgets/events/uicamera.h"

namespace engine
{

/// Follows the running touches for `UICamera`, and makes the calls for each of them in order. Any call may destroy
/// nodes, change the touch or cancel all touches, so everything is read again after it.
class TouchDispatcher
{
public:
    /// Makes the calls of this frame.
    void Process();
    /// Ends all touches. The pressed nodes are told of their release, but nothing is clicked.
    void CancelAll();

    Node* Hovered() const { return mHovered; }
    bool IsPressed(const Node* node) const;
    UITouch* Find(int id) const;

private:
    struct Running
    {
        int id;
        Ref<UITouch> touch;
    };
    struct Clicked
    {
        int node; // its instance id
        double time;
    };

    void ProcessTouches();
    void ProcessButton(int button, int id);
    /// Makes calls while this touch is the current one.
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
    std::vector<Clicked> mClicks; // the last one on each node that may become a double click
    int mLastFrame = -1;
};

} // namespace engine
