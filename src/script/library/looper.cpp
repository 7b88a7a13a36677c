/*
 * Passes the engine's frame, late and fixed-step calls on to events that scripts can listen to.
 * The fixed step is subscribed to between Enabled and Disabled, which must name the same phase and
 * method. The frame call also sweeps references and measures the time since the one before.
 */
#include "script/looper.h"

#include "script/class.h"

#include "engine/core/frame.h"
#include "engine/core/time.h"
#include "engine/core/type.h"

namespace script
{

namespace
{

const auto registeredLooper = engine::Register<Looper>("Looper");

void Describe(Members<Looper>& c)
{
    c.Field("everyFrame", &Looper::everyFrame);
    c.Field("lateInFrame", &Looper::lateInFrame);
    c.Field("fixedStep", &Looper::fixedStep);
    c.Property("runMilliseconds", &Looper::RunMilliseconds);
    c.Property("frameMilliseconds", &Looper::FrameMilliseconds);
}
const Class<Looper> offeredLooper("Looper", Describe);

} // namespace

void Looper::Clear()
{
    everyFrame.Clear();
    lateInFrame.Clear();
    fixedStep.Clear();
}

void Looper::Enabled()
{
    engine::Frame::Add(engine::Frame::Phase::Physics, {this, &Looper::Fixed});
}

void Looper::Disabled()
{
    engine::Frame::Remove(engine::Frame::Phase::Physics, {this, &Looper::Fixed});
}

void Looper::EachFrame()
{
    References::Sweep();
    const double now = engine::Time::Real();
    // A negative mLast means there is no earlier frame to measure from. From 2.000 to 2.016
    // seconds gives 16 ms.
    sFrameTime = mLast < 0 ? 0 : (now - mLast) * 1000;
    sRunTime += sFrameTime;
    mLast = now;
    everyFrame.Raise(engine::Time::Frame());
}

void Looper::Late()
{
    lateInFrame.Raise(engine::Time::Frame());
}

void Looper::Fixed()
{
    fixedStep.Raise(engine::Time::FixedStep());
}

} // namespace script
