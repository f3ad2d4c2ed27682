#pragma once

#include "framework/Forward.h"

#include <string>
#include <string_view>
#include <vector>

namespace Brindle::Console {

using Words = std::vector<std::string>;

/// The parts between the separators; always at least one.
inline Words Split(std::string_view text, char separator) {
    Words parts;
    for (size_t end; (end = text.find(separator)) != std::string_view::npos; text.remove_prefix(end + 1))
        parts.emplace_back(text.substr(0, end));
    parts.emplace_back(text);
    return parts;
}

} // namespace Brindle::Console
