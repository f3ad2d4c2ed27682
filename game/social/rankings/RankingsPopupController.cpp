/*
 * Shows the friends' or the server's ranking in a list of recycled rows. The popup keeps the
 * chosen tab and the last server ranking; Display picks the source, and both sources end in Show,
 * which hands the list its own copy. Friends are ranked at once from the users already known,
 * while the server's ranking arrives later through OnLocalLoaded, or a failure leads back to the
 * friends. The list finds the player's row by its position and decides in each late update whether
 * a pinned copy stands in for it.
 */
#include "game/social/rankings/RankingsPopupController.h"

#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/social/friends/FriendsManager.h"
#include "game/social/users/SocialUsersManager.h"
#include "game/ui/parts/ShownName.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

/// None behind the last.
std::shared_ptr<Sprite> Of(const std::vector<std::shared_ptr<Sprite>>& sprites, int position) {
    // Positions count from 1: with three sprites, 1 to 3 give indices 0 to 2, while 0 and 4 give
    // none.
    return position > 0 && position <= std::ssize(sprites) ? sprites[static_cast<size_t>(position - 1)] : nullptr;
}

} // namespace

// --- A row -----------------------------------------------------------------------------------------------------------

void RankingsPortrait::SetData(const SocialData& user, std::shared_ptr<Sprite> positionFrame) {
    // Rows are reused, so a load begun for the previous user has to be cancelled or its picture
    // could land on this one. The silhouette replaces the old picture in the meantime.
    AvatarHelper::CancelLoadUserAvatar(*_portrait);
    _portrait->SetSprite(_silhouette);
    AvatarHelper::LoadRankingAvatar(*_portrait, user);
    if (_frame) {
        // The frame is tested before the next line moves it away.
        _frame->Object().SetActive(positionFrame != nullptr);
        _frame->SetSprite(std::move(positionFrame));
    }
}

void RankingsPortrait::VisitFields(FieldVisitor& fields) {
    fields.Required("portrait", _portrait);
    fields.Field("frame", _frame);
    fields.Required("silhouette", _silhouette);
}

void RankingListCell::SetData(const RankingUserData& data, bool isPlayer) {
    // Remembered at the first call, before any tint. Later the row may still wear the player's
    // colour from an earlier use, and the original couldn't be read back.
    if (!_defaultColor)
        _defaultColor = _background->GetColor();
    _background->SetColor(isPlayer ? _playerColor : *_defaultColor);
    ShowName(*_nameField, data.Player.Name);
    _pointsField->SetText(std::to_string(data.Points));
    // A level of 0 or less counts as unknown and shows a dash.
    if (_levelField)
        _levelField->SetText(data.Player.MaxLevel > 0 ? std::to_string(data.Player.MaxLevel) : "-");
    _positionField->SetText(std::to_string(data.Position));
    // Number and icon exclude each other: positions 1 to 3 show the icon, and the rest, 0
    // included, show the number.
    _positionField->Object().SetActive(!data.IsTopPosition());
    _positionIcon->SetSprite(Of(_icons, data.Position));
    _positionIcon->Object().SetActive(data.IsTopPosition());
    _userPortrait->SetData(data.Player, Of(_frames, data.Position));
}

void RankingListCell::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Field("playerColor", _playerColor);
    fields.Field("levelField", _levelField);
    fields.Required("nameField", _nameField);
    fields.Required("pointsField", _pointsField);
    fields.Required("positionField", _positionField);
    fields.Required("positionIcon", _positionIcon);
    fields.Field("icons", _icons);
    fields.Field("frames", _frames);
    fields.Required("userPortrait", _userPortrait);
}

// --- The list --------------------------------------------------------------------------------------------------------

void RankingListController::SetData(RankingData data) {
    // The routine started here waits before it reads the data, so it uses whatever ranking the
    // list holds by then.
    UpdateData(std::move(data));
    JumpTo(0);
    StartRoutine(ScrollToPlayer());
}

void RankingListController::UpdateData(RankingData data) {
    _data = std::move(data);
    // The player may be missing from the rows. The index is then -1, which matches no row, so
    // nothing is tinted and no copy is pinned.
    const auto player = std::ranges::find(_data.Players, _data.PlayerPosition, &RankingUserData::Position);
    _playerIndex = player == _data.Players.end() ? -1 : static_cast<int>(player - _data.Players.begin());
    // Both copies are hidden until the next late update decides. Without a player's row,
    // OnLateUpdate returns before it touches them, so a copy from the previous data would stay
    // visible.
    for (const auto& pinned : {_topPlayerRankingCell, _bottomPlayerRankingCell}) {
        pinned->Object().SetActive(false);
        if (_playerIndex >= 0)
            pinned->SetData(*player, true);
    }
    // Comes last because Fill reads both the data and the player's index.
    Reset(static_cast<int>(_data.Players.size()));
}

Routine RankingListController::ScrollToPlayer() {
    constexpr int kRowsAbove = 4;
    co_await Seconds(0.3);
    // For position 20 among 50 rows the target is index 16, with the player at index 19. A player
    // at position 73, appended as the last of 51 rows, is capped to 50 and gives 46. Positions up
    // to 4 give no target above 0, and the list stays at the top.
    if (const int target = std::min(_data.PlayerPosition, Count() - 1) - kRowsAbove; target > 0)
        ScrollTo(target, 0.5f, 0, 0.5f);
}

void RankingListController::Fill(SceneObject& row, int index) {
    const RankingUserData& data = _data.Players[static_cast<size_t>(index)];
    row.Get<RankingListCell>()->SetData(data, index == _playerIndex);
}

void RankingListController::OnLateUpdate() {
    RecyclingList::OnLateUpdate();
    if (_playerIndex < 0 || Rows().empty())
        return;
    // It begins to leave the view where its copy lies, and so seems to stay there.
    const SceneObject* row = RowOf(_playerIndex);
    // The distance from copy to row in heights of the copy, positive when the row is higher. With
    // the top copy at y 500 and 100 high, a row at 520 gives 0.2, and the copy is shown.
    const auto rowsAbove = [row](const SceneObject& copy) {
        const Rect place = copy.GetTransform().WorldBounds();
        return (row->GetTransform().WorldBounds().y - place.y) / place.height;
    };
    // A hundredth of a height is ignored, so rounding doesn't switch a copy on while the row lies
    // exactly on it.
    constexpr float kSliver = 0.01f;
    SceneObject& top = _topPlayerRankingCell->Object();
    SceneObject& bottom = _bottomPlayerRankingCell->Object();
    // Without a live row for the player, the indices tell the side: if rows 10 to 18 are live,
    // index 5 shows the top copy and index 25 the bottom one.
    top.SetActive(row ? rowsAbove(top) > kSliver : _playerIndex < Rows().front().index);
    bottom.SetActive(row ? rowsAbove(bottom) < -kSliver : _playerIndex > Rows().back().index);
}

void RankingListController::VisitFields(FieldVisitor& fields) {
    fields.Required("topPlayerRankingCell", _topPlayerRankingCell);
    fields.Required("bottomPlayerRankingCell", _bottomPlayerRankingCell);
    RecyclingList::VisitFields(fields);
}

// --- The popup -------------------------------------------------------------------------------------------------------

void RankingsPopupController::OnCreate() {
    Get<UIScreen>()->Uncovered.Add(Bind(this, [this](UIScreen&) { Refresh(); }));
    Service<FriendsManager>().OnFriendListChanged.Add(Bind<&RankingsPopupController::OnFriendListChanged>(this));
}

void RankingsPopupController::Refresh() {
    // Dropping the server's ranking makes its tab ask again. What is known of the friends is shown
    // before the updates start; a change in the friend list then arrives through
    // OnFriendListChanged.
    _local.reset();
    Display(_type);
    Service<FriendsManager>().UpdateFriends();
    Service<SocialUsersManager>().RefreshFriends();
}

void RankingsPopupController::OnFriendListChanged() {
    // UpdateData keeps the scroll position, where Show would jump to the top. On the other tab
    // nothing may run, as ShowFriends also switches the banners on.
    if (_type == RankingType::Friends)
        _list->UpdateData(ShowFriends());
}

void RankingsPopupController::Display(RankingType type) {
    // A refresh passes the current tab and so makes no sound.
    if (std::exchange(_type, type) != type)
        Audio::Play("btn_close");
    _friendsTabButton->SetInteractable(type != RankingType::Friends);
    _localTabButton->SetInteractable(type != RankingType::Local);
    _inviteBanner->SetActive(false);
    _noFriends->SetActive(false);
    if (type == RankingType::Friends)
        return Show(ShowFriends());
    if (_local)
        return Show(*_local);
    _loading->SetActive(true);
    _list->Object().SetActive(false);
    // The number tells an outdated failure from the current one. If the player leaves the tab and
    // returns while request 1 is pending, request 2 starts, and a failure of 1 no longer throws
    // them back to the friends.
    const auto giveUp = [this, request = ++_requests] {
        if (request == _requests && _type == RankingType::Local)
            DisplayFriendsRankings();
    };
    Service<RankingsDataLoader>().Load(type, _loading->GetInChildren<Image>(), // which only shows while its tab waits
                                       Bind<&RankingsPopupController::OnLocalLoaded>(this), Bind(this, giveUp));
}

RankingData RankingsPopupController::ShowFriends() {
    auto& users = Service<SocialUsersManager>();
    std::vector<SocialData> friends;
    for (const FacebookAndSocialData& each : users.Friends()) {
        // A copy, so that filling in the Facebook name below doesn't alter the user held by the
        // service.
        friends.push_back(*each.SocialData);
        if (friends.back().Name.empty() && each.FacebookUser)
            friends.back().Name = each.FacebookUser->Name;
    }
    const bool hasFriends = Service<FriendsManager>().HasFriends(); // the server may not have told of them yet
    _inviteBanner->SetActive(hasFriends);
    _noFriends->SetActive(!hasFriends);
    // Without friends the ranking still has one row: the player, at position 1.
    return RankingData::OfFriends(std::move(friends), *users.LocalPlayerSocialData());
}

void RankingsPopupController::OnLocalLoaded(const RankingData& data) {
    const SocialData& player = *Service<SocialUsersManager>().LocalPlayerSocialData();
    _local = data;
    const int position = data.PlayerPosition, count = static_cast<int>(data.Players.size());
    // Assumes that rows follow their positions without gaps, so position 3 is at index 2. Behind
    // the last row the player is appended: position 73 after 50 rows becomes row 51 and keeps its
    // 73. Position 0 adds a row only when the list is empty.
    if (position > 0 && position <= count)
        _local->Players[static_cast<size_t>(position - 1)].Player.AvatarId = player.AvatarId;
    else if (position >= count)
        _local->Players.push_back({player, position, player.Points});
    // The answer is kept even if the player has changed tabs, so returning shows it without a new
    // request.
    if (_type == RankingType::Local)
        Show(*_local);
}

void RankingsPopupController::Show(RankingData data) {
    if (Get<UIScreen>()->IsLeaving()) // an answer came too late
        return;
    _loading->SetActive(false);
    _list->Object().SetActive(true);
    _list->SetData(std::move(data));
}

void RankingsPopupController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void RankingsPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("list", _list);
    fields.Required("loading", _loading);
    fields.Required("inviteBanner", _inviteBanner);
    fields.Required("noFriends", _noFriends);
    fields.Required("friendsTabButton", _friendsTabButton);
    fields.Required("localTabButton", _localTabButton);
    fields.Operation<&RankingsPopupController::DisplayFriendsRankings>("DisplayFriendsRankings", this);
    fields.Operation<&RankingsPopupController::DisplayLocalRankings>("DisplayLocalRankings", this);
    fields.Operation<&RankingsPopupController::Close>("Close", this);
}

void RankingsButtonController::OnButtonClick() {
    Audio::Play("btn_main");
    PushPopup(RankingsPopupController::kTemplate);
}

void RankingsButtonController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&RankingsButtonController::OnButtonClick>("OnButtonClick", this);
}

} // namespace Lexmoor
