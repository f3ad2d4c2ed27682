/*
 * Plays the level event from its launch to its trophy and checks what it leaves behind in the
 * campaign, the resources and the menu. The usual path is Load, WaitForMap, LaunchEvent, a wait
 * for EventMap, a tap on play and then words swiped on the board. Progress is kept in the player's
 * record of the event, which tests also write to directly to skip levels. Most cases start with a
 * player whose campaign is in German; the map's own fixture switches to English.
 */
#include "game/board/tiles/Tile.h"
#include "game/events/levels/EventLaunchManager.h"
#include "game/events/levels/EventLevelModeHandlers.h"
#include "game/events/levels/EventsPopupController.h"
#include "game/events/model/EventsModel.h"
#include "game/events/model/PlayerEventsModel.h"
#include "game/events/tournament/TournamentService.h"
#include "game/extras/piggy/PiggyBankManager.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/model/levels/LevelCollections.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/daily/DailyGoalsProgressModel.h"
#include "game/social/friends/FriendsManager.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/engagement/Banner.h"
#include "tests/game/tutorials/TutorialTest.h"

#include "engine/graphics/Texture.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

/// The player is far in English, and has just begun in German.
class LevelEventTest : public TutorialTest {
protected:
    // The two languages stand at levels far apart, so progress that lands in the wrong one shows.
    // The date lies within a run of the level event, which Event and Record rely on.
    LevelEventTest() {
        SetDate("2026-12-30T12:00");
        GivePending({});
        GivePlayer(R"({"campaign_language": "de", "language_progression": {"en": {"level": 50}, "de": {"level": 2}}})");
        GiveGlobals(R"({"force_fast_play": false})");
    }

    // Asks the service anew at each call, so the answer follows the date. There is none to be had
    // when no level event runs.
    static auto Event() { return Service<EventsModel>().RunningEvent<LevelEventModel>(); }
    // May be called only while the event runs, as the result of Event is used unchecked. The
    // reference leads to the live record, so writing to Level moves the player along the event's
    // road.
    static PlayerEventLevelsModel& Record() { return *Service<PlayerEventsModel>().GetPlayerEventModel(*Event()); }

    // Finds the open words one after another and stops at the end popup without tapping anything,
    // so the caller decides how to leave. The level must have been opened already.
    void WinLevel() {
        WaitForWheel();
        // The scene may go away during the frames after the last word, and the board with it, so
        // the scene is asked for first.
        while (FindScene() && Board().RemainingWords() > 0) {
            Swipe(Board().OpenWords().front()->Word);
            Play("frames 40");
        }
        Play("wait EndLevelPopup/next_button");
    }
};

TEST_F(LevelEventTest, ItLeadsToItsTrophyWithoutATraceInTheCampaign) {
    Load();
    WaitForMap();
    // A campaign level is begun and left with one word found. This is the state that the event
    // must not touch, and it is compared again near the end.
    Map().Play();
    WaitForWheel();
    Swipe(Board().OpenWords().front()->Word);
    Play("frames 60\nkey Escape\ngone board");
    const auto saved = Player().SavedLevel;
    ASSERT_TRUE(saved && saved->WordsFound.size() == 1);

    EventLaunchManager::LaunchEvent();
    Play("wait EventMap\nframes 200\ntap EventMap/play");
    WinLevel();
    // Level counts the levels that were won: 1 after the first win, so the level that follows is
    // number 2.
    EXPECT_EQ(Record().Level, 1);
    Play("expect next_button \"" + Localized("level_complete.next") + "\"\ntap next_button");
    PlayUntil([] { return FindScene() && Scene().CurrentLevel() == 2; });
    // 13 of the 14 levels count as won from here on, so play opens the last one. The open level 2
    // has to be left first.
    Record().Level = 13;
    Scene().QuitLevel(false, true);
    Play("gone board\nframes 200\ntap EventMap/play");
    WinLevel();
    // The trophy is there once the level has ended, before the map and its popup are seen. The
    // popup then only shows it, and the list stays the same with its single entry.
    const std::vector trophies{Event()->EventTrophy};
    EXPECT_EQ(Service<PlayerEventsModel>().Trophies(), trophies) << "the event may end before its map shows it";
    // After the last level there is no next one, so the button speaks of the map, and the popup
    // with the trophy follows there.
    Play("expect next_button \"" + Localized("level_complete.map") +
         "\"\ntap next_button\nwait EventRewardTrophyPopup");
    EXPECT_EQ(Service<PlayerEventsModel>().Trophies(), trophies);
    Play("tap ok\ngone EventRewardTrophyPopup\nframes 60");
    EXPECT_LT(XOf("EventMap/level_14"), 1080) << "the road opens at its end";
    Record().Level = 13; // as where the level that was won is the last one in another language only
    const auto levels = Event()->MakeLevels("de");
    // Level 14 is completed a second time through the handler alone, without playing it. The
    // record is back at 13, so this looks like a first win of the last level, and yet the trophy
    // must not be listed twice.
    EventLevelModeHandlers(Service<PlayerEventsModel>().GetPlayerEventModel(*Event()), Event(), levels)
        .EndLevelSaveHandler->OnLevelCompleted(*levels->GetLevel(14, 0));
    EXPECT_EQ(Service<PlayerEventsModel>().Trophies(), trophies);
    PushPopup(EventsPopupController::kTemplate);
    Play("expect about \"" + Localized("event_trophy_description") + "\"\nkey Escape\ngone EventsPopup");

    // Two levels of the event were won in between, but the campaign still has its saved level with
    // one word, and German still stands at level 2.
    EXPECT_EQ(Player().SavedLevel, saved);
    EXPECT_EQ(saved->WordsFound.size(), 1u);
    EXPECT_EQ(Player().HighestLevelNotCompleted(), 2);

    // The event is over by now, while its map is still open. The map has to say so and close by
    // itself.
    SetDate("2027-01-05T12:00");
    Play("wait ConfirmationPopup\nframes 30\nkey Escape\ngone EventMap"); // as its only button does
    WaitForMap();
    // Only one screen is left, so neither the event's map nor its popup stays on the stack.
    EXPECT_EQ(UI::Screens().StackSize(), 1);
}

TEST_F(LevelEventTest, ItsCardStaysAsItBegins) {
    GivePlayer(
        R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_events_screen_tutorial_popup"}]}})");
    // One minute before the event begins. The card is there already, but has no button to open it.
    SetDate("2027-03-22T23:59");
    Load();
    WaitForMap();
    Menu().GoTo(ItemIdentifier::Events);
    Play("wait LevelEventCard");
    EXPECT_FALSE(IsShown("LevelEventCard/open"));
    PushPopup(EventsPopupController::kTemplate);
    Play("wait EventsPopup\nhidden EventsPopup/play");
    // The first second of the event belongs to it. A comparison that leaves the start out would
    // keep the button hidden here.
    SetDate("2027-03-23T00:00");
    Play("frames 2");
    EXPECT_TRUE(IsShown("EventsPopup/play")) << "in the very second";
    Play("key Escape\ngone EventsPopup");
    // The card was below the popup when the event began. It has to find out without the page being
    // opened again.
    PlayFor(3);
    EXPECT_TRUE(IsShown("LevelEventCard/open"));
}

// The version asked for is far above the game's own, so play leads to a request to update instead
// of the map.
TEST_F(LevelEventTest, OneForANewerGameLeadsToItsUpdate) {
    GiveConfig(R"({"events": {"events": {"min_version": "999"}}})");
    Load();
    WaitForMap();
    PushPopup(EventsPopupController::kTemplate);
    Play("tap EventsPopup/play\nexpect ConfirmationPopup/title \"" + Localized("event_update_required_title") +
         "\"\ntap ConfirmationPopup/confirm\ngone ConfirmationPopup");
}

TEST_F(LevelEventTest, ItsCardKnowsOfTheTrophyAsSoonAsOneComesBack) {
    GivePlayer(
        R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_events_screen_tutorial_popup"}]}})");
    Load();
    WaitForMap();
    Menu().GoTo(ItemIdentifier::Events);
    Play("wait LevelEventCard");
    // The event's map opens above the events page, so the card that is looked at afterwards is the
    // one that was there before.
    EventLaunchManager::LaunchEvent();
    Play("wait EventMap\nframes 200");
    // Set by hand, which saves winning 14 levels. The card has to read the record again when the
    // map above it closes.
    Record().Rewarded = true; // as its ceremony does
    Play("key Escape\ngone EventMap\nexpect LevelEventCard/status \"" + Localized("event_trophy_description") + "\"");
}

// The first win is cut off before its end popup, the second is seen through to it. Level, points
// and savings must move once in both cases.
TEST_F(LevelEventTest, AWinCountsOnceWhetherItsEndIsSeenOrNot) {
    SwitchOn("piggy_bank");
    Load();
    // Returns right after the last word, without waiting for the end of the level. What follows in
    // the test is thus up to the caller.
    const auto findAllWords = [this] {
        WaitForMap();
        EventLaunchManager::LaunchEvent();
        Play("wait EventMap\nframes 200\ntap EventMap/play");
        WaitForWheel();
        while (Board().RemainingWords() > 0) {
            // Unlike WinLevel, this loop swipes without the waiting that Swipe may add, so that
            // the level's end isn't reached by accident.
            SwipeOnly(Board().OpenWords().front()->Word);
            Play("frames 40");
        }
    };
    const auto savings = [] { return Service<PiggyBankManager>().CurrentContent()["gold"]; };
    std::int64_t points = Owned("travel_points");
    // The game is opened again while the end of the level is still to come. The win, its points
    // and the gold in the piggy bank have to be there all the same.
    findAllWords();
    Reopen();
    EXPECT_EQ(Record().Level, 1);
    EXPECT_GT(Owned("travel_points"), points);
    EXPECT_GT(savings(), 0);

    points = Owned("travel_points");
    findAllWords();
    // Saving in the middle of the ending is a second occasion to count the win, besides the popup
    // that comes later.
    Service<IGameSaver>().SaveLocalGame();
    // Read after the save and before the popup. With 10 points owned and 4 earned, the end has to
    // be 14; counting twice would give 18.
    const std::int64_t earned = Owned("current_level_travel_points"), saved = savings();
    Play("wait EndLevelPopup/contribution\nwait EndLevelPopup/next_button");
    // The popup shows the contribution but must not add it to the savings again.
    EXPECT_EQ(savings(), saved);
    EXPECT_EQ(Record().Level, 2);
    EXPECT_EQ(Owned("travel_points"), points + earned);
}

TEST_F(LevelEventTest, ALostAttemptBringsATournamentNothing) {
    GivePlayer(R"({"campaign_language": "en"})");
    SetDate("2027-01-06T12:00");
    Load();
    WaitForMap();
    auto& events = Service<EventsModel>();
    const std::int64_t now = DateUtils::NowServerTimestamp();
    // Began a minute ago and lasts another day, so it runs throughout both attempts.
    events.AddEvent("tournament_157", now - 60, now + 86'400, "default", "default");
    // Marked as shown, so that the tutorial doesn't come up when the level is entered and get in
    // the way of the swipes.
    Service<PlayerEventsModel>()
        .GetPlayerEventModel(*events.RunningEvent<TournamentEventModel>())
        ->EnterLevelTutorialShown = true;
    Map().Play();
    WaitForWheel();
    // A copy, because the board is replaced by the replay and the same word is needed there.
    const std::string word = Board().OpenWords().front()->Word;
    // The points arrive some time after the swipe, so the check waits for them. In both attempts
    // the level's count is to stand at 1, with nothing carried over.
    const auto findWord = [&] {
        Swipe(word);
        PlayUntil([] { return Owned("current_level_event_points") > 0; });
        EXPECT_EQ(Owned("current_level_event_points"), 1);
    };
    findWord();
    // The level is lost by a direct call, after the word has brought its point.
    Board().FailLevel();
    Play("wait LosePopup\nframes 30\ntap replay\ngone LosePopup");
    WaitForWheel();
    findWord();
}

TEST_F(LevelEventTest, ACampaignLevelsEndAnnouncesTheNextTournament) {
    GivePlayer(R"({"campaign_language": "en", "language_progression": {"en": {"level": 51}}})");
    GiveGlobals(R"({"star_widget": false})");
    SetDate("2027-01-06T12:00");
    Load();
    WaitForMap();
    const std::int64_t now = DateUtils::NowServerTimestamp();
    // It starts a day from now, so the sign at the level's end is an announcement and not a
    // running tournament.
    Service<TournamentService>()
        .EnqueueTournament(
            {.Id = "next", .StartTimestamp = now + 86'400, .EndTimestamp = now + 7 * 86'400, .UiConfig = "shells"})
        .Forget();
    Map().Play();
    WinLevel();
    // The tap has to close the popup as well as the level, and to leave the menu on the page of
    // the events.
    Play("tap EndLevelPopup/EventsButton/next\ngone board\nframes 60");
    EXPECT_EQ(Menu().SelectedItemIdentifier(), ItemIdentifier::Events);
}

// The first level's letters tell the languages apart, since both have 14 levels. A language that
// the event doesn't have falls back to the English levels.
TEST_F(LevelEventTest, EveryLanguageHasItsLevels) {
    Load();
    const auto english = Event()->MakeLevels("en"), german = Event()->MakeLevels("de");
    EXPECT_EQ(english->GetNumOfLevels(), 14);
    EXPECT_EQ(german->GetNumOfLevels(), 14);
    EXPECT_NE(german->GetLevel(1, 0)->Letters, english->GetLevel(1, 0)->Letters);
    EXPECT_EQ(Event()->MakeLevels("xx")->GetLevel(1, 0)->Letters, english->GetLevel(1, 0)->Letters);
}

// With a table that doesn't exist, the event has no levels. Then 0 of 0 are won, which must not
// pass for having won them all.
TEST_F(LevelEventTest, WithoutLevelsThereIsNoTrophyToWin) {
    GiveConfig(R"({"events": {"level_events": {"data_models": "no_such_tab"}}})");
    Load();
    WaitForMap();
    EventLaunchManager::LaunchEvent();
    Play("wait EventMap\nframes 200");
    EXPECT_FALSE(IsShown("EventRewardTrophyPopup"));
    EXPECT_TRUE(Service<PlayerEventsModel>().Trophies().empty());
}

// The event's map is a menu with a single page, and lies above the main one.

class LevelEventMapTest : public LevelEventTest {
protected:
    // In English the player stands at level 50, as the base fixture has it, instead of at level 2.
    // Tests that need another level give their own progression.
    LevelEventMapTest() { GivePlayer(R"({"campaign_language": "en"})"); }

    // Includes Load, so a test must have given its config, player and switches before. The frames
    // give the map time to come to rest before something on it is tapped.
    void OpenEvent() {
        Load();
        WaitForMap();
        EventLaunchManager::LaunchEvent();
        Play("wait EventMap\nframes 200");
    }
    void OpenEventLevel() {
        OpenEvent();
        Play("tap EventMap/play");
        WaitForWheel();
    }
    // The selected page alone could be right beneath the event's map. The menu has to be visible,
    // too, which shows that what lay above it is gone.
    void ExpectPage(ItemIdentifier page) {
        EXPECT_TRUE(IsShown("SwipyMenu"));
        EXPECT_EQ(Menu().SelectedItemIdentifier(), page);
    }
};

TEST_F(LevelEventMapTest, ThePlayersOwnPicturesLeadToTheAvatars) {
    GiveConfig(R"({"vanity": {"globals": {"enabled": true, "minimum_level": 1}}})");
    OpenEvent();
    Play("tap EventMap/profile\ntap edit\ntap collection\nframes 60");
    ExpectPage(ItemIdentifier::VanityShop);

    // Goes back to the map first. Otherwise the shop would still be selected from the first way,
    // and the second check would pass without the pin doing anything.
    Menu().GoTo(ItemIdentifier::SagaMap);
    EventLaunchManager::LaunchEvent();
    Play("wait EventMap\nframes 200\ntap EventMap/portrait/pin\nframes 60");
    ExpectPage(ItemIdentifier::VanityShop);
}

/// Friends who have just begun stand on levels of the same numbers, in the campaign.
TEST_F(LevelEventMapTest, NobodyElseStandsOnItsMap) {
    Load();
    WaitForMap();
    Player().SetName("Zoe");
    // Friends at levels 1, 2 and 3, where the event's map has places of the same numbers. If it
    // took them from the campaign, there would be more than one pin.
    for (int level = 1; level < 4; ++level) {
        const auto other = std::make_shared<SocialData>();
        other->Id = std::to_string(level);
        other->Name = "Ada";
        other->MaxLevel = level;
        Service<FriendsManager>().AddNewCustomFriend(other);
    }
    EventLaunchManager::LaunchEvent();
    Play("wait EventMap\nframes 200");
    EXPECT_EQ(Engine::FindByPath("EventMap/portrait/pin").size(), 1u);
    EXPECT_EQ(TextOf("EventMap/portrait/pin/name"), "Zoe");
}

TEST_F(LevelEventMapTest, MayHaveALookOfItsOwnAndARoadThatEnds) {
    // The map named "short" has two parts: one with a path for levels, and one that ends the road.
    // The other keys replace pictures, and two of these are checked below.
    GiveConfig(R"({"events": {"level_events": {"map": "short", "timer_background": "emblems/moor_dawn",
                       "timer_text_color": "#FF0000", "portrait_container_image": "emblems/forest_noon",
                       "end_path_image": "emblems/coast_dusk"}},
                   "events_maps": {"short": [
                       {"map_name": "moor_dusk", "place_name": "world.moor_dusk", "path": "Path14",
                        "node_image": "emblems/moor_dusk", "background_image": "worlds/moor_dusk", "level_image_paths": ["worlds/moor_dusk"]},
                       {"map_name": "end", "place_name": "world.moor_dusk", "path": "EndPath",
                        "background_image": "worlds/moor_dusk", "level_image_paths": ["worlds/moor_dusk"]}]}})");
    OpenEvent();
    // The end of the road has to be scrolled into view. It shows the sign, and not the part for a
    // road that goes on.
    Play("scroll EventMap/list -200\nwait EventMap/sign\nhidden EventMap/endless");
    // Goes from the image to its sprite and texture, so the name is that of the picture really in
    // use, not the one in the config. A path that finds nothing fails at once.
    const auto picture = [](const std::string& path) {
        return FindByPath(path).at(0)->Get<Image>()->GetSprite()->GetTexture()->Name();
    };
    EXPECT_EQ(picture("EventMap/sign"), "emblems/coast_dusk");
    EXPECT_EQ(picture("EventMap/event_timer"), "emblems/moor_dawn");
}

TEST_F(LevelEventMapTest, AnotherPuzzleLanguageAsksForTheLevelAndLeadsToTheMainMenu) {
    OpenEventLevel();
    UI::OpenScreen("SettingsPopup");
    // The first confirmation belongs to the choice of language, the second to the level that is
    // still open. Only then are the new language's files loaded.
    Play("wait puzzle_language\nframes 20\ntap puzzle_language\ntap language_es\n"
         "tap CampaignLanguagePopup/confirm\nwait ConfirmationPopup\nframes 20\ntap ConfirmationPopup/confirm\n"
         "wait LanguageLoaderPopup\ngone LanguageLoaderPopup\nframes 60");
    ExpectPage(ItemIdentifier::SagaMap);
}

/// On a Thursday, shortly before bingo begins.
TEST_F(LevelEventMapTest, ASignAtALevelsEndLeadsToItsPage) {
    // Set before OpenEventLevel, as the game is loaded there. The level event runs on this day as
    // well, so a level can be won.
    SetDate("2026-12-31T12:00");
    GivePlayer(R"({"language_progression": {"en": {"level": 70}}})");
    SwitchOn("feature_bingo");
    OpenEventLevel();
    WinLevel();
    // The sign lies in the end popup, which itself lies above the level and the event's map. One
    // tap has to clear all of them away to show the main menu's page.
    Play("wait BingoFeatureEndLevelIcon/preview\nframes 60\ntap BingoFeatureEndLevelIcon/preview\n"
         "gone EndLevelPopup\ngone board\nframes 60");
    ExpectPage(ItemIdentifier::Events);
}

TEST_F(LevelEventMapTest, NewsAtALevelsEndLeadToTheirPage) {
    GivePlayer(R"({"language_progression": {"en": {"level": 80}}})");
    SwitchOn("feature_announcement_popup");
    // The start is 2026-12-30 at 12:05 UTC. The level is opened at 12:00, before it, and won at
    // 12:10, after it, so the news first become due during the level.
    GiveConfig(R"({"feature_announcement_popup": {"announcements": [{"id": "events", "enabled": true,
        "popup_visual": "events", "redirection": "events", "show_end_level": true, "start_ts": 1798632300}]}})");
    OpenEventLevel();
    SetDate("2026-12-30T12:10"); // the announcement has begun
    WinLevel();
    Play("wait AnnouncementPopup\nframes 30\ntap AnnouncementPopup/go\ngone board\nframes 60");
    ExpectPage(ItemIdentifier::Events);
}

/// The level isn't saved.
TEST_F(LevelEventMapTest, ABannerAsksBeforeItEndsALevelBelowAPopup) {
    OpenEventLevel();
    // One word is found, so there is progress that ending the level would lose.
    Swipe(Board().OpenWords().front()->Word);
    Play("frames 60\ntap board/home\nwait MoreButtonPopup\nframes 20");
    ShowBanner();
    Play(std::string("frames 60\ntap ") + kBanner + "\nwait ConfirmationPopup");
    // The banner has only asked so far. The level must still be there below the two popups.
    EXPECT_TRUE(FindScene());
}

TEST_F(LevelEventMapTest, TheBackKeyKeepsAWinWhoseLettersAreOnTheirWay) {
    OpenEventLevel();
    // The frames come before the swipe and not after it. So the loop ends right after the last
    // word, while its letters are still flying.
    while (Board().RemainingWords() > 0) {
        Play("frames 40");
        SwipeOnly(Board().OpenWords().front()->Word);
    }
    Play("frames 2");
    // Makes sure that the moment is the right one: the words are found, but the board has no
    // result yet. Later, the test would check an ordinary win.
    ASSERT_EQ(Board().Result(), BoardResult::None);
    const std::int64_t points = Owned("travel_points");
    std::int64_t earned = 0; // some of it is still on its way
    // The level's points go up while letters arrive and drop to 0 when they are paid. Keeping the
    // highest value finds the full sum: of 3, 5 and 0 it keeps 5. The subscription is declared
    // after the variable it writes to, so it ends first.
    const auto counting = Player().Resources().Modified.Subscribe(
        [&] { earned = std::max(earned, Owned("current_level_travel_points")); });
    Play("key Escape\ngone board\nframes 60");
    EXPECT_GT(earned, 0);
    EXPECT_EQ(Record().Level, 1);
    // The sum has to be exact, so the win is neither lost with the back key nor paid twice.
    EXPECT_EQ(Owned("travel_points"), points + earned);
    EXPECT_EQ(Owned("current_level_travel_points"), 0) << "they are paid";
}

TEST_F(LevelEventMapTest, ItsWordsMoveTheDailyGoalsOnce) {
    GiveConfig(R"({"daily_goals": {"daily_goals": [
        {"id": "words", "type": "complete_word", "require": 99, "duration": 24, "enabled": true}]}})");
    OpenEventLevel();
    const auto progress = [] { return Service<DailyGoalManager>().Progress()->FindGoal("words")->Progress; };
    // Read before the first swipe, so it is the number of all words of the level and thus what the
    // goal has to reach.
    const int words = Board().RemainingWords();
    // One word is left over, to be completed by hints instead of a swipe.
    while (Board().RemainingWords() > 1) {
        SwipeOnly(Board().OpenWords().front()->Word);
        Play("frames 40");
    }
    EXPECT_EQ(progress(), words - 1);
    // Every hidden letter of the last word gets a hint of its own. One hint then uncovers the
    // first letter, which brings the next hint, and so on until the word is complete.
    for (const Ref<Tile>& tile : Board().GetWordTiles(*Board().OpenWords().front()))
        if (tile->IsHidden())
            tile->SpawnCollectible(
                std::make_shared<PowerUpCollectibleModel>(Json(R"({"type": "hint_power_up", "pos": [0, 0]})")));
    EXPECT_TRUE(Board().HintPowerUp(Scene().Object()));
    Reopen(); // before the letter has come, which brings the next one
    EXPECT_EQ(Record().Level, 1);
    // The last word counts although the game was closed during the chain of hints, and it counts
    // once: with 5 words it is 5, not 4 or 6.
    EXPECT_EQ(progress(), words);

    WaitForMap();
    EventLaunchManager::LaunchEvent();
    // Level 1 is won already, and is opened again from its place on the map.
    Play("wait EventMap\nframes 200\ntap EventMap/level_1");
    WaitForWheel();
    Swipe(Board().OpenWords().front()->Word);
    EXPECT_EQ(progress(), words) << "a level that was won before brings nothing";
}

TEST_F(LevelEventMapTest, AWinKeepsItsPointsThoughTheWindowIsClosedInAGameAboveIt) {
    SwitchOn("feature_wordrow");
    GivePlayer(R"({"wordrow": {"tutorial_shown": true}})");
    OpenEventLevel();
    // The last swipe is followed by no frames, so the other game opens while the level is still
    // ending.
    while (Board().RemainingWords() > 0) {
        Play("frames 40");
        SwipeOnly(Board().OpenWords().front()->Word);
    }
    // Read after the last word and before the win is paid, so that the increase below can only
    // come from the win.
    const std::int64_t points = Owned("travel_points");
    Map().OpenWordRow("board_widget");
    Play("wait WordRowBoard/keyboard\nframes 60");
    Reopen();
    EXPECT_EQ(Record().Level, 1);
    EXPECT_GT(Owned("travel_points"), points);
}

} // namespace
} // namespace Lexmoor
