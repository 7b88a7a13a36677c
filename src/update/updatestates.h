#pragma once

/// The three updaters.
enum class UPDATE_PROCESS_TYPE
{
    UPDATE_BEFORE_GAME = 0,
    UPDATE = 1,
    UPDATE_IN_GAME = 2
};

/// The phases of an updater.
enum class UPDATE_STATE
{
    STATE_NONE = 0,
    STATE_INITED = 1,
    STATE_CHECK_VERSION = 2,
    STATE_NON_WIFI_ASK = 3,
    STATE_DOWNLOAD_BUNDLE = 4,
    STATE_FINISHED = 5
};

/// The state of the work in a phase. Only the last two lead to the next phase.
enum class UPDATE_LOADING_STATE
{
    NONE = 0,
    LOADING = 1,
    ERROR = 2,
    SUCCEED = 3,
    JUMP_TO_LOGIN = 4 // there is nothing to update
};

/// The errors of an updater. Their names are keys of the update texts.
enum class UPDATE_ERR
{
    ERR_OK = 0,
    ERR_CANNOT_ACCESS = 1,
    ERR_URL_PARSE = 2,
    ERR_GET_ADDR = 3,
    ERR_PACKAGE = 4,
    ERR_MAINTAIN = 5,
    ERR_VERSION = 6,
    ERR_SERVER_INVALID = 7,
    ERR_SERVER_IP = 8,
    ERR_CANNOT_AUTOUPDATE = 9,
    ERR_DOWNLOAD_FAILED = 10,
    ERR_VERIFY_VERSION = 11
};

/// The stages of the scripts' start, in percent. Their names are keys of the update texts.
enum class CUSTOM_LOAD_PROGERSS
{
    CUSTOM_LOAD_BEGIN = 0,
    CUSTOM_LOAD_LUA_LOADED = 50,
    CUSTOM_LOAD_GAME_INITED = 100,
    CUSTOM_LOAD_SCENE_LOADED = 100
};
