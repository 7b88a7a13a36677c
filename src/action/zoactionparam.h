#pragma once

#include "entity/entitytypes.h"
#include "foundation/zomathutil.h"

#include <cstdint>
#include <string>

/// The request to play or queue an action. The bar keeps a copy, from which the elements take their options.
struct ZoActionParam
{
    explicit ZoActionParam(std::string name = {}) : actName(std::move(name)) {}

    /// Sets the level of the effects, but ignores a negative one.
    void SetEffectLv(EffectLV level);

    std::string actName; // only for messages: actions are found by the hashes
    std::uint32_t actNameHashCode = 0;
    std::uint32_t specactNameHashCode = 0; // the action to play instead, if the model has it
    /// If this action is replaced, the new one starts at the same share of its time.
    std::uint32_t lastactNameHashCode = 0;
    float playTatalTime = 0;       // how long the action shall last, in milliseconds; above 0 it replaces speedRatio
    float cliptimeInNormalize = 0; // where to start, 0 to 1
    float speedRatio = 1;
    bool restart = false; // start anew, even if the same action is playing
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
    bool playhitattack = false; // the action is the reaction to a hit
    float hitlimittime = 0.2f;  // seconds before a monster's reaction may start anew
};
