#pragma once

#include "engine/core/component.h"
#include "engine/input/key.h"

namespace engine
{

class VideoPlayer;

/// A film in front of the game, as a phone's own player shows it. It covers all that the game draws, nothing else is
/// heard, and touches and keys don't reach the game, which has lost the focus.
class Film : public Component
{
public:
    /// Plays a film from a web address or a "file:" one. `onEnd` is called once, when the film is over, has been
    /// skipped or can't be played. A film that is on makes room for the new one; then, and when the game restarts, its
    /// `onEnd` isn't called.
    static void Play(const std::string& address, bool isHeard, bool maySkip, Callback<void()> onEnd);
    static bool IsOn();

    void Created();
    void Enabled();
    void Disabled();

protected:
    void Dead() override;

private:
    Steps Show(std::string address);
    void Press(Key key);
    void End();

    Ref<VideoPlayer> mPlayer;
    bool mMaySkip = false;
    Callback<void()> mOnEnd;
};

} // namespace engine
