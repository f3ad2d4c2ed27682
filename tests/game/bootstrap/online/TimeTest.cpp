/*
 * Compares the device's date with the one the game derives from the server, once at a first launch
 * and again after quitting and three days' absence. The final check limits the offset between both
 * clocks to under one second, which equal dates alone would not show.
 */
#include "tests/game/OnlineTest.h"

using namespace Tests;

namespace {

class TimeTest : public OnlineTest {
protected:
    /// The device's, and the server's as the last login told it.
    static std::string Days() {
        constexpr const char* kFormat = "%Y-%m-%d";
        return Brindle::DateTime::Now().ToString(kFormat) + " " +
               Brindle::Time::SharedTimeUtils::Now().ToString(kFormat);
    }
};

} // namespace

TEST_F(TimeTest, DaysPassForGameAndServerTogether) {
    SetDate("2027-03-02T10:00");
    Launch();
    EXPECT_EQ(Days(), "2027-03-02 2027-03-02");
    EXPECT_EQ(server.Value("SELECT date(registered, 'unixepoch') FROM users"), "2027-03-02");

    Quit();
    LetDaysPass(3);
    Launch();
    EXPECT_EQ(Days(), "2027-03-05 2027-03-05");
    EXPECT_LT(std::abs(std::chrono::duration<double>(Brindle::Time::SharedTimeUtils::Offset()).count()), 1);
}
