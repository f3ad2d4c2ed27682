/*
 * Brings a level's tiles, wheel and surroundings in, and takes them out again after a win or a
 * loss. OnStartGame shows the board and lets the mode's view lead to EnterLevelTileAnimation,
 * whose end calls FinishEntry to open play. An ending runs as a routine: wait for moving things,
 * let the tiles leave, close the popups, raise the events, then track the result and show the
 * popup. These routines belong to one group, so closing the board stops them together. Hints stay
 * locked from the tiles' exit until the next entry has finished.
 */
#include "game/board/screen/BoardAnimations.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/combos/ComboController.h"
#include "game/board/hints/HintManager.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/hud/TopBarView.h"
#include "game/model/config/ConfigModel.h"

#include "framework/core/logging/Log.h"

#include "engine/animation/ClipAnimation.h"
#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"

namespace Lexmoor {
namespace {

constexpr float kBoardFade = 0.5f;
constexpr float kRowDelay = 0.1f;
constexpr float kColumnDelay = 0.01f;
// DisappearAnimationSequence adds the lock and FinishEntry removes it, so both must use this same
// name or hints would stay locked.
constexpr const char* kHintLock = "BaseBoardAnimationManager";

int RowOf(const Ref<Tile>& tile) { return tile->BoardPosition().Row; }

} // namespace

void BoardAnimator::PlayLevelAppearAnimation() {
    _letterSelectorAnimator->PlayIntroAnim(kBoardFade);
    for (const Ref<ClipAnimation>& element : _introAnimatedElements)
        if (element)
            element->Play();
    Fade(1, kBoardFade);
    if (auto* panel = Object().GetInChildren<ITriviaPanel>())
        Tween::FadeTo(panel->TryGetIntroAnimCanvas(), 1, kBoardFade);
    // The event follows a fixed wait as long as the fade; intro clips that last longer are not
    // waited for.
    Sequence(this).Wait(kBoardFade).Call([this] { OnLevelIntroComplete(); }).SetId("LevelIntroCompleteTrigger");
}

void BoardAnimator::PlayLevelDisappearAnimation() {
    _letterSelectorAnimator->PlayOutAnim(kBoardFade);
    Fade(0, kBoardFade);
    if (auto* panel = Object().GetInChildren<ITriviaPanel>())
        Tween::FadeTo(panel->TryGetOutAnimCanvas(), 0, kBoardFade);
}

void BoardAnimator::Fade(float alpha, float seconds) {
    for (const Ref<CanvasGroup>& element : _fadeElements)
        Tween::FadeTo(element, alpha, seconds);
}

void BoardAnimator::VisitFields(FieldVisitor& fields) {
    fields.Required("wheel", _letterSelectorAnimator);
    fields.Field("fadeElements", _fadeElements);
    fields.Field("introAnimatedElements", _introAnimatedElements);
}

float EnterLevelTileAnimationManager::PlayTileAppearAnimation(float columnAnimationDelay,
                                                              const std::vector<Ref<Tile>>& tiles,
                                                              AppearDirection direction) {
    _isAnimating = true;
    float total = 0;
    if (!tiles.empty()) {
        // The smallest and largest row exist only for a list with tiles, hence the check for an
        // empty one.
        const auto [top, bottom] = std::ranges::minmax(tiles, {}, RowOf);
        for (const Ref<Tile>& tile : tiles) {
            const int rowsBefore =
                std::abs(RowOf(tile) - RowOf(direction == AppearDirection::TopToBottom ? top : bottom));
            // Rows share half a second however many there are, and columns add a little each. With
            // 5 rows, top row 0 and 0.01 per column, a tile at row 2, column 3 waits 0.03 + 0.5 *
            // 2 / 5 = 0.23 seconds.
            total = tile->AppearScaleAnimation(static_cast<float>(tile->BoardPosition().Column) * columnAnimationDelay +
                                               0.5f * static_cast<float>(rowsBefore) / static_cast<float>(_rows));
        }
    }
    // Also runs for a board without tiles, with a wait of 0, so that the entry still comes to its
    // end.
    Sequence(this).Wait(total).SetId("EnterLevelEndTrigger").OnComplete([this] {
        _isAnimating = false;
        OnAnimationCompleted();
    });
    return total;
}

BaseBoardAnimationManager::BaseBoardAnimationManager(BaseBoardController& board)
    : OnBaseBoardInitializedManager(OnBaseBoardInitializedManagerOrder::ANIMATION), _board(board) {
    board.OnClose.Add(Bind<&BaseBoardAnimationManager::StopAllControlledRoutines>(this));
    board.InitializationManager().RegisterOnInitializedManager(*this);
}

// The entry.

void BaseBoardAnimationManager::ShowBoard(bool isShown) const {
    const BoardConfigData& config = _board.Config;
    config.TilesBackLayer->SetActive(isShown);
    config.CollectibleSpawner->Object().SetActive(isShown);
    config.LeftButtonsContainer->SetActive(isShown);
    config.RightButtonsContainer->SetActive(isShown);
}

void BaseBoardAnimationManager::OnStartGame() {
    ShowBoard(true);
    _board.GameMode().View().DisplayEnterLevelTileAnimation(
        {}, Bind<&BaseBoardAnimationManager::EnterLevelTileAnimation>(this));
}

void BaseBoardAnimationManager::EnterLevelTileAnimation() {
    _tileEntry = std::make_unique<EnterLevelTileAnimationManager>(_board.LevelInPlay().Rows);
    // Bound before the animation starts, since play is opened by this event alone.
    _tileEntry->OnAnimationCompleted.Add(Bind<&BaseBoardAnimationManager::FinishEntry>(this));
    _tileEntry->PlayTileAppearAnimation(kColumnDelay, _board.TileList,
                                        EnterLevelTileAnimationManager::AppearDirection::TopToBottom);
    _board.Config.BoardAnimator->PlayLevelAppearAnimation();
    if (_board.HasWordsBeenFound() && _board.GameMode().AllowsDictionary())
        _board.TopBar().MakeDictionaryAppear();
}

void BaseBoardAnimationManager::FinishEntry() {
    _board.SetLetterSelectorEnabled(true);
    _board.Hints().RemoveLock(kHintLock);
    _board.OnEnterAnimationFinished();
}

// The end.

void BaseBoardAnimationManager::DoEndLevelSuccess() {
    // Set before the routine starts; OnLevelFinishedAnimCompleted or StopAllControlledRoutines
    // clears it again.
    _isPlayingFinishLevel = true;
    StartControlledRoutine(LevelCompleteSequence());
}

void BaseBoardAnimationManager::DoEndLevelFailure() {
    _isPlayingFinishLevel = true;
    StartControlledRoutine(LevelFailedSequence());
}

void BaseBoardAnimationManager::StopAllControlledRoutines() {
    _routines.StopAll();
    _isPlayingFinishLevel = false;
}

Routine BaseBoardAnimationManager::LevelCompleteSequence() {
    co_await Seconds(_board.GameMode().View().VictorySequenceDelay());
    co_await DoOrTimeout(WaitForBoardAnimations(), "wait-anims-level-completed");
    co_await DoOrTimeout(DisappearAnimationSequence(), "disappear-anim-level-completed");
    co_await _board.ClosePopups();
    OnMustReset();
    OnVictorySequenceEnded();
    OnLevelFinishedAnimCompleted(BoardResult::Success);
}

Routine BaseBoardAnimationManager::LevelFailedSequence() {
    co_await Seconds(_board.GameMode().View().FailureSequenceDelay());
    co_await LevelFailedAnimations();
    co_await _board.ClosePopups();
    OnMustReset();
    OnLevelFinishedAnimCompleted(BoardResult::Failure);
}

// Apart from LevelFailedSequence, so that an override can change the animations and keep the
// delay, the closing of popups and the events.
Routine BaseBoardAnimationManager::LevelFailedAnimations() {
    co_await DoOrTimeout(WaitForBoardAnimations(), "wait-anims-level-failed");
    co_await DoOrTimeout(DisappearAnimationSequence(), "disappear-anim-level-failed");
}

void BaseBoardAnimationManager::OnLevelFinishedAnimCompleted(BoardResult result) {
    _isPlayingFinishLevel = false;
    // A scene on its way out gets neither tracking nor a popup, but the flag above is cleared all
    // the same.
    if (_board.BoardScene().IsLeaving())
        return;
    _board.TrackLevelEnd(result, _board.GameMode().QuitReason);
    _board.ShowEndLevelPopup(result);
}

Routine BaseBoardAnimationManager::DoOrTimeout(Routine sequence, std::string sequenceId) {
    // Without the timeout setting this waits for as long as the sequence takes. With it, a limit
    // of 5 read at time 12 gives up on the first frame at or after 17. The sequence runs as a
    // routine of its own, so that it can be stopped alone while the caller goes on to the end of
    // the level.
    const bool hasTimeout = _board.Globals().GetGlobal<bool>("board_animations_timeout_enabled");
    const double deadline = Clock::Current().Time() + _board.Globals().GetGlobal<int>("board_animations_timeout_time");
    const RoutineHandle running = StartControlledRoutine(std::move(sequence));
    while (!running.IsOver()) {
        if (hasTimeout && Clock::Current().Time() >= deadline) {
            Log::e("Warning: Timeout reached waiting for board animation sequence " + sequenceId);
            running.Stop();
            break;
        }
        co_await NextFrame();
    }
}

bool BaseBoardAnimationManager::AreBoardAnimationsFinished() const {
    return !_board.WordFoundAnimPlaying() && !_board.Config.ComboController->IsAnimating() &&
           std::ranges::none_of(_board.TileList, &Tile::IsAnimating);
}

Routine BaseBoardAnimationManager::WaitForBoardAnimations() {
    while (!AreBoardAnimationsFinished())
        co_await NextFrame();
}

Routine BaseBoardAnimationManager::DisappearAnimationSequence() {
    // Leads to the virtual overload, so an override of that one also changes the ordinary endings.
    return DisappearAnimationSequence(0.5f, _board.Config.DelayBeforeLevelEndAnim);
}

Routine BaseBoardAnimationManager::DisappearAnimationSequence(float extraDelay, float delayBeforeTilesAnim) {
    _board.Hints().AddLock(kHintLock);
    co_await Seconds(delayBeforeTilesAnim);
    PlayTileDisappearAnimation(_board.TileList);
    const LevelModel& level = _board.LevelInPlay();
    const float seconds =
        extraDelay + static_cast<float>(level.Rows) * kRowDelay + static_cast<float>(level.Columns) * kColumnDelay;
    // The wheel fades only if the wait outlasts its fade. With 5 rows, 7 columns and 0.5 extra the
    // wait is 0.5 + 0.5 + 0.07 = 1.07 seconds, and it fades; with 4 rows, 5 columns and no extra
    // it is 0.45, and it does not.
    if (seconds > kBoardFade)
        _board.Config.BoardAnimator->PlayLevelDisappearAnimation();
    co_await Seconds(seconds);
}

void BaseBoardAnimationManager::PlayTileDisappearAnimation(const std::vector<Ref<Tile>>& tiles) const {
    // Without tiles there is no largest row to look for, and no sound to play.
    if (tiles.empty())
        return;
    const float height = _board.GameMode().View().TilesBackLayer().GetTransform().Height();
    const int maxRow = RowOf(std::ranges::max(tiles, {}, RowOf)), maxColumn = _board.LevelInPlay().Columns - 1;
    for (const Ref<Tile>& tile : tiles) {
        const auto [row, column] = tile->BoardPosition();
        // The lower rows leave first, and within a row the right columns. With a largest row of 4
        // and 7 columns, row 0, column 6 waits 0.3 seconds; row 4, column 0 comes to -0.04, which
        // is raised to 0 below.
        const float delay =
            static_cast<float>(maxRow - 1 - row) * kRowDelay + static_cast<float>(maxColumn - column) * kColumnDelay;
        tile->DisappearAnimation(height, std::max(delay, 0.0f));
    }
    Audio::Play("sfx_tiles_destroy");
}

} // namespace Lexmoor
