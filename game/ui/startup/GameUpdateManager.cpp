/*
 * Offers a newer version of the game in a popup and reports the player's choice through a
 * callback. `ShowSuggestedUpgrade` either answers false at once or hands the callback to the
 * popup, where both buttons, `CloseScreen` and the Escape key end in `Answer`. The time of the
 * last showing is kept in the injected storage, so `InjectMembers` has to run first.
 */
#include "game/ui/startup/GameUpdateManager.h"

#include "game/model/dates/DateUtils.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/attributes/AttrValue.h"
#include "framework/core/storage/IAttrStorage.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreen.h"

#include "engine/base/Fields.h"
#include "engine/ui/input/Input.h"

namespace Lexmoor {

void GameUpdateManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_storage, Storage::VolatileTag);
}

void GameUpdateManager::ShowSuggestedUpgrade(const Login::SuggestedUpgrade&, Finished finished) {
    constexpr const char* kLastShownKey = "suggested_update_last_shown";
    const std::int64_t now = DateUtils::NowServerTimestamp();
    std::int64_t lastShown = 0; // also when what is stored is damaged
    Guard([&] { lastShown = _storage->Load(kLastShownKey).value_or(Attr()).AsValue().ToLong(); });
    // Shown at 1,000,000, it is due again from 1,086,400 on, a day of 86,400 seconds later. The 0
    // for a missing entry lets it through.
    if (now - TimeUtils::SecondsInADay < lastShown)
        return finished(false);
    UI::Screens().PushAndShow(_popup, true,
                              UI::WithComponent<SuggestedUpgradePopupController>(
                                  [finished](SuggestedUpgradePopupController& popup) { popup.Init(finished); }));
    Guard([&] { _storage->Save(kLastShownKey, AttrValue(now)); }); // else it is only shown again
}

void SuggestedUpgradePopupController::Answer(bool goesToShop) {
    // Taking the callback out of the field lets it run only once: a second press finds it empty
    // and does nothing. Held in a local, it also no longer depends on this component once the
    // popup is popped.
    if (const auto goToShop = std::exchange(_goToShop, nullptr)) {
        PopPopup(*this);
        goToShop(goesToShop);
    }
}

/// It comes while the game loads, when nobody else hears the back key yet.
void SuggestedUpgradePopupController::OnUpdate() {
    // The key counts only while the popup's own screen is on top, so a screen above it is not
    // skipped.
    if (Input::WentDown(Key::Escape) && UI::Screens().TopScreen() == Object().GetInParents<UIScreen>())
        ClosePopup();
}

void SuggestedUpgradePopupController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&SuggestedUpgradePopupController::OpenShop>("OpenShop", this);
    fields.Operation<&SuggestedUpgradePopupController::ClosePopup>("ClosePopup", this);
}

void GameUpdateInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // The template is read when the manager is made, so the installer must still exist then.
    container.Bind<GameUpdateManager>().ToMethod(
        [this] { return std::make_unique<GameUpdateManager>(_suggestedUpdatePopup); });
}

void GameUpdateInstaller::VisitFields(FieldVisitor& fields) {
    fields.Required("suggestedUpdatePopup", _suggestedUpdatePopup);
    Installer::VisitFields(fields);
}

} // namespace Lexmoor
