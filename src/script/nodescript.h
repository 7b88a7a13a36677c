#pragma once

#include "engine/assets/textasset.h"
#include "engine/core/component.h"
#include "script/function.h"

namespace script
{

class State;

/// Lets a script of the content move its node: runs the file once, then its global function every frame with the node
/// and the frame's time in seconds.
///
///     {"type": "NodeScript", "file": {"asset": "Assets/Resources/MapRes/town/turn.lua"}, "eachFrame": "Turn"}
class NodeScript : public engine::Component
{
public:
    void EachFrame();

    void Describe(engine::Fields& f) override;

private:
    void Begin(State& state);

    engine::Ref<engine::TextAsset> mFile;
    std::string mFunctionName;
    Function mEachFrame; // of the machine that runs now, which may begin and end while the node stands
    bool mIsBroken = false;
};

} // namespace script
