#include "camera/zocamera.h"
#include "effects/art/freezeframe.h"
#include "effects/art/movers.h"
#include "effects/art/phantomcreator.h"
#include "effects/art/spritesheet.h"
#include "effects/art/zoreflectionobj.h"
#include "effects/effectgame.h"
#include "engine/core/time.h"
#include "engine/rendering/pipeline.h"
#include "frame/zoengineutil.h"

namespace
{

class Art : public EffectGame
{
protected:
    Art()
    {
        Start({{"Sheet.shader", "name Sheet\ntexture _MainTex\ntexture _ReflectionTex\n[pass Base]\n[vertex]\n"
                                "void main() {}\n[fragment]\nvoid main() {}\n"}});
    }

    static engine::Ref<engine::Node> NewSurface()
    {
        const auto node = engine::Node::New();
        const auto shader = engine::Cast<engine::Shader>(Man().GetAsset(Path("Sheet.shader")));
        node->Add<engine::MeshFilter>()->Mesh(engine::Mesh::Cube());
        node->Add<engine::MeshRenderer>()->SharedMaterial(engine::Make<engine::Material>(shader.Get()));
        return node;
    }
};

TEST_F(Art, ASheetRunsAlongItsRowsFromTheTopAndOneWithoutCellsDoesNothing)
{
    const auto sheet = NewSurface(), empty = NewSurface();
    sheet->Add<ChangeSpriteUVAnim>()->_ainmDeltaTime = 0.01f;
    empty->Add<ChangeSpriteUVAnim>()->countX = 0;
    const engine::Material& material = *sheet->Get<engine::Renderer>()->SharedMaterial();
    Step(3);
    EXPECT_EQ(material.TextureScale("_MainTex"), engine::vec2(0.25f, 0.5f));
    EXPECT_EQ(material.TextureOffset("_MainTex"), engine::vec2(0.75f, 0.5f));
    Step();
    EXPECT_EQ(material.TextureOffset("_MainTex"), engine::vec2(0, 0));
    Step(40);
    EXPECT_EQ(empty->Get<engine::Renderer>()->SharedMaterial()->TextureScale("_MainTex"), engine::vec2(1, 1));
}

TEST_F(Art, OverlappingFreezesGiveTheTimeScaleBackOnce)
{
    engine::Time::Scale(0.5f);
    auto* const first = engine::Node::New()->Add<FreezeFrameStillPlay>();
    auto* const second = engine::Node::New()->Add<FreezeFrameStillPlay>();
    first->freezeDuration = 0;
    second->freezeDuration = 1000;
    Step(2);
    EXPECT_EQ(engine::Time::Scale(), 0);
    second->freezeDuration = 0;
    Step();
    EXPECT_EQ(engine::Time::Scale(), 0.5f);
    engine::Time::Scale(1);
    Step();
    first->Enable(false);
    second->Enable(false);
    EXPECT_EQ(engine::Time::Scale(), 1);
}

TEST_F(Art, ABezierMoveSwingsOutAndStaysOnItsPathWhateverItIsGiven)
{
    const auto node = engine::Node::New();
    auto* const move = node->Add<ZoBezierMove>();
    const auto placeAt = [&](int arcs, float progress)
    {
        move->Enable(false);
        move->length = 12;
        move->segCount = arcs;
        move->curve.keys = {{0, progress}};
        move->Enable(true);
        Step();
        return node->GetTransform().Position();
    };
    EXPECT_TRUE(engine::Near(placeAt(4, 0.125f), engine::vec3(2, 0, 1.5f)));
    EXPECT_EQ(placeAt(0, -3), engine::vec3(0));
    EXPECT_NEAR(placeAt(-1, 7).z, 12, 0.02);
}

TEST_F(Art, AfterimagesStandWhereTheirSourceWasAndGoWithTheirCreator)
{
    const auto node = NewSurface();
    node->GetTransform().Position({5, 0, 0});
    const std::size_t before = engine::Renderer::All().size();
    auto* const creator = node->Add<PhantomCreator>();
    creator->InitPhantomCreator(0.01f, 0.05f, engine::WHITE, engine::BLACK);
    Step(10);
    ASSERT_EQ(engine::Renderer::All().size(), before + 3);
    for (const engine::Renderer* renderer : engine::Node::FindAllInWorld<engine::MeshRenderer>())
        EXPECT_NEAR(renderer->Bounds().centre.x, 5, 1e-4);
    creator->Enable(false);
    EXPECT_EQ(engine::Renderer::All().size(), before);
}

TEST_F(Art, AMirrorsCameraStandsBelowItsSurfaceAndGoesWithIt)
{
    engine::Camera& viewer = *ZoEngineRoot::ZoCamera()->GetCameraIncludeSeq();
    viewer.GetTransform().Position({1, 10, 3});
    const auto node = NewSurface();
    node->GetTransform().Position({0, 2, 0});
    const std::size_t before = engine::Camera::All().size();
    engine::RenderContext context;

    ZoEngineUtil::SetReflectObjActive(false);
    auto* const mirror = node->Add<ZoReflectionObj>();
    ZoEngineUtil::SetReflectObjActive(true);
    engine::Pipeline::beginCamera.Raise(context, viewer);
    EXPECT_EQ(engine::Camera::All().size(), before);

    mirror->Enable(false);
    mirror->Enable(true);
    engine::Pipeline::beginCamera.Raise(context, viewer);
    ASSERT_EQ(engine::Camera::All().size(), before + 1);
    engine::Camera& camera = *engine::Camera::All().back();
    engine::Pipeline::beginCamera.Raise(context, camera);
    EXPECT_LT(glm::distance(camera.GetTransform().Position(), {1, -5.86f, 3}), 1e-4f);
    EXPECT_EQ(node->Get<engine::Renderer>()->SharedMaterial()->Texture("_ReflectionTex"), camera.Target());

    node->Get<engine::Renderer>()->SharedMaterials({});
    engine::Pipeline::beginCamera.Raise(context, camera);
    EXPECT_FALSE(mirror->IsEnabled());
    EXPECT_EQ(engine::Camera::All().size(), before);
}

} // namespace
