/*
 * Makes text assets that share the file's bytes instead of copying them, and enters the file
 * extensions that are loaded this way.
 */
#include "engine/assets/textasset.h"

#include "engine/assets/assetkind.h"
#include "engine/core/type.h"

namespace engine
{

namespace
{

Ref<Object> LoadText(AssetFile& file)
{
    return Make<TextAsset>(file.Content());
}

const auto registeredTextAsset = Register<TextAsset>("TextAsset");
const bool enteredTextAsset = AssetKind::Enter("text", {".txt", ".bytes", ".xml", ".json", ".csv", ".lua"}, LoadText);

} // namespace

} // namespace engine
