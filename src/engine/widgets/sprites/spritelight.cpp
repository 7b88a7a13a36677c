/*
 * Keeps a light effect's material in step with the sprite's settings. Most setters only store the
 * value and raise a flag, and OnUpdate then writes everything once, however many values changed.
 * EffectTypeValidate puts a light material in place or takes it away, and the other methods write
 * into the material that is there. Moves and size changes are written at once, but only while an
 * effect is on. After each write ApplyMaterial passes the values on to the draw call, if there is
 * one.
 */
#include "engine/widgets/sprites/uibasicsprite.h"

#include "engine/widgets/drawing/uidrawcall.h"
#include "script/hook.h"

// The light that moves across a sprite. It has a material of its own, in which the sprite keeps the values up to date.
namespace engine
{

namespace
{

constexpr char LIGHT_SHADER[] = "Unlit/Additive UVMove";
constexpr char LIGHT_SHADER_ZWRITE[] = "Unlit/Additive UVMove ZWrite";

bool IsOn(const Material* material, std::string_view shaderName)
{
    return material && material->Shader() && material->Shader()->Name() == shaderName;
}

bool IsLightMaterial(const Material* material)
{
    return IsOn(material, LIGHT_SHADER) || IsOn(material, LIGHT_SHADER_ZWRITE);
}

} // namespace

void UIBasicSprite::effectType(EffectType value)
{
    HOOK_VOID(this, value);
    if (std::exchange(mEffectType, value) != value)
        mEffectTypeDirty = mIsUpdateDue = true;
}

void UIBasicSprite::lightProcess(float value)
{
    HOOK_VOID(this, value);
    if (std::exchange(mLightProcess, value) != value)
        mMoveLightDirty = mIsUpdateDue = true;
}

void UIBasicSprite::lightRotate(float value)
{
    HOOK_VOID(this, value);
    if (std::exchange(mLightRotate, value) != value)
        mMoveLightDirty = mIsUpdateDue = true;
}

void UIBasicSprite::lightWidth(float value)
{
    HOOK_VOID(this, value);
    if (std::exchange(mLightWidth, value) != value)
        mMoveLightDirty = mIsUpdateDue = true;
}

void UIBasicSprite::lightIntensity(float value)
{
    HOOK_VOID(this, value);
    if (std::exchange(mLightIntensity, value) != value)
        mMoveLightDirty = mIsUpdateDue = true;
}

void UIBasicSprite::lightUse01Alpha(bool value)
{
    HOOK_VOID(this, value);
    if (std::exchange(mLightUse01Alpha, value) != value)
        mMoveLightDirty = mIsUpdateDue = true;
}

void UIBasicSprite::lightColor(const Color& value)
{
    HOOK_VOID(this, value);
    // A near colour is not stored, so the next one is still compared with the last stored colour
    // and a slow fade gets through once it has moved far enough.
    if (Near(value, mLightColor))
        return;
    mLightColor = value;
    mMoveLightDirty = mIsUpdateDue = true;
}

void UIBasicSprite::moveLightTexPath(const std::string& path)
{
    HOOK_VOID(this, path);
    if (path == mMoveLightTexPath)
        return;
    mMoveLightTexPath = path;
    // Without a light material the validation below loads nothing. The path is kept, and
    // EffectTypeValidate loads the texture when it makes the material.
    mLightTexture = nullptr;
    MoveLightTexValidate();
}

// The material

void UIBasicSprite::EffectTypeValidate()
{
    HOOK_VOID(this);
    if (mEffectType == EffectType::None)
    {
        if (IsLightMaterial(mMat))
            material(nullptr);
        return;
    }
    const char* wanted = mEffectType == EffectType::LightMoveZwrite ? LIGHT_SHADER_ZWRITE : LIGHT_SHADER;
    if (!IsOn(material(), wanted))
    {
        Shader* found = WidgetHost::Current().FindShader(wanted);
        if (!found) // it stays as it is drawn without the light
            return;
        const Ref<Material> made = Make<Material>(found);
        material(made);
        mIsMaterialOwn = true;
        // A new material knows none of the sprite's values, so the texture, the light and the
        // matrix are all written here.
        SetMoveLightTex(made, mMoveLightTexPath);
        WriteLight(*made, false);
        WritePanelToLocal(*made); // the matrix may never change again
    }
    // LightMove and AlphaMove share a shader and differ only in this keyword. A switch between
    // them makes no new material, so the keyword has to be set outside the block above.
    if (Material* used = material())
        used->Keyword("_ALPHAMOVE", mEffectType == EffectType::AlphaMove);
    ApplyMaterial();
}

void UIBasicSprite::MoveLightValidate()
{
    HOOK_VOID(this);
    if (Material* used = material())
    {
        WriteLight(*used, mLightUse01Alpha);
        ApplyMaterial();
    }
}

void UIBasicSprite::MoveLightTexValidate()
{
    HOOK_VOID(this);
    if (!IsLightMaterial(material()))
        return;
    SetMoveLightTex(material(), mMoveLightTexPath);
    ApplyMaterial();
}

void UIBasicSprite::SetMoveLightTex(Material* mat, const std::string& texPath)
{
    HOOK_VOID(this, mat, texPath);
    mLightTexture = WidgetHost::Current().LoadTexture(texPath);
    if (mat)
        mat->Texture("_LightTex", mLightTexture->texture);
}

void UIBasicSprite::WriteLight(Material& material, bool use01Alpha) const
{
    static const PropertyId PARAMETERS = "_LightParam", TINT = "_tintColor";
    material.Vector(PARAMETERS, {mLightProcess, mLightRotate, mLightWidth, use01Alpha ? 1 : 0});
    // The intensity scales the alpha as well: 2 turns (1, 0.5, 0, 1) into (2, 1, 0, 2).
    material.Vector(TINT, vec4(mLightColor.r, mLightColor.g, mLightColor.b, mLightColor.a) * mLightIntensity);
}

void UIBasicSprite::WritePanelToLocal(Material& material)
{
    static const PropertyId ROW0 = "PanelToLocalMatrixRow0", ROW1 = "PanelToLocalMatrixRow1";
    mat4 flat = LocalToPanel();
    // A z column of 0 makes the matrix singular, and its inverse would be useless for x and y too.
    // Any z direction out of the plane will do, since only the rows for x and y are sent.
    if (vec3(flat[2]) == vec3(0)) // layouts often scale z by 0
        flat[2].z = 1;
    // glm indexes a matrix by column, so the transpose is what makes rows[0] a row of the inverse.
    const mat4 rows = glm::transpose(glm::inverse(flat));
    material.Vector(ROW0, rows[0]);
    material.Vector(ROW1, rows[1]);
}

void UIBasicSprite::WriteDrawingRectangle(Material& material)
{
    static const PropertyId RECTANGLE = "_VertTrans";
    const vec4 area = drawingDimensions();
    // With the low corner and one over the size a shader gets a place from 0 to 1 as (p - xy) *
    // zw. An area from -50 to 50 gives -50 and 0.01 on its axis.
    material.Vector(RECTANGLE, {LowOf(area), 1.0f / (HighOf(area) - LowOf(area))});
}

void UIBasicSprite::ApplyMaterial()
{
    if (UIDrawCall* call = drawCall())
        call->ApplyMaterial();
}

// When

void UIBasicSprite::OnStart()
{
    HOOK_OVER_VOID(UIWidget::OnStart(), this);
    UIWidget::OnStart();
    // Describe sets the effect type without raising the flag, so a loaded effect is set up here
    // and not in OnUpdate.
    EffectTypeValidate();
}

void UIBasicSprite::OnUpdate()
{
    HOOK_OVER_VOID(UIWidget::OnUpdate(), this);
    if (!mIsUpdateDue)
        return;
    mIsUpdateDue = false;
    if (mEffectTypeDirty)
    {
        // The effect type comes first, as it may put in a new material, and the light values have
        // to land in that one.
        EffectTypeValidate();
        mEffectTypeDirty = false;
    }
    if (mMoveLightDirty)
    {
        MoveLightValidate();
        mMoveLightDirty = false;
    }
}

void UIBasicSprite::OnLocalToPanelChange()
{
    HOOK_OVER_VOID(UIWidget::OnLocalToPanelChange(), this);
    if (Material* used = mEffectType != EffectType::None ? material() : nullptr)
    {
        WritePanelToLocal(*used);
        ApplyMaterial();
    }
}

void UIBasicSprite::OnChange()
{
    HOOK_OVER_VOID(UIWidget::OnChange(), this);
    if (Material* used = mEffectType != EffectType::None ? material() : nullptr)
    {
        WriteDrawingRectangle(*used);
        ApplyMaterial();
    }
}

void UIBasicSprite::Dead()
{
    mLightTexture = nullptr;
    UIWidget::Dead();
}

} // namespace engine
