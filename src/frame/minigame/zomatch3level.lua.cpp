/*
 * Offers the level manager to scripts. The static object at the end registers the class during
 * static initialisation, with Describe naming what scripts may use.
 */
#include "frame/minigame/zomatch3level.h"
#include "script/class.h"

namespace
{

ZoMatch3Level* CurrentMatch3Level()
{
    // Gives null when there is no current level or when it is of another class.
    return dynamic_cast<ZoMatch3Level*>(engine::Match3Level::Current());
}

void Describe(script::Members<ZoMatch3Level>& c)
{
    c.Property("Current", &CurrentMatch3Level);
    c.Field("stars", &ZoMatch3Level::stars);
    c.Operation("ZoStartGame", &ZoMatch3Level::ZoStartGame);
    c.Operation("ZoCloseGameCallback", &ZoMatch3Level::ZoCloseGameCallback);
    c.Operation("StripedShow", &ZoMatch3Level::StripedShow);
    c.Operation("Close", &ZoMatch3Level::Close);
}
const script::Class<ZoMatch3Level> offeredMatch3Level("ZoMatch3Level", Describe);

} // namespace
