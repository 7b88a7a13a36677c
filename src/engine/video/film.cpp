/*
 * Shows a film through one node that carries a camera, an audio source and a video player. Play
 * finds or makes that node and starts Show, which fetches the file and sets the clip going. The
 * clip's end, a player error, a failed fetch and a permitted key all lead to End, which destroys
 * the node and then calls back. While enabled, the component holds the focus, input and sound that
 * the game otherwise has.
 */
#include "engine/video/film.h"

#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/input/inputfeed.h"
#include "engine/rendering/camera.h"
#include "engine/services/posttomain.h"
#include "engine/sound/audiosource.h"
#include "engine/sound/mixer.h"
#include "engine/video/videoclip.h"
#include "engine/video/videoplayer.h"
#include "engine/web/webrequest.h"

#include <limits>

namespace engine
{

namespace
{

const auto filmType = Register<Film>("Film");

constexpr int PATIENCE = 10; // seconds without a byte
constexpr std::size_t LARGEST = 256 << 20;

} // namespace

void Film::Play(const std::string& address, bool isHeard, bool maySkip, Callback<void()> onEnd)
{
    Ref<Film> film = Node::FindInWorld<Film>();
    if (!film)
    {
        const Ref<Node> node = Node::New("Film");
        node->Keep();
        film = node->Add<Film>();
    }
    // A film that is on is reused: its running steps and clip go first, and its `onEnd` is
    // overwritten uncalled.
    film->StopAll();
    film->mPlayer->Clip(nullptr);
    film->Get<AudioSource>()->isMuted = !isHeard;
    film->mMaySkip = maySkip;
    film->mOnEnd = std::move(onEnd);
    film->Start(film->Show(address));
}

bool Film::IsOn()
{
    return Node::FindInWorld<Film>();
}

void Film::Created()
{
    Camera& camera = *GetNode()->Add<Camera>();
    // The greatest depth puts this camera over the others, and the empty culling mask keeps the
    // game's objects out of it.
    camera.depth = std::numeric_limits<float>::max();
    camera.clear = ClearKind::Color;
    camera.background = BLACK;
    camera.cullingMask = 0;
    camera.isHdr = camera.isMultisampled = camera.stretchesPicture = false;
    AudioSource* const source = GetNode()->Add<AudioSource>();
    mPlayer = GetNode()->Add<VideoPlayer>();
    mPlayer->Target(&camera);
    mPlayer->Speaker(source);
    mPlayer->loopPointReached += {this, &Film::End};
    mPlayer->errorReceived += [this](const std::string&) { End(); };
}

void Film::Enabled()
{
    Application::Focus(false);
    InputFeed::inFront = {this, &Film::Press};
    Mixer::Solo(Get<AudioSource>());
}

void Film::Disabled()
{
    InputFeed::inFront = nullptr;
    Mixer::Solo(nullptr);
    PostToMain([] { Application::Focus(true); }); // the game may be just ending
}

// The address is a copy because the steps go on after Play has returned. Success must leave by
// `co_return`, since whatever gets past the catch ends the film.
Steps Film::Show(std::string address)
{
    try
    {
        const Ref<WebRequest> request = Make<WebRequest>(address);
        const RequestOfSteps ending(request);
        request->TimeOut(PATIENCE);
        request->AtMost(LARGEST);
        request->Send();
        co_await Ref<Operation>(request);
        if (request->Code() != 200)
            throw std::runtime_error(request->Error().empty() ? "there is none" : request->Error());
        const Ref<VideoClip> clip = Make<VideoClip>(Make<VideoFile>(request->Content()));
        clip->Path(address);
        mPlayer->Clip(clip);
        mPlayer->Play();
        Get<AudioSource>()->Play();
        co_return;
    }
    catch (const std::exception& exception)
    {
        Console::Error("the film " + address + " can't be played: " + exception.what());
    }
    End();
}

void Film::Press(Key key)
{
    if (mMaySkip && (key == Key::None || key == Key::Escape))
        End();
}

void Film::End()
{
    // Destroying the node leads to Dead, which empties `mOnEnd`, so a copy is called. No member
    // may be used after that, and the callback can already start another film.
    const Callback<void()> onEnd = mOnEnd;
    DestroyNow(GetNode());
    onEnd();
}

void Film::Dead()
{
    mPlayer = nullptr;
    mOnEnd = nullptr;
    Component::Dead();
}

} // namespace engine
