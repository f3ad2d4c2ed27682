#pragma once

// The collectibles that lie still, and give something when their tile is revealed.

#include "game/board/collectibles/ICollectible.h"
#include "game/model/levels/CollectibleModels.h"

namespace Lexmoor {

/// A coin, or another resource that the top bar counts. The player gets it when it has flown there.
class ResourceCollectible : public ICollectible {
public:
    CollectibleType Type() const override { return CollectibleType::RESOURCE; }
    void Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board) override;
    void OnCollecting() override;

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override { StartRoutine(Glint()); }

private:
    Routine Glint();

    Ref<Image> _coinIcon;
    Ref<TimelineDirector> _coinAnimator;
    std::shared_ptr<Template> _coinFxTemplate;

    const ResourceCollectibleModel* _resourceModel = nullptr;
};

/// Gold, unless its tries run out first.
class BagCollectible : public ICollectible {
public:
    CollectibleType Type() const override { return CollectibleType::BAG; }
    void OnCollecting() override;

    void VisitFields(FieldVisitor& fields) override;

private:
    void UpdateTry(WordValidationResult result) override;
    void PopReward(int gold);
    void TryDisabling();

    std::shared_ptr<Template> _travelPointsParticle;
    std::shared_ptr<Sprite> _coinSprite;
    std::shared_ptr<Template> _travelCoinTemplate;

    /// How many of its motions have yet to end.
    int _disablingLocker = 0;
};

/// Is used at once, for free.
class PowerUpCollectible : public ICollectible {
public:
    CollectibleType Type() const override { return CollectibleType::POWER_UP; }
    void Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board) override;
    void OnCollecting() override;

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _powerUpIcon;
    ResourceType _powerType = ResourceType::NONE;
};

/// A service of the duels; may be unbound.
class IExtraScoreTiers {
public:
    virtual ~IExtraScoreTiers() = default;
    /// -1 below the first tier.
    virtual int GetTierIndex(int score, ExtraScoreCollectibleModel::Function function) const = 0;
};

/// In a duel: adds to the score of a word through it, or multiplies it. The duel asks for that itself.
class ExtraScoreCollectible : public ICollectible {
public:
    CollectibleType Type() const override { return CollectibleType::EXTRA_SCORE; }
    void Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board) override;
    void OnCollecting() override;
    int GetExtraScore(std::string_view word) const { return _extraScoreModel->GetExtraScore(word); }
    SceneObject& Visuals() const;

    void VisitFields(FieldVisitor& fields) override;

private:
    std::shared_ptr<Template> _collectFxTemplate;
    Ref<Image> _coloredVisual;
    Ref<Text> _infoLabel;
    std::vector<Color> _textColorTiers;
    std::vector<Color> _valueColorTiers;

    const ExtraScoreCollectibleModel* _extraScoreModel = nullptr;
};

/// How the daily puzzle shows its star. That mode brings the template, with this on it.
class IDailyPuzzleGoalVisual {
public:
    virtual ~IDailyPuzzleGoalVisual() = default;
    /// Fades in, and shows its idle effect.
    virtual void Appear() = 0;
    virtual void StartTravel(Vector3 destination, Callback<> onComplete) = 0;
};

/// In a daily puzzle: a point for each word that is found through it.
class StarCollectible : public ICollectible {
public:
    CollectibleType Type() const override { return CollectibleType::BUTTERFLY; }
    void Enable() override;
    void OnCollecting() override;
    /// It has brought the point of this word, or will when the word is complete.
    bool PaysFor(const std::string& word) const;

    void VisitFields(FieldVisitor& fields) override;

private:
    std::vector<std::string> CompleteWords() const;
    /// For the words that have become complete since it last did.
    void Pay();
    void OnCollected();

    Ref<IDailyPuzzleGoalVisual> _dailyPuzzleGoalController;
    std::vector<std::string> _paidWords;
    Subscription _settling;
};

} // namespace Lexmoor
