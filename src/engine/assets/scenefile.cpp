/*
 * Supplies scenes by name to the engine's scene loading through Scenes::source, which is set
 * during static initialization. A found slot becomes a SceneRequest, which reads the scene's bytes
 * on the reader thread and requests the assets it refers to at the same time. Once IsDone holds,
 * Failed parses the bytes into nodes, and only after it has returned false may Build be called,
 * which applies the settings and hands over the nodes.
 */
#include "engine/assets/scenefile.h"

#include "engine/assets/assetkind.h"
#include "engine/assets/assetrequest.h"
#include "engine/assets/assetslot.h"
#include "engine/assets/nodetree.h"
#include "engine/assets/packedfields.h"
#include "engine/assets/reader.h"
#include "engine/assets/resources.h"
#include "engine/core/console.h"
#include "engine/core/scene.h"

#include <optional>

namespace engine
{

namespace
{

/// Reads the scene's bytes and loads what it names. Its bundle may be closed meanwhile: what came from there is then
/// missing.
class SceneRequest : public SceneContent
{
public:
    explicit SceneRequest(const AssetSlot& slot) : mPath(slot.Path()), mJob(slot.NewJob())
    {
        Reader::Add(mJob, Priority());
        for (const std::string& path : slot.Refs())
            mNamed.push_back(Make<AssetRequest>(path, AssetSlot::Find(path)));
    }

    bool IsDone() const override
    {
        return mJob->IsDone() &&
               std::all_of(mNamed.begin(), mNamed.end(), [](const auto& one) { return one->IsDone(); });
    }
    float Progress() const override
    {
        // The scene's own bytes count as one part beside the named assets: with the job done and
        // three assets at 0.5, 0 and 0, the result is 1.5 / 4 = 0.375.
        float sum = mJob->IsDone();
        for (const Ref<AssetRequest>& one : mNamed)
            sum += one->Progress();
        return sum / static_cast<float>(mNamed.size() + 1);
    }

    /// Makes the nodes here already, so that a damaged scene never replaces the open one.
    bool Failed() override
    {
        try
        {
            if (mJob->error)
                std::rethrow_exception(mJob->error);
            // The reader is kept in a member because Build reads the settings from it later.
            mContent.emplace(mJob->content.bytes->Text());
            mRoots = NodeTree::ReadScene(*mContent);
            return false;
        }
        catch (const std::exception& exception)
        {
            Console::Error("the scene " + mPath + " is damaged: " + exception.what());
            return true;
        }
    }
    std::vector<Ref<Node>> Build() override
    {
        try
        {
            SceneFile::settings(*mContent);
        }
        catch (const std::exception& exception)
        {
            // Damaged settings are only reported; the nodes are already made, so the scene still
            // opens.
            Console::Error("the settings of the scene " + mPath + " are damaged: " + exception.what());
        }
        // The nodes are moved out, so a second call would give an empty list.
        return std::move(mRoots);
    }

private:
    std::string mPath;
    Ref<AssetJob> mJob;
    std::vector<Ref<AssetRequest>> mNamed;
    std::optional<PackedReader> mContent;
    std::vector<Ref<Node>> mRoots;
};

AssetSlot* Find(const std::string& name)
{
    const AssetKind* kind = AssetKind::Find("scene");
    const std::string end = "/" + name + ".varne";
    // Slots of the scene kind are searched first, so they win over a built-in scene of the same
    // name.
    for (const Ref<AssetSlot>& slot : AssetSlot::All())
        if (slot->Kind() == kind && slot->Path().ends_with(end))
            return slot;
    return Resources::FindScene(name);
}

const bool enteredSceneFile = []
{
    Scenes::source = [](const std::string& name) -> Ref<SceneContent>
    {
        const AssetSlot* slot = Find(name);
        return slot ? Make<SceneRequest>(*slot) : nullptr;
    };
    return true;
}();

} // namespace

} // namespace engine
