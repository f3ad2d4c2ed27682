/*
 * Decides whether a player knew the map before the bottom bar came, and runs the tutorial steps
 * that follow from it. The data manager stores the player's level at the first load and compares
 * it with the level where the map's second world begins; the trigger reads that answer. The steps
 * then switch the menu page, enable or disable its buttons and hand out a reward through a popup.
 * The page and button steps complete at once when there is no menu, so the tutorial cannot hang on
 * them.
 */
#include "game/map/bottom_bar/BottomBar.h"

#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/rewards/feedback/RewardImagePopupController.h"
#include "game/ui/popups/ConfirmationVariants.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

using LXEconomy::RewardType;

constexpr const char* kDataKey = "bottom_bar";
constexpr const char* kDoneKey = "verification_done";
constexpr const char* kLevelKey = "verification_player_level";

/// Where the map first moves on to a new world; -1 when it never does.
int GetFirstSeenMapLevel(const MapModel& map) {
    // Walks the cells with the number of each one's first level. With cells of 20 and 15 levels it
    // tests level 21 at index 1, then 36 at index 2. Index 0 is skipped because level 1 opens the
    // first world.
    int levelNumber = 1;
    for (int index = 0; index < map.TotalCells(); ++index) {
        if (index > 0 && map.IsFirstLevelOfWorld(levelNumber))
            return levelNumber;
        levelNumber += map.GetCellData(index)->TotalLevels;
    }
    return -1;
}

} // namespace

void BottomBarDataManager::Parse(const AttrDic& document) {
    const AttrDic data = document[kDataKey].AsDic();
    _oldPlayerVerificationDone = data.GetValue(kDoneKey).ToBool();
    _playerLevelOnVerification = data.GetValue(kLevelKey).ToInt();
}

void BottomBarDataManager::Serialize(AttrDic& document) const {
    AttrDic data;
    data.SetValue(kDoneKey, _oldPlayerVerificationDone);
    data.SetValue(kLevelKey, _playerLevelOnVerification);
    document.Set(kDataKey, data);
}

void BottomBarDataManager::OnGameWasLoaded() {
    // The exchange sets the flag and gives back its old value, so the level is stored once. Later
    // loads compare that stored level, and the answer does not drift as the player moves on.
    if (!std::exchange(_oldPlayerVerificationDone, true))
        _playerLevelOnVerification = Service<IPlayerData>().Level();
    _playerHasSeenMapBeforeBarFeature = _playerLevelOnVerification >= GetFirstSeenMapLevel(Service<MapModel>());
}

void BottomBarOldPlayerTutorialTrigger::Start() { _manager = FindService<BottomBarDataManager>(); }

void BottomBarPageSwitchTutorialStep::Start() {
    PortraitMenuControl* menu = PortraitMenuControl::Find();
    if (!menu)
        return Complete();
    // Subscribed before the move below, so that a signal raised during the move is heard. The
    // qualified call bypasses this class's own Reset, which would drop the subscription while its
    // callback runs and miss a later return to the page.
    _pageSelected = menu->PageSelected.Subscribe(
        [this](ItemIdentifier page) { page == _pageId ? Complete() : TutorialComponent::Reset(); });
    menu->GoToImmediateAllowSame(_pageId);
}

void BottomBarPageSwitchTutorialStep::Reset() {
    _pageSelected.Reset();
    TutorialComponent::Reset();
}

void BottomBarPageSwitchTutorialStep::VisitFields(FieldVisitor& fields) { fields.Field("pageId", _pageId); }

void BottomBarButtonsEnableTutorialStep::Start() {
    if (PortraitMenuControl* menu = PortraitMenuControl::Find())
        menu->SetButtonsEnable(_buttonState == ButtonState::Enable);
    Complete();
}

void BottomBarButtonsEnableTutorialStep::VisitFields(FieldVisitor& fields) {
    fields.Field("buttonState", _buttonState);
}

void BottomBarRewardTutorialStep::Start() {
    const ResourcePool* reward = Service<IEconomyManager>().TryGetReward(RewardType::DefaultCompensationReward);
    *_isDone = !reward || reward->IsEmpty();
    if (!*_isDone)
        BottomBarRewardPopupController::SpawnPopup([isDone = _isDone](BottomBarRewardPopupController& popup) {
            popup.Init(RewardType::DefaultCompensationReward, [isDone] { *isDone = true; });
        });
}

void BottomBarRewardPopupController::SpawnPopup(Callback<BottomBarRewardPopupController&> onCreated) {
    PushPopup<BottomBarRewardPopupController>("ConfirmationImagePopup_BottomBarRewardVariant", std::move(onCreated));
}

void BottomBarRewardPopupController::Init(RewardType rewardType, Callback<> onClose) {
    Get<ConfirmationImagePopupController>()
        ->SetSprite("icons/gift")
        .HideCloseButton()
        .SetTitleAndDescription("bottom_bar_old_player_reward_title", "bottom_bar_old_player_reward_desc")
        .SetConfirmationCallback([=, this] {
            auto& economy = Service<IEconomyManager>();
            if (const ResourcePool* reward = economy.TryGetReward(rewardType)) {
                economy.ApplyReward(rewardType, "old_user_bottom_bar_tutorial");
                // The screen is hidden after this callback has returned, so the handler holds its
                // own copy of the reward to show.
                Get<UIScreen>()->Hidden.Add([shown = *reward](UIScreen&) {
                    RewardImagePopupController::SpawnPopup(
                        [shown](RewardImagePopupController& popup) { popup.Init(shown, "shop_icon_gold13", {}); });
                });
            }
            // Runs even when no reward was found, so the waiting step still completes.
            onClose();
        });
}

} // namespace Lexmoor
