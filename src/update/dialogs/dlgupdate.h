#pragma once

#include "update/dialogs/dlgupdatebase.h"

namespace engine
{
class RenderTexture;
}

/// The dialog of the start-up update. When the update is over it starts the game, and then shows the progress of that
/// on its total bar. Scripts can't hook it, since it is there before them.
class DlgUpdate : public DlgUpdateBase
{
public:
    static constexpr char LAYOUT[] = "Assets/Resources/Update/DlgUpdate";

    DlgUpdate();
    ~DlgUpdate() override;

    void SetInfoParam(InfoParam* param) override;
    void SetTextureForMultiPackageInReview(const Action& callback) override;
    /// Shows the channel's text again, which comes from a bundle.
    void RefreshDlgUpdateChannelText();

    void OnCreate() override;
    void OnRelease() override;
    void OnInit() override;
    /// Closes the dialog, and frees the font and the atlas of the built-in screens.
    void Close() override;

private:
    UpdateSession LastSession() const override { return UpdateSession::ToLogin; }
    bool ShowsVersionsWhileConnecting() const override { return false; }
    std::string ProgressText(const InfoParam& param) const override;
    void HandOver() override;

    void SetTotalProgress(const InfoParam& param);
    bool ShowMovieTexture();

    engine::Ref<ZoDlgLabel> LabelTotalProgress, LabelProgressDesc, ChannelShowLabel;
    engine::Ref<ZoDlgSlider> SliderTotalProgress;
    engine::Ref<ZoDlgStellet> IosReviewAnim;
    engine::Ref<engine::RenderTexture> mRenderTexture;
};
