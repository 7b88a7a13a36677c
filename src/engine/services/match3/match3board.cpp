/*
 * Plays a match-3 board as plain data: it deals pieces, tests moves, and reports what each step
 * removes, creates and drops. Swap only exchanges two pieces and remembers where. Advance, called
 * until it gives false, then either lets pieces fall or, when nothing can fall, clears lines and
 * ingredients. Clearing goes through Strike, which empties a square and may set off further
 * strikes. The remembered swap and the count of clears last from one step to the next, so they tie
 * a cascade to the move that began it.
 */
#include "engine/services/match3/match3board.h"

#include "engine/core/random.h"
#include "engine/services/match3/match3puzzle.h"

#include <algorithm>
#include <numeric>

namespace engine
{

namespace
{

// A piece scores 20 in the first clear after a move, 30 in the second and 40 in the third, so a
// line of three gives 60, then 90, then 120.
constexpr int PIECE_SCORE = 20, FALL_SCORE = 10; // for each piece, and more for each further fall
constexpr int INGREDIENT_SCORE = 500;
constexpr int TRIES = 200; // until a board counts as one without a possible move

bool IsStriped(const Match3Board::Piece& piece)
{
    return piece.kind == Match3Kind::HORIZONTAL_STRIPED || piece.kind == Match3Kind::VERTICAL_STRIPED;
}

bool IsSpecial(const Match3Board::Piece& piece)
{
    return piece.kind == Match3Kind::MULTICOLOR || IsStriped(piece);
}

bool HasColor(const Match3Board::Piece& piece)
{
    return piece.kind == Match3Kind::NONE || IsStriped(piece);
}

// Swaps each place from the last down with a random one at or below it. The upper bound of
// Random::Int has to be exclusive here, since i itself may equal the size.
template <class T>
void Shuffle(std::vector<T>& items)
{
    for (int i = static_cast<int>(items.size()); i > 1; --i)
        std::swap(items[static_cast<std::size_t>(i - 1)], items[static_cast<std::size_t>(Random::Int(0, i))]);
}

} // namespace

// Dealing

Match3Board::Match3Board(const Match3Puzzle& puzzle)
    : mColumns(static_cast<int>(puzzle.board[0].size())), mRows(static_cast<int>(puzzle.board.size())),
      mColors(puzzle.colors)
{
    // The puzzle lists its top row first, while square 0 is at the bottom left, so the rows are
    // read backwards. All rows must be as long as the first, or squares and columns no longer
    // agree.
    for (auto row = puzzle.board.rbegin(); row != puzzle.board.rend(); ++row)
        std::ranges::transform(*row, std::back_inserter(mHas), [](char square) { return square == 'o'; });
    mPieces.resize(mHas.size());
    Deal(puzzle.ingredients);
}

// Puts at most one ingredient into a column, at its highest square, with the columns in random
// order. The lowest square is not used, because an ingredient there would count as down at once.
// Ingredients that find no column are left out.
void Match3Board::Deal(int ingredients)
{
    std::vector<int> columns(static_cast<std::size_t>(mColumns));
    std::iota(columns.begin(), columns.end(), 0);
    Shuffle(columns);
    for (const int column : columns)
        for (int square = (mRows - 1) * mColumns + column; ingredients > 0 && square > LowestOf(column);
             square -= mColumns)
            if (Has(square))
            {
                Put(square, Piece{0, Match3Kind::INGREDIENT});
                --ingredients;
                break;
            }
    Step step;
    Renew(step);
}

// Refills empty squares and those of plain pieces; special pieces and ingredients stay. Used for
// dealing, and by Mix as its last resort.
void Match3Board::Renew(Step& step)
{
    for (int square = 0; square < Count(); ++square)
        if (Has(square) && (!At(square) || At(square)->kind == Match3Kind::NONE))
            step.made.push_back(square);
    for (int i = 0; i < TRIES; ++i)
    {
        // Old colours must go first, or a new piece would be compared with ones that are about to
        // be replaced.
        for (const int square : step.made)
            Put(square, {});
        // Draws again while the piece would complete a line with those already placed. After 200
        // draws the last colour stays, so a puzzle with too few colours cannot hang the loop.
        for (const int square : step.made)
            for (int color = 0; color < TRIES && (!At(square) || IsInLine(square)); ++color)
                Put(square, NewPiece());
        // When no attempt gives a possible move, the last filling stays on the board.
        if (!Moves().empty())
            return;
    }
}

Match3Board::Piece Match3Board::NewPiece() const
{
    return {Random::Int(0, mColors), Match3Kind::NONE};
}

// Looking

int Match3Board::Beside(int square, int right, int up) const
{
    // Column and row are checked apart so that a step cannot wrap around: on 9 columns, one to the
    // right of square 8 is -1 and not square 9. A square that the puzzle leaves out is still
    // returned.
    const int column = ColumnOf(square) + right, row = RowOf(square) + up;
    return column >= 0 && column < mColumns && row >= 0 && row < mRows ? row * mColumns + column : -1;
}

int Match3Board::LowestOf(int column) const
{
    for (int square = column; square < Count(); square += mColumns)
        if (Has(square))
            return square;
    return -1;
}

// Takes -1 and empty squares and gives false for them, which is what ends the walks along a line
// at an edge or a gap.
bool Match3Board::Matches(int a, int b) const
{
    return a >= 0 && b >= 0 && At(a) && At(b) && HasColor(*At(a)) && HasColor(*At(b)) && At(a)->color == At(b)->color;
}

bool Match3Board::IsInLine(int square) const
{
    // Counts the matching neighbours one way without the square itself, so two from both sides
    // together make a line of three.
    const auto reach = [&](int right, int up)
    {
        int length = 0;
        for (int next = Beside(square, right, up); Matches(square, next); next = Beside(next, right, up))
            ++length;
        return length;
    };
    return reach(-1, 0) + reach(1, 0) >= 2 || reach(0, -1) + reach(0, 1) >= 2;
}

// Finds every line of three or more once, from its left or lower end, with its squares in rising
// order. A square where two lines cross is in both.
std::vector<Match3Board::Line> Match3Board::Lines() const
{
    std::vector<Line> lines;
    for (int square = 0; square < Count(); ++square)
        for (const auto& [right, up] : {std::pair(1, 0), std::pair(0, 1)})
        {
            if (Matches(square, Beside(square, -right, -up)))
                continue; // the line begins further back
            Line line{square};
            for (int next = Beside(square, right, up); Matches(square, next); next = Beside(next, right, up))
                line.push_back(next);
            if (line.size() >= 3)
                lines.push_back(std::move(line));
        }
    return lines;
}

// A multicoloured piece works with anything but an ingredient; striped ones only with each other.
bool Match3Board::WorkTogether(int a, int b) const
{
    if (!At(a) || !At(b) || At(a)->kind == Match3Kind::INGREDIENT || At(b)->kind == Match3Kind::INGREDIENT)
        return false;
    return At(a)->kind == Match3Kind::MULTICOLOR || At(b)->kind == Match3Kind::MULTICOLOR ||
           (IsStriped(*At(a)) && IsStriped(*At(b)));
}

// Tries the swap on the board itself and takes it back, hence not const. Whether the two are
// neighbours is left to the caller.
bool Match3Board::IsPossible(int a, int b)
{
    if (a < 0 || b < 0 || !At(a) || !At(b))
        return false;
    if (WorkTogether(a, b))
        return true;
    std::swap(mPieces[static_cast<std::size_t>(a)], mPieces[static_cast<std::size_t>(b)]);
    const bool isInLine = IsInLine(a) || IsInLine(b);
    std::swap(mPieces[static_cast<std::size_t>(a)], mPieces[static_cast<std::size_t>(b)]);
    return isInLine;
}

std::vector<Match3Board::Move> Match3Board::Moves() const
{
    // IsPossible changes the board for a moment, so a copy serves for the trials.
    Match3Board trial = *this;
    std::vector<Move> moves;
    // Looking only right and up meets each pair of neighbours once.
    for (int square = 0; square < Count(); ++square)
        for (const int neighbour : {Beside(square, 1, 0), Beside(square, 0, 1)})
            if (trial.IsPossible(square, neighbour))
                moves.push_back({square, neighbour});
    return moves;
}

std::vector<int> Match3Board::RandomPieces(int count) const
{
    std::vector<int> plain;
    for (int square = 0; square < Count(); ++square)
        if (At(square) && At(square)->kind == Match3Kind::NONE)
            plain.push_back(square);
    Shuffle(plain);
    // A negative count gives none, and a count above the number of plain pieces gives them all.
    plain.resize(std::min(plain.size(), static_cast<std::size_t>(std::max(count, 0))));
    return plain;
}

std::vector<int> Match3Board::SpecialPieces() const
{
    std::vector<int> special;
    for (int square = 0; square < Count(); ++square)
        if (At(square) && IsSpecial(*At(square)))
            special.push_back(square);
    return special;
}

int Match3Board::Ingredients() const
{
    // The comparison includes the colour, so an ingredient must always be put with colour 0.
    // DropIngredients relies on this too.
    return static_cast<int>(std::ranges::count(mPieces, std::optional(Piece{0, Match3Kind::INGREDIENT})));
}

// Playing

bool Match3Board::Swap(int a, int b)
{
    // The distances add up to 1 only for squares side by side; a diagonal gives 2 and the same
    // square 0.
    const bool areNeighbours =
        a >= 0 && b >= 0 && std::abs(ColumnOf(a) - ColumnOf(b)) + std::abs(RowOf(a) - RowOf(b)) == 1;
    if (!areNeighbours || !IsPossible(a, b))
        return false;
    std::swap(mPieces[static_cast<std::size_t>(a)], mPieces[static_cast<std::size_t>(b)]);
    mMoved = {a, b};
    mClears = 0;
    return true;
}

bool Match3Board::Advance(Step& step)
{
    step = {};
    // Clear runs only if nothing fell, so lines are judged on a settled board and a step never
    // holds both falls and clears.
    return Fall(step) || Clear(step);
}

// Packs each column downwards and fills it up from above. With 3 columns and 4 rows, an empty
// square 3 gives the falls 6 to 3, 9 to 6, and 12 to 9 for a new piece, 12 being the first square
// above the top.
bool Match3Board::Fall(Step& step)
{
    for (int column = 0; column < mColumns; ++column)
    {
        int to = column; // the lowest square that is still to be filled
        const auto drop = [&](int from, const std::optional<Piece>& piece)
        {
            while (to < Count() && !Has(to))
                to += mColumns;
            if (to >= Count())
                return false;
            if (to != from)
                step.falls.push_back({from, to});
            // Emptied before the target is filled, so that a piece which stays where it is
            // survives.
            if (from < Count())
                Put(from, {});
            Put(to, piece);
            to += mColumns;
            return true;
        };
        // The piece is copied, because drop empties its old square before it writes the new one.
        for (int from = column; from < Count(); from += mColumns)
            if (const std::optional<Piece> piece = At(from))
                drop(from, piece);
        // Ends when drop finds no square left in the column.
        for (int from = Count() + column; drop(from, NewPiece()); from += mColumns)
        {
        }
    }
    return !step.falls.empty();
}

bool Match3Board::Clear(Step& step)
{
    // The swap has already been made, so each square now holds the other's piece.
    if (mMoved)
        Combine(mMoved->from, mMoved->to, step);
    ClearLines(step);
    // Only after ClearLines, as SpotFor still asks for the swap; later clears must not see it.
    mMoved.reset();
    DropIngredients(step);
    step.fall = mClears;
    // A clear that removes nothing ends the cascade and sets the bonus back.
    mClears = step.gone.empty() ? 0 : mClears + 1;
    return !step.gone.empty();
}

// Lines of four leave a striped piece, longer ones a multicoloured one. Colours and spots are
// noted before the strikes empty the squares, and the new pieces are put down afterwards so that
// the same strikes cannot take them.
void Match3Board::ClearLines(Step& step)
{
    const std::vector<Line> lines = Lines();
    std::vector<int> spots;
    std::vector<Piece> made;
    for (const Line& line : lines)
    {
        if (line.size() < 4)
            continue;
        const Match3Kind stripes = line[1] == line[0] + 1 ? Match3Kind::VERTICAL_STRIPED // across its own line
                                                          : Match3Kind::HORIZONTAL_STRIPED;
        made.push_back({At(line[0])->color, line.size() == 4 ? stripes : Match3Kind::MULTICOLOR});
        spots.push_back(SpotFor(line, spots));
    }
    for (const Line& line : lines)
        for (const int square : line)
            Strike(square, step);
    for (std::size_t i = 0; i < made.size(); ++i)
        Put(spots[i], made[i]);
    step.made.insert(step.made.end(), spots.begin(), spots.end());
}

/// Where a line leaves its special piece: where the player has moved to, or else in its middle.
int Match3Board::SpotFor(const Line& line, const std::vector<int>& taken) const
{
    // In order of preference. The squares of the swap may lie outside this line, which isFree
    // sorts out.
    std::vector<int> wanted;
    if (mMoved)
        wanted = {mMoved->to, mMoved->from};
    wanted.push_back(line[line.size() / 2]);
    wanted.insert(wanted.end(), line.begin(), line.end());
    const auto isFree = [&](int square)
    { return std::ranges::count(line, square) && !std::ranges::count(taken, square); };
    const auto found = std::ranges::find_if(wanted, isFree);
    return found != wanted.end() ? *found : line[0]; // lines that cross it may have taken all
}

/// An ingredient that has come to the lowest square of its column is down.
void Match3Board::DropIngredients(Step& step)
{
    for (int column = 0; column < mColumns; ++column)
    {
        const int lowest = LowestOf(column);
        if (lowest < 0 || At(lowest) != Piece{0, Match3Kind::INGREDIENT})
            continue;
        Put(lowest, {});
        step.gone.push_back(lowest);
        // A fixed score, without the bonus for further falls.
        step.score += INGREDIENT_SCORE;
    }
}

void Match3Board::Strike(int square, Step& step)
{
    const std::optional<Piece> piece = At(square);
    if (!piece || piece->kind == Match3Kind::INGREDIENT)
        return;
    // Emptied before anything else is struck: two striped pieces in one row would otherwise set
    // each other off without end. It also keeps a square where lines cross from scoring twice.
    Put(square, {});
    step.gone.push_back(square);
    step.score += PIECE_SCORE + FALL_SCORE * mClears;
    if (IsStriped(*piece))
        StrikeLine(square, piece->kind == Match3Kind::HORIZONTAL_STRIPED, step);
    // Struck rather than swapped, it takes the colour of a random plain piece, or nothing more if
    // there is none.
    if (piece->kind == Match3Kind::MULTICOLOR)
        if (const std::vector<int> any = RandomPieces(1); !any.empty())
            StrikeColor(At(any[0])->color, step);
}

void Match3Board::StrikeLine(int square, bool isHorizontal, Step& step)
{
    step.stripes.push_back({square, isHorizontal});
    const int right = isHorizontal ? 1 : 0, up = isHorizontal ? 0 : 1;
    // Goes outwards to both sides, so pieces near the middle are struck first. Distance 0 includes
    // the square itself, which Combine needs since its piece is still there.
    for (int distance = 0; distance < std::max(mColumns, mRows); ++distance)
        for (const int side : {-1, 1})
            if (const int next = Beside(square, right * side * distance, up * side * distance); next >= 0)
                Strike(next, step);
}

void Match3Board::StrikeColor(int color, Step& step)
{
    for (int square = 0; square < Count(); ++square)
        if (At(square) && HasColor(*At(square)) && At(square)->color == color)
            Strike(square, step);
}

// Two striped pieces clear the row and column of b, two multicoloured ones the whole board except
// ingredients, and a multicoloured one with another clears that one's colour.
void Match3Board::Combine(int a, int b, Step& step)
{
    if (!WorkTogether(a, b))
        return;
    const Piece first = *At(a), second = *At(b);
    Put(a, Piece{second.color}); // neither goes off by itself
    Put(b, Piece{first.color});
    if (IsStriped(first) && IsStriped(second))
    {
        Strike(a, step);
        StrikeLine(b, true, step);
        return StrikeLine(b, false, step);
    }
    // Equal kinds can only be multicoloured here, since striped pairs have returned above.
    if (first.kind == second.kind)
    {
        for (int square = 0; square < Count(); ++square)
            Strike(square, step);
        return;
    }
    const Piece& other = first.kind == Match3Kind::MULTICOLOR ? second : first;
    // Both squares take the other's colour, so StrikeColor removes them along with the rest.
    Put(a, Piece{other.color});
    Put(b, Piece{other.color});
    // With a striped partner, the plain pieces of its colour become striped first, and each then
    // goes off when struck.
    if (IsStriped(other))
        for (int square = 0; square < Count(); ++square)
            if (At(square) == Piece{other.color})
                Put(square, Piece{other.color, RandomStripes()});
    StrikeColor(other.color, step);
}

void Match3Board::Mix(Step& step)
{
    step = {};
    std::vector<int> squares;
    for (int square = 0; square < Count(); ++square)
        if (At(square) && At(square)->kind != Match3Kind::INGREDIENT)
            squares.push_back(square);
    // Each attempt deals from this copy, as the board is overwritten on the way.
    const std::vector<std::optional<Piece>> before = mPieces;
    for (int i = 0; i < TRIES; ++i)
    {
        std::vector<int> from = squares;
        Shuffle(from);
        step.falls.clear();
        for (std::size_t place = 0; place < squares.size(); ++place)
        {
            Put(squares[place], before[static_cast<std::size_t>(from[place])]);
            step.falls.push_back({from[place], squares[place]});
        }
        if (Lines().empty() && !Moves().empty())
            return;
    }
    step = {};
    mPieces = before;
    Renew(step);
}

// Lets the board rest, sets off one special piece, and repeats until none is left, including those
// that the falling pieces create.
int Match3Board::GoOff(int stripes)
{
    for (const int square : RandomPieces(stripes))
        Put(square, Piece{At(square)->color, RandomStripes()});
    int score = 0;
    for (Step step;;)
    {
        while (Advance(step))
            score += step.score;
        const std::vector<int> special = SpecialPieces();
        if (special.empty())
            return score;
        // The last Advance left the step without a score, so only this strike is added.
        Strike(special[0], step);
        score += step.score;
    }
}

Match3Kind Match3Board::RandomStripes()
{
    return Random::Int(0, 2) ? Match3Kind::HORIZONTAL_STRIPED : Match3Kind::VERTICAL_STRIPED;
}

} // namespace engine
