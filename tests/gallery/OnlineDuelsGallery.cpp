// Duels against people: the ways to a match, friends, blocked players.

#include "game/contracts/engagement/Engagement.h"
#include "game/duels/friends/BlockList.h"
#include "game/duels/friends/FriendlyMatchBanner.h"
#include "game/duels/friends/FriendlyMatchManager.h"
#include "game/duels/friends/MultiplayerFriendsController.h"
#include "game/social/friends/FriendsManager.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/duels/DuelTest.h"

namespace Lexmoor {
namespace {

class OnlineDuels : public Gallery<DuelTest> {
protected:
    using Popup = FriendlyMatchPopupController;

    OnlineDuels() {
        GivePlayer(R"({"name": "Heather", "avatar": "avatar_owl", "resources": {"gold": 1250, "trophies": 284}})");
    }

    // Everybody made without an id gets the same one, which will do where only name and avatar
    // matter. Pass an id where people must be told apart.
    static SocialDataPtr Somebody(const std::string& name, const std::string& avatar, const std::string& id = "7") {
        auto player = std::make_shared<SocialData>();
        player->Id = id;
        player->Name = name;
        player->AvatarId = avatar;
        return player;
    }
    // Shows the popup in one state for a match against Robin. It is taken down through the screens
    // and not by one of its buttons, so the same steps serve each state, and the next call starts
    // from the lobby again.
    void LookAt(Popup::PopupState state, const std::string& name, double seconds) {
        const auto match = std::make_shared<MatchInfo>();
        match->OpponentData = Somebody("Robin", "avatar_hare");
        Popup::SpawnPopup([&](Popup& popup) { popup.Init(match, state); });
        Settle();
        Look(name, seconds);
        UI::Screens().HideTop(true, true);
        Settle();
    }
};

TEST_F(OnlineDuels, WaysToAMatch) {
    using enum Popup::PopupState;
    Begin(1000);
    OpenLobby();
    LookAt(MATCHMAKING, "search", 0.7);
    LookAt(COUNTDOWN_MATCHMAKING, "countdown", 0.7);
    LookAt(WAITING, "waiting", 0.7);
    LookAt(CONFIRM, "challenge", 0.7);
    using Ending = FriendlyMatchErrorPopupController::PopupState;
    // Only the first element names std::pair; the type of the list is deduced from it, and the
    // second pair of braces takes that type.
    for (const auto& [ending, look] : {std::pair(Ending::BUSY, "busy"), {Ending::OFFLINE, "offline"}}) {
        FriendlyMatchErrorPopupController::SpawnPopup(Somebody("Robin", "avatar_hare"), ending);
        LookAndClose(look);
    }
    const auto match = std::make_shared<MatchInfo>();
    match->OpponentData = Somebody("Robin", "avatar_hare");
    // The banner arrives as a notification and not as a popup, so it goes through the notification
    // manager and doesn't need closing.
    Service<IInGameNotificationManager>().AddMessage(std::make_shared<FriendlyMatchGameNotificationMessage>(match));
    Look("banner", 1);
}

TEST_F(OnlineDuels, Rematch) {
    Begin(1000);
    OpenLobby();
    const auto match = std::make_shared<MatchInfo>();
    // A bot plays the other side. The next statement writes a person's data into the object that
    // OpponentData already points to and leaves the pointer as it is, so that object must exist by
    // then.
    match->PlayWithBot(true);
    *match->OpponentData = *Somebody("Maximilian Moor", "avatar_hare");
    OpenMatchBoard(match);
    WaitForBoard();
    // Changed only after the board has opened and started with the bot.
    match->TypeOfOpponent = MatchInfo::OpponentType::REAL; // as it seems to the popup
    for (const char* word : {"STOP", "TOP", "POT"})
        Swipe(word);
    // The cast isn't checked at run time: it relies on the board having been opened for a match,
    // with a multiplayer game mode. Calling the handler directly shows the state of waiting
    // without a server.
    static_cast<MultiplayerGameManager&>(Board()->Board().GameMode()).OnServerAwaited();
    Look("awaited", 0.3);
    WaitForEndPopup();
    Look("rematch");
    Play("tap befriend");
    Look("befriended");
}

TEST_F(OnlineDuels, Friends) {
    Begin(1000);
    OpenLobby();
    PushPopup(MultiplayerFriendsController::kTemplate);
    LookAndClose("nobody-yet");
    // The same screen was just looked at without friends; now it opens with one.
    Service<FriendsManager>().SetFacebookFriends({Somebody("Robin", "avatar_hare")});
    PushPopup(MultiplayerFriendsController::kTemplate);
    Settle();
    PlayFor(1);
    // Puts four rows straight into the list, in place of what the screen loaded. The index needs
    // the list to exist already, hence the waiting before. Two rows leave out the last flag, which
    // then has its default.
    Engine::World::Current().FindComponents<MultiplayerFriendsListController>()[0]->SetItems(
        {{Somebody("Robin", "avatar_hare"), 12, 3, true, true},
         {Somebody("Maximilian Moor", "avatar_badger"), 0, 104, true},
         {Somebody("Wren", ""), 7, 7, false},
         {Somebody("Owlbert", "avatar_owl"), 1, 0, false, true}},
        {});
    Engine::World::Current().FindComponents<MultiplayerFriendsController>()[0]->Search();
    Look("friends");
    Play("tap blocked");
    LookAndClose("nobody-blocked");

    Service<FriendsManager>().BlockUserId("8", "friends_list");
    PushPopup(BlockListViewController::kTemplate);
    Settle();
    auto& list = *Engine::World::Current().FindComponents<BlockListListController>()[0];
    // The rows are given by hand and needn't match the id blocked above.
    list.SetItems({Somebody("Grumble", "avatar_badger", "3650722202623821195"), Somebody("Maximilian Moor", "", "12")},
                  {});
    list.FilterList({});
    // With rows put in by hand, the spinner is taken away by hand as well.
    Engine::FindByPath("BlockList/spinner")[0]->SetActive(false);
    LookAndClose("blocked");
}

} // namespace
} // namespace Lexmoor
