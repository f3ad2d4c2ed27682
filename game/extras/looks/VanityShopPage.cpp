/*
 * Runs the menu's page of looks, from the tabs and section buttons to the flight of a bought item
 * into the collection. A change of tab or section selects the section in a display area, then
 * builds fresh rows from `VanityManager` and hands them to that area's list. `_section` says which
 * of the two areas is meant, and the areas remember their own menu section. Buying goes through
 * popups whose follow-ups wait until the popup has closed; a bought item then flies to the
 * collection's badge, and its arrival opens that tab. `OnPageShown` has to run before code that
 * touches `_topBar`.
 */
#include "game/extras/looks/VanityShopPage.h"

#include "game/contracts/store/Store.h"
#include "game/contracts/tutorials/Tutorials.h"
#include "game/extras/looks/VanityItemCell.h"
#include "game/extras/looks/VanityLists.h"
#include "game/extras/looks/VanityPopups.h"
#include "game/map/menu/MenuParts.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/Costs.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/gestures/StaticBlurredImage.h"
#include "framework/ui/screens/canvas/IUIInteractionBlocker.h"
#include "framework/ui/tutorials/ITutorialManager.h"

#include "engine/animation/Tween.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

using UnlockTypes = VanityItem::UnlockTypes;

constexpr float kBackgroundFade = 0.4f;

} // namespace

// --- The sections ----------------------------------------------------------------------------------------------------

void VanityStoreMenuViewController::UpdateView(VanityMenuSection currentSection, const VanityItem* newItem) {
    // `newItem` may be null, which clears the badge. Since one item is passed for the whole menu,
    // the badge marks the section that holds this item's type, even if other sections have
    // something new too.
    _menuActive->SetActive(currentSection == _menuSection);
    _menuInactive->SetActive(currentSection != _menuSection);
    _newBadge->SetActive(newItem && std::ranges::count(VanityConfig::TypesOf(_menuSection), newItem->Type()) > 0);
}

void VanityStoreMenuViewController::VisitFields(FieldVisitor& fields) {
    fields.Field("section", _menuSection);
    fields.Required("active", _menuActive);
    fields.Required("inactive", _menuInactive);
    fields.Required("newBadge", _newBadge);
}

// Chooses between two lists as well as the section: with two or more sections the menu and its
// list show, with one or none the list without a menu. `List` relies on that choice, so this comes
// before `SetItems`. An empty `enabledSections` counts the wanted section as enabled, which keeps
// `front` from being called on an empty vector.
void VanityDisplayAreaViewController::SetMenu(const std::vector<VanityMenuSection>& enabledSections,
                                              VanityMenuSection wanted) {
    for (const auto& button : _menuViewControllers)
        button->Object().SetActive(std::ranges::count(enabledSections, button->MenuSection()) > 0);
    const bool hasMenu = enabledSections.size() > 1;
    _menu->SetActive(hasMenu);
    _scrollList->Object().SetActive(hasMenu);
    _noMenuScrollList->Object().SetActive(!hasMenu);
    const bool isEnabled = enabledSections.empty() || std::ranges::count(enabledSections, wanted) > 0;
    SetMenuSelection(isEnabled ? wanted : enabledSections.front());
}

// Changes the selection and the buttons, but neither fills the list nor raises `OnMenuChange`; the
// caller follows with the items.
void VanityDisplayAreaViewController::SetMenuSelection(VanityMenuSection menuSection) {
    _menuSection = menuSection;
    const VanityItem* newItem = Service<VanityManager>().FirstNewItem();
    for (const auto& button : _menuViewControllers)
        button->UpdateView(_menuSection, newItem);
}

// The menu's active flag doubles as the record of which list is in use.
VanityGroupScrollList& VanityDisplayAreaViewController::List() const {
    return _menu->IsActive() ? *_scrollList : *_noMenuScrollList;
}

void VanityDisplayAreaViewController::SetItems(std::vector<VanityGroupCellData> items) {
    List().SetItems(std::move(items));
}

void VanityDisplayAreaViewController::GoToTop() { List().JumpTo(0); }

void VanityDisplayAreaViewController::OnClickMenu(VanityMenuSection menuSection) {
    Audio::Play("btn_close");
    // The area doesn't select anything itself. The page hears the event, sets the selection and
    // loads the items.
    OnMenuChange(menuSection);
}

void VanityDisplayAreaViewController::VisitFields(FieldVisitor& fields) {
    fields.Required("buttons", _menuViewControllers);
    fields.Required("menu", _menu);
    fields.Required("list", _scrollList);
    fields.Required("listWithoutMenu", _noMenuScrollList);
    fields.Operation<&VanityDisplayAreaViewController::OnClickMenu>("OnClickMenu", this);
}

// --- The page --------------------------------------------------------------------------------------------------------

void VanityShopPage::OnCreate() {
    // Both areas share one handler, which acts on the area of the current `_section`.
    for (const Section section : {Section::Store, Section::Collection})
        AreaOf(section).OnMenuChange.Add(Bind<&VanityShopPage::OnMenuChange>(this));
    _travelingVanityItem->TravelController().OnArrivalEnd.Add(Bind<&VanityShopPage::OnPurchaseArrived>(this));
    if (auto* menu = Object().GetInParents<UIScreen>())
        menu->Uncovered.Add(Bind(this, [this](UIScreen&) { // the shop above it may have brought something
            // `_topBar` is set by `OnPageShown`, so a null one means that the page hasn't been
            // shown yet. The list isn't sent to its top here, unlike after a change of section.
            if (Object().IsActiveInHierarchy() && _topBar)
                ShowItems();
        }));
}

void VanityShopPage::OnPageShown() {
    Log::b("[VanityScreenController] Init");
    VanityTrackingManager::ScreenOpen(TrackingOpenSource::VanityShop_BottomBar);
    Service<TrackingManager>().GameShopOpen("vanity", TrackingOpenSource::VanityShop_BottomBar, "");
    auto& cosmetics = Service<VanityManager>();
    // Comes before a section is drawn, because drawing one asks the manager for its first new
    // item.
    cosmetics.InitialFillSeenItems();

    _topBar = &Object().GetInParents<PortraitMenuControl>()->TopBarController();
    Button& info = _topBar->TopBarView().InfoButton();
    // The button belongs to the menu's top bar and outlives a visit. Without the removal each
    // visit would add a handler, and the third tap on the page would push three popups.
    info.clicked.RemoveAll();
    info.clicked.Add([] { PushPopup(VanityTutorialPopupController::kTemplate); });
    info.Object().SetActive(true);

    auto& page = *Object().GetInParents<PortraitPageVanityShop>();
    // The wishes left on the menu page are taken out as they are read, so they hold for one visit.
    const auto wanted = std::exchange(page.Section, std::nullopt);
    // The wish is stored in the area that was open last, because `ShowSection` takes the wanted
    // section from the area it leaves.
    if (wanted)
        AreaOf(_section).SetMenuSelection(*wanted);
    const bool wantsCollection = std::exchange(page.ShowCollectionNextTime, false);
    if (wantsCollection) {
        _blockTutorialPopup = true;
        SetTravelPointsShown(false);
    }
    // The collection also opens when the store has nothing left to sell in the wanted section.
    // With no wish it is `Tiles` that is checked, not the section remembered from the last visit.
    if (wantsCollection || VanityShopRows(cosmetics).IsSoldOut(wanted.value_or(VanityMenuSection::Tiles)))
        ShowCollection();
    else
        ShowStore();
}

void VanityShopPage::OnPageHidden() {
    Log::b("[VanityScreenController] OnDisappeared");
    Service<TrackingManager>().GameShopClosed("close_button");
    // The page can be hidden without having been shown, and then there is no top bar to put back.
    if (!_topBar)
        return;
    _topBar->TopBarView().InfoButton().Object().SetActive(false);
    if (_hidesTravelPoints)
        SetTravelPointsShown(true);
}

// `_hidesTravelPoints` changes only when this call really switches the container. If it was hidden
// already, the flag stays false and `OnPageHidden` won't show what something else had hidden.
void VanityShopPage::SetTravelPointsShown(bool isShown) {
    const auto* points = _topBar->TopBarView().GetResourceContainer(ResourceType::TRAVEL_POINTS);
    if (!points || points->IsActive() == isShown)
        return;
    points->SetActive(isShown);
    _hidesTravelPoints = !isShown;
}

VanityDisplayAreaViewController& VanityShopPage::AreaOf(Section section) const {
    return section == Section::Store ? *_storeArea : *_collectionArea;
}

void VanityShopPage::ShowSection(Section section) {
    Audio::Play("btn_close");
    // The exchange returns the tab being left while it sets the new one, so the menu section moves
    // across: from section A of the store to section A of the collection, or to the first enabled
    // one there. `AreaOf(_section)` means the new tab from here on.
    const VanityMenuSection wanted = AreaOf(std::exchange(_section, section)).MenuSection();
    const VanityConfig& config = Service<VanityManager>().Config;
    AreaOf(section).SetMenu(section == Section::Store ? config.EnabledStoreSections : config.EnabledCollectionSections,
                            wanted);
    // Fills the list that `SetMenu` has just chosen, so the jump to the top has to come after it.
    RefreshView();
    AreaOf(section).GoToTop();
}

void VanityShopPage::OnMenuChange(VanityMenuSection menuSection) {
    AreaOf(_section).SetMenuSelection(menuSection);
    ShowItems();
    AreaOf(_section).GoToTop();
}

// Builds the rows anew at each call, for the area's current menu section. That section must be set
// first.
void VanityShopPage::ShowItems() {
    const VanityShopRows rows(Service<VanityManager>());
    VanityDisplayAreaViewController& area = AreaOf(_section);
    area.SetItems(_section == Section::Store ? rows.Store(area.MenuSection()) : rows.Collection(area.MenuSection()));
}

// Brings the page in line with the feature's state and the current tab. While the feature is
// locked it stops after the text with the needed level: no items are loaded, no visit is noted and
// no tutorial is offered.
void VanityShopPage::RefreshView() {
    const auto& status = Service<VanityFeatureStatus>();
    const bool isUnlocked = status.Active(), isStore = _section == Section::Store;
    _lockState->SetActive(!isUnlocked);
    _unlockState->SetActive(isUnlocked);
    if (!isUnlocked) {
        // The parameters are cleared first, since the text is read back from the label and would
        // gather another level at each refresh.
        LocalizeTextKey text = _lockText->GetLocalizedTextKey();
        return _lockText->SetLocalizedTextKey(text.ClearParams().AddParamValue(status.MinLevel()));
    }
    Service<ITutorialPopupsHistory>().Visit(TaughtPage::Looks);
    _storeDiscountIcon->SetActive(Service<ISubscriptions>().IsSubscriptionActive());
    _storeArea->Object().SetActive(isStore);
    _collectionArea->Object().SetActive(!isStore);
    _storeTabActive->SetActive(isStore);
    _storeTabInactive->SetActive(!isStore);
    _collectionTabActive->SetActive(!isStore);
    _collectionTabInactive->SetActive(isStore);
    // Hiding the badge doesn't take away its transform, which `PlayPurchaseAnimation` uses as the
    // end of the flight.
    _collectionNewBadge->SetActive(false);
    ShowItems();
    CheckTutorialPopup();
}

// Once one of the first conditions holds, the block stays for the life of this page object. A
// tutorial that happens to be active at one refresh therefore keeps the popup away from later ones
// too.
void VanityShopPage::CheckTutorialPopup() {
    if (_blockTutorialPopup || Service<Tutorial::ITutorialManager>().HasActive() ||
        !Service<VanityManager>().Config.ShowTutorialPopup()) {
        _blockTutorialPopup = true;
        return;
    }
    auto& history = Service<ITutorialPopupsHistory>();
    if (history.HasVisitedPopup(VanityTutorialPopupController::HistoryId))
        return;
    // Noted before the popup is pushed, so a refresh while it is open doesn't push another.
    history.VisitPopup(VanityTutorialPopupController::HistoryId);
    PushPopup(VanityTutorialPopupController::kTemplate);
}

// Crossfades with two images: the former one takes over the present texture and stays visible
// below, while `_background` becomes transparent and fades in over 0.4 s with the new one. An
// empty image name leaves the page as it is.
void VanityShopPage::ChangeBackgroundWorld(const CustomBackground& background) {
    if (background.Image.empty())
        return;
    _backgroundFade.Kill(); // its end would take away what lies below
    _formerBackground->SetTexture(_background->GetTexture());
    // On the first change there may be no texture to keep, and the lower image stays off.
    _formerBackground->SetEnabled(_background->GetTexture() != nullptr);
    _background->SetAlpha(0);
    const Callback<> fadeIn = Bind(this, [this] {
        _backgroundFade =
            Tween::FadeTo(_background, 1, kBackgroundFade).OnComplete([this] { _formerBackground->SetEnabled(false); });
    });
    // The blur works on the loaded texture, so it waits for the load to succeed.
    const Callback<> show = Bind(this, [this, fadeIn] {
        _background->SetEnabled(true);
        _background->ApplyBlur();
        fadeIn();
    });
    // A failed load fades in too; otherwise `_background` would stay at alpha 0.
    TextureLoadManager::LoadTexture(background.Image, *_background, {.OnSuccess = show, .OnError = fadeIn});
}

// --- Buying ----------------------------------------------------------------------------------------------------------

void VanityShopPage::DisplayPurchaseConfirmationPopup(std::shared_ptr<const VanityItem> item) {
    PushPopup<VanityConfirmationPopupController>(
        VanityConfirmationPopupController::kTemplate,
        Bind(this, [this, item](VanityConfirmationPopupController& popup) {
            // `popup` is captured by reference, which holds because the popup itself makes this
            // call while it is open.
            popup.Init(item, Bind(this, [this, item, &popup] { TryPurchase(item, popup); }));
        }));
}

// Runs for a purchase and for each watched video alike. The manager's answer decides between the
// flight and the failure path, and both wait until the popup has gone.
void VanityShopPage::TryPurchase(std::shared_ptr<const VanityItem> item, VanityConfirmationPopupController& popup) {
    // Place and size are copied now, as the popup's picture will be gone by the time the flight
    // starts. Nothing plays yet, so a failed purchase needs no undoing.
    SetupPurchaseAnimation(*item, popup.Picture());
    const Ref<UIScreen> asked = popup.Get<UIScreen>();
    const auto onBought = [this, asked] { AfterClosing(asked, Bind<&VanityShopPage::PlayPurchaseAnimation>(this)); };
    const auto onFailed = [this, asked, item] {
        AfterClosing(asked, Bind(this, [this, item] {
                         // The player lacks coins, or needs to watch another video.
                         if (item->UnlockType == UnlockTypes::UnlockByPurchase)
                             Service<IShop>().Open(TrackingOpenSource::Shop_VanityItem);
                         else
                             RefreshView();
                     }));
    };
    Service<VanityManager>().Purchase(*item, VanityTrackingRewardSource::PURCHASE, Bind(this, onBought),
                                      Bind(this, onFailed));
}

void VanityShopPage::OnUnlockByPiecesClick(std::shared_ptr<const VanityItem> item, SceneObject& cell) {
    auto& cosmetics = Service<VanityManager>();
    // A result that tests true means that pieces are lacking, despite the name of the call.
    if (cosmetics.GetPurchaseCost(*item)->CheckEnoughResources(Service<PlayerModel>()))
        return DisplayPurchaseConfirmationPopup(item); // which tells where pieces are found
    // Here the item is still locked when the popup opens, and the popup does the purchase after a
    // video. With no target it shrinks back into the cell.
    if (cosmetics.Config.WatchVideoToUnlockByPieces())
        return ShowUnlocked(item, cell, nullptr);
    // The purchase comes first, so that the popup finds the item unlocked and offers to put it on.
    cosmetics.Purchase(*item, VanityTrackingRewardSource::PURCHASE);
    ShowUnlocked(item, cell, _collectionNewBadge);
}

void VanityShopPage::ShowUnlocked(std::shared_ptr<const VanityItem> item, SceneObject& cell, SceneObject* target) {
    // The refresh follows the popup's removal however it ended, since the item may be owned or its
    // pieces lost by then.
    VanityItemUnlockPopupController::Open(item, cell, target, Bind<&VanityShopPage::RefreshView>(this));
}

void VanityShopPage::SetupPurchaseAnimation(const VanityItem& item, const Transform& origin) {
    _purchaseFx->GetTransform().SetPosition(origin.Position());
    _travelingVanityItem->Setup(item, origin);
}

void VanityShopPage::PlayPurchaseAnimation() {
    Audio::Play("sfx_positive");
    // Switching it off and on restarts the effect, which may still be active from an earlier
    // purchase.
    _purchaseFx->SetActive(false);
    _purchaseFx->SetActive(true);
    // The flight ends in `OnPurchaseArrived`, which opens the collection; until then the refreshed
    // store stays in view.
    _travelingVanityItem->TravelTo(_collectionNewBadge->GetTransform().Position(), false);
    RefreshView();
}

void VanityShopPage::OnPurchaseArrived() {
    ShowCollection();
    // A tap that is on its way to another item of the store would put on one of these.
    Service<UI::IUIInteractionBlocker>().SetEnabledFor(true, 0.4f);
}

void TravelingVanityItem::Setup(const VanityItem& item, const Transform& origin) {
    // The flying item takes the place and size of the popup's picture, so that it seems to leave
    // from there.
    GetTransform().SetPosition(origin.Position());
    SetupSizes(origin);
    ShowVanityItem(item, *_image, false);
}

void TravelingVanityItem::OnAppearStart(float animTime) {
    // The end of the previous flight switched the image off.
    _image->Object().SetActive(true);
    Tween::ScaleTo(_image, 1, animTime).From(0.8f).SetEase(Ease::OutBack);
}

void TravelingVanityItem::OnTravelEnd() {
    constexpr float kEndParticlesLifeTime = 1;
    InvokeOnComplete();
    _image->Object().SetActive(false);
    // The effect is created under the parent rather than under this object, which goes on to its
    // next flight. It may come back null and is then left out.
    if (SceneObject* fx =
            TransformFxExtension::InstantiateFx(Object().Parent(), _arrivalFxTemplate, kEndParticlesLifeTime))
        fx->GetTransform().SetPosition(GetTransform().Position());
    Audio::Play("sfx_hint_letter_placed");
    if (_activateOnTravelEnd)
        _activateOnTravelEnd->SetActive(true);
}

// The two entries read by `Field` rather than `Required` are those that `OnTravelEnd` can do
// without.
void TravelingVanityItem::VisitFields(FieldVisitor& fields) {
    fields.Field("arrivalFx", _arrivalFxTemplate);
    fields.Required("image", _image);
    fields.Field("activateOnTravelEnd", _activateOnTravelEnd);
    TravelingScalingElement::VisitFields(fields);
}

void VanityShopPage::VisitFields(FieldVisitor& fields) {
    fields.Required("collectionArea", _collectionArea);
    fields.Required("storeArea", _storeArea);
    fields.Required("storeTabActive", _storeTabActive);
    fields.Required("storeTabInactive", _storeTabInactive);
    fields.Required("collectionTabActive", _collectionTabActive);
    fields.Required("collectionTabInactive", _collectionTabInactive);
    fields.Required("storeDiscountIcon", _storeDiscountIcon);
    fields.Required("travelingItem", _travelingVanityItem);
    fields.Required("collectionNewBadge", _collectionNewBadge);
    fields.Required("purchaseFx", _purchaseFx);
    fields.Required("lockState", _lockState);
    fields.Required("unlockState", _unlockState);
    fields.Required("lockText", _lockText);
    fields.Required("background", _background);
    fields.Required("formerBackground", _formerBackground);
    // These strings are apart from the methods' names: renaming a method leaves whatever calls it
    // by string untouched.
    fields.Operation<&VanityShopPage::OnPageShown>("OnPageShown", this);
    fields.Operation<&VanityShopPage::OnPageHidden>("OnPageHidden", this);
    fields.Operation<&VanityShopPage::ShowStore>("ShowStore", this);
    fields.Operation<&VanityShopPage::ShowCollection>("ShowCollection", this);
}

bool VanityShopAlertController::MustDisplayAlertIcon() const { return Service<VanityFeatureStatus>().NewBadge(); }
// Asks the same status as `RefreshView`, so the menu's button and the page agree on whether the
// feature is locked.
bool VanityShopButtonLockController::IsUnlocked() const { return Service<VanityFeatureStatus>().Active(); }

} // namespace Lexmoor
