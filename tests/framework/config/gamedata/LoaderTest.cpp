// The loader, its saves and the migrations, in a game without a server.

#include "tests/framework/config/gamedata/GameDataTest.h"

#include "framework/backend/messages/Payloads.h"
#include "framework/backend/sync/ICommandQueue.h"
#include "framework/config/gamedata/StructuredData.h"
#include "framework/config/objects/ConfigNode.h"
#include "framework/core/io/FileUtils.h"

#include "engine/assets/FieldJson.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Config/errors.pb.h"

#include <gmock/gmock.h>

namespace Tests {
namespace {

using GameDataUserMigration::GameDataUserMigrationService;
using testing::ElementsAre;

/// Notes when it came, by its id.
class NumberMigration : public GameDataUserMigration::TypedMigrationConfig<SampleConfig, SampleModel> {
    // Appends the id as a digit, so Coins tells the order: 1, 2 and 4 from 0 give 1, 12, 124. The
    // id must be a number, or stoi throws.
    void MigrateBeforeManagers(SampleModel& model, SampleConfig&) override {
        model.Coins = model.Coins * 10 + std::stoi(Id);
    }
};

/// Fails at its end, after it has paid, or at once.
class BrokenMigration : public GameDataUserMigration::TypedMigrationConfig<SampleConfig, SampleModel> {
    void MigrateBeforeManagers(SampleModel& model, SampleConfig&) override {
        if (Id == "pays")
            model.Coins += 10;
        else
            throw InvalidOperationException("an empty list");
    }
    // Reached by the migration that has paid. One that has thrown before the managers is not taken
    // this far: the test counts two errors for the pair, not three.
    void MigrateAfterGameLoaded(SampleModel&, SampleConfig&) override {
        throw InvalidOperationException("an empty list");
    }
};

/// Ends loads as the test says.
struct LoadComponent : Object, GameData::IGameDataLoadComponent {
    // Components run in the order of their priority, the lower first, and two may not share one.
    explicit LoadComponent(int priority) : _priority(priority) {}
    int Priority() const override { return _priority; }
    Task<GameDataParseResult> LoadRemote(GameData::ConfigCatalog*, CancellationToken) override { return Load(); }
    Task<GameDataParseResult> LoadLocal(GameData::ConfigCatalog*, CancellationToken) override { return Load(); }

    GameDataParseResult Result = GameDataParseResult::Success;
    int Loads = 0;

private:
    // Both ways of loading end here at once with Result, which a test changes between loads; Loads
    // counts the calls and so shows whether the component was reached.
    Task<GameDataParseResult> Load() {
        ++Loads;
        return Task<GameDataParseResult>::FromResult(Result);
    }
    const int _priority;
};

struct Sticker {
    int Stars = 0;
    void VisitFields(FieldVisitor& fields) { fields.Field("stars", Stars); }
};
struct Album {
    GameData::ListSharedConfig<Sticker> Stickers;
    void VisitFields(FieldVisitor& fields) { fields.Field("stickers", Stickers); }
};
// The Id exists only on the node: the table's rows are told apart by it, while the plain Sticker
// knows nothing of it.
struct StickerNode : GameData::SharedConfigNode<Sticker> {
    std::string Id;
    void VisitFields(FieldVisitor& fields) override {
        Tabular::Id(fields, "id", Id);
        SharedConfigNode::VisitFields(fields);
    }
};
// Tables fill the node's list, and the change must be carried over to the plain Album that the
// game asks for.
struct AlbumNode : GameData::SharedConfigNode<Album> {
    GameData::ListSharedConfigNode<StickerNode> Stickers{"stickers"};
    void VisitFields(FieldVisitor& fields) override {
        Tabular::Table(fields, "_stickers", Stickers, {.Section = "stickers", .Document = "album", .Greedy = true});
        SharedConfigNode::VisitFields(fields);
    }
};
struct AlbumConfig : SampleConfig {
    std::shared_ptr<AlbumNode> TheAlbum;
    // Offers the plain object instead of the node, so that GetComponent finds an Album. TheAlbum
    // must be set by then, as it is dereferenced.
    std::vector<PlainObject> Components() const override { return {TheAlbum->Config}; }
    void VisitFields(FieldVisitor& fields) override {
        Tabular::Table(fields, "_album", TheAlbum);
        SampleConfig::VisitFields(fields);
    }
};

/// Two objects of one class.
struct TwiceConfig : SampleConfig {
    // The configuration keeps one component of a class, so the second GoalSettings ends the load
    // with ParseError.
    std::vector<PlainObject> Components() const override {
        return {std::make_shared<GoalSettings>(), std::make_shared<GoalSettings>()};
    }
};

class LoaderTest : public GameDataTest {
protected:
    LoaderTest() { sync->Settings.UseEmpty = true; }

    void BindMore(Dependency::IBindingContainer& container) override {
        GameDataTest::BindMore(container);
        // Runs after the fixture's own installers, and only where the test has set it before
        // Install; calling an empty std::function would throw.
        if (bind)
            bind(container);
    }
    // The very asset from the fixture's constructor, so a change also counts for the next load
    // without a new Install.
    static GameData::GameDataLoaderAsset& Asset() {
        return *Resources::Require<GameData::GameDataLoaderAsset>(GameData::GameDataLoaderAsset::ResourcePath);
    }

    std::function<void(Dependency::IBindingContainer& container)> bind;

    static std::string ModelPath() {
        return Application::Current().persistentFolder.string() + "/SavedData/1/model.json";
    }
    // Called before Install, it makes the start that of a returning player, for whom migrations
    // run; for a new player they are only noted as done.
    static void SaveOldPlayer(const std::string& json = R"({"coins": 0})") {
        FileUtils::WriteAllText(ModelPath(), json);
    }
};

TEST_F(LoaderTest, TwoRecordsOfOneNameKeepNobodyOut) {
    loading->DisableConfigService = true;
    Install();
    // The structured records are laid over a configuration that must already be there; without one
    // the component ends with ParseError.
    ASSERT_EQ(Wait(Loader().LoadRemote(Json::JsonToken(), false, {})), GameDataParseResult::Success);
    Config::rpc::Config record;
    record.set_data(R"({"Identifier": "gift", "DateModified": "0"})");
    record.mutable_metadata()->add_labels("structured");
    record.mutable_metadata()->add_labels("game");
    GameData::ConfigCatalog catalog;
    // The prefix structured- does not count in the name, so both records stand for the same gift.
    for (const char* name : {"gift", "structured-gift"}) {
        record.mutable_metadata()->set_name(name);
        Service<Config::IConfigCache>().Add(record);
        *catalog.add_config_metadatas() = record.metadata();
    }
    const ExpectedLog slip("There are two records gift");
    // Both records lie in the cache, so the result is there at once, without an answer from the
    // backend.
    const auto load = Service<GameData::StructuredGameDataLoadComponent>().LoadRemote(&catalog, {});
    EXPECT_EQ(load.Result(), GameDataParseResult::Success);
}

TEST_F(LoaderTest, AComponentThatFailsEndsTheLoad) {
    LoadComponent first(-1), last(2), same(2);
    bind = [&](Dependency::IBindingContainer& container) {
        container.Bind<GameData::IGameDataLoadComponent>().ToInstance(&first);
        container.Bind<GameData::IGameDataLoadComponent>().ToInstance(&last);
    };
    loading->DisableConfigService = true;
    Install();
    EXPECT_THROW(Loader().AddLoadComponent(&same), ArgumentException);
    const auto hasVersion = [] {
        return FindService<IJsonStorage>(Storage::VolatileTag)->ContainsKey("VersionLastOnlineLogin");
    };
    const Json::JsonToken newPlayer;
    first.Result = GameDataParseResult::GameConfigRollback;
    EXPECT_EQ(Wait(Loader().LoadRemote(newPlayer, false, {})), GameDataParseResult::GameConfigRollback);
    // The failing first one ran once and last not at all: 1 + 0. The configuration's own
    // components are in place even though the load stopped here.
    EXPECT_EQ(first.Loads + last.Loads, 1);
    EXPECT_TRUE(Service<GameData::GameConfig>().HasComponent(typeid(GoalSettings)));
    EXPECT_FALSE(hasVersion());
    EXPECT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::GameConfigRollback);
    // This call turns the failed result into an exception, where LoadLocal returns it.
    EXPECT_THROW(Loader().LoadLocalGameData(), InvalidOperationException);
    first.Result = GameDataParseResult::Success;
    EXPECT_EQ(Wait(Loader().LoadRemote(newPlayer, false, {})), GameDataParseResult::Success);
    // There were four loads so far, and only the fourth got past the first component.
    EXPECT_EQ(last.Loads, 1);
    EXPECT_TRUE(hasVersion());

    Registry::Current().Add<TwiceConfig>("TwiceConfig");
    Asset().GameConfigTemplate = std::make_shared<TwiceConfig>();
    const ExpectedLog twice("has a GoalSettings already");
    EXPECT_EQ(Wait(Loader().LoadRemote(newPlayer, false, {})), GameDataParseResult::ParseError);
    // A missing template is an exception, not a ParseError like the doubled component above.
    Asset().GameConfigTemplate = nullptr;
    EXPECT_THROW(Loader().LoadRemote(newPlayer, false, {}).Result(), InvalidOperationException);
}

TEST_F(LoaderTest, WhereOnlyTheConfigurationIsMissingTheServersPlayerGoesOnOffline) {
    SaveOldPlayer(R"({"levels": 2})");
    Install();
    // The player is taken over before the missing catalog ends the login, so the 3 levels outlive
    // the failure and win over the 2 on the device.
    const auto login = Loader().LoadRemote(Json::ParseToken(R"({"levels": 3})"), false, {});
    backend->Take("GetCatalog")->Fail(GRPC::RpcExceptionExtensions::CreateUnavailableErrorRpcException("away"));
    EXPECT_THROW(login.Result(), GRPC::RpcErrorException);
    EXPECT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    EXPECT_EQ(Model().Levels, 3);
}

TEST_F(LoaderTest, ANewPlayersModelCountsOnlyWhereThereIsNoOther) {
    As<SampleModel>(Asset().GameModelTemplate.get())->Levels = 5;
    loading->DisableConfigService = true;
    Install();
    const auto login = [&](const char* model) {
        EXPECT_EQ(Wait(Loader().LoadRemote(Json::ParseToken(model), false, {})), GameDataParseResult::Success);
        return Model().Levels;
    };
    // Neither the server nor the device has a player, so the template's 5 counts.
    EXPECT_EQ(login("{}"), 5);
    EXPECT_EQ(login(R"({"levels": 3})"), 5) << "the device's own, by now";
    End();

    SaveOldPlayer(R"({"levels": 2})");
    Install();
    EXPECT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    EXPECT_EQ(Model().Levels, 2);
    // An empty answer leaves the device's 2, though the template has 5.
    EXPECT_EQ(login("{}"), 2);
    End();

    FileUtils::DeleteFile(ModelPath());
    Install();
    // With no file left the server's 3 counts, though the template has more.
    EXPECT_EQ(login(R"({"levels": 3})"), 3);
}

TEST_F(LoaderTest, TellsWhichLoginDataCannotBeRead) {
    loading->DisableConfigService = true;
    Install();
    {
        const ExpectedLog none("current model is empty");
        // Without a model there is nothing to copy, and the call only logs.
        Loader().CopyCurrentModelToTemplate();
    }
    for (const auto& [json, error] :
         {std::pair("", "Unable to get memory stream"), {"[]", "no JSON object"}, {"{", ""}}) {
        const ExpectedLog log(error);
        EXPECT_EQ(Wait(Loader().LoadRemote(*GRPC::AnyExtensions::FromJsonText(json), false, {})),
                  GameDataParseResult::ParseError)
            << json;
        // Not even an empty model is left behind, so a failed read cannot pass for a new player.
        EXPECT_FALSE(Loader().GameModel());
    }
    // The login data holds the player under user; the JsonToken that other tests pass is the
    // player's document itself.
    EXPECT_EQ(Wait(Loader().LoadRemote(*GRPC::AnyExtensions::FromJsonText(R"({"user": {"levels": 3}})"), false, {})),
              GameDataParseResult::Success);
    EXPECT_EQ(Model().Levels, 3);
}

TEST_F(LoaderTest, WhatDoesNotFitInThePlayersDocumentCostsOnlyItself) {
    constexpr const char* kOfAnotherVersion = R"({"levels": "three", "coins": 7})";
    loading->DisableConfigService = true;
    SaveOldPlayer(kOfAnotherVersion);
    Install();
    const ExpectedLog misfit("levels: here should stand a number");
    ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    EXPECT_EQ(Model().Coins, 7);
    EXPECT_EQ(Model().Levels, 0);
    // The copy is the text as it was, with the value that the model has lost.
    EXPECT_EQ(FileUtils::ReadAllText(Application::Current().persistentFolder / "SavedData/1/model.damaged_1.json"),
              kOfAnotherVersion)
        << "a later version may still rescue it";
    // Without this the device's copy would take part in the second load.
    FileUtils::DeleteFile(ModelPath());
    ASSERT_EQ(Wait(Loader().LoadRemote(Json::ParseToken(kOfAnotherVersion), true, {})), GameDataParseResult::Success);
    EXPECT_EQ(Model().Coins, 7);
}

TEST_F(LoaderTest, ADamagedDocumentLeavesThePackagedTables) {
    const auto config = std::make_shared<SampleConfig>();
    // A world that none of the documents below contains, so it can only come from the template.
    config->Worlds.emplace_back().Name = "packaged";
    Asset().GameConfigTemplate = config;
    Install();
    Config::rpc::Config record;
    record.mutable_metadata()->set_name("structured-gift");
    // No text, a text that breaks off, and valid JSON that is a list and not an object.
    for (const std::string text : {"", R"({"map": [)", "[]"}) {
        CacheTables("map_v3", text);
        // The record gets the same broken text as the table, and each is left out with a log line
        // of its own.
        record.set_data(text);
        Service<Config::IConfigCache>().Add(record);
        const ExpectedLog table("The document map_v3 is left out"), gift("The record structured-gift is left out");
        EXPECT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
        EXPECT_EQ(Root().Worlds.at(0).Name, "packaged");
    }
}

TEST_F(LoaderTest, RecordsAreFetchedOnlyWhereTheyCount) {
    Install();
    GameData::ConfigCatalog catalog;
    catalog.add_config_metadatas()->set_name("structured-gift");
    auto& records = Service<GameData::StructuredGameDataLoadComponent>();
    // The catalog names a record that the cache lacks, so this load asks the backend.
    const auto failed = records.LoadRemote(&catalog, {});
    Config::rpc::NotFoundError missing;
    missing.set_message("no such config");
    GRPC::PlatformError reason;
    // The error travels inside the status details, and its type there decides which exception the
    // caller gets.
    reason.mutable_service_error()->mutable_data()->PackFrom(missing);
    const ExpectedLog error("no such config");
    backend->Take("GetConfigs")
        ->Fail(
            GRPC::RpcExceptionExtensions::CreateRpcExceptionWithStatusDetails(GRPC::StatusCode::NotFound, "", reason));
    EXPECT_THROW(failed.Result(), Config::NotFoundErrorException);

    Asset().ConfigLoadingMode = GameData::ConfigLoadingModeEnum::DataAssets;
    ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    EXPECT_EQ(Wait(records.LoadRemote(&catalog, {})), GameDataParseResult::Success);
    // Take has removed the first call, so 0 means that the second LoadRemote sent none.
    EXPECT_EQ(backend->Count("GetConfigs"), 0);
}

TEST_F(LoaderTest, NamesOnlyWhatIsWrongNow) {
    Install();
    Application::Current().isDevelopment = true;
    // Also closes the document, so that load can paste the date between the two parts. The date is
    // raw JSON: the escaped quotes make soon a string, while 7 is a number.
    const std::string others = R"("level_rewards": []})";
    const auto load = [&](const std::string& date) {
        CacheTables("map_v3", R"({"map": [{"map_name": "a", "release_date": )" + date + "}], " + others);
        EXPECT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    };
    {
        const ExpectedLog missing("no such table has come"), cell("map_v3.map: release_date: a cell has a value");
        load("\"soon\"");
        // The count goes up to 1 and must stay there: a load names its own problems and not those
        // of the load before.
        EXPECT_EQ(cell.Count(), 1);
        load("7");
        EXPECT_EQ(cell.Count(), 1) << "a designer has mended it";
    }
    // The expected logs are gone with their block, so a complaint about the same bad date would
    // now be one too many.
    Asset().ConfigLoadingMode = GameData::ConfigLoadingModeEnum::DataAssets;
    load("\"soon\""); // nobody asks for the server's tables
    Application::Current().isDevelopment = false;
}

TEST_F(LoaderTest, AToolMayMapATableByItself) {
    struct Log : TabularData::ITableMappingDelegate {
        std::string Lines;
        void OnException(const TabularData::TableDescriptor&, const Json::JsonToken&, const std::string& id,
                         const TabularData::ColumnDescriptor&, const std::exception_ptr&) override {
            Lines += id;
        }
    } log;
    Install();
    ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    auto& mapping = Service<TabularData::TableMapping>();
    // The section is called map, so maps finds nothing, and the result is null rather than an
    // exception.
    EXPECT_FALSE(mapping.CreateTableMappingOperation("map_v3", "maps"));
    const auto operation = mapping.CreateTableMappingOperation("daily_goals", "globals", &log);
    // This table consists of keys and values: the key names the member and the value goes into it,
    // here into Goals.Enabled.
    EXPECT_TRUE(operation->UpdateConfig(Json::ParseToken(R"([{"key": "enabled", "value": true}])"),
                                        TabularData::TableUpdateMode::Apply));
    EXPECT_TRUE(Root().Goals.Enabled);
    Service<TabularData::IConfigDescriptorProvider>().CleanCachedData();
    // The loader lets go of the configuration here, and the descriptors were cleaned just before;
    // the operation made earlier must still hold what it needs.
    app->TriggerGameWillRestart();
    operation->UpdateConfig(Json::ParseToken(R"([{"key": "enabled", "value": "x"}])"),
                            TabularData::TableUpdateMode::Apply);
    // The id comes as JSON text, hence the quotes around it.
    EXPECT_EQ(log.Lines, "\"enabled\"") << "what it works on is still there";
}

TEST_F(LoaderTest, AGamesRulesComeFromTheContainer) {
    struct NoPaths : Object, TabularData::IMemberFilter {
        bool SkipMember(const std::type_info&, const TabularData::Member& member) const override {
            // Skipped by its name, so the x in the path column never reaches Path.
            return member.Name == "path";
        }
    };
    struct FirstLetter : Object, TabularData::IRowIdComparer {
        // Applies only to ids that are strings, as Equals and GetHashCode take nothing else.
        bool CanCompare(const TabularData::RowDescriptor& row) const override {
            return *row.Id()->Type == typeid(std::string);
        }
        bool Equals(const std::string& a, const std::string& b) const override { return a[0] == b[0]; }
        // Ids that are equal need the same hash, so this too looks at the first letter alone: a
        // and ab both give 97.
        size_t GetHashCode(const std::string& id) const override { return static_cast<size_t>(id[0]); }
    };
    bind = [](Dependency::IBindingContainer& container) {
        container.Bind<TabularData::IMemberFilter>().ToSingle<NoPaths>();
        container.Bind<TabularData::IRowIdComparer>().ToSingle<FirstLetter>();
    };
    Install();
    CacheTables("map_v3", R"({"map": [{"map_name": "a", "path": "x"}, {"map_name": "ab"}], "level_rewards": []})");
    const ExpectedLog others("no such table has come"), same("duplicate id value 'a' in field 'mapName' for rows 0, 1");
    ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    EXPECT_EQ(Root().Worlds.at(0).Path, "");
}

TEST_F(LoaderTest, WhatTablesDoToASharedListReachesThePlainObject) {
    auto& registry = Registry::Current();
    registry.Add<StickerNode>("StickerNode");
    registry.Add<AlbumNode>("AlbumNode");
    registry.Add<AlbumConfig>("AlbumConfig");
    const auto config = std::make_shared<AlbumConfig>();
    config->TheAlbum = Make<AlbumNode>("album");
    config->TheAlbum->Stickers.Configs = {Make<StickerNode>("old")};
    // Identifier and Id are separate fields: Make sets the first, and the table's id column
    // belongs to the second.
    config->TheAlbum->Stickers.Configs[0]->Id = "old";
    Asset().GameConfigTemplate = config;
    Install();
    CacheTables("album", R"({"stickers": [{"id": "new"}, {"id": "newer"}]})");
    const ExpectedLog others("no such table has come");
    ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    // The old sticker is gone, and each new row has an identifier built from the document, the
    // section and the row's id.
    EXPECT_THAT(
        Service<GameData::IGameConfig>().GetComponent<Album>().Stickers.Identifiers(),
        ElementsAre("Assets/GameData/Config/album/stickers/new", "Assets/GameData/Config/album/stickers/newer"));
}

TEST_F(LoaderTest, LivesWithoutWhatIsMissing) {
    Install();
    // Run in two states that must look the same, before the first load and after a restart. What
    // needs a configuration either throws or logs.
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
        // One comes from the structured records and one from DataLoader; the calls further up
        // throw instead.
        EXPECT_EQ(error.Count(), 2);
    };
    expectNothing("before the first load");
    const auto asset = Resources::Require<GameData::GameDataLoaderAsset>(GameData::GameDataLoaderAsset::ResourcePath);
    // A null entry is dropped while reading, so the list does not end up with a null pointer.
    ReadFieldJson(*asset, R"({"_sharedSaveStates": [null]})");
    EXPECT_TRUE(asset->SharedSaveStates.empty());

    auto& tables = Service<TabularData::TableMapping>();
    // Null documents are accepted here, but in Remote mode below the same call ends with
    // ParseError.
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
    // With one row to a batch, the three rows are not done within the one Pass below, and the
    // restart hits the load halfway.
    tables->Settings.AsyncTableUpdateBatch = 1;
    Install();
    CacheTables("map_v3", R"({"map": [{"map_name": "a"}, {"map_name": "b"}, {"map_name": "c"}], "level_rewards": []})");
    const auto interrupted = Loader().LoadLocal({});
    Pass(0.25);
    ASSERT_FALSE(interrupted.IsOver());
    app->TriggerGameWillRestart();
    const ExpectedLog others("no such table has come");
    // Begins while the interrupted load is not over yet. The two must not fill the same list, or
    // there would be more than 3 worlds.
    const auto load = Loader().LoadLocal({});
    Until([&] { return interrupted.IsOver(); });
    EXPECT_TRUE(interrupted.IsCancelled());
    EXPECT_EQ(Wait(load), GameDataParseResult::Success);
    EXPECT_EQ(Root().Worlds.size(), 3u);
    EXPECT_EQ(others.Count(), 3) << "only the new load came to its end";

    // Here the mapping runs alone, without a load around it, so the mapping itself has to keep the
    // configuration alive after the restart.
    const auto mapping = Service<TabularData::TableMapping>().LoadConfig(std::make_shared<Json::JsonToken>(
        Json::ParseToken(R"({"map_v3": {"map": [{"map_name": "a"}, {"map_name": "b"}, {"map_name": "c"}]}})")));
    // Weak, so that the test does not hold the configuration itself and can see when the last
    // owner lets go.
    const std::weak_ptr<GameData::BaseGameConfig> root = Root().weak_from_this();
    app->TriggerGameWillRestart();
    EXPECT_FALSE(root.expired()) << "it is still being filled";
    Until([&] { return mapping.IsOver(); });
    EXPECT_TRUE(mapping.IsCancelled() && root.expired());
}

TEST_F(LoaderTest, EachModeRemovesWhatItSays) {
    using enum TabularData::TableMappingMode;
    // Each list gets one old entry by hand and one from the document. Update keeps both, so 2 and
    // 2; Replace leaves only the document's, so 1 and 1; Smart drops the old world but keeps the
    // old reward, so 1 and 2.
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
        // The unreadable date does not cost the row, which is counted above; only its column is
        // noted.
        EXPECT_THAT(mapping.ColumnsWithExceptions(), ElementsAre("map_v3.map: release_date"));
        auto& provider = Service<TabularData::IConfigDescriptorProvider>();
        // A copy, as CleanCachedData may throw away what the name belongs to. Afterwards the
        // provider must come to the same first document again.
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
    // The coin migration adds 1 in each of its three steps: 1 here and 2 once the game is loaded,
    // as the step after the managers is not triggered in this test.
    EXPECT_EQ(Model().Coins, 1);
    app->TriggerWillGoBackground(); // and then the player closes the game
    EXPECT_EQ(FileUtils::ReadAllText(ModelPath()), R"({"coins": 0})") << "or the next start would pay again";
    // Saving is open from here on: the same background event that wrote nothing above now writes
    // the coins together with the list of done migrations.
    app->TriggerGameWasLoaded();
    app->TriggerWillGoBackground();
    SampleModel saved;
    ReadFieldJson(saved, FileUtils::ReadAllText(ModelPath()));
    EXPECT_EQ(saved.Coins, 2);
    EXPECT_THAT(saved.Migrations.MigrationsDone, ElementsAre("coin"));
    EXPECT_NE(Loader().ModelToJson(true), Loader().ModelToJson());
    End();

    // The file of the first part still lies there at Install, so it is not enough to write none:
    // it must also be gone.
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
    // Start runs the first step once more on the second model. A new player gets no coins, and the
    // id stands in the list only once.
    Start();
    EXPECT_EQ(Model().Coins, 0);
    EXPECT_THAT(Model().Migrations.MigrationsDone, ElementsAre("coin"));
}

TEST_F(LoaderTest, MigrationsComeByTheirVersions) {
    Registry::Current().Add<NumberMigration>("NumberMigration");
    migrations->clear();
    // Listed out of order. Versions compare part by part as numbers, so 1.10 comes after 1.2; 1.2
    // goes before 1.2.0, and none goes before them all. The 5 is disabled and leaves no trace.
    for (const auto& [id, version] :
         {std::pair("4", "1.10"), {"3", "1.2.0"}, {"2", "1.2"}, {"1", "none"}, {"5", "2"}}) {
        const auto migration = Make<NumberMigration>(std::string("migration_") + id);
        migration->Id = id;
        migration->Enabled = migration->Id != "5";
        ReadFieldJson(*migration, std::string(R"({"_createdAtVersion": ")") + version + "\"}");
        migrations->push_back(migration);
    }
    migrating->DeleteUnknownMigrationRecord = true;
    // The 3 is done already and is not run again; gone belongs to no listed migration and is
    // removed from the record.
    SaveOldPlayer(R"({"coins": 0, "_migrations": {"_migrationsDone": ["gone", "3"]}})");
    Install();
    ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    Start();
    EXPECT_EQ(Model().Coins, 124);
    EXPECT_THAT(Model().Migrations.MigrationsDone, ElementsAre("3", "1", "2", "4"));

    SampleModel other;
    // Otherwise it would count as a new player's, whose migrations are not run. Its own record is
    // empty, so the 3 runs too and the result is 1234.
    other.IsFirstLoading = false;
    Service<GameDataUserMigrationService>().OverrideGameModel(&other);
    Start();
    EXPECT_EQ(other.Coins, 1234);
    EXPECT_EQ(Model().Coins, 124);
    app->TriggerGameWillRestart();
}

TEST_F(LoaderTest, AMigrationThatFailsCostsNoOtherAndNeverPaysAgain) {
    Registry::Current().Add<BrokenMigration>("BrokenMigration");
    for (const std::string id : {"pays", "fails"}) {
        // Each goes to the front, so the list is fails, pays, coin: the one that throws at once
        // stands before those that must still run.
        migrations->insert(migrations->begin(), Make<BrokenMigration>("migration_" + id));
        migrations->front()->Id = id;
    }
    SaveOldPlayer();
    for (const int errors : {2, 1}) { // the second time only the one that has changed nothing
        Install();
        ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
        const ExpectedLog error("an empty list"), name("has failed");
        Start();
        EXPECT_EQ(error.Count(), errors);
        // 10 from pays and 3 from coin. The second pass adds nothing, since both are recorded,
        // pays in spite of its error.
        EXPECT_EQ(Model().Coins, 13);
        EXPECT_THAT(Model().Migrations.MigrationsDone, testing::UnorderedElementsAre("coin", "pays"));
        // Saves the model, so that the second pass starts with the 13 coins and the record.
        app->TriggerWillGoBackground();
        End();
    }
}

TEST_F(LoaderTest, AMigrationThatIsListedTwiceIsNamed) {
    for (const std::string id : {"coin", ""}) {
        migrations->clear();
        AddMigration(id);
        // The version and the Identifier differ from the first one's, but the Id is the same, and
        // that alone makes it a repetition.
        AddMigration(id, "1.0.1");
        Install();
        ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
        const ExpectedLog error("Migration " + id + " is repeated");
        Start();
        End();
    }
}

TEST_F(LoaderTest, AMigrationWorksOnlyOnItsOwnClasses) {
    struct OtherModel : GameData::BaseGameModel {
        bool IsBetterThan(const BaseGameModel&) const override { return false; }
    } other;
    SampleModel model;
    SampleConfig config;
    // Taken straight from the template, without a container, so its steps can be called one by
    // one.
    GameDataUserMigration::MigrationConfig& coin = *migrations->front();
    // A model of a foreign class and a null configuration are both refused before anything is
    // paid: the 1 coin at the end comes from the last call alone.
    EXPECT_THROW(coin.ApplyBeforeManagers(&other, &config), ArgumentException);
    EXPECT_THROW(coin.ApplyAfterManagers(&model, nullptr), ArgumentException);
    coin.ApplyAfterGameLoaded(&model, &config);
    EXPECT_EQ(model.Coins, 1);
}

TEST_F(LoaderTest, AModelThatIsGoneNoLongerTakesTheLoadedOnesPlace) {
    SaveOldPlayer();
    Install();
    ASSERT_EQ(Wait(Loader().LoadLocal({})), GameDataParseResult::Success);
    {
        SampleModel tools;
        // The service has to notice that this model dies with the block. Start then works on the
        // loaded one, which gets 1 coin from each of the three steps.
        Service<GameDataUserMigrationService>().OverrideGameModel(&tools);
    }
    Start();
    EXPECT_EQ(Model().Coins, 3);
}

TEST_F(LoaderTest, DevelopersMayStartWithoutALogin) {
    loading->LoadLocalDataOnStart = true;
    Dependency::DependencyContainer everyScene;
    // With this setting the installer must not be global, and it refuses while its bindings are
    // installed.
    EXPECT_THROW(loading->InstallBindings(everyScene), InvalidOperationException);
    loading->SetGlobal(false);
    Install();
    // The test has called no load: the model is there from Install alone.
    EXPECT_TRUE(Loader().GameModel());
}

} // namespace
} // namespace Tests
