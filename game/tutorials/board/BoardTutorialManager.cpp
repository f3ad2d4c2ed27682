/*
 * Decides which board lesson runs, and when. `Init` wires the board's events and collects the
 * triggers of the tutorials that the player has not completed. After a level's intro, and after a
 * validated word while no lesson runs, these are offered in order, and one whose conditions hold
 * makes its step `_currentStep`. Until that step ends, validated words go to it and hints stay
 * locked. Completion records the tutorial and drops its trigger, while a lesson given up keeps its
 * trigger for another time.
 */
#include "game/tutorials/board/BoardTutorialManager.h"

#include "game/board/hints/HintManager.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/powerups/PowerUpButtonController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/contracts/social/Social.h"
#include "game/contracts/store/Offers.h"
#include "game/contracts/tutorials/TutorialLimiterManager.h"
#include "game/hud/TopBarView.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tutorials/board/ButtonSteps.h"
#include "game/tutorials/board/WordSteps.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/screens/IUIScreenManager.h"
#include "framework/ui/screens/Screens.h"

#include "engine/base/Fields.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

constexpr const char* kHintLock = "BoardTutorialManager";

/// A lesson takes only its own word, and so refuses those that a hint completes meanwhile.
Routine CountWordsThatShow(BaseBoardController& board) {
    co_await NextFrame(); // the word that ended it comes first
    std::vector<std::string> words;
    // One hidden letter is enough to leave a word out.
    for (const WordData* word : board.OpenWords())
        if (std::ranges::all_of(board.GetWordTiles(*word), &Tile::IsLetterRevealed))
            words.push_back(word->Word);
    board.ValidateWords(words, true, true);
}

} // namespace

void BoardTutorialManager::Init(BaseBoardController& board, BoardSceneController& scene) {
    _board = &board;
    board.WordValidation().OnWordValidated.Add(Bind<&BoardTutorialManager::OnWordValidated>(this));
    // Only a running lesson hears of dropped input. Sending it through the manager's own
    // `OnWordValidated` would offer new lessons when none runs.
    scene.LetterSelector().OnInputDropped.Add(Bind(this, [this] {
        if (_currentStep)
            _currentStep->OnWordValidated(WordValidationResult::NO_RESULT);
    }));
    for (Event<>* end : {&board.OnLevelSuccessBeforeAnimations, &board.OnLevelFailedBeforeAnimations})
        end->Add(Bind<&BoardTutorialManager::GiveUp>(this));
    _listeners = FindServices<IBoardTutorialListener>();
    TellListeners([this](IBoardTutorialListener& listener) { listener.OnDispatcherInit(*this); });

    // Has to be settled before `ShuffleButton` is called below, since that picks between the two
    // buttons by it.
    _shuffleOnWheel = board.Globals().GetGlobal<bool>("shuffle_on_wheel") ||
                      board.Globals().GetGlobal<bool>("show_spinning_wheel_on_board"); // whose button takes its place
    _shuffleButton->SetActive(!_shuffleOnWheel);
    _wheelShuffleButton->SetActive(_shuffleOnWheel);
    _helpStep->SetButtons(_helpButton);
    _hintStep->SetButtons(&_hintButton->Object(), &ShuffleButton());
    _lightningStep->SetButtons(&_lightningButton->Object());
    _definitionStep->SetButtons(&_definitionButton->Object());
    _selectLetterStep->SetBoardButton(&_selectButton->Object());
    // Comes after the steps have received their buttons, because it destroys the steps that are no
    // longer needed.
    RegisterTriggers();
}

/// Of two that could start together, the earlier one does.
std::vector<TutorialTrigger> BoardTutorialManager::AllTriggers() const {
    using namespace TutorialConditions;
    using enum TriggeredTutorialType;
    using Kind = CollectibleType;

    // The bomb and the squirrel share one step, so the tile, text and word rule are set at launch.
    // The tile is dereferenced unchecked, which relies on the `FindCollectible` condition in the
    // same row having held just before.
    const auto explain = [this](Kind kind, const char* key, bool forcesWord) {
        return [=, this](BaseBoardController& board) {
            _specialTileStep->CustomInit(*TileBoardHelper::FirstWithCollectible(board, kind), Tid(key), forcesWord);
        };
    };
    const auto tellPrice = [this](BaseBoardController&) {
        // Asked at launch and not when the rows are built, so that the message fits the cost as it
        // is then.
        const bool isVideo = LXResourcesUtils::IsCostRewardedAd(ResourceType::POWER_UP_DEFINITION);
        _definitionMessage->SetTextKey(isVideo ? "tutorial_definition_booster_ads"
                                               : "tutorial_definition_booster_coins");
    };
    const auto canShare = [](const TutorialOccasion&) { return Service<IShareController>().IsAvailable(); };
    // clang-format off
    return {
        {BONUS_WORD, _bonusWordStep, {BonusWordCompleted, AllBonusWordCompleted(false), NothingElseTaught}},
        {FIRST_DAILY_PUZZLE, _dailyPuzzleStep, {DailyPuzzleLaunched}},
        {BOMB, _specialTileStep.Get(), {FindCollectible(Kind::BOMB)}, explain(Kind::BOMB, "tutorial_bomb", false)},
        {SQUIRREL, _specialTileStep.Get(), {FindCollectible(Kind::SQUIRREL)},
            explain(Kind::SQUIRREL, "tutorial_squirrel", true)},
        {SOCIAL_HELP, _helpStep.Get(), {AtLevelOf(SOCIAL_HELP), canShare}},
        {HINT_BOOSTER, _hintStep.Get(), {AtLevelOf(HINT_BOOSTER)}},
        {LIGHTNING_BOOSTER, _lightningStep.Get(), {AtLevelOf(LIGHTNING_BOOSTER)}},
        {COINS_WORD, _coinsStep, {FindCollectible(Kind::RESOURCE)}},
        {BOMB_DISSOLVE_FAILED, _bombFailedStep, {CollectibleFailedToCollect(Kind::BOMB, BOMB_DISSOLVE_FAILED)}},
        {SELECT_HINT_BOOSTER, _selectLetterStep.Get(), {AtLevelOf(SELECT_HINT_BOOSTER)}},
        {FIRST_HAND_TUTORIAL, _firstLevelStep, {AtLevelOf(FIRST_HAND_TUTORIAL)}},
        {FIREFLY_BOOSTER, _fireflyStep, {FirefliesWait, NothingElseTaught}},
        {DEFINITION_BOOSTER, _definitionStep.Get(),
            {AtLevelOf(DEFINITION_BOOSTER), DefinitionsAvailable(&_definitionButton->Object())}, tellPrice},
    };
    // clang-format on
}

void BoardTutorialManager::RegisterTriggers() {
    const std::vector<TutorialTrigger> all = AllTriggers();
    // Keeps the order of the rows, on which `Offer` relies for precedence.
    std::ranges::copy_if(all, std::back_inserter(_pending), [this](const TutorialTrigger& trigger) {
        return !HasCompletedTutorial(_board->Player(), trigger.TutorialType);
    });
    // A step goes only when no pending row uses it. If the bomb is learnt but the squirrel is not,
    // `_specialTileStep` stays.
    for (const TutorialTrigger& trigger : all)
        if (std::ranges::count(_pending, trigger.Tutorial, &TutorialTrigger::Tutorial) == 0) // two may share a step
            trigger.Tutorial->Object().Destroy();
}

bool BoardTutorialManager::IsAllowed() const { return _board->GameMode().IsBoardTutorialAllowed(); }

void BoardTutorialManager::OnLevelLoaded() {
    // Comes before the mode is asked, so that a lesson left from the previous level ends even
    // where the new one allows none.
    GiveUp();
    if (IsAllowed())
        UpdateButtons();
}

/// The level has ended under the lesson, which comes again.
void BoardTutorialManager::GiveUp() {
    if (!_currentStep)
        return;
    // Unlike `OnTutorialCompleted`, this path neither records the type nor removes it from
    // `_pending`, so the trigger can be offered again.
    _currentStep->Abandon();
    OnTutorialEnded();
}

void BoardTutorialManager::UpdateButtons() const {
    const ConfigModel& config = _board->Globals();
    // Goes by the player's progress and not by the level on the board, so that replaying an early
    // level doesn't take buttons away. With a minimum of 10, a button is hidden at 9 and shown at
    // 10.
    const int reached = _board->Player().LanguagesProgressionData.MaxLevel();
    const auto update = [reached](PowerUpButtonController& button, int minLevel) {
        button.Object().SetActive(reached >= minLevel);
        if (reached >= minLevel)
            button.ReloadView();
    };
    update(*_hintButton, config.GetTutorialGlobal<int>("min_level_for_hint"));
    update(*_selectButton, config.GetTutorialGlobal<int>("min_level_for_select_hint"));
    update(*_lightningButton, config.GetTutorialGlobal<int>("min_level_for_lighting"));
    update(*_definitionButton, config.GetTutorialGlobal<int>("min_level_for_definition"));
    ShuffleButton().SetActive(reached >= config.GetTutorialGlobal<int>("min_level_for_hint"));
    // The search takes in inactive objects too. Help gives way only to an offer that is active;
    // having no offer button at all counts as no offer.
    const auto* offer = _board->BoardScene().Object().GetInChildren<ITimedOfferButton>(Search::WithInactive);
    _helpButton->SetActive(reached >= config.GetTutorialGlobal<int>("min_level_for_help") &&
                           Service<IShareController>().IsAvailable() && !(offer && offer->IsOfferActive()));
    // This only ever hides the button. `BonusWordTutorial` shows it again when its lesson starts.
    if (!HasCompletedTutorial(_board->Player(), TriggeredTutorialType::BONUS_WORD))
        _board->TopBar().BonusWordsButton().Object().SetActive(false);
}

void BoardTutorialManager::OnLevelIntroCompleted(const LevelModel&) {
    // A popup that the player has opened meanwhile could not be closed during a lesson.
    const auto isOnTop = [board = &_board->BoardScene().UiScreen()] {
        return UI::Screens().TopScreen() == board && !UI::Screens().UpdatingStack();
    };
    if (isOnTop())
        Offer({*_board, std::nullopt});
    else
        _board->StartRoutine(OfferOnce(isOnTop));
}

Routine BoardTutorialManager::OfferOnce(std::function<bool()> isOnTop) {
    // `Offer` checks the mode and `_currentStep` afresh after the wait, as a validated word may
    // have started a lesson in the meantime.
    co_await Until(std::move(isOnTop));
    Offer({*_board, std::nullopt});
}

void BoardTutorialManager::OnWordValidated(WordValidationResult result, bool, const std::string&) {
    // A word goes either to the lesson or to the triggers, so the word that ends one lesson can't
    // start the next in the same call.
    if (_currentStep)
        _currentStep->OnWordValidated(result);
    else
        Offer({*_board, result});
}

void BoardTutorialManager::Offer(const TutorialOccasion& occasion) {
    if (!IsAllowed())
        return;
    // A copy, since a tutorial may be over as soon as it starts.
    for (const TutorialTrigger& trigger : std::vector(_pending))
        if (!_currentStep && trigger.CanLaunch(occasion))
            OnTutorialLaunch(trigger);
}

void BoardTutorialManager::OnTutorialLaunch(const TutorialTrigger& trigger) {
    // Runs before the step starts, since it supplies the tile or text that the step is about to
    // show.
    if (trigger.Initializer)
        trigger.Initializer(*_board);
    // The lock and `_currentStep` must be set before `StartTutorial`, which may complete at once,
    // as when `SelectLetterTutorialStep` finds no power-up. Set afterwards, they would outlast the
    // lesson: hints would stay locked and no other lesson could start.
    _board->Hints().AddLock(kHintLock);
    _currentStep = trigger.Tutorial;
    TellListeners(&IBoardTutorialListener::OnBoardTutorialStart);
    // The type is captured by value, because `trigger` belongs to the copy in `Offer`, which is
    // gone by the time most lessons end.
    trigger.Tutorial->StartTutorial(*_board,
                                    Bind(this, [this, type = trigger.TutorialType] { OnTutorialCompleted(type); }));
    if (_currentStep) // else it found nothing to teach
        Service<TutorialLimiterManager>().OnTutorialStarted();
}

void BoardTutorialManager::OnTutorialCompleted(TriggeredTutorialType type) {
    RecordTutorial(_board->Player(), type);
    // Erases by type and not by step, so that finishing the bomb's lesson leaves the squirrel's
    // row in place.
    std::erase_if(_pending, [type](const TutorialTrigger& trigger) { return trigger.TutorialType == type; });
    OnTutorialEnded();
    // Started after `_currentStep` is cleared, so that the words validated here don't go to the
    // finished lesson.
    _board->StartRoutine(CountWordsThatShow(*_board));
}

// Completion and giving up both end here, which pairs each lock taken in `OnTutorialLaunch` with
// one release. `_currentStep` is cleared first, so a listener that asks `IsTutorialRunning` when
// told of the end gets false.
void BoardTutorialManager::OnTutorialEnded() {
    _currentStep = nullptr;
    _board->Hints().RemoveLock(kHintLock);
    TellListeners(&IBoardTutorialListener::OnBoardTutorialEnd);
}

void BoardTutorialManager::OnDestroy() {
    TellListeners([this](IBoardTutorialListener& listener) { listener.OnDispatcherDestroy(*this); });
}

void BoardTutorialManager::TellListeners(const std::function<void(IBoardTutorialListener&)>& tell) const {
    for (IBoardTutorialListener* listener : std::vector(_listeners)) // one may disconnect
        tell(*listener);
}

void BoardTutorialManager::VisitFields(FieldVisitor& fields) {
    fields.Required("bonusWordStep", _bonusWordStep);
    fields.Required("dailyPuzzleStep", _dailyPuzzleStep);
    fields.Required("specialTileStep", _specialTileStep);
    fields.Required("helpStep", _helpStep);
    fields.Required("hintStep", _hintStep);
    fields.Required("lightningStep", _lightningStep);
    fields.Required("coinsStep", _coinsStep);
    fields.Required("bombFailedStep", _bombFailedStep);
    fields.Required("selectLetterStep", _selectLetterStep);
    fields.Required("firstLevelStep", _firstLevelStep);
    fields.Required("fireflyStep", _fireflyStep);
    fields.Required("definitionStep", _definitionStep);
    fields.Required("definitionMessage", _definitionMessage);

    // The board screen's.
    fields.Field("hintButton", _hintButton);
    // `Init` and `UpdateButtons` use the board screen's objects without a null check, so they have
    // to be set before `Init` runs.
    fields.Field("selectButton", _selectButton);
    fields.Field("lightningButton", _lightningButton);
    fields.Field("definitionButton", _definitionButton);
    fields.Field("helpButton", _helpButton);
    fields.Field("shuffleButton", _shuffleButton);
    fields.Field("wheelShuffleButton", _wheelShuffleButton);
}

} // namespace Lexmoor
