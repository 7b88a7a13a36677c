#pragma once

#include "action/data/zoactiondata.h"

/// Plays one of several sounds where the character is.
class ZoActionSoundCompData : public ActionDataKind<ZoActionSoundCompData, ZoActionDataType::ActionSound>
{
public:
    std::vector<std::string> SoundPath;
    std::vector<std::int32_t> SoundRatios{10}; // the chance of each path, in tenths
    float Volume = 1, Pitch = 1;
    bool Loop = false;
    bool Is3DLevel = true;
    bool LoopWithLogicBar = false; // it plays again in each pass of a looping action
    std::int32_t LimitNum = -1; // how many sounds of one path may begin within LimitDuration seconds; -1 for any number
    float LimitDuration = -1;
    std::int32_t SpecialFootstepId = 0; // it plays only in areas with this id; 0 stands for everywhere
    bool DestroyByAction = false;       // the sound ends with the action, as a looping one always does

    /// The path at this index; empty outside the list.
    const std::string& GetSoundPathByIndex(std::int32_t index) const;

    void Describe(engine::Fields& f) override;

private:
    void DescribePaths(engine::Fields& f);
};
