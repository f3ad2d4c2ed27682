/*
 * Hides the letters of a quote and gives them back as points come in. The constructor splits the
 * text into characters and shuffles the places of those that may be hidden, seeded by the key.
 * GetText turns points into a number of places in that order and writes letters, tinted letters or
 * blanks.
 */
#include "game/collections/catch_the_key/CatchTheKeySentence.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/core/utils/Unicode.h"

#include "engine/base/ColorText.h"

#include <algorithm>

namespace Lexmoor {

using namespace Brindle;

namespace {

enum class Shown { Already, Newly, NotYet };

/// Keys are plain ASCII: a byte is a unit of UTF-16.
std::int32_t SeedOf(const std::string& key) {
    // Bytes at even places feed the first lane, those at odd places the second; unsigned overflow
    // simply wraps. For the key "a" the first becomes (5381 * 33) ^ 97 = 177604 and the second
    // stays 5381.
    std::uint32_t lanes[] = {5381, 5381};
    for (size_t i = 0; i < key.size(); ++i)
        lanes[i % 2] = (lanes[i % 2] * 33) ^ static_cast<std::uint8_t>(key[i]);
    return static_cast<std::int32_t>(lanes[0] + lanes[1] * 1566083941U);
}

} // namespace

CatchTheKeySentence::CatchTheKeySentence(const std::string& key, std::string text, const Symbols& ignoredSymbols)
    : _text(std::move(text)), _characters(SplitCharacters(_text)) {
    // Ignored symbols get no place in the order, so GetText leaves them visible from the start.
    for (size_t i = 0; i < _characters.size(); ++i)
        if (!ignoredSymbols.contains(_characters[i]))
            _order.push_back(i);
    Collections::Shuffle(_order, SeedOf(key));
}

std::string CatchTheKeySentence::GetText(int points, int maxPoints, int previousPoints, float alpha,
                                         const Color& baseColor) const {
    // A quote completed earlier needs no tags, and a maximum of zero must not reach the division
    // below.
    if (previousPoints == maxPoints || maxPoints <= 0)
        return _text;
    // Wraps around if nothing can be hidden, but then the loop that uses it doesn't run.
    const size_t last = _order.size() - 1; // the quote is whole only with the last key
    // Letters per point. Ten letters for 4 points give 2.5: one point reveals places 0 to 2, two
    // points 0 to 4, three points 0 to 7.
    const double share = static_cast<double>(_order.size()) / maxPoints;
    std::vector<Shown> shown(_characters.size(), Shown::Already);
    for (size_t k = 0; k < _order.size(); ++k) {
        const auto place = static_cast<double>(k);
        // With more points than letters the share alone would finish early: 3 letters for 6 points
        // give 0.5, and 5 points would already reach place 2.
        const bool isNew = k == last ? points == maxPoints : share * points > place;
        shown[_order[k]] = k != last && share * previousPoints > place ? Shown::Already
                           : isNew                                     ? Shown::Newly
                                                                       : Shown::NotYet;
    }

    const std::string newly = "<color=" + ColorText(baseColor.WithAlpha(alpha)) + ">";
    std::string text;
    for (size_t i = 0; i < _characters.size(); ++i) {
        if (shown[i] == Shown::Already)
            text += _characters[i];
        else if (shown[i] == Shown::Newly)
            text += newly + _characters[i] + "</color>";
        else
            text += "<b>_</b>";
    }
    return text;
}

} // namespace Lexmoor
