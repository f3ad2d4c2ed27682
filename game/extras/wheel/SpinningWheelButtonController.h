#pragma once

// The ways to the wheels' popup: buttons on the map, on the board and after a level, and by itself once a session.

#include "game/board/end/EndLevelNeighbours.h"
#include "game/board/screen/BoardNeighbours.h"
#include "game/extras/wheel/SpinningWheelPopupController.h"
#include "game/map/page/MapNeighbours.h"
#include "game/modes/popups/PopupPool.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

/// Shows what waits behind it: free spins, videos or golden tickets. Hidden until the player has met the wheel.
class SpinningWheelButtonController : public Component,
                                      public IMapWidget,
                                      public IBoardWidget,
                                      public IEndLevelSpinningWheelButton {
public:
    void OnClick();

    void SetEndLevelSource() override { _openSource = SpinningWheelTrackingOpenSource::EndLevel; }
    bool ShowButtonAtEndLevel() const override { return Object().IsActive(); }
    void OnAnimationFinished() override;

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void UpdateStateVisible();
    Routine PlayIdleAnimation();
    Tween IdleMotion() const;

    Ref<Button> _button;
    Ref<Image> _icon;
    Ref<SceneObject> _badge;
    Ref<SceneObject> _videoSign;
    Ref<LocalizedTextBase> _quantity;

    SpinningWheelTrackingOpenSource _openSource = SpinningWheelTrackingOpenSource::SagaMap;
    SpinningWheelVisualState _state{};
    RoutineHandle _idle;
    std::vector<Subscription> _subscriptions;
};

class WheelButtonOnMap : public Object, public IMapWidgetSource {
public:
    MapPlace Place() const override { return MapPlace::SPINNING_WHEEL; }
    std::shared_ptr<Template> MapWidget() const override;
};

class WheelButtonOnBoard : public Object, public IBoardWidgetSource {
public:
    BoardPlace Place() const override { return BoardPlace::OFFER; }
    std::shared_ptr<Template> BoardWidget(const BaseBoardController& board) const override;
};

class WheelButtonAfterLevel : public Object, public IEndLevelWidgetSource {
public:
    EndLevelPlace Place() const override { return EndLevelPlace::SPINNING_WHEEL; }
    std::shared_ptr<Template> EndLevelWidget(const BaseBoardController& board) const override;
};

class WheelPopups : public Object, public IPopupInserterSource {
public:
    std::shared_ptr<PopupInserter> CreateInserter(AutoPopup kind, bool fastPlay) override;
};

} // namespace Lexmoor
