#pragma once

#include "engine/core/callback.h"
#include "engine/services/match3/match3item.h"
#include "engine/services/match3/match3settings.h"

#include <map>
#include <optional>

namespace engine
{

class Camera;
class Match3Boost;
class Match3Button;
class Match3Hud;
class Match3Tray;
struct Match3Puzzle;

/// The level manager of the match-3 kit. It plays a level that its layout names: the board has the rules, the tray
/// shows it, and the client derives from this class and tells it what the player does.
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
        Win = 10,
        GameOver = 11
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
        ColorReplace,
        Swap,
        Refuse,
        Burst,
        Special,
        Stripes,
        Star,
        Win,
        Lose,
        Click
    };
    using Items = std::vector<Ref<Match3Item>>;
    using Mixer = std::map<std::string, float>;

    /// The level that was created last; null when that is gone.
    static Match3Level* Current() { return sCurrent; }

    Match3Level();
    ~Match3Level() override;

    void Created() { sCurrent = this; }
    void Late();
    void Destroyed();
    void Describe(Fields& f) override;

    /// Ends the game as the kit's own menus do: tells the client, and destroys the layout.
    void Close(bool isFinished, std::int32_t finalScore);

    // What the kit asks of the client
    virtual void ZoCloseGameCallback(bool isFinished) = 0;
    virtual void StripedShow(Node* obj, bool horrizontal) = 0;
    virtual Steps PreWin(std::int32_t movesLeft) = 0;
    virtual void Play(Sound sound, float pitch) = 0;

    // What the client asks of the board
    void Regenerate();
    void RestartWithAnotherLife() { status = Status::PrepareGame; }
    virtual Ref<Match3Item> ItemAt(const vec2& pointer);
    virtual Items RandomItems(std::int32_t count);
    virtual Items ExtraItems();
    void ChangeItem(Match3Item& item, Match3Kind kind);
    virtual void DestroyItem(Match3Item& item);
    void CheckItem(Match3Item& item, const Match3Item* against);
    /// Lets the player drag again, if the board rests. It finds its lines by itself.
    void SearchMatches() { isDragBlocked = mIsBusy; }
    bool IsSearching() const { return mIsBusy; }
    /// Lets a trail fly to a piece, then destroys it and calls `arrived`.
    void FlyTrail(Node& trail, Match3Item& to, const Callback<void()>& arrived);
    /// The player begins to play, or goes on.
    void StartPlay();
    void ShowTestMenu(Match3Item* item);

    // For an explosion: the player can't drag until it has struck.
    void Await(Match3Boost& boost);
    void StrikeAround(const Node* square, std::int32_t reach);

    /// The stars for the score so far.
    int StarsNow() const;
    /// Null until a level has begun.
    const Match3Board* Board() const { return mBoard ? &*mBoard : nullptr; }

    static inline std::int32_t score = 0;
    static inline Mixer musicMixer, soundMixer;

    Event<> onStartPlay;
    Status status = Status::Map;
    std::int32_t iconSet = 0;
    std::int32_t stars = 0;
    std::int32_t winReward = 0;
    std::int32_t limit = 0; // the moves or seconds that are left
    bool isLimitMoves = true;
    std::int32_t stripesToCome = 0; // after a win, from the pre-win routine
    bool isDragBlocked = false;
    bool skipWin = false;
    bool usesSocialNetwork = true, usesPurchases = true;
    Boost activeBoost = Boost::None;
    std::optional<Match3DebugSettings::Values> debugSettings;
    Ref<Match3Item> lastTouchedItem;
    Ref<Node> movesCounter;
    Ref<Node> stripesEffect, winTrail; // templates

    // The layout's
    std::vector<Ref<Match3Puzzle>> levels; // without any there is no board
    Ref<engine::Camera> camera;
    vec2 view{0}; // width and height in squares that any screen shows
    Ref<Match3Tray> tray;
    Ref<Match3Hud> hud;
    Ref<Node> pauseMenu;

protected:
    void Dead() override;

private:
    void Begin();
    void PlayOn(float seconds);
    void Drag();
    void Swap(int from, int to);
    bool Advance();
    void Show(const Match3Board::Step& step);
    void GiveHint();
    void EndHint();
    void EndPreWin();
    Steps ShowResult(bool hasWon);
    Items ItemsAt(const std::vector<int>& squares) const;

    bool IsPaused() const { return pauseMenu && pauseMenu->IsActive(); }
    template <class T>
    T* Touched(const vec2& pointer) const;
    void ReadButtons();
    void Do(Match3Button& button);
    void Choose(Match3Button& button);

    static inline Match3Level* sCurrent = nullptr;

    Ref<Match3Puzzle> mPuzzle;
    std::optional<Match3Board> mBoard;
    bool mIsBusy = false;                     // something falls, bursts or slides
    std::vector<Match3Board::Move> mPossible; // while the board rests
    bool mHasHint = false;
    float mIdle = 0, mSecond = 0; // seconds without a move; the share of the limit's next one
    Ref<Match3Item> mDragged;
    Ref<Match3Button> mPressed, mChosen; // the one under the finger, and that of the active boost
    Ref<Match3Boost> mBoost;
    Ref<RunningSteps> mPreWin;
};

} // namespace engine
