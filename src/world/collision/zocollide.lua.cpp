/*
 * Opens the collision shape, its moving kind, its info and two enumerations to scripts. The
 * constants in the unnamed namespace do the work as they are initialised, and the one for
 * ZoCollide gets its members from Describe. The quoted names are what scripts call, so changing
 * one breaks the scripts that use it.
 */
#include "world/collision/zocollide.h"
#include "engine/core/transform.h"
#include "foundation/files/zobinaryfile.h"
#include "foundation/files/zotextfile.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoCollide>& c)
{
    // Both forms are listed because a default argument is not part of a C++ signature.
    c.Constructor<>();
    c.Constructor<TERRAINDATA_TYPE>();
    c.Field("Info", &ZoCollide::Info);
    c.Field("DataFlag", &ZoCollide::DataFlag);
    // Only a getter is given; scripts change the list through calls such as Transform and
    // ReleaseBrushList.
    c.Property("LstBrush", &ZoCollide::LstBrush);
    c.Operation("Load", &ZoCollide::Load);
    c.Operation("LoadCHF", &ZoCollide::LoadCHF);
    c.Operation("LoadCBD", &ZoCollide::LoadCBD);
    c.Operation("Save", &ZoCollide::Save);
    c.Operation("SaveCHF", &ZoCollide::SaveCHF);
    c.Operation("SaveCBD", &ZoCollide::SaveCBD);
    c.Operation("SaveCHFToText", &ZoCollide::SaveCHFToText);
    // The name alone would be ambiguous, so pick chooses the overload by its parameter types. Both
    // share one script name.
    c.Operation("Transform", script::pick<>(&ZoCollide::Transform));
    c.Operation("Transform", script::pick<const engine::mat4&>(&ZoCollide::Transform));
    c.Operation("GetBound", &ZoCollide::GetBound);
    c.Operation("ReleaseBrushList", &ZoCollide::ReleaseBrushList);
    c.Operation("ReleaseConvexHullDataList", &ZoCollide::ReleaseConvexHullDataList);
    c.Operation("UnLoad", &ZoCollide::UnLoad);
    c.Operation("Update", &ZoCollide::Update);
    c.Operation("DebugRender", &ZoCollide::DebugRender);
    c.Operation("SetDebugParent", &ZoCollide::SetDebugParent);
    c.Operation("UpdateMeshColor", &ZoCollide::UpdateMeshColor);
    c.Operation("GetCDBrushNum", &ZoCollide::GetCDBrushNum);
    c.Operation("GetCDBrush", &ZoCollide::GetCDBrush);
    c.Operation("GetConvexHullDataNum", &ZoCollide::GetConvexHullDataNum);
    c.Operation("AddConvexHullData", &ZoCollide::AddConvexHullData);
    c.Operation("GetConvexData", &ZoCollide::GetConvexData);
    c.Operation("RemoveConvexHullData", &ZoCollide::RemoveConvexHullData);
    c.Operation("GetVetexNum", &ZoCollide::GetVetexNum);
    c.Operation("GetFaceNum", &ZoCollide::GetFaceNum);
    c.Operation("SetCollideInfo", &ZoCollide::SetCollideInfo);
    // This and the next are static, so they need no shape to work on.
    c.Operation("GetCachedCDBrush", &ZoCollide::GetCachedCDBrush);
    c.Operation("GetCachedConvexData", &ZoCollide::GetCachedConvexData);
}
const script::Class<ZoCollide> collide("ZoCollide", Describe);

// Lists just the constructor, since the type adds no members of its own to ZoCollide.
const script::Class<ZoDynCollideData> dynamic("ZoDynCollideData",
                                              [](script::Members<ZoDynCollideData>& c) { c.Constructor<>(); });

const script::Class<ZoCollideInfo> info("ZoCollideInfo",
                                        [](script::Members<ZoCollideInfo>& c)
                                        {
                                            c.Field("EntityID", &ZoCollideInfo::EntityID);
                                            c.Field("ObjectID", &ZoCollideInfo::ObjectID);
                                            c.Field("IsDynamic", &ZoCollideInfo::IsDynamic);
                                        });

// Stands before the two enumerations below because constants in one file are initialised from top
// to bottom. The numbers must agree with the C++ enumerators: LOAD_CBD is 1 in both places.
const bool enteredCollideNames =
    engine::Enumeration::Enter<COLLIDE_DATA_FLAG>({{"LOAD_CHF", 0}, {"LOAD_CBD", 1}}) &&
    engine::Enumeration::Enter<TERRAINDATA_TYPE>(
        {{"CONVEX_HULL", 0}, {"COLLIDE_WALL", 1}, {"DYN_CONVEX_DATA", 2}, {"TDT_NUMBER", 3}});
const script::Enumeration<COLLIDE_DATA_FLAG> forms("COLLIDE_DATA_FLAG");
const script::Enumeration<TERRAINDATA_TYPE> kinds("TERRAINDATA_TYPE");

} // namespace
