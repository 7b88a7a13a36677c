#pragma once

#include "platform/sdk/sdkman.h"

/// What all editions do alike.
class SDKEdition : public SDKMan
{
public:
    bool IsLoginSucced() override;
    bool CanShare() override;
    std::optional<std::string> SDKCPUAbi() override;

    bool HasSDKExit() override;
    void ExitGame() override;
    void ExitGameSuccessCallBack(const std::string& msg) override;
    void ExitGameFailCallBack(const std::string& msg) override;

    /// Asks the platform whom the login token belongs to; the scripts get the answer and name the user.
    void DoRequestPlatformUserInfoByToken();
    void OnGetServerPlatformUserInfoCallback(int code, const std::string& msg);
    void SetServerPlatformUserInfo(const std::string& info_uid);

    /// Posts a payment to the platform; one of the two callbacks below follows at once.
    void PurchaseInternal(const ZoInternalPayInfo& data) override;
    void OnBuyItemInternalCallback(int code, const std::string& msg);
    void InternalPaySuccessCallBack(const std::string& msg) override;
    void InternalPayFailCallBack(const std::string& msg) override;

protected:
    /// The publisher's package is started and an account logged in; else it logs "NAME error! ..." with both flags.
    bool IsReady(const char* name, bool needsLogin = true) const;
    bool CanPurchase(const ZoPayInfo& payInfo) const;

    /// Asks whether the package has started, and logs that with the state of the login.
    void RefreshInitState();
    void MarkLoggedIn();
    /// Forgets the account, but stays logged in.
    void MarkAccountSwitched();
    /// A login answer as the log may show it: its first field is the token.
    static std::string WithoutToken(const std::string& msg);

    /// Logs the request and gives the image's full path.
    static std::string PrepareShare(const std::string& title, const std::string& summary, const std::string& imageurl);

    virtual std::string GetPlatformUserInfoPostJson();
    static std::string SignedUserInfo(const Channel& channel, const std::string& loginToken, const std::string& key);

    // What stands between a callback's name and its text in the log; the editions differ.
    const char* mArrow = "= ";
    const char* mDashes = "----";
};
