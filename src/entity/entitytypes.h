#pragma once

/// The kinds of an entity's components, in the order in which they are reset and destroyed.
enum class ENTITY_COMP_TYPE
{
    MODEL = 0,
    ANIMATOR = 1,
    EFFECT_MAN = 2,
    SHAKE_COMP = 3,
    RAGDOLL = 4
};

enum class ZoENTITY_LOAD_STATE
{
    NONE = 0,
    LOADING = 1,
    LOADING_FAILED = 2,
    LOADED = 3,
    DELETE = 4 // its model was dropped; the editor will load it again
};

/// How far the asset of an entity is.
enum class ResStatus
{
    NONE = 0,
    OK = 1,
    ERROR = 2,
    WAIT = 3
};

enum class ZoENTITY_LOAD_TYPE
{
    WAITING = 0, // its pool may load it a little later
    NO_WAITING = 1
};

/// What an entity is in the game.
enum class ENTITY_TYPE
{
    NONE = 0,
    HOSTPLAYER = 1,
    PLAYER = 2,
    NPC = 3,
    BOSS_MONSTER = 4,
    MONSTER = 5,
    MATTER = 6,
    MAX = 7
};

/// How much of an effect is played.
enum class EffectLV
{
    NONE = -1,
    NORMAL = 0,
    LESS = 1,
    NO_PLAY = 2
};

enum class EFFECT_PLAY_STATE
{
    IN_USE = 0,
    NEED_RELEASE_BY_OTHER = 1,
    TO_BE_SET_AUTODESTROY = 2,
    AUTODESTROY = 3,
    IN_CACHE = 4
};

/// The kinds of parts that a model has. Messages about loading use them too.
enum class ZoMODEL_TYPE
{
    NONE = -1,
    SKELETON = 0,
    SKIN = 1,
    ATTACH = 2,
    ANIMATION = 3,
    NODE = 4,
    DYNCOV = 5,
    ENTITY = 6, // the entity itself
    EDITER_SKINSET = 7,
    EDITER_END = 7,
    SKIN_LOAD = 8 // a skin that is bound to the skeleton but not merged yet
};

/// The place on the body that a skin covers.
enum class SkinModelType
{
    Body = 0,
    Hair = 1,
    Head = 2,
    All = 3
};
