/*
 * Runs the time helpers on a manual clock, so device time moves just when a test advances it. The
 * backend's time is that clock plus an offset kept in static state, which the tests shift and the
 * fixture clears. Other tests turn durations into words, whose texts come from a localization in
 * the container for as long as the container holds it.
 */
#include "framework/core/time/TimeInstaller.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/core/utils/ILocalization.h"
#include "framework/core/utils/WaitFor.h"
#include "framework/dependency/DependencyContainer.h"

#include "engine/base/Clock.h"
#include "engine/base/Exception.h"

#include <gmock/gmock.h>

#include <limits>

using namespace Brindle;
using namespace Brindle::Time;
using namespace std::chrono_literals;
using enum TimeUtils::TimeType;
using Mode = TimeUtils::RoundingMode;

namespace {

/// A device clock at 1,000 seconds after 1970, and the offset of the time before login.
class TimeUtilsTest : public testing::Test {
protected:
    TimeUtilsTest() { _clock.SetUtcTicks(1000 * 10'000'000LL); }
    // The offset is static and outlives the fixture; without this reset the next test would start
    // with shifted time.
    ~TimeUtilsTest() override { TimeUtils::SetOffset({}); }

    ManualClock _clock;
};

class Spanish : public Object, public Locale::ILocalization {
public:
    std::string Get(const std::string& key, const std::string& defaultString) const override {
        // Translates a single key and passes the default through for others, so a mixed result
        // shows which word came from here.
        return key == "timeUtils.Hours" ? "horas" : defaultString;
    }
};

Routine WaitAMinute() {
    co_await SharedTimeUtils::WaitForRealSeconds(60);
    co_await WaitFor::FixedStep();
}

std::string Text(TimeSpan ts, std::vector<TimeUtils::TimeType> types, Mode mode) {
    return TimeUtils::GetLocalizedTimeWithTypes(ts, types, 0, mode);
}

} // namespace

TEST_F(TimeUtilsTest, NowIsTheBackendsTime) {
    std::vector<TimeSpan> changes;
    const auto subscription = TimeUtils::OffsetChanged().Subscribe([&](TimeSpan change) { changes.push_back(change); });
    TimeUtils::SetOffset(2s);
    TimeUtils::SetOffset(2s);
    TimeUtils::SetOffset(1h);
    // An event carries the difference from the previous offset, not the new offset, and setting
    // the same offset twice raises none.
    EXPECT_THAT(changes, testing::ElementsAre(2s, 1h - 2s));
    EXPECT_EQ(TimeUtils::Timestamp(), 4600);
    EXPECT_EQ(TimeUtils::TimestampMilliseconds(), 4'600'000);
    // The deadline leaves the offset out: 1000 + 1.5 seconds on the device clock, although the
    // backend's time is already at 4600.
    EXPECT_EQ(TimeUtils::NextDeadline(1.5f), DateTime::FromUnixSeconds(1001) + 500ms);
}

TEST_F(TimeUtilsTest, TimestampsAreCutToWholeSeconds) {
    EXPECT_EQ(TimeUtils::GetTimestamp(DateTime(1970, 1, 1) + 1900ms), 1);
    // The cut goes towards zero, so half a second before 1970 gives 0 and not -1.
    EXPECT_EQ(TimeUtils::GetTimestamp(DateTime(1970, 1, 1) - 500ms), 0);
    EXPECT_EQ(TimeUtils::GetTimestampDouble(DateTime(1970, 1, 1) - 500ms), -0.5);
    // Seconds are rounded to milliseconds: 1499.6 becomes 1500.
    EXPECT_EQ(TimeUtils::GetTime(1.4996).ToUniversalTime(), DateTime(1970, 1, 1) + 1500ms);
    // A huge number is held at a far date instead of throwing, and NaN below becomes a negative
    // span.
    EXPECT_EQ(TimeUtils::GetTime(1e300).Year(), 5138);
    EXPECT_LT(TimeUtils::FromSeconds(std::numeric_limits<double>::quiet_NaN()), 0s);
}

TEST_F(TimeUtilsTest, ARoutineWaitsForTheBackendsClock) {
    RoutineRunner runner;
    const RoutineHandle waiting = runner.Start(WaitAMinute());
    const auto pass = [&] {
        // Four frames make 0.2 seconds, far short of the 60, so the wait can end just by the
        // change of offset. They also give the routine the updates it needs for its fixed step.
        for (int frame = 0; frame < 4; ++frame) {
            _clock.Advance(0.05);
            runner.Update();
        }
        return waiting.IsOver();
    };
    EXPECT_FALSE(pass());
    TimeUtils::SetOffset(1min);
    EXPECT_TRUE(pass());
}

TEST_F(TimeUtilsTest, CountsTheSecondsUntilAMidnight) {
    // From 18:00 it is 6 hours to the next midnight; day 0 means the midnight already past, 18
    // hours back, hence the negative result.
    EXPECT_EQ(TimeUtils::GetSecondsUntilDay(DateTime(2024, 5, 1, 18), 1), 21600);
    EXPECT_EQ(TimeUtils::GetSecondsUntilDay(DateTime(2024, 5, 1, 18), 0), -64800);
}

TEST_F(TimeUtilsTest, WritesDurations) {
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds; the two largest units are written and the
    // rest is dropped. A zero in the second place stays, as in "1 day 0 hours".
    EXPECT_EQ(TimeUtils::FormatTime(3725), "1 hour 2 minutes");
    EXPECT_EQ(TimeUtils::FormatTime(59.9), "59 seconds");
    EXPECT_EQ(TimeUtils::FormatTime(86400), "1 day 0 hours");
    EXPECT_EQ(TimeUtils::FormatTime(0), "0 seconds");
    EXPECT_EQ(TimeUtils::FormatTime(3725, false, true), "1h 2m");
    // The placeholders stand for days, hours, minutes and seconds, so 26 hours become 1 day and 2
    // hours.
    EXPECT_EQ(TimeUtils::FormatTime(26h + 3min, "{0}d {1:00}:{2:00}:{3:00}"), "1d 02:03:00");
}

TEST_F(TimeUtilsTest, RoundsTheWholeDuration) {
    EXPECT_EQ(Text(90s, {MIN}, Mode::CEIL), "2 minutes");
    EXPECT_EQ(Text(90s, {MIN}, Mode::FLOOR), "1 minute");
    // 150 seconds are 2.5 minutes, and the half goes to the even number.
    EXPECT_EQ(Text(150s, {MIN}, Mode::ROUND), "2 minutes");
    // Rounding to the smallest listed unit comes before the split; the other way round would give
    // "1 hour 60 minutes".
    EXPECT_EQ(Text(1h + 59min + 30s, {HOUR, MIN}, Mode::CEIL), "2 hours 0 minutes");
    EXPECT_EQ(Text(1h + 59min + 30s, {HOUR, MIN}, Mode::FLOOR), "1 hour 59 minutes");
    // Without days in the list, the two whole days of 51 hours are left out and 3 hours remain.
    EXPECT_EQ(Text(51h, {HOUR, MIN}, Mode::FLOOR), "3 hours 0 minutes");
}

TEST_F(TimeUtilsTest, TheInstallerBringsTheLanguage) {
    Dependency::DependencyContainer container;
    container.Bind<Locale::ILocalization>().ToSingle<Spanish>();
    TimeInstaller installer;
    installer.InstallBindings(container);
    container.Initialize();
    // Needs the initialized container, since the localization is taken from it here.
    installer.Initialize(container);
    EXPECT_EQ(TimeUtils::FormatTime(7200), "2 horas 0 minutes");
    // Clearing must also take the localization back from the static helpers, so the default word
    // returns.
    container.Clear();
    EXPECT_EQ(TimeUtils::FormatTime(7200), "2 hours 0 minutes");
}
