#pragma once

#include "engine/core/counted.h"

#include <string>
#include <vector>

class ZoHttpDownloadMan;

/// Ticks the download managers that serve a single download or request, and frees them afterwards. The engine's root
/// holds it.
class ZoHttpAsyncDownLoadMan : public engine::Counted
{
public:
    /// Makes a new manager in the root's list. It throws without a root.
    static engine::Ref<ZoHttpDownloadMan> GetGlobalAsyncDownLoadMan(const std::string& path);
    /// Ends all of them. Callbacks that still wait never come.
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
