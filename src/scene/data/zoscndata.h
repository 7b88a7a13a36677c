#pragma once

#include "engine/core/counted.h"

#include <cstdint>
#include <stdexcept>
#include <string>
#include <vector>

namespace engine
{
class Fields;
}
template <class T>
class SparePool;
class ZoBezierPoint;
class ZoBezierSample;
class ZoBezierSeg;
class ZoBinaryFile;
class ZoScnNpcAIGen;
class ZoTextFile;

enum class ScnDataType
{
    SDT_CONTROL = 0,
    SDT_BEZIER = 1,
    SDT_REGION = 2,
    SDT_MONSTER = 3,
    SDT_SERVNPC = 4,
    SDT_MINE = 5,
    SDT_DYNOBJ = 6,
    SDT_AREA = 7,
    SDT_CREATURE = 8,
    SDT_BEZIEREFFECT = 9,
    SDT_NUMBER = 10
};

/// The newest format of each kind of data, which is the one that is written.
struct ZoScnDataVersion
{
    static constexpr std::uint32_t BEZIER_DATA_VERSION = 7;
    static constexpr std::uint32_t REGION_DATA_VERSION = 16;
    static constexpr std::uint32_t MULTI_DATA_VERSION = 5; // monsters, NPCs and mines
    static constexpr std::uint32_t DYNAMIC_DATA_VERSION = 3;
    static constexpr std::uint32_t HEIGHTMAP_DATA_VERSION = 1;
    static constexpr std::uint32_t COLLIDE_DATA_VERSION = 1;
    static constexpr std::uint32_t ROUTING_DATA_VERSION = 1;
    static constexpr std::uint32_t AREA_DATA_VERSION = 15;
    static constexpr std::uint32_t CREATURE_DATA_VERSION = 11;
    static constexpr std::uint32_t BEZIEREFFECT_DATA_VERSION = 11;
    static constexpr std::uint32_t CLIENT_REGION_DATA_VERSION = 23;
};

/// The data name a kind that nobody knows: what follows can't be read. Loads answer it with false.
struct UnknownKind : std::runtime_error
{
    UnknownKind() : std::runtime_error("there is no such kind") {}
};

/// A record of a map's data files. Each kind describes its fields; reading and writing follow from that. A record is
/// active in the data sets that it lists.
class ZoScnData : public engine::Counted
{
public:
    /// The forms in which records are stored. Most kinds have one for both sides; content is what people write.
    enum Form
    {
        CONTENT,
        SERVER,
        CLIENT,
        LINES
    };

    static constexpr int MAX_LAST_DATASET_COUNT = 32;
    static constexpr const char *KEY_ID = "ID", *KEY_NAME = "Name", *KEY_DATSET = "DatSet";

    explicit ZoScnData(ScnDataType type) : DatType(type) {}
    ZoScnData(const ZoScnData&) = default;
    /// Kind and id stay.
    ZoScnData& operator=(const ZoScnData& source);

    ScnDataType DatType;
    std::uint32_t ID = 0;
    std::string Name;
    std::vector<std::uint32_t> DatSet;

    /// None for a number that is no kind.
    static engine::Ref<ZoScnData> CreateScnDataByType(ScnDataType type);

    bool IsDataSet(std::uint32_t set) const;
    virtual void Update(float seconds);
    /// The record is no longer active.
    virtual void UnLoad();
    /// Empty again, for its next use.
    virtual void Reset();
    /// Takes over all but the id from a record of its kind; name and data sets from any.
    virtual void CloneData(const ZoScnData* source);

    /// False for a file that is not open for it, and for data of a kind or version that is not known. Those of
    /// this class do the header alone.
    virtual bool Load(ZoBinaryFile* file, std::uint32_t version);
    virtual bool Save(ZoBinaryFile* file);
    /// What the scene reads; for most kinds the same.
    virtual bool LoadClient(ZoBinaryFile* file, std::uint32_t version);
    virtual bool SaveClient(ZoBinaryFile* file);
    virtual void ExportToTxt(ZoTextFile* file);

    virtual void Describe(engine::Fields& f);

    // Parts of records that wait for their next use.
    static SparePool<ZoScnNpcAIGen> CachedLstAIGen;
    static SparePool<ZoBezierPoint> CachedLstPoint;
    static SparePool<ZoBezierSeg> CachedLstSeg;
    static SparePool<ZoBezierSample> CachedLstPathMoveSamples;
    static engine::Ref<ZoScnNpcAIGen> GetCachedAIGen();
    static engine::Ref<ZoBezierPoint> GetCachedBezierPoint();
    static engine::Ref<ZoBezierSeg> GetCachedBezierSeg();
    static engine::Ref<ZoBezierSample> GetCachedBezierSample();
    /// Lets go of all of them.
    static void Destroy();

protected:
    /// Id, name and data sets. These were a bit mask before the given version.
    void DescribeHeader(engine::Fields& f, std::uint32_t listSince);
    /// The whole record, as its kind describes it.
    bool LoadForm(Form form, ZoBinaryFile* file, std::uint32_t version);
    bool SaveForm(Form form, ZoBinaryFile* file);
};
