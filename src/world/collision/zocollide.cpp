/*
 * Loads, moves and saves a collision shape that has two forms: convex hulls, and the brushes that
 * traces test. Where there are hulls they are the source, and Transform makes the brushes anew
 * from them; a shape without hulls keeps the brushes it has. Both ways of loading go through
 * LoadAs, which drops the old shape, reads the record by way of Describe and ends with Transform.
 * Adding or removing a hull does not touch the brushes, so the caller runs Transform afterwards.
 */
#include "world/collision/zocollide.h"

#include "diagnostics/zologman.h"
#include "engine/core/itemat.h"
#include "engine/core/node.h"
#include "engine/core/type.h"
#include "engine/services/text.h"
#include "foundation/files/zotextfile.h"
#include "foundation/recordfields.h"
#include "script/hook.h"
#include "world/collision/checkedlist.h"
#include "world/collision/qbrush.h"

#include <algorithm>

using engine::mat4;
using engine::Ref;

namespace
{

// Such hulls stay in the list but are left out when the shape is saved. The hull must not be null.
bool IsFaceless(const Ref<ConvexData>& hull)
{
    return hull->Faces().empty();
}

const auto registeredCollide = engine::Register<ZoDynCollideData>("ZoDynCollideData").Base<ZoCollide>();

} // namespace

ZoCollide::ZoCollide(TERRAINDATA_TYPE type) : ZoTerrData(type) {}

engine::Ref<CDBrush> ZoCollide::GetCachedCDBrush()
{
    HOOK();
    return engine::Make<CDBrush>();
}

engine::Ref<ConvexData> ZoCollide::GetCachedConvexData()
{
    HOOK();
    return engine::Make<ConvexData>();
}

void ZoCollide::UnLoad()
{
    HOOK_OVER_VOID(ZoTerrData::UnLoad(), this);
    ReleaseBrushList();
    ReleaseConvexHullDataList();
}

bool ZoCollide::Load(ZoBinaryFile* fs, std::uint32_t version)
{
    HOOK_OVER(ZoTerrData::Load(fs, version), this, fs, version);
    return DataFlag == COLLIDE_DATA_FLAG::LOAD_CHF ? LoadCHF(fs, version) : LoadCBD(fs, version);
}

bool ZoCollide::Save(ZoBinaryFile* fs)
{
    HOOK_OVER(ZoTerrData::Save(fs), this, fs);
    if (DataFlag == COLLIDE_DATA_FLAG::LOAD_CHF)
        return SaveCHF(fs);
    // Hulls may have changed since the brushes were made. SaveCBD alone skips this step and writes
    // the brushes as they stand.
    Transform();
    return SaveCBD(fs);
}

bool ZoCollide::LoadCHF(ZoBinaryFile* fs, std::uint32_t version)
{
    HOOK(this, fs, version);
    return LoadAs(COLLIDE_DATA_FLAG::LOAD_CHF, fs, version);
}

bool ZoCollide::LoadCBD(ZoBinaryFile* fs, std::uint32_t version)
{
    HOOK(this, fs, version);
    return LoadAs(COLLIDE_DATA_FLAG::LOAD_CBD, fs, version);
}

bool ZoCollide::LoadAs(COLLIDE_DATA_FLAG form, ZoBinaryFile* fs, std::uint32_t version)
{
    if (!fs || !fs->Reader())
        return false;
    // Comes after the check above, so a missing file leaves the old shape in place, while damaged
    // data leaves none.
    UnLoad();
    try
    {
        LoadRecord(fs, *this, version, static_cast<int>(form));
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogError({"damaged collide data, id ", ID, " : ", error.what()});
        // Drops whatever was read before the error, so that no half shape stays.
        UnLoad();
        return false;
    }
    // Makes the brushes when hulls were read; when brushes were read, it only works out the box
    // around them.
    Transform();
    return true;
}

bool ZoCollide::SaveCHF(ZoBinaryFile* fs)
{
    HOOK(this, fs);
    return SaveRecord(fs, *this, static_cast<int>(COLLIDE_DATA_FLAG::LOAD_CHF));
}

bool ZoCollide::SaveCBD(ZoBinaryFile* fs)
{
    HOOK(this, fs);
    return SaveRecord(fs, *this, static_cast<int>(COLLIDE_DATA_FLAG::LOAD_CBD));
}

bool ZoCollide::SaveCHFToText(ZoTextFile* fs)
{
    HOOK(this, fs);
    if (!fs || !fs->Writer())
        return false;
    // A copy, so that the shape itself keeps its faceless hulls. The count written below is that
    // of the copy and may be less than GetConvexHullDataNum.
    auto stored = mLstConvexHullData;
    std::erase_if(stored, IsFaceless);
    fs->WriteLine("ID:" + engine::Text(ID));
    fs->WriteLine("IsDynamic:" + engine::Text(Info->IsDynamic));
    fs->WriteLine("ObjectID:" + engine::Text(Info->ObjectID));
    fs->WriteLine("EntityID:" + engine::Text(Info->EntityID));
    fs->WriteLine("count:" + engine::Text(stored.size()));
    // Stops at the first hull that fails, so the text may end early when the answer is false.
    return std::ranges::all_of(stored, [&](const Ref<ConvexData>& hull) { return hull->Save(fs); });
}

void ZoCollide::Transform()
{
    HOOK_VOID(this);
    // BuildBrushes begins by clearing the list, which would destroy a shape that was loaded as
    // brushes only.
    if (!mLstConvexHullData.empty())
        BuildBrushes();
    mAABB.Clear();
    for (const Ref<CDBrush>& brush : mLstBrush)
        mAABB.Merge(brush->BoundAABB);
}

void ZoCollide::Transform(const mat4& mtxTrans)
{
    HOOK_VOID(this, mtxTrans);
    for (const Ref<ConvexData>& hull : mLstConvexHullData)
        hull->Transform(mtxTrans);
    // With hulls there is no need to move the brushes, since the call below replaces them with
    // ones made from the moved hulls.
    if (mLstConvexHullData.empty())
        for (Ref<CDBrush>& brush : mLstBrush)
            brush = brush->Moved(mtxTrans);
    Transform();
}

// Fills the list with new objects. Whoever holds the old brushes, such as a cell of ZoCDBrushMan,
// keeps them unchanged, so RemoveCollide has to run before the rebuild to find them.
void ZoCollide::BuildBrushes()
{
    ReleaseBrushList();
    QBrush builder;
    // A hull that yields no brush is skipped, so the two lists need not match by index: if hull 1
    // of 0 to 2 fails, brush 1 comes from hull 2.
    for (const Ref<ConvexData>& hull : mLstConvexHullData)
        if (builder.AddBrushBevels(*hull))
        {
            mLstBrush.push_back(GetCachedCDBrush());
            builder.Export(*mLstBrush.back());
        }
}

// Measures the hulls at each call, so it takes in a hull added since the last Transform. It writes
// over the box that Transform made from the brushes.
AABB ZoCollide::GetBound()
{
    HOOK(this);
    mAABB.Clear();
    for (const Ref<ConvexData>& hull : mLstConvexHullData)
        mAABB.Merge(hull->GetAABB());
    return mAABB;
}

int ZoCollide::GetCDBrushNum()
{
    HOOK(this);
    return static_cast<int>(mLstBrush.size());
}

Ref<CDBrush> ZoCollide::GetCDBrush(int idx)
{
    HOOK(this, idx);
    return engine::ItemAt(mLstBrush, idx);
}

void ZoCollide::ReleaseBrushList()
{
    HOOK_VOID(this);
    mLstBrush.clear();
}

int ZoCollide::GetConvexHullDataNum()
{
    HOOK(this);
    return static_cast<int>(mLstConvexHullData.size());
}

Ref<ConvexData> ZoCollide::GetConvexData(int index)
{
    HOOK(this, index);
    return engine::ItemAt(mLstConvexHullData, index);
}

void ZoCollide::AddConvexHullData(const Ref<ConvexData>& data)
{
    HOOK_VOID(this, data);
    // Loops such as the one in Update use each hull without a null check.
    if (data)
        mLstConvexHullData.push_back(data);
}

void ZoCollide::RemoveConvexHullData(int index)
{
    HOOK_VOID(this, index);
    // The lookup guards the erase, which needs an index inside the list. Later hulls move down by
    // one: once hull 1 is gone, the former hull 2 is hull 1.
    if (engine::ItemAt(mLstConvexHullData, index))
        mLstConvexHullData.erase(mLstConvexHullData.begin() + index);
}

void ZoCollide::ReleaseConvexHullDataList()
{
    HOOK_VOID(this);
    for (const Ref<ConvexData>& hull : std::exchange(mLstConvexHullData, {}))
        if (hull)
            hull->Reset(); // a script may still hold it
}

int ZoCollide::GetVetexNum(int convexdataindex)
{
    HOOK(this, convexdataindex);
    const Ref<ConvexData> hull = engine::ItemAt(mLstConvexHullData, convexdataindex);
    // A missing hull gives 0, the same as a hull without vertices.
    return hull ? hull->GetVertexNum() : 0;
}

int ZoCollide::GetFaceNum(int convexdataindex)
{
    HOOK(this, convexdataindex);
    const Ref<ConvexData> hull = engine::ItemAt(mLstConvexHullData, convexdataindex);
    return hull ? hull->GetFaceNum() : 0;
}

void ZoCollide::DebugRender(bool debug)
{
    HOOK_VOID(this, debug);
    for (const Ref<ConvexData>& hull : mLstConvexHullData)
        hull->DebugRender(debug);
}

void ZoCollide::Update()
{
    HOOK_OVER_VOID(ZoTerrData::Update(), this);
    for (const Ref<ConvexData>& hull : mLstConvexHullData)
        hull->Update();
}

void ZoCollide::SetDebugParent(engine::Transform* tr)
{
    HOOK_VOID(this, tr);
    // Hulls without a drawing are passed over and nothing is remembered, so a drawing made later
    // needs another call.
    for (const Ref<ConvexData>& hull : mLstConvexHullData)
        if (const ZoDebugMeshRender* drawing = hull->GetDebugRender(); tr && drawing && drawing->MeshNode())
            drawing->MeshNode()->Parent(tr->GetNode());
}

void ZoCollide::UpdateMeshColor(const engine::Color& color)
{
    HOOK_VOID(this, color);
    for (const Ref<ConvexData>& hull : mLstConvexHullData)
        if (ZoDebugMeshRender* drawing = hull->GetDebugRender())
            drawing->ChangeColor(color);
}

void ZoCollide::SetCollideInfo(const Ref<ZoCollideInfo>& info)
{
    HOOK_VOID(this, info);
}

void ZoCollide::Describe(engine::Fields& f)
{
    ZoTerrData::Describe(f);
    // Older records lack these three values, and Info then keeps what it had.
    if (f.Since(2))
    {
        f.Byte("IsDynamic", Info->IsDynamic);
        f("ObjectID", Info->ObjectID);
        f("EntityID", Info->EntityID);
    }
    const auto shapes = [&](const char* name, auto& list, auto isEmpty)
    {
        // Writing goes through this copy without the empty shapes. Reading has to fill the member
        // itself, as the copy is thrown away.
        auto stored = list;
        std::erase_if(stored, isEmpty);
        CheckedList(f, name, f.IsReading() ? list : stored, [&](auto& shape) { f(nullptr, shape); });
    };
    // The form is the one that LoadAs or the save call handed to the record, which need not be the
    // one in DataFlag.
    if (f.Form(static_cast<int>(COLLIDE_DATA_FLAG::LOAD_CHF)))
        shapes("Hulls", mLstConvexHullData, IsFaceless);
    else
        shapes("Brushes", mLstBrush, [](const Ref<CDBrush>& brush) { return brush->LstSides.empty(); });
}
