#pragma once

#include "update/zoupdatewithdialog.h"

class DlgUpdateBeforeGame;

/// The first update of a run: a package without any content fetches the small package's, once. All other packages
/// pass at once. After an error the application quits.
class ZoUpdateBeforeGame : public ZoUpdateWithDialog
{
public:
    static engine::Ref<ZoUpdateBeforeGame> Get();
    /// Whether there is none.
    static bool IsEndUpdate();

    ZoUpdateBeforeGame();

    void StartUpdate() override;
    DlgUpdateBeforeGame* UpdateDialog() const;
    /// Hands over to the start-up updater, and ends.
    void SetToUpdate();

protected:
    bool UseDefaultDir() const override;
    bool ExistDownloadFinishMark() override;

    bool CheckSkipUpdate() override;
    bool NeedPrepareVersionFile() const override;
    void OnStartUpdate() override;
    void SetDownloadBundleEnd() override;
    void GiveUp() override;
    void OnEndUpdate() override;

private:
    static engine::Ref<ZoUpdateBeforeGame> mInstance;
};
