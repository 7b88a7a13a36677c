#pragma once

#include "engine/services/match3/match3item.h"

namespace engine
{

class Mesh;

/// Shows the match-3 board: a tile for each square, and a piece on it. It stands in the middle of the board, where a
/// square is 1 wide.
class Match3Tray : public Component
{
public:
    /// How a piece looks.
    struct Look
    {
        Ref<Mesh> mesh;
        Color sparks = WHITE;

        void Describe(Fields& f);
    };
    std::vector<Look> pieces; // by colour
    Look multicolor, ingredient;
    // Templates
    Ref<Node> piece;   // the first mesh below it takes the look, and the particles below it show when it bursts
    Ref<Node> stripes; // across a piece; turned, they are vertical
    std::vector<Ref<Node>> tiles; // in turn, as on a chessboard

    /// Lays out the squares, and lets the pieces fall in.
    void Deal(const Match3Board& board);
    // These show what the board has done.
    void Play(const Match3Board& board, const Match3Board::Step& step);
    void Mix(const Match3Board& board, const Match3Board::Step& step);
    void Swap(const Match3Board& board, int a, int b);
    /// Two neighbours try to change places, and can't.
    void Refuse(int a, int b);
    /// Shows a piece as the board has it now.
    void Refresh(const Match3Board& board, int square);
    /// Moves all pieces on. False when nothing moves that the board has to wait for.
    bool Move(float seconds);

    Match3Item* At(int square) const { return mItems[static_cast<std::size_t>(square)]; }
    Node* Tile(int square) const { return mTiles[static_cast<std::size_t>(square)]; }
    /// The square of a piece, or of a tile; -1 for one that is not on the board.
    int SquareOf(const Match3Item& item) const;
    int SquareOf(const Node* tile) const;

    Match3Tray();
    ~Match3Tray() override;
    void Describe(Fields& f) override;

private:
    vec2 PlaceOf(int square) const;
    Ref<Match3Item>& Item(int square) { return mItems[static_cast<std::size_t>(square)]; }
    const Look& LookOf(const Match3Board::Piece& shown) const;
    Match3Item& NewItem(const Match3Board& board, int square);
    void Shift(const Match3Board& board, const std::vector<Match3Board::Move>& moves,
               void (Match3Item::*go)(const vec2& place));

    int mColumns = 0, mRows = 0;
    std::vector<Ref<Node>> mTiles;       // by square
    std::vector<Ref<Match3Item>> mItems; // by square
    std::vector<Ref<Match3Item>> mGone;  // they still burst
};

} // namespace engine
