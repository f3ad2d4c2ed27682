/*
 * Plays the profile and its editor as a player would: scripts of taps and typing run against the
 * real menus, and the player, the labels and the analytics are compared afterwards. A name exists
 * in several forms here, as typed, shortened for display, translated for guests and saved, and
 * most tests check that editing does not mix them up. Saving a name that was not changed must
 * leave no analytics event.
 */
#include "game/cosmetics/VanityManager.h"
#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/profile/EditProfilePopupController.h"
#include "game/profile/ProfilePopupController.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/map/MenusTest.h"

#include "engine/assets/Template.h"
#include "engine/ui/controls/InputField.h"

namespace Lexmoor {
namespace {

class ProfileTest : public MenusTest {
protected:
    static InputField& Field() { return *FindByPath("name_field").at(0)->Get<InputField>(); }
    // Gives null when there is no helper below the object, but throws when the path itself finds
    // nothing.
    static std::shared_ptr<Texture> PictureOf(const std::string& path) {
        const auto* helper = FindByPath(path).at(0)->GetInChildren<AvatarHelper>();
        return helper ? helper->Texture : nullptr;
    }
    // Waits for the field first, so it works right after the popup was asked for, and lets ten
    // frames pass so that an answer can appear.
    void Save(const std::string& name) {
        Play("wait name_field");
        Field().SetText(name);
        Play("tap save\nframes 10");
    }
};

TEST_F(ProfileTest, NameAndAvatarSurviveARestart) {
    GivePlayer(R"({"resources": {"travel_points": 345}})");
    OpenMapAt(12);
    const std::string avatar = Player().AvatarId;
    EXPECT_TRUE(PictureOf("SagaMapPage/profile"));
    Play("tap SagaMapPage/profile\nexpect words/level 12\nexpect words/score 345\ntap edit\nhidden collection");

    // The limits are 3 and 15 characters: the second name has 2 and the last one 16, counting the
    // space and the mark.
    for (const char* refused : {"", "Al", "Sixteen letters!"}) {
        Save(refused);
        Play("expect error \"" + Localized("profile.name_error", 3, 15) + "\"");
    }
    EXPECT_TRUE(analytics.NamesStartingWith("profile.").empty());

    Field().SetText(""); // one types on after an error
    Play("type <b>Zoë\nkey Enter\ngone EditProfilePopup\nframes 10");
    // Six characters mean that the tag is shown as text; read as markup it would leave three. The
    // ë counts as one although it takes two bytes.
    EXPECT_EQ(FindByPath("ProfilePopup/player/name").at(0)->Get<Text>()->CharacterCount(), 6);
    EXPECT_EQ(analytics.Last("profile.name_set").dump(),
              R"({"profile":{"edit_source":"from_player_profile","first_time":false}})");
    // Saves again without a change, which must not add a second event to the one above.
    Play("tap edit\ntap save\ngone EditProfilePopup\ntap ProfilePopup/close\ngone ProfilePopup");
    EXPECT_EQ(analytics.NamesStartingWith("profile.").size(), 1);
    EXPECT_EQ(TextOf("SagaMapPage/profile/name"), EscapeMarkup("<b>Zoë"));

    // From here on the name and avatar come from what was saved.
    Relaunch();
    EXPECT_EQ(Player().Name(), "<b>Zoë");
    EXPECT_EQ(Player().AvatarId, avatar);
}

TEST_F(ProfileTest, AGuestIsShownInTheMenusLanguageAndStoredInEnglish) {
    GivePlayer(R"({"name": "Guest12ab34"})");
    OpenMapAt(12);
    // The guest's name is translated for display and in the editor. Saving the translation
    // untouched must not store it, or the name would stay Spanish in other languages.
    Play(R"(tap settings
            wait SettingsPopup
            frames 2
            tap game_language
            tap language_es
            tap UiLanguagePopup/confirm
            tap SettingsPopup/close
            expect SagaMapPage/profile "Invitado 12ab34"
            tap SagaMapPage/profile
            tap edit
            expect name_field "Invitado 12ab34"
            tap save
            gone EditProfilePopup
            expect ProfilePopup/player "Invitado 12ab34")");
    EXPECT_EQ(Player().Name(), "Guest12ab34");
    EXPECT_TRUE(analytics.NamesStartingWith("profile.").empty());
    Play(R"(tap ProfilePopup/close
            tap settings
            wait SettingsPopup
            frames 2
            tap game_language
            tap language_ar
            tap UiLanguagePopup/confirm
            tap SettingsPopup/close
            frames 60)");
    // After the change to Arabic both labels, on the page and on the map's pin, must turn their
    // direction.
    for (const char* label : {"SagaMapPage/profile/name", "pin/name/label"})
        EXPECT_TRUE(FindByPath(label).at(0)->Get<Text>()->Style().isRightToLeft) << label;
}

TEST_F(ProfileTest, ALongNameIsEditedAndKeptAsItWasTyped) {
    // The short form is for labels, while the editor offers the full one. Saving must not replace
    // the full name by the short one.
    GivePlayer(R"({"name": "Bartholomew...", "full_name": "Bartholomew Cob"})");
    OpenMapAt(12);
    Play("tap SagaMapPage/profile\ntap edit\nexpect name_field \"Bartholomew Cob\"\ntap save\n"
         "gone EditProfilePopup\nexpect ProfilePopup/player Bartholomew...");
    EXPECT_EQ(Player().FullName(), "Bartholomew Cob");
    EXPECT_EQ(SavedPlayer().GetValue("full_name").ToString(), "Bartholomew Cob");
}

TEST_F(ProfileTest, ANameIsOfferedAsItWasTypedUnlessItIsTooLongToBeSaved) {
    OpenMapAt(12);
    // The first name has just 15 characters and is offered whole. The second has 19, which the
    // editor would refuse, so its shortened form of 14 is offered and becomes the full name on
    // saving.
    for (const auto& [name, offered] : {std::pair{"Bartholomew Cob", "Bartholomew Cob"},
                                        {"Bartholomew Cobbler", "Bartholomew..."},
                                        {"Ada 😀", "Ada 😀"}}) {
        Player().SetName(name);
        Play("tap SagaMapPage/profile\ntap edit\nexpect name_field \"" + std::string(offered) +
             "\"\ntap save\ngone EditProfilePopup\ntap ProfilePopup/close\ngone ProfilePopup");
        EXPECT_EQ(Player().FullName(), offered);
    }
    EXPECT_TRUE(analytics.NamesStartingWith("profile.").empty());
}

TEST_F(ProfileTest, WithoutANameThePlayerTypesAtOnceAndGoesOn) {
    OpenMapAt(12);
    // Two letters are too few for a valid name.
    Player().SetName("Al");
    PushPopup<EditProfilePopupController>("EditProfilePopup", [](EditProfilePopupController& popup) {
        popup.Init(PlayerNameEditionSource::FromPlayerProfileFirstTime);
    });
    // The script types without tapping the field, so the field must have taken the focus by
    // itself. The result is Alma alone, so the old Al is not kept in front of it.
    Play("expect \"" + Localized("edit_profile_new_title") +
         "\"\nframes 5\ntype Alma\ntap save\ngone EditProfilePopup\n"
         "expect ProfilePopup/player Alma");
    EXPECT_EQ(analytics.Last("profile.name_set")["profile"]["first_time"], true);

    bool hasEnded = false;
    PushPopup<EditProfilePopupController>("EditProfilePopup", [&](EditProfilePopupController& popup) {
        // With a callback the popup hands over to it and does not open the rankings; without one,
        // as below, it opens them itself.
        popup.Init(PlayerNameEditionSource::FromRankings, [&] { hasEnded = true; });
    });
    Play("wait EditProfilePopup\nframes 30\ntap save\ngone EditProfilePopup\nframes 30");
    EXPECT_TRUE(hasEnded && !IsShown("RankingsPopup"));
    PushPopup<EditProfilePopupController>("EditProfilePopup", [](EditProfilePopupController& popup) {
        popup.Init(PlayerNameEditionSource::FromRankings);
    });
    Play("wait EditProfilePopup\nframes 30\ntap save\ngone EditProfilePopup\nwait RankingsPopup");
}

TEST_F(ProfileTest, ThePictureOfANewAccountShowsWhileTheNameIsEdited) {
    OpenMapAt(12);
    Play("tap SagaMapPage/profile\ntap edit\nwait EditProfilePopup\nframes 30");
    const auto before = PictureOf("EditProfilePopup");
    // Picks whichever of the two avatars is not worn, so the picture has to change.
    Player().AvatarId = Player().AvatarId == "avatar_fox" ? "avatar_owl" : "avatar_fox";
    AvatarHelper::UpdatePlayerImage();
    PlayUntil([&] { return PictureOf("EditProfilePopup") != before; });
}

TEST_F(ProfileTest, EveryAvatarCanBeWornAndShowsAtOnce) {
    OpenMapAt(12);
    auto& cosmetics = Service<VanityManager>();
    std::set<std::shared_ptr<Texture>> pictures;
    for (const auto& avatar : cosmetics.Config.Avatars) {
        // The item is given first, so that it is owned when it is activated.
        Player().Resources().Set(avatar->Id, 9);
        cosmetics.ActivateItem(*avatar);
        Play("frames 10");
        pictures.insert(PictureOf("SagaMapPage/profile"));
    }
    // The set holds distinct textures, so avatars that showed the same picture, or a change that
    // came too late, would lower the count.
    EXPECT_GE(pictures.size(), 12);
    EXPECT_FALSE(pictures.contains(nullptr));
    EXPECT_EQ(analytics.Last("profile.avatar_set")["profile"].dump(),
              R"({"edit_source":"from_vanity_store","avatar_id":")" + Player().AvatarId + "\"}");
}

TEST_F(ProfileTest, ItsButtonMayShowTheScore) {
    GivePlayer(R"({"resources": {"travel_points": 345}})");
    Load();
    // A button of its own, since this one has a label for the score. The controller finds its
    // picture and label by the names of the child objects.
    Template button("scored", R"(
object scored {
    ProfileButtonController { profileImage: picture, score: label }
    object picture { Image }
    object label {
        Text
        LocalizedText
    }
})");
    button.Instantiate();
    Play("frames 2");
    EXPECT_EQ(TextOf("scored/label"), Localized("tid_profile_wisdom", ": 345"));
}

TEST_F(ProfileTest, LeadsToTheCosmeticsOnceTheyAreOpen) {
    // Opens the cosmetics from level 1 on; in the first test, without this, the same button is
    // hidden.
    GiveConfig(R"({"vanity": {"globals": {"enabled": true, "minimum_level": 1}}})");
    OpenMapAt(12);
    Play("tap SagaMapPage/profile\ntap edit\ntap collection\ngone ProfilePopup\nframes 30");
    // Both popups must have closed, leaving the menu itself with the shop selected.
    EXPECT_EQ(UI::Screens().StackSize(), 1);
    EXPECT_EQ(Menu().SelectedItemIdentifier(), ItemIdentifier::VanityShop);
}

} // namespace
} // namespace Lexmoor
