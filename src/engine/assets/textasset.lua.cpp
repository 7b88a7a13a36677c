/*
 * Offers text assets to scripts, with their content as the property "Bytes".
 */
#include "engine/assets/textasset.h"
#include "script/class.h"

namespace engine
{

namespace
{

void DescribeTextAsset(script::Members<TextAsset>& c)
{
    c.Property("Bytes", &TextAsset::Text);
}
const script::Class<TextAsset> offeredTextAsset("TextAsset", DescribeTextAsset);

} // namespace

} // namespace engine
