#pragma once

// The letters of a word search. A seed always gives the same grid: the shipped ones are chosen for what they give
// (tools/makers/questions/FindGridsMain.cpp).

#include "game/words/AlphabetConstraints.h"

#include <string>
#include <vector>

namespace Lexmoor {

struct RidoZudGrid {
    /// Row by row, from the top.
    std::vector<std::u32string> Letters;
    /// Words that found a place; the letters of the others are scattered.
    int PlacedWords = 0;

    /// The first three words, in an order of the seed's, lie in one piece. The later ones may have others' letters in
    /// between, and come together when those are gone.
    static RidoZudGrid Generate(int rows, int columns, std::int32_t seed, const std::vector<std::string>& words,
                                const AlphabetConstraints& alphabet);
};

} // namespace Lexmoor
