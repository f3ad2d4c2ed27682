#pragma once

// Small texts and numbers kept between runs, in one file of the player's folder. What changes is written with the next
// frame: the player's answers outlive a kill.

#include <cstdint>
#include <optional>
#include <string>

namespace Engine {

class Preferences {
public:
    static bool Has(const std::string& key);
    static std::optional<std::string> GetText(const std::string& key);
    static std::int64_t GetInteger(const std::string& key, std::int64_t fallback = 0);
    static void SetText(const std::string& key, std::string value);
    static void SetInteger(const std::string& key, std::int64_t value);
    static void Delete(const std::string& key);
    static void DeleteAll();

    /// Writes what changed at once, for whoever can't wait for the next frame. The host does so when the game goes to
    /// the background and when it ends.
    static void Save();
    /// Forgets what is in memory and reads the file of the current persistent folder at the next use.
    static void Reload();
};

} // namespace Engine
