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
    engine::Ref<ZoDlgPanel> OpenDialog(const std::string& dlgName, bool allowMulti, bool fromLua, bool isLua3DPanel);
    void CloseDialog(const std::string& dlgName, bool closeImmediately);
    void HideDialog(const std::string& dlgName);
    void CloseAllDialog();
    void CloseAllDialogBut(const Names& butDialogs);
    /// Does nothing unless a hot fix gives it work.
    void CloseAll();
    ZoDlgPanel* GetDlgPanel(const std::string& dlgName) const;
    ZoDlgPanel* GetClosedDialog(const std::string& dlgName) const;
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
    bool ContainsLayerBut(DlgCamLayer layer, const ZoDlgPanel* dlgBut) const;
    bool Exist3DDialog(const ZoDlgPanel* butPanel) const;
    void ResetAllLayer();
    Panels GetHigherShowPanelsByDepth(UIDepthType depth) const;
    Panels GetShowPanelsByDepth(UIDepthType depth) const;
    /// To be called after a dialog with a background was shown or hidden. The top one of all shown dialogs with a
    /// background gets the focus.
    void FocusPanel(ZoDlgPanel* panel);
    std::string GetFocusPanelName() const;
    ZoDlgPanel* FindPanelByTransform(const engine::Transform* trans) const;
    bool ExistDlgBackground() const;

    // The exclusion rules
    bool CanShow(ZoDlgChild* dlgBase, bool isRecover);
    void Reject(ZoDlgChild* dlgBase);
    void RecoverReject(ZoDlgChild* dlgBase);
    bool CanShowBackgroundUI(const std::string& dlgName) const;
    bool CanDisableGameCam(const std::string& dlgName) const;

    // Effects
    bool AddEffect(const std::string& name, engine::Node* parent, const DelegateAddEffect& callback);
    bool AddEffect(const std::string& name, ZoDlgObjectBase* parent, const DelegateAddEffect& callback,
                   const script::Value& param, bool changeLayer);
    void SetEffectList(Names effectList);
    void SetIsLoadEffects(std::vector<bool> isLoadEffects);
    bool CanLoadEffect(const std::string& name) const;
    engine::Ref<engine::Node> GetEffect(const std::string& path, EffectRes& effectRes);
    void ReleaseEffect(const std::string& path, engine::Node* node);
    void UseEffectPool(bool isUse);
    void SetEffectTimeoutTime(float seconds);
    void SetClearEffectTimeoutMaxNum(int count);
    void ClearTimeoutEffect();
    void ClearEffectPool();

    // The rest
    void PlaySound(const std::string& soundPath);
    bool IsPhone() const;
    engine::vec2 GetLastUIEventPosition() const;
    DlgLocalizeMan* GetLocalizeMan() const;
    bool IsPanelDefaultTweenEnable() const;
    void EnablePanelDefaultTween(bool isPanelDefaultTweenEnable);
    void OpenRichLabelWordNewLine(bool isOpen);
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
