/*
 * Walks hour by hour through 52 weeks of three distant years and asks the schedules of two
 * features whether each has a period open at some hour of each week.
 */
#include "game/collections/bingo/BingoFeature.h"
#include "game/collections/feed_the_cat/RedizFeature.h"
#include "tests/game/map/MapTest.h"

#include "framework/core/utils/DateTime.h"

using namespace Lexmoor;

namespace {

bool IsOn(const ScheduledFeature& feature, std::int64_t time) {
    return std::ranges::any_of(feature.Schedule.Schedules(), [time](const auto& schedule) {
        // The closest period need not contain the time, so both ends are compared; the end itself
        // is already outside.
        const auto [start, end] = schedule->GetClosestActivePeriod(time);
        return start <= time && time < end;
    });
}

} // namespace

class CalendarTest : public MapTest {};

TEST_F(CalendarTest, BringsTheCatAndBingoInEveryWeek) {
    OpenMapAt(60);
    for (const int year : {2027, 2045, 2068}) {
        const std::int64_t start =
            std::chrono::duration_cast<std::chrono::seconds>(DateTime(year, 1, 1).SinceEpoch()).count();
        for (int week = 0; week < 52; ++week) {
            bool hasCat = false, hasBingo = false;
            for (int hour = 0; hour < 7 * 24; ++hour) {
                // Weeks count from 1 January; the last step is 51 * 168 + 167 = 8735 hours in.
                const std::int64_t time = start + (week * 7 * 24 + hour) * 3'600LL;
                hasCat |= IsOn(Service<RedizFeature>(), time);
                hasBingo |= IsOn(Service<BingoFeature>(), time);
            }
            ASSERT_TRUE(hasCat && hasBingo) << year << ", week " << week;
        }
    }
}
