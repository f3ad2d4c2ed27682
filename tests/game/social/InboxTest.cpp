/*
 * Follows letters from sending through the server to their claim, with the game killed, offline or
 * unable to save on the way. A letter waits in the outbox of the player's document, goes out
 * through the command queue, becomes a row in the server's inbox table and returns as a message;
 * claiming it pays the player and clears the payload of that row. The tests without a server hand
 * message lists directly to the parser and look at kinds, popups and the history. That history
 * remembers which gifts were taken, so that a document from another device can be merged without
 * paying twice.
 */
#include "game/cosmetics/VanityManager.h"
#include "game/model/player/PlayerServices.h"
#include "game/social/inbox/InboxManager.h"
#include "game/social/inbox/InboxPopupController.h"
#include "tests/game/OnlineTest.h"
#include "tests/support/Warnings.h"

#include "platform/OpenUrl.h"

namespace Tests {
namespace {

using namespace Lexmoor;

class InboxTest : public OnlineTest {
protected:
    static InboxManager& Inbox() { return Service<InboxManager>(); }
    // Flushes the command queue and then sends it, so that a test can go on to poll the server's
    // tables for the result.
    static void Deliver() {
        Service<Brindle::ServerSync::ICommandQueue>().Flush();
        Service<Brindle::ServerSync::ICommandQueue>().Send();
    }
};

TEST_F(InboxTest, APrizeOutlivesAKillAndALostAnswerAndPaysOnce) {
    Launch(Network::Offline);
    Inbox().SendToSelf({"letter_thanks_title", "letter_thanks_body", "tid_accept", "event", {{"gold", 50}}},
                       {"REWARD"});
    // The prize counts as held while it is still waiting to be sent, and it does so again below
    // once it has come back as a letter.
    EXPECT_TRUE(Inbox().Holds("gold"));
    Service<IGameSaver>().SaveLocalGame();
    Quit();

    // One packet is dropped, so the game has to send again. The single row and single message
    // below show that the repeated letter was recognised as the same one.
    server.SetFaults(R"([{"method": "Packet", "times": 1, "drop": true}])");
    Launch();
    Deliver();
    PlayUntil([] { return !Inbox().Messages().empty(); });
    ASSERT_EQ(Inbox().Messages().size(), 1);
    EXPECT_EQ(server.Value("SELECT count(*) FROM inbox"), "1");

    EXPECT_TRUE(Inbox().Holds("gold"));

    const std::string id = Inbox().Messages()[0]->MessageId;
    const auto gold = Owned("gold");
    // The first claim pays 50 and the second is refused, as the letter has been taken. The saved
    // player must hold the new amount right away, without a save being requested here.
    EXPECT_TRUE(Inbox().ClaimReward(id));
    EXPECT_FALSE(Inbox().Holds("gold"));
    EXPECT_FALSE(Inbox().ClaimReward(id));
    EXPECT_EQ(Owned("gold"), gold + 50);
    EXPECT_EQ(SavedPlayer()["resources"].AsDic().GetValue("gold"), gold + 50);
    Quit();

    Launch();
    EXPECT_TRUE(Inbox().Messages().empty());
    Deliver();
    // A claimed letter is counted by its payload and not by its row: the query looks for payloads
    // that are still there.
    PlayUntil([this] { return server.Value("SELECT count(*) FROM inbox WHERE payload IS NOT NULL") == "0"; });
    EXPECT_EQ(SavedPlayer()["inbox_outbox"].AsList().Count(), 0);
}

// An interval of 0 means no automatic questions at all. Read as "due after 0 seconds" it would ask
// with every frame, and the counter would rise within this second.
TEST_F(InboxTest, WithoutAnIntervalTheServerIsNotAskedWithEachFrame) {
    Launch();
    int answers = 0;
    const auto answered = Inbox().InboxUpdated.Subscribe([&] { ++answers; });
    Inbox().EnableAutoUpdate(0, false);
    PlayFor(1);
    EXPECT_EQ(answers, 0);
}

TEST_F(InboxTest, TheMapsButtonComesWithALetterAndGoesWithTheLast) {
    GivePlayerAtLevel(20);
    SaveGivenPlayer();
    Launch();
    EXPECT_FALSE(IsShown("inbox_button"));
    for (int gold : {50, 70})
        Inbox().SendToSelf(
            {"letter_thanks_title", "letter_thanks_body", "tid_accept", "feature_removal", {{"gold", gold}}},
            {"REWARD"});
    PlayUntil([] { return Inbox().Messages().size() == 2; });
    // The popup comes up by itself and is closed unread, which brings the button to the map. One
    // of the two letters is then collected, so the button must remain for the other.
    Play("wait InboxPopup/close\ntap InboxPopup/close\nwait inbox_button\nframes 30\ntap inbox_button\n"
         "wait InboxPopup/collect\ntap InboxPopup/collect\ngone RewardFeedbackImagePopup\n"
         "tap InboxPopup/close\ngone InboxPopup\nframes 30");
    EXPECT_TRUE(IsShown("inbox_button"));
    // The popup is opened without the map's button this time, and the button still has to vanish
    // when the last letter is collected.
    InboxPopupController::Open(); // as the friends page does
    Play("wait InboxPopup/collect\ntap InboxPopup/collect\nhidden inbox_button");
}

TEST_F(InboxTest, ALetterWhoseClaimAFullDiskRefusesStaysOnTheServer) {
    Launch();
    for (int gold : {50, 70})
        Inbox().SendToSelf(
            {"letter_thanks_title", "letter_thanks_body", "tid_accept", "feature_removal", {{"gold", gold}}},
            {"REWARD"});
    PlayUntil([] { return Inbox().Messages().size() == 2; });
    const auto gold = Owned("gold");
    // Saves the state before the claim. This file is moved aside and put back later, as if nothing
    // after it had reached the disk.
    Service<IGameSaver>().SaveLocalGame();
    const std::string player = Folder() + "/local_user.json", aside = Folder() + "/aside";
    std::filesystem::rename(player, aside);
    // A directory with something inside now stands where the file belongs, so writing the player
    // there fails.
    std::filesystem::create_directories(player + "/in_the_way");
    {
        const ExpectedLog log("A local copy was not written");
        // The claim succeeds in the running game although its save fails. The update and delivery
        // that follow must not bring the claimed letter back, nor tell the server that it is done
        // with.
        EXPECT_TRUE(Inbox().ClaimReward(Inbox().Messages()[0]->MessageId));
        Inbox().ForceUpdate();
        Deliver();
        PlayFor(2);
        EXPECT_EQ(Inbox().Messages().size(), 1);
        End(); // a kill
    }
    std::filesystem::remove_all(player);
    std::filesystem::rename(aside, player);
    server.Value("UPDATE users SET document = json_set(document, '$.last_save_ts', 0)"); // it has missed the claim, too
    Launch();
    // The claim is forgotten together with its gold, and both letters are there again: the player
    // has lost nothing and gained nothing twice. With a working disk the claim then reaches the
    // server and leaves one payload.
    EXPECT_EQ(Owned("gold"), gold);
    ASSERT_EQ(Inbox().Messages().size(), 2);
    EXPECT_TRUE(Inbox().ClaimReward(Inbox().Messages()[0]->MessageId));
    Deliver();
    PlayUntil([this] { return server.Value("SELECT count(*) FROM inbox WHERE payload IS NOT NULL") == "1"; });
}

class InboxMessagesTest : public LoadedGameTest {
protected:
    static InboxManager& Inbox() { return Service<InboxManager>(); }
    // Goes straight to the parser with a JSON list, which leaves out the server and the command
    // queue.
    static void Receive(const std::string& messages) { Inbox().ParseMessages(Documents::FromJson(messages).AsList()); }
};

// Of six entries two are listed: the reward "a", whose type is accepted in lower case, and the
// communication "d". The second "a" and the unknown type are logged and skipped, while "b" and "c"
// concern friends and do not appear as letters.
TEST_F(InboxMessagesTest, MessagesAreSortedByKindAndBadOnesSkipped) {
    Load();
    const ExpectedLog duplicate("Error: Duplicated message id: a");
    const ExpectedLog invalid("The message with ID[x] has an invalid type (invalid)");
    Receive(R"([{"message_id": "a", "payload": {"message_type": "reward", "rewards": {"gold": 1}}},
                {"message_id": "a", "payload": {"message_type": "TEST"}},
                {"message_id": "b", "payload": {"invited_user_id": "7"}},
                {"message_id": "c", "payload": {"message_type": "FRIENDSHIP", "friend_user_id": "8"}},
                {"message_id": "d", "payload": {"message_type": "COMMUNICATION"}},
                {"message_id": "x", "payload": {"message_type": "invalid"}}])");
    EXPECT_EQ(Inbox().Messages().size(), 2);
    EXPECT_EQ(Inbox().GetMessageAlertCount(), 2);
    // Seeing a letter lowers the alert count from 2 to 1; it does not remove the letter.
    Inbox().MarkSeen("d");
    EXPECT_EQ(Inbox().GetMessageAlertCount(), 1);
    EXPECT_TRUE(Inbox().HasRewardedMessages());
}

// The losing document holds two unsent letters. The one to player 7 moves into the winner's
// outbox, while the feature_removal compensation is left behind. Inheriting the same document
// twice must not add the letter again.
TEST_F(InboxMessagesTest, WhatABeatenDocumentHasNotSentLeavesOnceWithoutItsCompensations) {
    Load();
    auto& history = Service<InboxHistoryData>();
    const AttrDic beaten = Json(R"({"inbox_outbox": [
        {"message_id": "a", "receiver_user_id": "7", "payload": {"message_type": "FRIENDSHIP"}},
        {"message_id": "b", "receiver_user_id": "1", "payload": {"message_type": "REWARD", "source": "feature_removal"}}
    ]})");
    history.InheritFrom(beaten, Player());
    history.InheritFrom(beaten, Player());
    ASSERT_EQ(history.Outbox.size(), 1);
    EXPECT_EQ(history.Outbox[0].Id, "a");
}

TEST_F(InboxMessagesTest, ADoubleClickPutsOneLetterAway) {
    Load();
    Receive(R"([{"message_id": "a", "payload": {"message_type": "COMMUNICATION", "show_button": true}},
                {"message_id": "b", "payload": {"message_type": "COMMUNICATION", "show_button": true}}])");
    InboxPopupController::Open();
    Play("wait InboxPopup/ok\nframes 30");
    // The position is worked out once, before the first tap, so that the second tap lands on the
    // same spot whatever is drawn there by then. Eight frames later it must not put away the
    // second letter.
    const std::string tap = TapStep(CentreOf(*Engine::FindByPath("InboxPopup/ok").at(0)));
    Play(tap + "frames 8\n" + tap + "frames 60");
    EXPECT_EQ(Inbox().Messages().size(), 1);
}

/// It was drawn when the letter was written, or on the player's other device.
TEST_F(InboxMessagesTest, APieceThatIsNotNeededAnyMoreBringsWhatADrawGivesInItsPlace) {
    // With 4 pieces owned the set needs no more, so the letter's piece turns into 15 gold and the
    // count stays at 4.
    GivePlayer(R"({"resources": {"tile_heather_piece": 4, "gold": 0}})");
    Load();
    Receive(R"([{"message_id": "a", "payload": {"message_type": "REWARD", "rewards": {"tile_heather_piece": 1}}}])");
    InboxPopupController::Open();
    Play("wait InboxPopup/collect\nframes 30\ntap InboxPopup/collect\nwait RewardFeedbackImagePopup\nexpect 15");
    EXPECT_EQ(Owned("tile_heather_piece"), 4);
    EXPECT_EQ(Owned("gold"), 15);

    AttrDic document;
    Service<InboxHistoryData>().Serialize(document);
    // Plays the other device, which has 3 pieces. A fresh history does not know gift "a" and
    // grants it from the document as a piece, not as the gold paid here: 3 becomes 4 and the gold
    // stays at 15.
    Player().Resources().Set("tile_heather_piece", 3);
    InboxHistoryData().InheritFrom(document, Player());
    EXPECT_EQ(Owned("tile_heather_piece"), 4) << "the other device needs it still";
    EXPECT_EQ(Owned("gold"), 15);
    // Gift "b" is new to this history, but the player is back at 4 pieces, so it becomes another
    // 15 gold, 30 in all.
    Service<InboxHistoryData>().InheritFrom(
        Json(R"({"inbox_history_data": {"gifts": {"b": {"tile_heather_piece": 1}}}})"), Player());
    EXPECT_EQ(Owned("tile_heather_piece"), 4);
    EXPECT_EQ(Owned("gold"), 30);
}

// Each message is built from a payload and asked to write it again; both are compared as JSON. A
// field that a kind forgot to read or write would be missing on one side.
TEST_F(InboxMessagesTest, EachKindIsStoredAsItWasSent) {
    const AttrDic payloads[] = {
        TestInboxMessage("Moor", "A letter").CreatePayload(),
        Json(R"({"message_type": "HIDDEN", "source": "support", "resources": {"gold": 50, "star": -3}})"),
        Json(R"({"message_type": "SURVEY", "title_key": "a", "subject_key": "b", "accept_button_key": "c",
                 "url": "https://ask.me"})"),
        Json(R"({"message_type": "COMMUNICATION", "title_key": "a", "subject_key": "b", "button_key": "c",
                 "show_button": true})")};
    const AttrDic none;
    const std::unique_ptr<BaseInboxMessage> messages[] = {
        std::make_unique<TestInboxMessage>(none, payloads[0]), std::make_unique<HiddenInboxMessage>(none, payloads[1]),
        std::make_unique<SurveyInboxMessage>(none, payloads[2]),
        std::make_unique<CommunicationInboxMessage>(none, payloads[3])};
    for (size_t kind = 0; kind < std::size(messages); ++kind)
        EXPECT_EQ(Documents::ToJson(messages[kind]->CreatePayload()), Documents::ToJson(payloads[kind]));
}

TEST_F(InboxMessagesTest, ASurveyOpensItsPageForThisPlayerAndGoes) {
    Load();
    std::string opened;
    // Catches the address in place of a browser and reports that it was opened.
    SetAddressViewer([&](std::string_view address) {
        opened = address;
        return true;
    });
    Receive(R"([{"message_id": "a", "payload": {"message_type": "SURVEY",
        "url": "https://ask.me/{form}?player={0}"}}])");
    InboxPopupController::Open();
    Play("wait InboxPopup/answer\nframes 30\ntap InboxPopup/answer\ngone InboxPopup");
    // {0} is replaced by the player's id, while {form} stays as it is: braces that belong to the
    // address must survive the replacement.
    EXPECT_EQ(opened, "https://ask.me/{form}?player=" + Service<IPlayerData>().Id());
    EXPECT_TRUE(Inbox().Messages().empty());
}

// The limit is inclusive: at level 20 the letter is held but the inbox is inactive, and at 21 it
// becomes active without a new load or another letter.
TEST_F(InboxMessagesTest, TheInboxOpensAtItsLevel) {
    GiveGlobals(R"({"inbox_min_level": 21})");
    GivePlayerAtLevel(20);
    Load();
    Receive(R"([{"message_id": "a", "payload": {"message_type": "COMMUNICATION"}}])");
    EXPECT_FALSE(Inbox().IsInboxActiveAndHasMessages());
    Player().SetHighestLevelNotCompleted(21);
    EXPECT_TRUE(Inbox().IsInboxActiveAndHasMessages());
}

TEST_F(InboxMessagesTest, ALetterToNobodyIsNamed) {
    Load();
    const ExpectedLog log("Trying to send an message with an invalid receiver id 'nobody'");
    Inbox().SendMessage(TestInboxMessage("Moor", "A letter"), "nobody", {});
}

TEST_F(InboxMessagesTest, AHiddenMessageTakesWhatThereIsOnce) {
    GivePlayer(R"({"resources": {"gold": 80, "hint_power_up": 1, "star": 1}})");
    Load();
    // Takes a tile from the vanity configuration that the player does not own, so the message also
    // tries to take something that is not there.
    const std::string tile = Service<VanityManager>().Config.Tiles.begin()[1]->Id;
    ASSERT_EQ(Owned(tile), 0);
    const std::string message = R"([{"message_id": "h", "payload": {"message_type": "HIDDEN", "resources":
        {"star": -3, "hint_power_up": 5, ")" +
                                tile + R"(": 1, "gold": 50}}}])";
    // Amounts are taken away: gold goes from 80 to 30, hints stop at 0 although 5 are asked of 1,
    // and the negative -3 adds 3 stars to 1. The second delivery has the same id and changes
    // nothing.
    Receive(message);
    Receive(message);
    EXPECT_EQ(Owned("gold"), 30);
    EXPECT_EQ(Owned("hint_power_up"), 0);
    EXPECT_EQ(Owned("star"), 4);
    EXPECT_TRUE(Inbox().Messages().empty());

    AttrDic beaten;
    auto& history = Service<InboxHistoryData>();
    history.Serialize(beaten);
    history.Parse({}); // another device's document, which has missed the message
    // With its history cleared, this side has not seen the message, so inheriting applies it
    // again: 4 stars become 7.
    history.InheritFrom(beaten, Player());
    EXPECT_EQ(Owned("star"), 7);
}

} // namespace
} // namespace Tests
