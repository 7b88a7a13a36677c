/*
 * Small meshes are joined, baked and recomputed here, and their vertices compared with positions
 * worked out by hand. Skins are joined part by part with separate bones, and cubes are merged into
 * one sub-mesh through matrices. Everything runs on mesh data in memory and no frame is drawn.
 */
#include "engine/rendering/assets/mesh.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

/// One triangle that hangs on one bone.
Ref<Mesh> NewSkin(const vec3& corner)
{
    const Ref<Mesh> mesh = Make<Mesh>();
    mesh->Vertices({corner, corner + vec3(0, 1, 0), corner + vec3(1, 0, 0)});
    // All three corners hang with full weight on bone 0, so a joined mesh must shift that index
    // for each part.
    mesh->BoneWeights(std::vector<BoneWeight>(3, {{0, 0, 0, 0}, {1, 0, 0, 0}}));
    mesh->BindPoses({mat4(1)});
    mesh->Triangles({0, 1, 2});
    return mesh;
}

TEST(Mesh, JoinedSkinsFollowTheirOwnBones)
{
    const Ref<Mesh> a = NewSkin({0, 0, 0}), b = NewSkin({5, 0, 0}), joined = Make<Mesh>();
    b->Colors(std::vector<Color>(3, BLACK));
    // The first mesh comes twice, so its second entry must get bone 2 and not share bone 0.
    const Mesh::Part parts[] = {{a}, {b}, {a}};
    joined->JoinApart(parts);
    EXPECT_EQ(joined->SubMeshCount(), 3);
    EXPECT_EQ(joined->BindPoses().size(), 3u) << "one for each entry, shared meshes included";
    // A part without colours is filled up with white once another part has some.
    EXPECT_EQ(joined->Colors()[0], WHITE);
    EXPECT_EQ(joined->Colors()[3], BLACK);

    const Ref<Node> node = Node::New(), up = Node::New(), right = Node::New();
    up->GetTransform().Position({0, 10, 0});
    right->GetTransform().Position({10, 0, 0});
    SkinnedMeshRenderer* skin = node->Add<SkinnedMeshRenderer>();
    skin->Mesh(joined);
    skin->Bones({&up->GetTransform(), &right->GetTransform(), &up->GetTransform()});
    node->GetTransform().Position({0, 0, 3});
    node->GetTransform().LocalScale({2, 2, 2});

    const Ref<Mesh> baked = Make<Mesh>();
    skin->Bake(*baked);
    // Baked vertices are relative to the node's place but not divided by its scale. Corner (5, 0,
    // 0) on the right bone stands at (15, 0, 0) in the world, and minus (0, 0, 3) that gives (15,
    // 0, -3).
    EXPECT_EQ(baked->Vertices()[0], vec3(0, 10, -3));
    EXPECT_EQ(baked->Vertices()[3], vec3(15, 0, -3));
    EXPECT_EQ(baked->Vertices()[6], vec3(0, 10, -3));
    skin->Bones({});
    skin->Bake(*baked);
    // Without bones the vertex follows the node: 5 times the scale of 2 is 10.
    EXPECT_EQ(baked->Vertices()[3], vec3(10, 0, 0)) << "the node's scale stays in the vertices";

    // Index 1 merely shifted would land on the bone of the second part, which stands at x = 10.
    a->BoneWeights(std::vector<BoneWeight>(3, {{1, 0, 0, 0}, {1, 0, 0, 0}})); // which it lacks
    joined->JoinApart(parts);
    skin->Bones({&up->GetTransform(), &right->GetTransform(), &up->GetTransform()});
    skin->Bake(*baked);
    EXPECT_EQ(baked->Vertices()[0], vec3(0, 0, 0)) << "no bone of the next skin moves it";
    EXPECT_EQ(baked->Vertices()[3], vec3(15, 0, -3));
    for (const Ref<Node>& one : {node, up, right})
        DestroyNow(one);
}

TEST(Mesh, JoinsAsOneCarriedByMatrices)
{
    const Ref<Mesh> cube = Mesh::Cube();
    const mat4 mirrored = Matrix({10, 0, 0}, IDENTITY, {-1, 1, 1});
    const Mesh::Part parts[] = {{cube}, {nullptr}, {cube, 0, mirrored}};
    // The target is also one of its own sources, so the parts must be read before it is
    // overwritten. The empty part adds nothing: two cubes of 36 indices make 72.
    cube->JoinAsOne(parts);
    EXPECT_EQ(cube->SubMeshCount(), 1);
    EXPECT_EQ(cube->Indices().size(), 72u);
    EXPECT_EQ(cube->Bounds(), Box::FromCorners({-0.5f, -0.5f, -0.5f}, {10.5f, 0.5f, 0.5f}));
    const std::vector<vec3> normals = cube->Normals();
    // Recomputed normals follow the winding. Mirroring turns a triangle's winding round, so they
    // match the carried normals only if the join swaps it back.
    cube->RecomputeNormals();
    for (std::size_t i = 0; i < normals.size(); ++i)
        EXPECT_TRUE(Near(cube->Normals()[i], normals[i])) << "clockwise from outside, mirrored ones too";
}

TEST(Mesh, ASubMeshNeverReachesBeyondTheIndices)
{
    const Ref<Mesh> mesh = Mesh::Plane();
    mesh->SubMeshCount(2);
    // From index 3 only 3 of the plane's 6 indices are left, so the count of 1000 is cut to 3.
    mesh->SubMesh(1, {3, 1000, 0, Topology::Triangles, {}});
    EXPECT_EQ(mesh->SubMesh(1).count, 3);
    EXPECT_EQ(mesh->SubMesh(0).count, 6);
}

} // namespace
