#pragma once

// Takes a value from where it is to where it shall be.

#include "engine/animation/Motion.h"
#include "engine/animation/Numbers.h"

namespace Engine {

class ValueMotion : public Motion {
public:
    enum class Kind {
        To,
        By,          // adds its own change to whatever others do with the value
        ShortestTurn // the way around that is shorter, for angles
    };

    ValueMotion(Ticks duration, ValueAccess access, const Numbers& end)
        : Motion(duration), _access(std::move(access)), _end(end) {}

    void SetKind(Kind kind) { _kind = kind; }
    /// Begins at `start`, and shows it at once.
    void SetStart(const Numbers& start);

protected:
    void Begin() override;
    void Show(Ticks time, Walk&) override;
    /// What is added to the start value at this point.
    virtual Numbers Offset(double progress) const;

private:
    void TakeStart();
    void Write(const Numbers& offset);

    ValueAccess _access;
    Numbers _end;
    Numbers _start{};
    Numbers _change{};
    Numbers _shown{}; // for `By`: tells what others have added since
    Kind _kind = Kind::To;
    bool _hasStart = false;
};

} // namespace Engine
