#pragma once

#include "engine/core/callback.h"
#include "engine/rendering/commandlist.h"

#include <memory>

namespace engine
{

/// What features and passes see of the camera being drawn.
struct FrameData
{
    engine::Camera* camera = nullptr;
    bool hasPostProcessing = false;
    TargetId color; // may be source and destination at once
    TargetInfo target;
};

enum class PassPoint
{
    AfterOpaque,
    BeforePostProcessing,
    AfterPostProcessing
};

/// Through which passes draw.
class RenderContext
{
public:
    void Execute(const CommandList& list);
};

/// Drawing of its own at one point of a camera's frame.
class RenderPass
{
public:
    PassPoint point = PassPoint::AfterOpaque;

    virtual ~RenderPass() = default;
    virtual void Execute(RenderContext& context, const FrameData& frame) = 0;
};

/// Passes in the order in which they were added; their features own them.
class PassQueue
{
public:
    void Add(RenderPass& pass) { mPasses.push_back(&pass); }
    const std::vector<RenderPass*>& Passes() const { return mPasses; }
    void Clear() { mPasses.clear(); }

private:
    std::vector<RenderPass*> mPasses;
};

/// An addition to the pipeline, asked for passes once for each camera and frame.
class RenderFeature : public Object
{
public:
    bool isActive = true;

    /// Once, perhaps before anything else of the game exists.
    virtual void Create() = 0;
    virtual void AddRenderPasses(PassQueue& queue, const FrameData& frame) = 0;
};

/// How cameras are drawn: settings and features. There is one, or none; drawing goes on without, with the defaults.
class Pipeline
{
public:
    int samples = 1;
    bool hasDepthTexture = false; // shaders may read the depth of the opaque things
    float shadowDistance = 50;    // 0: none
    float shadowNormalBias = 0.2f, shadowDepthBias = 2;
    int shadowCascades = 1;
    int shadowMapSize = 2048;

    float RenderScale() const { return mRenderScale; }
    /// Kept within 0.1 to 2. It applies to base cameras that draw to the screen.
    void RenderScale(float scale);

    const std::vector<Ref<RenderFeature>>& Features() const { return mFeatures; }
    void Add(const Ref<RenderFeature>& feature);
    /// The first one of that name; false when there is none.
    bool Activate(std::string_view feature, bool on);

    static Pipeline* Current() { return sCurrent.get(); }
    static void Current(std::unique_ptr<Pipeline> pipeline) { sCurrent = std::move(pipeline); }

    /// Raised before a camera is culled and drawn; handlers may change or destroy it.
    static inline Event<RenderContext&, Camera&> beginCamera;

    /// All cameras, in order. The frame calls it.
    static void DrawFrame();
    /// One camera and its overlays, now.
    static void Draw(Camera& camera, const Shader* replacement = nullptr);
    /// Its number, from 1.
    static std::uint32_t LastFrame() { return sLastFrame; }

private:
    float mRenderScale = 1;
    std::vector<Ref<RenderFeature>> mFeatures;

    static std::unique_ptr<Pipeline> sCurrent;
    static inline std::uint32_t sLastFrame = 0;
};

} // namespace engine
