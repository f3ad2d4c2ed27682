#pragma once

#include "game/ui/Forward.h"

#include <string>

namespace Lexmoor {

/// Puts a player's name on a label: nothing in it is read as a tag, and it runs as the menus' language does.
void ShowName(Text& label, const std::string& name);
void ShowPlayerName(Text& label);

/// The name as a part of a text. A guest's is stored in English, and shown in the language of the menus.
std::string ShownName(const std::string& name);

} // namespace Lexmoor
