#pragma once

// What lies on a tile: a bomb, a coin, a squirrel. It is collected when the tile's letter is revealed; until then, the
// player's words may use up its tries.

#include "game/board/Forward.h"
#include "game/model/levels/LevelKinds.h"

#include "engine/animation/Tween.h"
#include "engine/base/Event.h"

#include <memory>
#include <string>
#include <vector>

namespace Lexmoor {

/// Shrinks a collectible away.
class CollectibleAnimator : public Component {
public:
    void PlayDisable(Callback<> onEnd = {});
    /// A shrinking comes to its end at once, and calls back.
    void StopAnimation() { std::exchange(_animation, {}).Complete(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    std::vector<Ref<SceneObject>> _visualsContainers;
    Tween _animation;
};

/// On a template's root, which gets the size of its tile.
class ICollectible : public Component {
public:
    /// Whether words use up its tries.
    bool SubstractTries = true;
    /// Raised when the collection has been shown to the end.
    Event<Tile&> CollectionFinished;

    virtual CollectibleType Type() const = 0;
    /// Whether it goes from tile to tile. A saved level then remembers where it is.
    virtual bool CanMove() const { return Type() == CollectibleType::SQUIRREL; }

    virtual void Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board);
    virtual void Enable() { Object().SetActive(true); }
    /// Hides it and takes it off its tile.
    virtual void Disable();
    void Hide() { Object().SetActive(false); }

    /// Below 0 they are unlimited, and it hears no words.
    int RemainingTries() const { return _remainingTries; }
    void SetRemainingTries(int tries);

    /// None once the level's tiles are gone.
    Tile* GetTile() const;
    void SetTile(Tile& tile);
    /// Shows it on its tile, in that size.
    void SnapToTile();
    BaseBoardController& Board() const;
    const BaseCollectibleModel* Model() const { return _model.get(); }

    /// Called when the tile has already let go of the collectible.
    virtual void OnCollecting() = 0;
    /// Called when the open words are too few for all of its kind. Those of today stay.
    virtual void Remove() {}
    /// A hint has arrived.
    virtual void OnWordCompleted() {}
    /// Called when the player taps the tile.
    virtual void OnSelected() {}
    virtual bool CanBeCollectedByPowerUp() const { return true; }
    virtual void WriteCollectibleData(AttrDic&) const {}
    virtual void ReadCollectibleData(const AttrDic&) {}

    void VisitFields(FieldVisitor& fields) override;

protected:
    virtual void WordValidated(WordValidationResult result, bool userWritten, const std::string& word);
    /// A try was used up.
    virtual void UpdateTry(WordValidationResult result);
    void ActivateTriesHolder();
    /// Disables it, and tells.
    void OnCollectingFinished();
    void InvokeCollectionFinished();
    /// It doesn't come back when the level is played again.
    void RememberCollected() const;

    Ref<CollectibleAnimator> _animator;

private:
    Ref<Text> _triesText;
    Ref<SceneObject> _triesHolder;

    Ref<BaseBoardController> _board;
    Ref<Tile> _tile;
    std::shared_ptr<BaseCollectibleModel> _model;
    int _remainingTries = -1;
    std::optional<Subscription> _words;
};

/// Holds the collectibles of a board. The generator keeps its rectangle that of the tiles' layer.
class CollectibleSpawner : public Component {
public:
    void Init(BaseBoardController& board);
    void ClearCollectibles() { Object().DestroyChildren(); }
    /// None without a model, and for a kind without a template.
    ICollectible* SpawnCollectible(std::shared_ptr<BaseCollectibleModel> model, Tile& tile);
    /// In front of the spawner's own templates.
    void AddTemplate(std::shared_ptr<Template> collectible);

    void VisitFields(FieldVisitor& fields) override;

private:
    void KeepSquirrelsOnTop();

    std::vector<std::shared_ptr<Template>> _collectibleTemplates;
    Ref<BaseBoardController> _board;
};

} // namespace Lexmoor
