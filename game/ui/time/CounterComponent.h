#pragma once

// Shows the time left until a moment of the server's clock, anew at every tick. `widgets/countdown` is one.
//
// The end is told at the first tick after it. One that is set up with an end that has passed, while its object is
// active, tells nothing. Time goes on while the object is inactive, but not while it is paused.

#include "game/ui/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <cstdint>

namespace Lexmoor {

class CounterComponent : public Component {
public:
    /// `FULL` is a clock. `SHORT` names days and hours, `OFFERS` minutes too; both are clocks on the last day.
    /// `WITH_TYPES` names the two largest units. None puts a blank before a unit, which is why the units' full names in
    /// texts/time.json are abbreviations, too.
    enum class DisplayType { FULL, SHORT, WITH_TYPES, OFFERS };

    Event<> OnTimeEnded;
    // The seconds left.
    Event<std::int64_t> OnTimeUpdated;
    Event<double> OnTimeUpdatedContinuous;
    bool DontResumeOnEnable = false;

    /// `cutZeroMetrics` leaves out a clock's hours while there are none. Activates the object.
    void SetUp(double endTimestamp, bool cutZeroMetrics = false, DisplayType displayType = DisplayType::FULL);
    void SetUpWithDuration(std::int64_t totalTime, bool cutZeroMetrics = false,
                           DisplayType displayType = DisplayType::FULL);
    void BoardTimerSetUp(std::int64_t totalTime) { SetUpWithDuration(totalTime, true, DisplayType::SHORT); }

    void Stop();
    void Pause() { _updateRoutine.Stop(); }
    void Resume();
    void SetColor(const Color& color);

    void OnEnable() override;
    void OnDisable() override { Pause(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    double Remaining() const;
    bool TryStartTimer();
    Routine Tick();
    void SetTimeText();
    void End();

    Ref<Text> _timeLeftText;
    float _updateRate = 1;

    bool _cutZeroMetrics = false;
    DisplayType _displayType = DisplayType::FULL;
    double _endTimestamp = 0; // 0: stopped
    double _secondsLeft = 0;
    RoutineHandle _updateRoutine;
};

ENUM_NAMES(CounterComponent::DisplayType, FULL, SHORT, WITH_TYPES, OFFERS)

} // namespace Lexmoor
