#pragma once

#include "ui/lists/wrappers/zodlgcell.h"

class DlgCenterScrollCell;
class DlgFoldingFitContentScrollCellSetting;
class DlgFoldingScrollCellSetting;

class ZoDlgCenterScrollCell : public ZoDlgScrollCell
{
public:
    DlgCenterScrollCell* mCenterScrollCell() const;
    void SetOnTrigerCenterOffsetCallback(const engine::Callback<void(float absOffset)>& callback);
};

class ZoDlgFoldingScrollCell : public ZoDlgScrollCell
{
public:
    DlgFoldingScrollCellSetting* mFoldingScrollCell() const;

    /// Whether the cell is closed. Writing this moves nothing.
    bool IsFolding() const;
    void IsFolding(bool value);
    /// Whether the cell's last opening or closing has ended.
    bool IsFoldingFinished() const;
    void IsFoldingFinished(bool value);
    bool EnableFolding() const;
    void EnableFolding(bool value);
    void SetOnExtendCallback(const engine::Callback<void(bool isExtend)>& callback);
    /// Opens or closes the cell, whatever is selected.
    void ChangeFoldState();
};

class ZoDlgFoldingFitContentScrollCell : public ZoDlgFoldingScrollCell
{
public:
    DlgFoldingFitContentScrollCellSetting* mFoldingScrollCell() const;
};
