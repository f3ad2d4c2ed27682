#pragma once

// Small things on and around the map.

#include "game/map/list/MapInterfaces.h"
#include "game/map/page/MapNeighbours.h"
#include "game/ui/buttons/ButtonBadges.h"

#include "engine/animation/Tween.h"

namespace Engine {
class CanvasGroup;
class LinearLayout;
} // namespace Engine

namespace Brindle::Locale {
class LocalizedTextBase;
}

namespace Lexmoor {

/// Leads back to the player's level, and shows while that is out of view.
class CenterButtonController : public Component {
public:
    static constexpr float InOutAnimDuration = 0.5f;

    void Init(IMapScrollController& scrollController);

    void VisitFields(FieldVisitor& fields) override;

private:
    void Center() { _scrollController->CenterOnCurrentLevel(); }
    void OnLevelVisibilityUpdate(bool isVisible);

    Ref<CanvasGroup> _group;
    Ref<IMapScrollController> _scrollController;
    bool _isLevelVisible = true;
    Tween _fade;
};

class MapNameController : public Component {
public:
    /// A world that is still locked keeps its name a secret.
    void SetWorldName(const MapCellData& cellData, bool unlocked);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Locale::LocalizedTextBase> _label;
};

/// Says which level the play button starts.
class NextLevelLabel : public Component, public IMapWidget {
public:
    void OnMapShown() override;

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Locale::LocalizedTextBase> _label;
};

/// Gives the raw image on its object the map's blurred picture.
class MainBackgroundReference : public Component {
public:
    void OnStart() override;
};

/// The badge on the menu's map button: something there waits for the player, who has not been told yet.
class SagaMapAlertController : public AlertController {
public:
    bool MustDisplayAlertIcon() const override;
    int AlertNumber() const override { return 0; }
};

/// The heading over the buttons of the daily challenges.
class DailyChallengeLabelComponent : public Component {
public:
    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnEnable() override { Refresh(); }

private:
    void Refresh();

    std::string _singleChallengeTID;
    std::string _multipleChallengeTID;
    Ref<LinearLayout> _buttons;
    float _buttonsSpacingPhone = 16;
    float _buttonsSpacingTablet = 48;
};

class IStarVisualsController {
public:
    virtual ~IStarVisualsController() = default;
    virtual bool StarVisualsOn() const = 0;
    virtual void SwitchStarVisuals() = 0;

    Event<bool> OnStarVisualsUpdate;
};

class StarStateController : public Component, public IStarVisualsController {
public:
    bool StarVisualsOn() const override { return _starVisualsOn; }
    void SwitchStarVisuals() override { OnStarVisualsUpdate.Raise(_starVisualsOn = !_starVisualsOn); }

private:
    bool _starVisualsOn = false;
};

} // namespace Lexmoor
