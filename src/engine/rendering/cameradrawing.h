#pragma once

#include "engine/core/node.h"
#include "engine/rendering/commandlist.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/post/posteffects.h"

#include <optional>

namespace engine
{

/// Draws one camera: culls, sorts, writes a command list. One can work inside another; what they need in memory is
/// kept for the next.
class CameraDrawing
{
public:
    /// An overlay clears depth only and draws sharp, without effects.
    /// False when the camera is gone or has nothing to draw into.
    static bool Draw(engine::Camera& camera, RenderTexture* target, bool isOverlay, const Shader* replacement);

private:
    /// What is put in order; the rest of it stands in `mPieces`.
    struct Item
    {
        std::uint64_t key; // queue, sorting order, then material or distance
        std::int32_t queue;
        std::uint32_t piece;
    };

    void Run(engine::Camera& camera, RenderTexture* target, bool isOverlay);
    void CleanUp();
    void Prepare(bool isOverlay);
    void ChooseTarget(bool isOverlay);
    void Cull();
    void RaiseAboutToBeDrawn();
    void Collect();
    void CollectFrom(engine::Renderer& renderer);
    void Sort();
    void AddShadows();
    void AddCalls(std::size_t first, std::size_t last);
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
    FrameData mFrame;
    PassQueue mPasses;
    std::optional<PostEffects> mEffects;
    Ref<RenderTexture> mShadowMap;
    mat4 mSkyPlacement{1};
    std::vector<engine::Renderer*> mVisible;
    std::vector<Ref<Component>> mToBeTold; // that they are about to be drawn
    std::vector<DrawCall> mPieces;         // each a sub-mesh with its material, still without shader and pass
    std::vector<Item> mItems;
    std::vector<DrawCall> mCalls;
    std::vector<Ref<Component>> mImageCallbacks;
};

} // namespace engine
