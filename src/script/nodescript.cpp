/*
 * Runs the script file when there is no function to call yet, looks up the named global function,
 * and calls that every frame with the node and the frame's time.
 */
#include "script/nodescript.h"

#include "engine/core/fields.h"
#include "engine/core/node.h"
#include "engine/core/time.h"
#include "script/state.h"

namespace script
{

namespace
{

const auto registeredNodeScript = engine::Register<NodeScript>("NodeScript").Base<engine::Component>();

} // namespace

void NodeScript::Describe(engine::Fields& f)
{
    f("file", mFile);
    f("eachFrame", mFunctionName);
}

void NodeScript::Begin(State& state)
{
    // An exception from Run leaves this true, so a failing file is not run again each frame.
    mIsBroken = true; // until it has shown that it isn't
    state.Run(mFile->Text(), "@" + mFile->Path());
    mEachFrame = state.Globals().GetFunction(mFunctionName);
    mIsBroken = !mEachFrame;
}

void NodeScript::EachFrame()
{
    State* state = State::Main();
    if (!mEachFrame && state && mFile && !mIsBroken)
        Begin(*state);
    mEachFrame.TryCall(GetNode(), engine::Time::Frame());
}

} // namespace script
