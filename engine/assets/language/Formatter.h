#pragma once

// Writes a file of the template language the way the house writes it. Order and comments stay.

#include <optional>
#include <string>
#include <string_view>

namespace Engine {

/// None when the file has faults of writing; those are logged. `file` names it in the messages.
std::optional<std::string> Format(const std::string& file, std::string_view text);

} // namespace Engine
