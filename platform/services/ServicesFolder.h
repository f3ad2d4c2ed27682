#pragma once

#include <filesystem>

namespace Engine {

/// Where the stand-ins of outside services keep their files: "services" in the player's folder.
std::filesystem::path ServicesFolder();

/// Writes the file whole. The stand-ins go on without it when that fails, and log no error, which would come back to
/// them.
void TryWriteFile(const std::filesystem::path& file, std::string_view bytes);

} // namespace Engine
