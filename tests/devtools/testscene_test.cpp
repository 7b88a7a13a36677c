/*
 * Runs the tools' own scene on the sample's content, once with a hero to steer and once as an
 * effect profiler, and checks the camera's angle arithmetic by itself. The fixture packs the
 * content into a temporary game, loads the start scene and advances time by hand. Scenes arrive in
 * the background, so a test first runs frames until what it needs is there.
 */
#include "assets/content.h"
#include "camera/zocamera.h"
#include "devtools/editor/editordisplays.h"
#include "devtools/editor/zoeditorcamctrl.h"
#include "devtools/editor/zoeditorroot.h"
#include "devtools/profiler/zoeffectprofiler.h"
#include "engine/core/application.h"
#include "engine/core/file.h"
#include "engine/core/frame.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/input/inputfeed.h"
#include "engine/input/screen.h"
#include "engine/rendering/camera.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineutil.h"
#include "recordedlog.h"
#include "tools/pack/packer.h"

#include <gmock/gmock.h>

#include <thread>

namespace
{

/// The sample's content, packed for the tools and started as `./play` does it.
class TestScene : public testing::Test
{
protected:
    TestScene()
    {
        // The content path is relative, so the tests must be started from the directory that holds
        // it.
        EXPECT_TRUE(Packer("content", folder.Path("game"), {.isForTools = true}).Pack());
        engine::Application::SetFolders(folder.Path("game"), log.Folder());
        engine::Time::ByHand(true);
        engine::Scenes::Load("EditorStart");
    }
    ~TestScene() override
    {
        // The frames end first, while the log and the content folder still exist, because members
        // are destroyed after this body. The switches reset below are static and would otherwise
        // carry over into the next test.
        engine::Frame::End();
        EXPECT_FALSE(ZoEngineRoot::IsRunning());
        ZoEditorRoot::IsEffectProfiler = false;
        engine::InputFeed::Reset();
        engine::Time::ByHand(false);
    }

    static void Run(int frames)
    {
        for (int i = 0; i < frames; ++i)
            engine::Frame::Run(0.1);
    }
    static bool RunUntil(const std::function<bool()>& isSo)
    {
        // Gives up after 20000 frames, which is at least 20 s of real time through the sleep, so a
        // scene that never arrives fails the test and does not block it.
        for (int frame = 0; frame < 20000 && !isSo(); ++frame)
        {
            Run(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // scenes are read in the background
        }
        return isSo();
    }

    RecordedLog log;
    Content folder;
};

TEST_F(TestScene, TheHeroWalksAndTheCameraCirclesIt)
{
    ASSERT_TRUE(RunUntil([] { return ZoEditorRoot::Target() && engine::Node::FindInWorld<ZoEditorCamCtrl>(); }));
    ZoEditorCamCtrl& camera = *engine::Node::FindInWorld<ZoEditorCamCtrl>();
    EXPECT_EQ(ZoEngineRoot::ZoCamera()->MainCamera(), camera.Get<engine::Camera>());
    // Dividing by the ratios turns degrees into the pixels the call expects. The camera ends 6
    // units from a point 1.2 above the hero's feet, at 30 degrees: 6 * cos 30 = 5.196 sideways and
    // 1.2 + 6 * sin 30 = 4.2 up.
    camera.OnCamRotate(90 / camera.GetDegreePixcelRatioWidth(), -15 / camera.GetDegreePixcelRatioHeight());
    Run(5);
    EXPECT_LT(glm::distance(camera.Pos(), engine::vec3(-5.196f, 4.2f, 0)), 0.01f) << engine::ToText(camera.Pos());
    camera.SetGameCamParam(12, 0, 15);
    Run(1);
    EXPECT_NEAR(glm::distance(camera.Pos(), engine::vec3(0, 1.2f, 0)), 6.6f, 0.01f);

    EXPECT_FALSE(ZoEditorRoot::Target()->Stellet()->IsActive());
    ZoEditorRoot::SetTargetShow(true);
    engine::InputFeed::KeyDown(engine::Key('w'));
    Run(10);
    EXPECT_TRUE(ZoEditorRoot::Target()->Stellet()->IsActive());
    EXPECT_LT(glm::distance(ZoEditorRoot::Hero()->Position(), engine::vec3(3.5f, 0, 0)), 0.01f);
    EXPECT_TRUE(ZoEditorRoot::Hero()->IsActionPlaying(ZoEngineUtil::GetStringHashCode("run")));
    engine::InputFeed::KeyUp(engine::Key('w'));
    Run(3);
    EXPECT_FALSE(ZoEditorRoot::Hero()->IsActionPlaying(ZoEngineUtil::GetStringHashCode("run")));

    // This frame gives the drag a known starting point. The move is a quarter of the screen's
    // width, so the resulting angle does not depend on the window's size.
    engine::InputFeed::PointerMove({10, 10});
    Run(1);
    engine::InputFeed::Button(engine::Input::SECONDARY, true);
    engine::InputFeed::PointerMove({10 + engine::Screen::Width() / 4, 10});
    Run(2);
    EXPECT_NEAR(ZoEditorRoot::Hero()->Stellet()->GetTransform().Euler().y, 270, 0.1f);

    engine::Node::FindInWorld<ZoEditorRoot>()->LoadScene();
    EXPECT_EQ(log.Count("begin load scene LoadScene()"), 1);
    EXPECT_EQ(log.Count("--Exception") + log.Count("--Error"), 0);
}

TEST_F(TestScene, TheProfilerGoesThroughTheSamplesEffects)
{
    // Has to be set before the first frame runs, because the scene is still being loaded and reads
    // the switch as it starts.
    ZoEditorRoot::IsEffectProfiler = true;
    ASSERT_TRUE(RunUntil([this] { return engine::File::Exists(log.Folder() + "/EffectProfiler/result.txt"); }));
    EXPECT_THAT(ZoEffectProfiler::mEffectMap, testing::Contains(testing::Key("FireBurst_Num_5")));
    EXPECT_FALSE(ZoEditorRoot::Hero());
    EXPECT_FALSE(ZoEditorRoot::DisplayMemory());
    EXPECT_EQ(log.Count("--Exception"), 0);
}

// Positive full turns stay at 360, negative ones become 0, and values that are not finite give 0.
// At 2^40 a float cannot even show a change of 360, so taking off turns one by one would never
// end; the remainder is 16.
TEST(TestSceneCamera, AnglesOfAnySizeAreClippedAtOnce)
{
    for (const auto& [yaw, clipped] : {std::pair(370.0f, 10.0f),
                                       {-10, 350},
                                       {360, 360},
                                       {720, 360},
                                       {-360, 0},
                                       {-730, 350},
                                       {INFINITY, 0},
                                       {NAN, 0},
                                       {0x1p40f, 16}})
        EXPECT_EQ(ZoEditorCamCtrl::ClipYawDegree(yaw), clipped) << yaw;
    // A half turn keeps its sign, so 540 gives 180 and -540 gives -180, and a difference as small
    // as 0.005 counts as none.
    for (const auto& [difference, clipped] :
         {std::pair(190.0f, -170.0f), {-190, 170}, {540, 180}, {-540, -180}, {360, 0}, {0.005f, 0}, {-INFINITY, 0}})
        EXPECT_EQ(ZoEditorCamCtrl::ClipDegreeDiff(difference), clipped) << difference;
}

} // namespace
