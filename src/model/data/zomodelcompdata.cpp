/*
 * Gives the records of a model file their common part and holds the one table that links a kind of
 * part to its class and to a function that makes it. CreateModelCompData goes through the table
 * from kind to class, GetTypeFlagByType from class to kind. Loading, saving and text output hand
 * the record to shared helpers, and derived classes can extend Describe and CloneData.
 */
#include "model/data/zomodelcompdata.h"

#include "foundation/recordfields.h"
#include "foundation/recordtext.h"
#include "model/data/zoanimationdata.h"
#include "model/data/zomodeldata.h"
#include "model/data/zomodelrecords.h"
#include "model/data/zoskindata.h"
#include "script/hook.h"

namespace
{

struct ModelRecordKind
{
    ZoModelTypeNameAttribute tag;
    const std::type_info& type;
    engine::Ref<ZoModelCompData> (*make)();
};

template <class T>
ModelRecordKind ModelRecordKindOf(ZoMODEL_TYPE type)
{
    return {ZoModelTypeNameAttribute(type), typeid(T),
            []() -> engine::Ref<ZoModelCompData> { return engine::Make<T>(); }};
}

// A kind that is absent here yields null from CreateModelCompData, and its class yields NONE from
// GetTypeFlagByType, so a new class of records needs a line.
const ModelRecordKind MODEL_RECORD_KINDS[] = {
    ModelRecordKindOf<ZoSkeletonData>(ZoMODEL_TYPE::SKELETON),
    ModelRecordKindOf<ZoSkinData>(ZoMODEL_TYPE::SKIN),
    ModelRecordKindOf<ZoAttachData>(ZoMODEL_TYPE::ATTACH),
    ModelRecordKindOf<ZoAnimationData>(ZoMODEL_TYPE::ANIMATION),
    ModelRecordKindOf<ZoNodeData>(ZoMODEL_TYPE::NODE),
    ModelRecordKindOf<ZoDynCovData>(ZoMODEL_TYPE::DYNCOV),
    ModelRecordKindOf<ZoSkinSetData>(ZoMODEL_TYPE::EDITER_SKINSET),
};

bool IsArtistsFile(const std::string& name)
{
    return name.find("Fbx") != std::string::npos || name.find("fbx") != std::string::npos;
}

} // namespace

engine::Ref<ZoModelCompData> ZoModelCompData::CreateModelCompData(ZoMODEL_TYPE type)
{
    HOOK(type);
    for (const ModelRecordKind& kind : MODEL_RECORD_KINDS)
        if (kind.tag.ActTypeName() == type)
            return kind.make();
    return nullptr;
}

bool ZoModelCompData::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version);
}

bool ZoModelCompData::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this);
}

bool ZoModelCompData::SaveText(ZoEditTextFile* file)
{
    HOOK(this, file);
    return SaveRecordText(file, *this, TEXT);
}

void ZoModelCompData::Describe(engine::Fields& f)
{
    // Reading goes into a local copy and then through the virtual Name, so that a derived class
    // can act on the name it gets.
    std::string name = mName;
    f("Name", name);
    if (f.IsReading())
        Name(name);
    if (std::int32_t unused = 0; f.Form(TEXT))
        f("无用数据", unused);
    else
        f("IsRemovable", IsRemovable);
}

bool ZoModelCompData::CloneData(const ZoModelCompData* other)
{
    HOOK(this, other);
    if (!other)
        return false;
    Name(other->Name());
    IsRemovable = other->IsRemovable;
    return other->mType == mType;
}

void ZoModelCompData::ReleaseData()
{
    HOOK_VOID(this);
    mName.clear();
    CanMulity = false;
    IsRemovable = false;
}

void ZoModelCompData::OnResetClass()
{
    HOOK_VOID(this);
    ReleaseData();
    ModelData = nullptr;
}

void ZoModelCompData::CheckName(const std::string& name)
{
    HOOK_VOID(this, name);
    // After "Hero.prefab", a name such as "Hero.fbx" is refused and "Hero.prefab" stays; an
    // earlier name that is itself an artist's file is cleared instead.
    if (!IsArtistsFile(name))
        mName = name;
    else if (IsArtistsFile(mName))
        mName.clear();
}

ZoEntityModel* ZoModelCompData::BoundModel() const
{
    return ModelData ? ModelData->ModelImplement : nullptr;
}

ZoMODEL_TYPE ZoModelTypeNameAttribute::GetTypeFlagByType(const std::type_info& type)
{
    for (const ModelRecordKind& kind : MODEL_RECORD_KINDS)
        if (kind.type == type)
            return kind.tag.ActTypeName();
    return ZoMODEL_TYPE::NONE;
}

ZoMODEL_TYPE ZoModelTypeNameAttribute::GetTypeFlag(const engine::Counted* object)
{
    HOOK(object);
    // typeid looks at the object's real class, and the test for null comes first because typeid on
    // a dereferenced null pointer throws std::bad_typeid.
    return object ? GetTypeFlagByType(typeid(*object)) : ZoMODEL_TYPE::NONE;
}
