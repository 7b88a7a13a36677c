/*
 * Checks what can be learned from std::type_info: whether a type is a class, an enumeration or a
 * pointer, which bases it has, and where a base lies within an object. The small classes form a
 * chain, a class with two bases and one with a virtual base, and real objects of the last two are
 * cast up, down and across.
 */
#include "script/typeinfo.h"

#include <gtest/gtest.h>

#include <string>

namespace
{

struct TypedRoot
{
    virtual ~TypedRoot() = default;
    int root = 1;
};
struct TypedSide
{
    virtual ~TypedSide() = default;
    int side = 2;
};
struct TypedHeir : TypedRoot
{
};
struct TypedBoth : TypedHeir, TypedSide
{
};
struct TypedVirtual : TypedSide, virtual TypedRoot
{
};
enum class TypedKind : std::int8_t
{
};

TEST(TypeInfo, TellsKindsApart)
{
    for (const std::type_info* type :
         {&typeid(TypedRoot), &typeid(TypedHeir), &typeid(TypedBoth), &typeid(std::string)})
        EXPECT_TRUE(script::IsClass(*type)) << type->name();
    // Two of the comparisons expect true for one type each: TypedKind as an enumeration,
    // TypedRoot* as a pointer. A member pointer does not count as a pointer.
    for (const std::type_info* type : {&typeid(int), &typeid(TypedKind), &typeid(TypedRoot*), &typeid(void()),
                                       &typeid(int TypedRoot::*), &typeid(int[2])})
    {
        EXPECT_FALSE(script::IsClass(*type)) << type->name();
        EXPECT_TRUE(script::BasesOf(*type).empty()) << type->name();
        EXPECT_EQ(script::IsEnumeration(*type), *type == typeid(TypedKind)) << type->name();
        EXPECT_EQ(script::PointeeOf(*type).type != nullptr, *type == typeid(TypedRoot*)) << type->name();
    }
    EXPECT_EQ(*script::PointeeOf(typeid(const TypedHeir*)).type, typeid(TypedHeir));
    EXPECT_EQ(*script::PointeeOf(typeid(void*)).type, typeid(void));
    EXPECT_FALSE(script::PointeeOf(typeid(TypedHeir*)).isOnlyDeclared);
    // TypedNowhere is declared within this expression and has no definition.
    EXPECT_TRUE(script::PointeeOf(typeid(class TypedNowhere*)).isOnlyDeclared);
}

TEST(TypeInfo, FindsBasesAndHeirs)
{
    EXPECT_EQ(script::BasesOf(typeid(TypedRoot)).size(), 0u);
    EXPECT_EQ(*script::BasesOf(typeid(TypedHeir)).at(0), typeid(TypedRoot));
    EXPECT_EQ(*script::BasesOf(typeid(TypedBoth)).at(1), typeid(TypedSide));
    EXPECT_TRUE(script::IsBelow(typeid(TypedBoth), typeid(TypedRoot)));
    EXPECT_FALSE(script::IsBelow(typeid(TypedRoot), typeid(TypedBoth)));

    TypedBoth both;
    TypedVirtual withVirtual;
    // TypedSide is the second base, so this address differs from that of the whole object, and
    // handing the input back unchanged would fail.
    TypedSide* const side = &both;
    EXPECT_EQ(script::BaseOf(&both, typeid(TypedBoth), typeid(TypedSide)), side);
    EXPECT_EQ(script::BaseOf(&both, typeid(TypedBoth), typeid(std::string)), nullptr);
    EXPECT_EQ(script::BaseOf(nullptr, typeid(TypedBoth), typeid(TypedSide)), nullptr);
    // The place of a virtual base depends on the whole object's type, and the answer for one is
    // null.
    EXPECT_EQ(script::BaseOf(&withVirtual, typeid(TypedVirtual), typeid(TypedRoot)), nullptr);
    EXPECT_EQ(script::CastObject(side, typeid(TypedSide), typeid(TypedBoth)), &both);
    // A cast across: TypedRoot and TypedSide are unrelated, and the way leads through the whole
    // TypedBoth.
    EXPECT_EQ(script::CastObject(side, typeid(TypedSide), typeid(TypedRoot)), static_cast<TypedRoot*>(&both));
    EXPECT_EQ(script::CastObject(side, typeid(TypedSide), typeid(TypedVirtual)), nullptr);
}

} // namespace
