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
            Then([=, this] {
                Walk({first, end - 1, first}, step);
                _hasBegunToCount = true;
            });
    }

    bool IsOver() const { return _steps.empty(); }
    const Progress& GetProgress() const { return _progress; }

    /// False when the screen is to show the progress before the next one. An error leaves here and ends the job.
    bool Step() {
        const auto step = std::move(_steps.front());
        _steps.pop_front();
        _hasBegunToCount = false;
        try {
            step();
        } catch (...) {
            _steps.clear();
            throw;
        }
        return !_hasBegunToCount;
    }

private:
    void Walk(Progress at, const std::function<void(int)>& step) {
        _steps.push_front([=, this] {
            if (at.Value < at.Max)
                Walk({at.Min, at.Max, at.Value + 1}, step);
            step(at.Value);
        });
        _progress = at;
    }

    std::deque<std::function<void()>> _steps;
    Progress _progress; // of the number whose step comes next, or runs
    bool _hasBegunToCount = false;
};

} // namespace Lexmoor::LevelEditor
