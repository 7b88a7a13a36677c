/*
 * Checks what a search captures, that replacement text is literal, and that a malformed pattern
 * throws.
 */
#include "engine/services/regex.h"

#include <gmock/gmock.h>

using engine::Regex;

namespace
{

TEST(Regex, FindsAndReplaces)
{
    const Regex color("<color=#(.*)>(.*)");
    EXPECT_THAT(color.Find("a<color=#FF0000>红\nrest").value(),
                testing::ElementsAre("<color=#FF0000>红", "FF0000", "红"));
    // The dot takes a carriage return and a stray byte, though it stops at a line feed.
    EXPECT_THAT(color.Find("\xFF<color=#1>\r").value()[2], "\r");
    EXPECT_FALSE(color.Matches("plain"));
    const Regex number("(_[0-9]+\\s*\\.)", true);
    EXPECT_EQ(number.Replace("a_1.b_22 .c", "$1.$0."), "a$1.$0.b$1.$0.c");
    EXPECT_EQ(number.Replace("a_x.", "."), "a_x.");
    EXPECT_THROW(Regex("("), std::invalid_argument);
    // The long subject checks that greedy backtracking copes with size.
    EXPECT_TRUE(Regex(".*/.*/.*").Matches(std::string(200000, 'x') + "/b/c"));
}

} // namespace
