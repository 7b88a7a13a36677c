/*
 * Turns a purchase into log text and a payment request into signed JSON. For a request, fill in
 * the fields, call GenSign, then ToJson, because the signature is itself one of the fields
 * written. PAY_KEY goes into the signature but is not among the JSON fields.
 */
#include "platform/sdk/zopayinfo.h"

#include "engine/services/json.h"
#include "foundation/zosysutil.h"
#include "platform/buildsettings.h"
#include "script/hook.h"

std::string ZoInternalPayInfo::PAY_KEY;
// Must stay below PAY_KEY: objects in one source file are initialized in order, and Enter is
// handed that string.
static const bool entered = BuildSettings::Enter("PayKey", ZoInternalPayInfo::PAY_KEY);

std::string ZoPayInfo::Shown() const
{
    // The pairs refer to the members instead of copying them. Each title but the first starts with
    // a space, which separates the entries.
    const std::pair<const char*, const std::optional<std::string>&> fields[] = {
        {"roleID= ", roleId},  {" roleName= ", roleName}, {" serverID= ", serverId}, {" serverName= ", serverName},
        {" itemID= ", itemId}, {" itemName= ", itemName}, {" itemDes= ", itemDes},   {" price= ", price},
        {" buyNum= ", buyNum}, {" currency= ", currency}, {" rate= ", rate},         {" curCash= ", curCash}};
    std::string text;
    // An unset field keeps its title and shows no value, so the entries stay in place.
    for (const auto& [title, value] : fields)
        text += title + value.value_or("");
    return text;
}

void ZoInternalPayInfo::GenSign()
{
    HOOK_VOID(this);
    // The parts are joined without separators, so their order is part of the signature: time 5,
    // key K and oid 7 begin "5K7". Changing one of these fields later calls for another GenSign.
    sign = ZoSysUtil::GetMD5Str(engine::Text(time) + PAY_KEY + oid + doid + dsid + uid + engine::Fixed(money, 1, true) +
                                engine::Text(coin));
}

std::string ZoInternalPayInfo::ToJson() const
{
    engine::Json json;
    ForEachField(
        [&](const char* name, auto member)
        {
            // Chosen at compile time from the member's type; only money is a float and takes this
            // path.
            if constexpr (std::is_same_v<decltype(member), float ZoInternalPayInfo::*>)
                json[name] = engine::JsonNumber(this->*member);
            else
                json[name] = this->*member;
        });
    return engine::WriteJson(json);
}
