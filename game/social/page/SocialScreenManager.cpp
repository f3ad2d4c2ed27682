/*
 * Turns the "social_screen" table into a sorted list of cards with a few limits, and keeps for the
 * player whether the page's tutorial may still start. The configuration side holds no player
 * state, so its level checks ask the player services whenever they are called. The player side
 * reads its flag from the document; where the section is missing, AfterInit settles the flag, so
 * it has to run after Parse. The trigger, badge and lock classes at the end store nothing and ask
 * these two services each time.
 */
#include "game/social/page/SocialScreenManager.h"

#include "game/model/config/ConfigParser.h"
#include "game/model/config/ConfigValues.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/utils/Documents.h"
#include "game/social/inbox/InboxManager.h"
#include "game/social/invites/InviteManager.h"

#include "framework/core/utils/IReadFollower.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"

#include <array>

namespace Lexmoor {
namespace {

/// One that this version doesn't know counts as the first.
std::string KnownCardType(const std::string& type) {
    // The first entry doubles as the fallback, so putting another in front changes what unknown
    // cards become.
    static constexpr std::array kTypes{"facebook_connect",
                                       "multiplayer",
                                       "rankings",
                                       "invite_friends",
                                       "inbox",
                                       "share",
                                       "community_instagram",
                                       "community_facebook_group",
                                       "community_facebook_page"};
    if (std::ranges::find(kTypes, type) != kTypes.end())
        return type;
    NoteMisread(type, "kind of card");
    return kTypes.front();
}

} // namespace

void SocialScreenModel::Parse(const AttrDic& config) {
    // Without the table all fields keep their values. Before any successful parse that means the
    // page is inactive and has no cards.
    if (!config.ContainsKey("social_screen"))
        return;
    const AttrDic table = config["social_screen"].AsDic();
    const AttrDic globals = ConfigParser::ParseGlobalJson(table["globals"]);
    _isActive = VersionUtils::IsAppWithin(globals.GetValue("minimum_version").ToString()) &&
                globals.GetValue("enabled").ToBool();
    MinLevel = globals.GetValue("minimum_level").ToInt();
    FacebookUrl = globals.GetValue("facebook_url").ToString();
    FacebookGroupUrl = globals.GetValue("facebook_group_url").ToString();
    InstagramUrl = globals.GetValue("instagram_url").ToString();
    _minTutorialLevelForExistingUsers = globals.GetValue("minimum_tutorial_level_for_existing_users").ToInt();
    _tutorialOnlyForExistingUsers = globals.GetValue("tutorial_only_existing_users").ToBool();

    // Rows are appended below, so parsing a second time would otherwise list the cards twice.
    SocialCards.clear();
    for (const Attr& row : table["cards"].AsList()) {
        const AttrDic card = row.AsDic();
        // Disabled rows are kept as well, with their flag, so whoever finds a card here still has
        // to test Enabled.
        SocialCards.push_back({.Id = card.GetValue("id").ToString(),
                               .IsForThisVersion = VersionUtils::IsAppWithin(card.GetValue("min_version").ToString()),
                               .DisplayOrder = card.GetValue("display_order").ToInt(),
                               .CardType = KnownCardType(card.GetValue("type").ToString()),
                               .Enabled = card.GetValue("enabled").ToBool(),
                               .TitleTid = card.GetValue("title_tid").ToString(),
                               .MinLevel = card.GetValue("minimum_level").ToInt()});
    }
    // The sort isn't stable: cards with an equal display_order may end up in either order.
    std::ranges::sort(SocialCards, {}, &SocialScreenCardModel::DisplayOrder);
}

// The limit itself is enough: with MinLevel 10, a player at level 10 gets in.
bool SocialScreenModel::PlayerIsEnoughLevel() const { return Service<IPlayerData>().Level() >= MinLevel; }

bool SocialScreenModel::PlayerShouldSeeTutorial() const {
    return _tutorialOnlyForExistingUsers &&
           Service<PlayerModel>().HighestLevelNotCompleted() >= _minTutorialLevelForExistingUsers;
}

void SocialScreenManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_model);
    injector.Required(_inbox);
    injector.Required(_invites);
}

void SocialScreenManager::Parse(const AttrDic& document) {
    const auto stored = document.TryGet("social_screen");
    _isNew = !stored;
    // Only a stored false turns the tutorial off; a section without the key counts as true.
    // Testing _isNew first keeps the missing section from being dereferenced.
    _showTutorial =
        _isNew || !stored->AsDic().ContainsKey("show_tutorial") || stored->AsDic().GetValue("show_tutorial").ToBool();
}

void SocialScreenManager::AfterInit(PlayerModel&) {
    // Clearing the mark makes this a single decision: another call leaves the flag alone, as it
    // does for a player whose document had the section.
    if (std::exchange(_isNew, false))
        _showTutorial = _model->PlayerShouldSeeTutorial();
}

// Once this is written the section exists, so the next Parse takes the flag from it and AfterInit
// no longer decides.
void SocialScreenManager::Serialize(AttrDic& document) const {
    document.Set("social_screen", Documents::Wrap("show_tutorial", AttrValue(_showTutorial)));
}

bool SocialScreenManager::IsInviteFriendsCardActive() const {
    // Of several such cards the one with the lowest DisplayOrder is found, as the list is sorted
    // by it.
    const auto card = std::ranges::find(_model->SocialCards, "invite_friends", &SocialScreenCardModel::CardType);
    return card != _model->SocialCards.end() && card->Enabled;
}

// Milestones add one each, however many are waiting, while the inbox adds its own count: a duel
// milestone, an invitation milestone and an inbox count of 3 make 5.
int SocialScreenManager::AlertCount() const {
    const auto* duels = FindService<IDuelsCard>();
    int count = duels && duels->IsActive() && duels->HasMilestoneToCollect() ? 1 : 0;
    if (IsInviteFriendsCardActive() && _invites->MilestoneToCollect())
        ++count;
    if (_inbox->IsInboxActiveAndHasMessages())
        count += _inbox->GetMessageAlertCount();
    return count;
}

bool IsSocialScreenTutorialActiveTrigger::Completed() const {
    const auto& page = Service<SocialScreenManager>();
    return page.Model().IsOpen() && page.ShowTutorial();
}

int SocialScreenAlertController::AlertNumber() const { return Service<SocialScreenManager>().AlertCount(); }

bool SocialScreenButtonLockController::IsUnlocked() const { return Service<SocialScreenModel>().IsOpen(); }

} // namespace Lexmoor
