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
    engine::vec3 bornPos{0};     // its middle; the height doesn't count
    float length = 0, width = 0; // along its own x and z
    float angle = 0;             // degrees
    std::int32_t num = 0;        // animals

    bool EditLoadBytes(ZoBinaryFile* file);
    bool EditSaveBytes(ZoBinaryFile* file);
    void Describe(engine::Fields& f);
};

/// Each animal draws its speed from a range, and its animation keeps pace.
class ZoFlockSpeedConfig : public engine::Counted
{
public:
    explicit ZoFlockSpeedConfig(std::int32_t speedId = 0) : id(speedId) {}

    std::int32_t id;
    float minMoveSpeed = 0, maxMoveSpeed = 0;
    float minAnimSpeed = 0, maxAnimSpeed = 0;
    std::string name;

    bool EditLoadBytes(ZoBinaryFile* file);
    bool EditSaveBytes(ZoBinaryFile* file);
    void Describe(engine::Fields& f);
};

/// One flock of the flock file.
class ZoFlockConfig : public engine::Counted
{
public:
    std::int64_t flockID = 0;
    std::string name, mapPath; // for its author
    std::string modelPath;
    ENUM_FLOCK_PROCESS_TYPE processType = ENUM_FLOCK_PROCESS_TYPE::INORDER;
    std::vector<engine::Ref<ZoFlockZoneConfig>> zones;
    std::vector<engine::Ref<ZoFlockSpeedConfig>> speeds;
    std::vector<engine::Ref<ZoFlockParamBase>> param;

    /// None for a number that is no type.
    static engine::Ref<ZoFlockParamBase> GetFlockParam(int type);

    /// False at an entry of an unknown type, since nobody knows its length. Data that end early throw EndOfData.
    bool EditLoadBytes(ZoBinaryFile* file);
    bool EditSaveBytes(ZoBinaryFile* file);
    /// All but the three lists.
    void DescribeHead(engine::Fields& f);
};
