#pragma once

#include "tools/pack/convert.h"

/// "Config/Flocks.json" becomes "FlockConfigBytes.bytes" beside it. The fields are those of
/// entity/flock/zoflockconfig.h and zoflockparam.h:
///
///     {"flocks": [{
///         "flockID": 1, "modelPath": "Assets&...", "processType": "RANDOM",
///         "zones": [{"bornPos": [10, 0, 4], "length": 8, "width": 6, "num": 5}],
///         "speeds": [{"minMoveSpeed": 0.5, "maxMoveSpeed": 1, "minAnimSpeed": 1, "maxAnimSpeed": 2}],
///         "param": [
///             {"paramType": "RANDOM_PATROL", "actionName": "walk", "speedConfigID": 0},
///             {"paramType": "MOVE_TO_POS", "groups": [{"positions": [[0, 0, 0]], "speed": 0}]}]}]}
std::vector<ContentFile> ConvertFlocks(ContentFile file);
