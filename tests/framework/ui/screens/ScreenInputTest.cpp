/*
 * Sends back keys and taps through the screen manager and its canvas and checks who reacts: the
 * top screen, an overlay, the scene itself or nobody. Further tests cover the blocker that stops
 * taps for a while, screens opened and closed from templates, and the spacing of screens in depth.
 * Most steps are queued, so frames have to pass between a request and the check of the stack.
 */
#include "tests/framework/ui/screens/ScreensTest.h"

#include "framework/dependency/Service.h"
#include "framework/extensions/ScreenSpaceOverlayViewController.h"
#include "framework/runtime/scenes/SceneLoaderInstaller.h"
#include "framework/ui/screens/BaseUIScreenAction.h"
#include "framework/ui/screens/CameraStackManager.h"
#include "framework/ui/screens/IBackButtonDelegate.h"
#include "framework/ui/screens/canvas/CanvasExtruder.h"
#include "framework/ui/screens/canvas/IBackButtonInputService.h"
#include "framework/ui/screens/canvas/UIInteractionBlockerAction.h"
#include "framework/ui/screens/canvas/UIScreenManagerCanvas.h"

#include "engine/base/MainThread.h"

using namespace Tests;

namespace {

class ScreenInputTest : public ScreensTest {};

/// Keeps the back key from working while it lives.
class Lock : public IBackButtonDelegate {
public:
    // The canvas is told of this object and keeps asking it, so the destructor has to take it
    // back.
    Lock() { Canvas().AddBackButtonDelegate(this); }
    ~Lock() override { Canvas().RemoveBackButtonDelegate(this); }
    bool IsBackButtonAllowed() const override { return false; }

private:
    static UIScreenManagerCanvas& Canvas() { return Service<UIScreenManagerCanvas>(); }
};

} // namespace

TEST_F(ScreenInputTest, TheBackKeyClosesTheTopScreenUnlessThatHasOtherPlans) {
    ShowNow(Screen("map", "canBeClosedWithBackButton: false"));
    // The form binds the key in its template, which replaces closing. A listener added in code, as
    // on the popup below, does not have that effect.
    UIScreen& form = ShowNow(Screen("form", "backButtonPressed: note.SetActive true", "object note { active: false }"));
    form.BackButtonPressed().Add([&] { Note("told form"); });
    ShowNow(AnimatedScreen("popup")).BackButtonPressed().Add([&] { Note("told popup"); });
    std::string heard;
    // Hears of each press, used or not, and notes whether the manager acted on it in that frame.
    Service<IBackButtonInputService>().BackButtonPressed().Add(
        [&] { heard += As<UIScreenManager>(_manager.Get())->BackButtonTriggeredThisFrame() ? "heard " : "ignored "; });
    {
        // The block ends the lock before the next press, which then has to work.
        const Lock lock;
        PressBack();
        EXPECT_FALSE(_manager->UpdatingStack());
    }
    PressBack();
    EXPECT_TRUE(_manager->UpdatingStack());
    PressBack(); // while the popup goes
    EXPECT_EQ(heard, "ignored heard ignored ");
    Frames(10);
    EXPECT_EQ(Stack(), "form map");
    EXPECT_EQ(TakeEvents(), "hide popup, hidden popup, removed popup") << "its template binds nothing";

    PressBack();
    Frames(4);
    EXPECT_EQ(Stack(), "form map");
    EXPECT_EQ(TakeEvents(), "told form");
    EXPECT_TRUE(form.Object().Find("note")->IsActive());

    // With the form gone, the next press meets the map, whose settings forbid closing by the key.
    _manager->Pop();
    Frames(4);
    PressBack();
    Frames(4);
    EXPECT_EQ(Stack(), "map");
}

TEST_F(ScreenInputTest, AScreenThatComesByItselfTakesNoKeyThatWasMeantForTheLastOne) {
    ShowNow(Screen("map"));
    for (const float speed : {1.0f, 0.0f}) { // also while the game is paused
        _clock.SetTimeScale(speed);
        // Posted to the main thread, so the screen comes without a key or a tap having asked for
        // it.
        MainThread::Post([this] { _manager->PushAndShow(Screen("news"), true); });
        Frames(8);
        // The news is on the stack by now but still too new to take the key; after 20 more frames
        // the same press closes it.
        PressBack();
        Frames(4);
        EXPECT_EQ(Stack(), "news map");
        Frames(20);
        PressBack();
        Frames(4);
        EXPECT_EQ(Stack(), "map");
    }
}

TEST_F(ScreenInputTest, ASceneHearsOfTheBackKeyWithoutAScreen) {
    Template scene("Screens", R"(object Screens {
        UIScreenManager { backButtonEmptyStack: root.SetActive false }
    })");
    // No screen is pushed, so the key finds an empty stack and runs the operation that the
    // template binds to that case.
    const SceneObject& screens = scene.Instantiate();
    Frames(1);
    PressBack();
    EXPECT_FALSE(screens.IsActive());
}

TEST_F(ScreenInputTest, TheBackKeyDoesNotReachBelowAnOverlay) {
    ShowNow(Screen("map"));
    auto& dialog = SceneObject::Create("dialog").Add<EngineExtensions::ScreenSpaceOverlayViewController>();
    // While the dialog is shown the key is kept from the screens, and removing it gives the key
    // back to them.
    dialog.Show();
    PressBack();
    EXPECT_FALSE(_manager->UpdatingStack());
    dialog.Remove();
    PressBack();
    EXPECT_TRUE(_manager->UpdatingStack());
}

TEST_F(ScreenInputTest, APushBlocksTapsForThreeFrames) {
    auto* blocker = FindService<IUIInteractionBlocker>();
    _manager->Push(Screen("map"));
    // True means that the blocker is on and taps are stopped, in spite of the method's name.
    EXPECT_TRUE(blocker->InteractionEnabled());
    Frames(2);
    EXPECT_TRUE(blocker->InteractionEnabled());
    Frames(2);
    EXPECT_FALSE(blocker->InteractionEnabled());
}

TEST_F(ScreenInputTest, TheBlockerCoversEverythingAndEachCallEndsInItsOwnTime) {
    auto* blocker = FindService<IUIInteractionBlocker>();
    blocker->SetEnabledFor(true, 0.1f);
    Frames(3);
    blocker->SetEnabledFor(true, 0.1f);
    const SceneObject& root = Service<UIScreenManagerCanvas>().Object();
    // The last child lies over its siblings, and this one has the size of the whole canvas.
    EXPECT_EQ(root.Child(root.ChildCount() - 1).GetTransform().GetRect(), root.GetTransform().GetRect());
    // 0.1 seconds are 6 frames. After 3 + 4 = 7 the first call's time is up and switches the
    // blocker off, although the second would have lasted until frame 9.
    Frames(4);
    EXPECT_FALSE(blocker->InteractionEnabled());

    blocker->SetInteractionEnabled(true);
    SceneObject::Create("Screens").Add<UIScreenManager>(); // takes everything on the canvas away
    EXPECT_FALSE(blocker->InteractionEnabled());
    // The blocker's object went with the rest of the canvas, so it has to be made again on demand.
    blocker->SetInteractionEnabled(true);
    EXPECT_TRUE(blocker->InteractionEnabled());
}

TEST_F(ScreenInputTest, WhoeverBlocksWithoutATimeIsNotOverruledByThoseWithOne) {
    auto* blocker = FindService<IUIInteractionBlocker>();
    blocker->SetInteractionEnabled(true);
    ShowNow(Screen("wait"));
    // The push sets a block with a time of its own; when that ends, the one without a time has to
    // remain.
    EXPECT_TRUE(blocker->InteractionEnabled()) << "the game is still busy";
    // A timed call lies over the lasting state: taps are let through for 0.05 seconds, then the
    // block returns.
    blocker->SetEnabledFor(false, 0.05f);
    EXPECT_FALSE(blocker->InteractionEnabled());
    Frames(5);
    EXPECT_TRUE(blocker->InteractionEnabled());

    blocker->SetEnabledFor(false, 0.05f);
    // This changes the lasting state while the timed call still runs, so there is no block to
    // return to afterwards.
    blocker->SetInteractionEnabled(false);
    Frames(5);
    EXPECT_FALSE(blocker->InteractionEnabled()) << "nobody would take it off again";

    blocker->SetInteractionEnabled(true);
    blocker->SetEnabledFor(false, 0.05f);
    // A new manager drops the lasting block, so the end of the timed call must not bring it back.
    SceneObject::Create("Screens").Add<UIScreenManager>(); // another scene
    Frames(5);
    EXPECT_FALSE(blocker->InteractionEnabled());
    blocker->SetEnabledFor(true, 0.05f);
    Frames(5);
    EXPECT_FALSE(blocker->InteractionEnabled());
}

TEST_F(ScreenInputTest, TemplatesOpenAndCloseScreensAndHearOfThem) {
    // The map's action finds the shop by this path, so it has to be in place before the action
    // runs.
    Resources::Override("test/shop", Screen("shop", "", "UIScreenAction { action: HideSelf, pop: true }"));
    UIScreen& map = ShowNow(Screen("map", "", R"(
        UIScreenAction { action: PushAndShow, screen: "test/shop" }
        UIScreenListener { event: Shown, screens: ["sh"], call: badge.SetActive true }
        object badge { active: false })"));
    map.Get<BaseUIScreenAction>()->Run();
    Frames(4);
    EXPECT_EQ(Stack(), "shop map");
    EXPECT_TRUE(map.Object().Find("badge")->IsActive());

    auto* close = _manager->TopScreen()->Get<BaseUIScreenAction>();
    close->Run();
    // The second call must not take another screen: the map has to be left on the stack.
    close->Run(); // an impatient player
    Frames(10);
    EXPECT_EQ(Stack(), "map");
}

TEST_F(ScreenInputTest, ATemplateBlocksTapsForAWhile) {
    auto* blocker = FindService<IUIInteractionBlocker>();
    UIScreen& map = ShowNow(Screen("map", "", "UIInteractionBlockerAction { blocks: true, duration: 0.05 }"));
    // Calls the operation by its name, as text rather than as a method; true says that it was
    // found.
    EXPECT_TRUE(CallOperation(*map.Get<UIInteractionBlockerAction>(), "Run"));
    EXPECT_TRUE(blocker->InteractionEnabled());
    Frames(5);
    EXPECT_FALSE(blocker->InteractionEnabled());
}

TEST_F(ScreenInputTest, ScreensAreSpacedApartInDepth) {
    UIScreen& map = ShowNow(Screen("map"));
    SceneObject& figure = SceneObject::Create("figure", map.Object().Parent());
    // The tag makes the figure take a step of 500 in depth for itself. The picture has none and
    // takes no step, which puts the menu at -1000 and not at -1500.
    figure.Add<UI3DTag>();
    SceneObject::Create("picture", map.Object().Parent());
    UIScreen& menu = ShowNow(Screen("menu"));
    EXPECT_EQ(map.GetTransform().LocalPosition().z, 0);
    EXPECT_EQ(figure.GetTransform().LocalPosition().z, -500);
    EXPECT_EQ(menu.GetTransform().LocalPosition().z, -1000);
    // Takes effect when the next screen is shown: the map then moves from 0 to -500.
    Service<ICanvasExtruder>().SetApplyToFirstScreen(true);
    ShowNow(Screen("popup"));
    EXPECT_EQ(map.GetTransform().LocalPosition().z, -500);
}

TEST(CameraStackManager, PutsTheScreensCameraOnTopWhenScenesWereLoaded) {
    const ManualClock clock;
    const World world;
    const TestServices services([](auto& container) {
        container.template Install<Scheduler::SchedulerInstaller>();
        container.template Install<ScenesManagement::SceneLoaderInstaller>();
        container.template Install<UICameraInstaller>();
        container.template Bind<CameraStackManager>().ToSingle();
    });
    // Without a delay the refresh is due as soon as the posted work runs.
    Service<CameraStackManager>().RefreshStackDelay = 0;
    UICameraHandler& handler = Service<UICameraHandler>();
    // Emptied first, so that the camera found at the end must have been set by the refresh.
    handler.CameraComponent = nullptr;
    Service<ScenesManagement::ISceneLoader>().ScenesLoaded().Raise();
    MainThread::RunPosted();
    EXPECT_EQ(handler.CameraComponent, &Engine::Screen::Current());
}
