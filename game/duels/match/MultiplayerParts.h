#pragma once

// Small parts for the duels' templates.

#include "game/board/flights/TravelParticleController.h"

namespace Lexmoor {

/// Turns for as long as it shows.
class RotatingSceneObject : public Component {
public:
    void VisitFields(FieldVisitor& fields) override;
    void OnUpdate() override;

private:
    /// Degrees in a second.
    float _rotationSpeed = 100;
};

class MultiplayerScoreController : public Component {
public:
    void SetScore(int score);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _scoreLabel;
};

/// Trophies on their way to the top bar, where the player gets them.
class TrophiesParticleController : public TravelParticleController {
public:
    void Animate(BaseBoardController& board, int score, Finished onFinish);
};

} // namespace Lexmoor
