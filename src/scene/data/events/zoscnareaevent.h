#pragma once

#include "engine/core/counted.h"
#include "scene/data/groundshape.h"

#include <string>

class ZoBinaryFile;

enum class AREA_TYPE
{
    TYPE_SHADOW = 0,
    TYPE_WATER = 1,
    TYPE_AUDIO = 2,
    TYPE_NULL = 3
};

/// Where an area lies, and what it does to those inside.
class ZoScnAreaEvent : public engine::Counted, public GroundShape
{
public:
    ZoScnAreaEvent() : GroundShape(LevelEdges::COUNT_NOTHING) {}
    ZoScnAreaEvent(const ZoScnAreaEvent&) = default;
    /// Copies all but the sound of footsteps.
    ZoScnAreaEvent& operator=(const ZoScnAreaEvent& source);

    /// The id of the sound that footsteps make in the area; 0 for the usual one.
    std::int32_t ActSpecialSoundId = 0;

    /// Makes an event for this type of area; null for TYPE_NULL.
    static engine::Ref<ZoScnAreaEvent> CreateEvent(AREA_TYPE type);

    bool IsPointIn(float x, float y, float z) const;

    virtual void Reset();
    virtual void CloneData(const ZoScnAreaEvent* source);
    virtual bool Load(ZoBinaryFile* file, std::uint32_t version);
    virtual bool Save(ZoBinaryFile* file);

    virtual void Describe(engine::Fields& f);

protected:
    /// For the Describe of each kind: describes the fields that all areas share. In a record file it does nothing,
    /// since this class's Load and Save handle them there.
    void DescribePlace(engine::Fields& f);
};

class ZoSAEShadow : public ZoScnAreaEvent
{
public:
    void Reset() override;
};

/// Water, with its surface at the height of its position.
class ZoSAEWater : public ZoSAEShadow
{
public:
    std::string EffectPath;                      // an effect at the character's feet
    bool PlayOnStand = false;                    // also while the character stands still
    float CoolOnStand = 0.6f, CoolOnMove = 0.3f; // seconds between two effects
    bool UsePersonHeight = true;

    void Reset() override;
    void CloneData(const ZoScnAreaEvent* source) override;
    bool Load(ZoBinaryFile* file, std::uint32_t version) override;
    bool Save(ZoBinaryFile* file) override;
    void Describe(engine::Fields& f) override;
};

class ZoSAEAudio : public ZoScnAreaEvent
{
public:
    std::string AudioPath;
    float Volume = 1;
    bool Loop = false;
    float LoopInterval = 0; // seconds between two times; 0 for no pause
    bool Is3DLevel = true;

    /// Numbers with '|' between them. The area sounds while the number set with ZoScene.SetEnvSoundID is one of them.
    const std::string& DataSet() const { return mDataSet; }
    void DataSet(const std::string& value);
    std::vector<std::int32_t> GetDataIDs() const;
    void ParseDataIDs();
    bool ContainsDataID(std::int32_t id) const; // whether DataSet lists it

    void Reset() override;
    void CloneData(const ZoScnAreaEvent* source) override;
    bool Load(ZoBinaryFile* file, std::uint32_t version) override;
    bool Save(ZoBinaryFile* file) override;
    void Describe(engine::Fields& f) override;

private:
    std::string mDataSet = "0";
    std::vector<std::int32_t> mDataIDs{0};
};
