/*
 * Whole frames are drawn into an off-screen display of 64 by 64 pixels, and single pixels are
 * compared with places worked out from the camera. The fixture opens the display, adds a camera
 * with a blue background and takes everything down again; Screen runs one frame and reads it back.
 * Helpers make plain materials, squares of particles and lines in pure colours, so that a pixel
 * tells which thing covers it. Pipeline settings are shared by all tests, so those that change
 * them install a new pipeline afterwards. The last tests measure smoothed edges against a larger
 * rendering.
 */
#include "assets/content.h"
#include "engine/assets/jsonpacker.h"
#include "engine/core/console.h"
#include "engine/core/frame.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"
#include "engine/rendering/display.h"
#include "engine/rendering/light.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/post/posteffects.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "engine/rendering/renderers/ribbonrenderer.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "engine/rendering/renderstate.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

using namespace engine;

namespace
{

/// Frames drawn by software, without a window.
struct DrawnPicture : testing::Test
{
    DrawnPicture()
    {
        // The display is opened before anything is created that may need a device, and it is
        // closed last.
        Display::OpenOffScreen(64, 64);
        camera = Node::New("camera")->Add<Camera>();
        camera->clear = ClearKind::Color;
        // Blue is the sign for nothing drawn here in most tests, and its brightness is 255.
        camera->background = {0, 0, 1, 1};
    }
    ~DrawnPicture() override
    {
        Frame::End();
        RenderState::Reset();
        Display::Close();
    }

    static int Brightness(const Picture& picture, const vec2& at)
    {
        // Row 0 is the bottom one, so a larger y in the world means a larger row.
        const std::uint8_t* pixel = picture.At(static_cast<int>(at.x), static_cast<int>(at.y));
        return pixel[0] + pixel[1] + pixel[2];
    }
    Picture Screen() const
    {
        // Each call also moves the game on by 0.1 seconds. Two calls are two different frames,
        // which matters to effects that remember the one before.
        Frame::Run(0.1);
        return Device::Current()->Read(nullptr, {0, 0, 64, 64});
    }

    Ref<Camera> camera;
};

TEST_F(DrawnPicture, ShowsALitGroundWithTheShadowOfACube)
{
    camera->GetTransform().Position({0, 10, 0});
    camera->GetTransform().Euler({90, 0, 0});
    Light* sun = Node::New("sun")->Add<Light>();
    sun->GetTransform().Euler({45, 90, 0}); // from the left
    const Ref<Node> ground = NewPlane(), cube = NewCube();
    ground->Get<MeshRenderer>()->SharedMaterial()->MainColor({0.5f, 0.5f, 0.5f, 1});
    cube->GetTransform().Position({0, 1.5f, 0});

    // The cube hangs from height 1 to 2 and the light falls at 45 degrees to the right, so its
    // shadow covers x from 0.5 to 2.5. The point at 1.6 lies in it without being hidden by the
    // cube, and the one at -1.6 is its lit counterpart.
    const vec2 inShadow = vec2(camera->WorldToScreen({1.6f, 0, 0})),
               inLight = vec2(camera->WorldToScreen({-1.6f, 0, 0}));
    const Picture plain = Screen();
    EXPECT_EQ(Brightness(plain, {1, 1}), 255) << "the background shows beside the ground";
    // While the light throws no shadows both points must be equal, or the comparison below would
    // prove nothing.
    EXPECT_EQ(Brightness(plain, inShadow), Brightness(plain, inLight));
    sun->shadows = LightShadows::Hard;
    const Picture shadowed = Screen();
    EXPECT_EQ(Brightness(shadowed, inLight), Brightness(plain, inLight));
    EXPECT_LT(Brightness(shadowed, inShadow), Brightness(shadowed, inLight) - 60);

    cube->Layer(13);
    // The mask takes the cube's layer from the camera only. Shadow casters must not be chosen by
    // what the camera sees.
    camera->cullingMask = ~(1u << 13);
    const Picture hidden = Screen();
    EXPECT_EQ(Brightness(hidden, inShadow), Brightness(hidden, inLight)) << "the hidden cube still throws its shadow";
}

TEST_F(DrawnPicture, ShadowsHaveNoTeethWhereTheirTexelsAreLarge)
{
    camera->isOrthographic = true;
    camera->orthographicSize = 2; // 16 pixels a metre
    camera->GetTransform().Position({0, 10, 0});
    camera->GetTransform().Euler({90, 0, 0});
    Light* sun = Node::New("sun")->Add<Light>();
    sun->GetTransform().Euler({60, 90, 0}); // from the left
    const Ref<Node> ground = NewPlane(), wall = NewCube();
    ground->Get<MeshRenderer>()->SharedMaterial()->MainColor({0.5f, 0.5f, 0.5f, 1});
    wall->GetTransform().Position({-1.5f, 0, 0});
    wall->GetTransform().LocalScale({1, 4, 20});
    wall->GetTransform().Euler({0, 15, 0});
    // Large texels make steps in the edge easy to see: a jagged shadow would jump by several
    // pixels at once.
    Pipeline::Current()->shadowMapSize = 64; // 6 pixels a texel
    // Just enough to reach the ground, which lies 10 below the camera.
    Pipeline::Current()->shadowDistance = 11;
    for (const LightShadows kind : {LightShadows::Hard, LightShadows::Soft})
    {
        sun->shadows = kind;
        const Picture picture = Screen();
        // Column 24 is in full shadow and column 62 in full light. They set the scale by which the
        // pixels between them are judged.
        const int dark = Brightness(picture, {24, 32}), light = Brightness(picture, {62, 32});
        const auto edge = [&](int row) // how far the shadow reaches in a row, in pixels
        {
            float shaded = 0;
            // Each pixel adds its share of shade from 0 to 1, so ten dark pixels and one half dark
            // give 10.5. That measures the edge more finely than whole pixels could.
            for (int x = 24; x < 62; ++x)
                shaded += static_cast<float>(light - Brightness(picture, {x, row})) / static_cast<float>(light - dark);
            return shaded;
        };
        // The wall is turned by 15 degrees, so its edge should move by tan 15, about 0.27 pixels,
        // from row to row.
        for (int row = 10; row < 44; ++row)
            EXPECT_NEAR(edge(row + 1) - edge(row), std::tan(glm::radians(15.0f)), 0.4f) << row;
    }
    // The map size and the distance would otherwise stay in force for the tests that follow.
    Pipeline::Current(std::make_unique<Pipeline>());
}

/// Shows the colours of its vertices.
void SetPlain(Renderer& renderer)
{
    // Each call makes a new material, so renderers that are given one don't share it by accident.
    renderer.SharedMaterial(Make<Material>(Shader::Find("Plain")));
}

/// Shows the colours of vertices that face the camera at rest.
Ref<Material> OneSided()
{
    // The colour is multiplied by how far the normal points towards -z. A front face keeps its
    // full colour, while a back face gets a negative factor and comes out black, so wrong culling
    // can be seen.
    return Make<Material>(Shader::Parse(R"(name One Sided
[pass Base]
[vertex]
out vec4 color;
void main() { color = VertexColor * -Normal.z; gl_Position = ToClip(WorldPosition()); }
[fragment]
in vec4 color;
out vec4 result;
void main() { result = color; }
)"));
}

Color At(const Picture& picture, int x, int y)
{
    const std::uint8_t* pixel = picture.At(x, y);
    // Bytes of 0 and 255 become exactly 0 and 1, which is why pure colours can be compared with
    // the constants below.
    return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
}

constexpr Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1}, YELLOW{1, 1, 0, 1};

TEST_F(DrawnPicture, ShowsLinesAndSkinsWhereTheirPointsAndBonesAre)
{
    camera->isOrthographic = true;
    camera->orthographicSize = 8; // 4 pixels a metre
    LineRenderer* line = Node::New("line")->Add<LineRenderer>();
    SetPlain(*line);
    // A height of 4 at 4 pixels a metre is row 32 + 16 = 48. The line covers two pixels to each
    // side of it, so row 52 is free.
    line->Points({{-7, 4, 5}, {7, 4, 5}});
    line->startColor = line->endColor = GREEN;

    const Ref<Mesh> mesh = Mesh::Cube();
    mesh->Colors(std::vector<Color>(mesh->Vertices().size(), RED));
    // Everything hangs on the second bone, since the first is left null below.
    mesh->BoneWeights(std::vector<BoneWeight>(mesh->Vertices().size(), {{1, 0, 0, 0}, {1, 0, 0, 0}}));
    mesh->BindPoses({mat4(1), mat4(1)});
    SkinnedMeshRenderer* skin = Node::New("skin")->Add<SkinnedMeshRenderer>();
    SetPlain(*skin);
    skin->Mesh(mesh);
    skin->updatesOffScreen = true;
    const Ref<Node> bone = Node::New("bone");
    // This puts the cube at column 48 and row 16, away from the skin's own node at the origin.
    bone->GetTransform().Position({4, -4, 5});
    skin->Bones({nullptr, &bone->GetTransform()});

    const Picture picture = Screen();
    EXPECT_EQ(At(picture, 32, 48), GREEN);
    EXPECT_EQ(At(picture, 32, 52), BLUE) << "the line is a metre wide";
    EXPECT_EQ(At(picture, 48, 16), RED);
    EXPECT_EQ(At(picture, 32, 32), BLUE);

    // Floats near 10,000 are about a thousandth apart. Camera and bone move together, so the
    // picture has to stay the same.
    camera->GetTransform().Position({10000, 0, 0});
    bone->GetTransform().Position({10004, -4, 5});
    EXPECT_EQ(At(Screen(), 48, 16), RED) << "bones are as exact far from the origin";
}

TEST_F(DrawnPicture, ABoneThatASkinLacksStandsWhereItsNodeStands)
{
    camera->isOrthographic = true;
    camera->orthographicSize = 8;
    const auto addSkin = [](const Color& color, std::int32_t bone, const vec3& place)
    {
        const Ref<Mesh> mesh = Mesh::Cube();
        mesh->Colors(std::vector<Color>(mesh->Vertices().size(), color));
        mesh->BoneWeights(std::vector<BoneWeight>(mesh->Vertices().size(), {{bone, 0, 0, 0}, {1, 0, 0, 0}}));
        mesh->BindPoses({mat4(1)});
        SkinnedMeshRenderer* const skin = Node::New("skin")->Add<SkinnedMeshRenderer>();
        SetPlain(*skin);
        skin->Mesh(mesh);
        skin->updatesOffScreen = true;
        skin->GetTransform().Position(place);
        const Ref<Node> only = Node::New("bone");
        only->GetTransform().Position(place);
        skin->Bones({&only->GetTransform()});
        return skin;
    };
    // The skin has a single bone, so each of these indices is outside its range: just past it, far
    // past it and negative.
    for (const std::int32_t lacking : {1, 2, 1'000'000'000, -1})
    {
        // Two skins are drawn in the same frame. If an index reached past its own bones into those
        // of the next skin, the red cube would appear at the green one's place.
        const Ref<SkinnedMeshRenderer> first = addSkin(RED, lacking, {-4, -4, 5}), next = addSkin(GREEN, 0, {4, 4, 5});
        const Picture picture = Screen();
        EXPECT_EQ(At(picture, 16, 16), RED) << lacking;
        EXPECT_EQ(At(picture, 48, 48), GREEN) << lacking;
        const Ref<Mesh> baked = Make<Mesh>();
        first->Bake(*baked);
        // Baking on the processor must follow the same rule as drawing. The vertices are relative
        // to the node, so the cube lies around the origin.
        EXPECT_LT(glm::length(baked->Bounds().centre), 0.01f) << lacking;
        // A corner of a unit cube is about 0.87 from its centre, so less than 1 means that the
        // vertex is at its node.
        EXPECT_LT(glm::distance(first->VertexInWorld(0), vec3(-4, -4, 5)), 1) << lacking;
        // Both go before the next round, or the cubes of this one would still cover the pixels
        // that it checks.
        DestroyNow(first->GetNode());
        DestroyNow(next->GetNode());
    }
}

TEST_F(DrawnPicture, EachOfManyAlikeStandsInItsOwnPlace)
{
    camera->isOrthographic = true;
    camera->orthographicSize = 16; // 2 pixels a metre
    const Ref<Material> material = OneSided();
    const Ref<Mesh> solid = Mesh::Cube(), skinned = Mesh::Cube();
    solid->Colors(std::vector<Color>(solid->Vertices().size(), RED));
    constexpr int BONES = 45;
    skinned->Colors(std::vector<Color>(skinned->Vertices().size(), GREEN));
    // The weight lies on the last of 45 bones, so a skin that is given the wrong stretch of bones,
    // or too few, can't look right.
    skinned->BoneWeights(std::vector<BoneWeight>(skinned->Vertices().size(), {{BONES - 1, 0, 0, 0}, {1, 0, 0, 0}}));
    skinned->BindPoses(std::vector<mat4>(BONES, mat4(1)));

    std::vector<Ref<Node>> nodes;
    for (int i = 0; i < 40; ++i)
    {
        const Ref<Node> node = nodes.emplace_back(Node::New("solid"));
        // Eight in a row, 4 metres or 8 pixels apart, and rows 2 metres apart. The first stands at
        // (-14, -14), which is pixel (4, 4).
        node->GetTransform().Position({i % 8 * 4 - 14, i / 8 * 2 - 14, 5});
        // Numbers 0 and 20 are mirrored, which turns their winding round. They share mesh and
        // material with the others but still have to show their front, or the one-sided material
        // makes them black.
        node->GetTransform().LocalScale({i % 20 ? 1 : -1, 1, 1});
        node->Add<MeshFilter>()->Mesh(solid);
        node->Add<MeshRenderer>()->SharedMaterial(material);
    }
    for (int i = 0; i < 40; ++i)
    {
        const Ref<Node> node = nodes.emplace_back(Node::New("skinned"));
        node->GetTransform().Position({i % 8 * 4 - 14, i / 8 * 2 + 2, 5});
        SkinnedMeshRenderer* skin = node->Add<SkinnedMeshRenderer>();
        skin->SharedMaterial(material);
        // No bones are set, so each skin has to follow its own node.
        skin->Mesh(skinned);
    }
    const Picture picture = Screen();
    for (const Ref<Node>& node : nodes)
    {
        const vec3 at = camera->WorldToScreen(node->GetTransform().Position());
        const int x = static_cast<int>(at.x), y = static_cast<int>(at.y);
        EXPECT_EQ(At(picture, x, y), node->Name() == "solid" ? RED : GREEN) << x << ", " << y;
        // Four pixels to the side is the middle of the gap between neighbours, which must stay
        // empty.
        EXPECT_EQ(At(picture, x + 4, y), BLUE) << x << ", " << y;
    }
}

TEST_F(DrawnPicture, AShaderMayReadWhereItsThingStands)
{
    // The shader takes the matrix itself instead of calling WorldPosition(). It must hold the
    // values of the cube being drawn, even though both cubes share mesh and material.
    const Ref<Material> material = Make<Material>(Shader::Parse(R"(name Own
[pass Base]
[vertex]
void main() { gl_Position = WorldToClip * (ObjectToWorld * vec4(Vertex, 1)); }
[fragment]
out vec4 result;
void main() { result = vec4(1, 1, 0, 1); }
)"));
    camera->isOrthographic = true;
    camera->orthographicSize = 8; // 4 pixels a metre
    for (const float x : {-4.0f, 4.0f})
    {
        const Ref<Node> cube = NewCube();
        cube->GetTransform().Position({x, 0, 5});
        cube->Get<MeshRenderer>()->SharedMaterial(material);
    }
    const Picture picture = Screen();
    EXPECT_EQ(At(picture, 16, 32), YELLOW);
    EXPECT_EQ(At(picture, 32, 32), BLUE);
    EXPECT_EQ(At(picture, 48, 32), YELLOW);
}

TEST_F(DrawnPicture, EachMaterialShowsItsOwnPartOfAMesh)
{
    camera->isOrthographic = true;
    camera->orthographicSize = 8; // 4 pixels a metre
    const Ref<Mesh> mesh = Make<Mesh>();
    mesh->Vertices({{-6, -2, 5}, {-4, 2, 5}, {-2, -2, 5}, {2, -2, 5}, {4, 2, 5}, {6, -2, 5}});
    mesh->Colors({RED, RED, RED, GREEN, GREEN, GREEN});
    // The sub-meshes split six indices into two runs of three, and the material at each position
    // in the list belongs to the run at the same position.
    mesh->Indices({0, 1, 2, 3, 4, 5}, {{0, 3, 0, Topology::Triangles, {}}, {3, 3, 0, Topology::Triangles, {}}});
    mesh->RecomputeBounds();
    const Ref<Node> node = Node::New("two parts");
    node->Add<MeshFilter>()->Mesh(mesh);
    const auto material = [] { return Make<Material>(Shader::Find("Plain")); };
    node->Add<MeshRenderer>()->SharedMaterials({material(), material()});
    const Picture picture = Screen();
    EXPECT_EQ(At(picture, 16, 32), RED);
    EXPECT_EQ(At(picture, 48, 32), GREEN);
}

TEST_F(DrawnPicture, ASurfaceWithoutCullingHasTwoSides)
{
    const Ref<Node> plane = NewPlane();
    SetPlain(*plane->Get<MeshRenderer>());
    for (const float side : {1.0f, -1.0f})
    {
        // The camera looks down from above first, then up from below, so each side of the plane is
        // seen once.
        camera->GetTransform().Position({0, 10 * side, 0});
        camera->GetTransform().Euler({90 * side, 0, 0});
        EXPECT_NE(At(Screen(), 32, 32), BLUE) << side;
    }
}

TEST_F(DrawnPicture, GoesThroughScaleSamplesAndImageCallbacks)
{
    struct Half : Component
    {
        void Image(RenderTexture* source, RenderTexture* destination)
        {
            // Keeps the width of the picture that the callback receives, to show that callbacks
            // work at the scaled size.
            size = source->Width();
            const Ref<Material> material = Make<Material>(Shader::Parse(R"(name Half
texture _MainTex
[pass Base]
[vertex]
out vec2 at;
void main() { at = Coordinates; gl_Position = ToClip(WorldPosition()); }
[fragment]
uniform sampler2D _MainTex;
in vec2 at;
out vec4 result;
void main() { result = at.y < 0.5 ? texture(_MainTex, at) : vec4(1, 1, 0, 1); }
)"));
            RenderTexture::Copy(source, destination, material);
        }
        int size = 0;
    };
    // Half the scale turns the 64 pixels of the screen into a source of 32.
    Pipeline::Current()->RenderScale(0.5f);
    Pipeline::Current()->samples = 4;
    EXPECT_EQ(At(Screen(), 32, 10), BLUE);
    Half* first = camera->GetNode()->Add<Half>();
    // The second callback reads what the first has written. Were the picture turned upside down
    // between them, the yellow half would come out at the bottom and row 10 would fail.
    camera->GetNode()->Add<Half>();
    const Picture picture = Screen();
    Pipeline::Current(std::make_unique<Pipeline>());
    EXPECT_EQ(first->size, 32);
    EXPECT_EQ(At(picture, 32, 10), BLUE);
    EXPECT_EQ(At(picture, 32, 50), YELLOW);
}

TEST_F(DrawnPicture, ACameraForAPartOfTheScreenLeavesTheRestAsItWas)
{
    Camera* part = Node::New("part")->Add<Camera>();
    // A larger depth is drawn later, so this camera could spoil what the first has left on the
    // screen.
    part->depth = 1;
    part->clear = ClearKind::Color;
    part->background = RED;
    part->viewport = {0.5f, 0, 0.5f, 1};
    // Only the second camera draws with samples here. Bringing its samples together must touch no
    // more than its right half of the screen.
    Pipeline::Current()->samples = 4;
    camera->isMultisampled = false;
    const Picture picture = Screen();
    Pipeline::Current(std::make_unique<Pipeline>());
    EXPECT_EQ(At(picture, 10, 32), BLUE);
    EXPECT_EQ(At(picture, 50, 32), RED);
}

TEST_F(DrawnPicture, StaysWholeWithSamplesUnderBloomOrALargerScale)
{
    Bloom* bloom = Node::New("volume")->Add<Volume>()->Profile()->Add<Bloom>();
    bloom->isActive = true;
    bloom->intensity.Override(1);
    camera->background = {0.4f, 0.4f, 0.4f, 1};
    Pipeline::Current()->samples = 4;
    for (const float scale : {1.0f, 2.0f})
    {
        // The smaller scale is checked with effects and the larger one without them.
        camera->PipelineData()->postProcessing = scale == 1;
        camera->PipelineData()->antialiasing = 1;
        Pipeline::Current()->RenderScale(scale);
        // Several frames are drawn, as a later one may find textures that an earlier one used.
        for (int frame = 0; frame < 3; ++frame)
            for (const Picture picture = Screen(); const vec2 at : {vec2(2, 2), vec2(61, 61)})
                EXPECT_NEAR(Brightness(picture, at), 306, 6) << scale;
    }
    Pipeline::Current(std::make_unique<Pipeline>());
}

TEST_F(DrawnPicture, GlassOverSomethingOpaqueLeavesItOpaqueInAFloatTarget)
{
    const Ref<Texture2D> glyphs = Make<Texture2D>(Picture::OfAlpha(4, 4), false);
    glyphs->Filter(Filter::Point);
    const Ref<Material> glass = Make<Material>(Shader::Find("Mobile/Particles/Alpha Blended"));
    const Ref<RenderTexture> target = Make<RenderTexture>(TargetInfo{4, 4, 0, TargetFormat::Half});
    const Ref<Texture2D> black = Make<Texture2D>(Picture::Filled(1, 1, 0xff));
    // The target starts out as opaque black, so its alpha is 1 before the glass comes over it.
    RenderTexture::Copy(black, target);
    Picture half = Picture::OfAlpha(1, 1);
    half.pixels = {128};
    // The first round brings the whole texture to the device. The next changes one pixel
    // afterwards, which has to arrive there as well.
    for (const int place : {1, 3}) // the second is written into what the device has
    {
        glyphs->Write(place, 2, half);
        RenderTexture::Copy(black, target);
        RenderTexture::Copy(glyphs, target, glass);
        const Picture picture = Device::Current()->Read(target, {0, 0, 4, 4});
        EXPECT_NEAR(picture.At(place, 2)[0], 128, 1);
        // If alpha were blended like the colours, 0.5 * 0.5 + 1 * 0.5 = 0.75 would be left, which
        // is 191 and not 255.
        EXPECT_EQ(picture.At(place, 2)[3], 255);
        EXPECT_EQ(At(picture, 2, 2), BLACK);
    }
}

TEST_F(DrawnPicture, ACameraDestroyedWhileItDrawsLeavesNothingToTheNext)
{
    struct Saboteur : Component
    {
        // The victim is taken out of the field first, so it is destroyed only once even though the
        // callback can come again for the next camera.
        void AboutToBeDrawn() { DestroyNow(std::exchange(victim, nullptr)); }
        Ref<Node> victim;
    };
    const Ref<Node> doomed = Node::New("doomed"), cube = NewCube();
    // The lower depth makes this camera draw first, so it is destroyed in the middle of its own
    // drawing while the main camera still has its turn.
    doomed->Add<Camera>()->depth = -1;
    cube->GetTransform().Position({0, 0, 5});
    cube->Add<Saboteur>()->victim = doomed;
    const Console::Recording console;
    EXPECT_EQ(At(Screen(), 1, 1), BLUE);
    // The frame must also pass without a line in the console.
    EXPECT_TRUE(console.Lines().empty());
}

/// Particles that stand on one another.
Ref<Node> NewSquare(float x, const Color& color, float degrees, int count = 1)
{
    const Ref<Node> node = Node::New("square");
    node->GetTransform().Position({x, 0, 5});
    auto* system = node->Add<ParticleSystem>();
    // Nothing comes by rate. The burst at time 0 brings all particles at once, without speed and
    // on the same spot.
    system->rate = system->shape.radius = 0;
    system->most = count;
    system->bursts = {{0, count}};
    system->speed = {0, 0};
    system->size = {4, 4};
    system->rotation = {degrees, degrees};
    system->startColor = system->endColor = color;
    // A short step is enough for the burst, so the particles are there before the first frame.
    system->Simulate(0.01f);
    SetPlain(*node->Add<ParticleRenderer>());
    return node;
}

LineRenderer* NewLine(float y, const Color& color)
{
    LineRenderer* line = Node::New("line")->Add<LineRenderer>();
    SetPlain(*line);
    line->Points({{-7, y, 5}, {7, y, 5}});
    line->startColor = line->endColor = color;
    return line;
}

TEST_F(DrawnPicture, EachParticleSystemAndLineKeepsItsOwnVerticesAsOthersComeAndGo)
{
    camera->isOrthographic = true;
    camera->orthographicSize = 8; // 4 pixels a metre
    // -675 degrees is 45 after two full turns, so the second square stands on its corner.
    const Ref<Node> upright = NewSquare(-4, RED, 0), turned = NewSquare(4, GREEN, -675);
    LineRenderer* const upper = NewLine(6, RED);
    NewLine(-6, GREEN);
    // Hiding and showing one square and one line changes which vertices come before the others'.
    // Those that stay must not pick up the wrong ones.
    for (const bool isShown : {true, false, true})
    {
        upright->Activate(isShown);
        upper->Enable(isShown);
        const Picture picture = Screen();
        // Six pixels to the right of the centre and six up lie inside an upright square, which
        // reaches 8 each way.
        EXPECT_EQ(At(picture, 22, 38), isShown ? RED : BLUE);
        EXPECT_EQ(At(picture, 32, 56), isShown ? RED : BLUE);
        EXPECT_EQ(At(picture, 32, 8), GREEN);
        // Nine pixels above the centre are inside the turned square, whose corner reaches about
        // 11.3, but outside an upright one.
        EXPECT_EQ(At(picture, 48, 41), GREEN) << "it stands on a corner";
        // The same offset of six and six is outside here, since the sum of 12 is more than 11.3.
        EXPECT_EQ(At(picture, 54, 38), BLUE);
    }
}

TEST_F(DrawnPicture, ParticlesOfSeveralMaterialsShowEachBesideOthersOfOne)
{
    const Ref<Material> half = Make<Material>(Shader::Find("Mobile/Particles/Alpha Blended"));
    const Ref<Material> other = Clone(half);
    // Another system with the same material is drawn in the same frame and must not swallow one of
    // the layers.
    NewSquare(-4, RED, 0)->Get<ParticleRenderer>()->SharedMaterial(half);
    const Ref<Node> both = NewSquare(0, {1, 0, 0, 0.5f}, 0);
    // Red at half alpha leaves half of the blue behind it. One material gives 0.5 and two give
    // 0.25, whether they are the same one twice or two different ones.
    for (const auto& [materials, blue] :
         {std::pair{std::vector{half}, 0.5f}, {{half, half}, 0.25f}, {{half, other}, 0.25f}})
    {
        both->Get<ParticleRenderer>()->SharedMaterials(materials);
        EXPECT_NEAR(At(Screen(), 32, 32).b, blue, 0.02f) << materials.size();
    }
}

TEST_F(DrawnPicture, ParticlesAndLinesOutlastACameraThatIsDrawnHalfWayThrough)
{
    struct Interruption : RenderFeature, RenderPass
    {
        // The pass runs between the opaque things and those drawn after them, when the outer
        // camera is half done.
        void Create() override { point = PassPoint::AfterOpaque; }
        void AddRenderPasses(PassQueue& queue, const FrameData& frame) override
        {
            // The feature is asked for the inner camera's frame as well. Without this check its
            // pass would render the inner camera from within itself without end.
            if (frame.camera != inner)
                queue.Add(*this);
        }
        void Execute(RenderContext&, const FrameData&) override { inner->Render(); }
        Ref<Camera> inner = Node::New("inner")->Add<Camera>();
    };
    const Ref<Interruption> interruption = Make<Interruption>();
    Pipeline::Current()->Add(interruption);
    Camera& inner = *interruption->inner;
    // Switched off, so it is drawn only when the pass calls for it.
    inner.Enable(false);
    inner.Target(Make<RenderTexture>(TargetInfo{64, 64}));
    for (Camera* one : {camera.Get(), &inner})
    {
        one->isOrthographic = true;
        one->orthographicSize = 8; // 4 pixels a metre
        // The outer camera sees layer 0 and the inner one layer 1, so any yellow on the screen
        // comes from the wrong camera.
        one->cullingMask = one == &inner ? 2 : 1;
    }
    for (int i = 0; i < 4; ++i)
        NewSquare(-4, RED, 0, 5000); // more corners than 16 bits can number
    NewSquare(4, GREEN, 0);
    NewLine(6, RED);
    NewSquare(0, YELLOW, 0)->Layer(1);
    NewLine(-6, YELLOW)->GetNode()->Layer(1);
    for (Renderer* renderer : Renderer::All())
        renderer->SharedMaterial()->Queue(3000);

    const Picture picture = Screen(), innerPicture = Device::Current()->Read(inner.Target(), {0, 0, 64, 64});
    Pipeline::Current(std::make_unique<Pipeline>());
    EXPECT_EQ(At(picture, 16, 32), RED);
    EXPECT_EQ(At(picture, 48, 32), GREEN);
    EXPECT_EQ(At(picture, 32, 56), RED);
    for (const int y : {32, 8})
    {
        EXPECT_EQ(At(picture, 32, y), BLUE);
        EXPECT_EQ(At(innerPicture, 32, y), YELLOW);
    }
}

TEST_F(DrawnPicture, MirroredCamerasShowTheFrontOfThingsInTheirTexture)
{
    const Ref<Node> cube = NewCube();
    MeshRenderer* renderer = cube->Get<MeshRenderer>();
    SetPlain(*renderer);
    // The cube gets a mesh of its own first, so that the red doesn't reach other cubes. It has
    // four vertices on each of six sides.
    cube->Get<MeshFilter>()->OwnMesh()->Colors(std::vector<Color>(24, RED));
    renderer->SharedMaterial(OneSided());
    cube->GetTransform().Position({1, 0, 3});
    camera->Target(Make<RenderTexture>(TargetInfo{64, 64}));
    mat4 mirror(1);
    // Turns left and right round in the camera's space. That also reverses the winding on the
    // screen, so culling has to change sides with it.
    mirror[0][0] = -1;
    for (const bool isMirrored : {false, true})
    {
        if (isMirrored)
            camera->WorldToCamera(mirror * camera->WorldToCamera());
        camera->Render();
        const Picture picture = Device::Current()->Read(camera->Target(), {0, 0, 64, 64});
        // Columns 52 and 12 lie equally far from the middle, so the cube changes places with the
        // background.
        EXPECT_EQ(At(picture, isMirrored ? 12 : 52, 32), RED);
        EXPECT_EQ(At(picture, isMirrored ? 52 : 12, 32), BLUE);
    }
}

TEST_F(DrawnPicture, ShowsATextureThatNothingWasDrawnIntoYet)
{
    const Ref<Node> cube = NewCube();
    const Ref<Material> material = Make<Material>(Shader::Find("Mobile/Particles/Alpha Blended"));
    const Ref<RenderTexture> target = Make<RenderTexture>(TargetInfo{8, 8, 24, TargetFormat::Bits8, 4, true});
    material->MainTexture(target);
    cube->Get<MeshRenderer>()->SharedMaterial(material);
    cube->GetTransform().Position({0, 0, 5});
    // This corner lies beside the cube. It asks only that the frame is still drawn when a material
    // uses a target without content.
    EXPECT_EQ(At(Screen(), 2, 2), BLUE);

    const Ref<Camera> filling = Node::New("filling")->Add<Camera>();
    filling->Target(target);
    // The camera sees no layer at all, so its clearing alone fills the target with green.
    filling->cullingMask = 0;
    filling->clear = ClearKind::Color;
    filling->background = GREEN;
    EXPECT_EQ(At(Screen(), 32, 32), GREEN);
    // Gives up what the texture holds, but the filling camera draws into it again in the next
    // frame.
    target->Release();
    EXPECT_EQ(At(Screen(), 32, 32), GREEN) << "drawing brings it back";
    DestroyNow(target);
    // A material whose texture has been destroyed shows white in its place.
    EXPECT_EQ(At(Screen(), 32, 32), WHITE);
}

TEST_F(DrawnPicture, ANearPictureLiesOverTheCameraAndUnderItsOverlays)
{
    const Ref<Texture2D> green = Make<Texture2D>(Picture::Filled(2, 2, 0x00ff00ff));
    camera->Picture(green);
    const Ref<Camera> overlay = Node::New("overlay")->Add<Camera>();
    overlay->isOrthographic = true;
    overlay->cullingMask = 1u << 5;
    // The widget's layer is taken from the main camera, so only the overlay can bring it onto the
    // picture.
    camera->cullingMask = ~overlay->cullingMask;
    camera->PipelineData()->overlays = {overlay};
    const Ref<Node> widget = NewCube();
    widget->Layer(5);
    widget->GetTransform().Position({0, 0, 2});
    SetPlain(*widget->Get<MeshRenderer>());
    const Picture picture = Screen();
    // The picture covers the whole view of the main camera. White in the middle proves that the
    // overlay came later.
    EXPECT_EQ(At(picture, 32, 32), WHITE);
    EXPECT_EQ(At(picture, 5, 5), GREEN);
}

TEST_F(DrawnPicture, ANearPictureThatKeepsItsShapeHasBlackBesideIt)
{
    // On a square screen the picture of 4 by 2 fills rows 16 to 47 and the one of 2 by 4 fills
    // columns 16 to 47. What is left on both sides is black.
    for (const auto& [width, height] : {std::pair(4, 2), std::pair(2, 4)})
    {
        const Ref<Texture2D> green = Make<Texture2D>(Picture::Filled(width, height, 0x00ff00ff));
        camera->Picture(green);
        camera->stretchesPicture = false;
        const Picture shown = Screen();
        const int left = width > height ? 2 : 18, bottom = width > height ? 18 : 2; // just inside
        EXPECT_EQ(At(shown, left, bottom), GREEN);
        // The opposite corner is checked too, which shows that the picture lies in the middle.
        EXPECT_EQ(At(shown, 63 - left, 63 - bottom), GREEN);
        EXPECT_EQ(At(shown, 2, 2), BLACK);
        camera->stretchesPicture = true;
        EXPECT_EQ(At(Screen(), 2, 2), GREEN);
    }
}

TEST_F(DrawnPicture, ChangesColorsByTheVolumesAroundTheCamera)
{
    camera->background = {0.8f, 0.4f, 0.2f, 1};
    Volume* volume = camera->GetNode()->Add<Volume>();
    VolumeProfile* profile = volume->Profile();
    ChannelMixer* mixer = profile->Add<ChannelMixer>();
    mixer->red.Override(50);
    // A value counts only if it is overridden. If this one were used, the green checked below
    // would not stay at 0.4.
    mixer->green.value = 0; // not overridden
    EXPECT_EQ(At(Screen(), 32, 32), At(Picture::Filled(64, 64, 0xcc6633ff), 0, 0)) << "no post-processing yet";
    camera->PipelineData()->postProcessing = true;
    EXPECT_NEAR(At(Screen(), 32, 32).r, 0.8f, 0.01f) << "added effects start switched off";
    mixer->isActive = true;
    // Half of the red is left: 0.8 * 0.5 = 0.4.
    EXPECT_NEAR(At(Screen(), 32, 32).r, 0.4f, 0.01f);
    EXPECT_NEAR(At(Screen(), 32, 32).g, 0.4f, 0.01f);

    mixer->isActive = false;
    ColorAdjustments* colors = profile->Add<ColorAdjustments>();
    colors->isActive = true;
    colors->saturation.Override(-100);
    Vignette* vignette = profile->Add<Vignette>();
    vignette->isActive = true;
    vignette->intensity.Override(0.5f);
    const Picture gray = Screen();
    // Without saturation the channels are equal, where red was 0.8 and blue 0.2.
    EXPECT_NEAR(At(gray, 32, 32).r, At(gray, 32, 32).b, 0.01f);
    EXPECT_LT(At(gray, 1, 1).r, 0.1f);

    Volume* local = Node::New("elsewhere")->Add<Volume>();
    local->isGlobal = false;
    local->Profile()->Add<ColorAdjustments>()->isActive = true;
    // This override would bring the colours back, so it shows whether the volume is at work.
    local->Profile()->Get<ColorAdjustments>()->saturation.Override(0);
    EXPECT_NEAR(At(Screen(), 32, 32).r, At(gray, 32, 32).r, 0.01f) << "the camera stands outside";
    local->isGlobal = true;
    EXPECT_NEAR(At(Screen(), 32, 32).r, 0.8f, 0.01f) << "the last created one wins";
}

TEST_F(DrawnPicture, MotionBlursOnlyWhatMovesHoweverFarOut)
{
    camera->background = BLACK;
    camera->PipelineData()->postProcessing = true;
    const Ref<Node> cube = NewCube();
    SetPlain(*cube->Get<MeshRenderer>());
    cube->GetTransform().Position({5003, 20, 4004});
    camera->GetTransform().Position({5000, 20, 4000});
    camera->GetTransform().LookAt({5003, 20.1f, 4004});
    // Taken before the effect exists, as the measure for a camera at rest.
    const Picture sharp = Screen();
    MotionBlur* blur = camera->GetNode()->Add<Volume>()->Profile()->Add<MotionBlur>();
    blur->isActive = true;
    blur->intensity.Override(1);
    EXPECT_TRUE(Screen().pixels == sharp.pixels);
    camera->GetTransform().Position({5000.2f, 20, 4000});
    // Both frames are taken from the new place. Only the first follows a movement, so the
    // difference between them is the blur and not the changed view.
    const Picture moving = Screen(), still = Screen();
    EXPECT_FALSE(moving.pixels == still.pixels);
}

TEST_F(DrawnPicture, ShadersKnowTheMainCamera)
{
    const Ref<Node> cube = NewCube();
    cube->GetTransform().Position({0, 0, 2});
    cube->Get<MeshRenderer>()->SharedMaterial(Make<Material>(Shader::Parse(R"(name Followed
[pass Base]
[vertex]
void main() { gl_Position = ToClip(WorldPosition()); }
[fragment]
out vec4 result;
void main() { result = vec4(CameraPosition.w, 1, 0, 1); }
)")));
    // CameraPosition.w goes into red. It is 0 as long as no camera has the tag, which leaves
    // green, and 1 afterwards, which gives yellow.
    EXPECT_EQ(At(Screen(), 32, 32), GREEN);
    camera->GetNode()->Tag("MainCamera");
    EXPECT_EQ(At(Screen(), 32, 32), YELLOW);
}

TEST_F(DrawnPicture, ShadersKeepAFineClockForWeeks)
{
    const Ref<Node> cube = NewCube();
    cube->GetTransform().Position({0, 0, 2});
    cube->Get<MeshRenderer>()->SharedMaterial(Make<Material>(Shader::Parse(R"(name Clock
[pass Base]
[vertex]
void main() { gl_Position = ToClip(WorldPosition()); }
[fragment]
out vec4 result;
void main() { result = vec4(fract(GameTime.x), 0, 0, 1); }
)")));
    const float largestFrame = Time::LargestFrame(), fixedStep = Time::FixedStep();
    // Both limits are raised above the coming frame, so that it is neither cut short nor divided
    // into a huge number of fixed steps. The old values are put back right after it.
    Time::LargestFrame(1e7f);
    Time::FixedStep(1e7f);
    // About 23 days. A float of this size moves in steps of 0.125, so a clock passed on as one
    // plain float would miss the tolerance of 0.01 below.
    Frame::Run(2e6);
    Time::LargestFrame(largestFrame);
    Time::FixedStep(fixedStep);
    for (int frame = 0; frame < 5; ++frame)
    {
        const float shown = At(Screen(), 32, 32).r;
        EXPECT_NEAR(shown, std::fmod(Time::Game(), 1), 0.01);
    }
}

TEST_F(DrawnPicture, GlowsAndBlursWhatIsFarFromTheFocus)
{
    camera->background = BLACK;
    camera->PipelineData()->postProcessing = true;
    const Ref<Node> cube = NewCube();
    SetPlain(*cube->Get<MeshRenderer>());
    cube->GetTransform().Position({0, 0, 5});
    const Picture sharp = Screen();
    int edge = 32;
    // Walks from the middle to the first pixel right of the cube. The later checks are placed
    // relative to this edge, so they need no fixed column.
    while (At(sharp, edge, 32) == WHITE)
        ++edge;
    EXPECT_EQ(At(sharp, edge + 3, 32), BLACK);

    VolumeProfile* profile = camera->GetNode()->Add<Volume>()->Profile();
    Bloom* bloom = profile->Add<Bloom>();
    bloom->isActive = true;
    bloom->intensity.Override(1);
    // Three pixels outside the cube was pure black, so any light there comes from the bloom.
    EXPECT_GT(At(Screen(), edge + 3, 32).r, 0.02f);
    bloom->isActive = false;

    DepthOfField* focus = profile->Add<DepthOfField>();
    focus->isActive = true;
    focus->mode.Override(DepthOfFieldMode::Bokeh);
    focus->focalLength.Override(300);
    for (const int samples : {1, 4})
    {
        Pipeline::Current()->samples = samples;
        // The front of the cube is 4.5 from the camera. Focused there, the last white pixel stays
        // white; focused at 0.5, it mixes with the black beside it.
        focus->focusDistance.Override(4.5f);
        EXPECT_GT(At(Screen(), edge - 1, 32).r, 0.95f) << samples;
        focus->focusDistance.Override(0.5f);
        EXPECT_LT(At(Screen(), edge - 1, 32).r, 0.95f) << samples;
    }
    Pipeline::Current(std::make_unique<Pipeline>());
}

TEST_F(DrawnPicture, PixelsOfAFileLeaveTheMemoryOnceTheyAreDrawn)
{
    int reads = 0;
    const auto read = [&]
    {
        ++reads;
        return Picture::Filled(2, 2, 0x00ff00ff);
    };
    // The texture gets its pixels now and a function that can bring them again later. The counter
    // shows when that function is used.
    const Ref<Texture2D> texture = Make<Texture2D>(Picture::Filled(2, 2, 0x00ff00ff), read);
    texture->Filter(Filter::Point);
    camera->Picture(texture);
    EXPECT_EQ(At(Screen(), 5, 5), GREEN);
    EXPECT_EQ(reads, 0);
    // The size is known without the pixels, so asking for it causes no reading.
    EXPECT_EQ(texture->Width(), 2);
    EXPECT_EQ(At(texture->Picture(), 0, 0), GREEN) << "whoever asks gets them";
    EXPECT_EQ(reads, 1);

    const auto loseTheDevice = []
    {
        Display::Close();
        Display::OpenOffScreen(64, 64);
    };
    // The pixels that were just asked for are still in memory, so the new device is served from
    // them. Drawing then drops them, and the next loss has to read them again.
    loseTheDevice(); // while they are in memory
    EXPECT_EQ(At(Screen(), 5, 5), GREEN);
    EXPECT_EQ(reads, 1);
    loseTheDevice();
    EXPECT_EQ(At(Screen(), 5, 5), GREEN);
    EXPECT_EQ(reads, 2);
    texture->Unload();
    EXPECT_EQ(At(Screen(), 5, 5), GREEN);
    EXPECT_EQ(reads, 3);

    // Writing one pixel needs the other three, which costs a last reading. From now on the texture
    // must keep its pixels itself, through Unload and a lost device, because reading again would
    // lose the change.
    texture->Write(0, 0, Picture::Filled(1, 1, 0xff0000ff)); // from here on no file has them
    EXPECT_EQ(reads, 4);
    texture->Unload();
    loseTheDevice();
    const Picture written = Screen();
    // Each of the 2 by 2 pixels covers a quarter of the screen, so only the lower left quarter is
    // red.
    EXPECT_EQ(At(written, 5, 5), RED);
    EXPECT_EQ(At(written, 60, 60), GREEN);
    EXPECT_EQ(reads, 4);
}

TEST_F(DrawnPicture, APictureThatCannotBeReadAgainIsWhiteUntilItCan)
{
    Picture file = Picture::Filled(2, 2, 0x00ff00ff);
    bool hasMemory = true;
    // The function refers to the variables of the test, so changing them later changes what the
    // next reading finds.
    const Ref<Texture2D> texture = Make<Texture2D>(file, [&] { return hasMemory ? file : throw std::bad_alloc(); });
    camera->Picture(texture);
    Screen();
    texture->Unload();
    hasMemory = false;
    // The clock moves only through Advance from here on, so the waiting between attempts doesn't
    // depend on how fast the test runs.
    Time::ByHand(true);
    const Console::Recording console;
    for (int second = 0; second < 20; ++second)
    {
        EXPECT_EQ(At(Screen(), 5, 5), WHITE);
        Time::Advance(1);
    }
    // Twenty frames without the pixels must leave one line in the console, not one for each frame.
    EXPECT_EQ(console.Lines().size(), 1u);
    hasMemory = true;
    Time::Advance(5);
    EXPECT_EQ(At(Screen(), 5, 5), GREEN);
    Time::ByHand(false);

    file = Picture::Filled(1, 1, 0x00ff00ff); // somebody has replaced it
    // The source now has one pixel instead of four and no longer fits the texture, so writing
    // fails with an exception.
    EXPECT_THROW(texture->Write(1, 1, Picture::Filled(1, 1, 0xff0000ff)), std::runtime_error);
}

TEST_F(DrawnPicture, ATextureThatScriptsReadKeepsItsPixels)
{
    // Any attempt to read makes the test fail, since the pixels must have stayed in memory.
    const Texture2D::Source fail = []() -> Picture { throw std::runtime_error("it was read again"); };
    const Ref<Texture2D> texture = Make<Texture2D>(Picture::Filled(2, 2, 0x00ff00ff), fail);
    // This setting keeps the pixels after drawing, when they would otherwise be dropped.
    const nlohmann::json settings = {{"readable", true}};
    JsonPacker fields(settings, false);
    texture->Describe(fields);
    camera->Picture(texture);
    Screen();
    EXPECT_EQ(At(texture->Picture(), 0, 0), GREEN);
}

TEST_F(DrawnPicture, AfterALostDeviceAnAssetReadsItselfAgain)
{
    const Content content;
    const std::vector<std::uint8_t> png = Picture::Filled(2, 2, 0x00ff00ff).Png();
    const Ref<Bundle> bundle = Bundle::Open(content.WriteBundle("pictures", {{"green.png", {png.begin(), png.end()}}}));
    const Ref<Texture2D> texture = Cast<Texture2D>(bundle->Load("Assets/Resources/green.png"));
    const Ref<Texture2D> copy = Cast<Texture2D>(texture->Copied());
    // The original and the copy each go through two devices, so both must be able to find their
    // pixels again.
    for (const Ref<Texture2D>& shown : {texture, copy})
    {
        camera->Picture(shown);
        for (int device = 0; device < 2; ++device)
        {
            EXPECT_EQ(At(Screen(), 5, 5), GREEN);
            Display::Close();
            // The last round also ends with a new device. The check after closing the bundle
            // therefore can't rely on what an older device held.
            Display::OpenOffScreen(64, 64);
        }
    }
    bundle->Close();
    EXPECT_EQ(At(Screen(), 5, 5), GREEN) << "the copy outlives it";
}

TEST_F(DrawnPicture, NoRenderTextureOfAnOldScreenWaitsForItsNextUser)
{
    const Ref<RenderTexture> old = RenderTexture::Take({64, 64, 0}), used = RenderTexture::Take({32, 32, 0});
    RenderTexture::GiveBack(old);
    Screen();
    // The holders are the variable here and the store that keeps the texture for its next user. A
    // frame of the same size leaves it there.
    EXPECT_EQ(old->Holders(), 2);
    RenderTexture::GiveBack(used);
    // The namespace is needed because the fixture has a method of the same name.
    engine::Screen::Resize(80, 64);
    Screen();
    EXPECT_EQ(old->Holders(), 1);
    EXPECT_EQ(used->Holders(), 2) << "another size, such as a shadow map's";
}

/// The mean square of the differences between two pictures.
double Difference(const Picture& a, const Picture& b)
{
    double sum = 0;
    // Both pictures must have the same size, since the length of the first is used for both. The
    // bytes become ints before they are subtracted, so a negative difference doesn't wrap round.
    for (std::size_t i = 0; i < a.pixels.size(); ++i)
        sum += std::pow(a.pixels[i] - b.pixels[i], 2);
    return sum / static_cast<double>(a.pixels.size());
}

/// The picture in a quarter of its width and height.
Picture Quartered(const Picture& large)
{
    Picture small = Picture::Filled(large.width / 4, large.height / 4, 0);
    for (int i = 0; i < std::ssize(small.pixels); ++i)
    {
        // Four bytes make a pixel, so i / 4 is its number and i % 4 its channel. Byte 5 is the
        // green of pixel (1, 0) and takes the mean of columns 4 to 7 in rows 0 to 3.
        const int x = i / 4 % small.width, y = i / 4 / small.width;
        int sum = 0;
        for (int part = 0; part < 16; ++part)
            sum += large.At(4 * x + part % 4, 4 * y + part / 4)[i % 4];
        small.pixels[i] = static_cast<std::uint8_t>(sum / 16);
    }
    return small;
}

/// Edges under each way of smoothing them.
struct SmoothedPicture : DrawnPicture
{
    SmoothedPicture()
    {
        camera->PipelineData()->postProcessing = true;
        camera->isOrthographic = true;
        camera->orthographicSize = 8; // 4 pixels a metre
        // A tenth of a metre is 0.4 pixels, so the edges don't fall exactly between pixels.
        square->GetTransform().Position({0.1f, 0.1f, 5});
    }
    Picture Smoothed(int mode, int quality = 0) const
    {
        camera->PipelineData()->antialiasing = mode;
        camera->PipelineData()->antialiasingQuality = quality;
        return Screen();
    }
    const Ref<Node> square = NewCube();
};

TEST_F(SmoothedPicture, FollowedEdgesComeNearToAFourTimesLargerPicture)
{
    SetPlain(*square->Get<MeshRenderer>());
    square->GetTransform().LocalScale({10, 10, 1});
    // The smaller the angle, the longer the steps in the edge: about 19 pixels at 3 degrees, but
    // only 1 at 45.
    for (const float angle : {3, 7, 12, 20, 30, 45, 60, 80})
    {
        square->GetTransform().Euler({0, 0, angle});
        engine::Screen::Resize(256, 256);
        // Draws a frame at the large size. Its result covers only 64 by 64 pixels, so the whole
        // screen is read in the next line.
        Smoothed(0);
        // Each pixel of this measure is the mean of 16, which comes close to how much of it the
        // square really covers.
        const Picture truth = Quartered(Device::Current()->Read(nullptr, {0, 0, 256, 256}));
        engine::Screen::Resize(64, 64);
        // Mode 0 is the picture without smoothing. All differences are taken against the same
        // measure, so they can be compared with one another.
        const double rough = Difference(Smoothed(0), truth), fast = Difference(Smoothed(1), truth);
        const double near = Difference(Smoothed(2, 0), truth), far = Difference(Smoothed(2, 2), truth);
        EXPECT_LT(near, std::min(rough / 2, fast * 0.9)) << angle;
        // Only at 3 degrees must the higher quality be better by a tenth. At the other angles it
        // just may not be worse.
        EXPECT_LE(far, near * (angle < 5 ? 0.9 : 1)) << "a long step is followed to its ends; " << angle;
    }
}

TEST_F(SmoothedPicture, FollowedEdgesLeaveFineTextureSharp)
{
    const Ref<Material> material = Make<Material>(Shader::Find("Mobile/Particles/Alpha Blended"));
    square->Get<MeshRenderer>()->SharedMaterial(material);
    // The square is as large as the view, so each pixel of the texture falls on one pixel of the
    // screen.
    square->GetTransform().LocalScale({16, 16, 1});
    Picture grain = Picture::Filled(64, 64, 0xffffffff), tiles = grain;
    std::uint32_t dice = 1;
    for (std::size_t i = 0; i < grain.pixels.size(); ++i)
        if (i % 4 < 3)
        {
            // Numbers from a fixed start give the same grain in every run. The top byte is taken,
            // as the low bits of such a generator repeat after few steps.
            grain.pixels[i] = static_cast<std::uint8_t>((dice = dice * 1664525 + 1013904223) >> 24);
            // Every seventh row is dark, and so is every fifth pixel counted on through the rows.
            // As 64 leaves 4 when divided by 5, that pixel moves one column to the right in each
            // row and draws slanted lines.
            tiles.pixels[i] = i / 4 % 5 == 0 || i / 256 % 7 == 0 ? 0 : 255;
        }
    for (const Picture& picture : {grain, tiles})
    {
        const Ref<Texture2D> texture = Make<Texture2D>(picture, false);
        texture->Filter(Filter::Point);
        material->MainTexture(texture);
        const Picture sharp = Smoothed(0);
        // There are no steps to smooth here, so any change is a loss of sharpness. Following edges
        // may cost less than half of what the fast way does.
        EXPECT_LT(Difference(Smoothed(2, 2), sharp), Difference(Smoothed(1), sharp) / 2);
    }
}

} // namespace
