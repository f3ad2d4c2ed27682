#pragma once

// The items of collection events. Their model adds a controller, which says how one looks and what it gives.

#include "game/board/collectibles/ICollectible.h"

namespace Lexmoor {

/// The answers here are those of an item that lies still.
class IFeatureCollectibleController {
public:
    virtual ~IFeatureCollectibleController() = default;
    /// Gives the reward. False when the item is not caught after all.
    virtual bool OnCollectingImpl() = 0;
    virtual std::string GetCollectibleVisualAssetId() const = 0;
    virtual float GetCollectibleScale() const { return 1; }
    virtual void OnWordValidated(WordValidationResult, bool /*userWritten*/, const std::string& /*word*/) {}
    virtual bool CanBeCollectedByPowerUp() const { return true; }
    virtual void WriteCollectibleData(AttrDic&) const {}
    virtual void ReadCollectibleData(const AttrDic&) {}
    virtual bool CanMove() const { return false; }
    virtual void OnSelected() {}
    virtual bool ShowCollectFX() const { return true; }
};

class FeatureCollectible : public ICollectible {
public:
    CollectibleType Type() const override { return CollectibleType::FEATURE_COLLECTIBLE; }
    void Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board) override;
    void OnCollecting() override;
    bool CanMove() const override { return _controller->CanMove(); }
    bool CanBeCollectedByPowerUp() const override { return _controller->CanBeCollectedByPowerUp(); }
    void WriteCollectibleData(AttrDic& data) const override { _controller->WriteCollectibleData(data); }
    void ReadCollectibleData(const AttrDic& data) override { _controller->ReadCollectibleData(data); }
    void OnSelected() override { _controller->OnSelected(); }

    // For its controller.
    SceneObject& VisualsContainer() const { return *_visualsContainer; }
    using ICollectible::ActivateTriesHolder;
    using ICollectible::UpdateTry;

    void VisitFields(FieldVisitor& fields) override;

private:
    void WordValidated(WordValidationResult result, bool userWritten, const std::string& word) override;

    Ref<SceneObject> _visualsContainer;
    Ref<Image> _icon;
    std::shared_ptr<Template> _travelingFxTemplate;
    Ref<IFeatureCollectibleController> _controller;
};

class FeatureBingoCollectible : public Component, public IFeatureCollectibleController {
public:
    bool OnCollectingImpl() override;
    std::string GetCollectibleVisualAssetId() const override;
    float GetCollectibleScale() const override { return 0.85f; }
};

class FeatureRedizCollectible : public Component, public IFeatureCollectibleController {
public:
    bool OnCollectingImpl() override;
    std::string GetCollectibleVisualAssetId() const override;
};

/// Runs along its word, a tile for each other word, and is lost at the end. Only a word through it catches it before.
class FeatureCatchTheKeyCollectible : public Component, public IFeatureCollectibleController {
public:
    /// Saved levels store the numbers. `Horizontal` is the way of a word down, `Vertical` that of a word across.
    enum class Direction { Undefined = 1, Horizontal, Vertical };

    static constexpr const char* DirectionKey = "direction";
    static constexpr const char* KeyAnimTemplate = "Bingo/TravelingBall";
    static constexpr float MoveTime = 0.3f;

    bool OnCollectingImpl() override;
    std::string GetCollectibleVisualAssetId() const override;
    void OnWordValidated(WordValidationResult result, bool userWritten, const std::string& word) override;
    void WriteCollectibleData(AttrDic& data) const override;
    void ReadCollectibleData(const AttrDic& data) override;
    bool CanMove() const override { return true; }
    void OnSelected() override;
    bool ShowCollectFX() const override { return false; }

    void OnStart() override;

private:
    FeatureCollectible& Key() const { return *Get<FeatureCollectible>(); }
    /// Where it can still go, the nearest first.
    std::vector<Ref<Tile>> RemainingTiles();
    void UpdateCounter();
    void Move();
    void FlyToButton();

    Direction _direction = Direction::Undefined;
    Subscription _tileRevealed;
};

} // namespace Lexmoor
