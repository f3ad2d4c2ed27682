/*
 * Checks the title screen: where its button and the terms lead, how it wears a skin, which picture
 * it lends to a board, and when its widgets against adverts show. Small fakes stand in for the
 * reminder, the inbox and the session, and have to be handed over before the game loads.
 * OpenMainMenu() then loads the player, clears the screens and opens the menu by itself, so that
 * nothing else lies on the stack.
 */
#include "game/contracts/adverts/IRemoveAdsReminder.h"
#include "game/contracts/social/IInbox.h"
#include "game/map/main_menu/MainMenuController.h"
#include "tests/game/map/MenusTest.h"

#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/ui/canvas/RawImage.h"

namespace Lexmoor {
namespace {

struct Reminder : Object, IRemoveAdsReminder {
    bool CanShow() const override { return true; }
    // Counts the requests without opening anything, and leaves the callback uncalled.
    void ShowPopup(TrackingOpenSource, ScreenCallback) override { ++Shown; }
    int Shown = 0;
};

struct Inbox : Object, IInbox {
    void SendToSelf(const RewardInboxMessage&, const std::vector<std::string>&) override {}
    // Gives the same answer for any letter, so a test needn't know its id.
    bool Holds(std::string_view) const override { return HasLetter; }
    bool HasLetter = false;
};

class MainMenuTest : public MenusTest {
protected:
    // The fakes below are members and die before the base class does. Ending the game here, while
    // they still exist, keeps it from calling into destroyed objects.
    ~MainMenuTest() override { End(); }

    void OpenMainMenu(int level) {
        GivePlayerAtLevel(level);
        Load();
        Settle();
        UI::Screens().PopAll();
        Audio::StartPlaylist("Music_Level"); // a level's go on until then
        UI::OpenScreen("MainMenu");
    }

    Reminder reminder;
    Inbox inbox;
    Tests::FakeSession session;
};

TEST_F(MainMenuTest, PlayLeadsToTheMap) {
    OpenMainMenu(12);
    Play("wait animated_logo\nhidden daily_puzzle");
    // The level's music set in OpenMainMenu() must have given way to the menu's.
    EXPECT_EQ(Audio::CurrentPlaylist(), "Music_Menu");
    Play("tap MainMenu/play\nhidden MainMenu");
    WaitForMap();
}

/// A board right above it, as the quiz after the terms, lies on its picture.
TEST_F(MainMenuTest, GivesItsPictureToWhatLiesAboveAndHasRoomForTheCalendarsButton) {
    OpenMainMenu(30);
    Play("wait MainMenu");
    const auto& title = *UI::Screens().TopScreen()->Get<MainMenuController>();
    EXPECT_TRUE(title.Loaded());
    ASSERT_TRUE(title.Background());
    // The very same picture is expected, not just an equal one, so the board appears without a
    // visible change behind it.
    EXPECT_EQ(BoardSceneController::DefaultBackground(), title.Background());
    // The button is put in by hand under its own name, by which the path in the next step finds
    // it.
    Resources::Require<Template>("DailyPuzzles/CalendarButton")
        ->Instantiate(FindByPath("MainMenu").at(0), CopyName::Same);
    Play("tap calendar_button\nwait CalendarController");
}

TEST_F(MainMenuTest, WearsTheSkinAndFallsBackWhereItsPicturesAreMissing) {
    GiveConfig(R"({"liveops_skin": {"liveops_skin": [
        {"id": "default", "splash_screen": "worlds/canyon_dawn", "logo": "no_such_logo"}]}})");
    // Announces the message about the missing logo, which would otherwise count as a failure.
    const Tests::ExpectedLog missing("no_such_logo");
    OpenMainMenu(12);
    Play("wait animated_logo\nframes 10");
    // One missing picture must not undo the rest of the skin: the background still differs from
    // the standard one.
    EXPECT_NE(FindByPath("MainMenu/background").at(0)->Get<RawImage>()->GetTexture(),
              Resources::Require<Texture>("art/moor"));
}

TEST_F(MainMenuTest, ASkinMayHaveParticles) {
    GiveConfig(R"({"liveops_skin": {"liveops_skin": [{"id": "default", "vfx_background": "snow"}]}})");
    // Puts a template made in memory in the place of the effect's file, so the test needs no such
    // asset.
    Resources::Override("Prefabs_FX/snow", std::make_shared<Template>("snow", "object snow { ParticleEmitter }"));
    OpenMainMenu(12);
    Play("wait MainMenu/snow");
}

TEST_F(MainMenuTest, InFastPlayTheTermsLeadIntoTheLevel) {
    GivePlayer(R"({"gdpr_version": 0})");
    GiveFirstLevels();
    OpenMainMenu(1);
    // The word is swiped with no tap on a play button in between, so accepting the terms alone
    // must open the board.
    Play("wait MainMenu\ntap accept_terms\nswipe wheel/C A T\nhidden MainMenu");
}

TEST_F(MainMenuTest, TheNoAdsWidgetsShowWhileThereIsTime) {
    GiveService<IRemoveAdsReminder>(reminder);
    GiveService<IInbox>(inbox);
    GiveService<Connectivity::ISessionWatcher>(session);
    OpenMainMenu(12);
    Play("wait MainMenu\nhidden no_ads");
    // Added before there is any time, to show that the button starts without a countdown and gets
    // one later.
    Resources::Require<Template>("TimedNoAdsButton")->Instantiate(FindByPath("MainMenu").at(0), CopyName::Same);
    Play("hidden TimedNoAdsButton/countdown");

    Player().Resources().Add(ResourcePool(ResourceType::TIMED_NO_ADS, 7200));
    // 7200 seconds are two hours, and no frame has passed since they were given.
    EXPECT_EQ(TextOf("no_ads"), "02:00:00");
    Play("wait TimedNoAdsButton/countdown");
    Player().Resources().Add(ResourcePool(ResourceType::TIMED_NO_ADS, 3600));
    EXPECT_EQ(TextOf("TimedNoAdsButton/countdown"), TextOf("no_ads")) << "more time has come";
    Play("tap TimedNoAdsButton\nframes 2");
    // Three taps follow one another under different conditions: with the session as it was,
    // offline, and with a letter waiting. Just one of them may reach the reminder.
    session.Mode = Connectivity::SessionMode::Offline;
    Play("tap TimedNoAdsButton\nframes 2");
    session.Mode = Connectivity::SessionMode::Online;
    inbox.HasLetter = true;
    Play("tap TimedNoAdsButton\nhidden TimedNoAdsButton/countdown");
    EXPECT_EQ(reminder.Shown, 1) << "what is paid for isn't sold again";

    inbox.HasLetter = false;
    // Once the letter is gone, new time brings the countdown back.
    Player().Resources().Add(ResourcePool(ResourceType::TIMED_NO_ADS, 60));
    Play("wait TimedNoAdsButton/countdown");
    // Owning the lasting version hides the countdown although there is still time left.
    Player().Resources().Add(ResourcePool(ResourceType::NO_ADS, 1));
    Play("hidden TimedNoAdsButton/countdown");
}

} // namespace
} // namespace Lexmoor
