// A picture that the server lacks would silently switch an event off.

#include "game/collections/bingo/BingoFeature.h"
#include "game/collections/feed_the_cat/RedizFeature.h"
#include "tests/game/OnlineTest.h"

using namespace Lexmoor;

namespace {

class OnlineEventsTest : public Tests::OnlineTest {
protected:
    template <class Feature>
    void ExpectItsPictures(const std::string& date) {
        // The date has to lie in a run of the feature, or the first wait would not end; the second
        // ends only when all assets have arrived.
        SetDate(date);
        Launch();
        PlayUntil([] { return Service<Feature>().Schedule.IsScheduleRunning(); });
        PlayUntil([] { return Service<Feature>().AreAllAssetsDownloaded(); });
        Quit();
    }
};

} // namespace

TEST_F(OnlineEventsTest, HaveAllTheirPictures) {
    // A Tuesday for the one and a Friday for the other, days on which each is scheduled.
    ExpectItsPictures<RedizFeature>("2027-03-02T10:00");
    ExpectItsPictures<BingoFeature>("2027-03-05T10:00");
}
