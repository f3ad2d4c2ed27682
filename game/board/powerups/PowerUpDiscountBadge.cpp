/*
 * Watches the discount service each frame and, when the percentage for its button's power-up
 * changes, has the button reload its price and then updates badge and colour. Near the end of a
 * discount the label counts seconds instead of showing the percentage.
 */
#include "game/board/powerups/PowerUpDiscountBadge.h"

#include "game/board/powerups/PowerUpButtonController.h"
#include "game/contracts/features/PowerUpDiscount.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizeTextKey.h"

#include "engine/animation/Tween.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

constexpr float kGoingSeconds = 0.5f;

} // namespace

// Must be read before UpdateView first recolours the price, or the usual colour would be lost.
void PowerUpDiscountBadge::OnStart() { _usualColor = _price->GetColor(); }

void PowerUpDiscountBadge::UpdateView() {
    _price->SetColor(_percent ? _lowerColor : _usualColor);
    if (_percent) {
        _label->SetText(Locale::LocalizeTextKey("store.discount").AddParamValue(_percent).Localize());
        _badge->SetActive(true);
        // A duration of 0 restores full size at once, after an earlier discount has shrunk the
        // badge.
        Tween::ScaleTo(_badge, 1, 0);
    } else if (_badge->IsActive()) {
        Tween::ScaleTo(_badge, 0, kGoingSeconds).OnComplete([badge = _badge] {
            // The badge may be gone by the time the tween ends.
            if (badge)
                badge->SetActive(false);
        });
    }
}

void PowerUpDiscountBadge::OnUpdate() {
    const auto* discount = FindService<IPowerUpDiscount>();
    if (!discount)
        return;
    // Each frame: the button must never show another price than it takes.
    if (const int percent = discount->DiscountOf(_button->ResourceType());
        std::exchange(_percent, percent) != percent) {
        _button->ReloadView();
        UpdateView();
    }
    if (const auto seconds = _percent ? discount->LastSeconds() : std::nullopt)
        _label->SetText(std::to_string(*seconds));
}

void PowerUpDiscountBadge::VisitFields(FieldVisitor& fields) {
    fields.Required("button", _button);
    fields.Required("badge", _badge);
    fields.Required("label", _label);
    fields.Required("price", _price);
    fields.Field("lowerColor", _lowerColor);
}

} // namespace Lexmoor
