/*
 * Sets up the world the screen tests run in and gives them the means to drive it and read it. The
 * constructor fills a service container through Install(), creates a manager whose events go
 * through Note() into one string, and lets one frame pass. A test then queues work on `_manager`,
 * steps with Frames() and compares TakeEvents() and Stack() with plain text. Frames pass solely
 * when a test asks for them, so the state right after a call can be checked, too.
 */
#pragma once

// A running game with a screen manager and no screens. It is stepped frame by frame, and what happens is written down:
//
//     _manager->PushAndShow(Screen("shop"));
//     Frames(4);
//     EXPECT_EQ(TakeEvents(), "created shop, show shop, shown shop");

#include "tests/framework/dependency/TestServices.h"
#include "tests/support/Warnings.h"

#include "framework/runtime/scheduler/SchedulerInstaller.h"
#include "framework/ui/screens/Register.h"
#include "framework/ui/screens/UIInteractionBlockerInstaller.h"
#include "framework/ui/screens/UIScreen.h"
#include "framework/ui/screens/UIScreenManager.h"
#include "framework/ui/screens/UIScreenManagerInstaller.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/host/GameLoop.h"

#include <gtest/gtest.h>

namespace Tests {

using namespace Brindle;
using namespace Brindle::UI;

class ScreensTest : public testing::Test {
protected:
    // The mode reaches the manager through its installer's settings. `bindMore` gets the same
    // container right after the standard installers, so a derived fixture can add bindings of its
    // own.
    explicit ScreensTest(
        UIScreenManagerMode mode = UIScreenManagerMode::Normal,
        const std::function<void(TestServices::Container&)>& bindMore = [](auto&) {})
        : _services([&](auto& container) {
              Install(container, mode);
              bindMore(container);
          }),
          _manager(&MakeManager()) {
        // The test body starts with a manager that has already been through a frame; the frame
        // counts in the tests are taken from here.
        Frames(1);
    }

    static void Install(TestServices::Container& container, UIScreenManagerMode mode) {
        RegisterScreens(Registry::Current());
        const auto screens = std::make_shared<UIScreenManagerInstaller>();
        screens->Settings.ScreenManagerCanvasTemplate = Resources::Load<Template>("screens/root");
        screens->Settings.Mode = mode;
        const auto blocker = std::make_shared<UIInteractionBlockerInstaller>();
        blocker->Settings.InteractionBlockerTemplate = Resources::Load<Template>("screens/blocker");
        container.Install(std::make_shared<Scheduler::SchedulerInstaller>());
        container.Install(screens);
        container.Install(blocker);
    }

    /// As a scene brings it.
    UIScreenManager& MakeManager() {
        auto& manager = SceneObject::Create("Screens").Add<UIScreenManager>();
        Note(manager.CreatedScreen(), "created");
        Note(manager.ShowScreen(), "show");
        Note(manager.ShownScreen(), "shown");
        Note(manager.HideScreen(), "hide");
        Note(manager.HiddenScreen(), "hidden");
        Note(manager.RemovedScreen(), "removed");
        // This event carries no screen, so it can't go through the overload that adds a screen's
        // name.
        manager.StackEmpty().Add([this] { Note("empty"); });
        return manager;
    }

    void Frames(int count, const InputFrame& input = {}) {
        for (int i = 0; i < count; ++i)
            _loop.Frame(1.0 / 60, input);
    }
    // The key is down for this one frame; later calls to Frames() pass an empty input again.
    void PressBack() {
        InputFrame input;
        input.keys.push_back({Key::Escape});
        Frames(1, input);
    }

    /// A screen that comes and goes at once, with more in its template.
    static std::shared_ptr<Template> Screen(const std::string& name, const std::string& settings = "",
                                            const std::string& content = "") {
        // `settings` lands inside the UIScreen block and `content` beside it in the same object,
        // so `content` can add components as well as child objects.
        return std::make_shared<Template>(name, "object " + name + " {\nanchor: stretch\nUIScreen {\n" + settings +
                                                    "\n}\n" + content + "\n}");
    }
    /// One whose animations take 5 frames.
    static std::shared_ptr<Template> AnimatedScreen(const std::string& name, const std::string& settings = "") {
        // At 60 frames a second, 0.0833 s is 4.998 frames, just short of five, so the fifth frame
        // reaches the end. A longer duration would shift the frame counts that tests rely on.
        return Screen(name, settings, R"(
            ScreenAnimator { animationIn: appear, animationOut: disappear }
            object appear {
                TweenAnimableScreen
                TweenAnimation { object: root, value: Alpha, from: true, duration: 0.0833 }
            }
            object disappear {
                TweenAnimableScreen
                TweenAnimation { object: root, value: Alpha, duration: 0.0833 }
            })");
    }

    /// Pushes, shows and waits; what happened on the way is forgotten.
    UIScreen& ShowNow(const std::shared_ptr<Template>& screen) {
        _manager->PushAndShow(screen, true);
        // With an empty queue the push runs in the second frame and the show in the fourth; the
        // fifth is the one in which the new components start.
        Frames(5);
        _events.clear();
        return *_manager->TopScreen();
    }

    static std::string NameOf(const UIScreen* screen) {
        // Cuts an instance's name at its first space. Without a space, find() gives npos and the
        // whole name stays.
        return screen ? screen->Name().substr(0, screen->Name().find(' ')) : "none";
    }
    void Note(const std::string& event) { _events += (_events.empty() ? "" : ", ") + event; }
    void Note(Event<UIScreen&>& event, const std::string& name) {
        // The name is copied into the listener, but `this` is not, so the event must not be raised
        // after the fixture has gone.
        event.Add([this, name](UIScreen& screen) { Note(name + " " + NameOf(&screen)); });
    }
    /// All screens from the top down, hidden ones in brackets.
    std::string Stack() const {
        std::string names;
        for (const UIScreen* screen : _manager->ScreenStack())
            names += (names.empty() ? "" : " ") +
                     (screen->IsActiveAndEnabled() ? NameOf(screen) : "(" + NameOf(screen) + ")");
        return names;
    }
    // Reading also empties the text, so each comparison sees just what happened since the last
    // one.
    std::string TakeEvents() { return std::exchange(_events, {}); }

    // Members are constructed in this order and destroyed in reverse. `_events` comes first so
    // that listeners can still write to it while the services go down, and `_manager` comes last
    // because its initializer calls MakeManager(), which must follow the setup of `_services`.
    std::string _events;
    ManualClock _clock;
    GameLoop _loop;
    TestServices _services;
    Ref<IUIScreenManager> _manager;
};

} // namespace Tests
