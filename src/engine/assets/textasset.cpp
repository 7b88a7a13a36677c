#include "engine/assets/textasset.h"

#include "engine/assets/assetkind.h"
#include "engine/core/type.h"

namespace engine
{

namespace
{

Ref<Object> Load(AssetFile& file)
{
    return Make<TextAsset>(file.Content());
}

const auto registered = Register<TextAsset>("TextAsset");
const bool entered = AssetKind::Enter("text", {".txt", ".bytes", ".xml", ".json", ".csv", ".lua"}, Load);

} // namespace

} // namespace engine
