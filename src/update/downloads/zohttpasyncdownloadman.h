#pragma once

#include "engine/core/counted.h"

#include <string>
#include <vector>

class ZoHttpDownloadMan;

/// Ticks the managers that serve one download or request each, and lets them go afterwards. The engine's root holds it.
class ZoHttpAsyncDownLoadMan : public engine::Counted
{
public:
    /// A new manager in the root's list; throws without a root.
    static engine::Ref<ZoHttpDownloadMan> GetGlobalAsyncDownLoadMan(const std::string& path);
    /// Nobody who still waits is called back.
    static void ReleaseGlobalAsyncDownLoadMan();

    ZoHttpAsyncDownLoadMan();
    ~ZoHttpAsyncDownLoadMan() override;

    engine::Ref<ZoHttpDownloadMan> GetAsyncHttpDownLoadMan(const std::string& path);
    std::size_t Count() const { return mAsyncLoadList.size(); }
    void Tick();
    void Release();

private:
    std::vector<engine::Ref<ZoHttpDownloadMan>> mAsyncLoadList;
};
