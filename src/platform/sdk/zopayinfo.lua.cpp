/*
 * Makes both purchase types available to scripts, which can create them and reach their fields by
 * name. ZoPayInfo's fields are listed by hand, so a new one stays unknown to scripts until it gets
 * a line here. ZoInternalPayInfo takes its fields from ForEachField, the same list that ToJson
 * walks, so script names and JSON names agree.
 */
#include "platform/sdk/zopayinfo.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoPayInfo>& c)
{
    c.Constructor<>();
    c.Field("gameName", &ZoPayInfo::gameName);
    c.Field("inOrderId", &ZoPayInfo::inOrderId);
    c.Field("outOrderId", &ZoPayInfo::outOrderId);
    c.Field("roleId", &ZoPayInfo::roleId);
    c.Field("roleName", &ZoPayInfo::roleName);
    c.Field("rank", &ZoPayInfo::rank);
    c.Field("serverId", &ZoPayInfo::serverId);
    c.Field("serverName", &ZoPayInfo::serverName);
    c.Field("createRoleTime", &ZoPayInfo::createRoleTime);
    c.Field("roleLevelmTime", &ZoPayInfo::roleLevelmTime);
    c.Field("tradeName", &ZoPayInfo::tradeName);
    c.Field("vipLevel", &ZoPayInfo::vipLevel);
    c.Field("itemId", &ZoPayInfo::itemId);
    c.Field("itemName", &ZoPayInfo::itemName);
    c.Field("itemDes", &ZoPayInfo::itemDes);
    c.Field("price", &ZoPayInfo::price);
    c.Field("buyNum", &ZoPayInfo::buyNum);
    c.Field("currency", &ZoPayInfo::currency);
    c.Field("rate", &ZoPayInfo::rate);
    c.Field("curCash", &ZoPayInfo::curCash);
    c.Field("coinName", &ZoPayInfo::coinName);
    c.Field("ext1", &ZoPayInfo::ext1);
    c.Field("ext2", &ZoPayInfo::ext2);
}
const script::Class<ZoPayInfo> offeredPayInfo("ZoPayInfo", Describe);

void DescribeInternal(script::Members<ZoInternalPayInfo>& c)
{
    c.Constructor<>();
    // The lambda is generic because the members differ in type; it is instantiated once for each
    // member type.
    ZoInternalPayInfo::ForEachField([&](const char* name, auto member) { c.Field(name, member); });
    c.Operation("GenSign", &ZoInternalPayInfo::GenSign);
    // PAY_KEY is static and so is not in ForEachField. The plus sign turns the lambda into a plain
    // function pointer, and the getter returns a copy.
    c.Property(
        "PAY_KEY", +[] { return ZoInternalPayInfo::PAY_KEY; });
}
const script::Class<ZoInternalPayInfo> offeredInternalPayInfo("ZoInternalPayInfo", DescribeInternal);

} // namespace
