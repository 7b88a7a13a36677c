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

/// Draws one camera: finds what it sees, sorts that and writes a command list. One drawing may run inside another.
/// Their memory is kept for the next ones.
class CameraDrawing
{
public:
    /// Draws a camera. An overlay clears only the depth, and has no effects. False when the camera is gone or has
    /// nothing to draw into.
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
    Ref<RenderTexture> mOwn;   // drawn into first when the final target can't be used directly
    engine::View mView;
    Frustum mFrustum{mat4(1)};
    FrameData mFrame;
    PassQueue mPasses;
    std::optional<PostEffects> mEffects;
    Ref<RenderTexture> mShadowMap;
    mat4 mSkyPlacement{1};
    std::vector<engine::Renderer*> mUnseen; // out of view, but their shadows may be visible
    std::vector<Ref<Component>> mToBeTold;  // the components to be told that they are about to be drawn
    std::vector<DrawCall> mPieces;          // each is a sub-mesh with its material, but has no shader and pass yet
    DrawOrder mOrder;
    ViewMeshes mMeshes;
    std::vector<int> mSubMeshes; // the sub-meshes of neighbours that are being joined
    std::vector<int> mShownPasses;
    std::vector<DrawCall> mCalls;
    std::vector<Ref<Component>> mImageCallbacks;
};

} // namespace engine
