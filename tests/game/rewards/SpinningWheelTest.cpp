/*
 * Checks the rules of the spinning wheel without any screen: filling its slots, drawing, paying,
 * tickets and video refills. A test writes a config with Table, loads a player, lays out the wheel
 * and then calls Draw, which only picks a slot. The ticket is taken and the prize paid by
 * GiveReward. What was drawn and when tickets are due is kept with the player, so several tests
 * save and load in the middle to see that it survives.
 */
#include "game/rewards/wheel/SpinningWheelManager.h"
#include "tests/game/Fakes.h"
#include "tests/game/model/ModelTest.h"

#include "framework/ui/tutorials/TutorialManagerModel.h"

namespace Tests {
namespace {

// Opens draws in a predictable way: 3 "pieces" become 3 "fox_tile".
struct OpensDraws : Object, IGachaFeature {
    void PrepareResourcePool(ResourcePool& pool) override {
        // The count is read into the new pool before the old one is replaced; anything else in the
        // pool is dropped.
        if (pool["pieces"] > 0)
            pool = {{"fox_tile", pool["pieces"]}};
    }
    void ReplaceSparePieces(ResourcePool&) override {}
    void ShowEntries(const ResourcePool&) override {}
    bool IsActive() const override { return true; }
};

struct Tutorials : Object, Tutorial::ITutorialManagerModelSource {
    Tutorial::ITutorialManagerModel* TutorialManagerModel() override { return nullptr; }
};

// Refills are counted and not carried out, so a test can tell how often the manager asked.
struct CountsRefills : FakeRewardedAds {
    void RefillAds(AdsSource) override { ++Refills; }

    int Refills = 0;
};

class SpinningWheelTest : public ModelTest {
protected:
    void BindMore(Container& container) override {
        BindConfigSection<SpinningWheelModel>(container);
        BindPlayerSection<SpinningWheelPlayerModel>(container);
        container.Bind<SpinningWheelManager>().ToSingle();
        container.Bind<FreeSpinningWheelTicketsManager>().ToSingle();
        // One object answers for both interfaces, so a value set on `ads` is seen through either.
        container.Bind<IRewardedAdsManager>().ToInstance(&ads);
        container.Bind<IAdsGlobals>().ToInstance(&ads);
        container.Bind<IGachaFeature>().ToInstance(&_gacha);
        container.Bind<Tutorial::ITutorialManagerModelSource>().ToInstance(&_tutorials);
    }

    // One theme, 100, that costs a "ticket" and takes its slots from "free". `rewards` and
    // `settings` are pasted in as JSON rows, and either may be empty.
    static std::string Table(const std::string& rewards, const std::string& settings = "") {
        return R"({"spinning_wheel": {"themes": [{"id": 100, "cost": "ticket", "rewards": "free"}], "config": [)" +
               settings + R"(], "free": [)" + rewards + "]}}";
    }
    /// `count` slots that are always there; the first pays 1 coin, the second 2.
    static std::string Slots(int count) {
        // Eight rows add up to a weight of exactly 1, each with an equal chance.
        std::string rows;
        for (int i = 1; i <= count; ++i)
            rows += (i > 1 ? "," : "") + std::string(R"({"weight": 0.125, "appear_weight": 1, "reward": {"gold": )") +
                    std::to_string(i) + "}}";
        return rows;
    }

    static SpinningWheelManager& Wheel() { return Service<SpinningWheelManager>(); }
    static std::int64_t Tickets() { return Player().Resources()["ticket"]; }
    // The clock counts 10,000,000 ticks to the second. Negative seconds turn it back.
    void Pass(std::int64_t seconds) { clock.SetUtcTicks(clock.UtcTicks() + seconds * 10'000'000); }
    // Needed after each load and before Draw, as it puts the slots on the wheel of the active
    // theme.
    static void LayOut() { Wheel().GenerateNewRewards(Wheel().ActiveTheme(), 8); }

    static SpinningWheelEntryPtr Draw() { return Wheel().GetRandomRewardFromThePool(WheelSection::Free); }

    CountsRefills ads;

private:
    OpensDraws _gacha;
    Tutorials _tutorials;
};

TEST_F(SpinningWheelTest, WheelsAreFilled) {
    const std::string drawn = R"({"weight": 1, "appear_weight": 0.5, "reward": {"gold": 50}})";
    struct {
        std::string rewards;
        size_t slots;
    } const cases[] = {
        {Slots(8), 8},
        {Slots(3), 8},                               // repeats fill the wheel
        {Slots(3) + "," + drawn + "," + drawn, 8},   //
        {Slots(9), 9},                               // for who draws without a wheel
        {R"({"weight": 0, "appear_weight": 1})", 0}, // nothing to draw
        {"", 0},
    };
    for (const auto& [rewards, slots] : cases) {
        Configure(Table(rewards));
        EXPECT_EQ(Service<SpinningWheelModel>().GetWheelData("free", 8).Count(), slots) << rewards;
    }
    // An unknown list gives an empty wheel and no error.
    EXPECT_EQ(Service<SpinningWheelModel>().GetWheelData("other", 8).Count(), 0u);
}

TEST_F(SpinningWheelTest, ASpinThatWasCutShortLandsOnItsSlotAndPaysOnce) {
    Configure(Table(Slots(8)));
    LoadPlayer(R"({"resources": {"ticket": 1}})");
    LayOut();
    // Nothing is paid yet: the drawn slot is noted with the player, and the save below stands for
    // leaving the game before the wheel has stopped.
    const std::int64_t won = Draw()->Reward()["gold"];

    LoadPlayer(Text(SavePlayer()));
    LayOut();
    // Were each draw a new one among eight equal slots, five matches in a row would come up once
    // in 32,768 runs.
    for (int i = 0; i < 5; ++i)
        ASSERT_EQ(Draw()->Reward()["gold"], won);

    const auto slot = Draw();
    // Paid twice with the same slot on purpose: the second call must add no gold and take no
    // ticket.
    Wheel().GiveReward(*Wheel().ActiveTheme(), *slot);
    Wheel().GiveReward(*Wheel().ActiveTheme(), *slot);
    EXPECT_EQ(Player().Resources()["gold"], won);
    EXPECT_EQ(Tickets(), 0);
    EXPECT_FALSE(Wheel().CanSpin(Wheel().ActiveTheme()));
}

TEST_F(SpinningWheelTest, ADayThatBeginsDuringASpinBringsItsOwnTicket) {
    Configure(Table(Slots(8), R"({"key": "cooldown_free_spinning_wheel_ticket", "value": 600})"));
    LoadPlayer(R"({"resources": {"ticket": 1}})");
    LayOut();
    const auto slot = Draw();
    // The one ticket held is already spoken for by the spin, so a new one is granted. One held,
    // one granted and one spent leave 1.
    Service<FreeSpinningWheelTicketsManager>().GiveTicket();
    Wheel().GiveReward(*Wheel().ActiveTheme(), *slot);
    EXPECT_EQ(Tickets(), 1);
    // With no spin pending, a ticket in hand blocks the next, so the count stays at 1.
    Service<FreeSpinningWheelTicketsManager>().GiveTicket();
    EXPECT_EQ(Tickets(), 1) << "the spin is over";
}

TEST_F(SpinningWheelTest, DrawsOnASlotAreOpenedWhenItPays) {
    Configure(
        Table(R"({"weight": 1, "appear_weight": 1, "reward": {"pieces": 3}, "incremental_rewards": [{"gold": 9}]})"));
    LoadPlayer(R"({"resources": {"ticket": 2}})");
    LayOut();
    auto slot = Draw();
    EXPECT_TRUE(Wheel().GiveReward(*Wheel().ActiveTheme(), *slot));
    // The reward reported is the opened one, not the "pieces" that the slot names.
    EXPECT_EQ(Wheel().GivenReward(), (ResourcePool{{"fox_tile", 3}}));
    EXPECT_EQ(Player().Resources()["fox_tile"], 3);
    // Once paid, the slot moves on to its incremental reward.
    EXPECT_EQ(slot->Reward(), (ResourcePool{{"gold", 9}}));
}

TEST_F(SpinningWheelTest, AWheelWithoutSlotsCostsNoTicket) {
    Configure(Table(""));
    LoadPlayer(R"({"resources": {"ticket": 1}})");
    LayOut();
    // Drawing from an empty wheel logs this and returns null, and the ticket is left alone.
    const ExpectedLog log("Before getting a reward");
    EXPECT_FALSE(Draw());
    EXPECT_EQ(Tickets(), 1);
}

TEST_F(SpinningWheelTest, AWheelShowsNoMoreThanItsSlots) {
    Configure(Table(Slots(9)));
    // The config yields all nine slots, as they are always there; the cut to eight happens when
    // the wheel is laid out.
    const ExpectedLog log("has more slots than the wheel");
    LayOut();
    EXPECT_EQ(Wheel().GetRewardList().Count(), 8u);
}

TEST_F(SpinningWheelTest, OnlyWhatASavedWheelShowsCanBeDrawn) {
    Configure(Table(Slots(8)));
    // Loads a player whose saved wheel for theme 100, the id used by Table, has the given slots.
    const auto load = [](const std::string& slots) {
        LoadPlayer(R"({"free_spinning_wheel": {"last_free_spinning_wheel_timestamp": 9999999999,
                                               "cache_list_weights": {"100": [)" +
                   slots + "]}}}");
        LayOut();
    };
    // Twelve saved slots are cut to eight, so none can be drawn that the wheel does not show.
    load(Slots(12));
    EXPECT_EQ(Wheel().GetRewardList().Count(), 8u);
    load("");
    EXPECT_EQ(Wheel().GetRewardList().Count(), 8u) << "an empty one is laid out anew";
}

TEST_F(SpinningWheelTest, TicketsComeBackAfterTheirTime) {
    // Tickets are granted on loading, so each passage of time is followed by a save and a load.
    const auto load = [] { LoadPlayer(Text(SavePlayer())); };
    Configure(Table(Slots(8), R"({"key": "cooldown_free_spinning_wheel_ticket", "value": 600})"));
    LoadPlayer("{}");
    EXPECT_EQ(Tickets(), 0);
    // The first load starts the wait of 600 seconds: after 599 there is no ticket, and one second
    // later there is.
    Pass(599);
    load();
    EXPECT_EQ(Tickets(), 0);
    Pass(1);
    load();
    EXPECT_EQ(Tickets(), 1);
    Pass(20LL * 365 * 86400); // beyond 32 bits
    load();
    EXPECT_EQ(Tickets(), 1) << "a ticket that is held forfeits the next";
    load();
    // The time that ran out while a ticket was held is not owed later; the wait has started
    // afresh.
    EXPECT_EQ(Service<FreeSpinningWheelTicketsManager>().TimeLeftToNextFreeSpin(), 600);
    // The saved time now lies five years ahead. Taken literally, the wait would be 157,680,600
    // seconds; it is held to the cooldown of 600.
    Pass(-5LL * 365 * 86400);
    load();
    EXPECT_EQ(Service<FreeSpinningWheelTicketsManager>().TimeLeftToNextFreeSpin(), 600) << "the clock was ahead";
}

TEST_F(SpinningWheelTest, VideosWithoutAPauseStillHaveTheirDailyLimit) {
    Configure(Table(Slots(8)));
    LoadPlayer("{}");
    Pass(86400);
    for (const int cooldown : {0, 600}) { // which the fake says of every global
        ads.MinLevel = cooldown;
        ads.Refills = 0;
        // The clock stands still between the looks. With a pause of 600 the first look refills and
        // the next two fall within the new pause. A pause of 0 would be over at every look, so it
        // must cause no refill at all.
        for (int looks = 0; looks < 3; ++looks)
            Wheel().CanWatchAd();
        EXPECT_EQ(ads.Refills, cooldown > 0 ? 1 : 0);
    }
}

} // namespace
} // namespace Tests
