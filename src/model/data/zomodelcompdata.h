#pragma once

#include "engine/core/fields.h"
#include "entity/recyclable.h"
#include "foundation/editing/zoeditorattributes.h"
#include "model/modeltypes.h"

class ZoBinaryFile;
class ZoEditTextFile;
class ZoEntityModel;
class ZoModelData;

/// A record of a model file: the skeleton, a skin, an attachment and so on. All actors of a model share its records.
class ZoModelCompData : public engine::Counted, public Recyclable
{
public:
    /// The form in which Describe writes lines for people to read.
    static constexpr int TEXT = 1;

    /// Makes an empty record; null for a kind that has no records.
    static engine::Ref<ZoModelCompData> CreateModelCompData(ZoMODEL_TYPE type);

    bool IsRemovable = false; // an actor may be loaded without this part
    bool CanMulity = false;   // a model may have several records of this class
    ZoModelData* ModelData = nullptr;

    ZoMODEL_TYPE ModelType() const { return mType; }
    /// The name; for most kinds it is the path of the part's asset.
    const std::string& Name() const { return mName; }
    virtual void Name(const std::string& name) { mName = name; }
    /// The model that the model editor shows; null outside the editor.
    template <class T = ZoEntityModel>
    T* GetEntityModel() const
    {
        return dynamic_cast<T*>(BoundModel());
    }

    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool SaveText(ZoEditTextFile* file);
    virtual void Describe(engine::Fields& f);
    /// Copies another record. False for one of another kind, from which only the name and IsRemovable are copied.
    virtual bool CloneData(const ZoModelCompData* other);
    virtual void ReleaseData();
    virtual void OnResetClass();

protected:
    explicit ZoModelCompData(ZoMODEL_TYPE type, bool canMulity = false) : CanMulity(canMulity), mType(type) {}

    /// Sets the name, unless it is that of a source file of an artist.
    void CheckName(const std::string& name);

private:
    ZoEntityModel* BoundModel() const;

    std::string mName;
    ZoMODEL_TYPE mType;
};

/// Tells which kind of part a class of records is for.
class ZoModelTypeNameAttribute
{
public:
    explicit ZoModelTypeNameAttribute(ZoMODEL_TYPE type) : mType(type) {}

    ZoMODEL_TYPE ActTypeName() const { return mType; }
    /// The kind of part; NONE for any other class, also for one that derives from a class of records.
    static ZoMODEL_TYPE GetTypeFlagByType(const std::type_info& type);
    static ZoMODEL_TYPE GetTypeFlag(const engine::Counted* object);

private:
    ZoMODEL_TYPE mType;
};
