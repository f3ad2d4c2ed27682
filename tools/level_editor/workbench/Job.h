#pragma once

#include "game/Forward.h"

#include <deque>
#include <functional>

namespace Lexmoor::LevelEditor {

/// Long work in small steps, so that the screen can show how far it is. A step may add more.
class Job {
public:
    struct Progress {
        int Min = 0;
        int Max = 0;
        int Value = 0;
    };

    void Then(std::function<void()> step) { _steps.push_back(std::move(step)); }

    /// A step for each number from `first` up to, not including, `end`.
    void ForEach(int first, int end, std::function<void(int)> step) {
        if (first < end)
            Then([=, this] { Walk({first, end - 1, first}, step); });
    }

    bool IsOver() const { return _steps.empty(); }
    const Progress& GetProgress() const { return _progress; }

    /// An error leaves here and ends the job.
    void Step() {
        const auto step = std::move(_steps.front());
        _steps.pop_front();
        try {
            step();
        } catch (...) {
            _steps.clear();
            throw;
        }
    }

private:
    void Walk(Progress at, const std::function<void(int)>& step) {
        _progress = at;
        if (at.Value < at.Max)
            _steps.push_front([=, this] { Walk({at.Min, at.Max, at.Value + 1}, step); });
        step(at.Value);
    }

    std::deque<std::function<void()>> _steps;
    Progress _progress;
};

} // namespace Lexmoor::LevelEditor
