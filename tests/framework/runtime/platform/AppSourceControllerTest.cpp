#include "framework/runtime/platform/AppSourceController.h"

#include "framework/dependency/DependencyContainer.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "platform/LaunchSources.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::AppEvents;

namespace {

/// Counts sources; everything else is silent.
class FakeAppEvents : public Object, public IAppEventsInternal {
public:
    std::vector<AppSourceOrigin> sources;
    Scheduler::PriorityAction<> wasOnBackground;

    Event& WasOnBackground() override { return wasOnBackground.QueueHandler(); }
    void TriggerAppSource(const AppSource& source) override {
        sources.push_back(source.Origin());
        if (source.Origin() == AppSourceOrigin::Unknown)
            throw InvalidOperationException("unknown source");
    }

    Event& WillGoBackground() override { return _other.QueueHandler(); }
    Event& GameWasLoaded() override { return _other.QueueHandler(); }
    RoutineEvent& AfterGameWasLoaded() override { return _routines.QueueHandler(); }
    Event& MainTutorialFinished() override { return _other.QueueHandler(); }
    Event& GameWillRestart() override { return _other.QueueHandler(); }
    Event& ReceivedMemoryWarning() override { return _other.QueueHandler(); }
    SourceEvent& ReceivedAppSource() override { return _source.QueueHandler(); }
    Event& ApplicationQuit() override { return _other.QueueHandler(); }
    void TriggerMemoryWarning() override {}
    void TriggerWillGoBackground() override {}
    void TriggerWasOnBackground() override {}
    void TriggerGameWasLoaded() override {}
    void TriggerGameWillRestart() override {}
    void TriggerApplicationQuit() override {}
    void TriggerMainTutorialFinished() override {}

private:
    Scheduler::PriorityAction<> _other;
    Scheduler::PriorityAction<int, const AppSource&> _source;
    Scheduler::PriorityRoutineAction _routines;
};

} // namespace

TEST(AndroidAppSourceController, RaisesEverySourceAtStartAndAfterTheBackground) {
    FakeAppEvents events;
    Dependency::DependencyContainer container;
    container.Bind<IAppEventsInternal>().ToInstance(&events);
    AndroidAppSourceController controller;
    LaunchSources::Add(R"({"origin":"shortcut"})");
    container.Inject(controller);
    EXPECT_THAT(events.sources, testing::ElementsAre(AppSourceOrigin::Shortcut));

    LaunchSources::Add("{}");
    LaunchSources::Add(R"({"origin":"url","url":"https://lexmoor.example/"})");
    EXPECT_THROW(events.wasOnBackground.Run(), AggregateException);
    EXPECT_THAT(events.sources,
                testing::ElementsAre(AppSourceOrigin::Shortcut, AppSourceOrigin::Unknown, AppSourceOrigin::Url));
    events.wasOnBackground.Run();
    EXPECT_EQ(events.sources.size(), 3u);
}
