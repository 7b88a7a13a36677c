/*
 * Builds a small glTF model in memory, converts it and checks the result in the engine's terms.
 * The constructor fills a JSON document and one binary buffer side by side; a test may change the
 * document before Pack writes both to a content folder, packs them and opens the bundle, from
 * which Load takes the prefabs, meshes and clips. The last test skips the packing and hands
 * damaged copies to the converter directly. Expected values have x mirrored against the file.
 */
#include "assets/content.h"
#include "engine/animation/clipplayer.h"
#include "engine/core/frame.h"
#include "engine/rendering/assets/picture.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "model/assets/zomodelskinconfig.h"
#include "tools/pack/gltf/gltf.h"
#include "tools/pack/packer.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace engine;
using nlohmann::json;

namespace
{

/// "Arm.gltf" and "arm.bin": a bone below a turned node, and a skin of two triangles, stored in awkward ways.
class GltfImporting : public testing::Test
{
protected:
    static constexpr int U8 = 5121, U16 = 5123, U32 = 5125, FLOAT = 5126;

    GltfImporting()
    {
        // Positions with a number between them; the third is replaced by a sparse one.
        const int positions = Add<float>({0, 0, 0, 99, 1, 0, 0, 99, 7, 7, 7, 99}, FLOAT, "VEC3", 3, 16);
        // Add gives an accessor and its view the same index, so these also serve as buffer views
        // below. Nothing is padded: the single byte ends at 49, so the floats after it start at an
        // offset that is no multiple of 4.
        const int third = Add<std::uint8_t>({2}, U8, "SCALAR", 1), up = Add<float>({0, 1, 0}, FLOAT, "VEC3", 1);
        document["accessors"][positions]["sparse"] = {{"count", 1},
                                                      {"indices", {{"bufferView", third}, {"componentType", U8}}},
                                                      {"values", {{"bufferView", up}}}};
        // The first vertex has 51 / 255 = 0.2 and 102 / 255 = 0.4, which don't add up to 1, so the
        // importer has to scale them.
        const int weights = Add<std::uint8_t>({51, 102, 0, 0, 255, 0, 0, 0, 255, 0, 0, 0}, U8, "VEC4", 3);
        const int coordinates = Add<std::uint16_t>({0, 0, 65535, 0, 0, 65535}, U16, "VEC2", 3);
        document["accessors"][weights]["normalized"] = document["accessors"][coordinates]["normalized"] = true;
        const json flat{{"POSITION", positions},
                        {"JOINTS_0", Add<std::uint16_t>({0, 1, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0}, U16, "VEC4", 3)},
                        {"WEIGHTS_0", weights}};
        // The second primitive keeps lacking normals and coordinates, which the importer must cope
        // with.
        json smooth = flat;
        smooth.update(
            {{"NORMAL", Add<float>({0, 0, 1, 0, 0, 1, 0, 0, 1}, FLOAT, "VEC3", 3)}, {"TEXCOORD_0", coordinates}});
        document["meshes"][0] = {
            {"name", "Sleeve"},
            {"primitives",
             {{{"attributes", smooth}, {"indices", Add<std::uint8_t>({0, 1, 2}, U8, "SCALAR", 3)}, {"material", 0}},
              {{"attributes", flat}, {"indices", Add<std::uint32_t>({0, 1, 2}, U32, "SCALAR", 3)}, {"mode", 5}}}}};
        // The matrices are stored by columns. The second takes 1 off x, because the elbow is 1
        // along x from the shoulder. The shoulder's own turn and its z of 3 are left out of both,
        // so they show up in the skinned vertices.
        document["skins"][0] = {{"joints", {0, 1}},
                                {"inverseBindMatrices", Add<float>({1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0,  0, 0, 1,
                                                                    1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -1, 0, 0, 1},
                                                                   FLOAT, "MAT4", 2)}};
        const int times = Add<float>({0, 2}, FLOAT, "SCALAR", 2);
        // The keys of all three clips are at 0 and 2 s, so a share of 0.5 means 1 s.
        Animate("step", "translation", "STEP", times, Add<float>({1, 0, 0, 5, 0, 0}, FLOAT, "VEC3", 2));
        Animate("turn.001", "rotation", "LINEAR", times,
                Add<float>({0, 0, 0, 1, 0, 0, 0.9848f, 0.1736f}, FLOAT, "VEC4", 2));
        // A cubic spline holds three vectors for each key: the tangent in, the value and the
        // tangent out. Here x goes from 1, leaving with a slope of 4, to 3.
        Animate("curve", "scale", "CUBICSPLINE", times,
                Add<float>({0, 0, 0, 1, 1, 1, 4, 0, 0, 0, 0, 0, 3, 1, 1, 0, 0, 0}, FLOAT, "VEC3", 6));
        // Comes last, since each Add before it makes the buffer longer.
        document["buffers"][0] = {{"uri", "arm.bin"}, {"byteLength", bytes.size()}};
    }
    ~GltfImporting() override
    {
        Frame::End();
        // A test that never packs has no bundle.
        if (bundle)
            bundle->Close();
    }

    template <class T>
    int Add(const std::vector<T>& numbers, int component, const char* type, int count, int stride = 0)
    {
        // The offset has to be taken before the numbers are appended.
        json view{{"buffer", 0}, {"byteOffset", bytes.size()}, {"byteLength", numbers.size() * sizeof(T)}};
        if (stride)
            view["byteStride"] = stride;
        bytes.append(reinterpret_cast<const char*>(numbers.data()), numbers.size() * sizeof(T));
        const auto index = static_cast<int>(document["accessors"].size());
        document["bufferViews"][index] = view;
        document["accessors"][index] = {
            {"bufferView", index}, {"componentType", component}, {"type", type}, {"count", count}};
        return index;
    }
    void Animate(const char* name, const char* path, const char* interpolation, int times, int values)
    {
        json animation{{"name", name}};
        animation["samplers"][0] = {{"input", times}, {"output", values}, {"interpolation", interpolation}};
        animation["channels"][0] = {{"sampler", 0}, {"target", {{"node", 1}, {"path", path}}}};
        document["animations"].push_back(animation);
    }

    void Pack(const std::string& settings = "{}")
    {
        content.Write("in/bundles.json", R"([{"take": "**", "bundle": "All.bundle"}])");
        content.Write("in/Assets/Resources/Arm.gltf", document.dump());
        content.Write("in/Assets/Resources/Arm.gltf.json", settings);
        content.Write("in/Assets/Resources/arm.bin", bytes);
        // A failed ASSERT leaves only this method, so callers wrap it in ASSERT_NO_FATAL_FAILURE
        // to stop before they use a bundle that isn't there.
        ASSERT_TRUE(Packer(content.Path("in"), content.Path("out")).Pack());
        bundle = Bundle::Open(content.Path("out/StreamingAssets/All.bundle"));
    }
    template <class T>
    Ref<T> Load(const std::string& path)
    {
        return Cast<T>(bundle->Load("Assets/Resources/" + path));
    }

    // The matrix, stored by columns, turns the shoulder 90 degrees about z and moves it 3 along z.
    // Two nodes share the name Elbow, so the second one is found as Elbow_2.
    json document = json::parse(R"({
        "asset": {"version": "2.0"}, "scenes": [{"nodes": [0, 2]}],
        "nodes": [{"name": "Shoulder", "children": [1], "matrix": [0, 1, 0, 0, -1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 3, 1]},
                  {"name": "Elbow", "translation": [1, 0, 0]}, {"name": "Elbow", "mesh": 0, "skin": 0}],
        "materials": [{"name": "Cloth", "pbrMetallicRoughness": {"baseColorFactor": [0.214, 0, 1, 0.5]}}]})");
    std::string bytes;
    Content content;
    Ref<Bundle> bundle;
};

TEST_F(GltfImporting, MakesASkinInTheEnginesSpace)
{
    const std::vector<std::uint8_t> red = Picture::Filled(1, 1, 0xff0000ff).Png();
    content.Write("in/Assets/Resources/Cloth.PNG", {red.begin(), red.end()});
    document["images"][0]["uri"] = "Cloth.PNG";
    document["textures"][0]["source"] = 0;
    document["materials"][0]["pbrMetallicRoughness"]["baseColorTexture"]["index"] = 0;
    document["materials"][0]["normalTexture"]["index"] = 0;
    ASSERT_NO_FATAL_FAILURE(Pack());
    const Ref<Node> arm = Clone(Load<Node>("Arm.prefab"));
    const auto* skin = arm->Find("Elbow_2")->Get<SkinnedMeshRenderer>();
    const Mesh& mesh = *skin->Mesh();
    ASSERT_EQ(mesh.SubMeshCount(), 2);
    // Mirroring x turns a face round, so the first triangle's 0, 1, 2 becomes 0, 2, 1. The second
    // submesh counts on from the first one's three vertices.
    EXPECT_EQ(mesh.Indices(), (std::vector<std::uint32_t>{0, 2, 1, 3, 4, 5}));
    EXPECT_EQ(mesh.Vertices()[1], vec3(-1, 0, 0));
    EXPECT_EQ(mesh.Normals(), std::vector(6, vec3(0, 0, 1)));
    // The file has (1, 0) here; v runs the other way in the engine.
    EXPECT_EQ(mesh.Coordinates()[1], vec2(1, 1));
    // The strongest bone comes first: 0.4 / (0.2 + 0.4) = 2 / 3.
    EXPECT_EQ(mesh.BoneWeights()[0].bones[0], 1);
    EXPECT_FLOAT_EQ(mesh.BoneWeights()[0].weights[0], 2.0f / 3);
    // In the file's space the shoulder takes (1, 0, 0) to (0, 1, 3) and (0, 1, 0) to (-1, 0, 3).
    // Mirroring x makes the latter (1, 0, 3).
    EXPECT_TRUE(Near(skin->VertexInWorld(1), {0, 1, 3}));
    EXPECT_TRUE(Near(skin->VertexInWorld(2), {1, 0, 3}));
    EXPECT_TRUE(Near(skin->Bounds().centre, {0.5f, 0.5f, 3}));
    ASSERT_EQ(skin->SharedMaterials().size(), 2u);
    // The file's colour factors are linear, and 0.214 is about 0.5 in sRGB.
    EXPECT_NEAR(skin->SharedMaterial()->MainColor().r, 0.5f, 0.002f);
    EXPECT_EQ(skin->SharedMaterial()->Texture("_MainTex"), Load<Texture>("Cloth.PNG"));
    EXPECT_EQ(skin->SharedMaterial()->Texture("_Normal"), Load<Texture>("Cloth.PNG"));
    EXPECT_EQ(arm->Get<ZoModelSkinConfig>()->GetBoneInfo("Elbow_2")->BoneList,
              (std::vector<std::string>{"Shoulder", "Elbow"}));
}

TEST_F(GltfImporting, KeepsStepsTurnsAndCurves)
{
    ASSERT_NO_FATAL_FAILURE(Pack(R"({"clips": {"step": {"isLooping": true}}, "prefabs": {
        "Bare": {"meshes": [], "components": {"": [{"type": "ClipPlayer"}]}},
        "Looking": {"like": "Bare", "components": {"": [{"type": "LookController", "eyeCentre": {"node": "Elbow"}}]}}}})"));
    const Ref<Node> arm = Clone(Load<Node>("Arm/Looking.prefab"));
    // Looking names no meshes itself, so their absence has to come from Bare.
    EXPECT_FALSE(arm->GetBelow<Renderer>());
    const Transform& elbow = arm->Find("Shoulder/Elbow")->GetTransform();
    // Sets the time by hand and samples at once, so no frame has to run between two poses.
    const auto pose = [&, player = arm->Get<ClipPlayer>()](const std::string& clip, float share)
    {
        player->Add(Load<Clip>("Arm/" + clip + ".anim"), clip);
        player->Play(clip);
        player->NormalisedTime(clip, share);
        player->Sample();
    };
    // A step holds its first value up to the last key, here at 1.98 of 2 s. At a share of 1 the
    // clip gives its last key, although it loops.
    pose("step", 0.99f);
    EXPECT_EQ(elbow.LocalPosition().x, -1);
    pose("step", 1);
    EXPECT_EQ(elbow.LocalPosition().x, -5);
    pose("turn_001", 0.25f);
    // The key is a turn of 160 degrees, a quarter of which is 40, and mirroring makes it negative.
    // Blending the components evenly would give about 34.5.
    EXPECT_NEAR(elbow.LocalEuler().z, 360 - 40, 0.1f);
    pose("curve", 0.5f);
    // Halfway through 2 s the spline gives 1 / 2 + 3 / 2 from the values and 2 * 4 / 8 = 1 from
    // the first slope, so 3.
    EXPECT_NEAR(elbow.LocalScale().x, 3, 1e-3f);
    EXPECT_TRUE(Load<Clip>("Arm/step.anim")->isLooping);
}

TEST_F(GltfImporting, RefusesWhatItCannotUseAndSaysWhy)
{
    // Each case breaks one thing. Four positions at a stride of 16 need 3 * 16 + 12 = 60 bytes
    // where the view has 48; accessor 2 holds a single vector for three vertices; a cubic spline
    // needs six values for two times, and the step clip has two.
    const struct
    {
        // The place is a JSON pointer whose value is replaced, or created if it is absent. Cases
        // with settings only name the scene that is there anyway, so that the settings alone are
        // at fault.
        const char *place, *value, *reason, *settings = "";
    } cases[] = {
        {"/extensionsRequired", R"(["KHR_draco_mesh_compression"])", "KHR_draco_mesh_compression can't be used"},
        {"/buffers/0/uri", R"("lost.bin")", "lost.bin"},
        {"/buffers/0/uri", R"("../../etc/passwd")", "outside the content"},
        {"/images", R"([{"uri": "lost.png"}])", "\"lost.png\" is missing"},
        {"/accessors/0/count", "4", "Sleeve.mesh: an accessor reaches beyond"},
        {"/accessors/0", R"({"count": 9000000, "componentType": 5126, "type": "VEC3"})", "accessor 0 doesn't hold"},
        {"/bufferViews/0/byteOffset", "4000000000", "beyond its buffer"},
        {"/meshes/0/primitives/0/mode", "1", "points and lines"},
        {"/meshes/0/primitives/0/targets", R"([{"POSITION": 0}])", "morph targets"},
        {"/meshes/0/primitives/0/attributes/NORMAL", "2", "NORMAL is not as long"},
        {"/meshes/0/primitives/0/material", "5", "no material 5"},
        {"/skins/0/joints", "[0]", "a joint that the skin lacks"},
        {"/nodes/1/children", "[0]", "twice"},
        {"/animations/0/samplers/0/interpolation", R"("CUBICSPLINE")", "step.anim: the times and values"},
        {"/animations/0/channels/0/target/path", R"("weights")", "can't be animated"},
        {"/scene", "0", "no animation \"walk\"", R"({"clips": {"walk": {}}})"},
        {"/scene", "0", "A/meshes: [\"node\", ...]", R"({"prefabs": {"A": {"meshes": 5}}})"},
        {"/scene", "0", "A/components: {\"node\": [...]}", R"({"prefabs": {"A": {"components": {"Arm": {}}}}})"},
        {"/scene", "0", "no node \"Knee\"", R"({"prefabs": {"A": {"components": {"Knee": []}}}})"},
    };
    // Here the folder's root is "in" itself, so the buffer goes there and not below
    // Assets/Resources.
    content.Write("in/arm.bin", bytes);
    ContentFolder folder(content.Path("in"));
    for (const auto& [place, value, reason, settings] : cases)
    {
        json damaged = document;
        damaged[json::json_pointer(place)] = json::parse(value);
        const ContentFile file{"Arm.gltf", damaged.dump(), settings, &folder};
        EXPECT_THAT([&] { ConvertGltf(file); }, testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(reason)));
    }
    // The header claims 2147483647 bytes where only 52 follow in all. Its length of 12 is given
    // because the text contains zeros, at which it would otherwise end.
    EXPECT_THROW(ConvertGltf({"Arm.glb", std::string("glTF\2\0\0\0\377\377\377\177", 12) + std::string(40, 'x')}),
                 std::runtime_error);
}

} // namespace
