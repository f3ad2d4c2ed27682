/*
 * Counts down to a server timestamp in a label and raises events on the way and at the end.
 * `SetUp` stores the end and starts `Tick`, which draws the label, waits, and then measures the
 * remaining time from the clock again, so late ticks don't add up. An `_endTimestamp` of 0 means
 * stopped. `_secondsLeft` holds the remainder measured last, from which `Resume` works out a new
 * end.
 */
#include "game/ui/time/CounterComponent.h"

#include "game/model/dates/DateUtils.h"
#include "game/model/utils/LXUtils.h"

#include "framework/core/time/TimeUtils.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

double Now() { return static_cast<double>(DateUtils::NowServerTimestamp()); }

std::string TimeText(std::int64_t seconds, CounterComponent::DisplayType type, bool cutZeroMetrics) {
    using enum CounterComponent::DisplayType;
    if (type == WITH_TYPES)
        return LXUtils::GetLocalizedTimeWithTypes(seconds, 2);
    if (type == FULL || seconds < TimeUtils::SecondsInADay)
        return LXUtils::GetLocalizedTime(seconds, cutZeroMetrics);
    // Reached only from one day up: 90,000 seconds are split into 1 day and 1 hour, and OFFERS
    // adds the minutes.
    std::vector units{TimeUtils::TimeType::DAY, TimeUtils::TimeType::HOUR};
    if (type == OFFERS)
        units.push_back(TimeUtils::TimeType::MIN);
    return TimeUtils::GetLocalizedTimeWithTypes(TimeUtils::FromSeconds(static_cast<double>(seconds)), units, 0,
                                                TimeUtils::RoundingMode::FLOOR, false);
}

} // namespace

void CounterComponent::SetUp(double endTimestamp, bool cutZeroMetrics, DisplayType displayType) {
    _endTimestamp = endTimestamp;
    _cutZeroMetrics = cutZeroMetrics;
    _displayType = displayType;
    _secondsLeft = Remaining();
    SetTimeText();
    // Must come before `TryStartTimer`, which refuses an inactive object.
    Object().SetActive(true);
    TryStartTimer();
}

void CounterComponent::SetUpWithDuration(std::int64_t totalTime, bool cutZeroMetrics, DisplayType displayType) {
    SetUp(Now() + static_cast<double>(totalTime), cutZeroMetrics, displayType);
}

void CounterComponent::Stop() {
    _endTimestamp = 0;
    Pause();
}

void CounterComponent::Resume() {
    if (_endTimestamp <= 0)
        return;
    // Moves the end by the length of the pause: with 30 seconds left and a resume at 1,000, the
    // new end is 1,030.
    _endTimestamp = Now() + _secondsLeft;
    // One that was paused in its last second still has its end to tell.
    if (!TryStartTimer() && _secondsLeft == 0 && Object().IsActiveInHierarchy() && _updateRoutine.IsOver())
        _updateRoutine = StartRoutine(Tick());
}

void CounterComponent::SetColor(const Color& color) { _timeLeftText->SetColor(color); }

void CounterComponent::OnEnable() {
    // An end that passed while the object was inactive is told here. `End` resets the timestamp to
    // 0, so enabling the object again doesn't repeat it.
    if (!DontResumeOnEnable && !TryStartTimer() && _endTimestamp != 0)
        End();
}

double CounterComponent::Remaining() const { return _endTimestamp - Now(); }

bool CounterComponent::TryStartTimer() {
    if (!Object().IsActiveInHierarchy() || Remaining() <= 0)
        return false;
    _secondsLeft = Remaining();
    // A routine that still runs picks up a new end by itself, and a second one would raise each
    // event twice.
    if (_updateRoutine.IsOver())
        _updateRoutine = StartRoutine(Tick());
    return true;
}

Routine CounterComponent::Tick() {
    while (_secondsLeft >= 0) {
        SetTimeText();
        co_await Seconds(_updateRate);
        _secondsLeft = Remaining();
        // Raised before the loop checks the remainder, so the last value that listeners get can be
        // below zero.
        OnTimeUpdatedContinuous.Raise(_secondsLeft);
        OnTimeUpdated.Raise(static_cast<std::int64_t>(_secondsLeft));
        if (_endTimestamp == 0) // a listener has stopped it
            co_return;
    }
    End();
}

void CounterComponent::End() {
    SetTimeText();
    Stop(); // a listener may set up the next end
    OnTimeEnded.Raise();
}

void CounterComponent::SetTimeText() {
    const auto seconds = static_cast<std::int64_t>(std::max(Remaining(), 0.0));
    Locale::TextLabelExtensions::Set(*_timeLeftText, TimeText(seconds, _displayType, _cutZeroMetrics));
}

void CounterComponent::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("timeLeftText", _timeLeftText);
    fields.Field("updateRate", _updateRate);
}

} // namespace Lexmoor
