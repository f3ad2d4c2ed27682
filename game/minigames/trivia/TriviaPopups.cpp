/*
 * Shows the popup for a completed run, the offer of a second try, and the event's button on the
 * map. Both popups are pushed from a template and get their data through an Init callback, and
 * both draw their progress with one shared helper. Closing the end popup also quits the board's
 * level. The button keeps itself current by subscribing to the schedule and the player, and each
 * event makes it work out its whole state again.
 */
#include "game/minigames/trivia/TriviaPopups.h"

#include "game/board/level/TimeLeftController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/hud/TopBarView.h"
#include "game/minigames/trivia/TriviaBoardController.h"
#include "game/minigames/trivia/TriviaFeature.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"

namespace Lexmoor {
namespace {

// The bar's range runs from 0 to the number of questions, so the value is a plain count: 3 of 5
// questions is passed as 3, not as a fraction.
void ShowProgress(ProgressBarWithSeparators& bar, int value, int questions, const char* textKey) {
    bar.Init(0, questions, 0, questions);
    bar.SetBarLocalizedTextFormat(textKey);
    bar.SetValue(value);
}

} // namespace

// --- The end of a run ------------------------------------------------------------------------------------------------

void TriviaEndLevelPopupController::SpawnPopup(TriviaBoardController& board) {
    PushPopup<TriviaEndLevelPopupController>(
        "Trivia/TriviaEndLevelPopup",
        Bind(&board, [&board](TriviaEndLevelPopupController& popup) { popup.Init(board); }));
}

// The run is saved as the popup opens, not when it is closed, so the result doesn't wait for the
// player's tap.
void TriviaEndLevelPopupController::Init(TriviaBoardController& board) {
    _board = &board;
    board.SaveLevelCompleted();
    // LastLevel is an index from 0, hence the one added: with a last level of 4, the bar shows 5
    // of 5.
    const int count = board.Run().LastLevel() + 1;
    ShowProgress(*_progress, count, count, "trivia_questions_panel_goal_text");
    // The top bar and the clock stay hidden from here on; closing the popup leaves the level and
    // doesn't bring them back.
    board.Config.TopBarController->Object().SetActive(false);
    board.Config.TimeLeftController->Object().SetActive(false);
    Audio::Play("stg_mp_win");
}

void TriviaEndLevelPopupController::Close() {
    PopPopup(*this);
    _board->BoardScene().QuitLevel(false, false);
}

void TriviaEndLevelPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("progress", _progress);
    fields.Operation<&TriviaEndLevelPopupController::Close>("Close", this);
}

// --- A second try ----------------------------------------------------------------------------------------------------

void TriviaPayOrVideoPopupController::SpawnPopup(const TriviaConfig& config) {
    // The config is captured by value, so the caller's own may be gone by the time the popup is
    // set up.
    PushPopup<TriviaPayOrVideoPopupController>(
        "Trivia/TriviaPayOrVideoPopup", [config](TriviaPayOrVideoPopupController& popup) { popup.Init(config); });
}

void TriviaPayOrVideoPopupController::Init(const TriviaConfig& config) {
    // The base takes the general part of the config; the two question counts are used only here,
    // for the bar.
    PayOrVideoPopupController::Init(config);
    ShowProgress(*_progress, config.QuestionPassed, config.TotalQuestions, "trivia_pay_or_video_progress");
}

void TriviaPayOrVideoPopupController::VisitFields(FieldVisitor& fields) {
    PayOrVideoPopupController::VisitFields(fields);
    fields.Required("progress", _progress);
}

// --- On the map ------------------------------------------------------------------------------------------------------

void TriviaWidgetController::OnStart() {
    auto& schedule = Service<TriviaFeature>().Schedule;
    // The subscriptions are kept in a member, as they have to last beyond this method. They also
    // outlast a hidden button, which is how a later event can show it again.
    _subscriptions.push_back(
        schedule.ScheduleStarted.Subscribe([this](const FeatureSchedule&, std::int32_t) { Refresh(); }));
    _subscriptions.push_back(schedule.ScheduleFinished.Subscribe([this] { Refresh(); }));
    auto& player = Service<PlayerModel>();
    _subscriptions.push_back(player.OnLevelChanged.Subscribe([this] { Refresh(); }));
    _subscriptions.push_back(player.OnCampaignLanguageChanged.Subscribe([this] { Refresh(); }));
    // The events only tell of changes, so the state at the start has to be read once by hand.
    Refresh();
}

void TriviaWidgetController::Refresh() {
    const auto& trivia = Service<TriviaFeature>();
    // An event that is running stays hidden from a player who hasn't unlocked it, and an unlocked
    // one is hidden between its runs.
    const bool isShown = trivia.IsUnlocked() && trivia.Schedule.IsScheduleRunning();
    Object().SetActive(isShown);
    if (!isShown)
        return;
    _title->SetTextKey(trivia.TidEventTitle());
    // The counter gets a point in time, not a duration: at server time 1000 with 600 seconds left,
    // that is 1600. Each refresh works it out anew.
    _counter->SetUp(static_cast<double>(DateUtils::NowServerTimestamp() + trivia.Schedule.RemainingScheduleSeconds()),
                    true, CounterComponent::DisplayType::SHORT);
}

void TriviaWidgetController::OpenEventScreen() {
    Audio::Play("btn_main");
    Service<TriviaFeature>().OpenMainPopup("trivia_widget");
}

void TriviaWidgetController::VisitFields(FieldVisitor& fields) {
    fields.Required("title", _title);
    fields.Required("counter", _counter);
    fields.Operation<&TriviaWidgetController::OpenEventScreen>("OpenEventScreen", this);
}

} // namespace Lexmoor
