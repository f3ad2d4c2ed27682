/*
 * Tests two input helpers by calling them directly, without frames of input: the rule that one
 * button is held at a time, and the fitting of the drag threshold to the screen.
 */
#include "framework/ui/input/PixelDragThresholdCorrector.h"
#include "framework/ui/input/SingleButtonEventHandler.h"

#include "engine/scene/World.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/EventSystem.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Utils;

TEST(SingleButtonEventHandler, OnlyOneButtonIsHeld) {
    World world;
    auto& a = SceneObject::Create("A").Add<SingleButtonEventHandler>();
    auto& b = SceneObject::Create("B").Add<SingleButtonEventHandler>();
    PointerData pointer(0);
    a.OnPointerDown(pointer);
    // A press while A is held does not take the hold over, as the next two checks show.
    b.OnPointerDown(pointer);
    EXPECT_TRUE(b.RestrictsEvent(EventType::PointerDown));
    EXPECT_FALSE(a.RestrictsEvent(EventType::PointerDown));
    // B does not have the hold, so its release must not free it.
    b.OnPointerUp(pointer);
    EXPECT_TRUE(b.RestrictsEvent(EventType::PointerDown));
    // A button switched off while held gets no release, so this has to give up the hold.
    a.Object().SetActive(false);
    EXPECT_FALSE(b.RestrictsEvent(EventType::PointerDown));
}

TEST(PixelDragThresholdCorrector, FitsTheThresholdToTheScreen) {
    World world;
    SceneObject& object = SceneObject::Create("Events");
    auto& events = object.Add<EventSystem>();
    // The density has to be known before the starts run, since the threshold is checked right
    // after them.
    Screen::Current().SetDpi(420);
    object.Add<PixelDragThresholdCorrector>();
    world.RunStarts();
    EXPECT_EQ(events.DragThreshold(), 12);
}
