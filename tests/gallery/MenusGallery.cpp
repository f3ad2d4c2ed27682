// Profile, dictionary, settings and languages.

#include "game/ui/popups/Popups.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/map/MenusTest.h"

namespace Lexmoor {
namespace {

// Fixture for the menus around the map. Tests move from one popup to the next, so each step relies
// on the one before having left the right screen on top.
class Menus : public Gallery<MenusTest> {
protected:
    // Leaves by the Escape key, as a player would, whereas LookAndClose hides the top screen
    // directly. The 30 frames let the closing finish before the next tap.
    void LookAndLeave(const std::string& name) {
        Look(name);
        Play("key Escape\nframes 30");
    }
};

TEST_F(Menus, Names) {
    GivePlayer(R"({"name": "Wolfgang Wummwamm", "resources": {"travel_points": 1234567}})");
    OpenMapAt(1234);
    Play("tap SagaMapPage/profile\nwait ProfilePopup");
    Look("long-name");
    Play("tap edit\ntap name_field");
    Look("selected-name");
    Play("type ليلى");
    Look("arabic-name");
    Play("tap EditProfilePopup/close\ngone EditProfilePopup");
    // Changed while the edit popup is closed, so that it opens with the new name. Typing the same
    // name again then leads to the refusal.
    Player().SetName("Al");
    Play("tap edit\nwait EditProfilePopup");
    Look("first-name");
    Play("type Al\ntap save");
    Look("refused-name");
}

TEST_F(Menus, DictionaryWithoutAnswers) {
    OpenMapAt(34);
    // Opens a fresh view for the same word, so that one lookup can fail and the next be answered.
    const auto lookUp = [this] {
        PushPopup<IDictionaryView>("DictionaryView", [](IDictionaryView& view) {
            view.Init({"BRACKEN"}, DictionaryRequestSource::TILE, nullptr, nullptr, {});
        });
        Play("wait DictionaryView");
    };
    lookUp();
    Look("waiting");
    // The answer is held back until the waiting state has had its picture.
    dictionary.Fail("BRACKEN");
    LookAndLeave("no-connection");
    lookUp();
    dictionary.Define("BRACKEN", "");
    Look("no-entry");
}

TEST_F(Menus, SettingsAsShipped) {
    OpenMapAt(7);
    Play("tap settings\nwait SettingsPopup");
    Look("settings");
    Play("tap puzzle_language\nwait CampaignLanguagePopup");
    Look("puzzle-language");
}

TEST_F(Menus, All) {
    OpenMapAt(34);
    Play("tap SagaMapPage/profile\nwait ProfilePopup");
    Look("profile");
    Play("tap edit\nwait EditProfilePopup");
    LookAndLeave("edit-profile");
    Play("key Escape\nframes 30");

    // Two words are given and only MOOR is listed as hidden, so the first page shows a plain entry
    // and the next one the hidden word.
    PushPopup<IDictionaryView>("DictionaryView", [](IDictionaryView& view) {
        view.Init({"HEATHER", "MOOR"}, DictionaryRequestSource::TILE, nullptr, nullptr, {"MOOR"});
    });
    Play("wait DictionaryView");
    dictionary.Define("HEATHER", "1. common Old World heath represented by many varieties\n2. interwoven yarns");
    dictionary.Define("MOOR", "open land usually with peaty soil covered with heather and bracken and moss");
    Look("dictionary");
    Play("tap DictionaryView/next");
    LookAndLeave("hidden-word");

    Play("tap settings\nwait SettingsPopup\nframes 2\ntap sounds");
    Look("settings");
    Play("tap delete_account\nwait ConfirmationPopup");
    LookAndLeave("delete");
    Play("tap game_language\nwait UiLanguagePopup");
    LookAndLeave("menu-language");
    Play("tap puzzle_language\ntap language_es");
    Look("puzzle-language");
    Play("tap CampaignLanguagePopup/confirm\nwait LanguageLoaderPopup");
    Look("language-loader");
    // Changing the puzzle language ends on the map again. The screens may be replaced only after
    // that, or the loading would still be under way.
    WaitForMap();

    ReplaceScreens(Resources::Require<Template>("MainMenu"));
    Play("frames 60");
    Player().Resources().Add(ResourcePool(ResourceType::TIMED_NO_ADS, 7200));
    // The button is put into the menu by hand, after the player has been given the time without
    // ads that it stands for.
    Resources::Require<Template>("TimedNoAdsButton")->Instantiate(FindByPath("MainMenu").at(0));
    Look("main-menu");
}

} // namespace
} // namespace Lexmoor
