/*
 * Checks a list whose values are drawn at random in proportion to their weights. Each test builds
 * its own list, changes it or draws from it, and then compares counts, totals or the printed form.
 * Where chance plays a part, the tests assert a range, a sum or an unordered set.
 */
#include "framework/core/collections/WeightedList.h"

#include <gmock/gmock.h>

#include <map>
#include <memory>

using namespace Brindle::Collections;

TEST(WeightedList, EqualValuesAddUpWhereTheyWereFirst) {
    WeightedList<std::string> list;
    list.Add("A", 2);
    list.Add("B", 1);
    list.Add("A", 3);
    list.Add("C", 0);
    list.Add("C", -1);
    EXPECT_EQ(list.Count(), 2u);
    EXPECT_EQ(list.TotalWeight(), 6);
    // The weights 2 and 3 of "A" merge into 5 at its first place. Weights of 0 and -1 leave no
    // entry, so the total is 5 + 1 = 6.
    EXPECT_EQ(list.DataList()[0].Weight, 5);
    EXPECT_FALSE(list.Remove("C"));
    EXPECT_TRUE(list.Remove("A"));
    EXPECT_EQ(list.TotalWeight(), 1);
}

TEST(WeightedList, DrawsByWeight) {
    WeightedList<std::string> list;
    list.Add("A", 1);
    list.Add("B", 3);
    std::map<std::string, int> counts;
    for (int i = 0; i < 4000; ++i)
        ++counts[list.Get()];
    // "A" holds 1 of 4 shares, so 1000 of 4000 draws are expected. The standard deviation is about
    // 27, which makes a miss by 200 practically impossible.
    EXPECT_NEAR(counts["A"], 1000, 200);
    EXPECT_EQ(counts["A"] + counts["B"], 4000);
}

TEST(WeightedList, CopiesDrawOnTheirOwn) {
    WeightedList<int> list({1, 2}, 1);
    auto copy = list;
    int alike = 0;
    for (int i = 0; i < 100; ++i)
        alike += list.Get() == copy.Get();
    EXPECT_LT(alike, 100);
}

TEST(WeightedList, DrawsEachValueOnceWhenTheyAreRemoved) {
    WeightedList<int> list({1, 2, 3, 3}, 0.1);
    std::vector<int> drawn;
    for (int i = 0; i < 5; ++i)
        drawn.push_back(list.GetAndRemove());
    // The repeated 3 is a single entry, so three draws empty the list and the other two give the
    // default 0.
    EXPECT_THAT(drawn, testing::UnorderedElementsAre(1, 2, 3, 0, 0));
    EXPECT_EQ(drawn[4], 0);
}

TEST(WeightedList, DescribesItselfWithItsExtremes) {
    WeightedList<std::string> list({"b", "a", "c"}, 1);
    EXPECT_EQ(list.ToString(), "Weighted list: { [w:1]-->b  [w:1]-->a  [w:1]-->c }  [ MinValue: a  MaxValue: c  "
                               "TotalWeight: 3 ]\n");
    EXPECT_EQ(WeightedList<std::string>().ToString(),
              "Weighted list: {}  [ MinValue:   MaxValue:   TotalWeight: 0 ]\n");
    const std::vector entries{std::make_shared<int>(2), std::make_shared<int>(1)};
    EXPECT_EQ(WeightedList(entries, 1).MinValue(), entries[1]) << "the values count, not where they lie";
    const WeightedList<std::shared_ptr<int>> prizes({entries[0], nullptr}, 1);
    EXPECT_EQ(prizes.ToString(), "Weighted list: { [w:1]-->2  [w:1]--> }  [ MinValue:   MaxValue: 2  "
                                 "TotalWeight: 2 ]\n");
}
