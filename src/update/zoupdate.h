#pragma once

#include "update/zoupdatewithdialog.h"

class DlgUpdate;
class ZoUpdateVersionMan;

/// The update at the start of the game. It stays while resources and scripts start, to show their progress, until a
/// script ends it. After an error the client starts again with the update before the game.
class ZoUpdate : public ZoUpdateWithDialog
{
public:
    static engine::Ref<ZoUpdate> Get();
    /// Whether there is no such updater any more.
    static bool IsEndUpdate();
    /// Ends an updater that has done its work, since it can't do it again. The next one is then made when it is needed.
    static void EndIfHandedOver();

    ZoUpdate();

    void PrepareResourceOnStartLogo();
    void StartUpdate() override;
    bool CheckVersionAccordingToServerVersion() override;
    DlgUpdate* UpdateDialog() const;

    // The start of the game calls these, to show its progress.
    void LoadDepBundleCallback(std::int32_t current, std::int32_t all);
    void LoadNoDepBundleCallback(std::int32_t current, std::int32_t all);
    void LoadDependAssetCallback(std::int32_t current, std::int32_t all);
    /// Shows how far the scripts' start is. Nothing happens without an updater.
    static void SetLoadGameProgerss(CUSTOM_LOAD_PROGERSS progress);
    void RefreshDlgUpdateChannelText();
    void ShowInitResErr();
    void ShowInitGameErr();

protected:
    bool CheckSkipUpdate() override;
    void OnStartUpdate() override;
    bool IsNeedCheckUpdate() override;
    void SetUpdateFinishedState() override;
    void GiveUp() override;
    void OnEndUpdate() override;

private:
    ZoUpdateVersionMan& UpdateVersionMan() const;
    engine::Ref<DlgUpdate> OpenDialog();
    void ShowInitError(const std::string& textKey);

    static engine::Ref<ZoUpdate> mInstance;
};
