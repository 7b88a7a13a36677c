#pragma once

#include "ui/dialog/object/zowivelobject.h"
#include "ui/input/uilinklabelclick.h"
#include "ui/input/uipolygonmapnode.h"

// The wrappers that tell what lies at a point: a link of a text, a region of a map.

class ZoDlgLinkLabelClick : public ZoWivelObject
{
public:
    void SetOnClickCallback(const UILinkLabelClick::LinkLabelClickDelegate& callback);

    void OnRelease() override;

private:
    UILinkLabelClick* mLinkLabelClick() const { return Wrapped<UILinkLabelClick>(); }
};

class ZoDlgPolygonMapNode : public ZoWivelObject
{
public:
    bool CheckPositionIn(const engine::vec2& pos) const;
    void SetPolygonColliderPoints(const std::vector<engine::vec2>& points);

private:
    UIPolygonMapNode* mPolygonMapNode() const { return Wrapped<UIPolygonMapNode>(); }
};
