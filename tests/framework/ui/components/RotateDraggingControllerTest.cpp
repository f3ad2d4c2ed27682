#include "tests/engine/ui/UiTest.h"
#include "tests/framework/ui/input/EventRecorder.h"

#include "framework/ui/components/RotateDraggingController.h"

#include "engine/animation/TweenRunner.h"
#include "engine/ui/controls/ScrollView.h"

using namespace Engine;
using Brindle::UIComponents::RotateDraggingController;
using Tests::EventRecorder;

namespace {

class RotateDraggingControllerTest : public Tests::UiTest {
protected:
    RotateDraggingControllerTest() { ComponentRegistry::Current().Add<RotateDraggingController>("Rotate"); }

    /// An area of 100 x 100 at the screen's lower left that turns a figure, inside a list.
    void MakeArea(const std::string& settings) {
        SceneObject& list = Box("list", root, {0, 0, 100, 100}).Object();
        list.Add<EventRecorder>();
        SceneObject& area = Make("object area {\n Image\n object figure {\n rotation: 30\n }\n Rotate {\n"
                                 " objectToRotate: figure\n" +
                                 settings + "}\n}\n");
        area.SetParent(&list);
        Place(area, {0, 0, 100, 100});
        figure = area.Find("figure");
        controller = area.Get<RotateDraggingController>();
    }
    void Drag(Vector2 way) {
        Press({50, 50});
        EventRecorder::Take();
        MoveTo(Vector2{50, 50} + way);
    }
    Vector3 Angles() const { return figure->GetTransform().LocalAngles(); }

    TweenRunner tweens;
    SceneObject* figure = nullptr;
    RotateDraggingController* controller = nullptr;
};

} // namespace

TEST_F(RotateDraggingControllerTest, TurnsTheObjectAlongTheAllowedWays) {
    const std::pair<const char*, Vector3> cases[] = {
        {"", {0, -20, 30}},
        {"sensitivity: 0.5\n rotateVertically: true\n", {-15, -10, 30}},
        {"rotateHorizontally: false\n", {0, 0, 30}},
    };
    for (const auto& [settings, angles] : cases) {
        MakeArea(settings);
        Drag({20, 30});
        EXPECT_EQ(Angles(), angles) << settings;
        Release({70, 80});
        controller->Object().Parent()->DestroyImmediately();
    }
}

TEST_F(RotateDraggingControllerTest, AQuickDragScrollsTheParent) {
    MakeArea("propagateDragEvents: true\n dragThreshold: 0.15\n");
    Drag({20, 0}); // 0.1 seconds after the press
    EXPECT_EQ(EventRecorder::Take(), "list:BeginDrag list:Drag ");
    EXPECT_EQ(Angles(), Vector3(0, 0, 30));
    Release({70, 50});
    EXPECT_EQ(EventRecorder::Take(), "list:PointerUp list:PointerClick list:EndDrag list:PointerExit ");

    Press({50, 50});
    MoveTo({50, 50});
    EventRecorder::Take();
    MoveTo({70, 50});
    EXPECT_EQ(EventRecorder::Take(), "list:BeginDrag ");
    EXPECT_EQ(Angles(), Vector3(0, -20, 30));
}

TEST_F(RotateDraggingControllerTest, KeepsADragThatTheListAroundItWouldHandOn) {
    const auto turnOrScroll = [&](const std::string& settings) {
        SceneObject& pager = Make(R"(object pager {
            Image
            ScrollView { content: pages, horizontal: true, vertical: false, movement: Unrestricted, inertia: false }
            object pages {
                object list {
                    Image
                    ScrollView { content: pages/list/rows }
                    object rows
                }
            }
        })");
        MakeArea(settings);
        SceneObject* plainList = controller->Object().Parent();
        controller->Object().SetParent(pager.Find("pages/list/rows"));
        plainList->DestroyImmediately();
        for (SceneObject* object = &controller->Object(); object != &root; object = object->Parent())
            Place(*object, {0, 0, 100, 100});
        Drag({20, 0});
        MoveTo({80, 50});
        const float scrolled = pager.Find("pages")->GetTransform().AnchoredPosition().x;
        Release({80, 50});
        pager.Get<ScrollView>()->SetPosition(Axis::Horizontal, 0);
        EXPECT_FALSE(pager.Get<ScrollView>()->IsDragging());
        const Vector2 result{Angles().y, scrolled};
        pager.DestroyImmediately();
        return result;
    };
    Tests::ExpectNear(turnOrScroll(""), {-30, 0});
    Tests::ExpectNear(turnOrScroll("propagateDragEvents: true\n dragThreshold: 0.15\n"), {0, 10});
}

TEST_F(RotateDraggingControllerTest, TurnsBackTheShorterWayAfterAWhile) {
    MakeArea("automaticallyResetRotation: true\n sensitivity: 10\n");
    Drag({-33, 0});
    EXPECT_EQ(Angles().y, 330);
    Release({17, 50});
    EXPECT_EQ(Angles().y, -30);
    tweens.Update(1.9f, 1.9f);
    EXPECT_EQ(Angles().y, -30);
    tweens.Update(0.6f, 0.6f);
    EXPECT_GT(Angles().y, -15); // fast at first
    Drag({20, 0});
    tweens.Update(5, 5);
    EXPECT_NE(Angles().y, 0) << "a finger on it stops the turn";
    Release({70, 50});
    tweens.Update(5, 5);
    EXPECT_EQ(Angles(), Vector3(0, 0, 30));
}

TEST_F(RotateDraggingControllerTest, OnlyClicksThatWereNoDragsCount) {
    MakeArea("clicked: root.SetActive false\n");
    Drag({20, 0});
    Release({70, 50});
    EXPECT_TRUE(controller->Object().IsActive());
    Tap({50, 50});
    EXPECT_FALSE(controller->Object().IsActive());
}
