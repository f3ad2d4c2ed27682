/*
 * Runs the bar at the top of a screen: the resource counters, the title and the buttons.
 * TopBarController creates the view when it is first asked for and hands it the choice of parts;
 * OnStart then subscribes to changes of resources and offers and fills in the first values. A
 * later change of resources leads to UpdateView, which rewrites counters, passes on to the points
 * bar and sets the alert for bonus words. Showing an event's points is counted, and that count
 * also decides whether the level's number is visible. Button presses arrive through operations
 * bound by name.
 */
#include "game/hud/TopBarView.h"

#include "game/contracts/Session.h"
#include "game/contracts/store/Offers.h"
#include "game/contracts/store/Store.h"
#include "game/hud/ButterflyPointsContanier.h"
#include "game/model/config/GameModel.h"
#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/time/CounterComponent.h"
#include "game/ui/utils/LXMotions.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/animation/ClipAnimation.h"
#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

using enum ResourceType;

template <class T>
T* OnTopScreen() {
    const UI::UIScreen* top = UI::Screens().TopScreen();
    return top ? top->Get<T>() : nullptr;
}

// For popups that need no set-up; the tournament's tutorial takes another path because its Init
// must be called.
void ShowExplanation(const char* path) {
    Audio::Play("btn_main");
    PushPopup(path);
}

} // namespace

void TopBarView::ReturnToMenu() {
    // An event's map has the menu below it.
    auto& backButton = Service<BackButtonManager>();
    if (auto* menu = UI::UIScreenManagerExtension::GetStackedComponentUnderTop<IMainMenu>(&UI::Screens()))
        backButton.ReturnTo(As<Component>(menu));
    else // to the calendar that the title screen opened
        backButton.BackButtonPressed();
}

// --- Set-up ----------------------------------------------------------------------------------------------------------

TopBarView& TopBarController::TopBarView() {
    // The parts are read once, at creation, so a later change to them doesn't reach a view that
    // already exists.
    if (!_view) {
        _view = _viewTemplate->Instantiate(&Object(), CopyName::Same).Get<Lexmoor::TopBarView>();
        _view->Init(_parts);
    }
    return *_view;
}

// Stays hidden until DisplaySmallCoinsContainer swaps it in for the gold counter.
void TopBarView::OnCreate() { _smallCoinsContainer.SetActive(false); }

void TopBarView::Init(const TopBarParts& parts) {
    GetTransform().Stretch();
    _backButton->Object().SetActive(parts.ShowBackButton);
    _settingsButton->Object().SetActive(parts.ShowSettingsBisButton);
    _bonusWordsButton->Object().SetActive(parts.ShowBonusWordsButton);
    _butterflyPointsContainer->Object().SetActive(parts.ShowButterflyContainer);
    _dictionaryButton->Object().SetActive(parts.ShowDictionaryButton);
    // ContainerOf throws on a missing counter, so the view needs one for each type named here,
    // even for parts that are switched off.
    ContainerOf(CURRENT_LEVEL_TRAVEL_POINTS).SetActive(parts.ShowBoardTravelPoints);
    ContainerOf(GOLD).SetActive(parts.ShowGold);
    ContainerOf(TRAVEL_POINTS).SetActive(parts.ShowTravelPoints);
    ContainerOf(GEMS).SetActive(parts.ShowGems);
    ContainerOf(MULTI_PLAYER_TROPHIES).SetActive(parts.ShowTrophies);
    ContainerOf(STAR).SetActive(parts.ShowStars);
}

void TopBarView::OnStart() {
    Service<PlayerModel>().Resources().Modified.Add(Bind<&TopBarView::UpdateView>(this));
    // Modified reports later changes, so the first values are drawn by hand.
    UpdateView();
    UpdateChapter();
    const bool hasShop = Service<IShop>().IsAvailable();
    _shopMark->SetActive(hasShop);
    _shopButton->SetEnabled(hasShop);
    if (_saleFlag) {
        // The bar listens on the flag's behalf, so a flag that Refresh has hidden can come back
        // with a new offer.
        Service<IOfferManager>().OnRunningOffersChanged.Add(Bind(this, [this] { _saleFlag->Refresh(); }));
        _saleFlag->Refresh();
    }
    // Callbacks have to be in place before this runs, because they are looked at once here.
    if (_onTrophiesAnimationFinished)
        StartRoutine(CallWhenAtRest(MULTI_PLAYER_TROPHIES, _onTrophiesAnimationFinished));
    if (_onCalendarAnimationFinished)
        StartRoutine(CallWhenAtRest(STAR, _onCalendarAnimationFinished));
}

// Polls the counter's animation each frame and calls the action once it rests, or without waiting
// if there is none or it isn't playing. The action is taken by value because the routine outlives
// the call.
Routine TopBarView::CallWhenAtRest(ResourceType counter, Callback<> action) {
    const Ref<ClipAnimation> animation = ContainerOf(counter).Container->Get<ClipAnimation>();
    while (animation && animation->IsPlaying())
        co_await NextFrame();
    action();
}

// --- Counters --------------------------------------------------------------------------------------------------------

void TopBarView::ResourceContainer::SetActive(bool isActive) const { Container->Object().SetActive(isActive); }

bool TopBarView::ResourceContainer::IsActive() const { return Container->Object().IsActive(); }

void TopBarView::ResourceContainer::Fade(float alpha, float seconds) const {
    auto& group = Container->GetOrAdd<CanvasGroup>();
    // Taps are cut off as the fade to 0 begins, not when it ends, and the object itself stays
    // active.
    group.SetBlocksRaycasts(alpha > 0);
    Tween::FadeTo(group, alpha, seconds);
}

// Null for a type without a counter; the pointer leads into _containers, so it lasts as long as
// that list is left alone.
TopBarView::ResourceContainer* TopBarView::GetResourceContainer(ResourceType type) {
    const auto found = std::ranges::find(_containers, type, &ResourceContainer::ResourceType);
    return found == _containers.end() ? nullptr : &*found;
}

TopBarView::ResourceContainer& TopBarView::ContainerOf(ResourceType type) {
    if (ResourceContainer* container = GetResourceContainer(type))
        return *container;
    throw InvalidOperationException("The top bar has no counter of " + EnumName(type) + ".");
}

void TopBarView::UpdateView() {
    const auto amountOf = [](const ResourceContainer& container) {
        return std::to_string(LXResourcesUtils::GetResource(Service<PlayerModel>(), container.ResourceType));
    };
    for (const ResourceContainer& container : _containers) {
        // Counters without this flag keep the text that they have.
        if (!container.UpdateAutomatically)
            continue;
        const bool hasWord = !container.ExtraKey.empty();
        // A key that reads "Gold" with an amount of 120 gives "Gold 120"; an empty key gives
        // "120".
        container.AmountLabel->SetText((hasWord ? Locale::LocalizeTextKey(container.ExtraKey).Localize() + " " : "") +
                                       amountOf(container));
    }
    // Not one of _containers, so the loop above doesn't reach it.
    if (_smallCoinsContainer.IsActive())
        _smallCoinsContainer.AmountLabel->SetText(amountOf(_smallCoinsContainer));
    // A hidden bar is passed over and catches up at the first update after it is shown, as it
    // compares with the amount it last saw.
    if (_butterflyPointsContainer->Object().IsActive())
        _butterflyPointsContainer->OnResourcesUpdate();
    _bonusWordsAlert->SetActive(Service<PlayerModel>().IsBonusWordFullfilled());
}

void TopBarView::SwapParentForContainer(SceneObject* newParent, ResourceType type) {
    if (const ResourceContainer* container = GetResourceContainer(type))
        container->Container->SwapToParent(newParent);
}

void TopBarView::RestoreContainerParent(ResourceType type) {
    if (const ResourceContainer* container = GetResourceContainer(type))
        container->Container->RestoreParent();
}

void TopBarView::RestoreAllContainersParent() {
    for (const ResourceContainer& container : _containers)
        container.Container->RestoreParent();
}

void TopBarView::DisplaySmallCoinsContainer() {
    _smallCoinsContainer.SetActive(true);
    ContainerOf(GOLD).SetActive(false);
    // The small counter has to be active by now, since UpdateView skips it while it is hidden.
    UpdateView();
}

// Grows to 1.3 in a tenth of a second and settles back to 1 in 0.7, so the counter ends at its
// normal size.
void TopBarView::BumpMultiplayerContainer() {
    SceneObject& trophies = ContainerOf(MULTI_PLAYER_TROPHIES).Container->Object();
    Sequence(this)
        .Append(Tween::ScaleTo(trophies, 1.3f, 0.1f).SetEase(Ease::OutBounce))
        .Append(Tween::ScaleTo(trophies, 1, 0.7f).SetEase(Ease::OutExpo));
}

void TopBarView::ShowEventContainer() {
    // Calls are counted: after two shows, the first hide takes 2 to 1 and changes nothing, and the
    // second takes 1 to 0 and fades the points out. Each show therefore needs its own hide.
    if (_showEventCount++ != 0)
        return;
    const ResourceContainer& eventPoints = ContainerOf(CURRENT_LEVEL_EVENT_POINTS);
    eventPoints.SetActive(true);
    eventPoints.Fade(1, _eventFadeDuration);
    FadeLevelPoints(0);
}

void TopBarView::HideEventContainer() {
    if (_showEventCount-- != 1)
        return;
    ContainerOf(CURRENT_LEVEL_EVENT_POINTS).Fade(0, _eventFadeDuration);
    FadeLevelPoints(1);
}

void TopBarView::ResetEventContainer() {
    if (_showEventCount == 0)
        return;
    // A count of 3 is cut to 1, so that the call below acts as the last hide and leaves 0.
    _showEventCount = 1;
    HideEventContainer();
}

/// The level's points and its number make room for an event's points, or come back.
void TopBarView::FadeLevelPoints(float alpha) {
    // The level's points are in a counter or in the points bar, and the counter goes first; with
    // neither active, just the buttons and the number change.
    if (const ResourceContainer& points = ContainerOf(CURRENT_LEVEL_TRAVEL_POINTS); points.IsActive())
        points.Fade(alpha, _eventFadeDuration);
    else if (_butterflyPointsContainer->Object().IsActive())
        Tween::FadeTo(_butterflyPointsContainer->GetOrAdd<CanvasGroup>(), alpha, _eventFadeDuration);
    _travelPointsButton->SetEnabled(alpha > 0);
    _eventsPointsButton->SetEnabled(alpha == 0);
    _levelNumTxt->Object().SetActive(alpha > 0);
}

// --- The title -------------------------------------------------------------------------------------------------------

void TopBarView::UpdateLevel(int level) { ShowLevel(std::to_string(level)); }

void TopBarView::UpdateLevelRandom() { ShowLevel(Service<PlayerModel>().CurrentLevelLabel()); }

// Passes a key, which picks the overload that shows it as it is, without the wording for a
// numbered level.
void TopBarView::ShowLevelName(const std::string& key) { ShowLevel(Locale::LocalizeTextKey(key)); }

void TopBarView::ShowLevel(const std::string& number) {
    ShowLevel(Locale::LocalizeTextKey("campaign_language_level").AddParamText(number));
}

void TopBarView::ShowLevel(const Locale::LocalizeTextKey& text) {
    // While an event's points are up the text is still set, but stays hidden until FadeLevelPoints
    // brings it back.
    _levelNumTxt->Object().SetActive(_showEventCount <= 0);
    _levelNumTxt->SetLocalizedTextKey(text);
}

void TopBarView::ShowSingleLineTitle(const std::string& key, const std::vector<std::string>& parameters) {
    Locale::LocalizeTextKey title(key);
    for (const std::string& parameter : parameters)
        title.AddParamText(parameter);
    // Hides the whole object, which SetEnabled in FadeLevelPoints doesn't undo.
    _travelPointsButton->Object().SetActive(false);
    _singleTitleText->Object().SetActive(true);
    _singleTitleText->SetLocalizedTextKey(std::move(title));
}

void TopBarView::UpdateChapter() {
    const MapModel& map = Service<MapModel>();
    // The chapter is the one that holds the player's highest level; if the map has no cell for it,
    // the text stays as it was.
    if (const MapCellData* cell =
            map.GetCellDataForLevel(Service<PlayerModel>().HighestLevelInCurrentLanguageCampaign()))
        Locale::TextLabelExtensions::Set(*_chapterNumTxt, cell->Name());
}

// --- Buttons ---------------------------------------------------------------------------------------------------------

void TopBarView::MakeDictionaryAppear() {
    // An enabled button counts as shown. It is enabled when the growth ends, so a call during the
    // growth starts it over from the present scale.
    if (_moreButton || _dictionaryButton->IsEnabled() || !Service<GameModel>().IsDictionaryAvailable())
        return;
    if (IsSessionOffline())
        return;
    // Stops a shrinking under way, or both motions would pull at the same scale.
    _dictionaryMotion.Kill();
    _dictionaryMotion = Tween::ScaleTo(_dictionaryButton->Object(), 1, 0.5f)
                            .SetEase(Ease::OutBounce)
                            .SetId("DictionaryAppearing")
                            .OnComplete([this] { _dictionaryButton->SetEnabled(true); });
    Audio::Play("btn_close");
}

void TopBarView::MakeDictionaryDisappear(bool instant) {
    // A button that is still growing isn't enabled yet, so the motion is asked too; otherwise it
    // would grow on and be enabled.
    if (_moreButton || (!_dictionaryButton->IsEnabled() && !_dictionaryMotion.IsPlaying()))
        return;
    _dictionaryMotion.Kill();
    _dictionaryButton->SetEnabled(false);
    if (instant)
        _dictionaryButton->GetTransform().SetLocalScale(0);
    else
        _dictionaryMotion = Tween::ScaleTo(_dictionaryButton->Object(), 0, 0.3f);
}

bool TopBarView::ShowDictionaryButtonAlert() const { return _dictionaryButtonAlert->IsActive(); }

void TopBarView::SetShowDictionaryButtonAlert(bool isShown) { _dictionaryButtonAlert->SetActive(isShown); }

void TopBarView::ActivateMoreButton() {
    // One way: the first call swaps the icon, later ones do nothing, and from then on
    // OnHomePressed opens a popup and the dictionary's two motion methods return at once.
    if (std::exchange(_moreButton, true))
        return;
    _homeIcon->SetActive(false);
    _moreIcon->SetActive(true);
    _dictionaryButton->Object().SetActive(false);
    _bonusWordsButton->GetTransform().SetAnchoredPosition(_dictionaryButton->GetTransform().AnchoredPosition());
}

// Taps and the back key go together: the bar takes the key while its input is blocked and releases
// it afterwards.
void TopBarView::SetInteractable(bool isInteractable) {
    _input->SetBlocksRaycasts(isInteractable);
    isInteractable ? _backKey.Release() : _backKey.Take(*this);
}

void TopBarView::OnAppear() { PlayWidgets(true); }

void TopBarView::OnDisappear() { PlayWidgets(false); }

void TopBarView::PlayWidgets(bool forwards) {
    for (const Ref<ClipAnimation>& animation : _widgetAnimations)
        forwards ? LXUtils::PlayAnimation(animation) : LXUtils::PlayAnimationBackwards(animation);
}

void TopBarView::OnBackPressed() { Service<BackButtonManager>().BackButtonPressed(); }

// Does nothing while the manager forbids closing the screen. With the more button active it opens
// that popup; otherwise AsksBeforeHome chooses between the usual back press and a direct return to
// the menu.
void TopBarView::OnHomePressed() {
    if (!Service<BackButtonManager>().CanCloseScreen())
        return;
    if (!_moreButton)
        return AsksBeforeHome ? OnBackPressed() : ReturnToMenu();
    Audio::Play("btn_main");
    PushPopup<IBoardMorePopup>("MoreButtonPopup",
                               Bind(this, [this](IBoardMorePopup& popup) { popup.Init(_homeButton->Object()); }));
}

void TopBarView::OnSettingPressed() {
    Audio::Play("btn_settings");
    PushAlone("SettingsPopup");
}

// A main menu on top is asked to go to the shop itself; elsewhere CanOpenShop must be set and Open
// must succeed. A failed try returns early, so the store isn't marked as seen and no sound plays.
void TopBarView::OnBuyButtonPressed() {
    if (auto* menu = OnTopScreen<IMainMenu>())
        menu->GoToShop(TrackingOpenSource::Shop_ButtonTopBar);
    else if (!CanOpenShop || !Service<IShop>().Open(TrackingOpenSource::Shop_ButtonTopBar))
        return;
    // Set before the refresh, which reads it to decide whether the flag may go.
    Service<PlayerModel>().StoreSown = true;
    if (_saleFlag)
        _saleFlag->Refresh();
    Audio::Play("btn_shop");
}

void TopBarView::OnBonusWordPressed() {
    PushPopup<IBonusWordsPopup>("BonusWordsPopup", Bind(this, [this](IBonusWordsPopup& popup) {
                                    // Checked when the popup is ready and not at the tap: after
                                    // two quick taps, the second finds the first popup on top and
                                    // gives up by the exception.
                                    if (OnTopScreen<IBonusWordsPopup>())
                                        throw TaskCancelledException("It was open, or on its way.");
                                    popup.Init(BaseBoard, _bonusWordsButton->Object());
                                    Audio::Play("btn_close");
                                    _onBonusWordPopupShown();
                                }));
}

void TopBarView::OnScorePressed() { ShowExplanation("Tutorials/PopupTutorialScoreVariant"); }

void TopBarView::OnEventPressed() {
    Audio::Play("btn_main");
    PushPopup<ITournamentTutorialPopup>("Tutorials/PopupTutorialTournamentVariant",
                                        [](ITournamentTutorialPopup& popup) { popup.Init(); });
}

void TopBarView::OnMultiplayerTrophiesPressed() { ShowExplanation("Tutorials/PopupTutorialMultiplayerVariant"); }

void TopBarView::OnCalendarStarsPressed() { ShowExplanation("Tutorials/PopupTutorialCalendarVariant"); }

// These return references without a check, relying on the fields being Required in VisitFields.
Button& TopBarView::BackButton() const { return *_backButton; }
Button& TopBarView::ExitButton() const { return *_exitButton; }
Button& TopBarView::HomeButton() const { return *_homeButton; }
Button& TopBarView::BonusWordsButton() const { return *_bonusWordsButton; }
Button& TopBarView::DictionaryButton() const { return *_dictionaryButton; }
Button& TopBarView::InfoButton() const { return *_infoButton; }
Button& TopBarView::ShopButton() const { return *_shopButton; }
Image& TopBarView::BonusWordsCircle() const { return *_bonusWordsCircle; }
ButterflyPointsContanier& TopBarView::ButterflyPointsContainer() const { return *_butterflyPointsContainer; }
CounterComponent& TopBarView::EventTimer() const { return *_eventTimer; }
Image& TopBarView::EventTimerBackground() const { return *_eventTimerBackground; }

// A time-limited offer shows the flag even after the store was seen. Without one, a seen store
// hides it, and an unseen store leaves it as it is.
void SaleFlagWidget::Refresh() {
    if (Service<IOfferManager>().HasTimeLimitedRunningOffer())
        Object().SetActive(true);
    else if (Service<PlayerModel>().StoreSown)
        Object().SetActive(false);
}

void SaleFlagWidget::OnEnable() {
    // The endless shaking is built once and reused when the flag is enabled again.
    if (!_shake.IsActive())
        _shake = Sequence(this)
                     .Append(Tween::ShakeRotation(Object(), _strength, _moveDuration, _vibrato, _randomness))
                     .Wait(_waitDuration)
                     .SetLoops(kForever)
                     .RestWhenLeftAlone()
                     .SetId("SaleFlag");
    _shake.Play();
    Refresh(); // the shop may have been seen from another bar
}

// --- Fields ----------------------------------------------------------------------------------------------------------

void TopBarController::VisitFields(FieldVisitor& fields) {
    fields.Required("view", _viewTemplate);
    fields.Field("showBackButton", _parts.ShowBackButton);
    fields.Field("showSettingsBisButton", _parts.ShowSettingsBisButton);
    fields.Field("showBoardTravelPoints", _parts.ShowBoardTravelPoints);
    fields.Field("showBonusWordsButton", _parts.ShowBonusWordsButton);
    fields.Field("showButterflyContainer", _parts.ShowButterflyContainer);
    fields.Field("showDictionaryButton", _parts.ShowDictionaryButton);
    fields.Field("showGold", _parts.ShowGold);
    fields.Field("showStars", _parts.ShowStars);
    fields.Field("showTravelPoints", _parts.ShowTravelPoints);
    fields.Field("showTrophies", _parts.ShowTrophies);
    fields.Field("showGems", _parts.ShowGems);
}

void TopBarView::ResourceContainer::VisitFields(FieldVisitor& fields) {
    fields.Field("type", ResourceType);
    fields.Field("extraKey", ExtraKey);
    fields.Field("updateAutomatically", UpdateAutomatically);
    fields.Required("container", Container);
    fields.Required("amount", AmountLabel);
    fields.Required("background", Background);
    fields.Required("icon", Icon);
}

void TopBarView::VisitFields(FieldVisitor& fields) {
    fields.Required("backButton", _backButton);
    fields.Required("exitButton", _exitButton);
    fields.Required("homeButton", _homeButton);
    fields.Required("homeIcon", _homeIcon);
    fields.Required("moreIcon", _moreIcon);
    fields.Required("settingsButton", _settingsButton);
    fields.Required("bonusWordsButton", _bonusWordsButton);
    fields.Required("bonusWordsCircle", _bonusWordsCircle);
    fields.Required("bonusWordsAlert", _bonusWordsAlert);
    fields.Required("dictionaryButton", _dictionaryButton);
    fields.Required("dictionaryButtonAlert", _dictionaryButtonAlert);
    fields.Required("infoButton", _infoButton);
    fields.Required("travelPointsButton", _travelPointsButton);
    fields.Required("eventsPointsButton", _eventsPointsButton);
    fields.Required("shopButton", _shopButton);
    fields.Required("shopMark", _shopMark);
    // Optional, which is why the methods test it before use.
    fields.Field("saleFlag", _saleFlag);
    fields.Required("level", _levelNumTxt);
    fields.Required("chapter", _chapterNumTxt);
    fields.Required("singleTitle", _singleTitleText);
    fields.Required("pointsBar", _butterflyPointsContainer);
    fields.Required("eventTimer", _eventTimer);
    fields.Required("eventTimerBackground", _eventTimerBackground);
    fields.Field("eventFadeDuration", _eventFadeDuration);
    fields.Required("input", _input);
    // Must include counters for an event's and the level's points and for each counter that Init
    // sets.
    fields.Required("containers", _containers);
    fields.Required("smallCoinsContainer", _smallCoinsContainer);
    fields.Field("widgetAnimations", _widgetAnimations);
    // Operations are bound by these texts, so a renamed method should keep its text.
    fields.Operation<&TopBarView::OnBackPressed>("OnBackPressed", this);
    fields.Operation<&TopBarView::OnHomePressed>("OnHomePressed", this);
    fields.Operation<&TopBarView::OnSettingPressed>("OnSettingPressed", this);
    fields.Operation<&TopBarView::OnBuyButtonPressed>("OnBuyButtonPressed", this);
    fields.Operation<&TopBarView::OnBonusWordPressed>("OnBonusWordPressed", this);
    fields.Operation<&TopBarView::OnScorePressed>("OnScorePressed", this);
    fields.Operation<&TopBarView::OnEventPressed>("OnEventPressed", this);
    fields.Operation<&TopBarView::OnMultiplayerTrophiesPressed>("OnMultiplayerTrophiesPressed", this);
    fields.Operation<&TopBarView::OnCalendarStarsPressed>("OnCalendarStarsPressed", this);
}

void SaleFlagWidget::VisitFields(FieldVisitor& fields) {
    // These values are used when OnEnable builds the shaking, so a change after that has no effect
    // on it.
    fields.Field("strength", _strength);
    fields.Field("vibrato", _vibrato);
    fields.Field("randomness", _randomness);
    fields.Field("moveDuration", _moveDuration);
    fields.Field("waitDuration", _waitDuration);
}

} // namespace Lexmoor
