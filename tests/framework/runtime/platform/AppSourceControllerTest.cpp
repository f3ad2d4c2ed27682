/*
 * Follows launch sources from the phone to the listeners of the received source event. On Android
 * they wait in LaunchSources until the controller raises them, first in the frame after injection
 * and later on each return from the background. On iOS the phone hands the controller a JSON text,
 * which is raised at once.
 */
#include "tests/framework/runtime/platform/FakeAppEvents.h"

#include "framework/dependency/DependencyContainer.h"
#include "framework/runtime/platform/AppSourceController.h"

#include "engine/base/MainThread.h"
#include "platform/LaunchSources.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::AppEvents;

TEST(AndroidAppSourceController, RaisesEverySourceInTheFirstFrameAndAfterTheBackground) {
    Tests::FakeAppEvents events;
    Dependency::DependencyContainer container;
    container.Bind<IAppEventsInternal>().ToInstance(&events);
    AndroidAppSourceController controller;
    LaunchSources::Add(R"({"origin":"shortcut"})");
    container.Inject(controller);

    std::vector<AppSourceOrigin> sources; // heard by services that are set up later
    // Added after the injection and still in time for the shortcut, because the controller raises
    // it only when posted work runs.
    events.receivedAppSource.Add([&](const AppSource& source) {
        sources.push_back(source.Origin());
        if (source.Origin() == AppSourceOrigin::Unknown)
            throw InvalidOperationException("unknown source");
    });
    MainThread::RunPosted();
    EXPECT_THAT(sources, testing::ElementsAre(AppSourceOrigin::Shortcut));

    LaunchSources::Add("{}");
    LaunchSources::Add(R"({"origin":"url","url":"https://lexmoor.example/"})");
    // The empty object reads as Unknown and makes the listener throw, yet the url behind it is
    // still raised. The error surfaces only afterwards, as an aggregate.
    EXPECT_THROW(events.wasOnBackground.Run(), AggregateException);
    EXPECT_THAT(sources,
                testing::ElementsAre(AppSourceOrigin::Shortcut, AppSourceOrigin::Unknown, AppSourceOrigin::Url));
    // Sources are handed out once, so a second return adds nothing to the three.
    events.wasOnBackground.Run();
    EXPECT_EQ(sources.size(), 3u);
}

TEST(IosAppSourceController, RaisesWhatThePhoneReports) {
    Tests::FakeAppEvents events;
    std::vector<AppSourceOrigin> sources;
    events.receivedAppSource.Add([&](const AppSource& source) { sources.push_back(source.Origin()); });
    Dependency::DependencyContainer container;
    container.Bind<IAppEventsInternal>().ToInstance(&events);
    IosAppSourceController controller;
    container.Inject(controller);
    // Text that cannot be parsed is dropped without an event or an exception.
    controller.OnAppSource("no JSON");
    controller.OnAppSource(R"({"origin":"shortcut"})");
    EXPECT_THAT(sources, testing::ElementsAre(AppSourceOrigin::Shortcut));
}
