/*
 * Checks the order and form of the addresses that updates are fetched from, the text made from a
 * byte count, and the limits behind the questions put to the device. The address test asks a local
 * web service in place of the platform. The addresses and the device record are process-wide
 * state, so a value set in one test lasts until something puts it back.
 */
#include "engine/services/deviceinfo.h"
#include "platform/channeltest.h"
#include "platform/platforminternal.h"
#include "update/zoupdateaddressutil.h"
#include "update/zoupdateutil.h"

#include <gmock/gmock.h>

namespace
{

using UpdateAddresses = ChannelTest;

TEST_F(UpdateAddresses, ThePlatformsServersComeBeforeTheBuildsOwn)
{
    LocalServer platform("tools/webservice.py", {"--set", "AppId:app", "--set", "RequestPlatformUserInfoKey:key",
                                                 "--set", "SLB:slb", "--set", "CDN:a;b"});
    // The port is known once the server runs, and PreparePlatformInfo asks this address, so it has
    // to be set before that call.
    Platform::ServerPlatformURL = "http://127.0.0.1:" + std::to_string(platform.Port()) + "/opc/init/env";
    Platform::SLBAddress = Platform::CDNAddress = "own";
    ZoPlatformMan::GetInstance().PreparePlatformInfo({});

    const std::string own = "own/pluvo/KALMIRE_ZM_ANDROID_4102_2/";
    EXPECT_EQ(ZoUpdateAddressUtil::GetVersionFileURL("v.txt", false, true), "slb/_default/../_default/v.txt");
    EXPECT_THAT(ZoUpdateAddressUtil::GetVersionFileAllURL("v.txt"),
                testing::ElementsAre("slb/_default/v.txt", own + "slb/1/_default/v.txt"));
    // The CDN value a;b is split at the semicolon, and each part gives an address ahead of the
    // build's own.
    EXPECT_THAT(ZoUpdateAddressUtil::GetBundleFileAllURL("x.bundle", "37"),
                testing::ElementsAre("a/37/x.bundle", "b/37/x.bundle", own + "cdn/1/37/x.bundle"));
    EXPECT_EQ(ZoUpdateAddressUtil::GetBundleFileURL("x.bundle", "37"), "a/37/x.bundle");
}

TEST(UpdateUtil, SizesChangeTheirUnitAboveIt)
{
    // A unit holds up to and including 1024: 1025 / 1024 is about 1.001 and prints as 1.0KB.
    // Nothing follows MB, so 5LL << 30 bytes stay 5120.0MB.
    for (const auto& [bytes, text] : std::map<std::int64_t, std::string>{{0, "0B"},
                                                                         {1024, "1024B"},
                                                                         {1025, "1.0KB"},
                                                                         {1048576, "1024.0KB"},
                                                                         {1048577, "1.0MB"},
                                                                         {5LL << 30, "5120.0MB"}})
        EXPECT_EQ(ZoUpdateUtil::GetSizeString(bytes, true), text);
    EXPECT_EQ(ZoUpdateUtil::GetSizeString(1536, false), "1.5");
}

TEST(UpdateUtil, AsksTheDevice)
{
    engine::DeviceInfo& device = engine::DeviceInfo::Current();
    device.memory = 699;
    EXPECT_FALSE(ZoUpdateUtil::IsMemeryEnough());
    device.memory = 700;
    EXPECT_TRUE(ZoUpdateUtil::IsMemeryEnough());

    EXPECT_TRUE(ZoUpdateUtil::IsCurrentNetworkWiFi());
    PlatformInternal::ForceNoWifi = true;
    EXPECT_FALSE(ZoUpdateUtil::IsCurrentNetworkWiFi());
    EXPECT_TRUE(ZoUpdateUtil::IsNetworkReachable());
    PlatformInternal::ForceNoWifi = false;
    // Current() hands out a shared record, so it goes back to its defaults here.
    device = {};
}

} // namespace
