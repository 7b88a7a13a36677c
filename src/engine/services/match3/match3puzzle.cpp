/*
 * Reads a level's fields, refuses a level that can't be played, and counts the stars a score
 * earns. Describe hands each field to the Fields object and, when that is reading, runs Check. The
 * cheap range tests come first; if the Fields object asks for checks, a board is then dealt from
 * the puzzle itself and examined. The first broken rule is reported and thrown, so each later test
 * can rely on the earlier ones.
 */
#include "engine/services/match3/match3puzzle.h"

#include "engine/core/fields.h"
#include "engine/core/type.h"
#include "engine/services/match3/match3board.h"

#include <stdexcept>

namespace engine
{

namespace
{

const auto registeredPuzzle = Register<Match3Puzzle>("Match3Puzzle");

bool IsBoard(const std::vector<std::string>& rows)
{
    const auto isSide = [](std::size_t length)
    { return length >= Match3Puzzle::LEAST_SIDE && length <= Match3Puzzle::MOST_SIDE; };
    // The number of rows is tested before rows[0] is touched, so an empty board is simply false.
    return isSide(rows.size()) && isSide(rows[0].size()) &&
           std::ranges::all_of(rows, [&](const std::string& row)
                               { return row.size() == rows[0].size() && row.find_first_not_of("o.") == row.npos; });
}

} // namespace

int Match3Puzzle::Stars(int score) const
{
    // Check keeps the scores rising, so the count is also the highest star reached: with 100, 200
    // and 300, a score of 250 gives 2.
    return static_cast<int>(std::ranges::count_if(stars, [score](int needed) { return score >= needed; }));
}

void Match3Puzzle::Describe(Fields& f)
{
    f("board", board);
    f("colors", colors);
    f("moves", moves);
    f("seconds", seconds);
    f("stars", stars);
    f("ingredients", ingredients);
    f("isTutorial", isTutorial);
    if (f.IsReading())
        Check(f);
}

void Match3Puzzle::Check(Fields& f) const
{
    const auto expect = [&f](bool isRight, const char* field, const std::string& reason)
    {
        if (isRight)
            return;
        f.Refuse(field, reason);
        throw std::runtime_error(std::string(field) + ": " + reason);
    };
    expect(IsBoard(board), "board", "3 to 9 rows of one length, from 3 to 9, are expected, of \"o\" and \".\"");
    expect(colors >= LEAST_COLORS && colors <= MOST_COLORS, "colors", "4 to 6 are expected");
    // The two negations differ only when exactly one limit is zero: 20 and 0 pass, 0 and 0 or 20
    // and 60 fail. With both set, "seconds" gets the blame; with neither, "moves" does.
    expect(moves >= 0 && seconds >= 0 && !moves != !seconds, moves < 0 || !seconds ? "moves" : "seconds",
           "a level needs \"moves\" or \"seconds\", and not both");
    // The size is tested first, as the indexes after it need three entries.
    expect(stars.size() == STARS && stars[0] > 0 && stars[1] > stars[0] && stars[2] > stars[1], "stars",
           "three scores are expected, each higher than the last");
    expect(ingredients >= 0, "ingredients", "a number is expected, or none");
    if (!f.Checks())
        return;
    const Match3Board dealt(*this);
    expect(dealt.Ingredients() == ingredients, "ingredients", "there is one a column at most, if it has two squares");
    expect(!dealt.Moves().empty(), "board", "no move is possible on it");
}

} // namespace engine
