#pragma once

// The small parts of the end popups.

#include "game/board/Forward.h"
#include "game/board/flights/TravelingElements.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class StarWidget;

/// A row of stars, of which the earned ones light up one after another.
class EndLevelStarWidgetController : public Component {
public:
    /// All stars begin empty.
    void Init(int achievedStars);
    void StartAnimation();
    void SkipAnimation() { _animation.CompleteWithCalls(); }
    bool IsAnimating() const { return !_animation.IsOver(); }
    void DeleteStars();
    const std::vector<Ref<StarWidget>>& StarWidgets() const { return _starWidgets; }

    void VisitFields(FieldVisitor& fields) override;

private:
    void CreateStars();
    void Light(size_t index);

    std::vector<Ref<SceneObject>> _starContainers;
    std::shared_ptr<Template> _starWidgetTemplate;
    /// For the first containers, in place of the usual star.
    std::vector<std::shared_ptr<Template>> _starWidgetTemplates;
    std::shared_ptr<Template> _lightFx;
    /// One for each star.
    std::vector<std::string> _sounds;
    float _delay = 1;
    float _interval = 0.5f;

    int _achievedStars = 0;
    std::vector<Ref<StarWidget>> _starWidgets;
    Tween _animation;
};

/// Follows the player's travel points.
class ScoreWidget : public Component {
public:
    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    void UpdateScore();

    Ref<Text> _scoreText;
    std::int64_t _currentValue = -1;
    Subscription _modified;
};

/// The friend, or without friends the made-up player, who is just ahead of a level or just behind it.
class EndLevelPortraitWidget : public Component {
public:
    void SetNextPlayer(EventModeHandlers& handlers, int level) { ShowPlayer(handlers, level, Side::Ahead); }
    void SetPreviousPlayer(EventModeHandlers& handlers, int level) { ShowPlayer(handlers, level, Side::Behind); }
    /// Leaves its frame, faded.
    void HidePortrait() { SetPortraitShown(false); }

    void VisitFields(FieldVisitor& fields) override;

private:
    enum class Side { Ahead, Behind };

    void SetPortraitShown(bool isShown);

    void ShowPlayer(EventModeHandlers& handlers, int level, Side side);

    Ref<Locale::LocalizedTextBase> _levelText;
    /// In a holder, which lies in the frame.
    Ref<Image> _portrait;
};

/// On the bar with the menu's pages, below the popup.
class EndLevelPages : public Component {
public:
    void VisitFields(FieldVisitor& fields) override;

private:
    void GoTo(int page);
};

/// A copy of an icon that shrinks on its way and lands with a chink: a star, a key, a bingo ball.
class TravelingBall : public TravelingCoin {
public:
    void VisitFields(FieldVisitor& fields) override;

private:
    void OnTravelStart(float animTime) override;

    float _arrivalScale = 1;
};

} // namespace Lexmoor
