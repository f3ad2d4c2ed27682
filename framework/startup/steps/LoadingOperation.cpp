/*
 * Starts one start-up step through a callback and reports its progress, either by elapsed time or
 * by a stored value.
 */
#include "framework/startup/steps/LoadingOperation.h"

#include <algorithm>

namespace Brindle::GameLoading {

LoadingOperation::LoadingOperation(std::string name, float expectedDuration, StartCallback start)
    : _name(std::move(name)), _expectedDuration(expectedDuration), _start(std::move(start)) {}

float LoadingOperation::Progress() const {
    // With 4 seconds expected, 1 second gives 0.25, and anything past 4 stays at 1.
    if (_expectedDuration > 0)
        return std::min(_currentTimeProgress / _expectedDuration, 1.0f);
    return _hasFinished ? 1 : _progress;
}

void LoadingOperation::Start() {
    _hasStarted = true;
    // A step without a callback has no work to wait for and finishes at once.
    if (_start)
        _start(*this);
    else
        Finish();
}

} // namespace Brindle::GameLoading
