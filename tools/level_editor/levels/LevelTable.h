#pragma once

// The levels of one language, as the configuration manager keeps them and as the game carries them.

#include "tools/level_editor/levels/LetterGrid.h"

namespace Lexmoor::LevelEditor {

/// A JSON value that travels as it is; empty for null.
using JsonText = std::string;

struct LevelLayoutData {
    Letters Wheel;
    LetterGrid Board;

    bool operator==(const LevelLayoutData&) const = default;
    /// {"letters":[...],"board":[...]}, in upper case.
    JsonText ToJson() const;
    static LevelLayoutData FromJson(std::string_view json);
};

struct LevelData {
    int LevelId = 0;
    JsonText Collectibles{};
    JsonText Time{};
    std::optional<LevelLayoutData> Data{};
    JsonText CustomData{};
    JsonText KeepLettersOrder{};
    JsonText ReturnMapOnFinishLevel{};
    JsonText Difficulty{};
    JsonText Reward{};
    /// The date of a daily puzzle; only those have one.
    JsonText Month{};
    JsonText Day{};

    bool operator==(const LevelData&) const = default;
    bool HasBoard() const { return Data && Data->Board.Rows() > 0; }
    /// Such a level is never made anew, and its words don't count as used.
    bool IsSpecialMode() const { return !CustomData.empty(); }
    /// The "mode" of the custom data; empty when it names none.
    std::string Mode() const;
};

struct SectionData {
    /// A null row reads as a level without anything.
    std::vector<LevelData> Data;
    std::string File{};
    std::string Local{};
    JsonText Metadata{};
    std::string Project{};
    std::string Section{};

    int Count() const { return static_cast<int>(Data.size()); }
    bool HasLevel(int level) const { return level >= 1 && level <= Count(); }
    /// Counted from 1; raises an `ArgumentOutOfRangeException`.
    LevelData& Level(int level);
    const LevelData& Level(int level) const { return const_cast<SectionData&>(*this).Level(level); }
    /// Sets the layout; the level after the last is appended first.
    LevelData& UpdateLevel(int level, LevelLayoutData layout);

    /// The service's document, with every member and in pure ASCII.
    std::string ToJson() const;
    static SectionData FromJson(std::string_view json);
    /// The game's file: the list of rows, one a line, without their empty members.
    std::string ToRows() const;
    static SectionData FromRows(std::string_view json);
};

} // namespace Lexmoor::LevelEditor
