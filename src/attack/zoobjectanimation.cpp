/*
 * Plays clips on nodes and bridges the time while a clip loads. PlayAnimByPathName starts a clip
 * that the node's player already has; otherwise it enters the node in mCacheLst and the load in
 * mLoads. OnAnimLoaded then starts the clip on the nodes that wait for that path and moves the
 * hold to mPlayLst. The lists are static and so shared by all nodes.
 */
#include "attack/zoobjectanimation.h"

#include "diagnostics/zologman.h"
#include "engine/animation/clip.h"
#include "engine/animation/clipplayer.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zoenginefileutil.h"
#include "script/hook.h"

namespace
{

engine::ClipPlayer* ClipPlayerOf(const engine::Node* node)
{
    return node ? node->Get<engine::ClipPlayer>() : nullptr;
}

} // namespace

bool ZoAnimTemp::PlayAnim(engine::Clip* clip)
{
    HOOK(this, clip);
    if (!Obj || !clip)
    {
        ZoLogMan::LogError({"ObjectAnimation PlayAnim error no obj! ", PathName});
        return false;
    }
    engine::ClipPlayer* const player = ClipPlayerOf(Obj);
    if (!player)
        return false;
    // The clip is added under the name that PlayAnimByPathName looks up, so the next request for
    // it on this node needs no load.
    player->Add(clip, ClipName);
    return player->Play(ClipName);
}

void ZoAnimTemp::StopAnim()
{
    HOOK_VOID(this);
    if (engine::ClipPlayer* player = ClipPlayerOf(Obj))
        player->Stop(ClipName);
}

bool ZoObjectAnimation::PlayAnimByPathName(const std::string& path, engine::Node* node, bool restart)
{
    HOOK(path, node, restart);
    if (path.empty() || !node)
        return false;
    const engine::Ref player = ClipPlayerOf(node) ? ClipPlayerOf(node) : node->Add<engine::ClipPlayer>();
    if (GetAnimTemp(path, node))
        return true;
    // The node gives up its earlier wait here, even if the new clip can be played at once;
    // otherwise the old clip would start over it when loaded.
    Cancel(GetAnimTemp(node));

    const std::string clipName = ZoEngineFileUtil::GetResourcesLoadPathByName(path);
    if (player && player->Find(clipName))
    {
        if (restart)
            player->Stop(clipName);
        return player->Play(clipName);
    }

    const auto play = engine::Make<ZoAnimTemp>();
    play->Obj = node;
    play->PathName = path;
    play->ClipName = clipName;
    // The entry must be listed before the request, because OnAnimLoaded looks here for the nodes
    // to serve.
    mCacheLst.push_back(play);
    // When another node already waits for this path, its load serves both and no second request is
    // made.
    if (mLoads.contains(path) || mLoads[path].Request(path, &ZoObjectAnimation::OnAnimLoaded))
        return true;
    Cancel(play);
    return false;
}

void ZoObjectAnimation::OnAnimLoaded(const std::string& path, const engine::Ref<engine::Object>& object)
{
    HOOK_VOID(path, object);
    // The hold leaves mLoads before any clip starts, but lives on in this variable, so the clip
    // stays held while it is handed out.
    auto load = mLoads.extract(path);
    const auto waiting = GetAnimInCache(path);
    if (waiting.empty())
        return ZoLogMan::LogError({"ZoObjectAnimation onAnimLoaded cant find animinfo: ", path});
    for (const auto& play : waiting)
        if (std::erase(mCacheLst, play) > 0)
            play->PlayAnim(engine::Cast<engine::Clip>(object));
    if (load && load.mapped().IsHeld())
        mPlayLst.insert(std::move(load)); // a second hold of the same path goes at once
}

bool ZoObjectAnimation::StopAnimByPathName(const std::string& path, engine::Node* node)
{
    HOOK(path, node);
    if (ZoAnimTemp* play = GetAnimTemp(path, node))
    {
        Cancel(play);
        return true;
    }
    if (engine::ClipPlayer* player = ClipPlayerOf(node))
        player->Stop(ZoEngineFileUtil::GetResourcesLoadPathByName(path));
    return false;
}

// The parameter is a reference of its own, because the entry's path is still read after the list
// has dropped it. With two nodes waiting for one path, the first cancel keeps the load and the
// second ends it.
void ZoObjectAnimation::Cancel(engine::Ref<ZoAnimTemp> play)
{
    if (play && std::erase(mCacheLst, play) > 0 && GetAnimInCache(play->PathName).empty())
        mLoads.erase(play->PathName);
}

bool ZoObjectAnimation::IsAnimationPlay(engine::Node* node, const std::string& path)
{
    HOOK(node, path);
    if (GetAnimTemp(path, node))
        return true;
    const engine::ClipPlayer* const player = ClipPlayerOf(node);
    return player &&
           (path.empty() ? player->IsPlaying() : player->IsPlaying(ZoEngineFileUtil::GetResourcesLoadPathByName(path)));
}

ZoAnimTemp* ZoObjectAnimation::GetAnimTemp(const std::string& path, const engine::Node* node)
{
    HOOK(path, node);
    ZoAnimTemp* const play = GetAnimTemp(node);
    // A node has at most one entry, so it is enough to compare the path of the one found.
    return play && play->PathName == path ? play : nullptr;
}

ZoAnimTemp* ZoObjectAnimation::GetAnimTemp(const engine::Node* node)
{
    HOOK(node);
    const auto found = std::ranges::find(mCacheLst, node, [](const auto& play) { return play->Obj.Identity(); });
    return found == mCacheLst.end() ? nullptr : found->Get();
}

std::vector<engine::Ref<ZoAnimTemp>> ZoObjectAnimation::GetAnimInCache(const std::string& path)
{
    HOOK(path);
    std::vector<engine::Ref<ZoAnimTemp>> waiting;
    std::ranges::copy_if(mCacheLst, std::back_inserter(waiting),
                         [&](const auto& play) { return play->PathName == path; });
    return waiting;
}

void ZoObjectAnimation::ClearAnimClip(engine::Node* node)
{
    HOOK_VOID(node);
    if (engine::ClipPlayer* player = ClipPlayerOf(node))
    {
        ZoStelletUtil::Destroy(player);
        mPlayLst.clear();
    }
}

void ZoObjectAnimation::Destroy()
{
    HOOK_VOID();
    mCacheLst.clear();
    mLoads.clear();
    mPlayLst.clear();
}
