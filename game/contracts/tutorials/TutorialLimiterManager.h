#pragma once

#include "game/Forward.h"

#include "framework/runtime/lifecycle/AppEventListeners.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

#include <set>

namespace Lexmoor {

enum class TutorialLimiterType { EndLevel };
ENUM_NAMES(TutorialLimiterType, EndLevel)

/// Lets one tutorial, or one popup of the map, follow each level. One on the board holds back only others on the board.
class TutorialLimiterManager : public Object, public AppEvents::IGameWillRestartListener {
public:
    Event<TutorialLimiterType> LimitedTutorialStarted;
    Event<TutorialLimiterType> LimitedTutorialUnblocked;

    bool IsLimitActive(TutorialLimiterType type) const { return _limitState.contains(type); }

    /// Whether any tutorial has run since the last win.
    bool HasTaught() const { return _hasTaught; }

    /// For every tutorial, wherever it runs.
    void OnTutorialStarted() {
        _hasTaught = true;
        LimitedTutorialStarted.Raise(TutorialLimiterType::EndLevel);
    }
    void OnLimitedTutorialStarted(TutorialLimiterType type) {
        _limitState.insert(type);
        LimitedTutorialStarted.Raise(type);
    }
    void OnLimitedTutorialUnblockCondition(TutorialLimiterType type) {
        _limitState.erase(type);
        _hasTaught = false;
        LimitedTutorialUnblocked.Raise(type);
    }

    int GameWillRestartPriority() const override { return 0; }
    /// Whoever comes back finds what a new start shows.
    void OnGameWillRestart() override {
        _limitState.clear();
        _hasTaught = false;
    }

private:
    std::set<TutorialLimiterType> _limitState;
    bool _hasTaught = false;
};

/// For screens and pages that can tell when a tutorial may start over them.
class IStableForTutorialVerifierComponent {
public:
    virtual ~IStableForTutorialVerifierComponent() = default;
    virtual bool IsStableForTutorial() const = 0;
};

} // namespace Lexmoor
