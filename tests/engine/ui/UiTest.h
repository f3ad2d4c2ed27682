#pragma once

// A screen of 1080 x 1920 pixels with one canvas that counts in the same units, and a finger to touch it with.

#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/ui/Register.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasScaler.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/EventSystem.h"
#include "engine/ui/input/GraphicRaycaster.h"
#include "engine/ui/input/InputModule.h"

#include <gtest/gtest.h>

#include <string>

namespace Tests {

using namespace Engine;

class UiTest : public testing::Test {
protected:
    UiTest() : root(MakeCanvas("Root")) {
        RegisterUi(Registry::Current());
        SceneObject& events = SceneObject::Create("EventSystem");
        events.Add<EventSystem>();
        events.Add<InputModule>();
    }
    ~UiTest() override { Screen::Current().Resize({1080, 1920}); }

    static SceneObject& MakeCanvas(const std::string& name, SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Create(name, parent);
        object.Add<Canvas>();
        object.Add<CanvasScaler>();
        object.Add<GraphicRaycaster>();
        return object;
    }

    /// What a template's text describes, on the canvas.
    SceneObject& Make(const std::string& text) { return Template("test", text).Instantiate(&root, CopyName::Same); }

    /// An image whose lower left corner lies at (x, y) in its parent, counted from the parent's lower left corner.
    static Image& Box(const std::string& name, SceneObject& parent, Rect area) {
        SceneObject& object = SceneObject::Create(name, &parent);
        Place(object, area);
        return object.Add<Image>();
    }
    static void Place(SceneObject& object, Rect area) {
        Transform& transform = object.GetTransform();
        transform.SetAnchors({0, 0}, {0, 0});
        transform.SetPivot({0, 0});
        transform.SetSizeDelta(area.Size());
        transform.SetAnchoredPosition(area.Min());
    }
    /// Where the object lies in its parent, counted from the parent's lower left corner.
    static Rect Area(const SceneObject& object) {
        const Transform& transform = object.GetTransform();
        const Rect rect = transform.GetRect();
        const Vector2 corner =
            transform.LocalPosition().XY() + rect.Min() - object.Parent()->GetTransform().GetRect().Min();
        return {corner.x, corner.y, rect.width, rect.height};
    }

    /// A whole frame of 0.1 seconds with this input.
    const DrawList& Frame(const InputFrame& input = {}) {
        clock.Advance(0.1);
        UiSystem::ProcessInput(input);
        world.RunStarts();
        world.RunUpdates();
        world.RunRoutines();
        world.RunLateUpdates();
        UiSystem::Layout();
        const DrawList& list = UiSystem::Draw();
        world.EndFrame();
        return list;
    }

    void Touch(Vector2 position, Touch::Phase phase) {
        InputFrame input;
        input.touches.push_back({.id = 0, .position = position, .phase = phase});
        Frame(input);
    }
    void Press(Vector2 position) { Touch(position, Touch::Phase::Began); }
    void MoveTo(Vector2 position) { Touch(position, Touch::Phase::Moved); }
    void Release(Vector2 position) { Touch(position, Touch::Phase::Ended); }
    void Tap(Vector2 position) {
        Press(position);
        Release(position);
    }

    ManualClock clock;
    World world;
    SceneObject& root;
};

inline void ExpectNear(Vector2 actual, Vector2 expected, float tolerance = 0.01f) {
    EXPECT_NEAR(actual.x, expected.x, tolerance);
    EXPECT_NEAR(actual.y, expected.y, tolerance);
}

inline void ExpectNear(const Rect& actual, const Rect& expected, float tolerance = 0.01f) {
    ExpectNear(actual.Min(), expected.Min(), tolerance);
    ExpectNear(actual.Size(), expected.Size(), tolerance);
}

} // namespace Tests
