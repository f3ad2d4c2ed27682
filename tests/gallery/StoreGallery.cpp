// The shop and what it offers by itself.

#include "game/board/firefly/FireflyBoardWidgetController.h"
#include "game/map/page/SagaMapPage.h"
#include "game/store/offers/OfferPopups.h"
#include "game/store/subscriptions/SubscriptionPopups.h"
#include "game/ui/popups/Popups.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/store/StoreTest.h"

namespace Lexmoor {
namespace {

// The tests open the map at a level, let the products be reported, and then look at the shop or
// push offers by hand. LeaveOffers sits between the two where popups that open by themselves would
// otherwise get into the pictures.
class Store : public Gallery<StoreTest> {
protected:
    // Ends the game while the fixture's bases are still whole, since they are destroyed only after
    // this body has run.
    ~Store() override { End(); }

    /// What ships decides what pops up by itself.
    void LeaveOffers() {
        // The products come first, then 240 frames in which offers can appear; closing popups any
        // earlier would miss the late ones.
        FakePurchases::ReportProducts();
        Play("frames 240");
        // Stops as soon as the map is alone in front. With two popups it presses Escape twice, and
        // the third check ends the loop. The limit of five keeps a popup that ignores Escape from
        // hanging the test.
        for (int popups = 0; popups < 5 && !SagaMapPage::IsAloneInFront(); ++popups)
            Play("key Escape\nframes 90");
    }
};

TEST_F(Store, Shop) {
    OpenMapAt(80); // from then on it sells everything
    LeaveOffers();
    Look("button-on-map");
    Play("tap shop_tab\nwait ShopPage\nframes 30");
    Look("folded", 1);
    Play("tap unfold\nframes 30");
    Look("all", 1);
    Play("scroll view -2\nframes 40");
    Look("packs");
    Play("scroll view -13\nframes 40");
    Look("the-rest", 1);
    // Opened through the service and not by the tab, the shop comes as StoreScreen in front of the
    // game instead of as ShopPage.
    Service<IShop>().Open(TrackingOpenSource::Shop_ButtonPowerUp);
    Play("wait StoreScreen\nframes 30");
    Look("over-the-game");
}

TEST_F(Store, Tutorial) {
    // Only the map's tutorial is finished, which leaves the shop's own still to be shown.
    GivePlayer(R"({"tutorial": {"finished_tutorials": ["saga_map_tutorial"]}})");
    OpenMapAt(14);
    FakePurchases::ReportProducts();
    Play("tap settings\nwait SettingsPopup\nframes 20\nkey Escape\ngone SettingsPopup\nframes 60");
    Look("tutorial", 1);
    Play("tap shop_tab\nwait ShopPage");
}

TEST_F(Store, Subscription) {
    OpenMapAt(20);
    // The popup needs a product before it is shown, so one is made by hand with its price both as
    // a number and as text.
    PushPopup<SubscriptionsReminderPopup>("SubscriptionsReminderPopup", [](SubscriptionsReminderPopup& popup) {
        StoreItemProductData product;
        product.IapProduct = FakePurchases::ProductOf("friend", "4.99", "$4.99");
        popup.Init(product, TrackingOpenSource::SubscriptionsPopup_Reminder);
    });
    LookAndClose("reminder");
    for (const std::string popup : {"SubscriptionsRewardPopup", "SubscriptionsDailyRewardPopup"}) {
        PushPopup(popup);
        LookAndClose(popup);
    }
}

TEST_F(Store, ButtonOnBoard) {
    OpenMapAt(30);
    LeaveOffers();
    Play("tap play");
    // Tapping play only starts the change to the board; the wheel tells that the board is there to
    // be pictured.
    WaitForWheel();
    Look("board", 1);
}

TEST_F(Store, Popups) {
    OpenMapAt(30);
    LeaveOffers();
    const auto& products = Service<IGameProductProvider>();
    // The provider has to know each id, because the result of Find is dereferenced. The id also
    // ends up in the picture's name, as in "offer-601".
    for (const int itemId : {601, 603, 604}) {
        TimedOfferPopup::Open(*products.Find(itemId), TrackingOpenSource::OfferPopup_OpenMap, "map");
        Play("wait OfferPopup\nframes 40");
        LookAndClose("offer-" + std::to_string(itemId));
    }
    // Init runs on the new popup and gives it the content; the wait that follows leaves it 40
    // frames to finish appearing.
    PushPopup<MultiPackPopup>(MultiPackPopup::kTemplate, [](MultiPackPopup& popup) {
        popup.Init(TrackingOpenSource::OfferPopup_OpenEvent, Service<StoreModel>().GetMultiPackPopup("boosters"));
    });
    Play("wait MultiPackPopup\nframes 40");
    LookAndClose("boosters");
    PushPopup<IFireflyOfferPopup>(IFireflyOfferPopup::kTemplate, [](IFireflyOfferPopup& popup) {
        popup.Init(TrackingOpenSource::FireflyPopup_ButtonLevel, {}, {});
    });
    Play("wait FireflyOfferPopup\nframes 40");
    LookAndClose("fireflies");
}

} // namespace
} // namespace Lexmoor
