/*
 * Leads an asset from its path to its object. Slots enter a common map when they are made and
 * leave it in Close. Prepare starts a job that reads and decodes; Load takes that job over, or
 * makes one, and lets the kind's loader build the object through a File. A failure in the job is
 * stored there and thrown again in Make, so that Load can report it and decide whether another try
 * makes sense.
 */
#include "engine/assets/assetslot.h"

#include "engine/assets/asset.h"
#include "engine/assets/jsonpacker.h"
#include "engine/assets/loadrequest.h"
#include "engine/assets/packedfields.h"
#include "engine/assets/resources.h"
#include "engine/core/console.h"
#include "engine/core/node.h"

#include <nlohmann/json.hpp>

#include <new>
#include <system_error>
#include <unordered_map>

namespace engine
{

namespace
{

/// All open slots by their path. Two open bundles may have the same path, as may the built-in resources.
std::unordered_multimap<std::string_view, AssetSlot*>& Slots()
{
    // The keys are views of the slots' own mPath, so a slot has to leave before its path dies. The
    // map is never destroyed, so slots that close while the program ends still find it.
    static auto* slots = new std::unordered_multimap<std::string_view, AssetSlot*>;
    return *slots;
}

/// Whether a load may still succeed later: there was no memory, or the system refused, but the content is fine.
bool IsPassing(const std::exception& error)
{
    return dynamic_cast<const std::bad_alloc*>(&error) || dynamic_cast<const std::system_error*>(&error);
}

/// The file name without its last extension.
std::string NameOf(const std::string& path)
{
    const std::string name = path.substr(path.rfind('/') + 1);
    return name.substr(0, name.rfind('.'));
}

} // namespace

// An exception that left this function would end the program, so it is stored for the one who
// loads the asset.
void AssetJob::Run() noexcept
{
    try
    {
        content = mRead();
        if (mDecode)
            decoded = mDecode(*content.bytes);
    }
    catch (...)
    {
        error = std::current_exception();
    }
}

class AssetSlot::File : public AssetFile
{
public:
    File(AssetSlot& slot, const AssetJob& job) : mSlot(slot), mJob(job) {}

    const std::string& Path() const override { return mSlot.mPath; }
    const Ref<SharedBytes>& Content() const override { return mJob.content.bytes; }
    const Ref<Counted>& Decoded() const override { return mJob.decoded; }
    std::function<Ref<Counted>()> DecodeAgain() const override
    {
        // The function copies the reader and the decoder instead of the slot, so it works after
        // Close too. It reads the content anew and calls the decoder untested, so it is only for
        // kinds that have one.
        return [read = mSlot.mRead, decode = mSlot.mKind->decode] { return decode(*read().bytes); };
    }

    void ReadFields(Object& object) override
    {
        PackedReader content(Content()->Text());
        object.Describe(content);
    }
    void ReadSettings(Object& object) override
    {
        if (mJob.content.settings.empty())
            return;
        // Broken JSON throws, and comments in it are skipped.
        const nlohmann::json settings = nlohmann::json::parse(mJob.content.settings, nullptr, true, true);
        try
        {
            JsonPacker fields(settings, false);
            object.Describe(fields);
        }
        catch (const std::runtime_error& error)
        {
            // For "a/x.png" the message starts with "x.png.json: ", which tells the settings from
            // the asset's own content.
            throw std::runtime_error(mSlot.mPath.substr(mSlot.mPath.rfind('/') + 1) + ".json: " + error.what());
        }
    }
    // Load returns this object while mIsLoading is set, so an asset that names this one back gets
    // it, still incomplete, instead of starting a second load.
    void Enter(const Ref<Object>& object) override { mSlot.mObject = object; }

private:
    AssetSlot& mSlot;
    const AssetJob& mJob;
};

AssetSlot::AssetSlot(std::string path, const AssetKind* kind, std::vector<std::string> refs,
                     std::function<AssetContent()> read)
    : mPath(std::move(path)), mKind(kind), mRefs(std::move(refs)), mRead(std::move(read))
{
    static std::uint64_t opened = 0;
    mNumber = ++opened;
    Slots().emplace(mPath, this);
}

// Without a kind the object can't be made anew once it is unloaded, and Assets::Sweep passes the
// slot over.
AssetSlot::AssetSlot(std::string path, Ref<Object> object) : AssetSlot(std::move(path), nullptr, {}, nullptr)
{
    mObject = std::move(object);
}

AssetSlot::~AssetSlot()
{
    Close();
}

AssetSlot* AssetSlot::Find(std::string_view path)
{
    AssetSlot* newest = nullptr;
    for (auto [slot, end] = Slots().equal_range(path); slot != end; ++slot) // each library has its own order there
        if (!newest || slot->second->mNumber > newest->mNumber)
            newest = slot->second;
    return newest ? newest : Resources::Open(path);
}

std::vector<Ref<AssetSlot>> AssetSlot::All()
{
    // The references keep the slots alive, and the copy lets the caller close some while going
    // through them.
    std::vector<Ref<AssetSlot>> all;
    for (const auto& [path, slot] : Slots())
        all.push_back(slot);
    return all;
}

void AssetSlot::Prepare(int priority)
{
    if (mJob)
        Reader::Raise(*mJob, priority);
    else if (!IsPrepared())
    {
        // IsPrepared is true for a slot without a kind, so NewJob can rely on mKind here.
        mJob = NewJob();
        Reader::Add(mJob, priority);
    }
}

bool AssetSlot::IsPrepared() const
{
    return mObject || mIsDamaged || mIsClosed || !mKind || !mKind->load || (mJob && mJob->IsDone());
}

Ref<Object> AssetSlot::Load()
{
    if (mObject || mIsLoading || mIsDamaged || mIsClosed)
        return mObject;
    if ((mKind && !mKind->load) || LoadRequest::MustFail(mPath))
        return nullptr;

    // The loader runs other code, which might let go of the slot's last other holder.
    const Ref<AssetSlot> keep = this;
    mIsLoading = true;
    try
    {
        if (!mKind)
            throw std::runtime_error("its kind is unknown");
        if (!mJob)
            mJob = NewJob();
        // The job leaves the slot, so it doesn't keep the bytes after this attempt, and a later
        // one reads them again.
        const Ref<AssetJob> job = std::exchange(mJob, nullptr);
        Reader::Finish(*job);
        mObject = Make(*job);
    }
    catch (const std::exception& error)
    {
        // After a lack of memory, for example, the flag stays false and the next Load tries again.
        mIsDamaged = !IsPassing(error);
        // This also removes an object that the loader has entered but not completed.
        Unload();
        Console::Error("the asset " + mPath + " could not be loaded: " + error.what());
    }
    mIsLoading = false;
    return mObject;
}

Ref<Object> AssetSlot::Make(const AssetJob& job)
{
    if (job.error)
        std::rethrow_exception(job.error);
    File file(*this, job);
    Ref<Object> object = mKind->load(file);
    if (!object)
        throw std::runtime_error("its content can't be used");
    // A nameless object from "a/hero.png" becomes "hero". A template's root node keeps the name
    // that it has, even an empty one.
    if (!Cast<Node>(object) && object->Name().empty())
        object->Name(NameOf(mPath));
    if (const Ref<Asset> asset = Cast<Asset>(object))
        asset->Path(mPath);
    return object;
}

void AssetSlot::Unload()
{
    DestroyNow(mObject);
    mObject = nullptr;
}

void AssetSlot::Close()
{
    if (std::exchange(mIsClosed, true))
        return;
    const auto [begin, end] = Slots().equal_range(mPath);
    for (auto slot = begin; slot != end; ++slot)
        if (slot->second == this)
        {
            // The erased iterator can't be advanced, so the loop has to end here. Other slots with
            // the same path stay.
            Slots().erase(slot);
            break;
        }
    mJob = nullptr;
    // This frees what the function holds. Jobs made earlier have their own copy and can still run.
    mRead = nullptr;
    Unload();
}

} // namespace engine
