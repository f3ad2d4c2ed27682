#pragma once

#include "game/board/end/EndLevelNeighbours.h"
#include "game/ui/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "engine/scene/RoutineGroup.h"

namespace Lexmoor {

struct TournamentEventModel;

/// At the end of a level: leads to the ranking of the running tournament, or announces the next one.
class EventsButtonController : public Component, public IEventsButtonController {
public:
    void Init(std::int64_t points) override;
    /// The button slides in, and the level's points fly to it. `total` has them already.
    void PlayPoints(IEndLevelPopupController& popup, std::int64_t points, std::int64_t total, Callback<> onEnd);

    void OnClicked();
    /// The events page.
    void OpenEventsScreen();

    void VisitFields(FieldVisitor& fields) override;

private:
    void SetPoints(std::int64_t points);
    void SetCurrentEvent(const TournamentEventModel& event);
    void SetNoEvent();
    Routine HideWithEvent(std::int64_t seconds);
    Routine Play(Ref<SceneObject> foreground, Ref<SceneObject> fakeTopBar, Ref<TopBarView> bar, std::int64_t points,
                 std::int64_t total, Callback<> onEnd);

    Ref<Button> _button;
    Ref<Image> _icon;
    Ref<Text> _score;
    Ref<SceneObject> _preview;
    Ref<Image> _previewIcon;
    bool _initialized = false;
    RoutineGroup _routines; // the popup waits for them, also while another screen hides it
};

/// Puts the button into the popup where there is a tournament to speak of.
class EventsButtonSource : public Object, public IEndLevelWidgetSource {
public:
    EndLevelPlace Place() const override { return EndLevelPlace::EVENTS; }
    std::shared_ptr<Template> EndLevelWidget(const BaseBoardController& board) const override;
};

} // namespace Lexmoor
