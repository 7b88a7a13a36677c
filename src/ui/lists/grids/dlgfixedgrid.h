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

    /// Asks for a layout in the next frame; one, however often it is asked for. False does nothing.
    void repositionNow(bool value);
    void Reposition() override;
    /// Places the children that were collected last.
    virtual void ResetChildPositions(int firstChildIndex = 0, bool refresh = true) = 0;
    void ConstrainWithinPanel();

    // All of these first collect the children anew.
    Children& GetChildList();
    Transform* GetChild(int index);
    int GetIndex(const Transform* trans);
    void AddChild(Transform* trans, bool sort = true);
    /// Lays out the other children as if that one were gone. It stays a child of the node.
    bool RemoveChild(const Transform* t);
    /// The place of the last child, without the offsets and the pivot.
    vec3 GetNextPos(float z) override;

    virtual vec2 GetCellSize(const Transform* t) const;
    virtual float GetCellHeight(const Transform* t) const;
    virtual float GetCellWidth(const Transform* t) const;
    /// The offset that centres a block of that many cells on the origin.
    vec3 CalculatePositionOffset(const vec2& cellSize, int cellCount) const;

    // The area that the cells took in the last layout. Without cells its width and height are minus infinity.
    vec2 GetViewCenterPosition() const;
    float GetViewHeight() const;
    float GetViewWidth() const;
    /// Widens that area to a cell's position.
    void CaluelateBorder(const vec3& pos);

    virtual void Sort(Children& list);
    static int SortHorizontal(const Transform* a, const Transform* b);
    static int SortVertical(const Transform* a, const Transform* b);

    virtual void Init();
    /// To be called by a tool that has changed a field.
    void OnValidate();
    virtual void First();
    virtual void EachFrame();
    void Describe(engine::Fields& f) override;

protected:
    void ResetBorder();
    /// The place of a slot, without the offsets and the pivot.
    vec2 PlainPosition(Slot slot, const vec2& cellSize) const;
    void Dead() override;

    bool mReposition = false, mInitDone = false;
    engine::Ref<engine::UIPanel> mPanel;
    Children mChildren;
    float mMinX = FLT_MAX, mMaxX = -FLT_MAX, mMinY = FLT_MAX, mMaxY = -FLT_MAX;
};
