// Duels against people: the game on one side, a player without a game on the other, and the real server between them.

#include "game/duels/friends/BlockList.h"
#include "game/duels/friends/FriendlyMatchManager.h"
#include "game/duels/online/MultiplayerService.h"
#include "game/duels/online/OnlineMatch.h"
#include "game/social/friends/FriendsManager.h"
#include "game/social/local/LocalProvider.h"
#include "game/ui/popups/Popups.h"
#include "tests/game/duels/PeopleTest.h"
#include "tests/support/OwnProcess.h"
#include "tests/support/Warnings.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/integrations/providers/facebook/IFacebook.h"
#include "framework/runtime/lifecycle/IRestarter.h"

#include "engine/base/Application.h"

#include "Lexmoor/Rpc/local_account_service.pb.h"

#include <future>

namespace Tests {
namespace {

// Ben is player 7 and talks to the server directly, while the game is played through its own
// screens, so a test can check both what the player sees and what the other side is told. The
// helpers here cover what a plain duel doesn't need: a server that is replaced, a window that is
// minimised and a friend who joins through a linked account.
class OnlineDuelsTest : public BenTest {
protected:
    static FriendlyMatchPopupController* Popup() {
        return UI::UIScreenManagerExtension::GetStackedComponent<FriendlyMatchPopupController>(&UI::Screens());
    }

    /// Another one, which has forgotten all challenges. The game listens to it again.
    void ReplaceServer() {
        // The shorter delay is what makes the two seconds at the end of this method enough for the
        // stream to return.
        Service<MultiplayerService>().ServerNotificationsReconnectDelay = 1;
        server.Kill();
        server.Start();
        // The condition has an effect of its own: each time it is checked it asks for a
        // reconnection, until the watcher reports Connected.
        PlayUntil([] {
            auto& connection = Service<Connectivity::IConnectivityWatcher>();
            connection.Reconnect();
            return connection.Connectivity() == Connectivity::ConnectivityStatus::Connected;
        });
        PlayFor(2); // by then the stream is open again
    }

    /// The window is minimised for some seconds.
    static void WhileAway(const std::function<void()>& act) {
        Engine::Application::Current().paused.Raise(true);
        // Pausing can itself send calls. Their answers are awaited first, so that act() finds the
        // server already informed.
        Engine::AwaitedAnswer::WaitForAll(10);
        act();
        // Time passes without frames, as in a window that isn't drawn. Whatever act() lets pass is
        // added to these two seconds.
        Engine::Clock::Current().PassOutsideFrames(2);
        Engine::Application::Current().paused.Raise(false);
    }

    // Two steps in a fixed order: the sign-in yields an account id and an access token, and the
    // link then presents both to the user service as those of a Facebook account.
    void JoinCircle(const Device& who, const std::string& name) {
        using lexmoor::rpc::LocalAccount;
        using Link = cindral::User::Link;
        LocalAccount::SignIn::Request signIn;
        *signIn.mutable_context() = who.Context();
        signIn.set_provider(Link::FACEBOOK);
        signIn.set_name(name);
        const auto account = others.Call<LocalAccount::SignIn::Response>(who, "LocalAccountService/SignIn", signIn);
        Link::Request link;
        *link.mutable_context() = who.Context();
        link.mutable_facebook()->set_external_id(account->profile().id());
        link.mutable_facebook()->set_access_token(account->access_token());
        EXPECT_EQ(others.Call<Link::Response>(who, "cindral.UserService/Link", link).Outcome, "ok");
    }
};

TEST_F(PeopleTest, TwoGamesSeeTheSameMatch) {
    // Both processes run this same body. The one that was started with an order is the second
    // player, and the differences below hang on this flag.
    const bool isSecond = OwnProcess::Order().has_value();
    // Run() blocks until the other process has ended, so it gets a thread of its own while this
    // one plays.
    std::future<int> second;
    if (!isSecond)
        second = std::async(std::launch::async, [] { return OwnProcess::Run("second"); });
    Launch();
    OpenLobby();
    // The notes work as signals because both processes look into the same folder.
    const auto note = [this](const std::string& name) { return server.Folder() / name; };
    // Each side leaves its own note and then looks for the other's: the first writes "lobby 1" and
    // waits for "lobby 2". The wait is at most 18,000 times 10 ms, or 180 seconds, and no frames
    // are played in it.
    const auto meet = [&](const std::string& occasion) {
        Engine::WriteWholeFile(note(occasion + (isSecond ? " 2" : " 1")), "");
        for (int i = 0; i < 18'000 && !std::filesystem::exists(note(occasion + (isSecond ? " 1" : " 2"))); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
    };

    meet("lobby");
    Play("tap random");
    WaitForBoard();
    // Different words, so that both scores rise above zero and each game can wait for the other's
    // word to arrive.
    SwipeOnly(isSecond ? "TOP" : "STOP");
    PlayUntil([] { return Scores()[0] > 0 && Scores()[1] > 0; });
    PlayFor(2);
    meet("last word");
    // Both claim the last word at about the same time, so the server has to settle whose it is,
    // and both games must accept that.
    Board()->Board().WordValidation().Validate("POT", true); // neither has heard of the other's word
    Play("wait EndOfMatch/collect");
    // This local others hides the fixture's member of the same name until the end of the test.
    const auto [own, others] = Scores();
    // The second player writes the scores the other way round. If the first has 4 and the second
    // 6, the second sees own 6 and others 4 and writes "4 6", just as the first will read it.
    if (isSecond)
        return Engine::WriteWholeFile(note("scores"), std::to_string(others) + " " + std::to_string(own));
    // STOP, TOP and POT have 4, 3 and 3 letters. Whoever gets which, the sum is at least 10, and
    // extra points can raise it.
    EXPECT_GE(own + others, 4 + 3 + 3);
    // Waiting for the other process comes before reading its note, which might not be written yet
    // otherwise.
    EXPECT_EQ(second.get(), 0);
    EXPECT_EQ(Engine::ReadWholeFile(note("scores")), std::to_string(own) + " " + std::to_string(others));
}

TEST_F(OnlineDuelsTest, BothPlayersSeeTheSameWordsAndScores) {
    Begin();
    const std::string match = Meet();
    // The claim carries 3 extra points, so TOP is worth 3 + 3 = 6. It comes too early for the
    // board and has to be kept until there is one, or the score would stay at 0.
    EXPECT_EQ(ben.Claim(match, "TOP", 3), "ok"); // before the game has its board
    WaitForBoard();
    PlayUntil([] { return Scores() == std::array{0, 6}; });

    SwipeOnly("STOP");
    PlayUntil([] { return Scores() == std::array{4, 6}; });
    // Ben is told of his own word too, and first, as it was claimed first.
    EXPECT_EQ(ben.Next().word_resolved_notification().user_id(), 7);
    EXPECT_EQ(std::to_string(ben.Next().word_resolved_notification().user_id()), UserId());

    // The server has Ben's claim before the game makes its own, so the 3 points are his: 6 + 3 = 9
    // against 4.
    EXPECT_EQ(ben.Claim(match, "POT"), "ok"); // and the game claims it before it has heard
    Board()->Board().WordValidation().Validate("POT", true);
    Play("wait EndOfMatch/collect");
    EXPECT_EQ(Scores(), (std::array{4, 9}));
    // The saved player begins with 5 games, so this duel is the sixth, and losing it leaves no
    // streak.
    EXPECT_EQ(Duellist().GameCount, 6);
    EXPECT_EQ(Duellist().WinStreak, 0);
}

TEST_F(OnlineDuelsTest, WhoIsLeftAloneWinsAndWithoutAServerNobodyDoes) {
    Begin();
    const std::string match = Meet();
    WaitForBoard();
    ben.Claim(match, "STOP");
    PlayUntil([] { return TextOf("tile_0_0") == "S"; });
    // Closing Ben's side in the middle of the match leaves the player alone on the board.
    ben.Close();
    Play("wait ConfirmationPopup/confirm");
    // The victory is counted while the popup is still open, before anything is tapped.
    EXPECT_EQ(Duellist().WinStreak, 1) << "also when the game is closed here";
    EXPECT_EQ(MatchesPlayed(), 1);
    Play("tap ConfirmationPopup/confirm\nwait EndOfMatch/collect");
    ben.Open();
    // The challenge arrives while the end of the last match is still on the screen. It must
    // neither be lost nor count as a match when it is declined.
    EXPECT_NE(ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable), "rpc_error");
    Play("tap friendly_match\nwait FriendlyMatchPopup/confirm\ntap FriendlyMatchPopup/second");
    EXPECT_TRUE(PlayUntilBenHears().has_friendly_match_declined_notification());
    WaitForLobby();
    EXPECT_EQ(MatchesPlayed(), 1);

    Meet();
    WaitForBoard();
    const ExpectedLog log("NiceErrorPopup");
    Service<MultiplayerService>().ServerNotificationsReconnectDelay = 1;
    // With the server gone neither side can be said to have left, so the duel ends as a draw. It
    // takes the streak of 1 back to 0 and counts as a game: 5 at the start, one victory and this
    // one make 7.
    server.Kill();
    Play("wait NiceErrorPopup/confirm\nexpect \"" + Localized("duels.draw_by_error") +
         "\"\n"
         "tap NiceErrorPopup/confirm\nwait EndOfMatch/collect");
    EXPECT_EQ(Duellist().WinStreak, 0);
    EXPECT_EQ(Duellist().GameCount, 7);
    // The later steps need a server again, and the end popup has to be closed before the next
    // meeting.
    ReplaceServer();
    LeaveEndPopup();
    ben.Open();
    Meet();
    // Leaving now has to reach Ben and also stop the player's own countdown: four seconds later
    // there is still no board.
    Play("tap FriendlyMatchPopup/confirm"); // in the countdown
    ExpectPlayerLeft(PlayUntilBenHears());
    PlayFor(4);
    EXPECT_FALSE(Board());
}

TEST_F(OnlineDuelsTest, WhoLeavesTheBoardLosesAndLeavesTheVictoryToTheOther) {
    Begin();
    // A streak of 3 to begin with, so that the 0 at the end shows a reset and not just the initial
    // value.
    Duellist().WinStreak = 3;
    // Results are kept per friend, so Ben has to be one before the duel for the loss to be
    // counted.
    Service<FriendsManager>().AddCustomFriendId("7");
    Meet();
    WaitForBoard();
    // Escape alone leaves nothing. It asks first, and the confirmation gives up the match.
    Play("frames 60\nkey Escape\ntap ConfirmationPopup/confirm");
    const Notification news = PlayUntilBenHears();
    EXPECT_TRUE(news.match_finished_notification().opponent_left());
    EXPECT_EQ(news.match_finished_notification().winner_user_id(), 7);
    WaitForLobby();
    EXPECT_EQ(Duellist().WinStreak, 0);
    EXPECT_EQ(Service<FriendsManager>().Friends().at(0).Losses, 1) << "as Ben's list has a victory";
}

TEST_F(OnlineDuelsTest, WhoClosesTheGameInADuelHasLostIt) {
    // Quitting and restarting are separate signals, and the loss has to be recorded on both.
    const std::vector<std::function<void()>> waysOut{
        [] { Engine::Application::Current().quitting.Raise(); },
        [] { Service<AppEvents::IRestarter>().RestartGame(); },
    };
    Begin();
    Service<FriendsManager>().AddCustomFriendId("7");
    // The counter is raised inside the last check of the loop, so the check of GameCount must stay
    // before it. The rounds expect 6 games with 1 loss, then 7 with 2.
    for (int losses = 1; const auto& leave : waysOut) {
        ben.Open();
        Meet();
        WaitForBoard();
        leave();
        // The game is ended and begun anew, so the checks read what was saved. A loss noted just
        // in memory would be gone by then.
        End(); // nothing is saved any more
        Begin();
        EXPECT_EQ(Duellist().GameCount, 5 + losses);
        EXPECT_EQ(Service<FriendsManager>().Friends().at(0).Losses, losses++) << "as Ben's list has a victory";
    }
}

/// Three words across and three down, without a letter of their own.
TEST_F(OnlineDuelsTest, AWordOfCrossingsBelongsToWhoeverWroteItsLastLetter) {
    // The board is put into the server's table before the game starts. Across it reads BAG, OWE,
    // TEN and down BOT, AWE, GEN, so the three rows fill all nine cells and the columns complete
    // themselves.
    server.Value(std::string("REPLACE INTO sections VALUES ('master', '") + kTable + R"(', 'multiplayer',
        '[{"level_id": 1, "data": {"letters": ["B", "A", "G"],
            "board": [["B", "A", "G"], ["O", "W", "E"], ["T", "E", "N"]]}}]'))");
    Begin();
    const std::string match = Meet();
    WaitForBoard();
    PlayFor(1.5);
    Swipe("BAG");
    for (const char* word : {"OWE", "TEN"})
        ben.Claim(match, word);
    // No open words are left once Ben's two rows have landed, although nobody has swiped a column.
    PlayUntil([] { return Board()->Board().OpenWords().empty(); });
    ben.Claim(match, "GEN");         // his letters have landed later in his game
    Play("wait EndOfMatch/collect"); // nobody else claims the other two
    // The player has BAG and the two columns that nobody else claims, Ben has OWE, TEN and GEN:
    // three words of three letters each.
    EXPECT_EQ(Scores(), (std::array{3 * 3, 3 * 3}));
}

TEST_F(OnlineDuelsTest, NobodyIsMatchedWhoIsAway) {
    Begin();
    Play("tap random\nwait FriendlyMatchPopup\nframes 60");
    // Ben joins the same table while the search is paused. Even after five seconds the server must
    // not have paired him, or he would wait for somebody who isn't there.
    WhileAway([&] {
        EXPECT_EQ(ben.Join(kTable), "ok");
        Engine::Clock::Current().PassOutsideFrames(5);
        EXPECT_EQ(ben.NextEvents(0.2), std::vector<int>());
    });
    // The search goes on after the return without a tap and now finds Ben. He leaves at once, and
    // the board comes all the same.
    ben.Leave(Started());
    WaitForBoard();
}

TEST_F(OnlineDuelsTest, WhoGoesAwayInTheCountdownSearchesAnewAfterIt) {
    Begin();
    Meet();
    // The popup's match has its Server set once the match is made but before the board is there,
    // which is how these tests recognise the countdown.
    PlayUntil([] { return Popup()->Match()->Server != nullptr; });
    // In the countdown an opponent is already waiting, so going away gives the match up and Ben is
    // told.
    WhileAway([&] { ExpectPlayerLeft(ben.Next()); });
    // Nothing is tapped in the game after the return. That Ben is matched again shows that the
    // search restarted by itself.
    EXPECT_EQ(ben.Join(kTable), "ok");
    ben.Leave(Started());
    WaitForBoard();
}

TEST_F(OnlineDuelsTest, AFriendIsAskedAgainWhenThePlayerComesBack) {
    Begin();
    const auto opponent = std::make_shared<SocialData>();
    opponent->Id = "7";
    Service<FriendlyMatchManager>().SendMatchRequest(opponent, "test");
    const std::string own = PlayUntilBenHears().friendly_match_received_notification().request_id();
    PlayFor(0.5);
    // Ben can't be left with a challenge from somebody who is away, so it is withdrawn under the
    // id he was given.
    WhileAway([&] { EXPECT_EQ(ben.Next().friendly_match_canceled_notification().request_id(), own); });
    // The return sends the challenge once more. Ben must answer with the id of this message, as
    // the former challenge is cancelled.
    const std::string again = PlayUntilBenHears().friendly_match_received_notification().request_id();
    EXPECT_EQ(ben.Reply<Friendly::AcceptMatchRequest>("AcceptFriendlyMatch", again), "ok");
    PlayUntil([] { return Popup()->Match()->Server != nullptr; });
    EXPECT_TRUE(ben.Next().has_friendly_match_accepted_notification());
    EXPECT_TRUE(ben.Next().has_match_started_notification());
    // Once the challenge is accepted, going away isn't followed by another request. The match is
    // off and the player reads why.
    WhileAway([&] { ExpectPlayerLeft(ben.Next()); }); // in the countdown
    Play("wait FriendlyMatchErrorPopup/confirm\nexpect \"" + Localized("popup_error_title_opponent_away") +
         "\"\ntap FriendlyMatchErrorPopup/confirm\ngone FriendlyMatchPopup");

    ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    Play("tap friendly_match\nwait FriendlyMatchPopup/confirm");
    // The other direction: Ben's challenge stays open while the player is away and can still be
    // accepted afterwards.
    WhileAway([] {});
    Play("frames 30\ntap FriendlyMatchPopup/confirm"); // nothing could begin without this
    WaitForBoard();
}

TEST_F(OnlineDuelsTest, AChallengeThatEndsInTheCountdownIsNoDuel) {
    GivePlayer(R"({"resources": {"trophies": 1000}})");
    SaveGivenPlayer();
    Begin();
    // The points start at a known 1000, so that the stake taken in the countdown and its return
    // can both be seen.
    Duellist().MatchMakingPoints = 1000;
    const ExpectedLog log("NiceErrorPopup");
    const auto opponent = std::make_shared<SocialData>();
    opponent->Id = "7";
    // The loop variable is a std::string and not a char pointer, since two of these words are
    // appended to a text key below.
    for (const std::string ending : {"declined", "cancelled", "by a broken line"}) {
        SCOPED_TRACE(ending);
        std::string challenge;
        // Ben makes the same cancelling call in both cases, but its meaning depends on who asked:
        // it declines the player's challenge, or withdraws his own.
        if (ending == "declined") {
            Service<FriendlyMatchManager>().SendMatchRequest(opponent, "test");
            challenge = PlayUntilBenHears().friendly_match_received_notification().request_id();
            PlayFor(0.5);
            EXPECT_EQ(ben.Reply<Friendly::AcceptMatchRequest>("AcceptFriendlyMatch", challenge), "ok");
        } else {
            challenge = ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
            Play("tap friendly_match\nwait FriendlyMatchPopup/confirm\ntap FriendlyMatchPopup/confirm");
        }
        PlayUntil([] { return Popup()->Match()->Server != nullptr; });
        // The points are lowered as soon as the match is made, so each ending before the board has
        // to give them back.
        EXPECT_LT(Duellist().MatchMakingPoints, 1000);
        if (ending != "by a broken line") {
            ben.Reply<Friendly::CancelMatchRequest>("CancelFriendlyMatch", challenge);
            Play("wait FriendlyMatchErrorPopup/confirm\nexpect \"" + Localized("popup_error_title_opponent_" + ending) +
                 "\"\ntap FriendlyMatchErrorPopup/confirm");
        } else {
            // This ending must be the last of the three, because the server isn't started again
            // afterwards.
            server.Kill();
            Play("wait NiceErrorPopup/confirm");
        }
        EXPECT_FALSE(Board());
        // No duel took place: the count stays at its initial 5 and the points are 1000 again.
        EXPECT_EQ(Duellist().GameCount, 5);
        EXPECT_EQ(Duellist().MatchMakingPoints, 1000);
    }
}

TEST_F(OnlineDuelsTest, TheWordsOfAFriendsLanguageAreExplainedInIt) {
    const std::string spanish = "language_spanish_v3";
    // The levels are also stored under the Spanish table's name, before the game begins, so that a
    // match at that table has a board.
    server.Value("REPLACE INTO sections VALUES ('master', '" + spanish + "', 'multiplayer', '" + kLevels + "')");
    Begin();
    ben.Challenge(Service<IPlayerData>().IdAsULong(), spanish);
    Play("tap friendly_match\nwait FriendlyMatchPopup/confirm\ntap FriendlyMatchPopup/confirm");
    WaitForBoard();
    PlayFor(1.5);
    // A set, so that repeated loads from one dictionary count once, while a load in another
    // language would show up as a second entry.
    std::set<std::string> asked;
    Service<IGameDictionary>().OnWordLoadSuccess.Add(
        [&](const std::string& dictionary, const DictionaryWordData&) { asked.insert(dictionary); });
    Board()->DefinitionPowerUp();
    PlayUntil([&] { return !asked.empty(); });
    EXPECT_EQ(asked, std::set<std::string>{"es"});
}

TEST_F(OnlineDuelsTest, ABotGoesOnForWhoeverLeavesInTheCountdown) {
    // Ben gets his name on the server before the match, so that there is something for the bot to
    // take over.
    others.Sync(ben.Self(), R"({"name": "Ben"})");
    Begin();
    const std::string match = Meet();
    PlayUntil([] { return Popup()->Match()->Server != nullptr; });
    ben.Leave(match);
    WaitForBoard();
    // The cast is unchecked. It holds because the board was opened by a duel, whose game mode is
    // this manager.
    const auto& played = *static_cast<MultiplayerGameManager&>(Board()->Board().GameMode()).Match();
    EXPECT_TRUE(played.IsBot());
    // The bot takes the place of the opponent without a change the player could see: the name
    // stays Ben's.
    EXPECT_EQ(played.OpponentData->Name, "Ben");
}

TEST_F(OnlineDuelsTest, ALonePlayerIsOnABotsBoardWithinNineSeconds) {
    Launch();
    // Ben must be off the line, so that the search finds no person.
    ben.Close();
    OpenLobby();
    Play("tap random");
    // The nine seconds are measured on the engine's clock, from the tap to the board.
    const double begin = Engine::Clock::Current().Time();
    WaitForBoard();
    EXPECT_LT(Engine::Clock::Current().Time() - begin, 9);
}

TEST_F(OnlineDuelsTest, AChallengeLeadsToAMatchOrToAnAnswer) {
    Begin();
    const std::uint64_t ann = Service<IPlayerData>().IdAsULong();
    EXPECT_NE(ben.Challenge(ann, kTable), "rpc_error");
    // The second button declines, and Ben must hear of that rather than wait for an answer.
    Play("tap friendly_match\nwait FriendlyMatchPopup/confirm\ntap FriendlyMatchPopup/second"); // "not now"
    EXPECT_TRUE(PlayUntilBenHears().has_friendly_match_declined_notification());

    EXPECT_NE(ben.Challenge(ann, kTable), "rpc_error");
    Play("tap friendly_match\nwait FriendlyMatchPopup/confirm\ntap FriendlyMatchPopup/confirm");
    EXPECT_TRUE(PlayUntilBenHears().has_friendly_match_accepted_notification());
    // Ben's events come in order: first that the challenge was accepted, then the start, from
    // which the match id is taken.
    const std::string match = Started();
    WaitForBoard();
    ben.Leave(match);
    // Ben's leaving ends the match, and its last popup offers both steps tested next: befriending
    // adds him to the list, and the rematch reaches him as an ordinary challenge.
    Play("wait ConfirmationPopup/confirm\ntap ConfirmationPopup/confirm\nwait EndOfMatch/rematch\ntap "
         "EndOfMatch/befriend\n"
         "tap EndOfMatch/rematch");
    const auto challenge = PlayUntilBenHears().friendly_match_received_notification();
    EXPECT_EQ(challenge.opponent().id(), ann);
    EXPECT_TRUE(Service<FriendsManager>().IsCustomFriend("7"));
    EXPECT_EQ(ben.Reply<Friendly::DeclineMatchRequest>("DeclineFriendlyMatch", challenge.request_id()), "ok");
    Play("wait FriendlyMatchErrorPopup/confirm\ntap FriendlyMatchErrorPopup/confirm");
    WaitForLobby();

    Play("tap MultiplayerLobby/friends\nwait play\ntap play\nwait FriendlyMatchPopup/confirm");
    const std::string again = PlayUntilBenHears().friendly_match_received_notification().request_id();
    // While the player's own challenge is waiting, the confirm button withdraws it. Withdrawing it
    // oneself is no error, so no error popup may follow.
    Play("tap FriendlyMatchPopup/confirm"); // the player thinks better of it
    EXPECT_EQ(PlayUntilBenHears().friendly_match_canceled_notification().request_id(), again);
    EXPECT_FALSE(IsShown("FriendlyMatchErrorPopup"));

    // The request is held back, so the player withdraws a challenge whose id the game doesn't have
    // yet.
    server.SetFaults(R"([{"method": "RequestFriendlyMatch", "held": true}])");
    Play("tap play\nwait FriendlyMatchPopup/confirm\ntap FriendlyMatchPopup/confirm"); // before the server has answered
    // New faults replace the held one, which lets the waiting request through and drops the next.
    // Ben gets the late challenge and then its withdrawal under the same id, so the game has
    // remembered the player's decision until the answer came.
    server.SetFaults(R"([{"method": "RequestFriendlyMatch", "drop": true}])");
    const std::string late = PlayUntilBenHears().friendly_match_received_notification().request_id();
    EXPECT_EQ(PlayUntilBenHears().friendly_match_canceled_notification().request_id(), late);
    const ExpectedLog log("NiceErrorPopup");
    // This request is dropped, which ends in the general error popup. The challenge popup must not
    // stay behind it.
    Play("tap play\nwait NiceErrorPopup/confirm\ntap NiceErrorPopup/confirm");
    EXPECT_FALSE(IsShown("FriendlyMatchPopup"));
}

TEST_F(OnlineDuelsTest, AChallengeThatEndsDuringTheSearchLeavesItAlone) {
    Begin();
    const std::string challenge = ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    // The banner is left alone and a search for anybody is started while it is open.
    Play("wait friendly_match\ntap random\nwait FriendlyMatchPopup");
    ben.Reply<Friendly::CancelMatchRequest>("CancelFriendlyMatch", challenge);
    Play("gone friendly_match");
    PlayFor(1);
    // The player is busy with something else, so the withdrawn challenge goes without a message,
    // and the search popup is still there to be closed by hand.
    EXPECT_FALSE(IsShown("FriendlyMatchErrorPopup"));
    Play("tap FriendlyMatchPopup/confirm\ngone FriendlyMatchPopup");
}

TEST_F(OnlineDuelsTest, NobodysBannerOutlivesTheStartOfAMatchWithSomebodyElse) {
    Begin();
    Duelist cid(others, 8);
    cid.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    Play("wait friendly_match");
    Meet();
    WaitForBoard();
    PlayFor(1);
    EXPECT_FALSE(IsShown("friendly_match"));
    // The third player isn't left waiting: the start of the match with Ben answers that open
    // challenge as busy.
    EXPECT_TRUE(cid.Next().has_friendly_opponent_busy_notification());
}

TEST_F(OnlineDuelsTest, AFriendsChallengeTakesThePlaceOfThePlayersOwn) {
    Begin();
    Duelist cid(others, 8);
    ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    Play("wait friendly_match");
    const auto opponent = std::make_shared<SocialData>();
    opponent->Id = "8";
    // Now two challenges are open at once, Ben's to the player and the player's to number 8.
    Service<FriendlyMatchManager>().SendMatchRequest(opponent, "test");
    Play("wait FriendlyMatchPopup/confirm\nframes 30");
    EXPECT_TRUE(cid.Next().has_friendly_match_received_notification());
    Play("tap friendly_match\nwait FriendlyMatchPopup/two/confirm\ntap FriendlyMatchPopup/two/confirm");
    // Accepting Ben's withdraws the player's own, or number 8 could still accept a match the
    // player can't join.
    EXPECT_TRUE(cid.Next().has_friendly_match_canceled_notification());
    WaitForBoard();
}

TEST_F(OnlineDuelsTest, NobodyLeavesALevelForAChallengeThatIsOver) {
    Begin();
    // With Ben off the line the duel is against a bot, and the player has a level that could be
    // left for a challenge.
    ben.Close();
    Play("tap random"); // only a bot is there
    WaitForBoard();
    ben.Open();
    const std::string challenge = ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    // Tapping the banner during a level asks for a confirmation first, and this question stays
    // open through the steps below.
    Play("tap friendly_match\nwait ConfirmationPopup/confirm");
    ben.Reply<Friendly::CancelMatchRequest>("CancelFriendlyMatch", challenge);
    Play("gone friendly_match");
    // A second challenge arrives while the question still concerns Ben's. Confirming must not
    // accept the new one by mistake: the level goes on and the new banner remains for its own
    // answer.
    Duelist cid(others, 8);
    cid.Challenge(Service<IPlayerData>().IdAsULong(), kTable); // about whom nobody was asked
    Play("wait friendly_match\ntap ConfirmationPopup/confirm\nwait FriendlyMatchErrorPopup/confirm");
    PlayFor(1);
    EXPECT_TRUE(Board());
    EXPECT_TRUE(IsShown("friendly_match"));
}

TEST_F(OnlineDuelsTest, WhoHasNoDuelsYetIsNotChallenged) {
    GivePlayerAtLevel(20);
    SaveGivenPlayer();
    Launch();
    ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    // The game answers by itself, without showing the player anything, so that the challenger
    // doesn't wait for somebody who can't play yet.
    EXPECT_TRUE(PlayUntilBenHears().has_friendly_opponent_busy_notification());
    PlayFor(1);
    EXPECT_FALSE(IsShown("friendly_match"));
}

TEST_F(OnlineDuelsTest, AChallengeThatAnotherServerHasForgottenSaysSoWhenItIsAccepted) {
    Begin();
    ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    Play("tap friendly_match\nwait FriendlyMatchPopup/confirm");
    EXPECT_EQ(Popup()->OpenedSource(), "MultiplayerLobby");
    // The new server knows nothing of the challenge, yet the popup stays open. The player learns
    // of it when accepting, and both popups must not be left waiting for a start.
    ReplaceServer();
    Play("tap FriendlyMatchPopup/confirm\nwait FriendlyMatchErrorPopup/confirm\ngone FriendlyMatchPopup");
}

TEST_F(OnlineDuelsTest, AnOpenChallengeIsPlayedThoughANewStreamCouldNotTellOfIt) {
    Begin();
    ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    Play("tap friendly_match\nwait FriendlyMatchPopup/confirm");
    // The fault is used up after one call, so just the next question about pending challenges
    // fails.
    server.SetFaults(R"([{"method": "PendingFriendlyMatches", "times": 1, "error": {"unavailableError": {}}}])");
    // The event is raised by hand to act as a newly opened stream, while the real one stays open.
    Service<MultiplayerService>().ServiceStarted();
    PlayFor(1);
    // A failed question isn't an empty answer: the challenge counts as open and can still be
    // accepted.
    Play("tap FriendlyMatchPopup/confirm");
    WaitForBoard();
}

TEST_F(OnlineDuelsTest, ABannerStaysThoughANewStreamCouldNotTellOfItsChallenge) {
    Begin();
    ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    Play("wait friendly_match");
    // The same failure as with an open popup, but here the challenge is still a banner, which must
    // also survive it.
    server.SetFaults(R"([{"method": "PendingFriendlyMatches", "times": 1, "error": {"unavailableError": {}}}])");
    Service<MultiplayerService>().ServiceStarted();
    PlayFor(1.5);
    Play("tap friendly_match\nwait FriendlyMatchPopup/confirm");
}

TEST_F(OnlineDuelsTest, ADeclinedChallengeThatANewStreamHasToldAgainDoesNotComeBack) {
    Begin();
    ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    Play("tap friendly_match\nwait FriendlyMatchPopup/confirm");
    server.SetFaults(R"([{"method": "PendingFriendlyMatches", "times": 1, "error": {"unavailableError": {}}}])");
    // The first round uses up the fault. The second gets its answer, which names the challenge
    // whose popup is already open.
    for (int attempt = 0; attempt < 2; ++attempt) {
        Service<MultiplayerService>().ServiceStarted();
        PlayFor(1);
    }
    Play("tap FriendlyMatchPopup/second\ngone FriendlyMatchPopup");
    EXPECT_TRUE(PlayUntilBenHears().has_friendly_match_declined_notification());
    // Had the repeated news been queued as a second challenge, its banner would appear in this
    // second.
    PlayFor(1);
    EXPECT_FALSE(IsShown("friendly_match"));
}

TEST_F(OnlineDuelsTest, WhoLeavesBeforeTheBoardEndsTheSearchWithoutABot) {
    Begin();
    Notification left;
    // Asking for the mutable field is enough to mark it as present in the message, though nothing
    // is written into it.
    left.mutable_competitive_player_left_notification();
    Play("tap random\nwait FriendlyMatchPopup\nframes 60");
    // The notification is raised inside the game, without the server, once during the search and
    // once in the countdown below.
    Service<MultiplayerService>().NotificationReceived(left);
    Play("gone FriendlyMatchPopup");

    Meet();
    PlayUntil([] { return Popup()->Match()->Server != nullptr; });
    Service<MultiplayerService>().NotificationReceived(left);
    Play("gone FriendlyMatchPopup");
    // Six seconds are given to a bot that might take over, as one does when it is the opponent who
    // leaves.
    PlayFor(6);
    EXPECT_FALSE(Board());
}

TEST_F(OnlineDuelsTest, AChallengeCanBeTurnedDownAsBusy) {
    Begin();
    ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    Play("wait friendly_match");
    // Busy is an answer of its own, different from declining, and it removes the banner as well.
    Service<FriendlyMatchManager>().BusyMatchRequest();
    EXPECT_TRUE(PlayUntilBenHears().has_friendly_opponent_busy_notification());
    Play("gone friendly_match");

    // With duels switched off, the same answer goes out without a call from the test.
    Service<MultiplayerModel>().Active = false;
    ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    EXPECT_TRUE(PlayUntilBenHears().has_friendly_opponent_busy_notification()) << "there are no duels at the moment";
}

TEST_F(OnlineDuelsTest, ADoubleTapOnAcceptDoesNotCancelTheMatch) {
    Begin();
    ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    Play("tap friendly_match\nwait FriendlyMatchPopup/confirm\nframes 30");
    // The place is worked out once, while the button is there, and used for both taps. The second
    // comes ten frames later and so lands on whatever is at that spot after accepting.
    const std::string tapLow = TapStep(CentreOf(*FindByPath("FriendlyMatchPopup/two/confirm").at(0)) - Vector2{0, 50});
    Play(tapLow + "frames 10\n" + tapLow);
    PlayFor(5);
    EXPECT_TRUE(Board());
}

TEST_F(OnlineDuelsTest, WhoseFirstDuelIsAFriendsChallengeIsTaughtAtTheNextVisit) {
    // The multiplayer tutorial is listed as finished, but the history of tutorial popups is empty,
    // so the lobby's own lesson is still due.
    GivePlayer(R"({"tutorial_popups_history": null, "tutorial": {"finished_tutorials": ["saga_map_tutorial",
        "shop_tutorial", "event_screen_tutorial", "vanity_tutorial", "collections_tutorial", "multiplayer_tutorial",
        "piggy_bank_tutorial", "social_screen_tutorial"]}})");
    SaveGivenPlayer();
    Launch();
    ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable);
    Play("tap friendly_match\nwait FriendlyMatchPopup/confirm");
    PlayFor(2); // the lesson would come by now
    // The challenge is answered and the lobby left without the lesson, which must then not count
    // as seen.
    Play("tap FriendlyMatchPopup/second\ngone FriendlyMatchPopup\ntap MultiplayerLobby/back\ngone MultiplayerLobby");
    // The next visit has no challenge over it, so the lesson can come.
    PushAlone(MultiplayerLobbyController::kTemplate);
    Play("wait PopupTutorialMultiplayerVariant");
}

TEST_F(OnlineDuelsTest, OfManyWithdrawnChallengesThePlayerReadsOfOneAtATime) {
    Begin();
    // The inner call runs first and returns the id that the outer one withdraws, so five
    // challenges come and go in quick succession.
    for (int i = 0; i < 5; ++i)
        ben.Reply<Friendly::CancelMatchRequest>("CancelFriendlyMatch",
                                                ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable));
    Play("wait FriendlyMatchErrorPopup/confirm");
    PlayFor(2);
    Play("tap FriendlyMatchErrorPopup/confirm");
    WaitForLobby();
    PlayFor(1);
    // One tap was enough. The other withdrawals must not be queued behind the first popup.
    EXPECT_FALSE(IsShown("FriendlyMatchErrorPopup"));

    ben.Reply<Friendly::CancelMatchRequest>("CancelFriendlyMatch",
                                            ben.Challenge(Service<IPlayerData>().IdAsULong(), kTable));
    // A later withdrawal is reported again, so the silence covers just those that arrived
    // together.
    Play("wait FriendlyMatchErrorPopup/confirm");
}

TEST_F(OnlineDuelsTest, ABlockedPlayerIsNeitherHeardNorMetUntilTheyAreFreed) {
    others.Sync(ben.Self(), R"({"name": "Ben"})");
    Begin();
    // The number of blocks is read from the server's table, since the game's own list can be ahead
    // of it.
    const auto blocks = [this] { return server.Value("SELECT count(*) FROM blocks"); };
    const std::uint64_t ann = Service<IPlayerData>().IdAsULong();
    const std::string challenge = ben.Challenge(ann, kTable);
    Play("wait friendly_match");
    Service<FriendsManager>().BlockUserId("7", "friends_list");
    Play("gone friendly_match");
    // The withdrawal belongs to a challenge that has been hidden by the block, so it mustn't bring
    // a message either.
    ben.Reply<Friendly::CancelMatchRequest>("CancelFriendlyMatch", challenge);
    PlayFor(1);
    EXPECT_FALSE(IsShown("FriendlyMatchErrorPopup"));
    Service<FriendsManager>().UnBlockUserId("7");
    // The server must have lifted the block before Ben tries again, or his challenge would be
    // turned away.
    PlayUntil([&] { return blocks() == "0"; });
    ben.Challenge(ann, kTable);
    Play("tap friendly_match\nwait FriendlyMatchPopup/block\ntap FriendlyMatchPopup/block");
    // This time the block comes from the challenge popup. Once the server has it, Ben is told that
    // the player is busy and no banner appears.
    PlayUntil([&] { return blocks() == "1"; });
    ben.Challenge(ann, kTable);
    EXPECT_TRUE(PlayUntilBenHears().has_friendly_opponent_busy_notification());
    EXPECT_FALSE(IsShown("friendly_match"));

    Play("tap MultiplayerLobby/friends\nwait blocked\ntap blocked\nwait BlockList/unblock");
    EXPECT_EQ(TextOf("BlockList/name"), "Ben");
    Play("tap BlockList/unblock");
    // Both sides are awaited: the server has dropped the block and the row has left the list.
    PlayUntil([&] { return blocks() == "0" && !IsShown("BlockList/unblock"); });
    // A player who is freed is listed as a friend, though Ben wasn't added by hand here.
    EXPECT_TRUE(Service<FriendsManager>().IsCustomFriend("7"));
}

TEST_F(OnlineDuelsTest, ADoubleClickFreesOneBlockedPlayerAlsoWhileTheServerIsAway) {
    others.NewPlayer(8);
    Launch();
    for (const char* id : {"7", "8"})
        Service<FriendsManager>().BlockUserId(id, "friends_list");
    PushPopup(BlockListViewController::kTemplate);
    Play("wait BlockList/unblock\nframes 30");
    // One step for both taps, taken from the first row's button. If the next row moved up between
    // them, the second tap would free that player too.
    const std::string tap = TapStep(CentreOf(*Engine::FindByPath("BlockList/unblock").at(0)));
    // The names of the players can't be fetched, yet freeing one has to work and the other row has
    // to stay.
    server.SetFaults(R"([{"method": "LinkMapping", "error": {"unavailableError": {}}}])");
    Play(tap + "frames 8\n" + tap + "frames 60");
    EXPECT_EQ(Service<FriendsManager>().BlockedUserIds().size(), 1u);
    // Rows that are switched off can also be found by path, so just the active ones are counted.
    EXPECT_EQ(std::ranges::count_if(Engine::FindByPath("BlockList/unblock"),
                                    [](const auto* row) { return row->IsActiveInHierarchy(); }),
              1);
}

/// The press on the button takes the keyboard from the search field.
TEST_F(OnlineDuelsTest, InALongListTheTappedPlayerIsFreedWhileTheSearchIsInUse) {
    Launch();
    // Fourteen players, numbers 11 to 24, make the list long enough to be scrolled.
    for (int id = 11; id < 25; ++id) {
        others.NewPlayer(id);
        Service<FriendsManager>().BlockUserId(std::to_string(id), "friends_list");
    }
    PushPopup(BlockListViewController::kTemplate);
    Play("wait BlockList/unblock\nframes 30\ntap BlockList/search\nscroll BlockList/list -50\nframes 60");
    const auto rows = World::Current().FindComponents<BlockListCellController>();
    // The lowest row in use is taken. Rows that are switched off count as 1e9 high, so they lose
    // against the others.
    const auto* last = *std::ranges::min_element(
        rows, {}, [](const auto* row) { return row->IsActiveAndEnabled() ? row->GetTransform().Position().y : 1e9f; });
    // After scrolling the test can't tell in advance who is in that row, so the id is read from
    // the row itself.
    const std::string id = last->Object().Find("id")->Get<Text>()->GetText();
    Play(TapStep(CentreOf(*last->Object().Find("unblock"))) + "frames 30");
    EXPECT_FALSE(Service<FriendsManager>().IsBlocked(id));
    // One of the fourteen is gone, and it is the one that was tapped.
    EXPECT_EQ(Service<FriendsManager>().BlockedUserIds().size(), 13);
}

TEST_F(OnlineDuelsTest, TheListOfFriendsShowsNoTitleBeforeItsRowsAndStaysWhereItIs) {
    Begin();
    for (int id = 11; id < 25; ++id) {
        others.Sync(others.NewPlayer(id), R"({"name": "Ann"})");
        Service<FriendsManager>().AddCustomFriendId(std::to_string(id));
    }
    // While the answer about who is online is held back, the rows can't be put into groups, and a
    // title without rows must not show.
    server.SetFaults(R"([{"method": "UsersStatus", "held": true}])");
    Play("tap MultiplayerLobby/friends\nwait MultiplayerFriends/list\nframes 20");
    EXPECT_FALSE(IsShown("MultiplayerFriends/heading"));
    server.SetFaults("[]");
    // The list is scrolled until its first title is out of sight, so the title serves as a sign of
    // the position.
    Play("wait MultiplayerFriends/heading\nframes 30\nscroll MultiplayerFriends/list -50\nframes 60");
    EXPECT_FALSE(IsShown("MultiplayerFriends/heading"));
    // Removing a friend changes the rows. If the list were to jump to its top for that, the title
    // would be visible again.
    Service<FriendsManager>().RemoveCustomFriend("12", "test");
    PlayFor(3);
    EXPECT_FALSE(IsShown("MultiplayerFriends/heading")) << "it is at its top again";
}

/// Ann and Ben are in the same Local Circle.
TEST_F(OnlineDuelsTest, AFriendWhoSignsInLaterIsListedUntilBlockedAndAgainWhenFreed) {
    others.Sync(ben.Self(), R"({"name": "Ben"})");
    Begin();
    Service<LocalCircle>().CreateAccount("Ann").Forget();
    PlayUntil([] { return Service<LocalCircle>().IsSignedIn(); });
    Service<Facebook::IFacebook>().Login({}, true);
    // One link on the server is the player's own. Waiting for it makes sure that Ben is the one
    // who signs in later.
    PlayUntil([this] { return server.Value("SELECT count(*) FROM links") == "1"; });
    JoinCircle(ben.Self(), "Ben");

    auto& friends = Service<FriendsManager>();
    int readings = 0;
    // Counting the readings makes it possible to wait for a new one below instead of looking at
    // the former list.
    friends.OnFacebookFriendsAdded.Add([&] { ++readings; });
    Play("tap MultiplayerLobby/friends\nwait MultiplayerFriends/play");
    friends.AddWin("7");
    const int before = readings;
    Play("key Escape\ngone MultiplayerFriends\ntap MultiplayerLobby/friends\nwait MultiplayerFriends/play");
    // The friends are read again when the list is reopened, and the victory noted before must
    // survive that.
    PlayUntil([&] { return readings > before; });
    EXPECT_EQ(friends.Friends().at(0).Wins, 1);

    // For a friend who comes from the linked account, the delete button offers a block, as the
    // next reading would bring back a friend who was merely removed. Freeing the player in the
    // block list shows the row again.
    Play("frames 30\ntap MultiplayerFriends/delete\nexpect \"" + Localized("duels.block_title") +
         "\"\n"
         "tap NeutralConfirmationAvatarPopup/confirm\ngone MultiplayerFriends/play\n"
         "tap blocked\nwait BlockList/unblock\ntap BlockList/unblock\nframes 30\nkey Escape\n"
         "wait MultiplayerFriends/play");
    EXPECT_TRUE(friends.IsFacebookFriend("7"));
}

TEST_F(OnlineDuelsTest, AFriendWhoHasDeletedTheAccountGivesNoAnswerAndGoes) {
    others.Sync(ben.Self(), R"({"name": "Ben"})");
    Begin();
    Service<FriendsManager>().AddCustomFriendId("7");
    Play("tap MultiplayerLobby/friends\nwait play");
    // Ben's account is deleted on the server without the game being told, so his row is still
    // there and can be tapped.
    cindral::User::Remove::Request remove;
    *remove.mutable_request_context() = ben.Self().BasicContext();
    EXPECT_EQ(others.Call(ben.Self(), "cindral.UserService/RemoveUser", remove).Outcome, "ok");
    Play("tap play\nwait FriendlyMatchErrorPopup/confirm");
    // A challenge to a deleted account ends with the same message as one to a busy player.
    EXPECT_TRUE(Showing("popup_error_title_opponent_busy"));
    // Afterwards the friend disappears from the list as well, without the player doing anything.
    PlayUntil([] { return !Service<FriendsManager>().HasFriends(); });
}

} // namespace
} // namespace Tests
