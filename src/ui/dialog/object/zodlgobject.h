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
    // Creation. A component that is no setting is only remembered, and no creation event follows.
    void Create(ZoDlgObjectBase* parent, Component* component) override;
    /// Runs the creation events: for a new object, and again for a dialog that comes back from the cache.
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
    /// Gives the object the table that hears of its events, such as `_CS_OnShow`.
    void SetLuaTable(script::Table table) override;
    script::Table GetLuaTable() const override;
    /// Whether the object belongs to a script. If it is in a container, the container answers.
    virtual bool IsFromLua() const;
    void HandleLuaTable();
    bool NeedCreateLuaTableInCSharp() const;
    script::Table NewLuaTable();
    void ReleaseLuaTable();
    bool IsShowOnCreateError() override;

    // Requests
    /// Asks for the show event. It comes in the frame's late pass, one event for all requests.
    void TryOnShow();
    /// Asks for the hide event, which comes at once. Further requests are ignored until the count is cleared.
    void TryOnHide();
    void TryRelease(bool isOnDestroy) override;
    /// Ends a round of requests: hides and releases can be asked for anew, and the waiting show requests become one
    /// show event. Without `tryCallOnShow` they are dropped.
    void ClearAllCount(bool tryCallOnShow);
    void ClearHideCount() { mTryOnHideCount = 0; }
    /// Turns the waiting show requests into one show event, or drops them without `tryCallOnShow`. With the second flag
    /// an object that goes before it was ever seen gets no show event.
    void ClearOnShowCount(bool tryCallOnShow, bool isClearOnShowCountWhenHide);

    // Events
    virtual void Update();
    void LateUpdate();
    virtual void RealCallOnShow();
    virtual void OnShow();
    virtual void OnHide();
    void OnIsShowChanged(bool isShow, bool isActiveShowOrHide);
    void OnIsShowInHierarchyChanged(bool isShow);

    // The objects that have this one as their parent dialog
    void AddChildObject(ZoDlgObject* obj);
    void ReleaseChildObjects();
    void ClearChildObjects();
    void ScreenSizeChangedChildObjects();
    const std::vector<engine::Ref<ZoDlgObject>>& ChildObjects() const { return mChildObjects.All(); }

    void Release() override;
    virtual void HandleOnHideInRelease();
    void OnRelease() override;

protected:
    /// Calls an event of the script table, if there is a table: Tell(&ZoDlgLuaTable::OnSelected, true);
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
