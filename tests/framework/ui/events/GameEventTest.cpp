#include "tests/framework/dependency/TestServices.h"
#include "tests/support/Warnings.h"

#include "framework/core/reporting/IExceptionReporter.h"
#include "framework/dependency/Service.h"
#include "framework/ui/events/GameEventAsset.h"
#include "framework/ui/events/GameEventAssetListener.h"
#include "framework/ui/events/GameEventInstaller.h"
#include "framework/ui/events/Register.h"

#include "engine/assets/DataAssets.h"
#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/assets/language/DataAssetReader.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"

using namespace Brindle;
using namespace Brindle::GameEvent;

namespace {

class LevelWon : public DataAsset, public IGameEvent {
public:
    int stars = 1;
    void VisitFields(FieldVisitor& fields) override { fields.Field("stars", stars); }
};

class LastLevelWon : public LevelWon {};

/// Counts the stars of won levels.
class StarCount : public Component, public IGameEventTarget {
public:
    int stars = 0;
    void OnEvent(const IGameEvent& event) override { stars += dynamic_cast<const LevelWon&>(event).stars; }
};

class GameEvents : public testing::Test {
protected:
    GameEvents() {
        RegisterEvents(Registry::Current());
        DataAssetRegistry::Current().Add<LevelWon>("LevelWon");
        ComponentRegistry::Current().Add<StarCount>("StarCount");
    }

    /// Sets the services up with assets for these events.
    void Install(const std::vector<std::shared_ptr<GameEventAsset>>& assets = {}) {
        const auto installer = std::make_shared<GameEventInstaller>();
        const auto group = std::make_shared<GameEventsGroup>();
        group->EventAssets = assets;
        installer->Settings.EventsGroups = {nullptr, group};
        _services.emplace([&](auto& container) { container.Install(installer); });
        _dispatcher = FindService<IGameEventDispatcher>();
    }

    World _world;
    std::optional<Tests::TestServices> _services;
    IGameEventDispatcher* _dispatcher = nullptr;
};

TEST_F(GameEvents, ListenersHearEventsOfExactlyTheirClass) {
    Install();
    int stars = 0;
    Subscription listener = _dispatcher->Register<LevelWon>([&](const LevelWon& event) { stars += event.stars; });
    Subscription broken;
    {
        const Tests::ExpectedLog log("broken");
        broken =
            _dispatcher->Register<LastLevelWon>([](const LastLevelWon&) { throw InvalidOperationException("broken"); });
        const Subscription other = _dispatcher->Register<LastLevelWon>([&](const LastLevelWon&) { stars += 10; });
        _dispatcher->Raise(LevelWon());
        _dispatcher->Raise(LastLevelWon());
    }
    EXPECT_EQ(stars, 11);
    listener.Reset();
    _dispatcher->Raise(LevelWon());
    EXPECT_EQ(stars, 11);
}

TEST_F(GameEvents, ATemplateRaisesAndHearsEvents) {
    Resources::Override("events/level_won",
                        ParseDataAsset("events/level_won", "GameEventAsset { eventName: \"LevelWon\" }"));
    const auto group = std::dynamic_pointer_cast<GameEventsGroup>(
        ParseDataAsset("events/all", "GameEventsGroup { eventAssets: \"events/level_won\" }"));
    const auto unknown = std::make_shared<GameEventAsset>();
    unknown->EventName = "LevelLost";
    {
        const Tests::ExpectedLog log("Could not register event 'LevelLost'");
        Install({unknown, nullptr, group->EventAssets.at(0)});
    }
    Template level("level", R"(object level {
        GameEventRaiser {
            event: LevelWon { stars: 3 }
            raiseOnStart: true
        }

        GameEventAssetListener {
            signals: [
                { eventsAsset: "events/level_won", target: trophy.SetActive true, told: trophy }
                { eventsAsset: "events/level_won", target: trophy.SetActive false }
            ]
        }

        object trophy {
            active: false
            StarCount
        }
    })");
    std::optional<Tests::ExpectedLog> log("A second signal for 'LevelWon'");
    SceneObject& copy = level.Instantiate();
    log.reset();
    SceneObject& trophy = copy.Child(0);
    EXPECT_FALSE(trophy.IsActive());
    _world.RunStarts();
    EXPECT_TRUE(trophy.IsActive());
    EXPECT_EQ(trophy.Get<StarCount>()->stars, 3);

    trophy.SetActive(false);
    copy.SetActive(false);
    _dispatcher->Raise(LevelWon());
    EXPECT_FALSE(trophy.IsActive()) << "nobody listens while it is switched off";
}

} // namespace
