/*
 * Enters the names and numbers of three update enumerations in the engine's table during static
 * initialisation, so that they can be handled by name at run time.
 */
#include "update/updatestates.h"

#include "engine/core/type.h"

namespace
{

// The constant exists for its initialiser, which makes the calls. They are joined by `&&`, so an
// Enter that gives false would keep the later ones from running. The pairs are written by hand and
// must follow updatestates.h: a constant added there needs an entry here too. In the last table
// 100 has two names, so the number alone can't tell CUSTOM_LOAD_GAME_INITED from
// CUSTOM_LOAD_SCENE_LOADED.
const bool enteredUpdateNames = engine::Enumeration::Enter<UPDATE_PROCESS_TYPE>(
                                    {{"UPDATE_BEFORE_GAME", 0}, {"UPDATE", 1}, {"UPDATE_IN_GAME", 2}}) &&
                                engine::Enumeration::Enter<UPDATE_ERR>({{"ERR_OK", 0},
                                                                        {"ERR_CANNOT_ACCESS", 1},
                                                                        {"ERR_URL_PARSE", 2},
                                                                        {"ERR_GET_ADDR", 3},
                                                                        {"ERR_PACKAGE", 4},
                                                                        {"ERR_MAINTAIN", 5},
                                                                        {"ERR_VERSION", 6},
                                                                        {"ERR_SERVER_INVALID", 7},
                                                                        {"ERR_SERVER_IP", 8},
                                                                        {"ERR_CANNOT_AUTOUPDATE", 9},
                                                                        {"ERR_DOWNLOAD_FAILED", 10},
                                                                        {"ERR_VERIFY_VERSION", 11}}) &&
                                engine::Enumeration::Enter<CUSTOM_LOAD_PROGERSS>({{"CUSTOM_LOAD_BEGIN", 0},
                                                                                  {"CUSTOM_LOAD_LUA_LOADED", 50},
                                                                                  {"CUSTOM_LOAD_GAME_INITED", 100},
                                                                                  {"CUSTOM_LOAD_SCENE_LOADED", 100}});

} // namespace
