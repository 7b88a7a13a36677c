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

/// The newest version of each file format, which is the one that is written.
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

/// Thrown when the data name an unknown kind, since what follows cannot be read then. Loading answers false.
struct UnknownKind : std::runtime_error
{
    UnknownKind() : std::runtime_error("there is no such kind") {}
};

/// A record of a map's data files. Each kind describes its fields; reading and writing follow from that. `DatSet` lists
/// the data sets in which a record is active.
class ZoScnData : public engine::Counted
{
public:
    /// The forms in which records are stored. CONTENT is what people write, LINES is text to look at. For most kinds
    /// the forms for server and client are the same.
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
    /// Copies name and data sets; kind and id stay.
    ZoScnData& operator=(const ZoScnData& source);

    ScnDataType DatType;
    std::uint32_t ID = 0;
    std::string Name;
    std::vector<std::uint32_t> DatSet;

    /// Makes an empty record of this kind; null for an unknown one.
    static engine::Ref<ZoScnData> CreateScnDataByType(ScnDataType type);

    bool IsDataSet(std::uint32_t set) const; // whether DatSet lists it
    virtual void Update(float seconds);
    /// Called when the record is no longer active.
    virtual void UnLoad();
    /// Empties the record for its next use.
    virtual void Reset();
    /// Copies all but the id from a record of the same kind. From another kind only name and data sets are copied.
    virtual void CloneData(const ZoScnData* source);

    // False when the file is not open for that, or when the kind or version is unknown. In this base class both handle
    // only id, name and data sets.
    virtual bool Load(ZoBinaryFile* file, std::uint32_t version);
    virtual bool Save(ZoBinaryFile* file);

    // The form that the client's scene reads. For most kinds it is the same as that of Load and Save.
    virtual bool LoadClient(ZoBinaryFile* file, std::uint32_t version);
    virtual bool SaveClient(ZoBinaryFile* file);

    /// Writes the record as text for people to read.
    virtual void ExportToTxt(ZoTextFile* file);

    virtual void Describe(engine::Fields& f);

    // Spare parts of records, which wait for their next use.
    static SparePool<ZoScnNpcAIGen> CachedLstAIGen;
    static SparePool<ZoBezierPoint> CachedLstPoint;
    static SparePool<ZoBezierSeg> CachedLstSeg;
    static SparePool<ZoBezierSample> CachedLstPathMoveSamples;
    static engine::Ref<ZoScnNpcAIGen> GetCachedAIGen();
    static engine::Ref<ZoBezierPoint> GetCachedBezierPoint();
    static engine::Ref<ZoBezierSeg> GetCachedBezierSeg();
    static engine::Ref<ZoBezierSample> GetCachedBezierSample();
    /// Drops all spare parts.
    static void Destroy();

protected:
    /// Describes id, name and data sets. Before the version `listSince` the data sets were a bit mask.
    void DescribeHeader(engine::Fields& f, std::uint32_t listSince);
    /// Loads or saves the whole record in one of the forms.
    bool LoadForm(Form form, ZoBinaryFile* file, std::uint32_t version);
    bool SaveForm(Form form, ZoBinaryFile* file);
};
