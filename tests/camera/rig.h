/*
 * Runs camera tests inside a started game: Begin brings up the bundles and then the scripts, the
 * static helpers look the camera up on each call, and the destructor takes the game down.
 */
#pragma once

#include "camera/postfx/zoimageeffect.h"
#include "camera/zocamera.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderstate.h"
#include "resources/packedgame.h"
#include "script/state.h"

/// A game with its camera, and scripts that know it as `camera` and its image effects as `fx`.
class CameraRig : public testing::Test, public PackedGame
{
protected:
    ~CameraRig() override
    {
        // Scripts keep the camera in a global, so they end before the root it came from.
        script::State::Close();
        ZoEngineRoot::DestroyRoot();
        ZoEngineRoot::MemoryLevel(0);
        ZoImageEffect::SUPPORT_IMAGE_EFFECT_DIC.clear();
        engine::Frame::End();
        engine::RenderState::Reset();
    }

    void Begin(const Bundles& bundles)
    {
        Start(bundles);
        script::State::Create().Start();
        Lua("camera = ZoEngine.ZoEngineRoot.ZoCamera fx = BrascUtil.GetImageEffect()");
    }

    static void Lua(const std::string& text) { script::State::Main()->Run(text); }
    static ZoCamera& Rig() { return *ZoEngineRoot::ZoCamera(); }
    static engine::Camera& Lens() { return *Rig().MainCamera(); }
};
