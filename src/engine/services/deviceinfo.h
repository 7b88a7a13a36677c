#pragma once

#include <string>
#include <thread>
#include <vector>

namespace engine
{

/// What the machine is. On a phone the application fills it in at its start; tests write what they need.
struct DeviceInfo
{
    enum class Network
    {
        NONE,
        CARRIER, // paid by volume
        LOCAL_AREA
    };

    std::string model = "Desktop";
    std::string system = "Linux";
    std::string uniqueId = "00000000000000000000000000000001"; // the same in every run
    std::string graphicsDevice = "OpenGL ES 3";
    std::string processor = "64 bit";
    int processorCount = static_cast<int>(std::thread::hardware_concurrency());
    int processorFrequency = 2400; // MHz
    int memory = 4096;             // MB
    Network network = Network::LOCAL_AREA;
    std::vector<std::string> addresses; // of the local host name, in the resolver's order

    static DeviceInfo& Current()
    {
        static DeviceInfo info;
        return info;
    }
};

} // namespace engine
