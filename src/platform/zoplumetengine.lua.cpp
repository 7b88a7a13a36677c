/*
 * Offers ZoPlumetEngine to scripts under that same name. Describe lists what a script can reach,
 * and the static object at the end hands that list to the script layer. Members whose types suit
 * scripts are bound directly; those that take a property of any kind go through WithValue, which
 * converts the script's value first, and the dynamic properties are read through
 * DynamicProperties, which narrows them to dates.
 */
#include "platform/zoplumetengine.h"
#include "script/class.h"
#include "script/value.h"

namespace
{

using Engine = ZoPlumetEngine;

// Tries bool, then double, then string, and passes on the first one the script value holds.
// Anything else, such as a value that holds none of the three, becomes a default-constructed Value
// and is not reported as an error.
Engine::Value ValueOf(const script::Value& value)
{
    if (const bool* flag = std::get_if<bool>(&value))
        return *flag;
    if (const double* number = std::get_if<double>(&value))
        return *number;
    if (const std::string* text = std::get_if<std::string>(&value))
        return *text;
    return {};
}

/// Calls an operation that takes a property of any kind.
template <void (Engine::*operation)(const std::string&, const Engine::Value&)>
void WithValue(Engine& engine, const std::string& name, const script::Value& value)
{
    (engine.*operation)(name, ValueOf(value));
}

/// The dynamic properties, which are all dates.
std::map<std::string, engine::DateTime> DynamicProperties(Engine& analytics)
{
    std::map<std::string, engine::DateTime> dates;
    // An entry that holds something other than a date is left out, so one date and one string give
    // a map with a single entry.
    for (const auto& [name, value] : analytics.GetDynamicSuperProperties())
        if (const auto* date = std::get_if<engine::DateTime>(&value))
            dates[name] = *date;
    return dates;
}

void Describe(script::Members<Engine>& c)
{
    c.Property("instance", &Engine::instance);
    c.Field("AppKey", &Engine::AppKey);
    c.Field("AccessToken", &Engine::AccessToken);
    c.Field("ClientId", &Engine::ClientId);
    c.Operation("StartEngine", &Engine::StartEngine);
    c.Operation("Initialize", &Engine::Initialize);
    c.Operation("SetRoleName", &Engine::SetRoleName);
    c.Operation("SetAccountId", &Engine::SetAccountId);
    c.Operation("SetRoleId", &Engine::SetRoleId);
    c.Operation("SetServerId", &Engine::SetServerId);
    c.Operation("TrackEvent", &Engine::TrackEvent);
    c.Operation("TrackEventFPS", &Engine::TrackEventFPS);
    c.Operation("TrackPayEvent", &Engine::TrackPayEvent);
    c.Operation("TrackEventWithTimeTravel", &Engine::TrackEventWithTimeTravel);
    // The member's address is a template argument, so each such binding is a separate plain
    // function that takes the engine as its first parameter.
    c.Operation("SetSuperProperties", &WithValue<&Engine::SetSuperProperties>);
    c.Operation("GetSuperProperties", &Engine::GetSuperProperties);
    c.Operation("UnsetSuperProperty", &Engine::UnsetSuperProperty);
    c.Operation("ClearSuperProperties", &Engine::ClearSuperProperties);
    c.Operation("SetDynamicSuperProperties", &Engine::SetDynamicSuperProperties);
    c.Operation("GetDynamicSuperProperties", &DynamicProperties);
    c.Operation("UserSet", &WithValue<&Engine::UserSet>);
    c.Operation("UserSetOnce", &WithValue<&Engine::UserSetOnce>);
    c.Operation("UserAdd", &Engine::UserAdd);
    c.Operation("UserAppend", &Engine::UserAppend);
    c.Operation("UserUniqAppend", &Engine::UserUniqAppend);
    c.Operation("UserUnset", &Engine::UserUnset);
    c.Operation("UserDelete", &Engine::UserDelete);
    c.Operation("UserNumberMax", &WithValue<&Engine::UserNumberMax>);
    c.Operation("UserNumberMin", &WithValue<&Engine::UserNumberMin>);
    c.Operation("Login", &Engine::Login);
    c.Operation("Logout", &Engine::Logout);
    c.Operation("ResetClientID", &Engine::ResetClientID);
    c.Operation("BindTAThirdPlatform", &Engine::BindTAThirdPlatform);
    c.Operation("Flush", &Engine::Flush);
    c.Operation("CalibrateTime", &Engine::CalibrateTime);
    c.Operation("Pause", &Engine::Pause);
    c.Operation("Stop", &Engine::Stop);
    c.Operation("SaveOnly", &Engine::SaveOnly);
    c.Operation("Normal", &Engine::Normal);
}
// Constructed during static initialization, so no other code has to call anything here.
const script::Class<Engine> offeredEngine("ZoPlumetEngine", Describe);

} // namespace
