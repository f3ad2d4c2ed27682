/*
 * Sets up the menus in two separate ways. The installer binds services that live in the container,
 * such as the error handler, the battery saver and the profile's tracking, and Initialize resolves
 * two of them at the start. RegisterMenus fills the registry with the components of the settings,
 * languages, profile, dictionary, bottom bar and main menu, each under a name. A new service
 * therefore belongs in InstallBindings, and a new component in RegisterMenus.
 */
#include "game/map/MenusInstaller.h"

#include "game/map/bottom_bar/BottomBar.h"
#include "game/map/dictionary/DictionaryViewController.h"
#include "game/map/dictionary/WordsDefinitionsScroll.h"
#include "game/map/errors/GameErrorHandler.h"
#include "game/map/languages/LanguageChoice.h"
#include "game/map/languages/LanguageLoaderPopup.h"
#include "game/map/main_menu/MainMenuController.h"
#include "game/map/main_menu/MainMenuThemeController.h"
#include "game/map/main_menu/NoAdsWidgets.h"
#include "game/map/profile/EditProfilePopupController.h"
#include "game/map/profile/ProfilePopupController.h"
#include "game/map/profile/ProfileTrackingManager.h"
#include "game/map/settings/SaveBatteryController.h"
#include "game/map/settings/SettingButtons.h"
#include "game/map/settings/SettingSwitches.h"
#include "game/map/settings/SettingsPopupController.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void MenusInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // Enters this installer among the IInitializable objects, the interface through which
    // Initialize below is reached.
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<GameErrorHandler>().ToSingle();
    // The global handler is a lookup of the single bound above, so code that asks for either type
    // shares one object and its state.
    container.Bind<GameLoading::IGlobalErrorHandler>({}, 1).ToLookup<GameErrorHandler>();

    BindPlayerSection<SaveBatteryController>(container);
    // The controller is bound as a player section first, and the listener then points to that same
    // object, so the notice of a loaded game reaches the instance that holds the player's data.
    container.Bind<AppEvents::IGameWasLoadedListener>().ToLookup<SaveBatteryController>();
    container.Bind<SaveBatteryTracker>().ToSingle();

    BindPlayerSection<BottomBarDataManager>(container);
    container.Bind<AppEvents::IGameWasLoadedListener>().ToLookup<BottomBarDataManager>();

    // Bound by interface alone, so users depend on IProfileTrackingManager and the class behind it
    // can be exchanged here.
    container.Bind<IProfileTrackingManager>().ToSingle<ProfileTrackingManager>();
    container.Bind<IVanityAvatarListener>().ToSingle<ProfileAvatarListener>();
}

void MenusInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // The results are dropped on purpose: resolving is what brings these objects into being,
    // without waiting for some other code to ask for them.
    container.Resolve<SaveBatteryTracker>();
    container.Resolve<BottomBarDataManager>();
}

// The names are plain strings, which renaming a class leaves as they are. Whatever looks a
// component up by its name depends on the string, so change one only together with its users.
void RegisterMenus(Registry& registry) {
    registry.Add<SettingsPopupController>("SettingsPopupController");
    registry.Add<MusicButtonController>("MusicButtonController");
    registry.Add<SoundButtonController>("SoundButtonController");
    registry.Add<VibrationButtonController>("VibrationButtonController");
    registry.Add<VisualEffectsController>("VisualEffectsController");
    registry.Add<NotificationsButtonController>("NotificationsButtonController");
    registry.Add<HintFirstLettersSettingController>("HintFirstLettersSettingController");
    registry.Add<SaveBatteryButtonController>("SaveBatteryButtonController");
    registry.Add<PuzzleLanguageButtonController>("PuzzleLanguageButtonController");
    registry.Add<UiLanguageButtonController>("UiLanguageButtonController");
    registry.Add<RateButtonController>("RateButtonController");
    registry.Add<HelpshiftButtonController>("HelpshiftButtonController");
    registry.Add<AdConsentButtonController>("AdConsentButtonController");
    registry.Add<PrivacyButtonController>("PrivacyButtonController");
    registry.Add<ToSButtonController>("ToSButtonController");
    registry.Add<DoNotSellMyInfoButtonController>("DoNotSellMyInfoButtonController");
    registry.Add<AdPartnersButtonController>("AdPartnersButtonController");
    registry.Add<RestorePurchasesButtonController>("RestorePurchasesButtonController");
    registry.Add<DeleteAccountButtonController>("DeleteAccountButtonController");

    // The choices for the interface's language and for the campaign's are separate components, as
    // are their two buttons in the settings above.
    registry.Add<LanguageChoiceWidget>("LanguageChoiceWidget");
    registry.Add<UiLanguageChoiceController>("UiLanguageChoiceController");
    registry.Add<CampaignLanguageChoiceController>("CampaignLanguageChoiceController");
    registry.Add<LanguageLoaderPopup>("LanguageLoaderPopup");

    registry.Add<ProfileButtonController>("ProfileButtonController");
    registry.Add<ProfilePopupController>("ProfilePopupController");
    registry.Add<StatController>("StatController");
    registry.Add<EditProfilePopupController>("EditProfilePopupController");

    registry.Add<DictionaryViewController>("DictionaryViewController");
    registry.Add<WordsDefinitionsScroll>("WordsDefinitionsScroll");
    registry.Add<WordDefinitionCellView>("WordDefinitionCellView");

    // The trigger and the three steps of the bottom bar's tutorial are entered one by one, so a
    // new step needs its own line here.
    registry.Add<BottomBarOldPlayerTutorialTrigger>("BottomBarOldPlayerTutorialTrigger");
    registry.Add<BottomBarPageSwitchTutorialStep>("BottomBarPageSwitchTutorialStep");
    registry.Add<BottomBarButtonsEnableTutorialStep>("BottomBarButtonsEnableTutorialStep");
    registry.Add<BottomBarRewardTutorialStep>("BottomBarRewardTutorialStep");
    registry.Add<BottomBarRewardPopupController>("BottomBarRewardPopupController");

    // MainMenuController and its theme have separate entries, so either can be placed without the
    // other as far as the registry is concerned.
    registry.Add<MainMenuController>("MainMenuController");
    registry.Add<MainMenuThemeController>("MainMenuThemeController");
    registry.Add<NewDailyGoalCheck>("NewDailyGoalCheck");
    registry.Add<NoAdsTimerWidget>("NoAdsTimerWidget");
    registry.Add<TimedNoAdsButtonController>("TimedNoAdsButtonController");
}

} // namespace Lexmoor
