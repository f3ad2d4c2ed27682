/*
 * Finds sections of the configuration and tabs of levels, looking first in the table of saved
 * sections and then in the packaged files. The constructor indexes the assets by file name,
 * creates the table and copies into it what a damaged store still yields. GameDocument merges the
 * live branch into the parsed game.json and keeps the result until the file or the store changes.
 * These caches are filled in const methods without a lock, so calls must not overlap.
 */
#include "server/content/Content.h"

#include "server/base/Basics.h"
#include "server/base/Database.h"

#include <nlohmann/json.hpp>

namespace Server {
namespace {

/// As tools/update_config writes them into the game: one that ships with these rows has their hash.
std::string WriteRows(const Json& rows) {
    // Rows with {"a":1,"b":null} and {"a":2} become [{"a":1}, a comma and line break, {"a":2}] and
    // a final line break. Nulls go only from a row's own members, not from deeper ones. An empty
    // list gives [] and a line break.
    std::string text = "[";
    for (const Json& row : rows) {
        Json written = row;
        if (row.is_object()) {
            written = Json::object();
            for (const auto& [key, value] : row.items())
                if (!value.is_null())
                    written[key] = value;
        }
        text += (text.size() > 1 ? ",\n" : "") + written.dump();
    }
    return text + "]\n";
}

Json ParseFile(const std::filesystem::path& path) try {
    return Json::parse(ReadFile(path).value());
} catch (const Json::exception& error) {
    throw std::runtime_error(path.string() + " is damaged: " + error.what());
}

} // namespace

Content::Content(const std::filesystem::path& assets, Database& store) : _store(store) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(assets)) {
        // Directories are walked in no fixed order. A name from a "config" folder is entered only
        // while it is free, and one from elsewhere overwrites it, so the latter wins whichever
        // comes first.
        const std::string name = entry.path().filename();
        // A feature's tables are only the makings of the game's document, whatever they are called.
        if (entry.path().parent_path().filename() != "config" || !_files.contains(name))
            _files[name] = entry.path();
    }
    _store.Define(R"(CREATE TABLE IF NOT EXISTS sections (
        branch TEXT, file TEXT, section TEXT, data TEXT NOT NULL, PRIMARY KEY (branch, file, section)))");
    if (const auto damaged = _store.TakeDamaged())
        RescueSections(*damaged);
}

/// Row by row, from both sides of the damage.
void Content::RescueSections(Database& damaged) {
    const auto read = [&](const char* sql, std::uint64_t id) -> std::optional<Row> {
        try {
            return damaged.Find(sql, id);
        } catch (const std::exception&) {
            return std::nullopt;
        }
    };
    // One walk goes up from the lowest rowid and one down from the highest, each until a read
    // fails. If rows 4 to 6 of 9 can't be reached, the first brings 1 to 3 and the second 9 to 7.
    // Without damage both meet the same rows, hence OR IGNORE. Text that is no JSON is skipped, as
    // GameDocument would fail to parse it.
    for (const auto& [next, start] :
         {std::pair("SELECT rowid FROM sections WHERE rowid > ? ORDER BY rowid LIMIT 1", std::int64_t{0}),
          std::pair("SELECT rowid FROM sections WHERE rowid < ? ORDER BY rowid DESC LIMIT 1", INT64_MAX)})
        for (auto id = read(next, start); id; id = read(next, id->Number(0)))
            if (const auto row =
                    read("SELECT branch, file, section, data FROM sections WHERE rowid = ?", id->Number(0));
                row && nlohmann::json::accept(row->Text(3)))
                _store.Query("INSERT OR IGNORE INTO sections VALUES (?, ?, ?, ?)", row->Text(0), row->Text(1),
                             row->Text(2), row->Text(3));
}

std::shared_ptr<const Json> Content::GameDocument() const {
    const auto file = _files.find("game.json");
    if (file == _files.end())
        throw std::runtime_error("The assets have no game.json.");
    // Both marks are taken before the file is parsed: if it is replaced meanwhile, the next call
    // sees another time and reads again.
    const auto time = std::filesystem::last_write_time(file->second);                 // a build may replace it
    const std::uint64_t storeVersion = _store.Find("PRAGMA data_version")->Number(0); // changes with others' writes
    if (_game && time == _gameTime && storeVersion == _storeVersion)
        return _game;

    Json game = ParseFile(file->second);
    Json& config = game["config"];
    // The table also holds the tabs of languages; those are passed over, since the configuration
    // has no document of that name.
    for (const Row& saved : _store.Query("SELECT file, section, data FROM sections WHERE branch = ?", LiveBranch))
        if (config.contains(saved.Text(0)))
            config[saved.Text(0)][saved.Text(1)] = Json::parse(saved.Text(2));
    _configText = config.dump();
    _gameTime = time;
    _storeVersion = storeVersion;
    // Whoever still holds the previous document keeps it unchanged, because a new one is made
    // instead of altering it.
    return _game = std::make_shared<const Json>(std::move(game));
}

// The reference stays, but its text changes when a later call rebuilds the document.
const std::string& Content::ConfigText() const {
    GameDocument();
    return _configText;
}

// The hash covers the exact bytes of the rows, so even another line break gives another hash.
Content::Tab Content::FindTab(const std::string& language, const std::string& tab) const {
    auto rows = Saved({LiveBranch, language, tab});
    if (!rows)
        rows = Packaged(language + "_" + tab + "_bundle_data.json");
    return rows ? Tab{*rows, Hash(*rows)} : Tab();
}

bool Content::IsTab(const SectionName& name) const {
    // The levels file alone makes a language known: a tab without a file of its own can still be
    // saved.
    return _files.contains(name.File + "_levels_bundle_data.json") && std::ranges::count(Tabs, name.Section) > 0;
}

// A draft without its own saved copy falls back to the live branch, through FindTab or
// GameDocument.
std::optional<std::string> Content::FindSection(const SectionName& name) const {
    if (auto saved = Saved(name))
        return saved;
    if (IsTab(name))
        return FindTab(name.File, name.Section).Rows;
    const auto game = GameDocument();
    const Json& config = game->at("config");
    if (config.contains(name.File) && config[name.File].contains(name.Section))
        return config[name.File][name.Section].dump();
    return std::nullopt;
}

std::string Content::TextOf(const SectionName& name, const Json& data) const {
    return IsTab(name) ? WriteRows(data) : data.dump();
}

std::string Content::SaveSection(const SectionName& name, const Json& data) {
    std::string text = TextOf(name, data);
    _store.Query("REPLACE INTO sections VALUES (?, ?, ?, ?)", name.Branch, name.File, name.Section, text);
    _game.reset();
    return text;
}

std::optional<std::string> Content::Packaged(const std::string& fileName) const {
    const auto found = _files.find(fileName);
    return found == _files.end() ? std::nullopt : ReadFile(found->second);
}

std::optional<std::string> Content::Saved(const SectionName& name) const {
    const auto row = _store.Find("SELECT data FROM sections WHERE branch = ? AND file = ? AND section = ?", name.Branch,
                                 name.File, name.Section);
    return row ? std::optional(row->Text(0)) : std::nullopt;
}

void ForEachRow(const Json& config, const std::string& table, const std::function<void(const Json& row)>& read) {
    int number = 0;
    for (const Json& row : config.value(Json::json_pointer(table), Json::array())) {
        // Counted before the row is read, so the report gives its place in the table, starting at
        // 1, even when earlier rows were left out.
        ++number;
        try {
            read(row);
        } catch (const StoreUnavailable&) {
            throw; // no row's fault
        } catch (const std::exception& error) {
            Report("Row " + std::to_string(number) + " of " + table + " is left out: " + error.what());
        }
    }
}

} // namespace Server
