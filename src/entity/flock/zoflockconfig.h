#pragma once

#include "entity/flock/zoflockparam.h"

/// How an animal picks what it does next.
enum class ENUM_FLOCK_PROCESS_TYPE
{
    INORDER = 0,
    RANDOM = 1,
    FOLLOW_MASTER = 2
};

/// A rectangle on the ground in which animals are born and wander.
class ZoFlockZoneConfig : public engine::Counted
{
public:
    static constexpr char _Key_ZoneName[] = "区域";

    explicit ZoFlockZoneConfig(std::int32_t zoneId = 0) : id(zoneId), name(_Key_ZoneName + std::to_string(zoneId)) {}

    std::int32_t id;
    std::string name;
    engine::vec3 bornPos{0};     // its middle; the height is ignored
    float length = 0, width = 0; // its size along its own x and z
    float angle = 0;             // degrees
    std::int32_t num = 0;        // how many animals live here

    bool EditLoadBytes(ZoBinaryFile* file);
    bool EditSaveBytes(ZoBinaryFile* file);
    void Describe(engine::Fields& f);
};

/// A range of speeds. Each animal gets a random one, and its animation plays faster or slower to match.
class ZoFlockSpeedConfig : public engine::Counted
{
public:
    explicit ZoFlockSpeedConfig(std::int32_t speedId = 0) : id(speedId) {}

    std::int32_t id;
    float minMoveSpeed = 0, maxMoveSpeed = 0;
    float minAnimSpeed = 1, maxAnimSpeed = 1;
    std::string name;

    bool EditLoadBytes(ZoBinaryFile* file);
    bool EditSaveBytes(ZoBinaryFile* file);
    void Describe(engine::Fields& f);
};

/// The record of a flock in the flock file.
class ZoFlockConfig : public engine::Counted
{
public:
    std::int64_t flockID = 0;
    std::string name, mapPath; // only notes for its author
    std::string modelPath;
    ENUM_FLOCK_PROCESS_TYPE processType = ENUM_FLOCK_PROCESS_TYPE::INORDER;
    std::vector<engine::Ref<ZoFlockZoneConfig>> zones;
    std::vector<engine::Ref<ZoFlockSpeedConfig>> speeds;
    std::vector<engine::Ref<ZoFlockParamBase>> param;

    /// Makes an empty entry of this type; null for an unknown type.
    static engine::Ref<ZoFlockParamBase> GetFlockParam(int type);

    /// False when an entry has an unknown type, since its length is unknown too. Data that end early throw EndOfData.
    bool EditLoadBytes(ZoBinaryFile* file);
    bool EditSaveBytes(ZoBinaryFile* file);
    /// Describes all fields but the three lists.
    void DescribeHead(engine::Fields& f);
};
