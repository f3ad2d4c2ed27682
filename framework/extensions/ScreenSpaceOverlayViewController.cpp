#include "framework/extensions/ScreenSpaceOverlayViewController.h"

#include "engine/base/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Canvas.h"

namespace Brindle::EngineExtensions {

bool ScreenSpaceOverlayViewController::IsAnyShown() {
    return std::ranges::any_of(World::Current().FindComponents<ScreenSpaceOverlayViewController>(),
                               &ScreenSpaceOverlayViewController::LiesOverScreens);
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
