/*
 * Offers scripts the class ZoLuaManager, with just its instance and the opening of the socket
 * library.
 */
#include "frame/zoluamanager.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoLuaManager>& c)
{
    c.Operation("Get", &ZoLuaManager::Get);
    c.Operation("OpenLuaSocket", &ZoLuaManager::OpenLuaSocket);
}
const script::Class<ZoLuaManager> offeredLuaManager("ZoLuaManager", Describe);

} // namespace
