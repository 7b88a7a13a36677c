#include "channeltest.h"
#include "engine/services/standinanalytics.h"
#include "platform/zoplumetengine.h"

namespace
{

class Analytics : public ChannelTest
{
protected:
    Analytics()
    {
        engine::Analytics::Current(nullptr);
        package = &dynamic_cast<engine::StandInAnalytics&>(engine::Analytics::Current());
    }
    // The clock is shared by all tests, so it must not stay under manual control.
    ~Analytics() override { engine::Time::ByHand(false); }

    ZoPlumetEngine wrapper;
    engine::StandInAnalytics* package;
};

TEST_F(Analytics, EventsCarryWhatIsKnownInItsOrder)
{
    wrapper.SetRoleId("7");
    wrapper.TrackEventFPS(30, 2, 0);
    wrapper.TrackEvent("opened");
    auto sent = *package->Last("track");
    std::string names;
    for (const auto& [name, value] : sent.properties)
        names += name == "platform" ? "" : name + " "; // only phones tell that
    EXPECT_EQ(names, "game_id event_date event_time channel account role_id device_id device_model device_os_version "
                     "device_brand network cpu_num gpu memory screen_h screen_w cpu_hardware cpu_ghz cpu_abi "
                     "client_version server language fps map_id activity_id ");
    EXPECT_EQ(std::get<std::string>(sent.properties["role_id"]), "7");
    // A property that is not known yet is still sent, but holds no value.
    EXPECT_TRUE(std::holds_alternative<std::monostate>(sent.properties["account"]));
}

TEST_F(Analytics, IsFlushedOnlyOnceTheUserIsKnown)
{
    wrapper.SetRoleName("Ann");
    package->failure = "no network";
    wrapper.Initialize();
    Frames();
    EXPECT_EQ(package->Last("register user")->texts,
              (std::vector<std::string>{sdk->SDKDeviceId(), "Ann", "1", "", "False"}));
    // A failed registration must hold back the flush; a second Initialize() then tries again.
    EXPECT_FALSE(package->Last("flush"));
    package->failure.reset();
    wrapper.Initialize();
    Frames();
    EXPECT_TRUE(package->Last("flush"));
}

TEST_F(Analytics, ATimedEventComesASecondLaterWithoutTheSDKToo)
{
    EndSDK();
    engine::Time::ByHand(true);
    wrapper.TrackEventWithTimeTravel("waited");
    // Three frames make 0.9 seconds, just short of the delay; two more make 1.5.
    Frames(3, 0.3);
    EXPECT_FALSE(package->Last("track"));
    Frames(2, 0.3);
    EXPECT_TRUE(package->Last("track"));
}

} // namespace
