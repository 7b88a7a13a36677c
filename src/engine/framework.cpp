/*
 * Ties the engine's subsystems to the frame loop. It enters static functions under the Frame phase
 * in which they are to run, and adds handlers to the application's pause and focus events. No
 * frame work happens here, only its entry, so a second call would enter the same functions again.
 */
#include "engine/framework.h"

#include "engine/animation/animated.h"
#include "engine/animation/look.h"
#include "engine/assets/assets.h"
#include "engine/assets/loadrequest.h"
#include "engine/core/application.h"
#include "engine/core/frame.h"
#include "engine/input/gui.h"
#include "engine/input/input.h"
#include "engine/input/inputfeed.h"
#include "engine/input/screen.h"
#include "engine/physics/physics.h"
#include "engine/rendering/device.h"
#include "engine/rendering/display.h"
#include "engine/rendering/pipeline.h"
#include "engine/services/posttomain.h"
#include "engine/sound/mixer.h"
#include "engine/video/videoplayer.h"
#include "engine/widgets/tween/uitweener.h"

namespace engine
{

void EnterFrameWork()
{
    using Phase = Frame::Phase;
    Frame::Add(Phase::Screen, &Display::TakeEvents);
    Frame::Add(Phase::Screen, &Screen::BeginFrame);

    Frame::Add(Phase::Input, &Input::BeginFrame);
    Application::paused += [](bool isPaused)
    {
        if (isPaused)
            InputFeed::CancelAll();
    };
    // The flag has the opposite sense to that of `paused`: losing the focus cancels input, gaining
    // it does nothing.
    Application::focused += [](bool hasFocus)
    {
        if (!hasFocus)
            InputFeed::CancelAll();
    };

    Frame::Add(Phase::HostMessages, &RunPosted);

    Frame::Add(Phase::Loads, &Assets::Sweep);
    Frame::Add(Phase::Loads, &LoadRequest::AdvanceAll);

    Frame::Add(Phase::Sound, &Mixer::Advance);
    // The mixer has work in two phases, Sound and AfterLate.
    Frame::Add(Phase::AfterLate, &Mixer::Output);
    // Entered directly, so unlike the two handlers above the mixer hears of resuming as well as of
    // pausing.
    Application::paused += &Mixer::Pause;
    Frame::Add(Phase::Video, &VideoPlayer::AdvanceAll);

    Frame::Add(Phase::Physics, &UITweener::FixedUpdateUITweener);
    Frame::Add(Phase::Physics, &Physics::Step);

    Frame::Add(Phase::Animation, &Animated::AdvanceAll);
    Frame::Add(Phase::Animation, &Physics::ShowBodies);
    Frame::Add(Phase::Animation, &LookAnimator::TurnAll);

    Frame::Add(Phase::Draw, &Pipeline::DrawFrame);

    Frame::Add(Phase::Gui, &Gui::RunPass);

    Frame::Add(Phase::Show, &Device::FinishFrame);
}

} // namespace engine
