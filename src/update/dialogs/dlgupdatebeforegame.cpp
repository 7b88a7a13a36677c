#include "update/dialogs/dlgupdatebeforegame.h"

#include "diagnostics/zologman.h"
#include "script/hook.h"
#include "ui/controls/widgets/zodlgtexture.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "update/zoupdatebeforegame.h"
#include "update/zoupdateutil.h"

namespace
{

const auto updateBeforeGameDialogClass =
    WrapperClass<DlgUpdateBeforeGame, DlgUpdateBase>("Zo.Update.DlgUpdateBeforeGame");

} // namespace

void DlgUpdateBeforeGame::SetInfoParam(InfoParam* param)
{
    HOOK_VOID(this, param);
    const engine::Ref<DlgUpdateBeforeGame> keep = this;
    const engine::Ref<InfoParam> shown = param;
    ZoLogMan::LogError("SetInfoParam ---->");
    if (!shown)
        return;
    SetSessionInfo(*shown);
    ZoLogMan::LogError("SetInfoParam ---->1");
    SetMessageInfo(*shown);
    ZoLogMan::LogError("SetInfoParam ---->2");
    SetBreakDataInfo(*shown);
    ZoLogMan::LogError("SetInfoParam ---->3");
    SetShowText(*shown);
    ZoLogMan::LogError("SetInfoParam ---->over");
}

std::string DlgUpdateBeforeGame::ProgressText(const InfoParam& param) const
{
    HOOK(this, param);
    if (param.Session == UpdateSession::DownLoading)
        return SizesText(param);
    return ZoUpdateUtil::GetSizeString(param.CurrentSize(), false) + " % ";
}

void DlgUpdateBeforeGame::HandOver()
{
    ZoUpdateBeforeGame::Get()->SetToUpdate();
}

void DlgUpdateBeforeGame::SetTextureForMultiPackageInReview(const Action& callback)
{
    HOOK_VOID(this, callback);
    PlayMovieTex->Hide();
    DlgUpdateBase::SetTextureForMultiPackageInReview(callback);
}

void DlgUpdateBeforeGame::OnCreate()
{
    HOOK_OVER_VOID(DlgUpdateBase::OnCreate(), this);
    DlgUpdateBase::OnCreate();
}

void DlgUpdateBeforeGame::OnRelease()
{
    HOOK_OVER_VOID(DlgUpdateBase::OnRelease(), this);
    DlgUpdateBase::OnRelease();
}

void DlgUpdateBeforeGame::OnInit()
{
    HOOK_OVER_VOID(DlgUpdateBase::OnInit(), this);
    DlgUpdateBase::OnInit();
}

void DlgUpdateBeforeGame::Close()
{
    HOOK_OVER_VOID(DlgUpdateBase::Close(), this);
    DlgUpdateBase::Close();
}
