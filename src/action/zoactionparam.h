#pragma once

#include "diagnostics/zomathutil.h"
#include "entity/entitytypes.h"

#include <cstdint>
#include <string>

/// The request to play or queue an action. The bar keeps a copy, from which the elements take their options.
struct ZoActionParam
{
    explicit ZoActionParam(std::string name = {}) : actName(std::move(name)) {}

    /// A negative level changes nothing.
    void SetEffectLv(EffectLV level);

    std::string actName; // only for messages: actions are found by the hashes
    std::uint32_t actNameHashCode = 0;
    std::uint32_t specactNameHashCode = 0; // plays in its place where the model has it
    std::uint32_t lastactNameHashCode = 0; // when that one is replaced, this one goes on at the same share of its time
    float playTatalTime = 0;               // milliseconds; above 0 it takes the place of the speed ratio
    float cliptimeInNormalize = 0;         // where to start, 0 to 1
    float speedRatio = 1;
    bool restart = false; // also when the same action is playing
    std::uint32_t targetentityid = 0;
    engine::vec3 targetPos = ZoMathUtil::INVALID_VECTOR3;
    bool shakecamera = false;
    EffectLV effectlv = EffectLV::NORMAL;
    bool hideroleeffect = false;
    bool showeffect = true;
    bool hidehiteffect = false;
    std::string attAudioPathName;
    float shakecameradistance = 0;
    float soundplaydistance = 1000;
    bool playhitattack = false; // the reaction to a hit
    float hitlimittime = 0.2f;  // seconds before a monster's reaction may start anew
};
