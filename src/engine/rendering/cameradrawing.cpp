/*
 * Draws one camera: Draw takes a CameraDrawing from the idle list, Run does the work, and CleanUp
 * gives back what Run took, even after an exception. Run chooses the target, collects and sorts
 * the visible pieces, adds the shadow map, and then records opaque pieces, sky, transparent pieces
 * and effects into a command list that Flush sends to the device. Client code runs between these
 * steps and may destroy things, so references are tested again after it. mPieces holds what was
 * collected, while mCalls is scratch space that one step after another refills.
 */
#include "engine/rendering/cameradrawing.h"

#include "engine/core/console.h"
#include "engine/core/frame.h"
#include "engine/input/screen.h"
#include "engine/rendering/assets/builtinshaders.h"
#include "engine/rendering/assets/mesh.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/debuglines.h"
#include "engine/rendering/device.h"
#include "engine/rendering/light.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/rendering/renderstate.h"
#include "engine/rendering/shadow.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

const PropertyId SHADOW_PASS = "Shadow";

// Falls back on a pipeline with default values, so that callers need no test for null.
const Pipeline& Settings()
{
    static const Pipeline defaults;
    return Pipeline::Current() ? *Pipeline::Current() : defaults;
}

/// Whether the camera's node, or one above it, will be destroyed at the end of the frame.
bool IsGoing(const Camera& camera)
{
    if (camera.IsMarked() || !camera.GetNode())
        return true;
    for (const Node* node = camera.GetNode(); node; node = node->Parent())
        if (node->IsMarked())
            return true;
    return false;
}

// A missing material throws no shadow, nor does one whose queue lies beyond the opaque ones.
bool CastsShadow(const Material* material)
{
    return material && material->Queue() <= Shader::LAST_OPAQUE_QUEUE;
}

// Fills shown with the indices of the passes that the material has switched on. The shadow pass is
// left out, because CollectCasters chooses its shader separately.
void ListShownPasses(const Shader& shader, const Material& material, std::vector<int>& shown)
{
    shown.clear();
    const std::vector<ShaderPass>& passes = shader.Passes();
    for (int pass = 0; pass < std::ssize(passes); ++pass)
        if (passes[pass].lightMode != SHADOW_PASS && material.Pass(passes[pass].lightMode))
            shown.push_back(pass);
}

/// Runs a piece of drawing. An exception in the client's code ends only that piece.
template <class F>
void Guarded(F&& work)
{
    try
    {
        work();
    }
    catch (...)
    {
        ReportException();
    }
}

// Drawings not in use, kept so that their lists can be used again. One that is at work is not in
// here, so a camera drawn from within another's drawing gets a different object and the two share
// no state.
std::vector<std::unique_ptr<CameraDrawing>> idle;

} // namespace

bool CameraDrawing::Draw(engine::Camera& camera, RenderTexture* target, bool isOverlay, const Shader* replacement)
{
    if (IsGoing(camera))
        return false;
    // A handler may destroy the camera, and the plain reference would not show it. That is why
    // keep is tested before the camera is touched again.
    const Ref<engine::Camera> keep = &camera;
    RenderContext context;
    Pipeline::beginCamera.Raise(context, camera);
    if (!keep || IsGoing(camera) || camera.HasLostTarget() || (target && target->IsDestroyed()))
        return false;
    if (!isOverlay)
        target = camera.Target(); // a handler may have changed it

    std::unique_ptr<CameraDrawing> drawing;
    if (idle.empty())
        drawing = std::make_unique<CameraDrawing>();
    else
    {
        drawing = std::move(idle.back());
        idle.pop_back();
    }
    // Drawings can nest, so the outer camera is remembered and put back afterwards.
    engine::Camera* const outer = std::exchange(engine::Camera::sCurrent, &camera);
    // A shader given for this one drawing goes before the camera's lasting replacement.
    drawing->mReplacement = replacement ? replacement : camera.Replacement();
    Guarded([&] { drawing->Run(camera, target, isOverlay); });
    drawing->CleanUp();
    engine::Camera::sCurrent = outer;
    idle.push_back(std::move(drawing));
    // Also true when Run threw: the exception has been reported, and the camera counts as drawn.
    return true;
}

void CameraDrawing::Run(engine::Camera& camera, RenderTexture* target, bool isOverlay)
{
    mCamera = &camera;
    mFinal = target;
    // This must come before the handlers are told, since choosing them needs the view and the
    // frustum.
    Prepare(isOverlay);
    RaiseAboutToBeDrawn();
    // A handler may have marked the camera for destruction. No command list is taken yet, which
    // CleanUp allows for.
    if (IsGoing(camera))
        return;

    mList = &CommandList::Take("Camera");
    mMeshes.Begin(camera);
    Collect();
    // Casters outside the camera's view are still prepared here, so this has to precede EndAdding.
    // Joining follows, once no more pieces can come.
    AddShadows();
    mMeshes.EndAdding();
    JoinNeighbours();
    mMeshes.End();
    // AddShadows may have left the shadow map as the target and the light's view in place. Only
    // now does mView hold the shadow values too.
    mList->Target(mFrame.color);
    mList->SetView(mView);
    // An overlay keeps the colours of what lies beneath it, and so does a camera that clears only
    // depth.
    mList->ClearTarget(!isOverlay && camera.clear != ClearKind::Depth, camera.background);

    AddCalls(mOrder.Opaque());
    // Transparent pieces blend with what is behind them, so the sky has to be there first.
    if (!isOverlay && camera.clear == ClearKind::Sky)
        AddSky();
    // Saved before the transparent pieces are added, so they are not in this depth.
    if ((Settings().hasDepthTexture && !isOverlay) || (mEffects && mEffects->NeedsDepth()))
        mList->SaveDepth();
    RunPasses(PassPoint::AfterOpaque);
    AddCalls(mOrder.Transparent());
    if (!mFinal && !isOverlay)
        AddDebugLines();
    mList->DropDepth();
    RunPasses(PassPoint::BeforePostProcessing);
    AddPostEffects();
    RunPasses(PassPoint::AfterPostProcessing);
    // With image callbacks there is no copy, because the last of them gets mFinal as its
    // destination.
    if (mImageCallbacks.empty() && mOwn)
        mList->Copy(mOwn.Get(), mFinal);
    // The callbacks read mOwn, so everything recorded so far must be drawn first.
    Flush();
    FinishWithImageCallbacks();
    // Added after the callbacks, which write to mFinal and would otherwise cover the picture.
    if (Texture* picture = camera.Picture())
        mList->Draw(picture, mFinal, NearPictureMaterial(camera.PictureAlpha(), camera.stretchesPicture));
    Flush();
}

/// Gives everything back, however the drawing has ended.
void CameraDrawing::CleanUp()
{
    if (mList)
        CommandList::GiveBack(*std::exchange(mList, nullptr));
    RenderTexture::GiveBack(mOwn);
    RenderTexture::GiveBack(mShadowMap);
    mFinal = mOwn = mShadowMap = nullptr;
    mFrame = {};
    // The object is used again for other cameras. ChooseTarget only creates effects and only
    // appends callbacks, so leftovers would act on the next camera.
    mEffects.reset();
    mImageCallbacks.clear();
    mToBeTold.clear();
}

void CameraDrawing::Prepare(bool isOverlay)
{
    // Comes first, because the size in mFrame.target is needed for the pixel rectangle below.
    ChooseTarget(isOverlay);
    const Rect& part = mCamera->viewport;
    const float width = static_cast<float>(mFrame.target.width), height = static_cast<float>(mFrame.target.height);

    mView = {};
    mView.camera = mCamera;
    mView.worldToCamera = mCamera->WorldToCamera();
    mView.projection = mCamera->Projection();
    // Taken from the matrix and not from the node, so that a matrix set by hand counts here too.
    mView.position = vec3(glm::inverse(mView.worldToCamera)[3]);
    // Unlike Camera::PixelRect, this follows the render scale: at 0.5, a full view of a 1920 by
    // 1080 screen becomes 960 by 540.
    mView.pixels = {std::round(part.x * width), std::round(part.y * height), std::round(part.width * width),
                    std::round(part.height * height)};
    // A matrix set by hand may mirror the world, which reverses the winding of triangles. A pure
    // rotation has the determinant 1, one with a flipped axis -1.
    mView.isMirrored = glm::determinant(glm::mat3(mView.worldToCamera)) < 0 || RenderState::isCullingInverted;
    mFrustum = Frustum(mView.projection * mView.worldToCamera);
    // Without a main light, the light's values stay as the reset of mView left them.
    if (const Light* light = Light::Main())
    {
        mView.lightDirection = light->GetTransform().Forward();
        const Color& color = light->color;
        mView.lightColor = {color.r * light->intensity, color.g * light->intensity, color.b * light->intensity, 1};
    }
}

void CameraDrawing::ChooseTarget(bool isOverlay)
{
    const CameraPipelineData* data = mCamera->PipelineData();
    mFrame.camera = mCamera;
    mFrame.hasPostProcessing = !isOverlay && data && data->postProcessing;
    if (mFrame.hasPostProcessing)
        mEffects.emplace(*mCamera);
    mFrame.color = mFinal;
    mFrame.target = mFinal ? mFinal->Info() : TargetInfo{Screen::Width(), Screen::Height()};
    // An overlay draws straight onto the target it was given, without a texture, effects or image
    // callbacks of its own.
    if (isOverlay)
        return;

    for (const Ref<Component>& component : mCamera->GetNode()->Components())
        if (component && component->IsActiveAndEnabled() && component->Calls().image)
            mImageCallbacks.push_back(component);
    // Such a camera leaves some of the earlier picture visible, under its own or beside it. A
    // texture of its own must therefore start as a copy of the target.
    const bool keepsOthers = mCamera->clear == ClearKind::Depth || mCamera->viewport != Rect{0, 0, 1, 1};
    TargetInfo own = mFrame.target;
    // Only drawing to the screen is scaled. Each side stays at least 1 pixel, however small the
    // scale is.
    if (const float scale = Settings().RenderScale(); !mFinal && scale != 1 && !keepsOthers) // they stay sharp
    {
        own.width = std::max(static_cast<int>(std::lround(own.width * scale)), 1);
        own.height = std::max(static_cast<int>(std::lround(own.height * scale)), 1);
    }
    // Other sample counts are ignored, and a target that already has more samples keeps them.
    if (const int samples = Settings().samples;
        mCamera->isMultisampled && (samples == 2 || samples == 4 || samples == 8))
        own.samples = std::max(own.samples, samples);
    if (mCamera->isHdr && mFrame.hasPostProcessing)
        own.format = TargetFormat::Half;
    // A texture of its own is needed only if it differs from the target or if callbacks must read
    // from it. FinishWithImageCallbacks relies on mOwn being set whenever there are callbacks.
    if (own == mFrame.target && mImageCallbacks.empty())
        return;

    mOwn = RenderTexture::Take(own);
    if (keepsOthers)
        RenderTexture::Copy(mFinal, mOwn);
    mFrame.target = own;
    mFrame.color = mOwn.Get();
}

bool CameraDrawing::IsInMask(const engine::Renderer& renderer) const
{
    // Layer 5 tests bit 5, so a mask of 32 shows that layer alone. The layer must be 0 to 31 for
    // the shift to be defined. Renderers that only throw shadows fail here and reach
    // CollectCasters through mUnseen.
    return (mCamera->cullingMask >> renderer.GetNode()->Layer() & 1) &&
           renderer.shadowCasting != ShadowCasting::ShadowsOnly;
}

bool CameraDrawing::IsInView(const engine::Renderer& renderer, const Box& bounds) const
{
    // IsAlwaysDrawn gets a renderer past the frustum, but not past its layer's cull distance.
    if (!mFrustum.Sees(bounds) && !renderer.IsAlwaysDrawn())
        return false;
    const float reach = mCamera->CullDistances()[renderer.GetNode()->Layer()];
    // The length of the extents is the radius of a sphere around the box, so a thing goes only
    // when all of it is too far. With a reach of 50 and extents (3, 4, 0), the radius is 5: a
    // centre 60 away is dropped, as 55 > 50, while one 54 away stays.
    return !(reach > 0 && glm::length(bounds.centre - mView.position) - glm::length(bounds.extents) > reach);
}

/// Tells components that they are about to be drawn. A handler may draw another camera, and change or destroy anything.
void CameraDrawing::RaiseAboutToBeDrawn()
{
    // The listeners are gathered before any is called, since a handler may change the lists walked
    // here. Each is then tested again, because an earlier handler may have destroyed or disabled
    // it.
    for (Component* listener : Frame::DrawListeners())
        for (const Ref<Component>& sibling : listener->GetNode()->Components())
            if (const auto* renderer = dynamic_cast<engine::Renderer*>(sibling.Get());
                renderer && renderer->IsActiveAndEnabled() && IsInMask(*renderer) &&
                IsInView(*renderer, renderer->Bounds()))
                mToBeTold.push_back(listener);
    for (const Ref<Component>& listener : mToBeTold)
        if (listener && listener->IsActiveAndEnabled())
            Guarded([&] { listener->Calls().aboutToBeDrawn(*listener); });
    mToBeTold.clear();
}

void CameraDrawing::Collect()
{
    mPieces.clear();
    mOrder.Clear();
    mUnseen.clear();
    // Renderers outside the mask or the view are kept in mUnseen, as they may still throw shadows
    // into the picture.
    for (engine::Renderer* renderer : engine::Renderer::All())
        if (!IsInMask(*renderer) || !CollectFrom(*renderer))
            mUnseen.push_back(renderer);
    mOrder.Sort(mPieces);
}

/// Adds what a renderer shows. Everything is asked of it at once, while it is in the processor's cache. False when it
/// is out of view.
bool CameraDrawing::CollectFrom(engine::Renderer& renderer)
{
    const Box bounds = renderer.Bounds();
    if (!IsInView(renderer, bounds))
        return false;
    renderer.mSeenInFrame = Pipeline::LastFrame();
    // Lines of sight are parallel in an orthographic view, so depth along the axis counts. In
    // perspective the straight distance is used, which does not change when the camera only turns.
    const float distance = mCamera->isOrthographic ? (mView.worldToCamera * vec4(bounds.centre, 1)).z
                                                   : glm::length(bounds.centre - mView.position);
    for (const DrawCall& piece : AddPieces(renderer))
        mOrder.Add(piece, distance);
    return true;
}

std::span<const DrawCall> CameraDrawing::AddPieces(engine::Renderer& renderer)
{
    const MeshStretch shape = renderer.Prepare(mMeshes);
    if (shape.count == 0)
        return {};
    const std::size_t before = mPieces.size();
    for (int i = 0; const Ref<Material>& material : renderer.SharedMaterials())
    {
        // Materials beyond the last sub-mesh draw that one again: first 4, count 2 and three
        // materials give 4, 5, 5. The counter also moves on for a missing material, so the later
        // ones keep their sub-meshes.
        const int subMesh = shape.first + std::min(i++, shape.count - 1);
        if (material)
            mPieces.push_back({.renderer = &renderer,
                               .mesh = shape.mesh,
                               .subMesh = subMesh,
                               .material = material,
                               .queue = material->Queue(),
                               .placement = &renderer.Placement(),
                               .bones = renderer.Pose()});
    }
    // The span points into mPieces and holds only until more pieces are added, so callers must use
    // it at once.
    return std::span(mPieces).subspan(before);
}

/// The light whose shadows this camera shows; null when there are none.
const Light* CameraDrawing::ShadowLight() const
{
    const Light* light = Light::Main();
    const CameraPipelineData* data = mCamera->PipelineData();
    const bool isWanted = light && light->shadows != LightShadows::None && light->shadowStrength > 0 &&
                          Settings().shadowDistance > 0 && data && data->rendersShadows && !mReplacement;
    // If no visible opaque piece receives shadows, the whole map is spared. Transparent pieces do
    // not count.
    const auto receives = [this](const DrawOrder::Item& item) { return mPieces[item.piece].renderer->receivesShadows; };
    return isWanted && std::ranges::any_of(mOrder.Opaque(), receives) ? light : nullptr;
}

/// Adds what throws shadows into the view. Renderers that the camera sees are prepared already.
void CameraDrawing::CollectCasters(const Light& light, const Frustum& frustum)
{
    // A layer must be in both masks: 6 for the light and 3 for the camera leave 2, which is layer
    // 1 alone.
    const std::uint32_t layers = light.cullingMask & mCamera->cullingMask; // what is hidden throws no shadow
    const auto casts = [&](const engine::Renderer& renderer)
    {
        return renderer.shadowCasting != ShadowCasting::Off && (layers >> renderer.GetNode()->Layer() & 1) &&
               frustum.Sees(renderer.Bounds());
    };
    const auto add = [this](const DrawCall& piece)
    {
        DrawCall& call = mCalls.emplace_back(piece);
        call.shader = ShadowShader(*call.material, call.pass);
    };
    mCalls.clear();
    for (const DrawOrder::Item& item : mOrder.Opaque())
        if (casts(*mPieces[item.piece].renderer))
            add(mPieces[item.piece]);
    // Materials are looked at first, so that a mesh is prepared only if something in it can throw
    // a shadow. Each piece is tested again, as materials may be mixed. These pieces join mPieces
    // but not mOrder, so the camera itself does not draw them.
    for (engine::Renderer* renderer : mUnseen)
        if (casts(*renderer) && std::ranges::any_of(renderer->SharedMaterials(), CastsShadow))
            for (const DrawCall& piece : AddPieces(*renderer))
                if (CastsShadow(piece.material))
                    add(piece);
}

void CameraDrawing::AddShadows()
{
    const Light* light = ShadowLight();
    if (!light)
        return;
    const View view = ShadowView(mView, *light, Settings());
    CollectCasters(*light, Frustum(view.projection * view.worldToCamera));
    // mView then keeps no shadow map, and no texture is taken.
    if (mCalls.empty())
        return;

    const int size = std::clamp(Settings().shadowMapSize, 16, 8192);
    mShadowMap = RenderTexture::Take({size, size, 24, TargetFormat::Depth});
    mList->Target(mShadowMap.Get());
    mList->SetView(view);
    mList->ClearTarget(false, {});
    mList->Draw(mCalls);
    mView.shadowMap = mShadowMap;
    mView.worldToShadow = view.projection * view.worldToCamera;
    // The width of one texel in the world. Clip space is 2 wide, so a projection[0][0] of 0.02
    // covers 2 / 0.02 = 100 units, and with 2048 texels each is about 0.049 wide.
    const float texel = 2 / (view.projection[0][0] * static_cast<float>(size));
    mView.hasSoftShadows = light->shadows == LightShadows::Soft;
    const float reach = mView.hasSoftShadows ? 2.5f : 1.5f; // texels that Lit looks at to each side
    // With a normal bias of 1 and soft shadows this is 3.5 texels, about 0.17 units for the texel
    // above.
    mView.shadowBias = (Settings().shadowNormalBias + reach) * texel;
    mView.shadowStrength = light->shadowStrength;
}

const Shader* CameraDrawing::ShaderOf(const Material& material) const
{
    // The replacement goes before the material's own shader, and the plain one steps in for a
    // material that has none.
    return mReplacement ? mReplacement : material.Shader() ? material.Shader() : PlainShader();
}

/// Makes one call of particles and ribbons that follow each other with the same material, since each call takes a
/// phone's driver some time. Materials with several passes are left out: joining would change what covers what. So are
/// renderers with several materials, which draw the same squares again.
void CameraDrawing::JoinNeighbours()
{
    const std::span<const DrawOrder::Item> items = mOrder.Transparent();
    // Each turn handles one run of matching neighbours, from i up to end. The order A A B A gives
    // the runs A A, B and A: joining the last A to the others would draw it before B.
    for (std::size_t i = 0, end; i < items.size(); i = end)
    {
        DrawCall& first = mPieces[items[i].piece];
        const auto isDrawnOnce = [](const DrawCall& piece) { return piece.renderer->SharedMaterials().size() == 1; };
        const auto continues = [&](const DrawCall& next)
        {
            return next.mesh == first.mesh && next.placement == first.placement && next.LooksLike(first) &&
                   isDrawnOnce(first) && isDrawnOnce(next);
        };
        mSubMeshes.assign(1, first.subMesh);
        for (end = i + 1; end < items.size() && continues(mPieces[items[end].piece]); ++end)
            mSubMeshes.push_back(mPieces[items[end].piece].subMesh);
        // A run of one has nothing to join, and only meshes that belong to mMeshes can be joined
        // there.
        if (mSubMeshes.size() == 1 || !mMeshes.Owns(first.mesh))
            continue;
        ListShownPasses(*ShaderOf(*first.material), *first.material, mShownPasses);
        if (mShownPasses.size() != 1)
            continue;
        // The first piece takes over the joined sub-mesh. The others stay in mPieces without a
        // mesh, which AddCalls skips, because removing them would shift the indices that the draw
        // order holds.
        first.subMesh = mMeshes.Join(first.mesh, mSubMeshes);
        for (const DrawOrder::Item& joined : items.subspan(i + 1, end - i - 1))
            mPieces[joined.piece].mesh = nullptr;
    }
}

void CameraDrawing::AddCalls(std::span<const DrawOrder::Item> items)
{
    mCalls.clear();
    const Material* material = nullptr; // mostly that of the piece before
    const Shader* shader = nullptr;
    for (const DrawOrder::Item& item : items)
    {
        const DrawCall& piece = mPieces[item.piece];
        if (!piece.mesh) // it was joined to an earlier one
            continue;
        // The shader and its passes are looked up only when the material changes. AddPieces leaves
        // out missing materials, so the first piece always differs from the null at the start.
        if (std::exchange(material, piece.material) != piece.material)
        {
            shader = ShaderOf(*material);
            ListShownPasses(*shader, *material, mShownPasses);
        }
        // All passes of a piece follow each other before the next piece begins, which keeps the
        // sorted order.
        for (const int pass : mShownPasses)
        {
            DrawCall& call = mCalls.emplace_back(piece);
            call.shader = shader;
            call.pass = pass;
        }
    }
    mList->Draw(mCalls);
}

void CameraDrawing::AddSky()
{
    static const Ref<Mesh> mesh = Mesh::Cube();
    Material* sky = RenderState::sky;
    // Without a usable sky, the background colour from ClearTarget stays visible.
    if (!sky || !sky->Shader())
        return;
    // The cube is centred on the eye and moves with it, so the camera never comes nearer to its
    // sides.
    mSkyPlacement = Matrix(mView.position, IDENTITY, vec3(mCamera->farPlane));
    DrawCall call;
    call.mesh = mesh;
    call.material = sky;
    call.shader = sky->Shader();
    call.queue = sky->Queue();
    // The call holds only a pointer, so the matrix is a member and outlives this method. The
    // static matrix in AddDebugLines is there for the same reason.
    call.placement = &mSkyPlacement;
    call.isBehindAll = true;
    mCalls.clear();
    for (; call.pass < static_cast<int>(call.shader->Passes().size()); ++call.pass)
        mCalls.push_back(call);
    mList->Draw(mCalls);
}

void CameraDrawing::AddDebugLines()
{
    static const mat4 inWorld(1);
    if (Mesh* lines = DebugLines::Mesh())
    {
        DrawCall call;
        call.mesh = lines;
        call.shader = PlainShader();
        call.placement = &inWorld;
        mList->Draw({&call, 1});
    }
}

void CameraDrawing::AddPostEffects()
{
    const engine::Camera::LastView now{mView.projection * mat4(glm::mat3(mView.worldToCamera)), mView.position};
    // Stored even without effects, so that they find a last view when they are switched on. In a
    // camera's first frame the last view is the present one, which means no movement.
    const engine::Camera::LastView last = std::exchange(mCamera->mLastView, now).value_or(now);
    if (!mEffects)
        return;
    // Read from right to left: from clip space to a point relative to the camera now, then
    // relative to its last position, then to the last clip space. If the camera went from x = 10
    // to 12, a point at 15 is at 3 now, and 3 + 2 = 5 is its place relative to the last position.
    const mat4 toLastClip =
        last.aroundToClip * Matrix(now.position - last.position, IDENTITY, vec3(1)) * glm::inverse(now.aroundToClip);
    const std::size_t before = mList->Steps().size();
    mEffects->Draw(*mList, mFrame.color, mFrame.target, mView, toLastClip);
    // If the effects added no steps, the target and the view are still in place and there is
    // nothing to send.
    if (mList->Steps().size() == before)
        return;
    Flush(); // the next camera's effects use the same materials
    mList->Target(mFrame.color);
    mList->SetView(mView);
}

void CameraDrawing::RunPasses(PassPoint point)
{
    const Pipeline* pipeline = Pipeline::Current();
    if (!pipeline || pipeline->Features().empty())
        return;
    // The features are asked for their passes once per drawing, at this first point. The later
    // points use the same list, so AfterOpaque has to run before them.
    if (point == PassPoint::AfterOpaque)
    {
        mPasses.Clear();
        for (const Ref<RenderFeature>& feature : pipeline->Features())
            if (feature && feature->isActive)
                Guarded([&] { feature->AddRenderPasses(mPasses, mFrame); });
    }
    RenderContext context;
    bool hasRun = false;
    for (RenderPass* pass : mPasses.Passes())
        if (pass->point == point)
        {
            // A pass must find everything recorded before it already drawn. This happens once, and
            // only if a pass is due at this point.
            if (!std::exchange(hasRun, true))
                Flush();
            Guarded([&] { pass->Execute(context, mFrame); });
        }
    // The list was cleared and the passes may have drawn elsewhere, so later calls need the target
    // and the view again.
    if (hasRun)
    {
        mList->Target(mFrame.color);
        mList->SetView(mView);
    }
}

void CameraDrawing::Flush()
{
    // An empty list is not sent to the device. The same list is then used for further recording,
    // so whoever goes on drawing pieces has to set the target and the view again.
    if (!mList->IsEmpty())
        Device::Current()->Run(*mList);
    mList->Clear();
}

void CameraDrawing::FinishWithImageCallbacks()
{
    // Each callback reads what the one before it wrote: three of them go from mOwn to a first
    // texture, to a second, and to mFinal.
    Ref<RenderTexture> source = mOwn;
    for (std::size_t i = 0; i < mImageCallbacks.size(); ++i)
    {
        const bool isLast = i + 1 == mImageCallbacks.size();
        const Ref<RenderTexture> destination = isLast ? Ref<RenderTexture>(mFinal) : RenderTexture::Take(mOwn->Info());
        if (const Ref<Component>& component = mImageCallbacks[i])
            Guarded([&] { component->Calls().image(*component, source, destination); });
        // A texture in between is given back as soon as it has been read. mOwn is left to CleanUp,
        // which would otherwise give it back a second time.
        if (source != mOwn)
            RenderTexture::GiveBack(source);
        source = destination;
    }
}

} // namespace engine
