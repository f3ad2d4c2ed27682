#pragma once

// How the map calls the features that have a place on it.

#include "game/contracts/Forward.h"

#include <memory>
#include <string>

namespace Engine {
class Template;
class Texture;
} // namespace Engine

namespace Lexmoor {

class BoardSceneController;

/// Where features have their buttons beside the campaign's map: in two columns, from the top down in this order, and in
/// the row between the player's portrait and the achievements. One that is switched off leaves no gap.
enum class MapPlace {
    // In the row.
    SAVE_PROGRESS,
    INBOX,
    // On the left.
    CALENDAR,
    DAILY_GRAMMAR,
    TRIVIA,
    DUELS,
    // On the right.
    OFFER,
    SPINNING_WHEEL,
    PIGGY_BANK,
};

/// Every service that is bound as this has a button on each new map, a variant of "widgets/mode-button" or of
/// "widgets/square-button". Until its time comes, it switches itself off.
class IMapWidgetSource {
public:
    virtual ~IMapWidgetSource() = default;
    virtual MapPlace Place() const = 0;
    /// None where the game goes without it.
    virtual std::shared_ptr<Template> MapWidget() const = 0;
};

/// On a feature's button that wants to know how the map comes in. All that lie on the page are found, unless they are
/// switched off.
class IMapWidget {
public:
    virtual ~IMapWidget() = default;
    virtual void OnMapShown() {}
    /// The buttons begin to slide in.
    virtual void OnAppeared() {}
    virtual void OnAnimationFinished() {}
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
