/*
 * Draws what the steps of a menu tutorial ask for on one overlay screen, and ties the life of that
 * screen to the tutorial. The overlay registers itself in a file-wide pointer when it is created,
 * and the steps reach it through that. The setters fill an element and hand the step's callback to
 * it, to a shared full-screen tap area, or to both. The spawner pushes the overlay when a tutorial
 * is triggered, takes it over once it has been created, and removes it when the tutorial completes
 * or resets.
 */
#include "game/tutorials/menu/GUITutorialController.h"

#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/canvas/IUIScreenManagerHandler.h"
#include "framework/ui/tutorials/ITutorial.h"
#include "framework/ui/tutorials/ITutorialManager.h"

#include "engine/base/Fields.h"
#include "engine/scene/World.h"

namespace Lexmoor {
namespace {

// Set in OnCreate and cleared in DestroyGUITutorial, there only by the overlay it points to.
Ref<GUITutorialController> instance;

} // namespace

GUITutorialController* GUITutorialController::Instance() { return instance; }

void GUITutorialController::OnCreate() {
    instance = this;
    HideElements(true, true, true, true);
    // HideElements does not reach the button's holder, hence the call of its own.
    _tutorialButton->Hide();
}

void GUITutorialController::SetText(const GUITutorialText::Data& data, Callback<> completedCallback) {
    _tutorialText->Init(data);
    // The text takes no callback itself, so the tap area is the only way to it. Without
    // HideOnClick this call also switches off a tap area that an earlier step left active.
    _tutorialFullScreenClickable->Init(data.HideOnClick, std::move(completedCallback));
}

void GUITutorialController::SetArrow(const GUITutorialArrow::Data& data, Callback<> completedCallback) {
    _tutorialArrow->Init(data);
    _tutorialFullScreenClickable->Init(data.HideOnClick, std::move(completedCallback));
}

void GUITutorialController::SetTextWithButton(const GUITutorialTextWithButton::Data& data,
                                              Callback<> completedCallback) {
    // The box gets a copy and the tap area the original, as either of them may end the step.
    _tutorialTextWithButton->Init(data, completedCallback);
    _tutorialFullScreenClickable->Init(data.HideOnClick, std::move(completedCallback));
}

void GUITutorialController::SetButton(const GUITutorialButton::Data& data, Callback<> completedCallback) {
    _tutorialButton->Init(data, completedCallback);
    _tutorialFullScreenClickable->Init(data.FullClick, std::move(completedCallback));
}

void GUITutorialController::SetUIElement(const GUITutorialEngineUIElement::Data& data, Callback<> completedCallback) {
    // TryInit has to stand first, so that the element is also lifted when no tap is awaited. On
    // this path the tap area is left as it was.
    if (!_tutorialUIElement->TryInit(data) || !data.HideOnClick)
        return completedCallback();
    _tutorialFullScreenClickable->Init(true, [this, completedCallback] {
        // The element goes back to its screen before the callback, because the next step may start
        // inside it and look for the same object.
        _tutorialUIElement->Clean();
        completedCallback();
    });
}

void GUITutorialController::SetHighlightObject(const GUITutorialHighlightObject::Data& data) {
    // Needs no overlay, since the component sits on the object itself. A second highlight of the
    // same object uses the component that is already there.
    if (SceneObject* object = GUITutorialElement::FindTaught(data.ObjectName))
        object->GetOrAdd<GUITutorialHighlightObject>().Init(data);
}

void GUITutorialController::HideElements(bool text, bool arrow, bool background, bool textWithButton) {
    if (text)
        _tutorialText->Hide();
    if (arrow)
        _tutorialArrow->Hide();
    if (background)
        _tutorialFullScreenClickable->Hide();
    if (textWithButton)
        _tutorialTextWithButton->Hide();
}

void GUITutorialController::DestroyGUITutorial() {
    // A newer overlay may have registered itself before the former one is destroyed, as in
    // OnOverlayCreated. The former must not clear the newer one's entry.
    if (instance == this)
        instance = nullptr;
    // Lifted objects are children of the overlay's elements, so they have to go back to their
    // screen before the popup closes.
    _tutorialButton->CleanUp();
    _tutorialUIElement->Clean();
    PopPopup(*this);
}

void GUITutorialController::VisitFields(FieldVisitor& fields) {
    fields.Required("blackBackground", _blackBackground);
    fields.Required("blocker", _blocker);
    fields.Required("tutorialArrow", _tutorialArrow);
    fields.Required("tutorialUIElement", _tutorialUIElement);
    fields.Required("tutorialButton", _tutorialButton);
    fields.Required("tutorialFullScreenClickable", _tutorialFullScreenClickable);
    fields.Required("tutorialText", _tutorialText);
    fields.Required("tutorialTextWithButton", _tutorialTextWithButton);
}

void GUITutorialSpawner::OnTriggered(Tutorial::ITutorial& tutorial) {
    // Set before the push, because OnOverlayCreated reads the flag.
    _isWanted = true;
    _tutorial = tutorial.Name();
    if (!_guiTutorialController)
        PushPopup<GUITutorialController>(GUITutorialController::kTemplate,
                                         Bind<&GUITutorialSpawner::OnOverlayCreated>(this));
}

void GUITutorialSpawner::OnOverlayCreated(GUITutorialController& overlay) {
    if (!_isWanted) // the tutorial was quicker than the stack of screens
        return overlay.DestroyGUITutorial();
    // Two triggers before the first overlay arrives push two of them. The second to arrive takes
    // over, and the first is destroyed here.
    if (const Ref<GUITutorialController> former = std::exchange(_guiTutorialController, &overlay))
        former->DestroyGUITutorial();
    overlay.ButtonGone().Add(
        Bind(this, [this] { Service<Tutorial::ITutorialManager>().ForceRestart(std::string(_tutorial)); }));
}

void GUITutorialSpawner::OnReset(Tutorial::ITutorial&) {
    if (FindService<UI::IUIScreenManagerHandler>()) // gone at the program's end
        RemoveOverlay();
}

void GUITutorialSpawner::RemoveOverlay() {
    // Also covers an overlay still on its way: OnOverlayCreated finds the flag cleared and
    // destroys it on arrival.
    _isWanted = false;
    if (const Ref<GUITutorialController> overlay = std::exchange(_guiTutorialController, nullptr))
        overlay->DestroyGUITutorial();
}

} // namespace Lexmoor
