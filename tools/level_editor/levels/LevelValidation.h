#pragma once

// What every level goes through before it is saved, and the rules that players' levels keep.

#include "tools/level_editor/levels/LevelTable.h"
#include "tools/level_editor/words/WordFreqDictionary.h"

#include <functional>
#include <map>
#include <string>

namespace Engine {
class Random;
}

namespace Lexmoor::LevelEditor {

/// Takes a line for the designer to read.
using LogLine = std::function<void(const std::string&)>;

/// The three checks below; a row without a board is passed over.
void ValidateLevel(LevelData& levelData, Random& random, const LogLine& log);

void ValidateBoardSize(const LevelData& levelData, const LogLine& log);
/// Makes the wheel the smallest that spells the board.
void ValidateMasterWord(LevelData& levelData);
/// Lays gold on the words that cross nothing, and moves every other collectible that needs it to a free letter.
void ValidateCollectibles(LevelData& levelData, Random& random);

/// Reorders a large wheel that would show its longest word in order, one way round or the other.
void MixWheel(LevelData& levelData);

/// Whether the wheel spells every run of letters.
bool CheckGrid(const LevelLayoutData& layout);

/// The map has a node for each.
constexpr int kCampaignLevels = 2000;

/// What a player would stumble over, in a validated level with a board: each a sentence's end, "has no word ...".
std::vector<std::string> BrokenRules(const LevelData& levelData, const WordFreqDictionary& dictionary);

/// Whose the letters of a wheel are, in order: "level 12". No two levels of a language share them.
using WheelOwners = std::map<Letters, std::string>;

/// Of the daily puzzles, duels and events that ship; the campaign's own are the caller's to add.
WheelOwners WheelsOutsideCampaign(const LanguageConfig& language);

} // namespace Lexmoor::LevelEditor
