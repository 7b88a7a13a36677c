/*
 * Keeps one action: a head with its name, times, layer, branch and priority, and the list of its
 * element records. DescribeHead serves all stored forms, so the head has the same fields in the
 * same order everywhere, and the elements follow, each with its type in front. NewElement makes a
 * record that points back to this action, but does not put it into the list. That pointer does not
 * keep the action alive, so it is cut when the action drops its elements or dies.
 */
#include "action/data/zoentityactiondata.h"

#include "action/data/effectrecords.h"
#include "engine/core/enumname.h"
#include "engine/core/itemat.h"
#include "engine/services/text.h"
#include "entity/zodraxhelperutil.h"
#include "foundation/recordfields.h"
#include "foundation/recordtext.h"
#include "frame/zoengineutil.h"
#include "script/hook.h"

/// An element as authors write it: its kind beside its fields.
struct ZoEntityActionData::Element
{
    // The action makes the record if there is none yet. The reference below is the slot in the
    // list, so the new record lands there directly.
    ZoEntityActionData& action;
    engine::Ref<ZoActionData>& record;

    void Describe(engine::Fields& f)
    {
        ZoActionDataType type = record ? record->ActionType : ZoActionDataType::None;
        f("ActionType", type);
        // When the slot already has a record, that record stays, whatever type was read. An empty
        // slot needs a type that gives a record, since without one nobody knows which fields
        // follow.
        if (!record && !(record = action.NewElement(type)))
        {
            f.Refuse("ActionType", "the kind of the element is expected");
            throw EndOfData();
        }
        record->Describe(f);
    }
};

ZoEntityActionData::~ZoEntityActionData()
{
    DropElements();
}

void ZoEntityActionData::ActName(std::string name)
{
    mActName = std::move(name);
    // Lookups by hash compare only this number, so it has to change together with the name.
    mNameHashCode = ZoEngineUtil::GetStringHashCode(mActName);
}

bool ZoEntityActionData::IsActionName(std::uint32_t hash) const
{
    HOOK(this, hash);
    return hash == mNameHashCode;
}

LOADPRIORITY ZoEntityActionData::GetPriority() const
{
    HOOK(this);
    return mPriority;
}

bool ZoEntityActionData::IsBranch(std::int32_t branch) const
{
    HOOK(this, branch);
    // A -1 on either side fits everything: an action of branch 2 fits -1 and 2, but not 3.
    return branch == -1 || mBranch == -1 || branch == mBranch;
}

// Elements

void ZoEntityActionData::AddActionData(const engine::Ref<ZoActionData>& record)
{
    HOOK_VOID(this, record);
    // The record keeps the owner it has, so the list can hold records that belong to another
    // action or to none.
    if (record)
        LstData.push_back(record);
}

ZoActionData* ZoEntityActionData::GetActionData(std::int32_t index) const
{
    HOOK(this, index);
    return engine::ItemAt(LstData, index);
}

std::int32_t ZoEntityActionData::GetDataCount() const
{
    HOOK(this);
    return static_cast<std::int32_t>(LstData.size());
}

void ZoEntityActionData::DelData(std::int32_t index)
{
    HOOK_VOID(this, index);
    if (ZoActionData* record = GetActionData(index))
    {
        // The link is cut before the erase, which may free the record. An index outside the list
        // changes nothing.
        record->InitClass(nullptr);
        LstData.erase(LstData.begin() + index);
    }
}

engine::Ref<ZoActionData> ZoEntityActionData::NewElement(ZoActionDataType type)
{
    engine::Ref<ZoActionData> record = ZoDraxHelperUtil::GetActionDataClass(type);
    if (record)
        record->InitClass(this);
    return record;
}

void ZoEntityActionData::DropElements()
{
    // Only links to this action are cut. A record that AddActionData took in may have another
    // owner, which it must keep.
    for (const auto& record : LstData)
        if (record && record->GetEntityActionData() == this)
            record->InitClass(nullptr);
    LstData.clear();
}

bool ZoEntityActionData::PreLoadData(LOAD_ASYNC loadType)
{
    HOOK(this, loadType);
    bool all = true;
    // With &= each record starts loading even after an earlier one has given false. The result is
    // true only if all of them gave true, or if there are none.
    for (const auto& record : std::vector(LstData)) // a load at once can reach scripts
        all &= record->PreLoadData(loadType);
    return all;
}

std::vector<std::string> ZoEntityActionData::GetActionEffectRefLst() const
{
    HOOK(this);
    std::vector<std::string> names;
    // An effect that two elements use is listed twice.
    for (const auto& record : LstData)
        if (const auto effect = engine::Cast<ActionEffectData>(record); effect && !effect->EffectName.empty())
            names.push_back(effect->EffectName);
    return names;
}

// Stored forms

void ZoEntityActionData::DescribeHead(engine::Fields& f)
{
    f("mVersion", Version);
    // Files before version 11 have the layer as its name, later ones as its value.
    if (f.Since(11))
        f("mLayer", mLayer);
    else
    {
        std::string layer;
        f("mLayer", layer);
        engine::SetByName(mLayer, layer);
    }
    DescribeHashedName(f, "ActName", mActName, "mNameHashCode", mNameHashCode);
    f("mLifeTime", LiftTime);
    // The second time starts out as the first, so a written action with only mLifeTime 0.6 gets
    // 0.6 for both. Files before version 16 leave the second time untouched.
    if (f.Since(16))
    {
        if (f.IsReading()) // an author may write only one time
            LiftTimeOnMove = LiftTime;
        f("mLifeTimeOnMove", LiftTimeOnMove);
    }
    f.Byte("IsLoop", IsLoop);
    if (f.Since(6))
        f("mBranch", mBranch);
    if (f.Since(7))
        f("mPriority", mPriority);
}

void ZoEntityActionData::Describe(engine::Fields& f)
{
    DescribeHead(f);
    // When reading, each slot begins empty or with a record of its own, and Element fills it in
    // place.
    f.List("Elements", LstData,
           [&](engine::Ref<ZoActionData>& record)
           {
               Element element{*this, record};
               f(nullptr, element);
           });
}

bool ZoEntityActionData::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    if (!file || !file->Reader())
        return false;
    DropElements();
    RecordReader f(*file->Reader(), version, ZoActionData::BYTES);
    DescribeHead(f);
    // The head and the elements come from the same reader one after another, so each Load must
    // consume exactly what its Save wrote. A count of zero or less means no elements.
    for (std::int32_t left = file->Reader()->ReadInt32(); left > 0; --left)
    {
        const auto record = NewElement(static_cast<ZoActionDataType>(file->Reader()->ReadInt32()));
        if (!record) // elements have no length by which an unknown one could be skipped
            throw EndOfData();
        if (record->Load(file, version))
            LstData.push_back(record);
    }
    return true;
}

bool ZoEntityActionData::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    if (!file || !file->Writer())
        return false;
    RecordWriter f(*file->Writer(), ZoActionData::BYTES);
    DescribeHead(f);
    file->Writer()->Write(static_cast<std::int32_t>(LstData.size()));
    // The type goes first because Load needs it to make the record before it can read the fields.
    for (const auto& record : LstData)
    {
        file->Writer()->Write(static_cast<std::int32_t>(record->ActionType));
        record->Save(file);
    }
    return true;
}

bool ZoEntityActionData::SaveText(ZoEditTextFile* file)
{
    HOOK(this, file);
    if (!file || !file->Writer())
        return false;
    RecordText f(*file, ZoActionData::LINES);
    DescribeHead(f);
    file->SaveValueLine("count", LstData.size());
    for (const auto& record : LstData)
    {
        file->SaveValueLine("ActionType", static_cast<std::int32_t>(record->ActionType));
        record->SaveText(file);
    }
    return true;
}

bool ZoEntityActionData::CloneData(const ZoEntityActionData* source)
{
    HOOK(this, source);
    // Copying an action onto itself must stop here: DropElements below would empty the very list
    // that is to be copied. It counts as a success.
    if (!source || source == this)
        return source != nullptr;
    Version = source->Version;
    mActName = source->mActName;
    mNameHashCode = source->mNameHashCode;
    LiftTime = source->LiftTime;
    LiftTimeOnMove = source->LiftTimeOnMove;
    mLayer = source->mLayer;
    IsLoop = source->IsLoop;
    mBranch = source->mBranch;
    mPriority = source->mPriority;
    DropElements();
    // Each element is copied into a record of its own, so later changes to one action do not reach
    // the other. An element for which no record can be made is left out, and the result is still
    // true.
    for (const auto& original : source->LstData)
        if (const auto record = NewElement(original->ActionType); record && record->CloneData(original))
            LstData.push_back(record);
    return true;
}

void ZoEntityActionData::OnResetClass()
{
    HOOK_VOID(this);
    // The list is emptied before the loop, so its records are held here and no longer by the
    // action. A single holder then means that nobody else uses the record and it can be reused.
    for (auto& record : std::exchange(LstData, {}))
    {
        record->InitClass(nullptr);
        if (record->Holders() == 1) // else an element still plays it
            ZoDraxHelperUtil::ReleaseActionDataClass(record);
    }
    *this = ZoEntityActionData();
}

// Texts for the editor

std::string ZoEntityActionData::Layer() const
{
    return engine::EnumName(mLayer);
}

bool ZoEntityActionData::Layer(std::string_view name)
{
    return engine::SetByName(mLayer, name);
}

std::string ZoEntityActionData::Priority() const
{
    return engine::EnumName(mPriority);
}

bool ZoEntityActionData::Priority(std::string_view text)
{
    // Takes the name of a priority as well as its number.
    return engine::SetByNameOrNumber(mPriority, text);
}

std::string ZoEntityActionData::Branch() const
{
    return engine::Text(mBranch);
}

bool ZoEntityActionData::Branch(std::string_view text)
{
    const auto branch = engine::Read<std::int32_t>(text);
    // A text that is no number keeps the old branch.
    mBranch = branch.value_or(mBranch);
    return branch.has_value();
}

void ZoEntityActionData::SetModel(ZoEntityModel* model)
{
    mModel = model; // no hook: the destructor of the action set calls it
}
