/*
 * Plays through the page where looks are bought, won and worn, and checks coins, items, worn looks
 * and pictures afterwards. Most tests open the map at a level, go to the page, tap an item and
 * then deal with the popup it raises. Others ask the row builder or the manager directly, without
 * the page. Player data and config are given before the map is opened, while resources, the date
 * and videos are also changed later, to see whether what is already open follows. A second fixture
 * covers the pieces of tiles that are drawn from rewards.
 */
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardBackgroundLoader.h"
#include "game/extras/looks/VanityItemCell.h"
#include "game/extras/looks/VanityLists.h"
#include "game/extras/looks/VanityPopups.h"
#include "game/extras/looks/VanityShopPage.h"
#include "game/extras/looks/VanityShopRows.h"
#include "game/features/gacha/GachaPoolPopup.h"
#include "game/map/menu/MenuParts.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tutorials/progress/TutorialProgress.h"
#include "game/ui/loading/SkeletalLoader.h"
#include "tests/game/extras/looks/Looks.h"
#include "tests/game/store/Shop.h"
#include "tests/game/store/StoreTest.h"

#include "framework/ui/tutorials/ITutorialManager.h"

#include "engine/assets/Template.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/RawImage.h"
#include "engine/ui/controls/Button.h"

#include <gmock/gmock.h>

namespace Lexmoor {
namespace {

using testing::HasSubstr;

/// Signed in to an account whose picture comes when the test says so.
struct Account : Object, IGameSocialUserManager, IFacebookConnectionController {
    SocialData* LocalPlayerSocialData() override { return nullptr; }
    void SaveSocialData() override {}
    void CampaignLanguageChanged(const std::string&) override {}
    bool IsPlayerInLevel(int, const std::string&) override { return false; }
    const SocialData* TryGetSocialData(int, const std::string&) override { return nullptr; }
    bool ShouldDisplayUserName() const override { return false; }
    std::string GetUserName(int, const std::string&, bool) override { return ""; }
    std::string GetFakeUserName(int) override { return ""; }
    void LoadUserImage(int, const std::string&, UserImageCallback onLoaded, bool) override {
        // The request is only kept, so a test decides when the picture arrives and what the cell
        // shows by then.
        Waiting.push_back(std::move(onLoaded));
    }
    // Drops whatever waits, without looking at which callback is meant.
    void CancelLoadUserImage(int, const UserImageCallback&) override { Waiting.clear(); }
    bool IsConnected() const override { return true; }
    bool HasConnectedBefore() const override { return true; }

    void Send() {
        // The list is emptied before the first call. A callback that asks for a picture again then
        // adds to a fresh list instead of changing the one being walked.
        for (const auto& onLoaded : std::exchange(Waiting, {}))
            onLoaded(Texture::FromPixels(1, 1, {{255, 0, 0, 255}}));
    }

    std::vector<UserImageCallback> Waiting;
};

class LooksTest : public StoreTest {
protected:
    LooksTest() {
        GiveService<IRewardedAdsManager, IVideoAdsPlacements, IAdsGlobals>(_videos);
        GiveConfig(kShop);
        GiveConfig(kLooks);
        SwitchOn("vanity");
        // The visited popup keeps the page's explanation from covering the first visit. The 1500
        // coins are the purse that later tests compare with.
        GivePlayer(
            R"({"resources": {"gold": 1500}, "tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_vanity_tutorial_popup"}]}})");
        // Falls into the spring season, which gives way to summer on 1 June.
        SetDate("2027-04-10T12:00");
    }
    // Members are destroyed before the base class is, so the game has to end here, while _videos
    // still exists.
    ~LooksTest() override { End(); }

    void OpenLooksAt(int level) {
        OpenMapAt(level);
        OpenLooks();
    }
    // Waiting for a price makes sure that the store's rows have been filled, not just that the
    // page is there.
    void OpenLooks() { Play("tap looks_tab\nwait VanityShopPage/rows/price\nframes 30"); }

    static VanityManager& Cosmetics() { return Service<VanityManager>(); }
    // The id must exist in the config, since the result of the search is dereferenced unchecked.
    static const VanityItem& Item(const std::string& id) { return *Cosmetics().Config.AllVanityItems.Find(id); }
    /// Wherever in the list it is.
    void Tap(const std::string& id) {
        // A recycling list has objects only for the rows near its view, so the item may not exist
        // yet. The list jumps on row by row until it shows, and stays put if it already does.
        auto& list = *FindByPath("VanityShopPage/list").at(0)->Get<RecyclingList>();
        for (int row = 0; row < list.Count() && !IsShown(id); ++row)
            list.JumpTo(row);
        // Sent to the cell itself, so it works even where the cell is partly covered or outside
        // the view.
        FindByPath(id).at(0)->Send("OnItemClick");
        PlayFor(0.5);
    }

    Tests::FakeRewardedAds _videos;
};

/// The rows as text: a title's key, or the ids of the items.
std::string Describe(const VanityShopRows::Rows& rows) {
    // Each row ends in a bar. A group with two items gives "spring_2027: tile_blossom
    // tile_painted_egg | ", a bare title gives "vanity_title_other_tile_store| " with no blank
    // before the bar.
    std::string text;
    for (const VanityGroupCellData& row : rows) {
        text += row.Group ? row.Group->Id + ": " : row.Title;
        for (const VanityListCellData& cell : row.Items)
            text += cell.Item->Id + " ";
        text += "| ";
    }
    return text;
}

TEST_F(LooksTest, EachKindIsBoughtAndWornOnBoardAndMapAlsoAfterARestart) {
    GivePlayer(R"({"resources": {"gold": 10000}})");
    OpenLooksAt(30);
    EXPECT_EQ(analytics.Last("vanity.screen_open")["vanity"]["source"], "VANITY_SHOP__BOTTOM_BAR");
    // A wheel and a background share one section but are worn together, as are the two costumes,
    // which belong to different characters. All six must be active at the end.
    const std::vector<std::pair<std::string, std::string>> looks{{"tiles", "tile_kitten"},
                                                                 {"backgrounds", "wheel_vinyl"},
                                                                 {"backgrounds", "background_coral_reef"},
                                                                 {"avatars", "avatar_dragon"},
                                                                 {"costumes", "costume_squirrel_aviator"},
                                                                 {"costumes", "costume_rediz_musketeer"}};
    for (const auto& [section, id] : looks) {
        // The purchase before has left the page in the collection, so each round first goes back
        // to the store.
        Play("tap store_tab\nframes 10\ntap VanityShopPage/menu/" + section + "\nframes 10");
        Tap(id);
        Play("wait ConfirmationImagePopup_VanityVariant\nframes 20\ntap pay\n"
             "gone ConfirmationImagePopup_VanityVariant\nwait VanityShopPage/collection/list\nframes 20");
        Tap(id); // it has flown into the collection, which has opened
    }
    // The six prices add up to 7200, which leaves 2800. The second tap on each item only puts it
    // on and must cost nothing.
    EXPECT_EQ(Owned("gold"), 10000 - 800 - 1000 - 1000 - 400 - 2000 - 2000);

    // From here on the looks come from what was saved.
    Reopen();
    WaitForMap();
    for (const auto& [section, id] : looks)
        EXPECT_TRUE(Cosmetics().IsActive(Item(id))) << id;
    EXPECT_EQ(Map().CurrentBackground()->Name(), "backgrounds/coral_reef");
    Play("tap play");
    WaitForWheel();
    EXPECT_EQ(Scene().Board().Config.CustomTile->ImageFilled, "tiles/kitten");
    EXPECT_EQ(Scene().Board().Config.CustomWheel->ImageWheel, "wheels/vinyl");
    EXPECT_EQ(Scene().BackgroundLoader().CurrentBackground()->Name(), "backgrounds/coral_reef");
}

TEST_F(LooksTest, ACostumeThatTheSeasonCoversIsPutOnWithOneTap) {
    // The season runs until 2030, well past the test's date, and brings a look for the piggy
    // alone.
    GiveConfig(R"({"liveops_skin": {"liveops_skin": [{"id": "spring", "rules": {"end_time": {"timestamp": 1903859200}},
        "piggy": {"json": "seasons/piggy_spring", "atlas": "seasons/piggy_spring", "textures": ["piggy"]}}]}})");
    GivePlayer(R"({"resources": {"costume_piggy_hero": 1, "costume_squirrel_aviator": 1},
        "vanity": {"piggy_costume": "costume_piggy_hero", "squirrel_costume": "costume_squirrel_aviator"}})");
    OpenLooksAt(30);
    EXPECT_TRUE(Cosmetics().IsActive(Item("costume_squirrel_aviator"))) << "the season has none for it";
    // The costume is saved as worn, yet the season's look goes before it.
    EXPECT_FALSE(Cosmetics().IsActive(Item("costume_piggy_hero")));
    Play("tap collection_tab\nframes 20\ntap VanityShopPage/menu/costumes\nframes 20");
    Tap("costume_piggy_hero");
    EXPECT_TRUE(Cosmetics().IsActive(Item("costume_piggy_hero")));
    // The tap must not take the costume off just because it was already the saved one. The picture
    // now comes from the costume, not from the season.
    EXPECT_EQ(Cosmetics().PiggyLook()->Json, "costumes/piggy_hero");
}

TEST_F(LooksTest, EachBackgroundFadesInOverTheOneBefore) {
    OpenLooksAt(30);
    auto& page = *FindByPath("VanityShopPage").at(0)->Get<VanityShopPage>();
    // Changes the ground, lets the given time pass and tells whether the former picture is still
    // drawn underneath.
    const auto change = [this, &page](const std::string& picture, float secondsAfter) {
        CustomBackground background;
        background.Image = "backgrounds/" + picture;
        page.ChangeBackgroundWorld(background);
        PlayFor(secondsAfter);
        return FindByPath("VanityShopPage/ground/former").at(0)->Get<RawImage>()->IsEnabled();
    };
    change("coral_reef", 1);
    // A quarter of a second is in the middle of the fade and a whole second is past its end. The
    // next change therefore interrupts a running fade and must still keep a former picture below.
    change("reading_room", 0.25f);
    EXPECT_TRUE(change("coral_reef", 0.25f));
    EXPECT_FALSE(change("reading_room", 1));
}

TEST_F(LooksTest, WhoLacksCoinsSeesTheShopAndPaysNothing) {
    GivePlayer(R"({"resources": {"gold": 499}})");
    OpenLooksAt(30);
    Tap("tile_toast");
    Play("wait ConfirmationImagePopup_VanityVariant\nframes 20\ntap pay\nwait StoreScreen");
    // The tap on pay led to the store for coins; neither coins nor the item may have changed
    // hands.
    EXPECT_EQ(Owned("gold"), 499);
    EXPECT_FALSE(Cosmetics().IsUnlocked(&Item("tile_toast")));
}

TEST_F(LooksTest, ADoubleTapOnALookThatLiesUnderThePriceBuysNothing) {
    OpenLooksAt(30);
    Tap("tile_toast");
    Play("wait pay\nframes 30");
    // Keeps the place on the screen, not the button. With the popup closed, the same tap lands on
    // a look in the list and opens the popup again.
    const std::string tap = TapStep(CentreOf(*FindByPath("pay").at(0)));
    Play("tap ConfirmationImagePopup_VanityVariant/close\ngone ConfirmationImagePopup_VanityVariant\nframes 30\n" +
         tap + "wait ConfirmationImagePopup_VanityVariant\n" + tap + "frames 30");
    // The second tap came as soon as the popup was there and hit the price, but too early to
    // count. The third, 30 frames later, buys.
    EXPECT_EQ(Owned("gold"), 1500);
    Play(tap + "gone ConfirmationImagePopup_VanityVariant");
    EXPECT_LT(Owned("gold"), 1500);
}

TEST_F(LooksTest, ATapThatWasMeantForTheStorePutsOnNothing) {
    OpenLooksAt(30);
    Tap("tile_toast");
    Play("tap pay\nwait VanityShopPage/collection/list");
    const std::string worn = Cosmetics().ActiveTile()->Id;
    // The place is taken as soon as the collection shows, where the bought tile now lies.
    const std::string tap = TapStep(CentreOf(*FindByPath("VanityShopPage/collection/list/tile_toast").at(0)));
    // This tap comes right after the change from store to collection and is ignored. The same tap
    // 30 frames later puts the tile on.
    Play("frames 5\n" + tap + "frames 30");
    EXPECT_EQ(Cosmetics().ActiveTile()->Id, worn);
    Play(tap);
    EXPECT_EQ(Cosmetics().ActiveTile()->Id, "tile_toast");
}

/// The cell that was tapped may show another item by then.
TEST_F(LooksTest, TheConfirmationBuysWhatItShowsOnce) {
    OpenLooksAt(30);
    Tap("tile_toast");
    Play("wait ConfirmationImagePopup_VanityVariant\nframes 20");
    // Scrolling far away lets the list reuse the tapped cell for another row. The popup must keep
    // its own item and not ask the cell for it.
    FindByPath("VanityShopPage/list").at(0)->Get<RecyclingList>()->JumpTo(99);
    Service<IPlayerResources>().Resources().Set("tile_toast", 1); // a gift arrives meanwhile
    // The item is already owned when pay is tapped, so the popup closes without taking coins. The
    // 200 frames leave time for a late purchase to show in the counts below.
    Play("tap pay\ngone ConfirmationImagePopup_VanityVariant\nframes 200");
    EXPECT_EQ(Owned("gold"), 1500);
    EXPECT_EQ(Owned("tile_toast"), 1);
}

TEST_F(LooksTest, AVideoCountsWhenItWasApprovedEvenIfThePopupClosesAtOnce) {
    GivePlayer(R"({"vanity": {"ads_before_cooldown": 3}})");
    OpenLooksAt(30);
    Tap("tile_cinema");
    Play("wait ConfirmationImagePopup_VanityVariant\nframes 20");
    _videos.Become(PlacementState::Ready);
    Play("tap video\nframes 5");
    EXPECT_EQ(_videos.Plays, 1);
    EXPECT_EQ(Owned("tile_cinema"), 0);
    _videos.Approve();
    // Counted within the approval itself, before another frame runs, so closing the popup cannot
    // lose it.
    EXPECT_EQ(Owned("tile_cinema"), 1);
    Play("frames 3\nkey Escape\ngone ConfirmationImagePopup_VanityVariant\nframes 20");
    EXPECT_EQ(Owned("tile_cinema"), 1);
    // For this tile the owned amount is the number of videos watched: 1 of 3, so it is not
    // unlocked yet.
    EXPECT_EQ(TextOf("tile_cinema/videos/count"), "1/3");
}

TEST_F(LooksTest, PiecesMakeATile) {
    // A tile takes eight pieces. With 3 of 8 the tap opens the popup with the price, with all 8 it
    // opens the one that unlocks.
    GivePlayer(R"({"resources": {"tile_jigsaw_piece": 8, "tile_mosaic_piece": 3}})");
    OpenLooksAt(30);
    Tap("tile_mosaic");
    Play("wait ConfirmationImagePopup_VanityVariant\nframes 20");
    EXPECT_THAT(TextOf("ConfirmationImagePopup_VanityVariant/pieces"), HasSubstr("3/8"));
    Play("key Escape\ngone ConfirmationImagePopup_VanityVariant");
    Tap("tile_jigsaw");
    Play("wait VanityItemUnlockPopup\nframes 40\ntap collect\ngone VanityItemUnlockPopup");
    EXPECT_EQ(Owned("tile_jigsaw_piece"), 0);
    // Collecting uses up the pieces and puts the tile on at once.
    EXPECT_EQ(Cosmetics().ActiveTile()->Id, "tile_jigsaw");
}

TEST_F(LooksTest, PiecesMayNeedAVideoAndBeLostWithoutIt) {
    // The first setting puts a video between the pieces and the tile; the second makes leaving
    // without it cost the pieces.
    GiveConfig(R"({"vanity": {"globals": {"watch_video_to_unlock_by_pieces": true, "lose_pieces_if_reject": true}}})");
    GivePlayer(R"({"resources": {"tile_jigsaw_piece": 8, "tile_mosaic_piece": 8}})");
    OpenLooksAt(30);
    _videos.Become(PlacementState::Ready);
    Tap("tile_jigsaw");
    Play("wait VanityItemUnlockPopup\nframes 40\ntap video\nframes 5");
    EXPECT_EQ(Owned("tile_jigsaw"), 0);
    _videos.Approve();
    EXPECT_EQ(Owned("tile_jigsaw"), 1);
    // The tile is already owned here, so later only puts off wearing it and no question about lost
    // pieces comes up.
    Play("frames 10\ntap later\ngone VanityItemUnlockPopup");

    Tap("tile_mosaic");
    Play("wait VanityItemUnlockPopup\nframes 40\ntap back\nwait ConfirmationPopup\nframes 20\ntap "
         "ConfirmationPopup/cancel\n"
         "gone ConfirmationPopup");
    // Cancelling the question leaves the popup open and all eight pieces in place, so back can be
    // tapped once more. Confirming takes them all.
    EXPECT_EQ(Owned("tile_mosaic_piece"), 8);
    Play("frames 10\ntap back\nwait ConfirmationPopup\nframes 20\ntap ConfirmationPopup/confirm\ngone "
         "VanityItemUnlockPopup");
    EXPECT_EQ(Owned("tile_mosaic_piece"), 0);
}

TEST_F(LooksTest, MoneyBuysATileAtTheStoresPrice) {
    OpenMapAt(30);
    FakePurchases::ReportProducts();
    // Once the products are known an offer opens by itself. It has to be closed first, or it would
    // lie over the tab.
    Play("wait OfferPopup\nframes 30\nkey Escape\ngone OfferPopup");
    OpenLooks();
    Tap("tile_opal");
    Play("wait ConfirmationImagePopup_VanityVariant\nframes 20");
    EXPECT_EQ(TextOf("ConfirmationImagePopup_VanityVariant/confirm"), "$1.99");
    // The blocker covers the screen while the purchase runs, so the item is only checked after it
    // has come and gone.
    Play("tap ConfirmationImagePopup_VanityVariant/confirm\nwait PurchaseBlocker\ngone PurchaseBlocker");
    EXPECT_EQ(Owned("tile_opal"), 1);
}

TEST_F(LooksTest, WhatWasPaidForIsWornAlsoWithoutTheStore) {
    OpenMapAt(30);
    const auto collection = [] { return Describe(VanityShopRows(Cosmetics()).Collection(VanityMenuSection::Tiles)); };
    // No products were reported in this test, so the tile has no price to show. Owning it is
    // enough to bring it into the collection.
    EXPECT_THAT(collection(), Not(HasSubstr("tile_opal")));
    Player().Resources().Set("tile_opal", 1);
    EXPECT_THAT(collection(), HasSubstr("tile_opal"));
}

TEST_F(LooksTest, EachSeasonHasItsTiles) {
    OpenMapAt(30);
    // The same object is asked before and after each change, so it must work out its rows anew on
    // every call.
    const VanityShopRows rows(Cosmetics());
    EXPECT_THAT(Describe(rows.Store(VanityMenuSection::Tiles)),
                HasSubstr("spring_2027: tile_blossom tile_painted_egg | vanity_title_other_tile_store"));
    Player().Resources().Set("tile_blossom", 1);
    // An owned tile leaves the store's row at once, while the season's other tile stays.
    EXPECT_THAT(Describe(rows.Store(VanityMenuSection::Tiles)), HasSubstr("spring_2027: tile_painted_egg | "));
    SetDate("2027-06-01T00:01");
    EXPECT_THAT(Describe(rows.Store(VanityMenuSection::Tiles)), testing::StartsWith("summer_2027: tile_watermelon | "));
}

TEST_F(LooksTest, ASeasonLeavesTheOpenPageToTheNextOne) {
    SetDate("2027-05-31T23:00");
    OpenLooksAt(30);
    EXPECT_TRUE(IsShown("tile_blossom"));
    SetDate("2027-06-01T00:01");
    // The page stays open across the change of season. It has two seconds to notice by itself and
    // swap the row, and it goes on showing the time left.
    PlayFor(2);
    EXPECT_FALSE(IsShown("tile_blossom"));
    EXPECT_TRUE(IsShown("VanityShopPage/time"));
}

TEST_F(LooksTest, RowsStandInTheirOrder) {
    GiveConfig(R"({"vanity": {"groups": [
        {"id": "over", "end_timestamp": 5, "members": ["tile_moss", "tile_slate"]},
        {"id": "sold", "end_timestamp": 5, "members": ["tile_heather", "tile_toast"]}],
        "globals": {"show_inactive_collections": true}}})");
    GivePlayer(R"({"resources": {"tile_moss_piece": 1, "tile_heather_piece": 1, "tile_denim": 1, "tile_honey": 1}})");
    OpenMapAt(30);
    const VanityShopRows rows(Cosmetics());
    const std::string tiles = Describe(rows.Store(VanityMenuSection::Tiles));
    // The title of the other tiles follows directly on "over", so the group "sold" has no row
    // there, and tile_toast appears nowhere in the store.
    EXPECT_THAT(tiles, testing::StartsWith("over: tile_moss tile_slate | vanity_title_other_tile_store| tile_kitten "));
    EXPECT_THAT(tiles, testing::EndsWith("tile_emerald tile_crown_gold | "));
    EXPECT_THAT(tiles, testing::Not(HasSubstr("tile_toast")));

    EXPECT_THAT(Describe(rows.Collection(VanityMenuSection::Tiles)), HasSubstr("tile_honey"));
    // New items may stand elsewhere in the collection. With everything marked as seen, the order
    // no longer depends on that and can be compared exactly.
    for (const auto& item : Cosmetics().Config.AllVanityItems)
        Cosmetics().PlayerData.SeenItems.insert(item->Id);
    EXPECT_EQ(Describe(rows.Collection(VanityMenuSection::Tiles)), "tile_honey tile_denim tile_default | ");
    EXPECT_THAT(Describe(rows.Store(VanityMenuSection::Costume)),
                testing::ContainsRegex(
                    "vanity_title_piggy_for_sale.*vanity_title_squirrel_for_sale.*vanity_title_rediz_for_sale"));
    EXPECT_THAT(
        Describe(rows.Store(VanityMenuSection::Background)),
        testing::ContainsRegex("^vanity_title_word_pad_for_sale.*wheel_porcelain.*vanity_title_background_for_sale"));
}

TEST_F(LooksTest, AGridShowsItemsWithoutRows) {
    OpenLooksAt(30);
    // A small layout made on the spot: two columns filled from the usual cell template, outside
    // the page and its rows.
    auto& grid = *Template("grid", R"(object grid { size: 700 900
                                          VanityListController { content: rows, item: template "extras/looks/cell", columns: 2 }
                                          object rows })")
                      .Instantiate(&Menu().Object(), CopyName::Same)
                      .Get<VanityListController>();
    const auto& config = Cosmetics().Config;
    // Tiles and a wheel go into one grid, which takes a plain list of items whatever their kind.
    grid.Init({config.Tiles.Find("tile_toast"), config.Wheels.Find("wheel_vinyl"), config.Tiles.Find("tile_paw")},
              Cosmetics());
    PlayFor(0.1);
    EXPECT_TRUE(IsShown("grid/tile_toast") && IsShown("grid/wheel_vinyl"));
    const auto takesTaps = [](const char* cell) { return FindByPath(cell).at(0)->Get<Button>()->Interactable(); };
    EXPECT_TRUE(takesTaps("grid/tile_toast"));
    EXPECT_FALSE(takesTaps("grid/tile_paw")) << "it can only be won";
}

TEST_F(LooksTest, ThePortraitLeadsToTheAvatars) {
    OpenMapAt(30);
    // Set before the page opens. It holds for one opening: the visit below shows the avatars in
    // the collection, and the later one to the costumes shows prices, so it is the store again.
    Menu().GetVanityShop()->ShowCollectionNextTime = true;
    Menu().GetVanityShop()->OnMenuChange(VanityMenuSection::Avatar);
    Play("tap looks_tab\nwait VanityShopPage/collection/rows/avatar_fox\nframes 30");
    Tap("avatar_owl");
    EXPECT_EQ(Player().AvatarId, "avatar_owl");
    // The points belong to the map and must return when the player goes back there.
    EXPECT_FALSE(IsShown("total_points"));
    Play("tap map_tab\nframes 30");
    EXPECT_TRUE(IsShown("total_points"));
    Menu().GetVanityShop()->OnMenuChange(VanityMenuSection::Costume);
    Play("tap looks_tab\nwait VanityShopPage/rows/costume_piggy_hero/price");
}

TEST_F(LooksTest, TheAccountsPictureShowsWhenItComesUnlessItsCellHasAnotherItem) {
    // Static, because the game ends in the fixture's destructor, after the test's locals are gone,
    // and still holds this service until then.
    static Account account;
    // A static object keeps its requests when the test is run again in the same process.
    account.Waiting.clear();
    GiveService<IGameSocialUserManager, IFacebookConnectionController>(account);
    OpenMapAt(30);
    const auto openAvatars = [this] {
        Menu().GetVanityShop()->ShowCollectionNextTime = true;
        Menu().GetVanityShop()->OnMenuChange(VanityMenuSection::Avatar);
        Play("tap looks_tab\nwait VanityShopPage/collection/rows/avatar_fox\nframes 30");
    };
    openAvatars();
    // Looks the cell up afresh on each call, since changing the section rebuilds or reuses the
    // cells.
    const auto first = [] {
        const auto cells = FindByPath("VanityShopPage/collection").at(0)->GetAllInChildren<VanityListCellController>();
        return cells.at(0)->Object().Find("frame/picture")->Get<Image>();
    };
    EXPECT_FALSE(first()->IsEnabled());
    account.Send();
    EXPECT_TRUE(first()->IsEnabled());
    EXPECT_TRUE(first()->GetSprite());

    account.Waiting.clear();
    // Leaves the avatars twice while pictures are still awaited, so the first cell ends up with a
    // costume. Whether the request was cancelled or its answer is ignored, the late picture must
    // not replace what the cell shows.
    Play("tap VanityShopPage/collection/menu/costumes\nframes 10\ntap VanityShopPage/collection/menu/avatars\nframes "
         "10\n"
         "tap VanityShopPage/collection/menu/costumes\nframes 30");
    const auto shown = first()->GetSprite();
    account.Send();
    EXPECT_EQ(first()->GetSprite(), shown);
}

TEST_F(LooksTest, ABoughtLookBeginsItsFlightAsLargeAsItWas) {
    OpenLooksAt(30);
    Tap("tile_toast");
    Play("wait ConfirmationImagePopup_VanityVariant\nframes 20");
    // Taken while the popup is open, because its picture is gone once the purchase has closed it.
    const float before =
        Ref(UI::Screens().TopScreen())->Get<VanityConfirmationPopupController>()->Picture().WorldBounds().width;
    Play("tap pay\ngone ConfirmationImagePopup_VanityVariant\nwait flight/visual/picture");
    PlayFor(0.4);
    // After 0.4 seconds the flying picture must still be wider than nine tenths of that: one that
    // was 200 wide may not have shrunk to 180.
    EXPECT_GT(FindByPath("flight/visual/picture").at(0)->GetTransform().WorldBounds().width, 0.9f * before);
}

TEST_F(LooksTest, WhatCanOnlyBeWonIsNoNews) {
    OpenMapAt(30);
    auto& seen = Cosmetics().PlayerData.SeenItems;
    // With everything seen there is no news, so each id erased below is the only candidate.
    // tile_paw cannot be bought and does not count, tile_toast does.
    for (const auto& item : Cosmetics().Config.AllVanityItems)
        seen.insert(item->Id);
    seen.erase("tile_paw");
    EXPECT_FALSE(Cosmetics().FirstNewItem());
    seen.erase("tile_toast");
    EXPECT_TRUE(Cosmetics().FirstNewItem());
}

TEST_F(LooksTest, WhileVideosPauseTheirPriceIsTheTimeAlone) {
    // The pause ends 1800 seconds from now, which is half an hour. The stamp depends on the clock,
    // so it is put into the text when the test runs.
    GivePlayer(R"({"vanity": {"next_ads_purchase_timestamp": )" +
               std::to_string(DateUtils::NowServerTimestamp() + 1800) + "}}");
    OpenLooksAt(30);
    auto& list = *FindByPath("VanityShopPage/list").at(0)->Get<RecyclingList>();
    // Scrolls as Tap does, but without clicking, since only the cell's look matters here.
    for (int row = 0; row < list.Count() && !IsShown("tile_cinema"); ++row)
        list.JumpTo(row);
    PlayFor(0.1);
    EXPECT_TRUE(IsShown("tile_cinema/videos/cooldown"));
    EXPECT_FALSE(IsShown("tile_cinema/videos/sign"));
}

TEST_F(LooksTest, ATileInPiecesLightensAsTheyComeAndTakesNoTap) {
    GiveConfig(R"({"vanity": {"globals": {"tile_piece_shadow": true}}})");
    OpenMapAt(30);
    SceneObject& holder = Template("holder", "object holder {\nImage\n}").Instantiate(&Menu().Object(), CopyName::Same);
    // None of the eight pieces gives the full shadow, 4 the partial one and all 8 the plain
    // colours. The padlock stays white at every stage. The first pair names its type so that the
    // bare braces after it can convert.
    for (const auto& [pieces, tint] :
         {std::pair(0, CustomTile::kFullShadowColor), {4, CustomTile::kPartialShadowColor}, {8, kWhite}}) {
        Player().Resources().Set("tile_mosaic_piece", pieces);
        ShowVanityItem(Item("tile_mosaic"), *holder.Get<Image>(), true);
        PlayFor(0.1);
        const auto parts = holder.GetAllInChildren<Image>();
        const auto isShown = [&](const std::string& name, const Color& color) {
            // Goes by the texture's name and the tint together, because tile and padlock lie in
            // the same holder. Parts without a sprite are passed over.
            return std::ranges::any_of(parts, [&](const Image* part) {
                return part->GetSprite() && part->GetSprite()->GetTexture()->Name() == name &&
                       part->GetColor() == color;
            });
        };
        EXPECT_TRUE(isShown("world_node_padlock_icon", kWhite)) << pieces;
        EXPECT_TRUE(isShown("tiles/mosaic", tint)) << pieces;
    }
}

TEST_F(LooksTest, WhatALevelBringsIsGreyUntilThen) {
    OpenLooksAt(30);
    auto& list = *FindByPath("VanityShopPage/list").at(0)->Get<RecyclingList>();
    // The tile stands at the end of the list, so its cell exists only after the jump to the last
    // row.
    list.JumpTo(list.Count() - 1);
    PlayFor(0.5);
    const auto isGrey = [](const std::string& id) {
        const auto parts = FindByPath(id + "/picture").at(0)->GetAllInChildren<Graphic>();
        // More than one part is required, since a check of all parts would also hold for an empty
        // picture.
        return parts.size() > 1 && std::ranges::all_of(parts, &Graphic::IsGreyscale);
    };
    EXPECT_TRUE(isGrey("tile_emerald"));
    Cosmetics().RewardItem(Item("tile_emerald"), "");
    // No frame is played after the reward, so the open cell has to regain its colours at once.
    EXPECT_FALSE(isGrey("tile_emerald"));
}

TEST_F(LooksTest, WhatIsMadeOfPiecesMayHangBehindAPadlock) {
    GiveConfig(R"({"vanity": {"globals": {"tile_piece_shadow": true}}})");
    GivePlayer(R"({"resources": {"tile_mosaic_piece": 3}})");
    OpenLooksAt(30);
    // A bare image outside the page, so the item has to build the parts inside it on its own.
    SceneObject& picture = SceneObject::Create("sample", &Menu().Object());
    picture.Add<Image>();
    Item("tile_mosaic").ShowItemInImage(*picture.Get<Image>(), true);
    const auto shows = [](const std::string& part, const std::string& name) {
        const auto& sprite = FindByPath("sample/" + part).at(0)->Get<Image>()->GetSprite();
        return sprite && sprite->GetTexture()->Name().find(name) != std::string::npos;
    };
    // The pictures may take a while to load, hence the waiting. The tile lies in the part called
    // empty and the padlock in the one called filled.
    PlayUntil([&] { return shows("empty", "tiles/mosaic") && shows("filled", "padlock"); });
}

TEST_F(LooksTest, BelowItsLevelThePageSaysWhenItOpens) {
    OpenMapAt(20);
    Play("tap looks_tab\nwait VanityShopPage/locked\nframes 20");
    // The player is at level 20 and the page opens at 26, which the notice must name.
    EXPECT_THAT(TextOf("VanityShopPage/locked/about"), HasSubstr("26"));
}

TEST_F(LooksTest, TheFirstVisitExplainsThePageAndHasNoNews) {
    // The null takes away the visited popup that the fixture gives, so this counts as the first
    // visit.
    GivePlayer(R"({"tutorial_popups_history": null})");
    OpenMapAt(30);
    Play("tap looks_tab\nwait PopupTutorial_VanityVariant\nframes 30\ntap got_it\ngone PopupTutorial_VanityVariant");
    // The explanation also marks the items as seen, or a new player would find the whole shop
    // announced as news.
    EXPECT_FALSE(Cosmetics().NewItems());
    Play("tap map_tab\nframes 60");
    OpenLooks();
    EXPECT_FALSE(IsShown("PopupTutorial_VanityVariant"));
}

class PiecesTest : public MapTest {
protected:
    PiecesTest() {
        for (const char* feature : {"vanity", "feature_gacha", "feature_reward_popup_spot"})
            SwitchOn(feature);
    }
    static std::int64_t Pieces() {
        std::int64_t pieces = 0;
        for (const auto& [name, amount] : Player().Resources())
            pieces += name.ends_with(VanityItem::kPieceSuffix) ? amount : 0;
        return pieces;
    }
};

TEST_F(PiecesTest, AreDrawnWhateverGivesThem) {
    OpenMapAt(60);
    const std::int64_t gold = Owned("gold");
    LXResourcesUtils::GiveReward(Player(), {{"gacha_tiles", 3}, {"gold", 5}}, "letter");
    EXPECT_EQ(Pieces(), 3);
    EXPECT_EQ(Owned("gold"), gold + 5);
    // The draws are turned into pieces right away and never stay in the purse, while the coins
    // beside them are given as usual.
    EXPECT_EQ(Owned("gacha_tiles"), 0);
}

TEST_F(PiecesTest, WithoutDrawsWhatMayTakeTheirPlaceIsGiven) {
    GiveConfig(R"({"feature_gacha": {"globals": {"enabled": false}}})");
    OpenMapAt(60);
    const std::int64_t gold = Owned("gold");
    // Must exist before the reward is given, so that the message logged on the way is expected and
    // does not fail the test.
    const Tests::ExpectedLog locked("gacha_tiles found in a reward when gacha feature is locked");
    LXResourcesUtils::GiveReward(Player(), {{"gacha_tiles", 3}, {"gold", 5}}, "letter");
    EXPECT_EQ(Pieces(), 0);
    // Each of the three draws is replaced by 15 coins: 45, and with the 5 from the reward itself
    // 50 in all.
    EXPECT_EQ(Owned("gold"), gold + 5 + 3 * 15);
    EXPECT_EQ(Owned("gacha_tiles"), 0);
}

TEST_F(PiecesTest, AGiftOfAnAbsurdNumberOfDrawsOpens) {
    GiveConfig(R"({"feature_reward_popup_spot": {"rewards": [{"id": "welcome", "enabled": true, "spot_type": "open_map",
        "limit_type": "only_once", "popup_visual": "gift", "reward_visual_id": 1,
        "reward": {"gacha_tiles": 1000000000000000}}]}})");
    OpenMapAt(120);
    Play("wait RewardPopup/collect");
}

TEST_F(PiecesTest, TheListOfChancesFollowsAFingerThatBeginsOnATile) {
    OpenMapAt(120);
    GachaPoolEntryListPopupController::Show("gacha_tiles");
    Play("wait GachaPoolEntryListPopup/item\nframes 30");
    // Keeps the object itself, so the same tile is measured before and after the list has moved.
    const Ref<SceneObject> tile = FindByPath("GachaPoolEntryListPopup/item").at(0);
    const float before = CentreOf(*tile).y;
    Play("drag GachaPoolEntryListPopup/item 0 90\nframes 5");
    // The finger moves by 90, but only more than 20 is asked for, since part of the way may be
    // needed to tell a drag from a tap.
    EXPECT_GT(std::abs(CentreOf(*tile).y - before), 20);
}

TEST_F(PiecesTest, TheirLessonBeginsWithSomeAndGoesOnAfterTheGameWasClosed) {
    // collections_tutorial is missing from the finished ones, so this lesson is the next to come.
    GivePlayer(R"({"tutorial": {"finished_tutorials":
        ["saga_map_tutorial", "shop_tutorial", "event_screen_tutorial", "vanity_tutorial", "multiplayer_tutorial"]}})");
    GivePlayerAtLevel(70);
    Load();
    Play("wait RewardPopup\ntap RewardPopup/collect\nwait RewardsAnimationPopupView/collect\n"
         "tap RewardsAnimationPopupView/collect\nwait GUITutorial/arrow");
    // Closed between the gift and the visit to the page. The arrow must return, and the three
    // pieces at the end show that the gift is not given a second time.
    Reopen();
    Play("wait GUITutorial/arrow\nframes 30\ntap looks_tab\nwait VanityShopPage");
    EXPECT_EQ(Pieces(), 3);
}

TEST_F(PiecesTest, WhoeverKnowsThePageGetsOnlyTheGift) {
    GivePlayer(R"({"tutorial": {"finished_tutorials":
            ["saga_map_tutorial", "shop_tutorial", "event_screen_tutorial", "vanity_tutorial", "multiplayer_tutorial"]},
        "tutorial_popups_history": {"visited_tutorial_popups": [{"id": "Looks"}]}})");
    GivePlayerAtLevel(70);
    Load();
    Play("wait RewardPopup\ntap RewardPopup/collect\nwait RewardsAnimationPopupView/collect\n"
         "tap RewardsAnimationPopupView/collect\ngone RewardsAnimationPopupView");
    PlayUntil([] { return Service<Tutorial::ITutorialManager>().HasCompletedTutorial("collections_tutorial"); });
    // Lets anything that might still follow come up first, so the single screen below really means
    // that nothing more opens.
    Settle();
    EXPECT_EQ(Pieces(), 3);
    EXPECT_EQ(UI::Screens().StackSize(), 1);
}

} // namespace
} // namespace Lexmoor
