#pragma once

// What decides whether the friends page is open, and what it lists.

#include "game/model/Sections.h"
#include "game/ui/buttons/ButtonBadges.h"

#include "framework/dependency/IInjectable.h"
#include "framework/ui/tutorials/ITutorialComponent.h"

#include "engine/base/Object.h"

namespace Lexmoor {

class InboxManager;
class InviteManager;

/// A card as the configuration has it.
struct SocialScreenCardModel {
    std::string Id;
    bool IsForThisVersion = true;
    int DisplayOrder = 0;
    std::string CardType;
    bool Enabled = false;
    std::string TitleTid;
    int MinLevel = 0;
};

/// The table "social_screen".
class SocialScreenModel : public Object, public IConfigSection {
public:
    void Parse(const AttrDic& config) override;

    bool IsActive() const { return _isActive; }
    bool PlayerIsEnoughLevel() const;
    bool IsOpen() const { return IsActive() && PlayerIsEnoughLevel(); }
    bool PlayerShouldSeeTutorial() const;

    int MinLevel = 0;
    std::string FacebookUrl;
    std::string FacebookGroupUrl;
    std::string InstagramUrl;
    /// In their order on the page.
    std::vector<SocialScreenCardModel> SocialCards;

private:
    bool _isActive = false;
    int _minTutorialLevelForExistingUsers = 0;
    bool _tutorialOnlyForExistingUsers = false;
};

/// How the duels take part in the page. While nobody binds this, it has no card for them.
class IDuelsCard {
public:
    virtual ~IDuelsCard() = default;

    virtual bool IsActive() const = 0;
    virtual bool HasMilestoneToCollect() const = 0;
    /// The card; its root has a `BaseSocialCellView`.
    virtual std::string CardTemplate() const = 0;
};

class SocialScreenManager : public Object, public IPlayerSection, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    const SocialScreenModel& Model() const { return *_model; }
    /// The page's tutorial may still start.
    bool ShowTutorial() const { return _showTutorial; }
    /// The number on the page's button.
    int AlertCount() const;
    bool IsInviteFriendsCardActive() const;

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void AfterInit(PlayerModel& player) override;

private:
    SocialScreenModel* _model = nullptr;
    InboxManager* _inbox = nullptr;
    InviteManager* _invites = nullptr;
    bool _showTutorial = true;
    bool _isNew = true;
};

/// Waits until the page's tutorial is due.
class IsSocialScreenTutorialActiveTrigger : public Tutorial::TutorialComponent {
public:
    bool Completed() const override;
};

// On the menu's button.

class SocialScreenAlertController : public AlertController {
public:
    bool MustDisplayAlertIcon() const override { return AlertNumber() > 0; }
    int AlertNumber() const override;
};

class SocialScreenButtonLockController : public ButtonLockController {
public:
    bool IsUnlocked() const override;
};

} // namespace Lexmoor
