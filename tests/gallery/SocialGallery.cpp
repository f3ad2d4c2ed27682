// Inbox, accounts, rankings and the friends page.

#include "game/social/inbox/InboxManager.h"
#include "game/social/inbox/InboxPopupController.h"
#include "game/social/invites/InviteHistory.h"
#include "game/social/local/LocalAccountPopupController.h"
#include "game/social/local/LocalProvider.h"
#include "game/social/page/InstagramReminder.h"
#include "game/social/page/SocialCards.h"
#include "game/social/rankings/RankingsPopupController.h"
#include "game/social/signin/ConnectionController.h"
#include "game/social/signin/LinkConnectionPopupController.h"
#include "game/social/signin/LinkingManager.h"
#include "game/ui/popups/Popups.h"
#include "tests/gallery/Gallery.h"

#include "engine/base/Network.h"
#include "engine/ui/canvas/Text.h"

#include "Lexmoor/Rpc/account_merge.pb.h"

namespace Lexmoor {
namespace {

// The fixture only prepares the player; each test calls Load itself, so it can still switch
// features on or add player data before the game starts. Popups are then opened straight from code
// or through Play, and pictured one after another.
class Social : public Gallery<Tests::LoadedGameTest> {
protected:
    Social() {
        GivePlayerAtLevel(60);
        GivePlayer(
            R"({"name": "Heather", "resources": {"gold": 1250, "travel_points": 1830, "trophies": 12, "star": 7}})");
    }

    // Looks only at the screen in front, so the popup meant has to be on top already. The path
    // must exist there, because the result of Find is dereferenced.
    static SceneObject& Top(const std::string& path) {
        return *Brindle::UI::Screens().TopScreen()->Object().Find(path);
    }
};

TEST_F(Social, Inbox) {
    Load();
    // Three kinds of message in one list: a reward with four resources, a notice with a button,
    // and one with literal texts in place of keys. The unclosed tag in "A <b>test" shows how a
    // title with markup is drawn. The timestamps 4, 3 and 2 differ, so the order by time has no
    // ties.
    Service<InboxManager>().ParseMessages(Documents::FromJson(R"([
        {"message_id": "a", "creation_ts": 4, "payload": {"message_type": "REWARD", "title_key": "inbox_purchase_title",
            "subject_key": "inbox_purchase_body", "accept_button_key": "tid_accept",
            "rewards": {"gold": 600, "hint_power_up": 3, "select_power_up": 2, "super_hint_power_up": 1}}},
        {"message_id": "b", "creation_ts": 3, "payload": {"message_type": "COMMUNICATION", "button_key": "inbox.ok",
            "title_key": "letter_friends_title", "subject_key": "letter_friends_body", "show_button": true}},
        {"message_id": "c", "creation_ts": 2, "payload": {"message_type": "TEST", "title": "A <b>test", "subject": "Hello"}}
    ])")
                                              .AsList());
    InboxPopupController::Open();
    LookAndClose("inbox");
}

TEST_F(Social, Accounts) {
    Load();
    for (const auto& [name, type] : {std::pair{"connect", LinkPopupType::FacebookOnly},
                                     std::pair{"connect-first", LinkPopupType::LinkFirstTime}}) {
        LinkConnectionPopupController::Open(LinkConnectionPopupController::ConnectTemplate, SocialActionSource::Home,
                                            type);
        LookAndClose(name);
    }
    // The template's name also serves as the name of the picture.
    for (const char* popup :
         {LinkConnectionPopupController::DisconnectTemplate, LinkConnectionPopupController::GamesTemplate}) {
        LinkConnectionPopupController::Open(popup, SocialActionSource::Home, LinkPopupType::FacebookOnly);
        LookAndClose(popup);
    }

    LocalAccountPopupController::Open(Service<LocalCircle>(), [](bool) {});
    Look("local-account");
    Play("tap new_account");
    Look("local-account-name");
    // The account popup is hidden before the key is shown, so that the key page is the front
    // screen that Top searches.
    Brindle::UI::Screens().HideTop(true, true);
    LocalAccountPopupController::ShowKey(Service<LocalCircle>());
    Settle();
    // Written after Settle, when the popup has filled itself in. The fixed text keeps the picture
    // the same whatever key the account has.
    Top("panel/key_page/key").GetInChildren<Engine::Text>()->SetText("4F7K 2MXQ 9RTB C3HW 6ZPN");
    LookAndClose("local-account-key");

    // The other account is ahead of Heather in each number shown: level 112 against 60, 15,800
    // gold against 1,250, and 24,310 points against 1,830.
    lexmoor::rpc::AccountMerge::UserInfo other;
    other.set_level(112);
    other.set_gold(15'800);
    other.set_points(24'310);
    // The lambda holds other by reference, which works because other lives until the end of the
    // test, after the popup is closed.
    PushPopup<AccountMergePopupController>(AccountMergePopupController::kTemplate,
                                           [&](auto& popup) { popup.Init(Player(), other, [](auto) {}); });
    LookAndClose("merge");
}

TEST_F(Social, Rankings) {
    Load();
    PushPopup(RankingsPopupController::kTemplate);
    // Taken before the list gets data, so this is the popup as it opens for a player without
    // friends.
    Look("rankings-alone");
    const char* names[] = {"Ada", "Ben of the Hills", "<b>Cleo", "Dora", "Emil", "Fay", "Gus", "Ida", "Jo", "Kit"};
    std::vector<SocialData> friends;
    for (const char* name : names) {
        SocialData& each = friends.emplace_back();
        each.Name = name;
        // The size already counts the friend just added. Ada gets 4000 - 420 = 3580 points and
        // level 93, Emil 1900 and level 65, Kit 4000 - 4200 = -200 and level 30. Heather's 1830
        // therefore falls between Emil and Fay, who has 1480.
        each.Points = 4000 - 420 * std::ssize(friends);
        each.MaxLevel = 100 - 7 * static_cast<int>(friends.size());
    }
    SocialData self;
    self.Name = "Heather";
    self.Points = 1830;
    self.MaxLevel = 60;
    // The friends are given to the list directly and not through the popup, so the panels for
    // having nobody and for inviting have to be switched by hand.
    Top("panel/nobody").SetActive(false);
    Top("panel/invite").SetActive(true);
    // Takes the first list in the world, so the popup with its list has to be open by now.
    auto& list = *Engine::World::Current().FindComponents<RankingListController>()[0];
    list.SetData(RankingData::OfFriends(friends, self));
    Look("rankings", 1.5);
    // With 10 points Heather drops between Jo, who has 220, and Kit with -200. UpdateData changes
    // the list already on display, where SetData filled it the first time.
    self.Points = 10;
    list.UpdateData(RankingData::OfFriends(friends, self));
    Look("rankings-out-of-sight");
}

TEST_F(Social, Friends) {
    auto& server = Engine::ServerOptions::Current();
    // These options are shared by the whole process, so the end of the test sets them back to
    // their defaults for whatever runs next.
    server = {.host = "crossword-evening.lexmoor-family.example.org", .port = 50051, .httpPort = 8443};
    SwitchOn("social_screen");
    // The tutorials are marked as finished so that none of them covers the page. The Tutorial test
    // leaves this out, because there the tutorial is what it waits for.
    GivePlayer(R"({"tutorial": {"finished_tutorials":
        ["saga_map_tutorial", "shop_tutorial", "event_screen_tutorial", "social_screen_tutorial",
         "multiplayer_tutorial"]}})");
    Load();
    Play("tap friends_tab");
    Look("friends");
    for (const char* popup :
         {SocialScreenTutorialPopupController::kTemplate, InstagramReminderPopupController::kTemplate}) {
        PushPopup(popup);
        LookAndClose(popup);
    }
    PushPopup(InviteFriendsPopupController::kTemplate);
    Look("invite");
    Play("tap share");
    Look("share");
    server = {};
}

TEST_F(Social, Tutorial) {
    SwitchOn("social_screen");
    Load();
    Play("wait GUITutorial");
    Look("tutorial", 1);
    // The tap the tutorial asks for has to lead to the page, so this test checks the outcome as
    // well as picturing it.
    Play("tap friends_tab\nframes 60");
    EXPECT_TRUE(this->IsShown("SocialPage"));
}

TEST_F(Social, Invitations) {
    SwitchOn("social_screen");
    GivePlayer(R"({"tutorial": {"finished_tutorials":
        ["saga_map_tutorial", "shop_tutorial", "event_screen_tutorial", "social_screen_tutorial",
         "multiplayer_tutorial"]}})");
    Load();
    // Five different ids, so that they count as five invitations and not as one repeated.
    for (const char* id : {"11", "12", "13", "14", "15"}) {
        InviteInboxMessage message(id);
        Service<InviteHistoryModel>().AddInviteData(message);
    }
    // Set together with the invitations before the tab is tapped, so the page finds both when it
    // opens.
    Service<InviteHistoryModel>().LastRewardMilestone = 1;
    Play("tap friends_tab");
    Look("milestones");
    Play("scroll SocialPage/area/column/list -10");
    Look("milestones-below");
}

TEST_F(Social, Buttons) {
    Load();
    PushPopup("SettingsPopup");
    LookAndClose("settings");
}

} // namespace
} // namespace Lexmoor
