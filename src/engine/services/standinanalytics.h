/*
 * An Analytics that can be looked into: set how requests should end, run the code that uses it,
 * then read calls or ask Last. Nothing is sent anywhere; the arguments are kept as text, beside
 * any properties.
 */
#pragma once

#include "engine/services/analytics.h"

#include <optional>

namespace engine
{

/// Stands in for the analytics package where there is none. It keeps the calls, and can be told to fail or to say
/// nothing.
class StandInAnalytics : public Analytics
{
public:
    void Start(const std::string& accessToken, const std::string& clientId, Mode mode,
               const std::string& channel) override;
    void TrackApplication(int events, const Properties& properties) override;
    void RegisterUser(const std::string& clientId, const std::string& nickname, int version, const std::string& openId,
                      bool syncsAttribution, Ref<Receiver> receiver) override;
    void LogIn(const std::string& account) override;
    // Answers with onCompleted even when failure is set.
    void LogOut(Ref<Receiver> receiver) override;
    void ChangeClientId(const std::string& clientId, Ref<Receiver> receiver) override;
    void Bind(const std::string& account, const std::string& distinctId) override;
    // The properties may be null; the super ones and the provider's are recorded all the same.
    void Track(const std::string& event, const Properties* properties) override;
    void StartTimer(const std::string& event) override;
    void TrackPayment(int amount, const std::string& currency, const std::string& order, const std::string& reason,
                      const std::string& method) override;
    void SetSuper(const Properties& properties) override;
    // Returns a copy, so changing it doesn't change the ones kept.
    Properties GetSuper() const override;
    void RemoveSuper(const std::string& name) override;
    void ClearSuper() override;
    void ChangeUser(const std::string& how, const Properties& properties) override;
    void UnsetUser(const std::vector<std::string>& names) override;
    void DeleteUser() override;
    void Flush() override;
    void Calibrate(std::int64_t serverTime) override;
    void SetStatus(Status status) override;

    // How requests end from now on: with this failure, or with no answer at all.
    std::optional<std::string> failure;
    // Goes before failure: when both are set, no answer comes.
    bool isSilent = false;

    // One recorded call: its name in words, such as "log in", and its arguments in the order of
    // the parameters.
    struct Call
    {
        std::string what;
        std::vector<std::string> texts;
        Properties properties;
    };
    // Oldest first. The older half is dropped when the list is full, so an index may not mean the
    // same call later.
    std::vector<Call> calls;
    // The pointer leads into calls, so use it before the next call is recorded, which may move or
    // drop the entry.
    const Call* Last(const std::string& what) const;

private:
    void Note(std::string what, std::vector<std::string> texts = {}, Properties properties = {});
    void Answer(const Ref<Receiver>& receiver) const;

    // Merged by SetSuper, and added to each tracked event.
    Properties mSuper;
};

} // namespace engine
