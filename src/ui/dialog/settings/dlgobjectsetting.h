#pragma once

#include "engine/core/node.h"

class DlgCache;
class DlgPanelSetting;
class ZoDlgObject;

/// What a layout's author has set for one element of a dialog. A setting turns its node's life into requests to its
/// wrapper, and is ticked by the UI root's loops. A derived callback calls that of its base.
class DlgObjectSetting : public engine::Component
{
public:
    DlgObjectSetting();
    ~DlgObjectSetting() override;

    static void UpdateDlgObjectSettings();
    /// Runs the late step of all settings, those of dialogs before those of their elements.
    static void LateUpdateDlgObjectSettings();
    virtual void _Update();
    virtual void _LateUpdate();
    /// Called in every frame, even while the setting's tick is switched off.
    virtual void UpdateInternal();
    virtual void Tick();
    /// Switches the ticks of the setting and its wrapper, and enables or disables the component.
    void EnableSettingTick(bool isEnable);

    // Its wrapper, which it holds until it is destroyed
    void SetObject(ZoDlgObject* dlgObj);
    ZoDlgObject* GetObject() const;
    bool IsReference(const ZoDlgObject* dlgObj) const;
    const engine::Type* GetControlType(bool fromLua, bool showErrorLog) const;
    std::string GetControlTypeName(bool showErrorLog, bool createIfNotFound) const;
    virtual const engine::Type* GetSpecifiedControlType(bool showErrorLog) const;
    bool HasSpecifiedControlType() const;
    /// Whether the node must be named like the wrapper's class.
    virtual bool RequireSameObjectName() const;
    std::string GetDefaultControlTypeName() const;
    std::string GetControlTypeNameByObjectName() const;
    std::string GetDefaultObjectName() const;
    static const engine::Type* TryGetType(const std::string& className);

    // Its node
    virtual std::string ObjName() const;
    std::string FullName() const;
    engine::Component* behaviour() { return this; }
    virtual void Show(bool isShow);
    virtual bool Show();
    virtual void Hide();
    virtual void ActiveObj(bool isActive);
    void SetStelletActive(bool isActive);
    virtual bool IsShow() const;
    bool IsShowSelf() const;
    virtual bool IsShowInHierarchy() const;
    int GetObjLayer() const;
    void SetParent(engine::Transform* parent);
    void Destroy();
    DlgCache* GetDlgCache();

    void Release();
    void ReleaseSettingAndObject();
    virtual void OnRelease();

    virtual void Created();
    virtual void First();
    virtual void Enabled();
    virtual void Disabled();
    virtual void Focused(bool focus);
    void Destroyed();

protected:
    void Dead() override;

    engine::Ref<DlgPanelSetting> mDlgPanelSetting;
    engine::Ref<ZoDlgObject> mDlgObject;
    bool mIsEnableSettingTick = true;

private:
    /// The wrapper, if it wants to hear of its node's life; null while it switches the node off and on itself.
    engine::Ref<ZoDlgObject> Listener() const;
    void LeaveTickList();

    static inline std::vector<DlgObjectSetting*> msDlgObjectSettingsCopy;
    static inline bool NeedSort = false;

    engine::Ref<DlgCache> mDlgCache;
    bool mIsInTickList = false;
};
