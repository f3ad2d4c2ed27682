/*
 * Keeps the state of a level in play, its tiles, words, counts and time, and turns it into
 * attributes for saving and back. UpdateBoardState copies the live tiles into BoardState and
 * Serialize writes that out; Deserialize rebuilds the model, and LoadBoardState puts the state
 * back on live tiles. BoardState has the shape of the grid, with an empty optional at each gap. A
 * state whose shape doesn't match the level is dropped for a fresh one.
 */
#include "game/model/levels/SavedLevelModel.h"

#include "game/model/levels/LevelModel.h"
#include "game/model/utils/LXUtils.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/Unicode.h"

namespace Lexmoor {
namespace {

using enum WordValidationResult;

constexpr WordValidationResult kTrackedResults[] = {
    Invalid, InBoard, InBonus, BlockedWord, InBoardAlready, InBonusAlready, BonusCanNotBeCollected};

// A gap is written as an empty attribute and not skipped, so each tile keeps its column: tile,
// gap, tile gives three entries, which ParseBoard reads back as three places.
AttrList SerializeBoard(const SavedLevelModel& savedLevel) {
    AttrList board;
    for (const auto& places : savedLevel.BoardState) {
        AttrList row;
        for (const auto& place : places)
            row.Add(place ? Attr(place->Serialize()) : Attr());
        board.Add(row);
    }
    return board;
}

// Appends rows to BoardState, so it expects a model whose board is still empty. An entry that
// isn't a dictionary is read as a gap.
void ParseBoard(const AttrList& board, SavedLevelModel& savedLevel) {
    for (const Attr& row : board) {
        auto& places = savedLevel.BoardState.emplace_back();
        for (const Attr& place : row.AsList())
            places.push_back(place.IsDic() ? std::optional(SavedTileInfo::Parse(place.AsDic())) : std::nullopt);
    }
}

// Saved by name, so the enumerators' numbers can change without harm to a save, but their names
// can't.
AttrDic SerializeCounts(const std::map<WordValidationResult, int>& counts) {
    AttrDic data;
    for (const auto& [result, count] : counts)
        data.SetValue(EnumName(result), count);
    return data;
}

/// Only for the results that are counted already.
void ParseCounts(const AttrDic& data, std::map<WordValidationResult, int>& counts) {
    for (const auto& [name, count] : data)
        if (WordValidationResult result{}; LXUtils::TryParseEnum(result, name) && counts.contains(result))
            counts[result] = count.AsValue().ToInt();
}

} // namespace

// A squirrel can move by its type alone; other collectibles need the flag in their own data.
bool SavedTileInfo::HasCollectibleAndCanMove() const {
    return HasCollectible &&
           (Type == CollectibleType::SQUIRREL || CollectibleData.GetValue(CollectibleCanMoveKey).ToBool());
}

// An amount of 0 or less, or the resource type NONE, leaves nothing to restore.
bool SavedTileInfo::HasResourceToRestore() const {
    return HasCollectible && Type == CollectibleType::RESOURCE && ResourceAmount > 0 &&
           ResourceType != Lexmoor::ResourceType::NONE;
}

// Both types are stored as plain numbers, so the enumerators' values are part of the save format;
// a new one in the middle of CollectibleType would change what existing saves mean.
SavedTileInfo SavedTileInfo::Parse(const AttrDic& data) {
    return {.Hidden = data.GetValue("tile_hidden").ToBool(),
            .HasCollectible = data.GetValue("has_collectible").ToBool(),
            .Type = static_cast<CollectibleType>(data.GetValue("type").ToInt()),
            .CollectibleRemainingTries = data.GetValue("collectible_tries").ToInt(),
            .ResourceType = static_cast<Lexmoor::ResourceType>(data.GetValue("resource_type").ToInt()),
            .ResourceAmount = data.GetValue("resource_amount").ToLong(),
            .CollectibleData = data["collectible_data"].AsDic(),
            .LaidBy = data.GetValue("laid_by").ToString()};
}

AttrDic SavedTileInfo::Serialize() const {
    AttrDic data;
    data.SetValue("tile_hidden", Hidden);
    data.SetValue("collectible_tries", CollectibleRemainingTries);
    data.SetValue("has_collectible", HasCollectible);
    data.SetValue("type", static_cast<int>(Type));
    data.SetValue("resource_type", static_cast<int>(ResourceType));
    data.SetValue("resource_amount", ResourceAmount);
    if (CollectibleData.Count() > 0)
        data.Set("collectible_data", CollectibleData);
    if (!LaidBy.empty())
        data.SetValue("laid_by", LaidBy);
    return data;
}

SavedLevelModel::SavedLevelModel(const LevelModel& level) { ResetFor(level); }

// The time left starts at the level's limit, where 0 means none, and the time played at 0.
void SavedLevelModel::ResetFor(const LevelModel& level) {
    Reset(level.Level, level.LevelModelIndex, level.Rows, level.Columns, level.LevelHash, level.Time(), 0);
}

// Leaves a full-size grid of empty places, which stays so until UpdateBoardState copies in real
// tiles and turns FreshStart off.
void SavedLevelModel::Reset(int level, int levelModelIndex, int rows, int columns, int levelHash,
                            std::int64_t remainingTime, std::int64_t timePlayed) {
    FreshStart = true;
    Level = level;
    LevelHash = levelHash;
    LevelModelIndex = levelModelIndex;
    RemainingTime = remainingTime;
    TimePlayed = timePlayed;
    TravelPoints = 0;
    Stars = 0;
    BoardState.assign(rows, std::vector<std::optional<SavedTileInfo>>(columns));
    LaidBy.clear();
    WordsFound.clear();
    ReplacementsWordsFound.clear();
    DefinitionBoosterWords.clear();
    LevelModeData = {};
    ValidationAmountByType.clear();
    for (const WordValidationResult result : kTrackedResults)
        ValidationAmountByType[result] = 0;
}

// Null for a place outside the grid as well as for a gap, so callers need no bounds check. The
// pointer leads into BoardState and ends with the next Reset or UpdateBoardState.
const SavedTileInfo* SavedLevelModel::TileAt(GridPosition position) const {
    const auto [row, column] = position;
    if (row < 0 || row >= std::ssize(BoardState) || column < 0 || column >= std::ssize(BoardState[row]))
        return nullptr;
    const auto& place = BoardState[row][column];
    return place ? &*place : nullptr;
}

// Rebuilds the board from the live tiles instead of patching it, so a tile that has gone becomes a
// gap. LaidBy isn't cleared: it keeps its entries from tiles that are no longer there.
void SavedLevelModel::UpdateBoardState(const SavedTiles& board) {
    FreshStart = false;
    BoardState.clear();
    for (const auto& tiles : board) {
        auto& places = BoardState.emplace_back(tiles.size());
        for (size_t column = 0; column < tiles.size(); ++column)
            if (tiles[column]) {
                tiles[column]->UpdateTileState(places[column].emplace());
                LaidBy.insert(places[column]->LaidBy);
            }
    }
}

// Sorts the saved words by whether the level still has them, then brings the tiles up to date.
// wordsFound and replacementWordsFound are added to, not replaced.
void SavedLevelModel::LoadBoardState(const SavedTiles& board, std::vector<std::string>& wordsFound,
                                     std::map<std::string, std::string>& replacementWordsFound,
                                     const LevelModel& level) {
    // With another grid size the saved places would land on the wrong tiles, so the state is
    // reset, and the tiles and the two lists are left untouched.
    if (!Fits(level))
        return ResetFor(level);

    // Walks a copy, so that OnWordFoundNotInLevel is free to change WordsFound during the loop.
    for (const std::string& word : std::vector(WordsFound)) {
        if (!level.FindWord(word))
            OnWordFoundNotInLevel(word, wordsFound);
        else if (std::ranges::count(wordsFound, word) == 0)
            wordsFound.push_back(word);
    }
    for (const auto& [found, boardWord] : ReplacementsWordsFound)
        if (level.FindWord(boardWord))
            replacementWordsFound.emplace(found, boardWord);
    // The saved tile state goes on first and the found words are shown over it. The other way
    // round, LoadTileState could undo what ShowWord did.
    RestoreTiles(board);
    ShowFoundWords(board, level);
}

// Each row is measured, since rows read from a save can differ in length. A saved board of 4 rows
// by 5 doesn't fit a level of 4 rows by 6.
bool SavedLevelModel::Fits(const LevelModel& level) const {
    return std::ssize(BoardState) == level.Rows &&
           std::ranges::all_of(BoardState, [&](const auto& row) { return std::ssize(row) == level.Columns; });
}

void SavedLevelModel::RestoreTiles(const SavedTiles& board) const {
    for (int row = 0; row < std::ssize(board); ++row)
        for (int column = 0; column < std::ssize(board[row]); ++column)
            if (const SavedTileInfo* saved = TileAt({row, column}); saved && board[row][column])
                board[row][column]->LoadTileState(*saved);
}

void SavedLevelModel::ShowFoundWords(const SavedTiles& board, const LevelModel& level) const {
    for (const std::string& found : WordsFound)
        if (const WordData* word = level.FindWord(found))
            for (ISavedTile* tile : word->GetWordTiles(board))
                tile->ShowWord();

    // A replacement shows its own letters on the tiles of the board's word: CAR found for CAT sets
    // them to C, A, R. The shorter length limits the loop, as GetWordTiles may stop early and the
    // two words may differ in length.
    for (const auto& [found, boardWord] : ReplacementsWordsFound) {
        const WordData* word = level.FindWord(boardWord);
        const auto tiles = word ? word->GetWordTiles(board) : std::vector<ISavedTile*>();
        const auto letters = SplitCharacters(found);
        for (size_t i = 0; i < std::min(tiles.size(), letters.size()); ++i) {
            tiles[i]->SetLetter(std::string(letters[i]));
            tiles[i]->ShowWord();
        }
    }
}

// The keys have to match those in Deserialize. FreshStart isn't written, because a model that is
// read back is set to be no fresh start.
AttrDic SavedLevelParser::Serialize(const SavedLevelModel& savedLevel) {
    AttrDic data;
    data.Set("board", SerializeBoard(savedLevel));
    if (!savedLevel.LaidBy.empty())
        data.Set("laid_by", AttrList::Of({savedLevel.LaidBy.begin(), savedLevel.LaidBy.end()}));
    data.Set("words_found", AttrList::Of(savedLevel.WordsFound));
    data.SetValue("level", savedLevel.Level);
    data.SetValue("hash", savedLevel.LevelHash);
    data.SetValue("level_model_index", savedLevel.LevelModelIndex);
    data.SetValue("travel_points", savedLevel.TravelPoints);
    data.SetValue("stars", savedLevel.Stars);
    data.SetValue("remaining_time", savedLevel.RemainingTime);
    data.SetValue("playing", savedLevel.Playing);
    data.SetValue("time_played", savedLevel.TimePlayed);
    if (!savedLevel.LevelModeData.IsNullOrEmpty())
        data.Set("level_mode_data", savedLevel.LevelModeData);
    data.Set("word_validator_tracker_data", SerializeCounts(savedLevel.ValidationAmountByType));
    data.Set("bonus_words", AttrList::Of(savedLevel.BonusWordsFound));
    if (!savedLevel.DefinitionBoosterWords.empty())
        data.Set("definition_booster_word", AttrList::Of(savedLevel.DefinitionBoosterWords));
    AttrDic replacements;
    for (const auto& [found, boardWord] : savedLevel.ReplacementsWordsFound)
        replacements.SetValue(found, boardWord);
    if (replacements.Count() > 0)
        data.Set("replacements_words_found", replacements);
    return data;
}

std::shared_ptr<SavedLevelModel> SavedLevelParser::Deserialize(const AttrDic& data) {
    auto saved = std::make_shared<SavedLevelModel>();
    saved->FreshStart = false;
    ParseBoard(data["board"].AsList(), *saved);
    for (const std::string& laidBy : data["laid_by"].AsList().ToList<std::string>())
        saved->LaidBy.insert(laidBy);
    saved->WordsFound = data["words_found"].AsList().ToList<std::string>();
    saved->Level = data.GetValue("level").ToInt();
    saved->LevelHash = data.GetValue("hash").ToInt();
    saved->LevelModelIndex = data.GetValue("level_model_index").ToInt();
    saved->TravelPoints = data.GetValue("travel_points").ToLong();
    saved->Stars = data.GetValue("stars").ToInt();
    saved->RemainingTime = data.GetValue("remaining_time").ToLong();
    // A save without this key counts as still being played.
    saved->Playing = !data.ContainsKey("playing") || data.GetValue("playing").ToBool();
    saved->TimePlayed = data.GetValue("time_played").ToLong();
    saved->LevelModeData = data["level_mode_data"];
    // Where the save has no entry for a count, the model's own value stays.
    ParseCounts(data["word_validator_tracker_data"].AsDic(), saved->ValidationAmountByType);
    saved->BonusWordsFound = data["bonus_words"].AsList().ToList<std::string>();
    saved->DefinitionBoosterWords = data["definition_booster_word"].AsList().ToList<std::string>();
    saved->ReplacementsWordsFound = data["replacements_words_found"].AsDic().ToDictionary<std::string>();
    return saved;
}

} // namespace Lexmoor
