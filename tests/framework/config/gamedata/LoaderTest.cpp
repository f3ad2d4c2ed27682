// The loader, its saves and the migrations, in a game without a server.

#include "tests/framework/config/gamedata/GameDataTest.h"

#include "framework/backend/sync/ICommandQueue.h"
#include "framework/config/gamedata/StructuredData.h"
#include "framework/core/io/FileUtils.h"

#include "engine/assets/FieldJson.h"

#include <gmock/gmock.h>

namespace Tests {
namespace {

using GameDataUserMigration::GameDataUserMigrationService;
using testing::ElementsAre;

/// Notes when it came, by its id.
class NumberMigration : public GameDataUserMigration::TypedMigrationConfig<SampleConfig, SampleModel> {
    void MigrateBeforeManagers(SampleModel& model, SampleConfig&) override {
        model.Coins = model.Coins * 10 + std::stoi(Id);
    }
};

class LoaderTest : public GameDataTest {
protected:
    LoaderTest() { sync->Settings.UseEmpty = true; }

    static std::string ModelPath() {
        return Application::Current().persistentFolder.string() + "/SavedData/1/model.json";
    }
    static void SaveOldPlayer(const std::string& json = R"({"coins": 0})") {
        FileUtils::WriteAllText(ModelPath(), json);
    }
};

TEST_F(LoaderTest, TwoRecordsOfOneNameFailTheLoad) {
    Install();
    Config::rpc::Config record;
    record.set_data("{}");
    record.mutable_metadata()->add_labels("structured");
    record.mutable_metadata()->add_labels("game");
    GameData::ConfigCatalog catalog;
    for (const char* name : {"gift", "structured-gift"}) {
        record.mutable_metadata()->set_name(name);
        Service<Config::IConfigCache>().Add(record);
        *catalog.add_config_metadatas() = record.metadata();
    }
    const auto load = Service<GameData::StructuredGameDataLoadComponent>().LoadRemote(&catalog, {});
    EXPECT_THROW(load.Result(), ArgumentException);
}

TEST_F(LoaderTest, LivesWithoutWhatIsMissing) {
    Install();
    const auto expectNothing = [this](const char* when) {
        SCOPED_TRACE(when);
        auto& tables = Service<TabularData::TableMapping>();
        const auto documents = std::make_shared<Json::JsonToken>(Json::ParseToken(R"({"map_v3": {"map": []}})"));
        EXPECT_THROW(tables.CreateTableMappingOperation("map_v3", "map"), InvalidOperationException);
        EXPECT_THROW(tables.LoadConfig(documents).Result(), InvalidOperationException);
        EXPECT_THROW(Service<GameDataUserMigration::IGameDataUserMigrationService>().TriggerMigrationBeforeManagers(),
                     InvalidOperationException);
        const ExpectedLog error("There is no configuration yet");
        GameData::ConfigCatalog nothing;
        EXPECT_EQ(Wait(Service<GameData::StructuredGameDataLoadComponent>().LoadLocal(&nothing, {})),
                  GameDataParseResult::ParseError);
        EXPECT_FALSE(Service<GameData::DataLoader>().Load(Service<GameData::GameConfig>()));
        EXPECT_EQ(error.Count(), 2);
    };
    expectNothing("before the first load");
    const auto asset = Resources::Require<GameData::GameDataLoaderAsset>(GameData::GameDataLoaderAsset::ResourcePath);
    ReadFieldJson(*asset, R"({"_sharedSaveStates": [null]})");
    EXPECT_TRUE(asset->SharedSaveStates.empty());

    auto& tables = Service<TabularData::TableMapping>();
    EXPECT_EQ(Wait(tables.LoadConfig(nullptr)), GameDataParseResult::Success);
    asset->ConfigLoadingMode = GameData::ConfigLoadingModeEnum::Remote;
    ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    {
        const ExpectedLog error("the config JsonObject is null");
        EXPECT_EQ(Wait(tables.LoadConfig(nullptr)), GameDataParseResult::ParseError);
    }
    app->TriggerGameWillRestart();
    expectNothing("after a restart");
}

TEST_F(LoaderTest, ARestartWhileTablesAreBeingMappedEndsTheLoad) {
    tables->Settings.AsyncTableMapping = true;
    tables->Settings.AsyncTableUpdateBatch = 1;
    Install();
    CacheTables("map_v3", R"({"map": [{"map_name": "a"}, {"map_name": "b"}, {"map_name": "c"}], "level_rewards": []})");
    const auto interrupted = Loader().LoadLocal({});
    Pass(0.25);
    ASSERT_FALSE(interrupted.IsOver());
    app->TriggerGameWillRestart();
    const ExpectedLog others("no such table has come");
    const auto load = Loader().LoadLocal({});
    Until([&] { return interrupted.IsOver(); });
    EXPECT_TRUE(interrupted.IsCancelled());
    EXPECT_EQ(Wait(load), GameDataParseResult::Success);
    EXPECT_EQ(Root().Worlds.size(), 3u);
    EXPECT_EQ(others.Count(), 3) << "only the new load came to its end";

    const auto mapping = Service<TabularData::TableMapping>().LoadConfig(std::make_shared<Json::JsonToken>(
        Json::ParseToken(R"({"map_v3": {"map": [{"map_name": "a"}, {"map_name": "b"}, {"map_name": "c"}]}})")));
    const std::weak_ptr<GameData::BaseGameConfig> root = Root().weak_from_this();
    app->TriggerGameWillRestart();
    EXPECT_FALSE(root.expired()) << "it is still being filled";
    Until([&] { return mapping.IsOver(); });
    EXPECT_TRUE(mapping.IsCancelled() && root.expired());
}

TEST_F(LoaderTest, EachModeRemovesWhatItSays) {
    using enum TabularData::TableMappingMode;
    for (const auto& [mode, worlds, rewards] : {std::tuple(Smart, 1u, 2u), {Replace, 1u, 1u}, {Update, 2u, 2u}}) {
        tables->Settings.TableMappingMode = mode;
        Install();
        ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
        Root().Worlds.emplace_back().Name = "old";
        Root().Rewards.emplace_back().Level = 99;
        auto& mapping = Service<TabularData::TableMapping>();
        const auto documents = std::make_shared<Json::JsonToken>(Json::ParseToken(
            R"({"map_v3": {"map": [{"map_name": "a", "release_date": "soon"}], "level_rewards": [{"level": 1}]}})"));
        EXPECT_EQ(Wait(mapping.LoadConfig(documents)), GameDataParseResult::Success);
        EXPECT_EQ(Root().Worlds.size(), worlds);
        EXPECT_EQ(Root().Rewards.size(), rewards);
        EXPECT_THAT(mapping.ColumnsWithExceptions(), ElementsAre("map_v3.map: release_date"));
        auto& provider = Service<TabularData::IConfigDescriptorProvider>();
        const std::string before = provider.Config()->Documents().front().Name;
        provider.CleanCachedData();
        EXPECT_EQ(provider.Config()->Documents().front().Name, before);
        End();
    }
}

TEST_F(LoaderTest, NothingIsSavedWhileTheGameLoads) {
    SaveOldPlayer();
    Install();
    ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    Service<GameDataUserMigration::IGameDataUserMigrationService>().TriggerMigrationBeforeManagers();
    EXPECT_EQ(Model().Coins, 1);
    app->TriggerWillGoBackground(); // and then the player closes the game
    EXPECT_EQ(FileUtils::ReadAllText(ModelPath()), R"({"coins": 0})") << "or the next start would pay again";
    app->TriggerGameWasLoaded();
    app->TriggerWillGoBackground();
    SampleModel saved;
    ReadFieldJson(saved, FileUtils::ReadAllText(ModelPath()));
    EXPECT_EQ(saved.Coins, 2);
    EXPECT_THAT(saved.Migrations.MigrationsDone, ElementsAre("coin"));
    EXPECT_NE(Loader().ModelToJson(true), Loader().ModelToJson());
    End();

    loading->AllowLocalDataModel = false;
    Install();
    ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    Loader().SaveModelLocally();
    EXPECT_FALSE(FileUtils::ExistsFile(ModelPath()));
}

TEST_F(LoaderTest, AnotherTryOfTheStartIsANewLoad) {
    loading->DisableConfigService = true;
    Install();
    const Json::JsonToken newPlayer;
    for (int tries = 0; tries < 2; ++tries) { // the first one's managers have failed
        ASSERT_EQ(Wait(Loader().LoadRemote(newPlayer, false, {})), GameDataParseResult::Success);
        Service<GameDataUserMigration::IGameDataUserMigrationService>().TriggerMigrationBeforeManagers();
    }
    Start();
    EXPECT_EQ(Model().Coins, 0);
    EXPECT_THAT(Model().Migrations.MigrationsDone, ElementsAre("coin"));
}

TEST_F(LoaderTest, MigrationsComeByTheirVersions) {
    Registry::Current().Add<NumberMigration>("NumberMigration");
    migrations->clear();
    for (const auto& [id, version] :
         {std::pair("4", "1.10"), {"3", "1.2.0"}, {"2", "1.2"}, {"1", "none"}, {"5", "2"}}) {
        const auto migration = Make<NumberMigration>(std::string("migration_") + id);
        migration->Id = id;
        migration->Enabled = migration->Id != "5";
        ReadFieldJson(*migration, std::string(R"({"_createdAtVersion": ")") + version + "\"}");
        migrations->push_back(migration);
    }
    migrating->DeleteUnknownMigrationRecord = true;
    SaveOldPlayer(R"({"coins": 0, "_migrations": {"_migrationsDone": ["gone", "3"]}})");
    Install();
    ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    Start();
    EXPECT_EQ(Model().Coins, 124);
    EXPECT_THAT(Model().Migrations.MigrationsDone, ElementsAre("3", "1", "2", "4"));

    SampleModel other;
    other.IsFirstLoading = false;
    Service<GameDataUserMigrationService>().OverrideGameModel(&other);
    Start();
    EXPECT_EQ(other.Coins, 1234);
    EXPECT_EQ(Model().Coins, 124);
    app->TriggerGameWillRestart();
}

TEST_F(LoaderTest, AMigrationThatIsListedTwiceIsNamed) {
    AddMigration("coin", "1.0.1");
    Install();
    ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    const ExpectedLog error("Migration coin is repeated");
    Start();
}

TEST_F(LoaderTest, DevelopersMayStartWithoutALogin) {
    loading->LoadLocalDataOnStart = true;
    Dependency::DependencyContainer everyScene;
    EXPECT_THROW(loading->InstallBindings(everyScene), InvalidOperationException);
    loading->SetGlobal(false);
    Install();
    EXPECT_TRUE(Loader().GameModel());
}

} // namespace
} // namespace Tests
