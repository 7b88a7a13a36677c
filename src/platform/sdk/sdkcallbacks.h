#pragma once

/// The callbacks of the channel SDK. The host calls each one by its name, with one text.
#define SDK_ANSWERED_CALLBACKS(X)                                                                                      \
    X(InitSuccessCallBack)                                                                                             \
    X(InitFailCallBack)                                                                                                \
    X(LoginSuccessCallBack)                                                                                            \
    X(LoginFailCallBack)                                                                                               \
    X(CreateScreenshot)                                                                                                \
    X(BatterCallBack)

/// Callbacks that do nothing unless an edition overrides them.
#define SDK_SILENT_CALLBACKS(X)                                                                                        \
    X(ShareInitSuccessCallBack)                                                                                        \
    X(ShareInitFailCallBack)                                                                                           \
    X(PaySuccessCallBack)                                                                                              \
    X(PayFailCallBack)                                                                                                 \
    X(InternalPaySuccessCallBack)                                                                                      \
    X(InternalPayFailCallBack)                                                                                         \
    X(BillingFinishPurchaseSuccessCallBack)                                                                            \
    X(BillingFinishPurchaseFailCallBack)                                                                               \
    X(LogoutSuccessCallBack)                                                                                           \
    X(LogoutFailCallBack)                                                                                              \
    X(ExitGameSuccessCallBack)                                                                                         \
    X(ExitGameFailCallBack)                                                                                            \
    X(ShareSuccessCallBack)                                                                                            \
    X(ShareFailCallBack)                                                                                               \
    X(ShareCancelCallBack)                                                                                             \
    X(BillingInitSuccessCallBack)                                                                                      \
    X(BillingInitFailCallBack)                                                                                         \
    X(BillingGetProductSuccessCallBack)                                                                                \
    X(BillingGetProductFailCallBack)                                                                                   \
    X(LineMaintenanceCallBack)                                                                                         \
    X(SwitchAccountSuccessCallBack)                                                                                    \
    X(SwitchAccountFailCallBack)                                                                                       \
    X(QueryProductSuccessCallBack)                                                                                     \
    X(QueryProductFailCallBack)                                                                                        \
    X(ServerOldUserSuccessCallBack)                                                                                    \
    X(ServerOldUserFailCallBack)                                                                                       \
    X(ServerSuccessCallBack)                                                                                           \
    X(ServerFailCallBack)                                                                                              \
    X(CommendServerSuccessCallBack)                                                                                    \
    X(CommendServerFailCallBack)                                                                                       \
    X(ReportSelectServerSuccessCallBack)                                                                               \
    X(ReportSelectServerFailCallBack)                                                                                  \
    X(GiftBagSuccessCallBack)                                                                                          \
    X(GiftBagFailCallBack)                                                                                             \
    X(TranslationSuccessCallBack)                                                                                      \
    X(TranslationFailCallBack)                                                                                         \
    X(FetchClientIPCallBack)                                                                                           \
    X(FetchTimeStampCallBack)                                                                                          \
    X(FetchRealTimeStampCallBack)                                                                                      \
    X(ConnectServerSuccessCallBack)                                                                                    \
    X(ConnectServerFailCallBack)                                                                                       \
    X(ErrorReportCallBack)                                                                                             \
    X(CrossServerSuccessCallBack)                                                                                      \
    X(CrossServerFailCallBack)                                                                                         \
    X(AccountUpgradeSuccessCallBack)                                                                                   \
    X(AccountUpgradeFailCallBack)                                                                                      \
    X(GetNoticeDataSuccessCallBack)                                                                                    \
    X(GetNoticeDataFailCallBack)                                                                                       \
    X(EnterServerSuccessCallBack)                                                                                      \
    X(EnterServerFailCallBack)                                                                                         \
    X(GetVipLevelSuccessCallBack)                                                                                      \
    X(GetVipLevelFailCallBack)                                                                                         \
    X(SelectServerSuccessCallback)                                                                                     \
    X(SelectServerFailCallback)                                                                                        \
    X(BrenuRefreshBindInfoCallBack)                                                                                    \
    X(BindEmailSuccessCallBack)                                                                                        \
    X(BindEmailFailCallBack)                                                                                           \
    X(BindMobileFailCallBack)                                                                                          \
    X(BindMobileSuccessCallBack)                                                                                       \
    X(RefreshBindInfoSuccessCallBack)                                                                                  \
    X(RefreshBindInfoFailCallBack)                                                                                     \
    X(BrenuClaimRewardSuccessCallBack)                                                                                 \
    X(BrenuClaimRewardFailCallBack)                                                                                    \
    X(Touch3DCallBack)                                                                                                 \
    X(Touch3DCancelCallBack)                                                                                           \
    X(QueryGoodsSuccessCallBack)                                                                                       \
    X(QueryGoodsFailCallBack)                                                                                          \
    X(ShareForThirdPartySuccessCallBack)                                                                               \
    X(ShareForThirdPartyFailCallBack)                                                                                  \
    X(InitTollenSDKForAndroid)                                                                                         \
    X(onRequestPermissionsResult)
