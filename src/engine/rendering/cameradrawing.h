#pragma once

#include "engine/core/node.h"
#include "engine/rendering/commandlist.h"
#include "engine/rendering/culling.h"
#include "engine/rendering/draworder.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/post/posteffects.h"
#include "engine/rendering/viewmeshes.h"

#include <optional>

namespace engine
{

class Light;

/// Draws one camera: culls, sorts, writes a command list. One can work inside another; what they need in memory is
/// kept for the next.
class CameraDrawing
{
public:
    /// An overlay clears depth only and draws sharp, without effects.
    /// False when the camera is gone or has nothing to draw into.
    static bool Draw(engine::Camera& camera, RenderTexture* target, bool isOverlay, const Shader* replacement);

private:
    void Run(engine::Camera& camera, RenderTexture* target, bool isOverlay);
    void CleanUp();
    void Prepare(bool isOverlay);
    void ChooseTarget(bool isOverlay);
    bool IsInMask(const engine::Renderer& renderer) const;
    bool IsInView(const engine::Renderer& renderer, const Box& bounds) const;
    void RaiseAboutToBeDrawn();
    void Collect();
    bool CollectFrom(engine::Renderer& renderer);
    std::span<const DrawCall> AddPieces(engine::Renderer& renderer);
    const Light* ShadowLight() const;
    void CollectCasters(const Light& light, const Frustum& frustum);
    void AddShadows();
    const Shader* ShaderOf(const Material& material) const;
    void JoinNeighbours();
    void AddCalls(std::span<const DrawOrder::Item> items);
    void AddSky();
    void AddDebugLines();
    void AddPostEffects();
    void RunPasses(PassPoint point);
    void Flush();
    void FinishWithImageCallbacks();

    engine::Camera* mCamera = nullptr;
    const Shader* mReplacement = nullptr;
    CommandList* mList = nullptr;
    Ref<RenderTexture> mFinal; // none: the screen
    Ref<RenderTexture> mOwn;   // drawn into first, when the final target does not serve
    engine::View mView;
    Frustum mFrustum{mat4(1)};
    FrameData mFrame;
    PassQueue mPasses;
    std::optional<PostEffects> mEffects;
    Ref<RenderTexture> mShadowMap;
    mat4 mSkyPlacement{1};
    std::vector<engine::Renderer*> mUnseen; // they may still cast shadows
    std::vector<Ref<Component>> mToBeTold;  // that they are about to be drawn
    std::vector<DrawCall> mPieces;          // each a sub-mesh with its material, still without shader and pass
    DrawOrder mOrder;
    ViewMeshes mMeshes;
    std::vector<int> mSubMeshes; // of neighbours, while they are joined
    std::vector<int> mShownPasses;
    std::vector<DrawCall> mCalls;
    std::vector<Ref<Component>> mImageCallbacks;
};

} // namespace engine
