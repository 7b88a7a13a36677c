/*
 * Checks the board of a match-three game, the reading of its puzzles and the difficulty of the
 * sample levels. Boards are written as rows of words, which Board turns into a Match3Board and
 * Difference compares with one. A move is a Swap, after which each Advance plays one step,
 * clearing or falling, and fills a Step with what happened; it returns false once the board is at
 * rest. The level test lets simple players play many games and compares how often they win.
 */
#include "engine/assets/jsonpacker.h"
#include "engine/assets/packasset.h"
#include "engine/core/random.h"
#include "engine/services/match3/match3board.h"
#include "engine/services/match3/match3puzzle.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <filesystem>
#include <fstream>
#include <functional>
#include <sstream>

using namespace engine;

namespace
{

using Piece = Match3Board::Piece;
using Rows = std::vector<std::string>;

/// A board as text: "a" to "f" are plain pieces, "a-" and "a|" striped ones, "*" is multicoloured, "k" an ingredient,
/// "." no square and "_" an empty one.
std::optional<Piece> PieceOf(const std::string& word)
{
    // Both words give no piece. Board tells them apart by the shape of the puzzle, where "." is
    // left out and "_" is a square.
    if (word == "_" || word == ".")
        return {};
    if (word == "*")
        return Piece{0, Match3Kind::MULTICOLOR};
    if (word == "k")
        return Piece{0, Match3Kind::INGREDIENT};
    // The first letter is the colour, counted from "a" as 0, and the last sign the stripe: "c|" is
    // colour 2 with a vertical stripe.
    return Piece{word[0] - 'a', word.ends_with('-')   ? Match3Kind::HORIZONTAL_STRIPED
                                : word.ends_with('|') ? Match3Kind::VERTICAL_STRIPED
                                                      : Match3Kind::NONE};
}

std::vector<std::vector<std::string>> Words(const Rows& rows)
{
    std::vector<std::vector<std::string>> words;
    for (const std::string& row : rows)
    {
        std::istringstream text(row);
        words.emplace_back(std::istream_iterator<std::string>(text), std::istream_iterator<std::string>());
    }
    std::ranges::reverse(words); // squares are counted from the bottom
    return words;
}

Match3Board Board(const Rows& rows)
{
    const auto words = Words(rows);
    Match3Puzzle puzzle;
    puzzle.colors = 6;
    // Words has turned the rows so that the lowest comes first, but the puzzle wants the top row
    // first, so they are walked backwards.
    for (auto row = words.rbegin(); row != words.rend(); ++row)
    {
        puzzle.board.emplace_back();
        for (const std::string& word : *row)
            puzzle.board.back() += word == "." ? '.' : 'o';
    }
    // The puzzle gives only the shape, and Put then sets each square. On a board three wide,
    // square 4 is column 1 of row 1, the middle one.
    Match3Board board(puzzle);
    for (int square = 0; square < board.Count(); ++square)
        board.Put(square, PieceOf(words[static_cast<std::size_t>(board.RowOf(square))]
                                       [static_cast<std::size_t>(board.ColumnOf(square))]));
    return board;
}

/// Where the board differs from the text, in which "?" is any piece.
std::string Difference(const Match3Board& board, const Rows& rows)
{
    const auto words = Words(rows);
    std::string different;
    for (int square = 0; square < board.Count(); ++square)
    {
        const std::string& word = words.at(static_cast<std::size_t>(board.RowOf(square)))
                                      .at(static_cast<std::size_t>(board.ColumnOf(square)));
        // "?" asks only that there is some piece. "." and "_" both expect none.
        if (word == "?" ? !board.At(square) : board.At(square) != PieceOf(word))
            different += word + " at " + std::to_string(board.ColumnOf(square)) + "," +
                         std::to_string(board.RowOf(square)) + "; ";
    }
    return different;
}

// Squares in a move are counted from the lower left, row by row. In "a row", four wide, 6 is the
// "a" in the middle row and 2 the "f" below it; swapping them makes three in the lowest row.
struct MoveCase
{
    std::string name;
    Rows before;
    Match3Board::Move move;
    Rows cleared; // empty: the move is refused
    int score = 0;
};

// Each cleared piece scores 20, so a row and a column that share one piece give 5 * 20 = 100. An
// ingredient that reaches the bottom adds 500: with three cleared pieces that makes 560.
const std::vector<MoveCase> MOVES = {
    {"no line", {"a b c", "b c a", "a b c"}, {0, 1}, {}},
    {"no neighbour", {"b c a", "a b b", "a a b"}, {2, 4}, {}},
    {"a square is left out", {"b c b", "c . a", "a a ."}, {1, 4}, {}},
    {"a row", {"e f e f", "f e a e", "a a f e"}, {6, 2}, {"e f e f", "f e f e", "_ _ _ e"}, 60},
    {"a row from the other side", {"e f e f", "f e a e", "a a f e"}, {2, 6}, {"e f e f", "f e f e", "_ _ _ e"}, 60},
    {"a row and a column", {"e f a f", "f e a e", "a a f a"}, {3, 2}, {"e f _ f", "f e _ e", "_ _ _ f"}, 100},
    {"four leave stripes across their line",
     {"e f e f e", "f e a e f", "a a f a e"},
     {7, 2},
     {"e f e f e", "f e f e f", "_ _ a| _ e"},
     80},
    {"upright, too", {"e a e", "f a e", "a b f", "f a f"}, {3, 4}, {"e _ e", "f _ e", "b a- f", "f _ f"}, 80},
    {"five leave a multicoloured one",
     {"f e a e f", "a a f a a", "e f e f e"},
     {12, 7},
     {"f e f e f", "_ _ * _ _", "e f e f e"},
     100},
    {"stripes take their row, and what is striped in it",
     {"e f e b", "f e a f", "a a- f c|"},
     {6, 2},
     {"e f e _", "f e f _", "_ _ _ _"},
     120},
    {"a colour", {"a b c", "b a| c", "* c a"}, {0, 3}, {"a _ c", "_ a| c", "_ c a"}, 60},
    {"two stripes take a row and a column", {"a b c", "b e| f-", "d c a"}, {4, 5}, {"a b _", "_ _ _", "d c _"}, 100},
    {"two colours take all but the ingredients", {"a b k", "b * *", "d c a"}, {4, 5}, {"_ _ k", "_ _ _", "_ _ _"}, 160},
    {"an ingredient comes down", {"k c d", "b k b", "a b a"}, {4, 1}, {"k c d", "_ _ _", "a _ a"}, 560},
};

TEST(Match3Board, PlaysMoves)
{
    for (const MoveCase& move : MOVES)
    {
        SCOPED_TRACE(move.name);
        Match3Board board = Board(move.before);
        Match3Board::Step step;
        // A refused move must fail in both calls and leave the board and the score as they were.
        ASSERT_EQ(board.Swap(move.move.from, move.move.to), !move.cleared.empty());
        EXPECT_EQ(board.Advance(step), !move.cleared.empty());
        EXPECT_EQ(Difference(board, move.cleared.empty() ? move.before : move.cleared), "");
        EXPECT_EQ(step.score, move.score);
    }
}

TEST(Match3Board, PiecesFallPastSquaresThatAreLeftOut)
{
    // No line stands here, so the first step is a fall. In the left column "d" drops to the bottom
    // and "a" passes the missing square to land above it; new pieces fill the top.
    Match3Board board = Board({"a b . a", ". c b b", "d _ . c", "_ _ e _"});
    Match3Board::Step step;
    ASSERT_TRUE(board.Advance(step));
    EXPECT_EQ(Difference(board, {"? ? . ?", ". ? ? a", "a b . b", "d c e c"}), "");
}

TEST(Match3Board, StripesAndAColourGoOffTogether)
{
    Match3Board board = Board({"a b c d", "b a d c", "* a- b d", "c d a b"});
    Match3Board::Step step;
    ASSERT_TRUE(board.Swap(4, 5));
    ASSERT_TRUE(board.Advance(step));
    EXPECT_EQ(step.stripes.size(), 5u); // the four of that colour, and the multicoloured one as a fifth
    // Square 6 stands for squares 4 to 7 if its stripe is horizontal, and for 2, 6, 10 and 14 if
    // it is vertical. All of them must be empty now.
    for (const auto& [square, isHorizontal] : step.stripes)
        for (int i = 0; i < 4; ++i)
            EXPECT_FALSE(board.At(isHorizontal ? square / 4 * 4 + i : i * 4 + square % 4));
}

TEST(Match3Board, MixesUntilAMoveIsPossible)
{
    const std::vector<Rows> boards = {{"a b k d", "c d a b", "a b c d", "c d a b"}, // there are enough of each colour
                                      {"a b c", "d e f", "b c a"}};                 // these need new ones
    for (const Rows& rows : boards)
    {
        Match3Board board = Board(rows);
        ASSERT_TRUE(board.Moves().empty());
        Match3Board::Step step;
        board.Mix(step);
        // Only the board with four rows can be mixed by moving its pieces, which are noted as
        // falls. The one with three rows gets new pieces and notes none.
        EXPECT_EQ(step.falls.empty(), rows.size() == 3);
        EXPECT_FALSE(board.Moves().empty());
        // Mixing must not lose the ingredient of the first board.
        EXPECT_EQ(board.Ingredients(), rows.size() == 3 ? 0 : 1);
        EXPECT_FALSE(board.Advance(step)) << "a line came of itself";
    }
}

std::string ErrorOf(const std::string& fields)
{
    // A valid board and valid stars are added unless the case brings its own, so that each case
    // has just the one fault it is about.
    const std::string board = fields.find("board") == fields.npos ? R"("board": ["oooo", "oooo", "oooo"], )" : "";
    const std::string stars = fields.find("stars") == fields.npos ? R"("stars": [1, 2, 3], )" : "";
    try
    {
        PackAsset("a.asset", R"({"type": "Match3Puzzle", )" + board + stars + fields + "}");
    }
    catch (const std::exception& error)
    {
        return error.what();
    }
    return "";
}

TEST(Match3Puzzle, AFaultNamesItsField)
{
    // Only the beginning of a message is compared. Four ingredients are refused on the board that
    // is five columns wide, as its top and bottom rows have just three squares.
    const std::pair<const char*, const char*> FAULTS[] = {
        {R"("moves": 9, "board": ["ooo", "oo", "ooo"])", "board: 3 to 9 rows"},
        {R"("moves": 9, "board": ["ooo", "oxo", "ooo"])", "board: 3 to 9 rows"},
        {R"("moves": 9, "board": [])", "board: 3 to 9 rows"},
        {R"("moves": 9, "board": ["o..", ".o.", "..o"])", "board: no move is possible"},
        {R"("moves": 9, "colors": 7)", "colors: 4 to 6"},
        {R"("colors": 4)", "moves: a level needs"},
        {R"("moves": 9, "seconds": 9)", "seconds: a level needs"},
        {R"("moves": 9, "stars": [5, 5, 6])", "stars: three scores"},
        {R"("moves": 9, "ingredients": 5)", "ingredients: there is one a column"},
        {R"("moves": 9, "board": [".ooo.", "ooooo", ".ooo."], "ingredients": 4)", "ingredients: there is one a column"},
        {R"("moves": 9, "colours": 5)", "unknown field \"colours\""},
    };
    EXPECT_EQ(ErrorOf(R"("moves": 9)"), "");
    for (const auto& [fields, error] : FAULTS)
        EXPECT_TRUE(ErrorOf(fields).starts_with(error)) << fields << ": " << ErrorOf(fields);
}

// The sample's levels

std::string PathOf(int level)
{
    // The path is relative, so the tests have to run in the folder that holds "content".
    return "content/Assets/Candor/Resources/Levels/" + std::to_string(level) + ".asset";
}

Match3Puzzle Level(int number)
{
    Match3Puzzle puzzle;
    // The last two arguments make the parser throw on errors and skip comments.
    const nlohmann::json json = nlohmann::json::parse(std::ifstream(PathOf(number)), nullptr, true, true);
    JsonPacker fields(json, false);
    puzzle.Describe(fields);
    return puzzle;
}

using Player = std::function<Match3Board::Move(const Match3Board&, const std::vector<Match3Board::Move>&)>;

Match3Board::Move AtRandom(const Match3Board&, const std::vector<Match3Board::Move>& moves)
{
    // The list must not be empty. The upper end of Random::Int is left out, or the index could lie
    // behind the last move.
    return moves[static_cast<std::size_t>(Random::Int(0, static_cast<int>(moves.size())))];
}

/// Looks no further than the next fall: what scores most, leaves special pieces and brings ingredients down.
Match3Board::Move Greedily(const Match3Board& board, const std::vector<Match3Board::Move>& moves)
{
    const auto worth = [&board](const Match3Board::Move& move)
    {
        // Each move is tried on a copy, so the real board stays untouched. The first Advance
        // clears and the second lets the pieces fall.
        Match3Board trial = board;
        Match3Board::Step cleared, fallen;
        trial.Swap(move.from, move.to);
        trial.Advance(cleared);
        trial.Advance(fallen);
        int height = 0;
        for (int square = 0; square < trial.Count(); ++square)
            if (trial.At(square) && trial.At(square)->kind == Match3Kind::INGREDIENT)
                height += trial.RowOf(square) + 2;
        // A move that scores 80, leaves one special piece and an ingredient in row 2 is worth 80 +
        // 60 - 40 * 4 = -20.
        return cleared.score + 60 * static_cast<int>(cleared.made.size()) - 40 * height;
    };
    return *std::ranges::max_element(moves, {}, worth);
}

/// Who plays against the clock has no time to look everywhere.
Match3Board::Move Hastily(const Match3Board& board, const std::vector<Match3Board::Move>& moves)
{
    // Gives 0 or 1, so about half of the moves are random and the others greedy.
    return Random::Int(0, 2) ? AtRandom(board, moves) : Greedily(board, moves);
}

/// Whether the player wins. He needs 3 seconds to find a move and see it played.
bool Wins(const Match3Puzzle& puzzle, const Player& player)
{
    Match3Board board(puzzle);
    Match3Board::Step step;
    int score = 0;
    // A level of 60 seconds allows 20 moves. The loop also runs at 0, because what the last move
    // set off is counted only at the start of the next pass.
    for (int left = puzzle.moves ? puzzle.moves : puzzle.seconds / 3; left >= 0; --left)
    {
        // Falling pieces can form new lines, so the board is played on until it rests before
        // anyone looks at the score or at the moves.
        while (board.Advance(step))
            score += step.score;
        if (puzzle.Stars(score) > 0 && board.Ingredients() == 0)
            return board.GoOff(left) >= 0;
        // The players choose from a list that must not be empty, so a board without moves is mixed
        // first.
        if (board.Moves().empty())
            board.Mix(step);
        const auto [from, to] = player(board, board.Moves());
        EXPECT_TRUE(board.Swap(from, to));
    }
    return false;
}

TEST(Match3Levels, GetHarderAndNoneIsHopeless)
{
    constexpr int GAMES = 100;
    // A fixed seed gives the same games in each run, so the shares below do not change by chance.
    Random::Seed(1);
    // The first level is compared with a sure win.
    double before = 1;
    // Levels are numbered from 1, and the first missing file ends the test.
    for (int number = 1; std::filesystem::exists(PathOf(number)); ++number)
    {
        const Match3Puzzle puzzle = Level(number);
        const auto share = [&](const Player& player)
        {
            int won = 0;
            for (int game = 0; game < GAMES; ++game)
                won += Wins(puzzle, player);
            return static_cast<double>(won) / GAMES;
        };
        const double chance = share(AtRandom), skill = share(puzzle.moves ? Greedily : Hastily);
        SCOPED_TRACE("level " + std::to_string(number));
        // A share from 100 games can be off by some hundredths, so both comparisons leave a
        // margin. Choosing moves with care must not do worse than chance.
        EXPECT_LE(chance, skill + 0.02);
        EXPECT_LE(skill, before + 0.08) << "it is easier than the last";
        EXPECT_GT(skill, 0.35);
        before = skill;
    }
    // Holds the share of the last level by now. If not even the first file was found it is still
    // 1, and the test fails.
    EXPECT_LT(before, 0.7) << "the last is too easy";
}

} // namespace
