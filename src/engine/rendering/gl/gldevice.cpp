/*
 * Runs command lists with OpenGL ES 3, in the context that was current when the device was made.
 * Run walks through the steps; a DRAW step is cut into groups of copies, and a group sets its look
 * where that differs, then its place, and draws its mesh once. Copies and effects take the same
 * way with one square mesh and mCovering as their picture. The program, state and textures in use
 * are remembered to spare calls, so code that changes them behind the cache has to call Forget.
 * The screen is an ordinary render texture, which Show copies to the window.
 */
#include "engine/rendering/gl/gldevice.h"

#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/rendering/assets/builtinshaders.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/rendering/renderstate.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace engine
{

namespace
{

const PropertyId MAIN_TEXTURE = "_MainTex", NORMAL_MAP = "_Normal";
const mat4 NOWHERE_ELSE(1);

/// The values of a view, laid out as in the shaders' block.
struct ViewData
{
    // SetView uploads these bytes as they are, so a change of order or type has to be made in the
    // shaders too. Using just mat4 and vec4 leaves no padding to care for.
    mat4 worldToCamera, cameraToClip, worldToClip, worldToShadow;
    vec4 cameraPosition, screenSize, gameTime, fogColor, fogRange, lightDirection, lightColor, shadowInfo;
};

vec4 AsVector(const Color& color)
{
    return {color.r, color.g, color.b, color.a};
}

ViewData DataOf(const View& view)
{
    // At least one pixel, or the reciprocals below would be infinite for an empty view.
    const float width = std::max(view.pixels.width, 1.0f), height = std::max(view.pixels.height, 1.0f);
    constexpr double STARTS_OVER = 2 * 3600; // seconds; a float of many hours would move in steps
    // The remainder is taken in double and then narrowed: 7260 seconds give 60.
    const auto time = static_cast<float>(std::fmod(Time::Game(), STARTS_OVER));
    const Fog& fog = RenderState::fog;
    const float mapSize = view.shadowMap ? static_cast<float>(view.shadowMap->Width()) : 1;

    ViewData data;
    data.worldToCamera = view.worldToCamera;
    data.cameraToClip = view.projection;
    data.worldToClip = view.projection * view.worldToCamera;
    data.worldToShadow = view.worldToShadow;
    data.cameraPosition = vec4(view.position, view.camera && view.camera == Camera::Main());
    data.screenSize = {width, height, 1 / width, 1 / height};
    data.gameTime = {time, time / 20, time * 2, time * 3};
    data.fogColor = AsVector(fog.color);
    // Fog from 10 to 60 gives 60 and 1 / 50 = 0.02. When start and end coincide, the limit makes
    // it 10000 and prevents a division by zero.
    data.fogRange = {fog.end, 1 / std::max(fog.end - fog.start, 1e-4f), fog.on, 0};
    data.lightDirection = vec4(view.lightDirection, 0);
    data.lightColor = AsVector(view.lightColor);
    // Without a map the strength is 0, whatever the view says. The third number is the size of a
    // texel, 1 / 2048 for a map 2048 wide.
    data.shadowInfo = {view.shadowMap ? view.shadowStrength : 0, view.hasSoftShadows, 1 / mapSize, view.shadowBias};
    return data;
}

bool IsMirrored(const mat4& placement)
{
    // Negative when an odd number of axes is flipped, as with a scale of (-1, 1, 1), which turns
    // the triangles' winding round.
    return glm::determinant(glm::mat3(placement)) < 0;
}

/// Whether two calls differ only in their places.
bool AreCopies(const DrawCall& a, const DrawCall& b)
{
    // Copies share one glFrontFace, so mirrored and unmirrored ones can't mix. Skinned calls stay
    // single, since they send their bones and no list of places.
    return a.mesh == b.mesh && a.subMesh == b.subMesh && a.bones.empty() && b.bones.empty() && a.LooksLike(b) &&
           IsMirrored(*a.placement) == IsMirrored(*b.placement);
}

void Switch(GLenum capability, bool on)
{
    if (on)
        glEnable(capability);
    else
        glDisable(capability);
}

/// Null without one.
const Texture* LightMapOf(const DrawCall& call)
{
    // As an unsigned number, -1 becomes the largest there is and fails the range test like other
    // indices beyond the list.
    const auto index = static_cast<std::size_t>(call.renderer ? call.renderer->lightMap : -1);
    return index < RenderState::lightMaps.size() ? RenderState::lightMaps[index].Get() : nullptr;
}

Ref<Mesh> CoveringMesh()
{
    const Ref<Mesh> mesh = Make<Mesh>();
    // The corners of clip space, so that under identity matrices the square fills the viewport.
    // They run clockwise, which is the front side here.
    mesh->Vertices({{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}});
    mesh->Coordinates(0, {{0, 0}, {0, 1}, {1, 1}, {1, 0}});
    mesh->Triangles({0, 1, 2, 0, 2, 3});
    return mesh;
}

} // namespace

GlDevice::GlDevice(Window window) : mWindow(std::move(window)), mCover(CoveringMesh())
{
    static int contexts = 0;
    // A new number for each device, so that objects of an earlier context are not taken for this
    // one's.
    glContext = ++contexts;
    // SetTexture uses a DefaultTexture's value as the index, so the order has to follow that
    // enumeration.
    for (const std::uint32_t color : {0xffffffffu, 0x000000ffu, 0x808080ffu, 0u, 0x8080ffffu})
        mDefaults.push_back(Make<Texture2D>(Picture::Filled(1, 1, color), false));
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, mViewData.Get());
    glActiveTexture(GL_TEXTURE0 + GL_UNIT_BONES);
    glBindTexture(GL_TEXTURE_2D, mBones.Get()); // for good
    // ES 3 does not filter textures of 32-bit floats, and the default filter wants mipmaps that
    // are not there.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    answers.name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    const std::string_view extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    // The prefix matches both the half float and the float extension.
    answers.rendersToHalf = extensions.find("GL_EXT_color_buffer_") != extensions.npos;
}

GlDevice::~GlDevice()
{
    // Gives back what still has a context; assets notice by its number that theirs is gone.
    if (mScreen)
        mScreen->Release();
    mDefaults.clear();
    mCover->OnDevice().Set(nullptr);
    mTemporary.clear();
    mViewData = {};
    mBones = {};
    mSavedDepth = {};
    mSavedDepthBuffer = {};
    glContext = 0;
}

RenderTexture& GlDevice::Screen()
{
    const TargetInfo wanted{Screen::Width(), Screen::Height()};
    if (!mScreen || mScreen->Info() != wanted)
        mScreen = Make<RenderTexture>(wanted);
    return *mScreen;
}

RenderTexture& GlDevice::Target(const TargetId& id)
{
    // A texture that can't be drawn into falls through to the name, and a name that isn't
    // allocated leads to the screen.
    if (id.texture)
        if (auto* target = dynamic_cast<RenderTexture*>(id.texture.Get()))
            return *target;
    const auto temporary = mTemporary.find(id.name.Number());
    return temporary != mTemporary.end() ? *temporary->second : Screen();
}

void GlDevice::Use(RenderTexture& target)
{
    mTarget = &target;
    Forget();
    GlTarget::Of(target).Bind();
    glViewport(0, 0, target.Width(), target.Height());
    glDisable(GL_SCISSOR_TEST);
}

void GlDevice::Run(const CommandList& list)
{
    using Step = CommandList::Step;
    Forget();
    for (const Step& step : list.Steps())
        switch (step.kind)
        {
        case Step::ALLOCATE:
            mTemporary[step.destination.name.Number()] = RenderTexture::Take(step.info);
            break;
        case Step::RELEASE:
            if (const auto target = mTemporary.find(step.destination.name.Number()); target != mTemporary.end())
            {
                RenderTexture::GiveBack(target->second);
                mTemporary.erase(target);
            }
            break;
        case Step::TARGET:
            Use(Target(step.destination));
            break;
        case Step::CLEAR:
            ClearTarget(step);
            break;
        case Step::VIEW:
            SetView(list.ViewOf(step));
            break;
        case Step::DRAW:
            Draw(list.CallsOf(step));
            break;
        case Step::COPY:
            Blit(step.source, step.destination, CopyMaterial(), 0);
            break;
        case Step::BLEND:
            if (step.material)
                Blit(step.source, step.destination, *step.material, step.pass);
            break;
        case Step::SAVE_DEPTH:
            SaveDepth();
            break;
        case Step::DROP_DEPTH:
            DropDepth();
            break;
        }
}

/// The next call sets everything anew.
void GlDevice::Forget()
{
    // Without a program the next call runs SetLook, and UseProgram then sets the state even if the
    // manner is the same. The values in `uniform.set` stay, because GL keeps uniforms with their
    // program.
    mProgram = nullptr;
    mShown.fill(nullptr);
}

void GlDevice::ClearTarget(const CommandList::Step& step)
{
    Forget();
    // glClear respects the masks, which the last pass may have turned off. Changing them here is
    // why the cache was dropped.
    glDepthMask(GL_TRUE);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(step.color.r, step.color.g, step.color.b, step.color.a);
    glClear(GL_DEPTH_BUFFER_BIT | (step.clearsColor ? GL_COLOR_BUFFER_BIT : 0));
}

void GlDevice::SetView(const View& view)
{
    mView = view;
    Forget(); // what it reads may have changed
    const auto x = static_cast<GLint>(view.pixels.x), y = static_cast<GLint>(view.pixels.y);
    const auto width = static_cast<GLsizei>(std::max(view.pixels.width, 0.0f));
    const auto height = static_cast<GLsizei>(std::max(view.pixels.height, 0.0f));
    glViewport(x, y, width, height);
    glScissor(x, y, width, height); // clears keep to it too
    glEnable(GL_SCISSOR_TEST);

    const ViewData data = DataOf(view);
    glBindBuffer(GL_UNIFORM_BUFFER, mViewData.Get());
    glBufferData(GL_UNIFORM_BUFFER, sizeof data, &data, GL_STREAM_DRAW);

    if (view.shadowMap)
    {
        glActiveTexture(GL_TEXTURE0 + GL_UNIT_SHADOW_MAP);
        glBindTexture(GL_TEXTURE_2D, GlTarget::Of(*view.shadowMap).Depth());
    }
}

/// Sets everything for a call but its shape and place.
void GlDevice::SetLook(const DrawCall& call)
{
    mLastCall = call;
    mProgram = UseProgram(call);
    if (!mProgram)
        return;
    SetProperties(*mProgram, call);
    const Renderer* renderer = call.renderer;
    glUniform1f(mProgram->receivesShadows, !renderer || renderer->receivesShadows);
    if (renderer && mProgram->lightMapArea >= 0)
    {
        glUniform4fv(mProgram->lightMapArea, 1, &renderer->lightMapArea.x);
        SetTexture(GL_UNIT_LIGHT_MAP, LightMapOf(call));
    }
}

GlProgram* GlDevice::UseProgram(const DrawCall& call)
{
    const ShaderPass& pass = call.shader->Passes()[call.pass];
    GlVariant variant{.isSkinned = !call.bones.empty(), .hasLightMap = LightMapOf(call) != nullptr};
    if (call.material)
    {
        variant.keywords = &call.material->Keywords();
        variant.hasRelief = call.material->Values().Texture(NORMAL_MAP) != nullptr;
    }
    GlProgram& program = GlShader::Of(*call.shader).Program(*call.shader, pass, variant);
    if (!program.name)
        return nullptr;
    // Characters have materials of their own, which mostly differ in their values alone.
    const Manner manner = MannerOf(call, program, pass);
    if (!mProgram || manner != mManner)
    {
        mManner = manner;
        glUseProgram(program.name);
        SetState(manner);
    }
    return &program;
}

void GlDevice::Draw(std::span<const DrawCall> calls)
{
    UploadPoses(calls);
    std::array<mat4, GL_MOST_COPIES> places;
    for (std::size_t count; !calls.empty(); calls = calls.subspan(count))
    {
        places[0] = *calls[0].placement;
        // The calls A, A, A, B make one draw of three copies and one of B. The count starts at 1,
        // so the loop moves on even when nothing matches, and it stops at the number of places
        // that fit.
        for (count = 1; count < std::min(calls.size(), places.size()) && AreCopies(calls[0], calls[count]); ++count)
            places[count] = *calls[count].placement;
        Draw(calls[0], std::span(places).first(count));
    }
}

/// Draws a call once in each of the places.
void GlDevice::Draw(const DrawCall& call, std::span<const mat4> places)
{
    // mFirstBone grows by the size of the pose before. With poses of 30 and 20 bones, the first
    // adds 0, as mPose was empty, and starts at 0; the second starts at 30. Calls in a row that
    // share a pose stay where they are.
    if (!call.bones.empty() && call.bones.data() != mPose.data()) // the next pose in the texture
        mFirstBone += static_cast<GLint>(std::exchange(mPose, call.bones).size());
    // LooksLike knows nothing of bones, but a skinned call needs another variant of the program,
    // so that is compared here.
    if (!mProgram || call.bones.empty() != mLastCall.bones.empty() || !call.LooksLike(mLastCall))
        SetLook(call);
    if (!mProgram)
        return;
    SetFacing(call);
    if (!call.bones.empty())
        glUniform2i(mProgram->ownBones, mFirstBone, static_cast<GLint>(call.bones.size()) - 1);
    else
        glUniformMatrix4fv(mProgram->placements, static_cast<GLsizei>(places.size()), GL_FALSE, &places[0][0][0]);
    // Reads six floats, so a box has to keep its extents right after its centre.
    if (mProgram->meshBox >= 0)
        glUniform3fv(mProgram->meshBox, 2, &call.mesh->Bounds().centre.x);
    GlMesh::Bind(*call.mesh).Draw(*call.mesh, call.subMesh, places.size());
}

GLenum GlDevice::Blend(const BlendFactor& factor, const DrawCall& call) const
{
    // A property in the material overrides the pass's own number. Numbers outside the list below
    // count as ONE.
    int number = factor.factor;
    if (factor.property != PropertyId() && call.material)
        number = call.material->Int(factor.property);
    switch (number)
    {
    case BlendFactor::ZERO:
        return GL_ZERO;
    case BlendFactor::DESTINATION_COLOR:
        return GL_DST_COLOR;
    case BlendFactor::SOURCE_COLOR:
        return GL_SRC_COLOR;
    case BlendFactor::SOURCE_ALPHA:
        return GL_SRC_ALPHA;
    case BlendFactor::ONE_MINUS_SOURCE_COLOR:
        return GL_ONE_MINUS_SRC_COLOR;
    case BlendFactor::ONE_MINUS_SOURCE_ALPHA:
        return GL_ONE_MINUS_SRC_ALPHA;
    default:
        return GL_ONE;
    }
}

GlDevice::Manner GlDevice::MannerOf(const DrawCall& call, const GlProgram& program, const ShaderPass& pass) const
{
    Manner manner{&program, &pass, Blend(pass.source, call), Blend(pass.destination, call)};
    // Without factors of its own, what was opaque stays opaque.
    manner.alphaSource = pass.alphaBlend                  ? Blend(pass.alphaBlend->first, call)
                         : manner.source == GL_SRC_ALPHA ? GL_ONE
                                                         : manner.source;
    manner.alphaDestination = pass.alphaBlend ? Blend(pass.alphaBlend->second, call) : manner.destination;
    manner.isBehindAll = call.isBehindAll;
    return manner;
}

void GlDevice::SetState(const Manner& manner)
{
    const ShaderPass& pass = *manner.pass;
    Switch(GL_BLEND, manner.source != GL_ONE || manner.destination != GL_ZERO || pass.alphaBlend);
    glBlendFuncSeparate(manner.source, manner.destination, manner.alphaSource, manner.alphaDestination);
    // Indexed by the pass's depth test, so the order has to match that enumeration.
    static constexpr GLenum DEPTH_TESTS[] = {GL_LEQUAL, GL_LESS, GL_EQUAL, GL_GREATER, GL_ALWAYS};
    glDepthFunc(DEPTH_TESTS[static_cast<int>(pass.depthTest)]);
    // A covering picture ignores depth and facing, whatever its pass says.
    Switch(GL_DEPTH_TEST, pass.testsDepth && !mCovering);
    glDepthMask(pass.writesDepth && !mCovering);
    glColorMask(pass.writesColor, pass.writesColor, pass.writesColor, pass.writesColor);

    Switch(GL_CULL_FACE, pass.cull != Cull::None && !mCovering);
    glCullFace(pass.cull == Cull::Front ? GL_FRONT : GL_BACK);
    const bool isShadowMap = mTarget->Info().format == TargetFormat::Depth;
    const float bias = isShadowMap && Pipeline::Current() ? Pipeline::Current()->shadowDepthBias : 0;
    Switch(GL_POLYGON_OFFSET_FILL, isShadowMap);
    glPolygonOffset(bias, bias);
    // A depth range of 1 to 1 puts the sky at the far end, so it passes GL_LEQUAL just where
    // nothing nearer was drawn, whatever its shape.
    glDepthRangef(manner.isBehindAll ? 1.0f : 0.0f, 1);
}

void GlDevice::SetFacing(const DrawCall& call)
{
    // Two mirrorings cancel out, so the winding changes only when exactly one of view and
    // placement is mirrored.
    glFrontFace(mView.isMirrored != IsMirrored(*call.placement) ? GL_CCW : GL_CW);
}

void GlDevice::SetProperties(GlProgram& program, const DrawCall& call)
{
    const PropertyBlock* block = call.renderer && !call.renderer->Block().IsEmpty() ? &call.renderer->Block() : nullptr;
    for (GlProgram::Uniform& uniform : program.uniforms)
    {
        // The first place that has a value wins: the renderer's block, the material, the shader's
        // declared value, then the global ones. A global value thus has no effect on a property
        // that the shader declares.
        const PropertyValue* value = block ? block->Find(uniform.id) : nullptr;
        if (!value && call.material)
            value = call.material->Values().Find(uniform.id);
        if (!value)
            if (const ShaderProperty* declared = call.shader->Property(uniform.id))
                value = &declared->initial;
        if (!value)
            value = RenderState::values.Find(uniform.id);

        if (uniform.unit >= 0)
        {
            // A value of another type counts as no texture, and then the default that the shader
            // declares is shown, or white.
            const Ref<engine::Texture>* texture = value ? std::get_if<Ref<engine::Texture>>(value) : nullptr;
            const bool isCovering = mCovering && uniform.id == MAIN_TEXTURE;
            const engine::Texture* shown = isCovering ? mCovering : texture ? texture->Get() : nullptr;
            const ShaderProperty* declared = shown ? nullptr : call.shader->Property(uniform.id);
            SetTexture(uniform.unit, shown, declared ? declared->unset : DefaultTexture::White);
        }
        else if (uniform.type == GL_FLOAT_MAT4)
        {
            const mat4* matrix = value ? std::get_if<mat4>(value) : nullptr;
            glUniformMatrix4fv(uniform.location, 1, GL_FALSE, &(matrix ? *matrix : NOWHERE_ELSE)[0][0]);
        }
        else
        {
            const vec4 vector = value ? PropertyHolder::AsVector(*value) : vec4(0);
            // Skips the upload when the program already holds the value. `set` belongs to the
            // program's own uniform, so programs don't disturb one another.
            if (std::exchange(uniform.set, vector) == vector)
                continue;
            if (uniform.type == GL_FLOAT)
                glUniform1f(uniform.location, vector.x);
            else if (uniform.type == GL_FLOAT_VEC2)
                glUniform2fv(uniform.location, 1, &vector.x);
            else if (uniform.type == GL_FLOAT_VEC3)
                glUniform3fv(uniform.location, 1, &vector.x);
            else if (uniform.type == GL_FLOAT_VEC4)
                glUniform4fv(uniform.location, 1, &vector.x);
            else
                glUniform1i(uniform.location, static_cast<GLint>(vector.x));
        }
    }
}

void GlDevice::SetTexture(int unit, const engine::Texture* texture, DefaultTexture unset)
{
    if (!texture)
        texture = mDefaults[static_cast<std::size_t>(unset)];
    if (std::exchange(mShown[static_cast<std::size_t>(unit)], texture) == texture)
        return;
    // When Resolve returns true, the target being drawn into is bound again, or the next draw
    // could miss it.
    if (const auto* target = dynamic_cast<const RenderTexture*>(texture);
        target && target != mTarget && GlTarget::Of(*target).Resolve())
        GlTarget::Of(*mTarget).Bind();
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    BindTexture(*texture);
}

/// Puts the poses of all calls into one texture, in their order. A texture for each would cost a driver more than the
/// drawing.
void GlDevice::UploadPoses(std::span<const DrawCall> calls)
{
    constexpr std::size_t ROW = 256; // as BoneMatrix in prelude.glsl has it
    mPoses.clear();
    // A pose is stored again only when its pointer differs from that of the last skinned call.
    // Draw advances by the same rule, so the two have to change together.
    for (const mat4* last = nullptr; const DrawCall& call : calls)
        if (!call.bones.empty() && std::exchange(last, call.bones.data()) != call.bones.data())
            mPoses.insert(mPoses.end(), call.bones.begin(), call.bones.end());
    mPose = {};
    mFirstBone = 0;
    if (mPoses.empty())
        return;
    // Filled up to whole rows, as glTexImage2D reads them: 300 matrices become 512, two rows. A
    // matrix takes four texels, so a row is 1024 wide.
    mPoses.resize((mPoses.size() + ROW - 1) / ROW * ROW);
    glActiveTexture(GL_TEXTURE0 + GL_UNIT_BONES);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, 4 * ROW, static_cast<GLsizei>(mPoses.size() / ROW), 0, GL_RGBA, GL_FLOAT,
                 mPoses.data());
}

void GlDevice::Blit(const TargetId& source, const TargetId& destination, const Material& material, int pass)
{
    if (!material.Shader())
        return;
    RenderTexture& target = Target(destination);
    const bool isTarget = !source.texture || dynamic_cast<RenderTexture*>(source.texture.Get());
    const engine::Texture* picture = isTarget ? &Target(source) : source.texture.Get();
    Ref<RenderTexture> copy;
    if (picture == &target) // nothing can read what it draws into
    {
        // The picture is copied first. This goes one level deep, since the copy is not the target
        // itself.
        copy = RenderTexture::Take({target.Width(), target.Height(), 0, target.Info().format});
        Blit(source, copy.Get(), CopyMaterial(), 0);
        picture = copy;
    }

    const Ref<RenderTexture> before = mTarget;
    const View view = mView;
    Use(target);
    View whole;
    whole.pixels = {0, 0, static_cast<float>(target.Width()), static_cast<float>(target.Height())};
    SetView(whole);
    mCovering = picture;
    DrawCall call;
    call.mesh = mCover;
    call.material = &material;
    call.shader = material.Shader();
    call.placement = &NOWHERE_ELSE;
    const int count = static_cast<int>(call.shader->Passes().size());
    // With 5 passes, -1 draws 0 to 4, 2 draws just that one, and 5 draws nothing. The call has no
    // renderer, so LooksLike fails and each pass sets its look anew.
    for (call.pass = std::max(pass, 0); call.pass < (pass < 0 ? count : std::min(pass + 1, count)); ++call.pass)
        Draw(call, {&NOWHERE_ELSE, 1});
    // Has to happen before other draws, or they would lose depth test and culling and show this
    // picture as _MainTex.
    mCovering = nullptr;
    RenderTexture::GiveBack(copy);

    if (before)
    {
        Use(*before);
        SetView(view);
    }
}

void GlDevice::SaveDepth()
{
    if (!mTarget || mTarget->Info().depthBits <= 0)
        return;
    Forget();
    glActiveTexture(GL_TEXTURE0 + GL_UNIT_SCENE_DEPTH);
    const GLint width = mTarget->Width(), height = mTarget->Height();
    glBindTexture(GL_TEXTURE_2D, mSavedDepth.Get());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, mSavedDepthBuffer.Get());
    if (mSavedDepthSize != vec2(width, height))
    {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, width, height, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                     nullptr);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
        glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, mSavedDepth.Get(), 0);
        mSavedDepthSize = {width, height};
    }
    // A blit obeys the scissor rectangle, which would cut the copy down to the view.
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    glEnable(GL_SCISSOR_TEST);
    GlTarget::Of(*mTarget).Bind();
}

/// Drops the depth, since a phone would otherwise write it from its tiles to memory.
void GlDevice::DropDepth()
{
    static constexpr GLenum DEPTH = GL_DEPTH_ATTACHMENT;
    // The depth is undefined afterwards, so later draws into this target can't rely on it until it
    // is cleared.
    if (mTarget->Info().depthBits > 0)
        glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, &DEPTH);
}

void GlDevice::Compile(const Shader& shader, const Keywords& keywords, bool isSkinned)
{
    for (const ShaderPass& pass : shader.Passes())
        GlShader::Of(shader).Program(shader, pass, {&keywords, isSkinned});
}

Picture GlDevice::Read(RenderTexture* target, const Rect& pixels)
{
    RenderTexture& from = target ? *target : Screen();
    if (GlTarget::Of(from).HasFloats()) // which the library does not turn into bytes
    {
        // Copied into a target of bytes, which the same function then reads; that one has no
        // floats, so it ends there.
        const Ref<RenderTexture> bytes =
            Make<RenderTexture>(TargetInfo{from.Width(), from.Height(), 0, TargetFormat::Bits8});
        Blit(&from, bytes, CopyMaterial(), 0);
        return Read(bytes, pixels);
    }
    GlTarget& source = GlTarget::Of(from);
    source.Resolve();
    glBindFramebuffer(GL_FRAMEBUFFER, source.Framebuffer());
    Picture picture = Picture::Filled(static_cast<int>(std::min(pixels.width, 16384.0f)),
                                      static_cast<int>(std::min(pixels.height, 16384.0f)), 0);
    glReadPixels(static_cast<GLint>(pixels.x), static_cast<GLint>(pixels.y), picture.width, picture.height, GL_RGBA,
                 GL_UNSIGNED_BYTE, picture.pixels.data());
    return picture;
}

void GlDevice::Show()
{
    if (!mWindow.swap)
        return;
    int width = 0, height = 0;
    mWindow.size(width, height);
    RenderTexture& screen = Screen();
    GlTarget::Of(screen).Resolve();
    // The scissor rectangle would limit both the clear and the blit.
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GlTarget::Of(screen).Framebuffer());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    // A window 1000 high with a panel of 800 has 200 to spare, so the picture goes from 100 to
    // 900. A window lower than the panel has none to spare and is filled, with the picture scaled.
    const int spare = std::max(height - engine::Screen::panel.height, 0), top = height - spare / 2;
    // Black above and below the panel, and where the window has just grown.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glBlitFramebuffer(0, 0, screen.Width(), screen.Height(), 0, top - (height - spare), width, top, GL_COLOR_BUFFER_BIT,
                      GL_LINEAR);
    mWindow.swap();
}

} // namespace engine
