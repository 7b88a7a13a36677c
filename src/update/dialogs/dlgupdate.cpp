/*
 * Adds a total progress bar, a channel text and a background movie to the base update dialog. Each
 * report comes in through SetInfoParam, which tries the movie first, then goes through the
 * session, message and text steps, and sets the total bar last. The movie's texture is fetched
 * once and kept in mRenderTexture. The channel text is separate from the reports and changes only
 * in OnInit and RefreshDlgUpdateChannelText.
 */
#include "update/dialogs/dlgupdate.h"

#include "audio/video/zomovie.h"
#include "devtools/console/zoruntimeconsole.h"
#include "engine/rendering/assets/rendertexture.h"
#include "engine/services/text.h"
#include "engine/widgets/sprites/uisprite.h"
#include "frame/zoengineutil.h"
#include "frame/zomainframe.h"
#include "platform/sdk/sdkman.h"
#include "ui/controls/input/zodlgslider.h"
#include "ui/controls/widgets/zodlglabel.h"
#include "ui/controls/widgets/zodlgtexture.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/object/zodlgstellet.h"
#include "update/dialogs/dlgupdatesetting.h"
#include "update/dialogs/settingorempty.h"
#include "update/zoupdateutil.h"

namespace
{

const auto updateDialogClass = WrapperClass<DlgUpdate, DlgUpdateBase>("Zo.Update.DlgUpdate");

/// The text for this channel, or else the one for all channels.
std::string ChannelText()
{
    const std::string key = "UPDATE_CHANNEL_TEXT";
    if (SDKMan* const sdk = ZoEngineUtil::IsUseChannelSDK() ? SDKMan::GetInstance() : nullptr)
    {
        // Channel "12" with gid "3" gives UPDATE_CHANNEL_TEXT_12_3; without a gid the key ends in
        // an underscore.
        const std::string own = key + "_" + sdk->GetChannelID() + "_" + sdk->GetGid().value_or("");
        const std::string text = ZoUpdateUtil::GetUpdateText(own).value_or("");
        // A result equal to the key counts as missing too, and the common text is used.
        if (!text.empty() && text != own) // a database has the empty text for a missing key
            return text;
    }
    return ZoUpdateUtil::GetUpdateText(key).value_or("");
}

// Gives null as soon as the sprite, its atlas or the atlas's material is missing, so the caller
// has one check to make.
engine::Texture* AtlasTextureOf(const engine::UISprite* sprite)
{
    const engine::UIAtlas* const atlas = sprite ? sprite->atlas() : nullptr;
    return atlas && atlas->spriteMaterial ? atlas->spriteMaterial->MainTexture() : nullptr;
}

} // namespace

DlgUpdate::DlgUpdate() = default;
DlgUpdate::~DlgUpdate() = default;

void DlgUpdate::OnCreate()
{
    DlgUpdateBase::OnCreate();
    const auto setting = SettingOrEmpty<DlgUpdateSetting>(*this);
    LabelTotalProgress = MakeWrapper<ZoDlgLabel>(this, setting->LabelTotalProgress.Get());
    LabelProgressDesc = MakeWrapper<ZoDlgLabel>(this, setting->LabelProgressDesc.Get());
    ChannelShowLabel = MakeWrapper<ZoDlgLabel>(this, setting->ChannelShowLabel.Get());
    SliderTotalProgress = MakeWrapper<ZoDlgSlider>(this, setting->SliderTotalProgress.Get());
    IosReviewAnim = ZoDlgStellet::Of(this, setting->IosReviewAnim);
}

void DlgUpdate::OnInit()
{
    DlgUpdateBase::OnInit();
    ChannelShowLabel->text("");
}

void DlgUpdate::OnRelease()
{
    DlgUpdateBase::OnRelease();
    // This is also the first condition for starting the movie in ShowMovieTexture.
    if (ZoUpdateUtil::IsNeedPrepareMovieInIphone())
        ZoMovie::GetInstance().Release();
}

void DlgUpdate::Close()
{
    // The font and the atlas are looked up while the widgets are still there, and the Refs keep
    // both past the base Close. Unloading waits until the dialog has closed, and from then on only
    // these locals are used, no member.
    const auto* const label = LabelCenterNotice->Wrapped<engine::UILabel>();
    const engine::Ref<engine::Font> font = label ? label->trueTypeFont() : nullptr;
    const engine::Ref<engine::Texture> atlas =
        AtlasTextureOf(Updating->GetComponentInChildren<engine::UISprite>(true, true));
    DlgUpdateBase::Close();
    if (font && !ZoRuntimeConsole::GetInstance()->AlreadyShowDebugConsole()) // which writes with it too
        font->Unload();
    if (atlas)
        atlas->Unload();
}

void DlgUpdate::SetInfoParam(InfoParam* param)
{
    if (!param)
        return;
    // The steps below may cause the dialog or the parameter to be released, so both are held until
    // the last step has run.
    const engine::Ref<DlgUpdate> keep = this;
    const engine::Ref<InfoParam> shown = param;
    ShowMovieTexture();
    SetSessionInfo(*shown);
    SetMessageInfo(*shown);
    SetBreakDataInfo(*shown);
    SetShowText(*shown);
    SetTotalProgress(*shown);
}

std::string DlgUpdate::ProgressText(const InfoParam& param) const
{
    return param.Session == UpdateSession::DownLoading ? "(" + SizesText(param) + ")" : "";
}

void DlgUpdate::HandOver()
{
    if (ZoMainFrame* const frame = ZoMainFrame::Get())
        frame->StartInit();
}

void DlgUpdate::SetTotalProgress(const InfoParam& param)
{
    const float percent = param.GetTotalProgress();
    // Rounding down keeps 99.9 at 99, so 100 appears only at the end. The slider takes a fraction:
    // 45.7 gives "45 % " on the label and 0.457 on the slider.
    LabelTotalProgress->text(engine::Fixed(std::floor(percent), 0) + " % ");
    SliderTotalProgress->value(percent / 100);
    LabelProgressDesc->text("");
}

void DlgUpdate::RefreshDlgUpdateChannelText()
{
    ChannelShowLabel->text(ChannelText());
}

void DlgUpdate::SetTextureForMultiPackageInReview(const Action& callback)
{
    if (!ShowMovieTexture())
        PlayMovieTex->Hide();
    DlgUpdateBase::SetTextureForMultiPackageInReview(callback);
}

// Returns true only for the call that puts the movie up. Later calls find mRenderTexture set and
// return false, so repeated reports don't restart the movie. If there is no texture yet, the
// member stays null and the next call tries again.
bool DlgUpdate::ShowMovieTexture()
{
    if (!ZoUpdateUtil::IsNeedPrepareMovieInIphone() || !ZoEngineUtil::IsShowReviewBackground() || mRenderTexture)
        return false;
    mRenderTexture = ZoUpdateUtil::GetUpdateRenderTexture();
    if (!mRenderTexture)
        return false;
    PlayMovieTex->Show();
    PlayMovieTex->mainTexture(mRenderTexture);
    PlayMovieTex->Snap();
    ZoMovie::GetInstance().ReStartMoive();
    return true;
}
