/*
 * Draws the butterfly on its tile: it fades in with idle sparkles, and on leaving is swapped for a
 * pop and a separate flying copy. The copy, not this component, carries the callback that reports
 * the arrival. Idle and pop effects share one container, which is emptied before each new effect.
 */
#include "game/events/daily/DailyPuzzleGoalController.h"

#include "game/board/flights/TravelingElements.h"
#include "game/board/level/BaseBoardController.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/parts/SmallComponents.h"

#include "engine/animation/Tween.h"
#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"

namespace Lexmoor {
namespace {

constexpr float kGoalFade = 0.2f;
constexpr float kPopSeconds = 1;

} // namespace

// The alpha is set to 0 first, so the fade starts from nothing. The idle sparkles last until
// StartTravel replaces them with the pop.
void DailyPuzzleGoalController::Appear() {
    _visuals->SetAlpha(0);
    Tween::FadeTo(_visuals, 1, kGoalFade);
    SpawnTileParticles(_idleFx, -1);
}

void DailyPuzzleGoalController::StartTravel(Vector3 destination, Callback<> onComplete) {
    SpawnTileParticles(_popFx, kPopSeconds);
    _visuals->SetAlpha(0);
    const BaseBoardController& board = Get<StarCollectible>()->Board();
    // The copy is placed under the board's effects and not under the tile, so it can outlive the
    // tile during its flight.
    auto& goal = InstantiateAt<TravelingDailyPuzzleGoal>(GetTransform().Position(), board.Config.BoardFxContainer,
                                                         _travelingGoal);
    // Added before the flight begins, so that even a very short one reports its end.
    goal.OnComplete.Add(std::move(onComplete));
    goal.TravelTo(destination);
}

// Scales only the effects, not the butterfly. It starts after 0.3 seconds and is back at its old
// size at 1.3.
void DailyPuzzleGoalController::DoHighlightAnimation() {
    constexpr float kSeconds = 1, kDelay = 0.3f, kElasticity = 0.5f;
    constexpr int kVibrato = 4;
    Tween::PunchScale(_fxContainer, {0.2f, 0.2f, 0.2f}, kSeconds, kVibrato, kElasticity).SetDelay(kDelay);
}

void DailyPuzzleGoalController::SpawnTileParticles(const std::shared_ptr<Template>& particles, float lifetime) {
    _fxContainer->DestroyChildren();
    TransformFxExtension::InstantiateFx(_fxContainer, particles, lifetime);
}

void DailyPuzzleGoalController::VisitFields(FieldVisitor& fields) {
    fields.Required("visuals", _visuals);
    fields.Required("fxContainer", _fxContainer);
    fields.Required("travelingGoal", _travelingGoal);
    fields.Field("idleFx", _idleFx);
    fields.Field("popFx", _popFx);
}

} // namespace Lexmoor
