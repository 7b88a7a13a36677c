#pragma once

#include "action/elements/zoactionbase.h"
#include "audio/zoaudioparam.h"

class ZoActionSoundCompData;

/// Plays sounds. All sounds of one play share an id, so that each new one ends the one before.
class ZoSoundCompAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void OnStop() override;
    bool LoopBeginAction() override;

    /// Draws an index. Each weight is the chance of its index in tenths; the rest falls to the first index.
    std::int32_t GetRandomIdx(const std::vector<std::int32_t>& weights);

private:
    void BuildRequest(const ZoActionSoundCompData& data);
    void Play(const ZoActionSoundCompData& data);

    ZoAudioParam param; // without an id until it is built
};
