// Opens every menu in every language. To look at them, name a folder for the pictures:
//
//     SCREENSHOTS=pictures build/test/game_map_tests --gtest_filter='*MenusGallery*'

#include "tests/game/map/menus/MenusTest.h"

#include "game/map/errors/GameErrorHandler.h"
#include "game/ui/popups/Popups.h"

namespace Lexmoor {
namespace {

// A language and the size of the screen on which its menus are opened.
struct Device {
    const char* Language;
    float Width, Height;
};

class MenusGalleryTest : public MenusTest, public testing::WithParamInterface<Device> {
protected:
    /// No label says its key, and the panel fits the screen.
    void Look(const std::string& name) {
        Settle();
        Play("frames 30");
        const SceneObject& screen = UI::Screens().TopScreen()->Object();
        // An underscore within a text gives away a key without a translation, as game_language
        // would. Texts that begin with one are let through, and so is the label called name.
        for (const Text* label : screen.GetAllInChildren<Text>())
            EXPECT_TRUE(label->GetText().find('_') == std::string::npos || label->GetText().starts_with('_') ||
                        label->Name() == "name")
                << name << ": " << label->GetText();
        // A screen 960 high leaves room for a panel of less than 800.
        if (const SceneObject* panel = screen.Find("panel"))
            EXPECT_LT(panel->GetTransform().Height(), screen.GetTransform().Height() - 160) << name;
        // The brackets join the dash and the name into a string first, as two plain character
        // pointers can't be added. The English map becomes en-map.png.
        if (const char* folder = std::getenv("SCREENSHOTS"))
            Screenshot(std::filesystem::path(folder) / (GetParam().Language + ("-" + name) + ".png"));
    }
    void LookAndLeave(const std::string& name) {
        Look(name);
        Play("key Escape\nframes 30");
    }
};

TEST_P(MenusGalleryTest, All) {
    Screen::Current().Resize({GetParam().Width, GetParam().Height});
    if (GetParam().Language != std::string("en"))
        GiveGlobals(R"({"r5_privacy_policy_url": "x", "r5_term_of_service_url": "x", "r5_dont_sell_my_info_url": "x",
                        "brindle_ad_partners_url": "x"})");
    OpenMapAt(34);
    Speak(GetParam().Language);
    Look("map");

    Play("tap SagaMapPage/profile\nwait ProfilePopup");
    Look("profile");
    Play("tap edit\nwait EditProfilePopup");
    LookAndLeave("edit-profile");
    // LookAndLeave has closed the editor, and this closes the profile below it.
    Play("key Escape\nframes 30");

    PushPopup<IDictionaryView>("DictionaryView", [](IDictionaryView& view) {
        view.Init({"HEATHER", "MOOR"}, DictionaryRequestSource::TILE, nullptr, nullptr, {"MOOR"});
    });
    Play("wait DictionaryView");
    // The fake answers with the id it was last asked for, so the view has to be open before a word
    // is defined.
    dictionary.Define("HEATHER", "1. common Old World heath represented by many varieties\n2. interwoven yarns");
    dictionary.Define("MOOR", "open land usually with peaty soil covered with heather and bracken and moss");
    Look("dictionary");
    Play("tap DictionaryView/next");
    LookAndLeave("hidden-word");

    Service<GameErrorHandler>().ShowSync(nullptr);
    LookAndLeave("sync-error");

    Play("tap settings\nwait SettingsPopup\ntap vibration");
    Look("settings");
    // Escape leads from here back to the settings, where the next two steps find their buttons.
    Play("tap delete_account\nwait ConfirmationPopup");
    LookAndLeave("delete");
    Play("tap game_language\nwait UiLanguagePopup");
    LookAndLeave("menu-language");
    Play("tap puzzle_language\ntap language_es");
    Look("puzzle-language");
    Play("tap CampaignLanguagePopup/confirm\nwait LanguageLoaderPopup");
    Look("language-loader");
    // The new puzzle language ends on the map again, which has to be ready before its screens are
    // replaced.
    WaitForMap();

    // Comes last, since it takes away the map on which the menus above were opened.
    ReplaceScreens(Resources::Require<Template>("MainMenu"));
    Play("frames 60");
    Look("main-menu");
}

// The language names the run, as in MenusGalleryTest.All/de, so no language may stand here twice.
INSTANTIATE_TEST_SUITE_P(, MenusGalleryTest,
                         testing::Values(Device{"en", 540, 960}, Device{"de", 540, 1200}, Device{"ar", 720, 960},
                                         Device{"es", 540, 960}),
                         [](const auto& info) { return std::string(info.param.Language); });

} // namespace
} // namespace Lexmoor
