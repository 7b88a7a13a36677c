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

/// A part of a node. A class takes part in the frame by having some of the callbacks that ComponentCalls lists.
class Component : public Object
{
public:
    Component() = default;
    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;
    ~Component() override;

    /// The component's node; null before it is added to one, and after it was destroyed.
    Node* GetNode() const { return mNode; }
    Transform& GetTransform() const;
    const std::string& Name() const override;
    void Name(std::string name) override;
    void Keep() override;

    /// The component's own flag, even when its node is inactive.
    bool IsEnabled() const { return mEnabledFlag; }
    void Enable(bool on);
    bool IsActiveAndEnabled() const { return mRunning; }

    /// The first component of that class on the same node; null when there is none.
    template <class T>
    T* Get() const;

    /// Runs the steps at once up to their first wait, then goes on once a frame. On an inactive node it writes an error
    /// line and gives null.
    Ref<RunningSteps> Start(Steps steps);
    void Stop(RunningSteps* sequence);
    void StopAll();

    /// The callbacks that this component's class has.
    const ComponentCalls& Calls() const { return *mCalls; }

protected:
    void Dead() override;

private:
    friend class Node;
    friend class Transform;
    friend class Frame;
    friend class Destroyer;

    /// Runs the callbacks Created, Enabled and Disabled that are due after a change of the flags.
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
    std::array<std::int32_t, 4> mPlaces{-1, -1, -1, -1}; // in the lists for First, EachFrame, Late, AfterLate
    bool mEnabledFlag = true;
    bool mCreated = false;
    bool mStarted = false;
    bool mRunning = false;
    bool mEnding = false;
    std::vector<Ref<RunningSteps>> mSequences;
};

} // namespace engine
