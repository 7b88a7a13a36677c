#include "update/downloads/zohttpasyncdownloadman.h"

#include "frame/zoengineroot.h"
#include "update/downloads/zohttpdownloadman.h"

using engine::Ref;

ZoHttpAsyncDownLoadMan::ZoHttpAsyncDownLoadMan() = default;
ZoHttpAsyncDownLoadMan::~ZoHttpAsyncDownLoadMan() = default;

Ref<ZoHttpDownloadMan> ZoHttpAsyncDownLoadMan::GetGlobalAsyncDownLoadMan(const std::string& path)
{
    HOOK(path);
    if (!ZoEngineRoot::AysnDownLoadMan())
        ZoEngineRoot::AysnDownLoadMan(engine::Make<ZoHttpAsyncDownLoadMan>());
    return ZoEngineRoot::AysnDownLoadMan()->GetAsyncHttpDownLoadMan(path);
}

void ZoHttpAsyncDownLoadMan::ReleaseGlobalAsyncDownLoadMan()
{
    HOOK_VOID();
    if (const Ref<ZoHttpAsyncDownLoadMan> global(ZoEngineRoot::AysnDownLoadMan()); global)
    {
        ZoEngineRoot::AysnDownLoadMan(nullptr);
        global->Release();
    }
}

Ref<ZoHttpDownloadMan> ZoHttpAsyncDownLoadMan::GetAsyncHttpDownLoadMan(const std::string& path)
{
    HOOK(this, path);
    return mAsyncLoadList.emplace_back(engine::Make<ZoHttpDownloadMan>(path));
}

void ZoHttpAsyncDownLoadMan::Tick()
{
    HOOK_VOID(this);
    const Ref<ZoHttpAsyncDownLoadMan> keep = this;
    // Those that callbacks add wait for the next tick: one that asks again whenever it fails must not hold the frame.
    for (const Ref<ZoHttpDownloadMan>& manager : std::vector(mAsyncLoadList))
    {
        if (manager->IsSpent())
        {
            std::erase(mAsyncLoadList, manager);
            manager->Release();
        }
        else if (manager->AsyncState != ASYNC_DOWN_LOAD_STATE::NONE)
            manager->Tick();
    }
}

void ZoHttpAsyncDownLoadMan::Release()
{
    HOOK_VOID(this);
    for (const Ref<ZoHttpDownloadMan>& manager : std::exchange(mAsyncLoadList, {}))
        manager->Release();
}
