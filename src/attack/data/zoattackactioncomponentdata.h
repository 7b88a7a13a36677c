#pragma once

#include "audio/zosoundparam.h"
#include "engine/core/counted.h"
#include "entity/recyclable.h"

#include <string>
#include <vector>

class ZoAttackActionCompImplement;

enum class ZoAttackActionType
{
    None = 0,
    FlyEffect = 1,
    HitEffect = 2,
    FlyBackEffect = 3,
    LightningChainEffect = 4,
    IronChainEffect = 5
};

/// One entry of an attack's file: a flight, a hit or a chain, with its sound. All attacks of that file share it.
class ZoAttackActionComponentData : public engine::Counted, public Recyclable
{
public:
    explicit ZoAttackActionComponentData(ZoAttackActionType type) : AttackType(type) {}

    ZoSoundParam Sound;
    ZoAttackActionType AttackType;
    /// In the editor: the runtime that plays this record. The runtime clears this when it goes.
    ZoAttackActionCompImplement* Implement = nullptr;

    /// Makes a record; null for a type that is no kind.
    static engine::Ref<ZoAttackActionComponentData> CreateAttackActionData(ZoAttackActionType type);

    virtual void Describe(engine::Fields& f);
    virtual void OnResetClass();
    /// Copies another record. If that is of another kind, only the sound is copied, and it gives false.
    virtual bool CloneData(const ZoAttackActionComponentData* other);
    virtual bool Save(ZoBinaryFile* file);
    /// Throws when the data end early or can't be understood.
    virtual bool Load(ZoBinaryFile* file, std::uint32_t version);
    /// The paths of its effects; some may be empty.
    virtual std::vector<std::string> GetEffectPathName() const;

private:
    virtual void ResetValues() {}
    virtual bool CopyValues(const ZoAttackActionComponentData&) { return true; }
};

/// A record of one kind. What it stores is a plain struct, so that reset and copy are assignments.
template <ZoAttackActionType Type, class Values>
class AttackRecord : public ZoAttackActionComponentData, public Values
{
public:
    static constexpr ZoAttackActionType TYPE = Type;

    AttackRecord() : ZoAttackActionComponentData(Type) {}

private:
    void ResetValues() override { static_cast<Values&>(*this) = {}; }
    bool CopyValues(const ZoAttackActionComponentData& other) override
    {
        const auto* same = dynamic_cast<const AttackRecord*>(&other);
        if (same)
            static_cast<Values&>(*this) = *same;
        return same != nullptr;
    }
};

/// Tells the kind of a record or of its class.
class ZoAttackActionTypeNameAttribute
{
public:
    explicit ZoAttackActionTypeNameAttribute(ZoAttackActionType type) : ActTypeName(type) {}

    const ZoAttackActionType ActTypeName;

    /// The kind of a record; None for any other object.
    static ZoAttackActionType GetTypeFlag(const engine::Counted* object);
    template <class T>
    static constexpr ZoAttackActionType GetTypeFlagByType()
    {
        if constexpr (std::derived_from<T, ZoAttackActionComponentData> && requires { T::TYPE; })
            return T::TYPE;
        else
            return ZoAttackActionType::None;
    }
};
