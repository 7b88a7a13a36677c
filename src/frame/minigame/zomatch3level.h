#pragma once

#include "engine/services/match3/match3level.h"
#include "frame/minigame/systemeffectsetting.h"

/// The level manager of the match-3 kit, as the client needs it. Scripts start a level and get its score, and every
/// asset comes from the resource manager. It stands one node below the root of the mini-game's layout.
class ZoMatch3Level : public engine::Match3Level
{
public:
    using ScoreCallback = engine::Callback<void(std::int32_t score)>;

    /// Starts a level. The callback comes at most once, and not at all when the level is destroyed first.
    void ZoStartGame(std::int32_t level, const ScoreCallback& luaCallback, bool isMuteMusic, bool isMuteSound);
    /// Called at the end of the game. An unfinished one scores -1.
    void ZoCloseGameCallback(bool isFinished) override;
    /// Shows at a node the stripes that clear its row, or its column when `horrizontal` is false. They go after a
    /// second.
    void StripedShow(engine::Node* obj, bool horrizontal) override;
    /// After a win, turns the moves that are left into striped items and lets all extra items go off. It ends early
    /// once the player skips it.
    engine::Steps PreWin(std::int32_t movesLeft) override;
    void Play(Sound sound, float pitch) override;

    void First();
    void EachFrame();
    void Destroyed();

protected:
    void Dead() override;

private:
    void ReadHotkeys();
    void ReadPointer();
    void Press(engine::Match3Item& item);
    void Explode(engine::Match3Item& item, Sound sound, const std::string& path);
    /// A copy of an effect; null when it can't be loaded.
    engine::Ref<engine::Node> NewEffect(engine::Ref<engine::Node>& cached,
                                        SystemEffectSetting::Paths SystemEffectSetting::*paths,
                                        const engine::vec3& position);

    engine::Steps StripeItems(std::int32_t count);
    void OnTrailArrived(const engine::Ref<engine::Match3Item>& item);
    engine::Steps FireExtraItems();
    void FireExtraItem(engine::Match3Item& item);

    /// The game's own time scale, while a level sets another one. Levels share it, since a new one may start before the
    /// last has gone.
    static inline std::optional<float> msGameTimeScale;
    static inline bool msHasMusic = false; // the same for the music, which the game's gives way to

    ScoreCallback finishCallback;
    bool mIsStarted = false;
};
