#pragma once

#include <optional>
#include <string>
#include <vector>

namespace engine
{

/// What the machine is, for quality levels, notices and reports. The record in use tells of a phone that doesn't exist,
/// the same everywhere, until the game puts the machine's own in its place; tests write what they need.
struct DeviceInfo
{
    enum class Network
    {
        NONE,
        CARRIER, // paid by volume
        LOCAL_AREA
    };

    std::string brand = "Test", model = "Test Phone";
    std::string system = "Linux", systemVersion = "12.1";
    std::string uniqueId = "00000000000000000000000000000001"; // the same in every run
    std::string graphicsDevice = "Test Graphics";
    std::string processor = "Test Processor", processorKind = "arm64-v8a";
    int processorCount = 8;
    int processorFrequency = 2400;      // MHz; 0 when nobody knows it
    int memory = 4096;                  // MB
    std::vector<std::string> addresses; // of the local host name, in the resolver's order

    // These change while the game runs. An empty one is asked of the machine at each question.
    std::optional<Network> network = Network::LOCAL_AREA;
    std::optional<int> freeMemory = 2048; // MB

    Network NetworkNow() const { return network ? *network : ReadNetwork(); }
    int FreeMemoryNow() const { return freeMemory ? *freeMemory : ReadFreeMemory(); }

    static DeviceInfo& Current()
    {
        static DeviceInfo info;
        return info;
    }

    // The machine's own. What its system doesn't tell gets a plain value. `root` is another place for the system's
    // files, for tests.
    static DeviceInfo OfThisMachine(const std::string& root = "");
    static Network ReadNetwork(const std::string& root = "");
    static int ReadFreeMemory(const std::string& root = "");
    /// Looks up the current record's addresses in the background, since a name server may take long to answer.
    static void LookUpAddresses();
};

} // namespace engine
