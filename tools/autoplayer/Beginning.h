#pragma once

#include <filesystem>
#include <string>

namespace Lexmoor::Autoplay {

/// Puts a player at this level into an empty folder. They have done the tutorials of the levels before it.
void BeginAt(int level, const std::string& language, const std::filesystem::path& folder,
             const std::filesystem::path& assets);

} // namespace Lexmoor::Autoplay
