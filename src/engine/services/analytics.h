#pragma once

#include "engine/core/callback.h"
#include "engine/services/datetime.h"

#include <map>
#include <string>
#include <variant>
#include <vector>

namespace engine
{

/// The analytics package: it takes events and properties and never fails. Without a phone it only keeps the calls.
class Analytics
{
public:
    using Value = std::variant<std::monostate, std::string, bool, std::int32_t, std::int64_t, double, DateTime>;
    using Properties = std::map<std::string, Value>;

    /// Takes the answer of a request, on a later frame. Each kind of request uses its own part.
    class Receiver : public Counted
    {
    public:
        virtual void onFailed(const std::string&) {}
        virtual void onSuccess(const Properties*) {} // maybe none
        virtual void onCompleted() {}
    };

    enum class Status
    {
        PAUSE,
        STOP,
        SAVE_ONLY,
        NORMAL
    };
    static constexpr int ALL_APPLICATION_EVENTS = 227;

    static Analytics& Current();

    void Start(const std::string& accessToken, const std::string& clientId, const std::string& channel);
    void TrackApplication(int events, const Properties& properties);

    void RegisterUser(const std::string& clientId, const std::string& nickname, int version, Ref<Receiver> receiver);
    void LogIn(const std::string& account);
    void LogOut(Ref<Receiver> receiver);
    void ChangeClientId(const std::string& clientId, Ref<Receiver> receiver);
    void Bind(const std::string& account, const std::string& distinctId);

    void Track(const std::string& event, const Properties* properties = nullptr);
    void StartTimer(const std::string& event);
    void TrackPayment(int amount, const std::string& currency, const std::string& order, const std::string& reason,
                      const std::string& method);

    void SetSuper(const Properties& properties);
    Properties GetSuper() const { return mSuper; }
    void RemoveSuper(const std::string& name);
    void ClearSuper();
    /// Asked for further properties before each event.
    Callback<Properties()> provider;

    /// Of the user: "set", "set once", "add", "append", "append unique", "maximum", "minimum".
    void ChangeUser(const std::string& how, const Properties& properties);
    void UnsetUser(const std::vector<std::string>& names);
    void DeleteUser();

    void Flush();
    void Calibrate(std::int64_t serverTime);
    void SetStatus(Status status);

    /// "2024-03-07 09:05:03.000"
    static std::string TimeText(DateTime time);

    /// For tests.
    struct Call
    {
        std::string what;
        std::vector<std::string> texts;
        Properties properties;
    };
    std::vector<Call> calls;
    const Call* Last(const std::string& what) const;

private:
    void Note(std::string what, std::vector<std::string> texts = {}, Properties properties = {});

    Properties mSuper;
};

} // namespace engine
