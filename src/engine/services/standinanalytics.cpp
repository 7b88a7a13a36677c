/*
 * Records each analytics call in a list instead of sending it, and gives requests a made-up
 * outcome. Each method passes a name and its arguments as text to Note; those with a receiver then
 * post an answer to the main thread. The super properties are the one thing really kept up to
 * date, since Track merges them into what it records.
 */
#include "engine/services/standinanalytics.h"

#include "engine/services/posttomain.h"
#include "engine/services/text.h"

#include <algorithm>

namespace engine
{

namespace
{

constexpr std::size_t KEPT_CALLS = 1000; // of a run without a phone nobody reads more

} // namespace

// The answer is posted and not given here, so the caller has returned before its receiver hears of
// it. Silence and failure are read at the time of the request; changing them later doesn't touch
// an answer already posted.
void StandInAnalytics::Answer(const Ref<Receiver>& receiver) const
{
    if (!receiver || isSilent)
        return;
    if (failure)
        PostToMain([receiver, reason = *failure] { receiver->onFailed(reason); });
    else
        PostToMain([receiver] { receiver->onSuccess(nullptr); });
}

void StandInAnalytics::Note(std::string what, std::vector<std::string> texts, Properties properties)
{
    // At 1000 calls the oldest 500 go, so the new one makes 501. Dropping half at once spares
    // moving the whole list on each later call.
    if (calls.size() == KEPT_CALLS)
        calls.erase(calls.begin(), calls.begin() + KEPT_CALLS / 2);
    calls.push_back({std::move(what), std::move(texts), std::move(properties)});
}

const StandInAnalytics::Call* StandInAnalytics::Last(const std::string& what) const
{
    // Searches from the end, so the latest call of that name is found; null when there is none.
    const auto last = std::find_if(calls.rbegin(), calls.rend(), [&](const Call& call) { return call.what == what; });
    return last == calls.rend() ? nullptr : &*last;
}

void StandInAnalytics::Start(const std::string& accessToken, const std::string& clientId, Mode mode,
                             const std::string& channel)
{
    Note("start", {accessToken, clientId, mode == Mode::NORMAL ? "normal" : "debug", channel});
}

void StandInAnalytics::TrackApplication(int events, const Properties& properties)
{
    Note("track application", {Text(events)}, properties);
}

void StandInAnalytics::RegisterUser(const std::string& clientId, const std::string& nickname, int version,
                                    const std::string& openId, bool syncsAttribution, Ref<Receiver> receiver)
{
    Note("register user", {clientId, nickname, Text(version), openId, Text(syncsAttribution)});
    // Noted first, and whatever the outcome, so a failed or silent request is in the list as well.
    Answer(receiver);
}

void StandInAnalytics::LogIn(const std::string& account)
{
    Note("log in", {account});
}

void StandInAnalytics::LogOut(Ref<Receiver> receiver)
{
    Note("log out");
    // Doesn't go through Answer: logging out has its own callback, and a set failure plays no part
    // in it. Only silence holds it back.
    if (receiver && !isSilent)
        PostToMain([receiver] { receiver->onCompleted(); });
}

void StandInAnalytics::ChangeClientId(const std::string& clientId, Ref<Receiver> receiver)
{
    Note("change client id", {clientId});
    Answer(receiver);
}

void StandInAnalytics::Bind(const std::string& account, const std::string& distinctId)
{
    Note("bind", {account, distinctId});
}

void StandInAnalytics::Track(const std::string& event, const Properties* properties)
{
    // Works on a copy, so the provider's and the event's properties don't stay in the super ones.
    // They are added in this order: super, provider, event.
    Properties all = mSuper;
    if (provider)
        all.Set(provider());
    if (properties)
        all.Set(*properties);
    Note("track", {event}, std::move(all));
}

void StandInAnalytics::StartTimer(const std::string& event)
{
    Note("start timer", {event});
}

void StandInAnalytics::TrackPayment(int amount, const std::string& currency, const std::string& order,
                                    const std::string& reason, const std::string& method)
{
    Note("track payment", {Text(amount), currency, order, reason, method});
}

void StandInAnalytics::SetSuper(const Properties& properties)
{
    // The call keeps just what was passed in, while mSuper holds the merged result.
    Note("set super", {}, properties);
    mSuper.Set(properties);
}

Analytics::Properties StandInAnalytics::GetSuper() const
{
    return mSuper;
}

void StandInAnalytics::RemoveSuper(const std::string& name)
{
    // Noted even when no property has that name.
    Note("remove super", {name});
    std::erase_if(mSuper, [&](const auto& property) { return property.first == name; });
}

void StandInAnalytics::ClearSuper()
{
    Note("clear super");
    mSuper.clear();
}

void StandInAnalytics::ChangeUser(const std::string& how, const Properties& properties)
{
    // The kind of change is part of the recorded name, so Last has to be asked for "user "
    // followed by it.
    Note("user " + how, {}, properties);
}

void StandInAnalytics::UnsetUser(const std::vector<std::string>& names)
{
    Note("unset user", names);
}

void StandInAnalytics::DeleteUser()
{
    Note("delete user");
}

void StandInAnalytics::Flush()
{
    Note("flush");
}

void StandInAnalytics::Calibrate(std::int64_t serverTime)
{
    Note("calibrate", {Text(serverTime)});
}

void StandInAnalytics::SetStatus(Status status)
{
    // Kept as the number of the enumerator, not as its name.
    Note("status", {Text(static_cast<int>(status))});
}

} // namespace engine
