#pragma once

#include "engine/assets/textasset.h"
#include "engine/core/component.h"
#include "script/function.h"

namespace script
{

/// Lets a script of the content move its node: runs the file once, then its global function every frame with the node
/// and the frame's time in seconds.
///
///     {"type": "NodeScript", "file": {"asset": "Assets/Resources/Update/Start/turn.lua"}, "eachFrame": "Turn"}
class NodeScript : public engine::Component
{
public:
    void First();
    void EachFrame();

    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::TextAsset> mFile;
    std::string mFunctionName;
    Function mEachFrame;
};

} // namespace script
