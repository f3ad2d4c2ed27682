/*
 * Drives the countdown of a board: a counter component measures the time, and this class turns its
 * events into a filling bar, a warning sound and a saved remaining time. A level or a bucket of
 * levels starts it through Attach(), which connects the events, and ResetTo(), which sets the
 * clock. When time runs out, the replay popup either fails the level or starts the clock again.
 */
#include "game/board/level/TimeLeftController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/ui/screens/UIScreen.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

void TimeLeftController::OnLevelLoaded(BaseBoardController& board) {
    const std::int64_t time = board.Level().Time();
    if (time < 1 || board.IsSolved() || board.GameMode().DisableTimeMode()) { // a solved one is won on entering
        _subscriptions.clear();
        Object().SetActive(false);
        return;
    }

    const auto saved = board.SavedLevelData();
    const std::int64_t left = saved ? saved->RemainingTime : time;
    // A saved level whose time had already run out fails at once, without starting the counter.
    if (left < 1)
        return board.FailLevel();
    Attach(board);
    // Must follow Attach(), which clears the subscriptions.
    _subscriptions.push_back(
        board.OnLevelSuccessBeforeAnimations.Subscribe(Bind<&TimeLeftController::LevelSuccess>(this)));
    ResetTo(left);
    // ResetTo() has taken the remaining time as the full length, so the real one is put back. A
    // 60-second level resumed with 15 seconds left then shows a bar filled to 0.75 instead of an
    // empty one.
    _levelTime = static_cast<float>(time);
    OnTimeUpdatedContinuous(static_cast<double>(left));
}

void TimeLeftController::OnBucketLoaded(BaseBoardController& board, int time) {
    if (time < 1)
        return Object().SetActive(false);
    // No saved time is read, and level success is not subscribed to, as the clock spans several
    // levels.
    Attach(board);
    ResetTo(time);
}

void TimeLeftController::LevelSuccess() { _counter->Stop(); }

void TimeLeftController::Attach(BaseBoardController& board) {
    _board = &board;
    _counter->DontResumeOnEnable = true;
    Object().SetActive(true);

    // Dropping the old subscriptions keeps a second start from handling each event twice.
    _subscriptions.clear();
    UI::UIScreen& screen = board.BoardScene().UiScreen();
    for (auto* event : {&screen.Hide, &screen.Covered})
        _subscriptions.push_back(event->Subscribe([this](UI::UIScreen&) { _counter->Pause(); }));
    for (auto* event : {&screen.Show, &screen.Uncovered})
        _subscriptions.push_back(event->Subscribe([this](UI::UIScreen&) { _counter->Resume(); }));
    _subscriptions.push_back(_counter->OnTimeEnded.Subscribe(Bind<&TimeLeftController::OnTimeEnded>(this)));
    _subscriptions.push_back(_counter->OnTimeUpdated.Subscribe(Bind<&TimeLeftController::OnTimeUpdated>(this)));
    _subscriptions.push_back(
        _counter->OnTimeUpdatedContinuous.Subscribe(Bind<&TimeLeftController::OnTimeUpdatedContinuous>(this)));
}

void TimeLeftController::ResetTo(std::int64_t seconds) {
    _counter->BoardTimerSetUp(seconds);
    _levelTime = static_cast<float>(seconds);
    _fillerImage->SetFillAmount(0);
    // The colour must be restored here, since the continuous update only ever switches to the
    // last-call colour.
    _fillerImage->SetColor(_fillerNormalColor);
    // Stores the new time in the saved level at once instead of waiting for the counter's next
    // update.
    OnTimeUpdated(seconds);
}

void TimeLeftController::OnTimeUpdated(std::int64_t secondsLeft) {
    if (const auto saved = _board->SavedLevelData())
        saved->RemainingTime = secondsLeft;
}

void TimeLeftController::OnTimeUpdatedContinuous(double secondsLeft) {
    const GameModeManager& mode = _board->GameMode();
    _fillerImage->SetFillAmount(1 - static_cast<float>(secondsLeft) / _levelTime);
    if (secondsLeft <= mode.TimeLeftRedSeconds())
        _fillerImage->SetColor(_fillerLastCallColor);

    // The fraction is cut off, so with the usual limit of 5 the sound starts just below five
    // seconds, at 4, and plays once for each new whole second. The exchange stands first in the
    // condition so that the second is remembered even when no sound is due.
    const int second = static_cast<int>(secondsLeft);
    if (std::exchange(_lastSecondUpdate, second) != second && second < mode.TimeLeftWarningSfxSeconds()) {
        Audio::Stop("sfx_board_timer_run_out_of_time");
        Audio::Play("sfx_board_timer_run_out_of_time", 0.6f);
    }
}

void TimeLeftController::OnTimeEnded() {
    // The first callback gives the level up. The second restarts the clock, and the added time
    // becomes the new full length of the bar.
    _board->ShowReplayTimePopup(Bind<&BaseBoardController::FailLevel>(_board.Get()),
                                Bind(this, [this] { ResetTo(_board->TimeAfterReplaying()); }));
}

void TimeLeftController::VisitFields(FieldVisitor& fields) {
    fields.Required("counter", _counter);
    fields.Required("filler", _fillerImage);
    fields.Field("normalColor", _fillerNormalColor);
    fields.Field("lastCallColor", _fillerLastCallColor);
}

} // namespace Lexmoor
