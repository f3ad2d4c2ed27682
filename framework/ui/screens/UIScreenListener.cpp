/*
 * Forwards one kind of screen event from the manager above it to the operations bound in the
 * template. OnStart picks the manager's event through EventOf and subscribes, and OnScreenEvent
 * then lets through the screens whose names fit. Without a manager among the parents it logs an
 * error and stays silent.
 */
#include "framework/ui/screens/UIScreenListener.h"

#include "framework/core/logging/Log.h"
#include "framework/ui/screens/UIScreen.h"
#include "framework/ui/screens/UIScreenManager.h"

#include <algorithm>

namespace Brindle::UI {
namespace {

Event<UIScreen&>& EventOf(IUIScreenEvents& events, ScreenListenableActions action) {
    switch (action) {
    case ScreenListenableActions::Create:
        return events.CreatedScreen();
    case ScreenListenableActions::Show:
        return events.ShowScreen();
    case ScreenListenableActions::Shown:
        return events.ShownScreen();
    case ScreenListenableActions::Hide:
        return events.HideScreen();
    case ScreenListenableActions::Hidden:
        return events.HiddenScreen();
    case ScreenListenableActions::Remove:
        return events.RemovedScreen();
    }
    throw ArgumentOutOfRangeException("eventToListen");
}

} // namespace

void UIScreenListener::OnStart() {
    auto* manager = Object().GetInParents<UIScreenManager>();
    if (!manager)
        return Log::e("UIScreenListener must be child of a UIScreenManager.", this);
    _subscription = EventOf(*manager, _eventToListen).Subscribe(Bind<&UIScreenListener::OnScreenEvent>(this));
}

void UIScreenListener::OnScreenEvent(UIScreen& screen) {
    // A prefix is compared because Initialize appends a number: "shop" fits "shop (4)", but also
    // "shopOffer (5)". Several fitting names still give one call, and an empty list without
    // anyScreen gives none.
    const auto isMeant = [&](const std::string& name) { return screen.Name().starts_with(name); };
    if (_listenAnyScreen || std::ranges::any_of(_screenNamesToListen, isMeant))
        _onScreenEvent.Raise();
}

void UIScreenListener::VisitFields(FieldVisitor& fields) {
    fields.Field("event", _eventToListen);
    fields.Field("anyScreen", _listenAnyScreen);
    fields.Field("screens", _screenNamesToListen);
    fields.Field("call", _onScreenEvent);
}

} // namespace Brindle::UI
