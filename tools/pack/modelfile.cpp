/*
 * Turns a model written as JSON into the binary model file, and the solids of its collider into a
 * second file. ConvertModelFile takes the solids out of the JSON and puts the name of their file
 * in, ReadModel fills a ZoModelData from what is left, and CheckActions looks through the result
 * before it is saved and read back as bytes. The order counts: the collider's file name must be in
 * the JSON before ReadModel runs, and the actions can be compared with the animations only when
 * both have been read.
 */
#include "tools/pack/modelfile.h"

#include "action/data/zoactionanimationdata.h"
#include "action/data/zoactionmandata.h"
#include "engine/assets/jsonpacker.h"
#include "engine/assets/nosuch.h"
#include "engine/core/file.h"
#include "engine/services/text.h"
#include "foundation/files/zobinaryfile.h"
#include "model/data/zoanimationdata.h"
#include "model/data/zoeyemovementsparam.h"
#include "model/data/zomodelaabbdata.h"
#include "model/data/zomodeldata.h"
#include "tools/pack/recorded.h"
#include "tools/pack/solid.h"
#include "world/collision/zocollide.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <filesystem>

namespace
{

void ReadModelRecord(engine::JsonPacker& json, ZoModelData& model, const char* name, ZoMODEL_TYPE type)
{
    // A part that the JSON leaves out adds no record to the model.
    if (json.Json().contains(name))
        json(name, *model.AddModelCompData(type));
}

void ReadModelRecords(engine::JsonPacker& json, ZoModelData& model, const char* name, ZoMODEL_TYPE type)
{
    ZoModelData::Records records;
    // The callback ignores the element that List hands it and reads each entry into a record that
    // AddModelCompData makes, so the entries end up in the model and not in `records`.
    json.List(name, records, [&](auto&) { json(nullptr, *model.AddModelCompData(type)); });
}

void ReadModelAnimations(engine::JsonPacker& json, ZoModelData& model)
{
    if (!json.Json().contains("Animations"))
        return;
    auto& animations = static_cast<ZoAnimationData&>(*model.AddModelCompData(ZoMODEL_TYPE::ANIMATION));
    animations.Describe(json);
    for (const engine::Ref<ZoAnimationStateData>& state : animations.ClipData)
    {
        if (!state->AnimName().ends_with(".anim"))
            json.Refuse("Animations", "an AnimName ends with .anim, unlike \"" + state->AnimName() + "\"");
        // "a/run.anim" is set as "a&run.anim".
        state->SetAnimClipName(engine::Replace(state->AnimName(), "/", "&")); // a wrong '/' is told of later
        // Looking a state up by its own name must give that very state; if it gives another one,
        // two share the name.
        if (animations.GetAnimStateDataByClipName(state->AnimDataClipName()) != state.Get())
            json.Refuse("Animations", "two are named " + state->AnimDataClipName());
        // States without clips get them here, before the loop below gives each nameless clip the
        // name of its state.
        if (state->AnimList.empty())
            state->CreateClipData();
        for (const engine::Ref<ZoAnimationClipData>& clip : state->AnimList)
            if (clip->ClipName.empty())
                clip->ClipName = state->AnimDataClipName();
    }
}

/// Warns of actions without a layer, and of animations that actions name but the model lacks: those would not play.
void CheckActions(const ContentFile& file, const ZoModelData& model)
{
    std::vector<std::string> known;
    if (const auto* const animations = model.GetModelData<ZoAnimationData>())
        for (const engine::Ref<ZoAnimationStateData>& state : animations->ClipData)
            known.push_back(state->AnimDataClipName());
    for (int number = 0; const engine::Ref<ZoEntityActionData>& action : model.GetActionManData()->ActionList)
    {
        if (action->ActionLayer() == ZoACTIONLAYER::NONE)
            file.Warn(engine::Format("Actions/{0}/mLayer: without one the action never plays", {number}));
        for (int element = 0; element < action->GetDataCount(); ++element)
            if (const auto* const played = action->GetActionData(element)->As<ZoActionAnimationData>();
                played && !played->Animation().empty() && !std::ranges::count(known, played->Animation()))
                file.Warn(engine::Format("Actions/{0}/Elements/{1}/Animation: ", {number, element}) +
                          engine::NoSuch("animation", played->Animation(), known));
        ++number;
    }
}

/// The solids of a collider are read apart, and only known here.
struct WrittenCollider
{
    void Describe(engine::Fields& f)
    {
        // TakeShape has erased the solids by now, so nothing is read into `taken`; naming the
        // field makes it one of those that a collider may have.
        record.Describe(f);
        std::vector<std::string> taken;
        f("Solids", taken);
    }

    ZoModelCompData& record;
};

/// Takes the solids out of the collider and gives them as a file. It is empty when the collider names a file itself,
/// and without a collider.
std::string TakeShape(nlohmann::json& content)
{
    // The first test also keeps [] from adding an empty collider to a model that has none.
    if (!content.contains("Collider") || !content["Collider"].contains("Solids"))
        return {};
    const auto shape = engine::Make<ZoCollide>();
    shape->ID = 1; // a second model gets another one in the scene
    for (int number = 0; const nlohmann::json& solid : content["Collider"]["Solids"])
    {
        const std::string place = "Collider/Solids/" + std::to_string(number++) + ": ";
        shape->AddConvexHullData(solid.contains("points") ? SolidAround(solid, place) : Solid(solid, place));
    }
    content["Collider"].erase("Solids");
    return Recorded(
        [&](ZoBinaryFile& file)
        {
            // The version and the flags stand before the solids in the file.
            file.Writer()->Write(ZoConvexVersion::CONVEX_DATA_VERSION);
            file.Writer()->Write(static_cast<std::int32_t>(shape->DataFlag));
            return shape->Save(&file);
        });
}

engine::Ref<ZoModelData> ReadModel(const nlohmann::json& content)
{
    engine::JsonPacker json(content);
    const auto model = engine::Make<ZoModelData>();
    model->InitClass(nullptr);

    json("Scale", model->Scale);
    json("CullingMode", model->ModelAnimatorCullingMode);
    ReadModelRecord(json, *model, "Skeleton", ZoMODEL_TYPE::SKELETON);
    // This is asked before other parts are read: with a skin in the list, the list would not be
    // empty even without a skeleton.
    if (model->ListComponent.empty() || model->ListComponent.front()->Name().empty())
        json.Refuse("Skeleton", "a model needs one");
    ReadModelRecords(json, *model, "Skins", ZoMODEL_TYPE::SKIN);
    ReadModelRecords(json, *model, "Attachments", ZoMODEL_TYPE::ATTACH);
    ReadModelAnimations(json, *model);
    ReadModelRecord(json, *model, "Node", ZoMODEL_TYPE::NODE);
    if (content.contains("Collider"))
    {
        WrittenCollider collider{*model->AddModelCompData(ZoMODEL_TYPE::DYNCOV)};
        json("Collider", collider);
    }
    json("Bounds", *model->AABBInfo);
    json("Look", *model->EyeMovementsParam);
    model->GetActionManData()->Describe(json);
    // Comes last, when every field that a model can have has been asked for.
    json.Finish();
    return model;
}

} // namespace

std::vector<ContentFile> ConvertModelFile(ContentFile file)
{
    // The last two arguments make a fault in the JSON throw and allow comments in it.
    nlohmann::json content = nlohmann::json::parse(file.text, nullptr, true, true);
    // "a/x.mod.json" gives "a/x.cov.bytes". The text stays empty when there are no solids to take.
    ContentFile shape{file.path.substr(0, file.path.rfind(".mod.json")) + ".cov.bytes", TakeShape(content)};
    // This replaces a DynCovName that was written beside the solids.
    if (!shape.text.empty())
        content["Collider"]["DynCovName"] = engine::Replace(shape.path, "/", "&");

    // The process number keeps two packings that run at the same time out of each other's file.
    const std::string written = std::filesystem::temp_directory_path() / ("model-" + std::to_string(::getpid()));
    const engine::Ref<ZoModelData> model = ReadModel(content);
    CheckActions(file, *model);
    if (!model->SaveModelByPath(written))
        throw std::runtime_error("can't write " + written);
    // Only the last ending is replaced, so "x.mod.json" becomes "x.mod.bytes".
    std::vector<ContentFile> packed{
        {std::filesystem::path(file.path).replace_extension(".bytes"), engine::File::ReadAll(written)}};
    std::filesystem::remove(written);
    if (!shape.text.empty())
        packed.push_back(std::move(shape));
    return packed;
}
