/*
 * Gives a test a script machine that lives as long as its stage: the constructor starts it and
 * sets `tools`, the destructor closes it, and Lua and Offer work only in between.
 */
#pragma once

#include "input/touchstage.h"
#include "recordedlog.h"

#include "script/state.h"

/// The touch stage with a script machine, in which ZoUITools is `tools`.
struct ScriptStage : TouchStage
{
    using vec3 = engine::vec3;

    ScriptStage()
    {
        script::State::Create().Start();
        Lua("tools = ZoDialog.ZoUITools");
    }
    ~ScriptStage() override { script::State::Close(); }

    static void Lua(const std::string& text) { script::State::Main()->Run(text); }
    static void Offer(const char* name, engine::Object* object) { script::State::Main()->Global(name, object); }
    // Without a parent the node goes under the stage's panel.
    engine::Node* NodeAt(const vec2& place, engine::Node* parent = nullptr) const
    {
        engine::Node* const node = engine::WivelTools::AddChild(parent ? parent : panel->GetNode());
        node->GetTransform().LocalPosition({place, 0});
        return node;
    }

    RecordedLog log;
};
