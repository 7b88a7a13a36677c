/*
 * Moves a component between its states and keeps its running steps. Settle compares the flags of
 * the node and the component with what has already run, then runs the callbacks that are due and
 * enters or leaves the Frame. A callback may change those same flags, so each state is noted
 * before its callback runs. Dead cuts the tie to the node at the end.
 */
#include "engine/core/component.h"

#include "engine/core/console.h"
#include "engine/core/frame.h"
#include "engine/core/node.h"

#include <algorithm>

namespace engine
{

Component::~Component() = default;

Transform& Component::GetTransform() const
{
    if (!mNode)
        throw EmptyReference();
    return mNode->GetTransform();
}

const std::string& Component::Name() const
{
    return mNode ? mNode->Name() : Object::Name();
}

void Component::Name(std::string name)
{
    if (mNode)
        mNode->Name(std::move(name));
}

void Component::Keep()
{
    if (mNode)
        mNode->Keep();
}

void Component::Enable(bool on)
{
    if (mEnabledFlag == on)
        return;
    mEnabledFlag = on;
    Settle();
}

void Component::Settle()
{
    if (!mNode || mEnding)
        return;
    const auto isAwake = [this] { return mNode->mActive && mNode->mScene; };
    if (isAwake() && !mCreated)
    {
        // Set before the call, so that a Settle from inside Created doesn't run it a second time.
        mCreated = true;
        if (mCalls->created)
            Run(mCalls->created);
        // Created may have cost the component its node or begun its end.
        if (!mNode || mEnding)
            return;
    }
    if (!isAwake())
        StopAll();

    const bool shouldRun = isAwake() && mEnabledFlag;
    if (shouldRun == mRunning)
        return;
    mRunning = shouldRun;
    if (shouldRun)
        Frame::Enter(*this);
    else
        Frame::Leave(*this);
    if (const auto call = shouldRun ? mCalls->enabled : mCalls->disabled)
        Run(call);
}

Ref<RunningSteps> Component::Start(Steps steps)
{
    if (!mNode || mEnding || !mNode->mActive || !mNode->mScene)
    {
        Console::Error("steps can't start on the inactive node " + Name());
        return nullptr;
    }
    // Sequences that are done leave here, so the list doesn't grow with each Start.
    std::erase_if(mSequences, [](const auto& own) { return own->IsDone(); });
    Ref<RunningSteps> sequence = Make<RunningSteps>(std::move(steps));
    mSequences.push_back(sequence);
    Frame::Start(*sequence);
    return sequence;
}

void Component::Stop(RunningSteps* sequence)
{
    if (!sequence)
        return;
    // The list may have the last hold on the sequence, which must live until its Stop returns.
    const Ref<RunningSteps> keep = sequence;
    std::erase_if(mSequences, [&](const auto& own) { return own.Identity() == sequence; });
    sequence->Stop();
}

void Component::StopAll()
{
    // The list is emptied first, so a Stop that reaches back into this component can't change the
    // list being walked.
    for (const Ref<RunningSteps>& sequence : std::exchange(mSequences, {}))
        sequence->Stop();
}

void Component::Dead()
{
    Object::Dead();
    // Compared by identity, because a Ref to a destroyed object gives null.
    if (mNode && !mNode->IsDestroyed())
        std::erase_if(mNode->mComponents, [this](const auto& own) { return own.Identity() == this; });
    mNode = nullptr;
}

void StartFirstSteps(Component& component, Steps steps)
{
    component.Start(std::move(steps));
}

} // namespace engine
