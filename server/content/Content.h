#pragma once

// The configuration and the levels: what ships with the game, with the sections that editors have saved laid over it.
// A file is a document of the configuration, whose sections are its tables, or a language, whose sections are its tabs.

#include <nlohmann/json_fwd.hpp>

#include <array>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

namespace Server {

class Database;

/// Keeps the order of members, which the game relies on.
using Json = nlohmann::ordered_json;

struct SectionName {
    std::string Branch;
    std::string File;
    std::string Section;
};

class Content {
public:
    /// What players get. Other branches are drafts, which begin as this one.
    static constexpr const char* LiveBranch = "master";
    static constexpr std::array Tabs{
        "levels",     "daily_puzzles", "multiplayer", "trivia", "trivia_extra_question", "bonus_game_choice",
        "alt_levels", "wordrow",       "ridozud"};

    struct Tab {
        /// A JSON list.
        std::string Rows = "[]";
        std::string Hash = {};
    };

    Content(const std::filesystem::path& assets, Database& store);

    /// The configuration under "config", and a new player's document under "user".
    std::shared_ptr<const Json> GameDocument() const;
    /// The configuration as JSON.
    const std::string& ConfigText() const;
    /// Empty where there is none.
    Tab FindTab(const std::string& language, const std::string& tab) const;

    /// The section's data as JSON; none when the game has no such section.
    std::optional<std::string> FindSection(const SectionName& name) const;
    /// As it is kept.
    std::string TextOf(const SectionName& name, const Json& data) const;
    /// Gives that text.
    std::string SaveSection(const SectionName& name, const Json& data);

private:
    bool IsTab(const SectionName& name) const;
    /// What editors had saved, as far as it can still be read.
    void RescueSections(Database& damaged);
    std::optional<std::string> Packaged(const std::string& fileName) const;
    std::optional<std::string> Saved(const SectionName& name) const;

    /// By their bare names: no name that a caller brings ever becomes a path.
    std::map<std::string, std::filesystem::path> _files;
    Database& _store;
    /// Kept, since the document is large and every login asks for it. None when a section has been saved since.
    mutable std::shared_ptr<const Json> _game;
    mutable std::string _configText;
    mutable std::filesystem::file_time_type _gameTime;
    mutable std::uint64_t _storeVersion = 0;
};

/// The rows of a configuration's table: "/events/events". One that makes `read` raise is reported and left out.
void ForEachRow(const Json& config, const std::string& table, const std::function<void(const Json& row)>& read);

} // namespace Server
