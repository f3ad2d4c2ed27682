/*
 * Checks the screen manager in its normal mode: the order and timing of queued operations, which
 * screen takes input at each moment, and what happens when screens fail, vanish or are replaced. A
 * test queues calls on the manager, on a screen or through the extension, steps frames and
 * compares the noted events and the stack. The frame counts belong to the expectations: an
 * operation takes two frames and a fade five, so changing one number moves the checks after it.
 * The component Diary doubles as a log of hooks and as a mark to search for in the stack.
 */
#include "tests/framework/ui/screens/ScreensTest.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"
#include "framework/ui/screens/canvas/IUIScreenManagerHandler.h"
#include "framework/ui/screens/canvas/UIScreenManagerHandler.h"

#include "engine/base/ProgramEnd.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"

using namespace Tests;

namespace {

// Keeps the fixture's default mode, in which HideAll() and hiding a screen under the top are
// allowed, unlike in the stack mode tests.
class UIScreenManagerTest : public ScreensTest {};

/// Writes down when its hooks run.
class Diary : public Component {
public:
    // Static, because the manager creates the component from a template and a test has no instance
    // to ask beforehand. It outlives a test, so whoever reads it must clear it first.
    static inline std::string hooks;
    void OnCreate() override { hooks += "create "; }
    void OnEnable() override { hooks += "enable "; }
    void OnStart() override { hooks += "start "; }
    void OnDisable() override { hooks += "disable "; }
};

} // namespace

TEST_F(UIScreenManagerTest, RunsOneOperationEveryTwoFramesAndNeverInTheFrameOfTheCall) {
    _manager->PushAndShow(Screen("shop"));
    _manager->Pop();
    // One entry per frame. PushAndShow() is two operations, so the push lands in frame 2, the show
    // in frame 4 and the pop in frame 6; the last two frames show that nothing follows.
    for (const char* events : {"", "created shop", "", "show shop, shown shop", "", "removed shop, empty", "", ""}) {
        Frames(1);
        EXPECT_EQ(TakeEvents(), events);
    }
    EXPECT_FALSE(_manager->UpdatingStack());
}

TEST_F(UIScreenManagerTest, EachActionHasItsOperationsInTheirOrder) {
    const auto shop = Screen("shop");
    // Functions rather than screens, since the table is built before the screens of a case exist;
    // they are evaluated when the case makes its call.
    const auto top = [this] { return _manager->TopScreen(); };
    const auto under = [this] { return _manager->GetScreenFromStack(1); };
    // `action` only labels a failure; `events` and `stack` are what TakeEvents() and Stack() must
    // give once the call has been worked off.
    struct Case {
        const char* action;
        std::function<void()> call;
        const char* events;
        const char* stack;
    };
    // Over the map and, on top of it, the menu.
    const std::vector<Case> cases{
        {"Push", [&] { _manager->Push(shop); }, "created shop", "(shop) menu map"},
        {"Pop", [&] { _manager->Pop(); }, "removed menu", "map"},
        {"PopAll", [&] { _manager->PopAll(); }, "removed menu, removed map, empty", ""},
        {"ShowTop", [&] { _manager->ShowTop(); }, "", "menu map"},
        {"Hide", [&] { _manager->Hide(under()); }, "hide map, hidden map", "menu (map)"},
        {"Hide, pop", [&] { _manager->Hide(under(), false, true); }, "hide map, hidden map, removed map", "menu"},
        {"HideTop", [&] { _manager->HideTop(); }, "hide menu, hidden menu", "(menu) map"},
        {"HideTop twice, pop",
         [&] {
             _manager->HideTop(false, true);
             // No frame has run since the first call and the menu is still on top, yet this one
             // takes the map: a screen already on its way out is not counted twice.
             _manager->HideTop(false, true);
         },
         "hide menu, hidden menu, removed menu, hide map, hidden map, removed map, empty", ""},
        {"Hide and Show",
         [&] {
             _manager->Hide(top());
             // Both calls name the menu, which is still on top. It is hidden and shown again as
             // the same screen, so no "created" appears.
             _manager->Show(top());
         },
         "hide menu, hidden menu, show menu, shown menu", "menu map"},
        {"HideAll", [&] { _manager->HideAll(); }, "hide menu, hidden menu, hide map, hidden map", "(menu) (map)"},
        {"HideAll, pop", [&] { _manager->HideAll(false, true); },
         "hide menu, hidden menu, removed menu, hide map, hidden map, removed map, empty", ""},
        {"HideAllExceptTop", [&] { _manager->HideAllExceptTop(); }, "hide map, hidden map", "menu (map)"},
        {"ShowTopHideAll",
         [&] {
             // Without this the menu would be visible already, and showing a visible screen gives
             // no events, as the ShowTop case proves.
             _manager->HideTop();
             _manager->ShowTopHideAll();
         },
         "hide menu, hidden menu, show menu, shown menu, hide map, hidden map", "menu (map)"},
        {"PushAndShowHideAll", [&] { _manager->PushAndShowHideAll(shop); },
         "created shop, show shop, shown shop, hide menu, hidden menu, hide map, hidden map", "shop (menu) (map)"},
        {"Replace", [&] { _manager->Replace(shop); },
         "hide menu, hidden menu, removed menu, created shop, show shop, shown shop", "shop map"},
        {"HideTopAndShowNewTopScreen",
         [&] {
             // The map has to be hidden first, or there would be no new top screen to show. It
             // then appears before the menu starts to hide.
             _manager->Hide(under());
             UIScreenManagerExtension::HideTopAndShowNewTopScreen(*_manager, true, true, true);
         },
         "hide map, hidden map, show map, shown map, hide menu, hidden menu, removed menu", "map"},
        {"ReplaceShowNewTopScreenFirst",
         [&] { UIScreenManagerExtension::ReplaceShowNewTopScreenFirst(*_manager, shop, true, true, true); },
         "created shop, show shop, shown shop, hide menu, hidden menu, removed menu", "shop map"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.action);
        ShowNow(Screen("map"));
        ShowNow(Screen("menu"));
        each.call();
        // At two frames an operation this leaves room for ten.
        Frames(20);
        EXPECT_EQ(TakeEvents(), each.events);
        EXPECT_EQ(Stack(), each.stack);
        // Empties the stack for the next case. What this notes is dropped by the next ShowNow(),
        // and after the last case by the TakeEvents() below.
        _manager->PopAll();
        Frames(2);
    }
    TakeEvents();
    _manager->ShowTop();
    Frames(2);
    EXPECT_EQ(TakeEvents(), "empty") << "told after every operation that leaves no screen";
    UIScreenManagerExtension::ReplaceShowNewTopScreenFirst(*_manager, shop, true, true, true);
    Frames(10);
    EXPECT_EQ(Stack(), "shop") << "there was nothing to replace";
}

TEST_F(UIScreenManagerTest, AScreenIsSetUpBeforeItShowsAndItsComponentsStartInTheNextFrame) {
    // Makes the name known, so that the word "Diary" in the template text creates the component.
    ComponentRegistry::Current().Add<Diary>("Diary");
    Diary::hooks.clear();
    // The callback runs between the creation of the screen and its arrival on the stack: the
    // object has been switched off again, the stack is still empty and the operation is still
    // under way. Listeners added here therefore miss neither Show nor Shown.
    _manager->PushAndShow(Screen("shop", "", "Diary"), false, [this](UIScreen& screen) {
        EXPECT_TRUE(screen.Name().starts_with("shop"));
        EXPECT_FALSE(screen.Object().IsActive());
        EXPECT_TRUE(_manager->StackIsEmpty());
        EXPECT_TRUE(_manager->UpdatingStack());
        Diary::hooks += "onCreated ";
        screen.Show.Add([](UIScreen&) { Diary::hooks += "Show "; });
        screen.Shown.Add([](UIScreen&) { Diary::hooks += "Shown "; });
    });
    Frames(4);
    // The components are enabled twice, once on creation and once for the show. The missing
    // "start" shows that showing does not wait for it.
    EXPECT_EQ(Diary::hooks, "create enable disable onCreated enable Show Shown ");
    Frames(1);
    EXPECT_TRUE(Diary::hooks.ends_with("Shown start "));
}

TEST_F(UIScreenManagerTest, TheScreenUnderAPopupLosesItsInputAtTheCallAndGetsItBackWhenThePopupGoes) {
    UIScreen& map = ShowNow(Screen("map"));
    Note(map.Covered, "covered");
    Note(map.Uncovered, "uncovered");
    _manager->PushAndShow(AnimatedScreen("popup"));
    // No frame has run yet. The map gives up its input when the popup is asked for, so a second
    // tap can't reach it in between.
    EXPECT_FALSE(map.InteractionsEnabled());
    Frames(4);
    EXPECT_EQ(TakeEvents(), "created popup, covered map, show popup");
    UIScreen& popup = *_manager->TopScreen();
    EXPECT_TRUE(popup.IsTransitioningIn());
    EXPECT_FALSE(popup.InteractionsEnabled());
    EXPECT_EQ(_manager->CurrentScreen(), &popup);
    // The fade began in the fourth frame and needs five more; the popup takes input only when it
    // is over.
    Frames(5);
    EXPECT_EQ(TakeEvents(), "shown popup");
    EXPECT_TRUE(popup.InteractionsEnabled());

    // The screen's own event, which comes after the manager's "removed" in the text below.
    popup.Remove.Add([this](UIScreen&) { Note("gone"); });
    _manager->Hide(&popup, false, true);
    Frames(2);
    EXPECT_EQ(TakeEvents(), "hide popup");
    EXPECT_FALSE(popup.InteractionsEnabled());
    EXPECT_FALSE(map.InteractionsEnabled());
    Frames(5);
    // The map is uncovered before the popup is reported hidden, but two checks earlier, while the
    // popup fades, it has no input yet.
    EXPECT_EQ(TakeEvents(), "uncovered map, hidden popup, removed popup, gone");
    EXPECT_TRUE(map.InteractionsEnabled());

    _manager->Push(Screen("toast", "allowPreviousScreenInteractions: true"));
    // This setting keeps the map's input on from the moment of the call; compare the popup at the
    // start of this test.
    EXPECT_TRUE(map.InteractionsEnabled());
}

TEST_F(UIScreenManagerTest, AScreenThatGoesWithTheProgramWasNotClosed) {
    ShowNow(Screen("map"));
    UIScreen& shop = ShowNow(Screen("shop"));
    shop.Object().DestroyImmediately();
    // Destroying the object directly is reported like a regular removal, and at once. The map
    // remains, so there is no "empty".
    EXPECT_EQ(TakeEvents(), "removed shop");
    // While this object lives, destruction counts as part of the program's end: the last screen
    // goes without "removed" and without "empty".
    const ProgramEnd end;
    _manager->TopScreen()->Object().DestroyImmediately();
    EXPECT_EQ(TakeEvents(), "");
}

TEST_F(UIScreenManagerTest, AScreenThatLeavesTakesNoInputWhateverClosesAboveIt) {
    UIScreen& map = ShowNow(Screen("map"));
    UIScreen& shop = ShowNow(Screen("shop"));
    UIScreen& popup = ShowNow(Screen("popup"));
    shop.SetLeaving(true); // and plays something first
    popup.Close();
    // The check comes before the frame, so it also covers the moment right after Close(). The
    // current screen is first the closing popup and then the shop, which must not get its input
    // back because it is marked as leaving.
    for (int frame = 0; frame < 8; ++frame) {
        EXPECT_FALSE(_manager->CurrentScreen()->InteractionsEnabled());
        Frames(1);
    }
    EXPECT_EQ(Stack(), "shop map");
    shop.Close();
    Frames(5);
    EXPECT_TRUE(map.InteractionsEnabled());
}

TEST_F(UIScreenManagerTest, AScreenWhoseEndIsCalledOffTakesTapsAgain) {
    UIScreen& popup = ShowNow(AnimatedScreen("popup"));
    popup.Close();
    EXPECT_FALSE(popup.InteractionsEnabled());
    // The hide is still waiting in the queue here, so dropping it leaves the popup open and its
    // input has to return.
    _manager->ClearScreenOperations();
    EXPECT_TRUE(popup.InteractionsEnabled());

    popup.Close();
    while (!popup.IsTransitioningOut())
        Frames(1);
    // Now the fade has begun. Clearing the queue no longer saves the popup, so its input stays
    // off.
    _manager->ClearScreenOperations();
    EXPECT_FALSE(popup.InteractionsEnabled()) << "it is about to hide";
}

TEST_F(UIScreenManagerTest, NoScreenTakesInputBetweenAPopupAndTheNext) {
    UIScreen& map = ShowNow(Screen("map"));
    UIScreen& question = ShowNow(Screen("question"));
    // Closing the question would give the map its input back, but two more popups are already
    // queued behind it, so that must not happen even for a frame.
    question.Close();
    _manager->PushAndShow(Screen("offer"));
    _manager->PushAndShow(Screen("reward"));
    while (_manager->UpdatingStack()) {
        EXPECT_FALSE(_manager->CurrentScreen()->InteractionsEnabled()) << Stack();
        Frames(1);
    }
    EXPECT_EQ(Stack(), "reward offer map");
    // Closes the reward and then the offer. Whichever screen is on top between the two must take
    // input again.
    for (int popups = 2; popups > 0; --popups) {
        EXPECT_TRUE(_manager->TopScreen()->InteractionsEnabled());
        _manager->HideTop(false, true);
        Frames(6);
    }
    EXPECT_TRUE(map.InteractionsEnabled());
}

TEST_F(UIScreenManagerTest, AScreenThatFollowsAPageAtOnceTakesInput) {
    ShowNow(Screen("map"));
    _manager->PushAndShowHideAll(Screen("page"));
    // Queued before the page has even been created. The bar leaves the input of the screen below
    // alone, and it must still get its own.
    _manager->PushAndShow(Screen("bar", "allowPreviousScreenInteractions: true"));
    Frames(30);
    EXPECT_EQ(Stack(), "bar page (map)");
    EXPECT_TRUE(_manager->TopScreen()->InteractionsEnabled());
}

TEST_F(UIScreenManagerTest, WaitsForTransitionsUnlessTheCurrentScreenTakesInput) {
    _manager->PushAndShow(AnimatedScreen("map"));
    _manager->PushAndShow(Screen("popup"));
    // The map is created in frame 2 and starts to show in frame 4; its fade ends in frame 9. The
    // popup's push waits for that and runs in the same frame.
    Frames(8);
    EXPECT_EQ(TakeEvents(), "created map, show map");
    Frames(1);
    EXPECT_EQ(TakeEvents(), "shown map, created popup");
    Frames(2);
    EXPECT_EQ(TakeEvents(), "show popup, shown popup");

    _manager->Hide(_manager->GetScreenFromStack(1));
    _manager->Pop();
    // The hide runs in frame 2 and the pop in frame 4, while the map needs five frames to fade.
    // The missing "hidden map" shows that the pop did not wait.
    Frames(4);
    EXPECT_EQ(TakeEvents(), "hide map, removed popup") << "the popup takes input while the map under it goes";
}

TEST_F(UIScreenManagerTest, WorkThatACallerDeclaresOpenHoldsTheQueue) {
    // An open operation blocks the queue until its counterpart is called; ten frames would
    // otherwise be plenty for the push.
    _manager->PushScreenAsyncOperation();
    _manager->Push(Screen("map"));
    Frames(10);
    EXPECT_EQ(TakeEvents(), "");
    _manager->PopScreenAsyncOperation();
    // A single frame is enough: the push has waited its turn already and does not start counting
    // anew.
    Frames(1);
    EXPECT_EQ(TakeEvents(), "created map");
}

TEST_F(UIScreenManagerTest, TheLastVisibleScreenUncoversTheTopWhenItGoes) {
    ShowNow(Screen("map"));
    ShowNow(Screen("menu"));
    _manager->PushAndShow(Screen("popup"));
    _manager->PushAndShowHideAll(Screen("board")); // whoever opened it did not know of the popup
    Frames(20);
    EXPECT_EQ(Stack(), "board (popup) (menu) (map)");
    // When the board goes, just the popup under it appears. The menu and the map stay hidden until
    // it is their turn.
    UIScreenManagerExtension::HideTopAndShowNewTopScreen(*_manager, true, true, true);
    Frames(10);
    EXPECT_EQ(Stack(), "popup (menu) (map)");
    _manager->HideTop(true, true);
    Frames(10);
    EXPECT_EQ(Stack(), "menu (map)");

    // The map would come back when the menu goes, but the shop is queued behind it and takes its
    // place.
    _manager->HideTop(true, true);
    _manager->PushAndShow(Screen("shop"));
    TakeEvents();
    Frames(12);
    EXPECT_EQ(TakeEvents(), "hide menu, hidden menu, removed menu, created shop, show shop, shown shop")
        << "the map stays hidden when another screen comes instead";
    // Destroying the last visible screen without the manager's help has the same effect as hiding
    // it: the map appears.
    _manager->TopScreen()->Object().Destroy();
    Frames(3);
    EXPECT_EQ(Stack(), "map");

    ShowNow(Screen("terms"));
    _manager->Hide(_manager->GetScreenFromStack(1));
    _manager->Push(Screen("next"));
    Frames(6);
    // The index now means another screen: with "next" on top, 1 is "terms", where it was the map
    // three lines earlier.
    _manager->Hide(_manager->GetScreenFromStack(1), true, true);
    Frames(8);
    EXPECT_EQ(Stack(), "(next) (map)") << "what was never shown waits for whoever made it";
    ShowNow(Screen("offer"));
    _manager->HideTop(true, true);
    Frames(8);
    EXPECT_EQ(Stack(), "next (map)") << "or until a screen over it has gone";
}

TEST_F(UIScreenManagerTest, AScreenThatStillFadesOutWhenTheLastOneGoesComesBack) {
    const UIScreen& map = ShowNow(AnimatedScreen("map"));
    _manager->PushAndShowHideAll(Screen("game"));
    // Waits until the map is halfway out, so that the game is removed before the hiding under it
    // has ended.
    while (!map.IsTransitioningOut())
        Frames(1);
    _manager->Pop();
    Frames(30);
    EXPECT_EQ(Stack(), "map");
    EXPECT_TRUE(map.InteractionsEnabled());
}

TEST_F(UIScreenManagerTest, AScreenThatOpensAnotherWhileItComesTakesNoInputBefore) {
    Ref<UIScreen> map;
    _manager->PushAndShow(AnimatedScreen("map"), false, [&](UIScreen& screen) {
        map = &screen;
        // The popup is queued from within the map's own Show event, while the map is still fading
        // in. The end of that fade must not give the map its input.
        screen.Show.Add([this](UIScreen&) { _manager->PushAndShow(Screen("popup")); });
    });
    // The stack is empty until the map has been pushed, hence the check for null. The loop ends
    // when the popup is on top.
    while (!_manager->TopScreen() || NameOf(_manager->TopScreen()) == "map") {
        Frames(1);
        ASSERT_FALSE(map && map->InteractionsEnabled());
    }
    Frames(4);
    _manager->HideTop(false, true);
    Frames(4);
    EXPECT_TRUE(map->InteractionsEnabled());
}

TEST_F(UIScreenManagerTest, AScreenThatNeverShowsGivesTheInputBack) {
    UIScreen& map = ShowNow(Screen("map"));
    // More than a check: it runs ten frames first, so that whatever is still queued can finish.
    const auto isLeftAlone = [&] {
        Frames(10);
        return map.InteractionsEnabled() && _manager->ScreenStack().size() == 1;
    };
    _manager->PushAndShow(Screen("popup"));
    // Stops between the push and the show, so the popup is destroyed when it is on the stack but
    // has never been visible.
    while (_manager->ScreenStack().size() < 2)
        Frames(1);
    EXPECT_FALSE(map.InteractionsEnabled());
    _manager->TopScreen()->Object().Destroy();
    EXPECT_TRUE(isLeftAlone());

    _manager->Push(Screen("popup"));
    _manager->Pop();
    EXPECT_TRUE(isLeftAlone());
}

TEST_F(UIScreenManagerTest, AScreenClosesAlsoWhileADownloadHoldsTheOthersBack) {
    ShowNow(Screen("map"));
    UIScreen& popup = ShowNow(Screen("popup"));
    _manager->PushScreenAsyncOperation();
    // The operation ends only once the popup is hidden. If closing waited for open operations like
    // a push does, each would wait for the other and the popup would stay.
    popup.Hidden.Add([this](UIScreen&) { _manager->PopScreenAsyncOperation(); });
    popup.Close();
    Frames(10);
    EXPECT_EQ(Stack(), "map");
}

TEST_F(UIScreenManagerTest, AFailedPushLeavesNoTrace) {
    UIScreen& map = ShowNow(Screen("map"));
    const ExpectedLog logged("no offer today");
    // Thrown from the callback, that is after the screen has been created; the manager has to
    // clean up a finished object.
    const auto fail = [](UIScreen&) { throw InvalidOperationException("no offer today"); };
    _manager->PushAndShowHideAll(Screen("offer"), false, false, fail);
    _manager->PushAndShow(Screen("offer"), false, fail);
    // Queued behind both failing pushes, to see that an error doesn't hold up what follows.
    _manager->HideTop();
    EXPECT_FALSE(map.InteractionsEnabled());
    Frames(4);
    EXPECT_TRUE(map.InteractionsEnabled());
    Frames(2);
    // Not even "created" is noted: a screen whose callback throws is never announced.
    EXPECT_EQ(TakeEvents(), "");
    EXPECT_EQ(Stack(), "map");
    // The map is alone under its parent, so the objects of the failed offers are gone, too.
    EXPECT_EQ(map.Object().Parent()->ChildCount(), 1);
    Frames(2);
    EXPECT_EQ(TakeEvents(), "hide map, hidden map") << "the queue goes on";
    EXPECT_EQ(logged.Count(), 2);

    // The argument is checked before anything is queued; otherwise the top screen could be hidden
    // with nothing to replace it.
    EXPECT_THROW(_manager->Replace(nullptr), ArgumentNullException);
    EXPECT_FALSE(_manager->UpdatingStack());
}

TEST_F(UIScreenManagerTest, AListenersErrorDoesNotStopATransition) {
    const ExpectedLog logged("listener");
    const auto fail = [](UIScreen&) { throw InvalidOperationException("listener"); };
    // Each of these three events is raised once in this test, which gives the three logged errors
    // below.
    for (auto* event : {&_manager->ShowScreen(), &_manager->HideScreen(), &_manager->RemovedScreen()})
        event->Add(fail);
    _manager->PushAndShow(Screen("map"));
    _manager->HideTop(false, true);
    Frames(8);
    EXPECT_EQ(TakeEvents(), "created map, show map, shown map, hide map, hidden map, removed map, empty");
    EXPECT_EQ(logged.Count(), 3);
}

TEST_F(UIScreenManagerTest, AScreenHearsThatItIsOnTopAgainAlsoWhenItWasHidden) {
    Note(ShowNow(Screen("map")).Uncovered, "uncovered");
    _manager->PushAndShowHideAll(Screen("shop"));
    Frames(12);
    TakeEvents();
    UIScreenManagerExtension::HideTopAndShowNewTopScreen(*_manager, true, true, true);
    Frames(8);
    // The map is told when the shop starts to hide, not when it is shown itself, since until then
    // the shop still lies over it.
    EXPECT_EQ(TakeEvents(), "show map, shown map, hide shop, uncovered map, hidden shop, removed shop");
}

TEST_F(UIScreenManagerTest, AScreenThatIsGoneTakesNoOtherWithIt) {
    UIScreen& map = ShowNow(Screen("map"));
    Note(map.Uncovered, "uncovered");
    const Ref<UIScreen> popup = &ShowNow(Screen("popup"));
    // Switched off by hand, so that the input found on below must have been given back when the
    // popup went.
    map.SetInteractionsEnabled(false);
    popup->Object().Destroy();
    Frames(1);
    EXPECT_EQ(TakeEvents(), "uncovered map, removed popup");
    EXPECT_TRUE(map.InteractionsEnabled());

    // The popup no longer exists. Neither call may throw here, and neither may fall on the map
    // instead.
    _manager->Hide(popup, false, true);
    _manager->Show(popup);
    Frames(6);
    EXPECT_EQ(TakeEvents(), "");
    EXPECT_EQ(Stack(), "map");
}

TEST_F(UIScreenManagerTest, ANewScenesManagerTakesThePlaceOfTheOldOneWithItsScreens) {
    auto* handler = FindService<IUIScreenManagerHandler>();
    handler->ManagerChanged().Add([this] { Note("changed"); });
    ShowNow(Screen("map"));
    const Ref<IUIScreenManager> old = _manager;

    SceneObject& scene = SceneObject::Create("Scene");
    SceneObject& screens = SceneObject::Create("Screens", &scene);
    screens.Add<UIScreenManager>();
    EXPECT_EQ(TakeEvents(), "changed");
    // The fixture's helpers all go through `_manager`, so it has to point to the new manager
    // before they are used again.
    _manager = UIScreenManagerHandler::ResolveUIScreenManager();
    EXPECT_NE(_manager, old);
    _manager->PushAndShow(Screen("menu"));
    Frames(4);
    // The menu's own events are missing because the listeners from MakeManager() hang on the old
    // manager. The map goes together with that one.
    EXPECT_EQ(TakeEvents(), "removed map");
    // A Ref turns false when its object is destroyed, so this shows that the old manager is gone.
    EXPECT_FALSE(old);
    EXPECT_EQ(Stack(), "menu");
    // The object was created under "Scene" and now has another parent, whose whole area it fills.
    EXPECT_EQ(screens.Parent()->Name(), "screens");
    EXPECT_EQ(screens.GetTransform().GetRect(), screens.Parent()->GetTransform().GetRect());
}

TEST_F(UIScreenManagerTest, FindsComponentsInTheStackAndHidesWhatLiesAbove) {
    ComponentRegistry::Current().Add<Diary>("Diary");
    using Extension = UIScreenManagerExtension;
    UIScreen& map = ShowNow(Screen("map", "", "Diary"));
    UIScreen& shop = ShowNow(Screen("shop", "", "Diary"));
    ShowNow(Screen("popup"));
    Diary* found = nullptr;
    // The map and the shop both carry a Diary and the popup has none; the search starts at the
    // top, so the shop's is found.
    EXPECT_TRUE(Extension::TryGetStackedComponent<Diary>(_manager, found));
    EXPECT_EQ(found, shop.Get<Diary>());
    EXPECT_FALSE(Extension::GetStackedComponent<Diary>(nullptr));
    EXPECT_EQ(Extension::GetUIScreenUnderTop(*_manager), &shop);
    // Three screens have the indices 0 to 2; the first one past the end gives null and doesn't
    // throw.
    EXPECT_FALSE(_manager->GetScreenFromStack(3));

    EXPECT_EQ(Extension::HideTopUntil<Diary>(*_manager), shop.Get<Diary>());
    Frames(4);
    EXPECT_EQ(Stack(), "shop map");
    // The shop is on top now and is skipped although it has a Diary, too.
    EXPECT_EQ(Extension::GetStackedComponentUnderTop<Diary>(_manager), map.Get<Diary>());
    // No screen has a Canvas, so the result is null and, with nothing to stop at, the whole stack
    // is closed.
    EXPECT_FALSE(Extension::HideTopUntil<Canvas>(*_manager));
    Frames(8);
    EXPECT_EQ(Stack(), "");
}

TEST_F(ScreensTest, APopupThatIsClosingTakesNoScreenAlongWhenAllAreHidden) {
    ShowNow(Screen("map"));
    ShowNow(Screen("board")).Object().Add<Diary>();
    // The popup's end is queued but no frame has run, so the next call still finds it on top. It
    // must not queue a second removal, which would then hit the board.
    ShowNow(Screen("popup")).Close();
    UIScreenManagerExtension::HideTopUntil<Diary>(*_manager);
    Frames(12);
    EXPECT_EQ(Stack(), "board map");
}

TEST_F(ScreensTest, AScreenWhoseOpenerIsGoneDoesNotOpen) {
    Resources::Override("offer", Screen("offer"));
    UIScreen& map = ShowNow(Screen("map"));
    auto& opener = SceneObject::Create("opener").Add<CanvasGroup>();
    // The callback is bound to the opener, which is destroyed before a frame has passed. The
    // screen must then not open at all, and the callback fails the test if it runs.
    OpenScreen<UIScreen>("offer", Bind(&opener, [](UIScreen&) { ADD_FAILURE(); }));
    opener.Object().DestroyImmediately();
    Frames(5);
    EXPECT_EQ(_manager->TopScreen(), &map);
    EXPECT_TRUE(map.InteractionsEnabled());

    // The same name opens while its opener, the map, is alive, so the screen stayed away above
    // because of the opener and not for want of a template.
    CallOperation(map, "Open", "offer");
    Frames(5);
    EXPECT_EQ(_manager->StackSize(), 2u);
}
