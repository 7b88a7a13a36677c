/*
 * Offers the package settings to scripts: the object at the end registers the class under its C++
 * name, and Describe lists what scripts may call. The more special getters for pictures are not
 * among them.
 */
#include "foundation/zomultipackage.h"

#include "script/class.h"

namespace
{

void Describe(script::Members<ZoMultiPackage>& c)
{
    c.Operation("Get", &ZoMultiPackage::Get);
    c.Operation("IsMultiPackage", &ZoMultiPackage::IsMultiPackage);
    c.Operation("GetMultiPackString", &ZoMultiPackage::GetMultiPackString);
    c.Operation("GetMultiPackConfigString", &ZoMultiPackage::GetMultiPackConfigString);
    c.Operation("IsAlwaysShowReviewBackground", &ZoMultiPackage::IsAlwaysShowReviewBackground);
    c.Constant("MULTI_PACKAGE_CONF", ZoMultiPackage::MULTI_PACKAGE_CONF);
}
const script::Class<ZoMultiPackage> offeredMultiPackage("ZoMultiPackage", Describe);

} // namespace
