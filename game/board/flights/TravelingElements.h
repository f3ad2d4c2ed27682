#pragma once

// What flies over the board. Its maker places it, listens, calls `Setup` and then `TravelTo`.

#include "game/board/Forward.h"
#include "game/ui/effects/TravelElementUI.h"

namespace Lexmoor {

/// Grows or shrinks on its way.
class TravelingScalingElement : public TravelingElementUIExtension {
public:
    void VisitFields(FieldVisitor& fields) override;

protected:
    void SetupSizes(Vector2 originSize, Vector2 destinationSize);
    void SetupSizes(const Transform& target) { SetupSizes(target.GetRect().Size(), target.GetRect().Size()); }
    void OnTravelStart(float animTime) override;

    /// Has its size at the end, and is scaled to that at the start.
    Ref<SceneObject> _scalingVisual;

private:
    float _startVisualsSizeScale = 1;
    float _endVisualsSizeScale = 1;
    Ease _scaleEase = Ease::InQuart;
};

/// A letter on a tile of its own, on the way to its place. It is complete when it gets there.
class TravelingLetter : public TravelingScalingElement {
public:
    void VisitFields(FieldVisitor& fields) override;

protected:
    void SetupLetter(Tile& tile, Vector2 originSize);
    void OnAppearStart(float animTime) override;
    void OnTravelEnd() override;

    Ref<Text> _label;

private:
    Ref<SceneObject> _labelContainer;
    Ref<Image> _letterBackground;
    std::shared_ptr<Template> _arrivalTileFxTemplate;
    std::string _arrivalSound;
    Ref<Tile> _tile;
};

/// From the preview.
class TravelingLetterNormal : public TravelingLetter {
public:
    void Setup(Tile& tile);
};

/// From a power-up.
class TravelingLetterHint : public TravelingLetter {
public:
    void Setup(Tile& tile, Vector2 originSize) { SetupLetter(tile, originSize); }
};

/// In the colour of one of a duel's players.
class TravelingLetterMultiplayer : public TravelingLetter {
public:
    void Setup(Tile& tile, const Color& playerColor);
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _filled;
};

/// Flies to a duel's score and counts it up there, one by one. Then it is complete, and destroys itself.
class TravelingExtraScoreMultiplayer : public TravelingScalingElement {
public:
    void Setup(SceneObject& collectibleVisuals, int score, Tile& tile, const Color& playerColor,
               Callback<> scoreTickCallback);
    void VisitFields(FieldVisitor& fields) override;

private:
    void OnTravelEnd() override;
    void ShowTick();

    float _scoreTickAnimDelay = 1;
    float _scoreTickAnimCallbackPosition = 1;
    float _scoreTickAnimDuration = 1;
    float _scoreTickAnimInterval = 1;
    float _scoreTickScale = 1;
    float _scoreTickMovement = 1;
    Ref<Text> _scoreLabel;
    std::shared_ptr<Template> _arrivalTileFxTemplate;

    Ref<SceneObject> _collectibleVisuals;
    int _score = 0;
    Callback<> _scoreTickCallback;
};

class TravelingBonusWord : public TravelingElementUIExtension {
public:
    void Setup(const Text& wordLabel, const Image& background);
    void VisitFields(FieldVisitor& fields) override;

private:
    void OnAppearStart(float animTime) override;
    void OnTravelStart(float animTime) override;
    void OnTravelEnd() override;

    Ref<Image> _labelContainer;
    Ref<Text> _wordLabel;
};

/// A copy of an icon. It tells when it begins to arrive, and when it has.
class TravelingComboScore : public TravelingElementUIExtension {
public:
    SceneObject* VisualReferenceInstance() const { return _visualReferenceInstance; }
    void VisitFields(FieldVisitor& fields) override;

protected:
    void SetupImplementation(SceneObject& visualReference) override;
    void OnTravelEnd() override;
    void OnArrivalStart(float) override { InvokeOnStartArrival(); }
    void OnArrivalEnd() override { InvokeOnComplete(); }

private:
    Ref<SceneObject> _visualContainer;
    Ref<SceneObject> _visualReferenceInstance;
};

/// The same, with a chink.
class TravelingCoin : public TravelingComboScore {
private:
    void OnTravelEnd() override;
};

class TravelingDailyPuzzleGoal : public TravelingElementUIExtension {
private:
    void OnArrivalEnd() override { InvokeOnComplete(); }
};

class TravelingEventPoints : public TravelingElementUIExtension {
private:
    void OnTravelEnd() override;
};

/// Doesn't fly: it rises from its tile with a "+1", fades, and destroys itself.
class TravelingFeatureCollectible : public TravelingScalingElement {
public:
    void Setup(SceneObject& visuals, Tile& tile);
    void VisitFields(FieldVisitor& fields) override;

private:
    std::shared_ptr<Template> _collectFxTemplate;
    Ref<CanvasGroup> _visualContainer;
    Ref<Text> _label;
};

} // namespace Lexmoor
