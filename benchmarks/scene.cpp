/*
 * Times two uses of scene data: loading map records, and finding which regions hold a place. For
 * the first, Stored writes 10,000 records once, which ReadRecords loads through their own classes
 * and ReadByHand reads field by field. For the second, FindRegions asks the region objects, while
 * BareGeometry does the sums on flat copies of them. Both sides of a pair work on the same data,
 * so a change to the records or shapes concerns both.
 */
#include "ratio.h"
#include "scene/records.h"

#include "scene/data/zoscndataarea.h"
#include "scene/data/zoscndatacreature.h"
#include "scene/data/zoscndatadynamicobj.h"
#include "scene/data/zoscndataregion.h"

using engine::vec3;
using records::Bytes;

namespace
{

// 10,000 records of four kinds in turn, each read into the same object.

constexpr int COUNT = 10000;

struct Mixed
{
    ZoScnDataCreature creature;
    ZoScnDataDynamicObj object;
    ZoScnDataArea area;
    ZoScnDataRegion region;

    // The kinds take turns by the remainder of four: record 6 gives 2, the area. VersionAt lists
    // its versions in the same order, so the two arrays must change together.
    ZoScnData& At(int i)
    {
        ZoScnData* const kinds[] = {&creature, &object, &area, &region};
        return *kinds[i % 4];
    }
    static std::uint32_t VersionAt(int i)
    {
        constexpr std::uint32_t VERSIONS[] = {11, 3, 15, 16};
        return VERSIONS[i % 4];
    }
};

const Bytes& Stored()
{
    static const Bytes bytes = records::Written(
        [](ZoBinaryFile* file)
        {
            Mixed mixed;
            for (int i = 0; i < COUNT; ++i)
            {
                records::Filler filler(ZoScnData::CONTENT, i % 4);
                // Fills the creature, the object and the area once; later records save the same
                // values again. The region stays as it was made, and the reader by hand counts on
                // its three event lists being empty.
                if (i < 3)
                    mixed.At(i).Describe(filler);
                mixed.At(i).Save(file);
            }
        });
    return bytes;
}

void ReadRecords(benchmark::State& state)
{
    ZoBinaryFile file(engine::Encoding::UTF16LE);
    Mixed mixed;
    for (auto _ : state)
    {
        file.OpenRead(Stored());
        for (int i = 0; i < COUNT; ++i)
            mixed.At(i).Load(&file, Mixed::VersionAt(i));
        file.Close();
    }
}

/// The same values, one after the other.
class ByHand
{
public:
    // Keeps a reference, so the reader must outlive this object.
    explicit ByHand(BinaryReader& reader) : r(reader) {}

    // This and the other Read methods follow the order in the file. Each value moves the reader
    // on, so one left out or of the wrong width shifts all that come after it.
    void Read(ZoScnDataCreature& c)
    {
        Header(c);
        c.Position = r.Read<vec3>();
        c.Direction = r.Read<vec3>();
        c.TriggerRadius = r.ReadSingle();
        c.TriggerCool = r.ReadSingle();
        c.ShowRadius = r.ReadSingle();
        c.IdleCool = r.ReadSingle();
        r.ReadCountedText(c.ModPath);
    }
    void Read(ZoScnDataDynamicObj& o)
    {
        Header(o);
        r.ReadCountedText(o.DynPathName);
        r.ReadCountedText(o.DynConvexPathName);
        o.ConvexKey = r.ReadUInt32();
        o.ControlKey = r.ReadInt32();
        o.Position = r.Read<vec3>();
        o.Dir = r.Read<vec3>();
        o.PositionType = r.ReadInt32();
        o.Scale = r.ReadSingle();
        o.GlobalDisplay = r.ReadBoolean();
    }
    void Read(ZoScnDataArea& a)
    {
        Header(a);
        a.RegionType = static_cast<AREA_TYPE>(r.ReadInt32());
        // The type comes first because it decides which event is made, and the event then takes
        // the shape's values. It must be a type that yields an event, since the result is used at
        // once.
        const auto event = ZoScnAreaEvent::CreateEvent(a.RegionType);
        event->RegionShape = static_cast<REGION_SHAPE>(r.ReadInt32());
        Size(*event);
        event->ActSpecialSoundId = r.ReadInt32();
        Points(*event);
        // A water event has five more values after its points; for other events the record ends
        // there.
        if (auto* water = dynamic_cast<ZoSAEWater*>(event.Get()))
        {
            water->EffectPath = r.ReadString();
            water->PlayOnStand = r.ReadBoolean();
            water->CoolOnStand = r.ReadSingle();
            water->CoolOnMove = r.ReadSingle();
            water->UsePersonHeight = r.ReadBoolean();
        }
        a.CurEvent = event;
    }
    void Read(ZoScnDataRegion& g)
    {
        Header(g);
        g.RegionShape = static_cast<REGION_SHAPE>(r.ReadInt32());
        g.RegionPKType = static_cast<REGION_PKTYPE>(r.ReadInt32());
        Size(g);
        Points(g);
        g.MaxHoldPlayerNum = r.ReadInt32();
        g.ControllerID = r.ReadUInt32();
        // Stored as a whole integer, unlike the flags that ReadBoolean takes, so the two calls
        // cannot be swapped.
        g.InitValid = r.ReadInt32() != 0;
        ZoScnRegionEventReq& require = *g.EventRequire;
        require.PlayerLevel = r.ReadInt32();
        require.BuffIDReq = r.ReadUInt32();
        require.BuffLvlReq = r.ReadInt32();
        require.TaskIDReq = r.ReadUInt32();
        require.TaskStatusReq = r.ReadUInt32();
        require.NoRepeatReq = r.ReadInt32() != 0;
        require.RelLogicReq = r.ReadUInt32();
        // Three counts, each zero here. With any other count the events themselves would follow
        // and have to be read.
        for (int list = 0; list < 3; ++list)
            benchmark::DoNotOptimize(r.ReadInt32()); // no events
    }

private:
    void Header(ZoScnData& data)
    {
        data.ID = r.ReadUInt32();
        r.ReadCountedText(data.Name);
        data.DatSet.resize(static_cast<std::size_t>(r.ReadInt32()));
        for (std::uint32_t& set : data.DatSet)
            set = r.ReadUInt32();
    }
    // Takes eight floats, three as a vector and five singly, into a buffer of this object; the
    // shape's own size stays as it was.
    void Size(GroundShape& shape)
    {
        mSize[0] = r.Read<vec3>();
        for (float* value : {&mSize[1].x, &mSize[1].y, &mSize[1].z, &mSize[2].x, &mSize[2].y})
            *value = r.ReadSingle();
        benchmark::DoNotOptimize(shape);
    }
    void Points(GroundShape& shape)
    {
        std::vector<engine::vec2> points(static_cast<std::size_t>(r.ReadInt32()));
        for (engine::vec2& point : points)
            point = r.Read<engine::vec2>();
        shape.LstPoints(points);
    }

    BinaryReader& r;
    vec3 mSize[3];
};

void ReadByHand(benchmark::State& state)
{
    ZoBinaryFile file(engine::Encoding::UTF16LE);
    Mixed mixed;
    for (auto _ : state)
    {
        file.OpenRead(Stored());
        // Made after OpenRead, in each round, because it holds on to the reader of the file just
        // opened.
        ByHand hand(*file.Reader());
        // One pass reads four records in the order of Mixed::At, so COUNT must be a multiple of
        // four; otherwise the last pass would read past the end.
        for (int i = 0; i < COUNT; i += 4)
        {
            hand.Read(mixed.creature);
            hand.Read(mixed.object);
            hand.Read(mixed.area);
            hand.Read(mixed.region);
        }
        file.Close();
    }
}
const Ratio reading("map records", "fields read by hand", ReadRecords, ReadByHand);

// A place among 1,000 regions: circles, rectangles and six-sided polygons.

const std::vector<engine::Ref<ZoScnDataRegion>>& Regions()
{
    static const auto regions = []
    {
        std::vector<engine::Ref<ZoScnDataRegion>> made;
        for (int i = 0; i < 1000; ++i)
        {
            const auto region = engine::Make<ZoScnDataRegion>();
            // A grid 32 wide with steps of 4: region 493 is in column 13 of row 15, so at x 52 and
            // z 60. The shapes are wider than a step, so neighbours can overlap.
            const float x = static_cast<float>(i % 32) * 4, z = static_cast<float>(i / 32) * 4;
            region->RegionShape = static_cast<REGION_SHAPE>(i % 3);
            region->Position({x, 0, z});
            region->Length(8);
            region->Width(6);
            // The second number of a corner is its z. All regions get corners, a length and a
            // width, whatever their shape.
            region->LstPoints({{x, z - 4}, {x + 3, z - 2}, {x + 3, z + 2}, {x, z + 4}, {x - 3, z + 2}, {x - 3, z - 2}});
            made.push_back(region);
        }
        return made;
    }();
    return regions;
}
constexpr vec3 PLACE{50.5f, 0, 61.5f};

void FindRegions(benchmark::State& state)
{
    for (auto _ : state)
    {
        int found = 0;
        // Goes through all the regions without stopping at a hit, as BareGeometry does.
        for (const auto& region : Regions())
            found += region->IsPointIn(PLACE);
        benchmark::DoNotOptimize(found);
    }
}

void BareGeometry(benchmark::State& state)
{
    struct Shape
    {
        int kind;
        float x, z;
        engine::vec2 corners[6];
    };
    std::vector<Shape> shapes;
    for (const auto& region : Regions())
    {
        Shape shape{static_cast<int>(region->RegionShape), region->Position().x, region->Position().z, {}};
        // The copy has no bound of its own: a region with more than six points would write past
        // `corners`.
        std::copy(region->LstPoints().begin(), region->LstPoints().end(), shape.corners);
        shapes.push_back(shape);
    }
    for (auto _ : state)
    {
        int found = 0;
        for (const Shape& s : shapes)
        {
            // The place relative to the shape's middle. For region 493, a rectangle, it is -1.5
            // and 1.5, which is within 4 and 3, so it counts.
            const float x = PLACE.x - s.x, z = PLACE.z - s.z;
            if (s.kind == 0)
                found += x * x + z * z <= 4;
            else if (s.kind == 1)
                found += -4 <= x && x < 4 && -3 <= z && z < 3;
            else
            {
                bool inside = false;
                // `before` starts at the last corner, so the first edge closes the polygon.
                for (int i = 0, before = 5; i < 6; before = i++)
                {
                    const engine::vec2 a = s.corners[i], b = s.corners[before];
                    // Counts the edges that cross the place's z to the right of it; an odd number
                    // means inside. Region 524 is crossed at x 45.75 and 50.25, both left of 50.5,
                    // so the place is outside. The first test also rules out level edges, for
                    // which the division would be by zero.
                    if ((a.y > PLACE.z) != (b.y > PLACE.z) &&
                        PLACE.x < (b.x - a.x) * (PLACE.z - a.y) / (b.y - a.y) + a.x)
                        inside = !inside;
                }
                found += inside;
            }
        }
        benchmark::DoNotOptimize(found);
    }
}
const Ratio finding("a place in 1,000 regions", "bare geometry", FindRegions, BareGeometry);

} // namespace
