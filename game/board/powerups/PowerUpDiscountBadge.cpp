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

IPowerUpDiscount* Discount() { return FindService<IPowerUpDiscount>(); }

} // namespace

void PowerUpDiscountBadge::OnStart() {
    _usualColor = _price->GetColor();
    if (auto* discount = Discount())
        _changed = discount->DiscountChanged.Subscribe(Bind(this, [this] {
            _button->ReloadView();
            UpdateView();
        }));
    UpdateView();
}

void PowerUpDiscountBadge::UpdateView() {
    const auto* discount = Discount();
    const int percent = discount ? discount->DiscountOf(_button->ResourceType()) : 0;
    _price->SetColor(percent ? _lowerColor : _usualColor);
    if (percent) {
        _label->SetText(Locale::LocalizeTextKey("store.discount").AddParamValue(percent).Localize());
        _badge->SetActive(true);
        Tween::ScaleTo(_badge, 1, 0);
    } else if (_badge->IsActive()) {
        Tween::ScaleTo(_badge, 0, kGoingSeconds).OnComplete([badge = _badge] {
            if (badge)
                badge->SetActive(false);
        });
    }
}

void PowerUpDiscountBadge::OnUpdate() {
    if (!_badge->IsActive())
        return;
    if (const auto* discount = Discount())
        if (const auto seconds = discount->LastSeconds())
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
