/*
 * Raises failed syncs, saves and logins and a full storage, and plays through the popups that
 * follow. Most errors are handed straight to the handler; for real failures a directory blocks the
 * save file, or the folder is locked. The fixture opens the map first and then listens to the
 * error events, and it keeps the responses and offers of support across restarts. A restart is
 * awaited by the number of loads.
 */
#include "game/board/level/BaseBoardController.h"
#include "game/errors/GameErrorHandler.h"
#include "game/model/player/GameErrors.h"
#include "game/model/player/PlayerServices.h"
#include "tests/game/map/MenusTest.h"

#include "framework/runtime/device/StorageInfo.h"
#include "framework/runtime/lifecycle/IRestarter.h"
#include "framework/startup/errors/ICustomerSupportService.h"

#include <linux/capability.h>

#include <array>
#include <sys/syscall.h>
#include <unistd.h>

namespace Lexmoor {
namespace {

using enum SyncErrorResponse;

/// Root may open any file. Holds for this thread, and for those that it starts.
class WithoutRootsRights {
public:
    WithoutRootsRights() {
        syscall(SYS_capget, &_header, _rights.data());
        auto fewer = _rights;
        // Just the effective bits are cleared. The permitted ones stay, which is what lets the
        // destructor put the old set back.
        fewer[0].effective &= ~(1u << CAP_DAC_OVERRIDE | 1u << CAP_DAC_READ_SEARCH);
        syscall(SYS_capset, &_header, fewer.data());
    }
    ~WithoutRootsRights() { syscall(SYS_capset, &_header, _rights.data()); }

private:
    // The zero means the calling thread. Version 3 spreads the capabilities over two blocks of 32
    // bits, and both that are dropped lie in the first.
    __user_cap_header_struct _header{_LINUX_CAPABILITY_VERSION_3, 0};
    std::array<__user_cap_data_struct, _LINUX_CAPABILITY_U32S_3> _rights{};
};

struct Support : Object, GameLoading::ICustomerSupportService {
    void ShowFAQ() override { Steps += "support "; }
    // Calls to support, offers and retries all append here, so one string shows their order.
    std::string Steps;
};

class ErrorPopupsTest : public MenusTest {
protected:
    ErrorPopupsTest() { fullStorage.SetTotalStorage(1 << 30); }
    // Has to run before the members go: the listeners added in Open write to them, and the game
    // may have been given them as services.
    ~ErrorPopupsTest() override { End(); }

    void Open() {
        OpenMapAt(12);
        Service<GameErrorEvents>().SyncErrorHandled.Add(
            [this](const ErrorPtr&, SyncErrorResponse response) { responses.push_back(response); });
        Service<GameErrorEvents>().OnShowSupportButton.Add([this] { support.Steps += "offered "; });
    }
    static GameErrorHandler& Errors() { return Service<GameErrorHandler>(); }
    // Two errors in a row must share one popup, hence the count of one.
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
    FailSync();
    Map().PushLevel(12); // hides all others
    Play("wait wheel\nframes 120\nkey Escape\ngone wheel");
    WaitForMap();
    PlayFor(1);
    EXPECT_EQ(Loads(), 1) << "who never saw it is told again";

    int loads = 1;
    for (const char* wayOut : {"tap ConfirmationPopup/close", "key Escape", "tap one/confirm"}) {
        FailSync();
        Play(std::string("wait ConfirmationPopup\n") + wayOut);
        ++loads;
        PlayUntil([&] { return Loads() == loads; });
        WaitForMap();
        PlayFor(1);
        EXPECT_EQ(Loads(), loads) << wayOut;
    }
    // Eight errors give four reports, one for each popup: hidden by the level, closed, left by
    // Escape and confirmed. The last three all load the game again, though only the confirmed one
    // counts as GameRestarted.
    EXPECT_EQ(responses, (std::vector{Ignored, Ignored, Ignored, GameRestarted}));
}

TEST_F(ErrorPopupsTest, ARestartSettlesASyncErrorThatStillWaits) {
    Open();
    Errors().ShowSync(std::make_shared<ErrorHandling::Error>("lost"));
    // No frame is played after ShowSync, so the restart comes while the popup is still to be
    // opened.
    Service<AppEvents::IRestarter>().RestartGame();
    PlayUntil([this] { return Loads() == 2; });
    WaitForMap();
    PlayFor(1);
    EXPECT_FALSE(IsShown("ConfirmationPopup"));
}

TEST_F(ErrorPopupsTest, AFailingSaveIsToldOnceAndOnLeaving) {
    Open();
    const Tests::ExpectedLog log("A local copy was not written");
    const std::string save = Folder() + "/local_user.json";
    std::filesystem::remove(save);
    std::filesystem::create_directories(save + "/in_the_way");
    Service<IGameSaver>().SaveLocalGame();
    Play("expect \"" + Localized("game_errors.unsaved_other", "Is a directory") +
         "\"\nframes 20\n"
         "tap one/confirm\ngone ConfirmationPopup\nframes 20\nkey Escape\n"
         "expect \"" +
         Localized("exit_game_popup_unsaved") +
         "\"\n"
         "frames 20\ntap two/second\ngone ConfirmationPopup\nframes 20");
    std::filesystem::remove_all(save);
    // With the obstacle gone the ordinary text is back, so one failed save doesn't mark the
    // session for good.
    Play("key Escape\nexpect \"" + Localized("exit_game_popup_description") + "\"");
}

TEST_F(ErrorPopupsTest, ThatNothingIsSavedIsReadBeforeTheLevelsEndAndAfterTheLowStorage) {
    Open();
    const std::error_code reason = std::make_error_code(std::errc::no_space_on_device);
    const std::string unsaved = "expect \"" + Localized("game_errors.unsaved_title") + "\"\n";
    Errors().OnLowStorageSpace(1, 2);
    Play("expect \"" + Localized("game_errors.storage_title") + "\"");
    Errors().OnSaveFailed(reason);
    Play("frames 40\ntap one/confirm\n" + unsaved);
    // Reported again while the unsaved popup is open, the low storage adds no popup of its own:
    // one tap clears the screen.
    Errors().OnLowStorageSpace(1, 2);
    Play("tap one/confirm\ngone ConfirmationPopup");
    WaitForMap();

    Play("tap play");
    WaitForWheel();
    Scene().Board().LevelWin();
    Errors().OnSaveFailed(reason);
    // After 300 frames the unsaved popup still holds back the level's end popup, which comes once
    // it is confirmed.
    Play(unsaved + "frames 300");
    EXPECT_TRUE(IsShown("ConfirmationPopup"));
    Play("tap one/confirm\nwait EndLevelStarPopup");
}

TEST_F(ErrorPopupsTest, AFolderThatMayNotBeOpenedIsToldOfAndLeftAsItIs) {
    const Tests::ExpectedLog log(""); // whoever keeps something there may say so
    const std::string save = R"({"resources": {"gold": 5000}})";
    WriteWholeFile(Folder() + "/local_user.json", save);
    std::filesystem::permissions(Folder(), std::filesystem::perms::none);
    {
        // Dropped before Start, so that the threads the game starts inherit the lack of rights.
        const WithoutRootsRights rights;
        Start();
        PlayUntil([] { return !FindByPath("ConfirmationPopup").empty(); });
        Play("expect \"" + Localized("game_errors.unsaved_forbidden", Folder()) +
             "\"\nframes 20\ntap one/confirm\ngone ConfirmationPopup\ntap accept_terms\nwait wheel");
    }
    // Writing is possible again before the game goes to the background, so an unchanged file shows
    // that the game held back, not that it was kept out.
    std::filesystem::permissions(Folder(), std::filesystem::perms::owner_all);
    Play("background 1");
    EXPECT_EQ(ReadWholeFile(Folder() + "/local_user.json"), save);
}

TEST_F(ErrorPopupsTest, ARestartLeavesNoMarkBehind) {
    Open();
    FailSync();
    Errors().OnLowStorageSpace(1, 2);
    PlayUntil([] { return UI::Screens().UpdatingStack(); });
    // The low storage popup is dropped while still queued. If the handler went on taking it for
    // pending, the loop below would wait in vain for a new one.
    UI::Screens().ClearScreenOperations(); // it is never made
    Service<AppEvents::IRestarter>().RestartGame();
    PlayUntil([this] { return Loads() == 2; });
    WaitForMap();
    EXPECT_EQ(responses, std::vector{Ignored});

    for (const char* wayOut : {"key Escape", "tap one/confirm"}) {
        Errors().OnLowStorageSpace(1, 2);
        Errors().OnLowStorageSpace(1, 2);
        Play(std::string("expect \"" + Localized("game_errors.storage_title") + "\"\nframes 20\n") + wayOut +
             "\ngone ConfirmationPopup");
        Settle();
    }
    FailSync();
}

TEST_F(ErrorPopupsTest, AFullDeviceIsToldOfAfterEachStart) {
    // Given before the load, since the popup is expected as part of the start.
    GiveService<Hardware::IStorageInfo>(fullStorage);
    GivePlayerAtLevel(12);
    Load();
    Play("expect \"" + Localized("game_errors.storage_title") + "\"\ntap one/confirm\ngone ConfirmationPopup");
    WaitForMap();

    Service<AppEvents::IRestarter>().RestartGame();
    PlayUntil([this] { return Loads() == 2; });
    Play("expect \"" + Localized("game_errors.storage_title") + "\"\ntap one/confirm\ngone ConfirmationPopup");
    WaitForMap();
}

TEST_F(ErrorPopupsTest, ANewPlayerHearsOfAFullDeviceAndThenPlays) {
    GiveService<Hardware::IStorageInfo>(fullStorage);
    // Without an accepted version the terms come up as well, after the storage popup.
    GivePlayer(R"({"gdpr_version": null})");
    Load();
    Play("expect \"" + Localized("game_errors.storage_title") +
         "\"\ntap one/confirm\ngone ConfirmationPopup\ntap accept_terms\nwait wheel");
}

TEST_F(ErrorPopupsTest, SupportIsOfferedWhenAskedFor) {
    GiveService<GameLoading::ICustomerSupportService>(support);
    Open();
    const auto retry = [this] { support.Steps += "retry "; };
    Errors().ShowLogin(false, retry);
    Play("expect \"" + Localized("gameloading.response_error_title") +
         "\"\nhidden two\ntap one/confirm\ngone ConfirmationPopup");
    Errors().ShowInvalidSecurityToken(retry);
    Play("expect two/confirm \"" + Localized("game_errors.retry_button") + "\"\nexpect two/second \"" +
         Localized("game_errors.support_button") + "\"\ntap two/second\ngone ConfirmationPopup");
    // The first popup has one button and adds "retry ". The second adds "offered ", and its
    // support button runs the retry as well, before it opens the help.
    EXPECT_EQ(support.Steps, "retry offered retry support ");
}

TEST_F(ErrorPopupsTest, WithoutSupportOnlyRetryIsLeft) {
    Open();
    Errors().ShowLogin(false, {});
    Play("expect \"" + Localized("gameloading.response_error_title") +
         "\"\nframes 20\nhidden two\ntap one/confirm\ngone ConfirmationPopup");
    // An offer would have added "offered ", so the empty string shows that none was made.
    EXPECT_EQ(support.Steps, "");

    EXPECT_TRUE(Errors().TryShowOfflineError());
    Play("expect \"" + Localized("offline_mode_error_popup_title") + "\"\ntap one/confirm\ngone ConfirmationPopup");
}

} // namespace
} // namespace Lexmoor
