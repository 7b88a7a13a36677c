#include "channeltest.h"
#include "engine/core/application.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/input/screen.h"
#include "engine/services/deviceinfo.h"
#include "foundation/nodes/zostelletutil.h"
#include "platform/zoplatformutil.h"
#include "ui/tools/zouitools.h"

namespace
{

class DeviceBridge : public ChannelTest
{
protected:
    ~DeviceBridge() override
    {
        engine::Screen::Resize(1920, 1080);
        engine::DeviceInfo::Current() = {};
    }

    // The engine's screen has to change first, as the UI tools then work out their own width and
    // height anew.
    static void Screen(int width, int height)
    {
        engine::Screen::Resize(width, height);
        ZoUITools::InitScreenWidthAndHeight();
    }

    ZoPlatformUtil& util = *ZoPlatformUtil::Get();
};

TEST_F(DeviceBridge, AsksTheHostAndKnowsWhatToDoWithoutIt)
{
    EXPECT_EQ(util.GetDeviceName(), "Test Phone");
    // The colons are dropped and the letters made small.
    host->Answer("GetMacAddress", "02:00:00:AA:BB:CC");
    EXPECT_EQ(util.GetMac(), "020000aabbcc");
    EXPECT_GT(util.GetTotalMemery(), 0);
    util.CopyTextToSystemClipboard("copied");
    EXPECT_EQ(util.GetTextFromSystemClipboard(), "copied");
    util.SetLowBrightness();
    EXPECT_EQ(host->LastCall("SetScreenBrightness"), "SetScreenBrightness(0.03921569)");

    // Without a host each query still returns, with a fallback of its own: an empty text, 0, -1 or
    // a fixed frequency. The single log line below shows that the earlier, answered GetMac()
    // logged nothing.
    engine::HostActivity::Current(nullptr);
    EXPECT_EQ(util.GetDeviceName(), "");
    EXPECT_EQ(util.GetTotalMemery(), 0);
    EXPECT_EQ(ZoPlatformUtil::GetMaxCpuFreq(), 1200000);
    EXPECT_EQ(util.GetDeviceScreenWidth(), -1);
    EXPECT_EQ(util.GetMac(), "");
    EXPECT_EQ(log.Count("GetMac, e = "), 1);
}

TEST_F(DeviceBridge, FindsFilesAndKeepsScreenshots)
{
    engine::Application::SetFolders(log.Folder() + "/data", log.Folder() + "/own");
    engine::Folders::Create(log.Folder() + "/data/StreamingAssets/Film");
    engine::File::Replace(log.Folder() + "/data/StreamingAssets/Film/a.mp4", "film");
    engine::File::Replace(log.Folder() + "/data/b.mp4", "outside");
    // Names are looked up below StreamingAssets. The folder Film is no file, and b.mp4 does exist
    // one level up, so the relative and absolute paths that lead to it must be refused for where
    // they point, not for lack of a file.
    const std::pair<std::string, bool> files[] = {{"Film/a.mp4", true}, {"Film", false},
                                                  {"b.mp4", false},     {"../b.mp4", false},
                                                  {"", false},          {log.Folder() + "/data/b.mp4", false}};
    for (const auto& [name, isThere] : files)
        EXPECT_EQ(sdk->SDKAssetsIsFileExists(name), isThere) << name;

    const auto keep = [&](const engine::HostValue& png)
    {
        // The marker shows whether the callback wrote a path: if "none" comes back, nothing was
        // kept.
        sdk->ScreenShotUrl = "none";
        host->Ask("SetScreenShotCallBack", png);
        Frames();
        return *sdk->ScreenShotUrl;
    };
    const std::vector<std::byte> png(3, std::byte('x'));
    // The same picture twice must give two files, so that the second doesn't replace the first.
    const std::string first = keep(png), second = keep(png);
    EXPECT_TRUE(first.starts_with(log.Folder() + "/own/"));
    EXPECT_NE(first, second);
    EXPECT_EQ(engine::File::ReadAll(first), "xxx");
    EXPECT_EQ(keep({}), "none"); // it could not be taken
    engine::Folders::Delete(log.Folder() + "/own");
    // A plain file now has the folder's name, so the folder can't be created. The failure is
    // logged and the marker stays.
    engine::File::Replace(log.Folder() + "/own", "in the way");
    EXPECT_EQ(keep(png), "none");
    EXPECT_EQ(log.Count("the screenshot can't be kept"), 1);
}

TEST_F(DeviceBridge, MeasuresTheNotch)
{
    Screen(2400, 2340);
    EXPECT_EQ(util.GetConfigNotchHight("80_0_2400"), 80);
    // An entry that lacks its third number counts as no notch.
    EXPECT_EQ(util.GetConfigNotchHight("80_0"), 0);
    host->Answer("SDKGetScreenWidth", 2400);
    host->Answer("SDKGetScreenHeight", 2200);
    Screen(1920, 1080);
    // The same entry gives 36 instead of 80 once the screen is 1920 x 1080 on a device that
    // reports 2400 x 2200.
    EXPECT_EQ(util.GetConfigNotchHight("80_0_2400"), 36);
    EXPECT_EQ(util.GetScreenSafeWidth(), -1); // no table
    EXPECT_EQ(ZoPlatformUtil::GetConfigScreenHeight("2400_1080"), 1080);
}

TEST(DeviceTables, CorrectTheNotchAndForbidMultisampling)
{
    const RecordedLog log;
    engine::Application::SetFolders(log.Folder() + "/data", log.Folder());
    const std::string config = log.Folder() + "/data/Resources/Config";
    engine::Folders::Create(config);
    // Spaces in a device name become underscores in the tables, and the multisampling table adds
    // the main system version: "Old Phone" with 9.1 is looked up as Old_Phone_9. The height "x"
    // can't be read, so Odd Phone is treated as having no notch.
    engine::File::Replace(config + "/local_device_cutout.txt", "Old_Phone=80_0_1080\nOdd_Phone=x_0_1080\n");
    engine::File::Replace(config + "/local_device_not_support_msaa.txt", "Old_Phone_9=1\n");
    auto made = std::make_unique<engine::StandInHost>();
    engine::StandInHost& host = *made;
    engine::HostActivity::Current(std::move(made));
    // The host denies a cutout, so only the table can make the safe width smaller.
    host.Answer("IsFullScreenCutout", false);
    host.Answer("GetSystemVersion", "9.1");
    const int width = engine::Screen::Width();
    const std::tuple<const char*, bool, bool> phones[] = {
        {"Old Phone", true, false}, {"New Phone", false, true}, {"Odd Phone", false, true}};
    for (const auto& [name, hasNotch, multisamples] : phones)
    {
        host.Answer("GetDeviceName", name);
        const auto node = ZoStelletUtil::NewStellet("device");
        // A new component is made after the name is set and destroyed at the end of the round, so
        // nothing kept from one phone can answer for the next.
        ZoPlatformUtil& util = *node->Add<ZoPlatformUtil>();
        EXPECT_EQ(util.GetScreenSafeWidth() < width, hasNotch) << name;
        EXPECT_GT(util.GetScreenSafeWidth(), 0) << name;
        EXPECT_EQ(util.IsDeviceSupportMSAA(), multisamples) << name;
        engine::DestroyNow(node);
    }
}

TEST_F(DeviceBridge, SortsMemory)
{
    // The upper bounds belong to the lower level: 1500 is still 1 and 4000 still 3, while one more
    // moves up.
    const std::pair<int, int> levels[] = {{1500, 1}, {1501, 2}, {2001, 3}, {4000, 3}, {4001, 4}};
    for (const auto& [memory, level] : levels)
    {
        engine::DeviceInfo::Current().memory = memory;
        EXPECT_EQ(static_cast<int>(ZoPlatformUtil::CalcMemoryLv()), level) << memory;
    }
}

TEST_F(DeviceBridge, TellsWhenTheDeviceIsTurned)
{
    int turns = 0;
    ZoPlatformUtil::SetOnDeviceOrientationChangedCallback([&] { ++turns; });
    EXPECT_TRUE(ZoPlatformUtil::GetDeviceOrientation());
    // The first "0" matches the orientation at the start and is no turn. Of the three reports
    // after it only two count, and the last one restores the start.
    for (const char* orientation : {"0", "1", "3", "0"})
        host->Tell("SDKOrientationChange", orientation);
    Frames();
    EXPECT_EQ(turns, 2);
    EXPECT_TRUE(ZoPlatformUtil::GetDeviceOrientation());
    // The callback is static and holds a reference to the local counter, so it must be removed
    // before the test returns.
    ZoPlatformUtil::SetOnDeviceOrientationChangedCallback(nullptr);
}

} // namespace
