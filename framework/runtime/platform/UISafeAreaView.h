#pragma once

#include "framework/runtime/platform/CustomSafeAreaHandler.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Brindle::SafeArea {

/// Keeps its rectangle clear of notches, rounded corners and system bars.
class UISafeAreaView : public Component {
public:
    Rect CurrentSafeArea() const { return _customSafeArea.Current(); }

    /// Fits the rectangle now. When the device gives no sound area, the error is logged and the next check tries again.
    void UpdateSafeArea();
    /// Fits the rectangle to this area of the screen; an empty one changes nothing.
    void ApplySafeArea(const Rect& area);

    /// Fit all active views, to the device's safe area or to another one.
    static void Apply();
    static void Apply(const Rect& area);

    /// The rectangle has been fitted, at least once since somebody last said that it isn't.
    bool IsSafeAreaUpdated() const { return _isSafeAreaUpdated; }
    void SetIsSafeAreaUpdated(bool isUpdated) { _isSafeAreaUpdated = isUpdated; }
    /// Raised after each fit.
    Event<>& Updated() { return _updated; }

    // How much of the insets at the sides, and of those above and below, is kept clear: from 0 to 1. They count from
    // the next check on.
    void SetHorizontalPercentage(float percentage) { _horizontalPercentage = percentage; }
    void SetBottomPercentage(float percentage) { _bottomPercentage = percentage; }

    /// Whether there is something to fit; asks `OrientationChanged`.
    bool CanUpdateSafeArea();
    /// The device was turned since this was last asked, or its notch is elsewhere for another reason.
    bool OrientationChanged();

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;
    void OnUpdate() override;

private:
    CustomSafeAreaHandler _customSafeArea;

    // Seconds between two checks.
    float _updateDelay = 1;
    float _horizontalPercentage = 1;
    float _bottomPercentage = 1;

    float _horizontalPercentageApplied = 0;
    float _bottomPercentageApplied = 0;
    float _sinceCheck = 0;
    Vector2 _screenSize;
    Rect _screenSafeArea;
    bool _forceUpdateSafeArea = false;
    bool _isSafeAreaUpdated = false;
    Event<> _updated;
};

} // namespace Brindle::SafeArea
