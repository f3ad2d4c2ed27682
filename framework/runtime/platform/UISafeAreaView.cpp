/*
 * Fits a rectangle's anchors to the part of the screen that is free of insets. OnStart records the
 * screen's state and fits at once; OnUpdate then compares at intervals and fits again when the
 * screen, the safe area or a percentage has changed, or when the last try failed.
 */
#include "framework/runtime/platform/UISafeAreaView.h"

#include "framework/core/logging/Log.h"
#include "framework/runtime/platform/DeviceScreen.h"

#include "engine/base/Clock.h"
#include "engine/base/Exception.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Screen.h"

namespace Brindle::SafeArea {

void UISafeAreaView::VisitFields(FieldVisitor& fields) {
    fields.Field("updateDelay", _updateDelay);
    fields.Field("horizontalPercentage", _horizontalPercentage);
    fields.Field("bottomPercentage", _bottomPercentage);
}

void UISafeAreaView::OnStart() {
    // Called for what it records: the next check then finds the state unchanged and doesn't fit a
    // second time.
    OrientationChanged();
    UpdateSafeArea();
}

void UISafeAreaView::OnUpdate() {
    // Unscaled time keeps the checks going while game time is slowed or paused.
    _sinceCheck += Clock::Current().UnscaledDeltaTime();
    if (_sinceCheck < _updateDelay)
        return;
    _sinceCheck = 0;
    if (CanUpdateSafeArea())
        UpdateSafeArea();
}

bool UISafeAreaView::OrientationChanged() {
    // Each exchange stores the new value and hands back the old one, so a change is reported once
    // and then counts as known.
    const Screen& screen = Screen::Current();
    const Vector2 size = std::exchange(_screenSize, screen.Size());
    const Rect safeArea = std::exchange(_screenSafeArea, screen.SafeArea());
    return size != _screenSize || safeArea != _screenSafeArea;
}

bool UISafeAreaView::CanUpdateSafeArea() {
    // OrientationChanged has to stay first: behind another condition it could be skipped, and its
    // record of the screen would go stale.
    return OrientationChanged() || _forceUpdateSafeArea || _horizontalPercentageApplied != _horizontalPercentage ||
           _bottomPercentageApplied != _bottomPercentage;
}

void UISafeAreaView::UpdateSafeArea() {
    try {
        ApplySafeArea(CurrentSafeArea());
        _forceUpdateSafeArea = false;
        _updated.Raise();
        _isSafeAreaUpdated = true;
    } catch (...) {
        Log::e(MessageOf(std::current_exception()));
        // The new screen state is already recorded by now, so without this flag the next check
        // would see no reason to try again.
        _forceUpdateSafeArea = true;
    }
}

void UISafeAreaView::ApplySafeArea(const Rect& area) {
    if (area == Rect())
        return;
    const Vector2 screen = Hardware::DeviceScreen::Size();
    const Vector2 part{_horizontalPercentage, _bottomPercentage};
    Transform& rectangle = GetTransform();
    // Anchors are fractions of the screen. On a height of 2000 with an area from y 100 to 1900,
    // they are 0.05 and 0.95; a bottom percentage of 0.5 halves both insets, to 0.025 and 0.975.
    rectangle.SetAnchors(
        {area.x * part.x / screen.x, area.y * part.y / screen.y},
        {1 - (screen.x - area.MaxX()) * part.x / screen.x, 1 - (screen.y - area.MaxY()) * part.y / screen.y});
    rectangle.SetOffsetMin({});
    rectangle.SetOffsetMax({});
    _horizontalPercentageApplied = _horizontalPercentage;
    _bottomPercentageApplied = _bottomPercentage;
}

void UISafeAreaView::Apply() {
    for (UISafeAreaView* view : World::Current().FindComponents<UISafeAreaView>())
        view->UpdateSafeArea();
}

void UISafeAreaView::Apply(const Rect& area) {
    for (UISafeAreaView* view : World::Current().FindComponents<UISafeAreaView>())
        view->ApplySafeArea(area);
}

} // namespace Brindle::SafeArea
