#pragma once

// The friends page's cards.

#include "game/social/page/SocialScreenController.h"
#include "game/social/rankings/RankingData.h"

namespace Lexmoor {

class ProgressBar;
struct InviteReward;

class SocialFacebookConnectOfferCardController : public BaseSocialCellView {
public:
    void Connect();
    void VisitFields(FieldVisitor& fields) override;
};

class SocialRankingsCardController : public BaseSocialCellView {
public:
    void SetData(const SocialScreenCardModel& card) override;
    void OnButtonClick();
    void VisitFields(FieldVisitor& fields) override;

private:
    void DisplayUserData(const RankingData& data);

    Ref<Text> _userNameText;
    Ref<Text> _userScoreText;
    Ref<Text> _userLevelText;
    Ref<Text> _userPositionText;
    /// Until there are figures; newer ones take their place.
    Ref<SceneObject> _spinner;
    Ref<Image> _portrait;
    /// Of the first places.
    std::vector<Ref<SceneObject>> _medals;
    bool _isLoading = false;
};

class SocialInboxCardController : public BaseSocialCellView {
public:
    void SetData(const SocialScreenCardModel& card) override;
    void OnButtonClick();
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _countText;
};

class SocialShareCardController : public BaseSocialCellView {
public:
    void Share();
    void VisitFields(FieldVisitor& fields) override;
};

/// Leads to one of the publisher's pages.
class SocialCommunityCardController : public BaseSocialCellView {
public:
    void OnInstaButtonClick();
    void OnFbButtonClick();
    void OnFbGroupButtonClick();
    void VisitFields(FieldVisitor& fields) override;
};

/// A milestone on the invite card.
class InviteFriendsRewardDetail : public Component {
public:
    /// `nextAmount` is that of the milestone after it; 0 for the last.
    void Setup(const InviteReward& milestone, int nextAmount);
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SceneObject> _achievedImage;
    Ref<SceneObject> _completedImage;
    Ref<Text> _neededFriends;
    Ref<Text> _rewardAmount;
    Ref<Image> _rewardImage;
    /// Of the way from here to the next.
    Ref<Slider> _percentageCompleted;
};

/// Collects the milestone that is reached, or invites.
class SocialInviteCardController : public BaseSocialCellView {
public:
    void SetData(const SocialScreenCardModel& card) override;
    void OnButtonClick();
    void VisitFields(FieldVisitor& fields) override;

private:
    void CollectReward();
    void UpdateState();

    Ref<Text> _amountText;
    std::vector<Ref<InviteFriendsRewardDetail>> _rewardDetailList;
    Ref<LocalizedTextBase> _buttonText;
    Ref<ProgressBar> _currentMilestoneProgressBar;
    Ref<Image> _currentMilestoneRewardImage;
};

/// Shares the invitation, and closes once that is done.
class InviteFriendsPopupController : public Component {
public:
    static constexpr const char* kTemplate = "InviteFriendsPopup";

    void Share(const std::string& type);
    void Close();

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void SetWaiting(bool isWaiting);

    Ref<SceneObject> _activeVisuals;
    Ref<SceneObject> _waitingVisuals;
};

/// Sparks on a share button, for players who want effects. Its shine is the template's.
class ShareButtonFxController : public Component {
public:
    void OnEnable() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    std::shared_ptr<Template> _effectTemplate;
    Ref<SceneObject> _effect;
};

/// Opens the invitation.
class ShareButtonController : public Component {
public:
    void Share();
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Lexmoor
