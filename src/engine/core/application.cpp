/*
 * Passes pause and focus changes on, first to the handlers of the matching event and then to the
 * components, and brings the program's folders into one form.
 */
#include "engine/core/application.h"

#include "engine/core/broadcast.h"
#include "engine/core/preferences.h"

#include <filesystem>

namespace engine
{

namespace
{

std::string Absolute(const std::string& folder)
{
    std::string path = std::filesystem::absolute(folder).lexically_normal().generic_string();
    // Normalizing keeps a final slash, so "/game/data/" becomes "/game/data" here, while the root
    // "/" stays.
    while (path.size() > 1 && path.ends_with('/'))
        path.pop_back();
    return path;
}

} // namespace

void Application::Pause(bool on)
{
    // Set before the event, so handlers that ask IsPaused get the new state.
    sPaused = on;
    paused.Raise(on);
    Broadcast(&ComponentCalls::paused, on);
    if (on) // a phone ends sleeping games without a word
        Preferences::Save();
}

void Application::Focus(bool on)
{
    focused.Raise(on);
    Broadcast(&ComponentCalls::focused, on);
}

void Application::SetFolders(const std::string& data, const std::string& persistentData)
{
    sDataFolder = Absolute(data);
    sPersistentDataFolder = Absolute(persistentData);
}

} // namespace engine
