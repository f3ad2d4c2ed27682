// The whole pipeline, against the real server: login, catalog, records, tables, migrations, the way back.

#include "tests/framework/config/gamedata/GameDataTest.h"
#include "tests/support/TestServer.h"

#include "framework/backend/sync/ICommandQueue.h"
#include "framework/config/gamedata/StructuredData.h"
#include "framework/core/io/FileUtils.h"
#include "framework/login/services/LoginInstaller.h"
#include "framework/login/services/legal/ConsentSources.h"
#include "framework/startup/managers/GameManagersInstaller.h"
#include "framework/startup/managers/IGameManager.h"
#include "framework/startup/managers/IGameManagersService.h"

#include "engine/assets/FieldJson.h"
#include "engine/base/Network.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

#include <gmock/gmock.h>

namespace Tests {
namespace {

using Json::JsonToken;

/// What the server gives out: Lexmoor's tables, its first levels, and a record.
class Content {
public:
    // GiftConfig is registered before the gift is made into a record. Both Documents and _folder
    // are members, so they exist before this body runs, and the finished game.json is on disk once
    // the object is built.
    Content() {
        Registry::Current().Add<GiftConfig>("GiftConfig");
        JsonToken game = JsonToken::parse(FileUtils::ReadAllText("assets/game.json"));
        Documents = game["config"];
        auto levels =
            JsonToken::parse(FileUtils::ReadAllText("assets/levels/language_english_v3_levels_bundle_data.json"));
        // Keeps the first kLevels entries of the level list. The iterator range is unchecked, so
        // the asset must hold at least 100 levels.
        Documents["levels"]["levels"] = JsonToken(levels.begin(), levels.begin() + kLevels);
        const auto gift = Make<GiftConfig>("gift");
        gift->Coins = 25;
        gift->DateModified = 100;
        // The record's text is parsed again, so the document is a nested JSON value like the
        // tables beside it, not a string with JSON in it.
        Documents["structured-gift"] = JsonToken::parse(GameData::EngineSerializedConfig("gift", gift.get()).ToJson());
        FileUtils::WriteAllText(_folder / "game.json",
                                JsonToken{{"config", Documents}, {"user", JsonToken::object()}}.dump());
    }
    std::string Path() const { return _folder.Path(); }

    static constexpr int kLevels = 100;
    // What the server was given, kept in memory so that Differences() can compare the loaded
    // tables with it.
    JsonToken Documents;

private:
    const TemporaryFolder _folder;
};

class PipelineTest : public GameDataTest {
protected:
    PipelineTest() {
        isFaked = false;
        // The ports are read from the running server. That works here because members are built
        // before the constructor's body.
        ServerOptions::Current() = {true, "127.0.0.1", _server.Port(), _server.HttpPort()};
    }

    // Needs Install() first. It logs in, puts the session id on the user, and only then hands the
    // model that came with the login to LoadRemote. The result is that of the load, not of the
    // login.
    GameDataParseResult LogInAndLoad() {
        br::rpc::cindral::User::Login::Request request;
        request.set_user_id(user.userId);
        request.set_security_token(user.securityToken);
        const auto login = Service<Login::UserServiceClient>().LoginAsync(request);
        Until([&] { return login.IsOver(); });
        user.user->SessionId = login.Result().generic_data().user().session_id();
        return Wait(Loader().LoadRemote(login.Result().game_data().data(), false, {}));
    }
    // Sends the queue and waits for a callback that reports success. A callback with false leaves
    // isSent false, so a failed send never counts as done.
    void Sync() {
        bool isSent = false;
        Service<ServerSync::ICommandQueue>().Send([&](bool isGood) { isSent = isGood; });
        Until([&] { return isSent; });
    }

    /// What the tables say now that isn't in the server's documents, or the other way round.
    JsonToken Differences() const {
        const TabularData::ConfigDescriptor descriptor(Root());
        // Starts empty, so it holds just what UpdateJson writes back out of the loaded
        // configuration.
        JsonToken documents = JsonToken::object();
        TabularData::ConfigMappingOperation(Root(), descriptor, Service<Json::IJsonSerializerProvider>().Serializer())
            .UpdateJson(documents, true);
        JsonToken differences = JsonToken::array();
        for (const auto& [document, tables] : documents.items())
            for (const auto& [table, rows] : tables.items()) {
                const JsonToken& source = content.Documents[document][table];
                // The globals section is skipped in both checks because it maps to one object,
                // GoalSettings, and not to a vector of rows.
                if (table != "globals" && rows.size() != source.size())
                    differences.push_back(table + " has " + std::to_string(rows.size()) + " rows");
                // The smaller size keeps the index inside both arrays: with 99 rows against 100,
                // the count is reported and rows 0 to 98 are still compared. A column that the
                // server's row lacks counts as null.
                for (size_t i = 0; table != "globals" && i < std::min(rows.size(), source.size()); ++i)
                    for (const auto& [column, cell] : rows[i].items())
                        if (cell != source[i].value(column, JsonToken()))
                            differences.push_back({table, i, column, cell});
            }
        return differences;
    }

    // Must stay above _server, which takes its path at construction. Members go in reverse order,
    // so the server also stops before the folder is deleted.
    const Content content;

private:
    const TestServer _server{{"--assets", content.Path()}};

protected:
    // Gives the tests and derived fixtures access to the private server. It is declared after
    // content and _server, whose order matters.
    const TestServer& server = _server;
};

// Plays three sessions of one player: a first login, a second one while GetConfigs fails, and a
// local load. The coins tell whether the migration ran: 0 for a new player, 3 after it has run,
// and still 3 in the last session.
TEST_F(PipelineTest, BringsTheServersConfigurationAndThePlayersModel) {
    Install();
    ASSERT_EQ(LogInAndLoad(), GameDataParseResult::Success);
    EXPECT_EQ(Differences(), JsonToken::array());
    EXPECT_EQ(Root().Levels.size(), Content::kLevels);
    EXPECT_EQ(Root().Gift->Coins, 25);
    const auto map = Service<TabularData::TableMapping>().CreateTableMappingOperation("map_v3", "map");
    // ApplyRemove takes out the rows that the incoming array lacks, so an empty array empties
    // Worlds. This changes the loaded configuration alone: after the next login Differences()
    // finds nothing again.
    EXPECT_TRUE(map->UpdateConfig(Json::ParseToken("[]"), TabularData::TableUpdateMode::ApplyRemove));
    EXPECT_TRUE(Root().Worlds.empty());
    EXPECT_TRUE(Service<GameData::IGameConfig>().GetComponent<GoalSettings>().Enabled);
    Start();
    EXPECT_EQ(Model().Coins, 0);
    // A new player has the migration marked as done without having been paid for it, hence the 0
    // coins above.
    EXPECT_THAT(Model().Migrations.MigrationsDone, testing::ElementsAre("coin"));
    Model().Levels = 5;
    // Turns the player into an old one who has never met the migration. Sync() must come before
    // End(), so that the server has this state for the next login.
    Model().Migrations.MigrationsDone.clear();
    Sync();
    End();

    // The second login fetches nothing but the catalog, and an old player meets the migration once.
    server.SetFaults(R"([{"method": "GetConfigs", "times": 9, "error": {"rpcError": {}}}])");
    Install();
    ASSERT_EQ(LogInAndLoad(), GameDataParseResult::Success);
    EXPECT_EQ(Differences(), JsonToken::array());
    EXPECT_EQ(Model().Levels, 5);
    Config::Metadata changed;
    changed.set_name("levels");
    // Shows that the fault is still in force. A direct fetch throws, so the full tables above did
    // not depend on the server answering GetConfigs.
    const auto fetch = Service<Config::IConfigService>().GetConfigs({changed}, {});
    Until([&] { return fetch.IsOver(); });
    EXPECT_THROW(fetch.Result(), GRPC::RpcErrorException);
    Start();
    // CoinMigration adds one coin at each of its three moments: 0 + 1 + 1 + 1.
    EXPECT_EQ(Model().Coins, 3);
    Sync();
    End();

    // Without the server all is the same.
    Install();
    ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    EXPECT_EQ(Differences(), JsonToken::array());
    EXPECT_EQ(Root().Gift->Coins, 25);
    EXPECT_TRUE(Service<GameData::IGameConfig>().GetComponent<GoalSettings>().Enabled);
    Start();
    // Not 6: the list of finished migrations was saved with the model, so the local load does not
    // pay again.
    EXPECT_EQ(Model().Coins, 3);
}

/// As a game has it: the login loads the data, and the managers get it.
class StartTest : public PipelineTest {
protected:
    struct Manager : Object, GameManagers::IGameManager {
        // Copies the two numbers at the moment of the call. The test can therefore tell how far
        // the migrations had come when the managers got their data.
        Task<> OnGameDataLoaded(GameData::BaseGameConfig& config, GameData::BaseGameModel& model) override {
            levels = As<SampleConfig>(&config)->Levels.size();
            coins = As<SampleModel>(&model)->Coins;
            return {};
        }
        Task<> OnAllManagersLoaded() override { return {}; }
        void OnGameDataCleanup() override {}
        size_t levels = 0;
        int coins = 0;
    };

    // Replaces the base fixture's binding and does not call it, unlike BindMore() below, which
    // adds to it.
    void BindUser(Dependency::IBindingContainer& container) override {
        container.Install<AdTracking::AdTrackingInstaller>();
        container.Install<Login::LoginInstaller>();
    }
    void BindMore(Dependency::IBindingContainer& container) override {
        PipelineTest::BindMore(container);
        // Bound by address: both launches write into the same manager, and the second overwrites
        // the numbers of the first.
        container.Bind<GameManagers::IGameManager>().ToInstance(&manager);
        container.Install<GameManagers::GameManagersInstaller>();
    }
    // The order is fixed: the login loads the data, the managers then receive it, and the game is
    // reported as loaded last. A failed ASSERT here leaves only this method, not the calling test.
    void Launch() {
        Install();
        // Two states must be told apart: no value means that the callback has not come yet, a null
        // error inside means success.
        std::optional<ErrorPtr> result;
        Service<Login::ILoginService>().Login([&](const ErrorPtr& error) { result = error; });
        Until([&] { return result.has_value(); });
        ASSERT_EQ(*result, nullptr);
        const auto managers = Service<GameManagers::IGameManagersService>().OnGameDataAvailable();
        Until([&] { return managers.IsOver(); });
        app->TriggerGameWasLoaded();
    }

    Manager manager;
};

TEST_F(StartTest, TheLoginBringsTheManagersTheirData) {
    Launch();
    EXPECT_EQ(manager.levels, Content::kLevels);
    EXPECT_EQ(manager.coins, 0);
    Model().Levels = 5;
    Model().Migrations.MigrationsDone.clear();
    Model().IsFirstLoading = false;
    Sync();
    End();

    Launch();
    EXPECT_EQ(Model().Levels, 5);
    // One coin, not three: the managers are called after MigrateBeforeManagers and before the
    // other two moments, which bring the model to 3.
    EXPECT_EQ(manager.coins, 1);
    EXPECT_EQ(Model().Coins, 3);
}

TEST_F(PipelineTest, ASecondDeviceGetsTheModelAndWhatEditorsHaveChanged) {
    Install();
    ASSERT_EQ(LogInAndLoad(), GameDataParseResult::Success);
    Start();
    Model().Levels = 7;
    // A plain file now stands where the folder for saved models belongs, so writing the model to
    // disk must fail.
    FileUtils::WriteAllText(Application::Current().persistentFolder.string() + "/SavedData", "a file, no folder");
    {
        const ExpectedLog full("Could not write"); // the server gets it all the same
        Sync();
    }
    End();

    // Replaces the rewards table that SampleConfig reads from map_v3 with a single row, as an
    // editor would. The names here have underscores, yet they fill rewardVisualsId.
    server.Value(R"(INSERT INTO sections VALUES ('master', 'map_v3', 'level_rewards',
                    '[{"level": 6, "reward": {"gold": 1}, "reward_visuals_id": "edited"}]'))");
    const TemporaryFolder other;
    // An empty folder and reloaded preferences make this a new device. The 7 levels below can only
    // come from the server.
    Application::Current().persistentFolder = other.Path();
    Preferences::Reload();
    Install();
    ASSERT_EQ(LogInAndLoad(), GameDataParseResult::Success);
    EXPECT_EQ(Model().Levels, 7);
    ASSERT_EQ(Root().Rewards.size(), 1u);
    EXPECT_EQ(Root().Rewards[0].Visuals, "edited");
}

TEST_F(PipelineTest, AFullDiskKeepsNobodyFromLoading) {
    Install();
    const auto file = Application::Current().persistentFolder / "preferences.json";
    // The file has to go first, because a directory can't be created over it. With a directory of
    // that name, every write to the preferences fails, and the load must still succeed.
    std::filesystem::remove(file);
    std::filesystem::create_directory(file);
    const ExpectedLog full("preferences.json");
    EXPECT_EQ(LogInAndLoad(), GameDataParseResult::Success);
}

TEST_F(PipelineTest, ATableThatDoesNotComeIsNamed) {
    struct MisspeltConfig : SampleConfig {
        std::vector<LevelReward> Others;
        void VisitFields(FieldVisitor& fields) override {
            // The section name is misspelt on purpose, so no document can fill this table. The
            // base class still declares the tables that do come.
            Tabular::Table(fields, "_others", Others, {.Section = "levle_rewards", .Document = "map_v3"});
            SampleConfig::VisitFields(fields);
        }
    };
    Registry::Current().Add<MisspeltConfig>("MisspeltConfig");
    // The loader's template must be exchanged before Install(). The load then succeeds, and the
    // absent table is only named in the log.
    Resources::Require<GameData::GameDataLoaderAsset>(GameData::GameDataLoaderAsset::ResourcePath)->GameConfigTemplate =
        std::make_shared<MisspeltConfig>();
    Install();
    const ExpectedLog log("map_v3.levle_rewards: no such table has come");
    EXPECT_EQ(LogInAndLoad(), GameDataParseResult::Success);
}

TEST_F(PipelineTest, ACancelledLoadLeavesNoTrace) {
    Install();
    CancellationSource source;
    // Cancelled before the load begins. The load must end without counting as completed and
    // without storing the version of the last online login.
    source.Cancel();
    const JsonToken noModel;
    const auto load = Loader().LoadRemote(noModel, false, source.Token());
    Until([&] { return load.IsOver(); });
    EXPECT_FALSE(load.IsCompleted());
    EXPECT_FALSE(FindService<IJsonStorage>(Storage::VolatileTag)->ContainsKey("VersionLastOnlineLogin"));
}

TEST_F(PipelineTest, ADamagedModelIsKeptAsideAndAForeignOneNeverSent) {
    Install();
    const std::string path = Application::Current().persistentFolder.string() + "/SavedData/1/model.json";
    // JSON that breaks off, in the place of the model of user 1. The load succeeds with a new
    // model instead.
    FileUtils::WriteAllText(path, "{\"coins\": ");
    {
        const ExpectedLog error("This is no JSON object");
        ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    }
    EXPECT_TRUE(Model().IsFirstLoading);
    // The 5 characters cut off are ".json", so ".../1/model.json" becomes
    // ".../1/model.damaged_1.json". The broken text is kept there unchanged.
    EXPECT_EQ(FileUtils::ReadAllText(path.substr(0, path.size() - 5) + ".damaged_1.json"), "{\"coins\": ");

    SampleModel state;
    state.Coins = 9;
    EXPECT_FALSE(Loader().TrySaveStateModelOverwrite(nullptr));
    // The state has no user id of its own, and the current model still ends up with 1, the id of
    // the user. A null state is refused with false.
    EXPECT_TRUE(Loader().TrySaveStateModelOverwrite(&state));
    EXPECT_EQ(Model().PlayerData.UserId, 1u);
    Loader().CopyCurrentModelToTemplate();
    Loader().LoadLocalGameData();
    EXPECT_EQ(Model().Coins, 9);

    Loader().SaveModelLocally();
    const std::string saved = FileUtils::ReadAllText(path);
    user.userId = 2;
    ASSERT_EQ(LogInAndLoad(), GameDataParseResult::Success);
    // User 2 is logged in, but the model now claims to be that of user 1. Neither user's saved
    // data may change through the send below.
    Model().PlayerData.UserId = 1;
    app->TriggerGameWasLoaded();
    // Sync() would not do here, because it waits for a successful send. The queue is started
    // without a callback and given some time instead.
    Service<ServerSync::ICommandQueue>().Send();
    Pass(1);
    EXPECT_EQ(FileUtils::ReadAllText(path), saved);
    EXPECT_FALSE(FileUtils::ExistsDirectory(Application::Current().persistentFolder.string() + "/SavedData/2"));

    const auto unknown = Service<Config::IConfigService>().GetConfigs({Config::Metadata()}, {});
    Until([&] { return unknown.IsOver(); });
    EXPECT_THROW(unknown.Result(), Config::InvalidParameterErrorException);
}

} // namespace
} // namespace Tests
