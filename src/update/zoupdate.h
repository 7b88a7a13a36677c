#pragma once

#include "update/zoupdatewithdialog.h"

class DlgUpdate;
class ZoUpdateVersionMan;

/// The patch at the start of the game. It stays while resources and scripts start, to show how far they are, until a
/// script ends it. After an error the client begins again with the update before the game.
class ZoUpdate : public ZoUpdateWithDialog
{
public:
    static engine::Ref<ZoUpdate> Get();
    /// Whether there is none.
    static bool IsEndUpdate();
    /// One that has done its work cannot do it again: it makes room for the next.
    static void EndIfHandedOver();

    ZoUpdate();

    void PrepareResourceOnStartLogo();
    void StartUpdate() override;
    bool CheckVersionAccordingToServerVersion() override;
    DlgUpdate* UpdateDialog() const;

    // What the start of the game tells it.
    void LoadDepBundleCallback(std::int32_t current, std::int32_t all);
    void LoadNoDepBundleCallback(std::int32_t current, std::int32_t all);
    void LoadDependAssetCallback(std::int32_t current, std::int32_t all);
    /// Nothing without an updater.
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
