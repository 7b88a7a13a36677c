#pragma once

#include "input/touchstage.h"
#include "recordedlog.h"

#include "script/stack.h"
#include "script/state.h"
#include "ui/dialog/object/zodlgstellet.h"

/// The touch stage with a script machine, in which `top` is the wrapper of the stage's panel.
struct ControlStage : TouchStage
{
    ControlStage()
    {
        lua.Start();
        lua.Globals().Set("top", top);
        lua.Globals().Set("Note",
                          engine::Callback<void(const std::string&)>([this](const std::string& what) { Note(what); }));
    }
    ~ControlStage() override { script::State::Close(); }

    /// A touchable sprite of 100 x 40 in the middle, which has started as a setting of that class.
    template <class T>
    T* Control(const std::string& name)
    {
        engine::Node* const node = Touchable({0, 0}, {100, 40})->GetNode();
        node->Name(name);
        T* const setting = node->Add<T>();
        Frames();
        return setting;
    }

    RecordedLog log;
    script::State& lua = script::State::Create();
    Ref<ZoDlgStellet> top = ZoDlgStellet::Of(nullptr, panel->GetNode());
};
