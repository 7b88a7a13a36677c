/*
 * Checks what DeviceInfo reads from the files of a machine, by giving it a folder with its own
 * /proc, /sys and /etc as root. Files written later change the answers, so the order within a test
 * counts.
 */
#include "engine/core/preferences.h"
#include "engine/services/deviceinfo.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace
{

using engine::DeviceInfo;

/// The files in which a machine tells of itself.
class ThisMachine : public testing::Test
{
protected:
    ~ThisMachine() override
    {
        std::filesystem::remove_all(root);
        // An id that was made up lies in the preferences, and would otherwise reach the next test.
        engine::Preferences::Clear();
    }

    void Write(const std::string& file, const std::string& text) const
    {
        // The folders up to the last slash are made first, as an ofstream creates only the file.
        std::filesystem::create_directories((root + file).substr(0, (root + file).rfind('/')));
        std::ofstream(root + file) << text;
    }

    // The process number keeps test runs at the same time apart.
    std::string root = testing::TempDir() + "machine" + std::to_string(::getpid());
};

TEST_F(ThisMachine, TellsWhatItIs)
{
    const DeviceInfo bare = DeviceInfo::OfThisMachine(root);
    EXPECT_EQ(bare.model, "PC");
    EXPECT_FALSE(bare.system.empty() || bare.processor.empty());
    EXPECT_GT(bare.memory, 100);
    EXPECT_GT(bare.processorCount, 0);
    EXPECT_EQ(bare.processorFrequency, 0);
    EXPECT_GT(DeviceInfo::ReadFreeMemory(root), 0);

    // The model name holds a colon itself, so only the first one in a line divides it. The
    // frequency loses its fraction.
    Write("/proc/cpuinfo", "processor\t: 0\nmodel name\t: Fast One: 2\ncpu MHz\t\t: 2596.120\n\nprocessor\t: 1\n");
    Write("/sys/class/dmi/id/sys_vendor", "Maker\n");
    Write("/sys/class/dmi/id/product_name", "Book 7 \n");
    const DeviceInfo laptop = DeviceInfo::OfThisMachine(root);
    EXPECT_EQ(laptop.brand + "/" + laptop.model + "/" + laptop.processor, "Maker/Book 7/Fast One: 2");
    EXPECT_EQ(laptop.processorFrequency, 2596);
    // This file counts in kHz and goes before cpuinfo: 4200000 / 1000 = 4200 MHz.
    Write("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq", "4200000\n");
    EXPECT_EQ(DeviceInfo::OfThisMachine(root).processorFrequency, 4200);
    Write("/proc/meminfo", "MemTotal:       24679744 kB\nMemFree:         4459900 kB\nMemAvailable:   18373000 kB\n");
    // Taken from MemAvailable, not MemFree: 18373000 kB / 1024 = 17942 MB, rounded down.
    EXPECT_EQ(DeviceInfo::ReadFreeMemory(root), 17942);
}

TEST_F(ThisMachine, HasAnIdThatStaysAndTellsNothingElse)
{
    const std::string machine = "0123456789abcdef0123456789abcdef";
    Write("/etc/machine-id", machine + "\n");
    const std::string id = DeviceInfo::OfThisMachine(root).uniqueId;
    EXPECT_EQ(id.size(), 32u);
    EXPECT_NE(id, machine);
    EXPECT_EQ(DeviceInfo::OfThisMachine(root).uniqueId, id);

    // This word is no id, so one is made up and kept until the preferences are cleared.
    Write("/etc/machine-id", "uninitialized\n");
    const std::string own = DeviceInfo::OfThisMachine(root).uniqueId;
    EXPECT_NE(own, id);
    EXPECT_EQ(DeviceInfo::OfThisMachine(root).uniqueId, own);
    engine::Preferences::Clear(); // another machine
    EXPECT_NE(DeviceInfo::OfThisMachine(root).uniqueId, own);
}

TEST_F(ThisMachine, LooksForAWayOutAtEachQuestion)
{
    using Network = DeviceInfo::Network;
    EXPECT_EQ(DeviceInfo::ReadNetwork(root), Network::LOCAL_AREA) << "nobody knows";

    // In the kernel's table a destination of zeros is the default route. The near route reaches
    // just its own network, so it alone is no way out.
    const std::string head = "Iface\tDestination\tGateway \tFlags\n", far = "\t00000000\t010200C0\t0003\n",
                      near = "\t000200C0\t00000000\t0001\n", nothing(32, '0');
    // The default route on "lo" with the highest metric leads nowhere and must not count as a way
    // out.
    const std::string refused = nothing + " 00 " + nothing + " 00 " + nothing + " ffffffff 00000001       lo\n";
    const std::string newer = nothing + " 00 " + nothing + " 00 " + nothing + " 00000400 00000002    wwan0\n";
    // With both wlan0 and wwan0 leading out the local network wins, and an IPv6 route alone is
    // enough for CARRIER.
    const std::tuple<std::string, std::string, Network> tables[] = {
        {head, "", Network::NONE},
        {head + "eth0" + near, refused, Network::NONE},
        {head + "eth0" + far + "eth0" + near, refused, Network::LOCAL_AREA},
        {head + "wwp0s20u4" + far, "", Network::CARRIER},
        {head + "wlan0" + far + "wwan0" + far, newer, Network::LOCAL_AREA},
        {head, newer + refused, Network::CARRIER},
    };
    for (const auto& [routes, newRoutes, network] : tables)
    {
        Write("/proc/net/route", routes);
        Write("/proc/net/ipv6_route", newRoutes);
        EXPECT_EQ(DeviceInfo::ReadNetwork(root), network) << routes << newRoutes;
    }
}

} // namespace
