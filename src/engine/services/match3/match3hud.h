#pragma once

#include "engine/core/node.h"

namespace engine
{

class Match3Level;
struct Match3Puzzle;
class UILabel;
class UIWidget;

/// The numbers and menus around the match-3 board.
class Match3Hud : public Component
{
public:
    Ref<UILabel> level, score, limit, ingredients;
    Ref<Node> moves, seconds; // captions of the limit, of which one shows
    Ref<Node> ingredientsPart;
    std::vector<Ref<UIWidget>> stars; // each is lit from its score on
    std::vector<Ref<UILabel>> starScores;
    std::vector<Ref<Node>> boosts; // the buttons, which are back in each game
    Color lit{0.95f, 0.64f, 0.24f, 1}, unlit{1, 1, 1, 0.25f};

    // What shows at the end
    Ref<Node> result, won, lost;
    Ref<UILabel> resultScore;
    std::vector<Ref<Node>> resultStars; // they come one by one

    Match3Hud();
    ~Match3Hud() override;

    void Begin(const Match3Puzzle& puzzle, int number);
    void Show(const Match3Level& game, int ingredientsLeft);
    void ShowResult(bool hasWon, int finalScore);
    /// Shows one star more.
    void AddStar(int number);
    void Describe(Fields& f) override;

private:
    float mShownScore = 0; // it runs after the real one
};

} // namespace engine
