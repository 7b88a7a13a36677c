#pragma once

#include "ui/lists/grids/dlggridbase.h"

#include <cfloat>

namespace engine
{
class UIPanel;
}

/// What the plain grid and the circle share: cells of a given size, laid out only on request. The component is enabled
/// just while a layout is due.
class DlgFixedGrid : public DlgGridBase
{
public:
    float cellWidth = 200, cellHeight = 200;
    bool keepWithinPanel = false;
    OnReposition onReposition;

    DlgFixedGrid();
    ~DlgFixedGrid() override;

    /// True: one layout in the next frame.
    void repositionNow(bool value);
    void Reposition() override;
    /// Lays out the list of children as it is.
    virtual void ResetChildPositions(int firstChildIndex = 0, bool refresh = true) = 0;
    void ConstrainWithinPanel();

    // All of these make the list of children anew.
    Children& GetChildList();
    Transform* GetChild(int index);
    int GetIndex(const Transform* trans);
    void AddChild(Transform* trans, bool sort = true);
    /// The others close up; it stays a child of the node.
    bool RemoveChild(const Transform* t);
    /// The plain slot of the last child.
    vec3 GetNextPos(float z) override;

    virtual vec2 GetCellSize(const Transform* t) const;
    virtual float GetCellHeight(const Transform* t) const;
    virtual float GetCellWidth(const Transform* t) const;
    /// What centres that many cells on the origin.
    vec3 CalculatePositionOffset(const vec2& cellSize, int cellCount) const;

    // Of the last layout. Without cells width and height are minus infinity.
    vec2 GetViewCenterPosition() const;
    float GetViewHeight() const;
    float GetViewWidth() const;
    /// Takes a cell's position into those measures.
    void CaluelateBorder(const vec3& pos);

    virtual void Sort(Children& list);
    static int SortHorizontal(const Transform* a, const Transform* b);
    static int SortVertical(const Transform* a, const Transform* b);

    virtual void Init();
    /// For a tool that has changed a field.
    void OnValidate();
    virtual void First();
    virtual void EachFrame();
    void Describe(engine::Fields& f) override;

protected:
    void ResetBorder();
    /// Without the offsets and the pivot.
    vec2 PlainPosition(Slot slot, const vec2& cellSize) const;
    void Dead() override;

    bool mReposition = false, mInitDone = false;
    engine::Ref<engine::UIPanel> mPanel;
    Children mChildren;
    float mMinX = FLT_MAX, mMaxX = -FLT_MAX, mMinY = FLT_MAX, mMaxY = -FLT_MAX;
};
