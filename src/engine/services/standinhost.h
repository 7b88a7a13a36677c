#pragma once

#include "engine/services/hostactivity.h"

#include <map>

namespace engine
{

/// Stands in for the phone's application where there is none. What it tells of the device is DeviceInfo; it plays
/// films, keeps screenshots and finds files as a phone would. The publisher's package behind it only pretends. It keeps
/// every call, and can be told to answer otherwise, to fail or to say nothing.
class StandInHost : public HostActivity
{
public:
    enum class Edition
    {
        HOME,
        OVERSEAS, // sends a message about its start unasked, and one about a login only when told
        SILENT    // the publisher's package answers calls, but sends no messages
    };
    /// A message to the node that was set with "SDKSetReceiverName".
    struct Message
    {
        std::string handler, text;
    };

    explicit StandInHost(Edition edition = Edition::HOME);
    /// The stand-in, when it is the application in use; otherwise null.
    static StandInHost* Get() { return dynamic_cast<StandInHost*>(Current()); }

    HostValue Call(std::string_view method, std::span<const HostValue> arguments) override;

    /// Sets what a method answers from now on.
    void Answer(const std::string& method, HostValue answer) { mAnswers[method] = std::move(answer); }
    /// Lets a method fail for a reason from now on, until Recover.
    void Fail(const std::string& method, std::string reason) { mFailures[method] = std::move(reason); }
    void Recover(const std::string& method) { mFailures.erase(method); }
    /// Sets the messages that follow each call of a method from now on. An empty list means none.
    void Follow(const std::string& method, std::vector<Message> messages) { mMessages[method] = std::move(messages); }
    /// Sends a message.
    void Tell(const std::string& handler, std::optional<std::string> text = "")
    {
        Send(mReceiver, handler, std::move(text));
    }

    /// All calls in order, such as "SDKShare(title, summary, path)".
    const std::vector<std::string>& Calls() const { return mCalls; }
    int Count(std::string_view method) const;
    std::string LastCall(std::string_view method) const;

    struct Notification
    {
        std::string application, title, message;
        int seconds; // seconds from the call until it shows
        bool daily, weekly;
    };
    std::vector<Notification> notifications;

private:
    HostValue Perform(std::string_view method, std::span<const HostValue> arguments);
    void Start();
    /// Writes a picture into the data folder and tells where it is. Null: it could not be taken.
    void KeepScreenshot(const std::vector<std::byte>* png);
    /// Plays a film of the package, or from the web.
    void PlayFilm(const std::string& address, bool isHeard, bool maySkip);

    Edition mEdition;
    std::string mReceiver = "SDKMan";
    std::map<std::string, HostValue, std::less<>> mAnswers;
    std::map<std::string, std::string, std::less<>> mFailures;
    std::map<std::string, std::vector<Message>, std::less<>> mMessages;
    std::vector<std::string> mCalls;
    bool mIsStarting = false;
};

} // namespace engine
