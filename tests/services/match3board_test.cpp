#include "engine/core/random.h"
#include "engine/services/match3/match3board.h"
#include "engine/services/match3/match3puzzle.h"

#include <gtest/gtest.h>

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
    if (word == "_" || word == ".")
        return {};
    if (word == "*")
        return Piece{0, Match3Kind::MULTICOLOR};
    if (word == "k")
        return Piece{0, Match3Kind::INGREDIENT};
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
    for (auto row = words.rbegin(); row != words.rend(); ++row)
    {
        puzzle.board.emplace_back();
        for (const std::string& word : *row)
            puzzle.board.back() += word == "." ? '.' : 'o';
    }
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
        if (word == "?" ? !board.At(square) : board.At(square) != PieceOf(word))
            different += word + " at " + std::to_string(board.ColumnOf(square)) + "," +
                         std::to_string(board.RowOf(square)) + "; ";
    }
    return different;
}

struct MoveCase
{
    std::string name;
    Rows before;
    Match3Board::Move move;
    Rows cleared; // empty: the move is refused
    Rows fallen = {};
    int score = 0;
};

const std::vector<MoveCase> MOVES = {
    {"no line", {"a b c", "b c a", "a b c"}, {0, 1}, {}},
    {"no neighbour", {"a b a", "b a b", "a b b"}, {0, 2}, {}},
    {"a row", {"a b c", "d a e", "b c b", "a d a"}, {1, 4}, {"a b c", "d a e", "b d b", "a c a"}},
};

TEST(Match3Board, Dummy)
{
    (void)MOVES;
    EXPECT_EQ(Difference(Board({"a b c", "b c a", "a b c"}), {"a b c", "b c a", "a b c"}), "");
}

} // namespace
