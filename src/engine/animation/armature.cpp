/*
 * Plays clips on a figure by steering the ClipPlayer beside it; its own rig only serves to put the
 * parts back. Play finds the clip first, so that an unknown name moves nothing, then resets the
 * parts and starts the player.
 */
#include "engine/animation/armature.h"

#include "engine/animation/clipplayer.h"
#include "engine/core/console.h"
#include "engine/core/fields.h"

namespace engine
{

namespace
{

const auto armatureClass = Register<Armature>("Armature").Base<Component>();

} // namespace

bool Armature::Play(const std::string& name)
{
    const std::string& wanted = name.empty() ? animationName : name;
    auto* const player = Get<ClipPlayer>();
    Clip* const clip = player ? player->Find(wanted) : nullptr;
    if (!clip)
    {
        Console::Error("the figure " + Name() + " has no clip \"" + wanted + '"');
        return false;
    }
    PutAtRest(*player);
    // ClipPlayer::Play lets a clip that runs already go on, so without this stop the same clip
    // wouldn't begin again.
    player->Stop();
    player->DefaultClip(clip); // a player that is enabled after this component begins by itself
    return player->Play();
}

void Armature::PutAtRest(const ClipPlayer& player)
{
    // Slots are asked for all clips, not only the wanted one, since the last clip may have moved
    // parts that the next leaves alone.
    for (const std::string& name : player.Names())
        for (const Track& track : player.Find(name)->Tracks())
            mRig.SlotOf(*GetNode(), track);
    mRig.Write(mRig.BeginPose());
}

void Armature::Stop()
{
    if (auto* const player = Get<ClipPlayer>())
        player->Stop();
}

std::string Armature::Playing() const
{
    const auto* const player = Get<ClipPlayer>();
    return player ? player->Playing() : "";
}

void Armature::Enabled()
{
    Play();
}

void Armature::Describe(Fields& f)
{
    f("animationName", animationName);
    mRig.Describe(f);
}

void Armature::Dead()
{
    mRig = {};
    Component::Dead();
}

} // namespace engine
