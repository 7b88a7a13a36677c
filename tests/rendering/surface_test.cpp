/*
 * Draws one square from above and judges shaders by the green value of two pixels, one on either
 * side of the middle. The fixture sets up camera, sun and the global shader values; a test then
 * picks a shader with Show, changes light, maps or coordinates, and calls Seen, which runs a frame
 * and reads the picture back. Expectations compare such readings with each other instead of with
 * fixed brightnesses, so they hold for different shaders. RenderState is shared by the whole
 * program, which is why the fixture resets it at the end.
 */
#include "engine/core/frame.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"
#include "engine/rendering/display.h"
#include "engine/rendering/light.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/rendering/renderstate.h"
#include "tools/pack/convert.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

const std::string CHARACTER = "Model/Character", SCENERY = "Scene/Scenery", DIFFUSE = "Diffuse";

/// A square on the ground, seen from above with north at the top, under the light of a map.
struct Surfaces : testing::Test
{
    Surfaces()
    {
        Display::OpenOffScreen(64, 64);
        // Scale 0.5 and offset 0.25 bring coordinates from 0 to 1 into the range 0.25 to 0.75.
        square->Get<Renderer>()->lightMapArea = {0.5f, 0.5f, 0.25f, 0.25f}; // the middle of its light map
        RenderState::values.Color("_DiffuseColor", WHITE);
        RenderState::values.Color("_DiffuseBackColor", {0.6f, 0.6f, 0.7f, 1});
        RenderState::values.Float("_DiffuseFactor", 1);
        RenderState::values.Color("G_SceneShadowColor", WHITE);
        Place(vec3(0));
        ShineFrom(0);
    }
    ~Surfaces() override
    {
        // Seen leaves its last frame open so that the next one can follow; it is ended here,
        // before the display goes.
        Frame::End();
        RenderState::Reset();
        Display::Close();
    }

    void Place(const vec3& middle)
    {
        square->GetTransform().Position(middle);
        camera->GetTransform().Position(middle + vec3(0, 5, 0));
        camera->GetTransform().Euler({90, 0, 0});
    }
    /// The sun stands half-way up, at an angle from north to east.
    void ShineFrom(float degrees)
    {
        // At 0 degrees the sun stands in the north and shines south and down, its forward being
        // about (0, -0.7, -0.7). The shaders read the direction from G_SunDir, so node and value
        // have to change together.
        sun->GetTransform().Euler({45, degrees + 180, 0});
        RenderState::values.Vector("G_SunDir", vec4(sun->GetTransform().Forward(), 0));
    }
    Material& Show(const std::string& shader)
    {
        ContentFolder folder("content");
        const std::string path = "Assets/Resources/shader/" + shader + ".shader";
        // A new material for each call, so a normal map set for an earlier shader does not carry
        // over. The reference returned lives on through the renderer, as the local Ref ends here.
        const Ref<Material> material = Make<Material>(
            shader == DIFFUSE ? Ref<Shader>(Shader::Find(DIFFUSE))
                              : Shader::Parse(Convert({path, folder.Read(path), "", &folder}).front().text));
        // A middle grey leaves room for readings both brighter and darker.
        material->MainColor({0.6f, 0.6f, 0.6f, 1});
        square->Get<Renderer>()->SharedMaterial(material);
        return *material;
    }
    /// The brightness of the square, left and right of the middle.
    std::pair<int, int> Seen() const
    {
        Frame::Run(0.02);
        const Picture picture = Device::Current()->Read(nullptr, {0, 0, 64, 64});
        return {picture.At(20, 32)[1], picture.At(44, 32)[1]};
    }

    // These are made before the constructor's body opens the display, and let go after the
    // destructor's body has closed it.
    const Ref<Camera> camera = Node::New("camera")->Add<Camera>();
    const Ref<Light> sun = Node::New("sun")->Add<Light>();
    const Ref<Node> square = NewPlane();
};

TEST_F(Surfaces, ALightMapAndAShadowDarkenTheGroundOnlyOnce)
{
    // The right half of what lies on the square is dark.
    Picture baked = Picture::Filled(8, 8, 0xffffffff);
    // Columns 4 to 7 of each row turn half dark. Three of the four bytes are filled, so alpha
    // stays 255.
    for (int i = 0; i < 64; ++i)
        if (i % 8 >= 4)
            std::fill_n(baked.pixels.begin() + 4 * i, 3, std::uint8_t{128});
    const Ref<Texture2D> map = Make<Texture2D>(baked, false);
    // Without blending between pixels the border between light and dark stays sharp.
    map->Filter(Filter::Point);
    auto* const renderer = square->Get<Renderer>();
    renderer->GetNode()->Get<MeshFilter>()->OwnMesh()->Coordinates(1, {{0, 0}, {0, 1}, {1, 1}, {1, 0}});
    // An index into RenderState::lightMaps, which is why the map is put second in the list below.
    renderer->lightMap = 1;
    const Ref<Node> roof = NewCube(); // so far up that only its shadow is seen
    // Equally far up and north, so the sun at 45 degrees throws the shadow onto the origin.
    roof->GetTransform().Position({0, 30, 30});
    roof->GetTransform().LocalScale({30, 1, 30});

    for (const std::string& shader : {SCENERY, DIFFUSE})
    {
        Show(shader);
        sun->shadows = LightShadows::None;
        RenderState::lightMaps = {nullptr, map};
        const auto [light, dark] = Seen();
        EXPECT_NEAR(dark, light / 2, 2) << shader;
        sun->shadows = LightShadows::Hard;
        const auto [shaded, both] = Seen();
        EXPECT_LT(shaded, light - 20) << shader;
        // The darker of the two wins; they are not multiplied. With light 100, baked 50 and shadow
        // 60 the result is 50, not 30.
        EXPECT_NEAR(both, std::min(shaded, dark), 2) << shader;
        // In these lists index 1 is beyond the end or null. The renderer must then do without a
        // light map, and both sides show the shadow alone.
        for (const auto& maps : {std::vector<Ref<Texture>>(), {map}, {map, nullptr}}) // another scene's
        {
            RenderState::lightMaps = maps;
            EXPECT_EQ(Seen(), std::pair(shaded, shaded)) << shader;
        }
    }
}

TEST_F(Surfaces, ANormalMapLeansAsItsPictureLiesHoweverFarOut)
{
    auto* const mesh = square->Get<MeshFilter>()->OwnMesh();
    // The mirrored list swaps 0 and 1 in the first coordinate only, which turns the picture's east
    // to the west and leaves its north alone.
    const std::vector<vec2> upright = mesh->Coordinates(), mirrored{{1, 0}, {1, 1}, {0, 1}, {0, 0}};
    const Ref<Texture2D> east = Make<Texture2D>(Picture::Filled(1, 1, 0xb080f0ff)),
                         north = Make<Texture2D>(Picture::Filled(1, 1, 0x80b0f0ff));
    for (const std::string& shader : {SCENERY, CHARACTER, DIFFUSE})
        for (const vec3& place : {vec3(0), {2048, 0, -2048}})
        {
            Place(place);
            Material& material = Show(shader);
            // Sets sun, coordinates and normal map on every call, so no reading depends on the one
            // before.
            const auto seenFrom = [&](float degrees, const std::vector<vec2>& coordinates, Texture* normals)
            {
                ShineFrom(degrees);
                mesh->Coordinates(0, coordinates);
                material.Texture("_Normal", normals);
                return Seen().first;
            };
            // The sun is equally high from every side, so this one reading serves as the measure
            // for the other angles too.
            const int flat = seenFrom(90, upright, nullptr);
            EXPECT_GT(seenFrom(90, upright, east), flat + 5) << shader;
            EXPECT_LT(seenFrom(270, upright, east), flat - 5) << shader;
            EXPECT_LT(seenFrom(90, mirrored, east), flat - 5) << shader;
            EXPECT_GT(seenFrom(0, upright, north), flat + 5) << shader;
            // Mirroring leaves north as it was, so light from the south still finds the surface
            // leaning away.
            EXPECT_LT(seenFrom(180, mirrored, north), flat - 5) << shader;
            // All corners share one point of the picture, which gives it no direction; the surface
            // must then look exactly as it does without a normal map.
            EXPECT_EQ(seenFrom(90, std::vector<vec2>(4), east), flat) << "the picture lies nowhere";
        }
}

} // namespace
