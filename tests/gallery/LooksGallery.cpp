// The page of looks, and the looks themselves in their places.

#include "game/board/level/BaseBoardController.h"
#include "game/cosmetics/VanityManager.h"
#include "game/extras/looks/VanityPopups.h"
#include "game/model/levels/LevelModel.h"
#include "game/ui/loading/SkeletalAnimationController.h"
#include "game/ui/loading/SkeletalLoader.h"
#include "game/ui/popups/Popups.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/store/StoreTest.h"

namespace Lexmoor {
namespace {

// Fixture for the page of looks and for wearing them. The constructor switches the feature on and
// gives gold and some pieces of two tiles, and it marks the explaining popup as seen, so that it
// doesn't open over the page. All this has to happen before a test opens the map.
class Looks : public Gallery<StoreTest> {
protected:
    Looks() {
        SwitchOn("vanity");
        GivePlayer(R"({"resources": {"gold": 5000, "tile_moss_piece": 5, "tile_jigsaw_piece": 3},
                       "tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_vanity_tutorial_popup"}]}})");
        SetDate("2027-04-10T12:00");
    }
    ~Looks() override { End(); }

    // Opens the map and then the page, which is ready once a price is shown. Prices depend on the
    // products reported here, so that call has to come before the tab is tapped.
    void OpenLooksAt(int level) {
        OpenMapAt(level);
        FakePurchases::ReportProducts();
        Play("frames 90");
        // Each popup is closed only if it is there, as not every level brings both. The 90 frames
        // after closing one give the next time to appear before it is asked for.
        for (const char* popup : {"LinkConnectionPopup", "OfferPopup"}) // what a day's first visit brings
            if (IsShown(popup))
                Play(std::string("key Escape\ngone ") + popup + "\nframes 90");
        Play("tap looks_tab\nwait VanityShopPage/rows/price\nframes 30");
    }
    // Sets the amount to exactly 1, so owning an item twice changes nothing. The id must exist in
    // the config, since the result of Find is dereferenced at once.
    static const VanityItem& Own(const std::string& id) {
        const auto& item = *Service<VanityManager>().Config.AllVanityItems.Find(id);
        Player().Resources().Set(id, 1);
        return item;
    }
    // Each item is owned before it is activated. Items of different kinds, such as a tile and a
    // wheel, can be put on in one call.
    void Wear(std::initializer_list<std::string> ids) {
        for (const std::string& id : ids)
            Service<VanityManager>().ActivateItem(Own(id));
    }
};

TEST_F(Looks, Page) {
    OpenLooksAt(90);
    Look("tiles", 1);
    // Four steps down the list, with a picture after each, so that rows beyond the first screen
    // are checked too.
    for (int part = 1; part <= 4; ++part) {
        Play("scroll list -1\nframes 40");
        Look("tiles-" + std::to_string(part));
    }
    for (const std::string section : {"avatars", "costumes", "backgrounds"}) {
        Play("tap VanityShopPage/menu/" + section + "\nframes 30");
        Look(section, 1);
        Play("scroll list -2\nframes 40");
        Look(section + "-below");
    }
    Play("tap collection_tab\nframes 30");
    Look("collection", 1);
    Play("tap VanityShopPage/menu/tiles\nframes 30");
    Look("collection-tiles", 1);
}

TEST_F(Looks, Popups) {
    OpenLooksAt(30);
    // Different kinds of offer: the player holds three pieces of tile_jigsaw from the constructor,
    // and the last id is a background instead of a tile.
    for (const std::string id : {"tile_kitten", "tile_cinema", "tile_opal", "tile_jigsaw", "background_reading_room"}) {
        PushPopup<VanityConfirmationPopupController>(
            VanityConfirmationPopupController::kTemplate, [&](VanityConfirmationPopupController& popup) {
                popup.Init(Service<VanityManager>().Config.AllVanityItems.Find(id), [] {});
            });
        LookAndClose("buy-" + id);
    }
    Own("tile_moss");
    VanityItemUnlockPopupController::Open(Service<VanityManager>().Config.AllVanityItems.Find("tile_moss"),
                                          Menu().Object(), nullptr, {});
    LookAndClose("pieces-complete");
    PushPopup(VanityTutorialPopupController::kTemplate);
    LookAndClose("explanation");
}

TEST_F(Looks, Bought) {
    OpenLooksAt(30);
    // Sent straight to the item, so it needn't be scrolled into sight as it would for a tap.
    FindByPath("VanityShopPage/tile_bunny").at(0)->Send("OnItemClick");
    Play("wait ConfirmationImagePopup_VanityVariant\nframes 30\ntap pay\ngone ConfirmationImagePopup_VanityVariant");
    // LookNow doesn't settle first, which would let the animation run on. The pictures therefore
    // fall 24, 48, 72 and 96 frames after the popup has gone.
    for (const char* moment : {"sparks", "flight", "arrival", "collection"}) {
        Play("frames 24");
        LookNow(moment);
    }
    Look("to-wear", 1);
}

TEST_F(Looks, Locked) {
    // OpenLooksAt can't be used here, because it waits for a price; at level 12 the page shows its
    // lock instead.
    OpenMapAt(12);
    Play("tap looks_tab\nwait VanityShopPage/locked\nframes 30");
    Look("locked");
}

TEST_F(Looks, Tutorial) {
    GivePlayer(
        R"({"tutorial": {"finished_tutorials": ["saga_map_tutorial", "shop_tutorial", "event_screen_tutorial"]}})");
    GivePlayerAtLevel(26);
    Load();
    Look("tutorial", 3);
}

TEST_F(Looks, OnTheMap) {
    OpenLooksAt(30);
    // Owned before the collection is opened, so that the background is there to be clicked.
    Own("background_lantern_night");
    Play("tap collection_tab\nframes 20\ntap VanityShopPage/menu/backgrounds\nframes 20");
    FindByPath("VanityShopPage/background_lantern_night").at(0)->Send("OnItemClick");
    Look("page", 1);
    Play("tap map_tab\nframes 60");
    Look("map", 1);
}

/// The figures in their clothes, moving.
TEST_F(Looks, Costumes) {
    OpenMapAt(30);
    PushPopup(VanityTutorialPopupController::kTemplate);
    Play("wait PopupTutorial_VanityVariant\nframes 20");
    SceneObject& panel = *FindByPath("PopupTutorial_VanityVariant/panel").at(0);
    // Clears the panel, which serves only as an empty stage for the figures.
    for (const char* row : {"buy", "wear", "seasons", "got_it"})
        panel.Find(row)->SetActive(false);
    // Sets each figure in the next place of a grid of three columns. The count lives in the
    // lambda, so it must be the same object that is called each time. Place 4 is column 1 of row
    // 1: x is 300 - 300 = 0, y is -340 + 300 = -40.
    auto show = [&, place = 0](const std::shared_ptr<const SkeletalAssetData>& figure) mutable {
        SceneObject& stage = SceneObject::Create("stage", &panel);
        stage.GetTransform().SetSize({300, 300});
        stage.GetTransform().SetAnchoredPosition({place % 3 * 300.0f - 300, place / 3 * -340.0f + 300});
        stage.Add<SkeletalAnimationController>().SetOnSkeletalAnimationReady([] {});
        stage.Add<SkeletalLoader>().LoadAsset(*figure, *figure);
        // The loader gets some frames to bring the figure in before its animation is started.
        Play("frames 10");
        stage.Get<SkeletalAnimationController>()->Play("").DoAnimation("idle", true);
        ++place;
    };
    const VanityConfig& config = Service<VanityManager>().Config;
    for (const auto& costume : config.CostumeSquirrels)
        show(costume->AssetData);
    // A piggy costume may come without a figure of its own and is then passed over.
    for (const auto& costume : config.CostumePiggys)
        if (costume->AssetData)
            show(costume->AssetData);
    for (const auto& figure : config.CostumeKaties.Find("costume_rediz_musketeer")->AnimationsAssets)
        show(figure);
    Look("figures", 1);
}

/// A tile, a wheel and a background at a time, on a board with some words found.
TEST_F(Looks, OnTheBoard) {
    OpenMapAt(30);
    const std::vector<std::array<std::string, 3>> outfits{
        {"tile_toast", "wheel_waffle", "background_reading_room"},
        {"tile_typewriter", "wheel_vinyl", "background_among_the_stars"},
        {"tile_stained_glass", "wheel_full_moon", "background_lantern_night"},
        {"tile_seaside", "wheel_compass", "background_coral_reef"},
        {"tile_ice", "wheel_porcelain", "background_northern_lights"},
        {"tile_blossom", "wheel_lily_pad", "background_above_the_clouds"},
        {"tile_watermelon", "wheel_melon", "background_default"}};
    // Each round begins and ends on the map: the outfit is put on before the board opens, and the
    // board is left again so that the next "tap play" finds its button.
    for (const auto& [tile, wheel, background] : outfits) {
        Wear({tile, wheel, background});
        Play("tap play");
        WaitForWheel();
        const auto words = Scene().Board().LevelInPlay().GetWordsList();
        // The last word stays unsolved, as finding it would end the level and take the board away.
        // Of six words five are played. The list must not be empty, because size() - 1 would wrap
        // round.
        for (const std::string& word : std::span(words).first(words.size() - 1))
            Play(Tests::SwipeStep(word) + "\nframes 40");
        Look(tile, 1);
        Play("key Escape\nframes 60");
        WaitForMap();
    }
}

} // namespace
} // namespace Lexmoor
