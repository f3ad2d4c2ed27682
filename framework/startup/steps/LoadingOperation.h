#pragma once

// A step whose work is begun by a callback, which also says when it is done, at once or many frames later:
//
//     std::make_shared<LoadingOperation>("Levels Update", 5, [this](LoadingOperation& operation) {
//         _levels->Load([step = operation.shared_from_this()] { step->Finish(); });
//     });

#include "framework/startup/steps/ILoadingOperation.h"

#include <functional>
#include <memory>

namespace Brindle::GameLoading {

class LoadingOperation : public ILoadingOperation, public std::enable_shared_from_this<LoadingOperation> {
public:
    using StartCallback = std::function<void(LoadingOperation&)>;

    /// With an expected duration in seconds the progress follows the time. Without a callback there is nothing to do.
    explicit LoadingOperation(std::string name, float expectedDuration = 0, StartCallback start = nullptr);

    void Finish() { _hasFinished = true; }
    void SetProgress(float progress) { _progress = progress; }
    void SetMessage(std::string message) { _message = std::move(message); }
    void SetWaitingForUserInteraction(bool isWaiting) { _isWaitingForUserInteraction = isWaiting; }

    float ExpectedDuration() const { return _expectedDuration; }

    // ILoadingOperation
    float Progress() const override;
    std::string Name() const override { return "Loading operation: " + _name; }
    std::string Message() const override { return _message; }
    void Start() override;
    void Update(float elapsed) override { _currentTimeProgress += elapsed; }
    bool HasStarted() const override { return _hasStarted; }
    bool HasFinished() const override { return _hasFinished; }
    bool IsWaitingForUserInteraction() const override { return _isWaitingForUserInteraction; }

private:
    std::string _name;
    float _expectedDuration;
    StartCallback _start;
    std::string _message;
    float _progress = 0;
    float _currentTimeProgress = 0;
    bool _hasStarted = false;
    bool _hasFinished = false;
    bool _isWaitingForUserInteraction = false;
};

} // namespace Brindle::GameLoading
