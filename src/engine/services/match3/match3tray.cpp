/*
 * Keeps one item and one tile for each square of a board, and animates what the board has already
 * done. Deal comes first, as it sets the sizes and lists that the rest index into. Play, Mix and
 * Swap then move items between squares at once and start their motion, which Move carries on frame
 * by frame. Squares count along the rows, and numbers from the board's count upward name places
 * beyond its last row, where new pieces start.
 */
#include "engine/services/match3/match3tray.h"

#include "engine/core/fields.h"
#include "engine/physics/collider.h"
#include "engine/rendering/renderers/particlesystem.h"

namespace engine
{

namespace
{

const auto registeredMatch3Tray = Register<Match3Tray>("Match3Tray");

constexpr float APART = 0.03f, LONGEST = 0.6f; // seconds between two bursts, and from the first to the last
constexpr float LEANS = 0.35f, LOOSE = 0.4f;   // squares

} // namespace

Match3Tray::Match3Tray() = default;
Match3Tray::~Match3Tray() = default;

void Match3Tray::Look::Describe(Fields& f)
{
    f("mesh", mesh);
    f("sparks", sparks);
}

void Match3Tray::Describe(Fields& f)
{
    f("pieces", pieces);
    f("multicolor", multicolor);
    f("ingredient", ingredient);
    f("piece", piece);
    f("stripes", stripes);
    f("tiles", tiles);
}

vec2 Match3Tray::PlaceOf(int square) const
{
    // Centres the board on the origin: with 8 columns and 8 rows, square 10 is column 2, row 1,
    // and lies at (-1.5, -2.5).
    return vec2(square % mColumns, square / mColumns) - vec2(mColumns - 1, mRows - 1) * 0.5f;
}

int Match3Tray::SquareOf(const Match3Item& item) const
{
    const auto found = std::ranges::find(mItems, &item, &Ref<Match3Item>::Get);
    return found != mItems.end() ? static_cast<int>(found - mItems.begin()) : -1;
}

int Match3Tray::SquareOf(const Node* tile) const
{
    const auto found = std::ranges::find(mTiles, tile, &Ref<Node>::Get);
    // A square without a tile holds null here, so a null argument would match it; testing tile
    // gives -1 instead.
    return tile && found != mTiles.end() ? static_cast<int>(found - mTiles.begin()) : -1;
}

void Match3Tray::Deal(const Match3Board& board)
{
    // Goes over a copy, so the loop doesn't depend on the child list while children are destroyed.
    for (const Ref<Node>& old : std::vector(GetNode()->Children()))
        Destroy(old);
    mColumns = board.Columns();
    mRows = board.Rows();
    mTiles.assign(static_cast<std::size_t>(board.Count()), nullptr);
    mItems.assign(mTiles.size(), nullptr);
    for (int square = 0; square < board.Count(); ++square)
    {
        if (!board.Has(square))
            continue;
        if (!tiles.empty())
        {
            // Column plus row picks the template, so with two of them neighbours differ: column 2,
            // row 1 takes the second, column 3, row 1 the first.
            const auto shade = static_cast<std::size_t>(board.ColumnOf(square) + board.RowOf(square)) % tiles.size();
            Ref<Node>& tile = mTiles[static_cast<std::size_t>(square)];
            tile = CloneUnder(tiles[shade], *GetNode());
            tile->GetTransform().LocalPosition(vec3(PlaceOf(square), 0));
        }
        Match3Item& item = NewItem(board, square);
        // Each piece starts a whole board's height beyond its square, and 0.4 farther for each
        // row, so row 3 starts 1.2 farther. The rows come in loosely and not as one block.
        item.StandAt(PlaceOf(square + board.Count()) + vec2(0, LOOSE * board.RowOf(square)));
        item.FallTo(PlaceOf(square));
    }
}

Match3Item& Match3Tray::NewItem(const Match3Board& board, int square)
{
    const Ref<Node> node = Node::New("Item");
    node->Parent(GetNode(), false);
    node->Layer(GetNode()->Layer());
    node->Add<BoxCollider>();
    Match3Item& item = *node->Add<Match3Item>();
    item.ceiling = PlaceOf(board.Count() - 1).y;
    item.StandAt(PlaceOf(square));
    // The item must be in its square before Refresh, which looks it up there.
    Item(square) = &item;
    Refresh(board, square);
    return item;
}

const Match3Tray::Look& Match3Tray::LookOf(const Match3Board::Piece& shown) const
{
    // Static because a reference to it is returned.
    static const Look NONE;
    if (shown.kind == Match3Kind::MULTICOLOR)
        return multicolor;
    if (shown.kind == Match3Kind::INGREDIENT)
        return ingredient;
    // The cast makes a negative colour huge, so one comparison catches both ends of the range.
    return static_cast<std::size_t>(shown.color) < pieces.size() ? pieces[static_cast<std::size_t>(shown.color)] : NONE;
}

void Match3Tray::Refresh(const Match3Board& board, int square)
{
    // The square must hold an item and the board a piece there; neither is tested.
    Match3Item& item = *Item(square);
    const Match3Board::Piece shown = *board.At(square);
    item.kind = shown.kind;
    item.square = mTiles[static_cast<std::size_t>(square)];
    const Look& look = LookOf(shown);
    if (Node* const picture = item.Show(piece))
    {
        if (auto* const filter = picture->GetBelow<MeshFilter>())
            filter->Mesh(look.mesh);
        for (ParticleSystem* const sparks : picture->GetAllBelow<ParticleSystem>(true))
            sparks->startColor = sparks->endColor = look.sparks;
    }
    // The template lies across, so a vertical stripe is the same one turned by 90 degrees.
    if (shown.kind == Match3Kind::HORIZONTAL_STRIPED || shown.kind == Match3Kind::VERTICAL_STRIPED)
        item.Wear(stripes, shown.kind == Match3Kind::VERTICAL_STRIPED ? 90 : 0);
}

void Match3Tray::Play(const Match3Board& board, const Match3Board::Step& step)
{
    // Many bursts are squeezed together: 9 squares keep 0.03 between them, while 29 get 0.6 / 30 =
    // 0.02, and the last starts at 0.56.
    const float apart = std::min(APART, LONGEST / static_cast<float>(step.gone.size() + 1));
    float delay = 0;
    for (const int square : step.gone)
    {
        // The square is emptied now, though the item bursts later, so that a falling piece can
        // take its place. mGone keeps the item moving meanwhile.
        if (const Ref<Match3Item> item = std::exchange(Item(square), nullptr))
        {
            item->Burst(delay);
            item->Get<BoxCollider>()->Enable(false);
            mGone.push_back(item);
        }
        delay += apart;
    }
    Shift(board, step.falls, &Match3Item::FallTo);
    // Comes after the falls, so a made piece is looked for where the board has it now. NewItem
    // refreshes its own item, so only one that was there already needs it here.
    for (const int square : step.made)
    {
        if (Item(square))
            Refresh(board, square);
        (Item(square) ? *Item(square) : NewItem(board, square)).Appear();
    }
}

void Match3Tray::Mix(const Match3Board& board, const Match3Board::Step& step)
{
    Shift(board, step.falls, &Match3Item::SlideTo);
    // Only the made squares are passed on, as the falls have been shown by sliding.
    Play(board, {.made = step.made});
}

void Match3Tray::Swap(const Match3Board& board, int a, int b)
{
    Shift(board, {{a, b}, {b, a}}, &Match3Item::SlideTo);
}

void Match3Tray::Refuse(int a, int b)
{
    const vec2 way = (PlaceOf(b) - PlaceOf(a)) * LEANS;
    if (Item(a))
        Item(a)->Lean(way);
    if (Item(b))
        Item(b)->Lean(-way);
}

void Match3Tray::Shift(const Match3Board& board, const std::vector<Match3Board::Move>& moves,
                       void (Match3Item::*go)(const vec2& place))
{
    // Moves may overlap, as in a swap or when 16 goes to 8 and 8 to 0. So items are read from this
    // copy, and all sources are emptied before a target is filled; otherwise a piece just placed
    // could be lost.
    const std::vector<Ref<Match3Item>> before = mItems;
    for (const auto& [from, to] : moves)
        if (from < board.Count())
            Item(from) = nullptr;
    for (const auto& [from, to] : moves)
    {
        if (from < board.Count())
            Item(to) = before[static_cast<std::size_t>(from)];
        else
            NewItem(board, to).StandAt(PlaceOf(from));
        if (!Item(to))
            continue;
        Item(to)->square = mTiles[static_cast<std::size_t>(to)];
        (*Item(to).*go)(PlaceOf(to));
    }
}

bool Match3Tray::Move(float seconds)
{
    bool moves = false;
    // Runs backwards, so erasing an entry doesn't shift those still to be visited.
    for (std::size_t i = mGone.size(); i-- > 0;)
        if (mGone[i])
            moves |= mGone[i]->Move(seconds);
        else
            mGone.erase(mGone.begin() + static_cast<std::ptrdiff_t>(i));
    for (const Ref<Match3Item>& item : mItems)
        if (item)
            moves |= item->Move(seconds);
    return moves;
}

} // namespace engine
