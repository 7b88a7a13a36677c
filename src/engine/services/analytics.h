#pragma once

#include "engine/core/callback.h"
#include "engine/services/datetime.h"

#include <memory>
#include <string>
#include <variant>
#include <vector>

namespace engine
{

/// The analytics package, which takes events and properties. Only requests with a receiver tell whether they failed.
class Analytics
{
public:
    using Value = std::variant<std::monostate, std::string, bool, std::int32_t, std::int64_t, double, DateTime>;
    /// Names and values, in the order in which the names were first set.
    struct Properties : std::vector<std::pair<std::string, Value>>
    {
        using vector::vector;
        Value& operator[](const std::string& name);
        void Set(const Properties& more);
    };

    /// Takes the answer of a request, on a later frame. Each kind of request uses its own part.
    class Receiver : public Counted
    {
    public:
        virtual void onFailed(const std::string&) {}
        virtual void onSuccess(const Properties*) {} // null when the answer has no properties
        virtual void onCompleted() {}
    };

    enum class Status
    {
        PAUSE,
        STOP,
        SAVE_ONLY,
        NORMAL
    };
    enum class Mode
    {
        NORMAL,
        DEBUG
    };
    static constexpr int ALL_APPLICATION_EVENTS = 227;

    virtual ~Analytics() = default;

    /// The package in use. It is the stand-in until another one is set.
    static Analytics& Current();
    static void Current(std::unique_ptr<Analytics> package);

    virtual void Start(const std::string& accessToken, const std::string& clientId, Mode mode,
                       const std::string& channel) = 0;
    virtual void TrackApplication(int events, const Properties& properties) = 0;

    virtual void RegisterUser(const std::string& clientId, const std::string& nickname, int version,
                              const std::string& openId, bool syncsAttribution, Ref<Receiver> receiver) = 0;
    virtual void LogIn(const std::string& account) = 0;
    virtual void LogOut(Ref<Receiver> receiver) = 0;
    virtual void ChangeClientId(const std::string& clientId, Ref<Receiver> receiver) = 0;
    virtual void Bind(const std::string& account, const std::string& distinctId) = 0;

    virtual void Track(const std::string& event, const Properties* properties = nullptr) = 0;
    virtual void StartTimer(const std::string& event) = 0;
    virtual void TrackPayment(int amount, const std::string& currency, const std::string& order,
                              const std::string& reason, const std::string& method) = 0;

    virtual void SetSuper(const Properties& properties) = 0;
    virtual Properties GetSuper() const = 0;
    virtual void RemoveSuper(const std::string& name) = 0;
    virtual void ClearSuper() = 0;
    /// Gives further properties before each event.
    Callback<Properties()> provider;

    /// Changes properties of the user. `how` is "set", "set once", "add", "append", "append unique", "maximum" or
    /// "minimum".
    virtual void ChangeUser(const std::string& how, const Properties& properties) = 0;
    virtual void UnsetUser(const std::vector<std::string>& names) = 0;
    virtual void DeleteUser() = 0;

    virtual void Flush() = 0;
    virtual void Calibrate(std::int64_t serverTime) = 0;
    virtual void SetStatus(Status status) = 0;

    /// A time as the package takes it: "2024-03-07 09:05:03.000".
    static std::string TimeText(DateTime time);
};

} // namespace engine
