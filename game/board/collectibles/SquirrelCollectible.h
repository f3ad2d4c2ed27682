#pragma once

#include "game/board/collectibles/ICollectible.h"

#include "engine/animation/AnimationCurve.h"

namespace Lexmoor {

class SkeletalAnimationController;

/// Jumps to another tile after each of the player's words. Caught, it drops coins on the board and runs away.
class SquirrelCollectible : public ICollectible {
public:
    CollectibleType Type() const override { return CollectibleType::SQUIRREL; }
    void Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board) override;
    void Disable() override;
    void OnCollecting() override;

    void VisitFields(FieldVisitor& fields) override;

private:
    using Coins = std::vector<Ref<ICollectible>>;

    void UpdateTry(WordValidationResult result) override;
    void LoadFigure();
    void Idle();
    void Jump();
    void Move();
    void ThrowCoins(const Coins& coins);

    Ref<SkeletalAnimationController> _squirrelAnimationController;
    std::shared_ptr<Template> _caughtFx;
    float _timeMoveJump = 0.3f;
    AnimationCurve _animationCurve = AnimationCurve::Smooth();
    float _timeJumpCoins = 1;
    float _forceJump = 0.5f;
    int _numberJumps = 2;

    Subscription _wordRevealed;
    Tween _move;
};

} // namespace Lexmoor
