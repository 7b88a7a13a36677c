#pragma once

#include "engine/core/callback.h"

class ZoHttpDownloadMan;

/// Asks, while the game runs, whether the server has a newer version.
class ZoRuntimeCheckUpdateMan : public engine::Watched
{
public:
    using Answer = engine::Callback<void(bool needUpdate, bool forceUpdate)>;

    ZoRuntimeCheckUpdateMan();
    ~ZoRuntimeCheckUpdateMan() override;

    /// Asks the server. The callback doesn't come after a failure, nor when a later check has taken the place of this
    /// one.
    void StartCheckUpdate(const Answer& action);
    void Update(float deltime);
    void Release();

private:
    void OnVersionFileLoaded(bool succeed);

    engine::Ref<ZoHttpDownloadMan> mHttpDownloadMan;
    Answer checkCallBack;
};
