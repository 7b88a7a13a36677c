#pragma once

#include "update/dialogs/dlgupdatebase.h"

/// The dialog of the update before the game. It ends the update when that is over. It has no total bar.
class DlgUpdateBeforeGame : public DlgUpdateBase
{
public:
    static constexpr char LAYOUT[] = "Assets/Resources/Update/DlgUpdateBeforeGame";

    void SetInfoParam(InfoParam* param) override;
    void SetTextureForMultiPackageInReview(const Action& callback) override;

    void OnCreate() override;
    void OnRelease() override;
    void OnInit() override;
    void Close() override;

private:
    UpdateSession LastSession() const override { return UpdateSession::ToUpdate; }
    bool ShowsVersionsWhileConnecting() const override { return true; }
    std::string ProgressText(const InfoParam& param) const override;
    void HandOver() override;
};
