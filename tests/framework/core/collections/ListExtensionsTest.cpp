/*
 * Checks the list helpers: sorted insertion, seeded shuffling, lookups with defaults, search by
 * reference, and joining to text. The expected orders are exact where callers can notice them,
 * above all for equal elements and for shuffles repeated from a seed. Missing elements and null
 * entries are part of most tests.
 */
#include "framework/core/collections/ListExtensions.h"

#include "engine/base/Fields.h"

#include <gmock/gmock.h>

#include <array>
#include <numeric>

using namespace Brindle;
using namespace Brindle::Collections;
using testing::ElementsAre;

namespace {

// The name tells hooks of equal order apart, so the tests can see where each one landed.
struct Hook {
    int order;
    char name;
};

std::string NamesAfterAdding(const std::vector<Hook>& hooks) {
    std::vector<Hook> list;
    for (const Hook& hook : hooks)
        AddSorted(list, hook, &Hook::order);
    return Join(Select(list, [](const Hook& hook) { return std::string(1, hook.name); }), "");
}

} // namespace

TEST(ListExtensions, AddSortedPlacesEqualItems) {
    // An item equal to the last element goes behind it.
    EXPECT_EQ(NamesAfterAdding({{5, 'a'}, {5, 'b'}, {5, 'c'}}), "abc");
    // Insertion is not stable: "d" ties with the first element "a" and lands in front of it,
    // although "c" went behind "b".
    EXPECT_EQ(NamesAfterAdding({{1, 'a'}, {3, 'b'}, {3, 'c'}, {1, 'd'}, {2, 'e'}}), "daebc");
    // The search meets the middle one of three equal elements first.
    EXPECT_EQ(NamesAfterAdding({{1, 'a'}, {2, 'b'}, {2, 'c'}, {2, 'd'}, {3, 'e'}, {2, 'f'}}), "abfcde");
}

TEST(ListExtensions, AddSortedKeepsTheOrder) {
    std::vector<int> list;
    // 200 draws from so small a range repeat many numbers, so ties are covered too.
    SeededRandom random(3);
    for (int i = 0; i < 200; ++i)
        AddSorted(list, random.Next(0, 50));
    EXPECT_TRUE(std::is_sorted(list.begin(), list.end()));
}

// Saved games hold only seeds: these orders must never change.
TEST(ListExtensions, ASeedShufflesTheSameWayForEver) {
    std::vector<int> list(10);
    std::iota(list.begin(), list.end(), 0);
    auto other = list;
    Shuffle(list, 42);
    EXPECT_THAT(list, ElementsAre(6, 2, 3, 0, 5, 1, 8, 4, 7, 9));
    // Another seed must give another order of the same elements, with none lost or doubled.
    Shuffle(other, 1);
    EXPECT_THAT(other, testing::Not(testing::ContainerEq(list)));
    EXPECT_THAT(other, testing::UnorderedElementsAreArray(list));
}

TEST(ListExtensions, MissingElementsReadAsDefaults) {
    const std::vector<int> list{1, 2}, none;
    int value = 9;
    EXPECT_TRUE(TryGetValue(list, 1, value));
    EXPECT_EQ(value, 2);
    // A failed lookup resets the output to its default; the 2 from the call before must not
    // remain.
    EXPECT_FALSE(TryGetValue(list, -1, value));
    EXPECT_EQ(value, 0);
    EXPECT_EQ(First(none, 7), 7);
    EXPECT_EQ(First(list), 1);
    EXPECT_EQ(Last(list), 2);
    EXPECT_EQ(FirstOrDefault(list, [](int n) { return n > 1; }), 2);
    EXPECT_EQ(FirstOrDefault(list, [](int n) { return n > 2; }), 0);
}

TEST(ListExtensions, ReferencesAreFoundThroughAnyInterface) {
    struct INamed {
        virtual ~INamed() = default;
    };
    struct Service : Object, INamed {};
    Service service;
    const std::vector<std::shared_ptr<Object>> list{nullptr, std::make_shared<Service>()};
    // The INamed part of a Service can lie at another address than its Object part, so comparing
    // raw addresses is not enough. The null entry before it has to be passed over.
    EXPECT_TRUE(ContainsReference(list, dynamic_cast<INamed*>(list[1].get())));
    EXPECT_FALSE(ContainsReference(list, &service));

    struct Enemy : EngineObject {
        void VisitFields(FieldVisitor&) override {}
    };
    Enemy last;
    std::vector<Ref<Enemy>> enemies{nullptr};
    {
        // This enemy is destroyed at the end of the block while its Ref stays in the list. The
        // search must get past it, and past the null, to reach the last one.
        Enemy beaten;
        enemies.push_back(&beaten);
    }
    enemies.push_back(&last);
    EXPECT_TRUE(ContainsReference(enemies, &last));
}

TEST(ListExtensions, GivesNewLists) {
    const std::vector<std::string> list{"a", "b", "a"};
    // Except keeps repeated elements, so it is no set difference.
    EXPECT_THAT(Except(list, std::vector<std::string>{"b"}), ElementsAre("a", "a"));
    EXPECT_EQ(Join(list, ", "), "a, b, a");
    EXPECT_EQ(Join(std::array{1.5, -2.0}, ";"), "1.5;-2");
}

TEST(ListExtensions, JoinsWhatIsThere) {
    struct Pear {
        std::string ToString() const { return "pear"; }
    };
    // A missing entry takes its separator with it, so no empty places appear between the others.
    // Pointers and optionals are written as what they hold.
    EXPECT_EQ(Join(std::vector<const char*>{nullptr, "a", nullptr, "b"}, ", "), "a, b");
    EXPECT_EQ(Join(std::vector<std::optional<int>>{std::nullopt, 3, 4}, ", "), "3, 4");
    EXPECT_EQ(Join(std::vector{std::make_shared<Pear>(), std::shared_ptr<Pear>()}, ", "), "pear");
    EXPECT_EQ(Join(std::vector<Pear*>{nullptr}, ", "), "");
}
