#pragma once

#include "ui/lists/wrappers/zodlgdyngridviewbase.h"

class DlgCircleView;
class DlgGridView;
class DlgTabView;

/// A list on a grid, as scripts see it; see DlgGridView. What is written to it reaches the grid with the next InitView.
class ZoDlgGridView : public ZoDlgDynGridViewBase
{
public:
    DlgGridView* mGridView() const;

    engine::vec2 cellSize() const;
    void cellSize(engine::vec2 value);
    int rowCount() const;
    void rowCount(int value);
    engine::vec2 GetViewCenterPosition() const;
    float GetViewHeight() const;
    float GetViewWidth() const;
};

class ZoDlgTabView : public ZoDlgGridView
{
public:
    DlgTabView* mTabView() const;

    /// Prepares a tab for each name. They come with the next UpdateView.
    void InitTabView(const std::vector<std::string>& tabNames, const DelegateCellEvent& selectCellCallback);
    virtual void OnCreateGridCell(ZoDlgCell* item);
    void OnRelease() override;

private:
    std::vector<std::string> _tabNames;
};

/// The wrapper of a DlgCircleView. It is not offered to scripts, and the registry does not know it, so it must be made
/// for its setting directly.
class ZoDlgCircleView : public ZoDlgDynGridViewBase
{
public:
    DlgCircleView* mGridView() const;

    int rowCount() const;
    void rowCount(int value);
    float startAngle() const;
    void startAngle(float value);
    float deltaAngle() const;
    void deltaAngle(float value);
    float radius() const;
    void radius(float value);
};
