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
    if (!mNode || mEnding || !mNode->mScene)
        return;
    if (mNode->mActive && !mCreated)
    {
        mCreated = true;
        if (mCalls->created)
            Run(mCalls->created);
        if (!mNode || mEnding)
            return;
    }
    if (!mNode->mActive)
        StopAll();

    const bool shouldRun = mNode->mActive && mEnabledFlag;
    if (shouldRun == mRunning)
        return;
    mRunning = shouldRun;
    if (shouldRun)
        EnterFrame();
    else
        LeaveFrame();
    if (const auto call = shouldRun ? mCalls->enabled : mCalls->disabled)
        Run(call);
}

void Component::Run(ComponentCalls::Call call)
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

void Component::EnterFrame()
{
    if (mCalls->first && !mStarted)
        Frame::Enter(Frame::FIRST, *this);
    if (mCalls->eachFrame)
        Frame::Enter(Frame::EACH_FRAME, *this);
    if (mCalls->late)
        Frame::Enter(Frame::LATE, *this);
}

void Component::LeaveFrame()
{
    for (const auto list : {Frame::FIRST, Frame::EACH_FRAME, Frame::LATE})
        Frame::Leave(list, *this);
}

Ref<Sequence> Component::Start(Steps steps)
{
    if (!mNode || mEnding || !mNode->mActive || !mNode->mScene)
    {
        Console::Error("steps can't start on the inactive node " + Name());
        return nullptr;
    }
    Ref<Sequence> sequence = Make<Sequence>(std::move(steps), this);
    mSequences.push_back(sequence);
    Frame::Start(*sequence);
    return sequence;
}

void Component::Stop(Sequence* sequence)
{
    if (!sequence)
        return;
    const Ref<Sequence> keep = sequence;
    std::erase_if(mSequences, [&](const auto& own) { return own.Identity() == sequence; });
    sequence->Stop();
}

void Component::StopAll()
{
    for (const Ref<Sequence>& sequence : std::exchange(mSequences, {}))
        sequence->Stop();
}

void Component::Dead()
{
    Object::Dead();
    if (mNode && !mNode->IsDestroyed())
        std::erase_if(mNode->mComponents, [this](const auto& own) { return own.Identity() == this; });
    mNode = nullptr;
}

void StartFirstSteps(Component& component, Steps steps)
{
    component.Start(std::move(steps));
}

} // namespace engine
