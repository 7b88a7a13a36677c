#pragma once

#include "ui/dialog/object/ownedobjects.h"
#include "ui/dialog/object/zodlgluatable.h"
#include "ui/dialog/object/zodlgobjectbase.h"

class DlgObjectSetting;

/// The wrapper of a setting component. It has a script table, and gathers the many requests to show, hide and release
/// it into one event each: a hide and a release come with the first request, a show in the frame's late pass.
class ZoDlgObject : public ZoDlgObjectBase, public ZoDlgILuaTable
{
public:
    // Creation. Any other component than a setting is only remembered.
    void Create(ZoDlgObjectBase* parent, Component* component) override;
    /// Again for a dialog that comes back from the cache.
    virtual void CreateInternal(ZoDlgObjectBase* parent);
    virtual void OnCreateInternal();
    virtual void InitStelletState();
    void OnCreate() override;
    virtual void OnPostCreateInternal();
    virtual void HandleOnShowInCreate();
    void TryOnShowInCreate();
    void OnSetParentDlg() override;
    engine::Ref<ZoDlgObjectBase> Internal_CreateControlObject(Node* node) override;

    DlgObjectSetting* mObjSetting() const;
    bool IsReferenceSetting(const DlgObjectSetting* setting) const;
    DlgCache* GetDlgCache() override;

    // The script table
    void SetLuaTable(script::Table table) override;
    script::Table GetLuaTable() const override;
    /// Its container's answer, where it has one.
    virtual bool IsFromLua() const;
    void HandleLuaTable();
    bool NeedCreateLuaTableInCSharp() const;
    script::Table NewLuaTable();
    void ReleaseLuaTable();
    bool IsShowOnCreateError() override;

    // Requests
    void TryOnShow();
    void TryOnHide();
    void TryRelease(bool isOnDestroy) override;
    void ClearAllCount(bool tryCallOnShow);
    void ClearHideCount() { mTryOnHideCount = 0; }
    void ClearOnShowCount(bool tryCallOnShow, bool isClearOnShowCountWhenHide);

    // Events
    virtual void Update();
    void LateUpdate();
    virtual void RealCallOnShow();
    virtual void OnShow();
    virtual void OnHide();
    void OnIsShowChanged(bool isShow, bool isActiveShowOrHide);
    void OnIsShowInHierarchyChanged(bool isShow);

    // The objects whose parent dialog it is
    void AddChildObject(ZoDlgObject* obj);
    void ReleaseChildObjects();
    void ClearChildObjects();
    void ScreenSizeChangedChildObjects();
    const std::vector<engine::Ref<ZoDlgObject>>& ChildObjects() const { return mChildObjects.All(); }

    void Release() override;
    virtual void HandleOnHideInRelease();
    void OnRelease() override;

protected:
    /// Calls the table, if there is one, and holds it meanwhile: Tell(&ZoDlgLuaTable::OnSelected, true);
    template <class... A>
    void Tell(void (ZoDlgLuaTable::*event)(A...), A... arguments) const
    {
        if (const engine::Ref<ZoDlgLuaTable> table = mDlgLuaTable)
            (table->*event)(arguments...);
    }

    engine::Ref<ZoDlgLuaTable> mDlgLuaTable;
    bool mIsFromLua = false;

private:
    static inline int msNameIndex = 0;

    int mTryOnShowCount = 0, mTryOnHideCount = 0, mTryReleaseCount = 0;
    bool mIsCallTryOnShowInCreate = false;
    OwnedObjects<ZoDlgObject> mChildObjects;
};
