/*
 * Decides how the campaign's nodes look and which made-up users stand beside them. Node images are
 * named after the level's type, and the colour depends on whether the node is blocked. Made-up
 * users have fixed places worked out from the level number, so the same level gives the same place
 * and, with an unchanged avatar list, the same face. A real player on a level takes precedence
 * over a made-up one.
 */
#include "game/map/campaign/StandardLevelMapModifier.h"

#include "game/cosmetics/VanityManager.h"
#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/map/campaign/StandardStrategies.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"

#include <algorithm>

namespace Lexmoor {
namespace {

bool HasFakeUser(int level) {
    constexpr int kPlaces[] = {4, 12, 24, 36, 43};
    // Level 54 leaves 4 and is a place; level 60 leaves 10 and is not. The absolute value covers
    // negative levels, whose remainder is negative in C++.
    return std::ranges::count(kPlaces, std::abs(level % 50)) > 0;
}

void ShowFakeUser(int level, Image& image) {
    const auto& avatars = Service<VanityManager>().Config.Avatars;
    // With 10 avatars, level 24 leaves 4 and takes index 3. A remainder of 0 is raised to 1, so
    // that the index does not fall below 0. An empty list leaves the image alone.
    if (const int count = static_cast<int>(avatars.size()); count > 0)
        AvatarHelper::LoadAvatar(image, avatars.begin()[std::max(std::abs(level % count), 1) - 1]->Id);
}

/// "bomb_node"
std::string NodeImageOf(const LevelModelShared& level) { return ToLower(EnumName(level.Type)) + "_node"; }

} // namespace

void StandardLevelMapModifier::DoWithNodeLevelImage(NodeState, const LevelModelShared* level, WithImage action) {
    action(NodeImageOf(*level));
}

void StandardLevelMapModifier::DoWithButtomImagePressed(NodeState, const LevelModelShared* level, WithImage action) {
    action(NodeImageOf(*level) + "_press");
}

void StandardLevelMapModifier::DoWithNodeColor(NodeState state, Callback<Color> action) {
    action(state == NodeState::Blocked ? Color{0.6f, 0.6f, 0.6f, 0.6f} : kWhite);
}

void StandardLevelMapModifier::DoIfPlayer(int level, const std::string&, Callback<> ifPlayer, Callback<> ifNot) {
    (level == Service<PlayerModel>().HighestLevelNotCompleted() ? ifPlayer : ifNot)();
}

bool StandardLevelMapModifier::CanBeFakeUser(int level, const std::string& language) const {
    return HasFakeUser(level) && !Service<IGameSocialUserManager>().IsPlayerInLevel(level, language);
}

bool StandardLevelMapModifier::TryDisplayFakeUser(int level, const std::string& language, Image& image) {
    if (!CanBeFakeUser(level, language) || Service<IFacebookConnectionController>().HasConnectedBefore())
        return false;
    ShowFakeUser(level, image);
    return true;
}

std::string StandardLevelMapModifier::GetUserName(int level, const std::string& language, bool forceSocialName) {
    auto& users = Service<IGameSocialUserManager>();
    const std::string name = users.GetUserName(level, language, forceSocialName);
    // An empty name is kept where names are not displayed, or where no made-up user can stand and
    // the player has connected before. Otherwise a made-up name replaces it.
    const bool isReal =
        !users.ShouldDisplayUserName() || !name.empty() ||
        (!CanBeFakeUser(level, language) && Service<IFacebookConnectionController>().HasConnectedBefore());
    return isReal ? name : users.GetFakeUserName(level);
}

bool StandardLevelMapModifier::TryDisplayNextFakeUser(int level, Image& image, int& userLevel) {
    // Starts behind the given level and ends within fifty steps, as the places repeat: from 43 the
    // next is 54. userLevel is written even when the result is false.
    for (userLevel = level + 1; !HasFakeUser(userLevel);)
        ++userLevel;
    if (userLevel > CampaignLevelCount())
        return false;
    ShowFakeUser(userLevel, image);
    return true;
}

bool StandardLevelMapModifier::TryDisplayPreviousFakeUser(int level, Image& image, int& userLevel) {
    // Unlike the search forwards, this one may stop at the given level itself. From 50 it goes
    // down to 43; from 3 it runs to 0 and reports false.
    for (userLevel = level; userLevel > 0 && !HasFakeUser(userLevel);)
        --userLevel;
    if (userLevel < 1)
        return false;
    ShowFakeUser(userLevel, image);
    return true;
}

} // namespace Lexmoor
