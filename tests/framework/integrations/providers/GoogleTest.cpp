/*
 * Tests the Google Play service, its login link and its argument checks against a client whose
 * login dialog stays open until the test answers it. A login is thus started first and finished by
 * Client::Answer, which lets a test look at the state in between or cancel it. Requests to the
 * management host go to a second object that notes their URLs. Both are owned by the fixture and
 * bound again at each installation, so the tests that need other settings call End, change the
 * installer and install anew.
 */
#include "tests/framework/integrations/IntegrationTest.h"

#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/core/utils/Format.h"
#include "framework/integrations/providers/ProviderInstallers.h"
#include "framework/integrations/providers/google/GooglePlayLink.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

using namespace Brindle;
using testing::ElementsAre;

namespace {

/// Shows a dialog that only the test answers.
struct Client : Object, IPlayGamesClient {
    // There is no separate flag: a player with an id is signed in, so answering with an empty
    // profile is a refusal.
    bool IsAuthenticated() const override { return !player.id.empty(); }
    // Hands out the task of the dialog now open and ignores whether the login is silent, so even a
    // silent one waits for Answer.
    Task<bool> Authenticate(bool) override { return dialog.GetTask(); }
    void SignOut() override { player = {}; }
    // The optional is never empty; when nobody is signed in it holds a profile without an id.
    std::optional<Profile> LocalPlayer() const override { return player; }
    std::string ServerAuthCode() const override { return "secret"; }
    Task<std::optional<Statistics>> LoadStatistics() override { co_return Statistics{.numberOfPurchases = 2}; }
    Task<std::optional<std::vector<Profile>>> LoadFriends() override { co_return std::vector{Profile{"8", "Ben"}}; }
    Task<std::optional<std::vector<Achievement>>> LoadAchievements() override { co_return std::nullopt; }
    Task<bool> ReportProgress(std::string, double) override { co_return false; }
    Task<bool> IncrementAchievement(std::string, int) override { co_return false; }
    void ShowAchievements() override {}
    Task<std::optional<Leaderboard>> LoadScores(std::string id, LeaderboardPage page) override {
        if (id == "lost")
            co_return std::nullopt;
        Leaderboard board;
        // Writes the arguments as the client received them into the id, so that a test can read
        // back how the service translated its options.
        board.id = Format("{0} {1} {2} {3} {4}", id, page.start, page.rowCount, page.collection, page.timeSpan);
        co_return board;
    }
    Task<bool> ReportScore(std::string, std::int64_t) override { co_return false; }
    void ShowLeaderboard(std::string) override {}
    void IncrementEvent(std::string, std::uint32_t) override {}

    /// The player chooses this account; none refuses.
    void Answer(Profile chosen) {
        // The player must be in place before the dialog is completed, because the result is
        // derived from it and waiting code may look at it straight away.
        player = std::move(chosen);
        // A fresh dialog is put in place before the old one is completed, so a login that starts
        // in reaction to the answer waits for an answer of its own.
        std::exchange(dialog, {}).TrySetResult(IsAuthenticated());
    }

    TaskCompletion<bool> dialog;
    Profile player;
};

struct Web : Object, Network::IHttpClient {
    std::shared_ptr<Network::IHttpConnection> Send(const Network::HttpRequest& request,
                                                   Network::HttpResponseDelegate del) override {
        urls.push_back(request.Url);
        // The reply is delivered before Send returns, and no connection object is handed out.
        del({.StatusCode = 204});
        return nullptr;
    }
    std::vector<std::string> urls;
};

class GoogleTest : public Tests::IntegrationTest {
protected:
    // The settings and the host are filled in before Install. Login links are off here because
    // most tests talk to the service directly.
    GoogleTest() {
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
    std::shared_ptr<GoogleInstaller> installer = std::make_shared<GoogleInstaller>();
};

TEST_F(GoogleTest, ACancelledLoginDoesntWaitForTheDialog) {
    auto& google = Service<Google::IGoogle>();
    const CancellationSource source;
    const auto login = google.Login(false, source.Token());
    EXPECT_TRUE(google.IsConnecting());
    // Answer is never called in this test, so the login can only end through the token while the
    // dialog stays open.
    source.Cancel();
    EXPECT_TRUE(login.IsCancelled());
    EXPECT_FALSE(google.IsConnecting());
}

TEST_F(GoogleTest, ButtonsHearOfEachChange) {
    auto& google = Service<Google::IGoogle>();
    std::string states;
    // Reads the state inside the event, so the text shows what a listener would see at that moment
    // and not only that something changed.
    google.StateChangeEvent().Add([&] {
        states += google.IsConnecting() ? "connecting " : google.IsConnected() ? "connected " : "nobody ";
    });
    const auto silent = google.Login(true);
    client.Answer({});
    EXPECT_THROW(silent.Result(), InvalidOperationException);
    google.Login(false).Forget();
    client.Answer({"7", "Ada"});
    google.Logout();
    // The refused silent login gives "connecting nobody", the accepted one "connecting connected",
    // and the logout the last "nobody".
    EXPECT_EQ(states, "connecting nobody connecting connected nobody ");
}

TEST_F(GoogleTest, TheLinkKnowsTheFriendsOfWhoIsConnected) {
    End();
    installer->Settings.LoginLink = true;
    Install({installer});
    auto& link = Service<Login::ILink>();
    const auto friends = [&] {
        std::vector<Login::Account> accounts;
        link.GetFriendsData(accounts);
        return accounts.size();
    };
    link.Login(nullptr);
    client.Answer({"7", "Ada"});
    EXPECT_EQ(friends(), 1);
    // This user has no name yet, only the account id 8, which matches the friend Ben that the
    // client returns.
    Login::User ben(2, {{link.Provider(), "8"}});
    link.UpdateUser(ben);
    EXPECT_EQ(ben.Name(), "Ben");
    Login::LinkRequest request;
    link.AddLinkData(request);
    EXPECT_EQ(request.google().external_id() + " " + request.google().access_token(), "7 secret");

    link.Logout();
    EXPECT_EQ(link.State(), Login::LinkState::Disconnected);
    Google::GooglePlayLoginController().SwitchConnection(); // past the link
    client.Answer({"9", "Cid"});
    EXPECT_EQ(link.State(), Login::LinkState::Connected);
    // The client would name Ben for any account. A login that goes round link.Login changes the
    // link's state but must neither show the old friends nor count as having loaded new ones.
    EXPECT_EQ(friends(), 0) << "they are the last account's";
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
    client.Answer({"7", "Ada"});
    EXPECT_TRUE(google.ResetAchievement("first/word").Result());
    // The slash inside the id is escaped as %2F, so the id stays one segment of the path.
    EXPECT_THAT(web.urls, ElementsAre("https://games.example/games/v1management/achievements/first%2Fword/reset"));
}

TEST_F(GoogleTest, ALoginTellsHowThePlayerPlays) {
    Service<Google::IGoogle>().Login(false, {}).Forget();
    client.Answer({"7", "Ada"});
    // ElementsAre with one matcher also demands that the login sends this event once and no other.
    // The 2 comes from the client's LoadStatistics.
    EXPECT_THAT(TakeEvents(), ElementsAre(testing::AllOf(testing::StartsWith("user.google_player_stats"),
                                                         testing::HasSubstr(R"("number_purchases":2)"))));
}

TEST_F(GoogleTest, ALeaderboardIsAskedForInTheClientsNumbers) {
    using namespace Google;
    auto& google = Service<IGoogle>();
    const GoogleLeaderboardLoadOptions options{.Start = GoogleLeaderboardStart::PlayerCentered,
                                               .RowCount = 10,
                                               .Collection = GoogleLeaderboardCollection::Social,
                                               .TimeSpan = GoogleLeaderboardTimeSpan::AllTime};
    // Start, row count, collection and time span arrive as 2, 10, 2 and 3. The client numbers them
    // differently from the service: AllTime becomes 3 here, while a service time span of 3 is
    // refused as invalid in the next test.
    EXPECT_EQ(google.LoadLeaderboard("best", options).Result().id, "best 2 10 2 3");
    // Default options ask for 1, 0, 1 and 1, so a row count of 0 is passed on and not refused.
    EXPECT_EQ(google.LoadLeaderboard("best", {}).Result().id, "best 1 0 1 1");
    EXPECT_THROW(google.LoadLeaderboard("lost", {}).Result(), InvalidOperationException);
}

TEST_F(GoogleTest, WhatMakesNoSenseIsRefusedAtOnce) {
    auto& google = Service<Google::IGoogle>();
    // Each entry makes one call with a single bad argument: an empty id, an unknown time span, 0
    // steps, a progress of 100 or an event count of 0. The exception has to leave the call itself,
    // since no Result is read.
    const std::function<void()> calls[] = {
        [&] { google.LoadLeaderboard("", {}).Forget(); },
        [&] { google.LoadLeaderboard("best", {.TimeSpan = Google::GoogleLeaderboardTimeSpan{3}}).Forget(); },
        [&] { google.UpdateLeaderboard("", 1).Forget(); },
        [&] { google.ShowLeaderboardsUI(""); },
        [&] { google.UpdateAchievementSteps("", 1).Forget(); },
        [&] { google.UpdateAchievementSteps("first", 0).Forget(); },
        [&] { google.UpdateAchievementProgress("", 50).Forget(); },
        [&] { google.UpdateAchievementProgress("first", 100).Forget(); },
        [&] { google.IncrementEvent("", 1); },
        [&] { google.IncrementEvent("won", 0); },
    };
    // The loop variable is a reference into the array, so the pointer difference is the index of
    // the call that failed.
    for (const auto& call : calls)
        EXPECT_THROW(call(), ArgumentException) << &call - calls;
}

TEST_F(GoogleTest, WithoutTheServiceSomebodyIsLoggedIn) {
    End();
    installer->Settings.UseEmpty = true;
    Install({installer});
    auto& google = Service<Google::IGoogle>();
    Google::GooglePlayLoginController().SwitchConnection(); // there is no such button
    EXPECT_FALSE(google.IsConnected());
    // Even a silent login succeeds, and without Client::Answer, so the client's dialog plays no
    // part.
    EXPECT_TRUE(google.Login(true).Result());
    EXPECT_TRUE(google.IsConnected());
    EXPECT_TRUE(google.LocalUser());
}

} // namespace
