/*
 * Declares the friends screen, its recycling list and the two kinds of cells. The screen makes a
 * `MultiplayerFriendCellData` for each friend it shows, the list sorts them and adds titles, and
 * each row ends in a friend cell or a title cell depending on its user data. Deletion travels the
 * other way, through a callback that the screen gives to the list and the list to its cells.
 */
#pragma once

// Whom the player may challenge: the friends, those who are online first.

#include "game/contracts/social/SocialData.h"
#include "game/ui/Forward.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Engine {
class InputField;
}

namespace Lexmoor {

class MultiplayerPortraitController;
class TopBarController;

/// A friend, or the title over a group of them.
struct MultiplayerFriendCellData {
    /// None for a title.
    SocialDataPtr UserData;
    // Counted from the player's side; a title leaves both numbers at 0.
    int WinsAgainstHim = 0;
    int LosesAgainstHim = 0;
    // In a title, the state of the group below it, which decides its text and colours.
    bool IsOnline = false;
    bool IsFacebookFriend = false;

    bool IsTitle() const { return !UserData; }
};

// Shows one friend at a time and is filled again for another when the list reuses it.
class MultiplayerFriendCellController : public Component {
public:
    void SetData(const MultiplayerFriendCellData& row, Callback<const SocialDataPtr&> onDelete);
    void OnClickPlay();
    void OnClickDelete();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<MultiplayerPortraitController> _userPortrait;
    Ref<Text> _winsLabel;
    Ref<Text> _losesLabel;
    Color _facebookFrameColor{0.31f, 0.62f, 1, 1};
    Color _normalFrameColor{0.96f, 0.84f, 0.75f, 1};

    // The friend on whom both clicks act; not set before the first `SetData`.
    SocialDataPtr _friendData;
    Callback<const SocialDataPtr&> _onDelete;
};

class MultiplayerFriendsTitleController : public Component {
public:
    void SetData(bool isOnline);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<LocalizedTextBase> _title;
    Ref<Image> _background;
    Color _onlineBackgroundColor{0.67f, 0.87f, 0.93f, 1};
    Color _onlineTextColor{0.21f, 0.56f, 0.68f, 1};
    Color _offlineBackgroundColor{1, 0.69f, 0.63f, 1};
    Color _offlineTextColor{0.78f, 0.23f, 0.13f, 1};
};

class MultiplayerFriendsListController : public RecyclingList {
public:
    using Rows = std::vector<MultiplayerFriendCellData>;

    /// By group and name, with a title over each group.
    static Rows Arrange(Rows friends);

    /// `FilterList` shows them.
    void SetItems(Rows friends, Callback<const SocialDataPtr&> onDelete);
    /// Shows those with the text in their names, as it is typed.
    void FilterList(const std::string& text);

    void VisitFields(FieldVisitor& fields) override;

private:
    SceneObject& OriginalOf(int index) override;
    void Fill(SceneObject& row, int index) override;

    Ref<SceneObject> _titleCell;
    // The complete sorted list with its titles. Filtering only reads it, so nothing has to be
    // sorted again while the player types.
    Rows _originalSortedItems;
    // What passed the last filter. The indices that the recycling list hands to `OriginalOf` and
    // `Fill` count these rows.
    Rows _rows;
    Callback<const SocialDataPtr&> _onDelete;
};

class MultiplayerFriendsController : public Component {
public:
    static constexpr const char* kTemplate = "duels/friends/MultiplayerFriends";

    void Search();
    void ConnectToFacebook();
    void ShowBlocked();

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void OnScreenShown();
    void OnScreenHidden();
    void UpdateVisuals();
    void OnFriendsStatusReady();
    void OnDeleteFriend(const SocialDataPtr& friendData);

    Ref<TopBarController> _topBarController;
    Ref<SceneObject> _connectToFacebook;
    Ref<SceneObject> _noFriends;
    Ref<SceneObject> _friends;
    Ref<SceneObject> _loading;
    Ref<InputField> _searchField;
    Ref<MultiplayerFriendsListController> _friendsListController;

    // Filled while the screen is shown and emptied when it is hidden or removed, so a hidden
    // screen does not react to changes.
    std::vector<Subscription> _changes;
};

} // namespace Lexmoor
