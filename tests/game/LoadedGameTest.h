#pragma once

// The whole game with a player, a configuration and levels of the test's choosing:
//
//     GivePlayer(R"({"resources": {"gold": 0}})");
//     GivePlayerAtLevel(12);
//     GiveGlobals(R"({"star_widget": false})");
//     Load();
//     EXPECT_EQ(Player().CurrentLevel(), 12);
//
// What is given is laid over the built-in data, key by key; null takes a key away, and a dictionary that meets a table
// is laid over each of its rows. The player has accepted the terms and done all tutorials. Features of the
// configuration are off, or their popups would come between; `SwitchOn` one. Prices, rewards and the levels and days at
// which things begin are those of balance.json, whatever ships.

#include "game/model/config/GameModel.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/map/LevelRewardModel.h"
#include "game/model/map/MapConfig.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/utils/Documents.h"
#include "tests/game/GameTest.h"

#include "framework/dependency/scene/DependencyConfigurer.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/ui/screens/Screens.h"

#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Files.h"

#include <algorithm>

namespace Tests {

class LoadedGameTest : public GameTest {
protected:
    using Attr = Brindle::Attr;
    using AttrDic = Brindle::AttrDic;

    LoadedGameTest() {
        GivePlayer(R"({"gdpr_version": 1, "tutorial": {"finished_tutorials":
                ["saga_map_tutorial", "shop_tutorial", "event_screen_tutorial", "vanity_tutorial",
                 "collections_tutorial", "multiplayer_tutorial", "piggy_bank_tutorial",
                 "dailygoal_complete_open_popup_tutorial", "achievements_popup_intro_tutorial"]},
            "triggered_tutorials_completed": ["BONUS_WORD", "FIRST_DAILY_PUZZLE", "BOMB", "SOCIAL_HELP", "HINT_BOOSTER",
                "LIGHTNING_BOOSTER", "SQUIRREL", "COINS_WORD", "SELECT_HINT_BOOSTER", "BOMB_DISSOLVE_FAILED",
                "FIRST_HAND_TUTORIAL", "FIREFLY_BOOSTER", "DEFINITION_BOOSTER"]})");
        for (const auto& [table, data] : _gameData["config"].AsDic())
            if (AttrDic globals = GlobalsOf(data); globals.ContainsKey("enabled"))
                globals.SetValue("enabled", false);
        GiveGlobals(R"({"notification_popup_enabled": false, "rate_min_level": 1000000})");
        GiveGlobals(R"({"wheel_tutorial_level": 1000000})", "tutorials"); // with it the wheel begins to open by itself
    }
    ~LoadedGameTest() override {
        End();
        Serve(BuiltIn());
    }

    // Before the first `Load`.

    void GivePlayer(const std::string& json) { Lay(Json(json), _gameData["user"].AsDic()); }
    void GivePlayerAtLevel(int level) {
        GivePlayer(R"({"language_progression": {"en": {"level": )" + std::to_string(level) + "}}}");
    }
    /// As if they had played on this device: a server's new player then doesn't take their place.
    void SaveGivenPlayer() const {
        Engine::WriteWholeFile(Folder() + "/local_user.json", Lexmoor::Documents::ToJson(_gameData["user"]));
    }
    void GiveConfig(const std::string& json) { Lay(Json(json), _gameData["config"].AsDic()); }
    void GiveGlobals(const std::string& json, const std::string& table = "globals") {
        GiveConfig(R"({"globals": {")" + table + "\": " + json + "}}");
    }
    /// By the name of its table.
    void SwitchOn(const std::string& feature) {
        GlobalsOf(_gameData["config"].AsDic()[feature]).SetValue("enabled", true);
    }
    /// The English campaign begins with the levels of tests/levels.json, one a line, whatever ships.
    void GiveFirstLevels() {
        const std::string known = Engine::ReadWholeFile("tests/levels.json").value();
        const std::string shipped =
            Engine::ReadWholeFile("assets/levels/language_english_v3_levels_bundle_data.json").value();
        size_t next = 0;
        for (auto lines = std::ranges::count(known, '\n'); lines > 0; --lines)
            next = shipped.find('\n', next) + 1;
        Engine::WriteWholeFile(Folder() + "/language_english_v3_levels_dataV2.json",
                               known.substr(0, known.rfind(']')) + ",\n" + shipped.substr(next));
    }

    /// The fake answers for these interfaces in place of what the game binds. It must outlive the game.
    template <class... Interfaces, class Fake>
    void GiveService(Fake& fake) {
        _fakes.push_back([&fake](Brindle::Dependency::IBindingContainer& container) {
            constexpr int kAboveAll = 100;
            (container.Bind<Interfaces>({}, kAboveAll).ToInstance(&fake), ...);
        });
    }

    /// Starts the game, and plays until it has its word sets and has left the loading screen.
    void Load() {
        Serve(Lexmoor::Documents::ToJson(_gameData));
        Start();
        InstallFakes();
        _loads = 0;
        PlayUntil([] { return Brindle::FindService<Lexmoor::GameModel>() != nullptr; });
        Service<Brindle::AppEvents::IAppEvents>().GameWasLoaded().Add(0, [this] { ++_loads; });
        PlayUntil([this] { return _loads > 0 && !Service<Lexmoor::LevelManager>().IsFetchingWordSets(); });
        PlayUntil([] { return !Engine::World::Current().FindObject("loading"); });
        Settle();
    }
    /// Closes the window, which saves, and starts the game anew.
    void Reopen() {
        Engine::Application::Current().paused.Raise(true);
        Load();
    }
    /// Until the stack of screens stands still.
    void Settle() {
        PlayUntil(
            [] { return !Brindle::UI::Screens().UpdatingStack() && !Brindle::UI::Screens().AnyScreenTransitioning(); });
    }
    /// This screen alone, in place of the map or the first level.
    void ReplaceScreens(const std::shared_ptr<Engine::Template>& screen) {
        Brindle::UI::Screens().PopAll();
        Brindle::UI::Screens().PushAndShow(screen);
        Settle();
    }
    /// Since `Load`; each restart adds one.
    int Loads() const { return _loads; }

    template <class T>
    static T& Service() {
        return Brindle::Service<T>();
    }
    static Lexmoor::GameModel& Game() { return Service<Lexmoor::GameModel>(); }
    static Lexmoor::PlayerModel& Player() { return Service<Lexmoor::PlayerModel>(); }
    static std::int64_t Owned(const std::string& resource) { return Player().Resources()[resource]; }
    /// Of the box behind a level of the campaign.
    static std::int64_t GoldInBox(int level) {
        return Service<Lexmoor::MapConfig>().GetLevelRewardModel(level)->Reward().Get("gold");
    }

    /// What costs and brings how much, and from which level on: the tests' own, since designers change the game's.
    static AttrDic Balance() { return Json(Engine::ReadWholeFile("tests/game/balance.json").value()); }
    /// The built-in data with that laid over it.
    static AttrDic BalancedGameData() {
        AttrDic data = Json(BuiltIn());
        Lay(Balance(), data);
        return data;
    }

    /// The player document as it lies on the device.
    AttrDic SavedPlayer() const { return Json(Engine::ReadWholeFile(Folder() + "/local_user.json").value_or("{}")); }
    static AttrDic Json(const std::string& text) { return Lexmoor::Documents::FromJson(text).AsDic(); }

private:
    static AttrDic GlobalsOf(const Attr& table) { return table.AsDic()["globals"].AsDic(); }
    /// Makes the services before the first scene does.
    void InstallFakes() {
        if (_fakes.empty())
            return;
        auto& object = Engine::SceneObject::Create("fakes");
        object.SetActive(false);
        object.Add<Brindle::Dependency::DependencyConfigurer>().Installers = {
            std::make_shared<LambdaInstaller>([fakes = _fakes](auto& container) {
                for (const auto& bind : fakes)
                    bind(container);
            })};
        object.SetActive(true);
    }
    static std::string BuiltIn() {
        return Engine::ReadWholeFile(Engine::Application::Current().packagedFolder / "game.json").value();
    }
    static void Serve(std::string gameData) {
        Engine::Resources::Override("game", std::make_shared<Engine::TextAsset>(std::move(gameData)));
    }
    static void Lay(const AttrDic& changes, AttrDic data) {
        for (const auto& [key, value] : changes) {
            if (value.IsNullOrEmpty())
                data.Remove(key);
            else if (value.IsDic() && data[key].IsDic())
                Lay(value.AsDic(), data[key].AsDic());
            else if (value.IsDic() && data[key].IsList())
                for (const Attr& row : data[key].AsList())
                    Lay(value.AsDic(), row.AsDic());
            else
                data.Set(key, value);
        }
    }

    AttrDic _gameData = BalancedGameData();
    int _loads = 0;
    std::vector<LambdaInstaller::Bindings> _fakes;
};

} // namespace Tests
