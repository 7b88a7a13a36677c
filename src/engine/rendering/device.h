#pragma once

#include "engine/rendering/commandlist.h"

#include <memory>
#include <set>

namespace engine
{

/// What the device is and can do. Tests may change any of it.
struct DeviceAnswers
{
    std::string name; // of the graphics card
    TargetFormat deviceFormat = TargetFormat::Bits8;
    bool rendersToBits8 = true, rendersToHalf = true;
    bool blendsIntoOneChannel = true, blendsIntoHalf = true;
    bool isLinear = false; // the colour space is linear
    std::set<std::string, std::less<>> unsupportedShaders;
};

/// The place where drawing ends up. It runs command lists, and nothing above it knows a graphics library. Without a
/// device, nothing is drawn.
class Device
{
public:
    virtual ~Device() = default;

    static Device* Current() { return sCurrent.get(); }
    static void Current(std::unique_ptr<Device> device) { sCurrent = std::move(device); }
    static inline DeviceAnswers answers;

    virtual void Run(const CommandList& list) = 0;
    /// Reads a rectangle of a target's pixels. Null stands for the screen.
    virtual Picture Read(RenderTexture* target, const Rect& pixels) = 0;
    virtual void Compile(const Shader& shader, const Keywords& keywords, bool isSkinned) = 0;
    /// Shows the finished frame in the window.
    virtual void Show() = 0;

    /// Writes the screen to a PNG file when this frame is finished. Nothing happens without a device.
    static void CaptureFrame(std::string file) { sCaptures.push_back(std::move(file)); }
    /// Writes the last finished frame to a PNG file. False, with an error line, when that fails.
    static bool SavePicture(const std::string& file);
    /// Shows the frame and writes its pictures. The frame calls it.
    static void FinishFrame();

private:
    static inline std::vector<std::string> sCaptures;
    static std::unique_ptr<Device> sCurrent;
};

} // namespace engine
