#pragma once

// The page of events: a card for each, those that want attention first. Until it opens it says from which level on.

#include "game/ui/buttons/ButtonBadges.h"
#include "game/ui/buttons/GameTypeButton.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {

class BaseEventCardController;
class EventsScreenManager;
class TopBarController;

class EventsScreenController : public Component {
public:
    static constexpr const char* kTemplate = "EventsScreen";

    bool IsUnlocked() const;
    /// Makes the cards anew.
    void Init();
    void OnPageShown();
    void OnPageHidden();
    static void DisplayTutorialPopup();

    void VisitFields(FieldVisitor& fields) override;

private:
    void AddCards();

    Ref<SceneObject> _cardsParent;
    Ref<TopBarController> _topBarController;
    Ref<SceneObject> _lockedState;
    Ref<SceneObject> _unlockedState;
    Ref<LocalizedTextBase> _unlockText;

    // While the page is shown: an event that begins gets its card, and all follow the language.
    Subscription _eventBegan, _languageChanged;
};

class EventsScreenTutorialPopupController : public Component {
public:
    static constexpr const char* HistoryId = "id_events_screen_tutorial_popup";
    static constexpr const char* kTemplate = "PopupTutorial_EventsScreenVariant";

    void Close();

    void VisitFields(FieldVisitor& fields) override;
};

/// A button of its own that leads to the events.
class EventsScreenButtonController : public GameTypeButtonImpl {
public:
    bool IsGameTypeActive() const override;
    bool IsGameTypeUnlocked() const override { return true; }
    bool MustDisplayUnlockAnimation() const override { return false; }
    void SetMustDisplayUnlockAnimation(bool) override {}
    bool MustDisplayAlertIcon() const override;
    int MustDisplayAlertNumber() const override { return 0; }
    /// Says from which level on it opens.
    void OnLockClick();

    void VisitFields(FieldVisitor& fields) override;

protected:
    void InitImpl() override {}
    void OnClickImpl() override;
};

class EventsScreenButtonLockController : public ButtonLockController {
public:
    bool IsUnlocked() const override;
};

class EventsScreenAlertController : public AlertController {
public:
    bool MustDisplayAlertIcon() const override;
    int AlertNumber() const override { return 0; }
};

} // namespace Lexmoor
