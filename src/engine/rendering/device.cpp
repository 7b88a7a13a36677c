/*
 * Ends a frame by writing the requested pictures and then showing it, and reads the screen back
 * into PNG files.
 */
#include "engine/rendering/device.h"

#include "engine/core/console.h"
#include "engine/input/screen.h"

namespace engine
{

std::unique_ptr<Device> Device::sCurrent;

void Device::FinishFrame()
{
    // The list is emptied first, so requests made without a device are dropped and not kept for a
    // later one.
    for (const std::string& file : std::exchange(sCaptures, {}))
        if (sCurrent)
            SavePicture(file);
    if (sCurrent)
        sCurrent->Show();
}

bool Device::SavePicture(const std::string& file)
{
    if (!sCurrent)
    {
        Console::Error("Nothing was drawn that could be written to " + file);
        return false;
    }
    Picture picture =
        sCurrent->Read(nullptr, {0, 0, static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())});
    picture.hasAlpha = false;
    return picture.SavePng(file);
}

} // namespace engine
