#pragma once

#include "engine/widgets/sprites/uitexture.h"

namespace engine
{

class UILabel;

/// The blinking caret and the selection of the input field that is being edited. They stand on a node of their own
/// below the field's label.
class InputMarks : public UITexture
{
public:
    static InputMarks* AddTo(UILabel& label);

    /// Shows the caret, and the selection between it and the anchor. Both are places in the label's text, in bytes.
    void Show(const UILabel& label, std::size_t anchor, std::size_t caret);

    void OnFill(Verts& verts, UVs& uvs, Cols& cols) override;

protected:
    void OnUpdate() override;

private:
    std::vector<vec4> mAreas; // the caret first
    double mShownSince = 0;
    bool mIsCaretLit = true;
};

} // namespace engine
