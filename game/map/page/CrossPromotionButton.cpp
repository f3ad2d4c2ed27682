/*
 * Moves a button that outlives its scene to a place beside the map. Either side may start first: a
 * starting button makes the places borrow, and a starting place looks for a button itself. The
 * place borrows again whenever its screen shows and returns the button when it hides.
 */
#include "game/map/page/CrossPromotionButton.h"

#include "framework/ui/screens/UIScreen.h"

#include "engine/base/Fields.h"
#include "engine/scene/Transform.h"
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
    // Stays hidden unless a button is found below.
    if (_background)
        _background->SetActive(false);
    for (const auto* button : World::Current().FindComponents<CrossPromotionButtonSingleton>()) {
        _crossPromoButton = &button->Object();
        _crossPromoButton->SetParent(&Object());
        Transform& transform = _crossPromoButton->GetTransform();
        transform.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        transform.SetPivot({0.5f, 0.5f});
        transform.SetLocalScale(1);
        transform.SetAnchoredPosition({});
        if (_background)
            _background->SetActive(true);
    }
}

void CrossPromotionButtonWidget::Return() {
    // Another place may have taken the button meanwhile, and must not lose it when this one hides.
    if (_crossPromoButton && _crossPromoButton->Parent() == &Object())
        _crossPromoButton->KeepAcrossScenes();
}

void CrossPromotionButtonWidget::VisitFields(FieldVisitor& fields) { fields.Field("background", _background); }

} // namespace Lexmoor
