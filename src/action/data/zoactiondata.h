#pragma once

#include "action/zoactiondef.h"
#include "engine/core/counted.h"
#include "entity/recyclable.h"
#include "resources/loadtypes.h"

namespace engine
{
class Fields;
}
class ZoBinaryFile;
class ZoEditTextFile;
class ZoEntityActionData;

/// What happens at one moment of an action, as the model file has it. All characters of a model share the record;
/// ZoActionBase makes it happen to one of them.
class ZoActionData : public engine::Counted, public Recyclable
{
public:
    /// The forms in which actions are stored.
    enum Form
    {
        WRITTEN = 0, ///< by an author, in x.mod.json; its keys are mostly those of the lines
        BYTES = 1,   ///< the model file
        LINES = 2    ///< the text to look at
    };

    const ZoActionDataType ActionType;
    float TriggerTime = 0;         // seconds from the start of the action
    bool CanPlayIgnoreAll = false; // effects play at full quality, whatever level the request has

    /// Makes a record; null for a type that is no kind.
    static engine::Ref<ZoActionData> CreateActionData(ZoActionDataType type);

    void InitClass(ZoEntityActionData* owner);
    ZoActionDataType GetActionType() const { return ActionType; }
    ZoEntityActionData* GetEntityActionData() const { return mEntityActionData; }
    /// This record as one of that kind; null when it is of another.
    template <class Kind>
    Kind* As()
    {
        return ActionType == Kind::TYPE ? static_cast<Kind*>(this) : nullptr;
    }

    void OnResetClass();
    // These give false when the file is not open for them. Load throws EndOfData when the file ends too early.
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool SaveText(ZoEditTextFile* file);
    /// Starts loading the assets that the record will need, but does not hold them.
    virtual bool PreLoadData(LOAD_ASYNC loadType);
    /// Copies another record. If that is of another kind, only TriggerTime and CanPlayIgnoreAll are copied, and it
    /// gives false.
    bool CloneData(const ZoActionData* source);

    virtual void Describe(engine::Fields& f);

protected:
    explicit ZoActionData(ZoActionDataType type) : ActionType(type) {}
    ZoActionData(const ZoActionData&) = default;
    /// Does nothing, so that assigning a kind copies only the fields of that kind.
    ZoActionData& operator=(const ZoActionData&) { return *this; }

    virtual void Copy(const ZoActionData& sameKind) = 0;
    virtual void Clear() = 0;

    /// Whether the file has some floats stored as integers, which only version 11 does.
    static bool IsFixedPoint(const engine::Fields& f);
    static void DescribeNumber(engine::Fields& f, const char* name, float& value);

private:
    ZoEntityActionData* mEntityActionData = nullptr;
};

/// The base of every kind of record: knows its type, and copies and clears its fields.
template <class Kind, ZoActionDataType KIND, class Base = ZoActionData>
class ActionDataKind : public Base
{
public:
    static constexpr ZoActionDataType TYPE = KIND;

protected:
    ActionDataKind() : Base(KIND) {}

    void Copy(const ZoActionData& sameKind) override { static_cast<Kind&>(*this) = static_cast<const Kind&>(sameKind); }
    void Clear() override { static_cast<Kind&>(*this) = Kind(); }
};

/// Describes a name and its hash, by which it is found. Files have the hash behind the name from version 27 on.
void DescribeHashedName(engine::Fields& f, const char* key, std::string& name, const char* hashKey,
                        std::uint32_t& hash);
