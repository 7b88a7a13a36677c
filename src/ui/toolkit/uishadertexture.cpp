/*
 * Draws a widget with its own material and keeps the values for it in lists of names and values,
 * from which a new material or shader is filled again. OnStart translates the texture paths and
 * LoadTextures requests them; the answers arrive in OnTextureValuesLoaded. Slots and paths run in
 * parallel, and a count tells how many slots have been answered. While the count is short of the
 * paths, material() returns null and OnFill makes no quads. With the last answer
 * UpdateTempMaterial writes everything and has the panel rebuild its draw calls.
 */
#include "ui/toolkit/uishadertexture.h"

#include "engine/assets/resources.h"
#include "engine/core/fields.h"
#include "engine/widgets/drawing/uidrawcall.h"
#include "engine/widgets/uipanel.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zolanguage.h"
#include "script/hook.h"
#include "ui/toolkit/uishaderfinder.h"
#include "ui/tools/zouitools.h"

using engine::Material;
using engine::Ref;
using engine::Texture;

namespace
{

const auto registeredShaderTexture =
    engine::Register<UIShaderTexture>("UIShaderTexture").Base<engine::UIBasicTexture>();

/// Keeps a value among the layout's own, so that a copy of the widget has it too.
template <class T>
void KeepValue(std::vector<std::string>& names, std::vector<T>& values, const std::string& name, const T& value)
{
    // Both lists are cut to the shorter one, so that a new pair gets the same index in each. With
    // three names and two values, the third name is dropped.
    const std::size_t count = std::min(names.size(), values.size());
    names.resize(count), values.resize(count);
    if (const auto found = std::ranges::find(names, name); found != names.end())
        values[static_cast<std::size_t>(found - names.begin())] = value;
    else
        names.push_back(name), values.push_back(value);
}

} // namespace

// Values

void UIShaderTexture::SetParam(const std::string& name, float value)
{
    HOOK_VOID(this, name, value);
    // Kept before the material is looked at, so that a value set too early still reaches the
    // material made later.
    KeepValue(mParmNames, mParmValues, name, value);
    if (!mMat)
        return;
    SetVisible(true);
    mMat->Float(name, value);
    ApplyMaterial();
}

void UIShaderTexture::SetColor(const std::string& name, const engine::Color& color)
{
    HOOK_VOID(this, name, color);
    KeepValue(mColorNames, mColorValues, name, color);
    if (!mMat)
        return;
    SetVisible(true);
    mMat->Color(name, color);
    ApplyMaterial();
}

void UIShaderTexture::WriteValues(Material& material) const
{
    // Runs to the shorter list, as names and paths come separately from the layout. A slot without
    // an answer is written as null.
    for (std::size_t i = 0; i < std::min(mTexNames.size(), mTextures.size()); ++i)
        material.Texture(mTexNames[i], mTextures[i].value_or(nullptr));
    for (std::size_t i = 0; i < std::min(mParmNames.size(), mParmValues.size()); ++i)
        material.Float(mParmNames[i], mParmValues[i]);
    for (std::size_t i = 0; i < std::min(mColorNames.size(), mColorValues.size()); ++i)
        material.Color(mColorNames[i], mColorValues[i]);
    WriteSize(material);
}

void UIShaderTexture::WriteSize(Material& material) const
{
    if (!mSetWidgetSizeToShader)
        return;
    // Floating point is needed for the quotients: a widget of 100 by 200 gives a ratio of 0.5,
    // where integers would give 0.
    const engine::vec2 size(width(), height());
    material.Float("widgetWidth", size.x);
    material.Float("widgetHeight", size.y);
    material.Float("widgetRatio", size.x / size.y);
    material.Float("widgetWidthReciprocal", 1 / size.x);
    material.Float("widgetHeightReciprocal", 1 / size.y);
}

void UIShaderTexture::UpdateTempMaterial()
{
    HOOK_VOID(this);
    // Uses mMat rather than material(), which itself calls this method for a new material.
    if (const Ref<Material> own = mMat)
    {
        SetVisible(true);
        // The shader goes first, because values that the old shader did not declare would be lost
        // if written before it.
        own->Shader(shader());
        own->MainTexture(mainTexture());
        WriteValues(*own);
        SetChanged();
    }
    // Done without a material too, as when the first textures have answered before material()
    // could make one.
    if (engine::UIPanel* above = panel())
        above->RebuildAllDrawCalls();
}

// Textures

bool UIShaderTexture::CheckLoadTextures() const
{
    HOOK(this);
    return !mTexPathValues.empty();
}

// Makes one empty slot for each path and sets the count back with them; the two must change
// together. With no paths nothing is awaited, and material() works at once.
void UIShaderTexture::AwaitTextures()
{
    mTextures.assign(mTexPathValues.size(), std::nullopt);
    mTextLoadedCount = 0;
    SetChanged();
}

void UIShaderTexture::LoadTextures()
{
    HOOK_VOID(this);
    if (!CheckLoadTextures() || IsDestroyed())
        return;
    mHasLoadedDefaultTexture = true;
    SetVisible(false);
    // The slots are emptied before the first request, so that an answer arriving during the loop
    // is not wiped out again.
    AwaitTextures();
    const auto before = std::exchange(mHolds, {}); // given back once the new ones are taken
    // Runs over a copy, since an answer may lead to other paths being set meanwhile. Each path is
    // requested once: for a, b, a there are two requests and three slots. Adding to the map does
    // not move the holds already passed on.
    for (const std::string& path : std::vector(mTexPathValues))
        if (const auto [entry, isNew] = mHolds.try_emplace(path); isNew)
            ZoUITools::GetUIAsset(entry->second, path, {this, &UIShaderTexture::OnTextureValuesLoaded});
}

// Switches off the widget's own loading, so OnStart neither translates nor requests these paths.
// The caller must answer for each different path, with a null asset where loading failed, or the
// widget waits on. Textures loaded earlier stay held until ReleaseDefaultTexRef.
void UIShaderTexture::InitUIShaderTexture(const std::vector<std::string>& paths)
{
    HOOK_VOID(this, paths);
    mTexPathValues = paths;
    mIsLoadDefaultTexture = false;
    SetVisible(false);
    AwaitTextures();
}

void UIShaderTexture::OnTextureValuesLoaded(const std::string& path, const Ref<engine::Object>& asset)
{
    HOOK_VOID(this, path, asset);
    // A late answer for a path that has since been replaced is dropped.
    if (std::ranges::find(mTexPathValues, path) == mTexPathValues.end())
        return;
    Ref<Texture> texture = engine::Cast<Texture>(asset);
    // Only a missing asset is looked for among the built-in resources; one of another type just
    // gives a null texture. Null counts as an answer too, so a failed load does not hold up the
    // rest.
    if (!asset && !path.empty())
        texture = engine::Resources::Load<Texture>(ZoEngineFileUtil::GetResourcesLoadPathByName(path));
    mTextures.resize(mTexPathValues.size());
    // A slot adds to the count only when it is filled for the first time. For the paths a, b, a
    // the answer for a brings the count to 2 and that for b to 3; a repeated answer replaces the
    // texture without counting.
    for (std::size_t i = 0; i < mTextures.size(); ++i)
        if (mTexPathValues[i] == path)
            mTextLoadedCount += !std::exchange(mTextures[i], texture).has_value();
    if (mTextLoadedCount < mTexPathValues.size())
        return;
    UpdateTempMaterial();
    MarkAsChanged();
    // UpdateTempMaterial does not write the panel's matrix, so it follows here.
    OnLocalToPanelChange();
}

void UIShaderTexture::OnTextureRelease()
{
    HOOK_VOID(this);
    // The slots let go of the textures before the holds do. If there are paths, material() is null
    // from here until they are answered again.
    AwaitTextures();
    ReleaseDefaultTexRef();
    mHasLoadedDefaultTexture = false;
}

void UIShaderTexture::ReleaseDefaultTexRef()
{
    HOOK_VOID(this);
    mHolds.clear();
}

// What it is drawn with

Material* UIShaderTexture::material()
{
    HOOK_OVER(UIBasicTexture::material(), this);
    if (mTextLoadedCount < mTexPathValues.size())
        return nullptr;
    // A material from the layout is used as it is unless IsReCreateMaterial is set; one made here
    // is kept.
    if (mMat && (mIsInited || !IsReCreateMaterial))
        return mMat;
    // Set before the material is filled, so that a nested call returns the new one instead of
    // making another. If no shader is found and there is no material, the next call tries again.
    mIsInited = true;
    if (engine::Shader* found = shader())
    {
        mMat = engine::Make<Material>(found);
        mIsMaterialOwn = true;
        UpdateTempMaterial();
    }
    return mMat;
}

// A draw call that serves several widgets must not be altered for one of them, as the others would
// change too.
engine::UIDrawCall* UIShaderTexture::OwnDrawCall() const
{
    engine::UIDrawCall* call = drawCall();
    return call && call->widgetCount() == 1 ? call : nullptr;
}

void UIShaderTexture::mainTexture(Texture* value)
{
    HOOK_OVER_VOID(UIBasicSprite::mainTexture(value), this, value);
    // The material is compared as well, since it may still hold another texture than the widget.
    if (mTexture == value && (!mMat || mMat->MainTexture() == value))
        return;
    mTexture = value;
    if (mMat)
        mMat->MainTexture(value);
    if (engine::UIDrawCall* call = OwnDrawCall())
    {
        call->mainTexture(value);
        TakeBatchKey();
    }
    MarkAsChanged(); // the quads depend on the texture's size
    UseRawSize();
}

void UIShaderTexture::UseRawSize()
{
    HOOK_VOID(this);
    // Without a texture, or with the option off, the size stays as it is.
    if (const Texture* texture = mUseRawSize ? mainTexture() : nullptr)
        SetDimensions(texture->Width(), texture->Height());
}

engine::Shader* UIShaderTexture::shader()
{
    HOOK_OVER(UIBasicSprite::shader(), this);
    if (!mShader)
        mShader = UIShaderFinder::Find(DEFAULT_SHADER);
    return mShader;
}

void UIShaderTexture::shader(engine::Shader* value)
{
    HOOK_OVER_VOID(UIBasicTexture::shader(value), this, value);
    // The new shader is stored even if it is null. The calls of shader() below then put the
    // default one in its place.
    if (std::exchange(mShader, value) == value)
        return;
    if (mMat)
    {
        mMat->Shader(shader());
        WriteValues(*mMat); // a material keeps only what its shader of the time declared
        OnLocalToPanelChange();
    }
    if (engine::UIDrawCall* call = OwnDrawCall())
    {
        call->shader(shader());
        TakeBatchKey();
    }
    MarkAsChanged();
}

bool UIShaderTexture::premultipliedAlpha()
{
    HOOK_OVER(UIBasicTexture::premultipliedAlpha(), this);
    return mMat && IsPremultiplied();
}

// Quads

engine::vec4 UIShaderTexture::drawingDimensions() const
{
    HOOK_OVER(UIBasicSprite::drawingDimensions(), this);
    // Pixel-perfect sizes are even, so that a texture with an odd side leaves a pixel empty.
    const bool isPadded = mTexture && IsStretchedWhole();
    // A texture of 101 by 64 gives a padding of (0, 0, 1, 0), one of even sides none.
    return DrawingArea(isPadded ? engine::vec4(0, 0, mTexture->Width() % 2, mTexture->Height() % 2) : engine::vec4(0));
}

void UIShaderTexture::OnFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_OVER_VOID(UIBasicSprite::OnFill(verts, uvs, cols), this, verts, uvs, cols);
    // This call also makes the material on first use.
    if (!material())
        return;
    if (mainTexture())
        return UIBasicTexture::OnFill(verts, uvs, cols);
    // Without a main texture the widget's own size stands in for the texture's, so a shader that
    // needs no main texture still gets quads.
    const engine::vec2 size(width(), height());
    FillFromPixels(verts, uvs, cols, {0, 0, size}, border(), size);
}

void UIShaderTexture::OnLocalToPanelChange()
{
    HOOK_OVER_VOID(UIBasicTexture::OnLocalToPanelChange(), this);
    if (!mMat)
        return;
    WritePanelToLocal(*mMat);
    ApplyMaterial();
}

void UIShaderTexture::OnChange()
{
    HOOK_OVER_VOID(UIBasicTexture::OnChange(), this);
    if (!mMat)
        return;
    WritePanelToLocal(*mMat); // the material may be newer than the matrix
    WriteDrawingRectangle(*mMat);
    // The widget may have been resized, and the shader reads its size from the material.
    WriteSize(*mMat);
    ApplyMaterial();
}

// Life

void UIShaderTexture::OnStart()
{
    HOOK_OVER_VOID(UIBasicTexture::OnStart(), this);
    // Skipped if a caller has set its own paths through InitUIShaderTexture.
    if (mIsLoadDefaultTexture)
    {
        // The translated paths replace those in the list, because answers are matched against the
        // very strings that were requested.
        for (std::string& path : mTexPathValues)
            path = ZoLanguage::GetPathByCurLanguage(path, ZoLanguage::ENUM_LANGUAGE_RES::LANGUAGE_RES_TEXTURE);
        LoadTextures();
    }
    UIBasicTexture::OnStart();
}

void UIShaderTexture::Dead()
{
    mHolds.clear();
    mTextures.clear();
    UIBasicTexture::Dead();
}

// Loaded textures, holds and the count are left out. A copy gets names, paths and values and loads
// its textures itself when it starts.
void UIShaderTexture::Describe(engine::Fields& f)
{
    UIBasicTexture::Describe(f);
    f("texNames", mTexNames);
    f("texPathValues", mTexPathValues);
    f("parmNames", mParmNames);
    f("parmValues", mParmValues);
    f("colorNames", mColorNames);
    f("colorValues", mColorValues);
    f("useRawSize", mUseRawSize);
    f("setWidgetSizeToShader", mSetWidgetSizeToShader);
    f("isReCreateMaterial", IsReCreateMaterial);
    f("test", mTest);
}
