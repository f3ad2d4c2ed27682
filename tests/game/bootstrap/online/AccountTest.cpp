/*
 * Takes accounts through their life on one or two simulated devices: progress won offline,
 * linking, deletion, support links and logins that fail. A test drives the game and compares what
 * the player has with what SQL finds on the test server, where rows are also altered to stand in
 * for another device. LinkBothDevices builds the common starting point, a second device that is
 * asked about the first one's account. Faults are set before the start or call that is to meet
 * them, and a change of account or a deletion with restart is over when Loads() reaches 2.
 */
#include "game/contracts/social/Social.h"
#include "tests/game/OnlineTest.h"
#include "tests/support/Warnings.h"

#include "framework/login/IAccountDeleter.h"
#include "framework/login/ILinkingHandler.h"
#include "framework/login/services/linking/EngineLink.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/startup/LoadingManager.h"

#include <gmock/gmock.h>

using namespace Brindle;

namespace {

class AccountTest : public Tests::OnlineTest {
protected:
    // The query has no filter, so the answer means something only while the server holds a single
    // link.
    std::string LinkedUser() const { return server.Value("SELECT user_id FROM links"); }

    /// The first device is at level 6 and has the test account; the second one, at level 9, is asked about it.
    void LinkBothDevices() {
        Launch();
        WinLevels(5);
        Sync();
        first = UserId();
        // These bindings come after the first Launch, so that the first account exists and is
        // synchronized before any start that can link it.
        BindToo([](Dependency::IBindingContainer& container) {
            container.Bind<Login::IEngineLinkDataProvider>().ToSingle<Login::DefaultEngineLinkDataProvider>();
            container.Bind<Login::ILink>().ToSingle<Login::EngineLink>();
            // The game's own popup lets nobody cancel; this is the platform's.
            container.Bind<Login::ILinkingHandler>({}, 100).ToLookup<GameLoading::LoadingManager>();
        });
        LaunchAndLink();
        // The link has to be on the server with the first account before the devices change, or
        // the second one would find nothing to be asked about.
        PlayUntil([this] { return LinkedUser() == first; });

        ChangeDevice("second");
        // Offline, the second device gets an account and progress of its own before it meets the
        // server. Eight wins from level 1 make level 9.
        Launch(Network::Offline);
        WinLevels(8);
        second = UserId();
        LaunchAndLink();
        // Leaves the question open, so the caller decides with Choose.
        PlayUntilShowing("game_errors.confirm_link_message");
    }

    void LaunchAndLink() {
        Launch();
        Service<Lexmoor::ILinkingManager>().TryLinking(); // as the map does behind its popups
    }

    /// After that device has taken over the first one's account. Returns what the player owns then.
    std::int64_t BuyCoinsOnTheSecondDevice() {
        LinkBothDevices();
        Choose("game_errors.confirm_link_button_change");
        // The first load was that of LaunchAndLink; the second one brings the other account. Gold
        // added before it would go to the account that is being left.
        PlayUntil([this] { return Loads() == 2; });
        PlayFor(2);
        Player().Resources().Add("gold", 500);
        // This is the whole balance, with what the account had before the 500, so callers can
        // compare it with Owned on either device.
        return Owned("gold");
    }
    // Returns when the server has no undecided link left, so the lines after it may look at the
    // link without waiting for the answer to arrive.
    void Choose(const std::string& caption) {
        Tap(caption);
        PlayUntil([this] { return server.Value("SELECT count(*) FROM link_decisions") == "0"; });
    }

    // Hands the task back unawaited. A test may forget it and wait for the second load, or keep it
    // to see how the deletion ends.
    static Task<> DeleteAccount() {
        return Service<Login::IAccountDeleter>().RemoveUser({}, Login::IAccountDeleter::ActionAfterDeletion::Restart);
    }

    // Goes into launchUrl before a Launch. The operator's token is part of it, which is why one
    // test searches the console and the events for that token.
    static std::string SupportLink(const std::string& userId) {
        return "lexmoor://load-external-user?userId=" + userId + "&privilegedToken=" + Tests::TestServer::OperatorToken;
    }

    /// The names of the device's files that hold these bytes.
    std::vector<std::string> FilesWith(const std::string& bytes) const {
        // What cannot be read counts as empty and so never matches a non-empty search. The names
        // come without their folders and in no particular order, so tests expect none or one.
        std::vector<std::string> names;
        for (const auto& file : std::filesystem::recursive_directory_iterator(Folder()))
            if (ReadWholeFile(file.path()).value_or("").find(bytes) != std::string::npos)
                names.push_back(file.path().filename());
        return names;
    }

    std::string TokenFile() const { return Folder() + "/Keystone/Credentials/BrindleLoginClientToken"; }

    // Account ids, empty until LinkBothDevices has set them.
    std::string first, second;
};

TEST_F(AccountTest, LevelsWonOfflineReachTheServerAndComeBackFromIt) {
    Launch(Network::Offline);
    WinLevels(3);
    // The id exists before the server has been reached, and the first login must adopt it and not
    // replace it.
    const std::string id = UserId();
    Launch();
    EXPECT_EQ(UserId(), id);
    EXPECT_EQ(Player().CurrentLevel(), 4);
    PlayFor(5);
    EXPECT_EQ(LevelOnServer(), "4") << "others see it, too";

    // The game quits first, so that it cannot write the file again. Without the local copy the
    // level must come from the server, and killing the server shows that it had stored the level
    // and not just remembered it.
    Quit();
    std::filesystem::remove(Folder() + "/local_user.json");
    server.Kill();
    server.Start();
    Launch();
    EXPECT_EQ(Player().CurrentLevel(), 4);
    EXPECT_THAT(server.Values("SELECT id FROM users"), testing::ElementsAre(id));
}

TEST_F(AccountTest, KeepingMovesTheLinkAndLeavesBothAccountsAsTheyAre) {
    LinkBothDevices();
    Choose("game_errors.confirm_link_button_keep");
    Sync();
    EXPECT_EQ(LinkedUser(), second);
    // Two strings are joined here, not added: "6" of the first account and "9" of the second give
    // "69".
    EXPECT_EQ(LevelOnServer(first) + LevelOnServer(second), "69");
    // Keeping the account needs no reload, so the load of LaunchAndLink remains the only one.
    EXPECT_EQ(Loads(), 1);
}

TEST_F(AccountTest, CancellingLeavesTheLinkWhereItIs) {
    LinkBothDevices();
    Choose("game_errors.confirm_link_button_cancel");
    // The decision is gone from the server before the game's own link has necessarily given up,
    // hence this second wait.
    PlayUntil([] { return Service<Login::ILink>().State() == Login::LinkState::Disconnected; });
    EXPECT_EQ(LinkedUser(), first);
    EXPECT_EQ(UserId(), second);
    EXPECT_EQ(Player().CurrentLevel(), 9);
}

TEST_F(AccountTest, ChangingBringsTheOtherAccountsProgressAlthoughItIsLess) {
    LinkBothDevices();
    Choose("game_errors.confirm_link_button_change");
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_EQ(UserId(), first);
    EXPECT_EQ(Player().CurrentLevel(), 6);
    // Five completed levels stand for level 6. The file is read without quitting, so the other
    // account's progress must already be on the disk when the load is over.
    EXPECT_EQ(SavedPlayer().GetValue("total_levels_completed").ToInt(), 5) << "also when the power fails now";

    WinLevels(1);
    Sync();
    ChangeDevice("first");
    Launch();
    EXPECT_EQ(Player().CurrentLevel(), 7);
}

TEST_F(AccountTest, WhatWasBoughtOnOneDeviceIsThereOnTheOther) {
    const std::int64_t gold = BuyCoinsOnTheSecondDevice();

    ChangeDevice("first");
    Launch();
    EXPECT_EQ(Owned("gold"), gold);
    // Going back to the buyer shows that the first device's start has neither doubled nor undone
    // the purchase.
    ChangeDevice("second");
    Launch();
    EXPECT_EQ(Owned("gold"), gold);
}

TEST_F(AccountTest, ADeviceThatWasOnlyOpenedSinceTakesWhatWasBoughtOnTheOther) {
    const std::int64_t gold = BuyCoinsOnTheSecondDevice();

    ChangeDevice("first");
    // The first device now runs a day after the purchase but wins nothing. Having been open more
    // recently must not make its older balance count as the newer one.
    LetDaysPass(1);
    Launch(Network::Offline);
    PlayFor(30);
    Launch();
    EXPECT_EQ(Owned("gold"), gold);
}

TEST_F(AccountTest, AGameThatWasLeftOpenTakesWhatAnotherDeviceHasSavedMeanwhile) {
    Launch();
    Sync();
    server.Value("DELETE FROM sessions"); // the other device's login ends this one
    // Gives the server's document other gold and a save time one higher than its last, as if a
    // second device had saved after this one.
    server.Value("UPDATE users SET document = json_set(document, '$.resources.gold', 777, '$.last_save_ts', "
                 "1 + (document ->> '$.last_save_ts'))");
    // This coin is what the local copy has ahead of the server's. It must be gone at the end: the
    // player owns 777, not 778.
    Player().Resources().Add("gold", 1);
    PlayFor(10);
    Service<ServerSync::ICommandQueue>().Send();
    PlayUntilShowing("game_errors.sync_title");
    // The popup is left standing for a while, so the game runs on with its outdated state before
    // the player confirms.
    PlayFor(30);
    Play("tap ConfirmationPopup/confirm");
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_EQ(Owned("gold"), 777);
}

/// This device's document differs from the server's, so it sends its own at once, and hears of the lost session before
/// the map is there.
TEST_F(AccountTest, TheMapComesAlthoughAnotherDeviceIsOpenedMeanwhile) {
    GivePlayerAtLevel(50); // who has a free spin
    // Tutorials that are already finished cannot cover the map, which the last wait needs to see.
    GivePlayer(R"({"social_screen": {"show_tutorial": false}, "tutorial": {"finished_tutorials":
        ["saga_map_tutorial", "free_wheel_intro_tutorial", "social_screen_tutorial", "event_screen_tutorial"]}})");
    SaveGivenPlayer();
    Launch();
    Sync();
    Quit();
    server.Value("DELETE FROM sessions");
    // The save time goes up by 100, so the server's copy is the later one when the game opens
    // again.
    server.Value("UPDATE users SET document = json_set(document, '$.resources.gold', 777, '$.last_save_ts', "
                 "100 + (document ->> '$.last_save_ts'))");
    Open();
    // The session may be deleted only after the login has made it. Deleting earlier would remove
    // nothing, and the game would never hear of a loss.
    PlayUntil([this] { return server.Value("SELECT count(*) FROM sessions") != "0"; });
    server.Value("DELETE FROM sessions");
    PlayUntilShowing("game_errors.session_lost_message");
    // The popups come in no fixed order, so each round closes whichever is there and has nothing
    // in front of its button. The wait ends when the menu is shown without the loading screen.
    PlayUntil([this] {
        PlayFor(0.5);
        for (const char* way : {"SpinningWheelPopup/close", "ConfirmationPopup/close"})
            if (const auto buttons = FindByPath(way); !buttons.empty() && ObstacleTo(*buttons[0]).empty())
                Play(std::string("tap ") + way);
        return IsShown("SwipyMenu") && !IsShown("loading");
    });
}

/// The device's clock is set back while the server's answer to the last packet is on its way.
TEST_F(AccountTest, WhoPlaysOnAfterASynchronizationErrorKeepsWhatComes) {
    Launch();
    Sync();
    // Gives the game something to send when it goes to the background.
    Player().Resources().Add("gold", 1);
    Service<AppEvents::IAppEvents>().WillGoBackground().Add(std::numeric_limits<int>::min(), [] {
        auto& clock = Engine::Clock::Current();
        clock.SetUtcTicks(clock.UtcTicks() - 100'000'000);
    });
    Play("background 1");
    PlayUntilShowing("game_errors.sync_title");
    // Escape dismisses the popup without the restart that confirming brings, so the gold below is
    // earned in the session that had the error.
    Play("frames 30\nkey Escape\ngone ConfirmationPopup");
    Player().Resources().Add("gold", 500);
    const std::int64_t gold = Owned("gold");
    Launch();
    EXPECT_EQ(Owned("gold"), gold);
}

TEST_F(AccountTest, AGuestThatItsDeviceHasLeftIsInNoRanking) {
    // Reads second when it is called and not here, where LinkBothDevices has yet to fill it.
    const auto isRanked = [this] {
        return server.Value("SELECT count(*) FROM players WHERE user_id = " + second) == "1";
    };
    LinkBothDevices();
    Service<Lexmoor::IGameSocialUserManager>().SaveSocialData();
    // The guest has to be in the ranking first, or its absence at the end would prove nothing.
    PlayUntil(isRanked);
    Choose("game_errors.confirm_link_button_change");
    PlayUntil([this] { return Loads() == 2; });
    PlayFor(5);
    EXPECT_FALSE(isRanked());
}

TEST_F(AccountTest, AChangeWhoseLoginFailsLeavesTheDeviceWithItsAccountAndIsOfferedAgain) {
    LinkBothDevices();
    // Set after LinkBothDevices, so that its logins pass and the one after the change is the one
    // to fail.
    server.SetFaults(R"([{"method": "Login", "times": 1, "error": {"unavailableError": {}}}])");
    Choose("game_errors.confirm_link_button_change");
    PlayUntil([this] { return Loads() == 2; });
    WinLevels(4);
    LaunchAndLink();
    EXPECT_EQ(UserId(), second);
    // Level 9 and the four wins after the failed change make 13, so the device has played on with
    // its own account.
    EXPECT_EQ(Player().CurrentLevel(), 13);
    PlayUntilShowing("game_errors.confirm_link_message");
}

TEST_F(AccountTest, ADamagedDeviceIdLeavesTheAccountToItsPlayer) {
    Launch();
    const std::string id = UserId();
    Quit();
    // The bytes FF and FE occur in no valid UTF-8 text, so the id cannot be read as a string. The
    // token file is untouched and must suffice to find the account.
    WriteWholeFile(Folder() + "/device-id", "\xFF\xFE no text at all");
    Launch();
    EXPECT_EQ(UserId(), id);
}

TEST_F(AccountTest, WhatIsPlayedOfflineRightAfterAChangeIsKept) {
    LinkBothDevices();
    Choose("game_errors.confirm_link_button_change");
    PlayUntil([this] { return Loads() == 2; });
    // Two frames after the load the server dies, which leaves the new account hardly any time to
    // settle. The four wins on top of level 6 exist on this device alone until the next start.
    Play("frames 2");
    server.Kill();
    WinLevels(4);
    Quit();

    server.Start();
    Launch();
    EXPECT_EQ(Player().CurrentLevel(), 10);
}

TEST_F(AccountTest, DeletingTheAccountStartsAtLevelOneAndLeavesNothing) {
    Launch();
    WinLevels(5);
    Sync();
    const std::string old = UserId();

    // The deletion restarts the game, so the second load is awaited and not the task.
    DeleteAccount().Forget();
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_NE(UserId(), old);
    EXPECT_EQ(Player().CurrentLevel(), 1);
    EXPECT_FALSE(std::filesystem::exists(Folder() + "/Keystone/" + old));
    EXPECT_THAT(server.Values("SELECT id FROM users"), testing::ElementsAre(UserId()));
    EXPECT_EQ(server.Value("SELECT count(*) FROM events WHERE user_id = " + old), "0");

    // A further start shows that no leftover copy, here or on the server, brings the old level 6
    // back.
    Launch();
    EXPECT_EQ(Player().CurrentLevel(), 1);
}

TEST_F(AccountTest, ADeletionNeedsNoServerAfterwardsAndWhatIsPlayedThenIsKept) {
    Launch();
    Player().SetName("Ada Quill");
    WinLevels(5);
    Sync();
    // This start stores another copy with the name, and the next line plants it in a damaged file
    // that no JSON parser accepts. The search below has to find neither.
    Launch(); // the copy of the login's answer has her, too
    WriteWholeFile(Folder() + "/local_user.damaged_1.json", R"({"name": "Ada Quill", "resour)");

    // The login after the deletion fails once, so the new account begins offline.
    server.SetFaults(R"([{"method": "Login", "times": 1, "error": {"unavailableError": {}}}])");
    DeleteAccount().Forget();
    Play("tap decline_button"); // nobody inherits the answers
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_FALSE(IsOnline());
    EXPECT_EQ(Player().CurrentLevel(), 1);
    WinLevels(2);
    // Quitting first lets the search see the files as the game finally leaves them.
    Quit();
    EXPECT_THAT(FilesWith("Ada Quill"), testing::IsEmpty());

    Launch();
    EXPECT_EQ(Player().CurrentLevel(), 3);
}

TEST_F(AccountTest, ADeletionThatTheDeviceNeverHeardOfHoldsAllTheSame) {
    Launch();
    WinLevels(5);
    Sync();
    // The server carries out the removal but its answer is lost. The device therefore sees a
    // failure, and the next login must still not revive level 6.
    server.SetFaults(R"([{"method": "RemoveUser", "drop": true}])");
    const Task<> deletion = DeleteAccount();
    PlayUntil([&] { return deletion.IsOver(); });
    EXPECT_ANY_THROW(deletion.Result());
    Launch();
    EXPECT_EQ(Player().CurrentLevel(), 1);
}

TEST_F(AccountTest, SupportThatDeletesAnAccountKeepsItsOwn) {
    Launch();
    const std::string customer = UserId();
    ChangeDevice("support");
    Launch(Network::Offline);
    WinLevels(7);
    Application::Current().launchUrl = SupportLink(customer);
    Launch();
    // The support device shows the customer's account while it deletes it. Its own save has seven
    // completed levels, which must still be there afterwards.
    const Task<> deletion =
        Service<Login::IAccountDeleter>().RemoveUser({}, Login::IAccountDeleter::ActionAfterDeletion::None);
    PlayUntil([&] { return deletion.IsCompleted(); });
    EXPECT_EQ(SavedPlayer().GetValue("total_levels_completed").ToInt(), 7);
}

TEST_F(AccountTest, ASupportLinkShowsAnotherAccountWithoutMixingTheTwo) {
    Launch();
    WinLevels(2);
    Sync();
    const std::string customer = UserId();
    ChangeDevice("support");
    Launch();
    WinLevels(7);
    const std::string own = UserId();
    const auto changedAt = [&] {
        return server.Value("SELECT document ->> '$.last_save_ts' FROM users WHERE id = " + customer);
    };
    // Taken before the visit, to be compared with the time after it.
    const std::string changed = changedAt();

    std::string console;
    std::mutex lines;
    // Listening begins before the start that carries the operator's token, so whatever that start
    // prints is searched as well.
    const Subscription listening = Console::Listen([&](std::string_view text, std::string_view, Console::Kind) {
        const std::lock_guard lock(lines);
        console += text;
    });
    Application::Current().launchUrl = SupportLink(customer);
    Launch();
    EXPECT_EQ(UserId(), customer);
    EXPECT_EQ(Player().CurrentLevel(), 3);
    Play("frames 200");

    // With the link still set, the next start would show the customer again and not the device's
    // own account.
    Application::Current().launchUrl.clear();
    Launch();
    EXPECT_EQ(UserId(), own);
    EXPECT_EQ(Player().CurrentLevel(), 8);
    EXPECT_EQ(LevelOnServer(customer), "3");
    EXPECT_EQ(changedAt(), changed) << "the customer's device must not take this for play on another one";
    for (const std::string& token :
         {Service<Login::IUserService>().SecurityToken(), std::string(Tests::TestServer::OperatorToken)}) {
        EXPECT_EQ(console.find(token), std::string::npos);
        EXPECT_EQ(server.Value("SELECT count(*) FROM events WHERE instr(data, '" + token + "')"), "0");
    }
}

TEST_F(AccountTest, AForcedUpgradeStopsTheStart) {
    server.SetFaults(R"([{"method": "Login", "error": {"forceUpgradeError": {}}}])");
    Open();
    PlayUntilShowing("alert_connection_error_title");
}

TEST_F(AccountTest, AChannelOptionThatIsTooSmallSpoilsOneStartAtMost) {
    server.SetFaults(R"([{"method": "Login", "times": 1, "answer": {"genericData": {"channelSettings": {"options":
        [{"name": "grpc.max_receive_message_length", "intValue": "100000"}]}}}}])");
    // The option arrives with this login's answer, too late to limit that answer itself. The next
    // start is the one that runs with it.
    Launch();
    {
        // The block confines the expected log to the one start that may fail; the Launch after it
        // must do without the message.
        const Tests::ExpectedLog log("larger than max");
        Open();
        PlayUntilShowing("gameloading.response_error_title");
    }
    Launch();
}

TEST_F(AccountTest, ABlockingMessageComesAgainUntilTheServerDropsIt) {
    server.SetFaults(R"([{"method": "Login", "times": 2, "answer": {"genericData": {"message":
        {"title": "Closed today", "message": "Come back soon.", "button": "Understood", "blocking": true}}}}])");
    Open();
    for (int time = 0; time < 2; ++time) {
        PlayUntilShowing("Closed today");
        Tap("Understood");
    }
    // Two logins got the blocking message and the third did not, so three login events mean that
    // the player is past it.
    PlayUntil([this] { return server.Value("SELECT count(*) FROM events WHERE type = 'game.login'") == "3"; });
    EXPECT_FALSE(Showing("Closed today"));
}

TEST_F(AccountTest, WhoeverLostTheirTokenKeepsTheirLevelsInANewAccount) {
    Launch();
    WinLevels(2);
    const std::string lostAccount = UserId();
    Quit();
    // Without the token the device cannot prove whose account it had. The local save is still
    // there, and its level 3 must go to the new account.
    std::filesystem::remove(TokenFile());
    Launch();
    Sync();
    EXPECT_NE(UserId(), lostAccount);
    EXPECT_EQ(LevelOnServer(), "3");
}

TEST_F(AccountTest, ADamagedTokenIsKeptAsideAndTheLevelsGoOnInANewAccount) {
    Launch();
    WinLevels(2);
    Quit();
    WriteWholeFile(TokenFile(), "what a failing disk has left of the token");
    const Tests::ExpectedLog log("is damaged or another device's");
    Launch();
    Sync();
    EXPECT_EQ(LevelOnServer(), "3");
    // One match under the new name shows both that the damaged bytes were kept and that
    // TokenFile() no longer holds them.
    EXPECT_THAT(FilesWith("a failing disk"), testing::ElementsAre("BrindleLoginClientToken.damaged_1"));
}

TEST_F(AccountTest, ATokenThatIsNotTheAccountsShowsItsPopup) {
    Launch();
    Quit();
    // The device's token stays readable but no longer fits the server's hash. Unlike a lost or
    // damaged token, this leads to a popup and to no new account.
    server.Value("UPDATE devices SET token_hash = 'another'");
    const Tests::ExpectedLog log("invalid_security_token");
    Open();
    PlayUntilShowing("gameloading.invalid_security_token_title");
}

TEST_F(AccountTest, ALostLoginShowsItsPopup) {
    Launch();
    server.Value("DELETE FROM sessions");
    // Sends at once, so that the game learns of the deleted session without waiting for its next
    // packet.
    Service<ServerSync::ICommandQueue>().Send();
    PlayUntilShowing("game_errors.sync_title");
}

} // namespace
