// From the start of the game to the map.

#include "game/model/dates/DateUtils.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/map/MapTest.h"

#include "framework/core/utils/Format.h"
#include "framework/login/services/legal/UserAgreementViews.h"

namespace Lexmoor {
namespace {

// Takes pictures of the way from the loading screen and the terms to the map and its pages. Each
// test describes a player, and where needed globals or config, before the game is loaded, because
// the screens are built from them. Opening stops at the terms, so it loads the game without going
// on to the map; Saga opens the map at a level and scrolls or taps from there.
class Opening : public Gallery<MapTest> {};
class Saga : public Gallery<MapTest> {};

TEST_F(Opening, NewPlayer) {
    Start();
    Play("wait loading\nframes 2");
    // Taken at once, because the loading screen goes away by itself.
    LookNow("loading");
    Play("wait accept_terms\ngone loading");
    Look("terms");
}

TEST_F(Opening, NewTerms) {
    // The number is joined in between the two pieces of JSON. A moment still ahead announces the
    // new terms; the next test uses 1, long past, for terms that have already changed.
    GiveGlobals(R"({"gdpr_has_next_gdpr_version": true, "gdpr_changing_at": )" +
                std::to_string(DateUtils::NowServerTimestamp() + 1'000'000) + "}");
    GivePlayerAtLevel(30);
    Load();
    Play("wait accept_terms");
    Look("terms-will-change");
}

TEST_F(Opening, ChangedTermsWithTheirPages) {
    GiveGlobals(R"({"gdpr_has_next_gdpr_version": true, "gdpr_changing_at": 1})");
    GivePlayerAtLevel(30);
    // Static, so that the service outlives the test body and is still there while the fixture ends
    // the game.
    static Login::UserAgreement::UserAgreementUrls pages;
    pages.LegalSite = "https://lexmoor.invalid";
    GiveService<Login::UserAgreement::UserAgreementUrls>(pages);
    Load();
    Play("wait accept_terms");
    Look("terms-have-changed");
}

TEST_F(Saga, Pages) {
    SwitchOn("social_screen");
    OpenMapAt(19);
    Look("achievements-locked", 1);
    Look("map", 1.5);
    Play("scroll list -30");
    Look("locked-world", 1);
    for (const std::string page : {"looks", "friends"}) {
        Play("tap " + page + "_tab");
        Look(page, 0.7);
        // Stops as soon as the menu is on top, since one more Escape there could bring up the
        // question about quitting. The limit of three keeps a popup that will not close from
        // holding the test forever.
        for (int popups = 0; popups < 3 && UI::Screens().TopScreen() != Menu().Get<UI::UIScreen>(); ++popups)
            Play("key Escape\nframes 40"); // what the page had to say
    }
    const std::string tutorial = "PopupTutorial_EventsScreenVariant";
    Play("tap events_tab\nframes 60\ntap " + tutorial + "/ok\ngone " + tutorial);
    Look("events", 0.7);
    // The first Escape leaves the events page, the second asks whether to quit.
    Play("key Escape\nframes 40\nkey Escape\nwait ConfirmationPopup");
    Look("quit");
}

TEST_F(Saga, Guest) {
    GivePlayer(R"({"name": "Guest27ff6a"})");
    OpenMapAt(19);
    Look("guest", 1.5);
}

TEST_F(Saga, WithoutStars) {
    GiveGlobals(R"({"star_widget": false})");
    OpenMapAt(59);
    Look("rewards-on-the-path");
}

TEST_F(Saga, Beyond) {
    GivePlayer(R"({"resources": {"gold": 123456}})");
    OpenMapAt(2001);
    Look("end-of-the-map", 2.5);
}

TEST_F(Saga, LastLevel) {
    OpenMapAt(2000);
    Play("scroll list -3");
    Look("endless-is-locked", 1);
}

TEST_F(Saga, NextWorldHasADate) {
    const auto row = [](const std::string& name, std::int64_t date) {
        // The outer braces are left out, as Format would take them for placeholders, and are added
        // where the rows are joined. For moor_dawn, {0} gives "world.moor_dawn" as the place name.
        return Format(R"("map_name": "{0}", "place_name": "world.{0}", "path": "Path6", "release_date": {1},
                         "node_image": "emblems/{0}", "background_image": "worlds/{0}",
                         "level_image_paths": ["worlds/{0}"])",
                      name, date);
    };
    GiveConfig(R"({"map_v3": {"map": [{)" + row("moor_dawn", 0) + "}, {" + row("forest_noon", 0) + "}, {" +
               row("coast_dusk", DateUtils::NowServerTimestamp() + 200'000) + "}]}}");
    OpenMapAt(12);
    Play("scroll list -3");
    Look("countdown", 1);
}

} // namespace
} // namespace Lexmoor
