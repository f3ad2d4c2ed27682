/*
 * Pins down when a scheduled feature runs and what it tells its listeners. Tests of
 * FeatureSchedule alone parse one row and ask for the closest and previous periods around a fixed
 * Monday. Tests on the fixture drive DemoFeature in steps: Configure gives it a table, Load saves
 * and restores it at a chosen time, and At moves the clock, runs updates and returns the events
 * heard since the last call.
 */
#include "game/features/core/ScheduledFeature.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/utils/Documents.h"
#include "game/ui/loading/SkeletalLoader.h"
#include "tests/framework/dependency/TestServices.h"
#include "tests/support/Warnings.h"

#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/lifecycle/AppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"
#include "framework/runtime/scheduler/SchedulerInstaller.h"

#include "engine/base/Clock.h"
#include "engine/scene/World.h"

#include <gmock/gmock.h>

using namespace Lexmoor;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr std::int64_t kHour = 3600, kDay = 24 * kHour, kWeek = 7 * kDay;
/// A Monday, 00:00, in the second week of a cycle of three.
constexpr std::int64_t kMonday = 1798416000; // 2026-12-28

AttrDic FromJson(const std::string& text) { return Documents::FromJson(text).AsDic(); }

FeatureSchedule Schedule(const std::string& settings) {
    return FeatureSchedule(FromJson(R"({"settings": )" + settings + "}"));
}

SchedulePeriod From(std::int64_t start, std::int64_t duration) { return {start, start + duration}; }

/// A small feature as others are made: its table, its runs, its entry in the player document.
class DemoFeature : public ScheduledFeature {
public:
    std::string ConfigTableName() const override { return "feature_demo"; }

    int Prize = 0;
    std::string Title;
    int Points = 0;
    bool IsAllowed = true;

protected:
    // The call to the base must stay: this override takes its place, and whatever the base does
    // with the table would be skipped.
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override {
        Prize = globals.GetValue("prize").ToInt();
        ScheduledFeature::SetConfig(featureConfig, globals);
    }
    void SetRun(const AttrDic& row) override { Title = row.GetValue("title").ToString(); }
    // A condition of the feature's own, on top of the table: with IsAllowed off it is closed
    // although the table enables it.
    bool IsActiveCustom() const override { return IsAllowed; }

    std::string StorageKey() const override { return "demo"; }
    void CustomParseData(const AttrDic& data) override { Points = data.GetValue("points").ToInt(); }
    void CustomSerializeData(AttrDic& data) const override { data.SetValue("points", Points); }
};

// One object stands in for four bound services. Its defaults let the feature open: level 10 just
// meets the minimum of 10 that Configure writes, and the session is online.
struct Surroundings : Object, IPlayerData, Hardware::IAppInfo, Connectivity::ISessionWatcher, Network::IHttpClient {
    std::string Id() const override { return {}; }
    std::uint64_t IdAsULong() const override { return 0; }
    std::string Name() const override { return {}; }
    int Level() const override { return level; }

    std::string SeedId() override { return {}; }
    std::string Id() override { return {}; }
    std::string StoreId() override { return {}; }
    std::string Version() override { return {}; }
    std::string ShortVersion() override { return "2.9"; }

    Event<Connectivity::SessionMode>& SessionChange() override { return changed; }
    Connectivity::SessionMode Session() const override { return session; }
    void RestartIfNeeded() override {}

    std::shared_ptr<Network::IHttpConnection> Send(const Network::HttpRequest&,
                                                   Network::HttpResponseDelegate) override {
        return nullptr;
    }

    int level = 10;
    // Assigning this fires no event, so a test sets it before Load.
    Connectivity::SessionMode session = Connectivity::SessionMode::Online;
    Event<Connectivity::SessionMode> changed;
};

class FeatureTest : public testing::Test {
protected:
    FeatureTest()
        : _services([this](auto& container) {
              container.template Install<Scheduler::SchedulerInstaller>();
              container.template Bind<AppEvents::IAppEvents>().ToInstance(&_appEvents);
              container.template Bind<IPlayerData>().ToInstance(&world);
              container.template Bind<Hardware::IAppInfo>().ToInstance(&world);
              container.template Bind<Connectivity::ISessionWatcher>().ToInstance(&world);
              container.template Bind<Network::IHttpClient>().ToInstance(&world);
              container.template Bind<AssetBundlesClient::AssetBundleManager>().ToSingle();
              BindFeature<DemoFeature>(container);
          }),
          demo(Service<DemoFeature>()) {
        demo.Schedule.ScheduleIncoming.Add([this](auto& schedule) { Hear("incoming", &schedule); });
        demo.Schedule.SchedulePreviewStarted.Add([this](auto& schedule) { Hear("preview", &schedule); });
        demo.Schedule.SchedulePreviewFinished.Add([this] { Hear("preview over"); });
        demo.Schedule.NewScheduleStarted.Add([this](auto& schedule) { Hear("new", &schedule); });
        demo.Schedule.ScheduleStarted.Add([this](auto& schedule, int) { Hear("started", &schedule); });
        demo.Schedule.ScheduleFinished.Add([this] { Hear("finished"); });
        demo.Schedule.CheckPendingRewardsInLastSchedule.Add([this](auto& schedule) { Hear("last", &schedule); });
    }

    // Adds the title when there is a schedule, as in "started once". Tests compare the list in
    // order, so the order of the calls counts too.
    void Hear(std::string event, const FeatureSchedule* schedule = nullptr) {
        if (schedule)
            event += " " + schedule->FullData.GetValue("title").ToString();
        _heard.push_back(event);
    }
    // Extra globals are pasted right behind minimum_version, so they must begin with a comma. When
    // they name minimum_version again, the tests count on the later value winning.
    static void Configure(const std::string& schedules, const std::string& globals = "") {
        demoFeature().InitWithConfig(
            FromJson(R"({"globals": {"enabled": true, "minimum_level": 10, "minimum_version": "")" + globals +
                     R"(}, "schedule": [)" + schedules + "]}"));
    }
    static DemoFeature& demoFeature() { return Service<DemoFeature>(); }
    // The clock moves by steps, so it gets the distance from the present server time: from kMonday
    // - 100 to kMonday - 60 it advances by 40.
    void SetTime(std::int64_t timestamp) {
        _clock.Advance(static_cast<double>(timestamp - DateUtils::NowServerTimestamp()));
    }
    /// A start of the game at that moment, with what it had saved.
    void Load(std::int64_t timestamp) {
        SetTime(timestamp);
        // The order matters: state is saved before the restart is announced, parsed back after it,
        // and only then is the schedule told that loading is over, with the saved run at hand.
        // Events raised here wait in the list for the next At.
        AttrDic document;
        demo.Serialize(document);
        demo.OnGameWillRestart();
        demo.Parse(document);
        demo.Schedule.OnAfterGameWasLoaded();
    }
    /// What is told by then.
    std::vector<std::string> At(std::int64_t timestamp) {
        SetTime(timestamp);
        // A schedule that isn't registered for updates gets none here. Three rounds leave room for
        // changes that follow one another at one moment, such as "finished", "new long" and
        // "started long".
        if (Service<Scheduler::IUpdateScheduler>().Contains(&demo.Schedule))
            for (int i = 0; i < 3; ++i)
                demo.Schedule.Update();
        return std::exchange(_heard, {});
    }

    Surroundings world;

private:
    ManualClock _clock;
    World _world;
    AppEvents::AppEvents _appEvents;
    std::vector<std::string> _heard;
    // Members are initialised in the order they are declared. The bindings take the addresses of
    // world and _appEvents, and demo is resolved from the container, so this has to stand after
    // the former and before the latter.
    const Tests::TestServices _services;

protected:
    DemoFeature& demo;
};

constexpr char kMondayMorning[] =
    R"({"title": "monday", "settings": {"week_day": {"start_week_day": "mon", "start_time_seconds": 36000, "duration_seconds": 3600}}})";

} // namespace

TEST(FeatureSchedule, ComesEveryWeek) {
    const FeatureSchedule schedule =
        Schedule(R"({"week_day": {"start_week_day": "mon", "start_time_seconds": 36000, "duration_seconds": 3600}})");
    const SchedulePeriod today = From(kMonday + 10 * kHour, kHour);
    const SchedulePeriod lastWeek = From(today.Start - kWeek, kHour), nextWeek = From(today.Start + kWeek, kHour);
    // The start belongs to the run and the end doesn't: at 10:00 it is the closest, at 11:00 it is
    // already the previous one and the closest is a week later.
    const struct {
        std::int64_t now;
        SchedulePeriod closest, previous;
    } cases[] = {{kMonday + 9 * kHour, today, lastWeek},
                 {kMonday + 10 * kHour, today, lastWeek},
                 {kMonday + 11 * kHour, nextWeek, today},
                 {kMonday + 2 * kDay, nextWeek, today}};
    for (const auto& [now, closest, previous] : cases) {
        EXPECT_EQ(schedule.GetClosestActivePeriod(now), closest) << now;
        EXPECT_EQ(schedule.GetPreviousActivePeriod(now), previous) << now;
    }
}

TEST(FeatureSchedule, ComesInOneWeekOfACycle) {
    // Two weeks of rest make a cycle of three. kMonday / kWeek is 2973, which leaves 0 by three,
    // so index 1 first comes a week later, in 2974, and then in 2977.
    const FeatureSchedule schedule = Schedule(
        R"({"week_day": {"start_week_day": "mon", "duration_seconds": 3600, "cooldown_weeks": 2, "cooldown_weeks_index": 1}})");
    for (std::int64_t now = kMonday; now < kMonday + 4 * kWeek; now += kDay) {
        const SchedulePeriod closest = schedule.GetClosestActivePeriod(now);
        const SchedulePeriod previous = schedule.GetPreviousActivePeriod(now);
        EXPECT_EQ(closest.Start / kWeek % 3, 1);
        EXPECT_GT(closest.End, now);
        EXPECT_LE(previous.End, now);
        EXPECT_EQ(closest.Start - previous.Start, 3 * kWeek);
    }
}

TEST(FeatureSchedule, GoesOnUntilItsRunIsOver) {
    // Each run reaches into the following week or beyond. Index 1 of a cycle of two falls on
    // kMonday because 2973 % 2 is 1.
    const struct {
        const char* settings;
        std::int64_t start, duration;
    } cases[] = {
        // From the evening to the next one, and over the start of the next week.
        {R"({"week_day": {"start_week_day": "mon", "start_time_seconds": 72000, "duration_seconds": 604800}})",
         kMonday + 20 * kHour, kWeek},
        {R"({"week_day": {"start_week_day": "mon", "duration_seconds": 864000, "cooldown_weeks": 2}})", kMonday,
         10 * kDay},
        {R"({"week_day": {"start_week_day": "mon", "duration_seconds": 1209600, "cooldown_weeks": 1,
                          "cooldown_weeks_index": 1}})",
         kMonday, 2 * kWeek},
    };
    for (const auto& [settings, start, duration] : cases) {
        const FeatureSchedule schedule = Schedule(settings);
        // Every hour must give the very same period, even when a new week has begun: the run from
        // Monday 20:00 is still the answer next Monday at 19:00. The assertion ends the test at
        // the first wrong hour instead of repeating itself for hundreds.
        for (std::int64_t now = start; now < start + duration; now += kHour)
            ASSERT_EQ(schedule.GetClosestActivePeriod(now), From(start, duration)) << settings << (now - start) / kHour;
        // Not an exact match, because runs as long as their cycle follow without a gap, while the
        // run of 10 days leaves 11 of its 21 days empty.
        EXPECT_GE(schedule.GetClosestActivePeriod(start + duration).Start, start + duration) << settings;
        EXPECT_EQ(schedule.GetPreviousActivePeriod(start + duration), From(start, duration)) << settings;
        EXPECT_LE(schedule.GetPreviousActivePeriod(start).End, start) << settings;
    }
}

TEST(FeatureSchedule, CoversListedDaysFromNowOn) {
    const FeatureSchedule weekend =
        Schedule(R"({"active_week_days": {"days": ["Sat", "SUN"], "duration_seconds": 60}})");
    EXPECT_EQ(weekend.GetClosestActivePeriod(kMonday + 2 * kDay + 5), From(kMonday + 5 * kDay, 60));
    // On a listed day the period starts at the moment asked about, so its start moves along with
    // now.
    EXPECT_EQ(weekend.GetClosestActivePeriod(kMonday + 5 * kDay + 5), From(kMonday + 5 * kDay + 5, 60));
    EXPECT_EQ(weekend.GetPreviousActivePeriod(kMonday + 2 * kDay), From(kMonday - 2 * kDay, 60));
    // With no days listed a period is still returned, but one more than 1000 weeks ahead.
    const FeatureSchedule never = Schedule(R"({"active_week_days": {"days": [], "duration_seconds": 60}})");
    EXPECT_GT(never.GetClosestActivePeriod(kMonday).Start, kMonday + 1000 * kWeek);
}

TEST(FeatureSchedule, LogsWhatIsWrongAndGoesOn) {
    // Each faulty row must log and still give a period. A start of 86400 is one past the last
    // second of a day and falls back to 00:00; an unknown start day becomes Sunday, kMonday + 6
    // days; an unknown day in a list is dropped, which leaves Tuesday.
    const struct {
        const char *entry, *log;
        SchedulePeriod period;
    } cases[] = {
        {R"({"time_mode": "Local", "settings": {"start_duration": {"start_timestamp": 5, "duration_seconds": 2}}})",
         "Typo in time mode",
         {5, 7}},
        {R"({"settings": {"monthly": {}, "timestamps": {"start_timestamp": 5, "end_timestamp": 6}}})",
         "Key found: monthly",
         {5, 6}},
        {R"({"settings": {"timestamps": {"start_timestamp": 5, "end_timestamp": 6}, "week_day": {}}})",
         "more than one setting",
         {5, 6}},
        {R"({"settings": {}})", "Invalid settings for feature schedule", {}},
        {R"({"settings": {"week_day": {"start_week_day": "sun", "start_time_seconds": 86400, "duration_seconds": 1}}})",
         "Found invalid hour: 86400", From(kMonday + 6 * kDay, 1)},
        {R"({"settings": {"week_day": {"start_week_day": "moon", "start_time_seconds": 0, "duration_seconds": 1}}})",
         "moon", From(kMonday + 6 * kDay, 1)},
        {R"({"settings": {"active_week_days": {"days": ["moon", "tue"], "duration_seconds": 1}}})", "moon",
         From(kMonday + kDay, 1)},
    };
    for (const auto& [entry, log, period] : cases) {
        // Declared ahead of the schedule, so that it is in place while the entry is parsed, and
        // anew for each row.
        const Tests::ExpectedLog expected(log);
        EXPECT_EQ(FeatureSchedule(FromJson(entry)).GetClosestActivePeriod(kMonday), period) << entry;
    }
}

TEST_F(FeatureTest, OpensByItsTable) {
    EXPECT_FALSE(demo.IsActive());
    Configure("", R"(, "time_to_auto_show": 60, "prize": 5)");
    EXPECT_EQ(demo.Prize, 5);
    EXPECT_TRUE(demo.IsUnlocked());
    // The level decides whether the feature is unlocked, not whether it is active.
    world.level = 9;
    EXPECT_TRUE(demo.IsActive());
    EXPECT_FALSE(demo.IsUnlocked());
    demo.IsAllowed = false;
    EXPECT_FALSE(demo.IsActive());
    demo.IsAllowed = true;

    // Version parts compare as numbers: 14 is above 9, though as text "2.14" would sort before
    // "2.9".
    Configure("", R"(, "minimum_version": "2.14")"); // the game has 2.9
    EXPECT_FALSE(demo.IsActive());
    {
        const Tests::ExpectedLog log("soon");
        // A version that can't be read is logged and closes the feature.
        Configure("", R"(, "minimum_version": "soon")");
        EXPECT_FALSE(demo.IsActive());
    }
    Configure("", R"(, "prize": 6)");
    EXPECT_EQ(demo.TimeToAutoShow(), 60);
    // Required keys have no defaults: a table with neither minimum level, minimum version nor
    // schedule throws.
    EXPECT_THROW(demo.InitWithConfig(FromJson(R"({"globals": {"enabled": true}})")), KeyNotFoundException);
}

TEST_F(FeatureTest, TellsOfARunFromItsPreviewToItsEnd) {
    Configure(R"({"title": "once", "preview_time_seconds": 60,
                  "settings": {"start_duration": {"start_timestamp": 1798416000, "duration_seconds": 3600}}})");
    Load(kMonday - 100);
    EXPECT_THAT(At(kMonday - 100), ElementsAre("incoming once"));
    EXPECT_THAT(At(kMonday - 60), ElementsAre("preview once"));
    // During the preview this counts down to the start, and once the run is on, to its end.
    EXPECT_EQ(demo.Schedule.RemainingActiveScheduleSeconds(), 60);
    EXPECT_THAT(At(kMonday), ElementsAre("preview over", "new once", "started once"));
    EXPECT_EQ(demo.Title, "once");
    EXPECT_EQ(demo.Schedule.RemainingActiveScheduleSeconds(), kHour);
    // The run was saved as seen, so after a reload it starts without "new".
    Load(kMonday + 5);
    EXPECT_THAT(At(kMonday + 5), ElementsAre("last once", "started once")) << "it was seen before";
    EXPECT_THAT(At(kMonday + kHour), ElementsAre("finished"));
    EXPECT_EQ(demo.Schedule.CurrentScheduleHashId(), 0);
    EXPECT_THAT(At(kMonday + kDay), IsEmpty());
}

TEST_F(FeatureTest, RemembersTheLastRunOfAWeeklySchedule) {
    Configure(kMondayMorning);
    Load(kMonday + 10 * kHour);
    EXPECT_THAT(At(kMonday + 10 * kHour), ElementsAre("new monday", "started monday"));
    EXPECT_THAT(At(kMonday + 11 * kHour), ElementsAre("finished", "incoming monday"));
    // No run is on by now, yet the finished one is reported as the last. The run of the next
    // Monday is "new" again, so two weeks of one row count as different runs.
    Load(kMonday + 4 * kDay);
    EXPECT_THAT(At(kMonday + 4 * kDay), ElementsAre("last monday", "incoming monday"));
    EXPECT_THAT(At(kMonday + kWeek + 10 * kHour), ElementsAre("new monday", "started monday"));
}

/// Whatever begins anew with a run would take the player's progress, and give its prizes once more.
TEST_F(FeatureTest, ARunThatThePlayerHasMetStaysTheSameUntilItsEnd) {
    const auto row = [](const std::string& settings) { return R"({"title": "it", "settings": {)" + settings + "}}"; };
    const std::string weekend = R"("active_week_days": {"days": ["mon", "tue"], "duration_seconds": 172800})";
    const std::string fortnight = R"("week_day": {"start_week_day": "mon", "duration_seconds": 1209600})";
    const std::string day = R"("week_day": {"start_week_day": "mon", "duration_seconds": 86400})";
    const std::string longer = R"("week_day": {"start_week_day": "mon", "duration_seconds": 172800})";
    // The offset later counts from the first meeting at Monday 10:00, end from Monday 00:00. The
    // weekend row begins when it is met, so it ends 48 hours after 10:00 and must not begin afresh
    // on Tuesday. After 8 days the fortnight has passed another weekly start. The case of 30 hours
    // lands at hour 40, past the old end at 24 but before the new one at 48.
    const struct {
        std::string before, after;
        std::int64_t later, end;
    } cases[] = {{weekend, weekend, kDay, 2 * kDay + 10 * kHour},
                 {fortnight, fortnight, 8 * kDay, 2 * kWeek},
                 {day, longer, 5 * kHour, 2 * kDay},
                 {day, longer, 30 * kHour, 2 * kDay},
                 {longer, day, 5 * kHour, kDay}};
    std::int64_t monday = kMonday;
    for (const auto& [before, after, later, end] : cases) {
        // Forgets the run of the case before. As monday also moves on by four weeks and no run is
        // longer than two, the cases can't overlap.
        demo.Parse({});
        Configure(row(before));
        Load(monday + 10 * kHour);
        ASSERT_THAT(At(monday + 10 * kHour), ElementsAre("new it", "started it"));
        const std::int32_t id = demo.Schedule.CurrentScheduleHashId();
        Configure(row(after));
        Load(monday + 10 * kHour + later);
        EXPECT_THAT(At(monday + 10 * kHour + later), ElementsAre("last it", "started it")) << after;
        EXPECT_EQ(demo.Schedule.ScheduleEndTimestamp(), monday + end) << after;
        EXPECT_EQ(demo.Schedule.CurrentScheduleHashId(), id) << "by which lessons and tiles know it";
        Load(monday + end + kHour);
        // Other events may come along: for the fortnight the next run has begun by then.
        EXPECT_THAT(At(monday + end + kHour), testing::Contains("last it")) << "something may be left to collect";
        monday += 4 * kWeek;
    }
}

/// As when a rare run takes the place of the weekly one, and is shorter.
TEST_F(FeatureTest, OfTwoThatBeginTogetherEachIsARunOfItsOwn) {
    // Both rows start at the same second, and the first one listed is followed while it runs. The
    // long one takes over a day later and must still count as new, so a start time alone can't
    // tell runs apart.
    Configure(R"({"title": "short", "settings": {"week_day": {"start_week_day": "mon", "duration_seconds": 86400}}},
                 {"title": "long", "settings": {"week_day": {"start_week_day": "mon", "duration_seconds": 259200}}})");
    Load(kMonday);
    EXPECT_THAT(At(kMonday), ElementsAre("new short", "started short"));
    EXPECT_THAT(At(kMonday + kDay), ElementsAre("finished", "new long", "started long"));
    Load(kMonday + 2 * kDay);
    EXPECT_THAT(At(kMonday + 2 * kDay), ElementsAre("last long", "started long"));
}

TEST_F(FeatureTest, FollowsTheFirstRunningSchedule) {
    const std::string rare =
        R"({"title": "rare", "settings": {"week_day": {"start_week_day": "mon", "duration_seconds": 86400, "cooldown_weeks": 2, "cooldown_weeks_index": 2}}},)";
    const std::string weekly =
        R"({"title": "weekly", "settings": {"week_day": {"start_week_day": "mon", "duration_seconds": 86400}}})";
    // The rare row is listed first, so it wins when both run. Weeks 2973 to 2976 leave 0, 1, 2 and
    // 0 by three, so index 2 comes once, in the third week, and the weekly row has the other
    // three.
    Configure(rare + weekly);
    std::vector<std::string> runs;
    Load(kMonday - 1);
    for (int week = 0; week < 4; ++week) {
        for (const std::string& event : At(kMonday + week * kWeek))
            if (event.starts_with("started"))
                runs.push_back(event);
        // Lets the run of one day finish before the next week and drops what was heard.
        At(kMonday + week * kWeek + 2 * kDay); // the window stays open
    }
    EXPECT_EQ(std::ranges::count(runs, "started rare"), 1);
    EXPECT_EQ(std::ranges::count(runs, "started weekly"), 3);
}

TEST_F(FeatureTest, ServersClockCountsOnlyOnline) {
    Configure(kMondayMorning);
    // Online, the same table and moment give "new monday" and "started monday".
    world.session = Connectivity::SessionMode::Offline;
    Load(kMonday + 10 * kHour);
    EXPECT_THAT(At(kMonday + 10 * kHour), IsEmpty());
}

TEST_F(FeatureTest, KeepsItsEntryAndNothingOfAnotherPlayers) {
    demo.Parse(FromJson(R"({"demo": {"last_schedule_id": 7, "last_schedule_tutorial_id": 8, "showed_tutorial": true,
                                 "last_auto_show_timestamp": 9, "last_schedule_start": 6, "points": 5}})"));
    AttrDic document;
    demo.Serialize(document);
    // The whole text is compared, so a key that is renamed, added or moved fails here. The
    // feature's own points come before the shared values.
    EXPECT_EQ(
        Documents::ToJson(document),
        R"({"demo":{"points":5,"last_schedule_id":7,"last_schedule_start":6,"last_schedule_tutorial_id":8,"last_auto_show_timestamp":9,"showed_tutorial":true}})");
    // Without an entry both the feature's own and the shared values go back to 0, instead of
    // keeping what was parsed before.
    demo.Parse(FromJson("{}"));
    EXPECT_EQ(demo.Points, 0);
    EXPECT_EQ(demo.LastAutoShowTimestamp, 0);
}
