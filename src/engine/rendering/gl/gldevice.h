#pragma once

#include "engine/rendering/device.h"
#include "engine/rendering/gl/glprogram.h"
#include "engine/rendering/gl/glresources.h"

#include <array>
#include <unordered_map>

namespace engine
{

/// Draws with OpenGL ES 3 in the context that is current while it lives. The screen is a texture of its own, which
/// `Show` stretches over the window.
class GlDevice : public Device
{
public:
    /// The window's size in pixels, and the function that shows its back buffer. Both are empty without a window.
    struct Window
    {
        std::function<void(int& width, int& height)> size;
        std::function<void()> swap;
    };
    explicit GlDevice(Window window);
    ~GlDevice() override;

    void Run(const CommandList& list) override;
    engine::Picture Read(RenderTexture* target, const Rect& pixels) override;
    void Compile(const Shader& shader, const Keywords& keywords, bool isSkinned) override;
    void Show() override;

private:
    /// How a call is drawn, besides what its target and view say.
    struct Manner
    {
        const GlProgram* program = nullptr;
        const ShaderPass* pass = nullptr;
        GLenum source = 0, destination = 0, alphaSource = 0, alphaDestination = 0;
        bool isBehindAll = false;
        bool operator==(const Manner&) const = default;
    };

    RenderTexture& Screen();
    RenderTexture& Target(const TargetId& id);
    void Use(RenderTexture& target);
    void Forget();
    void ClearTarget(const CommandList::Step& step);
    void SetView(const View& view);
    void Draw(std::span<const DrawCall> calls);
    void Draw(const DrawCall& call, std::span<const mat4> places);
    void Blit(const TargetId& source, const TargetId& destination, const Material& material, int pass);
    void SaveDepth();
    void DropDepth();

    void SetLook(const DrawCall& call);
    GlProgram* UseProgram(const DrawCall& call);
    void SetFacing(const DrawCall& call);
    Manner MannerOf(const DrawCall& call, const GlProgram& program, const ShaderPass& pass) const;
    void SetState(const Manner& manner);
    void SetProperties(GlProgram& program, const DrawCall& call);
    void UploadPoses(std::span<const DrawCall> calls);
    void SetTexture(int unit, const engine::Texture* texture, DefaultTexture unset = DefaultTexture::White);
    GLenum Blend(const BlendFactor& factor, const DrawCall& call) const;

    Window mWindow;
    Ref<RenderTexture> mScreen;
    Ref<RenderTexture> mTarget;
    std::unordered_map<std::int32_t, Ref<RenderTexture>> mTemporary;
    GlBufferName mViewData;
    GlTextureName mBones;
    GlTextureName mSavedDepth;
    GlFramebufferName mSavedDepthBuffer;
    vec2 mSavedDepthSize{0};
    std::vector<Ref<Texture2D>> mDefaults; // by DefaultTexture
    Ref<Mesh> mCover;
    View mView;
    const engine::Texture* mCovering = nullptr; // "_MainTex" of a picture over the whole target
    std::vector<mat4> mPoses;                   // as they stand in the bones' texture
    std::span<const mat4> mPose;                // the pose of the last call that has one
    GLint mFirstBone = 0;                       // where that pose starts
    GlProgram* mProgram = nullptr;              // the program of the last call
    std::array<const engine::Texture*, 32> mShown{}; // since the last Forget, by unit
    Manner mManner;                             // that of the last call, if it has a program
    DrawCall mLastCall;
};

} // namespace engine
