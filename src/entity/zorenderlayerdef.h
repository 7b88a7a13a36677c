#pragma once

/// The numbers of the render layers that the client itself uses.
struct ZoRenderLayerDef
{
    static constexpr int RL_SCN_EFFECT = 8;
    static constexpr int RL_EFFECT = 9;
    static constexpr int RL_MATTER = 12;
    static constexpr int RL_PLAYER = 13;
    static constexpr int RL_NPC = 14;
    static constexpr int RL_UI = 16;
    static constexpr int RL_UI_FREE = 19;
};
