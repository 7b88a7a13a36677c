#pragma once

#include <optional>
#include <vector>

namespace engine
{

struct Match3Puzzle;

enum class Match3Kind
{
    NONE = 0, // a plain piece
    MULTICOLOR = 1,
    VERTICAL_STRIPED = 4,
    HORIZONTAL_STRIPED = 5,
    INGREDIENT = 6
};

/// The board of the match-3 game and its rules, without anything that is seen. Squares are counted from the bottom
/// left, row by row, and those from which new pieces fall go on above the top row.
///
/// A move is a `Swap`. Then `Advance` takes one step after the other until the board rests: lines vanish, what is above
/// falls, new lines vanish.
class Match3Board
{
public:
    struct Piece
    {
        int color = 0; // of a plain or striped one
        Match3Kind kind = Match3Kind::NONE;

        bool operator==(const Piece&) const = default;
    };
    struct Move
    {
        int from, to;

        bool operator==(const Move&) const = default;
    };
    struct Stripe
    {
        int square;
        bool isHorizontal;
    };
    /// What has changed on the board, for whoever shows it.
    struct Step
    {
        std::vector<int> gone = {}; // in the order in which they were struck
        std::vector<Stripe> stripes = {};
        std::vector<int> made = {}; // special pieces, where others may have gone
        std::vector<Move> falls = {};
        int score = 0;
        int fall = 0; // how many others have cleared something since the player's move
    };

    /// A board that rests and has a possible move, if the puzzle allows one.
    explicit Match3Board(const Match3Puzzle& puzzle);

    int Columns() const { return mColumns; }
    int Rows() const { return mRows; }
    int Count() const { return mColumns * mRows; }
    int ColumnOf(int square) const { return square % mColumns; }
    int RowOf(int square) const { return square / mColumns; }
    /// False for a square that the puzzle leaves out.
    bool Has(int square) const { return mHas[static_cast<std::size_t>(square)]; }
    const std::optional<Piece>& At(int square) const { return mPieces[static_cast<std::size_t>(square)]; }
    void Put(int square, const std::optional<Piece>& piece) { mPieces[static_cast<std::size_t>(square)] = piece; }
    /// The square so far to the right and up; -1 outside the board.
    int Beside(int square, int right, int up) const;
    /// The lowest square of a column; -1 when it has none.
    int LowestOf(int column) const;

    /// Lets two neighbours change places. False, and nothing changes, when that gives neither a line nor two special
    /// pieces that work together.
    bool Swap(int a, int b);
    /// Takes the next step that follows by itself. False when the board rests.
    bool Advance(Step& step);
    /// Lets a piece go, and all that it takes along.
    void Strike(int square, Step& step);
    /// Lets a piece work on another one without a swap, if the two do.
    void Combine(int a, int b, Step& step);

    std::vector<Move> Moves() const;
    /// Mixes the pieces of a board that rests, until it has a possible move.
    void Mix(Step& step);
    /// So many plain pieces at most, in no order.
    std::vector<int> RandomPieces(int count) const;
    /// The striped and multicoloured ones.
    std::vector<int> SpecialPieces() const;
    int Ingredients() const;

    /// Stripes so many pieces, lets all special ones go off, and gives what that scores.
    int GoOff(int stripes);
    static Match3Kind RandomStripes();

private:
    using Line = std::vector<int>;

    bool Matches(int a, int b) const;
    bool IsInLine(int square) const;
    std::vector<Line> Lines() const;
    bool WorkTogether(int a, int b) const;
    bool IsPossible(int a, int b);

    bool Fall(Step& step);
    bool Clear(Step& step);
    void ClearLines(Step& step);
    void DropIngredients(Step& step);
    void StrikeLine(int square, bool isHorizontal, Step& step);
    void StrikeColor(int color, Step& step);
    int SpotFor(const Line& line, const std::vector<int>& taken) const;

    void Deal(int ingredients);
    /// Gives the plain pieces new colours, until there is a possible move.
    void Renew(Step& step);
    Piece NewPiece() const;

    int mColumns = 0, mRows = 0, mColors = 0;
    std::vector<bool> mHas;
    std::vector<std::optional<Piece>> mPieces;
    std::optional<Move> mMoved; // the swap whose lines are still there
    int mClears = 0;            // since then: each scores more than the last
};

} // namespace engine
