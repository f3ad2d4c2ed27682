#include "tests/support/Warnings.h"

#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"
#include "platform/HostRuntime.h"
#include "platform/LaunchSources.h"
#include "platform/Memory.h"
#include "platform/OpenUrl.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(JavaProxy, PassesTypedArgumentsAndRefusesWhatDoesNotFit) {
    auto listener = std::make_shared<JavaProxy>();
    std::vector<std::string> texts;
    // The lambda's parameter types decide what a call may pass. A null becomes an empty optional,
    // hence the -1 below, but leaving the argument out is an error.
    listener->Method("onText", [&](const std::vector<std::string>& all, std::optional<int> count) {
        texts = all;
        return count.value_or(-1);
    });
    listener->Field("size", [&] { return texts.size(); });
    JavaObject& object = *listener;
    EXPECT_EQ(object.Call<int>("onText", std::vector<std::string>{"a", "b"}, nullptr), -1);
    EXPECT_EQ(object.Get<int>("size"), 2);
    EXPECT_THROW(object.Call("onText", "no array", 1), JavaException);
    EXPECT_THROW(object.Call("onText"), JavaException);
    EXPECT_THROW(object.Call("unknown"), JavaException);
    EXPECT_THROW(object.Get<std::string>("size"), JavaException);
    // Even an empty pointer reports a JavaException, so callers have one kind of failure to catch.
    EXPECT_THROW(JavaObjectPtr()->Call("onText"), JavaException);
}

TEST(HostRuntime, ATestHasAPhoneOfItsOwn) {
    {
        // A runtime made here takes the place of the current one until its scope ends. SDK_INT is
        // therefore 25 inside the block and 33 again after it.
        HostRuntime phone;
        phone.Class("android.os.Build$VERSION").Statics().Field("SDK_INT", 25);
        EXPECT_EQ(JavaClass::Find("android.os.Build$VERSION").Get<int>("SDK_INT"), 25);
    }
    EXPECT_EQ(JavaClass::Find("android.os.Build$VERSION").Get<int>("SDK_INT"), 33);
    EXPECT_THROW(JavaClass::Find("java.lang.Unknown"), JavaException);
}

TEST(HostRuntime, HandsWorkToTheNextFrame) {
    const auto activity = JavaClass::Find("com.lexmoor.engine.Player").Get<JavaObjectPtr>("currentActivity");
    bool hasRun = false;
    activity->Call("runOnUiThread", JavaProxy::Runnable([&] { hasRun = true; }));
    EXPECT_FALSE(hasRun);
    MainThread::RunPosted();
    EXPECT_TRUE(hasRun);
}

TEST(HostRuntime, KnowsTheMachinesMemoryAndStorage) {
    const auto hardware = JavaClass::Find("es.brindle.keystone.hardware.KeystoneHardware").New();
    for (const char* figure : {"totalMemory", "freeMemory", "usedMemory", "totalStorage", "usedStorage"})
        EXPECT_GT(hardware->Call<std::uint64_t>(figure), 1024u * 1024) << figure;
}

TEST(MemoryWatch, TellsOnceWhenMemoryRunsShort) {
    ManualClock clock;
    int warnings = 0;
    const auto listening = Application::Current().lowMemory.Subscribe([&] { ++warnings; });
    std::uint64_t free = 50;
    const MemoryWatch watch([&] { return Memory{.total = 100, .free = free}; });
    // The watch warns when memory becomes short, not while it stays so. Here 4 warns, 3 is still
    // the same shortage, 50 ends it and 2 warns again, which makes two.
    for (const std::uint64_t now : {50, 4, 3, 50, 2}) {
        free = now;
        // The watch looks again after kPause, and its work needs RunPosted to be carried out.
        clock.Advance(MemoryWatch::kPause);
        MainThread::RunPosted();
    }
    EXPECT_EQ(warnings, 2);
}

TEST(LaunchSources, GivesEachOutOnce) {
    Application::Current().launchUrl = "https://lexmoor.example/?a=\"b\"";
    // This form takes finished JSON and puts it into the list as it is. The form with a name and
    // parameters builds the object itself and escapes the values.
    LaunchSources::Add(R"({"origin":"shortcut"})");
    EXPECT_EQ(LaunchSources::Collect(), R"([{"origin":"url","opened":true,"url":"https://lexmoor.example/?a=\"b\""},)"
                                        R"({"origin":"shortcut"}])");
    EXPECT_EQ(LaunchSources::Collect(), "[]");
    LaunchSources::Add("local_notification", {{"goal", "two\nlines"}});
    EXPECT_EQ(LaunchSources::Collect(),
              R"([{"origin":"local_notification","opened":true,"params":{"goal":"two\u000alines"}}])");
    // The application outlives this test, so the address must not stay behind for the next one.
    Application::Current().launchUrl.clear();
}

TEST(OpenUrl, OpensOnlyAddressesOfKnownKinds) {
    // The scheme is compared without regard to case.
    for (const char* url : {"https://lexmoor.example/a?b=c", "HTTP://lexmoor.example", "mailto:help@lexmoor.example",
                            "market://details?id=com.lexmoor.game"})
        EXPECT_TRUE(OpenUrl(url)) << url;
    Tests::ExpectedLog log("Refused to open the address");
    // A known scheme is not enough: a space or line break anywhere refuses the address too. Each
    // of these ten logs one warning, which the count below relies on.
    for (const char* url : {"", "https", "file:///etc/passwd", "javascript:alert(1)", "--help", "/bin/sh", " https://a",
                            "https://a b", "https://a\n--b", "lexmoor.example"})
        EXPECT_FALSE(OpenUrl(url)) << url;
    EXPECT_EQ(log.Count(), 10);
}
