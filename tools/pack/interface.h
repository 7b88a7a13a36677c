#pragma once

#include "tools/pack/convert.h"

/// "x.atlas" names a folder of pictures, and the borders (left, bottom, right, top) of those that are sliced:
///
///     {"pictures": "../../AtlasSource/Common", "borders": {"panel": [28, 28, 28, 28]}}
///
/// It becomes "x.png", "x.mat" and "x.prefab", which has the UIAtlas. A sprite is named after its file. "shader" may
/// name another of the user interface's shaders.
std::vector<ContentFile> ConvertAtlas(ContentFile file);

/// "x.font" names a font file that is installed on this machine, {"file": "/usr/share/fonts/a.ttf"}, and becomes
/// "x.ttf".
std::vector<ContentFile> ConvertFont(ContentFile file);

/// A shader. One of the user interface comes with copies under the names and paths of its clip variants.
std::vector<ContentFile> WithClipVariants(ContentFile shader);
