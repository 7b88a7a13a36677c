#pragma once

#include "engine/widgets/sprites/quadlists.h"
#include "engine/widgets/uiwidget.h"
#include "engine/widgets/widgethost.h"

namespace engine
{

/// A widget that shows a part of a texture in one of ten ways, with a gradient and a light that moves across it. Its
/// kinds only say which part of which texture.
class UIBasicSprite : public UIWidget
{
public:
    enum class Type
    {
        Simple,
        Sliced,
        Tiled,
        Filled,
        Advanced, // sliced, with centre and sides each hidden, stretched or tiled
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

    // MarkAsChanged makes a write to these show.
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

    // The moving light. All but the path take effect in the next update.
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
    /// UI units for a pixel of the texture.
    virtual float pixelSize() const { return 1; }
    /// The texture coordinates of the bottom left and the top right corner.
    vec4 drawingUVs() const;
    Color drawingColor();
    int curWidth() const;
    int curHeight() const;

    /// Appends the quads of its type. `outer` is the whole sprite in the texture, `inner` what lies inside its border.
    void Fill(Verts& verts, UVs& uvs, Cols& cols, const Rect& outer, const Rect& inner);
    static void Fill(Verts& verts, UVs& uvs, Cols& cols, float left, float right, float bottom, float top, float uLeft,
                     float uRight, float vBottom, float vTop, const Color& color);
    /// x and y are the lines of a nine-patch, 0 to 3.
    void AddVertexColours(Cols& cols, const Color& color, int x, int y, bool isReverse) const;
    void AddVertexColoursHalf(Cols& cols, const Color& color, int x, int y, bool isTopHalf, bool isReverse) const;
    /// Cuts a quad down to a wedge around one of its corners; false when nothing is left.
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

    /// Fill and the post-fill callback, for an area and a border in pixels of a texture of that size.
    void FillFromPixels(Verts& verts, UVs& uvs, Cols& cols, const vec4& area, const vec4& border, const vec2& size);
    /// The widget's area less the empty pixels around a picture of that size, which count as part of it.
    vec4 PaddedArea(const vec2& pixels, const vec4& padding) const;
    /// Where the whole picture is stretched, the widget takes its size, raised to even numbers.
    void SnapToPixels(const vec2& pixels);
    bool IsStretchedWhole() const;

    /// What lets a shader find a vertex's place inside the sprite.
    void WritePanelToLocal(Material& material);
    void WriteDrawingRectangle(Material& material);
    void ApplyMaterial();

    void OnStart() override;
    void OnUpdate() override;
    void OnLocalToPanelChange() override;
    void OnChange() override;
    void Dead() override;

private:
    /// The lines of a nine-patch, on the widget and in the texture.
    struct Grid
    {
        Quad xy, uv;
        vec4 Area(int x, int y) const { return {xy[x].x, xy[y].y, xy[x + 1].x, xy[y + 1].y}; }
        vec4 TextureArea(int x, int y) const { return {uv[x].x, uv[y].y, uv[x + 1].x, uv[y + 1].y}; }
    };
    /// How a part of the sprite takes the gradient.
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
    /// A quad that takes the gradient as the cell x, y of a nine-patch.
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
    bool mIsSigleGradient = false; // the cross kinds: a mirrored gradient in each quarter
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
