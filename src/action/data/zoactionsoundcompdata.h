#pragma once

#include "action/data/zoactiondata.h"

/// One of several sounds, at the character's place.
class ZoActionSoundCompData : public ActionDataKind<ZoActionSoundCompData, ZoActionDataType::ActionSound>
{
public:
    std::vector<std::string> SoundPath;
    std::vector<std::int32_t> SoundRatios{10}; // the chance of each path, in tenths
    float Volume = 1, Pitch = 1;
    bool Loop = false;
    bool Is3DLevel = true;
    bool LoopWithLogicBar = false; // again in each pass of a looping action
    std::int32_t LimitNum = -1;    // plays of one path at a time within the duration
    float LimitDuration = -1;
    std::int32_t SpecialFootstepId = 0; // but for 0, only in areas with this id
    bool DestroyByAction = false;       // ends with the action, as a looping one always does

    /// Empty outside the list.
    const std::string& GetSoundPathByIndex(std::int32_t index) const;

    void Describe(engine::Fields& f) override;

private:
    void DescribePaths(engine::Fields& f);
};
