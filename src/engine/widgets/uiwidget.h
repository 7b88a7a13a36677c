#pragma once

#include "engine/widgets/drawing/batchkey.h"
#include "engine/widgets/drawing/uigeometry.h"
#include "engine/widgets/uirect.h"

#include <optional>

namespace engine
{

class UIDrawCall;
class UIPanel;

/// A rect that makes quads, which the nearest panel above draws in the order of the depths. A plain one makes none and
/// serves as a frame or a touch area.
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

    /// The colours that the shaders take as a mode and not as a tint.
    static constexpr Color msHighlightColor{1 / 255.0f, 1 / 255.0f, 1 / 255.0f, 1};
    static constexpr Color msGrayColor{2 / 255.0f, 2 / 255.0f, 2 / 255.0f, 1};
    static constexpr Color msLowlightColor{3 / 255.0f, 3 / 255.0f, 3 / 255.0f, 1};
    static bool IsMarker(const Color& color);

    UIGeometry geometry;
    /// Ends every fill; the number is that of the widget's first vertex.
    Callback<void(UIWidget&, int, Verts&, UVs&, Cols&)> onPostFill;
    /// The node's box collider follows the size.
    bool autoResizeBoxCollider = false;

    UIWidget();
    ~UIWidget() override;

    // Size
    int width() const { return Size().x; }
    void width(int value);
    int height() const { return Size().y; }
    void height(int value);
    /// With an aspect source the other side follows from that one.
    void SetDimensions(int width, int height);
    virtual int minWidth() const { return 2; }
    virtual int minHeight() const { return 2; }
    Pivot pivot() const { return mPivot; }
    /// Moves the node, so that the picture stays where it is.
    void pivot(Pivot value);
    /// Left and bottom 0, right and top 1.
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
    /// Left, bottom, right, top.
    virtual vec4 border() const { return vec4(0); }
    virtual void border(const vec4&) {}
    virtual vec4 drawingDimensions() const;
    /// The share of the drawing rectangle that is used, as an area of 0 to 1.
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
    /// As it was before its first change.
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
    /// None while it is not drawn.
    UIDrawCall* drawCall() const;
    bool isVisible() const;
    /// Hides it without disabling it.
    void SetVisible(bool on);
    const mat4& LocalToPanel() const { return mLocalToPanel; }
    void LocalToPanel(const mat4& matrix);
    /// It fills itself anew in the next panel pass.
    virtual void MarkAsChanged();
    /// Only that, whatever else a kind does in MarkAsChanged.
    void SetChanged();
    bool IsChanged() const { return mChanged; }
    virtual void OnFill(Verts& verts, UVs& uvs, Cols& cols);

    void Enabled() override;
    void Disabled() override;
    void ParentChanged() override;
    void Describe(Fields& f) override;

protected:
    virtual void OnLocalToPanelChange();
    /// After a fill, once the matrix is known.
    virtual void OnChange();
    /// The glyphs of some font have moved in its texture.
    virtual void OnFontRebuilt() {}
    /// For a kind that fills only what is near its panel's clip: asked whenever either has moved.
    virtual bool IsClipPastFill() const { return false; }
    /// For a kind whose size follows from its content: called when the size is read after mIsSizeStale was set.
    virtual void FitSize() {}
    virtual void OnResized();
    void OnInit() override;
    void Place(const vec4& area) override;
    void Dead() override;

    /// Within the minimum, whatever the aspect source says.
    void Resize(int width, int height);
    /// An area cut by the draw region, leaving room for borders that are together so wide and high.
    vec4 CutByDrawRegion(const vec4& area, const vec2& borders) const;
    void PostFill(std::size_t firstVertex);
    /// Whether its shader wants red, green and blue multiplied by alpha.
    bool IsPremultiplied();
    /// For a widget that changed its own draw call in place.
    void TakeBatchKey();

    int mWidth = 100, mHeight = 100;
    mutable bool mIsSizeStale = false;
    bool mVisible = true;
    bool mChanged = true; // raised through SetChanged, which tells the panel
    Ref<Material> mMat;
    bool mIsMaterialOwn = false; // made by the widget for itself: a copy of the widget makes its own
    Ref<Shader> mShader;

private:
    friend class UIPanel;

    /// What the panel has to do after a widget's step.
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
    void Recover(std::optional<Color> memory);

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

    // None: never written.
    std::optional<Color> mOriColor, mOriGrayColor, mOriHighlightColor, mOriLowlightColor;
    bool mIsInitOriGrayColor = false;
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
