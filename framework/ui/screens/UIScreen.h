#pragma once

// Stands on the root of every template of a screen or popup. The screen manager makes, shows, hides and destroys it.
//
//     object offer {
//         anchor: stretch
//
//         UIScreen
//         ScreenAnimator { animationIn: appear, animationOut: disappear }     # without one it just comes and goes
//         OfferPopup
//     }

#include "framework/ui/screens/IUIScreenManager.h"

#include "engine/assets/BoundEvent.h"
#include "engine/scene/Component.h"

namespace Engine {
class CanvasGroup;
}

namespace Brindle::UI {

class ScreenAnimator;
class UIScreenManager;

class UIScreen : public Component {
public:
    /// Made, and not in the stack yet.
    Event<UIScreen&> Created;
    /// Became active; its show animation is about to start.
    Event<UIScreen&> Show;
    /// The show animation is over: the screen takes input.
    Event<UIScreen&> Shown;
    /// Takes no more input; its hide animation is about to start.
    Event<UIScreen&> Hide;
    /// The hide animation is over: the screen is inactive.
    Event<UIScreen&> Hidden;
    /// Is being destroyed.
    Event<UIScreen&> Remove;
    /// Another screen has become the current one instead of this one, above it.
    Event<UIScreen&> Covered;
    /// Is the current screen again, and takes input.
    Event<UIScreen&> Uncovered;

    // For buttons, too: `clicked: UIScreen.Open "shop/shop"`, `clicked: UIScreen.Close`.
    /// Shows another screen above this one.
    void Open(const std::string& path);
    /// Hides this screen, then destroys it.
    void Close();

    bool InteractionsEnabled() const;
    /// A screen that is leaving takes none.
    void SetInteractionsEnabled(bool isEnabled);

    /// It was told to close, or has decided to leave, and may stay for some frames yet.
    bool IsLeaving() const { return _isLeaving; }
    /// For a screen that plays something before it goes. One that comes back later says so before it is shown.
    void SetLeaving(bool isLeaving);

    bool IsTransitioning() const { return IsTransitioningIn() || IsTransitioningOut(); }
    bool IsTransitioningIn() const { return _transitioningIn && Object().IsActive(); }
    bool IsTransitioningOut() const { return _transitioningOut && Object().IsActive(); }

    // Set in the template.
    /// Whether the current screen goes on taking input when this one is pushed.
    bool AllowPreviousScreenInteractions() const { return _allowPreviousScreenInteractions; }
    bool CanBeClosedWithBackButton() const { return _canBeClosedWithBackButton; }
    /// Calls that the template binds take the place of closing the screen; only then do listeners hear of the key.
    BoundEvent<>& BackButtonPressed() { return _backButtonPressed; }

    // For the screen manager.
    void Initialize(UIScreenManager& manager, const Callback<UIScreen&>& onCreated);
    /// The player has not asked for it.
    void SetComesByItself() { _comesByItself = true; }
    void Activate(bool skipAnimation);
    void Deactivate(bool skipAnimation);
    /// Shows or hides it without animation and events.
    void Restore(bool isActive);
    void OnCovered();
    void OnUncovered();

    void VisitFields(FieldVisitor& fields) override;
    void OnDestroy() override;

private:
    /// A listener that tells the manager, as long as there is one.
    template <auto Report>
    Callback<UIScreen&> ToManager() const;
    void Raise(const Event<UIScreen&>& event);
    void OnAnimationInEnd();
    void OnAnimationOutEnd();

    bool _allowPreviousScreenInteractions = false;
    bool _canBeClosedWithBackButton = true;
    BoundEvent<> _backButtonPressed;

    bool _isLeaving = false;
    bool _comesByItself = false;
    bool _transitioningIn = false;
    bool _transitioningOut = false;
    Ref<CanvasGroup> _canvasGroup;
    Ref<ScreenAnimator> _screenAnimator;
    Ref<UIScreenManager> _uiScreenManager;
};

} // namespace Brindle::UI
