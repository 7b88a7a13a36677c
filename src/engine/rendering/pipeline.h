#pragma once

#include "engine/core/callback.h"
#include "engine/rendering/commandlist.h"

#include <memory>

namespace engine
{

/// What features and passes know of the camera that is being drawn.
struct FrameData
{
    engine::Camera* camera = nullptr;
    bool hasPostProcessing = false;
    TargetId color; // a pass may read it and draw into it at once
    TargetInfo target;
};

enum class PassPoint
{
    AfterOpaque,
    BeforePostProcessing,
    AfterPostProcessing
};

/// Gives passes the way to the device.
class RenderContext
{
public:
    void Execute(const CommandList& list);
};

/// Draws something of its own at one point of a camera's frame.
class RenderPass
{
public:
    PassPoint point = PassPoint::AfterOpaque;

    virtual ~RenderPass() = default;
    virtual void Execute(RenderContext& context, const FrameData& frame) = 0;
};

/// The passes of a camera's frame, in the order in which they were added. Their features own them.
class PassQueue
{
public:
    void Add(RenderPass& pass) { mPasses.push_back(&pass); }
    const std::vector<RenderPass*>& Passes() const { return mPasses; }
    void Clear() { mPasses.clear(); }

private:
    std::vector<RenderPass*> mPasses;
};

/// An addition to the pipeline. Once a frame, each camera asks it for passes.
class RenderFeature : public Object
{
public:
    bool isActive = true;

    /// Called once, when the feature is added. Nothing else of the game may exist yet.
    virtual void Create() = 0;
    virtual void AddRenderPasses(PassQueue& queue, const FrameData& frame) = 0;
};

/// The settings and features by which cameras are drawn. There is one pipeline or none; without it, cameras are drawn
/// with the defaults.
class Pipeline
{
public:
    int samples = 1;
    bool hasDepthTexture = false; // shaders may read the depth of the opaque things
    float shadowDistance = 50;    // metres; 0 for no shadows
    float shadowNormalBias = 0.2f, shadowDepthBias = 2;
    int shadowCascades = 1;
    int shadowMapSize = 2048;

    float RenderScale() const { return mRenderScale; }
    /// Sets the size of the picture as a share of the screen, kept within 0.1 to 2. It applies to base cameras that
    /// draw to the screen.
    void RenderScale(float scale);

    const std::vector<Ref<RenderFeature>>& Features() const { return mFeatures; }
    void Add(const Ref<RenderFeature>& feature);
    /// Switches the first feature of that name on or off. False when there is none.
    bool Activate(std::string_view feature, bool on);

    static Pipeline* Current() { return sCurrent.get(); }
    static void Current(std::unique_ptr<Pipeline> pipeline) { sCurrent = std::move(pipeline); }

    /// Raised before a camera is drawn. Handlers may change or destroy it.
    static inline Event<RenderContext&, Camera&> beginCamera;

    /// Draws all cameras in order. The frame calls it.
    static void DrawFrame();
    /// Draws one camera and its overlays at once.
    static void Draw(Camera& camera, const Shader* replacement = nullptr);
    /// The number of the last drawn frame, from 1.
    static std::uint32_t LastFrame() { return sLastFrame; }

private:
    float mRenderScale = 1;
    std::vector<Ref<RenderFeature>> mFeatures;

    static std::unique_ptr<Pipeline> sCurrent;
    static inline std::uint32_t sLastFrame = 0;
};

} // namespace engine
