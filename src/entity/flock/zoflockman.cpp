/*
 * Keeps two lists: the records read from the flock file and the flocks that live now. AddFlockByID
 * finds a record by id, builds a flock from it and starts it; later calls find that flock by the
 * same id to kill or remove it. Tick passes the time on to the living flocks in the order in which
 * they were added.
 */
#include "entity/flock/zoflockman.h"

#include "diagnostics/zologman.h"
#include "engine/assets/textasset.h"
#include "foundation/files/zobinaryfile.h"
#include "foundation/nodes/zostelletutil.h"
#include "resources/assethold.h"
#include "script/hook.h"

#include <ranges>

ZoFlockMan& ZoFlockMan::GetInstance()
{
    static const auto& instance = *new engine::Ref(engine::Make<ZoFlockMan>()); // its node must not outlast the engine
    return *instance;
}

// The file

bool ZoFlockMan::LoadAllFlockConfig()
{
    HOOK(this);
    // The empty list is set up before the asset is loaded, so that GetFlockConfig does not try a
    // missing file again at each call.
    mFlockConfigs.emplace();
    AssetHold hold;
    const auto text = engine::Cast<engine::TextAsset>(hold.Load(FlockConfigBytes));
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
    if (!text)
        return false;
    const bool isWhole = file->OpenCopy(std::string(text->Content()->Text())) && Read(*file);
    file->Close();
    if (!isWhole)
        ZoLogMan::LogError({"the flock file is damaged after ", mFlockConfigs->size(), " flocks: ", FlockConfigBytes});
    return isWhole;
}

bool ZoFlockMan::Read(ZoBinaryFile& file)
{
    try
    {
        // The count comes before the records. If it is 5 and the third record fails, two stay in
        // the list and the log says 2; a count of zero or less reads nothing and succeeds.
        for (std::int32_t left = file.Reader()->ReadInt32(); left > 0; --left)
        {
            const auto config = engine::Make<ZoFlockConfig>();
            if (!config->EditLoadBytes(&file))
                return false;
            mFlockConfigs->push_back(config);
        }
        return true;
    }
    catch (const std::exception&)
    {
        return false;
    }
}

engine::Ref<ZoFlockConfig> ZoFlockMan::GetFlockConfig(std::int64_t id)
{
    HOOK(this, id);
    if (!mFlockConfigs && !LoadAllFlockConfig())
        return nullptr;
    if (mFlockConfigs)
        for (const engine::Ref<ZoFlockConfig>& config : *mFlockConfigs)
            if (config->flockID == id)
                return config;
    return nullptr;
}

// The living flocks

void ZoFlockMan::AddFlockByID(std::int64_t flockID, engine::Transform* bindMaster)
{
    HOOK_VOID(this, flockID, bindMaster);
    if (GetFlockByID(flockID))
        return;
    // The flock is in the list before InitFlock runs, so a lookup from there finds it. The extra
    // reference keeps it alive if that call changes the list.
    if (const engine::Ref<ZoFlockConfig> config = GetFlockConfig(flockID))
        engine::Ref(mFlocks.emplace_back(engine::Make<ZoFlock>(config, bindMaster)))->InitFlock();
}

engine::Ref<ZoFlock> ZoFlockMan::GetFlockByID(std::int64_t flockID) const
{
    HOOK(this, flockID);
    for (std::size_t i = 0; i < mFlocks.size(); ++i)
        if (const engine::Ref<ZoFlock> flock = mFlocks[i]; flock->GetFlockID() == flockID)
            return flock;
    return nullptr;
}

void ZoFlockMan::KillFlockByID(std::int64_t flockID)
{
    HOOK_VOID(this, flockID);
    if (const engine::Ref<ZoFlock> flock = GetFlockByID(flockID))
        flock->KillFlock();
}

void ZoFlockMan::RemoveFlockByID(std::int64_t flockID)
{
    HOOK_VOID(this, flockID);
    const engine::Ref<ZoFlock> flock = GetFlockByID(flockID);
    if (!flock)
        return;
    // The local reference keeps the flock alive past the erase, so Release runs when lookups no
    // longer find it.
    std::erase(mFlocks, flock);
    flock->Release();
}

void ZoFlockMan::RemoveAllFlock()
{
    HOOK_VOID(this);
    const auto flocks = std::exchange(mFlocks, {});
    for (const engine::Ref<ZoFlock>& flock : std::views::reverse(flocks))
        flock->Release();
}

void ZoFlockMan::Tick(float seconds)
{
    HOOK_VOID(this, seconds);
    // The index and the extra reference stay valid when a flock adds or removes flocks during its
    // own Tick.
    for (std::size_t i = 0; i < mFlocks.size(); ++i)
        engine::Ref(mFlocks[i])->Tick(seconds);
}

void ZoFlockMan::Destroy()
{
    HOOK_VOID(this);
    for (const engine::Ref<ZoFlock>& flock : std::exchange(mFlocks, {}))
        flock->Release();
}

engine::Node* ZoFlockMan::GetRootObj()
{
    HOOK(this);
    if (!mRootObj)
    {
        mRootObj = ZoStelletUtil::NewStellet("Flock");
        ZoStelletUtil::DontDestroyOnLoad(mRootObj);
    }
    return mRootObj;
}
