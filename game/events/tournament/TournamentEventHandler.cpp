/*
 * Counts a point for each word found while a tournament runs, and carries a won level's points to
 * the player's total, the server and the end popup. The start handler subscribes to the board when
 * a level begins and keeps the points in a resource of the current level. After the victory
 * sequence the service moves them to the total, and OnPointsGiven passes both numbers to the event
 * handler. That one sends the total and keeps the level's points until the end popup lets them
 * fly.
 */
#include "game/events/tournament/TournamentEventHandler.h"

#include "game/board/combos/ComboController.h"
#include "game/board/flights/TravelParticleController.h"
#include "game/board/preview/WordPreview.h"
#include "game/board/screen/BoardAnimations.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/events/model/EventsModel.h"
#include "game/events/model/PlayerEventsModel.h"
#include "game/events/tournament/EventsButtonController.h"
#include "game/events/tournament/TournamentService.h"
#include "game/hud/TopBarView.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/modes/EventModeHandlers.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

using enum ResourceType;

} // namespace

// --- On the board ----------------------------------------------------------------------------------------------------

void TournamentStartLevelPopupHandler::OnLevelStart(BoardSceneController& boardSceneController) {
    StandardStartLevelPopupHandler::OnLevelStart(boardSceneController);
    // The handler outlives a board, so whatever the last level left behind is dropped before the
    // new scene is stored: subscriptions, the watch on the end and the result.
    StopCounting();
    _ending.clear();
    _hasWonInTime = false;
    _event = Service<EventsModel>().RunningEvent<TournamentEventModel>();
    _scene = &boardSceneController;
    _scene->TopBar().ResetEventContainer();
    BaseBoardController& board = _scene->Board();
    // A repeated level earns no points, so it gets neither listeners nor the event container.
    if (board.IsRepeatingLevel)
        return;
    const auto saved = board.SavedLevelData();
    // A level that is resumed from its save keeps the points counted so far: with 7 in the save,
    // counting goes on from 7. A new save or a lost attempt starts from 0. The flag comes first in
    // the condition so that it is cleared in either case.
    if (std::exchange(_lostLastAttempt, false) || (saved && saved->NewlyCreated))
        LXResourcesUtils::SetResource(board.Player(), CURRENT_LEVEL_EVENT_POINTS, 0);
    if (!TakesPart())
        return;
    Listen();
    ShowTutorial();
    TopBarView& bar = _scene->TopBar();
    bar.ShowEventContainer();
    TextureLoadManager::LoadTexture(_event->EventSmallIcon,
                                    *bar.GetResourceContainer(CURRENT_LEVEL_EVENT_POINTS)->Icon);
}

/// Not before the last tournament's prize is settled.
bool TournamentStartLevelPopupHandler::TakesPart() const {
    return _event && !Service<PlayerEventsModel>().EndedTournament();
}

void TournamentStartLevelPopupHandler::Listen() {
    BaseBoardController& board = _scene->Board();
    ComboController& combos = _scene->ComboController();
    WordPreview& preview = _scene->LetterSelector().Preview();
    TopBarView& bar = _scene->TopBar();
    // The combo animation and the event container take turns in the top bar.
    _counting.push_back(combos.OnStartComboAnimation.Subscribe([&bar] { bar.HideEventContainer(); }));
    _counting.push_back(combos.OnEndComboAnimation.Subscribe([&bar] { bar.ShowEventContainer(); }));
    _counting.push_back(preview.OnBonusWordEvent.Subscribe([this, &preview] {
        // OwePoint runs while the action is being made, not when the preview plays it, so the
        // point is owed from the moment the bonus word is noted.
        preview.AddAction(MakeAction(
            Bind(this, [this, &preview, land = OwePoint()] { ShowPoint(preview.GetTransform().Position(), land); })));
    }));
    _counting.push_back(board.OnWordFoundSignal.Subscribe([this, &board](const WordData& word) {
        // The point starts from the middle tile: index 2 for five tiles, and also for four. The
        // word must have at least one tile.
        const auto tiles = board.GetWordTiles(word);
        ShowPoint(tiles[tiles.size() / 2]->GetTransform().Position(), OwePoint());
    }));

    _ending.clear();
    // Kept apart from _counting, because these must outlast the end of the tournament: a level
    // that goes on after it can still be won or lost.
    _ending.push_back(
        board.OnLevelFailedBeforeAnimations.Subscribe(Bind<&TournamentStartLevelPopupHandler::OnLevelLost>(this)));
    _ending.push_back(board.OnLevelSuccessBeforeAnimations.Subscribe([this] {
        // The last word is found, so the message about the end must not break into the victory.
        // Whether the win was in time is decided here, before the animations use up time.
        _tournamentEnd.Stop();
        _hasWonInTime = _event->IsRunning();
    }));
    _ending.push_back(board.Animations().OnVictorySequenceEnded.Subscribe(
        Bind<&TournamentStartLevelPopupHandler::OnLevelSuccess>(this)));
    _tournamentEnd = board.StartRoutine(EndWithTournament());
}

void TournamentStartLevelPopupHandler::StopCounting() {
    _counting.clear();
    _tournamentEnd.Stop();
}

/// When something else opens with the level, the next one explains it.
void TournamentStartLevelPopupHandler::ShowTutorial() {
    const auto record = Service<PlayerEventsModel>().GetPlayerEventModel(*_event);
    // Marked even if the tutorial doesn't get its turn: whoever plays a level in the tournament
    // has discovered it, and the card no longer presents it as news.
    record->Discovered = true;
    if (record->EnterLevelTutorialShown)
        return;
    _scene->TryAddExternalPopup([&record](ScreenCallback onCreated) {
        record->EnterLevelTutorialShown = true;
        PushPopup("Tutorials/PopupTutorialTournamentVariant", [onCreated](UIScreen& popup) {
            popup.Get<ITournamentTutorialPopup>()->Init();
            onCreated(popup);
        });
        return true;
    });
}

Callback<> TournamentStartLevelPopupHandler::OwePoint() {
    BaseBoardController& board = _scene->Board();
    // Each call stands for exactly one point. The result is handed to ShowPoint as the particle's
    // landing, so the number grows when the point arrives.
    return board.Gains().Owe(
        [&board] { LXResourcesUtils::ModifyResourceUntracked(board.Player(), CURRENT_LEVEL_EVENT_POINTS, 1); });
}

void TournamentStartLevelPopupHandler::ShowPoint(Vector3 position, Callback<> land) {
    BaseBoardController& board = _scene->Board();
    InstantiateAt<TravelPointsComboParticleController>(position, board.Config.BoardFxContainer,
                                                       _scene->LetterSelector().Preview().TournamentPointsParticle())
        .Animate(
            board, 1, std::move(land), CURRENT_LEVEL_EVENT_POINTS, _event->EventSmallIcon,
            [](TravelParticleController& point) { point.Object().Destroy(); }, false);
}

Routine TournamentStartLevelPopupHandler::EndWithTournament() {
    // Looks once a second in real time, so the end may be noticed up to about a second late.
    while (!_event->IsFinished())
        co_await RealSeconds(1);
    // Words found from here on earn nothing. The points counted so far stay in the resource until
    // the level is won or lost.
    _counting.clear();
    ConfirmationPopupController::SpawnPopup(Bind(this, [this](ConfirmationPopupController& popup) {
        popup.SetTitleAndDescription("event_end_title", "event_finished_in_level")
            .SetConfirmationCallback(Bind(this, [this] { _scene->TopBar().ResetEventContainer(); }))
            .HideCloseButton()
            .StayUntilAnswered();
    }));
}

void TournamentStartLevelPopupHandler::OnLevelLost() {
    // The next start sets the points to 0 once more because of this flag, so a point that lands
    // after this reset isn't carried into the new attempt.
    _lostLastAttempt = true;
    LXResourcesUtils::SetResource(_scene->Board().Player(), CURRENT_LEVEL_EVENT_POINTS, 0);
}

void TournamentStartLevelPopupHandler::OnLevelSuccess() {
    _scene->TopBar().ResetEventContainer();
    // Called whether or not the win was in time, so the level's points are emptied before the next
    // level. It also has to come before the total is read below: with 40 before and 7 from the
    // level, listeners get 7 and 47.
    const std::int64_t points = Service<TournamentService>().GiveLevelPoints(&_scene->Board());
    if (_hasWonInTime) // it may have ended while the victory was celebrated
        OnPointsGiven(points, LXResourcesUtils::GetResource(_scene->Board().Player(), EVENT_POINTS), _event->EventId);
}

// --- After the level -------------------------------------------------------------------------------------------------

TournamentEventHandler::TournamentEventHandler(bool isInfiniteContent)
    : NoEventModeHandlers(Service<PlayerModel>(), isInfiniteContent) {
    const auto start = std::make_shared<TournamentStartLevelPopupHandler>();
    start->OnPointsGiven.Add(Bind<&TournamentEventHandler::OnPointsGiven>(this));
    StartLevelPopupHandler = start;
    EndLevelPopupHandler->EndLevelAndAnimationAction = Bind<&TournamentEventHandler::EndLevelAndAnimationAction>(this);
}

void TournamentEventHandler::OnPointsGiven(std::int64_t points, std::int64_t total, const std::string& tournamentId) {
    _points = points;
    _total = total;
    // Sends the whole total, not the gain, so a message that got lost is made good by the next
    // one.
    Service<TournamentService>().UpdateScore(tournamentId, total).Forget();
}

void TournamentEventHandler::EndLevelAndAnimationAction(IEndLevelPopupController& popup, Callback<> endAction) {
    // Taken out, so the same points can't fly again at a later popup.
    const std::int64_t points = std::exchange(_points, 0);
    auto* button = As<EventsButtonController>(popup.EventsButtonController());
    const bool isOn = Service<EventsModel>().RunningEvent<TournamentEventModel>() != nullptr;
    // PlayPoints takes over endAction here. On the other paths it is called below, so the popup
    // goes on even without a tournament, a button or points.
    if (isOn && button && points > 0)
        return button->PlayPoints(popup, points, _total, std::move(endAction));
    if (!isOn)
        popup.ShowEventPreview();
    endAction();
}

} // namespace Lexmoor
