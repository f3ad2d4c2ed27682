/*
 * Shows the players someone has blocked, lets them be searched, and unblocks them one by one. Each
 * time the screen is shown, the view asks for the data of the blocked ids and hands the result to
 * the list, which keeps a sorted full set and a filtered set for its rows. A tap on a cell travels
 * back through the stored callbacks to the view, which updates `FriendsManager` and filters the
 * list again.
 */
#include "game/duels/friends/BlockList.h"

#include "game/duels/portraits/Portraits.h"
#include "game/social/friends/FriendsManager.h"
#include "game/ui/parts/ShownName.h"

#include "framework/dependency/Service.h"
#include "framework/login/ILinkingService.h"
#include "framework/ui/screens/UIScreen.h"
#include "framework/ui/screens/canvas/IUIInteractionBlocker.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/InputField.h"

namespace Lexmoor {

void BlockListCellController::SetData(const SocialData& player, Callback<> unblock) {
    static constexpr Color kFrame{0.96f, 0.84f, 0.75f, 1};
    // The portrait is required, but the id text is optional, hence the check below.
    _userPortrait->Init(player, kFrame);
    if (_userId)
        _userId->SetText(player.Id);
    _unblock = std::move(unblock);
}

void BlockListCellController::VisitFields(FieldVisitor& fields) {
    fields.Required("portrait", _userPortrait);
    fields.Field("userId", _userId);
    fields.Operation<&BlockListCellController::Unblock>("Unblock", this);
}

void BlockListListController::SetItems(std::vector<SocialDataPtr> players, Callback<const std::string&> unblock) {
    // Sorts by `ShownName` of the name, the same text the search looks at, and not by the raw
    // name.
    std::ranges::sort(players, {}, [](const SocialDataPtr& player) { return ShownName(player->Name); });
    _originalSortedItems = std::move(players);
    _unblock = std::move(unblock);
}

// Changes the full set alone. The rows keep the player until the next `FilterList`.
void BlockListListController::RemoveItem(const std::string& userId) {
    std::erase_if(_originalSortedItems, [&](const SocialDataPtr& player) { return player->Id == userId; });
}

void BlockListListController::FilterList(const std::string& text) {
    _rows.clear();
    std::ranges::copy_if(_originalSortedItems, std::back_inserter(_rows), [&](const SocialDataPtr& player) {
        // Upper and lower case count as different. An empty text is found in every string, so an
        // empty search shows everyone.
        return ShownName(player->Name).find(text) != std::string::npos || player->Id.find(text) != std::string::npos;
    });
    // The rows have to be ready before this, because `Fill` reads them by index.
    Reset(static_cast<int>(_rows.size()));
    JumpTo(0);
}

void BlockListListController::Fill(SceneObject& row, int index) {
    const SocialData& player = *_rows[static_cast<size_t>(index)];
    // The callback keeps its own copy of the id, so it stays valid when the rows are filtered
    // anew.
    row.Get<BlockListCellController>()->SetData(player, [unblock = _unblock, id = player.Id] { unblock(id); });
}

// --- The screen ------------------------------------------------------------------------------------------------------

void BlockListViewController::OnCreate() {
    Get<UI::UIScreen>()->Shown.Add(Bind(this, [this](UI::UIScreen&) { OnScreenShown(); }));
}

void BlockListViewController::OnScreenShown() {
    const bool isEmpty = Service<FriendsManager>().BlockedUserIds().empty();
    _emptyMessage->SetActive(isEmpty);
    _search->SetActive(!isEmpty);
    if (!isEmpty)
        LoadBlockedUserData();
}

void BlockListViewController::LoadBlockedUserData() {
    std::vector<std::uint64_t> ids;
    for (const std::string& id : Service<FriendsManager>().BlockedUserIds())
        ids.push_back(ParseUserId(id).value_or(0));
    _loadingView->SetActive(true);
    const auto show = [this](const Login::UserList& users, const ErrorPtr& error) {
        if (!ErrorHandling::Error::IsNullOrEmpty(error))
            return; // the next showing tries again
        std::vector<SocialDataPtr> players;
        for (const Login::UserPtr& user : users)
            if (SocialDataPtr player = ReadSocialData(*user))
                players.push_back(std::move(player));
        _loadingView->SetActive(false);
        _blockedListController->SetItems(std::move(players), Bind<&BlockListViewController::Unblock>(this));
        // Needed after `SetItems`, which changes no rows. It also applies a text that is already
        // in the search field.
        Search();
    };
    Service<Login::ILinkingService>().GetUsersById(std::move(ids),
                                                   Callback<const Login::UserList&, const ErrorPtr&>(Bind(this, show)));
}

void BlockListViewController::Unblock(const std::string& userId) {
    Audio::Play("btn_close");
    // The id leaves both `FriendsManager` and the full set before the search, or the player would
    // turn up in the rows again.
    Service<FriendsManager>().UnBlockUserId(userId);
    _blockedListController->RemoveItem(userId);
    Search();
    // The second half of a double click would unblock whoever takes the place.
    Service<UI::IUIInteractionBlocker>().SetEnabledFor(true, 0.4f);
}

void BlockListViewController::Search() { _blockedListController->FilterList(_searchField->GetText()); }

void BlockListViewController::VisitFields(FieldVisitor& fields) {
    fields.Required("list", _blockedListController);
    fields.Required("loading", _loadingView);
    fields.Required("searchField", _searchField);
    fields.Required("search", _search);
    fields.Required("empty", _emptyMessage);
    fields.Operation<&BlockListViewController::Search>("Search", this);
}

} // namespace Lexmoor
