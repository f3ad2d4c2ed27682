/*
 * Decides from the player's progress and the configuration whether the saga map is closed, and
 * derives fast play and the back button's visibility from that answer.
 */
#include "game/modes/GameFlowHelper.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/buttons/ButtonBadges.h"

#include "framework/dependency/Service.h"

#include "engine/scene/SceneObject.h"

namespace Lexmoor {
namespace {

const ConfigModel& Config() { return Service<ConfigModel>(); }

bool HidesBackButton() { return Config().GetGlobal<bool>("hide_back_button_on_fast_play"); }

} // namespace

bool GameFlowHelper::IsSagaMapDisabled(const PlayerModel& player, bool endLevelPopup) {
    const auto* map = FindService<MapModel>();
    // Index 1 is the second cell. Without a map or that cell, the map counts as disabled.
    const MapCellData* secondCell = map ? map->GetCellData(1) : nullptr;
    if (!secondCell || (endLevelPopup && Config().GetGlobal<bool>("disable_end_level_home")))
        return true;
    // If the second cell starts at level 21, a highest level of 20 keeps the map closed and 21
    // opens it.
    return player.LanguagesProgressionData.MaxLevel() < secondCell->StartingLevel();
}

bool GameFlowHelper::IsFastPlayActive(const PlayerModel& player) {
    return Config().GetGlobal<bool>("force_fast_play") || IsSagaMapDisabled(player);
}

void GameFlowHelper::HandleLevelBackButton(SceneObject& backButton, const PlayerModel& player) {
    if (IsSagaMapDisabled(player))
        return backButton.SetActive(!HidesBackButton());
    backButton.SetActive(true);
    if (auto* badge = backButton.Get<AlertVisualController>())
        badge->UpdateAlertIcon();
}

void GameFlowHelper::ActivateLevelBackButtonFromTutorial(SceneObject& backButton, bool visible) {
    // When the configuration hides the button, the tutorial leaves its state untouched.
    if (!HidesBackButton())
        backButton.SetActive(visible);
}

} // namespace Lexmoor
