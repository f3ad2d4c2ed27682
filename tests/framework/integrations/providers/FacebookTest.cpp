/*
 * Drives the Facebook service and its login link against an in-memory client whose answers are
 * plain fields. The fixture installs the service in its constructor and counts its state changes;
 * a test then alters the client's fields and calls the service, which comes back to the client for
 * dialogs, graph queries and pictures. The client belongs to the fixture, so its fields and
 * counters outlive a reinstallation through End and Install. Most outcomes are read right after
 * the call, which works because the client's tasks finish at once unless isSlow is set.
 */
#include "tests/framework/integrations/IntegrationTest.h"

#include "framework/core/io/IOInstaller.h"
#include "framework/dependency/Injector.h"
#include "framework/integrations/providers/ProviderInstallers.h"
#include "framework/integrations/providers/facebook/FacebookLink.h"

#include "platform/FacebookClient.h"

using namespace Brindle;
using namespace Brindle::Facebook;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Answers from its fields as they are at the time of the answer, so a test can change them between
// two calls. Errors come in two kinds: an Answer with an error text, and an exception.
struct Client : Object, IFacebookClient {
    Task<> Initialize() override {
        isInitialized = true;
        co_return;
    }
    bool IsInitialized() const override { return isInitialized; }
    // A session counts only after Initialize, even if isLoggedIn is already set.
    bool IsLoggedIn() const override { return isInitialized && isLoggedIn; }
    std::string AppId() const override { return "12"; }
    std::optional<AccessToken> CurrentAccessToken() const override {
        return IsLoggedIn() ? std::optional(AccessToken{"secret", {"public_profile"}}) : std::nullopt;
    }
    Task<Answer> LogIn(std::vector<std::string>) override {
        // Counted before the outcome is decided, so failed, cancelled and raising dialogs count as
        // well.
        ++dialogs;
        // This one text makes the dialog throw instead of returning an Answer, and isLoggedIn
        // keeps the value it had.
        if (login.error == "raised")
            throw InvalidOperationException(login.error);
        isLoggedIn = login.error.empty() && !login.isCancelled;
        co_return login;
    }
    Task<Answer> RetrieveLoginStatus() override { co_return Answer{.error = "nobody"}; }
    void LogOut() override { isLoggedIn = false; }
    Task<Answer> AskGraph(std::string path, std::string method, std::map<std::string, std::string> fields) override {
        // The fault is checked before the wait, so switching isFaulty on later does not touch a
        // request that is already waiting.
        if (isFaulty)
            throw InvalidOperationException("a faulty client");
        // The reply is put together after this wait. A delayed request therefore answers with the
        // profile and friends of the moment it is released, not of the moment it was sent.
        if (isSlow)
            co_await lateAnswer.GetTask();
        if (path.ends_with("/picture"))
            co_return Answer{.picture = R"(<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"/>)"};
        // The message is pasted in without escaping, so a quote or backslash in it would make the
        // reply invalid JSON.
        if (method == "POST")
            co_return Answer{.text = R"({"said": ")" + fields["message"] + "\"}"};
        // Only a path that starts with "me?" gets the profile; whatever else reaches this line
        // gets the friends, wrapped in "data".
        co_return Answer{.text = path.starts_with("me?") ? profile : R"({"data": )" + friends + "}"};
    }
    Task<Answer> ShowAppRequest(AppRequest request) override {
        // Replaces what the request before had left, then adds one text per group: a group
        // "family" with the users 1 and 2 becomes "family of 2".
        filters = request.filters;
        for (const FilterGroup& group : request.filterGroups)
            filters.push_back(group.name + " of " + std::to_string(group.userIds.size()));
        // The title "lost" picks a failure without a reply. Otherwise the recipients come in both
        // forms, a list in "to" and a single one in "to[0]", together with an error_code that the
        // service has to interpret.
        co_return request.title == "lost"
            ? Answer{.error = "no network"}
            : Answer{.text = R"({"request": "77", "error_code": 4201, "to": "1,2", "to[0]": "3"})"};
    }
    Task<Answer> ShowFeedPost(FeedPost) override { co_return Answer{.isCancelled = true}; }

    bool isInitialized = false, isLoggedIn = false;
    int dialogs = 0;
    Answer login;
    bool isSlow = false, isFaulty = false;
    TaskCompletion<> lateAnswer;
    std::string profile = R"({"id": "7", "name": "Ada", "picture": {"data": {"url": "http://a"}}})";
    // The same id stands here twice, the second time without a name, so a test can see that the
    // friend is kept once and with the name.
    std::string friends = R"([{"id": "8", "name": "Ben"}, {"id": "8"}])";
    std::vector<std::string> filters;
};

class FacebookTest : public Tests::IntegrationTest {
protected:
    // BindMore is virtual, but this class's version already runs when Install is called from its
    // own constructor body. The client and the installer are members with initializers, so they
    // are ready by then too.
    FacebookTest() {
        installer->Settings.LoginLink = false;
        Install({installer});
        facebook = FindService<IFacebook>();
        facebook->StateChangeEvent().Add([this] { ++changes; });
    }
    void BindMore(Dependency::IBindingContainer& container) override {
        container.Bind<IFacebookClient>().ToInstance(&client);
    }
    /// The error's code and text.
    std::string LogIn(bool withUi = true) {
        // Stays "pending" if the callback has not run by the time Login returns, which makes a
        // late answer visible in the comparison.
        std::string outcome = "pending";
        facebook->Login(
            [&](const ErrorPtr& error) { outcome = error ? std::to_string(error->Code) + " " + error->Msg : "ok"; },
            withUi);
        return outcome;
    }

    Client client;
    std::shared_ptr<FacebookInstaller> installer = std::make_shared<FacebookInstaller>();
    IFacebook* facebook = nullptr;
    // A login that gets under way raises it by two, once for connecting and once for the end,
    // whether it succeeds or not.
    int changes = 0;
};

TEST_F(FacebookTest, ALoginBringsTheProfileAndEachFriendOnce) {
    EXPECT_EQ(LogIn(false), "100 Login needs ui.");
    // The refusal comes before any connecting state, so listeners hear nothing.
    EXPECT_EQ(changes, 0);
    EXPECT_EQ(LogIn(), "ok");
    EXPECT_TRUE(facebook->IsConnected());
    EXPECT_EQ(facebook->User().AccessToken, "secret");
    EXPECT_EQ(facebook->User().ToString(), "7 (Ada)");
    EXPECT_EQ(facebook->GetFriendsIds(), "8");
    EXPECT_EQ(LogIn(false), "ok") << "the login is stored now";
}

TEST_F(FacebookTest, AFailingDialogComesBackThreeTimesInAllAndACancelledOneNever) {
    client.login.isCancelled = true;
    EXPECT_EQ(LogIn(), "101 Login cancelled.");
    EXPECT_EQ(client.dialogs, 1);
    client.login = {.error = "broken"};
    EXPECT_EQ(LogIn(), "0 broken");
    // The cancelled login opened one dialog. This failing one opened four, the first and three
    // repeats, which makes 5.
    EXPECT_EQ(client.dialogs, 5);
    EXPECT_EQ(LogIn(), "0 broken");
    // The three repeats are used up and a new LogIn does not renew them, so it adds a single
    // dialog: 5 becomes 6.
    EXPECT_EQ(client.dialogs, 6);
    EXPECT_FALSE(facebook->IsConnecting());
}

TEST_F(FacebookTest, AProfileThatWasLostOnItsWayIsAskedForAgain) {
    client.isFaulty = true;
    EXPECT_NE(LogIn(), "ok");
    client.isFaulty = false;
    // LogIn is not called again. The profile and the friends have to arrive through work that the
    // service does during these frames.
    for (int i = 0; i < 60; ++i)
        Frame();
    EXPECT_EQ(facebook->User().Name, "Ada");
    EXPECT_EQ(facebook->GetFriendsIds(), "8");
}

TEST_F(FacebookTest, AProfileWithoutAnIdIsNoLogin) {
    // The reply is valid JSON here, unlike the "<html>" of the next test, and is refused for the
    // missing id alone.
    client.profile = "{}";
    EXPECT_EQ(LogIn(), "0 The profile has no id.");
    EXPECT_FALSE(facebook->IsConnected());
}

TEST_F(FacebookTest, ALoginEndsWithAnUnreadableReplyAndWithAFaultyClient) {
    client.profile = "<html>";
    EXPECT_NE(LogIn(), "ok");
    EXPECT_FALSE(facebook->IsConnecting());
    EXPECT_EQ(changes, 2);
    // The first dialog itself succeeded and left the client with a session. Clearing it makes sure
    // that the second attempt has no session to start from and meets the raising dialog.
    client.isLoggedIn = false;
    client.login = {.error = "raised"};
    EXPECT_NE(LogIn(), "ok");
    EXPECT_FALSE(facebook->IsConnecting());
    EXPECT_EQ(changes, 4);
}

TEST_F(FacebookTest, FriendsWhoComeAfterALogoutAreNobodys) {
    LogIn();
    // Switched on only after the login, so that just the friends request below is left waiting for
    // lateAnswer.
    client.isSlow = true;
    facebook->RefreshFriends(nullptr);
    facebook->Logout(nullptr);
    Frame();
    client.isSlow = false;
    client.profile = R"({"id": "9"})";
    client.friends = "[]";
    LogIn();
    // Set after the second login and before the release, so the old request comes back with friend
    // 8. The empty result below shows that its answer is dropped and not given to account 9.
    client.friends = R"([{"id": "8"}])";
    client.lateAnswer.TrySetResult();
    EXPECT_EQ(facebook->GetFriendsIds(), "");
}

TEST_F(FacebookTest, TheNextAccountHasFriendsOfItsOwn) {
    LogIn();
    // Finds nobody, because the nameless second entry for id 8 was not kept.
    EXPECT_EQ(facebook->GetFriendsIds([](const FacebookUser& user) { return user.Name.empty(); }), "");
    client.isLoggedIn = false; // the network has ended the session
    client.profile = R"({"id": "9"})";
    client.friends = "[]";
    LogIn();
    // No Logout was called in between, so the new login itself must have let go of friend 8.
    EXPECT_EQ(facebook->GetFriendsIds(), "");
}

TEST_F(FacebookTest, AFaultyClientIsAnError) {
    LogIn();
    client.isFaulty = true;
    std::vector<std::string> errors;
    const auto note = [&](const ErrorPtr& error) { errors.push_back(error ? error->Msg : ""); };
    facebook->RefreshFriends(note);
    for (const char* id : {"8", ""})
        facebook->LoadPhoto(id, [&](auto, const ErrorPtr& error) { note(error); });
    // The empty id gets its own message although the client is faulty, so it is checked before the
    // client is asked.
    EXPECT_THAT(errors, ElementsAre(HasSubstr("a faulty client"), HasSubstr("a faulty client"), "Invalid userId"));
}

TEST_F(FacebookTest, TheLinkKeepsPicturesAsFiles) {
    // Takes down the installation made by the constructor, which had no login link, before another
    // one is set up with it.
    End();
    installer->Settings.LoginLink = true;
    Install({std::make_shared<IO::IOInstaller>(), installer});
    auto& link = Service<Login::ILink>();
    const auto photoOf = [&](std::vector<Login::Account> accounts) {
        const auto user = std::make_shared<Login::User>(42, accounts);
        std::string outcome = "nothing";
        link.UpdateUserPhoto(user, 100, [&](const ErrorPtr& error) {
            outcome = error ? error->Msg : std::filesystem::path(user->PhotoPath()).filename().string();
        });
        return outcome;
    };
    // The file is named after the user's id and the requested size, 42 and 100, not after the
    // Facebook id 8.
    EXPECT_EQ(photoOf({{link.Provider(), "8"}}), "42_100.png");
    // A user without a Facebook account is no error: the callback runs without one and the photo
    // path stays empty.
    EXPECT_EQ(photoOf({}), "");
}

TEST_F(FacebookTest, PermissionsAreThoseOfTheLogin) {
    std::string outcome;
    const auto ask = [&](const std::string& permission) {
        facebook->AskForPermission(permission, [&](const std::vector<std::string>& granted, const ErrorPtr& error) {
            outcome = std::to_string(granted.size()) + (error ? " " + error->Msg : "");
        });
        return outcome;
    };
    EXPECT_EQ(ask("public_profile"), "0 Facebook is not logged in");
    FacebookLoginController().SwitchConnection();
    EXPECT_EQ(ask("public_profile"), "1");
    // The count is of all granted permissions, not of the one asked for. The client's token holds
    // only public_profile, so asking for email gives 1 and an error.
    EXPECT_EQ(ask("email"), "1 User does not have the requested permissions.");
    FacebookLoginController().SwitchConnection();
    Frame();
    EXPECT_FALSE(facebook->IsConnected());
}

TEST_F(FacebookTest, WithoutTheNetworkEverybodyIsLetIn) {
    End();
    installer->SetupEmptyServices();
    Install({installer});
    // The pointer from the constructor belongs to the installation that has ended, so it must be
    // fetched again. The changes counter is not attached to the new service.
    facebook = FindService<IFacebook>();
    EXPECT_FALSE(facebook->IsAvailable());
    EXPECT_EQ(LogIn(), "ok");
    EXPECT_TRUE(facebook->IsConnected());
    // The client is still bound through BindMore, so this shows that the empty service leaves it
    // alone.
    EXPECT_EQ(client.dialogs, 0);
}

TEST_F(FacebookTest, RequestsTakeTheirOutcome) {
    LogIn();
    const auto request = std::make_shared<FacebookAppRequest>("Come!");
    request->Filter = FacebookAppRequest::FilterType::AppUsers;
    int code = 0;
    facebook->SendAppRequest(request, [&](auto, const ErrorPtr& error) { code = error->Code; });
    EXPECT_EQ(code, FacebookErrors::DialogCancelled);
    // Both forms of the reply are joined: "1,2" from "to" and "3" from "to[0]". They are filled in
    // even though the outcome is DialogCancelled.
    EXPECT_THAT(request->To, ElementsAre("1", "2", "3"));
    request->FilterGroups = {{"family", {"1", "2"}}};
    facebook->SendAppRequest(request, nullptr);
    EXPECT_THAT(client.filters, ElementsAre("app_users", "family of 2")) << "not what the first request asked for";
    request->Title = "lost";
    facebook->SendAppRequest(request, [&](auto, const ErrorPtr& error) { code = error->Code; });
    // The code was DialogCancelled until here, so 0 also proves that the callback ran.
    EXPECT_EQ(code, 0) << "only the dialogs before were cancelled";
    request->SetStringTo("4,,5");
    // The empty piece between the commas counts: "4", "" and "5" make three.
    EXPECT_EQ(request->To.size(), 3);
    // A recipient who is already in the list is refused, not added twice.
    EXPECT_FALSE(request->AddTo("4"));

    const auto post = std::make_shared<FacebookWallPost>("Lexmoor", "I won");
    post->AddAction("Play", "https://a.example");
    EXPECT_EQ(post->GetActionsJson(), R"([{"name":"Play","link":"https://a.example"}])");
    facebook->PostOnWallWithDialog(post, [&](auto, const ErrorPtr& error) { code = error->Code; });
    EXPECT_EQ(code, FacebookErrors::DialogCancelled);

    const auto query = std::make_shared<FacebookGraphQuery>("me/feed", FacebookGraphQuery::MethodType::POST);
    // The comma, the ampersand and the equals sign would break up a parameter that was joined or
    // split carelessly. The client echoes the message, so the reply shows whether it arrived
    // whole.
    query->AddParam("message", "a,b&c=d");
    facebook->QueryGraph(query, nullptr);
    EXPECT_EQ(query->Response.GetValue("said").ToString(), "a,b&c=d");
}

} // namespace
