/*
 * Checks the hooks that let Lua functions run around or in place of C++ operations. The classes
 * here start their operations with a hook macro; a test sets a fix by name and flag, calls the
 * operation from C++ and compares its result, the letters in order and what the script saw. Flag 0
 * turns a fix off, 1 runs it after the body, 2 before it and 3 instead of it; 8 and 16 replace an
 * override's body by its base, run before or after the fix. Further tests go through all
 * registered operations and fail for hooks that need another form.
 */
#include "engine/core/callstack.h"
#include "engine/core/console.h"
#include "engine/core/node.h"
#include "engine/widgets/sprites/uitexture.h"
#include "fixture.h"
#include "foundation/zomacroconf.h"
#include "script/class.h"
#include "script/hooksteps.h"
#include "script/hotfix.h"
#include "ui/toolkit/uishadertexture.h"
#include "world/collision/zoraytrace.h"

#include <cstring>
#include <set>
#include <thread>

namespace
{

std::string order; // what ran

class HookedBase : public engine::Counted
{
public:
    virtual int Grow(int by)
    {
        order += 'B';
        // Lets a test close the machine in the middle of a hooked call, between the base and the
        // fix that should follow it.
        if (by == 0)
            script::State::Close();
        return size += by;
    }
    int size = 0;
};

class Hooked : public HookedBase
{
public:
    int Grow(int by) override
    {
        // The first argument is the call of the base, which the hook makes for flags 8 and 16 in
        // place of the body below.
        HOOK_OVER(HookedBase::Grow(by), this, by);
        order += 'b';
        return size += 10 * by;
    }
    // Uses up its own arguments: text is moved away, and clearing part may release the very object
    // that other points to. A fix that runs afterwards must still be given both, but with size as
    // the body has left it.
    void Take(std::string text, HookedBase* other, float& size)
    {
        HOOK_VOID(this, text, other, size);
        taken = std::move(text);
        size = static_cast<float>(taken.size());
        if (part == other)
            part = nullptr;
    }
    int Value(int a)
    {
        HOOK(this, a);
        order += 'b';
        // Serves the test that a fix set to run afterwards is skipped when the body throws.
        if (a < 0)
            throw std::runtime_error("body");
        return a;
    }
    void Change(float& a, const std::string& text)
    {
        HOOK_VOID(this, a, text);
        order += 'b';
        a += static_cast<float>(text.size());
    }
    // The two overloads share a name, so a fix has to give the parameter type, as in Wide(int).
    // Being static, they pass no object to the hook.
    static int Wide(int a)
    {
        HOOK(a);
        return a;
    }
    static int Wide(float a)
    {
        HOOK(a);
        return static_cast<int>(a);
    }
    Hooked& Self()
    {
        HOOK_REF(this);
        return *this;
    }
    // Puts this object into other and returns what was there before, so a fix has both a result
    // and a changed reference to hand back.
    engine::Ref<Hooked> Exchange(engine::Ref<Hooked>& other)
    {
        HOOK(this, other);
        return std::exchange(other, this);
    }
    // Is a plain function and not a coroutine: the hook runs at the call and hands back either the
    // steps of WaitFor or those of a fix.
    engine::Steps Wait(int steps)
    {
        HOOK(this, steps);
        return WaitFor(steps);
    }

    std::string taken;
    engine::Ref<HookedBase> part;

private:
    static engine::Steps WaitFor(int steps)
    {
        while (steps-- > 0)
        {
            order += 'b';
            co_await engine::Steps::Wait{};
        }
    }
};

// Inherits Value without overriding it, so a fix named for this class has to be told from one for
// Hooked by the object at hand.
struct HookedHeir : Hooked
{
    void Own() { HOOK_VOID(this); }
};

struct HookedRecord
{
    int value = 0;
    void Raise()
    {
        HOOK_VOID(this);
        ++value;
    }
};
// Registered so that a fix can reach value. The record is passed by reference and changes in
// place.
const script::Class<HookedRecord> offeredHookedRecord("Test.HookedRecord", [](script::Members<HookedRecord>& c)
                                                      { c.Field("value", &HookedRecord::value); });

class ScriptHook : public ScriptTest
{
protected:
    ScriptHook()
    {
        order.clear();
        // Keeps its arguments in seen and returns two values. The first, 42, is taken as the
        // result, or as the changed parameter where an operation returns nothing.
        state.Run("seen = {}  function note(...) seen = { ... } return 42, 7 end");
    }
    // Throws for an unknown operation, while hotfix in a script writes to the console and goes on.
    void Fix(const std::string& operation, int flag)
    {
        script::HotFix::Set(operation, flag, Give<script::Function>("note"));
    }

    engine::Ref<Hooked> object = engine::Make<Hooked>();
};

TEST_F(ScriptHook, AFixNamedForAnHeirRunsForItsObjectsOnly)
{
    const auto heir = engine::Make<HookedHeir>();
    heir->Own();
    Fix("{anonymous}.HookedHeir.Value", 3);
    EXPECT_EQ(heir->Value(5), 42);
    EXPECT_EQ(object->Value(5), 5);
    // The fix for the heir still wins for its own object, although the call goes through the same
    // body in Hooked.
    state.Run("hotfix('{anonymous}.Hooked.Value', 3, function() return 1 end)");
    EXPECT_EQ(heir->Value(5), 42);
    EXPECT_EQ(object->Value(5), 1);
    EXPECT_THROW(Fix("{anonymous}.HookedHeir.Unknown", 3), script::Error);
}

TEST_F(ScriptHook, AFixChangesARecordItself)
{
    state.Run("hotfix('{anonymous}.HookedRecord.Raise', 2, function(self) self.value = 10 end)");
    HookedRecord record;
    record.Raise();
    // The fix sets 10 before the body adds 1.
    EXPECT_EQ(record.value, 11);
}

TEST_F(ScriptHook, AFixGetsAnObjectWhoseClassTheOperationDoesNotKnow)
{
    const auto trace = engine::Make<ZoRayTrace>();
    // The operation is static, so there is no self and the trace is the third argument.
    state.Run("hotfix('ZoMacroConf.RayTraceTerrainHitUV', 3, function(_, _, trace) trace.traceDist = 5 end)");
    ZoMacroConf::RayTraceTerrainHitUV({}, {}, trace.Get());
    EXPECT_EQ(trace->traceDist, 5);
}

TEST_F(ScriptHook, AFixPassesOnWhatReferencesHoldOfClassesThatScriptsCannotName)
{
    const auto first = engine::Make<Hooked>(), second = engine::Make<Hooked>();
    engine::Ref<Hooked> other = first;
    // The first value returned is the result and the second goes into the reference parameter: the
    // call gives first, and other becomes second.
    state.Run("hotfix('{anonymous}.Hooked.Exchange', 3, function(self, other) return other, self end)");
    EXPECT_EQ(second->Exchange(other), first);
    EXPECT_EQ(other, second);
    state.Run("hotfix('{anonymous}.Hooked.Exchange', 3, function() end) collectgarbage()");
    EXPECT_EQ(first->Exchange(other), nullptr);
    other = nullptr;
    state.Run("collectgarbage()");
    // One holder each, the local variable, shows that neither the hook nor the collected script
    // has kept a reference.
    EXPECT_EQ(first->Holders(), 1);
    EXPECT_EQ(second->Holders(), 1);
}

// An override with a plain hook has no call of its base to offer, so flags 8 and 16 could not work
// on it.
TEST_F(ScriptHook, EveryOverrideCanRunItsBase)
{
    // These only have the name of an operation of their base that is not virtual.
    const std::set<std::string> namesakes{
        "ZoMaterialBlendTex.OnLoadTexture",
    };
    for (const std::string& operation : script::HotFix::OverridesWithPlainHooks())
        if (!namesakes.contains(operation.substr(0, operation.find('('))))
            ADD_FAILURE() << operation << " needs HOOK_OVER";
}

TEST_F(ScriptHook, EverySharedBaseIsKnown)
{
    // These are more than what their heirs have in common: fixes name them.
    const std::set<std::string> known{
        "ZoDlgResourcePanel",         "ZoEntityComponent",
        "ZoImageEffectSingleTexBase", "ZoMaterialCreateNewBase",
        "ZoMaterialModelDissolve",    "ZoMaterialMultiDissolveBase",
        "ZoMaterialNoCreateBase",     "ZoScnDataNpc",
        "ZoSheepStateMoveToPos",      "{anonymous}.Hooked",
    };
    // A name that is not listed fails the test, so someone has to decide about each new base.
    for (const std::string& base : script::HotFix::ForgottenSharedOverrides())
        if (!known.contains(base))
            ADD_FAILURE() << base << " needs EnterSharedOverrides, or a place in the list above";
}

TEST_F(ScriptHook, AnOverrideOfASharedOneRunsTheBaseOfBoth)
{
    // These name it in their hooks.
    const std::set<std::string> known{
        "DlgGridEndless.Reposition()",
        "SDKKalmire.InitFailCallBack(const string&)",
        "SDKKalmire.InitSDK()",
        "SDKKalmire.InitSuccessCallBack(const string&)",
        "SDKKalmire.LogoutSuccessCallBack(const string&)",
        "SDKKalmire.NeedsAgreement()",
        "SDKKalmire.Purchase(const ZoPayInfo&)",
        "UIShaderTexture.OnFill(Verts&, UVs&, Cols&)",
        "UIShaderTexture.drawingDimensions()",
        "UIShaderTexture.mainTexture(Texture*)",
        "UIShaderTexture.shader()",
        "ZoAttackFlyImplement.OnTrigger()",
        "ZoUpdate.OnEndUpdate()",
        "ZoUpdateBeforeGame.OnEndUpdate()",
        "ZoUpdateBeforeGame.SetDownloadBundleEnd()",
    };
    for (const std::string& operation : script::HotFix::OverridesOfSharedOverrides())
        if (!known.contains(operation))
            ADD_FAILURE() << operation << " needs a look at its HOOK_OVER, and a place in the list above";
}

TEST_F(ScriptHook, AFixOfAnHeirPassesOverWhatItSharesWithOthers)
{
    const auto node = engine::Make<engine::Node>();
    engine::UITexture& picture = *node->Add<engine::UITexture>();
    const UIShaderTexture& shaded = *node->Add<UIShaderTexture>();
    // The fixes of UIWidget show that the base has run. Those of UIBasicTexture must not show up
    // in ran, because its overrides are shared by several heirs and are passed over when an heir
    // asks for its base.
    state.Run(R"lua(
        function note(text) return function() ran = ran .. text end end
        hotfix("UIWidget.MakePixelPerfect", 2, note "base ")
        hotfix("UIBasicTexture.mainTexture()", 2, note "shared ")
        hotfix("UIWidget.drawingDimensions", 2, note "base ")
        hotfix("UIBasicTexture.drawingDimensions", 2, note "shared "))lua");
    // Flag 8 runs the base first, 16 runs it last, and 3 leaves it out.
    const std::pair<const char*, const char*> cases[] = {{"8", "base fix "}, {"16", "fix base "}, {"3", "fix "}};
    for (const auto& [flag, wanted] : cases)
    {
        for (const std::string operation : {"UITexture.MakePixelPerfect", "UIShaderTexture.drawingDimensions"})
            state.Run("hotfix('" + operation + "', " + flag + ", note 'fix ')");
        state.Run("ran = ''");
        picture.MakePixelPerfect();
        EXPECT_EQ(Give<std::string>("ran"), wanted);
        state.Run("ran = ''");
        shaded.drawingDimensions();
        EXPECT_EQ(Give<std::string>("ran"), wanted);
    }
    engine::DestroyNow(node);
}

TEST_F(ScriptHook, WhatScriptsCallCanBeFixed)
{
    const std::set<std::string> without{
        "AABB",
        "BinaryReader",
        "BinaryWriter",
        "ZoDraxTools",
        "ZoFlockMan.GetInstance",
        "ZoShadowManager.GetInstance",
        "ZoMatch3Level.Close",
        "ZoVarneUtil.LookRotation",
        "ZoEngineUtil.LoadActorEntity",
        "ZoEngineUtil.AddEntityEffect",
        "ZoEngineUtil.PlayOrQueueAction",
    };
    for (const script::ClassInfo* info = script::FirstOffered(); info; info = info->next)
    {
        const std::string name = engine::ReadableSymbol(info->type->name());
        if (name.find("::") != name.npos || without.contains(name))
            continue; // the namespaces are those of the layers below the client
        // Names the class in a script before its description is read, so that one made on first
        // use is there.
        state.Run("local class = " + std::string(info->name));
        if (info->description)
            for (const auto& entry : info->description->entries)
            {
                const std::string operation = name + "." + std::string(entry->name);
                if (entry->use != script::Member::Use::OPERATION || without.contains(operation))
                    continue;
                try
                {
                    // Flag 0 without a function checks that the name is found and leaves no fix
                    // behind.
                    script::HotFix::Set(operation, 0, nullptr);
                }
                catch (const script::Error& error)
                {
                    // An error about several forms means that the operation is known but
                    // overloaded, which is fine here.
                    if (!std::strstr(error.what(), "several"))
                        ADD_FAILURE() << error.what();
                }
            }
    }
}

TEST_F(ScriptHook, ScriptsCannotEndTheProcess)
{
    const engine::Console::Recording console;
    state.Global("again", engine::Callback<int()>([this] { return object->Value(1); }));
    // The fix calls again, which calls the fixed operation, and so on without end. The hook must
    // stop this, report it once and give the empty result 0.
    state.Run("hotfix('{anonymous}.Hooked.Value', 3, function() return again() end)");
    EXPECT_EQ(object->Value(1), 0);
    EXPECT_EQ(console.Count("too deeply"), 1);

    // Calls the metamethod with a number in place of the callback; it must raise an error and not
    // read the number as an object.
    EXPECT_FALSE(Give<bool>("(pcall(getmetatable(again).__call, 1))"));
    // LuaJIT's ffi module reaches raw memory, so a script that asks for it must fail.
    EXPECT_FALSE(Give<bool>("(pcall(function() loadstring('local x = 1LL')() require 'ffi' end))"));

    order.clear();
    // The fix is removed first, so if the finalizer got through, the body of Value would run and
    // leave a letter in order. Lua runs such finalizers when the machine closes.
    state.Run(
        "hotfix('{anonymous}.Hooked.Value', 0) last = newproxy(true) getmetatable(last).__gc = function() again() end");
    script::State::Close();
    EXPECT_EQ(order, "") << "a finalizer reached the client while the machine closed";
}

TEST_F(ScriptHook, FlagsSetOrderAndResult)
{
    const std::string operation = "{anonymous}.Hooked.";
    state.Run("hotfix('{anonymous}.Hooked.Value', 1, function(self, a) assert(a == 5) seen = 'after' end)");
    EXPECT_EQ(object->Value(5), 5);
    EXPECT_TRUE(Give<bool>("seen == 'after'"));
    Fix(operation + "Value", 2);
    EXPECT_EQ(object->Value(5), 5);
    // One letter from each of the two calls so far. The call under flag 3 below adds none, because
    // the body is left out.
    EXPECT_EQ(order, "bb");
    Fix(operation + "Value", 3);
    EXPECT_EQ(object->Value(5), 42);
    EXPECT_TRUE(Give<bool>("seen[2] == 5"));
    EXPECT_EQ(order, "bb");

    // Flag, result, letters and final size of Grow(3). Without a fix the body gives 10 * 3 = 30.
    // Under 8 the base adds 3 and the fix, running last, gives 42; under 16 the base runs last and
    // its 3 is the result.
    const std::tuple<int, int, const char*, int> overriding[] = {
        {0, 30, "b", 30}, {1, 30, "b", 30}, {3, 42, "", 0}, {8, 42, "B", 3}, {16, 3, "B", 3}};
    for (const auto& [flag, result, ran, size] : overriding)
    {
        order.clear();
        object->size = 0;
        Fix(operation + "Grow", flag);
        EXPECT_EQ(object->Grow(3), result) << flag;
        EXPECT_EQ(order, ran) << flag;
        EXPECT_EQ(object->size, size) << flag;
    }

    Fix(operation + "Change", 3); // no result: the first value is the changed parameter
    float value = 1;
    object->Change(value, "four");
    EXPECT_EQ(value, 42);
    state.Run("hotfix('{anonymous}.Hooked.Self', 3, function(self) return self end)");
    EXPECT_EQ(&object->Self(), object.Get());
    state.Run("hotfix('{anonymous}.Hooked.Wide(int)', 3, function(a) return a + 1 end)");
    // Only the int form is fixed: 1 + 1 = 2, and the float form adds its plain 1.
    EXPECT_EQ(Hooked::Wide(1) + Hooked::Wide(1.0f), 3);
    state.Run("hotfix('{anonymous}.Hooked.Wide(int)', 3, nil)");
    EXPECT_EQ(Hooked::Wide(1), 1);

    Fix(operation + "Grow", 8);
    // The size is still 3 from the case before, so 0 is not the base's result but the empty one,
    // given when the fix can no longer run. Value then runs its body, although it was fixed.
    EXPECT_EQ(object->Grow(0), 0) << "its base closes the machine";
    EXPECT_EQ(object->Value(5), 5);
}

TEST_F(ScriptHook, AFixThatRunsAfterSeesWhatTheOperationHasLetGoOf)
{
    state.Run("hotfix('{anonymous}.Hooked.Take', 1, function(self, ...) seen = {...} end)");
    object->part = engine::Make<HookedBase>();
    float size = 0;
    object->Take("a text too long to be stored in place", object->part, size);
    EXPECT_FALSE(object->part);
    EXPECT_EQ(Give<std::string>("seen[1]"), "a text too long to be stored in place");
    EXPECT_TRUE(Give<bool>("not isnull(seen[2])"));
    // Read after the body, which has set it to the length of the text, while the text itself is
    // the one passed in.
    EXPECT_EQ(Give<float>("seen[3]"), 37);
}

TEST_F(ScriptHook, AFixThatRunsAfterKeepsNothingOfManyCallsInAFrame)
{
    state.Run("hotfix('{anonymous}.Hooked.Take', 1, function() end) collectgarbage()");
    const int before = state.HeapKilobytes();
    float size = 0;
    for (int call = 0; call < 20000; ++call)
        object->Take("a text", object, size);
    state.Run("collectgarbage()");
    // The allowance is about 25 bytes for each of the 20000 calls, so arguments kept from call to
    // call would exceed it.
    EXPECT_LT(state.HeapKilobytes(), before + 500);
}

TEST_F(ScriptHook, AFixMayWaitInPlaceOfAnOperationThatWaits)
{
    const auto run = [&]
    {
        order.clear();
        engine::Steps steps = object->Wait(2);
        int frames = 0;
        while (steps.Advance())
            ++frames;
        return frames;
    };
    const auto fix = [&](const char* flag, const char* body)
    {
        state.Run("waited = 0  hotfix('{anonymous}.Hooked.Wait', " + std::string(flag) +
                  ", function(self, steps) asked = steps " + body + " end)");
    };
    fix("2", "");
    EXPECT_EQ(run(), 2);
    EXPECT_EQ(order, "bb");
    EXPECT_EQ(Give<int>("asked"), 2);
    // The function that the fix returns is run as the steps, so its three waits make three frames
    // and the body is never entered.
    fix("3", "return function() for i = 1, 3 do waited = i Routine.Wait('fixed') end end");
    EXPECT_EQ(run(), 3);
    EXPECT_EQ(order, "");
    EXPECT_EQ(Give<int>("waited"), 3);
    // A fix that returns nothing gives steps that end at once.
    fix("3", "");
    EXPECT_EQ(run(), 0);
    const engine::Console::Recording console;
    fix("3", "return 5");
    EXPECT_EQ(run(), 0);
    EXPECT_EQ(console.Count("function expected"), 1);
}

TEST_F(ScriptHook, ErrorsStayInTheScript)
{
    engine::Console::Recording console;
    // The first two calls fail and are reported, yet the third still takes effect, as the wrong
    // result of Value shows.
    state.Run("hotfix('No.Such', 3, print)  hotfix('{anonymous}.Hooked.Wide', 3, print)"
              "  hotfix('{anonymous}.Hooked.Value', 3, function() error('broken') end)");
    EXPECT_EQ(console.Count("there is no operation No.Such"), 1);
    EXPECT_EQ(console.Count("{anonymous}.Hooked.Wide(float) or {anonymous}.Hooked.Wide(int)"), 1);
    EXPECT_EQ(object->Value(5), 0);
    EXPECT_EQ(console.Count("broken"), 1);
    state.Run("\nhotfix('No.Other', 3, print)\nhotfix('{anonymous}.Hooked.Value', 3, function() return {} end)",
              "@HotFix.lua");
    EXPECT_EQ(console.Count("HotFix.lua:2: in main chunk"), 1);
    EXPECT_EQ(object->Value(5), 0);
    EXPECT_EQ(console.Count("HotFix.lua:3: this function gives a wrong result (number expected, got table)"), 1);

    Fix("{anonymous}.Hooked.Value", 1);
    EXPECT_THROW(object->Value(-1), std::runtime_error); // no script after a body that threw
    EXPECT_TRUE(Give<bool>("#seen == 0"));

    Fix("{anonymous}.Hooked.Value", 3);
    int result = 0;
    // The fix would give 42, but the machine is not entered from another thread.
    std::thread([&] { result = object->Value(5); }).join(); // the body alone
    EXPECT_EQ(result, 5);
}

} // namespace
