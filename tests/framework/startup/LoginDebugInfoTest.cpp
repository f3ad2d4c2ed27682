/*
 * Checks that login debug information keeps one line per topic and that its view disappears once
 * the game is loaded. The first test uses LoginDebugInfo alone. The second configures the services
 * through TestInstaller, which supplies a view built in code and an event stub that the test fires
 * by hand.
 */
#include "framework/dependency/Service.h"
#include "framework/dependency/ServicesConfigurer.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/startup/LoginDebugInfo.h"
#include "framework/startup/LoginDebugInfoInstaller.h"
#include "framework/startup/LoginDebugInfoUI.h"

#include "engine/base/Fields.h"
#include "engine/scene/World.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::Logging;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

// Only `gameWasLoaded` can be fired by a test. The other queued events share `_other`, which
// nothing here runs, so a subscriber gets a working event that stays silent.
class AppEventsStub : public Object, public AppEvents::IAppEvents {
public:
    Event& WillGoBackground() override { return _other.QueueHandler(); }
    Event& WasOnBackground() override { return _other.QueueHandler(); }
    Event& GameWasLoaded() override { return gameWasLoaded.QueueHandler(); }
    RoutineEvent& AfterGameWasLoaded() override { throw NotImplementedException("not used here"); }
    Event& MainTutorialFinished() override { return _other.QueueHandler(); }
    Event& GameWillRestart() override { return _other.QueueHandler(); }
    Event& ReceivedMemoryWarning() override { return _other.QueueHandler(); }
    SourceEvent& ReceivedAppSource() override { throw NotImplementedException("not used here"); }
    Event& ApplicationQuit() override { return _other.QueueHandler(); }

    Scheduler::PriorityAction<> gameWasLoaded;

private:
    Scheduler::PriorityAction<> _other;
};

/// Makes the view that a template would hold.
class UIFactory : public Object, public ILoginDebugInfoUIFactory, public FieldVisitor {
public:
    // The label has to exist before VisitFields, because VisitField writes it into the view. The
    // object is built detached and enters the active scene only when it is complete.
    SceneObject* Create() override {
        auto view = SceneObject::CreateDetached("View");
        _label = &view->Add<Text>();
        view->Add<LoginDebugInfoUI>().VisitFields(*this);
        return &World::Current().ActiveScene().Add(std::move(view));
    }

private:
    // Writes through the raw address without looking at the field's name or type. This holds only
    // while each visited field of LoginDebugInfoUI is a Ref<Text>; a field of another type would
    // need a check here.
    void VisitField(std::string_view, void* value, const FieldType&, FieldUse) override {
        *static_cast<Ref<Text>*>(value) = _label;
    }
    void VisitOperation(std::string_view, EngineObject*, const OperationType&) override {}

    Text* _label = nullptr;
};

class TestInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override {
        container.Bind<AppEvents::IAppEvents>().ToInstance(&appEvents);
        container.Bind<ILoginDebugInfoUIFactory>().ToSingle<UIFactory>();
        container.Install<LoginDebugInfoInstaller>();
    }

    AppEventsStub appEvents;
};

} // namespace

TEST(LoginDebugInfo, KeepsOneLinePerTopic) {
    LoginDebugInfo info;
    info.AddDebugInfo("user", "1");
    info.AddDebugInfo("step", "login");
    std::vector<std::string> lines;
    // Subscribing delivers the present lines at once, for nothing is added before the next check.
    const auto subscription = info.SubscribeDebugInfos([&](const auto& all) { lines = all; });
    EXPECT_THAT(lines, ElementsAre("1", "login"));
    // The new text replaces "1" in its old place, ahead of "login", instead of going to the end.
    info.AddDebugInfo("user", "2");
    EXPECT_THAT(lines, ElementsAre("2", "login"));
}

TEST(LoginDebugInfo, IsShownUntilTheGameIsLoaded) {
    World world;
    const auto installer = std::make_shared<TestInstaller>();
    Dependency::ServicesConfigurer::Create(Dependency::InitializerMode::Override).WithLocal({installer}).Configure();
    auto* info = FindService<ILoginDebugInfo>();
    info->AddDebugInfo("user", "1");
    // An empty text takes no line: the label further down reads "1\nlogin\n", with no blank line
    // in between.
    info->AddDebugInfo("mode", "");
    info->CreateUI();
    info->CreateUI();
    EXPECT_THAT(world.FindComponents<LoginDebugInfoUI>(), SizeIs(1));
    info->AddDebugInfo("step", "login");
    EXPECT_EQ(world.FindComponent<Text>()->GetText(), "1\nlogin\n");
    installer->appEvents.gameWasLoaded.Run();
    // The view is counted after the frame has ended, so that a destruction put off until then has
    // taken effect.
    world.EndFrame();
    EXPECT_THAT(world.FindComponents<LoginDebugInfoUI>(), SizeIs(0));
    // The services are global and would otherwise outlast the world and the installer that they
    // were set up with.
    Dependency::Services::Instance()->Clear();
}
