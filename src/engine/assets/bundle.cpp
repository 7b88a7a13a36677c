/*
 * Opens container files as bundles and hands out their assets by path. A job reads the file,
 * either in place for Open or through the Reader for a BundleRequest, and Take then builds the
 * Bundle or reports why not. The constructor turns the entries into slots and adds the bundle to a
 * list shared by the whole program; Dead takes it out again.
 */
#include "engine/assets/bundle.h"

#include "engine/assets/assetkind.h"
#include "engine/assets/assetslot.h"
#include "engine/assets/bundlefile.h"
#include "engine/assets/reader.h"
#include "engine/core/console.h"

#include <algorithm>
#include <limits>

namespace engine
{

namespace
{

// Never deleted, so that a bundle destroyed while the program exits still finds the list.
std::vector<Bundle*>& OpenBundles()
{
    static auto* bundles = new std::vector<Bundle*>;
    return *bundles;
}

bool IsOpen(const std::string& name)
{
    return std::any_of(OpenBundles().begin(), OpenBundles().end(), [&](const Bundle* b) { return b->Name() == name; });
}

} // namespace

// Bundle

Ref<BundleRequest> Bundle::OpenAsync(const std::string& file)
{
    return Make<BundleRequest>(file);
}

const std::vector<Bundle*>& Bundle::AllOpen()
{
    return OpenBundles();
}

Bundle::Bundle(const BundleFile& file)
{
    Object::Name(file.Name());
    mSlots.reserve(file.Entries().size());
    // Held by each slot's loader: it keeps the file and its entries alive, to which the loader
    // still refers after the constructor.
    const Ref<const BundleFile> keep = &file;
    for (const BundleFile::Entry& entry : file.Entries())
        mSlots.push_back(engine::Make<AssetSlot>(entry.path, AssetKind::Find(entry.kind), entry.refs,
                                                 [keep, &entry] {
                                                     return AssetContent{keep->Read(entry), entry.settings};
                                                 }));
    // Find needs this order for its binary search.
    std::sort(mSlots.begin(), mSlots.end(), [](const auto& a, const auto& b) { return a->Path() < b->Path(); });
    // Comes last: if a step above throws, no destructor runs to take the pointer out again.
    OpenBundles().push_back(this);
}

Bundle::~Bundle()
{
    Dead();
}

AssetSlot* Bundle::Find(std::string_view path) const
{
    const auto found =
        std::lower_bound(mSlots.begin(), mSlots.end(), path, [](const auto& a, auto b) { return a->Path() < b; });
    // lower_bound gives the first path not less than the wanted one: with a.png and c.png, b.png
    // lands on c.png and must become null.
    return found != mSlots.end() && (*found)->Path() == path ? found->Get() : nullptr;
}

Ref<Object> Bundle::Load(std::string_view path)
{
    AssetSlot* slot = Find(path);
    return slot ? slot->Load() : nullptr;
}

Ref<AssetRequest> Bundle::LoadAsync(std::string_view path)
{
    return engine::Make<AssetRequest>(std::string(path), Find(path));
}

std::vector<std::string> Bundle::Paths() const
{
    std::vector<std::string> paths;
    for (const Ref<AssetSlot>& slot : mSlots)
        paths.push_back(slot->Path());
    return paths;
}

int Bundle::LoadedCount() const
{
    return static_cast<int>(
        std::count_if(mSlots.begin(), mSlots.end(), [](const auto& slot) { return bool(slot->Loaded()); }));
}

void Bundle::Close()
{
    DestroyNow(this);
}

// May run a second time, from the destructor. As mSlots is emptied before the slots are closed,
// that run finds nothing to do.
void Bundle::Dead()
{
    std::erase(OpenBundles(), this);
    for (const Ref<AssetSlot>& slot : std::exchange(mSlots, {}))
        slot->Close();
}

// Request

class BundleRequest::Job : public ReadJob
{
public:
    explicit Job(std::string file) : mPath(std::move(file)) {}

    void Run() noexcept override
    {
        try
        {
            file = Make<BundleFile>(mPath);
        }
        catch (const std::exception& exception)
        {
            error = exception.what();
        }
    }

    Ref<BundleFile> file;
    std::string error;

private:
    std::string mPath;
};

// mFile is declared before mIsDone, so it is already set when asked. An empty name needs no job.
BundleRequest::BundleRequest(std::string file) : mFile(std::move(file)), mIsDone(mFile.empty())
{
    if (mIsDone)
        return;
    Priority(std::numeric_limits<int>::max()); // it is quick, and assets of any priority wait for it
    mJob = Make<Job>(mFile);
    Reader::Add(mJob, Priority());
    Start();
}

BundleRequest::~BundleRequest() = default;

bool BundleRequest::Advance()
{
    if (!mJob->IsDone())
        return false;
    Result();
    return true;
}

void BundleRequest::Cancel()
{
    mIsDone = true;
    mJob = nullptr;
}

// Only the first call takes the job. Later ones return the stored bundle, or null if Cancel came
// before it.
Ref<Bundle> BundleRequest::Result()
{
    if (std::exchange(mIsDone, true))
        return mResult;
    const Ref<Job> job = std::exchange(mJob, nullptr);
    Reader::Finish(*job);
    mResult = Take(mFile, *job);
    return mResult;
}

// Of two requests for the same bundle, the second to get here fails, since the constructor has
// registered the first.
Ref<Bundle> BundleRequest::Take(const std::string& file, const Job& job)
{
    if (job.file && !MustFail(file) && !IsOpen(job.file->Name()))
        return Make<Bundle>(*job.file);
    Console::Error("the bundle " + file + " could not be opened: " + (job.file ? "it is open already" : job.error));
    return nullptr;
}

Ref<Bundle> Bundle::Open(const std::string& file)
{
    if (file.empty())
        return nullptr;
    const Ref<BundleRequest::Job> job = engine::Make<BundleRequest::Job>(file);
    job->Run();
    return BundleRequest::Take(file, *job);
}

} // namespace engine
