#pragma once

#include "engine/core/node.h"
#include "resources/assethold.h"

#include <map>

namespace engine
{
class Clip;
}

/// A node that waits for its clip.
class ZoAnimTemp : public engine::Counted
{
public:
    engine::Ref<engine::Node> Obj;
    std::string PathName;
    std::string ClipName; // by which the node's player will know it

    bool PlayAnim(engine::Clip* clip);
    void StopAnim();
};

/// Plays clips, named by their asset paths, on any node. A clip that the node lacks is loaded first, and then held
/// until the engine root ends.
class ZoObjectAnimation
{
public:
    /// Plays a clip on a node. True also while the clip is still loading. A node waits only for the last clip that it
    /// was given.
    static bool PlayAnimByPathName(const std::string& path, engine::Node* node, bool restart);
    /// Stops a clip. True only when it was still loading.
    static bool StopAnimByPathName(const std::string& path, engine::Node* node);
    /// Whether a clip plays or is still loading. An empty path asks whether any clip plays.
    static bool IsAnimationPlay(engine::Node* node, const std::string& path);
    static void OnAnimLoaded(const std::string& path, const engine::Ref<engine::Object>& object);

    static ZoAnimTemp* GetAnimTemp(const std::string& path, const engine::Node* node);
    static ZoAnimTemp* GetAnimTemp(const engine::Node* node);
    static std::vector<engine::Ref<ZoAnimTemp>> GetAnimInCache(const std::string& path);

    /// Removes the node's clip player, and lets go of all clips, even those of other nodes.
    static void ClearAnimClip(engine::Node* node);
    static void Destroy();

private:
    /// Ends a node's wait for its clip. The load ends with the last node that waits for it.
    static void Cancel(engine::Ref<ZoAnimTemp> play);

    static inline std::vector<engine::Ref<ZoAnimTemp>> mCacheLst;
    /// Clips that are loading, and those that have loaded.
    static inline std::map<std::string, AssetHold> mLoads, mPlayLst;
};
