#pragma once

// Leads other motions along its own time.

#include "engine/animation/Motion.h"

#include <vector>

namespace Engine {

class SequenceMotion : public Motion {
public:
    SequenceMotion() : Motion(0) { easing = Ease::Linear; }
    ~SequenceMotion() override { Discard(); }

    /// Where the motion that was added last begins.
    Ticks LastStart() const { return _lastStart; }
    Ticks End() const { return Duration(); }
    void Insert(Ticks start, std::shared_ptr<Motion> motion);
    void Wait(Ticks duration);

    void Discard() override;

protected:
    void Show(Ticks time, Walk& walk) override;
    Ticks NextEventInside(Ticks time) const override;

private:
    struct Part {
        Ticks start; // of the motion itself, after its delay
        std::shared_ptr<Motion> motion;
    };

    Ticks PlaceAt(Ticks time) const;
    Ticks NextPartEvent() const;
    void PutAt(Ticks place, Walk& walk);
    void GoForwards(Ticks place, Walk& walk);
    void GoBackwards(Ticks place, Walk& walk);

    std::vector<Part> _parts; // by their start, those of one moment in the order they were added
    Ticks _lastStart = 0;
    Ticks _place = 0; // within the loop
    int _loopNumber = 0;
};

} // namespace Engine
