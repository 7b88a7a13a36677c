#pragma once

#include "tools/pack/convert.h"

/// "data/records.json" has a map's records by their kind, with the fields that they describe. It becomes the five
/// record files that the scene reads:
///
///     {"SDT_AREA": [{"ID": 1, "DatSet": [0], "RegionType": "TYPE_WATER", "CurEvent": {...}}], "SDT_CREATURE": [...]}
std::vector<ContentFile> ConvertSceneData(ContentFile file);
