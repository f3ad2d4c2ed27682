#pragma once

#include "game/board/collectibles/ICollectible.h"
#include "game/ui/BackButtonManager.h"

namespace Engine {
class Figure;
}

namespace Lexmoor {

/// Each of the player's words burns one of its tries. Without any it ends the level, unless more are bought; revealing
/// its tile before that defuses it.
class BombCollectible : public ICollectible {
public:
    static constexpr const char* kPlaylist = "Music_Bomb";

    CollectibleType Type() const override { return CollectibleType::BOMB; }
    void Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board) override;
    void Disable() override;
    void OnCollecting() override;

    void VisitFields(FieldVisitor& fields) override;

private:
    /// An effect, where it plays and for how long. It may be left empty.
    struct BombFxData {
        std::shared_ptr<Template> Fx;
        Ref<SceneObject> FxContainer;
        float LifeTime = -1;
        float Scale = 1;

        SceneObject* Play() const;
        void VisitFields(FieldVisitor& fields);
    };

    void OnEntered();
    void UpdateTry(WordValidationResult result) override;
    /// All bombs that lie on tiles.
    std::vector<BombCollectible*> Bombs() const;
    void HoldPlayer(bool isHeld);
    Routine Explode();
    void OnMoreTriesBought();
    void Rearm();
    Routine FinalExplosion();
    void BlowTilesAway() const;
    Routine Defuse();

    /// With the clips "idle", "explosion_start", "explosion_end" and "defuse".
    Ref<Figure> _figure;
    Ref<SceneObject> _counter;
    Ref<Image> _badgeBackground;
    Color _badgeColorTween{1, 0, 0, 1};
    float _badgeColorTweenDuration = 0.3f;
    int _badgeColorTweenFlashCount = 4;
    BombFxData _fuseSparksFx, _tryMissFx, _explosionFx, _defuseFx;

    bool _initialized = false;
    Subscription _entered;
    /// From its last try until more are bought.
    bool _isExploding = false;
    RoutineHandle _explosion;
    Ref<SceneObject> _sparks;
    Tween _flash;
    BackButtonLock _backKey;
};

} // namespace Lexmoor
