/*
 * Describes a region once for reading and writing: first its shape, rules and requirement, then
 * its three lists of events. The server form and the editor's client form go through LoadForm and
 * SaveForm. In the running game LoadClient takes the steps apart instead, so that the scripts can
 * read the events from the same file.
 */
#include "scene/data/zoscndataregion.h"

#include "engine/core/type.h"
#include "foundation/recordfields.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

namespace
{

// Nobody reads this constant; it exists so that its initializer enters the names.
const bool enteredScnDataRegion =
    engine::Enumeration::Enter<REGION_PKTYPE>({{"CAN_PK", 0}, {"FREE_PK", 1}, {"SANCTUARY", 2}, {"STEALTH", 3}});

/// An event in a file: its kind comes first.
struct ListedEvent
{
    engine::Ref<ZoScnRegionEvent>& event;

    void Describe(engine::Fields& f)
    {
        // On reading, this is only a starting value, which the kind in the file replaces.
        auto type = event ? event->EventType : REGION_EVENT_TYPE::EVENT_NULL;
        f("EventType", type);
        if (f.IsReading())
            event = ZoScnRegionEvent::CreateEvent(type);
        // Without an object the length of the event's data is unknown, so the list cannot go on.
        // LoadForScripts turns this into false.
        if (!event)
            throw UnknownKind();
        if (f.Form(ZoScnData::SERVER))
            DescribePart(f, *event, &ZoScnRegionEvent::LoadForServer, &ZoScnRegionEvent::SaveForServer);
        else
            DescribePart(f, *event, &ZoScnRegionEvent::LoadForClient, &ZoScnRegionEvent::SaveForClient);
    }
};

/// Describes a list of events. Events that are read are added to those that are there.
void DescribeList(engine::Fields& f, const char* name, ZoScnDataRegion::Events& events)
{
    // Reading fills a list of its own, so events that are there are not overwritten: 2 there and 3
    // read make 5.
    ZoScnDataRegion::Events walked = f.IsReading() ? ZoScnDataRegion::Events() : events;
    f.List(name, walked,
           [&](engine::Ref<ZoScnRegionEvent>& event)
           {
               ListedEvent listed{event};
               f(nullptr, listed);
               // Added one by one, so those read before an UnknownKind stay in the list.
               if (f.IsReading())
                   events.push_back(event);
           });
}

} // namespace

bool ZoScnDataRegion::IsPointIn(const engine::vec3& point) const
{
    HOOK(this, point);
    return Contains(point);
}

void ZoScnDataRegion::Reset()
{
    HOOK_OVER_VOID(ZoScnData::Reset(), this);
    ZoScnData::Reset();
    // The assignment below would wipe these two.
    const bool isControlled = IsControlledBySequencer;
    const engine::Ref<ZoScnRegionEventReq> require = EventRequire;
    *this = ZoScnDataRegion();
    Radius(0);
    IsControlledBySequencer = isControlled;
    if (require)
    {
        // The same object is emptied and put back, so whoever holds it still holds the region's
        // requirement. Without one, the region keeps the new object from its constructor.
        require->Reset();
        EventRequire = require;
    }
}

void ZoScnDataRegion::CloneData(const ZoScnData* source)
{
    HOOK_OVER_VOID(ZoScnData::CloneData(source), this, source);
    ZoScnData::CloneData(source);
    // Null for a null source too; then the base's copy is all that happens.
    const auto* region = dynamic_cast<const ZoScnDataRegion*>(source);
    if (!region)
        return;
    GroundShape::operator=(*region);
    // The shape has just changed, so its bounds are built anew.
    BuildBound();
    RegionPKType = region->RegionPKType;
    MaxHoldPlayerNum = region->MaxHoldPlayerNum;
    ControllerID = region->ControllerID;
    InitValid = region->InitValid;
    // Copies the contents and not the reference, so the two regions don't share one requirement.
    if (EventRequire)
        EventRequire->CloneData(region->EventRequire);
}

bool ZoScnDataRegion::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK_OVER(ZoScnData::Load(file, version), this, file, version);
    return LoadForm(SERVER, file, version);
}

bool ZoScnDataRegion::Save(ZoBinaryFile* file)
{
    HOOK_OVER(ZoScnData::Save(file), this, file);
    return SaveForm(SERVER, file);
}

bool ZoScnDataRegion::LoadClient(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK_OVER(ZoScnData::LoadClient(file, version), this, file, version);
    if (ZoEngineRoot::IsEditor() || !file || !file->Reader())
        return LoadForm(CLIENT, file, version);
    return LoadForScripts(*file, version);
}

bool ZoScnDataRegion::LoadForScripts(ZoBinaryFile& file, std::uint32_t version)
{
    const engine::Ref<BinaryReader> reader = file.Reader(); // the script may close the file
    RecordReader fields(*reader, version, CLIENT, &file);
    DescribeRegion(fields);
    // Marks where the events begin, to come back to if the scripts fail halfway.
    const std::size_t events = reader->Position();
    // On success nothing here moves the reader, so the script must leave it behind the events.
    if (CallLuaLoadRegionEvent(ID, &file, version))
        return true;

    // The next record begins after the events.
    reader->Position(events);
    try
    {
        // Takes the events and is thrown away; what counts is that the reader moves past them.
        ZoScnDataRegion dropped;
        dropped.DescribeEvents(fields);
        return true;
    }
    catch (const UnknownKind&)
    {
        return false;
    }
}

bool ZoScnDataRegion::SaveClient(ZoBinaryFile* file)
{
    HOOK_OVER(ZoScnData::SaveClient(file), this, file);
    return SaveForm(CLIENT, file);
}

bool ZoScnDataRegion::CallLuaLoadRegionEvent(std::uint32_t id, ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, id, file, version);
    return luaLoadRegionEvent && luaLoadRegionEvent(id, file, version);
}

void ZoScnDataRegion::Describe(engine::Fields& f)
{
    DescribeRegion(f);
    DescribeEvents(f);
}

void ZoScnDataRegion::DescribeRegion(engine::Fields& f)
{
    // A server record of version 12 has this short header, one of version 13 the common one.
    if (f.Form(SERVER) && !f.Since(13))
    {
        f("ID", ID);
        f("Name", Name);
        // front() needs an element, even when the set was empty.
        DatSet.resize(1); // a number, no mask
        f(nullptr, DatSet.front());
    }
    else
        DescribeHeader(f, f.Form(SERVER) ? 13 : 19);
    f("RegionShape", RegionShape);
    f("RegionPKType", RegionPKType);
    DescribeSize(f);
    DescribePoints(f);
    f("MaxHoldPlayerNum", MaxHoldPlayerNum);
    f("ControllerID", ControllerID);
    f("InitValid", InitValid);
    if (!f.Form(SERVER) && f.Since(17))
        f("IsControlledBySequencer", IsControlledBySequencer);
    // The requirement is part of the record, so there must be an object to read into or write
    // from.
    if (!EventRequire)
        EventRequire = engine::Make<ZoScnRegionEventReq>();
    // The temporary Ref keeps the object alive until DescribePart returns.
    DescribePart(f, "EventRequire", *engine::Ref(EventRequire));
}

void ZoScnDataRegion::DescribeEvents(engine::Fields& f)
{
    DescribeList(f, "LstEnterRegionEvent", LstEnterRegionEvent);
    DescribeList(f, "LstLeaveRegionEvent", LstLeaveRegionEvent);
    // Older records end after two lists; reading on would run into the next record.
    if (f.Since(2))
        DescribeList(f, "LstStayRegionEvent", LstStayRegionEvent);
}
