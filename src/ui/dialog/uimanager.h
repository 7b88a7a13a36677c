#pragma once

#include "ui/dialog/panel/dlgpanelmapping.h"
#include "ui/dialog/panel/zodlgpanel.h"

class DlgLocalizeMan;
class EffectRes;
class UIEffectManager;
class UIRejectMan;
class UISoundMan;

/// Opens and closes dialogs by name. A name is open, or waits closed in the cache, or is unknown; further instances of
/// an open dialog belong to the scripts that asked for them.
class UIManager : public engine::Watched
{
public:
    using Names = std::vector<std::string>;
    using Panels = std::vector<engine::Ref<ZoDlgPanel>>;

    static constexpr int UIVersion = 1;
    static inline bool CheckUIPreabMode = false; // only scripts read it

    UIManager();
    ~UIManager() override;

    /// The manager, which the first call makes.
    static UIManager& Instance();
    static void ReleaseInstance();
    /// Loads the exclusion rules and the texts of fixed labels; false when there are no rules.
    bool Init();
    /// Gives the manager its script table, whose "_AddDialogData" and "_RemoveDialogData" are called for every dialog
    /// that is registered and unregistered.
    void SetLuaTable(script::Table table);
    void ReleaseLua();
    /// Empties all caches and lets go of the script table. Open dialogs stay open.
    void Reset();
    void Release();
    static void ClearAllCache();
    void LateUpdate();
    void OnDeviceOrientationChanged();

    // Dialogs by name
    /// Shows the dialog of that name, which is made unless it is open already; null when there is no usable layout.
    /// `allowMulti` makes one more in any case, `fromLua` gives it to the script of that name, and `isLua3DPanel` has
    /// the 3D camera draw it.
    engine::Ref<ZoDlgPanel> OpenDialog(const std::string& dlgName, bool allowMulti, bool fromLua, bool isLua3DPanel);
    /// Closes a dialog after its hide tween, or at once.
    void CloseDialog(const std::string& dlgName, bool closeImmediately);
    void HideDialog(const std::string& dlgName);
    void CloseAllDialog();
    /// Closes all dialogs at once, but for those in a list of names.
    void CloseAllDialogBut(const Names& butDialogs);
    /// Does nothing unless a hot fix gives it work.
    void CloseAll();
    /// The open dialog of that name, shown or not; null when there is none.
    ZoDlgPanel* GetDlgPanel(const std::string& dlgName) const;
    /// The closed dialog of that name that waits in the cache; null when there is none.
    ZoDlgPanel* GetClosedDialog(const std::string& dlgName) const;
    /// The names of the open dialogs, and with `includeClosed` of those in the cache.
    Names GetAllExistDialogNames(bool includeClosed) const;
    Panels GetAllShownPanels() const;

    /// The registered dialog of that name; null once it is closed, or waits for its hide tween to be closed.
    ZoDlgPanel* GetDialog(const std::string& dlgName) const;
    void ShowDialog(const std::string& dlgName);

    // By a class that DlgPanelMapping knows
    template <class T>
    T* GetDialog() const
    {
        return dynamic_cast<T*>(GetDialog(DlgPanelMapping::GetNameByType<T>()));
    }
    template <class T>
    engine::Ref<T> OpenDialog(bool allowMulti = false)
    {
        return engine::Cast<T>(OpenDialog(DlgPanelMapping::GetNameByType<T>(), allowMulti, false, false));
    }
    template <class T>
    void ShowDialog()
    {
        if (GetDialog<T>())
            ShowDialog(DlgPanelMapping::GetNameByType<T>());
    }
    template <class T>
    void HideDialog()
    {
        if (const engine::Ref<ZoDlgPanel> dlg = GetDialog<T>())
            dlg->Hide();
    }
    template <class T>
    void CloseDialog()
    {
        CloseDialog(DlgPanelMapping::GetNameByType<T>(), false);
    }

    // The registry of open dialogs. A dialog that could not be made is entered too, as null.
    void AddDialogData(const std::string& dlgName, ZoDlgPanel* dlgPanel);
    /// Takes a dialog out of the registry, if it is the instance that stands there, and puts it into the cache if it
    /// uses that.
    void RemoveDialogData(const std::string& dlgName, ZoDlgPanel* dlgPanel);
    void LuaAddDialogData(const std::string& dlgName, ZoDlgPanel* dlgPanel);
    void LuaRemoveDialogData(const std::string& dlgName);

    // The cache of closed dialogs. While it is switched off, nothing in it is released.
    bool IsPanelCacheEnable() const;
    void EnablePanelCache(bool isPanelCacheEnable);
    void SetCachePanelLifeTime(float lifeSeconds);
    void ReleaseTimeOutCacheDialog();
    void ReleaseAllCachePanel();
    void ForceReleaseCachePanel(ZoDlgPanel* panel);

    // Layers, depths and the focus
    /// Whether that camera draws any shown dialog but this one.
    bool ContainsLayerBut(DlgCamLayer layer, const ZoDlgPanel* dlgBut) const;
    /// Whether the 3D camera draws any shown dialog but this one.
    bool Exist3DDialog(const ZoDlgPanel* butPanel) const;
    void ResetAllLayer();
    Panels GetHigherShowPanelsByDepth(UIDepthType depth) const;
    Panels GetShowPanelsByDepth(UIDepthType depth) const;
    /// To be called after a dialog with a background was shown or hidden. The top one of all shown dialogs with a
    /// background gets the focus.
    void FocusPanel(ZoDlgPanel* panel);
    std::string GetFocusPanelName() const;
    /// The shown dialog that a node belongs to; null when there is none.
    ZoDlgPanel* FindPanelByTransform(const engine::Transform* trans) const;
    bool ExistDlgBackground() const;

    // The exclusion rules
    /// Whether a dialog may show now. One that may not is noted for later. `isRecover` stands for a dialog that the
    /// rules had hidden themselves.
    bool CanShow(ZoDlgChild* dlgBase, bool isRecover);
    /// To be called when a dialog has been shown: hides those that it excludes.
    void Reject(ZoDlgChild* dlgBase);
    /// To be called when a dialog has been hidden: those that it kept away may come back.
    void RecoverReject(ZoDlgChild* dlgBase);

    // What "UIRejectConf.xml" says of a full-screen dialog; false for any other.
    bool CanShowBackgroundUI(const std::string& dlgName) const;
    bool CanDisableGameCam(const std::string& dlgName) const;

    // Effects
    /// Loads an effect and hangs it under a node; see ZoDlgObjectBase's AddEffect.
    bool AddEffect(const std::string& name, engine::Node* parent, const DelegateAddEffect& callback);
    bool AddEffect(const std::string& name, ZoDlgObjectBase* parent, const DelegateAddEffect& callback,
                   const script::Value& param, bool changeLayer);

    // A filter of two lists: names of effects, and for each name whether such effects may load. All others may.
    void SetEffectList(Names effectList);
    void SetIsLoadEffects(std::vector<bool> isLoadEffects);
    bool CanLoadEffect(const std::string& name) const;

    engine::Ref<engine::Node> GetEffect(const std::string& path, EffectRes& effectRes);
    void ReleaseEffect(const std::string& path, engine::Node* node);
    /// Whether effects that have ended are kept for the next use. They are unless this is switched off.
    void UseEffectPool(bool isUse);
    /// After how long out of use ClearTimeoutEffect destroys an effect.
    void SetEffectTimeoutTime(float seconds);
    /// How many effects ClearTimeoutEffect destroys in one call.
    void SetClearEffectTimeoutMaxNum(int count);
    void ClearTimeoutEffect();
    void ClearEffectPool();

    // The rest
    /// Plays a sound by its path, or by its path in "Assets&Resources&Audio&UI&".
    void PlaySound(const std::string& soundPath);
    bool IsPhone() const;
    engine::vec2 GetLastUIEventPosition() const;
    DlgLocalizeMan* GetLocalizeMan() const;
    bool IsPanelDefaultTweenEnable() const;
    /// Whether dialogs play the tweens of their layouts when they open and hide.
    void EnablePanelDefaultTween(bool isPanelDefaultTweenEnable);
    /// Whether rich text moves whole words to the next line.
    void OpenRichLabelWordNewLine(bool isOpen);
    /// Whether Chinese text breaks only at spaces.
    void OpenNotSplitWordNewLine(bool isOpen);

private:
    /// Dialogs by name, in the order in which they were entered.
    struct Register
    {
        Names keys;
        std::unordered_map<std::string, engine::Ref<ZoDlgPanel>> panels;

        ZoDlgPanel* Find(const std::string& name) const;
        void Put(const std::string& name, ZoDlgPanel* panel);
        engine::Ref<ZoDlgPanel> Take(const std::string& name);
        /// The dialogs that pass the test and still have their node.
        template <class Test>
        Panels Those(Test fits) const
        {
            Panels found;
            for (const std::string& name : keys)
                if (ZoDlgPanel* const panel = Find(name); panel && !panel->IsNull() && fits(*panel))
                    found.emplace_back(panel);
            return found;
        }
        Panels All() const;
    };

    ZoDlgPanel* FindOpen(const std::string& name) const;
    /// The cached dialog of that name, if it can be opened again: it has finished closing and still has its layout.
    ZoDlgPanel* FindRevivable(const std::string& name) const;
    engine::Ref<ZoDlgPanel> Revive(const std::string& name);
    template <class Test>
    void ReleaseCached(Test isDue);

    static inline UIManager* msInstance = nullptr; // not destroyed with the process, when scripts and assets are gone

    std::unique_ptr<UIEffectManager> mUIEffectMan;
    std::unique_ptr<UIRejectMan> mRejectMan;
    std::unique_ptr<UISoundMan> mSoundMan;
    engine::Ref<DlgLocalizeMan> mLocalizeMan;
    Register mDialogs, mClosedDialogs;

    script::Table mLuaTable;
    script::Function mAddDialogDataFunction, mRemoveDialogDataFunction;
    bool mIsPanelCacheEnable = true, mIsPanelDefaultTweenEnable = true;
    float mCachePanelLifeTime = 60; // seconds
};
