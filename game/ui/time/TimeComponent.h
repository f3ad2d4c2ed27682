#pragma once

// Windows of time, and the names of months and days.

#include "game/Forward.h"

#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Event.h"

#include <cstdint>
#include <functional>
#include <string>

namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Lexmoor {

/// Looks once a second whether now lies between a start and an end, and tells the first time and at every change.
class TimeComponent : public Scheduler::IUpdateable {
public:
    /// Gives a timestamp of the server's clock; it may be another one next time.
    using TimeRule = std::function<std::int64_t()>;

    TimeRule StartTimeRule;
    TimeRule EndTimeRule;

    TimeComponent(TimeRule startTimeRule, TimeRule endTimeRule, Callback<> onActive, Callback<> onInactive);
    ~TimeComponent() override;
    TimeComponent(const TimeComponent&) = delete;

    bool IsActive() const;
    /// The end itself is outside.
    bool IsActive(std::int64_t timestamp) const { return timestamp >= StartTimeRule() && timestamp < EndTimeRule(); }
    std::int64_t StartTimestamp() const { return StartTimeRule(); }

    void Update() override;

private:
    enum class State { NONE, INACTIVE, ACTIVE };

    State _state = State::NONE;
    Callback<> _onActive;
    Callback<> _onInactive;
    Ref<Scheduler::IUpdateScheduler> _updateScheduler;
};

using StatelessTimeComponent = TimeComponent;

class DateLocalizationUtils {
public:
    /// 1 is January.
    static std::string GetMonthTid(int month);
    /// 0 is Sunday.
    static std::string GetWeekDayTid(int weekDay);
};

} // namespace Lexmoor
