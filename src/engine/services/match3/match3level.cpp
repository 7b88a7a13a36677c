/*
 * Runs a match-3 game as a state machine that Late turns once a frame. PrepareGame builds the
 * board from a puzzle. From then on buttons are read, the tray moves its pieces, and when these
 * rest the board advances by a step, which Show passes to tray, score and sounds. PlayOn counts
 * the limit, takes drags and, at rest, decides between win, loss, mixing and a hint. A win goes
 * through PreWinAnimations to ShowResult, which ends in Close. Changes are made on mBoard first
 * and shown by the tray afterwards, while mIsBusy and isDragBlocked hold the player off.
 */
#include "engine/services/match3/match3level.h"

#include "engine/core/console.h"
#include "engine/core/fields.h"
#include "engine/core/itemat.h"
#include "engine/core/preferences.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/rendering/camera.h"
#include "engine/services/match3/match3boost.h"
#include "engine/services/match3/match3button.h"
#include "engine/services/match3/match3hud.h"
#include "engine/services/match3/match3puzzle.h"
#include "engine/services/match3/match3testmenu.h"
#include "engine/services/match3/match3tray.h"
#include "engine/widgets/events/uicamera.h"

#include <cmath>
#include <numbers>

namespace engine
{

namespace
{

const auto registeredMatch3Level = Register<Match3Level>("Match3Level");
const auto namedSounds = Enumeration::Enter<Match3Level::Sound>({{"Bomb", 0},
                                                                 {"ColorReplace", 1},
                                                                 {"Swap", 2},
                                                                 {"Refuse", 3},
                                                                 {"Burst", 4},
                                                                 {"Special", 5},
                                                                 {"Stripes", 6},
                                                                 {"Star", 7},
                                                                 {"Win", 8},
                                                                 {"Lose", 9},
                                                                 {"Click", 10}});

constexpr float DRAG = 0.4f; // squares until a dragged piece goes
// Seconds
constexpr float PATIENCE = 5, FLIGHT = 0.5f, BETWEEN_STARS = 0.4f, READING = 1;
constexpr float HIGHER = 0.12f; // each further fall sounds higher by this share

/// By the real clock, since a script may have stopped the game's.
Steps::Wait RealSeconds(float seconds)
{
    return Until([end = Time::Real() + seconds] { return Time::Real() >= end; });
}

Steps Fly(Ref<Node> trail, Ref<Match3Item> to, Callback<void()> arrived)
{
    const vec3 from = trail->GetTransform().Position();
    vec3 goal = from;
    for (float time = 0; time < FLIGHT; time += Time::Frame())
    {
        if (to)
            goal = to->GetTransform().Position();
        const float share = time / FLIGHT;
        // Squaring the share makes the trail speed up, and the sine adds an arc: halfway in time
        // it is a quarter of the way along and one unit above the line.
        trail->GetTransform().Position(glm::mix(from, goal, share * share) +
                                       vec3(0, std::sin(share * std::numbers::pi_v<float>), 0));
        co_await NextFrame();
    }
    Destroy(trail);
    arrived();
}

} // namespace

Match3Level::Match3Level() = default;
Match3Level::~Match3Level() = default;

void Match3Level::Destroyed()
{
    // A level created later may have taken over sCurrent already, and must keep it.
    if (sCurrent == this)
        sCurrent = nullptr;
}

void Match3Level::Dead()
{
    Match3Level::Destroyed(); // whatever a script made of that step
    lastTouchedItem = mDragged = nullptr;
    movesCounter = stripesEffect = winTrail = pauseMenu = nullptr;
    Component::Dead();
}

void Match3Level::Describe(Fields& f)
{
    f("iconSet", iconSet);
    f("limit", limit);
    f("isLimitMoves", isLimitMoves);
    f("movesCounter", movesCounter);
    f("levels", levels);
    f("camera", camera);
    f("view", view);
    f("tray", tray);
    f("hud", hud);
    f("pauseMenu", pauseMenu);
}

// The game's course

void Match3Level::Begin()
{
    const std::int32_t number = Preferences::GetInt("OpenLevel");
    // Levels count from 1 in the preferences and from 0 in the list: OpenLevel 3 takes levels[2].
    mPuzzle = engine::ItemAt(levels, number - 1);
    if (!mPuzzle || !tray)
    {
        Console::Error("the match-3 game has no level " + std::to_string(number));
        return Close(false, 0);
    }
    score = stars = 0;
    isLimitMoves = mPuzzle->moves > 0;
    limit = isLimitMoves ? mPuzzle->moves : mPuzzle->seconds;
    skipWin = false;
    activeBoost = Boost::None;
    if (const Ref<Match3Button> button = std::exchange(mChosen, nullptr))
        button->Press(false);
    // EndPreWin starts the routine only while this is empty, so the next win needs it cleared.
    mPreWin = nullptr;
    mSecond = 0;
    Regenerate();
    if (hud)
        hud->Begin(*mPuzzle, number);
    // Leaving PrepareGame is what stops Late from beginning again in the next frame.
    status = mPuzzle->isTutorial ? Status::Tutorial : Status::Playing;
}

void Match3Level::Regenerate()
{
    if (!mPuzzle)
        return;
    // Score, stars and limit stay as they are, which lets ChangeSubLevel deal a new board in the
    // midst of a game. The known moves belong to the old board and go, and mIsBusy keeps
    // SearchMatches from freeing the drag before Late has looked at the new one.
    mBoard.emplace(*mPuzzle);
    tray->Deal(*mBoard);
    mPossible.clear();
    mHasHint = false;
    mIdle = 0;
    mIsBusy = true;
}

int Match3Level::StarsNow() const
{
    return mPuzzle ? mPuzzle->Stars(score) : 0;
}

void Match3Level::Late()
{
    if (status == Status::PrepareGame && !levels.empty())
        Begin();
    if (!mBoard)
        return;
    // orthographicSize is half the height. A view of 9 by 12 at aspect 0.5 needs 9 / 0.5 = 18 in
    // height, so the size becomes 9 and the full width fits.
    if (camera && view.x > 0)
        camera->orthographicSize = std::max(view.y, view.x / camera->Aspect()) / 2;
    // Comes before the pause check, or the pause menu's own buttons would never react.
    ReadButtons();
    if (hud)
        hud->Show(*this, mBoard->Ingredients());
    if (IsPaused())
    {
        mDragged = nullptr; // who lets go meanwhile has moved nothing
        return;
    }

    const float seconds = Time::Frame();
    // The order counts: Advance runs only when the tray has nothing left to wait for, so one step
    // has played before the next is worked out.
    mIsBusy = tray->Move(seconds) || Advance();
    isDragBlocked = mIsBusy || mBoost;
    if (status == Status::Playing || status == Status::Tutorial)
        PlayOn(seconds);
    if (status == Status::ChangeSubLevel)
    {
        Regenerate();
        status = Status::Playing;
    }
    if (status == Status::PreWinAnimations)
        EndPreWin();
}

void Match3Level::PlayOn(float seconds)
{
    if (!isLimitMoves)
        mSecond += seconds;
    // Whole seconds come off the limit and the remainder is kept: 0.7 s and a frame of 0.4 s make
    // 1.1, so one second goes and 0.1 stays. Time also runs while pieces fall, since the check for
    // rest comes later.
    for (; mSecond >= 1 && limit > 0; --mSecond)
        --limit;
    Drag();
    // Win and loss are judged at rest alone, so what the last move sets off still counts.
    if (isDragBlocked)
        return;
    const bool hasWon = StarsNow() > 0 && mBoard->Ingredients() == 0;
    if (hasWon)
        stars = std::max(stars, StarsNow());
    // Where only the score counts, one plays on for more stars.
    const bool canWinMore = limit > 0 && mPuzzle->ingredients == 0 && StarsNow() < Match3Puzzle::STARS;
    if (hasWon && !canWinMore)
    {
        status = Status::PreWinAnimations;
        return EndHint();
    }
    // A win can't get here with the limit at 0, because canWinMore needs one above 0; so this is a
    // loss.
    if (limit <= 0)
        return static_cast<void>(Start(ShowResult(false)));
    // The moves are sought at rest and kept until Show, Swap or Regenerate clears them. With none
    // the board is mixed, and as the list is still empty, it is sought again when the pieces have
    // settled.
    if (mPossible.empty() && (mPossible = mBoard->Moves()).empty())
    {
        Match3Board::Step step;
        mBoard->Mix(step);
        tray->Mix(*mBoard, step);
        return Play(Sound::Swap, 1);
    }
    mIdle += seconds;
    if (status == Status::Tutorial || mIdle > PATIENCE)
        GiveHint();
}

/// Lets the moves go off that are left, and then shows the result. Who skips it scores no less.
void Match3Level::EndPreWin()
{
    if (!mPreWin)
        mPreWin = Start(PreWin(limit));
    if (!mPreWin || !mPreWin->IsDone())
        return;
    if (skipWin)
        score += mBoard->GoOff(stripesToCome);
    limit = 0;
    stars = std::max(stars, StarsNow());
    Start(ShowResult(true));
}

Steps Match3Level::ShowResult(bool hasWon)
{
    status = hasWon ? Status::Win : Status::GameOver;
    Play(hasWon ? Sound::Win : Sound::Lose, 1);
    if (hud)
        hud->ShowResult(hasWon, score);
    for (int star = 0; star < stars; ++star)
    {
        co_await RealSeconds(BETWEEN_STARS);
        if (hud)
            hud->AddStar(star);
        Play(Sound::Star, 1 + HIGHER * static_cast<float>(star));
    }
    co_await RealSeconds(READING); // who plays to the last second still drags
    co_await Until(
        []
        {
            const bool isTouched = Input::ButtonWentDown(Input::PRIMARY) && !UICamera::hoveredObject();
            return isTouched || Input::KeyWentUp(Key::Escape);
        });
    // True after a loss too: it tells that the game was played to its end, while leaving from the
    // menu or a missing level gives false.
    Close(true, score);
}

void Match3Level::Close(bool isFinished, std::int32_t finalScore)
{
    // Looked up before the callback, so that destroying the layout doesn't depend on what the
    // client does to this node in it. The score is also set before, as the callback isn't given
    // it.
    const Ref<Node> layout = GetNode() ? GetNode()->Parent() : nullptr;
    score = finalScore;
    ZoCloseGameCallback(isFinished);
    Destroy(layout);
}

// The board

bool Match3Level::Advance()
{
    Match3Board::Step step;
    if (!mBoard->Advance(step))
        return false;
    Show(step);
    return true;
}

void Match3Level::Show(const Match3Board::Step& step)
{
    tray->Play(*mBoard, step);
    score += step.score;
    // The board has changed, so the known moves no longer hold. Setting mIsBusy keeps
    // SearchMatches from freeing the drag until Late asks the tray again.
    mPossible.clear();
    mIsBusy = true;
    if (!step.gone.empty())
        Play(Sound::Burst, 1 + HIGHER * static_cast<float>(step.fall));
    if (!step.made.empty())
        Play(Sound::Special, 1);
    if (!step.stripes.empty())
        Play(Sound::Stripes, 1);
    for (const auto& [square, isHorizontal] : step.stripes)
        StripedShow(tray->Tile(square), isHorizontal);
}

void Match3Level::Drag()
{
    if (lastTouchedItem && lastTouchedItem->isDragged)
        mDragged = lastTouchedItem;
    if (!mDragged || !camera)
        return;
    const auto onTray = [this](const vec2& pointer)
    { return vec2(tray->GetTransform().ToLocal(camera->ScreenToWorld(vec3(pointer, 0)))); };
    const vec2 way = onTray(Input::Pointer()) - onTray(mDragged->dragStart);
    // The longer axis wins: a way of (0.5, -0.2) is across, 0.5 passes DRAG, and the piece swaps
    // with its neighbour to the right.
    const bool isAcross = std::abs(way.x) > std::abs(way.y), isLetGo = !mDragged->isDragged;
    const float distance = isAcross ? way.x : way.y;
    if (std::abs(distance) < DRAG && !isLetGo)
        return;
    // Reaching the distance or letting go ends the drag, so one drag makes one swap at most; a
    // short pull that is let go does nothing.
    const Ref<Match3Item> item = std::exchange(mDragged, nullptr);
    item->EndDrag();
    const int from = tray->SquareOf(*item), step = distance > 0 ? 1 : -1;
    if (std::abs(distance) >= DRAG && from >= 0 && !isDragBlocked)
        Swap(from, isAcross ? mBoard->Beside(from, step, 0) : mBoard->Beside(from, 0, step));
}

void Match3Level::Swap(int from, int to)
{
    if (to < 0 || !mBoard->At(to))
        return;
    // PlayOn reads isDragBlocked right after Drag, so this keeps it from judging win or loss
    // before the swap has played out.
    mIsBusy = isDragBlocked = true;
    // A refused swap returns before the limit drops, so it costs no move.
    if (!mBoard->Swap(from, to))
    {
        Play(Sound::Refuse, 1);
        return tray->Refuse(from, to);
    }
    Play(Sound::Swap, 1);
    tray->Swap(*mBoard, from, to);
    mPossible.clear();
    if (isLimitMoves)
        --limit;
}

Match3Level::Items Match3Level::ItemsAt(const std::vector<int>& squares) const
{
    Items items;
    for (const int square : squares)
        items.emplace_back(tray->At(square));
    return items;
}

Match3Level::Items Match3Level::RandomItems(std::int32_t count)
{
    return mBoard ? ItemsAt(mBoard->RandomPieces(count)) : Items();
}

Match3Level::Items Match3Level::ExtraItems()
{
    return mBoard ? ItemsAt(mBoard->SpecialPieces()) : Items();
}

void Match3Level::ChangeItem(Match3Item& item, Match3Kind kind)
{
    item.kind = kind;
    const int square = mBoard ? tray->SquareOf(item) : -1;
    if (square < 0)
        return;
    const int color = kind == Match3Kind::INGREDIENT ? 0 : mBoard->At(square)->color;
    mBoard->Put(square, Match3Board::Piece{color, kind});
    tray->Play(*mBoard, {.made = {square}});
    Play(Sound::Special, 1);
}

void Match3Level::DestroyItem(Match3Item& item)
{
    CheckItem(item, nullptr);
}

void Match3Level::CheckItem(Match3Item& item, const Match3Item* against)
{
    // Both are -1 without a board. A partner that isn't on the tray turns the combination into a
    // plain strike.
    const int square = mBoard ? tray->SquareOf(item) : -1, other = mBoard && against ? tray->SquareOf(*against) : -1;
    if (square < 0)
        return;
    Match3Board::Step step;
    if (other >= 0)
        mBoard->Combine(square, other, step);
    else
        mBoard->Strike(square, step);
    Show(step);
}

void Match3Level::Await(Match3Boost& boost)
{
    mBoost = &boost;
    if (const Ref<Match3Button> button = std::exchange(mChosen, nullptr))
    {
        button->Press(false);
        button->GetNode()->Activate(false); // there is one of each in a game
    }
}

void Match3Level::StrikeAround(const Node* square, std::int32_t reach)
{
    // Cleared before the check, so that a strike without a valid square frees the drag too.
    mBoost = nullptr;
    const int middle = mBoard ? tray->SquareOf(square) : -1;
    if (middle < 0)
        return;
    Match3Board::Step step;
    // One step gathers the whole area, 2 * reach + 1 squares a side, so 9 squares at reach 1, and
    // is scored and shown once. Places that Beside gives as negative are passed over.
    for (int up = -reach; up <= reach; ++up)
        for (int right = -reach; right <= reach; ++right)
            if (const int next = mBoard->Beside(middle, right, up); next >= 0)
                mBoard->Strike(next, step);
    Show(step);
}

void Match3Level::FlyTrail(Node& trail, Match3Item& to, const Callback<void()>& arrived)
{
    trail.GetTransform().Start(Fly(&trail, &to,
                                   [level = Ref<Match3Level>(this), arrived]
                                   {
                                       if (level && level->status == Status::PreWinAnimations) // not skipped since
                                           arrived();
                                   }));
}

// What the player does

void Match3Level::StartPlay()
{
    // Raised before the status changes, so listeners still see Tutorial.
    onStartPlay.Raise();
    if (status == Status::Tutorial)
        status = Status::Playing;
    EndHint();
}

void Match3Level::GiveHint()
{
    if (mHasHint)
        return;
    mHasHint = true;
    const auto [from, to] = mPossible[static_cast<std::size_t>(Random::Int(0, static_cast<int>(mPossible.size())))];
    for (int square = 0; square < mBoard->Count(); ++square)
        if (Match3Item* const item = tray->At(square))
        {
            item->isHint = square == from || square == to;
            // In the tutorial only the two hinted pieces can be used, until EndHint frees the
            // others.
            item->isUsableNow = item->isHint || status != Status::Tutorial;
        }
}

void Match3Level::EndHint()
{
    // Reset even without a hint, so each call starts the 5 seconds of patience anew.
    mIdle = 0;
    if (!std::exchange(mHasHint, false))
        return;
    for (int square = 0; square < mBoard->Count(); ++square)
        if (Match3Item* const item = tray->At(square))
            item->isHint = false, item->isUsableNow = true;
}

/// Finds nothing where one of the game's dialogs lies over the board.
template <class T>
T* Match3Level::Touched(const vec2& pointer) const
{
    if (!camera || UICamera::hoveredObject())
        return nullptr;
    // The mask lets through only colliders on this node's own layer: layer 3 gives 8.
    const Collider* const found = Physics::At(vec2(camera->ScreenToWorld(vec3(pointer, 0))), 1u << GetNode()->Layer());
    return found ? found->Get<T>() : nullptr;
}

Ref<Match3Item> Match3Level::ItemAt(const vec2& pointer)
{
    return IsPaused() ? nullptr : Touched<Match3Item>(pointer);
}

void Match3Level::ShowTestMenu(Match3Item* item)
{
    if (auto* const menu = camera ? camera->Get<Match3TestMenu>() : nullptr)
        menu->Show(item);
}

void Match3Level::ReadButtons()
{
    if (Input::ButtonWentDown(Input::PRIMARY) && (mPressed = Touched<Match3Button>(Input::Pointer())))
        mPressed->Press(true);
    if (!Input::ButtonWentUp(Input::PRIMARY) || !mPressed)
        return;
    const Ref<Match3Button> button = std::exchange(mPressed, nullptr);
    // The button of a waiting boost stays down; any other comes up.
    button->Press(button == mChosen);
    if (button == Touched<Match3Button>(Input::Pointer()))
        Do(*button);
}

void Match3Level::Do(Match3Button& button)
{
    using Action = Match3Button::Action;
    const bool plays = status == Status::Playing || status == Status::Tutorial;
    // While the game is paused only buttons below the menu work, and otherwise only those outside
    // it.
    if (!plays || IsPaused() != button.GetNode()->IsBelow(pauseMenu))
        return;
    Play(Sound::Click, 1);
    switch (button.action)
    {
    case Action::Pause:
    case Action::GoOn:
        return pauseMenu->Activate(!IsPaused());
    case Action::Restart:
        // Late returns early while the menu is open, so the new game would stand still.
        pauseMenu->Activate(false);
        return RestartWithAnotherLife();
    case Action::Leave:
        return Close(false, score);
    case Action::Bomb:
    case Action::ExplodeArea:
        return Choose(button);
    }
}

/// A boost waits for the piece that it shall strike. A second press takes it back.
void Match3Level::Choose(Match3Button& button)
{
    const Boost boost = button.action == Match3Button::Action::Bomb ? Boost::Bomb : Boost::ExplodeArea;
    // Choosing the bomb and then the area lifts the bomb's button; choosing the bomb twice ends at
    // None with no button chosen.
    if (mChosen)
        mChosen->Press(false);
    const bool isTakenBack = activeBoost == boost;
    activeBoost = isTakenBack ? Boost::None : boost;
    mChosen = isTakenBack ? nullptr : &button;
    button.Press(!isTakenBack);
}

} // namespace engine
