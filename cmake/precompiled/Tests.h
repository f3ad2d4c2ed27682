// With Standard.h and Messages.h: what tests need.

#define GTEST_HAS_PTHREAD 1
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace Precompiled {

/// Never called: what it uses is instantiated here once, instead of in every test.
inline void Use(nlohmann::ordered_json& json, const std::string& text) {
    json = nlohmann::ordered_json::parse(text);
    json = nlohmann::json::parse(text);
    json["key"] = text;
    json["number"] = 1;
    EXPECT_EQ(json, "text");
    EXPECT_EQ(json["key"], text);
    EXPECT_EQ(json["number"], 1);
    EXPECT_EQ(json, json);
    EXPECT_EQ(text, text);
    EXPECT_EQ(json.dump(), "{}");
}

} // namespace Precompiled
