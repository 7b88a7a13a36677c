#pragma once

#include "engine/core/math.h"
#include "world/collision/cdbrush.h"
#include "world/collision/zoterrdata.h"
#include "world/geometry/convexdata.h"

#include <vector>

namespace engine
{
class Transform;
}
class ZoTextFile;

/// How a shape is stored in a file: as hulls (LOAD_CHF), from which brushes are made after loading, or as finished
/// brushes (LOAD_CBD).
enum class COLLIDE_DATA_FLAG
{
    LOAD_CHF = 0,
    LOAD_CBD = 1
};

/// What a collision shape belongs to.
struct ZoCollideInfo : engine::Counted
{
    std::int32_t EntityID = 0;
    std::uint32_t ObjectID = 0;
    bool IsDynamic = false; // the shape moves, so it is kept out of the collision map
};

/// The collision shape of a scene object: convex hulls, and the brushes made from them. Both are counted from 0.
class ZoCollide : public ZoTerrData
{
public:
    explicit ZoCollide(TERRAINDATA_TYPE type = TERRAINDATA_TYPE::CONVEX_HULL);

    engine::Ref<ZoCollideInfo> Info = engine::Make<ZoCollideInfo>();
    COLLIDE_DATA_FLAG DataFlag = COLLIDE_DATA_FLAG::LOAD_CHF;

    // Makes a new object. There is no pool, since the objects are counted.
    static engine::Ref<CDBrush> GetCachedCDBrush();
    static engine::Ref<ConvexData> GetCachedConvexData();

    /// Drops hulls and brushes; the id, the info and DataFlag stay.
    void UnLoad() override;
    /// Loads the shape in the form that DataFlag names. False, and no shape, for damaged data.
    bool Load(ZoBinaryFile* fs, std::uint32_t version) override;
    bool Save(ZoBinaryFile* fs) override;

    // These use one form, whatever DataFlag names: CHF is the hulls, CBD the brushes.
    bool LoadCHF(ZoBinaryFile* fs, std::uint32_t version);
    bool LoadCBD(ZoBinaryFile* fs, std::uint32_t version);
    bool SaveCHF(ZoBinaryFile* fs);
    bool SaveCBD(ZoBinaryFile* fs);

    /// Writes the hulls as text for people to read. No call reads it back.
    bool SaveCHFToText(ZoTextFile* fs);

    /// Makes the brushes anew from the hulls. Brushes that were loaded without hulls stay.
    void Transform();
    /// Moves hulls and brushes by a matrix, on top of all earlier moves.
    void Transform(const engine::mat4& mtxTrans);
    /// The box around all hulls.
    AABB GetBound();

    const std::vector<engine::Ref<CDBrush>>& LstBrush() const { return mLstBrush; }
    int GetCDBrushNum();
    engine::Ref<CDBrush> GetCDBrush(int idx);
    void ReleaseBrushList();

    int GetConvexHullDataNum();
    engine::Ref<ConvexData> GetConvexData(int index);
    /// Adds a hull, from which Transform then makes a brush.
    void AddConvexHullData(const engine::Ref<ConvexData>& data);
    void RemoveConvexHullData(int index);
    void ReleaseConvexHullDataList();
    int GetVetexNum(int convexdataindex);
    int GetFaceNum(int convexdataindex);

    // Show the hulls in the running scene.
    void DebugRender(bool debug);
    void Update() override;
    void SetDebugParent(engine::Transform* tr);
    void UpdateMeshColor(const engine::Color& color);

    /// Does nothing by itself; a hot fix may attach to it.
    void SetCollideInfo(const engine::Ref<ZoCollideInfo>& info);

    void Describe(engine::Fields& f);

private:
    bool LoadAs(COLLIDE_DATA_FLAG form, ZoBinaryFile* fs, std::uint32_t version);
    void BuildBrushes();

    std::vector<engine::Ref<ConvexData>> mLstConvexHullData;
    std::vector<engine::Ref<CDBrush>> mLstBrush;
    AABB mAABB;
};

/// The shape of a model that moves.
class ZoDynCollideData : public ZoCollide
{
public:
    ZoDynCollideData() : ZoCollide(TERRAINDATA_TYPE::DYN_CONVEX_DATA) {}
};
