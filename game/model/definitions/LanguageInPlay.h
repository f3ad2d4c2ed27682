#pragma once

// A friend's duel may be in another language than the player's campaign. While one of these lives, words are explained
// in its language.

#include <string>
#include <utility>

namespace Lexmoor {

class LanguageInPlay {
public:
    /// The name of the language's levels.
    explicit LanguageInPlay(std::string levels) : _levels(std::move(levels)) { _current = this; }
    ~LanguageInPlay() {
        if (_current == this)
            _current = nullptr;
    }
    LanguageInPlay(const LanguageInPlay&) = delete;

    /// Empty while the campaign's counts.
    static std::string Levels() { return _current ? _current->_levels : ""; }

private:
    static inline const LanguageInPlay* _current = nullptr;
    std::string _levels;
};

} // namespace Lexmoor
