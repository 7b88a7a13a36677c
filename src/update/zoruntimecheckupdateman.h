#pragma once

#include "engine/core/callback.h"

class ZoHttpDownloadMan;

/// Finds out, while the game runs, whether the server has a newer version.
class ZoRuntimeCheckUpdateMan : public engine::Watched
{
public:
    using Answer = engine::Callback<void(bool needUpdate, bool forceUpdate)>;

    ZoRuntimeCheckUpdateMan();
    ~ZoRuntimeCheckUpdateMan() override;

    /// There is no answer after a failure, nor to a check that a later one has replaced.
    void StartCheckUpdate(const Answer& action);
    void Update(float deltime);
    void Release();

private:
    void OnVersionFileLoaded(bool succeed);

    engine::Ref<ZoHttpDownloadMan> mHttpDownloadMan;
    Answer checkCallBack;
};
