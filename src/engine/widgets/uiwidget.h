#pragma once

#include "engine/widgets/drawing/batchkey.h"
#include "engine/widgets/drawing/uigeometry.h"
#include "engine/widgets/uirect.h"

#include <optional>

namespace engine
{

class UIDrawCall;
class UIPanel;

/// A rectangle that makes quads. The nearest panel above draws them in the order of the widgets' depths. A plain widget
/// makes none, and serves as a frame or a touch area.
class UIWidget : public UIRect
{
public:
    enum class Pivot
    {
        TopLeft,
        Top,
        TopRight,
        Left,
        Center,
        Right,
        BottomLeft,
        Bottom,
        BottomRight
    };
    enum class AspectRatioSource
    {
        Free,
        BasedOnWidth,
        BasedOnHeight
    };
    using Verts = std::vector<vec3>;
    using UVs = std::vector<vec2>;
    using Cols = std::vector<Color>;

    /// Colours that tell the shaders to show a widget highlighted, gray or darker instead of tinting it.
    static constexpr Color msHighlightColor{1 / 255.0f, 1 / 255.0f, 1 / 255.0f, 1};
    static constexpr Color msGrayColor{2 / 255.0f, 2 / 255.0f, 2 / 255.0f, 1};
    static constexpr Color msLowlightColor{3 / 255.0f, 3 / 255.0f, 3 / 255.0f, 1};
    static bool IsMarker(const Color& color);

    UIGeometry geometry;
    /// Called at the end of every fill, with the number of the widget's first vertex.
    Callback<void(UIWidget&, int, Verts&, UVs&, Cols&)> onPostFill;
    /// Whether the box collider on the node follows the widget's size.
    bool autoResizeBoxCollider = false;

    UIWidget();
    ~UIWidget() override;

    // Size
    int width() const { return Size().x; }
    void width(int value);
    int height() const { return Size().y; }
    void height(int value);
    /// Sets both sides. When the aspect ratio is kept, the other side follows from the one that leads.
    void SetDimensions(int width, int height);
    virtual int minWidth() const { return 2; }
    virtual int minHeight() const { return 2; }
    Pivot pivot() const { return mPivot; }
    /// Sets the pivot and moves the node, so that the picture stays in place.
    void pivot(Pivot value);
    /// The pivot as a share of the size: 0 is left or bottom, 1 is right or top.
    vec2 pivotOffset() const;
    AspectRatioSource keepAspectRatio() const { return mKeepAspectRatio; }
    void keepAspectRatio(AspectRatioSource source);
    float aspectRatio() const { return mAspectRatio; }
    vec4 LocalArea() const override;
    virtual void MakePixelPerfect();
    void ResizeCollider();

    // What is drawn
    int depth() const { return mDepth; }
    void depth(int value);
    /// The border's widths: left, bottom, right, top.
    virtual vec4 border() const { return vec4(0); }
    virtual void border(const vec4&) {}
    virtual vec4 drawingDimensions() const;
    /// The part of the widget's area that is drawn, from 0 to 1 on both axes.
    const vec4& drawRegion() const { return mDrawRegion; }
    void drawRegion(const vec4& region);
    virtual Material* material();
    virtual void material(Material* value);
    virtual Texture* mainTexture();
    virtual void mainTexture(Texture* value);
    virtual Shader* shader();
    virtual void shader(Shader* value);

    // Colour
    const Color& color() const { return mColor; }
    void color(const Color& value);
    float alpha() const override { return mColor.a; }
    void alpha(float value) override;
    float intensity() const { return mIntensity; }
    void intensity(float value);
    /// The colour that the widget has without its modes: gray, highlight and lowlight. They go on showing.
    const Color& OwnColor() const;
    void OwnColor(const Color& value);
    /// The colour that the widget had before its first change.
    Color GetOriColor();
    virtual void SetGray(bool isGray);
    void SetHighlight(bool isHighlight);
    void SetLowlight(bool isLowlight);
    bool IsGray() const;
    bool IsHighlight() const;
    bool IsLowlight() const;
    virtual Color GetGrayColor() const;
    virtual Color GetHighlightColor() const;
    virtual Color GetLowlightColor() const;
    virtual bool IsGrayColor(const Color& color) const;
    virtual bool IsHighlightColor(const Color& color) const;

    // In its panel
    UIPanel* panel() const;
    /// The draw call that it is part of; null while it is not drawn.
    UIDrawCall* drawCall() const;
    bool isVisible() const;
    /// Shows or hides the widget without disabling it.
    void SetVisible(bool on);
    const mat4& LocalToPanel() const { return mLocalToPanel; }
    void LocalToPanel(const mat4& matrix);
    /// Lets the widget fill itself again in the next panel pass.
    virtual void MarkAsChanged();
    /// Does only the same, even for a kind whose MarkAsChanged does more.
    void SetChanged();
    bool IsChanged() const { return mChanged; }
    virtual void OnFill(Verts& verts, UVs& uvs, Cols& cols);

    void Enabled() override;
    void Disabled() override;
    void ParentChanged() override;
    void Describe(Fields& f) override;

protected:
    virtual void OnLocalToPanelChange();
    /// Called after a fill, when the widget's matrix is known.
    virtual void OnChange();
    /// Called when glyphs have moved in some font's texture.
    virtual void OnFontRebuilt() {}
    /// For a kind that fills only the part near its panel's clip region: whether it has to fill itself again. Asked
    /// whenever the widget or the region has moved.
    virtual bool IsClipPastFill() const { return false; }
    /// For a kind whose size follows from its content. Called when somebody asks for the size after mIsSizeStale was
    /// set.
    virtual void FitSize() {}
    virtual void OnResized();
    void OnInit() override;
    void Place(const vec4& area) override;
    void Dead() override;

    /// Sets the size, which is at least the minimum, without regard to a kept aspect ratio.
    void Resize(int width, int height);
    /// The part of an area that the draw region leaves. `borders` is the width and height of the borders, which are not
    /// cut.
    vec4 CutByDrawRegion(const vec4& area, const vec2& borders) const;
    void PostFill(std::size_t firstVertex);
    /// Whether the shader expects red, green and blue multiplied by alpha.
    bool IsPremultiplied();
    /// For a widget that has changed the material, texture or shader of its own draw call.
    void TakeBatchKey();

    int mWidth = 100, mHeight = 100;
    mutable bool mIsSizeStale = false;
    bool mVisible = true;
    bool mChanged = true; // set with SetChanged, which tells the panel
    Ref<Material> mMat;
    bool mIsMaterialOwn = false; // the widget has made the material for itself, so a copy of the widget makes its own
    Ref<Shader> mShader;

private:
    friend class UIPanel;

    /// What the panel has to do after a widget was updated.
    enum class Redraw
    {
        Nothing,
        Mesh,
        Batches
    };

    glm::ivec2 Size() const
    {
        if (mIsSizeStale) [[unlikely]]
            SettleSize();
        return {mWidth, mHeight};
    }
    void SettleSize() const;
    void ShowMarker(Color marker);
    void RememberColor();
    void Recover();

    void FindPanel();
    void LeavePanel();
    mat4 MatrixTo(const UIPanel& panel) const;
    bool IsInClip(const UIPanel& panel, const mat4& localToPanel) const;
    void Refill();
    Redraw UpdateGeometry(bool hasMoved);

    Color mColor = WHITE;
    float mIntensity = 1;
    int mDepth = 0;
    Pivot mPivot = Pivot::Center;
    AspectRatioSource mKeepAspectRatio = AspectRatioSource::Free;
    float mAspectRatio = 1;
    vec4 mDrawRegion{0, 0, 1, 1};

    // Empty until it is first set.
    std::optional<Color> mOriColor;
    Color mUnmarkedColor; // to which it goes back when its modes end
    bool mIsGray = false, mIsHighlight = false, mIsLowlight = false;

    UIPanel* mPanel = nullptr;
    int mPlaceInPanel = -1;
    bool mIsPausedByPanel = false;
    bool mIsDrawn = false;
    Ref<UIDrawCall> mDrawCall;
    BatchKey mBatchKey;
    mat4 mLocalToPanel{1};
};

} // namespace engine
