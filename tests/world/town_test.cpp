/*
 * Packs the content folder into bundles, loads a town's terrain, collision shapes and navigation
 * mesh from one of them, and has a Lua script walk through it. The script asks FindPath for
 * corners, moves towards them step by step with HostGroundMove, and keeps its place in one shared
 * move object, so a walk starts where the last one ended. FindPath reaches the loaded data through
 * the global pointer town, which must be set before the first walk. At the end the recorded trail
 * is drawn into the scene and its red pixels are counted in a saved picture.
 */
#include "assets/content.h"
#include "engine/assets/textasset.h"
#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"
#include "engine/rendering/assets/picture.h"
#include "engine/rendering/device.h"
#include "engine/rendering/display.h"
#include "engine/rendering/renderers/ribbonrenderer.h"
#include "foundation/files/zobinaryfile.h"
#include "script/class.h"
#include "script/state.h"
#include "tools/pack/packer.h"
#include "world/collision/zocollide.h"
#include "world/navigation/zodetourman.h"
#include "world/terrain/zoterrain.h"
#include "world/zocollisioinman.h"
#include "world/zocollision.h"

#include <gtest/gtest.h>

using engine::vec3;

namespace
{

/// The sample's town as the game loads it.
class Town
{
public:
    // Members are initialised in the order of their declaration, not of their use here: data has
    // to stand before brushes and brushes before paths, since each is built from the one above it.
    explicit Town(engine::Bundle& content)
    {
        ZoBinaryFile heights(engine::Encoding::UTF16LE), shapes(engine::Encoding::UTF16LE);
        heights.OpenCopy(Data(content, "heightmap"));
        EXPECT_TRUE(terrain.Load(&heights));

        shapes.OpenCopy(Data(content, "convexdata"));
        const std::uint32_t version = shapes.ReadUInt32();
        // Only the first of the two is read below. The reads follow the order in the file:
        // version, count, flag, then the shape itself, which Load continues from there.
        EXPECT_EQ(shapes.ReadInt32(), 2); // what lasts, and the gate, which is left open here
        auto shape = engine::Make<ZoCollide>();
        shape->DataFlag = static_cast<COLLIDE_DATA_FLAG>(shapes.ReadInt32());
        EXPECT_TRUE(shape->Load(&shapes, version));
        data[0][shape->ID] = shape;
        // brushes was built while data was still empty, so the shape has to be entered before this
        // call.
        brushes.ResetCollisionMap();

        // The bytes are only a view of this string, which therefore needs a name and must live
        // through the call.
        const std::string mesh = Data(content, "navmesh");
        EXPECT_TRUE(paths.LoadNavMesh(std::as_bytes(std::span(mesh))));
        ZoCollision::Terrain(terrain);
        ZoCollision::CollisionMap(brushes);
    }

    static std::string Data(engine::Bundle& content, const std::string& name)
    {
        const auto file = content.Load("Assets/Resources/MapRes/town/data/" + name + ".bytes");
        return std::string(engine::Cast<engine::TextAsset>(file)->Text());
    }

    ZoTerrain terrain;
    ZoTerrDataDicts data;
    ZoCollisioinMan brushes{data};
    ZoDetourMan paths{brushes};
};
// The script operation below captures nothing, so it finds the town here. This points to a local
// variable of the test and is null until then.
Town* town = nullptr;

struct Paths
{
};

const script::Class<Paths> offered("Test.Paths",
                                   [](script::Members<Paths>& c)
                                   {
                                       c.Operation("FindPath",
                                                   [](const vec3& from, const vec3& to)
                                                   {
                                                       std::vector<vec3> corners;
                                                       // If corners stays empty, the loop in Go has no
                                                       // turns and the walker remains where it is.
                                                       town->paths.FindStraightPath(nullptr, from, to, corners);
                                                       return corners;
                                                   });
                                   });

// A step is 5 * 0.033 = 0.165 long. Go takes a corner as reached within 0.2 (0.04 is its square),
// looking only at x and z, and gives up on it after 1000 steps. The check comes before Step, so
// length isn't 0 there. Go and Push are global because later chunks call them.
constexpr char WALK[] = R"(
    local move = HostMoveCD()
    move.Extents, move.Center = vec3(0.4, 0.9, 0.4), vec3(-29, 4, 6)
    move.Speed, move.TimeSec = 5, 0.033
    trail = {}

    local function Step(x, z)
        local length = math.sqrt(x * x + z * z)
        move.VelDirH = vec3(x / length, 0, z / length)
        ZoCollision.HostGroundMove(move)
        trail[#trail + 1] = move.Center
    end

    function Go(x, y, z)
        for _, corner in ipairs(Test.Paths.FindPath(move.Center - vec3(0, 0.9, 0), vec3(x, y, z))) do
            for _ = 1, 1000 do
                local dx, dz = corner.x - move.Center.x, corner.z - move.Center.z
                if dx * dx + dz * dz < 0.04 then break end
                Step(dx, dz)
            end
        end
        return move.Center
    end

    function Push(x, z, steps)
        for _ = 1, steps do Step(x, z) end
        return move.Center
    end
)";

TEST(SampleTown, IsWalkedByAScript)
{
    const Content folder;
    ASSERT_TRUE(Packer("content", folder.Path("game")).Pack());
    engine::Application::SetFolders(folder.Path("game"), folder.Path("data"));
    engine::Display::OpenOffScreen(320, 180);
    const auto shaders = engine::Bundle::Open(folder.Path("game/StreamingAssets/Shader.bundle"));
    const auto content = engine::Bundle::Open(folder.Path("game/StreamingAssets/MapRes.bundle"));
    const auto scene = engine::Bundle::Open(folder.Path("game/StreamingAssets/town.bundle"));
    Town loaded(*content);
    town = &loaded;
    script::State& state = script::State::Create();
    state.Run(WALK);
    // Each call is a chunk of its own, so its result passes through the global "reached".
    const auto walk = [&](const std::string& call)
    {
        state.Run("reached = " + call);
        return state.Globals().Get<vec3>(std::string("reached"));
    };
    // The script returns the centre of the box, 0.9 above the feet. The 0.4 leaves room for
    // stopping up to 0.2 short of a corner and for some difference in height.
    const auto isAt = [](const vec3& reached, const vec3& feet)
    { return glm::distance(reached, feet + vec3(0, 0.9f, 0)) < 0.4f; };

    vec3 reached = walk("Go(-20, 5.5, 6)"); // a hill
    EXPECT_TRUE(isAt(reached, {-20, 5.5f, 6})) << engine::ToText(reached);
    reached = walk("Go(-6, 1, 12)");
    EXPECT_TRUE(isAt(reached, {-6, 1, 12})) << engine::ToText(reached);
    // 60 steps are 9.9 long, or 7 along each axis. Unhindered, that would lead from (-6, 12) to
    // about (1, 5); x has to stop at the wall while z still goes on.
    reached = walk("Push(1, -1, 60)"); // into the wall, and on along it
    EXPECT_NEAR(reached.x, -4.8f, 0.02f);
    EXPECT_LT(reached.z, 7);
    reached = walk("Go(7.5, 2.2, 0)"); // through the gate and up the steps
    EXPECT_TRUE(isAt(reached, {7.5f, 2.2f, 0})) << engine::ToText(reached);
    reached = walk("Go(21, 1, 0)"); // behind the hall
    EXPECT_TRUE(isAt(reached, {21, 1, 0})) << engine::ToText(reached);

    engine::Scenes::Load("town");
    while (engine::Scenes::Active().Name() != "town")
        engine::Frame::Run(0.02);
    auto* trail = engine::Node::New("Trail")->Add<engine::LineRenderer>();
    trail->SharedMaterial(engine::Make<engine::Material>(engine::Shader::Find("Mobile/Particles/Alpha Blended")));
    trail->startColor = trail->endColor = {1, 0, 0, 1};
    trail->startWidth = trail->endWidth = 0.3f;
    trail->Points(state.Globals().Get<std::vector<vec3>>(std::string("trail")));
    engine::Frame::Run(0.02);
    engine::Frame::Run(0.02);
    ASSERT_TRUE(engine::Device::SavePicture(folder.Path("town.png")));
    const std::string file = engine::File::ReadAll(folder.Path("town.png"));
    const auto picture = engine::Picture::Decode({reinterpret_cast<const std::uint8_t*>(file.data()), file.size()});
    int red = 0;
    // Each pixel with strong red and little green adds 1.
    for (int y = 0; y < picture->height; ++y)
        for (int x = 0; x < picture->width; ++x)
            red += picture->At(x, y)[0] > 200 && picture->At(x, y)[1] < 60;
    EXPECT_GT(red, 200); // the way, past houses and over the hill

    engine::Frame::End();
    script::State::Close();
    engine::Display::Close();
}

} // namespace
