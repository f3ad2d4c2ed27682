// The board's found words: how their letters land, what they complete, and what lies on a tile.

#include "game/board/collectibles/ICollectible.h"
#include "game/board/combos/ComboController.h"
#include "game/board/flights/TravelingElements.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/screen/BoardAnimations.h"
#include "game/board/tiles/Tile.h"
#include "game/hud/TopBarView.h"
#include "game/model/config/GameModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/model/utils/LXUtils.h"
#include "game/modes/EventModeHandlers.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/daily/DailyGoalsProgressModel.h"
#include "game/tracking/Categories.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

// Step between the delays of the letters still missing from the last word: four of them get 0,
// 0.2, 0.4 and 0.6.
constexpr float kHighlightPace = 0.2f;

/// Counts a routine for as long as it runs, however it ends.
class Counted {
public:
    // The pre-increment yields the counter itself, so the member is bound to the caller's
    // variable, already raised by one. That variable must outlive this object.
    explicit Counted(int& count) : _count(++count) {}
    Counted(const Counted&) = delete;
    ~Counted() { --_count; }

private:
    int& _count;
};

/// Sets a flag for as long as it lives, however that ends.
class FlagSetter {
public:
    // The old value is put back rather than the opposite one, so setters can nest: an inner false
    // inside an outer true ends in true again.
    FlagSetter(bool& flag, bool value) : _flag(flag), _before(std::exchange(flag, value)) {}
    FlagSetter(const FlagSetter&) = delete;
    ~FlagSetter() { _flag = _before; }

private:
    bool& _flag;
    const bool _before;
};

} // namespace

bool BaseBoardController::IsLetterRevealedAt(GridPosition position) const {
    // A position without a tile counts as not revealed.
    const Tile* tile = GetTileFromPosition(position);
    return tile && !tile->IsHidden();
}

std::string BaseBoardController::LetterAt(GridPosition position) const {
    const Tile* tile = GetTileFromPosition(position);
    return tile ? tile->Letter() : "";
}

void BaseBoardController::SetLetterAt(GridPosition position, const std::string& letter) {
    if (Tile* tile = GetTileFromPosition(position))
        tile->SetLetter(letter);
}

void BaseBoardController::StartWordFound(const WordData* wordData, bool wasFound, bool userWritten) {
    StartRoutine(OnWordFound(wordData, wasFound, userWritten));
}

void BaseBoardController::OnBonusWordFound(const std::string& word) {
    Audio::Play("sfx_bonus_word_start");
    UnwonBoard* board = _handlers->FindUnwonBoard(*_level);
    // Without an unwon board to remember bonus words, each one counts as new. `OnWordValidated`
    // reads this flag, so for a bonus word this method has to run first.
    _isNewBonusWord = !board || board->AddBonusWord(word);
    if (_isNewBonusWord)
        LXResourcesUtils::ModifyResourceTracked(_player, ResourceType::BONUS_WORD, 1, this, Tracking::CategoryMap, "",
                                                word);
}

void BaseBoardController::OnWordValidated(WordValidationResult result, bool userWritten, const std::string& word) {
    DailyGoalsProgressModel* goals = Service<DailyGoalManager>().Progress();
    // Words that the player did not write move no goal.
    if (!userWritten || !goals)
        return;
    // The longest word of the whole level, found or not, as the measure handed to the goals.
    int longest = 0;
    for (const WordData& levelWord : _level->Words())
        longest = std::max(longest, levelWord.Length());
    if (result == WordValidationResult::InBonus && !_isNewBonusWord)
        result = WordValidationResult::InBonusAlready; // for the goals, which it moves once
    // A mode whose handler cannot save and load the level is taken for an event.
    const bool isOfEvent = !_handlers->SaveLevelHander->CanSaveLoadLevel();
    if (isOfEvent && CurrentGameType == GameType::SAGA_MAP && IsRepeatingLevel)
        return; // the goals know only the campaign's levels
    goals->OnWordValidated(result, word, _level->Level, longest, CurrentGameType, isOfEvent);
}

void BaseBoardController::ValidateWords(const std::vector<std::string>& words, bool userWritten, bool byPowerUp) {
    // Holds for the whole loop and is restored on return, so work that waits longer must copy the
    // flag, as `PlayWordCompleted` does.
    const FlagSetter completing(_completingByPowerUp, byPowerUp);
    // The board is asked again before each word, so a word that an earlier one has put there is
    // skipped.
    for (const std::string& word : words)
        if (!IsWordAlreadyInBoard(word))
            _wordValidation.Validate(word, userWritten);
}

/// Letters that are on their way when the level is left may fill a word.
void BaseBoardController::ValidateFilledWords() {
    std::vector<std::string> filled;
    // Collected first and validated afterwards, since validating changes which words are open. The
    // check for no tiles is needed because `none_of` holds for an empty list, which would pass
    // such a word as filled.
    for (const WordData* word : OpenWords())
        if (const auto tiles = GetWordTiles(*word); !tiles.empty() && std::ranges::none_of(tiles, &Tile::IsHidden))
            filled.push_back(word->Word);
    ValidateWords(filled, true, true);
}

Routine BaseBoardController::OnWordFound(const WordData* wordData, bool wasFound, bool userWritten) {
    // Nothing is counted without a word, without tiles or once the finish animation plays.
    if (!wordData || _animations->IsPlayingFinishLevel() || TileBoard.empty())
        co_return;
    if (!wasFound && !userWritten) // a duel's opponent takes what lies there
        for (const Ref<Tile>& tile : GetWordTiles(*wordData))
            if (tile->IsHidden() && tile->GetCollectibleType() == CollectibleType::FEATURE_COLLECTIBLE)
                tile->RemoveCollectible();
    if (!wasFound) {
        // The flag covers the counting alone. Its scope closes before the wait below, during which
        // other words can be found.
        const FlagSetter writing(_isWordOfPlayer, userWritten);
        CountWord(*wordData);
    }
    // The word is already counted and saved here, so leaving during the animation does not lose
    // it.
    co_await PlayWordCompleted(GetWordTiles(*wordData), wasFound, userWritten, wordData);
}

void BaseBoardController::CountWord(const WordData& wordData) {
    // A word that stands in for another is saved under the one it replaces and stays out of
    // `WordsFound`, so code that wants all found words must look in both lists.
    const auto replacement =
        std::ranges::find_if(ReplacementsWordsFound, [&](const auto& pair) { return pair.second == wordData.Word; });
    if (replacement != ReplacementsWordsFound.end()) {
        UpdateSavedLevelDataWithReplacementWord(replacement->first, wordData.Word);
    } else {
        WordsFound.push_back(wordData.Word);
        UpdateSavedLevelDataWithWord(wordData.Word);
    }
    _definitions.RemoveDefinitionBoosterWord(wordData.Word);

    Config.ComboController->ValidWords(1);
    // Points come only on a first play of the level, and only where the mode allows them.
    if (!IsRepeatingLevel && _gameMode->IsTravelScoreAllowed())
        AddLevelPoints(LXUtils::PointsPerWord);
    // Marked at once, although the letters are still to land.
    for (const Ref<Tile>& tile : GetWordTiles(wordData))
        tile->MarkedForReveal = true;

    // Comes after the lists and marks are updated, so listeners meet the board with this word
    // counted.
    OnWordFoundSignal(wordData);
    RevealCorrectAnswer();
    TryLoadInterstitialVideo();
}

// The tiles are taken by value because the routine goes on over many frames, long after a caller's
// list may be gone. `wordData` may be null; the steps that need a word are then left out.
Routine BaseBoardController::PlayWordCompleted(std::vector<Ref<Tile>> tiles, bool wasFound, bool userWritten,
                                               const WordData* wordData, Callback<Tile&> onTileRevealed) {
    if (wasFound) {
        for (const Ref<Tile>& tile : tiles)
            tile->AlreadyFound(wordData ? wordData->Direction : WordData::WordDirection::HORIZONTAL);
        co_return;
    }

    // From here until the routine ends, the word counts as landing.
    const Counted landing(_wordsLanding);
    // Copied before the first wait: `ValidateWords` restores the flag as soon as it returns, long
    // before the letters have landed.
    const bool byPowerUp = _completingByPowerUp;
    if (const float pause = _gameMode->View().InitiatePauseBeforeTileTravelAnimation(wordData); pause > 0)
        co_await Seconds(pause);

    std::vector<Ref<Tile>> newlyRevealed;
    // Shared with the landing callbacks, which run outside this routine and may outlast it.
    const auto landed = std::make_shared<size_t>(0);
    // Places are centred on zero: four letters get -1.5, -0.5, 0.5 and 1.5, five get -2 to 2.
    float placeInWord = (1 - static_cast<float>(tiles.size())) / 2;
    for (const Ref<Tile>& tile : tiles) {
        // Noted before the reveal, which would hide the difference between new and old letters.
        if (!tile->IsLetterRevealed())
            newlyRevealed.push_back(tile);
        if (userWritten) {
            FlyLetter(*tile, placeInWord++, Bind(tile.Get(), [tile, landed, onTileRevealed] {
                ++*landed;
                tile->RevealWord();
                onTileRevealed(*tile); // a mode's colours win
            }));
        } else {
            ++*landed;
            tile->RevealWord();
        }
        // Waits after each letter, the last included, so five letters at 0.1 take half a second to
        // send off.
        co_await Seconds(Config.SecondsBetweenLettersReveal);
    }
    // Letters in flight land later than they are sent, and the crossing words must not be checked
    // before all have.
    while (*landed < tiles.size())
        co_await NextFrame();

    // Only letters that this word added can have completed a crossing word.
    ValidateCrossingWords(newlyRevealed, userWritten, byPowerUp);
    if (wordData)
        OnWordRevealAnimationFinished(*wordData);
    UpdateSavedLevelData();

    // The next question waits for the last landing word. This routine is still counted itself, so
    // 1 means that no other is under way.
    if (_completion.CheckLevelCompleted())
        LevelWin();
    else if (_completion.GetLevelCompleteStatus() == LevelCompleteStatus::NOT_COMPLETE)
        HighlightLastWord();
    else if (_wordsLanding == 1)
        OnNextQuestion();
}

void BaseBoardController::FlyLetter(Tile& tile, float placeInWord, Callback<> onLanded) {
    auto& letter = InstantiateAt<TravelingLetterNormal>(_gameMode->View().LetterOrigin(tile, placeInWord),
                                                        Config.BoardFxContainer, Config.TravelingLetterTemplate);
    // Added before the flight starts, so that no landing can go unheard.
    letter.OnComplete.Add(std::move(onLanded));
    letter.Setup(tile);
    letter.TravelTo(tile.Center());
}

void BaseBoardController::ValidateCrossingWords(const std::vector<Ref<Tile>>& tiles, bool userWritten, bool byPowerUp) {
    for (const Ref<Tile>& tile : tiles)
        ValidateWords(_finder.GetCompletedWordsForTile(*tile), userWritten, byPowerUp);
}

void BaseBoardController::HighlightLastWord() {
    const auto open = OpenWords();
    // Only a single open word is highlighted, and only where the mode allows it.
    if (open.size() != 1 || !_gameMode->IsHighlightLastWordAllowed())
        return;
    float delay = 0;
    for (const Ref<Tile>& tile : GetWordTiles(*open.front())) {
        if (tile->IsLetterRevealed())
            continue;
        tile->Highlight(delay);
        delay += kHighlightPace;
    }
}

std::vector<Ref<Tile>> BaseBoardController::GetWordTiles(const WordData& wordData) const {
    return wordData.GetWordTiles(TileBoard);
}

std::string BaseBoardController::GetWordFromTile(const Tile& tile) const {
    // Leaves the open words through this tile, so the caller must pass a tile with at least one.
    // Of several, the first is taken.
    const auto open = Collections::Except(_finder.GetWordsForTile(tile), _finder.GetCompletedWordsForTile(tile));
    if (open.empty())
        Log::e("Should have at least one");
    return Collections::First(open);
}

bool BaseBoardController::HasWordsBeenFound() const {
    // Bonus words and words with a looked-up definition count too, not just those on the board.
    return !WordsFound.empty() || !ReplacementsWordsFound.empty() || !BonusWordsList.empty() ||
           !_definitions.DefinitionBoosterWords().empty();
}

bool BaseBoardController::BoardHasAnyUserLettersRevealed() const {
    // A daily puzzle begins with a letter shown.
    const int given = CurrentGameType == GameType::DAILY_PUZZLE ? 1 : 0;
    // Counted word by word. In a daily puzzle a word showing one letter does not count, but two
    // do; elsewhere one is enough.
    return std::ranges::any_of(_level->Words(), [&](const WordData& word) {
        return std::ranges::count_if(GetWordTiles(word), &Tile::IsLetterRevealed) > given;
    });
}

void BaseBoardController::OnTileSelected(Tile& tile) {
    // A revealed tile opens the dictionary only if a completed word runs through it, and otherwise
    // does nothing. Its collectible is reached only when the tile is not revealed or there is no
    // dictionary.
    if (tile.IsLetterRevealed() && Service<GameModel>().IsDictionaryAvailable()) {
        if (auto words = _finder.GetCompletedWordsForTile(tile); !words.empty())
            _definitions.OpenDictionary(std::move(words), DictionaryRequestSource::TILE, &tile.Object(),
                                        &TopBar().DictionaryButton().Object());
    } else if (ICollectible* collectible = tile.Collectible()) {
        collectible->OnSelected();
    }
}

Tile* BaseBoardController::GetTileFromPosition(GridPosition position) const {
    // The cast turns a negative index into a huge one, so the single comparison below rejects -1
    // as well. Each row is checked by its own length, and a place in range may still hold no tile.
    const auto row = static_cast<size_t>(position.Row), column = static_cast<size_t>(position.Column);
    return row < TileBoard.size() && column < TileBoard[row].size() ? TileBoard[row][column].Get() : nullptr;
}

} // namespace Lexmoor
