/*
 * Drives a cross-promotion campaign from the login data to the icon and popup that the game is
 * told to create. Each start builds a new manager, injects the fixture's fakes, passes it the
 * campaign and reports the game as loaded; the result is a text of what was shown, in order. The
 * fake server answers inside the call, so downloads need no waiting. Pictures stay in the test's
 * folder between starts, and the addresses the server was asked for show what was fetched and what
 * was already there. Waiting is tested with a shifted clock and single frames.
 */
#include "tests/framework/integrations/IntegrationTest.h"

#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/backend/environment/IBackendEnvironment.h"
#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/content/bundles/AssetBundle.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/integrations/promotion/CrossPromotionManager.h"
#include "framework/runtime/device/INativeUtils.h"

#include "engine/base/Files.h"
#include "engine/graphics/Register.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/Texture.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

namespace {

using namespace Brindle;
using namespace Brindle::CrossPromotion;
using testing::ElementsAre;
using testing::IsEmpty;

class CrossPromotionTest : public Tests::IntegrationTest {
protected:
    /// Has one picture for every address but the broken ones.
    struct Server : Object, Network::IHttpClient {
        std::shared_ptr<Network::IHttpConnection> Send(const Network::HttpRequest& request,
                                                       Network::HttpResponseDelegate answer) override {
            asked.push_back(request.Url);
            Network::HttpResponse response;
            // A broken address still gets the picture as its body, so only the status tells the
            // manager that it failed.
            response.StatusCode = request.Url == broken ? 404 : 200;
            response.Body = picture;
            // The answer comes before Send returns, so there is no connection left to hand out.
            answer(response);
            return nullptr;
        }
        std::vector<std::string> asked;
        std::string broken;
        // Eight by four: the tests recognise a picture that was read by its width of 8.
        std::string picture = R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="4"/>)";
    };
    struct SessionWatcher : Object, Connectivity::ISessionWatcher {
        Connectivity::SessionMode Session() const override { return mode; }
        Event<Connectivity::SessionMode>& SessionChange() override { return changed; }
        void RestartIfNeeded() override {}
        Connectivity::SessionMode mode = Connectivity::SessionMode::Online;
        Event<Connectivity::SessionMode> changed;
    };

    CrossPromotionTest() {
        auto& campaign = *login.mutable_cross_promotion();
        campaign.set_id("moor");
        campaign.mutable_icon()->set_show(true);
        campaign.mutable_icon()->set_src("https://a.example/icon");
        auto& popup = *campaign.mutable_popup();
        popup.set_show(true);
        // Seconds between two popups that open by themselves: a start right after the first shows
        // only the icon, one 101 seconds later opens the popup again.
        popup.set_frequency(100);
        // Seconds the popup may wait for a free player before the manager gives up with error 2.
        popup.set_timeout(10);
        popup.set_aspect_ratio(2);
        popup.set_height_factor(2.5);
        auto& banner = *popup.add_banners();
        banner.set_id(7);
        // The last part of the address looks like a file of the game, so a test can check that no
        // such file appears in the game's folder.
        banner.set_background("https://b.example/local_user.json");
        // The same address as the campaign's icon, which must be fetched only once.
        banner.set_icon("https://a.example/icon");
    }
    // The offset is static and would otherwise reach the tests that follow.
    ~CrossPromotionTest() override { TimeUtils::SetOffset({}); }

    /// Up to the loaded game.
    std::string Start() {
        End();
        // Must come before the bindings below, which point to the app and take INativeUtils from
        // the installed services.
        Install({});
        // Destroys the manager of the start before and builds a new one, so only what was stored
        // outside it carries over.
        manager.emplace();
        manager->AutoStart = startsByItself;
        // The container lives only for this call. The objects bound to it belong to the fixture or
        // to the installed services, so they outlive it.
        Dependency::DependencyContainer container;
        container.Bind<AppEvents::IAppEvents>().ToInstance(&*app);
        container.Bind<ServerEvents::IEventTracker>().ToInstance(&tracker);
        container.Bind<Connectivity::ISessionWatcher>().ToInstance(&session);
        container.Bind<Network::IHttpClient>(CrossPromotionManager::kHttpClientTag).ToInstance(&server);
        container.Bind<Hardware::INativeUtils>().ToInstance(&Service<Hardware::INativeUtils>());
        container.Bind<Backend::IBackendEnvironment>().ToInstance(&environment);
        container.Bind<ICrossPromotionMoment>().ToInstance(&player);
        container.Inject(*manager);
        // The handlers are added before the campaign arrives, because everything may run inside
        // the next calls and an earlier event would be lost.
        manager->CreateIcon.Add([&] { shown += "icon "; });
        manager->CreatePopup.Add([&] { shown += manager->IsAutoOpened() ? "auto " : "popup "; });
        manager->OnNewGenericData(login);
        // Drops the events up to here, so a test sees only those from the loaded game on.
        TakeEvents();
        app->TriggerGameWasLoaded();
        return std::exchange(shown, "");
    }

    struct Deployment : Object, Backend::IBackendEnvironment {
        const std::vector<Backend::Environment>& Environments() const override { return environments; }
        // Throws, so a test fails clearly if the manager ever comes to use the storage.
        Backend::IBackendEnvironmentStorage& Storage() const override { throw NotImplementedException("not used"); }
        Backend::Environment Environment() const override { return {}; }
        std::vector<Backend::Environment> environments;
    };

    struct Player : Object, ICrossPromotionMoment {
        bool IsPlayerFree() const override { return isFree; }
        bool isFree = true;
    };

    bool startsByItself = true;
    Login::GenericData login;
    Server server;
    SessionWatcher session;
    Deployment environment;
    Player player;
    std::optional<CrossPromotionManager> manager;
    std::string shown;
};

TEST_F(CrossPromotionTest, TheCampaignOpensByItselfNowAndThen) {
    EXPECT_EQ(Start(), "icon auto ");
    EXPECT_THAT(server.asked, ElementsAre("https://a.example/icon", "https://b.example/local_user.json"));
    EXPECT_FALSE(std::filesystem::exists(Folder() + "/local_user.json")) << "a campaign names no files of the game";
    EXPECT_EQ(manager->GetUrlTexture("https://a.example/icon")->Size().x, 8);

    EXPECT_EQ(Start(), "icon ") << "too soon";
    // Opening the popup by hand ignores the pause between popups, and the handler then sees
    // IsAutoOpened as false.
    manager->TryOpenPopup();
    EXPECT_EQ(std::exchange(shown, ""), "popup ");
    // Still two requests after two starts: the second manager found both pictures on disk.
    EXPECT_EQ(server.asked.size(), 2);
    TimeUtils::SetOffset(std::chrono::seconds(101));
    EXPECT_EQ(Start(), "icon auto ");
    login.mutable_cross_promotion()->mutable_popup()->set_frequency(0);
    // With no pause left, the popup would be due again, but a timeout of 0 gives it no time to
    // open. Only the icon appears, and the event carries the error of a wait that ran out.
    login.mutable_cross_promotion()->mutable_popup()->set_timeout(0);
    EXPECT_EQ(Start(), "icon ");
    EXPECT_EQ(TakeEvents().back(), R"(cross.failed {"error":2})");
}

TEST_F(CrossPromotionTest, AGameMayStartItAtItsOwnMoment) {
    startsByItself = false;
    EXPECT_EQ(Start(), "");
    session.mode = Connectivity::SessionMode::Offline;
    // Starting while offline shows nothing and doesn't use up the start: the same manager can be
    // started again once it is online.
    manager->Start().Forget();
    EXPECT_EQ(shown, "");
    session.mode = Connectivity::SessionMode::Online;
    manager->Start().Forget();
    EXPECT_EQ(shown, "icon auto ");
}

TEST_F(CrossPromotionTest, ItWaitsUntilThePlayerIsFreeButNotForLong) {
    player.isFree = false;
    EXPECT_EQ(Start(), "icon ");
    // The player is still busy in this frame, so nothing may open yet. Only the frame after the
    // change shows the popup.
    Frame();
    player.isFree = true;
    Frame();
    EXPECT_EQ(shown, "auto ");

    player.isFree = false;
    // Far past the pause of 100 seconds, so the popup is due again and waits for the player.
    TimeUtils::SetOffset(std::chrono::seconds(200));
    Start();
    manager->TryOpenPopup();
    player.isFree = true;
    Frame();
    EXPECT_EQ(shown, "popup ") << "the player has opened it first";

    player.isFree = false;
    Start();
    // Ten seconds after the start at 200, which is the popup's whole timeout. The player is still
    // busy, so the wait ends with error 2.
    TimeUtils::SetOffset(std::chrono::seconds(210));
    Frame();
    EXPECT_EQ(TakeEvents().back(), R"(cross.failed {"error":2})");
}

TEST_F(CrossPromotionTest, WithoutAllPicturesNothingIsShown) {
    server.broken = "https://a.example/icon";
    // The server would answer this address with 200, so its place among the failed assets shows
    // that the manager itself refuses it.
    login.mutable_cross_promotion()->mutable_popup()->set_title("file:///etc/passwd");
    EXPECT_EQ(Start(), "");
    EXPECT_EQ(TakeEvents().back(),
              R"(cross.failed {"error":1,"assets":[{"src":"https://a.example/icon"},{"src":"file:///etc/passwd"}]})");
    server.asked.clear();
    server.broken.clear();
    login.mutable_cross_promotion()->mutable_popup()->clear_title();
    EXPECT_EQ(Start(), "icon auto ");
    EXPECT_THAT(server.asked, ElementsAre("https://a.example/icon")) << "the other one is there";

    server.picture = "no picture";
    // Without the stored pictures the next start has to fetch them, and now it gets a text that is
    // no picture, with status 200.
    std::filesystem::remove_all(Folder() + "/promotion");
    Start();
    EXPECT_EQ(manager->GetUrlTexture("https://a.example/icon"), nullptr);
    // An unreadable picture doesn't keep the player from opening the popup by hand.
    manager->TryOpenPopup();
    EXPECT_EQ(shown, "popup ");
    server.asked.clear();
    Start();
    // Only the icon was asked for as a texture, and only the icon is fetched again. The
    // background, just as unreadable, is not.
    EXPECT_THAT(server.asked, ElementsAre("https://a.example/icon")) << "it is fetched again";
}

TEST_F(CrossPromotionTest, TheIconIsAPictureOrABundleWithSeveral) {
    Start();
    ASSERT_EQ(manager->GetIcon()->Frames.size(), 1u);
    EXPECT_EQ(manager->GetIcon()->Frames[0]->GetTexture()->Width(), 8);

    // The bundle holds an asset written as text, which can be read only once its types are
    // registered by name.
    RegisterGraphics(Registry::Current());
    Registry::Current().Add<CrossPromoIcon>("CrossPromoIcon");
    // The pictures inside the bundle are still the SVG, as Pack gets its arguments before the
    // assignment replaces server.picture. The frames name them without the file ending.
    server.picture = AssetBundlesClient::AssetBundle::Pack(
        {{"CrossPromoButton.asset", R"(CrossPromoIcon { frames: ["first", "second"], delays: [0.5, 1] })"},
         {"first.svg", server.picture},
         {"second.svg", server.picture}});
    // A new address, so the icon stored by the first start isn't used. The banner's icon keeps the
    // old address and is already on disk.
    login.mutable_cross_promotion()->mutable_icon()->set_src("https://a.example/icon.assetBundle");
    Start();
    const auto icon = manager->GetIcon();
    ASSERT_TRUE(icon);
    EXPECT_THAT(icon->Delays, ElementsAre(0.5f, 1));
    ASSERT_EQ(icon->Frames.size(), 2u);
    EXPECT_EQ(icon->Frames[1]->GetTexture()->Width(), 8);

    server.picture = "no bundle";
    std::filesystem::remove_all(Folder() + "/promotion");
    Start();
    // A bundle that can't be read gives no icon at all, yet the popup opens, and the next start
    // fetches the bundle again.
    EXPECT_EQ(manager->GetIcon(), nullptr);
    manager->TryOpenPopup();
    EXPECT_EQ(shown, "popup ");
    server.asked.clear();
    Start();
    EXPECT_THAT(server.asked, ElementsAre("https://a.example/icon.assetBundle")) << "it is fetched again";
}

TEST_F(CrossPromotionTest, SomeCampaignsAreNone) {
    auto& popup = *login.mutable_cross_promotion()->mutable_popup();
    // NaN needs its own case: each ordered comparison with it is false, so a check for "not above
    // zero" written as ratio <= 0 would let it pass.
    for (const float ratio : {0.0f, -1.0f, std::numeric_limits<float>::quiet_NaN()}) {
        popup.set_aspect_ratio(ratio);
        EXPECT_EQ(Start(), "");
    }
    // The ratio is valid again, so only the missing connection stops this start. It doesn't even
    // log a failure.
    popup.set_aspect_ratio(2);
    session.mode = Connectivity::SessionMode::Offline;
    EXPECT_EQ(Start(), "");
    EXPECT_THAT(TakeEvents(), IsEmpty());
}

TEST_F(CrossPromotionTest, EventsSayWhichBanner) {
    Start();
    TakeEvents();
    // The id 7 and the position 0 come back in the event, which also says that the popup had
    // opened automatically.
    manager->TrackBannerClicked(7, 0, true);
    const std::string event = TakeEvents().back();
    // The time after init_ts differs from run to run, so only the text before and after it is
    // compared.
    EXPECT_TRUE(event.starts_with(R"(cross.banner_clicked {"xpromoid":"moor","init_ts":)")) << event;
    EXPECT_TRUE(event.ends_with(R"("automatically":true,"id":7,"position":0,"xpromo_game":"","campaign":"",)"
                                R"("installed":false,"urgent":true})"))
        << event;
}

} // namespace
