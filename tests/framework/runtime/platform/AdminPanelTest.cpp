/*
 * Checks how a button position becomes one point that serves as pivot and both anchors of a
 * transform, how a value outside the enumeration is refused, and how changed settings reach their
 * listeners.
 */
#include "framework/runtime/platform/admin/AdminPanelButton.h"
#include "framework/runtime/platform/admin/ButtonPosition.h"

#include "engine/base/Clock.h"
#include "engine/base/Exception.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::AdminPanel;

TEST(AdminPanel, PlacesAndHidesItsButton) {
    ManualClock clock;
    World world;
    SceneObject& object = SceneObject::Create("Button");
    object.Add<AdminPanelButton>();
    const struct {
        ButtonPosition position;
        // Y grows upward, so the top left is {0, 1} and the bottom centre {0.5, 0}.
        Vector2 point;
    } cases[]{{ButtonPosition::TopLeft, {0, 1}},
              {ButtonPosition::MiddleCenter, {0.5f, 0.5f}},
              {ButtonPosition::BottomCenter, {0.5f, 0}}};
    for (const auto& test : cases) {
        ButtonPositionExtensions::SetPivotAndAnchors(test.position, object.GetTransform());
        EXPECT_EQ(object.GetTransform().Pivot(), test.point);
        EXPECT_EQ(object.GetTransform().AnchorMin(), test.point);
        EXPECT_EQ(object.GetTransform().AnchorMax(), test.point);
    }
    // The cast lets 9 through at compile time, so the refusal has to come at run time.
    EXPECT_THROW(ButtonPositionExtensions::SetPivotAndAnchors(static_cast<ButtonPosition>(9), object.GetTransform()),
                 ArgumentOutOfRangeException);
    world.RunStarts();
    EXPECT_FALSE(object.IsActive());

    AdminPanelButtonSettings settings;
    bool isVisible = true;
    // Starts out true so that only the event raised by SetOptions can turn it false.
    settings.SettingsChanged().Add([&](const auto& options) { isVisible = options.Visible; });
    settings.SetOptions({.Visible = false});
    EXPECT_FALSE(isVisible);
}
