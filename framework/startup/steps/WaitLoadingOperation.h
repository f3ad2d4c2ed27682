/*
 * Fills a loading step with nothing but time: the progress is the elapsed seconds divided by the
 * duration, and the step is finished once that reaches 1. It keeps no clock of its own and relies
 * on Update being told how much time has passed.
 */
#pragma once

#include "framework/startup/steps/ILoadingOperation.h"

#include <utility>

namespace Brindle::GameLoading {

/// A step that only lets some seconds pass.
class WaitLoadingOperation : public ILoadingOperation {
public:
    WaitLoadingOperation(std::string name, float duration, std::string message)
        : _name(std::move(name)), _duration(duration), _message(std::move(message)) {}

    float Elapsed() const { return _elapsed; }
    void SetElapsed(float seconds) { _elapsed = seconds; }
    /// 1 ends it.
    void SetProgress(float progress) { _elapsed = progress * _duration; }
    float Duration() const { return _duration; }
    void SetWaitingForUserInteraction(bool isWaiting) { _isWaitingForUserInteraction = isWaiting; }

    // ILoadingOperation
    float Progress() const override { return _duration > 0 ? _elapsed / _duration : 1; }
    std::string Name() const override { return "Wait loading operation: " + _name; }
    std::string Message() const override { return _message; }
    void Start() override {
        _hasStarted = true;
        // Drops whatever SetElapsed or SetProgress stored before the start.
        _elapsed = 0;
    }
    // Not capped, so the progress can pass 1: 2.5 seconds of a duration of 2 give 1.25.
    void Update(float elapsed) override { _elapsed += elapsed; }
    bool HasStarted() const override { return _hasStarted; }
    // With a duration of 0 or less this holds even before Start.
    bool HasFinished() const override { return Progress() >= 1; }
    bool IsWaitingForUserInteraction() const override { return _isWaitingForUserInteraction; }

private:
    std::string _name;
    float _duration;
    std::string _message;
    float _elapsed = 0;
    bool _hasStarted = false;
    bool _isWaitingForUserInteraction = false;
};

} // namespace Brindle::GameLoading
