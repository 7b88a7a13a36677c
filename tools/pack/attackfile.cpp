/*
 * Turns an attack written as JSON into the binary file that ZoAttackActionData saves. ReadAttack
 * hands the components one by one to an AttackEntry, which adds a record of the right kind to the
 * attack and lets it read its own fields. ConvertAttackFile then saves the attack to a temporary
 * file and returns its bytes.
 */
#include "tools/pack/attackfile.h"

#include "attack/data/zoattackactiondata.h"
#include "engine/assets/jsonpacker.h"
#include "engine/core/file.h"
#include "engine/core/type.h"
#include "engine/services/text.h"
#include "foundation/files/zobinaryfile.h"

#include <nlohmann/json.hpp>

#include <filesystem>
#include <unistd.h>

namespace
{

std::string Types()
{
    std::vector<std::string> names;
    for (const auto& [name, number] : engine::Enumeration::Of(typeid(ZoAttackActionType))->All())
        if (number != static_cast<std::int32_t>(ZoAttackActionType::None))
            names.push_back(name);
    return engine::Join(names, ", ");
}

/// Reads a component's kind, and adds a record of that kind.
struct AttackEntry
{
    void Describe(engine::Fields& f)
    {
        // The kind must be read first, since it decides which record reads the remaining fields.
        ZoAttackActionType type = ZoAttackActionType::None;
        f("AttackType", type);
        ZoAttackActionComponentData* const record = attack.AddComponent(type);
        if (!record)
            return f.Refuse("AttackType", "a component needs one of " + Types());
        record->Describe(f);
        const bool isChain =
            type == ZoAttackActionType::IronChainEffect || type == ZoAttackActionType::LightningChainEffect;
        if (isChain && !record->Sound.SoundPath.empty())
            f.Refuse("Sound", "a chain's sound is not played");
    }

    ZoAttackActionData& attack;
};

engine::Ref<ZoAttackActionData> ReadAttack(const std::string& text)
{
    const nlohmann::json content = nlohmann::json::parse(text, nullptr, true, true);
    engine::JsonPacker json(content);
    const auto attack = engine::Make<ZoAttackActionData>();
    AttackEntry entry{*attack};
    std::vector<int> places;
    // One entry serves the whole list, because its records go straight into the attack.
    json.List("Components", places, [&](int) { json(nullptr, entry); });
    json.Finish();
    return attack;
}

} // namespace

std::vector<ContentFile> ConvertAttackFile(ContentFile file)
{
    const auto attack = ReadAttack(file.text);
    // The process number keeps packers that run side by side from writing to the same file.
    const std::string written = std::filesystem::temp_directory_path() / ("attack-" + std::to_string(::getpid()));
    const auto output = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
    if (!output->OpenWrite(written, OPEN_MODE::OPEN_WRITE_CREATE) || !attack->Save(output))
        throw std::runtime_error("can't write " + written);
    // Closed before it is read back, so that nothing is still waiting to be written.
    output->Close();
    ContentFile packed{std::filesystem::path(file.path).replace_extension(".bytes"), engine::File::ReadAll(written)};
    std::filesystem::remove(written);
    return {std::move(packed)};
}
