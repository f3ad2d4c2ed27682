#include "framework/extensions/ScreenSpaceOverlayViewController.h"

#include "engine/base/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/input/Input.h"

namespace Brindle::EngineExtensions {

bool ScreenSpaceOverlayViewController::IsAnyShown() {
    return std::ranges::any_of(World::Current().FindComponents<ScreenSpaceOverlayViewController>(),
                               &ScreenSpaceOverlayViewController::LiesOverScreens);
}

bool ScreenSpaceOverlayViewController::HearsBackKey() const {
    if (!Input::WentDown(Key::Escape))
        return false;
    const auto orderOf = [](const ScreenSpaceOverlayViewController& view) {
        return view.Get<Canvas>() ? view.Get<Canvas>()->SortingOrder() : 0;
    };
    return std::ranges::none_of(
        World::Current().FindComponents<ScreenSpaceOverlayViewController>(),
        [&](const auto* other) { return other->LiesOverScreens() && orderOf(*other) > orderOf(*this); });
}

void ScreenSpaceOverlayViewController::Show() {
    Canvas& canvas = GetOrAdd<Canvas>();
    canvas.SetMode(CanvasMode::Overlay);
    if (_overrideSortingOrder)
        canvas.SetSortingOrder(_sortingOrder++);
    Object().SetActive(true);
}

void ScreenSpaceOverlayViewController::Hide() {
    ReturnSortingOrder();
    Object().SetActive(false);
}

void ScreenSpaceOverlayViewController::Remove() {
    ReturnSortingOrder();
    Object().Destroy();
}

void ScreenSpaceOverlayViewController::ReturnSortingOrder() const {
    if (_overrideSortingOrder)
        --_sortingOrder;
}

void ScreenSpaceOverlayViewController::VisitFields(FieldVisitor& fields) {
    fields.Field("overrideSortingOrder", _overrideSortingOrder);
}

} // namespace Brindle::EngineExtensions
