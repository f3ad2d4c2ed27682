/*
 * Checks the figures of a performance session and the moments when sessions start and stop.
 * FrameRates counts frames by rate and works out the statistics. A session collects these along
 * with memory, storage and thermal readings between Start and Stop, then sends one
 * "performance.trace" event, which the fake Tracker keeps for the test to inspect. The foreground
 * handler drives such sessions by itself from the app events. Frames come from a manual clock, so
 * the durations are exact.
 */
#include "tests/framework/runtime/platform/FakeAppEvents.h"

#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/DependencyContainer.h"
#include "framework/runtime/device/EngineDeviceInfo.h"
#include "framework/runtime/device/MemoryInfo.h"
#include "framework/runtime/device/StorageInfo.h"
#include "framework/runtime/device/monitoring/AppForegroundSessionHandler.h"
#include "framework/runtime/device/monitoring/PerformanceMonitoringInstaller.h"
#include "framework/runtime/device/monitoring/SessionService.h"
#include "framework/runtime/scheduler/UpdateScheduler.h"

#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "platform/SystemInfo.h"

#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

using namespace Brindle;
using namespace Brindle::Monitoring;
using testing::ElementsAre;

TEST(FrameRates, FiguresOverTheCountedFrames) {
    // Builds the counts from pairs of rate and number of frames, with a target of 60.
    const auto count = [](std::initializer_list<std::pair<int, int>> frames) {
        FrameRates rates;
        rates.SetTarget(60);
        for (const auto& [rate, times] : frames)
            for (int i = 0; i < times; ++i)
                rates.Add(rate);
        return rates;
    };
    EXPECT_EQ(count({{30, 2}, {60, 3}}).Median(), 60);
    // With five frames the median is the third in order: 30 here, but 60 in the line above, where
    // just two frames run at 30.
    EXPECT_EQ(count({{30, 3}, {60, 2}}).Median(), 30);
    // The average is frames over time, not the mean of the rates: 30 frames at 30 and 60 frames at
    // 60 take one second each, so 90 frames in 2 seconds give 45. The plain mean would be 50.
    EXPECT_EQ(count({{30, 30}, {60, 60}}).Average(), 45);
    // Three of the four frames count as stable. 48 is exactly four fifths of 60 and is still
    // included, 47 is not.
    EXPECT_EQ(count({{47, 1}, {48, 1}, {60, 2}}).Stability(), 75);
    // Frames below the target don't count, however close they are: one of four reaches 60.
    EXPECT_EQ(count({{59, 3}, {60, 1}}).TargetStability(), 25);

    const FrameRates none;
    // A frame at rate 0 has no finite duration, and an empty count has no frames to divide by;
    // both must give 0.
    const FrameRates loading = count({{0, 1}});
    for (const FrameRates* rates : {&none, &loading}) {
        EXPECT_EQ(rates->Average(), 0);
        EXPECT_EQ(rates->Median(), 0);
    }
    EXPECT_EQ(none.Stability(), 0);
    EXPECT_EQ(none.TargetStability(), 0);
}

namespace {

class SessionTest : public testing::Test {
protected:
    // The bindings have to stand before the installer is initialized, since its services are built
    // on them.
    SessionTest() {
        container.Bind<Scheduler::IUpdateScheduler>().ToInstance(&scheduler);
        container.Bind<Hardware::IDeviceInfo>().ToInstance(&device);
        container.Bind<Hardware::IMemoryInfo>().ToInstance(&memory);
        container.Bind<Hardware::IStorageInfo>().ToInstance(&storage);
        container.Bind<AppEvents::IAppEvents>().ToInstance(&events);
        container.Bind<ServerEvents::IEventTracker>().ToInstance(&tracker);
        const auto installer = std::make_shared<PerformanceMonitoringInstaller>();
        container.Install(installer);
        installer->Initialize(container);
    }

    // Moves the clock first, so that the services see the new frame's duration when the scheduler
    // updates them.
    void Frame(double seconds) {
        clock.Advance(seconds);
        scheduler.Update(clock.DeltaTime(), clock.UnscaledDeltaTime());
    }

    // Stands in for the event tracker: it checks name and options of every event, keeps the data
    // and reports success at once.
    struct Tracker : ServerEvents::IEventTracker {
        std::vector<nlohmann::ordered_json> sessions;
        Task<ErrorPtr> Track(const std::string& name, const nlohmann::ordered_json& data,
                             ServerEvents::TrackOptions options, CancellationToken) override {
            EXPECT_EQ(name, "performance.trace");
            EXPECT_EQ(options, ServerEvents::TrackOptions::System);
            sessions.push_back(data);
            return Task<ErrorPtr>::FromResult(nullptr);
        }
    };

    ManualClock clock;
    Scheduler::UpdateScheduler scheduler;
    Hardware::EngineDeviceInfo device;
    Hardware::EmptyMemoryInfo memory;
    Hardware::EmptyStorageInfo storage;
    Tests::FakeAppEvents events;
    Tracker tracker;
    Dependency::DependencyContainer container;
};

} // namespace

TEST_F(SessionTest, MeasuresFromStartToStop) {
    constexpr std::uint64_t kMegabyte = 1 << 20;
    const auto session = container.Resolve<ISessionService>()->Create("level");
    // A session that hasn't started has nothing to report.
    session->Stop();
    EXPECT_TRUE(tracker.sessions.empty());

    // This frame is the current one when Start is called and counts as 60 instead of 90. The five
    // frames are thus 60, 30, 30, 30 and, for the five-second one, about 0.
    clock.Advance(1.0 / 90); // faster than the target of 60
    memory.SetUsedMemory(100 * kMegabyte);
    const auto cacheSize = std::exchange(SystemInfo::Current().assetCacheSize, [] { return 50 * kMegabyte; });
    session->SetAdditionalData({{"level", 7}});
    session->Start();
    for (int i = 0; i < 3; ++i)
        Frame(1.0 / 30);
    memory.SetUsedMemory(300 * kMegabyte);
    Frame(5);
    session->Stop();
    // A session measures once; starting and stopping it again must not send a second event.
    session->Start();
    session->Stop();

    ASSERT_EQ(tracker.sessions.size(), 1u);
    const auto& data = tracker.sessions.front();
    std::vector<std::string> keys;
    for (const auto& item : data.items())
        keys.push_back(item.key());
    // The order matters here, which is why the data is an ordered_json: the additional data comes
    // first, then the session's own fields.
    EXPECT_THAT(keys, ElementsAre("level", "name", "time", "client", "device"));
    EXPECT_EQ(data["name"], "level");
    // Three frames of 1/30 s and one of 5 s make 5.1. The 1/90 s before Start isn't included and
    // would exceed the tolerance.
    EXPECT_NEAR(data["time"].get<double>(), 5.1, 0.001);
    EXPECT_EQ(data["client"]["median_frame_rate"], 30);
    // One frame of the five reached the target, which is 20 percent.
    EXPECT_EQ(data["client"]["target_frame_rate_stability"], 20);
    EXPECT_EQ(data["client"]["frame_rate_variability"], 15);
    EXPECT_EQ(data["device"]["memory"]["min_used_mb"], 100);
    // 200 takes as many readings at 100 as at 300. Reading on every frame would give (4 * 100 +
    // 300) / 5 = 140, so memory is sampled apart from the frames.
    EXPECT_EQ(data["device"]["memory"]["avg_used_mb"], 200);
    EXPECT_EQ(data["device"]["storage"]["avg_used_mb"], 0);
    EXPECT_EQ(data["client"]["asset_bundles_cache"]["avg_used_mb"], 50);
    SystemInfo::Current().assetCacheSize = cacheSize;
    EXPECT_EQ(data["device"]["thermal"]["status"], "Nominal");
}

TEST_F(SessionTest, AFrameWithoutTimeCountsAsTheTarget) {
    const auto session = container.Resolve<ISessionService>()->Create("x");
    // A frame of zero length would have an infinite rate, so the target of 60 is used in its
    // place.
    clock.Advance(0);
    session->Start();
    session->Stop();
    EXPECT_EQ(tracker.sessions.front()["client"]["average_frame_rate"], 60);
}

TEST_F(SessionTest, OneForEachStayInTheForegroundOfTheLoadedGame) {
    // Until the game has loaded, going away and coming back doesn't open a session.
    events.willGoBackground.Run();
    events.wasOnBackground.Run();
    events.willGoBackground.Run();
    EXPECT_TRUE(tracker.sessions.empty());

    events.wasOnBackground.Run();
    events.gameWasLoaded.Run();
    events.willGoBackground.Run();
    EXPECT_EQ(tracker.sessions.size(), 1u);
    // Coming back opens the next session, so the loading that follows finds one still open.
    events.wasOnBackground.Run();
    events.gameWasLoaded.Run(); // after a restart that began in the background
    EXPECT_EQ(tracker.sessions.size(), 2u) << "the open session is stopped first";
    // Quitting and restarting both end the open session, but together they send one event, because
    // the second finds nothing left to stop.
    events.applicationQuit.Run();
    events.gameWillRestart.Run();
    EXPECT_EQ(tracker.sessions.size(), 3u);
    EXPECT_EQ(tracker.sessions.back()["name"], "Foreground");
    events.wasOnBackground.Run();
    events.willGoBackground.Run();
    EXPECT_EQ(tracker.sessions.size(), 3u) << "the next loading isn't play, either";
}

TEST_F(SessionTest, RefusesAnUnsetTargetFrameRate) {
    // -1 is the engine's value for a frame rate that isn't set. Creating a session still works;
    // Start refuses because there is no target to measure against.
    const int previous = std::exchange(Application::Current().targetFrameRate, -1);
    const auto session = container.Resolve<ISessionService>()->Create("x");
    EXPECT_THROW(session->Start(), NotSupportedException);
    Application::Current().targetFrameRate = previous;
}
