/*
 * Shows a match-3 game's numbers, stars and end menu from values that are handed to it. Begin sets
 * what holds for a whole puzzle, Show refreshes score, limit, ingredients and star colours, and
 * ShowResult opens the end part with its stars hidden, so that AddStar can then bring them in.
 * Labels and nodes that are left empty are skipped.
 */
#include "engine/services/match3/match3hud.h"

#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/services/match3/match3level.h"
#include "engine/services/match3/match3puzzle.h"
#include "engine/widgets/text/uilabel.h"

#include <cmath>

namespace engine
{

namespace
{

const auto registeredMatch3Hud = Register<Match3Hud>("Match3Hud");

constexpr float RUNNING = 8; // the score runs after the real one by e^-8 in a second

void Write(const Ref<UILabel>& label, int number)
{
    if (label)
        label->text(std::to_string(number));
}

void Activate(const Ref<Node>& node, bool on)
{
    if (node)
        node->Activate(on);
}

} // namespace

Match3Hud::Match3Hud() = default;
Match3Hud::~Match3Hud() = default;

void Match3Hud::Describe(Fields& f)
{
    f("level", level);
    f("score", score);
    f("limit", limit);
    f("ingredients", ingredients);
    f("moves", moves);
    f("seconds", seconds);
    f("ingredientsPart", ingredientsPart);
    f("stars", stars);
    f("starScores", starScores);
    f("boosts", boosts);
    f("lit", lit);
    f("unlit", unlit);
    f("result", result);
    f("won", won);
    f("lost", lost);
    f("resultScore", resultScore);
    f("resultStars", resultStars);
}

void Match3Hud::Begin(const Match3Puzzle& puzzle, int number)
{
    mShownScore = 0;
    Write(level, number);
    Activate(moves, puzzle.moves > 0);
    // A puzzle with 0 moves is played against seconds, so this caption takes the other's place.
    Activate(seconds, puzzle.moves == 0);
    Activate(ingredientsPart, puzzle.ingredients > 0);
    Activate(result, false);
    // The shorter list sets the end, so neither is read beyond its size.
    for (std::size_t star = 0; star < std::min(starScores.size(), puzzle.stars.size()); ++star)
        Write(starScores[star], puzzle.stars[star]);
    for (const Ref<Node>& boost : boosts)
        Activate(boost, true);
}

void Match3Hud::Show(const Match3Level& game, int ingredientsLeft)
{
    // The gap shrinks by the time passed alone: a gap of 100 is about 45 after one frame of 0.1 s,
    // and the same after two of 0.05 s. Unscaled time lets it run on while the game's clock
    // stands.
    mShownScore = game.score - (game.score - mShownScore) * std::exp(-RUNNING * Time::UnscaledFrame());
    Write(score, static_cast<int>(std::lround(mShownScore)));
    Write(limit, game.limit);
    Write(ingredients, ingredientsLeft);
    for (std::size_t star = 0; star < stars.size(); ++star)
        if (stars[star])
            stars[star]->color(static_cast<int>(star) < game.StarsNow() ? lit : unlit);
}

void Match3Hud::ShowResult(bool hasWon, int finalScore)
{
    Activate(result, true);
    Activate(won, hasWon);
    Activate(lost, !hasWon);
    Write(resultScore, finalScore);
    for (const Ref<Node>& star : resultStars)
        Activate(star, false);
}

void Match3Hud::AddStar(int number)
{
    if (number < std::ssize(resultStars))
        Activate(resultStars[static_cast<std::size_t>(number)], true);
}

} // namespace engine
