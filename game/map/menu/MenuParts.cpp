/*
 * Makes and drops the content of a page as it is entered and left, and sorts drags on the scroll
 * view into swipes and snaps. A page builds its content from a template and tells it that it is
 * shown only once it is active. The scroll view moves to no page itself: at the end of a drag it
 * raises one event, a swipe to either side or a snap with the nearest page, and leaves the rest to
 * its listeners.
 */
#include "game/map/menu/MenuParts.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Screen.h"

namespace Lexmoor {

void PortraitPage::OnNavigatedTo() {
    _onNavigatedTo.Raise();
    // The event is raised on every entry, but content that exists is kept: the menu enters its
    // page again each time its screen is shown.
    if (_pageTemplateName.empty() || _page)
        return;
    _page = &Resources::Require<Template>(_pageTemplateName)->Instantiate(&Object(), CopyName::Same);
    // Runs on the world and holds only the content, so it needs nothing of this page while it
    // waits.
    World::Current().StartRoutine(DelayedOnPageShown(_page));
}

Routine PortraitPage::DelayedOnPageShown(Ref<SceneObject> content) {
    co_await EndOfFrame();
    while (content && !content->IsActiveInHierarchy())
        co_await NextFrame();
    // The content may have been destroyed during the wait, when the page was left early.
    if (content)
        content->Send("OnPageShown");
}

void PortraitPage::OnNavigatedAway() {
    _onNavigatedAway.Raise();
    // Cleared before the content hears of it, so the next entry builds a new one.
    if (SceneObject* page = std::exchange(_page, nullptr)) {
        page->Send("OnPageHidden");
        page->Destroy();
    }
}

void PortraitPage::VisitFields(FieldVisitor& fields) {
    fields.Field("onNavigatedTo", _onNavigatedTo);
    fields.Field("onNavigatedAway", _onNavigatedAway);
    fields.Field("onNavigatedToSame", _onNavigatedToSame);
    fields.Field("pageTemplateName", _pageTemplateName);
}

void ActivableItem::VisitFields(FieldVisitor& fields) {
    fields.Field("onActivate", OnActivate);
    fields.Field("onDeactivate", OnDeactivate);
}

void SwipyScrollRect::SetPagesWidth(float width) {
    float left = 0;
    for (const auto& page : Content()->Children()) {
        // With a width of 800, three pages start at 0, 800 and 1600, and the content becomes 2400
        // wide.
        page->GetTransform().SetInset(Transform::Edge::Left, left, width);
        left += width;
    }
    Content()->GetTransform().SetWidth(left);
}

void SwipyScrollRect::OnLateUpdate() {
    ScrollView::OnLateUpdate();
    if (Scrollbar* bar = HorizontalBar(); bar && bar->Size() != HandlerSize)
        bar->SetSize(HandlerSize);
}

void SwipyScrollRect::OnBeginDrag(PointerData& pointer) {
    if (!_dragable)
        return;
    ScrollView::OnBeginDrag(pointer);
    _swipeStartPosition = Screen::Current().ToLocal(GetTransform(), pointer.position);
    _swipeStartTime = Clock::Current().Time();
    // The base class decides whether the drag counts, so this asks only after it has seen the
    // pointer.
    if (IsDragging())
        DragStarted.Raise();
}

void SwipyScrollRect::OnEndDrag(PointerData& pointer) {
    if (!IsDragging())
        return;
    ScrollView::OnEndDrag(pointer);
    StopMovement();
    const float way = Screen::Current().ToLocal(GetTransform(), pointer.position).x - _swipeStartPosition.x;
    // Multiplying by the time avoids a division by zero. At a limit of 1000, a drag of 0.2 seconds
    // has to cover more than 200 units to be a swipe.
    if (std::abs(way) > _swipeDetectionLimit * (Clock::Current().Time() - _swipeStartTime))
        (way > 0 ? _onSwipeRight : _onSwipeLeft).Raise();
    else
        SnapStarted.Raise(NearestPage());
}

int SwipyScrollRect::NearestPage() const {
    const auto distance = [position = Position(Axis::Horizontal)](float centre) { return std::abs(centre - position); };
    const auto nearest = std::ranges::min_element(_normalizedPageCenters, {}, distance);
    // -1 if there are no centres. With centres 0, 0.5 and 1, a position of 0.3 gives page 1.
    return nearest == _normalizedPageCenters.end() ? -1 : static_cast<int>(nearest - _normalizedPageCenters.begin());
}

void SwipyScrollRect::VisitFields(FieldVisitor& fields) {
    fields.Field("swipeDetectionLimit", _swipeDetectionLimit);
    fields.Field("dragable", _dragable);
    fields.Field("pageCenters", _normalizedPageCenters);
    fields.Field("onSwipeLeft", _onSwipeLeft);
    fields.Field("onSwipeRight", _onSwipeRight);
    ScrollView::VisitFields(fields);
}

} // namespace Lexmoor
