#include "tests/framework/integrations/IntegrationTest.h"

#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/integrations/providers/ProviderInstallers.h"
#include "framework/integrations/providers/google/IGoogle.h"

using namespace Brindle;
using testing::ElementsAre;

namespace {

/// Shows a dialog that only the test answers.
struct Client : Object, IPlayGamesClient {
    bool IsAuthenticated() const override { return false; }
    Task<bool> Authenticate(bool) override { return dialog.GetTask(); }
    void SignOut() override {}
    std::optional<Profile> LocalPlayer() const override { return Profile{"7", "Ada"}; }
    std::string ServerAuthCode() const override { return "secret"; }
    Task<std::optional<Statistics>> LoadStatistics() override { co_return std::nullopt; }
    Task<std::optional<std::vector<Profile>>> LoadFriends() override { co_return std::nullopt; }
    Task<std::optional<std::vector<Achievement>>> LoadAchievements() override { co_return std::nullopt; }
    Task<bool> ReportProgress(std::string, double) override { co_return false; }
    Task<bool> IncrementAchievement(std::string, int) override { co_return false; }
    void ShowAchievements() override {}
    Task<std::optional<Leaderboard>> LoadScores(std::string, LeaderboardPage) override { co_return std::nullopt; }
    Task<bool> ReportScore(std::string, std::int64_t) override { co_return false; }
    void ShowLeaderboard(std::string) override {}
    void IncrementEvent(std::string, std::uint32_t) override {}

    TaskCompletion<bool> dialog;
};

struct Web : Object, Network::IHttpClient {
    std::shared_ptr<Network::IHttpConnection> Send(const Network::HttpRequest& request,
                                                   Network::HttpResponseDelegate del) override {
        urls.push_back(request.Url);
        del({.StatusCode = 204});
        return nullptr;
    }
    std::vector<std::string> urls;
};

class GoogleTest : public Tests::IntegrationTest {
protected:
    GoogleTest() {
        const auto installer = std::make_shared<GoogleInstaller>();
        installer->Settings.LoginLink = false;
        installer->ManagementHost = "https://games.example";
        Install({installer});
    }
    void BindMore(Dependency::IBindingContainer& container) override {
        container.Bind<IPlayGamesClient>().ToInstance(&client);
        container.Bind<Network::IHttpClient>().ToInstance(&web);
    }

    Client client;
    Web web;
};

TEST_F(GoogleTest, ACancelledLoginDoesntWaitForTheDialog) {
    auto& google = Service<Google::IGoogle>();
    const CancellationSource source;
    const auto login = google.Login(false, source.Token());
    EXPECT_TRUE(google.IsConnecting());
    source.Cancel();
    EXPECT_TRUE(login.IsCancelled());
    EXPECT_FALSE(google.IsConnecting());
}

TEST_F(GoogleTest, AnAchievementSaysWhatIsToDoOrDone) {
    Google::GoogleAchievement first;
    first.achievedDescription = "Ten words";
    first.unachievedDescription = "Find ten words";
    EXPECT_EQ(first.Description(), "Find ten words");
    first.isCompleted = true;
    EXPECT_EQ(first.Description(), "Ten words");
}

TEST_F(GoogleTest, AchievementsAreResetWhereTheInstallerSays) {
    auto& google = Service<Google::IGoogle>();
    google.Login(false, {}).Forget();
    client.dialog.TrySetResult(true);
    EXPECT_TRUE(google.ResetAchievement("first/word").Result());
    EXPECT_THAT(web.urls, ElementsAre("https://games.example/games/v1management/achievements/first%2Fword/reset"));
}

} // namespace
