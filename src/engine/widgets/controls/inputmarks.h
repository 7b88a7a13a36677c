#pragma once

#include "engine/widgets/sprites/uitexture.h"

namespace engine
{

class UILabel;

/// The blinking caret and the selection of the field that is being edited, on a node of their own below its label.
class InputMarks : public UITexture
{
public:
    static InputMarks* AddTo(UILabel& label);

    /// Places in the label's text, in bytes; the selection lies between them.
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
