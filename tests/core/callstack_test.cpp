/*
 * Checks that one function, mangled with the inline namespaces of three standard libraries, reads
 * the same: __cxx11, __1 and __ndk1 must all vanish from the signature.
 */
#include "engine/core/callstack.h"

#include <gtest/gtest.h>

namespace
{

TEST(CallStack, NamesOneTypeAlikeWithEveryLibrary)
{
    for (const char* symbol : {"_Z1fNSt7__cxx1112basic_stringIcSt11char_traitsIcESaIcEEE",
                               "_Z1fNSt3__112basic_stringIcNS_11char_traitsIcEENS_9allocatorIcEEEE",
                               "_Z1fNSt6__ndk112basic_stringIcNS_11char_traitsIcEENS_9allocatorIcEEEE"})
        EXPECT_EQ(engine::ReadableSymbol(symbol),
                  "f(std::basic_string<char, std::char_traits<char>, std::allocator<char>>)");
}

} // namespace
