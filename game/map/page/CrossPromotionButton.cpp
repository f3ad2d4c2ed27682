#include "game/map/page/CrossPromotionButton.h"

#include "framework/ui/screens/UIScreen.h"

#include "engine/scene/World.h"

namespace Lexmoor {

void CrossPromotionButtonSingleton::OnStart() {
    for (CrossPromotionButtonWidget* place : World::Current().FindComponents<CrossPromotionButtonWidget>())
        place->Borrow();
}

void CrossPromotionButtonWidget::OnStart() {
    UI::UIScreen& menu = *Object().GetInParents<UI::UIScreen>();
    menu.Show.Add(Bind(this, [this](UI::UIScreen&) { Borrow(); }));
    menu.Hide.Add(Bind(this, [this](UI::UIScreen&) { Return(); }));
    Borrow();
}

void CrossPromotionButtonWidget::Borrow() {
    for (const auto* button : World::Current().FindComponents<CrossPromotionButtonSingleton>()) {
        _crossPromoButton = &button->Object();
        _crossPromoButton->SetParent(&Object());
        _crossPromoButton->GetTransform().SetLocalScale(1);
        _crossPromoButton->GetTransform().SetAnchoredPosition({});
    }
}

void CrossPromotionButtonWidget::Return() {
    if (_crossPromoButton && _crossPromoButton->Parent() == &Object())
        _crossPromoButton->KeepAcrossScenes();
}

} // namespace Lexmoor
