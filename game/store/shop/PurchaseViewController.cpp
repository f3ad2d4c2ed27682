/*
 * Joins a screen that sells to the purchase handler: what the purchaser reports as selected goes
 * to Buy. As a screen of its own, it gets Init from its opener and hears of showing and removal
 * from the UIScreen; as a page of the menu, it gets OnPageShown and OnPageHidden instead and calls
 * Init itself. Both ways meet in OnShown and OnRemoved, which switch the top bar's shop button and
 * keep the tracking in step. Where the store can't be used, an error popup offers a restart, and
 * its removal closes the shop too.
 */
#include "game/store/shop/PurchaseViewController.h"

#include "game/contracts/Session.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/adverts/IShopAdsPopup.h"
#include "game/contracts/tutorials/Tutorials.h"
#include "game/hud/TopBarView.h"
#include "game/map/menu/MenuParts.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/model/ModelTracking.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/runtime/lifecycle/IRestarter.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/input/Initiative.h"

namespace Lexmoor {

void PurchaseViewController::OnCreate() {
    _selected = _purchaser->OnPurchaseSelected.Subscribe(Bind<&PurchaseViewController::Buy>(this));
    // Only a StoreScrollList has states to report and a resource to scroll to; with another
    // purchaser these steps fall away.
    if (auto* list = dynamic_cast<StoreScrollList*>(_purchaser.Get()))
        _stateSet = list->StoreStateSet.Subscribe(Bind<&PurchaseViewController::OnStoreStateSet>(this));
    if (auto* screen = Get<UIScreen>()) {
        screen->Shown.Add(Bind(this, [this](UIScreen&) { OnShown(); }));
        // OnRemoved goes first, so the shop button works again and the closing is tracked before
        // the opener hears of it.
        screen->Remove.Add([this](UIScreen&) {
            OnRemoved();
            _onClose();
        });
    }
}

void PurchaseViewController::Init(TrackingOpenSource openingSource, ResourceType resourceToScroll) {
    _source = openingSource;
    Service<TrackingManager>().OpenController("store", openingSource);
    // Tells OnPageShown that this opening is counted already; OnRemoved clears it for the next
    // one.
    _isSourceTracked = true;
    if (auto* list = dynamic_cast<StoreScrollList*>(_purchaser.Get()))
        list->Init(resourceToScroll);
}

void PurchaseViewController::OnStoreStateSet(StoreScrollList::StoreState state, const std::string& products) {
    const std::string screen = state == StoreScrollList::StoreState::Folded ? "folded_shop" : "unfolded_shop";
    // The exchange yields false just once, so the first report carries the opening source and
    // later ones only the state and the products.
    if (std::exchange(_isStateTracked, true))
        Service<TrackingManager>().GameShopOpen(screen, products);
    else
        Service<TrackingManager>().GameShopOpen(screen, _source, products);
}

bool PurchaseViewController::IsStoreUsable() const {
    return !IsSessionOffline() && Service<IGameProductProvider>().HasAnyProducts();
}

void PurchaseViewController::OnShown() {
    if (_topBar)
        _topBar->TopBarView().ShopButton().SetInteractable(false);
    if (IsStoreUsable()) {
        Videos().LoadRewardedVideo(AdsSource::StorePopup);
        if (dynamic_cast<StoreScrollList*>(_purchaser.Get())) // an offer's popup is no shop
            Service<ITutorialPopupsHistory>().Visit(TaughtPage::Shop);
    } else {
        ShowStoreError();
    }
}

void PurchaseViewController::OnRemoved() {
    if (_topBar)
        _topBar->TopBarView().ShopButton().SetInteractable(true);
    auto* tracking = FindService<TrackingManager>(); // gone at the program's end
    if (_offersFreeStuff && tracking)
        tracking->GameShopClosed("close_button");
    _isSourceTracked = false;
}

void PurchaseViewController::OnPageShown() {
    // The page must lie below both of these in the scene, as they are used unasked.
    auto& menu = *Object().GetInParents<PortraitMenuControl>();
    PortraitPageShop& page = *Object().GetInParents<PortraitPageShop>();
    _topBar = &menu.TopBarController();
    // The page's source and resource count for one visit: they are taken out, and the defaults put
    // in their place, so the next visit does not inherit them. A second showing without a hiding
    // between is not tracked as another opening.
    if (!_isSourceTracked)
        Init(std::exchange(page.OpenSource, TrackingOpenSource::Shop_BottomBar),
             std::exchange(page.ResourceToScroll, ResourceType::NONE));
    // While the store can't be used, SkipsError flips at each showing. Starting from false, the
    // first shows the error and leaves true, the second stays silent and leaves false, and the
    // third shows it again.
    if (IsStoreUsable()) {
        OnShown();
        if (auto* list = dynamic_cast<StoreScrollList*>(_purchaser.Get()))
            list->RetrieveDataAndUpdate();
    } else if (!std::exchange(page.SkipsError, !page.SkipsError)) {
        ShowStoreError();
    }
}

void PurchaseViewController::OnPageHidden() { OnRemoved(); }

void PurchaseViewController::ShowStoreError() {
    ConfirmationPopupController::SpawnPopup(Bind(this, [this](ConfirmationPopupController& popup) {
        const auto restart = [this] {
            // Close reads this when the popup goes, and then offers no free stuff on top of a
            // restart.
            _isRestarting = true;
            Service<IGameRestartTracker>().TrackGameRestart("store");
            Service<AppEvents::IRestarter>().RestartGame();
        };
        popup
            .SetTitleAndDescription("shop_error_title", IsSessionOffline() ? "shop_error_message_restart"
                                                                           : "shop_error_billing_message_restart")
            .SetRedConfirmButton()
            .SetConfirmationCallback(Bind(this, restart), "shop_error_restart_btn");
        // Holds for every way in which the popup is removed, not only for its button.
        popup.Get<UIScreen>()->Remove.Add(Bind(this, [this](UIScreen&) {
            if (FindService<TrackingManager>()) // else the program ends, and all its screens
                Close();
        }));
    }));
}

void PurchaseViewController::Close() {
    Audio::Play("btn_close");
    // A page of the menu has no screen of its own to pop, but goes on to the offer below.
    if (Get<UIScreen>())
        PopPopup(*this);
    if (!_offersFreeStuff || _isRestarting || IsSessionOffline())
        return;
    // Lives until the function ends, so that it covers the opening of the popup.
    const auto initiative = Initiative::OfGame(); // the tap was meant for the shop
    OpenFreeStuff();
}

void PurchaseViewController::OpenFreeStuff() {
    // Checked here and not in Close, because the layout can call this operation directly.
    if (!Service<IAdsGlobals>().GetAdsGlobal("rewarded_videos_store_popup_enabled").AsValue().ToBool())
        return;
    Audio::Play("btn_main");
    PushPopup<IShopAdsPopup>(IShopAdsPopup::kTemplate,
                             [](IShopAdsPopup& popup) { popup.InitWithSource(AdsSource::StorePopup); });
}

void PurchaseViewController::Buy(const StoreItemProductData& product) {
    // The session may have gone offline since the shop was shown, so the state is asked again at
    // each choice.
    if (!IsStoreUsable())
        return ShowStoreError();
    // A null seller means that no screen is to be replaced. That is so with keepOnPurchase, and
    // also for a page without a UIScreen.
    Service<IGameStorePurchaseHandler>().StartPurchase(product.Item, GameStoreTrackingSource::StorePopup, {},
                                                       _keepOnPurchase ? nullptr : Get<UIScreen>());
}

void PurchaseViewController::VisitFields(FieldVisitor& fields) {
    // The top bar may stay unset, since its users check it and OnPageShown fills it from the menu.
    // OnCreate subscribes to the purchaser without a check, hence it is required.
    fields.Field("topBar", _topBar);
    fields.Required("purchaser", _purchaser);
    fields.Field("keepOnPurchase", _keepOnPurchase);
    fields.Field("offersFreeStuff", _offersFreeStuff);
    fields.Operation<&PurchaseViewController::Close>("Close", this);
    fields.Operation<&PurchaseViewController::OpenFreeStuff>("OpenFreeStuff", this);
    fields.Operation<&PurchaseViewController::OnPageShown>("OnPageShown", this);
    fields.Operation<&PurchaseViewController::OnPageHidden>("OnPageHidden", this);
}

} // namespace Lexmoor
