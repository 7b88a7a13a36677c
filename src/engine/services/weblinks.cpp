/*
 * Hands http and https addresses to SDL, or to the test hook when one is set.
 */
#include "engine/services/weblinks.h"

#include "engine/core/console.h"
#include "engine/services/text.h"

#include <SDL2/SDL_misc.h>

namespace engine
{

void WebLinks::Open(const std::string& address)
{
    const std::string lower = ToLower(address);
    if (!lower.starts_with("http://") && !lower.starts_with("https://"))
        Console::Error("this is no web address: " + address);
    else if (browser)
        browser(address);
    else if (SDL_OpenURL(address.c_str()) != 0)
        Console::Error("the address can't be opened: " + address);
}

} // namespace engine
