#pragma once

#include "engine/services/hostactivity.h"

#include <map>

namespace engine
{

/// Stands in for the phone's application where there is none. It answers as a phone with the publisher's package would,
/// keeps every call, and can be told to answer otherwise, to fail or to say nothing.
class StandInHost : public HostActivity
{
public:
    enum class Edition
    {
        HOME,
        OVERSEAS, // tells of its start unasked, and of a login only when told
        SILENT    // answers calls and sends nothing
    };
    /// What a message carries; the node is the one told by "SDKSetReceiverName".
    struct Message
    {
        std::string handler, text;
    };

    explicit StandInHost(Edition edition = Edition::HOME);
    /// The current activity, when it is one.
    static StandInHost* Get() { return dynamic_cast<StandInHost*>(Current()); }

    HostValue Call(std::string_view method, std::span<const HostValue> arguments) override;

    /// The method's answer from now on, or why it fails.
    void Answer(const std::string& method, HostValue answer) { mAnswers[method] = std::move(answer); }
    void Fail(const std::string& method, std::string reason) { mFailures[method] = std::move(reason); }
    void Recover(const std::string& method) { mFailures.erase(method); }
    /// What follows a call of the method from now on; nothing for an empty list.
    void Follow(const std::string& method, std::vector<Message> messages) { mMessages[method] = std::move(messages); }
    void Tell(const std::string& handler, std::optional<std::string> text = "")
    {
        Send(mReceiver, handler, std::move(text));
    }

    /// "SDKShare(title, summary, path)", in order.
    const std::vector<std::string>& Calls() const { return mCalls; }
    int Count(std::string_view method) const;
    std::string LastCall(std::string_view method) const;

    struct Notification
    {
        std::string application, title, message;
        int seconds; // from when it was asked for
        bool daily, weekly;
    };
    std::vector<Notification> notifications;

private:
    HostValue Perform(std::string_view method, std::span<const HostValue> arguments);
    void Start();

    Edition mEdition;
    std::string mReceiver = "SDKMan";
    std::map<std::string, HostValue, std::less<>> mAnswers;
    std::map<std::string, std::string, std::less<>> mFailures;
    std::map<std::string, std::vector<Message>, std::less<>> mMessages;
    std::vector<std::string> mCalls;
    bool mIsStarting = false;
};

} // namespace engine
