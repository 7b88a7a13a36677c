/*
 * Checks the form of an e-mail address with one pattern and draws a sample name from a fixed list.
 */
#include "foundation/accountextensions.h"

#include "engine/core/random.h"
#include "engine/services/regex.h"

namespace
{

constexpr const char* names[] = {
    "Amber",  "Anchor",      "Arrow",   "Autumn Leaf", "Badger",  "Birch",    "Bluebell", "Breeze", "Brook",
    "Candle", "Cedar",       "Cinder",  "Clover",      "Comet",   "Copper",   "Cricket",  "Dawn",   "Driftwood",
    "Ember",  "Falcon",      "Fern",    "First Snow",  "Flint",   "Garnet",   "Harbour",  "Hazel",  "Heron",
    "Ivy",    "Juniper",     "Lantern", "Marble",      "Meadow",  "Moonrise", "Nutmeg",   "Opal",   "Pebble",
    "Quill",  "River Otter", "Saffron", "Sparrow",     "Thistle", "Willow",   "Zephyr"};
// The range in GetRandomName is written out as numbers, so a change to the list must change both
// places.
static_assert(std::size(names) == 43);

} // namespace

bool AccountExtensions::IsValidEmailAddress(const std::string& text)
{
    // Built once, on the first call. The pattern must cover the whole text; before the @, an
    // unquoted part may not begin or end with a dot or have two in a row, so "a..b" fails.
    static const engine::Regex address(
        R"(\A(?!\.)(?:"(?:[^"\r\\]|\\["\r\\])*"|(?:[-a-z0-9!#$%&'*+/=?^_`{|}~]|(?<!\.)\.)*))"
        R"((?<!\.)@[a-z0-9][\w.-]*[a-z0-9]\.[a-z][a-z.]*[a-z]\z)",
        true);
    return address.Matches(text);
}

std::string AccountExtensions::GetRandomName()
{
    return names[engine::Random::Int(0, 42)]; // the last one is never taken
}
