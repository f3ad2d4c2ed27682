/*
 * Runs the motion of a bingo in play: drawn balls that appear large and then drop into a row,
 * balls that fly off with a coloured trail, and sparks. When a new ball is drawn, the row moves on
 * and the large ball drops; its successor appears once it is out of the way. Showing a ball also
 * starts the wait after which the next one is requested, so the draw keeps its own pace until a
 * card has all its numbers. The sequences of the drawn balls are kept in one shared list, so they
 * can be paused, resumed or killed together.
 */
#include "game/collections/bingo/BingoAnimations.h"

#include "game/collections/bingo/BingoFeature.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/effects/TravelElementUI.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/dependency/Service.h"

#include "engine/animation/ColorGradient.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/effects/ParticleEmitter.h"

namespace Lexmoor {
namespace {

// Counts the balls in the row without the large one, so the list may hold eleven.
constexpr size_t kMaxFallenBalls = 10;
// Both the scale of a ball in the row and, multiplied by its width, the step between neighbours.
constexpr float kFallingScale = 0.45f;
constexpr float kFallSeconds = 0.7f;
constexpr float kMoveDelay = 0.4f;

} // namespace

// Finished sequences leave the list only here, when the next one is created. Motion started
// without this call, such as the steps of the cards, is not in the list and does not pause with
// the rest.
Sequence BingoGameplayAnimationDirector::CreateSequence(std::string id, EngineObject* owner) {
    std::erase_if(_sequences, [](const Sequence& sequence) { return !sequence.IsActive(); });
    return _sequences.emplace_back(owner).SetId(std::move(id));
}

void BingoGameplayAnimationDirector::PauseSequences() {
    for (Sequence& sequence : _sequences)
        sequence.Pause();
}

void BingoGameplayAnimationDirector::ResumeSequences() {
    for (Sequence& sequence : _sequences)
        sequence.Play();
}

void BingoGameplayAnimationDirector::CleanSequences() {
    // The list is emptied before the first kill, so a sequence created in response to one lands in
    // the new list and does not disturb this loop.
    for (const Sequence& sequence : std::exchange(_sequences, {}))
        sequence.Kill();
}

void ThrowSparks(ParticleEmitter& sparks, const Color& color) {
    if (!Service<PlayerModel>().Settings.VisualEffectsEnabled)
        return;
    sparks.Settings().palette = {color};
    sparks.Object().SetActive(true);
    sparks.Play();
}

// --- Flying balls ----------------------------------------------------------------------------------------------------

void TravelingBallsController::Animate(const Color& color, const std::string& ballAsset, SceneObject& destination,
                                       int num) {
    // An invisible destination cancels the flight before anything is loaded or shown.
    if (!destination.IsActiveInHierarchy())
        return;
    _label->Object().SetActive(false);
    _label->SetText(num < 0 ? "?" : std::to_string(num));
    // The destination is held as a `Ref` and tested again, because it may be gone by the time the
    // picture has loaded.
    const auto fly = [this, target = Ref(&destination), color, num](bool hasPicture) {
        _icon->SetEnabled(hasPicture);
        _label->Object().SetActive(hasPicture && num != 0);
        if (target)
            Fly(*target, color);
    };
    // No picture and a failed load end the same way: icon and label stay hidden, but the trail
    // still flies.
    if (ballAsset.empty())
        return fly(false);
    TextureLoadManager::LoadTexture(
        ballAsset, *_icon,
        {.OnSuccess = Bind(this, [fly] { fly(true); }), .OnError = Bind(this, [fly] { fly(false); })});
}

void TravelingBallsController::Fly(SceneObject& destination, const Color& color) {
    auto& ball = *_travelTemplate->Instantiate(&Object()).Get<TravelingElementUIExtension>();
    ball.GetTransform().SetPosition(_icon->GetTransform().Position());
    ball.Setup(_icon->Object());
    // The trail runs from fully transparent to the full colour.
    ball.SetMeshlineColor(ColorGradient{.colors = {color.WithAlpha(0), color}, .times = {}});
    ball.TravelTo(destination.GetTransform().Position());
    _icon->SetEnabled(false);
    _label->Object().SetActive(false);
    Audio::Play("sfx_hint_travel");
}

void TravelingBallsController::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _icon);
    fields.Required("label", _label);
    fields.Required("travelTemplate", _travelTemplate);
}

// --- Drawn balls -----------------------------------------------------------------------------------------------------

void BingoFallingBallController::Init(int num, const SceneObject& start, SceneObject& destination, Callback<> onShown) {
    _destination = &destination;
    GetTransform().SetPosition(start.GetTransform().Position());
    _number->SetText(std::to_string(num));
    _number->Object().SetActive(false);
    // Runs after a successful and a failed load alike, so a missing picture still leaves a ball
    // with its number. After a drop the scaling is skipped, since growing to 1 would undo the
    // small size the ball has in the row.
    const auto show = Bind(this, [this, onShown] {
        if (!_isDropped) // else its picture comes late
            Bingo()
                .Animations.CreateSequence("bingo_scale_ball", this)
                .Append(Tween::ScaleTo(this, 1, 0.2f).From(Vector3{}));
        _number->Object().SetActive(true);
        onShown();
    });
    TextureLoadManager::LoadTexture(BingoLook::OfNumber(Bingo().Look().BallsIcons, num), *_ball,
                                    {.OnSuccess = show, .OnError = show});
}

// The parts overlap: the ball shrinks from 0 to 0.4 s, falls and turns from 0 to 0.7 s and moves
// sideways from 0.3 to 1 s. `ballOut` comes at 0.4 s, when the ball has reached its small size but
// is still on its way.
void BingoFallingBallController::DropAnimation(Callback<> ballOut) {
    _isDropped = true;
    const Vector3 end = _destination->GetTransform().Position();
    Bingo()
        .Animations.CreateSequence("bingo_ball_drop", this)
        .Append(Tween::ScaleTo(this, kFallingScale, 0.4f))
        .Insert(0.3f, Tween::MoveXTo(this, end.x, kFallSeconds))
        .Insert(0, Tween::MoveYTo(this, end.y, kFallSeconds).SetEase(Ease::OutBounce))
        .Insert(0, Tween::RotateTo(this, -360, kFallSeconds))
        .Insert(0.4f, std::move(ballOut))
        .Insert(0.5f, [] { Audio::Play("sfx_bingo_ball_bounce"); });
}

// The target is counted from the start of the row, not from where the ball is now, so a move that
// begins before the last one has ended adds no error. With a width of 100 the balls go to 45, 90,
// 135 and so on.
void BingoFallingBallController::Move() {
    const float step = GetTransform().Width() * kFallingScale * static_cast<float>(++_moves);
    const Vector3 start = _destination->GetTransform().LocalPosition();
    Bingo()
        .Animations.CreateSequence("bingo_ball_move", this)
        .Wait(kMoveDelay)
        .Append(Tween::MoveLocalTo(this, {start.x + step, start.y, 0}, kFallSeconds));
}

void BingoFallingBallController::VisitFields(FieldVisitor& fields) {
    fields.Required("number", _number);
    fields.Required("ball", _ball);
}

void BingoGameplayBallsAnimationController::UpdateDrawnBall(int ballId, Callback<> consumeNextBall) {
    _consumeNextBall = std::move(consumeNextBall);
    if (_balls.empty())
        return ShowBall(ballId);
    // At eleven balls the oldest goes. Of the ten left, nine move on and the large one drops,
    // which makes ten in the row again before the new ball is added.
    if (_balls.size() > kMaxFallenBalls) {
        _balls.front()->Object().Destroy();
        _balls.erase(_balls.begin());
    }
    // The last ball is left out, as it is still the large one and gets its drop below instead.
    for (size_t i = 0; i + 1 < _balls.size(); ++i)
        _balls[i]->Move();
    _balls.back()->DropAnimation(Bind(this, [this, ballId] { ShowBall(ballId); }));
}

void BingoGameplayBallsAnimationController::Clear() {
    for (const auto& ball : std::exchange(_balls, {}))
        ball->Object().Destroy();
}

void BingoGameplayBallsAnimationController::ShowBall(int ballId) {
    auto& ball = *Resources::Require<Template>(BingoFallingBallController::kTemplate)
                      ->Instantiate(&Object())
                      .Get<BingoFallingBallController>();
    ball.Init(ballId, *_fallingBallStartPoint, *_fallingBallDestination, Bind(this, [this] {
                  Audio::Play("sfx_bingo_ball_explosion");
                  // Switching the object off and on restarts the particles for each ball; with
                  // effects turned off it simply stays inactive.
                  _ballParticles->SetActive(false);
                  _ballParticles->SetActive(Service<PlayerModel>().Settings.VisualEffectsEnabled);
              }));
    _balls.emplace_back(&ball);
    // The wait starts when the ball is created, not when its picture has arrived, so slow loading
    // does not hold up the draw. Once a card has all its numbers no further ball is requested, and
    // the chain ends here.
    if (!Bingo().Cards.AllNumbersDiscoveredInAtLeastOneCard())
        Bingo()
            .Animations.CreateSequence("bingo_consume_next_ball", this)
            .Wait(Bingo().Balls.NextBallDrawDelay)
            .Call([this] { _consumeNextBall(); });
}

void BingoGameplayBallsAnimationController::VisitFields(FieldVisitor& fields) {
    fields.Required("ballParticles", _ballParticles);
    fields.Required("fallingBallDestination", _fallingBallDestination);
    fields.Required("fallingBallStartPoint", _fallingBallStartPoint);
}

} // namespace Lexmoor
