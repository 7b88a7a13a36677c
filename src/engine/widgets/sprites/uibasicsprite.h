#pragma once

#include "engine/widgets/sprites/quadlists.h"
#include "engine/widgets/uiwidget.h"
#include "engine/widgets/widgethost.h"

namespace engine
{

/// A widget that shows a part of a texture in one of ten ways, with a gradient and a light that moves across it.
/// Derived classes only choose the texture and the part.
class UIBasicSprite : public UIWidget
{
public:
    enum class Type
    {
        Simple,
        Sliced,
        Tiled,
        Filled,
        Advanced, // sliced, but the centre and each side can be hidden, stretched or tiled
        Rect,     // cut by the four fill amounts
        MirroredSimple,
        MirroredSliced,
        MirroredCrossSimple,
        MirroredCrossSliced
    };
    enum class FillDirection
    {
        Horizontal,
        Vertical,
        Radial90,
        Radial180,
        Radial360
    };
    enum class AdvancedType
    {
        Invisible,
        Sliced,
        Tiled
    };
    enum class Flip
    {
        Nothing,
        Horizontally,
        Vertically,
        Both
    };
    enum class EffectType
    {
        None,
        LightMove,
        LightMoveZwrite,
        AlphaMove
    };
    using Quad = std::array<vec2, 4>;

    static constexpr char MOVELIGHT_TEXTURES_PATH[] = "Assets&Resources&Interface&Dependency&Textures&movelight.tga";
    static constexpr char DEFAULT_SHADER[] = "Unlit/Transparent Colored";

    // After a change of these, MarkAsChanged has to be called.
    AdvancedType centerType = AdvancedType::Sliced;
    AdvancedType leftType = AdvancedType::Sliced, rightType = AdvancedType::Sliced;
    AdvancedType bottomType = AdvancedType::Sliced, topType = AdvancedType::Sliced;

    virtual Type type() const { return mType; }
    virtual void type(Type value);
    Flip flip() const { return mFlip; }
    void flip(Flip value);

    FillDirection fillDirection() const { return mFillDirection; }
    void fillDirection(FillDirection value);
    float fillAmount() const { return mFillAmount; }
    void fillAmount(float value);
    bool invert() const { return mInvert; }
    void invert(bool value);
    float fillAmountXMin() const { return mFillAmountXMin; }
    void fillAmountXMin(float value);
    float fillAmountXMax() const { return mFillAmountXMax; }
    void fillAmountXMax(float value);
    float fillAmountYMin() const { return mFillAmountYMin; }
    void fillAmountYMin(float value);
    float fillAmountYMax() const { return mFillAmountYMax; }
    void fillAmountYMax(float value);

    bool applyGradient() const { return mApplyGradient; }
    void applyGradient(bool value);
    bool gradientHorizontal() const { return mGradientHorizontal; }
    void gradientHorizontal(bool value);
    const Color& gradientTop() const { return mGradientTop; }
    void gradientTop(const Color& value);
    const Color& gradientBottom() const { return mGradientBottom; }
    void gradientBottom(const Color& value);

    // The moving light. Changes show in the next update, apart from the path.
    EffectType effectType() const { return mEffectType; }
    void effectType(EffectType value);
    const std::string& moveLightTexPath() const { return mMoveLightTexPath; }
    void moveLightTexPath(const std::string& path);
    float lightProcess() const { return mLightProcess; }
    void lightProcess(float value);
    float lightRotate() const { return mLightRotate; }
    void lightRotate(float value);
    float lightWidth() const { return mLightWidth; }
    void lightWidth(float value);
    const Color& lightColor() const { return mLightColor; }
    void lightColor(const Color& value);
    float lightIntensity() const { return mLightIntensity; }
    void lightIntensity(float value);
    bool lightUse01Alpha() const { return mLightUse01Alpha; }
    void lightUse01Alpha(bool value);
    void EffectTypeValidate();
    void MoveLightValidate();
    void MoveLightTexValidate();
    void SetMoveLightTex(Material* mat, const std::string& texPath);

    int minWidth() const override;
    int minHeight() const override;
    bool hasBorder() const;
    virtual bool premultipliedAlpha();
    /// How many UI units one pixel of the texture is.
    virtual float pixelSize() const { return 1; }
    /// The texture coordinates of the bottom left and the top right corner.
    vec4 drawingUVs() const;
    Color drawingColor();
    int curWidth() const;
    int curHeight() const;

    /// Adds the quads for the sprite's type. `outer` is the whole sprite in the texture, `inner` the part inside its
    /// border.
    void Fill(Verts& verts, UVs& uvs, Cols& cols, const Rect& outer, const Rect& inner);
    static void Fill(Verts& verts, UVs& uvs, Cols& cols, float left, float right, float bottom, float top, float uLeft,
                     float uRight, float vBottom, float vTop, const Color& color);
    /// Adds the colours of one cell of the sprite's grid. `x` and `y` are its lines, from 0 to 3.
    void AddVertexColours(Cols& cols, const Color& color, int x, int y, bool isReverse) const;
    void AddVertexColoursHalf(Cols& cols, const Color& color, int x, int y, bool isTopHalf, bool isReverse) const;
    /// Cuts a quad down to a wedge around one of its corners. False when nothing is left.
    static bool RadialCut(Quad& xy, Quad& uv, float fill, bool invert, int corner);
    static void RadialCut(Quad& xy, float cos, float sin, bool invert, int corner);

    void Describe(Fields& f) override;

protected:
    void SimpleFill(Verts& verts, UVs& uvs, Cols& cols);
    void SlicedFill(Verts& verts, UVs& uvs, Cols& cols);
    void TiledFill(Verts& verts, UVs& uvs, Cols& cols);
    void FilledFill(Verts& verts, UVs& uvs, Cols& cols);
    void AdvancedFill(Verts& verts, UVs& uvs, Cols& cols);
    void RectFill(Verts& verts, UVs& uvs, Cols& cols);
    void MirroredSimpleFill(Verts& verts, UVs& uvs, Cols& cols);
    void MirroredSlicedFill(Verts& verts, UVs& uvs, Cols& cols);
    void MirroredCrossSimpleFill(Verts& verts, UVs& uvs, Cols& cols);
    void MirroredCrossSlicedFill(Verts& verts, UVs& uvs, Cols& cols);

    /// Calls Fill and the post-fill callback. The area and the border are pixels of a texture of that size.
    void FillFromPixels(Verts& verts, UVs& uvs, Cols& cols, const vec4& area, const vec4& border, const vec2& size);
    /// The widget's area without the empty pixels that were cut off a picture of that size.
    vec4 PaddedArea(const vec2& pixels, const vec4& padding) const;
    /// Gives the widget the picture's size, raised to even numbers, when it shows the whole picture stretched.
    void SnapToPixels(const vec2& pixels);
    bool IsStretchedWhole() const;

    /// Tells a shader how to find a vertex's place inside the sprite.
    void WritePanelToLocal(Material& material);
    void WriteDrawingRectangle(Material& material);
    void ApplyMaterial();

    void OnStart() override;
    void OnUpdate() override;
    void OnLocalToPanelChange() override;
    void OnChange() override;
    void Dead() override;

private:
    /// The lines of a grid of nine cells, on the widget and in the texture.
    struct Grid
    {
        Quad xy, uv;
        vec4 Area(int x, int y) const { return {xy[x].x, xy[y].y, xy[x + 1].x, xy[y + 1].y}; }
        vec4 TextureArea(int x, int y) const { return {uv[x].x, uv[y].y, uv[x + 1].x, uv[y + 1].y}; }
    };
    /// How a part of the sprite is coloured by the gradient.
    struct Shading
    {
        bool isReverse = false;
        bool isHalf = false, isTopHalf = false;
    };

    template <class T>
    void Change(T& field, const T& value)
    {
        if (std::exchange(field, value) != value)
            SetChanged();
    }
    bool IsFlipped(Flip direction) const { return mFlip == direction || mFlip == Flip::Both; }
    bool IsSliced() const;
    vec4 Borders() const;
    vec2 TileSize(const Texture& texture) const;
    Grid GridOf(const vec4& area, bool isFlippedX, bool isFlippedY) const;
    QuadLists Reserved(std::size_t count, QuadLists given);
    /// Adds a quad that is coloured as the cell x, y of the grid.
    void AddCell(QuadLists lists, const vec4& area, const vec4& uv, const Color& color, int x, int y,
                 const Shading& shading) const;
    void AddGrid(QuadLists lists, const Grid& grid, const Color& color, const Shading& shading) const;
    void WriteLight(Material& material, bool use01Alpha) const;

    bool mEffectTypeDirty = false, mMoveLightDirty = false;
    Type mType = Type::Simple;
    FillDirection mFillDirection = FillDirection::Radial360;
    float mFillAmount = 1;
    bool mInvert = false;
    Flip mFlip = Flip::Nothing;
    bool mApplyGradient = false, mGradientHorizontal = false;
    bool mIsSigleGradient = false; // for the mirrored cross types: each quarter has a mirrored gradient
    Color mGradientTop = WHITE, mGradientBottom{0.7f, 0.7f, 0.7f, 1};
    float mFillAmountXMin = 0, mFillAmountXMax = 1, mFillAmountYMin = 0, mFillAmountYMax = 1;
    Rect mInnerUV, mOuterUV;

    std::string mMoveLightTexPath = MOVELIGHT_TEXTURES_PATH;
    EffectType mEffectType = EffectType::None;
    float mLightProcess = 0, mLightRotate = 0.3f, mLightWidth = 0.5f;
    Color mLightColor = WHITE;
    float mLightIntensity = 1;
    bool mLightUse01Alpha = false;
    std::unique_ptr<WidgetHost::HeldTexture> mLightTexture;
};

} // namespace engine
