#pragma once

#include "engine/widgets/text/font.h"
#include "engine/widgets/uiwidget.h"

namespace engine
{

/// A plain text beside labels, whose fixed texts have a table of their own: static_label_lmr.txt. It is broken at the
/// widget's width, stands where the pivot is, and leaves out the lines that have no room.
class MeshText : public UIWidget
{
public:
    // Both count from the next fill on.
    Ref<Font> font;
    int fontSize = 16;

    const std::string& text() const { return mText; }
    void text(const std::string& value);

    using UIWidget::mainTexture;
    using UIWidget::shader;
    Texture* mainTexture() override;
    Shader* shader() override;
    void OnFill(Verts& verts, UVs& uvs, Cols& cols) override;
    void Describe(Fields& f) override;

protected:
    void OnFontRebuilt() override { SetChanged(); }

private:
    std::string mText;
};

} // namespace engine
