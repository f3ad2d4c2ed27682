/*
 * Hands control calls to the motion that all copies of a handle share; an empty handle ignores
 * them.
 */
#include "engine/animation/TweenHandle.h"

#include "engine/animation/TweenRunner.h"

namespace Engine {

TweenControl::TweenControl(std::shared_ptr<Motion> motion) : _motion(std::move(motion)) {
    // Current throws when there is no runner, so one has to exist before the first tween is made.
    TweenRunner::Current().Add(_motion);
}

void TweenControl::Restart() const {
    if (_motion)
        _motion->Restart();
}

void TweenControl::Rewind() const {
    if (_motion)
        _motion->Rewind();
}

void TweenControl::GoTo(float seconds) const {
    if (_motion)
        _motion->GoTo(ToTicks(seconds));
}

void TweenControl::Complete() const {
    if (_motion)
        _motion->Complete({.isSilent = true});
}

void TweenControl::CompleteWithCalls() const {
    if (_motion)
        _motion->Complete({});
}

void TweenControl::Kill() const {
    if (_motion)
        _motion->Kill();
}

float TweenControl::Duration() const { return _motion ? static_cast<float>(ToSeconds(_motion->Length())) : 0; }

const std::string& TweenControl::Id() const {
    // Static, because the reference returned must outlive the call.
    static const std::string none;
    return _motion ? _motion->id : none;
}

} // namespace Engine
