/*
 * Parses command lines and checks the resulting options, or that an ArgumentException refuses
 * them.
 */
#include "engine/base/Exception.h"
#include "engine/host/LaunchOptions.h"

#include <gtest/gtest.h>

#include <vector>

using namespace Engine;

namespace {

LaunchOptions Parse(std::vector<const char*> arguments) {
    // The first argument is the program's own name, as in main, and is not read as an option.
    arguments.insert(arguments.begin(), "lexmoor");
    return LaunchOptions::Parse(static_cast<int>(arguments.size()), arguments.data());
}

} // namespace

TEST(LaunchOptions, TakesValuesInBothForms) {
    const auto options = Parse({"--headless", "--frames", "30", "--size=768x1024", "--open-url", "https://a.b/?c=d"});
    EXPECT_TRUE(options.isHeadless);
    EXPECT_EQ(options.frames, 30);
    EXPECT_EQ(options.width, 768);
    EXPECT_EQ(options.height, 1024);
    EXPECT_EQ(options.openUrl, "https://a.b/?c=d");
}

TEST(LaunchOptions, NamesWhatItDoesNotUnderstand) {
    EXPECT_THROW(Parse({"--frmaes", "30"}), ArgumentException);
    EXPECT_THROW(Parse({"--frames", "many"}), ArgumentException);
    EXPECT_THROW(Parse({"--frames"}), ArgumentException);
    // The name of another option is not taken as the missing value.
    EXPECT_THROW(Parse({"--data", "--offline"}), ArgumentException);
    EXPECT_THROW(Parse({"--data="}), ArgumentException);
    EXPECT_THROW(Parse({"--size", "700"}), ArgumentException);
    // A date needs a time of day as well, and the next case has one but names a thirteenth month.
    EXPECT_THROW(Parse({"--date", "2027-03-02"}), ArgumentException);
    EXPECT_THROW(Parse({"--date", "2027-13-02T10:00"}), ArgumentException);
}
