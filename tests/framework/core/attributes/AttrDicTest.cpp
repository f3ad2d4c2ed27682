/*
 * Pins down how AttrDic orders, finds, compares and prints its entries, and which nodes it shares.
 * Reading something missing, or of another kind, gives an empty result instead of an error and
 * never adds an entry. A container that is stored remains the caller's own node, whereas Clone and
 * AsList give copies.
 */
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"

#include <gmock/gmock.h>

namespace Brindle::Attributes {
namespace {

using testing::ElementsAre;
using testing::Pair;

AttrDic MakeNumbers(std::initializer_list<const char*> keys) {
    AttrDic numbers;
    int number = 0;
    for (const char* key : keys)
        numbers.SetValue(key, ++number);
    return numbers;
}

TEST(AttrDicTest, KeepsTheOrderAndReusesFreedPlaces) {
    AttrDic data = MakeNumbers({"a", "b", "c", "d"});
    // Setting an existing key keeps its place.
    data.SetValue("a", "again");
    EXPECT_TRUE(data.Remove("b"));
    EXPECT_TRUE(data.Remove("c"));
    EXPECT_FALSE(data.Remove("c"));
    EXPECT_THAT(data.Keys(), ElementsAre("a", "d"));

    // Places are reused last freed first: e takes the one c left, f the one b left, and g, with
    // none free, goes to the end.
    data.SetValue("e", 1);
    data.SetValue("f", 1);
    data.SetValue("g", 1);
    EXPECT_THAT(data.Keys(), ElementsAre("a", "f", "e", "d", "g"));

    data.Clear();
    EXPECT_EQ(data.Count(), 0);
    EXPECT_EQ(data.begin(), data.end());
}

/// Small and large dictionaries find their keys in different ways.
TEST(AttrDicTest, FindsEveryKeyOfALargeOne) {
    AttrDic data;
    for (int i = 0; i < 1000; ++i)
        data.SetValue("key" + std::to_string(i), i);
    for (int i = 0; i < 1000; i += 3)
        EXPECT_TRUE(data.Remove("key" + std::to_string(i)));
    for (int i = 0; i < 1000; i += 6)
        data.SetValue("key" + std::to_string(i), -i);

    for (int i = 0; i < 1000; ++i) {
        const std::string key = "key" + std::to_string(i);
        // Multiples of 3 were removed and multiples of 6 put back negated: 5 reads as 5, 6 as -6
        // and 3 as 0. Key 0 reads as 0 either way, so only ContainsKey tells that it is back.
        const int expected = i % 3 != 0 ? i : i % 6 == 0 ? -i : 0;
        ASSERT_EQ(data.ContainsKey(key), i % 3 != 0 || i % 6 == 0) << key;
        ASSERT_EQ(data.GetValue(key).ToInt(), expected) << key;
    }
    // 334 keys were removed and 167 put back: 1000 - 334 + 167.
    EXPECT_EQ(data.Count(), 833);
}

TEST(AttrDicTest, WhatIsMissingReadsAsNothingAndStaysMissing) {
    const AttrDic data = MakeNumbers({"a"});
    EXPECT_TRUE(data.Get("x").IsNullOrEmpty());
    EXPECT_FALSE(data.TryGet("x"));
    // Every step gives an empty container to go on with, even the index past the end of an empty
    // list.
    EXPECT_EQ(data["x"].AsDic()["y"].AsList()[3].AsValue().ToInt(), 0);
    EXPECT_EQ(data["a"].AsDic().Count(), 0);
    EXPECT_EQ(data.Count(), 1);

    // The entry is a number, so AsDic gives a new dictionary without a tie to data, and writes to
    // it are lost.
    AttrDic view = data["a"].AsDic();
    view.SetValue("lost", 1);
    EXPECT_EQ(data["a"].AsDic().Count(), 0);
}

TEST(AttrDicTest, ContainersReadAsNoValue) {
    AttrDic data;
    data.Set("list", AttrList());
    // GetValue knows plain values only. The entry itself counts as present, since even an empty
    // container isn't null or empty.
    EXPECT_TRUE(data.GetValue("list").IsNullOrEmpty());
    EXPECT_FALSE(data["list"].IsNullOrEmpty());
    EXPECT_FALSE(Attr(AttrDic()).IsNullOrEmpty());
}

TEST(AttrDicTest, StoresTheNodeItself) {
    AttrDic parent, child;
    parent.Set("child", child);
    // Cloned before the child changes: the parent shares the child's node and sees the late key,
    // the deep copy doesn't.
    const Attr copy = parent.Clone();
    child.SetValue("late", 5);
    EXPECT_EQ(parent["child"].AsDic().GetValue("late").ToInt(), 5);
    EXPECT_EQ(copy.AsDic()["child"].AsDic().Count(), 0);
}

TEST(AttrDicTest, EqualsInAnyOrder) {
    const AttrDic data = MakeNumbers({"a", "b"});
    AttrDic other;
    other.SetValue("b", 2);
    other.SetValue("a", 1);
    EXPECT_EQ(data, other);
    EXPECT_EQ(data.Hash(), other.Hash());
    EXPECT_TRUE(data.ContainsValue(AttrValue(2)));
    EXPECT_FALSE(data.ContainsValue(AttrValue("2")));

    // Equality includes the number's type, so a long 1 isn't an int 1.
    other.SetValue("a", 1L);
    EXPECT_NE(data, other);
    EXPECT_NE(data, MakeNumbers({"a"}));
    EXPECT_NE(Attr(AttrDic()), Attr(AttrList()));
}

TEST(AttrDicTest, ReadsAllValuesAsOneType) {
    AttrDic data;
    data.SetValue("a", 1);
    data.SetValue("b", "2");
    data.Set("c", AttrDic());
    // The text "2" is converted, and the dictionary reads as 0 instead of being left out.
    EXPECT_THAT(data.ToDictionary<int>(), ElementsAre(Pair("a", 1), Pair("b", 2), Pair("c", 0)));
}

TEST(AttrDicTest, ReadsAsAListOfCopies) {
    AttrDic data = MakeNumbers({"x"});
    AttrList inner;
    inner.AddValue(2);
    data.Set("y", inner);
    AttrList list = data.AsList();
    EXPECT_EQ(list.ToString(), "[1,[2]]");
    // The inner list was copied along with the outer one, so clearing it leaves the original's
    // item alone.
    list[1].AsList().Clear();
    EXPECT_EQ(inner.Count(), 1);
}

TEST(AttrDicTest, HasATextForLogs) {
    AttrDic data;
    data.SetValue("a", "x");
    AttrList list;
    list.AddValue(1);
    list.AddValue(2);
    data.Set("b", list);
    // Texts are printed without quotes, so this isn't JSON.
    EXPECT_EQ(data.ToString(), "{\"a\":x, \"b\":[1,2]}");
}

} // namespace
} // namespace Brindle::Attributes
