/*
 * Loads, saves, copies and resizes the entries that tell the animals of a flock what to do.
 * Reading and writing share one Describe for each class, which handles the fields of its base
 * first and then its own, so both directions keep the same order. The type stands outside
 * Describe: saving writes it ahead of the fields, and loading expects that it has been consumed.
 */
#include "entity/flock/zoflockparam.h"

#include "engine/core/type.h"
#include "foundation/recordfields.h"
#include "script/hook.h"

namespace
{

// The variable exists for its initialiser, which enters the names at start-up. Names and numbers
// must match the enum.
const bool enteredFlockStates = engine::Enumeration::Enter<ENUM_FLOCK_STATE_TYPE>({{"NONE", -1},
                                                                                   {"RANDOM_PATROL", 0},
                                                                                   {"MOVE_TO_POS", 1},
                                                                                   {"PLAY_ANIM", 2},
                                                                                   {"REBORN", 3},
                                                                                   {"MOVE_TO_ZONE", 4},
                                                                                   {"BIND_MASTER", 5}});

/// A group of positions with its speed, as files hold it.
struct FlockPathGroup
{
    std::vector<engine::vec3> positions;
    std::int32_t speed = 0;

    void Describe(engine::Fields& f)
    {
        f("positions", positions);
        f("speed", speed);
    }
};

// A negative count empties the list. Growing appends copies of the filler, and shrinking drops
// entries from the end.
template <class T>
void ResizeFlockList(std::vector<T>& list, int count, const T& filler = {})
{
    list.resize(static_cast<std::size_t>(std::max(count, 0)), filler);
}

} // namespace

// Copy is virtual, so a clone made through a base reference keeps its full class and its own
// lists.
engine::Ref<ZoFlockParamBase> ZoFlockParamBase::Clone() const
{
    HOOK(this);
    return Copy();
}

bool ZoFlockParamBase::EditLoadBytes(ZoBinaryFile* file)
{
    HOOK(this, file);
    return LoadRecord(file, *this);
}

bool ZoFlockParamBase::EditSaveBytes(ZoBinaryFile* file)
{
    HOOK(this, file);
    if (!file || !file->Writer())
        return false;
    file->Writer()->Write(static_cast<std::int32_t>(paramType));
    return SaveRecord(file, *this);
}

void ZoFlockParamBase::Describe(engine::Fields& f)
{
    f.ShortText("actionName", actionName);
}

void ZoFlockParamRandomPatrol::Describe(engine::Fields& f)
{
    ZoFlockParamBase::Describe(f);
    f("speedConfigID", speedConfigID);
}

// Both lists change together, so that each group keeps its speed. Going from 3 groups to 5 adds
// two without positions and two speeds of 0, which is an index into the flock's speeds and not a
// standstill.
void ZoFlockParamMoveToPos::SetGroupNum(int groupNum)
{
    HOOK_VOID(this, groupNum);
    if (groupNum == std::ssize(pathPos))
        return;
    ResizeFlockList(pathPos, groupNum);
    ResizeFlockList(lstSpeed, groupNum);
}

// An index outside the groups changes nothing. New positions start at the origin.
void ZoFlockParamMoveToPos::SetGroupPosNum(int groupIndex, int posNum)
{
    HOOK_VOID(this, groupIndex, posNum);
    if (groupIndex >= 0 && groupIndex < std::ssize(pathPos))
        ResizeFlockList(pathPos[static_cast<std::size_t>(groupIndex)], posNum, engine::vec3(0));
}

void ZoFlockParamMoveToPos::Describe(engine::Fields& f)
{
    ZoFlockParamBase::Describe(f);
    f("defaultSpeed", defaultSpeed);
    // The two parallel lists are joined into pairs for the file and split again after reading. A
    // group without a speed is written with 0.
    std::vector<FlockPathGroup> groups;
    for (std::size_t i = 0; i < pathPos.size(); ++i)
        groups.push_back({pathPos[i], i < lstSpeed.size() ? lstSpeed[i] : 0});
    f("groups", groups);
    if (!f.IsReading())
        return;
    pathPos.clear();
    lstSpeed.clear();
    for (FlockPathGroup& group : groups)
    {
        pathPos.push_back(std::move(group.positions));
        lstSpeed.push_back(group.speed);
    }
}

void ZoFlockParamMoveToZone::Describe(engine::Fields& f)
{
    ZoFlockParamMoveToPos::Describe(f);
    f("destZoneID", destZoneID);
}

void ZoFlockParamPlayAnim::SetAnimNum(int num)
{
    HOOK_VOID(this, num);
    ResizeFlockList(animNames, num);
}

void ZoFlockParamPlayAnim::Describe(engine::Fields& f)
{
    ZoFlockParamBase::Describe(f);
    f("time", time);
    // The names in the list have no field name of their own, hence the null.
    f.List("animNames", animNames, [&f](std::string& name) { f.ShortText(nullptr, name); });
}

void ZoFlockParamBindMaster::Describe(engine::Fields& f)
{
    ZoFlockParamBase::Describe(f);
    f("bornRadius", bornRadius);
    f("bornCount", bornCount);
    f("runSpeed", runSpeed);
    f.ShortText("idleAnimName", idleAnimName);
    f.ShortText("runAimName", runAimName);
    f.ShortText("dieAimName", dieAimName);
}
