/*
 * Makes the log usable from Lua: LogText crosses as a plain string, Describe ties the functions,
 * properties and fields of ZoLogMan to script names, and the static objects register everything
 * during static initialisation. The script names are string literals, so renaming a C++ member
 * leaves scripts unaffected.
 */
#include "diagnostics/zologman.h"
#include "script/class.h"

/// Whole texts for scripts.
template <>
struct script::Stack<LogText> : Stack<std::string_view>
{
    static void Push(lua_State* L, const LogText& text) { Stack<std::string_view>::Push(L, text.Joined()); }
    static LogText Read(lua_State* L, int index) { return Stack<std::string_view>::Read(L, index); }
};

namespace
{

using Type = ZoControlLogType;

void Describe(script::Members<ZoLogMan>& c)
{
    // Stands for the trailing threadcall and type when a script leaves them out. It has to agree
    // with the defaults in the header, which a function pointer does not carry.
    const script::Default usual(false, Type::ALL);
    c.Operation("IsNoLog", &ZoLogMan::IsNoLog);
    c.Operation("LogMsg", &ZoLogMan::LogMsg, usual);
    c.Operation("LogWarning", &ZoLogMan::LogWarning, usual);
    c.Operation("LogError", &ZoLogMan::LogError, usual);
    // LogException is overloaded; pick selects the one that takes a text.
    c.Operation("LogException", script::pick<const LogText&, bool, Type>(&ZoLogMan::LogException), usual);
    c.Operation("LogErrorInEitorPack", &ZoLogMan::LogErrorInEitorPack, usual);
    c.Operation("LogGC", &ZoLogMan::LogGC, usual);
    c.Operation("LogProgress", &ZoLogMan::LogProgress, script::Default(Type::ALL));
    c.Constant("errTag", ZoLogMan::errTag);

    // Getter and setter share one name, so pick tells them apart by their parameters: none for the
    // getter, one for the setter.
    c.Property("LogType", script::pick<>(&ZoLogMan::LogType), script::pick<LOG_TYPE>(&ZoLogMan::LogType));
    c.Property("ControlType", script::pick<>(&ZoLogMan::ControlType), script::pick<Type>(&ZoLogMan::ControlType));
    c.Property("LogStackTrace", script::pick<>(&ZoLogMan::LogStackTrace), script::pick<bool>(&ZoLogMan::LogStackTrace));
    c.Field("mbBundle", &ZoLogMan::mbBundle);
    c.Field("ShouldBundleLogOneFile", &ZoLogMan::ShouldBundleLogOneFile);
}
const script::Class<ZoLogMan> offeredLogMan("ZoLogMan", Describe);

// The numbers repeat those of the C++ enums and have to change with them. The second Enter runs
// only if the first returned true. Objects in one source file are initialised in order, so the
// names are entered before the two script enumerations below are built.
const bool enteredLogManNames =
    engine::Enumeration::Enter<Type>({{"NONE", 0},
                                      {"ENTITY_LOAD", 1},
                                      {"ACTIN_LOAD", 2},
                                      {"ANIMATION_PLAY", 3},
                                      {"ATTACK_PLAY", 4},
                                      {"EFFECT_PLAY", 5},
                                      {"BUNDLE_PACK", 6},
                                      {"MATERIAL_LOAD", 7},
                                      {"AUDIO_PLAY", 8},
                                      {"SEQUENCE_PLAY", 9},
                                      {"SCENE_LOAD", 10},
                                      {"ALL", 11}}) &&
    engine::Enumeration::Enter<LOG_TYPE>({{"LOG_NO", 0}, {"LOG_FILE", 1}, {"LOG_FILE_AND_CONSOLE", 2}});
const script::Enumeration<Type> types("ZoControlLogType");
const script::Enumeration<LOG_TYPE> modes("ZoEngine.LOG_TYPE");

} // namespace
