/*
 * Builds the services anew before each test, parses a default configuration and loads an empty
 * player, so that a test starts from a known state. Tests then feed JSON in through Configure()
 * and LoadPlayer() and read the result from Player(), or from SavePlayer() and Text(). Economy
 * changes and marketing flags end up in tracking, where they can be compared as lines. A subclass
 * adds its own services in BindMore().
 */
#pragma once

// The model's services without the rest of the game, with a folder and a clock of their own.

#include "game/model/ModelInstallers.h"
#include "game/model/ModelTracking.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/config/GameModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerParser.h"
#include "game/model/utils/Documents.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Warnings.h"

#include "framework/core/io/PathsManager.h"
#include "framework/dependency/Service.h"

#include "engine/base/Application.h"
#include "engine/base/Clock.h"

#include <gmock/gmock.h>

namespace Tests {

/// "gold -5 category/subcategory/item" for each change, and the marketing flags.
struct TrackingLog : Engine::Object, Lexmoor::ITrackingManagerResourcesModified, Lexmoor::IMarketingFlagSender {
    void EconomyTrackOnModifyResources(Lexmoor::ResourceType type, std::int64_t amount,
                                       const Lexmoor::IBoardTrackingInfoHelper*, const std::string& category,
                                       const std::string& subcategory, const std::string& item) override {
        lines.push_back(Lexmoor::LXResourcesUtils::ResourceTypeToName(type) + " " + std::to_string(amount) + " " +
                        category + "/" + subcategory + "/" + item);
    }
    // Logged in the same form as a real change, so a line alone doesn't tell which of the two was
    // called.
    void EconomyTrackWithoutModifyResources(Lexmoor::ResourceType type, std::int64_t amount,
                                            const Lexmoor::IBoardTrackingInfoHelper* board, const std::string& category,
                                            const std::string& subcategory, const std::string& item) override {
        EconomyTrackOnModifyResources(type, amount, board, category, subcategory, item);
    }
    void DoAsyncCallCostPerActionFlagService(const std::string& flag, Brindle::ErrorDelegate finished) override {
        lines.push_back(flag);
        // Answers at once, within the call. A null flagError means that the flag was accepted.
        finished(flagError);
    }

    std::vector<std::string> lines;
    Brindle::ErrorPtr flagError;
};

class ModelTest : public testing::Test {
protected:
    using Container = TestServices::Container;

    // The folder is a member and so exists before this body runs. Its path is set before Init() is
    // called.
    ModelTest() {
        Engine::Application::Current().persistentFolder = folder.Path();
        Brindle::PathsManager::Init();
    }

    void SetUp() override {
        _services.emplace([this](Container& container) {
            container.Install<Lexmoor::GameModelInstaller>();
            container.Install<Lexmoor::EconomyInstaller>();
            container.Bind<Lexmoor::ITrackingManagerResourcesModified>().ToInstance(&tracking);
            container.Bind<Lexmoor::IMarketingFlagSender>().ToInstance(&tracking);
            // Called from SetUp() and not from the constructor, where a subclass's override would
            // not be reached yet.
            BindMore(container);
        });
        // The configuration comes first, so that the player is read against the languages it
        // offers.
        Configure();
        LoadPlayer("{}");
    }
    void TearDown() override {
        // Game() is looked up among the services, so it has to be disposed of before they go.
        Game().Dispose();
        _services.reset();
    }
    virtual void BindMore(Container&) {}

    /// The tables, beside those of the languages en, es and (without a campaign) ar.
    static void Configure(const std::string& tables = "{}", const std::string& patches = "[]") {
        Brindle::AttrDic config = Json(tables), data;
        // Set after the tables are read, so these three languages are there whatever the test
        // passes.
        config.Set("languages", Json(R"({"languages": [
            {"id": "ar", "enabled_ui": true},
            {"id": "en", "enabled_campaign": true, "config": "english", "dictionary_id": "en"},
            {"id": "es", "enabled_campaign": true, "config": "spanish", "dictionary_id": "es"}]})"));
        data.Set("config", config);
        data.Set("config_patches", Lexmoor::Documents::FromJson(patches));
        Service<Lexmoor::GameParser>().Parse(data);
    }
    static void LoadPlayer(const std::string& document) { Service<Lexmoor::PlayerParser>().Parse(Json(document)); }
    static Brindle::AttrDic SavePlayer() { return Service<Lexmoor::PlayerParser>().Serialize(Player()); }

    template <class T>
    static T& Service() {
        // Qualified, since the bare name would call this function again.
        return Brindle::Service<T>();
    }
    static Lexmoor::GameModel& Game() { return Service<Lexmoor::GameModel>(); }
    static Lexmoor::PlayerModel& Player() { return Service<Lexmoor::PlayerModel>(); }
    static Brindle::AttrDic Json(const std::string& text) { return Lexmoor::Documents::FromJson(text).AsDic(); }
    static std::string Text(const Brindle::Attr& data) { return Lexmoor::Documents::ToJson(data); }

    const TemporaryFolder folder;
    Engine::ManualClock clock;
    TrackingLog tracking;

private:
    // The services are given a pointer to tracking, so they are declared after it and destroyed
    // before it.
    std::optional<TestServices> _services;
};

} // namespace Tests
