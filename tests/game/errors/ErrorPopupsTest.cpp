#include "tests/game/map/MenusTest.h"

#include "game/errors/GameErrorHandler.h"
#include "game/model/player/GameErrors.h"

#include "framework/runtime/device/StorageInfo.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/startup/errors/ICustomerSupportService.h"

namespace Lexmoor {
namespace {

using enum SyncErrorResponse;

struct Support : Object, GameLoading::ICustomerSupportService {
    void ShowFAQ() override { Steps += "support "; }
    std::string Steps;
};

class ErrorPopupsTest : public MenusTest {
protected:
    ~ErrorPopupsTest() override { End(); }

    void Open() {
        OpenMapAt(12);
        Service<GameErrorEvents>().SyncErrorHandled.Add(
            [this](const ErrorPtr&, SyncErrorResponse response) { responses.push_back(response); });
        Service<GameErrorEvents>().OnShowSupportButton.Add([this] { support.Steps += "offered "; });
    }
    static GameErrorHandler& Errors() { return Service<GameErrorHandler>(); }
    void FailSync() {
        Errors().ShowSync(std::make_shared<ErrorHandling::Error>("lost"));
        Errors().ShowSync(std::make_shared<ErrorHandling::Error>("lost again"));
        Play("wait ConfirmationPopup");
        Settle();
        EXPECT_EQ(FindByPath("ConfirmationPopup").size(), 1);
    }

    Support support;
    Hardware::EmptyStorageInfo fullStorage; // nothing is free
    std::vector<SyncErrorResponse> responses;
};

TEST_F(ErrorPopupsTest, HoweverTheSyncPopupGoesItIsReportedOnceAndCanComeAgain) {
    Open();
    for (const char* wayOut : {"tap ConfirmationPopup/close", "key Escape"}) {
        FailSync();
        Play(std::string("wait ConfirmationPopup\n") + wayOut + "\ngone ConfirmationPopup");
        Settle();
    }
    FailSync();
    Map().PushLevel(12); // hides all others
    Play("wait wheel");
    Settle();
    EXPECT_EQ(responses, (std::vector{Ignored, Ignored, Ignored}));

    FailSync();
    Play("tap one/confirm");
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_EQ(responses, (std::vector{Ignored, Ignored, Ignored, GameRestarted}));
}

TEST_F(ErrorPopupsTest, ARestartLeavesNoMarkBehind) {
    Open();
    FailSync();
    Errors().OnLowStorageSpace(1, 2);
    PlayUntil([] { return UI::Screens().UpdatingStack(); });
    UI::Screens().ClearScreenOperations(); // it is never made
    Service<AppEvents::IRestarter>().RestartGame();
    PlayUntil([this] { return Loads() == 2; });
    WaitForMap();
    EXPECT_EQ(responses, std::vector{Ignored});

    for (const char* wayOut : {"key Escape", "tap one/confirm"}) {
        Errors().OnLowStorageSpace(1, 2);
        Errors().OnLowStorageSpace(1, 2);
        Play(std::string("expect \"Storage is full\"\nframes 20\n") + wayOut + "\ngone ConfirmationPopup");
        Settle();
    }
    FailSync();
}

TEST_F(ErrorPopupsTest, AFullDeviceIsToldOfAfterEachStart) {
    GiveService<Hardware::IStorageInfo>(fullStorage);
    GivePlayerAtLevel(12);
    Load();
    Play("expect \"Storage is full\"\ntap one/confirm\ngone ConfirmationPopup");
    WaitForMap();

    Service<AppEvents::IRestarter>().RestartGame();
    PlayUntil([this] { return Loads() == 2; });
    Play("expect \"Storage is full\"\ntap one/confirm\ngone ConfirmationPopup");
    WaitForMap();
}

TEST_F(ErrorPopupsTest, ANewPlayerHearsOfAFullDeviceAndThenPlays) {
    GiveService<Hardware::IStorageInfo>(fullStorage);
    GivePlayer(R"({"gdpr_version": null})");
    Load();
    Play("expect \"Storage is full\"\ntap one/confirm\ngone ConfirmationPopup\ntap accept_terms\nwait wheel");
}

TEST_F(ErrorPopupsTest, SupportIsOfferedWhenAskedFor) {
    GiveService<GameLoading::ICustomerSupportService>(support);
    Open();
    const auto retry = [this] { support.Steps += "retry "; };
    Errors().ShowLogin(false, retry);
    Play("expect \"Login Error\"\nhidden two\ntap one/confirm\ngone ConfirmationPopup");
    Errors().ShowInvalidSecurityToken(retry);
    Play("expect two/confirm Retry\nexpect two/second Support\ntap two/second\ngone ConfirmationPopup");
    EXPECT_EQ(support.Steps, "retry offered retry support ");
}

TEST_F(ErrorPopupsTest, WithoutSupportOnlyRetryIsLeft) {
    Open();
    Errors().ShowLogin(false, {});
    Play("expect \"Login Error\"\nframes 20\nhidden two\ntap one/confirm\ngone ConfirmationPopup");
    EXPECT_EQ(support.Steps, "");

    EXPECT_TRUE(Errors().TryShowOfflineError());
    Play("expect \"You're offline\"\ntap one/confirm\ngone ConfirmationPopup");
}

} // namespace
} // namespace Lexmoor
