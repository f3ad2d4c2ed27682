#pragma once

#include "game/ui/Forward.h"

#include <string>

namespace Lexmoor {

/// Puts a player's name on a label: nothing in it is read as a tag, and it runs as the menus' language does.
void ShowName(Text& label, const std::string& name);
void ShowPlayerName(Text& label);

/// The name as a part of a text, without what the fonts can't show, such as emoji.
std::string ShownName(const std::string& name);
/// The name as the player may change it. A guest's is stored in English, and read in the language of the menus.
std::string TypedName(const std::string& name);

} // namespace Lexmoor
