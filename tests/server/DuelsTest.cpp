/*
 * Plays duels between clients against a server with a tiny table of levels, and checks who meets,
 * who wins and what each side is told. The outcome of a request comes back at once, while news
 * arrives on each player's own stream and is read with Next in the order of sending; a piece left
 * unread would turn up in a later check. For most tests time moves only through Pass, so waits and
 * timeouts are exact. The last test needs real time and a second process.
 */
#include "tests/server/ServerTest.h"
#include "tests/support/Duelist.h"
#include "tests/support/OwnProcess.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"

#include "Lexmoor/Rpc/social_service.pb.h"

#include <csignal>
#include <future>

namespace Tests {
namespace {

using Match = MultiPlayer::Match;
using lexmoor::rpc::Social;

constexpr const char* kTable = "test_language";

/// One word across, one down: CAT and CAR, in both levels.
class DuelLevelsTest : public ServerTest {
protected:
    // Writes the levels straight into the store as the multiplayer section of two tables on the
    // live branch. Both levels have the same board, so the words are known whichever one a match
    // uses. Two tables are needed to show that players of different ones do not meet.
    explicit DuelLevelsTest(std::vector<std::string> options) : ServerTest(std::move(options)) {
        for (const char* table : {kTable, "other_language"})
            server.Value(std::string("REPLACE INTO sections VALUES ('master', '") + table + R"(', 'multiplayer', '[
                {"level_id": 1, "data": {"letters": ["C"], "board": [["C", "A", "T"], ["A", "", ""], ["R", "", ""]]}},
                {"level_id": 2, "data": {"letters": ["C"], "board": [["C", "A", "T"], ["A", "", ""], ["R", "", ""]]}}
            ]'))");
    }
};

/// Time stands still but for `Pass`.
class DuelsTest : public DuelLevelsTest {
protected:
    // FollowClock is called in the body because the clock is a member and does not exist before.
    DuelsTest() : DuelLevelsTest({"--wait-by-clock"}) { server.FollowClock(); }

    void Pass(double seconds) { _clock.PassOutsideFrames(seconds); }
    /// The id of the match that both are told of.
    std::string Meet(Duelist& one, Duelist& other) {
        EXPECT_EQ(one.Join(kTable), "ok");
        EXPECT_EQ(other.Join(kTable), "ok");
        // Pairs are made when time passes, not within Join, so both have to have joined by now.
        Pass(1);
        return Started(one, other);
    }
    // Takes one piece of news from each, so whatever was sent before the start has to be read
    // already. Both sides must be told of the same match, level and seed, with each other as the
    // opponent; otherwise they would play different boards.
    static std::string Started(Duelist& one, Duelist& other) {
        const Notification first = one.Next(), second = other.Next();
        const Match::Data &data = first.match_started_notification().match_data(),
                          &same = second.match_started_notification().match_data();
        EXPECT_EQ(data.opponent().id(), other.Self().UserId);
        EXPECT_EQ(same.opponent().id(), one.Self().UserId);
        EXPECT_EQ(data.level_model().payload(), same.level_model().payload());
        EXPECT_EQ(data.seed(), same.seed());
        EXPECT_EQ(data.match_id(), same.match_id());
        return data.match_id();
    }
    // Blocks in one direction only; the tests show that this is enough to keep the two apart.
    void Block(const Duelist& user, const Duelist& blocked) {
        Social::BlockUserRequest request;
        request.set_user_id(user.Self().UserId);
        request.set_blocked_user_id(blocked.Self().UserId);
        EXPECT_EQ(Call(user.Self(), "SocialService/BlockUser", request).Outcome, "ok");
    }

    // The numbers become the user ids, and the tests compare winners and opponents with them
    // directly.
    Duelist ann{*this, 1}, ben{*this, 2};

private:
    Engine::ManualClock _clock;
};

TEST_F(DuelsTest, TheFirstClaimWinsAWordAndTheScoresDecide) {
    const std::string match = Meet(ann, ben);
    Duelist cid(*this, 3);
    // A player who is not in the match, a word that is not on the board and an unknown match are
    // all refused.
    EXPECT_EQ(cid.Claim(match, "CAT"), "rpc_error");
    EXPECT_EQ(cid.Leave(match), "rpc_error");
    EXPECT_EQ(ann.Claim(match, "DOG"), "rpc_error");
    EXPECT_EQ(ann.Claim("no match", "CAT"), "rpc_error");

    // The client names its own extra points, so the server holds them between bounds: 5000 counts
    // as 100 and -7 as 0.
    EXPECT_EQ(ann.Claim(match, "CAT", 5000), "ok");
    // The claim comes too late but is no error, since ann's may not have reached ben yet. It is
    // not announced either, so the news after CAT is CAR.
    EXPECT_EQ(ben.Claim(match, "CAT"), "ok");
    EXPECT_EQ(ben.Claim(match, "CAR", -7), "ok");
    // With CAR the board is full and the match ends. Each has one word of three letters, and ann's
    // 100 extra points decide.
    for (Duelist* player : {&ann, &ben}) {
        const auto first = player->Next().word_resolved_notification(),
                   second = player->Next().word_resolved_notification();
        EXPECT_EQ(first.user_id(), 1);
        EXPECT_EQ(first.word(), "CAT");
        EXPECT_EQ(first.extra_points(), 100);
        EXPECT_EQ(second.user_id(), 2) << "a word is announced once";
        EXPECT_EQ(second.extra_points(), 0);
        const Notification end = player->Next();
        EXPECT_TRUE(end.has_match_finished_notification());
        EXPECT_EQ(end.match_finished_notification().winner_user_id(), 1);
        EXPECT_FALSE(end.match_finished_notification().opponent_left());
    }
    EXPECT_EQ(ann.Claim(match, "CAR"), "ok") << "it may have been on its way";
    EXPECT_EQ(ann.Leave(match), "ok");
    // What arrives after the end is accepted without a word to the opponent.
    EXPECT_EQ(ben.NextEvents(0.2), std::vector<int>());

    // Without extra points the two words are worth the same, and 0 as the winner's id stands for a
    // draw.
    const std::string rematch = Meet(ann, ben);
    ann.Claim(rematch, "CAT");
    ben.Claim(rematch, "CAR");
    // Skips the news of the two words.
    ben.Next(), ben.Next();
    EXPECT_EQ(ben.Next().match_finished_notification().winner_user_id(), 0) << "a draw";
}

TEST_F(DuelsTest, WhoeverLeavesLosesHoweverTheyDo) {
    const auto hasWon = [](Duelist& player) {
        const auto end = player.Next().match_finished_notification();
        return end.opponent_left() && end.winner_user_id() == player.Self().UserId;
    };
    const std::string match = Meet(ann, ben);
    EXPECT_EQ(ann.Leave(match), "ok");
    // Ann has left right after the start, so ben is told first that she never entered and then
    // that he has won.
    EXPECT_TRUE(ben.Next().has_competitive_player_left_before_enter_notification());
    EXPECT_TRUE(hasWon(ben));

    Meet(ann, ben);
    // After two seconds the match counts as entered, and the end is the first news.
    Pass(2);
    // Losing the stream counts as leaving, without any request.
    ann.Close();
    EXPECT_TRUE(hasWon(ben));

    ann.Open();
    Meet(ann, ben);
    Pass(2);
    // A login elsewhere takes the session from the first phone. Its stream ends with that reason,
    // and the match is lost with it.
    Device secondPhone = ben.Self();
    Login(secondPhone);
    EXPECT_EQ(ben.Ending(), "session_lost_error");
    EXPECT_TRUE(hasWon(ann));
}

TEST_F(DuelsTest, OnlyThoseWhoMayMeetDo) {
    Duelist cid(*this, 3);
    EXPECT_EQ(cid.Join("no_language"), "rpc_error");
    // Ann and ben may not meet and cid waits at another table, so all three wait in vain until the
    // 15 seconds are over.
    Block(ann, ben);
    EXPECT_EQ(ann.Join(kTable), "ok");
    EXPECT_EQ(ben.Join(kTable), "ok");
    EXPECT_EQ(cid.Join("other_language"), "ok");
    Pass(15);
    for (Duelist* player : {&ann, &ben, &cid})
        EXPECT_TRUE(player->Next().has_competitive_timeout_notification());

    EXPECT_EQ(ann.Join(kTable), "ok");
    // After leaving, ann must neither be paired with cid, whom she could meet, nor be told of a
    // timeout.
    EXPECT_EQ(ann.Ask<Competitive::LeaveRequest>("LeaveCompetitive").Outcome, "ok");
    Meet(cid, ben);
    EXPECT_EQ(ann.NextEvents(0), std::vector<int>());

    ben.Close();
    cid.Close();
    EXPECT_EQ(ben.Join(kTable), "rpc_error") << "nobody could tell ben of an opponent";
    EXPECT_EQ(ann.Join(kTable), "ok");
    // With nobody else listening the wait ends after two seconds instead of 15.
    Pass(2);
    EXPECT_TRUE(ann.Next().has_competitive_timeout_notification()) << "a lone player waits for nobody";
}

TEST_F(DuelsTest, AChallengeIsAcceptedByTheOneWhoGotIt) {
    // Nobody can challenge themselves, nor play a language without levels.
    EXPECT_EQ(ann.Challenge(1, kTable), "rpc_error");
    EXPECT_EQ(ann.Challenge(2, "no_language"), "rpc_error");

    Duelist cid(*this, 3);
    // The initializers run from left to right, so cid's challenge comes first, and the pending
    // list has to keep that order.
    const std::string fromCid = cid.Challenge(2, kTable), fromAnn = ann.Challenge(2, kTable);
    EXPECT_EQ(ben.Next().friendly_match_received_notification().opponent().id(), 3);
    EXPECT_EQ(ben.Next().friendly_match_received_notification().request_id(), fromAnn);
    const auto pending = ben.Ask<Friendly::PendingFriendlyMatchesRequest, Friendly::PendingFriendlyMatchesResponse>(
        "PendingFriendlyMatches");
    ASSERT_EQ(pending->pending_matches_size(), 2);
    EXPECT_EQ(pending->pending_matches(1).request_id(), fromAnn);

    // Neither the challenger nor a third player can answer for ben. The cast is allowed because
    // the players themselves are not const.
    for (const Duelist* stranger : {&ann, &cid}) {
        auto& other = const_cast<Duelist&>(*stranger);
        EXPECT_EQ(other.Reply<Friendly::AcceptMatchRequest>("AcceptFriendlyMatch", fromAnn), "rpc_error");
        EXPECT_EQ(other.Reply<Friendly::DeclineMatchRequest>("DeclineFriendlyMatch", fromAnn), "rpc_error");
    }
    EXPECT_EQ(cid.Reply<Friendly::CancelMatchRequest>("CancelFriendlyMatch", fromAnn), "rpc_error");

    EXPECT_EQ(ben.Reply<Friendly::AcceptMatchRequest>("AcceptFriendlyMatch", fromAnn), "ok");
    EXPECT_TRUE(ann.Next().has_friendly_match_accepted_notification());
    EXPECT_TRUE(ben.Next().has_friendly_match_accepted_notification());
    Started(ann, ben);
    // Accepting one challenge settles the others that ben has: their senders hear that he is busy.
    EXPECT_EQ(cid.Next().friendly_opponent_busy_notification().request_id(), fromCid) << "ben is taken";

    // The cancel crossed the start of the match, so it counts as leaving it.
    EXPECT_EQ(ann.Reply<Friendly::CancelMatchRequest>("CancelFriendlyMatch", fromAnn), "ok");
    EXPECT_TRUE(ben.Next().match_finished_notification().opponent_left()) << "it had begun";
    // An answer to a challenge that is over is no error; the sender learns from the news that it
    // was cancelled.
    EXPECT_EQ(ben.Reply<Friendly::AcceptMatchRequest>("AcceptFriendlyMatch", fromAnn), "ok");
    EXPECT_EQ(ben.Next().friendly_match_canceled_notification().request_id(), fromAnn) << "it is over";
}

TEST_F(DuelsTest, FriendsPlayInALanguageThatBothKnow) {
    const std::string english = "language_english_v3", german = "language_german_v3", spanish = "language_spanish_v3";
    // Each challenge asks for German. In the first case ben's German is at level 1, which does not
    // count as knowing it, and English is played, where the weaker one has level 5 against 4 in
    // Spanish. In the second, level 2 is enough to stay with German although both are far better
    // at Spanish. In the third no language is beyond level 1 for both, and German stays.
    const struct {
        const char *Challenger, *Challenged;
        std::string Played;
    } cases[] = {
        {R"({"de": {"level": 300}, "en": {"level": 9}, "es": {"level": 4}})",
         R"({"es": {"level": 300}, "en": {"level": 5}, "de": {"level": 1}})", english},
        {R"({"de": {"level": 300}, "es": {"level": 200}})", R"({"de": {"level": 2}, "es": {"level": 300}})", german},
        {R"({"de": {"level": 300}, "es": {"level": 1}})", R"({"es": {"level": 300}})", german},
    };
    for (const auto& pair : cases) {
        Sync(ann.Self(), std::string(R"({"language_progression": )") + pair.Challenger + "}");
        Sync(ben.Self(), std::string(R"({"language_progression": )") + pair.Challenged + "}");
        const std::string challenge = ann.Challenge(2, german);
        ben.Next();
        EXPECT_EQ(ben.Reply<Friendly::AcceptMatchRequest>("AcceptFriendlyMatch", challenge), "ok");
        // Skips the acceptance for both and ann's start of the match; ben's start is read next.
        ben.Next(), ann.Next(), ann.Next();
        const Match::Data match = ben.Next().match_started_notification().match_data();
        EXPECT_NE(match.level_model().payload().find("\"language\":\"" + pair.Played + "\""), std::string::npos)
            << pair.Played;
        ben.Leave(match.match_id());
        // Takes the end of the match off ann's stream, so that the next case begins with nothing
        // unread.
        ann.Next();
    }
}

TEST_F(DuelsTest, AChallengeEndsForBothSides) {
    // The request type cannot be deduced from the other arguments, and naming it for a templated
    // lambda would take an awkward call of operator(). The null pointer serves just to carry the
    // type.
    const auto reply = [&]<class Request>(Duelist& player, const char* method, const std::string& id, Request*) {
        EXPECT_EQ(player.Reply<Request>(method, id), "ok");
    };
    std::string id = ann.Challenge(2, kTable);
    ben.Next();
    reply(ben, "DeclineFriendlyMatch", id, static_cast<Friendly::DeclineMatchRequest*>(nullptr));
    EXPECT_EQ(ann.Next().friendly_match_declined_notification().request_id(), id);

    id = ann.Challenge(2, kTable);
    ben.Next();
    reply(ben, "BusyFriendlyMatch", id, static_cast<Friendly::BusyMatchRequest*>(nullptr));
    EXPECT_EQ(ann.Next().friendly_opponent_busy_notification().request_id(), id);

    id = ann.Challenge(2, kTable);
    ben.Next();
    reply(ann, "CancelFriendlyMatch", id, static_cast<Friendly::CancelMatchRequest*>(nullptr));
    EXPECT_EQ(ben.Next().friendly_match_canceled_notification().request_id(), id);
    // Answers to a challenge that is over, or to an empty id, are taken without error and without
    // news: the next thing ann reads is the timeout of a later challenge.
    reply(ben, "DeclineFriendlyMatch", id, static_cast<Friendly::DeclineMatchRequest*>(nullptr));
    reply(ann, "CancelFriendlyMatch", "", static_cast<Friendly::CancelMatchRequest*>(nullptr));

    id = ann.Challenge(2, kTable);
    ben.Next();
    // An unanswered challenge lasts 30 seconds. The two sides get different news, a timeout for
    // ann and a cancellation for ben.
    Pass(30);
    EXPECT_EQ(ann.Next().friendly_timeout_notification().request_id(), id);
    EXPECT_EQ(ben.Next().friendly_match_canceled_notification().request_id(), id);

    id = ann.Challenge(2, kTable);
    ben.Next();
    // A challenger whose stream is gone could not be told of the match, so the challenge is
    // withdrawn.
    ann.Close();
    EXPECT_EQ(ben.Next().friendly_match_canceled_notification().request_id(), id);
    ann.Open();

    // Ben is already looking for an opponent. Ann hears after a second that he is busy, and he
    // hears nothing of her: his next news is the timeout of his own search.
    ben.Join(kTable);
    id = ann.Challenge(2, kTable);
    Pass(1);
    EXPECT_EQ(ann.Next().friendly_opponent_busy_notification().request_id(), id) << "ben looks for somebody else";
    Pass(15);
    EXPECT_TRUE(ben.Next().has_competitive_timeout_notification());
    Block(ben, ann);
    // Ann gets the same answer as from a busy player, so she does not learn that she is blocked.
    id = ann.Challenge(2, kTable);
    Pass(1);
    EXPECT_EQ(ann.Next().friendly_opponent_busy_notification().request_id(), id) << "ben has blocked ann";
    EXPECT_EQ(ben.NextEvents(0), std::vector<int>());
}

TEST_F(DuelsTest, TwoWhoChallengeEachOtherPlay) {
    const std::string fromAnn = ann.Challenge(2, kTable);
    EXPECT_EQ(ben.Next().friendly_match_received_notification().request_id(), fromAnn);
    // Ben's challenge meets ann's open one and counts as accepting it, so both are told of the
    // acceptance under ann's id.
    EXPECT_NE(ben.Challenge(1, kTable), "rpc_error");
    Pass(1);
    for (Duelist* player : {&ann, &ben})
        EXPECT_EQ(player->Next().friendly_match_accepted_notification().request_id(), fromAnn);
    Started(ann, ben);
}

TEST_F(DuelsTest, AnAcceptanceIsTakenBackAlsoWhenItNeverArrived) {
    for (const bool hasArrived : {true, false}) {
        const std::string id = ann.Challenge(2, kTable);
        ben.Next();
        if (hasArrived) {
            EXPECT_EQ(ben.Reply<Friendly::AcceptMatchRequest>("AcceptFriendlyMatch", id), "ok");
            for (Duelist* player : {&ann, &ben})
                EXPECT_TRUE(player->Next().has_friendly_match_accepted_notification());
            Started(ann, ben);
        }
        // The client may have sent an acceptance without learning whether it arrived, and cancels
        // either way. If it did, the match ends as if ben had left it; if not, ann is told that he
        // declined.
        EXPECT_EQ(ben.Reply<Friendly::CancelMatchRequest>("CancelFriendlyMatch", id), "ok");
        const Notification news = ann.Next();
        EXPECT_TRUE(hasArrived ? news.match_finished_notification().opponent_left()
                               : news.has_friendly_match_declined_notification());
    }

    const std::string id = ann.Challenge(2, "other_language");
    ben.Next();
    // With the levels gone the acceptance fails, but ann has been told of it by then. Ben's cancel
    // therefore has to bring her the refusal, or she would wait for a match that does not start.
    server.Value("UPDATE sections SET data = '[]' WHERE file = 'other_language'");
    EXPECT_EQ(ben.Reply<Friendly::AcceptMatchRequest>("AcceptFriendlyMatch", id), "rpc_error");
    EXPECT_EQ(ben.Reply<Friendly::CancelMatchRequest>("CancelFriendlyMatch", id), "ok");
    EXPECT_TRUE(ann.Next().has_friendly_match_accepted_notification());
    EXPECT_TRUE(ann.Next().has_friendly_match_declined_notification());
}

TEST_F(DuelsTest, WhoHasDeletedTheAccountGivesNoAnswer) {
    std::string id = ann.Challenge(2, kTable);
    ben.Next();
    cindral::User::Remove::Request remove;
    *remove.mutable_request_context() = ben.Self().BasicContext();
    EXPECT_EQ(Call(ben.Self(), "cindral.UserService/RemoveUser", remove).Outcome, "ok");
    // The open challenge ends with the account. A new one to the missing player gets the same
    // answer, a second later.
    EXPECT_EQ(ann.Next().friendly_opponent_busy_notification().request_id(), id);
    id = ann.Challenge(2, kTable);
    Pass(1);
    EXPECT_EQ(ann.Next().friendly_opponent_busy_notification().request_id(), id);
}

class FrozenGameTest : public DuelLevelsTest {
protected:
    // Runs with the server's hurry option and no manual clock, as a stopped process has to be
    // noticed while real time goes by.
    FrozenGameTest() : DuelLevelsTest({"--hurry", "10"}) {}
};

TEST_F(FrozenGameTest, CountsAsGone) {
    // The test runs twice at once: this process starts another one with the order "freeze", and
    // that one finds the order and plays the second user.
    const bool isFrozen = OwnProcess::Order().has_value();
    std::future<int> frozen;
    if (!isFrozen)
        frozen = std::async(std::launch::async, [] { return OwnProcess::Run("freeze"); });
    Duelist player(*this, isFrozen ? 2 : 1);
    Notification news;
    // A lone wait may end in a timeout before the other process is up, so the player joins again
    // until a match starts.
    while (!news.has_match_started_notification()) { // the other may take a while to come
        EXPECT_EQ(player.Join(kTable), "ok");
        news = player.Next();
    }
    const auto note = server.Folder() / "frozen";
    if (isFrozen) {
        // The id has to be written before the stop, since a stopped process does nothing more. It
        // keeps its connections open, so the server cannot tell from a closed stream that the
        // player is gone.
        Engine::WriteWholeFile(note, std::to_string(getpid()));
        raise(SIGSTOP);
        return;
    }
    const auto end = player.Next(60).match_finished_notification();
    // Wakes the other process before its result is asked for, as get() would otherwise wait for a
    // process that stands still. Without a note the id is 0, which addresses the own process
    // group, where SIGCONT does nothing to what is running.
    kill(std::stoi(Engine::ReadWholeFile(note).value_or("0")), SIGCONT);
    EXPECT_TRUE(end.opponent_left());
    EXPECT_EQ(end.winner_user_id(), 1);
    EXPECT_EQ(frozen.get(), 0);
}

} // namespace
} // namespace Tests
