#include "engine/services/deviceinfo.h"

#include "engine/core/preferences.h"
#include "engine/rendering/device.h"
#include "engine/services/digest.h"
#include "engine/services/posttomain.h"
#include "engine/services/text.h"
#include "engine/web/socket.h"

#include <algorithm>
#include <fstream>
#include <thread>

#include <sys/utsname.h>
#include <unistd.h>

namespace engine
{

namespace
{

/// The lines of a file of the system, whose length nobody knows before. None when it is missing.
std::vector<std::string> LinesOf(const std::string& path)
{
    std::vector<std::string> lines;
    std::ifstream file(path);
    for (std::string line; std::getline(file, line);)
        lines.push_back(std::move(line));
    return lines;
}

/// The first line of the first file that has one.
std::string FirstLine(const std::string& root, std::initializer_list<const char*> files, std::string otherwise)
{
    for (const char* const file : files)
        if (const std::vector<std::string> lines = LinesOf(root + file); !lines.empty())
            if (const std::string_view line = Trim(lines[0].c_str()); !line.empty()) // some end with a zero
                return std::string(line);
    return otherwise;
}

/// The value in the first line "NAME : VALUE"; empty when there is none.
std::string ValueIn(const std::vector<std::string>& lines, std::string_view name)
{
    for (const std::string_view line : lines)
        if (const std::size_t colon = line.find(':'); colon != line.npos && Trim(line.substr(0, colon)) == name)
            return std::string(Trim(line.substr(colon + 1)));
    return "";
}

int Megabytes(int pages)
{
    return static_cast<int>((std::int64_t(::sysconf(pages)) * ::sysconf(_SC_PAGESIZE)) >> 20);
}

int Frequency(const std::string& root, const std::vector<std::string>& processor)
{
    const std::string highest = FirstLine(root, {"/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq"}, "");
    if (const std::optional<int> kilohertz = Read<int>(highest))
        return *kilohertz / 1000;
    return ToInt<int>(Read<double>(ValueIn(processor, "cpu MHz")).value_or(0));
}

/// A digest of the machine's id, which tells nothing else. A machine without one gets an id that stays with the game's
/// data.
std::string UniqueId(const std::string& root)
{
    std::string machine = FirstLine(root, {"/etc/machine-id", "/var/lib/dbus/machine-id"}, "");
    if (machine.size() != 32)
    {
        constexpr char KEY[] = "DEVICE_ID";
        machine = Preferences::GetText(KEY);
        if (machine.empty())
            Preferences::SetText(KEY, machine = NewGuid());
    }
    return Hex(HmacMd5(AsBytes(machine), AsBytes("the game's device id")));
}

} // namespace

DeviceInfo DeviceInfo::OfThisMachine(const std::string& root)
{
    utsname system{};
    ::uname(&system);
    const std::vector<std::string> processor = LinesOf(root + "/proc/cpuinfo");
    const std::string processorName = ValueIn(processor, "model name");

    DeviceInfo info;
    info.brand = FirstLine(root, {"/sys/class/dmi/id/sys_vendor"}, "");
    info.model = FirstLine(root, {"/sys/class/dmi/id/product_name", "/proc/device-tree/model"}, "PC");
    info.system = std::string(system.sysname) + " " + system.release;
    info.systemVersion = system.release;
    info.uniqueId = UniqueId(root);
    info.graphicsDevice = Device::answers.name;
    info.processor = processorName.empty() ? system.machine : processorName;
    info.processorKind = system.machine;
    info.processorCount = static_cast<int>(std::max(std::thread::hardware_concurrency(), 1u));
    info.processorFrequency = Frequency(root, processor);
    info.memory = Megabytes(_SC_PHYS_PAGES);
    info.network.reset();
    info.freeMemory.reset();
    return info;
}

DeviceInfo::Network DeviceInfo::ReadNetwork(const std::string& root)
{
    const std::vector<std::string> routes = LinesOf(root + "/proc/net/route");         // interface, destination, ...
    const std::vector<std::string> newRoutes = LinesOf(root + "/proc/net/ipv6_route"); // destination, ..., interface
    if (routes.empty() && newRoutes.empty())
        return Network::LOCAL_AREA; // nobody tells: trying shows whether there is one

    std::vector<std::string> waysOut;
    for (const std::string& route : routes)
        if (const auto parts = Split(route, '\t'); parts.size() > 1 && parts[1] == "00000000")
            waysOut.emplace_back(Trim(parts[0]));
    for (const std::string& route : newRoutes)
        if (route.starts_with("00000000000000000000000000000000 00 "))
            waysOut.push_back(route.substr(route.rfind(' ') + 1));
    std::erase_if(waysOut, [](const std::string& name) { return name == "lo" || name == "*"; }); // these refuse all
    if (waysOut.empty())
        return Network::NONE;
    return waysOut[0].starts_with("ww") ? Network::CARRIER : Network::LOCAL_AREA; // wwan0, wwp0s20u4
}

int DeviceInfo::ReadFreeMemory(const std::string& root)
{
    const std::string available = ValueIn(LinesOf(root + "/proc/meminfo"), "MemAvailable"); // "18373000 kB"
    const std::optional<int> kilobytes = Read<int>(available.substr(0, available.find(' ')));
    return kilobytes ? *kilobytes / 1024 : Megabytes(_SC_AVPHYS_PAGES);
}

void DeviceInfo::LookUpAddresses()
{
    std::thread(
        []
        {
            std::vector<std::string> addresses;
            try
            {
                for (const Address& address : Socket::Resolve(Socket::HostName()))
                    addresses.push_back(address.Text());
            }
            catch (const SocketError&)
            {
                return; // it has none
            }
            PostToMain([addresses] { Current().addresses = addresses; });
        })
        .detach();
}

} // namespace engine
