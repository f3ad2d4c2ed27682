#pragma once

#include "game/board/end/EndLevelNeighbours.h"
#include "game/features/core/EventFeature.h"

#include "framework/dependency/Injector.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/scene/RoutineGroup.h"

namespace Lexmoor {

/// The icon of a collection event in the popup that ends a level: slides in, then shows what the level has brought.
class EndLevelCollectionIcon : public Component, public IEndLevelIconAnimation {
public:
    static constexpr float kSlideSeconds = 0.5f;
    static constexpr float kBarSeconds = 0.25f;

    virtual void OpenFeaturePopup();
    /// Leaves the level's end for the menu's page of events.
    void OpenEventsScreen();

    RoutineHandle PlayAnimation() override { return _routines.Start(Play()); }
    void SkipAnimation() override;
    void VisitFields(FieldVisitor& fields) override;

protected:
    virtual EventFeature& Feature() const = 0;
    virtual Routine Play() = 0;
    bool IsPreview() const { return Feature().Schedule.IsScheduleInPreview(); }
    /// Before the event only its picture shows. Like the button, it waits beside the screen.
    void InitPreview(const std::string& picture);
    void InitButton();
    Routine SlidePreviewIn();
    /// Of the button, to be continued.
    Sequence SlideIn();
    Routine WaitFor(Tween tween);

    Ref<SceneObject> _button;
    Ref<SceneObject> _preview;
    Ref<Image> _previewIcon;
    Ref<ProgressBar> _bar;
    Ref<SceneObject> _alertIcon;
    Tween _sequence;

private:
    RoutineGroup _routines; // the popup waits for them, also while another screen hides it
};

/// Whether and where the popup has a feature's icon.
template <class F>
class EndLevelIconComponent : public Object, public IEndLevelInfoIconDataProvider, public Dependency::IInjectable {
public:
    bool IsActive() const override { return _feature->ShowsEndLevelIcon(); }
    EndLevelInfoIconPosition Position() const override { return EndLevelInfoIconPosition::LEFT; }
    std::shared_ptr<Template> InfoIconTemplate() const override {
        return Resources::Require<Template>(F::kEndLevelIconTemplate);
    }
    void InjectMembers(Dependency::Injector& injector) override { injector.Required(_feature); }

private:
    F* _feature = nullptr;
};

} // namespace Lexmoor
