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
    /// True also while the clip is on its way. A node waits only for the last clip that it was given.
    static bool PlayAnimByPathName(const std::string& path, engine::Node* node, bool restart);
    /// True only when the clip was still on its way.
    static bool StopAnimByPathName(const std::string& path, engine::Node* node);
    /// A clip on its way counts. An empty path asks whether any clip plays.
    static bool IsAnimationPlay(engine::Node* node, const std::string& path);
    static void OnAnimLoaded(const std::string& path, const engine::Ref<engine::Object>& object);

    static ZoAnimTemp* GetAnimTemp(const std::string& path, const engine::Node* node);
    static ZoAnimTemp* GetAnimTemp(const engine::Node* node);
    static std::vector<engine::Ref<ZoAnimTemp>> GetAnimInCache(const std::string& path);

    /// Takes the node's player off it, and lets go of all clips, those of other nodes too.
    static void ClearAnimClip(engine::Node* node);
    static void Destroy();

private:
    /// The load goes with the last node that waits for it.
    static void Cancel(engine::Ref<ZoAnimTemp> play);

    static inline std::vector<engine::Ref<ZoAnimTemp>> mCacheLst;
    static inline std::map<std::string, AssetHold> mLoads, mPlayLst; // awaited, and received
};
