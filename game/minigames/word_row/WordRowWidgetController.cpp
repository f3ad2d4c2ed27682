/*
 * Shows on the board how many words wait in WordRow, or a countdown when there are none, and opens
 * the game when pressed. Init connects the widget to the feature's schedule, whose events show or
 * hide it. While it is enabled, a routine compares the count each second and refreshes the widget
 * when it has changed. UpdateData is where these paths meet, and it also decides whether the arrow
 * plays.
 */
#include "game/minigames/word_row/WordRowWidgetController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/messages/TextFeedback.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/SagaMapPage.h"
#include "game/minigames/word_row/WordRowFeature.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/dependency/Service.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void WordRowWidgetController::Init(BaseBoardController& board) {
    _board = &board;
    _feature = &Service<WordRowFeature>();
    // Runs end and begin while the board is open.
    _feature->Schedule.ScheduleFinished.Add(Bind<&WordRowWidgetController::UpdateVisibility>(this));
    _feature->Schedule.ScheduleStarted.Add(
        Bind(this, [this](const FeatureSchedule&, std::int32_t) { UpdateVisibility(); }));
    UpdateVisibility();
}

void WordRowWidgetController::OnEnable() {
    // The object can be enabled before Init has set the feature. Init then fills the widget itself
    // through UpdateVisibility.
    if (_feature)
        UpdateData();
    StartRoutine(FollowWords());
}

/// The next one comes at its time, also while there are others.
Routine WordRowWidgetController::FollowWords() {
    while (true) {
        // The wait comes before the first look at _feature, so Init must have run within that
        // second.
        co_await Seconds(1);
        if (_feature->AmountLevelsAvailable() != _shownWords)
            UpdateData();
    }
}

/// A bonus game may have come before it.
void WordRowWidgetController::OnLevelIntroCompleted() {
    _isLevelThere = true;
    UpdateVisibility();
}

void WordRowWidgetController::UpdateVisibility() {
    Object().SetActive(_feature->IsEventActive());
    // A hidden widget isn't refreshed, which also keeps it from using up the day's arrow.
    if (Object().IsActive())
        UpdateData();
}

void WordRowWidgetController::UpdateData() {
    if (const std::string& icon = _feature->Event().WidgetIcon;
        !icon.empty() && std::exchange(_shownIcon, icon) != icon)
        TextureLoadManager::LoadTexture(icon, *_icon);
    _shownWords = _feature->AmountLevelsAvailable();
    _amount->SetText(std::to_string(_shownWords));
    _badge->SetActive(_shownWords > 0);
    _time->Object().SetActive(_shownWords <= 0);
    if (_shownWords <= 0) {
        const std::int64_t next = _feature->NextLevelTimestamp(), end = _feature->EventEndTimestamp();
        // A next time of 0 means that no more words can come, so the countdown runs to the event's
        // end. Otherwise the earlier moment counts: at 100, with the next word at 500 and the end
        // at 300, it shows 200 seconds.
        _time->SetUpWithDuration((next > 0 ? std::min(next, end) : end) - _feature->Schedule.ScheduleTimestamp(), true,
                                 CounterComponent::DisplayType::SHORT);
    }
    // The order matters: TakeArrow uses up the day's showing, so it must not be asked before the
    // level is there to be seen.
    if (_isLevelThere && _feature->TakeArrow())
        PlayArrow();
}

/// Once a day.
void WordRowWidgetController::PlayArrow() {
    constexpr float kWay = 10, kSeconds = 0.5f;
    // An even number of ways brings the arrow back to where it began, which the next showing reads
    // as its start.
    constexpr int kWays = 6;
    const float x = _arrow->GetTransform().AnchoredPosition().x;
    Sequence(this)
        .Wait(1)
        .Call([this] { _arrow->SetActive(true); })
        .Append(Tween::MoveAnchoredXTo(*_arrow, x + kWay, kSeconds).SetLoops(kWays, Loop::BackAndForth))
        .Call([this] { _arrow->SetActive(false); });
}

void WordRowWidgetController::OnPressed() {
    Audio::Play("btn_main");
    if (!_feature->IsEventActive())
        _board->BoardScene().TextFeedback().ShowForTime("tid_wordrow_widget_no_more_levels");
    else if (PortraitMenuControl* menu = PortraitMenuControl::Find())
        menu->GetSagaMap().OpenWordRow("board_widget");
}

void WordRowWidgetController::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _icon);
    fields.Required("badge", _badge);
    fields.Required("amount", _amount);
    fields.Required("time", _time);
    fields.Required("arrow", _arrow);
    fields.Operation<&WordRowWidgetController::OnPressed>("OnPressed", this);
}

} // namespace Lexmoor
