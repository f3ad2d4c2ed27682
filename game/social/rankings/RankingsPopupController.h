#pragma once

// The rankings of the friends and of the server.

#include "game/contracts/events/Rankings.h"
#include "game/social/rankings/RankingData.h"
#include "game/ui/Forward.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Lexmoor {

/// Anybody's picture in a round frame; a silhouette where there is none.
class RankingsPortrait : public Component, public IRankingsPortrait {
public:
    void SetData(const SocialData& user, std::shared_ptr<Sprite> positionFrame) override;

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _portrait;
    Ref<Image> _frame;
    std::shared_ptr<Sprite> _silhouette;
};

class RankingListCell : public Component {
public:
    void SetData(const RankingUserData& data, bool isPlayer);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _background;
    Color _playerColor;
    Ref<Text> _levelField;
    Ref<Text> _nameField;
    Ref<Text> _pointsField;
    Ref<Text> _positionField;
    Ref<Image> _positionIcon;
    /// Of the first places.
    std::vector<std::shared_ptr<Sprite>> _icons;
    std::vector<std::shared_ptr<Sprite>> _frames;
    Ref<RankingsPortrait> _userPortrait;

    std::optional<Color> _defaultColor;
};

/// While the player's row is out of sight, a copy of it stays at the edge behind which it is.
class RankingListController : public RecyclingList {
public:
    /// Leads to the player.
    void SetData(RankingData data);
    /// Stays where it is.
    void UpdateData(RankingData data);

    void OnLateUpdate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Fill(SceneObject& row, int index) override;
    Routine ScrollToPlayer();

    Ref<RankingListCell> _topPlayerRankingCell;
    Ref<RankingListCell> _bottomPlayerRankingCell;
    RankingData _data;
    int _playerIndex = -1;
};

class RankingsPopupController : public Component {
public:
    static constexpr const char* kTemplate = "RankingsPopup";

    void DisplayFriendsRankings() { Display(RankingType::Friends); }
    void DisplayLocalRankings() { Display(RankingType::Local); }
    void Close();

    void OnCreate() override;
    void OnStart() override { Refresh(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    void Refresh();
    void OnFriendListChanged();
    void Display(RankingType type);
    /// Shows the invitation, too: below the ranking, or in its place.
    RankingData ShowFriends();
    void OnLocalLoaded(const RankingData& data);
    void Show(RankingData data);

    Ref<RankingListController> _list;
    Ref<SceneObject> _loading;
    Ref<SceneObject> _inviteBanner;
    Ref<SceneObject> _noFriends;
    Ref<Button> _friendsTabButton;
    Ref<Button> _localTabButton;

    RankingType _type = RankingType::Friends;
    /// The server's ranking, until another screen has covered this one.
    std::optional<RankingData> _local;
    int _requests = 0;
};

/// Opens the rankings.
class RankingsButtonController : public Component {
public:
    void OnButtonClick();

    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Lexmoor
