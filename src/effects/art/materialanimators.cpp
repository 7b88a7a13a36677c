/*
 * Drives shader values and texture coordinates over time. DissoveAniSet works out a dissolve
 * factor from the time since Begin and writes it to the material. The curve animators share one
 * path: Created calls Prepare, which finds the renderer, then Enabled and EachFrame read the curve
 * and pass the value to Show, which writes it to the renderer's property block.
 * ZoEffectMatchGroundUVAni instead recomputes the coordinates of its own mesh.
 */
#include "effects/art/materialanimators.h"

#include "effects/material/zomaterialutil.h"
#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "script/hook.h"

#include <algorithm>
#include <cmath>

namespace
{

const auto registeredDissoveAniSet = engine::Register<DissoveAniSet>("DissoveAniSet");
const auto registeredZoScreenDarkAnimAlpha = engine::Register<ZoScreenDarkAnimAlpha>("ZoScreenDarkAnimAlpha");
const auto registeredZoScreenDarkAnimProcess = engine::Register<ZoScreenDarkAnimProcess>("ZoScreenDarkAnimProcess");
const auto registeredZoEffectMatchGroundUVAni = engine::Register<ZoEffectMatchGroundUVAni>("ZoEffectMatchGroundUVAni");

} // namespace

void DissoveAniSet::Begin()
{
    HOOK_VOID(this);
    auto* const renderer = Get<engine::Renderer>();
    material = renderer ? renderer->Material() : nullptr;
    startTime = engine::Time::Game();
    EachFrame();
}

void DissoveAniSet::EachFrame()
{
    HOOK_VOID(this);
    if (!material)
        return;
    const auto share = [](float part, float whole) {
        // A stretch without length is over as soon as it begins: 0 before it, 1 from then on, with
        // no division by zero.
        return whole > 0 ? std::clamp(part / whole, 0.0f, 1.0f) : part < 0 ? 0.0f : 1.0f;
    };
    const auto time = static_cast<float>(engine::Time::Game() - startTime);
    // With all three times at 1 s, the factor is 0.5 after 0.5 s, stays 1 from 1 s to 2 s, is 0.5
    // again at 2.5 s and reaches 0 at 3 s.
    const float factor = share(time, aniTime) - (isPlayBack ? share(time - aniTime - delayTime, playBackTime) : 0);
    ZoMaterialUtil::SetFloat(material, "_dissoveFactor", isReverse ? 1 - factor : factor);
    // Checked after the write, so the last value written is the clamped end value, even if a long
    // frame skips past the end.
    if (time > aniTime + (isPlayBack ? delayTime + playBackTime : 0))
        material = nullptr; // it has ended, and leaves the factor to others
}

void DissoveAniSet::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("isReverse", isReverse);
    f("isPlayBack", isPlayBack);
    f("aniTime", aniTime);
    f("delayTime", delayTime);
    f("playBackTime", playBackTime);
}

// Derived classes call this from Created, before the renderer is used. The default line takes one
// second.
void CurveAnimator::Prepare(float from, float to)
{
    mRenderer = Get<engine::Renderer>();
    if (mRenderer && Curve.keys.empty())
        Curve.keys = {{0, from}, {1, to}};
    Curve.repeats = Loop;
}

void CurveAnimator::Write(engine::PropertyId id, engine::PropertyValue value)
{
    // The block is fetched, changed and put back whole, so other properties set in it survive.
    // Callers make sure that there is a renderer.
    engine::PropertyBlock block = mRenderer->Block();
    block.Set(id, std::move(value));
    mRenderer->Block(std::move(block));
}

void CurveAnimator::Enabled()
{
    HOOK_VOID(this);
    mCurTime = 0;
    if (mRenderer)
        Show(Curve.At(0));
}

void CurveAnimator::EachFrame()
{
    HOOK_VOID(this);
    mCurTime += engine::Time::Frame();
    if (mRenderer)
        Show(Curve.At(mCurTime));
}

void CurveAnimator::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("Curve", Curve);
    f("Loop", Loop);
}

void ZoScreenDarkAnimAlpha::Created()
{
    HOOK_VOID(this);
    Prepare(1, 0);
    // Needs the renderer that Prepare has just found. The alpha read here doesn't last, since Show
    // replaces it with the curve's value.
    if (!OverrideColor && mRenderer && mRenderer->SharedMaterial())
        Color = mRenderer->SharedMaterial()->Color(ZoMaterialUtil::Property_TintColor);
}

void ZoScreenDarkAnimAlpha::Show(float value)
{
    Color.a = value;
    Write(ZoMaterialUtil::Property_TintColor, Color);
}

void ZoScreenDarkAnimAlpha::Describe(engine::Fields& f)
{
    CurveAnimator::Describe(f);
    f("OverrideColor", OverrideColor);
    f("Color", Color);
}

void ZoScreenDarkAnimProcess::Created()
{
    HOOK_VOID(this);
    Prepare(0, 1);
}

void ZoScreenDarkAnimProcess::Show(float value)
{
    Write(ZoMaterialUtil::Property_Process, value);
}

void ZoEffectMatchGroundUVAni::AlreadyPlayedByZoEffect()
{
    HOOK_VOID(this);
    _isPlayUVAniByZoEffect = true;
}

void ZoEffectMatchGroundUVAni::EachFrame()
{
    HOOK_VOID(this);
    auto* const filter = Get<engine::MeshFilter>();
    if (_isPlayUVAniByZoEffect || !filter || !filter->Mesh())
        return;
    // The first pass swaps in a copy, so other users of the shared mesh keep their coordinates.
    if (!mMesh)
    {
        const engine::Mesh& shared = *filter->Mesh();
        uvNew = shared.Coordinates();
        mMesh = engine::Make<engine::Mesh>();
        mMesh->Vertices(shared.Vertices());
        mMesh->Triangles(shared.Triangles());
        mMesh->Coordinates(0, uvNew);
        mMesh->RecomputeBounds();
        filter->Mesh(mMesh);
    }
    scale = std::clamp(scale, 0.0f, 1.0f);
    // A scale of 0.25 gives a spread of 2: coordinates 0 to 1 become -0.5 to 1.5, so the picture
    // fills half of each side. A scale of 0 gives infinity, and the coordinates stay as they were.
    const float spread = std::sqrt(1 / scale);
    const float angle = isRotate ? glm::radians(rotationY) : 0;
    if (!std::isfinite(spread) || !std::isfinite(angle))
        return;
    const glm::mat2 turn(std::cos(angle), -std::sin(angle), std::sin(angle), std::cos(angle));
    // Starts from the first coordinates each time, or turns and scales would add up from frame to
    // frame. The centre, 0.5, stays fixed.
    std::vector<engine::vec2> coordinates = uvNew;
    for (engine::vec2& point : coordinates)
        point = 0.5f + turn * (spread * (point - 0.5f));
    mMesh->Coordinates(0, std::move(coordinates));
}

void ZoEffectMatchGroundUVAni::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("scale", scale);
    f("rotationY", rotationY);
    f("isRotate", isRotate);
}
