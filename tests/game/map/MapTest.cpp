/*
 * Checks the map: its worlds and their rewards, its nodes and paths, the pages beside it, and what
 * becomes of it at the end of the campaign. Tests of behaviour open the map at a level and send
 * taps, drags or single input frames; tests of data ask the services or the nodes directly.
 * Configuration and player data are given before the map opens, because it builds its rows from
 * them. The window is 1080 wide, so a centred node stands at 540.
 */
#include "tests/game/map/MapTest.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/map/campaign/NoEventModeHandlers.h"
#include "game/map/list/MapCell.h"
#include "game/map/nodes/WorldNodes.h"
#include "game/map/page/MapWidgets.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/map/MapConfig.h"
#include "game/model/map/MapModel.h"
#include "game/rewards/granting/LevelRewardProvider.h"
#include "game/ui/effects/UIMeshLine.h"
#include "game/ui/popups/Popups.h"
#include "tests/support/Warnings.h"

#include "engine/assets/Template.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/canvas/Image.h"

#include <set>

namespace Lexmoor {

TEST_F(MapTest, CoversEveryLevelOfEveryLanguageWithARewardAtEachWorldsEnd) {
    Load();
    const MapModel& map = Service<MapModel>();
    // EndLevel() is the first level after a world, so the last level is one less. If the worlds
    // and the levels disagreed, the map would end too early or show nodes without a level.
    EXPECT_EQ(map.Data.back()->EndLevel() - 1, Service<LevelManager>().Levels.GetNumOfLevels());
    for (const auto& cell : map.Data)
        EXPECT_TRUE(Service<MapConfig>().LevelHasReward(cell->EndLevel() - 1)) << cell->WorldMapNodeName;
    for (const char* id : {"es", "de"}) {
        bool isLoaded = false;
        // Languages load in the background; the callback tells when the count of levels belongs to
        // the new one.
        Service<LevelManager>().LoadLanguage(Game().LanguageModelCollection.GetLanguage(id)->Config, id,
                                             [&] { isLoaded = true; });
        PlayUntil([&] { return isLoaded; });
        EXPECT_EQ(map.Data.back()->EndLevel() - 1, Service<LevelManager>().Levels.GetNumOfLevels()) << id;
    }
}

TEST_F(MapTest, OpensOnThePlayersLevelAndLeadsBackToIt) {
    OpenMapAt(30);
    EXPECT_NEAR(XOf("level_30/PlayerNode"), 540, 1);
    const std::string place = "expect map/name \"" + Localized("world.coast_dusk") + "\"";
    // Level 31 is ahead of the player's 30, so the tap must open nothing and the stack keeps its
    // one screen.
    Play(place + "\nexpect play \"" + Localized("campaign_language_level", 30) + "\"\ntap level_31\nframes 10");
    EXPECT_EQ(UI::Screens().StackSize(), 1u) << "a level ahead is blocked";

    Play("scroll list -30\nexpect map/name \"" + Localized("unknown_world") + "\"\nframes 40");
    // Rows that leave the view are used again: after a long scroll there may still be no more than
    // three.
    EXPECT_LE(List().Rows().size(), 3u);
    Play("tap center\n" + place);
    EXPECT_NEAR(XOf("PlayerNode"), 540, 1);
}

TEST_F(MapTest, CanBeCentredOnAWorldAndDrawsItsPathThroughCurves) {
    OpenMapAt(30);
    List().CenterScrollViewOn(CenterViewType::OnWorld);
    const SceneObject& cell = List().GetMapCellViewFromLevelIndex(30)->Object();
    // The centre less half the width is the cell's left edge.
    EXPECT_NEAR(CentreOf(cell).x - cell.GetTransform().Width() / 2, -540, 1) << "half a view before the view";

    // A point goes into the line and is read back. Type and both curve handles must survive, since
    // the line's own points are where they are kept.
    const PathPointData drawn{.Type = PathPointData::PointType::Level,
                              .Position = {10, 20, 0},
                              .HasPrevCurve = true,
                              .PrevCurvePosition = {5, 25, 0},
                              .HasNextCurve = true,
                              .NextCurvePosition = {15, 30, 0}};
    auto& path = *cell.GetInChildren<PathCreator>();
    path.Clear();
    // The conversion leaves points as they are, so the values can be compared exactly.
    path.AddPoint(drawn, [](Vector3 point) { return point; });
    LinePoint onLine = cell.GetInChildren<UIMeshLine>()->GetPointInfo(0);
    const PathPointData read = PathCreator::CreateFromUiPoint(onLine);
    EXPECT_EQ(read.Type, drawn.Type);
    EXPECT_EQ(read.PrevCurvePosition, drawn.PrevCurvePosition);
    EXPECT_EQ(read.NextCurvePosition, drawn.NextCurvePosition);
    // The type travels as the line's angle and is rounded to the nearest number, halves to the
    // even one: 2.5 gives 2 and 3.5 gives 4. What lies outside the range is brought back into it:
    // 9 gives 4 and -1 gives 0.
    for (const auto& [angle, type] : {std::pair{2.5f, 2}, {3.5f, 4}, {9.0f, 4}, {-1.0f, 0}}) {
        onLine.angle = angle;
        EXPECT_EQ(static_cast<int>(PathCreator::CreateFromUiPoint(onLine).Type), type) << angle;
    }
}

TEST_F(MapTest, AHeadingCountsTheDaysChallenges) {
    OpenMapAt(30);
    // The screen is written out here, so the test depends on the component's two keys and not on a
    // real page. With a single challenge the heading has to use the first key.
    UI::Screens().PushAndShow(std::make_shared<Template>("made", R"(object made {
        UIScreen
        use heading "widgets/heading" {
            DailyChallengeLabelComponent { singleChallengeKey: "daily_puzzle_title", multipleChallengeKey: "tid_many" }
        }
    })"));
    Play("expect made/heading \"" + Localized("daily_puzzle_title") + "\"");
}

TEST_F(MapTest, ASignSaysThatOnePlaysOffline) {
    OpenMapAt(20);
    EXPECT_TRUE(IsShown("SwipyMenu/signs/offline"));
    Play("frames 150\ntap signs/offline");
}

TEST_F(MapTest, MapAndBoardAreDrawnNoMoreOnceNobodyTouchesThem) {
    // Counts the different versions of the drawn picture within 60 frames. A result of 1 means
    // that nothing was drawn anew.
    const auto drawnFrames = [this] {
        std::set<std::uint64_t> versions;
        for (int frame = 0; frame < 60; ++frame) {
            Frame({});
            versions.insert(UiSystem::Draw().Version());
        }
        return versions.size();
    };
    constexpr double kSecondsToRest = 20;
    GiveGlobals(R"({"hints_active": false})"); // the board would point at them
    OpenMapAt(30);
    // Shows that the count does notice movement; without this, the 1 below could come from a map
    // that never draws.
    EXPECT_GT(drawnFrames(), 30u) << "the place of the next level pulses";
    PlayFor(kSecondsToRest);
    // This round is thrown away: late changes of size would otherwise be counted as movement.
    drawnFrames(); // pictures get their final size
    EXPECT_EQ(drawnFrames(), 1u);

    Play("tap play");
    WaitForWheel();
    PlayFor(kSecondsToRest);
    drawnFrames();
    EXPECT_EQ(drawnFrames(), 1u);
}

TEST_F(MapTest, TheTravelPointsExplainThemselves) {
    OpenMapAt(12);
    Play("tap total_points\ntap PopupTutorialScoreVariant/got_it\ngone PopupTutorialScoreVariant");
}

TEST_F(MapTest, PagesChangeByButtonAndSwipeAndEscapeLeadsBackThenAsks) {
    OpenMapAt(30);
    Play("tap shop_tab\nwait ConfirmationPopup\nkey Escape\ngone ConfirmationPopup\nframes 2"); // it sells nothing
                                                                                                // offline
    Play("drag 900 1500 300 1500\ngone ShopPage\nwait VanityShopPage\nframes 30");
    // A drag of 40 units is too short to turn the page, so it must slide back.
    Play("drag 600 1500 560 1500\nframes 30");
    EXPECT_EQ(Menu().SelectedItemIdentifier(), ItemIdentifier::VanityShop) << "a slow drag settles where it was";
    EXPECT_NEAR(XOf("VanityShopPage"), 540, 1);

    std::vector<int> selected;
    Menu().ListenToPages([&](int page) { selected.push_back(page); });
    Play("tap shop_tab\nframes 30\ndrag 300 1500 900 1500\nframes 30");
    // The drag after the tap pulls beyond the first page and must not report a page a second time.
    EXPECT_EQ(selected, std::vector{static_cast<int>(ItemIdentifier::Shop)});
    EXPECT_TRUE(Menu().IsStableForTutorial()) << "a swipe beyond the first page";
    // From another page Escape first goes back to the map; on the map the next one asks about
    // leaving.
    Play("key Escape\ngone ShopPage\nframes 60");
    EXPECT_NEAR(XOf("PlayerNode"), 540, 1);
    Play("key Escape\nwait ConfirmationPopup");
}

TEST_F(MapTest, ASwipeThatAnotherScreenCutsShortLeavesNoPageHalfInView) {
    OpenMapAt(30);
    InputFrame finger;
    // Frames are sent by hand here, because a scripted drag would lift the finger at its end.
    finger.buttons[InputFrame::Left] = true;
    for (const float x : {900, 800, 600}) {
        finger.mouse = {x, 1500};
        Frame(finger);
    }
    // The pages must be between two places at this point, or the rest would test nothing.
    ASSERT_FALSE(Menu().IsStableForTutorial());
    PushAlone("SettingsPopup"); // as a new event's screen comes by itself
    // The finger stays down until the menu is covered, so the menu never sees it lifted. The limit
    // of 600 frames keeps a menu that stays active from hanging the test.
    for (int frame = 0; frame < 600 && Menu().Object().IsActive(); ++frame)
        Frame(finger);
    Play("frames 30\nkey Escape\ngone SettingsPopup\nframes 90");
    EXPECT_TRUE(Menu().IsStableForTutorial());
    EXPECT_NEAR(XOf("PlayerNode"), 540, 1);
}

TEST_F(MapTest, ASwipeThatEndsWhenAnotherScreenWasAskedForChangesNoPage) {
    OpenMapAt(30);
    // The finger is lifted either one frame after the popup was asked for or 120 frames later, so
    // both the time before it shows and the time after are covered.
    for (const bool isQuick : {true, false}) {
        InputFrame finger;
        finger.buttons[InputFrame::Left] = true;
        for (const float x : {900, 800, 200}) {
            finger.mouse = {x, 1500};
            Frame(finger);
        }
        BackButtonManager::AskToLeaveGame(); // any popup
        for (int frames = isQuick ? 1 : 120; frames > 0; --frames)
            Frame(finger);
        finger.buttons = {};
        Frame(finger);
        Play("wait ConfirmationPopup\nframes 30");
        // By distance the swipe from 900 to 200 would turn the page, so the unchanged selection is
        // due to the popup.
        EXPECT_EQ(Menu().SelectedItemIdentifier(), ItemIdentifier::SagaMap);
        EXPECT_NEAR(XOf("PlayerNode"), 540, 1);
        Play("key Escape\ngone ConfirmationPopup\nframes 30");
    }
}

TEST_F(MapTest, ThePlayersLevelStaysInTheMiddleWhenTheWindowIsWidened) {
    OpenMapAt(30);
    Screen::Current().Resize({2400, 1350});
    Play("frames 2");
    // Half of the new width of 2400.
    EXPECT_NEAR(XOf("level_30/PlayerNode"), 1200, 1);
}

TEST_F(MapTest, ATapOnThePlayersPortraitOpensTheAvatars) {
    SwitchOn("vanity");
    // The page's introduction is marked as seen, so it doesn't lie over the avatars.
    GivePlayer(R"({"tutorial_popups_history": {"visited_tutorial_popups": [{"id": "id_vanity_tutorial_popup"}]}})");
    OpenMapAt(30);
    Play("tap level_30/portrait/pin\nwait VanityShopPage/collection/rows/avatar_fox");
}

TEST_F(MapTest, EverybodyOnTheMapHasAName) {
    GivePlayer(R"({"name": "Ada"})");
    OpenMapAt(24);
    EXPECT_EQ(TextOf("level_24/portrait/name"), "Ada");
    // The player moves on to 25, and the portrait at level 24 now belongs to somebody else. It
    // must have a name, and not the player's old one.
    Player().SetHighestLevelNotCompleted(25);
    List().Refresh();
    EXPECT_TRUE(IsShown("level_24/portrait/name")) << "somebody made up has taken the place";
    EXPECT_NE(TextOf("level_24/portrait/name"), "Ada");
}

TEST_F(MapTest, AHardLevelLooksHarderAndKeepsItsPictureAfterAPress) {
    OpenMapAt(31);
    auto& levels = Service<LevelManager>().Levels;
    // Both difficulties are set by hand, so the test doesn't depend on what the levels happen to
    // be.
    levels.GetLevel(29)->SharedData->Difficulty = LevelDifficulty::Normal;
    levels.GetLevel(30)->SharedData->Difficulty = LevelDifficulty::Hard;
    List().Refresh();
    const auto picture = [](int level) {
        return FindByPath("level_" + std::to_string(level) + "/image").at(0)->Get<Image>()->GetSprite();
    };
    const auto hard = picture(30);
    EXPECT_NE(hard, picture(29));
    const Vector2 node = CentreOf(*FindByPath("level_30/image").at(0));
    InputFrame finger;
    finger.mouse = node;
    finger.buttons[InputFrame::Left] = true;
    Frame(finger);
    EXPECT_NE(picture(30), hard);
    // The finger slides off with the button still down and is lifted elsewhere, so the press ends
    // without a tap that would open the level.
    finger.mouse = {5, 900};
    Frame(finger);
    Frame({});
    // The press must give back the picture it replaced, not the one of a normal level.
    EXPECT_EQ(picture(30), hard);
}

TEST_F(MapTest, ItsButtonAsksForNoVisitWhileItShows) {
    OpenMapAt(30);
    EXPECT_TRUE(IsShown("calendar_button/alert"));
    // The calendar has news, but its mark belongs on the tab when another page is open.
    EXPECT_FALSE(IsShown("map_tab/alert"));
}

TEST_F(MapTest, TheLastWorldsNameStaysAfterAPopup) {
    OpenMapAt(2001);
    const std::string name = TextOf("map/name");
    UI::OpenScreen("SettingsPopup");
    Settle();
    // Closing the popup shows the map again, which looks up the name anew; behind the last level
    // there is no world of its own to take it from.
    Play("key Escape\nframes 60");
    EXPECT_EQ(TextOf("map/name"), name);
}

TEST_F(MapTest, WithoutStarsRewardsLieOnThePathAndShowTheNextWorld) {
    GiveGlobals(R"({"star_widget": false})");
    OpenMapAt(19);
    // The reward lies past level 20, the last of its world, on the way to 21.
    EXPECT_NEAR(XOf("reward") - XOf("level_20"), 210, 1);
    // What is shown beside the reward carries the name of the world that begins with level 21.
    EXPECT_EQ(Service<MapConfig>().GetLevelRewardModel(20)->FakeRewards.at(0).Tid,
              Service<MapModel>().GetCellDataForLevel(21)->NameTid);
}

TEST_F(MapTest, WhoHasTheLookOfARewardGetsItsAlternative) {
    OpenMapAt(12);
    const LevelRewardModel reward(20, {{"tile_moss", 1}}, "1", "moss", {{"gold", 15}}, "coins");
    EXPECT_EQ(reward.Reward()["tile_moss"], 1);
    EXPECT_EQ(reward.RewardImage(), "moss");
    // The reward was built before the player owned the look, and now answers differently. It
    // decides at each call, so picture and content change together.
    Player().Resources().Set("tile_moss", 9);
    EXPECT_EQ(reward.Reward()["gold"], 15);
    EXPECT_EQ(reward.RewardImage(), "coins");
}

TEST_F(MapTest, ARewardThatWasReachedInAnotherLanguageIsNotOfferedAgain) {
    GivePlayer(R"({"language_progression": {"es": {"level": 40}}})");
    OpenMapAt(7);
    const auto mode = StandardMapViewEventHandleFactory::CreateEventHandler(false);
    // Spanish stands at 40, so what lies up to there is left out although this campaign is at 7.
    EXPECT_EQ(mode->LevelRewardProvider->GetLevelsWithRewardsPending(1, 60), (std::vector{50, 60}));
    // Once this campaign stands at 40 itself, that level's reward is pending again: the other
    // language's progress no longer hides it.
    Player().SetHighestLevelNotCompleted(40);
    EXPECT_EQ(mode->LevelRewardProvider->GetLevelsWithRewardsPending(1, 60), (std::vector{40, 50, 60}));
}

TEST_F(MapTest, EachNodeShowsItsOwnPictureAlthoughTheRowIsUsedAgain) {
    OpenMapAt(30);
    auto& node = *List().Object().GetInChildren<NodeWorld>();
    const auto picture = [&node] { return node.Object().Find("emblem")->Get<Image>()->GetSprite(); };
    const auto before = picture();
    const Tests::ExpectedLog missing("no_such");
    // A picture that can't be found must not leave the former world's emblem on a node that is
    // used again.
    node.Init(NodeState::Completed, "no_such");
    EXPECT_NE(picture(), before) << "it isn't that world's";
    node.Init(NodeState::Completed, "emblems/moor_dawn");
    EXPECT_EQ(picture()->GetTexture()->Name(), "emblems/moor_dawn");
}

TEST_F(MapTest, AWorldsMarkerMayBeItsEmblemAlone) {
    OpenMapAt(30);
    // Marker and image share one object and there are no other parts, so the marker has to do
    // without them. The red is neither of the colours expected below.
    UI::Screens().PushAndShow(std::make_shared<Template>("made", R"(object made {
        UIScreen
        NodeStateController
        Image { color: #FF0000 }
    })"));
    Play("wait made");
    SceneObject& made = *FindByPath("made").at(0);
    auto& marker = *made.Get<NodeStateController>();
    Image& emblem = *made.Get<Image>();
    marker.Init(NodeState::Blocked, emblem);
    EXPECT_EQ(emblem.GetColor(), NodeStateController::KBlockNodeColor);
    marker.StartRoutine(marker.AnimateWorldUnlock());
    // No frame passes in between, so the routine must colour the emblem in its first step, before
    // it waits for anything.
    EXPECT_EQ(emblem.GetColor(), kWhite);
}

/// Two worlds, the second one of 40 levels, and a third from that date on.
std::string WorldsUntil(std::int64_t date) {
    // One name serves for the place, the emblem and the pictures, so each row is complete with
    // three values.
    const auto row = [](const std::string& name, const std::string& path, std::int64_t from) {
        return R"({"map_name": ")" + name + R"(", "place_name": "world.)" + name + R"(", "path": ")" + path +
               R"(", "release_date": )" + std::to_string(from) + R"(, "node_image": "emblems/)" + name +
               R"(", "background_image": "worlds/)" + name + R"(", "level_image_paths": ["worlds/)" + name + R"("]})";
    };
    // A date of 0 has long passed. The first world holds levels 1 to 6 and the second 7 to 46, so
    // the third begins at 47.
    return R"({"map_v3": {"map": [)" + row("moor_dawn", "Path6", 0) + "," + row("forest_noon", "Path40", 0) + "," +
           row("coast_dusk", "Path6", date) + "]}}";
}

TEST_F(MapTest, AWorldAppearsWhenItsCountdownEnds) {
    GiveConfig(WorldsUntil(DateUtils::NowServerTimestamp() + 8));
    OpenMapAt(46);
    // Level 46 is the last one before the countdown. It must run out while the map is open, and
    // the new level must appear without a visit elsewhere.
    Play("wait more_levels\ngone more_levels\nwait level_47");
}

TEST_F(MapTest, UntilTheNextWorldAppearsTheEndlessRunGoesOn) {
    // A day ahead, so the third world stays closed for the whole test.
    GiveConfig(WorldsUntil(DateUtils::NowServerTimestamp() + 86400));
    OpenMapAt(46);
    Play("tap play");
    WaitForWheel();
    while (Scene().Board().RemainingWords() > 0 && !HasFailure()) {
        SwipeOnly(Scene().Board().OpenWords().front()->Word);
        Play("frames 70");
    }
    WaitForMap(); // which has no new world to show
    // The progress moves to 47 although that world isn't open, and so the next play has to start
    // an endless level.
    EXPECT_EQ(Player().HighestLevelNotCompleted(), 47);
    Play("tap play");
    WaitForWheel();
    EXPECT_EQ(Scene().Board().CurrentGameType, GameType::SAGA_MAP_INFINITE);
}

TEST_F(MapTest, AWorldWithRoomForLevelsToComeLeadsOnToTheEndlessRun) {
    const std::string look =
        R"(, "map_name": "moor", "place_name": "world.moor_dawn", "node_image": "emblems/moor_dawn",
                                "background_image": "worlds/moor_dawn", "level_image_paths": ["worlds/moor_dawn"]})";
    std::string rows = R"({"path": "Path6")" + look;
    // Six levels and 50 times 40 make 2006 places, more than the campaign's 2000 levels. The
    // player at 2001 thus stands inside a world but has no level to play there.
    for (int world = 0; world < 50; ++world)
        rows += R"(, {"path": "Path40")" + look;
    GiveConfig(R"({"map_v3": {"map": [)" + rows + "]}}");
    OpenMapAt(2001);
    Play("wait endless\ntap endless");
    WaitForWheel();
    EXPECT_EQ(Scene().Board().CurrentGameType, GameType::SAGA_MAP_INFINITE);
}

TEST_F(MapTest, EachCellOfAWorldHasAPlaceOfItsOwn) {
    GiveConfig(WorldsUntil(0));
    // Gives the worlds one common name. Cells that were told apart by name would then fall
    // together, and scrolling back from level 12 would not reach the first world.
    GiveConfig(R"({"map_v3": {"map": {"map_name": "one_world"}}})");
    OpenMapAt(12);
    Play("expect map/name \"" + Localized("world.forest_noon") + "\"\nscroll list 30\nframes 60\nexpect map/name \"" +
         Localized("world.moor_dawn") + "\"");
}

TEST_F(MapTest, AWorldWhoseTimeCameUnseenIsThereAtTheEndOfTheMap) {
    GiveConfig(WorldsUntil(DateUtils::NowServerTimestamp() + 20));
    OpenMapAt(12);
    // The 20 seconds run out while the player looks at level 12, so the end of the map isn't in
    // view when the world opens.
    PlayFor(25);
    Play("scroll list -100\nwait level_47");
    EXPECT_FALSE(IsShown("more_levels"));
}

TEST_F(MapTest, EscapeWaitsUntilTheMapHasComeIn) {
    GivePlayerAtLevel(30);
    Load();
    // While the map is coming in, a blocker lies over it; Escape pressed then must be dropped and
    // not answered later.
    Play("wait SwipyMenu/blocker\nkey Escape\nframes 10");
    EXPECT_FALSE(IsShown("ConfirmationPopup"));
    WaitForMap();
    Play("key Escape\nwait ConfirmationPopup");
}

TEST_F(MapTest, AWorldsPictureThatDidNotComeIsAskedForAtTheNextVisit) {
    GiveConfig(R"({"map_v3": {"map": {"background_image": "worlds/no_such"}}})");
    const Tests::ExpectedLog missing("no_such");
    OpenMapAt(30);
    PlayFor(1);
    // The first visit has logged the failure. Showing the page again has to raise the count, which
    // proves a new request and not a remembered failure.
    const int before = missing.Count();
    EXPECT_GT(before, 0);
    Map().OnPageShown();
    PlayFor(1);
    EXPECT_GT(missing.Count(), before);
}

TEST_F(MapTest, StarVisualsSwitchForWhoeverListens) {
    OpenMapAt(12);
    auto& stars = SceneObject::Create("stars").Add<StarStateController>();
    std::vector<bool> heard;
    stars.OnStarVisualsUpdate.Add([&](bool isOn) { heard.push_back(isOn); });
    stars.SwitchStarVisuals();
    stars.SwitchStarVisuals();
    // The visuals start switched off, so the first call reports on and the second off.
    EXPECT_THAT(heard, testing::ElementsAre(true, false));
}

} // namespace Lexmoor
