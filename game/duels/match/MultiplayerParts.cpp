/*
 * Small components for duel screens: one turns its object a little each frame, one writes a score
 * into a label, and one flies trophies and hands their credit to the board's gains.
 */
#include "game/duels/match/MultiplayerParts.h"

#include "game/board/level/BaseBoardController.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"

#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void RotatingSceneObject::OnUpdate() {
    Transform& place = GetTransform();
    // Scaling by the frame's time keeps the speed independent of the frame rate: at 100 degrees a
    // second, a frame of 0.02 seconds turns 2 degrees.
    place.SetLocalAngle(place.LocalAngle() + _rotationSpeed * Clock::Current().DeltaTime());
}

void RotatingSceneObject::VisitFields(FieldVisitor& fields) { fields.Field("rotationSpeed", _rotationSpeed); }

void MultiplayerScoreController::SetScore(int score) { _scoreLabel->SetText(std::to_string(score)); }

void MultiplayerScoreController::VisitFields(FieldVisitor& fields) { fields.Required("scoreLabel", _scoreLabel); }

void TrophiesParticleController::Animate(BaseBoardController& board, int score, Finished onFinish) {
    constexpr auto kResource = Lexmoor::ResourceType::MULTI_PLAYER_TROPHIES;
    // Holds the board by reference, so the board must still exist when this runs; the score is
    // copied.
    const auto land = [&board, score] { LXResourcesUtils::ModifyResourceUntracked(board.Player(), kResource, score); };
    Init(board, {.Score = score,
                 .Resource = kResource,
                 .Land = board.Gains().Owe(land),
                 .OnFinish = std::move(onFinish),
                 .SoundId = "sfx_travel_point_awarded"});
}

} // namespace Lexmoor
