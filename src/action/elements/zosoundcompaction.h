#pragma once

#include "action/elements/zoactionbase.h"
#include "audio/zoaudioparam.h"

class ZoActionSoundCompData;

/// All its sounds of one play have one id, so each ends the one before, and one stop ends the last.
class ZoSoundCompAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void OnStop() override;
    bool LoopBeginAction() override;

    /// Each weight is a chance in tenths; what they leave goes to the first.
    std::int32_t GetRandomIdx(const std::vector<std::int32_t>& weights);

private:
    void BuildRequest(const ZoActionSoundCompData& data);
    void Play(const ZoActionSoundCompData& data);

    ZoAudioParam param; // without an id until it is built
};
