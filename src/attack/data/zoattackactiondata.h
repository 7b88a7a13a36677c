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
    /// Of the file that was last read, or refused.
    std::uint32_t Version() const { return mVersion; }

    /// For the resource manager: an object from the pool; none, and a line in the log, for a damaged file.
    static engine::Ref<ZoAttackActionData> ReadAsset(const std::string& name, engine::Object* asset);
    static engine::Ref<ZoAttackActionData> LoadAttackActionDataByPathForEdit(const std::string& path);

    /// A failure is a line in the log, and leaves it empty.
    bool LoadDataFromBytes(const std::string& name, engine::Object* asset);
    bool LoadData(std::span<const std::byte> bytes);
    bool LoadData(const std::string& path);
    /// Throws for a damaged file. `version` is the newest to be accepted.
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    /// By its asset path.
    bool SaveData(const std::string& name);

    bool CloneData(const ZoAttackActionData* other);
    /// Gives the records back to their pools.
    void OnResetClass();

    // None for what is no kind, and outside the list.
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
