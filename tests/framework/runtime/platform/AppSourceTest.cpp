/*
 * Reads the phone's JSON reports into an AppSource and checks its text forms. The rule throughout
 * is that valid JSON gives a source, with empty defaults for fields of the wrong kind, while text
 * that is not JSON gives none. The source that launched the program is read from the Application
 * instead.
 */
#include "framework/runtime/platform/AppSource.h"

#include "engine/base/Application.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::AppEvents;

TEST(AppSource, ReadsWhatThePhoneReports) {
    const auto source = AppSource::TryJson(
        R"({"origin": "push_notification", "opened": true, "params": {"b": "x y", "a": 1}, "url": "no/address"})");
    ASSERT_TRUE(source);
    EXPECT_EQ(source->Origin(), AppSourceOrigin::PushNotification);
    EXPECT_EQ(source->Url(), "");
    EXPECT_TRUE(source->OpenedApp());
    EXPECT_EQ(source->GetParameter("b"), "x y");
    EXPECT_EQ(source->GetParameter("c"), std::nullopt);
    // Parameters stay in the order of the report, b before a, and the number 1 becomes text. The
    // space is escaped here but not in ToString.
    EXPECT_EQ(source->ParametersQuery(), "b=x%20y&a=1");
    EXPECT_EQ(source->ToString(), "[PushNotification OpenedApp=True b='x y' a='1' ]");
}

TEST(AppSource, OddValuesReadAsNothing) {
    struct {
        const char* json;
        AppSourceOrigin origin;
        const char* url;
    } const cases[]{
        {R"({"origin": "url", "url": "lexmoor://level?id=3"})", AppSourceOrigin::Url, "lexmoor://level?id=3"},
        {R"({"origin": 2, "url": {"a": 1}, "params": [1], "opened": {}})", AppSourceOrigin::Unknown, ""},
        {R"({"origin": "unheard of"})", AppSourceOrigin::Unknown, ""},
        {"[]", AppSourceOrigin::Unknown, ""},
    };
    for (const auto& test : cases) {
        const auto source = AppSource::TryJson(test.json);
        ASSERT_TRUE(source) << test.json;
        EXPECT_EQ(source->Origin(), test.origin) << test.json;
        EXPECT_EQ(source->Url(), test.url) << test.json;
        EXPECT_EQ(source->ParametersQuery(), "") << test.json;
        EXPECT_FALSE(source->OpenedApp()) << test.json;
    }
    // An empty text, like a broken one, gives no source at all instead of an Unknown one.
    EXPECT_FALSE(AppSource::TryJson(""));
    for (const char* json : {"no json", "{"}) {
        EXPECT_FALSE(AppSource::TryJson(json)) << json;
        EXPECT_FALSE(AppSource::TryJsonList(json)) << json;
    }
}

TEST(AppSource, KnowsTheAddressThatStartedTheProgram) {
    EXPECT_EQ(AppSource::GetLaunchingSource().ToString(), "[Unknown OpenedApp=False]");
    Application::Current().launchUrl = "https://lexmoor.example/";
    EXPECT_EQ(AppSource::GetLaunchingSource().ToString(), "[Url OpenedApp=True Url=https://lexmoor.example/]");
    // The Application is shared by the tests of this process, so a url left behind would change
    // the launching source elsewhere.
    Application::Current().launchUrl.clear();
}
