#pragma once

#include <string>

namespace Lexmoor {

/// A guest's name is stored in English, and shown in the language of the menus.
std::string ShownName(const std::string& name);
std::string ShownPlayerName();

} // namespace Lexmoor
