/*
 * Pins down how amounts of named resources are combined, priced, paid, tracked and given out. The
 * first tests work on bare pools and need no services. Those on ResourcesTest act on a player,
 * with the two small classes below bound as catalog and inbox. Their outcome is read from the
 * tracking lines, which show what was really moved, and from the player's pool, which shows what
 * is left.
 */
#include "game/model/player/Compensation.h"
#include "game/model/resources/Costs.h"
#include "game/model/resources/EconomyManager.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/model/utils/LXUtils.h"
#include "tests/game/model/ModelTest.h"

using namespace Lexmoor;
using namespace LXResourcesUtils;
using enum ResourceType;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Knows one name, so a kind found for any other name must come from somewhere other than the
// catalog.
struct Hats : Object, IResourceCatalog {
    ResourceType TypeOf(std::string_view name) const override { return name == "hat" ? VANITY_ITEM : NONE; }
};

// Starts closed, so a test has to open it before a delivery can happen. Rewards are kept as text,
// in the order they were sent.
struct Inbox : Object, ICompensationInbox {
    bool CanDeliver() const override { return isOpen; }
    void SendToSelf(const Message& message, int) override { rewards.push_back(message.Reward.ToString()); }

    bool isOpen = false;
    std::vector<std::string> rewards;
};

class ResourcesTest : public Tests::ModelTest {
protected:
    // The inbox is bound as an instance because the test opens it and reads it while the model
    // uses the same object.
    void BindMore(Container& container) override {
        container.Bind<IResourceCatalog>().ToSingle<Hats>();
        container.Bind<ICompensationInbox>().ToInstance(&inbox);
    }

    Inbox inbox;
};

} // namespace

TEST(ResourcePoolTest, AnAbsurdAmountIsShownAsTheLargest) {
    // The amount is held at the top of a 32-bit integer instead of wrapping round to some smaller
    // or negative number.
    EXPECT_EQ(GetResourceAmount({{"gold", 1'000'000'000'000'000}}), 2'147'483'647);
}

TEST(ResourcePoolTest, ChangesRaiseTheirEvents) {
    // Each row starts from gold=5 and gives the events heard and the pool left. A balance may go
    // below zero, and the event then carries the full 10. Setting gold to 0 raises Modified
    // without Spend, whereas subtracting the pool from itself does raise Spend. An added zero is
    // silent for a name that is present, but not for a new one.
    const std::tuple<std::function<void(ResourcePool&)>, const char*, const char*> cases[] = {
        {[](auto& pool) { pool.Add("gold", -10); }, "-10 ! ", "[ResourcePool: gold=-5]"},
        {[](auto& pool) { pool.Add("gold", 0); }, "", "[ResourcePool: gold=5]"},
        {[](auto& pool) { pool.Add("star", 0); }, "! ", "[ResourcePool: gold=5]"},
        {[](auto& pool) { pool.Set("gold", 5); }, "", "[ResourcePool: gold=5]"},
        {[](auto& pool) { pool.Set("gold", 8); }, "+3 ! ", "[ResourcePool: gold=8]"},
        {[](auto& pool) { pool.Set("gold", 0); }, "! ", "[ResourcePool]"},
        {[](auto& pool) { pool.Substract(pool); }, "-5 ! ", "[ResourcePool]"},
        {[](auto& pool) { pool.CopyResources({{"star", 1}}); }, "! ", "[ResourcePool: star=1]"},
        {[](auto& pool) { (void)(pool + pool); }, "", "[ResourcePool: gold=5]"},
    };
    for (const auto& [change, events, result] : cases) {
        ResourcePool pool{{"gold", 5}};
        std::string heard;
        // The three handlers write into one string, so the comparison covers the order of the
        // events as well as their amounts.
        pool.Gain.Add([&](const std::string&, std::int64_t amount) { heard += "+" + std::to_string(amount) + " "; });
        pool.Spend.Add([&](const std::string&, std::int64_t amount) { heard += "-" + std::to_string(amount) + " "; });
        pool.Modified.Add([&] { heard += "! "; });
        change(pool);
        EXPECT_EQ(heard, events);
        EXPECT_EQ(pool.ToString(), result);
    }
}

TEST(ResourcePoolTest, Arithmetic) {
    const ResourcePool pool{{"gold", 5}, {"star", 3}};
    const ResourcePool other{{"gold", 2}, {"gems", 3}};
    constexpr auto kMost = std::numeric_limits<std::int64_t>::max();
    // Halves go to the even number: 5 * 0.5 = 2.5 gives 2, and 3 * 0.5 = 1.5 gives 2. Dividing by
    // a whole number drops the rest, so 3 / 2 gives 1. A name missing from the right-hand pool
    // leaves the left amount as it is, and gems, missing from the left, do not appear. Products
    // and sums stop at the largest 64-bit value. An amount that reaches 0 vanishes, as star does
    // in pool - 3.
    const std::pair<ResourcePool, ResourcePool> cases[] = {
        {pool * 0.5, {{"gold", 2}, {"star", 2}}},
        {pool * 0.0, {}},
        {pool * other, {{"gold", 10}, {"star", 3}}},
        {pool / 2, {{"gold", 2}, {"star", 1}}},
        {pool * kMost + 1, {{"gold", kMost}, {"star", kMost}}},
        {ResourcePool::Max(pool, other), {{"gold", 5}, {"star", 3}, {"gems", 3}}},
        {ResourcePool::Min(pool, other), {{"gold", 2}, {"star", 3}}},
        {ResourcePool::Min(pool, 4), {{"gold", 4}, {"star", 3}}},
        {ResourcePool::Missing(other, pool), {{"gold", 3}, {"star", 3}}},
        {pool - 3, {{"gold", 2}}},
        {pool / other, {{"gold", 2}, {"star", 3}}},
    };
    for (const auto& [result, expected] : cases)
        EXPECT_EQ(result.ToString(), expected.ToString());

    EXPECT_EQ(pool.MinPair().Name, "star");
    // The smallest amount decides: star is 3, so 3 can be taken from each resource but 4 can't.
    EXPECT_TRUE(pool.CanSubstract(3));
    EXPECT_FALSE(pool.CanSubstract(4));
    ResourcePool changed = pool;
    // Assigning a pool overwrites the names it holds and keeps the rest, here star. Assigning a
    // number sets each resource already present to it.
    changed.Assign(other);
    EXPECT_EQ(changed.ToString(), "[ResourcePool: gold=2, star=3, gems=3]");
    EXPECT_FALSE(changed.IsUnit());
    changed.Assign(1);
    EXPECT_TRUE(changed.IsUnit());
    // Negative factors and negative stored amounts throw, while a document of the wrong shape is
    // read as an empty pool.
    EXPECT_THROW(pool * -1, ResourceException);
    EXPECT_THROW(ResourcePoolParser::Parse(Documents::FromJson(R"({"gold": -1})")), ResourceException);
    EXPECT_TRUE(ResourcePoolParser::Parse(Documents::FromJson("[5]")).IsEmpty());
}

TEST_F(ResourcesTest, NamesLeadToKinds) {
    // Case matters, and the name of a kind is not itself the name of a resource.
    for (const auto& [name, type] : std::map<std::string, ResourceType>{
             {"gold", GOLD}, {"lives", LIVE}, {"hat", VANITY_ITEM}, {"Gold", NONE}, {"vanity_item", NONE}, {"", NONE}})
        EXPECT_EQ(ResourceNameToType(name), type) << name;
}

TEST_F(ResourcesTest, AKindIsNamedByItsAmount) {
    // Zero lives take the plural, and a kind without a text gives an empty key.
    const std::tuple<ResourceType, int, const char*> cases[] = {
        {LIVE, 1, "tid_live_single"}, {LIVE, 0, "tid_live_plural"}, {GOLD, 2, "tid_gold"}, {STAR, 1, ""}};
    for (const auto& [type, amount, key] : cases)
        EXPECT_EQ(GetResourceLocale(type, amount), key);
}

TEST_F(ResourcesTest, WhatCannotBePaidIsNeitherTakenNorTracked) {
    LoadPlayer(R"({"resources": {"gold": 5, "star": 2}})");
    // Each resource is settled by itself: 10 gold can't be paid from 5 and are skipped, yet the
    // star is taken.
    PayCost(Player(), {{"gold", 10}, {"star", 1}}, "shop");
    // Here the amount is cut to what is there: 10 are asked for, 5 are taken, and 5 are tracked.
    ModifyResourceTracked(Player(), GOLD, "gold", -10, nullptr, "fine", "", "", true);
    GiveRewardOrPayCost(Player(), {{"hat", 1}}, true, nullptr, "gift", "sub", "unused", true);

    EXPECT_THAT(tracking.lines, ElementsAre("star -1 shop//", "gold -5 fine//", "vanity_item 1 gift/sub/hat"));
    EXPECT_EQ(Player().Resources().ToString(), "[ResourcePool: star=1, hat=1]");
    // Unlike the gold above, a vanity item that is short makes the payment throw.
    EXPECT_THROW(PayCost(Player(), {{"hat", 2}}, "shop"), ResourceException);
}

TEST_F(ResourcesTest, ACostIsSpentWholeOrNotAtAll) {
    LoadPlayer(R"({"resources": {"gold": 100, "star": 1}})");
    auto& parser = Service<IAttrObjParser<CostPtr>>();
    std::vector<std::string> answers;
    // The first cost lacks one star, so its 50 gold stay too. The second then takes 30 of the 100.
    // The third is of a kind that can't be spent here and answers with an error.
    for (const char* cost :
         {R"({"type": "resources", "value": {"gold": 50, "star": 2}})",
          R"({"type": "resources", "value": {"gold": 30}})", R"({"type": "purchase", "value": "x"})"})
        ValidateAndSpend(parser.Parse(Json(cost)), Player(),
                         [&](const ModelErrorPtr& error) { answers.push_back(error ? error->ToString() : "paid"); });

    EXPECT_THAT(answers, ElementsAre("Not enough resources. Missing resources: [ResourcePool: star=1]", "paid",
                                     testing::HasSubstr("not available")));
    // Spending without validation still checks the balance: 71 of 70 throws and takes nothing.
    EXPECT_THROW(ResourcesCost({{"gold", 71}}).Spend(Player()), ModelException);
    EXPECT_EQ(Player().Resources()["gold"], 70);
}

TEST(CostTest, DiscountsRoundHalvesToEven) {
    // The price left is what gets rounded, not the discount: 10 % off 5 leaves 4.5, paid as 4, and
    // 10 % off 15 leaves 13.5, paid as 14. Rounding the discount of 0.5 to even would have left 5.
    for (const auto& [percent, price, paid] :
         {std::tuple{10, 5, 4}, {10, 15, 14}, {25, 10, 8}, {50, 1, 0}, {30, 35, 24}, {100, 9, 0}}) {
        ResourcesCost cost({{"gold", price}});
        cost.ApplyDiscount(percent);
        EXPECT_EQ(cost.CostPool["gold"], paid) << percent << " % of " << price;
    }
}

TEST_F(ResourcesTest, AdFreeTimeCountsAsNoAds) {
    EXPECT_TRUE(LXUtils::ValidateReward({{"no_ads", 1}}, Player()));
    // Time without adverts makes a no_ads reward pointless, so it is refused, while other rewards
    // still pass.
    Player().Resources().Add("timed_no_ads", 60);
    EXPECT_FALSE(LXUtils::ValidateReward({{"no_ads", 1}}, Player()));
    EXPECT_TRUE(LXUtils::ValidateReward({{"gold", 1}}, Player()));
}

TEST_F(ResourcesTest, EconomyRewardsComeFromTheirGlobals) {
    using enum LXEconomy::RewardType;
    Configure(R"({"globals": {"economy": {"videoads_pull_reward": {"gold": 50}}}})");
    auto& economy = Service<IEconomyManager>();
    EXPECT_TRUE(economy.ApplyReward(VideoAdReward));
    EXPECT_THAT(tracking.lines, ElementsAre("gold 50 rewarded_video_ad//"));
    // A reward without an entry in the globals is worth zero and does not throw.
    EXPECT_EQ(economy.GetGoldRewardAmount(SurveyGoldReward), "+0");
    EXPECT_FALSE(economy.ApplyReward(static_cast<LXEconomy::RewardType>(6)));
}

TEST_F(ResourcesTest, TheCompensationTakesNothingUntilItCanPay) {
    Configure(
        R"({"globals": {"boosters": {"select_hint_compensation_active": true, "select_hint_cost": {"gold": 20}}}})");
    LoadPlayer(R"({"resources": {"select_power_up": 5}})");
    // With the inbox closed the power-ups must stay, or the player would lose them for nothing.
    CheckResourceCompensations(Player());
    EXPECT_THAT(tracking.lines, IsEmpty());

    inbox.isOpen = true;
    CheckResourceCompensations(Player());
    // The second call finds no power-ups left, so it neither takes nor sends again. The one reward
    // is 5 power-ups at 20 gold each, 100 in all.
    CheckResourceCompensations(Player());
    EXPECT_THAT(tracking.lines, ElementsAre("select_power_up -5 feature_removal/select_hint_removal/"));
    EXPECT_THAT(inbox.rewards, ElementsAre("[ResourcePool: gold=100]"));

    // Without a price the compensation can't be worked out. It is logged, and the five power-ups
    // stay.
    Configure(R"({"globals": {"boosters": {"select_hint_compensation_active": true}}})");
    LoadPlayer(R"({"resources": {"select_power_up": 5}})");
    const Tests::ExpectedLog priceless("select_hint_cost");
    CheckResourceCompensations(Player());
    EXPECT_EQ(Player().Resources()["select_power_up"], 5);
}
