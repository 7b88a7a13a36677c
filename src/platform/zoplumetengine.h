#pragma once

#include "engine/services/analytics.h"

#include <optional>

/// The client's use of the analytics package. Each event is sent together with what is known of the game, the device
/// and the player.
class ZoPlumetEngine : public engine::Watched
{
public:
    using Value = engine::Analytics::Value;
    using Properties = engine::Analytics::Properties;

    static std::string AppKey, AccessToken, ClientId; // build settings

    /// The instance, which lives as long as the program.
    static ZoPlumetEngine& instance();

    void StartEngine();
    void Initialize();

    // These are sent with every event, once scripts have set them.
    void SetRoleName(const std::string& value);
    void SetAccountId(const std::string& value);
    void SetRoleId(const std::string& value);
    void SetServerId(const std::string& value);

    void TrackEvent(const std::string& name);
    void TrackEventFPS(int fps, int mapId, int activityId);
    /// Reports a payment. Its currency is CNY.
    void TrackPayEvent(int amount, const std::string& orderId, const std::string& payName);
    /// Sends an event a second later, with the time that has passed.
    void TrackEventWithTimeTravel(const std::string& name);

    /// Sets a property that goes with every event from now on. Like all values here, it is a text, a number or a
    /// boolean.
    void SetSuperProperties(const std::string& name, const Value& value);
    void GetSuperProperties();
    void UnsetSuperProperty(const std::string& name);
    void ClearSuperProperties();
    void SetDynamicSuperProperties();
    Properties GetDynamicSuperProperties();

    // These change what the service keeps of the player.
    void UserSet(const std::string& name, const Value& value);
    void UserSetOnce(const std::string& name, const Value& value); // unless it is set already
    void UserAdd();
    void UserAppend();
    void UserUniqAppend();
    void UserUnset(const std::string& name);
    void UserDelete();
    void UserNumberMax(const std::string& name, const Value& value); // if it is larger than before
    void UserNumberMin(const std::string& name, const Value& value); // if it is smaller than before

    void Login(const std::string& account);
    void Logout();
    void ResetClientID(const std::string& clientId);
    /// Tells by which ids another analytics service knows the player.
    void BindTAThirdPlatform(const std::string& accountId, const std::string& distinctId);

    void Flush();
    /// Sets the service's clock by the game server's.
    void CalibrateTime(std::int64_t timeStamp);
    void Pause();
    void Stop();
    void SaveOnly();
    void Normal();

private:
    Properties& _GetCustomTrackEvent();

    std::optional<std::string> mServerId, mAccountId, mRoleId, mRoleName;
    Properties mBaseProperties; // what the last frame-rate event has added stays in it
};
