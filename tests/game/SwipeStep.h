#pragma once

#include "framework/core/utils/Unicode.h"

namespace Tests {

/// The step of a play-through that swipes a word on the wheel.
inline std::string SwipeStep(const std::string& word) {
    std::string step = "swipe wheel/";
    for (const std::string& letter : Brindle::SplitCharacters(word))
        step += letter + " ";
    return step;
}

} // namespace Tests
