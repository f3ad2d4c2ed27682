// What the steps of the menus' tutorials do. An action without `autoComplete` never ends by itself: it belongs in an
// `AnyTutorialComponent`.

#include "game/contracts/features/Features.h"
#include "game/contracts/store/Offers.h"
#include "game/tutorials/Register.h"
#include "game/tutorials/menu/GUITutorialController.h"
#include "game/ui/popups/PopupBehaviours.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/tutorials/ITutorialComponent.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

using Tutorial::TutorialComponent;

// Asks for the overlay anew on each call and keeps no state, so it turns false again once the
// overlay has unregistered itself.
class TutorialUIReadyCondition : public TutorialComponent {
public:
    bool Completed() const override { return GUITutorialController::Instance(); }
};

/// Draws as soon as the overlay is there, also in a tutorial that resumes at a checkpoint.
class OverlayAction : public TutorialComponent, public Scheduler::IDeltaUpdateable<> {
public:
    // Tries to draw at once by calling Update itself. If the overlay is not there yet, _isWaiting
    // stays set and the later updates try again. It is final, so a derived action adds its part in
    // Draw alone.
    void Start() final {
        Reset();
        _isWaiting = true;
        Update(0);
    }
    void Update(float) final {
        GUITutorialController* overlay = GUITutorialController::Instance();
        // The order of the two operands matters: the exchange runs only when there is an overlay,
        // so updates without one leave the flag set. It is cleared before Draw, which therefore
        // runs once for each Start.
        if (overlay && std::exchange(_isWaiting, false))
            Draw(*overlay);
    }

protected:
    // Called once per Start, and not before the overlay exists.
    virtual void Draw(GUITutorialController& overlay) = 0;

    // For actions that the overlay ends. The overlay may call it while Draw still runs, for
    // example when the button to be tapped is not found.
    Callback<> Completion() {
        return Bind(this, [this] { Complete(); });
    }
    // With false the action stays open, and something else has to end it.
    void CompleteIf(bool isDone) {
        if (isDone)
            Complete();
    }

private:
    // Set by Start, cleared by the first Update that finds the overlay.
    bool _isWaiting = false;
};

class BlackBackgroundActiveTutorialComponent : public OverlayAction {
    void Draw(GUITutorialController& overlay) override {
        overlay.SetColorBackground(_show);
        CompleteIf(_autoComplete);
    }
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("show", _show);
        fields.Field("autoComplete", _autoComplete);
    }

    // Without settings the action hides the background and stays open.
    bool _show = false;
    bool _autoComplete = false;
};

class BlockerActiveTutorialComponent : public OverlayAction {
    void Draw(GUITutorialController& overlay) override {
        overlay.SetBlocker(_active);
        CompleteIf(_autoComplete);
    }
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("active", _active);
        fields.Field("autoComplete", _autoComplete);
    }

    bool _active = false;
    bool _autoComplete = false;
};

class HideElementsTutorialComponent : public OverlayAction {
    void Draw(GUITutorialController& overlay) override {
        // A flag that is false leaves its element as it is and does not show it. With only
        // hideText and hideArrow set, the text and the arrow go while the tap area and the text
        // with a button stay.
        overlay.HideElements(_hideText, _hideArrow, _hideFullClickBackground, _hideTextWithButton);
        CompleteIf(_autoComplete);
    }
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("hideText", _hideText);
        fields.Field("hideArrow", _hideArrow);
        fields.Field("hideFullClickBackground", _hideFullClickBackground);
        fields.Field("hideTextWithButton", _hideTextWithButton);
        fields.Field("autoComplete", _autoComplete);
    }

    bool _hideText = false;
    bool _hideArrow = false;
    bool _hideFullClickBackground = false;
    bool _hideTextWithButton = false;
    bool _autoComplete = false;
};

/// Its settings are those of one of the overlay's elements.
template <class Element>
class ElementAction : public OverlayAction {
protected:
    // Passes the visitor straight on, so the element's own field names are the action's field
    // names.
    void VisitFields(FieldVisitor& fields) override { _data.VisitFields(fields); }

    typename Element::Data _data;
};

class TextTutorialComponent : public ElementAction<GUITutorialText> {
    void Draw(GUITutorialController& overlay) override {
        // Both cases hand over the callback, but it can only be called while the tap area is
        // active. With HideOnClick the action waits for that tap; without it the action completes
        // here, and the text stays on the screen while the tutorial goes on.
        overlay.SetText(_data, Completion());
        CompleteIf(!_data.HideOnClick);
    }
};

class ArrowTutorialComponent : public ElementAction<GUITutorialArrow> {
    void Draw(GUITutorialController& overlay) override {
        // Ends in the same way as the text: by a tap with HideOnClick, else at once.
        overlay.SetArrow(_data, Completion());
        CompleteIf(!_data.HideOnClick);
    }
};

class TextWithButtonCondition : public ElementAction<GUITutorialTextWithButton> {
    // Needs no CompleteIf, since the box has a button that calls back. With HideOnClick a tap
    // anywhere does so as well.
    void Draw(GUITutorialController& overlay) override { overlay.SetTextWithButton(_data, Completion()); }
};

class ButtonTutorialComponent : public ElementAction<GUITutorialButton> {
    // Ends with a click on the lifted button, with a tap anywhere if FullClick is set, or at once
    // when no such button is found.
    void Draw(GUITutorialController& overlay) override { overlay.SetButton(_data, Completion()); }
};

class UIElementCondition : public ElementAction<GUITutorialEngineUIElement> {
    // SetUIElement decides by itself whether to call back at once or after a tap, so completing
    // here too would be one time too many.
    void Draw(GUITutorialController& overlay) override { overlay.SetUIElement(_data, Completion()); }
};

// These need no overlay.

class HighlightObjectCondition : public TutorialComponent {
    // Completes whether or not the object was found, as a missing one is passed over without a
    // word.
    void Start() override {
        GUITutorialController::SetHighlightObject(_data);
        Complete();
    }
    void VisitFields(FieldVisitor& fields) override { _data.VisitFields(fields); }

    GUITutorialHighlightObject::Data _data;
};

/// Gives the top popup its close button, or takes it away.
class BlockClosePopupTutorialComponent : public TutorialComponent {
    void Start() override {
        // Looks at the top screen once, at the start. If that screen has no
        // BlockableClosePopupController, the action returns before it reads autoComplete and does
        // not complete.
        const UIScreen* top = UI::Screens().TopScreen();
        auto* popup = top ? top->Get<BlockableClosePopupController>() : nullptr;
        if (!popup)
            return;
        popup->SetCloseActive(_show);
        if (_autoComplete)
            Complete();
    }
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("show", _show);
        fields.Field("autoComplete", _autoComplete);
    }

    bool _show = false;
    bool _autoComplete = false;
};

class InstantiateViewTutorialComponent : public TutorialComponent {
    void Start() override {
        // Completes right after the push and does not wait for the view to close, so the next step
        // may start while the view is still up.
        UI::Screens().PushAndShow(_viewTemplate, true);
        Complete();
    }
    void VisitFields(FieldVisitor& fields) override { fields.Required("viewTemplate", _viewTemplate); }

    std::shared_ptr<Template> _viewTemplate;
};

/// Lasts until the spot's reward popup has gone.
class RewardPopupTutorialComponent : public TutorialComponent {
    void Start() override {
        // Runs when the popup has been created. Only then is there a Remove event to wait for, and
        // that event completes the action.
        const ScreenCallback onCreated = Bind(
            this, [this](UIScreen& popup) { _removed = popup.Remove.Subscribe([this](UIScreen&) { Complete(); }); });
        auto& rewards = Service<IRewardPopupSpotFeature>();
        if (rewards.TryShowRewardPopup(onCreated, _spot, false))
            return;
        if (!rewards.HasReward(_spot)) // else the game was closed behind it
            Log::e(Format("RewardPopupTutorialComponent with spot {0} has failed to show the reward", _spot));
        // Reached only if no popup was shown. No removal will follow then, so waiting for one
        // would hold up the tutorial for good.
        Complete();
    }
    void Reset() override {
        // Drops the wait for the former popup first, so that its closing cannot complete a later
        // run of this action.
        _removed.Reset();
        TutorialComponent::Reset();
    }
    void VisitFields(FieldVisitor& fields) override { fields.Field("spot", _spot); }

    OfferPopupSpotType _spot = OfferPopupSpotType::None;
    Subscription _removed;
};

} // namespace

// The actions sit in an unnamed namespace, so no other file can name them. A new action needs its
// line here to be reachable at all.
void RegisterMenuTutorialActions(Registry& registry) {
    registry.Add<TutorialUIReadyCondition>("TutorialUIReadyCondition");
    registry.Add<BlackBackgroundActiveTutorialComponent>("BlackBackgroundActiveTutorialComponent");
    registry.Add<BlockerActiveTutorialComponent>("BlockerActiveTutorialComponent");
    registry.Add<HideElementsTutorialComponent>("HideElementsTutorialComponent");
    registry.Add<TextTutorialComponent>("TextTutorialComponent");
    registry.Add<ArrowTutorialComponent>("ArrowTutorialComponent");
    registry.Add<TextWithButtonCondition>("TextWithButtonCondition");
    registry.Add<ButtonTutorialComponent>("ButtonTutorialComponent");
    registry.Add<UIElementCondition>("UIElementCondition");
    registry.Add<HighlightObjectCondition>("HighlightObjectCondition");
    registry.Add<BlockClosePopupTutorialComponent>("BlockClosePopupTutorialComponent");
    registry.Add<InstantiateViewTutorialComponent>("InstantiateViewTutorialComponent");
    registry.Add<RewardPopupTutorialComponent>("RewardPopupTutorialComponent");
}

} // namespace Lexmoor
