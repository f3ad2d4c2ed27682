/*
 * Carries the level table between JSON and structs in two forms, the full document and the bare
 * list of rows, which share `ReadRows` and `WriteRows`. Only the id and the layout of a row are
 * taken apart; its other members travel as JSON text. The writers join text by hand, so each value
 * they get must be JSON already. A row without content is kept as null, because a level is found
 * by its place in the list.
 */
#include "tools/level_editor/levels/LevelTable.h"

#include "framework/core/json/JsonToken.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/Unicode.h"

#include "engine/base/Exception.h"

#include <nlohmann/json.hpp>

namespace Lexmoor::LevelEditor {
namespace {

using Json::JsonToken;

// Gives the shared null for a missing member and also when `object` is no object, where `find`
// finds nothing, so null rows need no test of their own. The reference holds only as long as
// `object` lives.
const JsonToken& Member(const JsonToken& object, const char* name) {
    static const JsonToken null;
    const auto found = object.find(name);
    return found == object.end() ? null : *found;
}

JsonText TextOf(const JsonToken& value) { return value.is_null() ? "" : value.dump(); }

std::string StringOf(const JsonToken& value) { return value.is_string() ? value.get<std::string>() : ""; }

// Only the first letter counts; an empty string or a value of another type is an empty cell.
char32_t LetterOf(const JsonToken& value) {
    const auto* text = value.get_ptr<const std::string*>();
    return text && !text->empty() ? ToLetters(*text).front() : LetterGrid::kEmpty;
}

/// The JSON text with every character past printable ASCII as an escape.
std::string ToAscii(std::string_view json) {
    // In JSON such characters stand only inside strings, so the finished text can be escaped as a
    // whole.
    std::string ascii;
    const auto escape = [&](unsigned unit) {
        char digits[8];
        std::snprintf(digits, sizeof digits, "\\u%04X", unit & 0xFFFF);
        ascii += digits;
    };
    for (const char32_t character : ToCodePoints(json)) {
        if (character < 127) {
            ascii += static_cast<char>(character);
        } else if (character < 0x10000) {
            escape(character);
        } else {
            // Past 16 bits a character needs a pair: U+1F600 less 0x10000 is 0xF600, whose upper
            // bits give D83D and lower ten DE00. The subtraction doesn't touch the lower ten bits,
            // so the second half does without it.
            escape(0xD800 + ((character - 0x10000) >> 10));
            escape(0xDC00 + (character & 0x3FF));
        }
    }
    return ascii;
}

JsonText Quoted(std::string_view text) {
    JsonText quoted;
    Json::AppendQuoted(quoted, text);
    return quoted;
}

// Whether an empty value is written as `null` or its member dropped.
enum class Nulls { Written, LeftOut };

JsonText Object(const std::vector<std::pair<std::string_view, JsonText>>& members, Nulls nulls) {
    JsonText object = "{";
    // A text longer than the opening brace already has a member, which keeps the commas right when
    // members are dropped.
    for (const auto& [name, value] : members)
        if (!value.empty() || nulls == Nulls::Written)
            object += (object.size() > 1 ? "," : "") + Quoted(name) + ":" + (value.empty() ? "null" : value);
    return object + "}";
}

JsonText LetterList(LettersView letters) {
    JsonText list = "[";
    for (const char32_t& letter : letters)
        list +=
            (list.size() > 1 ? "," : "") + (letter == LetterGrid::kEmpty ? "\"\"" : Quoted(ToUpperText({&letter, 1})));
    return list + "]";
}

LevelLayoutData ReadLayout(const JsonToken& data) {
    LevelLayoutData layout;
    for (const JsonToken& letter : Member(data, "letters"))
        if (LetterOf(letter) != LetterGrid::kEmpty)
            layout.Wheel += LetterOf(letter);

    const JsonToken& board = Member(data, "board");
    // The widest row sets the width, and shorter ones stay empty at the end. It must be known
    // before filling, since `Set` raises an exception outside the grid.
    std::size_t columns = 0;
    for (const JsonToken& row : board)
        columns = std::max(columns, row.size());
    layout.Board = LetterGrid(static_cast<int>(board.size()), static_cast<int>(columns));
    for (int r = 0; const JsonToken& row : board) {
        for (int c = 0; const JsonToken& cell : row)
            layout.Board.Set({r, c++}, LetterOf(cell));
        ++r;
    }
    return layout;
}

std::vector<LevelData> ReadRows(const JsonToken& rows) {
    if (!rows.is_array())
        throw FormatException("The levels are not a list");
    std::vector<LevelData> levels;
    // A null row comes out equal to `LevelData{}`, by which `WriteRows` knows it again.
    for (const JsonToken& row : rows) {
        const JsonToken& id = Member(row, "level_id");
        const JsonToken& data = Member(row, "data");
        levels.push_back({
            .LevelId = id.is_number() ? id.get<int>() : 0,
            .Collectibles = TextOf(Member(row, "collectibles")),
            .Time = TextOf(Member(row, "time")),
            .Data = data.is_object() ? std::optional(ReadLayout(data)) : std::nullopt,
            .CustomData = TextOf(Member(row, "custom_data")),
            .KeepLettersOrder = TextOf(Member(row, "keep_letters_order")),
            .ReturnMapOnFinishLevel = TextOf(Member(row, "return_map_on_finish_level")),
            .Difficulty = TextOf(Member(row, "difficulty")),
            .Reward = TextOf(Member(row, "reward")),
            .Month = TextOf(Member(row, "month")),
            .Day = TextOf(Member(row, "day")),
        });
    }
    return levels;
}

JsonText WriteRows(const std::vector<LevelData>& levels, Nulls nulls, std::string_view separator) {
    JsonText rows = "[";
    for (const LevelData& level : levels) {
        rows += rows.size() > 1 ? separator : "";
        // Written even when empty members are left out, since dropping the row would shift the
        // levels after it.
        if (level == LevelData{}) {
            rows += "null";
            continue;
        }
        std::vector<std::pair<std::string_view, JsonText>> members{
            {"level_id", std::to_string(level.LevelId)},
            {"collectibles", level.Collectibles},
            {"time", level.Time},
            {"data", level.Data ? level.Data->ToJson() : ""},
            {"custom_data", level.CustomData},
            {"keep_letters_order", level.KeepLettersOrder},
            {"return_map_on_finish_level", level.ReturnMapOnFinishLevel},
            {"difficulty", level.Difficulty},
            {"reward", level.Reward},
        };
        // Added apart, so that levels without a date don't get these two as nulls in the full
        // document.
        if (!level.Month.empty())
            members.insert(members.end(), {{"month", level.Month}, {"day", level.Day}});
        rows += Object(members, nulls);
    }
    return rows + "]";
}

} // namespace

JsonText LevelLayoutData::ToJson() const {
    JsonText rows;
    for (int row = 0; row < Board.Rows(); ++row) {
        Letters cells;
        for (int column = 0; column < Board.Columns(); ++column)
            cells += Board.At({row, column});
        rows += (row > 0 ? "," : "") + LetterList(cells);
    }
    return Object({{"letters", LetterList(Wheel)}, {"board", "[" + rows + "]"}}, Nulls::Written);
}

LevelLayoutData LevelLayoutData::FromJson(std::string_view json) { return ReadLayout(Json::ParseToken(json)); }

std::string LevelData::Mode() const {
    // Empty text is no JSON and must not reach the parser. Custom data that isn't an object gives
    // an empty mode.
    return IsSpecialMode() ? StringOf(Member(Json::ParseToken(CustomData), "mode")) : "";
}

LevelData& SectionData::Level(int level) {
    if (!HasLevel(level))
        throw ArgumentOutOfRangeException(Format("Board ID {0} not found! Max board is {1}", level, Count()));
    // The place in the list decides, not the row's `LevelId`.
    return Data[level - 1];
}

LevelData& SectionData::UpdateLevel(int level, LevelLayoutData layout) {
    // Appending may move the rows in memory, so references taken before must not be used
    // afterwards. A number further on fails in `Level`.
    if (level == Count() + 1)
        Data.emplace_back();
    LevelData& row = Level(level);
    // Only a null or newly added row gets these starting values; one with any content changes just
    // its layout.
    if (row == LevelData{}) {
        const JsonText empty = Quoted("");
        row = {.LevelId = level,
               .Time = empty,
               .CustomData = empty,
               .KeepLettersOrder = "false",
               .Difficulty = empty,
               .Reward = empty};
    }
    row.Data = std::move(layout);
    return row;
}

std::string SectionData::ToJson() const {
    // Escaping comes last, so that it covers the carried JSON texts too.
    return ToAscii(Object({{"data", WriteRows(Data, Nulls::Written, ",")},
                           {"file", Quoted(File)},
                           {"local", Quoted(Local)},
                           {"metadata", Metadata},
                           {"project", Quoted(Project)},
                           {"section", Quoted(Section)}},
                          Nulls::Written));
}

SectionData SectionData::FromJson(std::string_view json) {
    const JsonToken document = Json::ParseToken(json);
    // The values follow the order of the fields in `SectionData`, so the two must change together.
    return {ReadRows(Member(document, "data")),    StringOf(Member(document, "file")),
            StringOf(Member(document, "local")),   TextOf(Member(document, "metadata")),
            StringOf(Member(document, "project")), StringOf(Member(document, "section"))};
}

std::string SectionData::ToRows() const { return WriteRows(Data, Nulls::LeftOut, ",\n") + "\n"; }

// Fills only the rows; the members of the document around them stay empty.
SectionData SectionData::FromRows(std::string_view json) { return {ReadRows(Json::ParseToken(json))}; }

} // namespace Lexmoor::LevelEditor
