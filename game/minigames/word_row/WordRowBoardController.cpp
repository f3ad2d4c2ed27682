/*
 * Runs a board where a hidden word is guessed row by row on a keyboard and each guess is judged
 * letter by letter. A checked word comes back through OnWordValidated: a refused one restarts the
 * row, any other is added to Tries, and UpdateData judges all tries anew before the reveal plays.
 * Tries and HintedLetters live in the feature's progress for the language, and the win check, the
 * tries left and the key states are worked out from there. Init has to make the preview before the
 * base class sets up, since the board generator and the letter input work through it.
 */
#include "game/minigames/word_row/WordRowBoardController.h"

#include "game/board/combos/ComboController.h"
#include "game/board/flights/TravelingElements.h"
#include "game/board/hints/HintManager.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/powerups/PowerUpButtonController.h"
#include "game/board/screen/BoardAnimations.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/BoardGenerator.h"
#include "game/board/tiles/Tile.h"
#include "game/hud/TopBarView.h"
#include "game/minigames/word_row/WordRowFeature.h"
#include "game/minigames/word_row/WordRowWordPreview.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Random.h"
#include "engine/ui/controls/Button.h"
#include "platform/Haptics.h"

namespace Lexmoor {
namespace {

using enum WordValidationResult;

constexpr float kDelayBeforeLevelEnd = 1;
constexpr float kDelayAfterWrongGuess = 0.75f;

// The level is won as soon as the answer is among the tries, so a guess has to be stored before
// this check can see it.
class WordRowLevelCompleteValidator : public ILevelCompleteValidator {
public:
    explicit WordRowLevelCompleteValidator(const WordRowBoardController& board) : _board(board) {}

    LevelCompleteStatus CheckLevelCompleted() const override {
        const bool isGuessed =
            std::ranges::count(_board.CurrentLevelProgress().Tries, _board.WordRowLevelModel().Word) > 0;
        return isGuessed ? LevelCompleteStatus::COMPLETE : LevelCompleteStatus::NOT_COMPLETE;
    }

private:
    const WordRowBoardController& _board;
};

// A word already tried on this level is answered with Repeated, which IsRefused turns away, so it
// costs no row. NO_RESULT means no objection from this checker.
class WordRowDuplicatedWordChecker : public IWordChecker {
public:
    explicit WordRowDuplicatedWordChecker(const WordRowBoardController& board)
        : IWordChecker(WordCheckerOrder::TOO_SHORT), _board(board) {}

    WordValidationResult ValidateWord(const std::string& word, bool) override {
        return std::ranges::count(_board.CurrentLevelProgress().Tries, word) > 0 ? Repeated : NO_RESULT;
    }

private:
    const WordRowBoardController& _board;
};

/// Rows that were added don't make the tiles smaller: they are reached by scrolling.
class WordRowBoardGenerator : public BoardGenerator {
public:
    explicit WordRowBoardGenerator(WordRowBoardController& board) : BoardGenerator(board), _rows(board) {}

protected:
    void CalculateBoardSizes() override {
        WordRowWordPreview& preview = _rows.WordRowPreview();
        const Vector2 room = preview.BoardContainer().GetTransform().GetRect().Size();
        const GameModeManager& mode = _board.GameMode();
        const int rows = mode.RowsToDisplayCount();
        const auto separation = static_cast<float>(preview.TileSeparation());
        // Tiles are fitted to the displayed rows only. If the level has 7 rows and 6 are
        // displayed, the container grows by one line height.
        _sizes = Fit(room, rows, mode.ColumnsToDisplayCount(), {separation, separation}, room.x, VerticalAlign);
        const auto added = static_cast<float>(_board.Level().Rows - rows);
        preview.TilesContainer().GetTransform().SetSizeDelta({0, added * LineHeight()});
        preview.SetTileSize(FinalSize());
    }

private:
    WordRowBoardController& _rows;
};

class WordRowBoardAnimationManager : public BaseBoardAnimationManager {
public:
    using BaseBoardAnimationManager::BaseBoardAnimationManager;

    void OnInitialized() override {}
    void OnStartGame() override {
        _board.GameMode().View().DisplayEnterLevelTileAnimation({}, [this] { EnterLevelTileAnimation(); });
    }
};

// These results cost no try; any other, a wrong word included, fills a row.
bool IsRefused(WordValidationResult result) {
    return result == TooShort || result == NotInDictionary || result == Repeated;
}

} // namespace

WordRowBoardController::WordRowBoardController(HintManager& hintManager, BoardSceneController& boardSceneController)
    : NormalBoardController(hintManager, boardSceneController, false), _feature(Service<WordRowFeature>()) {
    CurrentGameType = GameType::WORDROW;
    SetAnimations(std::make_unique<WordRowBoardAnimationManager>(*this));
    // Validators that the base class may have registered are removed first, so that the tries
    // alone decide whether the level is complete.
    Completion().ClearValidators();
    Completion().RegisterValidator(std::make_shared<WordRowLevelCompleteValidator>(*this));
    _feature.Schedule.ScheduleStarted.Add(Bind(this, [this](const FeatureSchedule&, std::int32_t) {
        // Compares with the event that Init saw, so a start of the same event changes nothing.
        // Once there is a result, the level is left to end by itself.
        if (_eventId != _feature.EventId() && Result() == BoardResult::None)
            BoardScene().PlayNextLevel(); // another event has words of its own
    }));
}

const WordRowLevelModel& WordRowBoardController::WordRowLevelModel() const {
    // The cast isn't checked: the level given to Init must be a WordRowLevelModel. Inside the
    // class the method hides the type of the same name, hence the Lexmoor:: before it.
    return static_cast<const Lexmoor::WordRowLevelModel&>(Level());
}

WordRowCurrentLevelProgress& WordRowBoardController::CurrentLevelProgress() const {
    // This is the feature's own record, so what is pushed to Tries or HintedLetters through it
    // changes the progress directly, even though the method is const.
    return _feature.LanguageProgress().CurrentLevelProgress;
}

WordRowWordPreview& WordRowBoardController::WordRowPreview() const { return *_preview; }

bool WordRowBoardController::HasTriesLeft() const { return std::ssize(CurrentLevelProgress().Tries) < Level().Rows; }

// Setting up.

void WordRowBoardController::Init(BoardConfigData config, std::shared_ptr<LevelModel> level,
                                  std::shared_ptr<EventModeHandlers> handlers) {
    config.DelayBeforeLevelEndAnim = kDelayBeforeLevelEnd;
    _eventId = _feature.EventId();
    // Made once and kept when the board is set up again for another level. ModeLayer is read and
    // TileSeparation is filled in here because config is moved into the base Init below.
    if (!_preview)
        MakePreview(*config.ModeLayer);
    config.TileSeparation = _preview->TileSeparation();
    _preview->ClearAllPreviewTile();
    NormalBoardController::Init(std::move(config), std::move(level), std::move(handlers));
    Config.ComboController->SetCombosEnabled(false);
    ShowTopBarButtons();
    UpdateData();
    // A level can be opened with its answer found or its tries used up; then no row is offered for
    // typing.
    if (!Completion().CheckLevelCompleted() && HasTriesLeft())
        SelectNextRow();
}

void WordRowBoardController::MakePreview(SceneObject& layer) {
    _preview =
        Resources::Require<Template>(WordRowWordPreview::kTemplate)->Instantiate(&layer).Get<WordRowWordPreview>();
    _preview->Init(*this);
    _preview->TextKeyboard().PageShown.Add(Bind<&WordRowBoardController::UpdateKeys>(this));
    for (PowerUpButtonController* booster : {&Hints().SuperHintButton(), &Hints().HintButton()})
        booster->Object().SetParent(&_preview->BoostersContainer());
}

void WordRowBoardController::ShowTopBarButtons() {
    TopBarView& bar = TopBar();
    for (const Button* hidden : {&bar.HomeButton(), &bar.BonusWordsButton(), &bar.DictionaryButton()})
        hidden->Object().SetActive(false);
    bar.BackButton().Object().SetActive(true);
    Button& info = bar.InfoButton();
    // Each Init comes through here, so without clearing, the listeners would pile up and one click
    // would ask for the tutorial several times.
    info.clicked.RemoveAll();
    info.clicked.Add(Bind(this, [this, &info] { _feature.ShowTutorial(info.Object()); }));
    info.Object().SetActive(true);
}

std::unique_ptr<BoardGenerator> WordRowBoardController::InitBoardGenerator() {
    return std::make_unique<WordRowBoardGenerator>(*this);
}

void WordRowBoardController::InitLettersInput() { _preview->TextKeyboard().Init(*this); }

void WordRowBoardController::StartGameCustom() {
    WordValidation().RegisterWordChecker(std::make_shared<WordRowDuplicatedWordChecker>(*this));
    _feature.ShowFirstTutorial(TopBar().InfoButton().Object());
}

void WordRowBoardController::TryStartCompleteLevel() {
    // The win is asked about first, because a right guess in the last row leaves no tries either.
    if (Completion().CheckLevelCompleted())
        LevelWin();
    else if (!HasTriesLeft())
        FailLevel();
}

std::shared_ptr<SavedLevelModel> WordRowBoardController::SavedLevelData() const {
    return SharedLevel() ? _feature.SavedLevelOf(Level()) : nullptr;
}

std::optional<std::string> WordRowBoardController::AnswerWord() const { return WordRowLevelModel().Word; }

// Guesses.

void WordRowBoardController::SelectNextRow() {
    // The row number is the count of tries: after two tries it is 2, the third row. A refused word
    // adds no try, so the same row starts again, blank.
    _preview->TextKeyboard().SetCurrentWord(WordRowLevelModel().Word);
    _preview->SelectWord(static_cast<int>(CurrentLevelProgress().Tries.size()));
}

void WordRowBoardController::OnWordValidated(WordValidationResult result, bool userWritten, const std::string& word) {
    NormalBoardController::OnWordValidated(result, userWritten, word);
    if (IsRefused(result)) {
        SelectNextRow();
        if (Player().Settings.VibrationEnabled)
            Haptics::Play(HapticPattern::Failure);
        return;
    }
    // The order matters: UpdateData builds one row of _matrix for each try, and the reveal takes
    // the last row as the states of this guess.
    CurrentLevelProgress().Tries.push_back(word);
    UpdateData();
    StartRoutine(PlayRevealCurrentWord());
}

Routine WordRowBoardController::PlayRevealCurrentWord() {
    _preview->SetInAnimation(true);
    // The states are copied into the lambda, because UpdateData clears _matrix and could run again
    // while the tiles are still being revealed.
    const auto reveal = [this, states = _matrix.back()](Tile& tile) {
        tile.SetWordSelectedBackgroundVisible(false);
        _preview->RevealTile(tile, tile.Letter(), states.at(static_cast<size_t>(tile.BoardPosition().Column)));
    };
    // With its last tile the level may be won.
    co_await PlayWordCompleted(_preview->PreviewTiles(), false, true, nullptr, Bind(this, reveal));
    if (Result() != BoardResult::None)
        co_return;
    co_await Seconds(kDelayAfterWrongGuess);
    if (HasTriesLeft()) {
        SelectNextRow();
    } else {
        _preview->ClearAllPreviewTile();
        FailLevel();
    }
}

void WordRowBoardController::UpdateData() {
    const std::string& answer = WordRowLevelModel().Word;
    _matrix.clear();
    for (const std::string& guess : CurrentLevelProgress().Tries) {
        const auto letters = SplitCharacters(guess);
        // The size of _matrix is the index of the current guess, so the tiles are taken before
        // emplace_back adds its row: 0 for the first guess, 1 for the second. Taken afterwards,
        // they would belong to the next row.
        const auto& tiles = TileBoard.at(_matrix.size());
        const WordRowStates& states = _matrix.emplace_back(JudgeGuess(answer, guess));
        for (size_t column = 0; column < std::min(tiles.size(), letters.size()); ++column)
            _preview->RevealTile(*tiles[column], letters[column], states[column]);
    }
    UpdateKeys();
}

void WordRowBoardController::UpdateKeys() {
    // Needed after a page change too, because the buttons are reused and would keep the state of
    // their former letter.
    for (const auto& [letter, key] : _preview->TextKeyboard().KeyButtons())
        UpdateKey(letter, *key);
}

void WordRowBoardController::UpdateKey(const std::string& letter, TextKeyboardKeyButton& key) const {
    _preview->SetKeyboardButtonState(key, JudgeLetter(WordRowLevelModel().Word, letter, CurrentLevelProgress()));
}

void WordRowBoardController::LevelWin() {
    // Marks the preview as busy while the level ends, so that the keyboard takes no more letters.
    _preview->SetInAnimation(true);
    NormalBoardController::LevelWin();
}

void WordRowBoardController::FailLevel() {
    _preview->SetInAnimation(true);
    NormalBoardController::FailLevel();
}

// Hints.

bool WordRowBoardController::SupportsPowerUp(ResourceType type) const {
    return type == ResourceType::POWER_UP_HINT || type == ResourceType::POWER_UP_SUPER_HINT;
}

bool WordRowBoardController::SuperHintPowerUp(SceneObject& origin) {
    return RevealRandomUnusedKeys(Globals().GetGlobal<int>("super_hint_max_letter"), origin);
}

std::vector<std::string> WordRowBoardController::UnusedKeys() const {
    std::vector<std::string> unused;
    // KeyButtons() holds the shown page only, so letters of other pages are not offered.
    for (const auto& [letter, key] : _preview->TextKeyboard().KeyButtons())
        if (!key->IsSpecialKey() &&
            JudgeLetter(WordRowLevelModel().Word, letter, CurrentLevelProgress()) == WordRowLetterState::NotUsed)
            unused.push_back(letter);
    return unused;
}

bool WordRowBoardController::RevealRandomUnusedKeys(int amount, SceneObject& origin) {
    if (!HasTriesLeft() || Completion().CheckLevelCompleted())
        return false; // it is decided, and only being shown
    auto letters = Random::Shared().Shuffled(UnusedKeys());
    // At least one letter, at most all that are left: with three unused, an amount of 5 gives 3
    // and an amount of 0 gives 1. With none left the list stays empty and the result is false.
    letters.resize(std::min(letters.size(), static_cast<size_t>(std::max(amount, 1))));
    for (const std::string& letter : letters) {
        // Recorded before the flight begins, so the progress doesn't depend on the animation. The
        // callback runs later, which is why it holds its own copy of the letter and a Ref to the
        // origin.
        CurrentLevelProgress().HintedLetters.push_back(letter);
        GameMode().View().InitiatePauseHintTilePowerUp(
            Bind(this, [this, letter, from = Ref(&origin)](float) { PlayHintAnim(letter, *from); }));
    }
    return !letters.empty();
}

void WordRowBoardController::PlayHintAnim(const std::string& letter, SceneObject& origin) {
    const Ref<TextKeyboardKeyButton> key = _preview->TextKeyboard().KeyButtons().at(letter);
    auto& flight = InstantiateAt<TravelingComboScore>(origin.GetTransform().Position(),
                                                      _preview->TextKeyboard().AboveKeyboardContainer(),
                                                      _preview->TravelHintTemplate());
    flight.Setup(key->Object());
    // What flies is a key button itself, so its input is blocked to keep a tap on it from typing.
    // It gets the new state at once, while the real key changes only when the flight arrives.
    auto& copy = *flight.VisualReferenceInstance()->Get<TextKeyboardKeyButton>();
    copy.SetInputEnabled(false);
    UpdateKey(letter, copy);
    flight.OnStartArrival.Add(Bind(this, [this, letter, key] {
        UpdateKey(letter, *key);
        OnTileRevealed();
    }));
    flight.TravelTo(key->GetTransform().Position());
}

// Analytics and adverts.

void WordRowBoardController::FillGameTrackingInformation(AttrDic& gameData) const {
    NormalBoardController::FillGameTrackingInformation(gameData);
    _feature.FillWithEventData(gameData);
}

void WordRowBoardController::TryLoadInterstitialVideo() {
    NormalBoardController::TryLoadInterstitialVideo();
    for (const AdsSource source : {AdsSource::PushWordRowBack, AdsSource::PushWordRowNextLevel})
        Service<IInterstitialAdsManager>().LoadVideo(source);
}

} // namespace Lexmoor
