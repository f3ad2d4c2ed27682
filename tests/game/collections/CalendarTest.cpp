#include "game/collections/bingo/BingoFeature.h"
#include "game/collections/feed_the_cat/RedizFeature.h"
#include "tests/game/map/MapTest.h"

#include "framework/core/utils/DateTime.h"

using namespace Lexmoor;

namespace {

bool IsOn(const ScheduledFeature& feature, std::int64_t time) {
    return std::ranges::any_of(feature.Schedule.Schedules(), [time](const auto& schedule) {
        const auto [start, end] = schedule->GetClosestActivePeriod(time);
        return start <= time && time < end;
    });
}

} // namespace

class CalendarTest : public MapTest {};

TEST_F(CalendarTest, HasSomethingOnEveryDay) {
    OpenMapAt(60);
    for (const int year : {2027, 2045, 2068})
        for (int day = 0; day < 365; ++day)
            for (const int second : {0, 43'200, 86'399}) {
                const std::int64_t time =
                    std::chrono::duration_cast<std::chrono::seconds>(DateTime(year, 1, 1).SinceEpoch()).count() +
                    day * 86'400LL + second;
                const int weekday = DateTime::FromUnixSeconds(time).DayOfWeek();
                const bool isCat = weekday >= 1 && weekday <= 3, isBingo = weekday == 0 || weekday >= 5;
                ASSERT_EQ(IsOn(Service<RedizFeature>(), time), isCat) << year << ", day " << day;
                ASSERT_EQ(IsOn(Service<BingoFeature>(), time), isBingo) << year << ", day " << day;
            }
}
