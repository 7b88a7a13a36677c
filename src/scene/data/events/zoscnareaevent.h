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

/// Where an area lies, and what it does there.
class ZoScnAreaEvent : public engine::Counted, public GroundShape
{
public:
    ZoScnAreaEvent() : GroundShape(LevelEdges::COUNT_NOTHING) {}
    ZoScnAreaEvent(const ZoScnAreaEvent&) = default;
    /// All but the sound.
    ZoScnAreaEvent& operator=(const ZoScnAreaEvent& source);

    /// Replaces the sound of footsteps; 0 for none.
    std::int32_t ActSpecialSoundId = 0;

    /// None for another type.
    static engine::Ref<ZoScnAreaEvent> CreateEvent(AREA_TYPE type);

    bool IsPointIn(float x, float y, float z) const;

    virtual void Reset();
    virtual void CloneData(const ZoScnAreaEvent* source);
    virtual bool Load(ZoBinaryFile* file, std::uint32_t version);
    virtual bool Save(ZoBinaryFile* file);

    virtual void Describe(engine::Fields& f);

protected:
    /// For the description of a kind. Nothing in a record file, where this class's Load and Save have done it.
    void DescribePlace(engine::Fields& f);
};

class ZoSAEShadow : public ZoScnAreaEvent
{
public:
    void Reset() override;
};

/// Water at the height of its position.
class ZoSAEWater : public ZoSAEShadow
{
public:
    std::string EffectPath; // played at the feet
    bool PlayOnStand = false;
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
    float LoopInterval = 0; // seconds; 0 without a pause
    bool Is3DLevel = true;

    /// Numbers with '|' between them: it sounds while the scene's sound data id is one of them.
    const std::string& DataSet() const { return mDataSet; }
    void DataSet(const std::string& value);
    std::vector<std::int32_t> GetDataIDs() const;
    void ParseDataIDs();
    bool ContainsDataID(std::int32_t id) const;

    void Reset() override;
    void CloneData(const ZoScnAreaEvent* source) override;
    bool Load(ZoBinaryFile* file, std::uint32_t version) override;
    bool Save(ZoBinaryFile* file) override;
    void Describe(engine::Fields& f) override;

private:
    std::string mDataSet = "0";
    std::vector<std::int32_t> mDataIDs{0};
};
