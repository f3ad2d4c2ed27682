/*
 * Places square areas in the world and casts a ray through the middle of the screen, with a
 * raycaster built from template text. The names of the results, joined in order, show which area
 * wins under each way of sorting and how it combines with a hit on a canvas.
 */
#include "tests/engine/ui/UiTest.h"

#include "framework/ui/input/ITouchPrioritizable.h"
#include "framework/ui/input/PhysicsRaycasterCustomSort.h"
#include "framework/ui/input/TouchCollider.h"

using namespace Engine;
using namespace Brindle::EventSystems;

namespace {

class Important : public Component, public ITouchPrioritizable {
public:
    int TouchPriority() const override { return priority; }
    int priority = 0;
};

class RaycasterTest : public Tests::UiTest {
protected:
    /// Six units wide.
    SceneObject& Area(const std::string& name, Vector3 position, int priority = -1) {
        SceneObject& object = SceneObject::Create(name);
        object.GetTransform().SetSizeDelta({6, 6});
        object.GetTransform().SetPosition(position);
        object.Add<TouchCollider>();
        // A negative priority means that the area gets no such component at all; 0 would be a real
        // priority.
        if (priority >= 0)
            object.Add<Important>().priority = priority;
        return object;
    }
    /// What lies under the screen's centre, through the raycaster that a template describes.
    std::string Hit(const std::string& settings) {
        ComponentRegistry::Current().Add<PhysicsRaycasterCustomSort>("PhysicsRaycasterCustomSort");
        SceneObject& raycaster = Make("object raycaster {\n PhysicsRaycasterCustomSort {\n" + settings + "}\n}\n");
        PointerData pointer(0);
        // The centre of a screen of 1080 by 1920.
        pointer.position = {540, 960};
        std::vector<RaycastResult> results;
        EventSystem::RaycastAll(pointer, results);
        // Gone at once, because a second raycaster would add its own hits to the next call.
        raycaster.DestroyImmediately();
        std::string names;
        for (const RaycastResult& result : results)
            names += result.object->Name();
        return names;
    }
};

} // namespace

TEST_F(RaycasterTest, OnlyTheBestHitCounts) {
    // An area reaches 3 units from its position, so "aside" begins at x = 1 and is missed,
    // whatever its priority. From the middle "plain" is 0.5 away, "five" 1, "front" 1.5 and
    // "seven" 2; in depth "front" comes first with 1.
    Area("five", {1, 0, 2}, 5);
    Area("seven", {2, 0, 3}, 7).SetLayer(4);
    Area("plain", {0, 0.5f, 4});
    Area("front", {-1.5f, 0, 1});
    Area("aside", {4, 0, 0}, 9);
    EXPECT_EQ(Hit("sortType: Priority\n"), "seven");
    // 15 has bits 0 to 3 set, which leaves out layer 4 and with it "seven".
    EXPECT_EQ(Hit("sortType: Priority\n eventMask: 15\n"), "five"); // not the fifth layer
    EXPECT_EQ(Hit("sortType: DistanceToCenter\n"), "plain");
    EXPECT_EQ(Hit("sortType: Distance\n"), "front");
    Box("button", root, {500, 900, 100, 100});
    EXPECT_EQ(Hit("sortType: Distance\n"), "buttonfront"); // what a canvas shows lies before all of them
}
