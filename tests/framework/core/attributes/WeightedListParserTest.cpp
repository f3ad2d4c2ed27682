/*
 * Checks how TryParse fills a weighted list from entries with a weight "w" and a value "v",
 * including input that stops early or cannot be converted.
 */
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/core/attributes/WeightedListParser.h"
#include "framework/core/utils/Numbers.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Attributes;

TEST(WeightedListParser, AddsUpValuesUntilAnEntryIsNoDictionary) {
    // In the first row the weights of "gold" add up to 2 + 0.5 = 2.5, and "none" with weight 0
    // does not appear. In the second row reading stops at the 5 but keeps what came before.
    const struct {
        const char* json;
        bool isRead;
        const char* text;
    } cases[] = {
        {R"([{"w": 2, "v": "gold"}, {"w": 0, "v": "none"}, {"w": 0.5, "v": "gold"}])", true, "gold 2.5"},
        {R"([{"w": 1, "v": 7}, 5, {"w": 1, "v": "hint"}])", false, "7 1"},
        {R"([{"v": "gold"}])", false, ""},
        {"[]", false, ""},
    };
    for (const auto& [json, isRead, text] : cases) {
        // The list starts with an entry, which must be gone afterwards even when the result is
        // false.
        Collections::WeightedList<std::string> list({"old"}, 1);
        EXPECT_EQ(TryParse(JsonAttrParser().Parse(json).AsList(), list), isRead) << json;
        std::string entries;
        for (const auto& [value, weight] : list)
            entries += value + " " + NumberText(weight);
        EXPECT_EQ(entries, text) << json;
    }
}

TEST(WeightedListParser, RefusesWhatIsNoNumber) {
    const auto read = [](const char* json) {
        Collections::WeightedList<int> list;
        TryParse(JsonAttrParser().Parse(json).AsList(), list);
        return list.Get();
    };
    EXPECT_EQ(read(R"([{"w": 1, "v": "7"}])"), 7);
    EXPECT_THROW(read(R"([{"w": 1, "v": "abc"}])"), FormatException);
    // A missing value fails like unreadable text when numbers are wanted.
    EXPECT_THROW(read(R"([{"w": 1}])"), FormatException);
}
