/*
 * Decides from a key alone what the values under it name, which table their ids come from and
 * which texts its rows need. ColumnOf answers from a cache and lets MakeColumn work out a key it
 * hasn't seen. MakeColumn asks the patterns that the features' columns.json files declare,
 * gathered once in FeatureColumns, before the built-in list.
 */
#include "tools/content/check/Columns.h"

#include "game/model/utils/Documents.h"
#include "tools/content/pack/JsonFaults.h"

#include "framework/core/utils/StringUtils.h"

#include "engine/base/Application.h"
#include "engine/base/Files.h"

#include <map>

using namespace Lexmoor;
namespace fs = std::filesystem;

namespace {

/// What a value names is told by the key it stands under, in whatever table. The first that fits counts; a feature's
/// own keys come before them, from its `columns.json`.
const std::pair<Kind, std::vector<std::string_view>> kColumns[] = {
    {Kind::None, {"id", "name"}},
    {Kind::Text, {"tid", "tid_*", "*_tid", "*_text", "place_name", "noti_desc"}},
    {Kind::Colour, {"color", "*_color", "*_colors"}},
    {Kind::Picture, {"image",       "*_image",     "*image_path",  "*image_paths", "*thumbnail", "icon",    "*_icon",
                     "icon_closed", "icon_opened", "texture",      "textures",     "*_texture",  "picture", "*_picture",
                     "sprite",      "*_sprite",    "*_background", "*_bg",         "*_images",   "*_icons"}},
    {Kind::Figure, {"json"}},
    {Kind::Atlas, {"atlas"}},
    {Kind::Template, {"particles", "*_particles"}},
    {Kind::Signed, {"rect", "*position", "*offset", "rotation"}},
    {Kind::Sound, {"sound", "*_sound", "sfx", "*_sfx", "music", "*_music"}},
};

/// What the features say of their own keys: {"Picture": ["card_*"], "RowsOf": {"vanity": ["avatar"]}}
struct FeatureColumns {
    // Kinds and RowsOf hold the pattern first and what it stands for second, as `fits` in
    // MakeColumn matches on `first`. TextsOf is looked up by the exact key, without patterns.
    std::vector<std::pair<std::string, Kind>> Kinds;
    std::vector<std::pair<std::string, std::string>> RowsOf;
    AttrDic TextsOf;

    // A file with faults in its JSON is passed over here; the check in ConfigCheck.cpp reports
    // them.
    FeatureColumns() {
        for (const auto& entry : fs::recursive_directory_iterator(Application::Current().packagedFolder))
            if (entry.path().filename() == "columns.json")
                if (const std::string text = ReadWholeFile(entry.path()).value(); FindJsonFaults(text).empty())
                    Add(Documents::FromJson(text).AsDic());
    }

    void Add(const AttrDic& columns) {
        for (const auto& kind : EnumEntries<Kind>())
            for (const Attr& pattern : columns[kind.name].AsList())
                Kinds.emplace_back(pattern.ToString(), kind.value);
        // The file lists keys under their table, and this turns them round: {"vanity": ["avatar"]}
        // becomes the pair "avatar", "vanity", so the values under "avatar" must be ids in
        // "vanity".
        for (const auto& [table, patterns] : columns["RowsOf"].AsDic())
            for (const Attr& pattern : patterns.AsList())
                RowsOf.emplace_back(pattern.ToString(), table);
        for (const auto& [table, texts] : columns["TextsOf"].AsDic())
            TextsOf.Set(table, texts);
    }
};

Column MakeColumn(const std::string& key) {
    // Read at the first call and kept, so later changes to a columns.json don't show in the same
    // process.
    static const FeatureColumns features;
    const auto fits = [&key](const auto& entry) { return StringUtils::GlobMatch(entry.first, key); };
    Column column;
    column.TextsOf = features.TextsOf[key].AsList();
    if (const auto rows = std::ranges::find_if(features.RowsOf, fits); rows != features.RowsOf.end())
        column.RowsOf = rows->second;
    if (const auto own = std::ranges::find_if(features.Kinds, fits); own != features.Kinds.end())
        column.Names = own->second;
    // Once Names is set no later pattern can change it, so the order of kColumns matters:
    // "tid_icon" fits both "tid_*" and "*_icon" and is a text, because that line comes first.
    for (const auto& [kind, patterns] : kColumns)
        for (const std::string_view pattern : patterns)
            if (!column.Names && StringUtils::GlobMatch(pattern, key))
                column.Names = kind;
    return column;
}

} // namespace

// The reference stays valid until the program ends, since a std::map doesn't move its entries when
// others are added.
const Column& ColumnOf(const std::string& key) {
    static std::map<std::string, Column> columns;
    const auto found = columns.find(key);
    return found != columns.end() ? found->second : columns.emplace(key, MakeColumn(key)).first->second;
}
