#pragma once

// A level in progress, so that it survives the game being closed.

#include "game/model/levels/LevelKinds.h"
#include "game/model/resources/ResourceType.h"

#include "framework/core/attributes/AttrDic.h"

#include "engine/base/Event.h"

#include <map>
#include <optional>
#include <set>

namespace Lexmoor {

struct SavedTileInfo {
    /// What a collectible that can move sets in its data.
    static constexpr std::string_view CollectibleCanMoveKey = "can_move";

    /// Neither revealed nor marked for it.
    bool Hidden = false;
    bool HasCollectible = false;
    CollectibleType Type = CollectibleType::BOMB;
    int CollectibleRemainingTries = 0;
    Lexmoor::ResourceType ResourceType = Lexmoor::ResourceType::NONE;
    std::int64_t ResourceAmount = 0;
    /// The collectible's own.
    AttrDic CollectibleData;
    /// Of the collectible's model. Empty in a save of an earlier version.
    std::string LaidBy;

    bool HasCollectibleAndCanMove() const;
    /// A resource lay here, which a fresh board doesn't have.
    bool HasResourceToRestore() const;

    static SavedTileInfo Parse(const AttrDic& data);
    AttrDic Serialize() const;
};

/// A tile of the board, as saving sees it.
class ISavedTile {
public:
    virtual ~ISavedTile() = default;

    virtual void UpdateTileState(SavedTileInfo& savedInfo) const = 0;
    virtual void LoadTileState(const SavedTileInfo& savedInfo) = 0;
    /// At once, in the look of a found word.
    virtual void ShowWord() = 0;
    virtual void SetLetter(const std::string& letter) = 0;
};

class SavedLevelModel {
public:
    SavedLevelModel() { Reset(0, 0, 0, 0, 0, 0, 0); }
    explicit SavedLevelModel(const LevelModel& level);

    /// Whether the level has not seen a board yet.
    bool FreshStart = true;
    /// Whether it was made, not restored, when the level was entered. Never saved.
    bool NewlyCreated = false;
    bool Playing = false;

    int Level = 0;
    int LevelHash = 0;
    int LevelModelIndex = 0;
    std::int64_t RemainingTime = 0;
    std::int64_t TimePlayed = 0;
    std::int64_t TravelPoints = 0;
    /// What the points are worth by now.
    int Stars = 0;

    std::vector<std::vector<std::optional<SavedTileInfo>>> BoardState;
    /// All who have laid collectibles here, also when these are gone. Empty in a save of an earlier version.
    std::set<std::string> LaidBy;
    std::vector<std::string> WordsFound;
    /// From the word that was found to the board's word whose tiles it took.
    std::map<std::string, std::string> ReplacementsWordsFound;
    std::vector<std::string> BonusWordsFound;
    std::vector<std::string> DefinitionBoosterWords;
    std::map<WordValidationResult, int> ValidationAmountByType;
    /// The mode's own; may be empty.
    Attr LevelModeData;

    /// While restoring, with a found word that the level doesn't have and the list being filled.
    Event<const std::string&, std::vector<std::string>&> OnWordFoundNotInLevel;

    /// The bonus words stay.
    void Reset(int level, int levelModelIndex, int rows, int columns, int levelHash, std::int64_t remainingTime,
               std::int64_t timePlayed);
    /// None for a gap and outside the board.
    const SavedTileInfo* TileAt(GridPosition position) const;
    /// Whether it knows what became of these collectibles.
    bool KnowsItemsOf(const std::string& laidBy) const { return LaidBy.empty() || LaidBy.contains(laidBy); }

    void UpdateBoardState(const SavedTiles& board);
    /// Into a fresh board and its lists. A save of another size than the level is reset instead.
    void LoadBoardState(const SavedTiles& board, std::vector<std::string>& wordsFound,
                        std::map<std::string, std::string>& replacementWordsFound, const LevelModel& level);

private:
    void ResetFor(const LevelModel& level);
    bool Fits(const LevelModel& level) const;
    void RestoreTiles(const SavedTiles& board) const;
    void ShowFoundWords(const SavedTiles& board, const LevelModel& level) const;
};

class SavedLevelParser {
public:
    static AttrDic Serialize(const SavedLevelModel& savedLevel);
    static std::shared_ptr<SavedLevelModel> Deserialize(const AttrDic& data);
};

} // namespace Lexmoor
