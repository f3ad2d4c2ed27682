/*
 * Shows views on overlay canvases above the screens and decides which of them hears the back key.
 * No list of open views is kept: each question searches the current world for components of this
 * type and compares the sorting orders of their outermost canvases. Showing a view gives it its
 * order, and the back key check later relies on that order.
 */
#include "framework/extensions/ScreenSpaceOverlayViewController.h"

#include "engine/base/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/input/Blindfold.h"
#include "engine/ui/input/EventSystem.h"
#include "engine/ui/input/GraphicRaycaster.h"
#include "engine/ui/input/Initiative.h"
#include "engine/ui/input/Input.h"

namespace Brindle::EngineExtensions {
namespace {

/// Only the outermost one is sorted; none before the view has one.
Canvas* CanvasOf(const Component& view) { return Canvas::RootOf(view.Object()); }

int OrderOf(const Component& view) { return CanvasOf(view) ? CanvasOf(view)->SortingOrder() : 0; }

} // namespace

bool ScreenSpaceOverlayViewController::IsAnyShown() {
    return std::ranges::any_of(World::Current().FindComponents<ScreenSpaceOverlayViewController>(),
                               &ScreenSpaceOverlayViewController::LiesOverScreens);
}

bool ScreenSpaceOverlayViewController::HearsBackKey() const {
    // Only a strictly higher order blocks the key, so the view doesn't block itself, and views
    // that serve as screens don't block it either.
    return Input::WentDown(Key::Escape) &&
           std::ranges::none_of(
               World::Current().FindComponents<ScreenSpaceOverlayViewController>(),
               [this](const auto* other) { return other->LiesOverScreens() && OrderOf(*other) > OrderOf(*this); });
}

int ScreenSpaceOverlayViewController::OrderOnTop() const {
    // The first view gets 100; with others at 100 and 103 the next one gets 104. The view's own
    // order is left out, so showing it again while it is on top doesn't raise it further.
    int order = 100;
    for (const auto* other : World::Current().FindComponents<ScreenSpaceOverlayViewController>())
        if (other != this && other->_overrideSortingOrder)
            order = std::max(order, OrderOf(*other) + 1);
    return order;
}

void ScreenSpaceOverlayViewController::Show() {
    // A view that already lies within a canvas gets none of its own; the mode and order below are
    // then set on that outermost canvas.
    if (!CanvasOf(*this)) {
        GetOrAdd<Canvas>();
        GetOrAdd<GraphicRaycaster>();
    }
    Canvas& canvas = *CanvasOf(*this);
    canvas.SetMode(CanvasMode::Overlay);
    if (_overrideSortingOrder)
        canvas.SetSortingOrder(OrderOnTop());
    if (auto* events = EventSystem::Current(); events && LiesOverScreens())
        events->SetSelected(nullptr); // no key reaches below it
    Object().SetActive(true);
    if (!Initiative::IsPlayers() && LiesOverScreens())
        Blindfold::PutOn(Object());
}

void ScreenSpaceOverlayViewController::Hide() { Object().SetActive(false); }

void ScreenSpaceOverlayViewController::Remove() { Object().Destroy(); }

void ScreenSpaceOverlayViewController::VisitFields(FieldVisitor& fields) {
    fields.Field("overrideSortingOrder", _overrideSortingOrder);
}

} // namespace Brindle::EngineExtensions
