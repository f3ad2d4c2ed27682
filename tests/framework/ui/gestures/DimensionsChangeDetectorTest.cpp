#include "framework/ui/gestures/RectTransformDimensionsChangeDetector.h"

#include "engine/scene/World.h"

#include <gmock/gmock.h>

using namespace Engine;
using Brindle::UIComponents::RectTransformDimensionsChangeDetector;
using testing::ElementsAre;
using testing::Pair;

TEST(DimensionsChangeDetectorTest, TellsOldAndNewSizeAlsoWhenOnlyTheParentGrew) {
    World world;
    SceneObject& parent = SceneObject::Create("Parent");
    SceneObject& object = SceneObject::Create("Object", &parent);
    Transform& transform = object.GetTransform();
    transform.SetSizeDelta({30, 40});
    auto& detector = object.Add<RectTransformDimensionsChangeDetector>();
    std::vector<std::pair<Vector2, Vector2>> changes;
    detector.RectTransformDimensionsChanged.Add(
        [&](Vector2 previous, Vector2 current) { changes.emplace_back(previous, current); });

    world.RunStarts();
    world.RunLateUpdates();
    transform.SetSizeDelta({50, 40});
    world.RunLateUpdates();
    transform.SetAnchoredPosition({9, 9});
    world.RunLateUpdates();
    transform.SetAnchors({0, 0}, {1, 0});
    parent.GetTransform().SetSizeDelta({500, 1});
    world.RunLateUpdates();
    EXPECT_THAT(changes, ElementsAre(Pair(Vector2{30, 40}, Vector2{50, 40}), Pair(Vector2{50, 40}, Vector2{50, 40})));
}
