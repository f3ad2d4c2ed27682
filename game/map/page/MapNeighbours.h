#pragma once

// How the map calls the features that have a place on it.

#include "game/contracts/Forward.h"

namespace Engine {
class SceneObject;
class Texture;
} // namespace Engine

namespace Lexmoor {

class BoardSceneController;

/// A feature's button beside the map: an offer, the spinning wheel, the piggy bank. All that lie on the page are found.
class IMapWidget {
public:
    virtual ~IMapWidget() = default;
    virtual void OnMapShown() {}
    /// The buttons begin to slide in.
    virtual void OnAppeared() {}
    virtual void OnAnimationFinished() {}
};

/// Every service that is bound as this may put a widget on each new map, at once or when its time comes.
class IMapWidgetSource {
public:
    virtual ~IMapWidgetSource() = default;
    virtual void AddMapWidget(SceneObject& safeArea) = 0;
};

/// On the root of the template "CalendarController".
class ICalendarScreen {
public:
    virtual ~ICalendarScreen() = default;
    virtual void Init(std::shared_ptr<Texture> background, bool play) = 0;
};

/// The word-guessing game. May be unbound.
class IWordRowFeature {
public:
    virtual ~IWordRowFeature() = default;
    virtual bool IsEventActive() const = 0;
    virtual int AmountLevelsAvailable() const = 0;
    virtual void SpawnAsStartScreen() = 0;
    /// Tracks the opening, and sets the board up.
    virtual void InitBoard(BoardSceneController& board, const std::string& source) = 0;
};

/// The daily grammar challenge. May be unbound.
class IDailyGrammar {
public:
    virtual ~IDailyGrammar() = default;
    virtual bool IsDailyUnlocked() const = 0;
    virtual bool WasPlayedToday() const = 0;
};

} // namespace Lexmoor
