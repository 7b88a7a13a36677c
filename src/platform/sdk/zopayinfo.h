#pragma once

#include "engine/core/counted.h"

#include <cstdint>
#include <optional>
#include <string>

/// A purchase for the publisher's package. Numbers are texts, as the scripts write them.
class ZoPayInfo : public engine::Counted
{
public:
    std::optional<std::string> gameName, inOrderId, outOrderId, roleId, roleName, rank, serverId, serverName,
        createRoleTime, roleLevelmTime, tradeName, vipLevel, itemId, itemName, itemDes, price, buyNum, currency, rate,
        curCash, coinName, ext1, ext2;

    /// The purchase as the log shows it: "roleID= 1 roleName= ..."
    std::string Shown() const;
};

/// The body of a payment request to the platform itself. It makes its own signature.
class ZoInternalPayInfo : public engine::Counted
{
public:
    static std::string PAY_KEY; // a build setting

    std::int32_t pid = 0, gid = 0, time = 0;
    std::string sign, oid, doid, dsid, dext;
    std::int64_t drid = 0;
    std::string drname;
    std::int32_t drlevel = 0;
    std::string uid;
    float money = 0;
    std::int32_t coin = 0;
    std::string remark, paid;
    std::int32_t dtype = 0, dendtime = 0, istest = 1;

    void GenSign();
    std::string ToJson() const;

    /// Calls field(name, member) for each field, in the order in which they are sent.
    template <class Field>
    static void ForEachField(Field&& field)
    {
        using Info = ZoInternalPayInfo;
        field("pid", &Info::pid);
        field("gid", &Info::gid);
        field("time", &Info::time);
        field("sign", &Info::sign);
        field("oid", &Info::oid);
        field("doid", &Info::doid);
        field("dsid", &Info::dsid);
        field("dext", &Info::dext);
        field("drid", &Info::drid);
        field("drname", &Info::drname);
        field("drlevel", &Info::drlevel);
        field("uid", &Info::uid);
        field("money", &Info::money);
        field("coin", &Info::coin);
        field("remark", &Info::remark);
        field("paid", &Info::paid);
        field("dtype", &Info::dtype);
        field("dendtime", &Info::dendtime);
        field("istest", &Info::istest);
    }
};
