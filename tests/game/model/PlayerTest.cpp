/*
 * Checks the player as a whole: what is read from and written to the document, how odd input is
 * repaired, and how levels, bonus words and stars move the player on. The fixture binds Diary, a
 * section that notes the calls it gets and so makes the order of the steps visible. GiveLevels()
 * fills the level manager for the cases that count the words of levels won. The last test needs
 * none of this and tries the rules for names alone.
 */
#include "game/model/levels/LevelManager.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/player/UserNameUtils.h"
#include "tests/game/model/ModelTest.h"

using namespace Lexmoor;
using testing::ElementsAre;

namespace {

// Adds to its text at each step, so the final sentence shows which calls came and in what order.
// Parse() replaces the text, so a new load begins the sentence anew.
struct Diary : Object, IPlayerSection {
    void Parse(const AttrDic& document) override { text = document.GetValue("diary").ToString(); }
    void Serialize(AttrDic& document) const override { document.SetValue("diary", text); }
    void InitServiceDependencies(PlayerModel& player) override { text += " met " + player.Name(); }
    void AfterInit(PlayerModel&) override { text += ", ready"; }
    void OnLevelCompleted(PlayerModel&) override { text += ", won"; }
    void OnCampaignLanguageChanged(PlayerModel&) override { text += ", moved"; }

    std::string text;
};

// Gives ids 21, 22 and 23 for the indices 0, 1 and 2, after which the index goes back to 0.
struct ThreeEndlessLevels : Object, IEndlessLevels {
    int GetLevelId(const std::string&, int index) override { return 21 + index; }
    int GetNextIndex(const std::string&, int index) override { return (index + 1) % 3; }
};

struct Avatars : Object, IStartingAvatars {
    std::vector<std::string> AvatarsUnlockedAt(int) const override { return {"owl"}; }
};

class PlayerTest : public Tests::ModelTest {
protected:
    void BindMore(Container& container) override {
        BindPlayerSection<Diary>(container);
        container.Bind<IEndlessLevels>().ToSingle<ThreeEndlessLevels>();
        container.Bind<IStartingAvatars>().ToSingle<Avatars>();
        container.Bind<LevelManager>().ToSingle();
    }
    /// Three levels of two words.
    static void GiveLevels() {
        // CAT reads across and CAR down. The lone A and R of the lower rows are no words by
        // themselves.
        const std::string row = R"({"data": {"letters": ["A"], "board": [["C", "A", "T"], ["A"], ["R"]]}})";
        Service<LevelManager>().Levels.HandleStandardLevels(
            Documents::FromJson("[" + row + "," + row + "," + row + "]").AsList());
    }
};

} // namespace

TEST_F(PlayerTest, EveryCoreKeyComesBackAsItWasRead) {
    Configure(R"({"globals": {"globals": {"config_version": 7}}})");
    // The total of 16 fits the progression: level 11 of en means 10 won, with 4 endless ones, and
    // level 3 of es means 2 more. The gold and one of the timestamps exceed a signed 32-bit
    // number, so a narrower type on the way would change them.
    const std::string document = R"({
        "multi_language_saved": true, "total_levels_completed": 16, "name": "Ada", "gdpr_version": 2, "avatar": "fox",
        "bonus_words_progression": 3, "resources": {"gold": 5000000000, "hat": 1}, "last_config_version_used": 7,
        "settings": {"notification_setting": false, "music_setting": false, "sfx_setting": false,
                     "save_battery_setting": true, "vibration_setting": false, "visual_effects_setting": false,
                     "hint_first_letters_setting": false},
        "player_statistics": {"total_words_found": 1, "combo_streak": 2, "use_hint": 3, "use_select": 4,
                              "use_super_hint": 5, "use_firefly_hint": 6, "gold_spent": 7, "gold_earned": 8,
                              "boosters_earned": 9, "mkt_gold_spent_player_reached_threshhold": true,
                              "mkt_gold_earned_player_reached_threshhold": false,
                              "mkt_boosters_earned_player_reached_threshhold": true,
                              "marketing_level_played_threshold": true},
        "last_save_ts": 11, "must_display_multiplayer_unlock_animation": false, "showed_daily_puzzle_alert": true,
        "showed_daily_grammar_alert": true, "showed_achievements_alert": true, "campaign_language": "es",
        "saved_level": {"board": [[null, {"tile_hidden": true, "collectible_tries": -1, "has_collectible": true,
                                          "type": 4, "resource_type": 0, "resource_amount": 2,
                                          "collectible_data": {"can_move": true}}]],
                        "words_found": ["SOL"], "level": 3, "hash": 3, "level_model_index": 1, "travel_points": 4,
                        "stars": 2, "remaining_time": 5, "playing": false, "time_played": 6, "level_mode_data": [1],
                        "word_validator_tracker_data": {"Invalid": 1, "InBoard": 2, "InBonus": 3, "InBoardAlready": 4,
                            "InBonusAlready": 5, "BonusCanNotBeCollected": 6, "BlockedWord": 7},
                        "bonus_words": ["LOS"], "definition_booster_word": ["SOL"],
                        "replacements_words_found": {"OLA": "ALO"}},
        "language_progression": {"en": {"level": 11, "next_random_level_index": 1, "completed_random_levels": 4},
                                 "es": {"level": 3, "next_random_level_index": 0, "completed_random_levels": 0},
                                 "ar": {"level": 1, "next_random_level_index": 0, "completed_random_levels": 0}},
        "last_sticker_unlocked": 2, "triggered_tutorials_completed": ["HINT"], "links_info": {"fb": "1,2", "apple": ""},
        "share_popup_last_shown_time": 12, "last_time_facebook_popup_auto_show": 13, "screen_shot_index": 1,
        "collectible_remover": {"level": 3, "positions": [{"row": 1, "column": 2}]},
        "time_resources_last_saved_timestamp": 14, "current_random_background_index": 15,
        "current_random_background_count": 16, "using_guest_name": true, "marketing_campaign": "spring",
        "media_source": "radio", "player_dynamic_difficulty": "hard", "last_time_instagram_reminder_show": 4000000000,
        "instagram_link_pressed": true})";
    LoadPlayer(document);
    const AttrDic saved = SavePlayer();
    // Goes by the keys of the document and compares each value as text, so a failure names its
    // key. Further keys in the save are not looked at.
    for (const auto& [key, value] : Json(document))
        EXPECT_EQ(Text(saved[key]), Text(value)) << key;
}

TEST_F(PlayerTest, KeysThatNobodyReadsAreDropped) {
    LoadPlayer(R"({"forced": true, "unknown": 1, "saved_level": {}})");
    Player().SetCampaignLanguage("es");
    for (const char* key : {"forced", "unknown", "saved_level"})
        EXPECT_FALSE(SavePlayer().ContainsKey(key)) << key;
}

TEST_F(PlayerTest, ASectionTakesPartInEveryStep) {
    LoadPlayer(R"({"diary": "I", "name": "Ada"})");
    Player().LevelCompleted(1, 2);
    EXPECT_EQ(Player().Get<Diary>().text, "I met Ada, ready, won");
    EXPECT_EQ(SavePlayer().GetValue("diary"), Player().Get<Diary>().text);
}

TEST_F(PlayerTest, AnOldOrOddDocumentIsMadeSound) {
    const Tests::ExpectedLog language("Language not available: ar"), amount("gold is negative");
    // Without multi_language_saved the top-level 57 counts for en, and the 9 given for es is
    // ignored. ar has no campaign in the configuration, so the player falls back to en.
    LoadPlayer(
        R"({"level": 57, "language_progression": {"es": {"level": 9}}, "campaign_language": "ar", "name": "Guest1",
                   "resources": {"gold": -5, "star": 2}, "settings": {"music_setting": false}, "saved_level": 4,
                   "bonus_words_progression": "many", "player_dynamic_difficulty": "HARD"})");
    EXPECT_EQ(Player().CampaignLanguage(), "en");
    EXPECT_EQ(Player().CurrentLevel(), 57);
    EXPECT_EQ(Player().LanguagesProgressionData.Of("es").Level, 1);
    EXPECT_EQ(Player().Resources().ToString(), "[ResourcePool: star=2]");
    EXPECT_TRUE(Player().UsingGuestName && Player().Settings.SfxEnabled && !Player().Settings.MusicEnabled);
    EXPECT_TRUE(Player().MustDisplayMultiPlayerUnlockAnimation);
    EXPECT_FALSE(Player().SavedLevel);
    // Difficulty names are matched by case: HARD gives Easy, while the lower-case hard survives
    // the round trip above.
    EXPECT_EQ(Player().PlayerDynamicDifficulty, LevelDifficulty::Easy);
}

TEST_F(PlayerTest, TheLevelInProgressGoesWithItsWithdrawnLanguage) {
    const Tests::ExpectedLog language("Language not available: ar");
    LoadPlayer(R"({"campaign_language": "ar", "saved_level": {"level": 1}, "diary": "I", "name": "Ada"})");
    EXPECT_FALSE(Player().SavedLevel);
    // The language changes after the section has met the player and before it is told that all is
    // ready, hence moved in the middle.
    EXPECT_EQ(Player().Get<Diary>().text, "I met Ada, moved, ready");
}

TEST_F(PlayerTest, OnlyTheExpectedLevelMovesThePlayerOn) {
    GiveLevels();
    Player().LevelCompleted(1, 2);
    EXPECT_EQ(Player().PlayerStatistics.TotalWordsFound(), 2);

    Player().SavedLevel = std::make_shared<SavedLevelModel>();
    // Level 1 is reported again while the player stands at 2. Neither the level nor the saved game
    // changes, and no words are added: the total ends at 4, not 6.
    Player().LevelCompleted(1, 2);
    EXPECT_EQ(Player().CurrentLevel(), 2);
    EXPECT_TRUE(Player().SavedLevel);

    Player().LevelCompleted(2, 2);
    EXPECT_EQ(Player().CurrentLevel(), 3);
    EXPECT_FALSE(Player().SavedLevel);
    EXPECT_EQ(Player().PlayerStatistics.TotalWordsFound(), 4);
}

TEST_F(PlayerTest, TheEndlessReplayCountsOnAndWraps) {
    GiveLevels();
    // Level 4 is one past the last of the three given, so their 3 * 2 words already count as
    // found.
    LoadPlayer(R"({"level": 4})");
    for (int i = 0; i < 4; ++i)
        Player().RandomLevelCompleted(1);
    // Four replays take the label from 4 to 8 and the index through 1, 2 and 0 to 1, which is
    // level 22.
    EXPECT_EQ(Player().CurrentLevelLabel(), "8");
    EXPECT_EQ(Player().NextRandomLevel(), 22);
    EXPECT_EQ(Player().PlayerStatistics.TotalWordsFound(), 3 * 2 + 4);
    EXPECT_EQ(Player().GetTotalCompletedLevelsAllLanguages(), 7);
}

TEST_F(PlayerTest, TheLastBonusStepRepeats) {
    EXPECT_FALSE(Player().IsBonusWordFullfilled());
    Configure(
        R"({"globals": {"globals": {"bonus_words_progression": [10, 20], "bonus_words_rewards_visual_ids": ["1", 2],
                                          "bonus_words_rewards": [{"gold": 5}, {"gold": 9}]}}})");
    // Step 3 lies beyond the table's two steps, so the last one holds: 20 words for 9 gold. 39
    // words are enough for one claim and leave 19.
    LoadPlayer(R"({"bonus_words_progression": 3, "resources": {"bonus_words": 39}})");
    EXPECT_EQ(Player().BonusWordsRewardAmount(), 9);
    EXPECT_EQ(Player().BonusWordsRewardVisualId(), "2");
    EXPECT_TRUE(Player().IsBonusWordFullfilled());

    Player().ClaimBonusWords(nullptr);
    EXPECT_THAT(tracking.lines, ElementsAre("bonus_words -20 bonus_words//"));
    EXPECT_FALSE(Player().IsBonusWordFullfilled());
    // The 39 words in hand at loading, plus those paid for steps 0, 1 and 2. The claim only moves
    // 20 from the first part to the second, so the total stays 89.
    EXPECT_EQ(Player().PlayerStatistics.TotalBonusWordsFound(), 39 + 10 + 20 + 20);
}

TEST_F(PlayerTest, ABonusStepOfNoWordsIsNeverReached) {
    // After the first claim 4 words are left and the next step asks for 0. Compared plainly, 4 >=
    // 0 would allow claims without end.
    Configure(R"({"globals": {"globals": {"bonus_words_progression": [5, 0]}}})");
    LoadPlayer(R"({"resources": {"bonus_words": 9}})");
    EXPECT_TRUE(Player().IsBonusWordFullfilled());
    Player().ClaimBonusWords(nullptr);
    EXPECT_FALSE(Player().IsBonusWordFullfilled());
}

TEST_F(PlayerTest, StarPointsBeginWithThoseOfTheLevelsWon) {
    Configure(R"({"globals": {"globals": {"star_widget": true, "level_to_star_factor": 3}}})");
    // At level 5 four levels are won, and 4 * 3 gives 12. Points already in the document are kept,
    // even when they are fewer.
    for (const auto& [document, stars] : {std::pair{R"({"multi_language_saved": true})", 0},
                                          {R"({"level": 5})", 12},
                                          {R"({"level": 5, "resources": {"star_points": 7}})", 7}}) {
        LoadPlayer(document);
        EXPECT_EQ(Player().Resources()["star_points"], stars) << document;
    }
}

TEST_F(PlayerTest, AMarketingFlagIsSentUntilItIsAccepted) {
    Configure(R"({"globals": {"client_appsflyer_events": {"marketing_gold_spent_threshold": 300}}})");
    tracking.flagError = std::make_shared<Error>("offline");
    // 299 is below the threshold. 300 reaches it, but the answer is an error, so the flag stays
    // open. 301 sends it again and is accepted, and 302 sends nothing.
    for (const int gold : {299, 300})
        Player().PlayerStatistics.SetGoldSpent(gold);
    tracking.flagError = nullptr;
    for (const int gold : {301, 302})
        Player().PlayerStatistics.SetGoldSpent(gold);
    EXPECT_THAT(tracking.lines, ElementsAre("spend_300_gold", "spend_300_gold"));

    // A request made for one player and answered after another has been loaded must not mark the
    // new one.
    const ErrorDelegate lateAnswer =
        Player().PlayerStatistics.NoteAccepted(&PlayerStatistics::PlayerReachedGoldEarnedThreshold);
    LoadPlayer("{}");
    lateAnswer(nullptr);
    EXPECT_FALSE(Player().PlayerStatistics.PlayerReachedGoldEarnedThreshold) << "it was another account's";
}

TEST_F(PlayerTest, AGuestGetsANameAndAnAvatarOnce) {
    Player().EnterAsAGuest("abcdef-123");
    Player().EnterAsAGuest("uvwxyz-123");
    EXPECT_EQ(Player().Name() + " " + Player().AvatarId, "Guestabcdef owl");
    EXPECT_TRUE(Player().UsingGuestName);
    Player().SetName("Ada");
    EXPECT_FALSE(Player().UsingGuestName);
}

TEST(UserNameTest, ALongNameIsCutBetweenCharactersAndStaysSo) {
    // Names of up to 11 UTF-16 units stay whole; longer ones are cut and get three dots. The emoji
    // takes two units, so the last name has 12, and a cut at 11 would split the pair. It falls at
    // 10 instead.
    for (const auto& [name, shown] : {std::pair{"Bartholomew", "Bartholomew"},
                                      {"Bartholomews", "Bartholomew..."},
                                      {"ÄÄÄÄÄÄÄÄÄÄÄÄ", "ÄÄÄÄÄÄÄÄÄÄÄ..."},
                                      {"Bartholome😀", "Bartholome..."}}) {
        EXPECT_EQ(UserNameUtils::GetShortDisplayName(name), shown);
        // A shortened name is itself longer than 11, for example 14 with its dots, and still isn't
        // cut again.
        EXPECT_EQ(UserNameUtils::GetShortDisplayName(shown), shown);
    }
    EXPECT_FALSE(UserNameUtils::ValidInputName("Äß"));
    // Fifteen units pass. The next name also has fifteen characters, but its emoji takes two units
    // and makes sixteen.
    EXPECT_TRUE(UserNameUtils::ValidInputName("ÄÄÄÄÄÄÄÄÄÄÄÄÄÄÄ"));
    EXPECT_FALSE(UserNameUtils::ValidInputName("ÄÄÄÄÄÄÄÄÄÄÄÄÄÄ😀"));
}
