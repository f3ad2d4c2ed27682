/*
 * These tests drive GameManagersService through fake managers and one fake data provider. The
 * fakes append what is called on them to one shared string, so a single comparison checks the
 * order of calls across objects. The fixture binds the provider under its three interfaces and
 * adds the installer; each test then makes its managers, gets the service once through Service()
 * and steers it with OnGameDataAvailable and OnGameWillRestart. Swapped configs and models are
 * watched through weak pointers to see how long the service holds them.
 */
#include "tests/support/Warnings.h"

#include "framework/config/BaseGameModel.h"
#include "framework/config/GameDataProviders.h"
#include "framework/config/IGameDataUserMigrationService.h"
#include "framework/config/objects/BaseGameConfig.h"
#include "framework/dependency/DependencyContainer.h"
#include "framework/startup/managers/GameManagersInstaller.h"
#include "framework/startup/managers/GameManagersService.h"
#include "framework/startup/managers/IGameManager.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::GameManagers;

namespace {

// "a " stands for data handed to manager a, "a! " for the call after all managers are loaded, and
// "a? " for its cleanup.
std::string diary;

struct Manager : Object, IGameManager {
    explicit Manager(std::string name) : name(std::move(name)) {}
    // The entry is written before the manager waits or fails, so the diary shows attempts, not
    // successes. A pending work wins over isBroken.
    Task<> OnGameDataLoaded(GameData::BaseGameConfig&, GameData::BaseGameModel&) override {
        diary += name + " ";
        if (work)
            return work->GetTask();
        return isBroken ? Task<>::FromException(std::make_exception_ptr(IoException("broken"))) : Task<>();
    }
    Task<> OnAllManagersLoaded() override {
        diary += name + "! ";
        return {};
    }
    void OnGameDataCleanup() override {
        diary += name + "? ";
        if (isBroken)
            throw IoException("broken, too");
    }

    std::string name;
    bool isBroken = false;
    std::optional<TaskCompletion<>> work;
};

struct Data : Object,
              GameData::IBaseGameConfigProvider,
              GameData::IBaseGameModelProvider,
              GameDataUserMigration::IGameDataUserMigrationService {
    GameData::BaseGameConfig* GameConfig() const override { return config.get(); }
    // A null model means that no player data is there yet, whatever the model field holds.
    GameData::BaseGameModel* GameModel() const override { return isLoaded ? model.get() : nullptr; }
    void TriggerMigrationBeforeManagers() override { diary += "before "; }
    void TriggerMigrationAfterManagers() override { diary += "after "; }

    struct Config : GameData::BaseGameConfig {
        std::vector<GameData::PlainObject> Components() const override { return {}; }
    };
    std::shared_ptr<Config> config = std::make_shared<Config>();
    struct Model : GameData::BaseGameModel {
        bool IsBetterThan(const BaseGameModel&) const override { return false; }
    };
    std::shared_ptr<Model> model = std::make_shared<Model>();
    bool isLoaded = false;
};

class GameManagersServiceTest : public testing::Test {
protected:
    GameManagersServiceTest() {
        diary.clear();
        _container.Bind<GameData::IBaseGameConfigProvider>().ToInstance(&data);
        _container.Bind<GameData::IBaseGameModelProvider>().ToInstance(&data);
        _container.Bind<GameDataUserMigration::IGameDataUserMigrationService>().ToInstance(&data);
        _container.Install(_installer);
    }

    // The managers must be bound before Initialize, and their order in the vector is the order the
    // diaries expect.
    GameManagersService& Service(std::vector<Manager*> managers) {
        for (Manager* manager : managers)
            _container.Bind<IGameManager>().ToInstance(manager);
        _installer->Initialize(_container);
        return *_container.Resolve<GameManagersService>();
    }

    Data data;

private:
    Dependency::DependencyContainer _container;
    std::shared_ptr<GameManagersInstaller> _installer = std::make_shared<GameManagersInstaller>();
};

} // namespace

TEST_F(GameManagersServiceTest, HandsTheDataToOneManagerAfterTheOther) {
    Manager a("a"), b("b");
    GameManagersService& service = Service({&a, &b});
    // No manager has received data yet, so there is nothing to clean up.
    service.OnGameWillRestart();
    EXPECT_EQ(diary, "");
    data.isLoaded = true;
    EXPECT_TRUE(service.OnGameDataAvailable().IsCompleted());
    EXPECT_EQ(std::exchange(diary, ""), "before a b a! b! after ");
    EXPECT_TRUE(service.IsGameDataLoaded());
    a.isBroken = true;
    const Tests::ExpectedLog log("broken, too");
    service.OnGameWillRestart();
    // The second restart adds nothing to the diary, as a cleanup happens once for each hand-over.
    // The throw from a does not keep b from its turn either.
    service.OnGameWillRestart();
    EXPECT_EQ(diary, "a? b? ");
}

TEST_F(GameManagersServiceTest, ARestartEndsTheRunThatAManagerHolds) {
    Manager a("a"), b("b");
    data.isLoaded = true;
    // The copy completes the same task as the one in a.work, so it can still end the first run
    // after a.work is reset.
    const TaskCompletion<> slow = a.work.emplace();
    // The data is already loaded, so the first run begins here without a call to
    // OnGameDataAvailable. It stops at a, which is why only a is cleaned up.
    GameManagersService& service = Service({&a, &b});
    service.OnGameWillRestart();
    // The pointer that exchange returns dies with this statement, which leaves the service as the
    // only possible owner.
    const std::weak_ptr<Data::Config> old = std::exchange(data.config, std::make_shared<Data::Config>());
    a.work.reset();
    const TaskCompletion<> next = b.work.emplace();
    const Task<> second = service.OnGameDataAvailable();
    EXPECT_FALSE(old.expired()) << "its manager is still at work on it";
    slow.TrySetResult();
    EXPECT_TRUE(old.expired());
    // Finishing the slow task lets go of the old config but does not carry the first run on to b.
    EXPECT_EQ(diary, "before a a? before a b ");
    EXPECT_FALSE(service.IsGameDataLoaded());
    next.TrySetResult();
    EXPECT_TRUE(second.IsCompleted());
    EXPECT_EQ(diary, "before a a? before a b a! b! after ");
}

// A failed run still counts as a hand-over: both managers keep the model and are cleaned up before
// the next one arrives, the broken b included.
TEST_F(GameManagersServiceTest, AManagerKeepsItsDataUntilItHasOthers) {
    Manager a("a"), b("b");
    b.isBroken = true;
    GameManagersService& service = Service({&a, &b});
    data.isLoaded = true;
    EXPECT_TRUE(service.OnGameDataAvailable().Error());
    const std::weak_ptr<Data::Model> old = std::exchange(data.model, std::make_shared<Data::Model>()); // a new login
    EXPECT_FALSE(old.expired());
    b.isBroken = false;
    diary.clear();
    EXPECT_TRUE(service.OnGameDataAvailable().IsCompleted());
    EXPECT_EQ(diary, "a? b? before a b a! b! after ");
    EXPECT_TRUE(old.expired());

    const std::weak_ptr<Data::Model> last = std::exchange(data.model, nullptr);
    EXPECT_FALSE(last.expired());
    service.OnGameWillRestart();
    EXPECT_TRUE(last.expired());
}

TEST_F(GameManagersServiceTest, AProviderMayHoldItsDataByValue) {
    Manager a("a");
    Data::Model model;
    // An empty owner with a raw address gives a pointer that reaches the model but owns nothing.
    // The local object is therefore not deleted, and the service must cope with data whose life it
    // cannot prolong.
    data.model = {std::shared_ptr<void>(), &model};
    data.isLoaded = true;
    EXPECT_TRUE(Service({&a}).OnGameDataAvailable().IsCompleted());
}

// isLoaded stays false here, so both migrations run even without a model.
TEST_F(GameManagersServiceTest, MigratesAlsoWithoutManagers) {
    EXPECT_TRUE(Service({}).OnGameDataAvailable().IsCompleted());
    EXPECT_EQ(diary, "before after ");
}

// The failure of a ends the run at once: b is not asked, no "a! " follows and the later migration
// is left out.
TEST_F(GameManagersServiceTest, EndsWithTheFirstManagerThatFails) {
    Manager a("a"), b("b");
    a.isBroken = true;
    GameManagersService& service = Service({&a, &b});
    data.isLoaded = true;
    EXPECT_TRUE(service.OnGameDataAvailable().Error());
    EXPECT_EQ(diary, "before a ");
    EXPECT_FALSE(service.IsGameDataLoaded());
}
