#pragma once

#include "game/board/Forward.h"
#include "game/model/levels/LevelModel.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/core/attributes/AttrDic.h"

#include "engine/scene/Component.h"
#include "engine/scene/RoutineGroup.h"

#include <map>

namespace Lexmoor {

class SkeletalAnimationController;

/// One firefly: flies along one word, or stands in for the power-up's icon.
class FireflyController : public Component, public IResourceSkeletalAnimation {
public:
    static std::shared_ptr<Template> LoadTemplate();

    /// Raised when a firefly takes off.
    Event<> FirefliesBoosterConsume;
    Event<> BoosterAnimationFinished;

    /// The fireflies of one launch take off one after another, by their `order`.
    void DoBooster(BaseBoardController& board, const WordData& word, int order, Vector3 start, AttrDic reward);
    void InitAsResourceAnimation() override { InitialState(); }

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override { InitialState(); }

private:
    void InitialState();
    Routine TakeOff(int order, Vector3 start);
    void BoosterAnimation(int order);
    void FlyAway();
    void OnTilePowerUp(Tile& tile);

    Ref<SkeletalAnimationController> _animation;
    Ref<SceneObject> _fxContainer;
    std::shared_ptr<Template> _idleFx;
    std::shared_ptr<Template> _flyingFx;
    std::shared_ptr<Template> _arrivalFx;

    Ref<BaseBoardController> _board;
    std::vector<Ref<Tile>> _tiles;
    WordData::WordDirection _direction = WordData::WordDirection::HORIZONTAL;
    AttrDic _reward;
    Ref<SceneObject> _idleParticles;
    bool _isPrepared = false;
    /// Whether the figure has been loaded, or has failed to.
    bool _isReady = false;
    bool _hasRevealedLetter = false;
    /// What it leaves on its word's tiles after it has revealed a letter.
    std::map<const Tile*, Callback<>> _rewards;
    RoutineGroup _routines;
};

} // namespace Lexmoor
