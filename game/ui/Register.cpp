/*
 * Ties the kit's UI component types to string names in the registry it is given. RegisterGameUi
 * runs straight through without conditions and keeps nothing itself, so its whole effect lies in
 * that registry. The entries stand in loose groups: bars, buttons, effects, loading, parts,
 * popups, resources and time. A new component of the kit needs its type visible here and a line of
 * its own in the function.
 */
#include "game/ui/Register.h"

#include "game/ui/bars/ProgressBar.h"
#include "game/ui/buttons/ButtonBadges.h"
#include "game/ui/buttons/ButtonEffects.h"
#include "game/ui/buttons/CustomRadio.h"
#include "game/ui/buttons/GameTypeButton.h"
#include "game/ui/buttons/RewardedAdButtonController.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/effects/TravelElementUI.h"
#include "game/ui/effects/UIMeshLine.h"
#include "game/ui/loading/SkeletalAnimationController.h"
#include "game/ui/loading/SkeletalLoader.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/loading/UiAsset.h"
#include "game/ui/parts/BannerSizeAndPositionHelper.h"
#include "game/ui/parts/PageScroll.h"
#include "game/ui/parts/PaginationWidget.h"
#include "game/ui/parts/Scalers.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/ConfirmationVariants.h"
#include "game/ui/popups/GameNotification.h"
#include "game/ui/popups/PayOrVideoPopupController.h"
#include "game/ui/popups/PopupBehaviours.h"
#include "game/ui/popups/UserAgreementWords.h"
#include "game/ui/resources/ResourceWidgets.h"
#include "game/ui/resources/SimpleResourceWidget.h"
#include "game/ui/time/CounterComponent.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

// Each name is a literal, not derived from the type. Renaming a class in the code therefore leaves
// its registered name as it was, and the compiler checks the type but not the spelling of the
// string. Whoever looks up a name must match it letter for letter, as with "ParentSwaper".
void RegisterGameUi(Registry& registry) {
    registry.Add<ProgressBar>("ProgressBar");
    // Builds on ProgressBar, whose Init and VisitFields it calls, yet has an entry of its own. The
    // reward boxes on it need no concrete type from this list: the bar asks the created object for
    // IRewardInProgressBar.
    registry.Add<ProgressBarWithSeparators>("ProgressBarWithSeparators");
    // Reads its own fields straight after those of Component, so changes to the fields of
    // ProgressBar don't reach it.
    registry.Add<MilestoneProgressBar>("MilestoneProgressBar");

    registry.Add<ButtonPressDispatcher>("ButtonPressDispatcher");
    registry.Add<ButtonPressedMovement>("ButtonPressedMovement");
    registry.Add<ButtonPressedMovementOther>("ButtonPressedMovementOther");
    registry.Add<AlertVisualController>("AlertVisualController");
    registry.Add<ButtonLockVisualController>("ButtonLockVisualController");
    registry.Add<PulseButtonEffect>("PulseButtonEffect");
    registry.Add<RewardedAdButtonController>("RewardedAdButtonController");
    // Stands among the buttons although its header lies with the parts. The blank lines group
    // entries for the reader only.
    registry.Add<BannerSizeAndPositionHelper>("BannerSizeAndPositionHelper");
    registry.Add<LockController>("LockController");
    registry.Add<LinkOpener>("LinkOpener");
    registry.Add<CustomRadio>("CustomRadio");
    registry.Add<CustomRadioGroup>("CustomRadioGroup");
    registry.Add<GameTypeButtonVisualsController>("GameTypeButtonVisualsController");

    registry.Add<FxPreserveAspectRatioScaler>("FxPreserveAspectRatioScaler");
    registry.Add<UIParticleEffectLoader>("UIParticleEffectLoader");
    registry.Add<TravelElementUI>("TravelElementUI");
    registry.Add<TravelingElementUIExtension>("TravelingElementUIExtension");
    registry.Add<UIMeshLine>("UIMeshLine");

    registry.Add<SkeletalAnimationController>("SkeletalAnimationController");
    registry.Add<SkeletalLoader>("SkeletalLoader");
    registry.Add<TextureLoadController>("TextureLoadController");
    // Add takes one exact type at a time, so the plain, text and downloadable controllers each
    // have their own line.
    registry.Add<UiAssetController>("UiAssetController");
    registry.Add<TextUiAssetController>("TextUiAssetController");
    registry.Add<DownloadableUiAssetController>("DownloadableUiAssetController");

    registry.Add<PageScroll>("PageScroll");
    registry.Add<PaginationWidget>("PaginationWidget");
    registry.Add<PaginationPage>("PaginationPage");
    registry.Add<ObjectPreserveAspectRatioScaler>("ObjectPreserveAspectRatioScaler");
    registry.Add<UiElementResizer>("UiElementResizer");
    registry.Add<LayoutGroupPreserveRatio>("LayoutGroupPreserveRatio");
    registry.Add<MoveUiController>("MoveUiController");
    registry.Add<AutoDestroy>("AutoDestroy");
    registry.Add<ParentSwaper>("ParentSwaper");
    registry.Add<UIGrayscaleController>("UIGrayscaleController");
    registry.Add<CardGlow>("CardGlow");
    registry.Add<ResetAlphaComponent>("ResetAlphaComponent");
    registry.Add<ResetScaleComponent>("ResetScaleComponent");
    registry.Add<AutoSortingLayerController>("AutoSortingLayerController");

    // The back key leads here too: on the last screen, AskToLeaveGame spawns this type. The
    // variants that follow go under separate names.
    registry.Add<ConfirmationPopupController>("ConfirmationPopupController");
    registry.Add<ConfirmationPopupRedQuitButton>("ConfirmationPopupRedQuitButton");
    registry.Add<ConfirmationAvatarPopupController>("ConfirmationAvatarPopupController");
    registry.Add<ConfirmationImagePopupController>("ConfirmationImagePopupController");
    registry.Add<ConfirmationRewardPopupController>("ConfirmationRewardPopupController");
    registry.Add<NiceErrorPopupController>("NiceErrorPopupController");
    registry.Add<UserAgreementViewControllerWords>("UserAgreementViewControllerWords");
    registry.Add<GameNotificationController>("GameNotificationController");
    registry.Add<GameNotificationSpawner>("GameNotificationSpawner");
    registry.Add<PayOrVideoPopupController>("PayOrVideoPopupController");
    registry.Add<InOutAnimatedPopupController>("InOutAnimatedPopupController");
    registry.Add<BlockableClosePopupController>("BlockableClosePopupController");
    registry.Add<LoadingBlockerController>("LoadingBlockerController");

    registry.Add<CostWidget>("CostWidget");
    registry.Add<ResourceWidget>("ResourceWidget");
    registry.Add<RewardsWidget>("RewardsWidget");
    // Shares the start of its name with the bars at the top, but the full strings differ, so the
    // entries don't collide.
    registry.Add<ProgressBarWithReward>("ProgressBarWithReward");
    registry.Add<SimpleResourceWidget>("SimpleResourceWidget");
    registry.Add<SimpleResourceWidgetContainer>("SimpleResourceWidgetContainer");

    registry.Add<CounterComponent>("CounterComponent");
}

} // namespace Lexmoor
