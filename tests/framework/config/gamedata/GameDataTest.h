/*
 * Builds a small game around the game data loader. The constructor registers the sample classes
 * and puts an asset with the templates of the model and the configuration into Resources; Install
 * then passes the installers, which are fields of the fixture, to the container through BindMore.
 * So a test changes the installers' settings first, calls Install, loads with LoadRemote or
 * LoadLocal, and only then uses Root, Model or Start. Wait and Until let frames pass until
 * asynchronous work is over.
 */
#pragma once

// The services that load a game's data, with the configuration and the model of `SampleGame.h`. Without a server the
// tables come from `CacheTables`.

#include "tests/framework/backend/BackendTest.h"
#include "tests/framework/config/gamedata/SampleGame.h"

#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/config/gamedata/GameDataLoader.h"
#include "framework/config/gamedata/GameDataLoaderInstaller.h"
#include "framework/config/gamedata/GameDataUserMigrationService.h"
#include "framework/config/gamedata/Register.h"
#include "framework/config/service/ConfigCache.h"
#include "framework/config/service/ConfigServiceInstaller.h"
#include "framework/config/tabular/TableMapping.h"
#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/JsonStorageExtensions.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/login/services/Clients.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/lifecycle/AppEventsSubscriber.h"
#include "framework/serversync/commands/ServerSyncInstaller.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"

#include "BR/Rpc/Config/config.pb.h"

#include <unistd.h>

namespace Tests {

using GameData::GameDataLoader;
using Login::GameDataParseResult;

template <class T>
std::shared_ptr<T> Make(const std::string& identifier) {
    auto config = std::make_shared<T>();
    config->Identifier = identifier;
    return config;
}

class GameDataTest : public BackendTest {
protected:
    GameDataTest() {
        auto& registry = Registry::Current();
        GameData::RegisterGameData(registry);
        registry.Add<AchievementConfig>("AchievementConfig");
        registry.Add<GiftConfig>("GiftConfig");
        registry.Add<SampleConfig>("SampleConfig");
        registry.Add<SampleModel>("SampleModel");
        registry.Add<CoinMigration>("CoinMigration");
        auto asset = std::make_shared<GameData::GameDataLoaderAsset>();
        asset->GameModelTemplate = std::make_shared<SampleModel>();
        const auto config = std::make_shared<SampleConfig>();
        config->Gift = Make<GiftConfig>("gift");
        config->Achievements.Identifier = "achievements";
        config->MigrationsConfig = Make<GameDataUserMigration::MigrationsListConfig>("migrations");
        asset->GameConfigTemplate = config;
        // Points into the template's own list, and AddMigration needs it. Once a test gives the
        // asset another GameConfigTemplate, what is added here no longer reaches the loaded
        // configuration.
        migrations = &config->MigrationsConfig->Migrations();
        AddMigration("coin");
        Resources::Override(GameData::GameDataLoaderAsset::ResourcePath, asset);
    }

    // The number is the length of the list before the addition, so two migrations of one id still
    // differ in their Identifier: coin_migration0, then coin_migration1. The list shares ownership
    // of the migration that the result refers to.
    CoinMigration& AddMigration(const std::string& id, const std::string& version = "") {
        const auto migration = Make<CoinMigration>(id + "_migration" + std::to_string(migrations->size()));
        migration->Id = id;
        if (!version.empty())
            migration->SetCreatedAtVersion(AppVersion(version));
        migrations->push_back(migration);
        return *migration;
    }

    // Adds only the client and no login service: a test hands the loader its login data itself.
    void BindUser(Dependency::IBindingContainer& container) override {
        BackendTest::BindUser(container);
        GRPC::BindGrpcClient<Login::UserServiceClient>(container);
    }
    void BindMore(Dependency::IBindingContainer& container) override {
        container.Install<AppEvents::AppEventsSubscriber>();
        container.Install(sync);
        container.Install<Json::JsonInstaller>();
        container.Install<Config::ConfigServiceInstaller>();
        container.Install(loading);
        container.Install(tables);
        container.Install(migrating);
    }

    /// For `LoadLocal`: as if the last login had brought them.
    static void CacheTables(const std::string& document, const std::string& json) {
        // Needs an installed container, as it writes through its services. The version is saved
        // beside the document, under the key that a complete LoadRemote also writes.
        Config::rpc::Config config;
        config.mutable_metadata()->set_name(document);
        config.set_data(json);
        Service<Config::IConfigCache>().Add(config);
        SaveValue(*FindService<IJsonStorage>(Storage::VolatileTag), "VersionLastOnlineLogin",
                  Service<Hardware::IAppInfo>().ShortVersion());
    }

    // Result throws where the task has failed, so the exception reaches the test through Wait as
    // well.
    GameDataParseResult Wait(const Task<GameDataParseResult>& task) {
        Until([&] { return task.IsOver(); });
        return task.Result();
    }
    void Until(const std::function<bool()>& isSo) {
        // Asks before the first frame, so what is already true costs no time. It gives up after
        // 20,000 frames, which is at least 10 seconds of sleep at 500 microseconds each.
        for (int frame = 0; !isSo(); ++frame) {
            ASSERT_LT(frame, 20'000);
            Pass(0.25);
            usleep(500);
        }
    }

    /// As the start-up does it.
    void Start() {
        // Needs a loaded model. The order is that of the migration steps, and IsFirstLoading is
        // cleared last, so that the three steps still see it as the load left it.
        auto& service = Service<GameDataUserMigration::IGameDataUserMigrationService>();
        service.TriggerMigrationBeforeManagers();
        service.TriggerMigrationAfterManagers();
        app->TriggerGameWasLoaded();
        Loader().GameModel()->IsFirstLoading = false;
    }

    static GameDataLoader& Loader() { return Service<GameDataLoader>(); }
    // Root and Model refer to what is loaded now; fetch them again after a load or a restart
    // instead of keeping the reference.
    static SampleConfig& Root() { return *As<SampleConfig>(Loader().GameConfig()); }
    static SampleModel& Model() { return *As<SampleModel>(Loader().GameModel()); }

    /// Of the configuration's template.
    std::vector<std::shared_ptr<GameDataUserMigration::MigrationConfig>>* migrations;
    std::shared_ptr<ServerSync::ServerSyncInstaller> sync = std::make_shared<ServerSync::ServerSyncInstaller>();
    std::shared_ptr<GameData::GameDataLoaderInstaller> loading = std::make_shared<GameData::GameDataLoaderInstaller>();
    std::shared_ptr<TabularData::TabularDataInstaller> tables = std::make_shared<TabularData::TabularDataInstaller>();
    std::shared_ptr<GameDataUserMigration::GameDataUserMigrationInstaller> migrating =
        std::make_shared<GameDataUserMigration::GameDataUserMigrationInstaller>();
};

} // namespace Tests
