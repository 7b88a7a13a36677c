#include "engine/rendering/cameradrawing.h"

#include "engine/core/console.h"
#include "engine/core/scene.h"
#include "engine/input/screen.h"
#include "engine/rendering/assets/builtinshaders.h"
#include "engine/rendering/assets/mesh.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/culling.h"
#include "engine/rendering/debuglines.h"
#include "engine/rendering/device.h"
#include "engine/rendering/light.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/rendering/renderstate.h"
#include "engine/rendering/shadow.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace engine
{

namespace
{

const PropertyId SHADOW_PASS = "Shadow";
constexpr std::int64_t LARGEST_QUEUE = 0xffff;

/// Floats as numbers that sort alike.
std::uint32_t Sortable(float value)
{
    const auto bits = std::bit_cast<std::uint32_t>(value);
    return bits & 0x80000000 ? ~bits : bits | 0x80000000;
}

const Pipeline& Settings()
{
    static const Pipeline defaults;
    return Pipeline::Current() ? *Pipeline::Current() : defaults;
}

/// Whether the node or one above it goes at the end of the frame.
bool IsGoing(const Camera& camera)
{
    if (camera.IsMarked() || !camera.GetNode())
        return true;
    for (const Node* node = camera.GetNode(); node; node = node->Parent())
        if (node->IsMarked())
            return true;
    return false;
}

bool CastsShadow(const Material* material)
{
    return material && material->Queue() <= Shader::LAST_OPAQUE_QUEUE;
}

int DepthInTree(const Node* node)
{
    int depth = 0;
    for (; node->Parent(); node = node->Parent())
        ++depth;
    return depth;
}

bool StandsBefore(const Node* a, const Node* b)
{
    int depthA = DepthInTree(a), depthB = DepthInTree(b);
    const bool isALess = depthA < depthB;
    for (; depthA > depthB; --depthA)
        a = a->Parent();
    for (; depthB > depthA; --depthB)
        b = b->Parent();
    if (a == b)
        return isALess;
    while (a->Parent() != b->Parent())
    {
        a = a->Parent();
        b = b->Parent();
    }
    if (a->GetScene() != b->GetScene())
        return b->GetScene() == &Scenes::Kept();
    return a->SiblingIndex() < b->SiblingIndex();
}

/// An exception in the client's code ends only that piece of drawing.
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

std::vector<std::unique_ptr<CameraDrawing>> idle;

} // namespace

bool CameraDrawing::Draw(engine::Camera& camera, RenderTexture* target, bool isOverlay, const Shader* replacement)
{
    if (IsGoing(camera))
        return false;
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
    engine::Camera* const outer = std::exchange(engine::Camera::sCurrent, &camera);
    drawing->mReplacement = replacement ? replacement : camera.Replacement();
    Guarded([&] { drawing->Run(camera, target, isOverlay); });
    drawing->CleanUp();
    engine::Camera::sCurrent = outer;
    idle.push_back(std::move(drawing));
    return true;
}

void CameraDrawing::Run(engine::Camera& camera, RenderTexture* target, bool isOverlay)
{
    mCamera = &camera;
    mFinal = target;
    Prepare(isOverlay);
    Cull();
    RaiseAboutToBeDrawn();
    if (IsGoing(camera))
        return;
    Collect();
    Sort();

    mList = &CommandList::Take("Camera");
    AddShadows();
    mList->Target(mFrame.color);
    mList->SetView(mView);
    mList->ClearTarget(!isOverlay && camera.clear != ClearKind::Depth, camera.background);

    const auto transparent = std::find_if(mItems.begin(), mItems.end(),
                                          [](const Item& item) { return item.queue > Shader::LAST_OPAQUE_QUEUE; });
    const std::size_t opaques = static_cast<std::size_t>(transparent - mItems.begin());
    AddCalls(0, opaques);
    if (!isOverlay && camera.clear == ClearKind::Sky)
        AddSky();
    if ((Settings().hasDepthTexture && !isOverlay) || (mEffects && mEffects->NeedsDepth()))
        mList->SaveDepth();
    RunPasses(PassPoint::AfterOpaque);
    AddCalls(opaques, mItems.size());
    if (!mFinal && !isOverlay)
        AddDebugLines();
    RunPasses(PassPoint::BeforePostProcessing);
    AddPostEffects();
    RunPasses(PassPoint::AfterPostProcessing);
    if (mImageCallbacks.empty() && mOwn)
        mList->Copy(mOwn.Get(), mFinal);
    Flush();
    FinishWithImageCallbacks();
    if (Texture* picture = camera.Picture())
        mList->Draw(picture, mFinal, NearPictureMaterial(camera.PictureAlpha()));
    Flush();
}

/// However the drawing has ended.
void CameraDrawing::CleanUp()
{
    if (mList)
        CommandList::GiveBack(*std::exchange(mList, nullptr));
    RenderTexture::GiveBack(mOwn);
    RenderTexture::GiveBack(mShadowMap);
    mFinal = mOwn = mShadowMap = nullptr;
    mFrame = {};
    mEffects.reset();
    mImageCallbacks.clear();
    mToBeTold.clear();
}

void CameraDrawing::Prepare(bool isOverlay)
{
    ChooseTarget(isOverlay);
    const Rect& part = mCamera->viewport;
    const float width = static_cast<float>(mFrame.target.width), height = static_cast<float>(mFrame.target.height);

    mView = {};
    mView.camera = mCamera;
    mView.worldToCamera = mCamera->WorldToCamera();
    mView.projection = mCamera->Projection();
    mView.position = vec3(glm::inverse(mView.worldToCamera)[3]);
    mView.pixels = {std::round(part.x * width), std::round(part.y * height), std::round(part.width * width),
                    std::round(part.height * height)};
    mView.isMirrored = glm::determinant(glm::mat3(mView.worldToCamera)) < 0 || RenderState::isCullingInverted;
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
    if (isOverlay)
        return;

    for (const Ref<Component>& component : mCamera->GetNode()->Components())
        if (component && component->IsActiveAndEnabled() && component->Calls().image)
            mImageCallbacks.push_back(component);
    TargetInfo own = mFrame.target;
    if (const float scale = Settings().RenderScale(); !mFinal && scale != 1)
    {
        own.width = std::max(static_cast<int>(std::lround(own.width * scale)), 1);
        own.height = std::max(static_cast<int>(std::lround(own.height * scale)), 1);
    }
    if (const int samples = Settings().samples;
        mCamera->isMultisampled && (samples == 2 || samples == 4 || samples == 8))
        own.samples = std::max(own.samples, samples);
    if (mCamera->isHdr && mFrame.hasPostProcessing)
        own.format = TargetFormat::Half;
    if (own == mFrame.target && mImageCallbacks.empty())
        return;

    mOwn = RenderTexture::Take(own);
    if (mCamera->clear == ClearKind::Depth)
        RenderTexture::Copy(mFinal, mOwn);
    mFrame.target = own;
    mFrame.color = mOwn.Get();
}

void CameraDrawing::Cull()
{
    mVisible.clear();
    const Frustum frustum(mView.projection * mView.worldToCamera);
    for (engine::Renderer* renderer : engine::Renderer::All())
    {
        const int layer = renderer->GetNode()->Layer();
        if (!(mCamera->cullingMask >> (layer & 31) & 1) || renderer->shadowCasting == ShadowCasting::ShadowsOnly)
            continue;
        const Box bounds = renderer->Bounds();
        if (!frustum.Sees(bounds) && !renderer->IsAlwaysDrawn())
            continue;
        const float reach = mCamera->CullDistances()[layer & 31];
        if (reach > 0 && glm::length(bounds.centre - mView.position) - glm::length(bounds.extents) > reach)
            continue;
        renderer->mSeenInFrame = Pipeline::LastFrame();
        mVisible.push_back(renderer);
        for (const Ref<Component>& component : renderer->GetNode()->Components())
            if (component->Calls().aboutToBeDrawn && component->IsActiveAndEnabled())
                mToBeTold.push_back(component);
    }
}

/// A handler may draw another camera, and change or destroy anything.
void CameraDrawing::RaiseAboutToBeDrawn()
{
    const std::size_t count = mToBeTold.size();
    if (count == 0)
        return;
    mToBeTold.insert(mToBeTold.end(), mVisible.begin(), mVisible.end()); // held, since a handler may destroy them
    for (const Ref<Component>& component : std::span(mToBeTold).first(count))
        if (component && component->IsActiveAndEnabled())
            Guarded([&] { component->Calls().aboutToBeDrawn(*component); });
    std::erase_if(mVisible, [](const engine::Renderer* renderer) { return !renderer->IsActiveAndEnabled(); });
    mToBeTold.clear();
}

void CameraDrawing::Collect()
{
    mItems.clear();
    mPieces.clear();
    for (engine::Renderer* renderer : mVisible)
    {
        renderer->Prepare(*mCamera);
        CollectFrom(*renderer);
    }
}

void CameraDrawing::CollectFrom(engine::Renderer& renderer)
{
    Mesh* mesh = renderer.Shape();
    if (!mesh || mesh->SubMeshCount() == 0)
        return;
    const mat4& placement = renderer.Placement();
    const vec3 centre = TransformPoint(placement, renderer.ShapeBounds().centre);
    const float distance =
        mCamera->isOrthographic ? (mView.worldToCamera * vec4(centre, 1)).z : glm::length(centre - mView.position);
    const auto order = static_cast<std::uint64_t>(std::clamp(renderer.sortingOrder, -32768, 32767) + 32768);

    const std::vector<Ref<Material>>& materials = renderer.SharedMaterials();
    for (std::size_t i = 0; i < materials.size(); ++i)
    {
        Material* material = materials[i];
        if (!material)
            continue;
        const int queue = material->Queue();
        const std::uint64_t last = queue <= Shader::LAST_OPAQUE_QUEUE
                                       ? static_cast<std::uint32_t>(material->InstanceId())
                                       : ~Sortable(distance);
        const auto first = static_cast<std::uint64_t>(std::clamp<std::int64_t>(queue, 0, LARGEST_QUEUE));
        mItems.push_back({first << 48 | order << 32 | last, queue, static_cast<std::uint32_t>(mPieces.size())});
        mPieces.push_back({.renderer = &renderer,
                           .mesh = mesh,
                           .subMesh = std::min(static_cast<int>(i), mesh->SubMeshCount() - 1),
                           .material = material,
                           .queue = queue,
                           .placement = &placement,
                           .bones = renderer.Pose()});
    }
}

void CameraDrawing::Sort()
{
    std::sort(mItems.begin(), mItems.end(),
              [this](const Item& a, const Item& b)
              {
                  if (a.key != b.key)
                      return a.key < b.key;
                  const Node *nodeA = mPieces[a.piece].renderer->GetNode(),
                             *nodeB = mPieces[b.piece].renderer->GetNode();
                  if (a.queue <= Shader::LAST_OPAQUE_QUEUE || nodeA == nodeB)
                      return a.piece < b.piece;
                  return StandsBefore(nodeA, nodeB);
              });
}

void CameraDrawing::AddShadows()
{
    const Light* light = Light::Main();
    const CameraPipelineData* data = mCamera->PipelineData();
    const bool isWanted = light && light->shadows != LightShadows::None && light->shadowStrength > 0 &&
                          Settings().shadowDistance > 0 && data && data->rendersShadows && !mReplacement;
    const bool hasReceiver =
        std::any_of(mPieces.begin(), mPieces.end(),
                    [](const DrawCall& piece)
                    { return piece.queue <= Shader::LAST_OPAQUE_QUEUE && piece.renderer->receivesShadows; });
    if (!isWanted || !hasReceiver)
        return;

    const View view = ShadowView(mView, *light, Settings());
    const Frustum frustum(view.projection * view.worldToCamera);
    mCalls.clear();
    for (engine::Renderer* renderer : engine::Renderer::All())
    {
        if (renderer->shadowCasting == ShadowCasting::Off ||
            !(light->cullingMask >> (renderer->GetNode()->Layer() & 31) & 1) || !frustum.Sees(renderer->Bounds()))
            continue;
        const std::vector<Ref<Material>>& materials = renderer->SharedMaterials();
        if (std::none_of(materials.begin(), materials.end(), CastsShadow))
            continue;
        renderer->Prepare(*mCamera);
        Mesh* mesh = renderer->Shape();
        for (std::size_t i = 0; mesh && mesh->SubMeshCount() && i < materials.size(); ++i)
            if (Material* material = materials[i]; CastsShadow(material))
            {
                DrawCall& call = mCalls.emplace_back();
                call.renderer = renderer;
                call.mesh = mesh;
                call.subMesh = std::min(static_cast<int>(i), mesh->SubMeshCount() - 1);
                call.material = material;
                call.shader = ShadowShader(*material, call.pass);
                call.queue = material->Queue();
                call.placement = &renderer->Placement();
                call.bones = renderer->Pose();
            }
    }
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
    const float texel = 2 / (view.projection[0][0] * static_cast<float>(size));
    const float reach = light->shadows == LightShadows::Soft ? 2 : 1; // texels that one look-up touches
    mView.shadowBias = (Settings().shadowNormalBias + reach) * texel;
    mView.shadowStrength = light->shadowStrength;
    mView.hasSoftShadows = light->shadows == LightShadows::Soft;
}

void CameraDrawing::AddCalls(std::size_t first, std::size_t last)
{
    mCalls.clear();
    for (std::size_t i = first; i < last; ++i)
    {
        const DrawCall& piece = mPieces[mItems[i].piece];
        const Shader* own = piece.material->Shader();
        const Shader* shader = mReplacement ? mReplacement : own ? own : PlainShader();
        const std::vector<ShaderPass>& passes = shader->Passes();
        for (std::size_t pass = 0; pass < passes.size(); ++pass)
        {
            if (passes[pass].lightMode == SHADOW_PASS || !piece.material->Pass(passes[pass].lightMode))
                continue;
            DrawCall& call = mCalls.emplace_back(piece);
            call.shader = shader;
            call.pass = static_cast<int>(pass);
        }
    }
    mList->Draw(mCalls);
}

void CameraDrawing::AddSky()
{
    static const Ref<Mesh> mesh = Mesh::Cube();
    Material* sky = RenderState::sky;
    if (!sky || !sky->Shader())
        return;
    mSkyPlacement = Matrix(mView.position, IDENTITY, vec3(mCamera->farPlane));
    DrawCall call;
    call.mesh = mesh;
    call.material = sky;
    call.shader = sky->Shader();
    call.queue = sky->Queue();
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
    const mat4 worldToClip = mView.projection * mView.worldToCamera;
    const mat4 last = std::exchange(mCamera->mLastWorldToClip, worldToClip).value_or(worldToClip);
    if (!mEffects)
        return;
    const std::size_t before = mList->Steps().size();
    mEffects->Draw(*mList, mFrame.color, mFrame.target, mView, last);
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
            if (!std::exchange(hasRun, true))
                Flush();
            Guarded([&] { pass->Execute(context, mFrame); });
        }
    if (hasRun)
    {
        mList->Target(mFrame.color);
        mList->SetView(mView);
    }
}

void CameraDrawing::Flush()
{
    if (!mList->IsEmpty())
        Device::Current()->Run(*mList);
    mList->Clear();
}

void CameraDrawing::FinishWithImageCallbacks()
{
    Ref<RenderTexture> source = mOwn;
    for (std::size_t i = 0; i < mImageCallbacks.size(); ++i)
    {
        const bool isLast = i + 1 == mImageCallbacks.size();
        const Ref<RenderTexture> destination = isLast ? Ref<RenderTexture>(mFinal) : RenderTexture::Take(mOwn->Info());
        if (const Ref<Component>& component = mImageCallbacks[i])
            Guarded([&] { component->Calls().image(*component, source, destination); });
        if (source != mOwn)
            RenderTexture::GiveBack(source);
        source = destination;
    }
}

} // namespace engine
