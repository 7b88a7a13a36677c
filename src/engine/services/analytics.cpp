#include "engine/services/analytics.h"

#include "engine/services/posttomain.h"
#include "engine/services/text.h"

#include <algorithm>
#include <cstdio>

namespace engine
{

namespace
{

constexpr std::size_t KEPT_CALLS = 1000; // of a run without a phone nobody reads more

void Succeed(Ref<Analytics::Receiver> receiver)
{
    if (receiver)
        PostToMain([receiver] { receiver->onSuccess(nullptr); });
}

} // namespace

Analytics& Analytics::Current()
{
    static Analytics analytics;
    return analytics;
}

void Analytics::Note(std::string what, std::vector<std::string> texts, Properties properties)
{
    if (calls.size() == KEPT_CALLS)
        calls.erase(calls.begin(), calls.begin() + KEPT_CALLS / 2);
    calls.push_back({std::move(what), std::move(texts), std::move(properties)});
}

const Analytics::Call* Analytics::Last(const std::string& what) const
{
    const auto last = std::find_if(calls.rbegin(), calls.rend(), [&](const Call& call) { return call.what == what; });
    return last == calls.rend() ? nullptr : &*last;
}

void Analytics::Start(const std::string& accessToken, const std::string& clientId, const std::string& channel)
{
    Note("start", {accessToken, clientId, channel});
}

void Analytics::TrackApplication(int events, const Properties& properties)
{
    Note("track application", {Text(events)}, properties);
}

void Analytics::RegisterUser(const std::string& clientId, const std::string& nickname, int version,
                             Ref<Receiver> receiver)
{
    Note("register user", {clientId, nickname, Text(version)});
    Succeed(std::move(receiver));
}

void Analytics::LogIn(const std::string& account)
{
    Note("log in", {account});
}

void Analytics::LogOut(Ref<Receiver> receiver)
{
    Note("log out");
    if (receiver)
        PostToMain([receiver] { receiver->onCompleted(); });
}

void Analytics::ChangeClientId(const std::string& clientId, Ref<Receiver> receiver)
{
    Note("change client id", {clientId});
    Succeed(std::move(receiver));
}

void Analytics::Bind(const std::string& account, const std::string& distinctId)
{
    Note("bind", {account, distinctId});
}

void Analytics::Track(const std::string& event, const Properties* properties)
{
    Properties all = mSuper;
    if (provider)
        all.merge(provider());
    if (properties)
        for (const auto& [name, value] : *properties)
            all[name] = value;
    Note("track", {event}, std::move(all));
}

void Analytics::StartTimer(const std::string& event)
{
    Note("start timer", {event});
}

void Analytics::TrackPayment(int amount, const std::string& currency, const std::string& order,
                             const std::string& reason, const std::string& method)
{
    Note("track payment", {Text(amount), currency, order, reason, method});
}

void Analytics::SetSuper(const Properties& properties)
{
    Note("set super", {}, properties);
    for (const auto& [name, value] : properties)
        mSuper[name] = value;
}

void Analytics::RemoveSuper(const std::string& name)
{
    Note("remove super", {name});
    mSuper.erase(name);
}

void Analytics::ClearSuper()
{
    Note("clear super");
    mSuper.clear();
}

void Analytics::ChangeUser(const std::string& how, const Properties& properties)
{
    Note("user " + how, {}, properties);
}

void Analytics::UnsetUser(const std::vector<std::string>& names)
{
    Note("unset user", names);
}

void Analytics::DeleteUser()
{
    Note("delete user");
}

void Analytics::Flush()
{
    Note("flush");
}

void Analytics::Calibrate(std::int64_t serverTime)
{
    Note("calibrate", {Text(serverTime)});
}

void Analytics::SetStatus(Status status)
{
    Note("status", {Text(static_cast<int>(status))});
}

std::string Analytics::TimeText(DateTime time)
{
    const DateTime::Fields at = time.Parts();
    const int milliseconds = static_cast<int>(time.Ticks() % DateTime::TICKS_PER_SECOND / 10000);
    char text[40];
    std::snprintf(text, sizeof text, "%04d-%02d-%02d %02d:%02d:%02d.%03d", at.year, at.month, at.day, at.hour,
                  at.minute, at.second, milliseconds);
    return text;
}

} // namespace engine
