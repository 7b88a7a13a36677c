#include "diagnostics/zologman.h"
#include "script/class.h"

namespace
{

using Type = ZoControlLogType;

/// Scripts pass whole texts.
template <void (*log)(const LogText&, bool, Type)>
void Log(const std::string& text, bool threadcall, Type type)
{
    log(text, threadcall, type);
}

void Describe(script::Members<ZoLogMan>& c)
{
    const script::Default usual(false, Type::ALL);
    c.Operation("IsNoLog", &ZoLogMan::IsNoLog);
    c.Operation("LogMsg", &Log<&ZoLogMan::LogMsg>, usual);
    c.Operation("LogWarning", &Log<&ZoLogMan::LogWarning>, usual);
    c.Operation("LogError", &Log<&ZoLogMan::LogError>, usual);
    c.Operation("LogException", &Log<&ZoLogMan::LogException>, usual);
    c.Operation("LogErrorInEitorPack", &Log<&ZoLogMan::LogErrorInEitorPack>, usual);
    c.Operation("LogGC", &Log<&ZoLogMan::LogGC>, usual);
    c.Operation(
        "LogProgress",
        [](const std::string& text, std::int32_t cnt, std::int32_t totalCnt, Type type)
        { ZoLogMan::LogProgress(text, cnt, totalCnt, type); },
        script::Default(Type::ALL));
    c.Constant("errTag", ZoLogMan::errTag);

    c.Property("LogType", script::pick<>(&ZoLogMan::LogType), script::pick<LOG_TYPE>(&ZoLogMan::LogType));
    c.Property("ControlType", script::pick<>(&ZoLogMan::ControlType), script::pick<Type>(&ZoLogMan::ControlType));
    c.Property("LogStackTrace", script::pick<>(&ZoLogMan::LogStackTrace), script::pick<bool>(&ZoLogMan::LogStackTrace));
    c.Field("mbBundle", &ZoLogMan::mbBundle);
    c.Field("ShouldBundleLogOneFile", &ZoLogMan::ShouldBundleLogOneFile);
}
const script::Class<ZoLogMan> offered("ZoLogMan", Describe);

const bool entered =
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
