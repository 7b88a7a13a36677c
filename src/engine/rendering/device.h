#pragma once

#include "engine/rendering/commandlist.h"

#include <memory>
#include <set>

namespace engine
{

/// What the device says about itself; tests may change any of it.
struct DeviceAnswers
{
    TargetFormat deviceFormat = TargetFormat::Bits8;
    bool rendersToBits4 = true, rendersToBits8 = true, rendersToHalf = true;
    bool blendsIntoOneChannel = true, blendsIntoHalf = true;
    bool isLinear = false; // colour space
    std::set<std::string, std::less<>> unsupportedShaders;
};

/// Where drawing ends up. It takes command lists; nothing above it knows a graphics library. None at all is fine too:
/// then nothing is drawn.
class Device
{
public:
    virtual ~Device() = default;

    static Device* Current() { return sCurrent.get(); }
    static void Current(std::unique_ptr<Device> device) { sCurrent = std::move(device); }
    static inline DeviceAnswers answers;

    virtual void Run(const CommandList& list) = 0;
    /// A rectangle of a target's pixels; none is the screen.
    virtual Picture Read(RenderTexture* target, const Rect& pixels) = 0;
    virtual void Compile(const Shader& shader, const Keywords& keywords, bool isSkinned) = 0;
    /// Puts the finished frame where people see it.
    virtual void Show() = 0;

    /// The screen as a PNG file, written when this frame is finished. Nothing happens without a device.
    static void CaptureFrame(std::string file) { sCaptures.push_back(std::move(file)); }
    /// The last finished frame; false, and an error line, when that fails.
    static bool SavePicture(const std::string& file);
    /// For the frame.
    static void FinishFrame();

private:
    static inline std::vector<std::string> sCaptures;
    static std::unique_ptr<Device> sCurrent;
};

} // namespace engine
