/*
 * Offers the flock manager to scripts under the names in the strings, which scripts depend on even
 * if a C++ method is renamed.
 */
#include "entity/flock/zoflockman.h"
#include "script/class.h"

namespace
{

void DescribeFlockMan(script::Members<ZoFlockMan>& c)
{
    c.Constructor<>();
    c.Operation("GetInstance", &ZoFlockMan::GetInstance);
    c.Operation("LoadAllFlockConfig", &ZoFlockMan::LoadAllFlockConfig);
    c.Operation("GetFlockConfig", &ZoFlockMan::GetFlockConfig);
    c.Operation("AddFlockByID", &ZoFlockMan::AddFlockByID);
    c.Operation("GetFlockByID", &ZoFlockMan::GetFlockByID);
    c.Operation("KillFlockByID", &ZoFlockMan::KillFlockByID);
    c.Operation("RemoveFlockByID", &ZoFlockMan::RemoveFlockByID);
    c.Operation("RemoveAllFlock", &ZoFlockMan::RemoveAllFlock);
    c.Operation("Tick", &ZoFlockMan::Tick);
    c.Operation("Destroy", &ZoFlockMan::Destroy);
    c.Operation("GetRootObj", &ZoFlockMan::GetRootObj);
}
// Its constructor does the work during static initialisation; the object has internal linkage, so
// no other source file can refer to it.
const script::Class<ZoFlockMan> offeredFlockMan("ZoFlockMan", DescribeFlockMan);

} // namespace
