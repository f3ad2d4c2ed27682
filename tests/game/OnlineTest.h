#pragma once

// The whole game against the real server, run after run:
//
//     Launch(Network::Offline);
//     WinLevels(2);
//     Launch();
//     Sync();
//     EXPECT_EQ(LevelOnServer(), "3");
//
// Other players on the same server need no game: `ServerClient others(server)`. One who plays takes `ChangeDevice`.
// For the tests of modules that are listed with PLAYS and SERVED.

#include "tests/game/LoadedGameTest.h"
#include "tests/support/TestServer.h"

#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/backend/http/HttpClients.h"
#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/sync/ICommandQueue.h"
#include "framework/core/time/SharedTimeUtils.h"
#include "framework/dependency/GlobalDependencyConfigurer.h"
#include "framework/login/IUserService.h"

#include "engine/base/Network.h"
#include "engine/scene/World.h"
#include "engine/ui/controls/Button.h"

namespace Tests {

class OnlineTest : public LoadedGameTest {
protected:
    enum class Network { Online, Offline };

    OnlineTest() {
        server.FollowClock();
        BalanceServer();
        Lexmoor::RegisterGame();
        _installers = Brindle::Dependency::GlobalDependencyConfigurer::Load();
        _installers->Installers.insert(_installers->Installers.begin(), _extras);
    }
    ~OnlineTest() override {
        Quit();
        std::erase(_installers->Installers, _extras);
        Engine::ServerOptions::Current() = {};
        Engine::Application::Current().launchUrl.clear();
    }

    /// From the next run on, and before the game's own.
    void BindToo(LambdaInstaller::Bindings bindings) { _extras->Bind = std::move(bindings); }

    /// A new run, until the game is loaded.
    void Launch(Network network = Network::Online) {
        Prepare(network);
        Load();
        EXPECT_EQ(IsOnline(), network == Network::Online);
    }
    /// A new run, in which the game may never be loaded.
    void Open() {
        Prepare(Network::Online);
        Start();
    }
    /// As the player does, by way of the background.
    void Quit() {
        if (!std::exchange(_isRunning, false))
            return;
        Engine::Application::Current().paused.Raise(true);
        Engine::AwaitedAnswer::WaitForAll(10);
        Engine::Preferences::Save();
        End();
        Brindle::Time::SharedTimeUtils::SetOffset({});
    }
    /// Puts the device aside and takes the one of this name; the first one is "first".
    void ChangeDevice(const std::string& name) {
        Quit();
        std::filesystem::rename(Folder(), ShelfOf(std::exchange(_device, name)));
        std::filesystem::create_directories(ShelfOf(name));
        std::filesystem::rename(ShelfOf(name), Folder());
        Engine::Preferences::Reload();
    }
    /// The device of this name has the account, too, as it is now.
    void ShareWithDevice(const std::string& name) {
        Quit();
        std::filesystem::copy(Folder(), ShelfOf(name), std::filesystem::copy_options::recursive);
    }

    static void WinLevels(int count) {
        for (int i = 0; i < count; ++i)
            Player().LevelCompleted(Player().CurrentLevel(), 3);
    }
    /// Plays until the server has the player as they are now.
    void Sync() {
        Service<Brindle::ServerSync::ICommandQueue>().Send();
        Service<Brindle::ServerSync::ICommandQueue>().Flush();
        PlayUntil([this] {
            return LevelOnServer() == std::to_string(Player().CurrentLevel()) &&
                   GoldOnServer() == std::to_string(Owned("gold"));
        });
    }

    /// As an editor does: downloads a section, changes its data and saves it.
    void Edit(const std::string& file, const std::string& section, const std::function<void(const Attr&)>& change) {
        Brindle::Network::HttpRequest request;
        request.Url = server.HttpUrl() + "/products/lm/branches/master/files/" + file + "/sections/" + section;
        request.AddHeader("Authorization", std::string("Bearer ") + TestServer::EditorToken);
        const AttrDic document = Json(Send(request, 200));
        change(document["data"]);
        request.Method = Brindle::Network::HttpMethod::PUT;
        request.AddHeader("Content-Type", "application/json");
        request.Body = Lexmoor::Documents::ToJson(document);
        Send(request, 204);
    }

    /// The level's letters and board, in English.
    void ServeLevel(int level, const std::string& data) {
        Edit("language_english_v3", "levels", [&](const Attr& levels) {
            AttrDic row = levels.AsList()[level - 1].AsDic();
            row.Set("data", Json(data));
            row.Remove("collectibles");
        });
    }

    static bool IsOnline() {
        return Service<Brindle::Connectivity::ISessionWatcher>().Session() ==
               Brindle::Connectivity::SessionMode::Online;
    }
    static std::string UserId() { return std::to_string(Service<Brindle::Login::IUserService>().UserId()); }
    std::string LevelOnServer(const std::string& userId = UserId()) const {
        return server.Value("SELECT document ->> '$.language_progression.en.level' FROM users WHERE id = " + userId);
    }
    std::string GoldOnServer() const {
        return server.Value("SELECT coalesce(document ->> '$.resources.gold', 0) FROM users WHERE id = " + UserId());
    }

    // What shows is named by its key, or by its words where it has none.

    /// The label on the screen that says so; none when there is none.
    static Engine::Text* Showing(const std::string& text) {
        const auto* locale = Brindle::FindService<Brindle::Locale::ILocalizationManager>(); // none at first
        const auto* table = locale ? locale->Localization() : nullptr;
        const std::string words = table && table->ContainsKey(text) ? Localized(text) : text;
        for (Engine::Text* label : Engine::World::Current().FindComponents<Engine::Text>())
            if (label->IsActiveAndEnabled() && label->GetText().find(words) != std::string::npos)
                return label;
        return nullptr;
    }
    void PlayUntilShowing(const std::string& text) {
        SCOPED_TRACE(text);
        PlayUntil([&] { return Showing(text); });
    }
    /// Taps the button that says so.
    void Tap(const std::string& caption) {
        PlayUntilShowing(caption);
        ASSERT_TRUE(Showing(caption));
        Showing(caption)->Object().GetInParents<Engine::Button>()->Object().SetName("chosen");
        Play("tap chosen");
    }

    /// Nobody's time runs out there while the test plays no frames.
    TestServer server{{"--wait-by-clock"}};
    /// 1 for a server that is silent on purpose: from the next run on, the game gives it up as soon as for a player.
    double patience = Engine::ServerOptions().patience;

private:
    std::filesystem::path ShelfOf(const std::string& device) const { return server.Folder() / ("device-" + device); }

    static std::string Send(const Brindle::Network::HttpRequest& request, int status) {
        std::string body;
        Brindle::Network::ImmediateWebRequestHttpClient().Send(request, [&](const auto& response) {
            EXPECT_EQ(response.StatusCode, status);
            body = response.Body;
        });
        return body;
    }

    /// As if editors had saved the tests' balance there.
    void BalanceServer() {
        std::string rows;
        const AttrDic config = BalancedGameData()["config"].AsDic();
        for (const auto& [table, sections] : Balance()["config"].AsDic())
            for (const auto& [section, changes] : sections.AsDic()) {
                std::string data = Lexmoor::Documents::ToJson(config[table].AsDic()[section]);
                for (size_t quote = 0; (quote = data.find('\'', quote)) != std::string::npos; quote += 2)
                    data.insert(quote, 1, '\'');
                rows += (rows.empty() ? "('master', '" : ", ('master', '") + table + "', '" + section + "', '" + data +
                        "')";
            }
        server.Value("REPLACE INTO sections VALUES " + rows);
    }

    void Prepare(Network network) {
        Quit();
        _isRunning = true;
        if (Engine::LocalConsent::Id().empty()) // another device
            Engine::LocalConsent::Answer({});
        Engine::ServerOptions::Current() = {.isAllowed = network == Network::Online,
                                            .host = "127.0.0.1",
                                            .port = server.Port(),
                                            .httpPort = server.HttpPort(),
                                            .patience = patience};
    }

    std::shared_ptr<Brindle::Dependency::GlobalDependencyConfigurer> _installers;
    std::shared_ptr<LambdaInstaller> _extras = std::make_shared<LambdaInstaller>();
    std::string _device = "first";
    bool _isRunning = false;
};

} // namespace Tests
