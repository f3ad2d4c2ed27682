/*
 * Puts the keyed client on top of surroundings that the test controls: one object stands in for
 * network, connectivity, texts, alerts and event tracking. Publish collects a catalog and the
 * packed bundles, and Start writes that catalog into a package folder and builds the services over
 * it. Asked then runs frames and lists the open requests, and Answer, Deliver or Refuse completes
 * one of them. What is published after Start reaches the client's catalog file with the next
 * Start. Folder, clock, world and installer last for the whole test, so a second run finds what
 * the first one stored.
 */
#pragma once

// The keyed client over a network that the test answers by hand:
//
//     Publish("snow", {{"snow.svg", Drawing(8)}});        // the key, its bundle and its asset have this name
//     Start();
//     const auto load = Content().Load<Sprite>(KeyOf("snow"), CancellationToken());
//     Deliver("snow");

#include "tests/framework/content/Drawing.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/framework/runtime/platform/FakeAppEvents.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Warnings.h"

#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/content/ContentAssetsInstaller.h"
#include "framework/content/IContentAssetsService.h"
#include "framework/content/Register.h"
#include "framework/content/bundles/AssetBundle.h"
#include "framework/content/catalogs/ContentSystem.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/utils/CryptographyUtils.h"
#include "framework/core/utils/ILocalization.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/device/INetworkInfo.h"
#include "framework/ui/alerts/IAlertView.h"

#include "engine/assets/Background.h"
#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/graphics/Register.h"
#include "engine/scene/World.h"
#include "engine/ui/Register.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

namespace Brindle::ContentAssets {

using testing::ElementsAre;
using testing::IsEmpty;
using Tests::Drawing;
using Tests::ExpectedLog;

/// Everything around the client.
struct Surroundings : Object,
                      Network::IHttpClient,
                      Hardware::INetworkInfo,
                      Locale::ILocalization,
                      Alert::IAlertViewFactory,
                      ServerEvents::IEventTracker {
    struct Request : Network::IHttpConnection {
        Network::HttpResponseDelegate answer;
        std::int64_t received = 0;

        // Does nothing, so a cancelled download is still listed by Asked() until it is answered or
        // the run ends.
        void Cancel() override {}
        void Release() override {}
        std::int64_t DownloadedBytes() const override { return received; }
    };
    // Enters itself in the slot it is given and empties the slot when destroyed, so
    // Surroundings::dialog can be tested for null to see whether a dialog is open. There is one
    // slot: of two dialogs alive at once, the newer takes it.
    struct Dialog : Alert::IAlertView {
        explicit Dialog(Dialog*& open) : open(open) { open = this; }
        ~Dialog() override { open = nullptr; }

        void Show(std::function<void(int)> callback) override { answer = std::move(callback); }
        void Hide() override { answer = nullptr; }
        // Takes the callback out before calling it, so a callback that hides or destroys this
        // dialog doesn't destroy the function that is running. Needs a preceding Show(): an empty
        // std::function throws when called.
        void Press() { std::exchange(answer, nullptr)(0); }

        Dialog*& open;
        std::function<void(int)> answer;
    };

    // Drops the callback of a dialog that is still open. This happens in the body, while the
    // dialog slot still exists, because releasing what the callback captured could destroy the
    // dialog, which writes to that slot.
    ~Surroundings() override {
        if (dialog)
            std::exchange(dialog->answer, nullptr);
    }

    std::shared_ptr<Network::IHttpConnection> Send(const Network::HttpRequest& request,
                                                   Network::HttpResponseDelegate del) override {
        // Answer() takes a request out of the map before replying, so a retry sent from within the
        // reply passes this check.
        EXPECT_FALSE(requests.contains(request.Url)) << request.Url << " is asked for twice at once";
        EXPECT_GT(request.Timeout, 3600) << "a large download on a slow line would begin anew for ever";
        auto& open = requests[request.Url] = std::make_shared<Request>();
        open->answer = std::move(del);
        return open;
    }
    Hardware::INetworkInfoStatus Connectivity() override { return connectivity; }
    std::string Proxy() override { return {}; }
    std::string IpAddress() override { return {}; }
    std::string Get(const std::string&, const std::string& text) const override { return text; }
    std::unique_ptr<Alert::IAlertView> Create(const std::string&) override { return std::make_unique<Dialog>(dialog); }
    Task<ErrorPtr> Track(const std::string& name, const nlohmann::ordered_json& data, ServerEvents::TrackOptions,
                         CancellationToken) override {
        // An entry reads like: opened {"size":8}. The ordered JSON keeps the keys in the order in
        // which the caller set them.
        events.push_back(name + " " + data.dump());
        co_return nullptr;
    }

    // Keyed by full URL and sorted by it, so Asked() gives a stable order whatever the order of
    // sending.
    std::map<std::string, std::shared_ptr<Request>> requests;
    Hardware::INetworkInfoStatus connectivity = Hardware::INetworkInfoStatus::ReachableViaWiFi;
    Dialog* dialog = nullptr;
    std::vector<std::string> events;
};

class ContentTest : public testing::Test {
protected:
    using Files = AssetBundlesClient::AssetBundle::Files;
    using Bindings = std::function<void(Tests::TestServices::Container&)>;
    // Must match productionRemotePath below, plus a slash. Asked() strips it and Answer() puts it
    // back, so only requests under it can be answered by name.
    static inline const std::string kServer = "https://live/";

    ContentTest() {
        RegisterGraphics(Registry::Current());
        RegisterUi(Registry::Current());
        RegisterContent(Registry::Current());
        Application::Current().persistentFolder = _folder / "data";
        Preferences::Reload();
        _installer->Settings.UseStaticContentConfiguration = true;
        Package("Settings/ContentAssetsBuildTimeSettings.asset", R"(ContentAssetsBuildTimeSettings {
            integrationRemotePath: "https://test"
            productionRemotePath: "https://live"
        })");
    }
    // Ends the run while the clock, the world and the surroundings still exist, since End() runs
    // frames.
    ~ContentTest() override { End(); }

    void Package(const std::string& path, const std::string& text) {
        WriteWholeFile(_folder / "package/" + path, text);
    }
    // Size and hash are taken from the packed bytes, so what Deliver() sends agrees with the
    // catalog. Publishing a name again replaces its bundle but appends a second asset entry.
    void Publish(const std::string& name, const Files& files, std::vector<std::string> dependencies = {}) {
        const std::string& zip = _zips[name] = AssetBundlesClient::AssetBundle::Pack(files);
        _catalog["bundles"][name] = {{"location", "REMOTE_ENVIRONMENT/" + name},
                                     {"size", zip.size()},
                                     {"sha256", CryptographyUtils::SHA256(zip)},
                                     {"dependencies", dependencies}};
        _catalog["assets"].push_back({{"keys", {name}}, {"bundle", name}, {"asset", name}});
    }
    void PublishTexts(std::initializer_list<std::string> names) {
        for (const std::string& name : names)
            Publish(name, {{name + ".txt", "text of " + name}});
    }

    /// A new run, in which what was published is the packaged catalog.
    void Start(Bindings more = [](auto&) {}) {
        // The old services must go first: they are bound to the address of _appEvents, which is
        // about to be replaced.
        End();
        _appEvents.emplace();
        Package("content_catalog.json", _catalog.dump());
        Application::Current().packagedFolder = _folder / "package";
        Resources::FreeUnused();
        _services.emplace([&](Tests::TestServices::Container& container) {
            container.Bind<AppEvents::IAppEvents>().ToInstance(&*_appEvents);
            container.Bind<Network::IHttpClient>(ContentSystem::HttpClientTag).ToInstance(&_around);
            container.Bind<Hardware::INetworkInfo>().ToInstance(&_around);
            container.Bind<Locale::ILocalization>().ToInstance(&_around);
            container.Bind<Alert::IAlertViewFactory>().ToInstance(&_around);
            container.Bind<ServerEvents::IEventTracker>().ToInstance(&_around);
            container.Install(_installer);
            more(container);
        });
    }
    void End() {
        _services.reset();
        // Open requests are dropped unanswered. Map and delegates are emptied before their old
        // contents are destroyed, so anything this sets off finds them already cleared. A delegate
        // that shares in its own request would otherwise keep both alive.
        for (const auto& [url, request] : std::exchange(_around.requests, {}))
            std::exchange(request->answer, nullptr);
        Frames();
    }

    // Background work is finished before posted work runs, so its result reaches the main thread
    // in the same turn. A chain of several such hops needs several turns; the default five advance
    // the clock by about 83 ms.
    void Frames(int count = 5) {
        for (int i = 0; i < count; ++i) {
            _clock.Advance(1.0 / 60);
            Background::Finish();
            MainThread::RunPosted();
            _world.EndFrame();
        }
    }
    /// What is asked for and not answered yet.
    std::vector<std::string> Asked() {
        // Gives loads under way the chance to send their requests before the list is taken.
        Frames();
        std::vector<std::string> names;
        for (const auto& [url, request] : _around.requests)
            names.push_back(url.starts_with(kServer) ? url.substr(kServer.size()) : url);
        return names;
    }
    void Answer(const std::string& name, std::string body, int code = 200) {
        ASSERT_THAT(Asked(), testing::Contains(name));
        // Out of the map before the delegate runs, so that the same URL may be asked for again;
        // the local pointer keeps the request alive meanwhile.
        const auto request = _around.requests.extract(kServer + name).mapped();
        std::exchange(request->answer, nullptr)({.StatusCode = code, .Body = std::move(body)});
        Frames();
    }
    void Deliver(const std::string& name) { Answer(name, _zips.at(name)); }
    void Refuse(const std::string& name) {
        // Has to exist before the answer is given and until its frames have run, as the failure is
        // logged in between.
        const ExpectedLog failure("Failed downloading " + kServer + name);
        Answer(name, "", 503);
    }

    static IContentAssetsService& Content() { return Service<IContentAssetsService>(); }
    ContentConfig& Config() { return _installer->Settings.StaticContentConfiguration; }
    std::int64_t SizeOf(const std::string& name) const { return std::ssize(_zips.at(name)); }
    // Asks the running ContentSystem, so it needs a Start() before it.
    static std::int64_t Missing(const std::string& key) {
        return Service<ContentSystem>().GetDownloadSize(key).value();
    }

    const Tests::TemporaryFolder _folder;
    ManualClock _clock;
    World _world;
    Surroundings _around;
    std::optional<Tests::FakeAppEvents> _appEvents;
    // Start() doesn't reset it: each run's catalog holds everything published so far in the test.
    nlohmann::json _catalog = {{"assets", nlohmann::json::array()}};
    std::map<std::string, std::string> _zips;
    std::shared_ptr<ContentAssetsInstaller> _installer = std::make_shared<ContentAssetsInstaller>();

private:
    // Declared last and so destroyed first, before the objects its bindings point to.
    std::optional<Tests::TestServices> _services;
};

} // namespace Brindle::ContentAssets
