/*
 * Carries one screen through its life: Initialize makes it ready and leaves it inactive and
 * without input, Activate and Deactivate start its animations, and the animator's end callbacks
 * finish the change. Flags and input state are set before the matching event is raised, because
 * the manager listens to these events and works out the current screen from that state. Restore
 * changes the visibility past all this. Input goes through SetInteractionsEnabled, which refuses
 * it to a leaving screen.
 */
#include "framework/ui/screens/UIScreen.h"

#include "framework/extensions/SceneObjectExtension.h"
#include "framework/ui/screens/UIScreenManager.h"
#include "framework/ui/screens/animation/ScreenAnimator.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Console.h"
#include "engine/base/Fields.h"
#include "engine/base/ProgramEnd.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/input/Blindfold.h"

namespace Brindle::UI {

void UIScreen::Initialize(UIScreenManager& manager, const Callback<UIScreen&>& onCreated) {
    static int lastNumber = 0;
    // The number keeps copies of one template apart, such as "offer (3)" and "offer (4)"; the name
    // stays in front, where UIScreenListener compares it.
    Object().SetName(Name() + " (" + std::to_string(++lastNumber) + ")");
    _canvasGroup = &GetOrAdd<CanvasGroup>();
    _screenAnimator = &GetOrAdd<ScreenAnimator>();
    _uiScreenManager = &manager;
    SetInteractionsEnabled(false);
    Object().SetActive(false);
    _screenAnimator->AnimationInEnd = Bind<&UIScreen::OnAnimationInEnd>(this);
    _screenAnimator->AnimationOutEnd = Bind<&UIScreen::OnAnimationOutEnd>(this);

    Created.Add(ToManager<&UIScreenManager::ScreenCreated>());
    Show.Add(ToManager<&UIScreenManager::ScreenShow>());
    Shown.Add(ToManager<&UIScreenManager::ScreenShown>());
    Hide.Add(ToManager<&UIScreenManager::ScreenHide>());
    Hidden.Add(ToManager<&UIScreenManager::ScreenHidden>());
    Remove.Add(ToManager<&UIScreenManager::ScreenRemove>());

    onCreated(*this);
    Created.Raise(*this);
}

template <auto Report>
Callback<UIScreen&> UIScreen::ToManager() const {
    return [this](UIScreen& screen) {
        if (_uiScreenManager)
            (_uiScreenManager->*Report)(screen);
    };
}

/// A listener's error must not leave the screen half-way between hidden and shown.
void UIScreen::Raise(const Event<UIScreen&>& event) {
    Guard([&] { event.Raise(*this); });
}

void UIScreen::Activate(bool skipAnimation) {
    EngineExtensions::SceneObjectExtension::SetLayerRecursively(Object(), UIScreenManager::DefaultUiLayer);
    Object().SetActive(true);
    _transitioningOut = false; // an unfinished hide animation ends unreported
    _transitioningIn = true;
    SetInteractionsEnabled(false);
    // Must come before Show is raised: the manager's UpdateCurrentScreen compares sibling indices
    // to tell a covered screen from an uncovered one.
    Object().MoveToFront();
    Raise(Show);
    if (std::exchange(_comesByItself, false))
        Blindfold::PutOn(Object());
    _screenAnimator->OnAnimationIn(skipAnimation);
}

void UIScreen::OnAnimationInEnd() {
    // Input comes on before Shown, because the manager may switch it off again in ScreenShown
    // while another screen is on its way.
    SetInteractionsEnabled(true);
    _transitioningIn = false;
    Raise(Shown);
}

void UIScreen::Deactivate(bool skipAnimation) {
    _transitioningIn = false; // an unfinished show animation ends unreported
    _transitioningOut = true;
    SetInteractionsEnabled(false);
    Raise(Hide);
    _screenAnimator->OnAnimationOut(skipAnimation);
}

void UIScreen::OnAnimationOutEnd() {
    // Inactive before Hidden is raised, so that the manager passes over this screen when it looks
    // for the current one.
    Object().SetActive(false);
    _transitioningOut = false;
    Raise(Hidden);
}

void UIScreen::Restore(bool isActive) {
    // Worked out before SetActive changes the answer: an inactive screen or one in mid-hide comes
    // back, one already standing there does not.
    const bool comesBack = isActive && (!Object().IsActive() || _transitioningOut);
    Object().SetActive(isActive);
    if (!comesBack)
        return;
    _transitioningOut = false;
    _screenAnimator->SkipAnimationIn(); // its hide animation has left it faded or elsewhere, or is still about it
}

void UIScreen::OnCovered() { Raise(Covered); }

void UIScreen::OnUncovered() {
    SetInteractionsEnabled(true);
    Raise(Uncovered);
}

void UIScreen::OnDestroy() {
    if (!ProgramEnd::IsNow()) // nobody has closed the screen then, and nothing comes after it
        Raise(Remove);
}

bool UIScreen::InteractionsEnabled() const { return _canvasGroup && _canvasGroup->Interactable(); }

void UIScreen::SetInteractionsEnabled(bool isEnabled) {
    if (_canvasGroup)
        _canvasGroup->SetInteractable(isEnabled && !_isLeaving);
}

void UIScreen::SetLeaving(bool isLeaving) {
    // Clearing the mark doesn't give input back; the caller has to enable it afterwards, as
    // ClearScreenOperations does for the current screen.
    _isLeaving = isLeaving;
    if (isLeaving)
        SetInteractionsEnabled(false);
}

void UIScreen::Open(const std::string& path) {
    _uiScreenManager->PushAndShow(Resources::Require<Template>(path), false, {});
}

void UIScreen::Close() { _uiScreenManager->Close(*this); }

void UIScreen::VisitFields(FieldVisitor& fields) {
    fields.Operation<&UIScreen::Open>("Open", this);
    fields.Operation<&UIScreen::Close>("Close", this);
    fields.Field("allowPreviousScreenInteractions", _allowPreviousScreenInteractions);
    fields.Field("canBeClosedWithBackButton", _canBeClosedWithBackButton);
    fields.Field("backButtonPressed", _backButtonPressed);
}

} // namespace Brindle::UI
