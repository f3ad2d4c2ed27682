/*
 * Copies the answers of a feature's source components onto a button's badge and lock. Nothing here
 * listens for changes, so the look is only as fresh as the last call of `UpdateAlertIcon` or
 * `UpdateLockState`.
 */
#include "game/ui/buttons/ButtonBadges.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void AlertVisualController::UpdateAlertIcon() {
    if (!_alertController)
        return;
    const bool isShown = _alertController->MustDisplayAlertIcon();
    // The number is asked for only while the badge shows, so a hidden badge keeps its old text.
    if (isShown && _alertNumberText) {
        const int number = _alertController->AlertNumber();
        _alertNumberText->SetText(number < 1 ? "!" : std::to_string(number));
    }
    _alertIcon->SetActive(isShown);
}

void AlertVisualController::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _alertIcon);
    fields.Field("number", _alertNumberText);
    fields.Field("source", _alertController);
}

void ButtonLockVisualController::UpdateLockState() {
    // Without a source, the lock and the icon's color stay as they were.
    if (!_buttonLockController)
        return;
    const bool isUnlocked = _buttonLockController->IsUnlocked();
    _lockIcon->SetActive(!isUnlocked);
    _deselectedIcon->SetColor(isUnlocked ? kWhite : _grey);
}

void ButtonLockVisualController::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _lockIcon);
    fields.Required("deselectedIcon", _deselectedIcon);
    fields.Field("source", _buttonLockController);
    fields.Field("grey", _grey);
}

} // namespace Lexmoor
