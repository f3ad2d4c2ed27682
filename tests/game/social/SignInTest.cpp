/*
 * Plays signing in, linking, changing accounts and signing out through the game's dialogs, and
 * checks the outcome in the player's state and the server's tables. SignInTest holds the steps:
 * the given player is saved and launched, Type opens the dialog, Answer fills it in, and Join goes
 * on until the account is connected. AccountChangeTest builds on these and stops with the question
 * open of which progress to keep. Links and saves can reach the server after the dialog has gone,
 * so many tests wait for a row or sync before going on. The last groups start from the map
 * instead.
 */
#include "game/cosmetics/VanityManager.h"
#include "game/map/page/SagaMapPage.h"
#include "game/social/friends/FriendsManager.h"
#include "game/social/invites/InviteManager.h"
#include "game/social/local/LocalProvider.h"
#include "game/social/rankings/RankingsPopupController.h"
#include "game/social/signin/ConnectionController.h"
#include "game/social/signin/LinkingManager.h"
#include "game/social/users/SocialUsersManager.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/Fakes.h"
#include "tests/game/OnlineTest.h"
#include "tests/game/engagement/Banner.h"
#include "tests/game/map/MapTest.h"
#include "tests/support/ApplePhone.h"
#include "tests/support/ServerClient.h"
#include "tests/support/Warnings.h"

#include "framework/integrations/providers/google/IGoogle.h"
#include "framework/login/IAccountDeleter.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/input/Initiative.h"

#include "BR/Rpc/Cindral/user_service.pb.h"
#include "Lexmoor/Rpc/account_merge.pb.h"

#include <csignal>
#include <sys/resource.h>

namespace Tests {
namespace {

using namespace Lexmoor;

/// Ids still fit on it, but no player's document.
class NearlyFullDisk {
public:
    // The members are initialised before this body runs, so SIGXFSZ is already ignored when the
    // limit drops. A write past 5,000 bytes then fails with an error instead of ending the
    // process. The hard limit stays as it was, which lets the destructor raise the soft one again.
    NearlyFullDisk() {
        getrlimit(RLIMIT_FSIZE, &_room);
        const rlimit little{5'000, _room.rlim_max};
        setrlimit(RLIMIT_FSIZE, &little);
    }
    // The limit goes up before the old handler returns; the other way round, a large write in
    // between could end the test process.
    ~NearlyFullDisk() {
        setrlimit(RLIMIT_FSIZE, &_room);
        std::signal(SIGXFSZ, _handler);
    }

private:
    rlimit _room{};
    // std::signal returns the handler that it replaces, which is kept here for the destructor.
    const sighandler_t _handler = std::signal(SIGXFSZ, SIG_IGN);
};

class SignInTest : public OnlineTest {
protected:
    SignInTest() { GivePlayerAtLevel(8); }

    // A test that wants another player calls GivePlayerAtLevel before this, as the player is saved
    // here and the launch follows directly.
    void LaunchAsGiven() {
        SaveGivenPlayer();
        Launch();
    }
    static FacebookConnectionController& Connection() { return Service<FacebookConnectionController>(); }

    // Opens the dialog from the settings' side and answers it. Where another button has opened it
    // already, Answer is called alone.
    void Type(const std::string& choice, const std::string& text) {
        Connection().Login(SocialActionSource::Settings);
        Answer(choice, text);
    }
    /// In the dialog.
    void Answer(const std::string& choice, const std::string& text) {
        Tap(choice);
        PlayUntilShowing("local_account.go_on");
        Engine::World::Current().FindComponents<Engine::InputField>().back()->SetText(text); // the top screen's
        Tap("local_account.go_on");
    }
    // Makes a new account, so the screen that shows its key comes in between and has to be
    // confirmed before the connection is complete.
    void Join(const std::string& name) {
        Type("local_account.new", name);
        PlayUntilShowing("local_account.key_about");
        Tap("local_account.go_on");
        PlayUntilConnected();
    }
    // Being connected is not enough: the friends are fetched separately, and tests that read them
    // would otherwise run ahead.
    void PlayUntilConnected() {
        PlayUntil([] { return Connection().IsConnected() && Service<Facebook::IFacebook>().InitializedFriends(); });
        Settle();
    }
    static void SignOut() { Connection().Logout(SocialActionSource::Settings); }
    // The callback writes to a local variable, so the method stays until the photo has come. A
    // null result does not end the wait.
    std::shared_ptr<Texture> OwnPhoto() {
        std::shared_ptr<Texture> photo;
        Service<SocialUsersManager>().LoadUserImage(
            Player().HighestLevelNotCompleted(), Player().CampaignLanguage(), [&](auto loaded) { photo = loaded; },
            true);
        PlayUntil([&] { return photo != nullptr; });
        return photo;
    }
};

TEST_F(SignInTest, TheKeyBringsTheProgressToAnotherDevice) {
    LaunchAsGiven();
    Play("wait save_progress_button"); // at any level
    // From level 8 to level 12, which is the level that the second device must reach below.
    WinLevels(4);
    Sync();
    // Read before joining, so that the 100 for the new account can be told from what the levels
    // paid.
    const auto gold = Owned("gold");
    Join("Ada");
    PlayUntil([this] { return server.Value("SELECT count(*) FROM links") == "1"; });
    EXPECT_EQ(Owned("gold"), gold + 100);
    EXPECT_EQ(Player().Name(), "Ada") << "a guest takes the account's name";
    Sync();
    // Key and id are read while the first device is still the current one.
    const std::string key = Service<LocalCircle>().Key();
    const std::string ada = UserId();

    ChangeDevice("second");
    // The second device starts with the given player of level 8, whose progress differs from
    // Ada's; hence the question about merging after the key.
    LaunchAsGiven();
    Type("local_account.have_key", "WRONG");
    PlayUntilShowing("local_account.wrong_key");
    Engine::World::Current().FindComponents<Engine::InputField>()[0]->SetText(key);
    Tap("local_account.go_on");
    PlayUntilShowing("merge.title");
    // Both sides of the question have a button named "keep", so the parent's name decides. "there"
    // is the progress that belongs to the key.
    for (Engine::Button* button : Engine::World::Current().FindComponents<Engine::Button>())
        if (button->Object().Name() == "keep" && button->Object().Parent()->Name() == "there")
            button->clicked.Raise();
    PlayUntil([] { return Player().CurrentLevel() == 12; });
    EXPECT_EQ(UserId(), ada);
    // Both devices now belong to one user, so the second did not leave a user of its own in use.
    EXPECT_EQ(server.Value("SELECT count(*) FROM devices WHERE user_id = " + ada), "2");
}

TEST_F(SignInTest, TheGamesAccountIsLinkedByItsButton) {
    LaunchAsGiven();
    PushPopup("SettingsPopup");
    Play("wait SettingsPopup\nframes 30\ntap SettingsPopup/games");
    // The settings' button has opened the dialog already; Type would open it again for the other
    // connection.
    Answer("local_account.new", "Ada");
    PlayUntilShowing("local_account.key_about");
    Tap("local_account.go_on");
    // The table stores the provider as a number, so it is taken from the enum of the protocol.
    const std::string provider = std::to_string(br::rpc::cindral::User::Link::GOOGLE);
    PlayUntil([&] { return server.Value("SELECT count(*) FROM links WHERE provider = " + provider) == "1"; });
    EXPECT_TRUE(Service<Google::IGoogle>().IsConnected());
    // The dialog is the same for both connections, but the answer must reach just the one whose
    // button was tapped.
    EXPECT_FALSE(Connection().IsConnected());
}

TEST_F(SignInTest, TheNamePopupOffersTheNameOfAnAccountThatIsConnectedInIt) {
    LaunchAsGiven();
    PushPopup("EditProfilePopup");
    Play("wait EditProfilePopup\nframes 20");
    // The popup was opened under the old name and stays open meanwhile. Saving without typing must
    // therefore store the account's name, not the one that the field began with.
    Join("Ada");
    Play("tap EditProfilePopup/save\ngone EditProfilePopup");
    EXPECT_EQ(Player().Name(), "Ada");
}

TEST_F(SignInTest, WhoSignsOutInTheSameLevelIsAskedNothingAfterIt) {
    const auto isAsked = [] { return Service<ILinkingManager>().HasPendingLinking(); };
    LaunchAsGiven();
    Join("Ada");
    PlayUntil([this] { return server.Value("SELECT count(*) FROM links") == "1"; });
    const std::string key = Service<LocalCircle>().Key();
    ChangeDevice("second");
    GivePlayerAtLevel(2); // beginners start in a level
    LaunchAsGiven();
    Play("wait wheel");
    Type("local_account.have_key", key);
    PlayUntil(isAsked);
    PlayUntilShowing("merge.later");
    // The question is still pending at this point. Signing out has to withdraw it, or it would ask
    // about an account that is no longer connected.
    SignOut();
    PlayUntil([&] { return !isAsked(); });
}

/// Ada is at level 8. On another device, where somebody is at level 12, she types her key.
class AccountChangeTest : public SignInTest {
protected:
    // Each id is read while its account is the device's own: Ada's before the device changes, the
    // other's before her key is typed. The link is awaited as well, so that the server knows the
    // account when the key arrives. Tests begin with the merge question on the screen and nothing
    // chosen.
    void SetUp() override {
        LaunchAsGiven();
        Join("Ada");
        Sync();
        PlayUntil([this] { return server.Value("SELECT count(*) FROM links") == "1"; });
        const std::string key = Service<LocalCircle>().Key();
        ada = UserId();
        ChangeDevice("second");
        GivePlayerAtLevel(12);
        LaunchAsGiven();
        Sync();
        other = UserId();
        Type("local_account.have_key", key);
        PlayUntilShowing("merge.title");
        Settle();
    }
    /// Until the game has been loaded again.
    void ChangeToAda() {
        // The count is taken before the tap, so that a reload that comes at once is not missed.
        const int loads = Loads();
        Play("tap there/keep");
        PlayUntil([&] { return Loads() > loads; });
    }

    std::string ada, other;
};

TEST_F(AccountChangeTest, SendsFirstWhatTheOldAccountHasWonMeanwhile) {
    WinLevels(3);
    ChangeToAda();
    EXPECT_EQ(UserId(), ada);
    // The three wins take the old account from 12 to 15. No sync is called for between them and
    // the change, so the change itself has to send them.
    EXPECT_EQ(LevelOnServer(other), "15");
}

/// After a long look at the other device a restart is due as soon as the map is bare.
TEST_F(AccountChangeTest, CountsHoweverLongItTookAndHoweverSlowTheServerIs) {
    Play("background 2400");
    PlayFor(2);
    // The confirmation is slowed down after the time in the background, so the reload that is due
    // and the unfinished change overlap. Ending at level 8 shows that Ada's progress won.
    server.SetFaults(R"([{"method": "LinkConfirm", "delay": 2}])");
    ChangeToAda();
    EXPECT_EQ(UserId(), ada);
    EXPECT_EQ(Player().CurrentLevel(), 8);
}

TEST_F(AccountChangeTest, AGuestsInviterBecomesTheAccountsFriend) {
    // The inviter has to exist on the server before the link names them.
    ServerClient(server).NewPlayer(7);
    Service<InviteManager>().HandleDeepLink({.Action = "invite", .Parameters = {{"sender-id", "7"}}});
    ChangeToAda();
    PlayUntil([] { return Service<FriendsManager>().IsCustomFriend("7"); });
    Sync();
    PlayUntil([this] {
        // The quotes around the id keep a longer number that merely contains it from matching.
        return server.Value("SELECT count(*) FROM inbox WHERE receiver_id = 7 AND payload LIKE '%\"" + ada + "\"%'") ==
               "1";
    });
}

TEST_F(AccountChangeTest, FailsWhileTheOldAccountsProgressCannotBeSent) {
    server.SetFaults(R"([{"method": "Packet", "error": {"unavailableError": {}}}])");
    WinLevels(3);
    // ChangeToAda would wait for a reload, which does not come when the change fails.
    Play("tap there/keep");
    PlayUntilShowing("connection_error_title");
    EXPECT_EQ(UserId(), other);
    // The wins made while the server was away stay on the device: 12 + 3 = 15.
    EXPECT_EQ(Player().CurrentLevel(), 15);
    Settle();
    Tap("connection_error_button");
    PlayUntil(&SagaMapPage::IsAloneInFront);
}

TEST_F(AccountChangeTest, WithoutRoomForTheOtherPlayerLeavesTheDeviceAsItIs) {
    {
        const ExpectedLog log("A local copy was not written");
        const NearlyFullDisk disk;
        // The game does load again, but the other player's document did not fit on the disk, so
        // the old account comes back.
        ChangeToAda();
        EXPECT_EQ(UserId(), other);
        EXPECT_EQ(Player().CurrentLevel(), 12);
        // The game ends while the disk is still full, so nothing can be written late. Leaving the
        // block then restores the limit for the next launch.
        End(); // as by a kill
    }
    Launch();
    EXPECT_EQ(UserId(), other);
    Sync();
    // Neither account has taken over the other's level: Ada's is still 8 and the old one's still
    // 12.
    EXPECT_EQ(LevelOnServer(ada) + " " + LevelOnServer(other), "8 12");
}

TEST_F(SignInTest, PlayersOfOneCircleSeeEachOtherAndABlockLasts) {
    LaunchAsGiven();
    WinLevels(2);
    Join("Ada");
    Sync();
    // The sync alone is not relied on for the public data: it is saved by request, and its row is
    // awaited before the device changes.
    Service<IGameSocialUserManager>().SaveSocialData();
    PlayUntil([this] { return server.Value("SELECT count(*) FROM players") == "1"; });
    const std::string ada = UserId();

    ChangeDevice("second");
    LaunchAsGiven();
    Join("Ben");
    auto& friends = Service<FriendsManager>();
    PlayUntil([&] { return friends.HasFriends(); });
    ASSERT_TRUE(friends.GetFriend(ada));
    EXPECT_EQ(friends.GetFriend(ada)->Name, "Ada");
    // Ada won two levels from 8, so she stands on the map at level 10, where Ben's device must
    // find her.
    const SocialData* there = Service<IGameSocialUserManager>().TryGetSocialData(10, "en");
    ASSERT_TRUE(there);
    EXPECT_EQ(there->Name, "Ada");

    SignOut();
    // The friends belong to the account and go with it. Waiting for that keeps the wait after
    // Bob's sign-in from being met by Ben's list.
    PlayUntil([&] { return !friends.HasFriends(); });
    Join("Bob");
    PlayUntil([&] { return friends.HasFriends(); });

    friends.BlockUserId(ada, "friends_list");
    // The block must have reached the server before the game quits; the next launch then has to
    // bring it back.
    PlayUntil([this] { return server.Value("SELECT count(*) FROM blocks") == "1"; });
    Quit();
    Launch();
    EXPECT_EQ(Service<FriendsManager>().BlockedUserIds(), std::vector{ada});
}

TEST_F(SignInTest, ADeletedAccountLeavesNoKeyBehind) {
    LaunchAsGiven();
    Join("Ada");
    PlayUntil([this] { return server.Value("SELECT count(*) FROM links") == "1"; });
    // The task is not awaited. The restart shows up as the second load of the game, counted from
    // the first launch.
    Service<Login::IAccountDeleter>().RemoveUser({}, Login::IAccountDeleter::ActionAfterDeletion::Restart).Forget();
    PlayUntil([this] { return Loads() == 2; });
    EXPECT_EQ(server.Value("SELECT count(*) FROM accounts"), "0");
    EXPECT_FALSE(Connection().IsConnected());
    EXPECT_EQ(Service<LocalCircle>().Key(), "");
    // The deletion has taken the consent along, so the terms come first again, before a new
    // account can be made.
    Play("tap accept_terms");
    Tap("consent.decline");
    Play("wait wheel");
    Join("Bea");
    PlayUntil([this] { return server.Value("SELECT count(*) FROM links") == "1"; });
}

TEST_F(SignInTest, ANewAccountIsLinkedOnceTheServerAnswers) {
    LaunchAsGiven();
    // The first three calls fail, so the link appears only if the game keeps trying by itself.
    server.SetFaults(R"([{"method": "Link", "times": 3, "error": {"unavailableError": {}}}])");
    Join("Ada");
    PlayUntil([this] { return server.Value("SELECT count(*) FROM links") == "1"; });
}

TEST_F(SignInTest, TheCirclesFriendsComeAlsoWhenTheFirstCallsForThemAreLost) {
    LaunchAsGiven();
    Join("Ada");
    ChangeDevice("second");
    LaunchAsGiven();
    Join("Ben");
    PlayUntil([] { return Service<FriendsManager>().HasFriends(); });
    Quit();
    // The faults are set between quitting and launching, so that they meet the calls of the start.
    // The friends known from the earlier run have to come from a later call.
    server.SetFaults(R"([{"method": "GetPeople", "times": 3, "error": {"unavailableError": {}}}])");
    Launch();
    PlayUntil([] { return Service<FriendsManager>().HasFriends(); });
}

TEST_F(SignInTest, TheMapCallsANewAccountByItsNameAtOnce) {
    LaunchAsGiven();
    Join("Ada");
    EXPECT_EQ(TextOf("SagaMapPage/profile/name"), "Ada");
}

TEST_F(SignInTest, ANameHasItsLength) {
    LaunchAsGiven();
    Type("local_account.new", "Jo");
    // Two letters are below the minimum of 3; the message names both limits, 3 and 15.
    PlayUntilShowing(Localized("profile.name_error", 3, 15));
}

TEST_F(SignInTest, ARankingShowsTheAvatarThatIsWornElseTheAccountsOwnPhoto) {
    LaunchAsGiven();
    const std::string portrait = Player().AvatarId;
    Join("Ada");
    EXPECT_FALSE(portrait.empty());
    EXPECT_EQ(Player().AvatarId, portrait) << "the photo is nothing that others can see";
    // The portrait gives way to the account's photo, which joining alone did not do.
    Service<VanityManager>().ActivateItem(*CustomAvatar::CreateFBAvatar());
    const auto ada = OwnPhoto();
    PushPopup(RankingsPopupController::kTemplate);
    Play("wait RankingsPopup");
    auto& ranking = *Engine::FindByPath("RankingsPopup").at(0)->Get<RankingsPopupController>();
    const auto isShown = [&ranking](const std::shared_ptr<Texture>& photo) {
        return std::ranges::any_of(ranking.Object().GetAllInChildren<Engine::Image>(), [&](Engine::Image* image) {
            // Compares the texture's pointer, not its pixels, so it finds exactly the photo that
            // OwnPhoto loaded. Images without a sprite are passed over.
            return image->GetSprite() && image->GetSprite()->GetTexture() == photo;
        });
    };
    PlayUntil([&] { return isShown(ada); });

    auto& looks = Service<VanityManager>();
    const auto& avatars = looks.Config.Avatars;
    // At least one avatar has to be unlocked, as the result is used without a check for the end.
    const auto avatar = std::ranges::find_if(avatars, [&](const auto& each) { return looks.IsUnlocked(each.get()); });
    looks.ActivateItem(**avatar);
    // The open ranking is drawn again by hand, so that it picks up the avatar that was just put
    // on.
    ranking.DisplayFriendsRankings();
    PlayFor(1);
    EXPECT_FALSE(isShown(ada));

    SignOut();
    PlayUntil([] { return !Connection().IsConnected(); });
    Join("Bea");
    EXPECT_NE(OwnPhoto(), ada);
}

TEST_F(SignInTest, TheDialogStaysUntilASlowServerHasAnsweredSoThatItsKeyIsSeen) {
    LaunchAsGiven();
    server.SetFaults(R"([{"method": "SignIn", "held": true}])");
    Type("local_account.new", "Ada");
    // Escape comes while the answer is held back. If it closed the dialog, the key would never be
    // seen.
    Play("frames 6\nkey Escape\nframes 30");
    server.SetFaults("[]");
    PlayUntilShowing("local_account.key_about");
    // With the key on the screen, Escape does leave, and the account counts as accepted.
    Play("key Escape");
    PlayUntilConnected();
    EXPECT_EQ(Player().Name(), "Ada");
}

TEST_F(SignInTest, ADeviceThatCannotKeepTheAccountHoldsNobodyInTheDialog) {
    LaunchAsGiven();
    // A directory that is not empty takes the place where the account would be stored, so no file
    // can be written or moved there.
    std::filesystem::create_directories(Engine::Application::Current().persistentFolder /
                                        "Keystone/Credentials/local_circle/in the way");
    const ExpectedLog log("local_circle");
    Join("Ada");
    SignOut();
    // The sign-in lasted for this run although nothing was kept, and signing out still takes its
    // token from the server.
    PlayUntil([this] { return server.Value("SELECT count(*) FROM account_tokens") == "0"; });
}

TEST_F(SignInTest, WhoLeavesTheGameWithTheNewKeyInViewStillGetsTheReward) {
    LaunchAsGiven();
    const auto gold = Owned("gold");
    Type("local_account.new", "Ada");
    PlayUntilShowing("local_account.key_about");
    // Launches again without confirming the key. The account exists by then, so the dialog offers
    // to continue as Ada, and the reward must be paid once: neither lost nor doubled.
    Launch();
    Connection().Login(SocialActionSource::Settings);
    Tap(Localized("local_account.continue", "Ada"));
    PlayUntilConnected();
    EXPECT_EQ(Owned("gold"), gold + 100);
}

TEST_F(SignInTest, AnAnswerThatComesAfterTheGamesEndIsNobodys) {
    LaunchAsGiven();
    server.SetFaults(R"([{"method": "SignIn", "delay": 2}])");
    Type("local_account.new", "Ada");
    PlayFor(0.5);
    // The answer is due after 2 and the game ends after 0.5. There is nothing left to expect; the
    // test passes if the pending call does no harm on the way out.
    End();
}

TEST_F(SignInTest, ADeadSignInServiceDelaysTheStartByFiveSecondsAtMost) {
    const auto timeLaunch = [this] {
        Quit();
        // Read after quitting, so that the time measured is that of the launch alone.
        const double start = Engine::Clock::Current().Time();
        Launch();
        return Engine::Clock::Current().Time() - start;
    };
    LaunchAsGiven();
    Join("Ada");
    const double healthy = timeLaunch();
    server.SetFaults(R"([{"method": "SignIn", "delay": 60}, {"method": "GetPeople", "delay": 60}])");
    patience = 1;
    // The bound grows with the machine: if a healthy launch takes 1 second, this one has to stay
    // under 7, although each answer would take 60.
    EXPECT_LT(timeLaunch(), 5 + 2 * healthy);
    EXPECT_TRUE(Connection().IsConnected()) << "the player stays signed in";
}

TEST_F(SignInTest, ABannerLeavesTheNewAccountItsReward) {
    LaunchAsGiven();
    const auto gold = Owned("gold");
    ShowBanner();
    server.SetFaults(R"([{"method": "SignIn", "held": true}])");
    Type("local_account.new", "Ada");
    // The held answer makes sure that the banner is tapped while the sign-in is under way. A
    // second banner is tapped later with the key in view, the other moment at which the dialog
    // could be disturbed.
    Play(std::string("wait ") + kBanner + "\nframes 20\ntap " + kBanner);
    server.SetFaults("[]");
    PlayUntilShowing("local_account.key_about");
    ShowBanner();
    PlayUntil([] { return IsShown(kBanner); });
    Play(std::string("frames 20\ntap ") + kBanner);
    PlayUntilConnected();
    EXPECT_EQ(Owned("gold"), gold + 100);
}

using QuestionTest = MapTest;

TEST_F(QuestionTest, WhichProgressToKeepIsAskedOverEverythingElse) {
    OpenMapAt(21);
    std::optional<Brindle::Login::Decision> answer;
    PushPopup<AccountMergePopupController>(AccountMergePopupController::kTemplate, [&](auto& popup) {
        popup.Init(Player(), {}, [&](Brindle::Login::Decision decision) { answer = decision; });
    });
    ShowBanner();
    Play(std::string("wait AccountMergePopup\nframes 30\ntap ") + kBanner + "\nframes 60");
    ConfirmationPopupController::SpawnNotice("shop_error_title", "shop_error_message");
    Play("wait ConfirmationPopup\nframes 30");
    PushAlone("SettingsPopup");
    // The notice and the settings were pushed after the question, yet it has to take the first
    // tap. The others follow from the top down.
    Play("wait SettingsPopup\nframes 30\ntap AccountMergePopup/here/keep\ngone AccountMergePopup\n"
         "tap SettingsPopup/close\ngone SettingsPopup\ntap ConfirmationPopup/confirm\ngone ConfirmationPopup");
    EXPECT_TRUE(answer);
}

TEST_F(QuestionTest, ATapThatWasMeantForTheMapDecidesNothing) {
    OpenMapAt(21);
    Login::LinkInfo other;
    other.mutable_data()->PackFrom(lexmoor::rpc::AccountMerge::UserInfo());
    bool isDecided = false;
    auto& questions = Service<LinkingManager>();
    {
        // Marks the question as raised by the game and not by the player. The mark ends with the
        // block, before the taps.
        const auto unasked = Engine::Initiative::OfGame();
        questions.ConfirmLink(7, nullptr, {}, other, [&](Login::Decision) {
            isDecided = true;
            questions.OnDecisionSettled();
        });
    }
    Play("wait AccountMergePopup/here/keep");
    // Taps the button's place as soon as it is there, as a finger aimed at the map would. It must
    // count for nothing, while the later tap on the same button decides.
    Play(TapStep(CentreOf(*FindByPath("AccountMergePopup/here/keep").at(0))) + "frames 30");
    EXPECT_FALSE(isDecided);
    Play("tap AccountMergePopup/here/keep\ngone AccountMergePopup");
    EXPECT_TRUE(isDecided);
}

/// Outlives the game.
struct Pocket {
    ApplePhone phone;
    FakeSession session;
    FakeConnectivity connectivity;
    FakeAnalytics analytics;
};

// Pocket comes first among the bases, so its fakes are built before the game's fixture and
// destroyed after it. The services registered here refer to them for as long as the game runs.
class PhonesAccountTest : public Pocket, public MapTest {
protected:
    PhonesAccountTest() {
        GiveService<Connectivity::ISessionWatcher>(session);
        GiveService<Connectivity::IConnectivityWatcher>(connectivity);
        GiveService<ServerEvents::IEventTracker>(analytics);
    }
};

TEST_F(PhonesAccountTest, IsOfferedBesideTheCircleAndPaysOnce) {
    // Registered in this test and not in the constructor, because the next test needs a phone
    // without such an account.
    GiveService<AppleSignIn::IAppleSignIn>(phone);
    OpenMapAt(21);
    const auto gold = Owned("gold");
    const std::string name = Player().Name();
    Play("tap save_progress_button\nwait LinkConnectionPopup/both/reward\ntap LinkConnectionPopup/device\n"
         "gone LinkConnectionPopup");
    EXPECT_EQ(Owned("gold"), gold + 100);
    EXPECT_EQ(Player().Name(), name);
    EXPECT_FALSE(analytics.Last("apple.signin_success").is_null());
    // The reward has been paid, so the same popup now shows its friends side instead.
    Play("gone RewardFeedbackImagePopup\ntap save_progress_button\nwait LinkConnectionPopup/both/friends\n"
         "tap LinkConnectionPopup/close\ngone LinkConnectionPopup");
    Service<FacebookConnectionController>().ShowConnectPopup(SocialActionSource::AutoShow, LinkPopupType::FacebookOnly);
    Play("wait LinkConnectionPopup/circle_only");
    EXPECT_FALSE(IsShown("LinkConnectionPopup/device"));
    Play(TapStep(CentreOf(*FindByPath("LinkConnectionPopup/close").at(0))) + "frames 30");
    EXPECT_TRUE(IsShown("LinkConnectionPopup")) << "it came by itself: the tap was meant for the map";

    Service<AppleSignInConnectionController>().Logout(SocialActionSource::Settings);
    // Signing out is tracked as an event of its own, apart from the earlier success.
    EXPECT_FALSE(analytics.Last("apple.signout_success").is_null());
}

TEST_F(PhonesAccountTest, FailsWhereThePhoneHasNone) {
    Load();
    Service<AppleSignInConnectionController>().Login(SocialActionSource::Settings);
    // No sign-in service was given, so the attempt ends at once, with an error in the analytics
    // and no wait.
    EXPECT_EQ(analytics.Last("apple.signin_error")["apple"]["error_code"], 1);
}

} // namespace
} // namespace Tests
