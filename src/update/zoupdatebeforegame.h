#pragma once

#include "update/zoupdatewithdialog.h"

class DlgUpdateBeforeGame;

/// The first update of a run. A package without any content fetches the content of the small package, once. Every other
/// package goes on at once. After an error the application quits.
class ZoUpdateBeforeGame : public ZoUpdateWithDialog
{
public:
    static engine::Ref<ZoUpdateBeforeGame> Get();
    /// Whether there is no such updater any more.
    static bool IsEndUpdate();

    ZoUpdateBeforeGame();

    void StartUpdate() override;
    DlgUpdateBeforeGame* UpdateDialog() const;
    /// Goes on with the start-up updater, and ends this one.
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
