/*
 * Offers Color32 to scripts: constructing the static object at the end hands over the function
 * that describes it.
 */
#include "engine/core/color32.h"
#include "script/class.h"

namespace engine
{

namespace
{

void DescribeColor32(script::Members<Color32>& c)
{
    // The default serves the last parameter, so a script that gives only 10, 20, 30 gets an a of
    // 255.
    c.Maker(
        [](std::uint8_t r, std::uint8_t g, std::uint8_t b, std::uint8_t a) {
            return Color32{r, g, b, a};
        },
        script::Default(std::uint8_t(255)));
    c.Field("r", &Color32::r);
    c.Field("g", &Color32::g);
    c.Field("b", &Color32::b);
    c.Field("a", &Color32::a);
    c.Operation("ToColor", &Color32::ToColor);
}
const script::Class<Color32> offeredColor32("Color32", DescribeColor32);

} // namespace

} // namespace engine
