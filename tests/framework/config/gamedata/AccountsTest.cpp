// Whose the loaded progress is, when the account changes under it.

#include "tests/framework/config/gamedata/GameDataTest.h"

#include "framework/backend/messages/Payloads.h"
#include "framework/backend/sync/ICommandQueue.h"
#include "framework/core/io/FileUtils.h"
#include "framework/login/IAccountDeleter.h"
#include "framework/login/ILoginService.h"
#include "framework/login/services/LoginInstaller.h"
#include "framework/login/services/account/UserService.h"
#include "framework/login/services/legal/ConsentSources.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Tests {
namespace {

using Login::IAccountDeleter;
using Wire = br::rpc::cindral::User;

// Runs the login installer against a backend whose answers each test gives by hand, so a test
// decides when a login ends and with what progress.
class AccountsTest : public GameDataTest {
protected:
    AccountsTest() {
        sync->Settings.UseEmpty = true;
        loading->DisableConfigService = true;
    }

    // Does not call GameDataTest's version: the login installer takes the place of the bare client
    // bound there.
    void BindUser(Dependency::IBindingContainer& container) override {
        container.Install<AdTracking::AdTrackingInstaller>();
        container.Install<Login::LoginInstaller>();
    }

    static Login::IUserServiceInternal& Users() { return Service<Login::IUserServiceInternal>(); }
    static std::string FolderOf(std::uint64_t userId) {
        return Application::Current().persistentFolder.string() + "/SavedData/" + std::to_string(userId);
    }

    /// The server has only what `model` says.
    void LogIn(const std::string& model = "{}") {
        // Only begins the login; the callback sets isLoggedIn once Accept answers the waiting
        // call.
        Service<Login::ILoginService>().Login([this](const ErrorPtr& error) { isLoggedIn = !error; });
        Accept(model);
    }
    // Needs a Login call that is already waiting. The text of the model is pasted in as it stands,
    // so {"levels": 4} becomes {"user": {"levels": 4}} and must be valid JSON.
    void Accept(const std::string& model = "{}") {
        const auto call = backend->Take("Login");
        Wire::Login::Response response;
        *response.mutable_game_data()->mutable_data() =
            *GRPC::AnyExtensions::FromJsonText(R"({"user": )" + model + "}");
        auto& data = *response.mutable_generic_data();
        data.mutable_server_ts()->set_seconds(2'000'000'000);
        data.mutable_terms_of_service()->mutable_data();
        // Echoes the id of the request, so the login ends as whichever player the client asked
        // for, also after SetUserId.
        data.mutable_user()->set_user_id(call->RequestAs<Wire::Login::Request>().user_id());
        call->Answer(response);
        ASSERT_TRUE(isLoggedIn);
        Start();
    }

    bool isLoggedIn = false;
};

TEST_F(AccountsTest, ADeletedPlayersProgressIsNobodyElses) {
    for (const auto action :
         {IAccountDeleter::ActionAfterDeletion::None, IAccountDeleter::ActionAfterDeletion::Restart}) {
        Install();
        LogIn();
        const std::uint64_t deleted = Users().UserId();
        Model().Levels = 5;
        Loader().SaveModelLocally();
        ASSERT_TRUE(FileUtils::ExistsDirectory(FolderOf(deleted)));

        Service<IAccountDeleter>().RemoveUser({}, action);
        backend->Take("RemoveUser")->Answer();
        EXPECT_FALSE(FileUtils::ExistsDirectory(FolderOf(deleted)));
        Loader().SaveModelLocally(); // the game says goodbye first, or saves when it hears of the restart
        // With the save above, these are three ways in which the 5 levels could get back to the
        // disk after the deletion.
        app->TriggerWillGoBackground();
        app->TriggerGameWillRestart();
        LogIn();
        EXPECT_EQ(Model().Levels, 0);
        EXPECT_FALSE(FileUtils::ExistsDirectory(FolderOf(deleted)));
        End();
    }
}

TEST_F(AccountsTest, ALostSignInKeyCostsNoProgress) {
    Install();
    LogIn();
    const std::uint64_t old = Users().UserId();
    Model().Levels = 5;
    Loader().SaveModelLocally();
    End();
    // Removed between End and Install, so the second start finds the saved model but no
    // credentials.
    FileUtils::DeleteDirectory(Application::Current().persistentFolder.string() + "/Keystone/Credentials");

    Install();
    Service<Login::ILoginService>().Login([this](const ErrorPtr& error) { isLoggedIn = !error; });
    // The test calls Login once, yet Accept below takes a second Login call: after the refused
    // token the service asks again by itself, and under a new id.
    backend->Take("Login")->Fail(GRPC::RpcExceptionExtensions::CreateInvalidSecurityTokenErrorRpcException("no"));
    Accept();
    EXPECT_NE(Users().UserId(), old);
    EXPECT_EQ(Model().Levels, 5);
}

TEST_F(AccountsTest, ARestartTakesNothingFromThePlayer) {
    for (const bool isCopyAllowed : {true, false}) {
        loading->AllowLocalDataModel = isCopyAllowed;
        Install();
        LogIn();
        const std::uint64_t first = Users().UserId();
        Model().Levels = 5; // since the last sync
        app->TriggerGameWillRestart();
        // The device's 5 beats the server's 4, whether or not a local copy is allowed.
        LogIn(R"({"levels": 4})");
        EXPECT_EQ(Model().Levels, 5);

        Model().Levels = 6;
        app->TriggerGameWillRestart();
        // Set after the restart and before the login, so that the request and its answer carry the
        // new id. The first player's 6 levels are more than the server's 1 and still must not win.
        Users().SetUserId(first + 1);
        LogIn(R"({"levels": 1})");
        EXPECT_EQ(Model().Levels, 1) << "another player's";
        End();
    }

    // The loop ends with false, and without a copy on the device the 7 levels would not outlast
    // End.
    loading->AllowLocalDataModel = true;
    Install();
    LogIn();
    Model().Levels = 7;
    app->TriggerGameWillRestart();
    End(); // by a player who closes the loading screen
    Install();
    LogIn();
    EXPECT_EQ(Model().Levels, 7);
}

TEST_F(AccountsTest, ALookByTheSupportLeavesNoCopyOfThePlayer) {
    Install();
    // Comes before the login, which then runs for player 7 of the link.
    Service<Login::UserService>().OnReceivedAppSource(
        {"pairs://load-external-user?userId=7&privilegedToken=key", true});
    LogIn(R"({"levels": 5})");
    EXPECT_EQ(Model().Levels, 5);
    app->TriggerWillGoBackground();
    app->TriggerGameWillRestart();
    EXPECT_FALSE(FileUtils::ExistsDirectory(FolderOf(7))) << "it would beat the player's own at the next look";
}

TEST_F(AccountsTest, WhatALessonGaveBeforeARestartCutItOffIsGivenOnce) {
    Install();
    LogIn();
    auto& queue = Service<ServerSync::ICommandQueue>();
    const auto letGo = [&] { queue.SetAutoSyncEnabled(true); };
    app->GameWillRestart().Add(letGo); // as a lesson that ends
    Model().Levels = 5;
    // 5 goes out while syncing is on, and 6 is set while it is off. The handler turns it on again
    // during the restart, and still 5 must come back: more than the server's 4, but without what
    // the lesson gave.
    queue.Send();
    queue.SetAutoSyncEnabled(false); // as one that begins
    Model().Levels = 6;
    app->TriggerGameWillRestart();
    LogIn(R"({"levels": 4})");
    EXPECT_EQ(Model().Levels, 5);
}

} // namespace
} // namespace Tests
