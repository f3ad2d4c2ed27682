#pragma once

// The screen on which the menus are taught. A tutorial that lists a `GUITutorialSpawner` among its observers has it for
// as long as it runs; its steps (GUITutorialActions.cpp) draw on it. What they show stays until a step hides it.

#include "game/tutorials/menu/GUITutorialElements.h"

#include "framework/ui/tutorials/ITutorialObserver.h"

#include "engine/base/Asset.h"

namespace Lexmoor {

class GUITutorialController : public Component {
public:
    static constexpr const char* kTemplate = "GUITutorial";

    /// None while there is no overlay.
    static GUITutorialController* Instance();

    // Where their data says so, a tap anywhere calls back, too.
    void SetText(const GUITutorialText::Data& data, Callback<> completedCallback);
    void SetArrow(const GUITutorialArrow::Data& data, Callback<> completedCallback);
    void SetTextWithButton(const GUITutorialTextWithButton::Data& data, Callback<> completedCallback);
    void SetButton(const GUITutorialButton::Data& data, Callback<> completedCallback);
    /// The button that shall be tapped is no longer offered.
    Event<>& ButtonGone() { return _tutorialButton->Gone; }
    /// Unless it waits for a tap, it calls back at once, and the element stays until the next one comes.
    void SetUIElement(const GUITutorialEngineUIElement::Data& data, Callback<> completedCallback);
    static void SetHighlightObject(const GUITutorialHighlightObject::Data& data);

    void SetColorBackground(bool active) { _blackBackground->SetActive(active); }
    void SetBlocker(bool active) { _blocker->SetActive(active); }
    void HideElements(bool text, bool arrow, bool background, bool textWithButton);
    /// Gives back what it holds, and closes.
    void DestroyGUITutorial();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    Ref<SceneObject> _blackBackground;
    Ref<SceneObject> _blocker;
    Ref<GUITutorialArrow> _tutorialArrow;
    Ref<GUITutorialEngineUIElement> _tutorialUIElement;
    Ref<GUITutorialButton> _tutorialButton;
    Ref<GUITutorialFullScreenClickable> _tutorialFullScreenClickable;
    Ref<GUITutorialText> _tutorialText;
    Ref<GUITutorialTextWithButton> _tutorialTextWithButton;
};

/// When what a tutorial points at goes, as a feature does whose time is over, so does the tutorial, until another time.
class GUITutorialSpawner : public DataAsset, public Tutorial::ITutorialObserver {
public:
    void OnTriggered(Tutorial::ITutorial& tutorial) override;
    void OnCompleted(Tutorial::ITutorial&) override { RemoveOverlay(); }
    void OnReset(Tutorial::ITutorial&) override;

private:
    void RemoveOverlay();
    void OnOverlayCreated(GUITutorialController& overlay);

    Ref<GUITutorialController> _guiTutorialController;
    std::string _tutorial;
    bool _isWanted = false;
};

} // namespace Lexmoor
