/*
 * Asks two rules for timestamps and turns them into a state that callbacks hear about. The
 * constructor hands the object to the scheduler, whose calls of `Update` compare the present state
 * with the remembered one; the destructor takes it out again. The two functions at the end stand
 * apart from this: they turn numbers of months and weekdays into text ids.
 */
#include "game/ui/time/TimeComponent.h"

#include "game/model/dates/DateUtils.h"

#include "framework/dependency/Service.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

namespace Lexmoor {
namespace {

constexpr const char* kMonthNames[] = {"month_january",   "month_february", "month_march",    "month_april",
                                       "month_may",       "month_june",     "month_july",     "month_august",
                                       "month_september", "month_october",  "month_november", "month_december"};
constexpr const char* kDayNames[] = {"day_sunday",   "day_monday", "day_tuesday", "day_wednesday",
                                     "day_thursday", "day_friday", "day_saturday"};

} // namespace

TimeComponent::TimeComponent(TimeRule startTimeRule, TimeRule endTimeRule, Callback<> onActive, Callback<> onInactive)
    : StartTimeRule(std::move(startTimeRule)), EndTimeRule(std::move(endTimeRule)), _onActive(std::move(onActive)),
      _onInactive(std::move(onInactive)), _updateScheduler(&Service<Scheduler::IUpdateScheduler>()) {
    // The scheduler gets a bare `this`, so the object has to stay at its address until the
    // destructor removes it.
    _updateScheduler->Add(this, 1.f);
}

TimeComponent::~TimeComponent() {
    if (_updateScheduler)
        _updateScheduler->Remove(this);
}

bool TimeComponent::IsActive() const { return IsActive(DateUtils::NowServerTimestamp()); }

void TimeComponent::Update() {
    const State state = IsActive() ? State::ACTIVE : State::INACTIVE;
    // The new state is stored before the callback runs, so an `Update` from within it finds no
    // change. `NONE` equals neither outcome, which is why the first look tells too. The call goes
    // through a temporary copy, which outlasts the member if the callback destroys this component.
    if (std::exchange(_state, state) != state)
        Callback<>{state == State::ACTIVE ? _onActive : _onInactive}();
}

std::string DateLocalizationUtils::GetMonthTid(int month) {
    // 12 passes and reads index 11; 0 and 13 raise the exception.
    if (month < 1 || month > std::ssize(kMonthNames))
        throw ArgumentOutOfRangeException("There is no month " + std::to_string(month) + ".");
    return kMonthNames[month - 1];
}

std::string DateLocalizationUtils::GetWeekDayTid(int weekDay) {
    if (weekDay < 0 || weekDay >= std::ssize(kDayNames))
        throw ArgumentOutOfRangeException("There is no day " + std::to_string(weekDay) + " of the week.");
    return kDayNames[weekDay];
}

} // namespace Lexmoor
