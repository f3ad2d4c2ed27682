#include "game/duels/match/MultiplayerParts.h"

#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void RotatingSceneObject::OnUpdate() {
    Transform& place = GetTransform();
    place.SetLocalAngle(place.LocalAngle() + _rotationSpeed * Clock::Current().DeltaTime());
}

void RotatingSceneObject::VisitFields(FieldVisitor& fields) { fields.Field("rotationSpeed", _rotationSpeed); }

void MultiplayerScoreController::SetScore(int score) { _scoreLabel->SetText(std::to_string(score)); }

void MultiplayerScoreController::VisitFields(FieldVisitor& fields) { fields.Required("scoreLabel", _scoreLabel); }

void TrophiesParticleController::Animate(BaseBoardController& board, int score, Finished onFinish) {
    Init(board, {.Score = score,
                 .Resource = Lexmoor::ResourceType::MULTI_PLAYER_TROPHIES,
                 .OnFinish = std::move(onFinish),
                 .SoundId = "sfx_travel_point_awarded"});
}

} // namespace Lexmoor
