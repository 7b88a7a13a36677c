#pragma once

#include "ui/controls/buttons/zodlgbutton.h"

class DlgCellSetting;
class DlgScrollCellSetting;
class DlgTabCellSetting;
class ZoDlgCellViewBase;
class ZoDlgLabel;

/// A cell as scripts see it. If it has a script table, the script hears of clicks and selections and must act on them;
/// else a click selects the cell and a selection changes its look.
class ZoDlgCell : public ZoDlgButton
{
public:
    void Create(ZoDlgObjectBase* parent, Component* component) override;
    /// The script file that the cell's view names, else the name of the cell's class.
    std::string GetLuaFileName() const override;
    /// Called before the cell is filled again.
    void ResetCell();

    DlgCellSetting* mCellSetting() const;
    ZoDlgCellViewBase* ParentView() const;
    void ParentView(ZoDlgCellViewBase* view);
    int Index() const;
    bool Selected() const;
    void Selected(bool value);
    void ApplySelectChange(bool isSelected);
    bool IsVisibleInView() const;
    /// The wrapper for one of the nodes that the cell lists. It is made once; null when it was made for another class.
    template <class T>
    T* GetCellComponent(int index, bool showErrorLog)
    {
        return dynamic_cast<T*>(GetCellComponent(engine::TypeOf<T>(), index, showErrorLog));
    }

    virtual void OnClickCell();
    /// Called when the cell is selected, and when it no longer is.
    virtual void OnSelected(bool isSelected);
    virtual void OnDefaultTweenFinish();

private:
    ZoDlgObjectBase* GetCellComponent(const Type& type, int index, bool showErrorLog);

    std::vector<engine::Ref<ZoDlgObjectBase>> mCellComponents;
    DlgLink mParentView;
};

class ZoDlgScrollCell : public ZoDlgCell
{
public:
    DlgScrollCellSetting* mScrollCell() const;
};

class ZoDlgTabCell : public ZoDlgCell
{
public:
    engine::Ref<ZoDlgLabel> _name;

    ZoDlgTabCell();
    ~ZoDlgTabCell() override;

    DlgTabCellSetting* mTabCell() const;
    void InitTabCell(const std::string& name);
    void OnCreate() override;
    void OnRelease() override;
};
