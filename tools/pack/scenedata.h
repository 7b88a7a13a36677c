#pragma once

#include "tools/pack/convert.h"

/// "data/records.json" has a map's records by their kind, with the fields that they describe. It becomes the five
/// record files that the scene reads:
///
///     {"SDT_AREA": [{"ID": 1, "DatSet": [0], "RegionType": "TYPE_WATER", "CurEvent": {...}}], "SDT_CREATURE": [...]}
///
/// Each record of a kind needs an "ID" of its own. It is there from the start, unless its "DatSet" lacks the 0.
///
/// A region or area that is a circle measures heights, too: who walks in must come as near to its "Position" as its
/// "Radius" says, with his middle, which is 0.9 m above the ground.
std::vector<ContentFile> ConvertSceneData(ContentFile file);
