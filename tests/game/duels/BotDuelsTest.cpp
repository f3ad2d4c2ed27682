// Duels against bots, from the lobby and back.

#include "game/board/collectibles/FeatureCollectible.h"
#include "game/board/combos/ComboController.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/features/Features.h"
#include "game/cosmetics/items/CustomItems.h"
#include "game/duels/friends/FriendlyMatchManager.h"
#include "game/duels/match/MultiplayerParts.h"
#include "game/duels/portraits/Portraits.h"
#include "game/hud/TopBarView.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/social/friends/FriendsManager.h"
#include "tests/game/duels/DuelTest.h"
#include "tests/game/engagement/Banner.h"

#include "framework/runtime/lifecycle/IRestarter.h"

#include "engine/audio/Audio.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/effects/ParticleEmitter.h"

namespace Lexmoor {

// A word is worth one point a letter, so STOP, TOP and POT give 4 + 3 + 3 = 10. Begin(1000) makes
// the bot so slow that it finds nothing before the player is done; other tests pass a small number
// to let it win.
TEST_F(DuelTest, AWonMatchPaysTrophiesAndLeadsBackToTheLobby) {
    Begin(1000);
    OpenLobby();
    StartMatch();
    Swipe("STOP");
    PlayFor(2);
    EXPECT_EQ(TextOf("panels/player/score"), "4");
    Swipe("TOP");
    Swipe("POT");
    WaitForEndPopup();
    EXPECT_EQ(TextOf("EndOfMatch/player_score"), "10");
    EXPECT_EQ(Trophies(), 20);
    EXPECT_EQ(Duellist().GameCount, 1);
    EXPECT_EQ(Duellist().WinStreak, 1);
    EXPECT_EQ(Analytics.Last("game.level_end")["game"]["level_result"], "win");

    Play("tap EndOfMatch/collect");
    WaitForLobby();
    EXPECT_EQ(TextOf("MultiplayerLobby/week/count"), "20");
    // The win reaches the chest's count and the last shown trophies once the lobby has opened,
    // which is why these are checked after WaitForLobby().
    EXPECT_EQ(Duellist().VictoriesAchievedForChest, 1);
    EXPECT_EQ(Duellist().LastTrophiesShown, 20);
    EXPECT_FALSE(Board());
}

/// A person would play on meanwhile.
TEST_F(DuelTest, NeitherVideosNorGoodsAreOfferedInADuel) {
    SwitchOn("feature_hint_bubble");
    GiveGlobals(R"({"definition_gold_cost_active": false})", "boosters");
    Begin(1000);
    auto& videos = Service<IRewardedAdsManager>();
    // A video is made ready for each source first. Otherwise the buttons could be missing merely
    // because there was nothing to play, and the checks below would prove nothing.
    for (const AdsSource source : {AdsSource::HintBubble, AdsSource::BoardButton, AdsSource::DefinitionBooster}) {
        videos.LoadRewardedVideo(source);
        PlayUntil([&] { return videos.IsVideoLoaded(source); });
    }
    OpenLobby();
    StartMatch();
    EXPECT_FALSE(IsShown("VideoButton"));
    EXPECT_FALSE(IsShown("definition_button"));
    EXPECT_FALSE(Service<IHintBubbleSpawnController>().TrySpawnBubble(*Board()));
    // Sources of widgets for other places on the board may still give one; only those in the OFFER
    // place must give none for a duel.
    for (const auto* source : FindServices<IBoardWidgetSource>())
        EXPECT_FALSE(source->Place() == BoardPlace::OFFER && source->BoardWidget(Board()->Board()));
}

/// Nor does a friend wait for its end.
TEST_F(DuelTest, WhoComesBackToASearchSeesNoAdvertOverIt) {
    GivePlayerAtLevel(80);
    Begin(1000);
    OpenLobby();
    // The game goes to the background while the search popup is open. The 60 frames after the
    // return leave time for an interstitial to appear.
    Play("tap random\nwait FriendlyMatchPopup\nframes 30\nbackground 1200\nframes 60");
    EXPECT_FALSE(IsShown("DemoInterstitial"));
}

TEST_F(DuelTest, EachWinBeforeTheLobbyCountsForTheChest) {
    Begin(1000);
    // HasVictoryToken is a single flag, so two wins before the lobby opens could easily be counted
    // as one. Both must reach the chest.
    for (int match = 0; match < 2; ++match) // accepted from the map
        Duellist().AddResult(BoardResult::Success);
    OpenLobby();
    // The lobby clears the flag when it has dealt with the wins, so the count is final from here
    // on.
    PlayUntil([] { return !Duellist().HasVictoryToken; });
    EXPECT_EQ(Duellist().VictoriesAchievedForChest, 2);
}

TEST_F(DuelTest, AQuickBotWinsItsOwnWords) {
    // With 1 the bot finds all three words before the player has swiped any, so it gets the whole
    // 10 points.
    Begin(1);
    OpenLobby();
    StartMatch();
    WaitForEndPopup();
    EXPECT_EQ(Scores(), (std::array{0, 10}));
    EXPECT_EQ(Trophies(), 0);
    EXPECT_EQ(Duellist().WinStreak, 0);
    EXPECT_FALSE(Duellist().HasVictoryToken);
    EXPECT_EQ(Analytics.Last("game.level_end")["game"]["level_result"], "lost");
}

TEST_F(DuelTest, WhatABotsLettersCompleteIsTheBots) {
    // Static, because the member functions of a local struct cannot use the automatic variables of
    // the enclosing function.
    static int caught = 0;
    struct Fish : Component, IFeatureCollectibleController {
        // Counts the catch and returns true, as the incremented number is not zero.
        bool OnCollectingImpl() override { return ++caught; }
        std::string GetCollectibleVisualAssetId() const override { return "bingo_currency_ball_blue_128_default"; }
    };
    struct FishModel : FeatureCollectibleModel {
        using FeatureCollectibleModel::FeatureCollectibleModel;
        IFeatureCollectibleController* AddFeatureBehavior(SceneObject& collectible) const override {
            return &collectible.Add<Fish>();
        }
    };
    Begin(1000);
    OpenLobby();
    StartMatch();
    BaseBoardController& board = Board()->Board();
    board.GetTileFromPosition({0, 0})->SpawnCollectible(std::make_shared<FishModel>(GridPosition{0, 0}));
    // These are the O and the P of TOP, which runs down from the T of STOP in the top row. With
    // both revealed by hints, only the shared T is missing.
    for (const int row : {1, 2})
        board.Reveals().RevealTileAndCheckWords(*board.GetTileFromPosition({row, 1}), HintAction::Hint);
    // The word reveals the T and so completes TOP as well. Both words go to the bot, 4 + 3 points,
    // although the player's hints opened the other letters.
    board.WordValidation().Validate("STOP", false); // as the bot does
    PlayFor(4);
    EXPECT_EQ(Scores(), (std::array{0, 4 + 3}));
    // The fish lay on the S of STOP. A word of the bot must not collect it for the player.
    EXPECT_EQ(caught, 0);
}

TEST_F(DuelTest, ATokenPaysOnceToWhoeverFindsAWordThroughIt) {
    Begin(1000);
    OpenLobby();
    StartMatch();
    using Token = ExtraScoreCollectibleModel;
    Board()->Board().GetTileFromPosition({0, 1})->SpawnCollectible(std::make_shared<Token>(Token::Function::Mult, 2));
    // A hint opens the letter without finding a word, so the token must neither pay nor be used up
    // here.
    Board()->Board().GetTileFromPosition({0, 1})->RevealLetter(); // by a hint
    Swipe("STOP");
    Swipe("TOP"); // through the same tile
    PlayFor(4);
    // STOP is doubled to 8 by the token on its T. TOP runs through the same tile afterwards and
    // gets its plain 3, which makes 11.
    EXPECT_EQ(Scores(), (std::array{4 + 4 + 3, 0}));
}

TEST_F(DuelTest, ATokenThatIsSeenGoesWithItsOwnEffect) {
    Begin(1000);
    OpenLobby();
    StartMatch();
    using Token = ExtraScoreCollectibleModel;
    Tile& tile = *Board()->Board().GetTileFromPosition({0, 0});
    tile.SpawnCollectible(std::make_shared<Token>(Token::Function::Sum, 2));
    int collected = 0;
    // Counts how often the token reports the end of its collection. It must be exactly once, and
    // already by the time Swipe returns.
    tile.Collectible()->CollectionFinished.Add([&](Tile&) { ++collected; });
    Swipe("STOP");
    EXPECT_EQ(collected, 1);
    PlayFor(4);
    // A Sum token adds its value to the word instead of multiplying it: 4 + 2 = 6.
    EXPECT_EQ(Scores(), (std::array{4 + 2, 0}));
}

TEST_F(DuelTest, ThePraiseMakesWayForTheNextWord) {
    Begin(1000);
    OpenLobby();
    StartMatch();
    const auto praises = [] { return World::Current().FindComponents<ComboMessagesController>().size(); };
    Board()->Board().WordValidation().Validate("STOP", true);
    Board()->Board().WordValidation().Validate("TOP", true); // as one swipe may complete two
    // The second word replaces the praise of the first, so there is one message and not two on top
    // of each other.
    EXPECT_EQ(praises(), 1);
    // No frame passes between this call and the check, so the praise has to be gone at once when
    // the next swipe starts.
    Board()->LetterSelector().OnInputStart();
    EXPECT_EQ(praises(), 0);
}

TEST_F(DuelTest, TokensLieOnTheSameTilesForOneSeed) {
    Begin(1000);
    Service<MultiplayerModel>().CollectiblesEnabled = true;
    std::vector<std::string> boards;
    // The same seed twice. The first board is closed completely before the second opens, so each
    // one places its tokens from the start.
    for (const int seed : {7, 7}) {
        const auto match = std::make_shared<MatchInfo>();
        match->PlayWithBot(true);
        match->RandomSeed = seed;
        OpenMatchBoard(match);
        PlayUntil([] { return Board() && Board()->HasLevel() && !Board()->IsEntering(); });
        std::string& tokens = boards.emplace_back();
        // Writes the board as text, with a dot for each tile that has no collectible, so that two
        // boards can be compared as strings.
        for (const Ref<Tile>& tile : Board()->Board().TileList)
            tokens += !tile->HasCollectible() ? "." : TextOf(tile->Collectible() ? "extra_score_collectible" : "");
        Board()->Close();
        PlayUntil([] { return !Board(); });
    }
    EXPECT_EQ(boards[0], boards[1]);
    // The board has eight tiles. Eight dots would mean no tokens at all, and the comparison above
    // would then hold without proving anything.
    EXPECT_NE(boards[0], "........");
}

TEST_F(DuelTest, HoweverTheBoardIsLeftTheMatchIsLostOnce) {
    Begin(1000);
    // Three ways out: the back key with its confirmation, the return to the menu and closing the
    // board directly. They must all end in the same result.
    const std::function<void()> ways[] = {
        [this] { Play("key Escape\ntap ConfirmationPopup/confirm"); },
        [] { TopBarView::ReturnToMenu(); },
        [] { Board()->Close(); },
    };
    for (int games = 0; const auto& leave : ways) {
        OpenLobby();
        // A streak of 5 makes the reset visible; starting from 0 the check below could not fail.
        Duellist().WinStreak = 5;
        StartMatch();
        Swipe("STOP");
        leave();
        PlayUntil([] { return !Board(); });
        PlayFor(3);
        EXPECT_EQ(Duellist().GameCount, ++games);
        EXPECT_EQ(Duellist().WinStreak, 0);
        // One event for each match played so far. A way out that reported the loss twice would
        // raise this number above the count of games.
        EXPECT_EQ(Analytics.NamesStartingWith("game.level_end").size(), games);
        EXPECT_EQ(Analytics.Last("game.level_end")["game"]["level_result"], "quit");
        EXPECT_EQ(Trophies(), 0);
        EXPECT_FALSE(IsShown("EndOfMatch"));
        EXPECT_EQ(Audio::CurrentPlaylist(), "Music_Menu");
    }
}

TEST_F(DuelTest, TheMenusWayToTheMapAsksAsTheBackKeyDoes) {
    Begin(1000);
    OpenLobby();
    StartMatch();
    // The home button opens a menu first, and the home entry in it must lead to the same question
    // as the back key. No game is counted until the question is confirmed.
    Play("tap top_bar/home\nwait MoreButtonPopup/home\nframes 30\ntap MoreButtonPopup/home\ngone MoreButtonPopup\n"
         "expect \"" +
         Localized("confirmation_leave_title") + "\"");
    EXPECT_EQ(Duellist().GameCount, 0);
    Play("tap ConfirmationPopup/confirm");
    WaitForLobby();
    EXPECT_EQ(Duellist().GameCount, 1);
}

TEST_F(DuelTest, TheHomeButtonAsksAlsoWithoutAMenu) {
    // With the menu switched off, the button in the top bar asks directly.
    GiveGlobals(R"({"more_button": false})");
    Begin(1000);
    OpenLobby();
    StartMatch();
    Play("tap top_bar/home\nexpect \"" + Localized("confirmation_leave_title") + "\"");
    EXPECT_EQ(Duellist().GameCount, 0);
}

TEST_F(DuelTest, AWonMatchPaysWhoeverLeavesBeforeItsPopup) {
    Begin(1000);
    for (int games = 1; games <= 2; ++games) {
        OpenLobby();
        StartMatch();
        Swipe("STOP");
        Swipe("TOP");
        SwipeOnly("POT");
        // Two moments of leaving are tried. In the first match the win is already in the streak;
        // in the second the board is complete, but the win need not have been recorded yet. Each
        // must pay its 20 trophies exactly once.
        PlayUntil(
            [&] { return games == 1 ? Duellist().WinStreak == 1 : Board()->Board().Completion().IsLevelCompleted; });
        TopBarView::ReturnToMenu();
        PlayUntil([] { return !Board(); });
        PlayFor(3);
        EXPECT_EQ(Trophies(), 20 * games);
        EXPECT_EQ(Duellist().WinStreak, games);
    }
}

TEST_F(DuelTest, AnAnswerThatComesTooLateLeavesTheResultAlone) {
    Begin(1000);
    OpenLobby();
    StartMatch();
    Swipe("STOP");
    Swipe("TOP");
    Play("key Escape\nwait ConfirmationPopup/confirm");
    // The last word is accepted while the question about leaving is still open, so the match is
    // won underneath the popup.
    Board()->Board().WordValidation().Validate("POT", true);
    PlayUntil([] { return Duellist().GameCount == 1; });
    // Confirming now must neither count a second game nor turn the win into a loss, so the streak
    // stays at 1.
    Play("tap ConfirmationPopup/confirm");
    WaitForEndPopup();
    EXPECT_EQ(Duellist().GameCount, 1);
    EXPECT_EQ(Duellist().WinStreak, 1);
}

TEST_F(DuelTest, AWonMatchCountsThoughTheGameIsClosedWhileItsLastPointsFly) {
    SwitchOn("achievements");
    Begin(1000);
    OpenLobby();
    StartMatch();
    Swipe("STOP");
    Swipe("TOP");
    SwipeOnly("POT");
    PlayUntil([] { return Board()->Board().Completion().IsLevelCompleted; });
    // The game is reopened as soon as the board is complete, without waiting for the end popup.
    // The trophies, the streak and the count of matches must therefore have been saved by then.
    Reopen();
    EXPECT_EQ(Trophies(), 20);
    EXPECT_EQ(Duellist().WinStreak, 1);
    EXPECT_EQ(MatchesPlayed(), 1);
}

TEST_F(DuelTest, NothingFromOutsideEndsAMatchBelowAPopupUnasked) {
    Begin(1000);
    OpenLobby();
    StartMatch();
    ShowBanner();
    // Taps the banner while the menu is open, then goes through the settings to another language
    // and refuses at the last question. Neither may end the match, and the language must stay
    // English.
    Play("tap top_bar/home\nwait MoreButtonPopup\nframes 40\ntap GUIGameNotification/safe_area/achievement\nframes 60\n"
         "tap MoreButtonPopup/settings\nwait puzzle_language\nframes 20\ntap puzzle_language\ntap language_es\n"
         "tap CampaignLanguagePopup/confirm\ntap ConfirmationPopup/two/second\ngone ConfirmationPopup");
    EXPECT_TRUE(Board());
    EXPECT_EQ(Player().CampaignLanguage(), "en");
    // The same language popup is still open after the refusal. This time the question is
    // confirmed, which closes the board and changes the language.
    Play("tap CampaignLanguagePopup/confirm\ntap ConfirmationPopup/two/confirm\ngone LanguageLoaderPopup");
    EXPECT_FALSE(Board());
    EXPECT_EQ(Player().CampaignLanguage(), "es");
}

TEST_F(DuelTest, ABannerLeadsOnFromAResult) {
    Begin(1000);
    OpenLobby();
    StartMatch();
    for (const char* word : {"STOP", "TOP", "POT"})
        Swipe(word);
    WaitForEndPopup();
    // The back key must not dismiss the result. The 30 frames would let a closing popup disappear
    // before the check.
    Play("key Escape\nframes 30");
    EXPECT_TRUE(IsShown("EndOfMatch"));
    ShowBanner();
    // With the match decided, nothing is left to lose, so the banner may leave the board without
    // asking.
    Play("tap GUIGameNotification/safe_area/achievement\nwait AchievementsScreen");
    EXPECT_FALSE(Board());
    EXPECT_EQ(Audio::CurrentPlaylist(), "Music_Menu");
}

TEST_F(DuelTest, AMatchThatEndsDuringALessonWaitsForIt) {
    // Other lessons are marked as finished so that they do not get in the way; the one about
    // achievements is still to come.
    GivePlayer(R"({"tutorial": {"finished_tutorials": ["saga_map_tutorial", "shop_tutorial", "event_screen_tutorial",
        "vanity_tutorial", "collections_tutorial", "multiplayer_tutorial", "piggy_bank_tutorial"]}})");
    SwitchOn("achievements");
    SwitchOn("daily_goals");
    Begin(4);
    OpenLobby();
    StartMatch();
    Play("tap top_bar/home\nwait MoreButtonPopup\nframes 30\ntap MoreButtonPopup/achievements\nwait GUITutorial");
    PlayFor(25); // by then the bot has won
    // The lesson has two pages. Both must still work although the match has ended meanwhile, and
    // only then is the end popup dealt with.
    for (int page = 0; page < 2; ++page)
        Play("wait got_it\nframes 30\ntap got_it\nframes 90");
    LeaveEndPopup();
    Play("tap MultiplayerLobby/back\ngone MultiplayerLobby");
}

TEST_F(DuelTest, ThreeWinsOpenTheChestWhichPaysOnceAndRests) {
    SetDate("2027-03-02T10:00");
    Begin(1000);
    OpenLobby();
    for (int wins = 1; wins <= 3; ++wins) {
        StartMatch();
        for (const char* word : {"STOP", "TOP", "POT"})
            Swipe(word);
        WaitForEndPopup();
        Play("tap EndOfMatch/collect");
        // The third win fills the chest, so the reward popup comes instead of the plain lobby.
        if (wins < 3)
            WaitForLobby();
    }
    Play("wait MultiplayerRewardPopup/collect");
    const auto* collect = Engine::FindByPath("MultiplayerRewardPopup/collect").at(0)->Get<Button>();
    PlayUntil([&] { return collect->IsInteractable(); });
    PlayFor(0.1);
    EXPECT_GT(Engine::FindByPath("MultiplayerRewardPopup/burst").at(0)->Get<ParticleEmitter>()->Count(), 0);
    // The reward is in the player's resources before anything is tapped. Reopening the game now
    // must neither lose it nor pay it again.
    const auto paid = Player().Resources();
    Reopen(); // without a tap on anything
    EXPECT_EQ(Player().Resources(), paid);
    OpenLobby();
    EXPECT_EQ(Player().Resources(), paid);
    EXPECT_TRUE(IsShown("MultiplayerLobby/chest/rest"));
    // The next day the chest is active again and counts its victories from zero.
    LetDaysPass(1);
    EXPECT_TRUE(Duellist().IsChestActive());
    EXPECT_EQ(Duellist().VictoriesAchievedForChest, 0);
}

TEST_F(DuelTest, MilestonesAreClaimedOneAfterAnother) {
    Begin(1000);
    const std::int64_t gold = Owned("gold");
    // 160 trophies pass two milestones at once, the second at 150. Each pays 25 gold when the
    // lobby opens, and a second visit after reopening pays nothing more.
    Duellist().GiveTrophies(160, nullptr);
    OpenLobby();
    EXPECT_EQ(Owned("gold"), gold + 25 + 25);
    EXPECT_EQ(Duellist().GetPreviousMilestoneTrophies(), 150);
    Reopen();
    OpenLobby();
    EXPECT_EQ(Owned("gold"), gold + 25 + 25);
    Play("tap MultiplayerLobby/milestones\nwait Milestones/close\ntap Milestones/close");
}

TEST_F(DuelTest, AMilestoneWithoutARewardIsJustPassed) {
    GiveConfig(R"({"multiplayer": {"milestones": [{"id": 1, "trophies": 50, "reward": {"gold": 25}},
        {"id": 2, "trophies": 150}, {"id": 3, "trophies": 300, "reward": {"gold": 25}}]}})");
    Begin(1000);
    const std::int64_t gold = Owned("gold");
    Duellist().GiveTrophies(160, nullptr);
    OpenLobby();
    EXPECT_EQ(Owned("gold"), gold + 25);
    // The milestone at 150 has no reward but still counts as passed. Only the one at 50 paid,
    // hence 25 gold.
    EXPECT_EQ(Duellist().GetPreviousMilestoneTrophies(), 150);
}

TEST_F(DuelTest, TheChestRestsAsItsTableSays) {
    SetDate("2027-03-02T23:30");
    Load();
    auto& rules = Service<MultiplayerModel>();
    rules.ChestCooldownType = ChestCooldownType::NO_COOLDOWN;
    // One victory is enough, both in the rules and in the player's own copy of the objective, so
    // each call below completes a chest.
    Duellist().VictoriesObjectiveForChest = rules.VictoriesCountForChest = 1;
    EXPECT_EQ(Duellist().IncrementVictories(), 1);
    EXPECT_TRUE(Duellist().IsChestActive());

    rules.ChestCooldownType = ChestCooldownType::DAILY;
    rules.ChestCooldownData = 1;
    Duellist().IncrementVictories();
    EXPECT_FALSE(Duellist().IsChestActive());
    // Only 31 minutes later, but on the next date: the daily rest is counted in calendar days, not
    // in periods of 24 hours.
    SetDate("2027-03-03T00:01");
    EXPECT_TRUE(Duellist().IsChestActive());

    SetDate("2027-04-03T12:00"); // by a wrong clock
    Duellist().IncrementVictories();
    SetDate("2027-03-03T12:00");
    AttrDic document;
    // The chest was opened under a clock a month ahead, so its rest would last until April.
    // Writing and reading the player with the right clock brings it back to one day, and the chest
    // is active on 4 March.
    Duellist().Serialize(document);
    Duellist().Parse(document);
    SetDate("2027-03-04T00:01");
    EXPECT_TRUE(Duellist().IsChestActive());
}

TEST_F(DuelTest, AfterTwelvePeopleABotHasTheirPace) {
    Load();
    for (int match = 0; match < 12; ++match) {
        // Called before each opponent is logged, so the twelfth round still has only eleven
        // samples and keeps the time boost.
        Duellist().SetCurrentGameData();
        EXPECT_TRUE(Duellist().CurrentGame.AllowTimeBoost);
        Duellist().LogOpponentSpeed({5, 7});
    }
    Duellist().SetCurrentGameData();
    const auto& pace = Duellist().CurrentGame;
    EXPECT_FALSE(pace.AllowTimeBoost);
    // The bot's range is centred on the mean of what was logged: for 5 and 7 that is 6.
    EXPECT_FLOAT_EQ((pace.MinTimer + pace.MaxTimer) / 2, 6);
}

TEST_F(DuelTest, LevelsThatAreMissingArePassedOverAndALanguageWithoutAnyCostsNoRating) {
    Engine::WriteWholeFile(Folder() + "/language_english_v3_multiplayer_dataV2.json",
                           R"([{"level_id": 1}, {"level_id": 2}, {"level_id": 4}])");
    Load();
    std::vector<int> levels;
    for (int match = 0; match < 4; ++match) {
        levels.push_back(Duellist().LevelId());
        Duellist().IncrementLevel();
    }
    // Level 3 is not in the file and is passed over, and after the last level the count starts
    // again at 1.
    EXPECT_EQ(levels, (std::vector{1, 2, 4, 1}));

    Duellist().GiveTrophies(1000, nullptr);
    Duellist().MatchMakingPoints = 1000;
    Engine::WriteWholeFile(Folder() + "/language_english_v3_multiplayer_dataV2.json", "[]");
    Reopen();
    // There is no level to play now. Looking for a match must leave the rating at 1000, as nothing
    // was lost.
    MatchInfo().PlayWithBot(true);
    EXPECT_EQ(Duellist().MatchMakingPoints, 1000);
}

TEST_F(DuelTest, AMatchIsReadAndWeighedWhenItIsFound) {
    Load();
    MatchInfo match; // a challenge that waits while the player wins trophies
    Duellist().GiveTrophies(1000, nullptr);
    match.MatchFound("1", 7, {}, R"({"letters": ["T", "O", "P"], "board": [["T", "O", "P"]]})");
    EXPECT_EQ(match.LevelModel->Words().size(), 1);
    // The match was created before the trophies were won. The 1000 shows that the player's points
    // are read in MatchFound and not in the constructor.
    EXPECT_EQ(match.PlayerData.MultiplayerPoints, 1000);
    // A document without letters or a board is refused, and the match keeps the id it had before.
    EXPECT_THROW(match.MatchFound("2", 7, {}, "{}"), Exception);
    EXPECT_EQ(match.MatchId, "1");
}

TEST_F(DuelTest, ADocumentWithoutAYearKeepsThisWeeksTrophies) {
    SetDate("2027-03-03T12:00");
    Load();
    AttrDic player;
    Duellist().GiveTrophies(40, nullptr);
    Duellist().Serialize(player);
    // A saved week number without its year is taken as one of the current year, so the trophies
    // are not thrown away as old.
    player["multiplayer"].AsDic().Remove("trophies_year_saved");
    Duellist().Parse(player);
    EXPECT_EQ(Duellist().TrophiesCurrentWeek(), 40);
}

TEST_F(DuelTest, ThisWeeksTrophiesEndWithTheWeek) {
    SetDate("2027-03-02T10:00");
    Begin(1000);
    Duellist().GiveTrophies(30, nullptr);
    Duellist().GiveTrophies(12, nullptr);
    OpenLobby();
    EXPECT_EQ(TextOf("MultiplayerLobby/week/count"), "42");
    // The first step goes to the next week. The second brings the total to 364 days, to 29
    // February 2028, which by ISO counting is week 9 again, like the start on 2 March 2027. A
    // comparison of week numbers without the year would bring the 42 back.
    for (const int days : {7, 51 * 7}) {
        LetDaysPass(days);
        EXPECT_EQ(Duellist().TrophiesCurrentWeek(), 0);
        PlayFor(2);
        EXPECT_EQ(TextOf("MultiplayerLobby/week/count"), "0");
    }
    EXPECT_EQ(Duellist().TrophiesBestWeek, 42);
}

using OfflineDuelTest = Tests::LoadedGameTest;

// Runs on the plain game fixture instead of DuelTest. Here the lobby reports that it is not
// connected, and both buttons that lead to a match are present but disabled.
TEST_F(OfflineDuelTest, TheLobbySaysWhyItIsLocked) {
    GivePlayerAtLevel(60);
    Load();
    PushAlone(MultiplayerLobbyController::kTemplate);
    Play("wait MultiplayerLobby/not_connected");
    for (const char* button : {"MultiplayerLobby/random", "MultiplayerLobby/friends"})
        EXPECT_FALSE(Engine::FindByPath(button).at(0)->Get<Button>()->IsInteractable());
}

TEST_F(DuelTest, WhoRestartsTheGameWhileTheyChallengeSomebodyCanBeChallengedAgain) {
    Load();
    const auto ada = std::make_shared<SocialData>();
    ada->Id = "7";
    Service<FriendlyMatchManager>().SendMatchRequest(ada, "friends_list");
    // The restart comes between the request and its popup. The manager must not go on believing
    // that a popup is shown.
    Service<AppEvents::IRestarter>().RestartGame(); // before the popup is made
    PlayUntil([this] { return Loads() == 1; });
    EXPECT_FALSE(Service<FriendlyMatchManager>().PopupIsShown());
}

TEST_F(DuelTest, ChallengesWithoutAServerAreAnsweredByABot) {
    Load();
    FakeFriendlyMatchConnectionManager challenges;
    using Event = FriendlyMatchConnectionManager::Event;
    std::vector<Event> events;
    challenges.OnEvent = [&](Event event, const MatchInfoPtr&, bool) { events.push_back(event); };
    const MatchInfoPtr match = challenges.SendMatchRequest(nullptr);
    EXPECT_TRUE(challenges.IsPending(match));
    EXPECT_TRUE(match->IsBot());
    // The bot accepts after about three seconds: nothing has happened after 2.9, and 0.2 more
    // passes that point.
    PlayFor(2.9);
    EXPECT_TRUE(events.empty());
    PlayFor(0.2);
    challenges.DeclineMatchRequest(match);
    challenges.CancelMatchRequest(match);
    PlayFor(3.1);
    // Declining and cancelling report one event each, in the order of the calls. The last 3.1
    // seconds would reveal a second, delayed answer.
    EXPECT_EQ(events, (std::vector{Event::MATCH_ACCEPTED, Event::MATCH_DECLINED, Event::MATCH_CANCELED}));
}

TEST_F(DuelTest, TheReelSettlesOnWhoeverWasFound) {
    Load();
    SceneObject& reel = Resources::Require<Template>("duels/portraits/roulette")->Instantiate();
    auto& roulette = *reel.Get<RouletteController>();
    const auto shown = [&] {
        std::vector<std::shared_ptr<Sprite>> sprites;
        for (const Image* image : reel.GetAllInChildren<Image>())
            sprites.push_back(image->GetSprite());
        return sprites;
    };
    roulette.Init();
    EXPECT_TRUE(shown().empty());
    roulette.Launch();
    PlayFor(1);
    EXPECT_EQ(shown().size(), 4);
    const auto found = Resources::Require<Sprite>("Avatars/fox");
    roulette.Stabilize(found);
    PlayFor(3);
    // Compares the shared pointers, so the one image left must hold the very sprite that was
    // passed in.
    EXPECT_EQ(shown(), std::vector{found});

    roulette.Launch();
    std::set<float> places;
    for (const Image* image : reel.GetAllInChildren<Image>())
        places.insert(image->GetTransform().LocalPosition().y);
    // The set drops equal heights. Four different ones show that the images are spread out again
    // after settling and do not lie on top of each other.
    EXPECT_EQ(places.size(), 4);
    reel.Destroy();
}

/// As they may stand on another template than the game's.
TEST_F(DuelTest, AReelWithoutASpeedRestsAndAPortraitShowsNobodyElsesPicture) {
    Load();
    Template faces("tests/faces", R"(
object faces {
    object reel {
        RouletteController { images: reel/face, initialImage: reel/face, speed: 0 }
        object face {
            size: 100 100
            Image { sprite: "Avatars/fox" }
        }
    }
    object portrait {
        MultiplayerPortraitController { picture: portrait/picture }
        object picture {
            active: false
            Image
        }
    }
})");
    SceneObject& shown = faces.Instantiate();
    auto& roulette = *shown.GetInChildren<RouletteController>();
    roulette.Init();
    // With a speed of 0 the reel must get through its launch and the following frames without
    // moving on.
    roulette.Launch();
    PlayFor(0.1);

    auto& portrait = *shown.GetInChildren<MultiplayerPortraitController>();
    SocialData ada;
    ada.PortraitTexture = Texture::FromPixels(1, 1, {{}});
    ada.Id = "7";
    const auto player = std::make_shared<SocialData>(ada);
    Service<FriendsManager>().AddNewCustomFriend(player);
    portrait.Init(ada, {});
    // The picture is inactive in the template, so finding it here shows that Init switched it on.
    const auto* picture = portrait.Object().GetInChildren<Image>();
    ASSERT_TRUE(picture) << "it is shown";
    EXPECT_EQ(picture->GetSprite()->GetTexture(), ada.PortraitTexture);
    // The same portrait is used again for somebody without an id or a picture. The sprite must be
    // cleared, or the previous person's face would stay.
    portrait.Init({}, {});
    EXPECT_EQ(picture->GetSprite(), nullptr);

    bool hasFailed = false;
    // Nothing is played between the call and the check, so the callback must have run, with an
    // error, before ShowItemInImage returns.
    CustomAvatar().ShowItemInImage(*shown.GetInChildren<Image>(), [&](const ErrorPtr& error) { hasFailed = !!error; });
    EXPECT_TRUE(hasFailed) << "whoever waits for an avatar without a picture hears so";
    shown.Destroy();
}

TEST_F(DuelTest, TrophiesFlyToTheTopBar) {
    Begin(1000);
    OpenLobby();
    StartMatch();
    // Registers a small template under its own name, so that the flight can be created through
    // Resources like the game's own.
    Resources::Override("tests/trophies", std::make_shared<Template>("tests/trophies", R"(
object trophies {
    TrophiesParticleController { label: label, icons: icon, travelTemplate: "board/flights/flying_icon" }
    MultiplayerScoreController { scoreLabel: label }
    RotatingSceneObject { rotationSpeed: 90 }
    object label { Text }
    object icon { Image { sprite: "icons/trophy" } }
})"));
    SceneObject& flight =
        Resources::Require<Template>("tests/trophies")->Instantiate(Board()->Board().Config.BoardFxContainer);
    flight.Get<MultiplayerScoreController>()->SetScore(7);
    EXPECT_EQ(TextOf("trophies/label"), "7");
    bool hasArrived = false;
    flight.Get<TrophiesParticleController>()->Animate(Board()->Board(), 3, [&](auto&) { hasArrived = true; });
    PlayUntil([&] { return hasArrived; });
    // The amount given to Animate is credited to the player, and this has happened by the time the
    // callback reports the arrival.
    EXPECT_EQ(Trophies(), 3);
    EXPECT_GT(flight.GetTransform().LocalAngle(), 45);
}

} // namespace Lexmoor
