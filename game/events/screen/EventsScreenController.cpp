/*
 * Runs the events page, its tutorial popup and the buttons and badges that lead to it. OnPageShown
 * prepares the info button, makes the cards if the page is open and subscribes to what makes them
 * anew; OnPageHidden undoes the subscriptions and hides the button, so the two belong together.
 * Whether the page is open, and from which level, is asked of EventsScreenManager, whose providers
 * make the cards.
 */
#include "game/events/screen/EventsScreenController.h"

#include "game/contracts/tutorials/Tutorials.h"
#include "game/events/screen/EventCardController.h"
#include "game/events/screen/EventsScreenManager.h"
#include "game/ui/popups/ConfirmationVariants.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

/// What comes first on the screen.
bool IsBefore(const BaseEventCardController* a, const BaseEventCardController* b) {
    const auto rank = [](const BaseEventCardController& card) {
        // False sorts before true, so each flag is negated to put the cards that have it first;
        // the time left decides only between equals. A card with an alert and 500 seconds left
        // thus comes before one without an alert and 60 seconds left.
        return std::tuple(!card.HasAlert(), !card.IsEventActive(), !card.IsEventUnlocked(), card.TimeLeft());
    };
    return rank(*a) < rank(*b);
}

} // namespace

bool EventsScreenController::IsUnlocked() const { return Service<EventsScreenManager>().IsOpen(); }

void EventsScreenController::Init() {
    AddCards();
    auto& history = Service<ITutorialPopupsHistory>();
    // The popup opens by itself on the first visit only; after that the info button brings it up.
    if (!history.HasVisitedPopup(EventsScreenTutorialPopupController::HistoryId)) {
        history.VisitPopup(EventsScreenTutorialPopupController::HistoryId);
        DisplayTutorialPopup();
    }
}

void EventsScreenController::AddCards() {
    // This runs again while the page is shown, and without the clearing the cards would double.
    _cardsParent->DestroyChildren();
    std::vector<BaseEventCardController*> cards;
    // Providers that are inactive or return no card are passed over. Inserting at the upper bound
    // keeps the list sorted, with cards of equal rank in the order of their providers.
    for (IEventCardProvider* provider : Service<EventsScreenManager>().Providers())
        if (provider->IsActive())
            if (auto* card = provider->InstantiateEventCard(*_cardsParent))
                cards.insert(std::ranges::upper_bound(cards, card, IsBefore), card);
    // The cards were made in the order of the providers, so the sorted order still has to be given
    // to the scene.
    for (int i = 0; i < std::ssize(cards); ++i)
        cards[i]->Object().SetSiblingIndex(i);
}

void EventsScreenController::OnPageShown() {
    // A top bar that isn't set is looked up among the parents and then kept for later showings.
    if (!_topBarController)
        if (const auto* menu = Object().GetInParents<PortraitMenuControl>())
            _topBarController = &menu->TopBarController();
    Button& info = _topBarController->TopBarView().InfoButton();
    // The button belongs to the top bar and outlasts a showing of the page. Without this each
    // showing would add the popup once more.
    info.clicked.RemoveAll();
    info.clicked.Add(&EventsScreenController::DisplayTutorialPopup);
    info.Object().SetActive(true);

    const bool isUnlocked = IsUnlocked();
    if (isUnlocked) {
        Init();
        // Bound to AddCards and not to Init, so a refill never brings up the tutorial popup.
        const Callback<> refill = Bind<&EventsScreenController::AddCards>(this);
        _eventBegan = Service<EventsScreenManager>().OnScheduleStarted.Subscribe(refill);
        _languageChanged = Service<Locale::ILocalizationManager>().LanguageDataLoaded().Subscribe(refill);
    }
    _lockedState->SetActive(!isUnlocked);
    _unlockedState->SetActive(isUnlocked);
    // The text keeps its parameters between showings, so the old level is cleared before the new
    // one is added.
    LocalizeTextKey unlockText = _unlockText->GetLocalizedTextKey();
    _unlockText->SetLocalizedTextKey(
        unlockText.ClearParams().AddParamText(std::to_string(Service<EventsScreenManager>().MaxUnlockLevel())));
}

void EventsScreenController::OnPageHidden() {
    // A hidden page must not go on making cards when an event begins or the language changes.
    _eventBegan.Reset();
    _languageChanged.Reset();
    if (_topBarController)
        _topBarController->TopBarView().InfoButton().Object().SetActive(false);
}

void EventsScreenController::DisplayTutorialPopup() { PushPopup(EventsScreenTutorialPopupController::kTemplate); }

void EventsScreenController::VisitFields(FieldVisitor& fields) {
    fields.Required("cardsParent", _cardsParent);
    // Not required, as OnPageShown can find it among the parents.
    fields.Field("topBarController", _topBarController);
    fields.Required("lockedState", _lockedState);
    fields.Required("unlockedState", _unlockedState);
    fields.Required("unlockText", _unlockText);
    fields.Operation<&EventsScreenController::OnPageShown>("OnPageShown", this);
    fields.Operation<&EventsScreenController::OnPageHidden>("OnPageHidden", this);
}

void EventsScreenTutorialPopupController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void EventsScreenTutorialPopupController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&EventsScreenTutorialPopupController::Close>("Close", this);
}

// --- Buttons ---------------------------------------------------------------------------------------------------------

bool EventsScreenButtonController::IsGameTypeActive() const { return Service<EventsScreenManager>().IsOpen(); }

bool EventsScreenButtonController::MustDisplayAlertIcon() const {
    return Service<EventsScreenManager>().HasEventAlert();
}

void EventsScreenButtonController::OnClickImpl() {
    Audio::Play("btn_main");
    EventsScreenManager::OpenEventsScreen();
}

void EventsScreenButtonController::OnLockClick() {
    ConfirmationImagePopupController::SpawnPopup(Bind(this, [this](ConfirmationImagePopupController& popup) {
        popup.SetSprite(_visualStateController->ButtonImage()->GetSprite())
            .SetTitleAndDescription("locked_events_title", "locked_events_description",
                                    {std::to_string(Service<EventsScreenManager>().UnlockLevel())})
            .SetConfirmationCallback({}, "locked_confirm_button");
    }));
}

void EventsScreenButtonController::VisitFields(FieldVisitor& fields) {
    // The base class has fields of its own to visit, so its call must stay.
    GameTypeButtonImpl::VisitFields(fields);
    fields.Operation<&EventsScreenButtonController::OnLockClick>("OnLockClick", this);
}

bool EventsScreenButtonLockController::IsUnlocked() const { return Service<EventsScreenManager>().IsOpen(); }

bool EventsScreenAlertController::MustDisplayAlertIcon() const {
    return Service<EventsScreenManager>().HasEventAlert();
}

} // namespace Lexmoor
