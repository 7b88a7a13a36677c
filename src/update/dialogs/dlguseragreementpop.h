#pragma once

#include "ui/dialog/panel/zodlgpanel.h"

class DlgUserAgreementPopSetting : public DlgPanelSetting
{
public:
    engine::Ref<DlgButton> BtnAccept, BtnReject;

    DlgUserAgreementPopSetting();
    ~DlgUserAgreementPopSetting() override;
    void Describe(engine::Fields& f) override;
};

/// Asks the player to accept the user agreement, without which the channel SDK may not start.
class DlgUserAgreementPop : public ZoDlgResourcePanel
{
public:
    static constexpr char LAYOUT[] = "Assets/Resources/Update/DlgUserAgreementPop";

    DlgUserAgreementPop();
    ~DlgUserAgreementPop() override;

    void OnCreate() override;
    void OnInit() override;
    void OnClickOK();
    /// Quits the application.
    void OnClickCancel();

private:
    engine::Ref<ZoDlgButton> _BtnAccept, _BtnReject;
};
