/*
 * Pins down how AttrList edits by index, treats bad indexes, refuses duplicates and compares.
 * Values are equal only if their types are too, which decides what counts as a duplicate and what
 * IndexOf and Remove find.
 */
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"

#include "engine/base/Exception.h"

#include <gmock/gmock.h>

namespace Brindle::Attributes {
namespace {

using testing::ElementsAre;

AttrList MakeList(std::initializer_list<int> numbers) {
    AttrList list;
    for (const int number : numbers)
        list.AddValue(number);
    return list;
}

TEST(AttrListTest, AddsReplacesAndRemovesByIndex) {
    AttrList list = MakeList({1, 2, 3});
    EXPECT_TRUE(list.InsertValue(0, 0));
    // An index equal to the count appends. The list is now 0 1 2 3 4; then the 1 becomes 10 and
    // the 2 at index 2 goes.
    EXPECT_TRUE(list.InsertValue(4, 4));
    EXPECT_TRUE(list.SetValue(1, 10));
    list.RemoveAt(2);
    EXPECT_THAT(list.ToList<int>(), ElementsAre(0, 10, 3, 4));
    EXPECT_EQ(list.Get<std::string>(1), "10");
    EXPECT_EQ(list.IndexOf(AttrValue(3)), 2);
    EXPECT_TRUE(list.Remove(AttrValue(3)));
    EXPECT_FALSE(list.Remove(AttrValue(3)));
}

TEST(AttrListTest, WhoAddressesNoItemIsToldSo) {
    AttrList list = MakeList({1});
    // Get is lenient past the end but not below zero. The inserts report a bad index by returning
    // false, where the other calls throw.
    EXPECT_TRUE(list.Get(1).IsNullOrEmpty());
    EXPECT_THROW(list.Get(-1), ArgumentOutOfRangeException);
    EXPECT_THROW(list.GetValue(1), ArgumentOutOfRangeException);
    EXPECT_THROW(list.SetValue(1, 5), ArgumentOutOfRangeException);
    EXPECT_THROW(list.RemoveAt(1), ArgumentOutOfRangeException);
    EXPECT_FALSE(list.InsertValue(2, 5));
    EXPECT_FALSE(list.InsertValue(-1, 5));
    EXPECT_EQ(list, MakeList({1}));
}

TEST(AttrListTest, MayRefuseDuplicates) {
    AttrList list = MakeList({5, 6});
    list.SetAllowDuplicates(false);
    EXPECT_FALSE(list.AddValue(5));
    EXPECT_FALSE(list.InsertValue(0, 5));
    // Would repeat the 5 at index 0.
    EXPECT_FALSE(list.SetValue(1, 5));
    // A long 5 is no duplicate of an int 5.
    EXPECT_TRUE(list.AddValue(5L));
    EXPECT_EQ(list.Count(), 3);
    // The clone doesn't inherit the ban on duplicates.
    EXPECT_TRUE(list.Clone().AsList().AddValue(5));
}

TEST(AttrListTest, EqualsInOrderOnly) {
    EXPECT_EQ(MakeList({1, 2}), MakeList({1, 2}));
    EXPECT_EQ(MakeList({1, 2}).Hash(), MakeList({1, 2}).Hash());
    EXPECT_NE(MakeList({1, 2}), MakeList({2, 1}));
    EXPECT_NE(MakeList({1, 2}), MakeList({1}));
}

TEST(AttrListTest, ReadsAsADictionaryOfItsIndexes) {
    AttrList list;
    list.AddValue(true);
    list.AddValue("s");
    // The indexes become text keys.
    EXPECT_EQ(list.AsDic().ToString(), "{\"0\":true, \"1\":s}");
}

} // namespace
} // namespace Brindle::Attributes
