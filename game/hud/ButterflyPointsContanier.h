#pragma once

#include "game/model/resources/ResourceType.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <cstdint>
#include <vector>

namespace Engine {
class Image;
class Slider;
class Template;
class TimelineDirector;
} // namespace Engine

namespace Lexmoor {

/// A star that is earned.
class StarWidget : public Component {
public:
    void Init();
    void SetStarActive(bool isActive);
    bool IsStarActive() const { return _isActive; }
    Image& StarIcon() const;

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _emptyStarIcon;
    Ref<Image> _starIcon;
    Ref<TimelineDirector> _lighting;
    bool _isActive = false;
};

/// The bar above a board that fills with the level's points, and lights a star at each threshold.
class ButterflyPointsContanier : public Component {
public:
    enum class RequestedHeight { MIDDLE, BOTTOM };

    /// What fills it.
    Lexmoor::ResourceType ResourceType = Lexmoor::ResourceType::CURRENT_LEVEL_TRAVEL_POINTS;

    /// For a level: the third star's points fill the bar.
    void Init(const std::vector<int>& starPoints);
    /// For a daily puzzle of so many words.
    void Init(int words, const std::vector<int>& wordsPerReward);

    void OnResourcesUpdate();
    void SetFillBarValue(float value);
    float FillBarValue() const;
    /// Where in the world the filling ends.
    Vector3 GetProgressBarExtremity(RequestedHeight height) const;
    const std::vector<Ref<StarWidget>>& Stars() const { return _starList; }

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;
    void OnDisable() override;

private:
    void SetUp(int full, const std::vector<int>& thresholds, Template& star);
    void PlaceStars();
    Vector2 StarSize() const;
    Routine Fill(std::int64_t won);

    Ref<Slider> _fillBar;
    Ref<SceneObject> _fxContainer;
    std::shared_ptr<Template> _butterflyStarTemplate;
    std::shared_ptr<Template> _pointsStarTemplate;
    std::shared_ptr<Template> _travelFxTemplate;
    Vector2 _starSize{64, 64};

    int _maxWords = 0;
    std::vector<int> _starsWords;
    std::vector<Ref<StarWidget>> _starList;
    std::int64_t _lastButterliesCount = 0;
    Subscription _languageChanged;
};

} // namespace Lexmoor
