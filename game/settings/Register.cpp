/*
 * Enters the components of the settings in the registry, each under a text name. The names equal
 * the class names letter for letter but are separate strings, so renaming a class doesn't rename
 * its entry. The abstract bases of the buttons have no entry, since no object can be made of them;
 * a new concrete button needs a line of its own.
 */
#include "game/settings/Register.h"

#include "game/settings/SettingButtons.h"
#include "game/settings/SettingSwitches.h"
#include "game/settings/SettingsPopupController.h"
#include "game/settings/languages/LanguageChoice.h"
#include "game/settings/languages/LanguageLoaderPopup.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {

void RegisterSettings(Registry& registry) {
    registry.Add<SettingsPopupController>("SettingsPopupController");
    registry.Add<MusicButtonController>("MusicButtonController");
    registry.Add<SoundButtonController>("SoundButtonController");
    registry.Add<VibrationButtonController>("VibrationButtonController");
    registry.Add<VisualEffectsController>("VisualEffectsController");
    registry.Add<NotificationsButtonController>("NotificationsButtonController");
    registry.Add<HintFirstLettersSettingController>("HintFirstLettersSettingController");
    // Not to be confused with SaveBatteryController, which is no Component and has no entry.
    registry.Add<SaveBatteryButtonController>("SaveBatteryButtonController");
    registry.Add<PuzzleLanguageButtonController>("PuzzleLanguageButtonController");
    registry.Add<UiLanguageButtonController>("UiLanguageButtonController");
    registry.Add<RateButtonController>("RateButtonController");
    registry.Add<HelpshiftButtonController>("HelpshiftButtonController");
    registry.Add<AdConsentButtonController>("AdConsentButtonController");
    // This and the next three share LinkButtonController and differ only in the configuration key
    // of their address, yet each needs its own entry.
    registry.Add<PrivacyButtonController>("PrivacyButtonController");
    registry.Add<ToSButtonController>("ToSButtonController");
    registry.Add<DoNotSellMyInfoButtonController>("DoNotSellMyInfoButtonController");
    registry.Add<AdPartnersButtonController>("AdPartnersButtonController");
    registry.Add<RestorePurchasesButtonController>("RestorePurchasesButtonController");
    registry.Add<DeleteAccountButtonController>("DeleteAccountButtonController");

    registry.Add<LanguageChoiceWidget>("LanguageChoiceWidget");
    registry.Add<UiLanguageChoiceController>("UiLanguageChoiceController");
    // The screen that PuzzleLanguageButtonController opens.
    registry.Add<CampaignLanguageChoiceController>("CampaignLanguageChoiceController");
    registry.Add<LanguageLoaderPopup>("LanguageLoaderPopup");
}

} // namespace Lexmoor
