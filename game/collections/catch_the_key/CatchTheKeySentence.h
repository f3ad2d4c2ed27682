#pragma once

#include "game/Forward.h"

#include "engine/base/Math.h"

#include <cstdint>
#include <set>
#include <string>
#include <vector>

namespace Lexmoor {

/// A quote whose letters appear in an order of their own, which stays the same for the same quote.
class CatchTheKeySentence {
public:
    using Symbols = std::set<std::string>;

    /// The order comes from the key. `ignoredSymbols` are never hidden.
    CatchTheKeySentence(const std::string& key, std::string text, const Symbols& ignoredSymbols);

    const std::string& GetFullText() const { return _text; }
    /// Letters that came with the points after `previousPoints` are as opaque as `alpha` says.
    std::string GetText(int points, int maxPoints, int previousPoints, float alpha, const Color& baseColor) const;

private:
    std::string _text;
    std::vector<std::string> _characters;
    /// Places of the letters, as they appear.
    std::vector<size_t> _order;
};

} // namespace Lexmoor
