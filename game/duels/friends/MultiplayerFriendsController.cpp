/*
 * Shows the friends whom the player can challenge, with search, removal and blocking. While the
 * screen is shown, changes to the friends or the Facebook login run `UpdateVisuals`, which picks a
 * panel and asks for the friends' status; the answer reaches `OnFriendsStatusReady`, which builds
 * the rows. The list keeps them sorted in one vector and filters them into a second, from which
 * the cells are filled, so `SetItems` needs a `FilterList` after it. A tap on a cell goes to the
 * match manager, or back through `onDelete` to the screen, which asks before it removes or blocks
 * anybody.
 */
#include "game/duels/friends/MultiplayerFriendsController.h"

#include "game/contracts/social/ISocialConnectButton.h"
#include "game/duels/friends/BlockList.h"
#include "game/duels/friends/FriendlyMatchManager.h"
#include "game/duels/model/MultiplayerModel.h"
#include "game/duels/portraits/Portraits.h"
#include "game/hud/TopBarView.h"
#include "game/social/friends/FriendsManager.h"
#include "game/social/inbox/InboxManager.h"
#include "game/social/signin/ConnectionController.h"
#include "game/social/users/SocialUsersManager.h"
#include "game/ui/parts/ShownName.h"
#include "game/ui/popups/ConfirmationVariants.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/InputField.h"

#include <tuple>

namespace Lexmoor {

// --- Rows ------------------------------------------------------------------------------------------------------------

void MultiplayerFriendCellController::SetData(const MultiplayerFriendCellData& row,
                                              Callback<const SocialDataPtr&> onDelete) {
    // The cell may have shown somebody else before, so whatever depends on the friend is set anew.
    // Both clicks work on what is stored here.
    _friendData = row.UserData;
    _onDelete = std::move(onDelete);
    // `Fill` sends the rows without user data to the title cell, so the pointer can be
    // dereferenced.
    _userPortrait->Init(*row.UserData, row.IsFacebookFriend ? _facebookFrameColor : _normalFrameColor);
    _winsLabel->SetText(std::to_string(row.WinsAgainstHim));
    _losesLabel->SetText(std::to_string(row.LosesAgainstHim));
}

void MultiplayerFriendCellController::OnClickPlay() {
    Audio::Play("btn_main");
    Service<FriendlyMatchManager>().SendMatchRequest(_friendData, "friends_list");
}

// Removes nothing itself: the callback leads to `OnDeleteFriend` of the screen, and the row stays
// until the friends change.
void MultiplayerFriendCellController::OnClickDelete() {
    Audio::Play("btn_close");
    _onDelete(_friendData);
}

void MultiplayerFriendCellController::VisitFields(FieldVisitor& fields) {
    fields.Required("portrait", _userPortrait);
    fields.Required("wins", _winsLabel);
    fields.Required("losses", _losesLabel);
    fields.Field("facebookFrameColor", _facebookFrameColor);
    fields.Field("normalFrameColor", _normalFrameColor);
    fields.Operation<&MultiplayerFriendCellController::OnClickPlay>("Play", this);
    fields.Operation<&MultiplayerFriendCellController::OnClickDelete>("Delete", this);
}

// One cell serves both groups, so the text and both colours are set each time; otherwise a reused
// row could keep those of the other group.
void MultiplayerFriendsTitleController::SetData(bool isOnline) {
    _title->SetTextKey(isOnline ? "friends_online" : "friends_offline");
    _title->Get<Text>()->SetColor(isOnline ? _onlineTextColor : _offlineTextColor);
    _background->SetColor(isOnline ? _onlineBackgroundColor : _offlineBackgroundColor);
}

void MultiplayerFriendsTitleController::VisitFields(FieldVisitor& fields) {
    fields.Required("title", _title);
    fields.Required("background", _background);
    fields.Field("onlineBackgroundColor", _onlineBackgroundColor);
    fields.Field("onlineTextColor", _onlineTextColor);
    fields.Field("offlineBackgroundColor", _offlineBackgroundColor);
    fields.Field("offlineTextColor", _offlineTextColor);
}

// --- The list --------------------------------------------------------------------------------------------------------

MultiplayerFriendsListController::Rows MultiplayerFriendsListController::Arrange(Rows friends) {
    // False sorts before true, so `!IsOnline` puts the online friends first, and the shown name
    // decides within a group. Sorting has to come before the titles are inserted, since they have
    // no `UserData` to take a name from.
    std::ranges::sort(friends, {}, [](const MultiplayerFriendCellData& row) {
        return std::tuple(!row.IsOnline, ShownName(row.UserData->Name));
    });
    // After sorting, the first row with the given state is where its group begins, and the title
    // goes before it. With Ann and Bob online and Cid offline the result is title, Ann, Bob,
    // title, Cid. An empty group gets no title.
    const auto addTitle = [&](bool isOnline) {
        const auto first = std::ranges::find(friends, isOnline, &MultiplayerFriendCellData::IsOnline);
        if (first != friends.end())
            friends.insert(first, {.UserData = nullptr, .IsOnline = isOnline});
    };
    addTitle(true);
    addTitle(false);
    return friends;
}

// Leaves `_rows` alone, so the rows on the screen still match their indices until the next
// filtering.
void MultiplayerFriendsListController::SetItems(Rows friends, Callback<const SocialDataPtr&> onDelete) {
    _onDelete = std::move(onDelete);
    _originalSortedItems = Arrange(std::move(friends));
}

// Starts from the complete list each time, so deleting a letter brings friends back. Titles pass
// whatever the text is. Upper and lower case count as different: "ann" does not find "Anna".
void MultiplayerFriendsListController::FilterList(const std::string& text) {
    _rows.clear();
    std::ranges::copy_if(_originalSortedItems, std::back_inserter(_rows), [&](const MultiplayerFriendCellData& row) {
        return row.IsTitle() || ShownName(row.UserData->Name).find(text) != std::string::npos;
    });
    // Needs `_rows` complete, because `OriginalOf` and `Fill` look up their rows there by index.
    Reset(static_cast<int>(_rows.size()));
}

SceneObject& MultiplayerFriendsListController::OriginalOf(int index) {
    return _rows[static_cast<size_t>(index)].IsTitle() ? *_titleCell : RecyclingList::OriginalOf(index);
}

void MultiplayerFriendsListController::Fill(SceneObject& row, int index) {
    const MultiplayerFriendCellData& data = _rows[static_cast<size_t>(index)];
    // Has to make the same choice as `OriginalOf`: a row copied from the other cell would not have
    // the component asked for here.
    if (data.IsTitle())
        row.Get<MultiplayerFriendsTitleController>()->SetData(data.IsOnline);
    else
        row.Get<MultiplayerFriendCellController>()->SetData(data, _onDelete);
}

void MultiplayerFriendsListController::VisitFields(FieldVisitor& fields) {
    RecyclingList::VisitFields(fields);
    fields.Required("title", _titleCell);
}

// --- The screen ------------------------------------------------------------------------------------------------------

void MultiplayerFriendsController::OnCreate() {
    UIScreen& screen = *Get<UIScreen>();
    screen.Shown.Add(Bind(this, [this](UIScreen&) { OnScreenShown(); }));
    screen.Hidden.Add(Bind(this, [this](UIScreen&) { OnScreenHidden(); }));
    // A screen may be hidden and then removed. The second call finds `_changes` empty and does
    // nothing more.
    screen.Remove.Add(Bind(this, [this](UIScreen&) { OnScreenHidden(); }));
}

void MultiplayerFriendsController::OnScreenShown() {
    _topBarController->TopBarView().OnAppear();
    auto& friends = Service<FriendsManager>();
    const auto update = Bind<&MultiplayerFriendsController::UpdateVisuals>(this);
    // Drops older subscriptions first, so that being shown twice in a row does not double the
    // updates. The new ones are made before the refreshes below, which may report changes.
    _changes.clear();
    _changes.push_back(friends.OnFacebookFriendsAdded.Subscribe(update));
    _changes.push_back(friends.OnFriendListChanged.Subscribe(update));
    _changes.push_back(Service<IFacebookConnectionController>().LoggedIn.Subscribe(update));
    Service<InboxManager>().ForceUpdate(); // somebody may have followed an invitation
    Service<InboxManager>().EnableAutoUpdate(
        static_cast<float>(Service<MultiplayerModel>().FriendsRefreshIntervalSeconds), false);
    Service<SocialUsersManager>().RefreshFriends();
    // Does not wait for the refreshes: what is known now is shown, and the subscriptions bring the
    // rest.
    UpdateVisuals();
}

void MultiplayerFriendsController::OnScreenHidden() {
    // Subscriptions exist only after `OnScreenShown`, which also switched the auto update on;
    // without them there is nothing to switch off. The inbox itself may be missing, hence the null
    // check.
    if (auto* inbox = FindService<InboxManager>(); inbox && !_changes.empty())
        inbox->DisableAutoUpdate();
    _changes.clear();
}

// Shows exactly one of three panels: the friends if at least one is not blocked, otherwise the
// Facebook button, or the notice once connected. The loading sign goes with the friends until
// their status has come.
void MultiplayerFriendsController::UpdateVisuals() {
    const auto& friends = Service<FriendsManager>();
    const bool hasFriends =
        std::ranges::any_of(friends.Friends(), [&](const FriendData& each) { return !friends.IsBlocked(each.Id); });
    const bool isConnected = Service<IFacebookConnectionController>().IsConnected();
    _friends->SetActive(hasFriends);
    _connectToFacebook->SetActive(!hasFriends && !isConnected);
    _noFriends->SetActive(!hasFriends && isConnected);
    _loading->SetActive(hasFriends);
    if (hasFriends)
        Service<FriendsManager>().RequestFriendsStatus(Bind<&MultiplayerFriendsController::OnFriendsStatusReady>(this));
}

// Reads the friends again instead of keeping those from the request, as the list may have changed
// before the answer came.
void MultiplayerFriendsController::OnFriendsStatusReady() {
    const auto& friends = Service<FriendsManager>();
    MultiplayerFriendsListController::Rows rows;
    // A row without `SocialData` would be taken for a title, since `IsTitle` tests just that.
    for (const FriendData& each : friends.Friends())
        if (each.SocialData && !friends.IsBlocked(each.Id))
            rows.push_back({each.SocialData, each.Wins, each.Losses, friends.IsFriendOnline(each.Id),
                            friends.IsFacebookFriend(each.Id)});
    _loading->SetActive(false);
    _friendsListController->SetItems(std::move(rows), Bind<&MultiplayerFriendsController::OnDeleteFriend>(this));
    // Uses the text already typed, so a refresh in the middle of a search keeps the filter.
    _friendsListController->FilterList(_searchField->GetText());
}

// Goes back to the top, because the place scrolled to means nothing in the new result.
void MultiplayerFriendsController::Search() {
    _friendsListController->FilterList(_searchField->GetText());
    _friendsListController->JumpTo(0);
}

void MultiplayerFriendsController::OnDeleteFriend(const SocialDataPtr& friendData) {
    PushPopup<ConfirmationAvatarPopupController>(
        ConfirmationAvatarPopupController::LoadNeutralTemplate(),
        [friendData](ConfirmationAvatarPopupController& popup) {
            // Both actions copy the id, as they are kept by the popup and run later, when this
            // callback may be gone.
            const auto block = [id = friendData->Id] { Service<FriendsManager>().BlockUserId(id, "friends_list"); };
            const auto remove = [id = friendData->Id] {
                Service<FriendsManager>().RemoveCustomFriend(id, "user manual delete");
            };
            const std::string name = ShownName(friendData->Name);
            popup.SetAvatar(*friendData);
            // A Facebook friend can only be blocked here. For anybody else removal is the main
            // action and blocking the second.
            if (Service<FriendsManager>().IsFacebookFriend(friendData->Id))
                popup.SetTitleAndDescription("duels.block_title", "duels.block_question", {name})
                    .SetConfirmationCallback(block, "blacklist_block_button");
            else
                popup.SetTitleAndDescription("duels.remove_title", "remove_popup_warning", {name})
                    .SetConfirmationCallback(remove, "remove_popup_remove")
                    .SetSecondActionConfirmationCallback(block, "blacklist_block_button");
        });
}

// The panels are not touched here: `UpdateVisuals` runs when `LoggedIn` is raised.
void MultiplayerFriendsController::ConnectToFacebook() {
    Audio::Play("btn_main");
    Service<FacebookConnectionController>().Login(SocialActionSource::Multiplayer);
}

void MultiplayerFriendsController::ShowBlocked() {
    Audio::Play("btn_close");
    PushPopup(BlockListViewController::kTemplate);
}

void MultiplayerFriendsController::VisitFields(FieldVisitor& fields) {
    fields.Required("topBar", _topBarController);
    fields.Required("connect", _connectToFacebook);
    fields.Required("noFriends", _noFriends);
    fields.Required("friends", _friends);
    fields.Required("loading", _loading);
    fields.Required("searchField", _searchField);
    fields.Required("list", _friendsListController);
    fields.Operation<&MultiplayerFriendsController::Search>("Search", this);
    fields.Operation<&MultiplayerFriendsController::ConnectToFacebook>("ConnectToFacebook", this);
    fields.Operation<&MultiplayerFriendsController::ShowBlocked>("ShowBlocked", this);
}

} // namespace Lexmoor
