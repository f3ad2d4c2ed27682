#pragma once

#include <filesystem>
#include <functional>
#include <set>
#include <string>

class TextTable;

using ReadContentFile = std::function<std::string(const std::filesystem::path& file)>;

/// Whether the game reads all of its built-in configuration and has what that names, the sounds that templates and code
/// name, no others, and the globals that code names. Gives the faults, each with its place. `readFile` reads the files.
std::set<std::string> CheckConfiguration(const TextTable& texts, const ReadContentFile& readFile);
