/*
 * Runs a UI scene step by step for tests: time stands still until a frame of 0.02 seconds is run,
 * and fingers are fed in as input with a frame after each event. Sprites and touches are placed
 * with the same numbers, as Pixel shifts a place to screen pixels. Callbacks from Noting add words
 * to one string, which Heard hands out and empties, so a test can check which events came and in
 * what order. Time, gestures and the input feed are global, so the destructor resets what the
 * constructor set up.
 */
#pragma once

#include "widgets/stage.h"

#include "engine/core/time.h"
#include "engine/input/gestures.h"
#include "engine/input/inputfeed.h"
#include "engine/physics/collider.h"
#include "engine/rendering/camera.h"
#include "engine/widgets/events/uicamera.h"
#include "ui/dialog/dlgroot.h"

#include <gtest/gtest.h>

/// The stage under a UI root with its camera and the game's two loops. Places count from the middle of the screen, and
/// a unit is a pixel.
struct TouchStage : Stage, testing::Test
{
    using vec2 = engine::vec2;

    struct Loops : engine::Component
    {
        void EachFrame() { DlgRoot::UpdateDlgRoot(); }
        void Late() { DlgRoot::LateUpdateDlgRoot(); }
    };

    TouchStage()
    {
        engine::Time::ByHand(true);
        engine::Gestures::CreateInstance();
        root->Add<Loops>();
        camera->isOrthographic = true;
        camera->orthographicSize = 1;
        // Camera and widgets share depth 0, so the near plane has to lie behind the camera for
        // them to be in view.
        camera->nearPlane = -10;
        camera->GetNode()->Add<engine::UICamera>();
        panel->GetNode()->Parent(root, false);
        Frames(2);
    }
    void TearDown() override { engine::Frame::End(); } // while the test's own members still live
    ~TouchStage() override
    {
        engine::Gestures::ReleaseInstance();
        engine::InputFeed::Reset();
        engine::Time::ByHand(false);
    }

    /// A sprite with a collider of its size.
    engine::UISprite* Touchable(const vec2& place, const vec2& size = {100, 100},
                                const engine::Component* parent = nullptr) const
    {
        engine::UISprite* sprite = Sprite("plain", parent);
        sprite->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
        sprite->GetTransform().LocalPosition({place, 0});
        sprite->GetNode()->Add<engine::BoxCollider>()->size = {size, 0};
        return sprite;
    }

    static void Frames(int count = 1)
    {
        // Zero or less runs no frame, which callers use when they compute the count.
        while (count-- > 0)
            engine::Frame::Run(0.02);
    }
    // On a 1280 by 720 screen the place (0, 0) becomes pixel (640, 360).
    static vec2 Pixel(const vec2& place) { return place + engine::Screen::Size() / 2.0f; }
    // Each with its frame.
    static void Down(const vec2& place, int finger = 0)
    {
        engine::InputFeed::FingerDown(finger, Pixel(place)), Frames();
    }
    static void Move(const vec2& place, int finger = 0)
    {
        engine::InputFeed::FingerMove(finger, Pixel(place)), Frames();
    }
    static void Up(int finger = 0) { engine::InputFeed::FingerUp(finger), Frames(); }
    static void Tap(const vec2& place) { Down(place), Up(); }

    static vec2 PlaceOf(const engine::Component* component) { return component->GetTransform().LocalPosition(); }
    /// What was noted since the last time.
    std::string Heard() { return std::exchange(heard, ""); }
    void Note(const std::string& what) { heard += (heard.empty() ? "" : " ") + what; }
    engine::Callback<void()> Noting(const std::string& what)
    {
        // The callback holds this fixture by pointer, so it must not be called after the fixture
        // is gone.
        return [this, what] { Note(what); };
    }

    std::string heard;
    Ref<engine::Node> root = engine::Node::New("root", {&engine::TypeOf<engine::UIRoot>()});
    // Has to be declared after root, because its initialiser already adds a child to it.
    Ref<engine::Camera> camera = engine::WivelTools::AddChild(root)->Add<engine::Camera>();
};

// The expected place is variadic so that it can be written as bare numbers, as in 40, 0. Depth is
// dropped on both sides.
#define EXPECT_AT(actual, ...)                                                                                         \
    EXPECT_LT(glm::distance(engine::vec2(actual), engine::vec2(__VA_ARGS__)), 0.11f)                                   \
        << engine::ToText(engine::vec2(actual))
