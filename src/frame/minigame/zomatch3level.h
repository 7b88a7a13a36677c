#pragma once

#include "engine/services/match3/match3level.h"
#include "frame/minigame/systemeffectsetting.h"

/// The match-3 kit's level manager as the client needs it: scripts start a level and hear its score, and every asset
/// comes from the resource manager. It stands one node below the root of the mini-game's layout.
class ZoMatch3Level : public engine::Match3Level
{
public:
    using ScoreCallback = engine::Callback<void(std::int32_t score)>;

    /// The callback comes once at most, and not at all when the level is destroyed first.
    void ZoStartGame(std::int32_t level, const ScoreCallback& luaCallback, bool isMuteMusic, bool isMuteSound);
    /// An unfinished game scores -1.
    void ZoCloseGameCallback(bool isFinished) override;
    void StripedShow(engine::Node* obj, bool horrizontal) override;
    /// After a win: the moves that are left become striped items, and all extra items go off. Ends early once the
    /// player skips it.
    engine::Steps PreWin(std::int32_t movesLeft);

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
    /// None when it cannot be loaded.
    engine::Ref<engine::Node> NewEffect(engine::Ref<engine::Node>& cached,
                                        SystemEffectSetting::Paths SystemEffectSetting::*paths,
                                        const engine::vec3& position);

    engine::Steps StripeItems(std::int32_t count);
    void OnTrailArrived(const engine::Ref<engine::Match3Item>& item);
    engine::Steps FireExtraItems();
    void FireExtraItem(engine::Match3Item& item);

    /// The game's own time scale while a level sets another. Levels share it, since one may start before the last has
    /// gone.
    static inline std::optional<float> msGameTimeScale;

    ScoreCallback finishCallback;
    bool mIsStarted = false;
};
