#pragma once

#include "engine/core/callback.h"
#include "engine/core/steps.h"
#include "engine/core/type.h"

#include <array>
#include <vector>

namespace engine
{

class Node;
class Transform;

/// A part of a node. What it does per frame and in its life stands in the callbacks that its class has; see
/// ComponentCalls.
class Component : public Object
{
public:
    Component() = default;
    Component(const Component&) = delete;
    ~Component() override;

    /// None while it stands on no node yet, and after it was destroyed.
    Node* GetNode() const { return mNode; }
    Transform& GetTransform() const;
    const std::string& Name() const override;
    void Name(std::string name) override;
    void Keep() override;

    /// Its own flag, whatever its node does.
    bool IsEnabled() const { return mEnabledFlag; }
    void Enable(bool on);
    bool IsActiveAndEnabled() const { return mRunning; }

    /// On the same node; none when there is none.
    template <class T>
    T* Get() const;

    /// Runs at once up to the first wait, then once a frame. None, and an error line, on an inactive node.
    Ref<RunningSteps> Start(Steps steps);
    void Stop(RunningSteps* sequence);
    void StopAll();

    /// The callbacks of its exact class.
    const ComponentCalls& Calls() const { return *mCalls; }

protected:
    void Dead() override;

private:
    friend class Node;
    friend class Transform;
    friend class Frame;
    friend class Destroyer;

    /// Brings created, enabled and disabled in line with the flags as they are now.
    void Settle();
    void Run(ComponentCalls::Call call)
    {
        try
        {
            call(*this);
        }
        catch (...)
        {
            ReportException();
        }
    }

    static constexpr ComponentCalls NO_CALLS{};

    Node* mNode = nullptr;
    const ComponentCalls* mCalls = &NO_CALLS;
    std::array<std::int32_t, 4> mPlaces{-1, -1, -1, -1}; // in the frame's lists: first, each frame, late, after it
    bool mEnabledFlag = true;
    bool mCreated = false;
    bool mStarted = false;
    bool mRunning = false;
    bool mEnding = false;
    std::vector<Ref<RunningSteps>> mSequences;
};

} // namespace engine
