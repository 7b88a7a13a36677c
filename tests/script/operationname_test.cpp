/*
 * Checks that the differing signature texts of two compilers are reduced to one short name. The
 * same reduction also accepts names written by hand with namespaces left in, and the parameter
 * list of a finished name tells which arguments can be changed.
 */
#include "script/hotfixes/operationname.h"

#include <gtest/gtest.h>

namespace
{

TEST(OperationName, IsTheSameForEveryCompiler)
{
    struct Case
    {
        const char *gcc, *clang, *name;
    };
    // Both spellings in a case must give its name. Namespaces, the classes around a parameter's
    // type and the trailing Operation_ part drop out, and aliases meet: basic_string<char> and
    // std::string both become string.
    const Case cases[] = {
        {"static constexpr std::string_view engine::UIRect::Side(int) const::Operation_::Signature()",
         "static std::string_view engine::UIRect::Side(int)::Operation_::Signature()", "UIRect.Side(int)"},
        {"static constexpr std::string_view {anonymous}::Foo::Bar()::Operation_::Signature()",
         "static std::string_view (anonymous namespace)::Foo::Bar()::Operation_::Signature()", "{anonymous}.Foo.Bar()"},
        {"static constexpr std::string_view Foo::Bar(const engine::Event<engine::Scene&, "
         "engine::Scenes::Mode>::Handler&, "
         "const glm::vec3&)::Operation_::Signature()",
         "static std::string_view Foo::Bar(const Event<Scene &, Scenes::Mode>::Handler &, const vec3 &)"
         "::Operation_::Signature()",
         "Foo.Bar(const Handler&, const vec3&)"},
        {"static constexpr std::string_view Foo::Bar(std::span<const glm::vec<3, float, glm::packed_highp> >, "
         "std::vector<std::__cxx11::basic_string<char> >&, const std::vector<int>&)::Operation_::Signature()",
         "static std::string_view Foo::Bar(std::span<const engine::vec3>, std::vector<std::string> &, "
         "const std::vector<std::int32_t> &)::Operation_::Signature()",
         "Foo.Bar(span<const vec3>, vector<string>&, const vector<int>&)"},
        {"static constexpr std::string_view Foo::Bar(const engine::Callback<void(unsigned "
         "int)>&)::Operation_::Signature()",
         "static std::string_view Foo::Bar(const Callback<void (std::uint32_t)> &)::Operation_::Signature()",
         "Foo.Bar(const Callback<void(uint32_t)>&)"},
    };
    for (const auto& [gcc, clang, name] : cases)
    {
        EXPECT_EQ(script::OperationName(gcc), name);
        EXPECT_EQ(script::OperationName(clang), name);
        // A finished name must pass through unchanged, so that reducing it twice does no harm.
        EXPECT_EQ(script::PlainName(name), name);
    }
}

TEST(OperationName, MayBeWrittenWithNamespaces)
{
    EXPECT_EQ(script::PlainName("ZoFoo.Bar"), "ZoFoo.Bar");
    EXPECT_EQ(script::PlainName("ZoFoo.Bar(const std::vector<std::__cxx11::basic_string<char>>&,int)"),
              "ZoFoo.Bar(const vector<string>&, int)");
    // Broken input has no agreed result; the calls just have to return despite unbalanced brackets
    // and stray colons.
    for (const char* wild : {"", "(", "(>:: a", "::", "Foo(::::", "Foo(<<::>>:: &"})
        script::PlainName(wild);
}

TEST(OperationName, TellsWhatAScriptMayGiveBack)
{
    // Commas inside angle brackets do not split parameters, so map<int, Ref<Foo>>& counts as one.
    // A single & without const gives true, while && and * give false.
    EXPECT_EQ(script::ChangeableParameters("Foo.Bar(int&, const int&, map<int, Ref<Foo>>&, string&&, Foo*)"),
              (std::vector<bool>{true, false, true, false, false}));
    EXPECT_TRUE(script::ChangeableParameters("Foo.Bar()").empty());
}

} // namespace
