#include "engine/core/frame.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"
#include "engine/rendering/display.h"
#include "engine/rendering/light.h"
#include "engine/rendering/renderer.h"
#include "engine/rendering/renderstate.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

/// Frames drawn by software, without a window.
struct DrawnPicture : testing::Test
{
    DrawnPicture()
    {
        Display::OpenOffScreen(64, 64);
        camera = Node::New("camera")->Add<Camera>();
        camera->clear = ClearKind::Color;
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
        const std::uint8_t* pixel = picture.At(static_cast<int>(at.x), static_cast<int>(at.y));
        return pixel[0] + pixel[1] + pixel[2];
    }
    Picture Screen() const
    {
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

    const vec2 inShadow = vec2(camera->WorldToScreen({1.6f, 0, 0})),
               inLight = vec2(camera->WorldToScreen({-1.6f, 0, 0}));
    const Picture plain = Screen();
    EXPECT_EQ(Brightness(plain, {1, 1}), 255) << "the background shows beside the ground";
    EXPECT_EQ(Brightness(plain, inShadow), Brightness(plain, inLight));
    sun->shadows = LightShadows::Hard;
    const Picture shadowed = Screen();
    EXPECT_EQ(Brightness(shadowed, inLight), Brightness(plain, inLight));
    EXPECT_LT(Brightness(shadowed, inShadow), Brightness(shadowed, inLight) - 60);
}

} // namespace
