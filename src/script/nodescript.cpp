#include "script/nodescript.h"

#include "engine/core/fields.h"
#include "engine/core/node.h"
#include "engine/core/time.h"
#include "script/state.h"

namespace script
{

namespace
{

const auto registered = engine::Register<NodeScript>("NodeScript").Base<engine::Component>();

} // namespace

void NodeScript::Describe(engine::Fields& f)
{
    f("file", mFile);
    f("eachFrame", mFunctionName);
}

void NodeScript::First()
{
    State* state = State::Main();
    if (!state || !mFile)
        return;
    state->Run(mFile->Text(), "@" + mFile->Path());
    mEachFrame = state->Globals().GetFunction(mFunctionName);
}

void NodeScript::EachFrame()
{
    mEachFrame.TryCall(GetNode(), engine::Time::Frame());
}

} // namespace script
