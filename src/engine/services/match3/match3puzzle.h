#pragma once

#include "engine/core/object.h"

#include <vector>

namespace engine
{

/// A level of the match-3 game, as its file says it. It is won with the first star's score and all ingredients down.
struct Match3Puzzle : Object
{
    static constexpr int LEAST_SIDE = 3, MOST_SIDE = 9, LEAST_COLORS = 4, MOST_COLORS = 6, STARS = 3;

    /// The rows from the top: "o" is a square and "." none.
    std::vector<std::string> board;
    std::int32_t colors = 5;
    std::int32_t moves = 0, seconds = 0; // the limit is one of the two
    std::vector<std::int32_t> stars;     // the scores for one, two and three of them
    std::int32_t ingredients = 0;        // they start at the top, and have to be brought down
    bool isTutorial = false;             // shows the first move, and allows no other

    int Stars(int score) const;

    void Describe(Fields& f) override;

private:
    void Check(Fields& f) const;
};

} // namespace engine
