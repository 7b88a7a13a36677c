#pragma once

#include "resources/assethold.h"
#include "ui/dialog/object/zowivelobject.h"
#include "ui/dialog/panel/zodlgchild.h"
#include "ui/dialog/settings/dlgpanelsetting.h"

class ZoDlgBackground;
class ZoDlgButton;
class ZoDlgTexture;
namespace engine
{
struct Gesture;
class UIAnchor;
} // namespace engine

/// One screen of the user interface, made from one layout. It is its own parent dialog and its own panel, and it
/// releases all wrappers that were made under it. Any event may reach a script that shows, hides or closes it again.
class ZoDlgPanel : public ZoDlgChild, public ZoDlgIObjectContainer
{
public:
    using Dialogs = std::vector<engine::Ref<ZoDlgChild>>;
    using UIPanels = std::vector<engine::Ref<engine::UIPanel>>;
    using Anchors = std::vector<engine::Ref<engine::UIAnchor>>;

    static constexpr char DLG_BACK_GROUND_NAME[] = "DlgBackground";

    engine::Ref<ZoDlgButton> BackButton, CloseButton;

    ZoDlgPanel();
    ~ZoDlgPanel() override;

    // These make a dialog, which does not show yet. They log an error and return null when its layout or its class is
    // of no use.
    static engine::Ref<ZoDlgPanel> CreateInstance(const std::string& panelName, bool fromLua, bool isLua3DPanel);
    /// Takes the layout from the first folder for this device and channel that has it.
    static engine::Ref<ZoDlgPanel> CreateInstance(const Type* type, const std::string& panelName, bool fromLua);
    static engine::Ref<ZoDlgPanel> CreateInstance(const Type* type, const std::string& panelPathRoot,
                                                  const std::string& panelName, bool fromLua, bool fromBundle,
                                                  bool showLog);
    // These two take a path without ".prefab": that of an asset, and one among the built-in resources.
    template <class T>
    static engine::Ref<T> CreateInstance(const std::string& panelPath, bool fromLua)
    {
        return engine::Cast<T>(CreateFromPath(engine::TypeOf<T>(), panelPath, fromLua, true));
    }
    template <class T>
    static engine::Ref<T> CreateFromResource(const std::string& panelPath)
    {
        return engine::Cast<T>(CreateFromPath(engine::TypeOf<T>(), panelPath, false, false));
    }
    /// The dialog of that name whose creation events are running now; null when there is none.
    static ZoDlgPanel* FindInCreation(const std::string& panelName);

    // What it is
    using ZoDlgObjectBase::name;
    std::string name() const override;
    const std::string& PanelName() const { return mPanelName; }
    const std::string& PrefabPath() const { return mPrefabPath; }
    DlgPanelSetting* mSetting() const { return Wrapped<DlgPanelSetting>(); }
    engine::UIPanel* Panel() const { return mPanel; }
    bool IsFromLua() const override { return ZoDlgObject::IsFromLua(); }
    void SetFromLua(bool fromLua) override;
    bool WithBackground() const;
    bool WithDefaultAnim() const;
    bool IsPanelUseCache() const;
    bool IsPanelNerverDestroy() const;
    bool IsOpenAnimDialogOnClose() const;
    float LastCacheTimeStamp = 0; // when it entered the cache, in real seconds

    // Its life
    UIShowState ShowState() const;
    /// Whether the dialog shows; false as soon as its hide tween begins.
    bool IsShow() const override;
    /// Whether the dialog is closed, or will be once its hide tween has ended. A show or a hide in that time takes the
    /// close back.
    bool IsClosed() const override;
    bool IsInCreation() const { return std::ranges::count(msInCreation, this) > 0; }
    bool IsWaitingToClose() const { return mWaitToClose; }
    bool IsClosing() const { return mIsClosing; }
    /// Whether the dialog's node is destroyed, or will be at the end of the frame.
    bool IsGone() const;
    /// Shows the dialog and its sub-dialogs, and plays its open tween; false when it is closed or the exclusion rules
    /// refuse it.
    bool ActiveShow(bool isActiveShow) override;
    void TryInit();
    void PanelShowTweenOnFinish();
    void Hide() override;
    void PlayHide();
    void PanelHideTweenOnFinish();
    virtual void RealHide();
    void Close() override;
    void CloseImmediately();
    void RealClose();
    void SetDestroy();
    /// Switches the dialog's node on or off. A dialog that uses the cache is parked and brought back instead.
    void ActiveObj(bool isActive, bool showErrorLog = false) override;

    // Sub-dialogs
    const Dialogs& GetDialogs() const;
    /// The sub-dialogs whose nodes are active.
    Dialogs GetShownDialogs() const;
    /// The sub-dialog whose node has that name; null when there is none.
    ZoDlgChild* GetDlgDialog(const std::string& dlgName) const;
    /// The sub-dialog of that class with that setting; without a setting the first of that class.
    template <class T>
    T* GetDlgChild(const DlgChildSetting* childSetting = nullptr) const
    {
        return dynamic_cast<T*>(GetDlgChild(engine::TypeOf<T>(), childSetting));
    }
    ZoDlgChild* GetDlgChild(const Type& type, const DlgChildSetting* childSetting) const;
    /// Takes a sub-dialog out of the list. It is neither hidden nor closed.
    void RemoveDialog(const ZoDlgChild* dlgBase);
    template <class T>
    engine::Ref<T> RemoveDialog()
    {
        engine::Ref<T> dlg = GetDlgChild<T>();
        RemoveDialog(dlg.Get());
        return dlg;
    }
    /// The dialog itself or its first sub-dialog that this camera draws; null when there is none.
    ZoDlgChild* GetDialogByLayer(DlgCamLayer layer);
    /// Whether this camera draws the dialog or one of its sub-dialogs.
    bool ContainsLayer(DlgCamLayer layer);

    // What stands on its layout
    /// The toolkit's panels on the layout; null before the dialog is created and after its layout is let go.
    const UIPanels* GetUIPanels() const;
    void AddUIPanel(engine::UIPanel* panel);
    void RemoveUIPanel(engine::UIPanel* panel);
    void AddWivelObject(ZoWivelObject* wrapper);
    void RemoveWivelObject(const ZoWivelObject* wrapper) { childWivelObjects.Remove(wrapper); }
    const std::vector<engine::Ref<ZoWivelObject>>& WivelObjects() const { return childWivelObjects.All(); }
    /// Switches all that the layout does by itself in each frame, for a dialog that stands still.
    void SetIsUpdate(bool isUpdate);
    void EnableUIAnchors(bool isEnable);
    void SetUpdateUIPanels(bool isUpdate);
    virtual void SetUIAnchorTarget(engine::UIAnchor* anchor);
    /// Finds the setting of that class at a path below, and returns the wrapper that it has already.
    ZoDlgObject* FindDlgObjectByPath(const std::string& path, const std::string& csTypeName, bool showFindErrorLog);
    std::vector<engine::Ref<engine::UITweener>> GetDefaultTweens() const;
    /// A check for layout authors: logs an error and returns false when an open tween would never end.
    bool CheckDefaultTween() const;
    /// Puts a layout of the folder "DynWidget" under the dialog's node and wraps it. T is the setting on that layout's
    /// root.
    template <class T>
    engine::Ref<ZoDlgObject> CreateWidget(const std::string& name)
    {
        return CreateWidget(engine::TypeOf<T>(), name);
    }
    void ReleaseWidget(const std::string& name);

    // Depth and cameras
    UIDepthType PanelDepth() const;
    /// The depth of the dialog's root panel; -1 without one.
    int UIPanelDepth() const;
    /// Whether it shows, or only the rules keep it away, so that it comes back to the depth that it has.
    bool HoldsItsDepth() const;
    /// Puts the dialog above all others in a band of depths.
    void ChangeDepth(UIDepthType depth);
    void ForceChangeLayer();
    void SetCustomDepthPanelsDepth(bool isOnShow);
    void ChangeCustomDepthPanelsDepth();
    void SetCameraLayer(DlgCamLayer cameraLayer) override;
    void ResetCameraLayer() override;

    // The focus: of all shown dialogs with a background, only the top one shows its background.
    void Focus(bool isFocus);
    bool IsOnFocus() const;
    virtual void OnFocus();
    virtual void OnUnfocus();
    void HandleBackground(bool isFocus);
    void HideOtherBackgrounds();
    void ShowBackground(bool isShow);
    bool IsShowBackground() const;

    // The scene behind it
    void EnableBackgroundEffect(bool isEnable);
    void RealEnableBackgroundEffect(bool isEnable);
    void ChangeSceneSoundVolume(bool isChange);

    // Touches outside it
    bool IsEnableOuterAreaEvent() const;
    bool ExceptCollider() const;
    /// Lets a touch outside the dialog close it.
    void EnableOuterAreaEvent(bool isEnable);
    void RegisterOuterAreaEvent(bool isRegister);
    void On_TouchStart(const engine::Gesture& gesture);
    bool IsClickOnOuterArea(const engine::vec2& fingerPos) const;
    static bool IsMaxDepthPanelEnableOuterArea(const ZoDlgPanel* panel);
    /// Closes the dialog, unless its script objects.
    virtual void OnClickOuterArea();

    // Its events
    /// Binds the dialog to its layout. A second call is refused and logged.
    void Create(ZoDlgObjectBase* parent, Component* component) override;
    /// Runs the creation events. A close that a script asks for meanwhile is done at the end.
    void CreateInternal(ZoDlgObjectBase* parent) override;
    void InitStelletState() override;
    void OnCreateInternal() override;
    void OnPostCreateInternal() override;
    void Reset() override;
    void TryOnPreInit() override;
    void TryOnPostInit() override;
    void OnShow() override;
    void OnPostInit() override;
    void OnHide() override;
    void Update() override;
    void OnRelease() override;
    void LoadTextures();
    void OnEachTextureLoaded(ZoDlgTexture* texture);
    virtual void OnTexturesLoaded();
    // These two do nothing for a dialog with a script table, which handles the buttons itself.
    virtual void BackButtonOnClick();
    virtual void CloseButtonOnClick();
    virtual void OnEachAnchorUpdated();
    void ScreenSizeChanged();
    virtual void OnPanelScreenSizeChanged();

private:
    static engine::Ref<ZoDlgPanel> CreateFromPath(const Type& type, const std::string& panelPath, bool fromLua,
                                                  bool fromBundle);
    engine::Ref<ZoDlgObject> CreateWidget(const Type& settingType, const std::string& name);
    void Localize();
    void CreateBackground();
    void CollectToolkitParts();
    void CreateButtons();
    void CreateDialogs();
    void ApplyCustomDepth(const DlgPanelSetting::CustomDepthPanelSetting& entry);

    void PlayOpen(bool isActiveShow);
    void HoldLateParts(bool isHeld);
    void StopDefaultTweens();
    void StopTweensAt(UIDefaultTweenID id, float factor);
    void TakeHideBack();
    /// For a dialog that is leaving, so that the next one, which may get its depth, lies above all of it.
    void KeepPartsTogether(bool isLeaving);
    bool BeginClose();
    void DropPendingClose();
    /// Whether the layout stays for the next opening: its setting asks for that, and the dialog stands in the manager's
    /// cache.
    bool KeepsLayout() const;
    /// Ends what the dialog does to the rest of the screen, whatever its settings say by now.
    void LeaveScreen();
    void ReleaseLayout();

    static inline std::vector<ZoDlgPanel*> msInCreation;
    static inline DlgLink msLastLeaving;
    static inline int msOuterTouchFrame = -1, msOuterTouchDepth = -1; // of the last dialog that was touched outside

    std::string mPanelName, mPrefabPath;
    AssetHold mLayout;
    std::multimap<std::string, AssetHold> mWidgetLayouts;

    // Found once on a layout, and kept in the cache.
    engine::Ref<engine::UIPanel> mPanel;
    std::optional<UIPanels> mUIPanels;
    std::optional<Anchors> mUIAnchors;
    std::optional<std::vector<engine::Ref<DlgChildSetting>>> mChildSettings;
    std::optional<std::vector<engine::Ref<engine::UITweener>>> mDefaultTweens;
    engine::Ref<ZoDlgBackground> mBackground;
    bool mIsLocalized = false;

    // Made anew for each opening.
    Dialogs mDlgs;
    OwnedObjects<ZoWivelObject> childWivelObjects;
    std::vector<engine::Ref<ZoDlgTexture>> mLoadTextures;
    int mToLoadTexturesCount = 0;
    std::vector<DlgLink> mHandledBgPanels; // whose backgrounds it has hidden

    UIShowState mShowState = UIShowState::None;
    std::vector<engine::Ref<engine::UITweener>> mOpenTweens; // of the last show, which may outlast their play
    float mCurHideTime = 0;
    int mHideEvents = 0; // so that a step can tell that a script has hidden it meanwhile
    bool mIsFirstShow = true, mIsOnFocus = false, mHasOpenTween = false, mHasHideTween = false;
    bool mWaitToClose = false, mWasRegistered = false, mIsClosing = false, mClosesAfterCreation = false;

    bool mIsOuterAreaEventRegistered = false, mIsSoundLowered = false;
    bool mIsBeginBackgroundEffectShowDealy = false;
    float mCurBackgroundEffectShowDealyTime = 0, mTotalBackgroundEffectShowDealyTime = 0;
};

/// A dialog that the 3D camera draws. Its anchors keep the targets that the layout gives them.
class ZoDlg3DPanel : public ZoDlgPanel
{
public:
    void ResetCameraLayer() override;
    void SetUIAnchorTarget(engine::UIAnchor* anchor) override;
};

/// The base of the dialogs that are built into the client. Showing and hiding it only switches its node, without
/// exclusion rules and tweens.
class ZoDlgResourcePanel : public ZoDlgPanel
{
public:
    using ZoDlgObjectBase::Show;
    bool Show() override;
    void Hide() override;
    void HandleOnShowInCreate() override;
};
