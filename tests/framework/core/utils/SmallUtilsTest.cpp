/*
 * Checks several small helpers: a callback that waits for a number of steps, a family of factories
 * that passes a model to the first one that accepts it, the earliest timestamp in a list, and
 * shortened amounts. The two structs below are the least that the factory and timestamp helpers
 * need to work on.
 */
#include "framework/core/utils/Culture.h"
#include "framework/core/utils/Formatters.h"
#include "framework/core/utils/GenericFactory.h"
#include "framework/core/utils/Simulateable.h"
#include "framework/core/utils/StepCallback.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Utils;

TEST(StepCallbackBuilder, CallsBackOnTheLastStep) {
    std::string calls;
    StepCallbackBuilder<std::string> steps([&](const std::string& text) { calls += text; });
    const auto first = steps.Add();
    const auto second = steps.Add();
    first("a");
    // Closes the builder, after which Add throws. One step is still open, so nothing is called
    // yet.
    steps.Ready("b");
    EXPECT_EQ(calls, "");
    // The last step makes the call with its own text; "a" and "b" are dropped, and the further
    // step "d" has no effect.
    second("c");
    second("d");
    EXPECT_EQ(calls, "c");
    EXPECT_THROW(steps.Add(), InvalidOperationException);
    // With zero steps there is no last one to reach, so even a step that is made calls nothing.
    StepCallback<std::string> never(0, [&](const std::string& text) { calls += text; });
    never.DoStep("e");
    EXPECT_EQ(calls, "c");
}

namespace {

struct Doubler : IGenericFactory<int, int> {
    explicit Doubler(int limit) : limit(limit) {}
    bool SupportsModel(const int& model) const override { return model < limit; }
    // The limit is part of the result, so that a test can tell which factory made it.
    int Create(const int& model) override { return 2 * model + limit; }
    int limit;
};

struct Timed : ISimulateable {
    explicit Timed(std::int64_t key) : key(key) {}
    void Simulate(std::int64_t) override {}
    std::int64_t KeyTimestamp() const override { return key; }
    std::int64_t key;
};

} // namespace

TEST(FamilyGenericFactory, UsesTheFirstFactoryThatFits) {
    FamilyGenericFactory<int, int> family;
    EXPECT_THROW(family.Create(1), InvalidOperationException);
    family.Add(std::make_shared<Doubler>(10));
    family.Add(std::make_shared<Doubler>(100));
    // Both factories accept 1, and the first added wins: 2 * 1 + 10 = 12. Only the second accepts
    // 50: 2 * 50 + 100 = 200.
    EXPECT_EQ(family.CreateMultiple({1, 50}), (std::vector{12, 200}));
    EXPECT_FALSE(family.SupportsModel(100));
}

TEST(KeyTimestamp, IsTheEarliestThatIsSet) {
    const auto earliest = [](std::initializer_list<int> keys) {
        std::vector<std::shared_ptr<Timed>> list;
        for (const int key : keys)
            list.push_back(std::make_shared<Timed>(key));
        return KeyTimestamp(list);
    };
    // Zero means not set and is skipped; a plain minimum would give 0.
    EXPECT_EQ(earliest({0, 50, 20, 0}), 20);
    EXPECT_EQ(earliest({0, 0}), 0);
}

TEST(Formatters, ShortensResourceAmounts) {
    // Amounts use the current culture, so the sign is looked up instead of assuming a point.
    const std::string& point = Culture::Current().DecimalSign;
    EXPECT_EQ(Formatters::ResourceAmount(10'000), "10000");
    // The short form starts above 10,000: 10,001 / 1000 is cut to two decimals. At 2,500,000 the
    // unit is still K.
    EXPECT_EQ(Formatters::ResourceAmount(10'001), "10" + point + "00K");
    EXPECT_EQ(Formatters::ResourceAmount(2'500'000), "2500" + point + "00K");
    EXPECT_EQ(Formatters::ResourceAmount(12'000'000), "12" + point + "00M");
}
