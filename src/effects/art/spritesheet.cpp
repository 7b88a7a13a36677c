/*
 * Plays sprite sheets by moving a texture's offset from cell to cell. Begin calls Cut, which
 * scales the texture down to one cell and passes the number of cells to Init, which shows cell 0.
 * After that, EachFrame waits out the delay and lets UpdateAnim count the time. When
 * UpdateFrameIndex finds a next cell, UpdateFrame shows it through ShowCell.
 */
#include "effects/art/spritesheet.h"

#include "diagnostics/zologman.h"
#include "engine/core/console.h"
#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "script/hook.h"

#include <limits>

namespace
{

const auto registeredSpriteFrameAnimationBase = engine::Register<SpriteFrameAnimationBase>("SpriteFrameAnimationBase");
const auto registeredChangeSpriteUVAnim =
    engine::Register<ChangeSpriteUVAnim>("ChangeSpriteUVAnim").Base<SpriteFrameAnimationBase>();
const auto registeredChangeSpriteUVAnimForDissoveShader =
    engine::Register<ChangeSpriteUVAnimForDissoveShader>("ChangeSpriteUVAnimForDissoveShader")
        .Base<SpriteFrameAnimationBase>();
const bool spriteStyleNames =
    engine::Enumeration::Enter<SpriteFrameAnimationBase::Style>({{"Once", 0}, {"Loop", 1}, {"PingPong", 2}});

} // namespace

void SpriteFrameAnimationBase::Init(int frameCount)
{
    HOOK_VOID(this, frameCount);
    _animFrameCount = frameCount;
    _state = playAutomatically ? State::Playing : State::Stoped;
    UpdateFrame(0);
}

void SpriteFrameAnimationBase::Play()
{
    HOOK_VOID(this);
    // From -1 the next step lands on picture 0. The time already counted is kept, so that step can
    // come sooner than a full _ainmDeltaTime.
    _ainmIndex = -1;
    _isPlayingForward = true;
    _state = State::Playing;
}

void SpriteFrameAnimationBase::Stop()
{
    HOOK_VOID(this);
    _state = State::Stoped;
}

void SpriteFrameAnimationBase::Enabled()
{
    HOOK_VOID(this);
    _ainmIndex = 0;
    _passTime = 0;
    _aniStartTime = engine::Time::Game();
    mHasWaited = false;
    if (_isDelay)
        ShowRenderer(false);
    if (HasBegun())
        _isPlayingForward = false;
    // Comes last because Begin leads to Init, which shows picture 0 and sets the state. At the
    // first enabling this call does nothing, and First runs Begin instead.
    Replayed::Enabled();
}

void SpriteFrameAnimationBase::EachFrame()
{
    HOOK_VOID(this);
    // No picture time is counted during the delay. With a delay of 2 seconds and 0.5 seconds per
    // picture, the first change comes about 2.5 seconds after enabling.
    if (_isDelay && !mHasWaited)
    {
        if (engine::Time::Game() - _aniStartTime < _aniDelayTime)
            return;
        ShowRenderer(true);
        mHasWaited = true;
    }
    if (_state == State::Playing)
        UpdateAnim();
}

void SpriteFrameAnimationBase::ShowRenderer(bool on)
{
    if (auto* const renderer = Get<engine::Renderer>())
        renderer->Enable(on);
}

void SpriteFrameAnimationBase::UpdateAnim()
{
    HOOK_VOID(this);
    // The count is -1 until Init has run. A count of 0 is valid and means that there is nothing to
    // step through.
    if (_animFrameCount < 0)
        return ZoLogMan::LogError("Method Init() hasn't called !");
    _passTime += engine::Time::Frame();
    if (!(_passTime > _ainmDeltaTime))
        return;
    // The surplus is dropped, so a call moves on by one picture at most, even after a long frame.
    // With 0.5 seconds per picture and frames of 0.2, the change comes after 0.6.
    _passTime = 0;
    if (UpdateFrameIndex() && _ainmIndex >= 0 && _ainmIndex < _animFrameCount)
        UpdateFrame(_ainmIndex);
}

bool SpriteFrameAnimationBase::UpdateFrameIndex()
{
    HOOK(this);
    if (_animFrameCount <= 0)
        return false;
    switch (_style)
    {
    case Style::Once:
        // The index keeps counting past the end, so later calls give false and the last picture
        // stays.
        return ++_ainmIndex < _animFrameCount;
    case Style::Loop:
        _ainmIndex = (_ainmIndex + 1) % _animFrameCount;
        return true;
    case Style::PingPong:
        if (_isPlayingForward ? ++_ainmIndex < _animFrameCount : --_ainmIndex >= 0)
            return true;
        _ainmIndex = _isPlayingForward ? _animFrameCount - 2 : 1;
        _isPlayingForward = !_isPlayingForward;
    }
    return false;
}

void SpriteFrameAnimationBase::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("_style", _style);
    f("playAutomatically", playAutomatically);
    f("_ainmDeltaTime", _ainmDeltaTime);
    f("_isDelay", _isDelay);
    f("_aniDelayTime", _aniDelayTime);
}

bool SpriteSheet::Cut(engine::PropertyId texture)
{
    mRender = Get<engine::Renderer>();
    if (!mRender || !mRender->SharedMaterial())
        return false;
    // The division tests that countX * countY fits into an int without computing it. Counts that
    // are zero, negative or too large leave the scale alone and give Init 0.
    const bool hasCells = countX > 0 && countY > 0 && countX <= std::numeric_limits<int>::max() / countY;
    if (hasCells)
        mRender->SharedMaterial()->TextureScale(texture, 1.0f / engine::vec2(countX, countY));
    Init(hasCells ? countX * countY : 0);
    return true;
}

bool SpriteSheet::ShowCell(engine::PropertyId texture, int index)
{
    if (!mRender || !mRender->SharedMaterial())
        return false;
    if (countX > 0 && countY > 0)
    {
        // Offsets count rows from the bottom, but cells from the top, so the row is flipped. With
        // 4 by 2 cells, index 5 is column 1 of the lower row: cell (1, 0), offset (0.25, 0).
        const engine::vec2 cell(index % countX, countY - 1 - index / countX);
        mRender->SharedMaterial()->TextureOffset(texture, cell / engine::vec2(countX, countY));
    }
    return true;
}

void SpriteSheet::Describe(engine::Fields& f)
{
    SpriteFrameAnimationBase::Describe(f);
    f("countX", countX);
    f("countY", countY);
}

void ChangeSpriteUVAnim::Begin()
{
    HOOK_VOID(this);
    if (!Cut("_MainTex"))
        engine::Console::Error("renderer == null || renderer.sharedMaterial == null || "
                               "renderer.sharedMaterial.mainTextureScale == null");
}

void ChangeSpriteUVAnim::UpdateFrame(int index)
{
    HOOK_VOID(this, index);
    if (!ShowCell("_MainTex", index))
        engine::Console::Error("renderer == null || renderer.sharedMaterial == null");
}

void ChangeSpriteUVAnimForDissoveShader::Begin()
{
    HOOK_VOID(this);
    Cut("_dissoveTex");
}

void ChangeSpriteUVAnimForDissoveShader::UpdateFrame(int index)
{
    HOOK_VOID(this, index);
    ShowCell("_dissoveTex", index);
}
