// What the wheels' tutorials wait for, and what they do to the popup.

#include "game/extras/wheel/SpinningWheelPopupController.h"
#include "game/extras/wheel/Wheel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tutorials/menu/GUITutorialController.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"
#include "framework/ui/tutorials/ITutorial.h"
#include "framework/ui/tutorials/ITutorialComponent.h"
#include "framework/ui/tutorials/ITutorialManager.h"

#include "engine/assets/Registry.h"
#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

using Tutorial::TutorialComponent;

// Reads the player's current balance on each call, so a ticket spent a moment ago no longer
// counts.
bool Has(ResourceType ticket) { return LXResourcesUtils::GetResource(Service<PlayerModel>(), ticket) > 0; }

/// The wheel's button is there.
class IsButtonWheelTutorialActive : public TutorialComponent {
    bool Completed() const override {
        // The test looks at tickets, not at the button itself: one ticket of either kind is
        // enough.
        return Has(ResourceType::SPINNING_WHEEL_TICKET) || Has(ResourceType::VIP_SPINNING_WHEEL_TICKET);
    }
};

class IsFreeWheelTutorialActiveTrigger : public TutorialComponent {
    bool Completed() const override {
        // Once the tutorial is recorded as completed, further tickets do not bring it back.
        return !Service<SpinningWheelManager>().IsFreeWheelTutorialCompleted() &&
               Has(ResourceType::SPINNING_WHEEL_TICKET);
    }
};

class IsPremiumWheelTutorialActiveTrigger : public TutorialComponent {
    bool Completed() const override {
        const auto& wheels = Service<SpinningWheelManager>();
        // Stricter than the free wheel's trigger: a premium ticket held while the wheel is still
        // locked does not start the lesson.
        return !wheels.IsPremiumWheelTutorialCompleted() && wheels.IsPremiumWheelUnlocked() &&
               Has(ResourceType::VIP_SPINNING_WHEEL_TICKET);
    }
};

/// The popup is on top and shows this wheel.
class IsWheelTabSelectedTutorialComponent : public TutorialComponent {
    bool Completed() const override {
        // While the stack is being updated its top is not settled, so the popup counts as absent
        // and the condition stays false.
        const UIScreen* top = UI::Screens().UpdatingStack() ? nullptr : UI::Screens().TopScreen();
        const auto* popup = top ? top->Get<SpinningWheelPopupController>() : nullptr;
        // The right section alone is not enough: a wheel that still moves would have the tutorial
        // point at something in motion.
        return popup && popup->CurrentSection() == _desiredTab && popup->IsIdle();
    }
    void VisitFields(FieldVisitor& fields) override { fields.Field("desiredTab", _desiredTab); }

    WheelSection _desiredTab = WheelSection::Free;
};

/// Brings the tutorial's overlay in front of a popup that has opened since.
class BringTutorialControllerTopTrigger : public TutorialComponent {
    void Start() override {
        if (const auto* overlay = GUITutorialController::Instance()) {
            UI::Screens().Show(overlay->Get<UIScreen>(), true);
            overlay->Object().MoveToFront();
        }
        // Completes with or without an overlay, so a missing one cannot hold up the tutorial.
        Complete();
    }
};

/// While the free wheel is taught, the other tab steps back. Whoever spins or leaves before that needs no lesson.
class FreeWheelTutorialObserver : public DataAsset, public Tutorial::ITutorialObserver {
    // Steps are recognised by these exact strings. A step renamed in the tutorial but not here
    // would no longer get any reaction from the popup.
    static constexpr const char* POPUP_STEP = "popup";
    static constexpr const char* FREE_WHEEL_FTUE_INTRO_STEP = "free_wheel_introduction";

    static SpinningWheelPopupController* Popup() {
        // The popup is looked up anew for each event, since it may have closed between two steps.
        // The callers skip their work when there is none.
        return UI::UIScreenManagerExtension::GetStackedComponent<SpinningWheelPopupController>(&UI::Screens());
    }
    void OnStepStarted(Tutorial::ITutorial& tutorial, Tutorial::ITutorialStep& step) override {
        // The watch begins with this step and ends when a step completes, whatever its name.
        // Spinning or leaving after that no longer cuts the tutorial short.
        if (step.Name() == POPUP_STEP)
            WatchPlayer(tutorial.Name());
        if (auto* popup = Popup(); popup && step.Name() == FREE_WHEEL_FTUE_INTRO_STEP)
            popup->OnFreeWheelTutorialStart();
    }
    void OnStepCompleted(Tutorial::ITutorial&, Tutorial::ITutorialStep& step) override {
        StopWatching();
        if (auto* popup = Popup(); popup && step.Name() == FREE_WHEEL_FTUE_INTRO_STEP)
            popup->OnFreeWheelTutorialIntroStepCompleted();
    }
    void OnReset(Tutorial::ITutorial&) override { StopWatching(); }
    void OnCompleted(Tutorial::ITutorial&) override {
        if (auto* popup = Popup())
            popup->OnFreeWheelTutorialCompleted();
    }

    // Arms two ways to finish the tutorial early: the popup leaves the screens, or the last free
    // ticket goes. The tutorial's name is copied into the callback, because the callback runs long
    // after this call has returned.
    void WatchPlayer(const std::string& tutorial) {
        const auto skip = [tutorial] { Service<Tutorial::ITutorialManager>().ForceComplete(tutorial); };
        _popupRemoved = UI::Screens().RemovedScreen().Subscribe([skip](UIScreen& screen) {
            // Other screens are removed too while the watch is on, and they must not end the
            // lesson.
            if (screen.Get<SpinningWheelPopupController>())
                skip();
        });
        _ticketSpent = Service<PlayerModel>().Resources().Modified.Subscribe([skip] {
            // The event covers changes to other resources as well, so the balance decides. With
            // two free tickets, spending one leaves 1 and the lesson goes on; spending the second
            // leaves 0 and completes it.
            if (!Has(ResourceType::SPINNING_WHEEL_TICKET))
                skip();
        });
    }
    void StopWatching() {
        _popupRemoved.Reset();
        _ticketSpent.Reset();
    }

    Subscription _popupRemoved;
    Subscription _ticketSpent;
};

} // namespace

void RegisterWheelTutorials(Registry& registry) {
    registry.Add<IsButtonWheelTutorialActive>("IsButtonWheelTutorialActive");
    registry.Add<IsFreeWheelTutorialActiveTrigger>("IsFreeWheelTutorialActiveTrigger");
    registry.Add<IsPremiumWheelTutorialActiveTrigger>("IsPremiumWheelTutorialActiveTrigger");
    registry.Add<IsWheelTabSelectedTutorialComponent>("IsWheelTabSelectedTutorialComponent");
    registry.Add<BringTutorialControllerTopTrigger>("BringTutorialControllerTopTrigger");
    registry.Add<FreeWheelTutorialObserver>("FreeWheelTutorialObserver");
}

} // namespace Lexmoor
