// From the start of the game to the map.

#include "tests/gallery/Gallery.h"
#include "tests/game/map/MapTest.h"

#include "game/model/dates/DateUtils.h"

namespace Lexmoor {
namespace {

class Opening : public Gallery<MapTest> {};
class Saga : public Gallery<MapTest> {};

TEST_F(Opening, NewPlayer) {
    Start();
    Play("wait loading\nframes 2");
    LookNow("loading");
    Play("wait accept_terms\ngone loading");
    Look("terms");
}

TEST_F(Opening, NewTerms) {
    GiveGlobals(R"({"gdpr_has_next_gdpr_version": true, "gdpr_changing_at": )" +
                std::to_string(DateUtils::NowServerTimestamp() + 1'000'000) + "}");
    GivePlayerAtLevel(30);
    Load();
    Play("wait accept_terms");
    Look("terms-will-change");
}

TEST_F(Saga, Pages) {
    OpenMapAt(19);
    Look("map", 2.5);
    Play("scroll list -30");
    Look("locked-world", 1);
    for (const std::string page : {"shop", "looks", "events", "friends"}) {
        Play("tap " + page + "_tab");
        Look(page, 0.7);
    }
    Play("key Escape\nframes 40\nkey Escape\nwait ConfirmationPopup");
    Look("quit");
}

TEST_F(Saga, WithoutStars) {
    GiveGlobals(R"({"star_widget": false})");
    OpenMapAt(59);
    Look("rewards-on-the-path");
}

TEST_F(Saga, Beyond) {
    GivePlayer(R"({"resources": {"gold": 123456}})");
    OpenMapAt(2001);
    Look("end-of-the-map");
}

} // namespace
} // namespace Lexmoor
