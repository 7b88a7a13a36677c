#pragma once

#include "engine/services/match3/match3item.h"
#include "engine/services/match3/match3settings.h"

#include <map>
#include <optional>

namespace engine
{

/// Stands in for the level manager of a match-3 kit: it has the kit's state, and a board with nothing on it. The client
/// derives from it; a real kit would put its board behind the virtual operations.
class Match3Level : public Component
{
public:
    enum class Status
    {
        Map = 0,
        PrepareGame = 1,
        Tutorial = 3,
        Playing = 5,
        ChangeSubLevel = 8,
        PreWinAnimations = 9,
        Win = 10
    };
    enum class Boost
    {
        None = 0,
        Bomb = 4,
        ExplodeArea = 7
    };
    enum class Sound
    {
        Bomb,
        ColorReplace
    };
    using Items = std::vector<Ref<Match3Item>>;
    using Mixer = std::map<std::string, float>;

    /// The level that was created last; null when that is gone.
    static Match3Level* Current() { return sCurrent; }

    void Created() { sCurrent = this; }
    void Destroyed();
    void Describe(Fields& f) override;

    /// Ends the game as the kit's own menus do: tells the client, and destroys the layout.
    void Close(bool isFinished, std::int32_t finalScore);

    // What the kit asks of the client
    virtual void ZoCloseGameCallback(bool isFinished) = 0;
    virtual void StripedShow(Node* obj, bool horrizontal) = 0;

    // The board
    virtual void Regenerate() {}
    virtual void RestartWithAnotherLife() {}
    virtual Ref<Match3Item> ItemAt(const vec2& /*pointer*/) { return nullptr; }
    virtual Items RandomItems(std::int32_t /*count*/) { return {}; }
    virtual Items ExtraItems() { return {}; }
    virtual void DestroyItem(Match3Item&) {}
    virtual void CheckItem(Match3Item&, Match3Item* /*against*/) {}
    virtual void SearchMatches() {}
    virtual bool IsSearching() const { return false; }
    /// Lets a trail fly to a piece, then destroys it and calls `arrived`.
    virtual void FlyTrail(Node& trail, Match3Item& /*to*/, const Callback<void()>& arrived);
    /// Raises the start-play event and ends the tutorial's time.
    virtual void StartPlay() {}
    virtual void Play(Sound) {}
    virtual void ShowTestMenu(Match3Item*) {}

    static inline std::int32_t score = 0;
    static inline Mixer musicMixer, soundMixer;

    Status status = Status::Map;
    std::int32_t iconSet = 0;
    std::int32_t stars = 0;
    std::int32_t winReward = 0;
    std::int32_t limit = 0; // the moves or seconds that are left
    bool isLimitMoves = true;
    bool isDragBlocked = false;
    bool skipWin = false;
    bool usesSocialNetwork = true, usesPurchases = true;
    Boost activeBoost = Boost::None;
    std::optional<Match3DebugSettings::Values> debugSettings;
    Ref<Match3Item> lastTouchedItem;
    Ref<Node> movesCounter;
    Ref<Node> stripesEffect, winTrail; // templates

protected:
    void Dead() override;

private:
    static inline Match3Level* sCurrent = nullptr;
};

} // namespace engine
