/*
 * Checks which player and which configuration the game ends up with when it reads its files, hears
 * from a server or starts again, and what it then writes. The tests put files into the game's
 * folder, call Load for a whole start, or LogIn and LoadOffline for a single load on a running
 * game, and then look at the player, the configuration's version and the files. ServerData builds
 * what a server would send from the packaged configuration. Where a load is meant to go wrong, an
 * ExpectedLog with the message is set up before the step that logs it.
 */
#include "game/bootstrap/loading/GameLoader.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/config/ConfigParser.h"
#include "game/social/friends/FriendsManager.h"
#include "game/social/invites/InviteHistory.h"
#include "tests/game/LoadedGameTest.h"
#include "tests/support/Warnings.h"

#include "framework/backend/messages/Payloads.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/lifecycle/IRestarter.h"

#include <gmock/gmock.h>

using namespace Lexmoor;
using Result = GameLoader::Result;
namespace fs = std::filesystem;

namespace {

class GameLoaderTest : public Tests::LoadedGameTest {
protected:
    std::string File(const std::string& name) const { return Folder() + "/" + name; }
    static std::string VersionFile() {
        return "local_config_version_" + Service<Hardware::IAppInfo>().Version() + ".json";
    }
    static int ConfigVersion() { return Game().Config->GetGlobal<int>("config_version"); }

    /// The built-in configuration under another version, with this player.
    static std::string ServerData(int version, const std::string& user) {
        // The inner dictionaries are shared with data, so setting the version deep inside changes
        // what is written out.
        AttrDic data = Json(Resources::Require<TextAsset>("game")->Text());
        data["config"].AsDic()["globals"].AsDic()["globals"].AsDic().SetValue("config_version", version);
        data.Set("user", Json(user));
        return Documents::ToJson(data);
    }
    // The text is handed over broken or not, so refusing it is up to the loader.
    static Result LogIn(const std::string& gameData, bool forced = false) {
        return Service<GameLoader>().LoadRemote(*GRPC::AnyExtensions::FromJsonText(gameData), forced, {}).Result();
    }
    static Result LoadOffline() { return Service<GameLoader>().LoadLocal({}).Result(); }
};

/// Of the version that had neither duels nor looks to buy, as it was written then; shortened.
constexpr const char* kEarlierPlayer = R"({
    "multi_language_saved": true,
    "total_levels_completed": 39,
    "name": "Ada Moor",
    "gdpr_version": 1,
    "avatar": "avatar_badger",
    "resources": {"gold": 12063, "hint_power_up": 63, "select_power_up": 27, "super_hint_power_up": 27,
        "ticket": 1, "star_points": 264, "travel_points": 456, "current_level_travel_points": 21},
    "settings": {"notification_setting": true, "music_setting": false, "sfx_setting": true,
        "save_battery_setting": false, "vibration_setting": true, "visual_effects_setting": false,
        "hint_first_letters_setting": false},
    "links_info": {"fb": "9769260368750621813", "apple": ""},
    "campaign_language": "de",
    "language_progression": {"en": {"level": 28, "next_random_level_index": 0, "completed_random_levels": 0},
        "de": {"level": 13, "next_random_level_index": 0, "completed_random_levels": 0}},
    "saved_level": {"board": [[{"tile_hidden": false, "collectible_tries": -1, "has_collectible": false, "type": 0,
        "resource_type": 99, "resource_amount": 0}, null]], "words_found": ["IHR", "HIER", "HER"], "level": 13,
        "hash": 13, "level_model_index": 0, "travel_points": 6, "time_played": 2, "playing": true},
    "player_statistics": {"total_words_found": 399, "combo_streak": 123, "gold_spent": 0, "gold_earned": 11863,
        "boosters_earned": 115},
    "triggered_tutorials_completed": ["FIRST_HAND_TUTORIAL", "HINT_BOOSTER", "BONUS_WORD"],
    "tutorial": {"finished_tutorials": ["saga_map_tutorial", "shop_tutorial", "social_screen_tutorial"]},
    "store_history": {"products": [{"item_id": 601, "id": "offer_starter", "history": {"purchase_amount": 1,
        "shown": 1, "last_purchase_ts": 1798339759, "last_offer_ts": 1798339755,
        "last_offer_trigger_ts": 1798339755}}]},
    "achievements": {"achievements": [{"achievement_id": "word_gatherer", "completed": true,
        "last_goal_progress_increase_timestamp": 0, "goal_progress_increase_since_last_cooldown": 0,
        "achievement_daily_reset_date": {"year": 2023, "month": 11, "day": 15}, "goals": [{"goal_id": "0",
        "completed": true, "claimed": true, "progress": 0}, {"goal_id": "1", "completed": true, "claimed": true,
        "progress": 0}, {"goal_id": "2", "completed": true, "claimed": true, "progress": 0}]}]},
    "free_spinning_wheel": {"last_free_spinning_wheel_timestamp": 1700000000},
    "inbox_history_data": {"claimed_messages": ["letter-thanks", "letter-friends"],
        "seen_communication_messages": ["letter-friends"]},
    "granted_orders": ["SANDBOX.29981358980d796d11a6bcc42bbfce60", "SANDBOX.2a33b908dbf37b8dc9f7fa74257f876c"],
    "friends": {"custom_friends": {}, "blocked_users": [], "recorded_friends": ["3650722203010031003"]},
    "bingo": {"balls_amount": 28, "last_schedule_id": -1685551102, "showed_tutorial": true},
    "feed_rediz": {"last_saved_milestone_points": 27, "last_claimed_milestone_goal": 21,
        "last_schedule_id": -1707848574},
    "vanity": {"tiles": "tile_default", "backgrounds": "background_default", "avatars": "avatar_badger"}
})";

/// All of the part's values, and in lists all of its items.
bool Holds(const Attr& whole, const Attr& part) {
    // Extra keys and items in whole are fine, and the order of a list does not count. [3, 1] is
    // held by [1, 2, 3], and so is [1, 1], as two items may match the same one; an empty list is
    // held by any list.
    if (part.IsDic())
        return whole.IsDic() && std::ranges::all_of(part.AsDic(), [&](const auto& entry) {
                   const auto& [key, value] = entry;
                   return Holds(whole.AsDic()[key], value);
               });
    if (part.IsList())
        return whole.IsList() && std::ranges::all_of(part.AsList(), [&](const Attr& item) {
                   return std::ranges::any_of(whole.AsList(), [&](const Attr& it) { return Holds(it, item); });
               });
    return whole == part;
}

} // namespace

TEST_F(GameLoaderTest, APlayerOfAnEarlierVersionKeepsAllTheyHad) {
    WriteWholeFile(File("local_user.json"), kEarlierPlayer);
    Load();
    // The player's campaign language is de, at level 13; en, at 28, must not be taken.
    EXPECT_EQ(Player().CurrentLevel(), 13);
    Play("background 1");
    // New sections may have been added, but each old one must still be there, with all its values.
    for (const auto& [key, value] : Json(kEarlierPlayer))
        EXPECT_TRUE(Holds(SavedPlayer()[key], value)) << key << ": " << Documents::ToJson(SavedPlayer()[key]);
}

TEST_F(GameLoaderTest, WithoutFilesAndNetworkAGuestBeginsWithGold) {
    Load();
    EXPECT_THAT(Player().Name(), testing::StartsWith("Guest"));
    EXPECT_EQ(Owned("gold"), 200);
    EXPECT_EQ(Player().CurrentLevel(), 1);

    auto& content = Service<LevelManager>();
    EXPECT_GE(content.Levels.GetNumOfLevels(), 2000);
    ASSERT_TRUE(content.BonusWordsValues && content.OffensiveWordsValues);
    EXPECT_TRUE(
        content.BonusWordsValues->Contains(WordFreqExtensions::ComputeLongValue("SPOT", content.AlphabetConstraints)));
}

TEST_F(GameLoaderTest, ThePlayerIsSavedOnEveryOccasion) {
    Load();
    // The third does nothing at all: playing on has to bring the save by itself.
    const std::function<void()> occasions[] = {
        [this] { Play("background 1"); },
        [] { Service<IGameSaver>().SaveGame(); },
        [this] { PlayUntil([this] { return SavedPlayer()["resources"].AsDic().GetValue("gold") == Owned("gold"); }); },
        [] { Application::Current().quitting.Raise(); },
    };
    for (const auto& occasion : occasions) {
        // A new amount each time, so that the save of an earlier occasion can't satisfy the check.
        Player().Resources().Add("gold", 1);
        occasion();
        EXPECT_EQ(SavedPlayer()["resources"].AsDic().GetValue("gold").ToLong(), Owned("gold"));
    }
}

TEST_F(GameLoaderTest, ARestartLosesNothing) {
    Load();
    Player().Resources().Add("gold", 7);
    // This listener takes the gold away while the restart is under way. 200 + 7 = 207 afterwards
    // shows that the player was kept as they were before it ran.
    Service<AppEvents::IAppEvents>().GameWillRestart().Add(1000, [] { Player().Resources().Set("gold", 0); });
    Service<AppEvents::IRestarter>().RestartGame();
    // Between the restart and the next load there is no player to send, and going to the
    // background must not write one over the save.
    EXPECT_FALSE(Service<GameLoader>().OnAutoSync());
    Play("background 1");
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_EQ(Owned("gold"), 207);

    int syncs = 0;
    // The listener's gold makes 208, so the document has to be written after the listeners have
    // run.
    Service<IGameSyncObserver>().OnGameSync().Add([&] {
        ++syncs;
        Player().Resources().Add("gold", 1); // it is in the document that follows
    });
    const auto document = Service<GameLoader>().OnAutoSync();
    ASSERT_TRUE(document);
    EXPECT_EQ(syncs, 1);
    EXPECT_THAT(document->SerializeAsString(), testing::HasSubstr(R"("gold":208)"));
}

TEST_F(GameLoaderTest, WhatAFullDiskRefusesOutlivesARestartAndIsWrittenLater) {
    Load();
    const Tests::ExpectedLog error("A local copy was not written");
    fs::remove(File("local_user.json"));
    // A directory that isn't empty stands in the file's place, and neither writing nor renaming
    // can replace it.
    fs::create_directories(File("local_user.json/in_the_way"));
    Player().Resources().Add("gold", 7);
    EXPECT_NO_THROW(Service<IGameSaver>().SaveGame());
    Service<AppEvents::IRestarter>().RestartGame();
    // The way is free again before the second load, but no save is there to read: the 207 can only
    // come from memory.
    fs::remove_all(File("local_user.json"));
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_EQ(Owned("gold"), 207);
    Play("background 1");
    EXPECT_EQ(SavedPlayer()["resources"].AsDic().GetValue("gold"), 207);
}

TEST_F(GameLoaderTest, ADamagedSaveIsKeptAndTheGameGoesOn) {
    const Tests::ExpectedLog error("LoadLocalData gave an error");
    WriteWholeFile(File("local_user.json"), R"({"name": "Ada", "resour)");
    Load();
    Play("background 1");
    EXPECT_EQ(SavedPlayer()["resources"].AsDic().GetValue("gold"), 200);

    // A forced login makes the server's document the player's and leaves a copy of it, on which
    // the load below can fall back.
    LogIn(ServerData(2, R"({"name": "Server"})"), true);
    // Valid JSON, but a list where a document is expected, so it counts as damaged too.
    WriteWholeFile(File("local_user.json"), "[]");
    EXPECT_EQ(LoadOffline(), Result::Success);
    EXPECT_EQ(Player().Name(), "Server") << "as the server knew them last";

    EXPECT_EQ(ReadWholeFile(File("local_user.damaged_1.json")), R"({"name": "Ada", "resour)");
    EXPECT_EQ(ReadWholeFile(File("local_user.damaged_2.json")), "[]");
}

TEST_F(GameLoaderTest, ADamagedPartOfASaveCostsNoOther) {
    // Gold below zero is what damages piggy_bank. The level and the other gold must come through,
    // and the whole save is kept aside as it was.
    const std::string save = R"({"multi_language_saved": true, "resources": {"gold": 5000},
        "language_progression": {"en": {"level": 81}}, "piggy_bank": {"current_resources": {"gold": -1}}})";
    WriteWholeFile(File("local_user.json"), save);
    const Tests::ExpectedLog error("can't be read, and comes from another document");
    Load();
    EXPECT_EQ(Player().CurrentLevel(), 81);
    EXPECT_EQ(Owned("gold"), 5000);
    EXPECT_EQ(ReadWholeFile(File("local_user.damaged_1.json")), save);
}

TEST_F(GameLoaderTest, TheDocumentWithMoreLevelsWinsElseTheLaterOne) {
    Load();
    // Against a local 120 levels saved at 7: 121 wins, 120 at 8 wins as the later one, 120 at 7 or
    // without a time loses the tie, and 119 loses even though it is later. A forced document wins
    // with just 10 levels, whether the document or the caller says so.
    for (const auto& [server, isForced, winner] :
         {std::tuple{R"({"name": "server", "total_levels_completed": 121})", false, "server"},
          {R"({"name": "server", "total_levels_completed": 120})", false, "local"},
          {R"({"name": "server", "total_levels_completed": 120, "last_save_ts": 7})", false, "local"},
          {R"({"name": "server", "total_levels_completed": 120, "last_save_ts": 8})", false, "server"},
          {R"({"name": "server", "total_levels_completed": 119, "last_save_ts": 8})", false, "local"},
          {R"({"name": "server", "total_levels_completed": 10, "forced": true})", false, "server"},
          {R"({"name": "server", "total_levels_completed": 10})", true, "server"}}) {
        WriteWholeFile(File("local_user.json"),
                       R"({"name": "local", "total_levels_completed": 120, "last_save_ts": 7})");
        EXPECT_EQ(LogIn(ServerData(2, server), isForced), Result::Success);
        EXPECT_EQ(Player().Name(), winner) << server;
        if (isForced || std::string(server).find("forced") != std::string::npos)
            EXPECT_EQ(SavedPlayer().GetValue("name").ToString(), winner) << "also when the power fails now";
    }
}

TEST_F(GameLoaderTest, WhatTheServerSendsOnceOutlivesTheDocumentThatGotIt) {
    Load();
    // Neither document names levels or a time, so the local one wins. From the beaten one the game
    // still takes the gift that isn't yet claimed, the invite and friend 7. Friend 8 is in
    // recorded_friends but no longer in custom_friends, which marks a removal that must stand.
    const std::string beaten =
        R"({"inbox_history_data": {"claimed_messages": ["known", "new"], "gifts": {"known": {"gold": 10}, "new": {"gold": 50}}},
        "invited_players": {"invited_players": [{"player_id": "7", "payload": {"message_id": "invite",
            "payload": {"invited_user_id": "7"}}}]},
        "friends": {"custom_friends": {"7": [0, 0], "8": [0, 0]}}})";
    WriteWholeFile(File("local_user.json"), R"({"resources": {"gold": 100},
        "inbox_history_data": {"claimed_messages": ["known"]},
        "friends": {"custom_friends": {"9": [3, 2]}, "recorded_friends": ["8", "9"]}})");
    // The server sends the same again at the second login: 100 + 50 = 150 must not become 200, nor
    // one invite two.
    for (int login = 0; login < 2; ++login) {
        LogIn(ServerData(2, beaten));
        EXPECT_EQ(Owned("gold"), 150);
        EXPECT_EQ(Player().Get<InviteHistoryModel>().InvitedPlayersCount(), 1);
        const auto& friends = Service<FriendsManager>();
        EXPECT_TRUE(friends.IsCustomFriend("7") && friends.IsCustomFriend("9"));
        EXPECT_FALSE(friends.IsCustomFriend("8")) << "whom the player has removed";
        Play("background 1");
    }
}

TEST_F(GameLoaderTest, ADocumentIsAsOldAsItsLastChangeButNeverOlderThanBefore) {
    // Going to the background writes the save, so each call asks whether the time in it has moved.
    const auto savedAt = [this] {
        Play("background 1");
        return SavedPlayer().GetValue("last_save_ts").ToLong();
    };
    GivePlayerAtLevel(60);
    SaveGivenPlayer();
    Load();
    Player().Resources().Add("timed_no_ads", 3600); // which runs down by itself
    PlayFor(60);                                    // what the start opens counts as seen
    const std::int64_t opened = savedAt();
    PlayFor(60);
    // A second start, a day, and a friend from the account: things change, but not by the player's
    // doing, so the time must stay.
    Load();
    LetDaysPass(1);
    const auto newcomer = std::make_shared<SocialData>(); // to the account's friends
    newcomer->Id = "8";
    Service<FriendsManager>().SetFacebookFriends({newcomer});
    PlayFor(60);
    EXPECT_EQ(savedAt(), opened) << "a game that is only opened must not win over the device that is used";
    Service<FriendsManager>().AddCustomFriendId("7");
    const std::int64_t befriended = savedAt();
    EXPECT_GT(befriended, opened) << "the device that is used next would not know the friend";
    // The clock now shows an earlier time than the last save, so the time written can't simply be
    // the clock's.
    SetDate("2023-11-01T10:00");
    Player().Resources().Add("gold", 1);
    EXPECT_GT(savedAt(), befriended) << "the older copy on the server must not win after the clock was set back";
}

TEST_F(GameLoaderTest, ALoginIsNoChangeUnlessItBringsSomething) {
    Load();
    // The forced login brings a document of time 8. Without messages the next save keeps that 8;
    // the hidden message adds 50 gold, which is a change of its own.
    AttrDic data = Json(ServerData(2, R"({"total_levels_completed": 120, "last_save_ts": 8})"));
    for (const auto& [messages, isChange] :
         {std::pair("[]", false),
          {R"([{"message_id": "h", "payload": {"message_type": "HIDDEN", "resources": {"gold": 50}}}])", true}}) {
        data.Set("messages", Documents::FromJson(messages));
        LogIn(Documents::ToJson(data), true);
        Play("background 1");
        EXPECT_EQ(SavedPlayer().GetValue("last_save_ts").ToLong() > 8, isChange) << messages;
    }
}

TEST_F(GameLoaderTest, TheCachedConfigurationServesWhileItIsCurrentAndSound) {
    Load();
    const int builtIn = ConfigVersion();
    // Taken from the packaged version file with just the number changed, so it is the number alone
    // that makes it out of date.
    AttrDic older = Json(Resources::Require<TextAsset>("config_version")->Text());
    older.SetValue("config_version", 0);
    const Tests::ExpectedLog damaged("is of no use"), unusable("Exception parsing game data");
    // Each case starts from a fresh login that caches version builtIn + 1, and then overwrites one
    // file. Only the unrelated one leaves the cache in use. An older, foreign or broken version
    // file, or a configuration that is empty, cut off or without tables, leads back to the
    // built-in one.
    const std::tuple<std::string, std::string, int> cases[] = {
        {"unrelated", "", builtIn + 1},
        {VersionFile(), Documents::ToJson(older), builtIn},
        {VersionFile(), R"({"config_version": 99, "content": "of another build"})", builtIn},
        {VersionFile(), "{", builtIn},
        {"local_config.json", "", builtIn},
        {"local_config.json", R"({"config": {"glo)", builtIn},
        {"local_config.json", R"({"config": {}})", builtIn},
    };
    for (const auto& [file, text, version] : cases) {
        LogIn(ServerData(builtIn + 1, "{}"));
        WriteWholeFile(File(file), text);
        EXPECT_EQ(LoadOffline(), Result::Success);
        EXPECT_EQ(ConfigVersion(), version) << file << " " << text;
    }
}

TEST_F(GameLoaderTest, ADamagedCachedConfigurationDoesNotStopTheStart) {
    Load();
    LogIn(ServerData(99, "{}"));
    WriteWholeFile(File("local_config.json"), "\xFF\xFE{");
    const Tests::ExpectedLog damaged("is of no use");
    Load();
    EXPECT_EQ(Owned("gold"), 200);
}

TEST_F(GameLoaderTest, ServerDataThatFailsReplacesAndSavesNothing) {
    Load();
    const std::string sound = ServerData(2, "{}");
    LogIn(sound);
    Service<IGameSaver>().SaveLocalGame();
    const auto save = ReadWholeFile(File("local_user.json"));

    const Tests::ExpectedLog error("Exception parsing game data");
    AttrDic unknownEvent = Json(sound);
    unknownEvent["config"].AsDic()["events"].AsDic().Set("events", Documents::FromJson(R"([{"type": "ODD"}])"));
    // Three depths of failure: text that isn't JSON, a table that can't be read, and one event of
    // an unknown type in an otherwise sound configuration.
    for (const std::string& broken :
         {std::string("{"), std::string(R"({"config": {"goals": [{}, {}]}})"), Documents::ToJson(unknownEvent)})
        EXPECT_EQ(LogIn(broken), Result::ParseError);

    // After a failed load there is no player to pass on: going to the background must not save,
    // and there is no document to sync.
    Play("background 1");
    EXPECT_FALSE(Service<GameLoader>().OnAutoSync());
    EXPECT_EQ(ReadWholeFile(File("local_config.json")), sound);
    EXPECT_EQ(ReadWholeFile(File("local_user.json")), save);
}

TEST_F(GameLoaderTest, ThePatchedConfigurationSaysWhetherThereIsACampaign) {
    Load();
    AttrDic data = Json(ServerData(2, "{}"));
    // languages shares its rows with data. Just one is left, so that its switch and the patch
    // decide alone whether there is a campaign.
    AttrList languages = data["config"].AsDic()["languages"].AsDic()["languages"].AsList();
    while (languages.Count() > 1)
        languages.RemoveAt(1);
    // isOpen goes into the configuration and patched into the patch over it. In both calls they
    // disagree, and the outcome follows the patch.
    const auto logIn = [&](bool isOpen, const char* patched) {
        languages[0].AsDic().SetValue("enabled_campaign", isOpen);
        data.Set(
            "config_patches",
            Documents::FromJson(R"([{"op": "replace", "path": "/languages/languages/0/enabled_campaign", "value": )" +
                                std::string(patched) + "}]"));
        return LogIn(Documents::ToJson(data));
    };
    EXPECT_EQ(logIn(false, "true"), Result::Success);
    const Tests::ExpectedLog error("has no campaign");
    EXPECT_EQ(logIn(true, "false"), Result::ParseError);
}

TEST_F(GameLoaderTest, WhatOnePartOfALoginCostsLeavesTheOthers) {
    struct Reader : CustomDataParser {
        void Parse(const Attr&) override {
            // It throws on its second reading only; setting reads picks the login at which that
            // happens.
            if (++reads == 2)
                throw InvalidDataException("An end beyond all years");
        }
        int reads = 0;
    } first, last;
    GiveService<CustomDataParser>(first);
    GiveService<CustomDataParser>(last);
    Load();
    int loaded = 0;
    Game().Initialized.Add([&](GameModel&) { ++loaded; });
    // At the login first then counts to 2 and throws, while last goes to 3 and passes. That last
    // was read at all shows that the throw did not stop the others.
    first.reads = 1;
    last.reads = 2;

    const Tests::ExpectedLog error("Exception parsing game data");
    EXPECT_EQ(LogIn(ServerData(2, "{}")), Result::Success);
    EXPECT_EQ(last.reads, 3);
    EXPECT_EQ(loaded, 1);
    EXPECT_EQ(LogIn("{"), Result::ParseError);
    const Tests::ExpectedLog unsupported("is not supported");
    // A payload of a type that the loader does not take counts as a parse error too, and
    // Initialized is not raised again.
    EXPECT_EQ(Service<GameLoader>().LoadRemote(Json::JsonToken(), false, {}).Result(), Result::ParseError);
    EXPECT_EQ(loaded, 1);
}

TEST_F(GameLoaderTest, OfflineTheWithdrawnPowerUpsStayUntilTheirLetterCanBeSent) {
    GivePlayer(R"({"resources": {"select_power_up": 5}})");
    // The compensation is on, but without a login no letter can go out, so the 5 must not be taken
    // yet.
    GiveGlobals(R"({"select_hint_compensation_active": true})", "boosters");
    Load();
    EXPECT_EQ(Owned("select_power_up"), 5);
}

TEST_F(GameLoaderTest, ACopyThatCannotBeWrittenFailsNoLoad) {
    Load();
    // The directory keeps the configuration from being written. The version file must then be
    // missing too, as it would vouch for a copy that isn't there.
    fs::create_directories(File("local_config.json/in_the_way"));
    const Tests::ExpectedLog error("A local copy was not written");
    EXPECT_EQ(LogIn(ServerData(2, "{}")), Result::Success);
    EXPECT_FALSE(fs::exists(File(VersionFile())));
}
