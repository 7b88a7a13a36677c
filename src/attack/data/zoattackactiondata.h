#pragma once

#include "attack/data/zoattackactioncomponentdata.h"
#include "engine/core/object.h"

#include <span>

/// An attack's file, "x.att.bytes": its flights, hits and chains. Authors write it as tools/pack/attackfile.h says.
class ZoAttackActionData : public engine::Object, public Recyclable
{
public:
    using Record = ZoAttackActionComponentData;

    static constexpr std::uint32_t VERSION = 15;

    std::vector<engine::Ref<Record>> LstData;
    /// The version of the file that was last read, or refused.
    std::uint32_t Version() const { return mVersion; }

    /// For the resource manager: makes the data of an attack's file. Null for a damaged file, which is logged.
    static engine::Ref<ZoAttackActionData> ReadAsset(const std::string& name, engine::Object* asset);
    static engine::Ref<ZoAttackActionData> LoadAttackActionDataByPathForEdit(const std::string& path);

    /// Reads an attack's file. A failure is logged, and leaves this empty.
    bool LoadDataFromBytes(const std::string& name, engine::Object* asset);
    bool LoadData(std::span<const std::byte> bytes);
    bool LoadData(const std::string& path);
    /// Throws for a damaged file. `version` is the newest to be accepted.
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    /// Saves this to the file with that asset path.
    bool SaveData(const std::string& name);

    bool CloneData(const ZoAttackActionData* other);
    /// Gives the records back to their pools.
    void OnResetClass();

    // These give null for a type that is no kind, and for an index outside the list.
    Record* AddComponent(ZoAttackActionType type);
    Record* GetComponent(std::int32_t index) const;
    engine::Ref<Record> DelComponent(std::int32_t index);
    std::int32_t GetComponentCount() const;
    template <class T>
    std::vector<T*> GetComponent() const
    {
        std::vector<T*> found;
        for (const engine::Ref<Record>& record : LstData)
            if (T* const wanted = dynamic_cast<T*>(record.Get()))
                found.push_back(wanted);
        return found;
    }
    /// The effect assets that it needs.
    std::vector<std::string> GetAttackActionEffectRefLst() const;

private:
    bool LoadAndClose(ZoBinaryFile& file);

    std::uint32_t mVersion = 0;
};
