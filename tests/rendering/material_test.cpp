/*
 * These tests parse shader text, build materials from it and check what both answer, without
 * drawing anything. One shared text feeds the material and variant tests, while the error test
 * brings short broken texts. The renderer test uses cubes to tell shared materials and meshes from
 * a renderer's own copies.
 */
#include "engine/rendering/renderers/renderer.h"
#include "engine/rendering/renderstate.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

// Two passes stand before [level 200] and one after it, which is what the variant test counts. The
// blend line names a property as its source factor instead of a fixed one.
constexpr const char* TEXT = R"(name    Test/Tinted Glass   # a comment
queue   3000
texture _MainTex
color   _Color 1 0.5 0 1
float   _alpha 0.25
keywords GLOW
[pass Base]
blend   _SrcBlend oneMinusSourceAlpha
[vertex]
void main() {}
[fragment]
void main() {}
[pass Outline]
cull    front
[vertex]
void main() {}
[fragment]
void main() {}
[level 200]
[pass Cheap]
[vertex]
void main() {}
[fragment]
void main() {}
)";

TEST(Material, ReadsAndWritesWhatItsShaderDeclares)
{
    const Ref<Shader> shader = Shader::Parse(TEXT);
    EXPECT_EQ(Shader::Find("Test/Tinted Glass"), shader);
    const Ref<Material> material = Make<Material>(shader);
    EXPECT_EQ(material->Float("_alpha"), 0.25f);
    // Int and Float reach the same stored value, so the declared 0.25 reads as 1 from here on.
    material->Int("_alpha", 1);
    EXPECT_EQ(material->Float("_alpha"), 1);
    // A name that the shader doesn't declare is dropped silently and reads as 0.
    material->Float("_unknown", 3);
    EXPECT_FALSE(material->Has("_unknown"));
    EXPECT_EQ(material->Float("_unknown"), 0);
    EXPECT_EQ(material->MainTexture(), nullptr);
    material->TextureScale("_MainTex", {4, 1});
    EXPECT_EQ(material->TextureOffset("_MainTex"), vec2(0));
    EXPECT_EQ(material->TextureScale("_MainTex"), vec2(4, 1));
    EXPECT_EQ(material->Queue(), 3000);

    material->Name("glass_1");
    material->Queue(3050);
    material->Pass("Outline", false);
    const Ref<Material> copy = Clone(material);
    copy->Float("_alpha", 0);
    // Only the beginning is compared, so a copy may add something to the name.
    EXPECT_TRUE(copy->Name().starts_with("glass_1"));
    EXPECT_EQ(copy->Queue(), 3050);
    EXPECT_FALSE(copy->Pass("Outline"));
    EXPECT_EQ(material->Float("_alpha"), 1);
}

TEST(Shader, HasACheaperVariantForTheLowLevel)
{
    const Ref<Shader> shader = Shader::Parse(TEXT);
    ASSERT_EQ(shader->Passes().size(), 2u);
    EXPECT_EQ(shader->Passes()[0].source.property, PropertyId("_SrcBlend"));
    // The level is global and Passes() answers by its present value, so the same shader changes
    // from two passes to one without being parsed again. Reset keeps the cheap variant out of
    // later tests.
    RenderState::maximumLevel = 200;
    ASSERT_EQ(shader->Passes().size(), 1u);
    EXPECT_EQ(shader->Passes()[0].lightMode, PropertyId("Cheap"));
    RenderState::Reset();
}

TEST(Shader, TellsWhereItsTextIsWrong)
{
    const std::pair<const char*, const char*> cases[] = {
        {"name A\nfloat _a x\n", "line 2: 'x' is no number"},
        {"name A\n[pass Base]\nblend one some\n", "line 3: unknown blend factor 'some'"},
        {"name A\n[vertex]\n", "line 2: [vertex] stands outside a pass"},
        {"name A\n[pass Base]\n[vertex]\nvoid main() {}\n", "line 4: a pass needs a [vertex] and a [fragment] part"},
        {"colour _a\n", "line 1: unknown setting 'colour'"},
        {"", "line 0: a shader needs a name"},
    };
    for (const auto& [text, message] : cases)
        try
        {
            Shader::Parse(text);
            ADD_FAILURE() << message;
        }
        catch (const Shader::Mistake& mistake)
        {
            EXPECT_STREQ(mistake.what(), message);
        }
}

TEST(Renderer, CopiesItsMaterialsWhenTheyAreFirstAskedFor)
{
    const Ref<Node> a = NewCube(), b = NewCube();
    MeshRenderer *first = a->Get<MeshRenderer>(), *second = b->Get<MeshRenderer>();
    second->SharedMaterials(first->SharedMaterials());
    const Ref<Material> shared = first->SharedMaterial();
    // The first call makes the copy and puts it in the shared one's place, so later calls of
    // either getter return it.
    const Ref<Material> own = second->Material();
    EXPECT_NE(own, shared);
    EXPECT_EQ(second->Material(), own);
    EXPECT_EQ(second->SharedMaterial(), own);
    EXPECT_EQ(first->SharedMaterial(), shared);

    a->GetTransform().Position({3, 0, 0});
    EXPECT_EQ(first->Bounds().centre, vec3(3, 0, 0));
    // OwnMesh parts this cube from the mesh that both used, so the new box moves only the first
    // renderer's bounds: centre (0, 1, 0) plus position (3, 0, 0) gives (3, 1, 0).
    a->Get<MeshFilter>()->OwnMesh()->Bounds({{0, 1, 0}, vec3(2)});
    EXPECT_EQ(first->Bounds(), (Box{{3, 1, 0}, vec3(2)}));
    EXPECT_EQ(second->Bounds().extents, vec3(0.5f)) << "its mesh is another one now";
    DestroyNow(a);
    DestroyNow(b);
}

} // namespace
