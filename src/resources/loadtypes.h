#pragma once

#include "engine/core/callback.h"
#include "engine/core/object.h"

#include <string>

/// How long a loaded asset stays; only ever raised.
enum class ASSET_STAY_TYPE
{
    USE_LIFE = 0, // until nobody has held it for a while
    GAME_LIFE = 1 // until the game ends
};

enum class LOADPRIORITY
{
    LOW = 0,
    NORMAL = 1,
    HIGH = 2,
    HIGHEST = 3
};

enum class LOAD_ASYNC
{
    ASYNC = 0,
    SYNC = 1
};

/// As what a file is handed over that a web request has fetched.
enum class WWWLOAD_TYPE
{
    BYTES = 0, // an engine::TextAsset
    TEXTURE = 1,
    BUNDLE = 2
};

/// Where a load stands, in all four queues.
enum class LoadState
{
    None = 0,
    Wait = 1,
    Loading = 2,
    LoadedByOther = 3,
    Done = 4,
    Delete = 5, // over; its queue drops it
    Dead = 6    // the same, without a result
};

/// Gets the path of an asset and the object, or null when it could not be loaded. An object comes with one reference,
/// to be given back by path.
using AssetCallback = engine::Callback<void(const std::string& path, const engine::Ref<engine::Object>& object)>;
