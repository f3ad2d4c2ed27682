#pragma once

// What moves while a bingo is played.

#include "game/ui/Forward.h"

#include "engine/animation/Sequence.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <memory>
#include <vector>

namespace Engine {
class ParticleEmitter;
}

namespace Lexmoor {

/// Sequences that pause together while something covers the screen.
class BingoGameplayAnimationDirector {
public:
    Sequence CreateSequence(std::string id, EngineObject* owner);
    void PauseSequences();
    void ResumeSequences();
    /// Ends them where they are.
    void CleanSequences();

private:
    std::vector<Sequence> _sequences;
};

/// Unless the player has switched effects off.
void ThrowSparks(ParticleEmitter& sparks, const Color& color);

/// Sends balls from an icon to somewhere else.
class TravelingBallsController : public Component {
public:
    /// Without a picture only the trail flies. `num` is written on the ball: -1 as "?", and 0 not at all.
    void Animate(const Color& color, const std::string& ballAsset, SceneObject& destination, int num = 0);

    void VisitFields(FieldVisitor& fields) override;

private:
    void Fly(SceneObject& destination, const Color& color);

    Ref<Image> _icon;
    Ref<Text> _label;
    std::shared_ptr<Template> _travelTemplate;
};

/// A ball that has been drawn: shown large, then one in the row of those before it.
class BingoFallingBallController : public Component {
public:
    static constexpr const char* kTemplate = "Bingo/BingoFallingBall";

    /// Appears once its picture is there.
    void Init(int num, const SceneObject& start, SceneObject& destination, Callback<> onShown);
    /// Into the row; tells when it is out of the next one's way.
    void DropAnimation(Callback<> ballOut);
    /// A step further along the row.
    void Move();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _number;
    Ref<Image> _ball;

    Ref<SceneObject> _destination;
    bool _isDropped = false;
    int _moves = 0;
};

/// The drawn balls, and the pace of the draw.
class BingoGameplayBallsAnimationController : public Component {
public:
    /// Shows a ball that has come out, and asks for the next one when its time is up.
    void UpdateDrawnBall(int ballId, Callback<> consumeNextBall);
    /// A new bingo.
    void Clear();

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowBall(int ballId);

    Ref<SceneObject> _ballParticles;
    Ref<SceneObject> _fallingBallDestination;
    Ref<SceneObject> _fallingBallStartPoint;

    /// The oldest first; the last one is shown large.
    std::vector<Ref<BingoFallingBallController>> _balls;
    Callback<> _consumeNextBall;
};

} // namespace Lexmoor
