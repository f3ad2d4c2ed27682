#pragma once

// The campaign with its tournaments: in a level that begins while one runs, every word is a point. A won level's points
// go to the player's total, which the server is told.

#include "game/board/level/BaseBoardController.h"
#include "game/events/model/EventKinds.h"
#include "game/map/campaign/NoEventModeHandlers.h"
#include "game/map/campaign/StandardStrategies.h"

namespace Lexmoor {

class EventsButtonController;
class IEndLevelPopupController;
class TopBarView;

/// Counts the points of one board.
class TournamentStartLevelPopupHandler : public EngineObject, public StandardStartLevelPopupHandler {
public:
    /// The won level's points, the total, and the tournament's id. It ran when the last word was found.
    Event<std::int64_t, std::int64_t, const std::string&> OnPointsGiven;

    void OnLevelStart(BoardSceneController& boardSceneController) override;

private:
    bool TakesPart() const;
    void Listen();
    void StopCounting();
    void ShowTutorial();
    /// Of a word that is being noted, however much later the point flies.
    Callback<> OwePoint();
    void ShowPoint(Vector3 position, Callback<> land);
    Routine EndWithTournament();
    void OnLevelLost();
    void OnLevelSuccess();

    /// The one that ran when the level began, or none.
    std::shared_ptr<const TournamentEventModel> _event;
    Ref<BoardSceneController> _scene;
    bool _lostLastAttempt = false;
    bool _hasWonInTime = false;
    std::vector<Subscription> _counting;
    std::vector<Subscription> _ending;
    RoutineHandle _tournamentEnd;
};

class TournamentEventHandler : public EngineObject, public NoEventModeHandlers {
public:
    explicit TournamentEventHandler(bool isInfiniteContent);

private:
    void OnPointsGiven(std::int64_t points, std::int64_t total, const std::string& tournamentId);
    /// Lets the level's points fly to the events button. Without a tournament, the next one is announced.
    void EndLevelAndAnimationAction(IEndLevelPopupController& popup, Callback<> endAction);

    std::int64_t _points = 0;
    std::int64_t _total = 0;
};

} // namespace Lexmoor
