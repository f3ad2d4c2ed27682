/*
 * Exercises the device services against an imitated phone: memory, network, storage, thermal
 * state, store pages and the installer that binds them. HostRuntime answers for the Java classes
 * that the Android code calls, while plain value holders such as EmptyMemoryInfo and
 * EngineDeviceInfo supply the readings. Services with dependencies get them from a
 * DependencyContainer, which must have its bindings before it injects. The watchers run on
 * scheduler time, so a test moves them on by handing seconds to the scheduler. Reachability and
 * server options are shared by the whole process and have to be put back by the test that changes
 * them.
 */
#include "tests/support/Warnings.h"

#include "framework/dependency/DependencyContainer.h"
#include "framework/runtime/device/AndroidNativeUtils.h"
#include "framework/runtime/device/EngineDeviceInfo.h"
#include "framework/runtime/device/HardwareInstaller.h"
#include "framework/runtime/device/InfoToStringExtension.h"
#include "framework/runtime/device/LMBreadcrumbsManager.h"
#include "framework/runtime/device/MemoryInfo.h"
#include "framework/runtime/device/NetworkInfo.h"
#include "framework/runtime/device/StorageAnalyzer.h"
#include "framework/runtime/device/StorageInfo.h"
#include "framework/runtime/device/ThermalInfo.h"
#include "framework/runtime/scheduler/UpdateScheduler.h"

#include "engine/base/Clock.h"
#include "engine/base/Network.h"
#include "platform/HostRuntime.h"
#include "platform/SystemInfo.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::Hardware;
using testing::ElementsAre;

// Units step by 1024, and the fraction is cut after three digits, not rounded: 123456789 / 1048576
// is 117.7375..., written as 117.737. Cutting also keeps 3221225471, one byte short of 3 GB, from
// reading as "3 GB". An empty fraction is left out, as in "1 KB".
TEST(MemoryInfoHelper, WritesBytesForPeople) {
    const std::pair<std::uint64_t, const char*> cases[]{
        {0, "0 B"},
        {1023, "1023 B"},
        {1024, "1 KB"},
        {1536, "1.5 KB"},
        {1048575, "1023.999 KB"},
        {1048576, "1 MB"},
        {123456789, "117.737 MB"},
        {3221225471, "2.999 GB"},
        {5368709120, "5 GB"},
        {1ull << 40, "1 TB"},
        {~0ull, "15.999 EB"},
    };
    for (const auto& [bytes, text] : cases)
        EXPECT_EQ(MemoryInfoHelper::GetBytesReadable(bytes), text);
}

// A Java exception while one figure is read turns that figure into 0 and leaves the others alone,
// so the report still has all its lines.
TEST(AndroidMemoryInfo, TakesFailuresForZero) {
    HostRuntime phone;
    phone.Class("es.brindle.keystone.hardware.KeystoneHardware").SetConstructor([](auto&) {
        auto hardware = std::make_shared<JavaProxy>();
        // One more than a 32-bit int can hold, so the total has to come across as a 64-bit number.
        hardware->Method("totalMemory", [] { return 2147483648; });
        hardware->Method("freeMemory", []() -> int { throw JavaException("busy"); });
        hardware->Method("usedMemory", [] { return 512; });
        hardware->Field("lowMemory", true);
        return hardware;
    });
    AndroidMemoryInfo info;
    EXPECT_EQ(InfoToStringExtension::ToString(info),
              "total memory: 2147483648 (2 GB)\nfree memory: 0 (0 B)\nmemory used by this app/game: 512 (512 B)\n"
              "memory status: UnderMemoryWarning");
}

TEST(LMBreadcrumbsManager, LeavesTheFreeMemoryInTheLog) {
    EmptyMemoryInfo memory;
    // 1610612736 is 1.5 * 1073741824, hence the "1.5 GB" expected in the log line.
    memory.SetFreeMemory(1610612736);
    Dependency::DependencyContainer container;
    container.Bind<IMemoryInfo>().ToInstance(&memory);
    AdminPanel::LMBreadcrumbsManager manager;
    container.Inject(manager);
    std::string line;
    const auto listener = Console::Listen([&](std::string_view text, auto, auto) { line = text; });
    manager.TrackFreeMemory("board");
    EXPECT_THAT(line, testing::HasSubstr("[board] Free Memory 1.5 GB"));
}

// The lookup asks the global setting first and falls back to the system properties for host and
// port. The steps build on each other through the captured setting and host, so their order
// matters.
TEST(AndroidNetworkInfo, FindsTheProxyWhereverThePhoneKeepsIt) {
    HostRuntime phone;
    int lookups = 0;
    std::string setting, host;
    phone.Class("android.provider.Settings$Global")
        .Statics()
        .Method("getString", [&](const JavaObjectPtr&, const std::string&) {
            ++lookups;
            return setting;
        });
    // Every name other than the host's gets 3128, which is how the port reaches the expected
    // address.
    phone.Class("java.lang.System").Statics().Method("getProperty", [&](const std::string& name) {
        return name == "http.proxyHost" ? host : std::string("3128");
    });
    AndroidNetworkInfo none;
    EXPECT_EQ(none.Proxy(), "");
    EXPECT_EQ(none.Proxy(), "");
    // An empty answer is remembered as well: the second Proxy() call did not ask the settings
    // again. The cases below therefore use new AndroidNetworkInfo objects.
    EXPECT_EQ(lookups, 1);
    host = "proxy.example";
    EXPECT_EQ(AndroidNetworkInfo().Proxy(), "http://proxy.example:3128");
    setting = "10.0.0.1:80";
    EXPECT_EQ(AndroidNetworkInfo().Proxy(), "http://10.0.0.1:80");

    const Tests::ExpectedLog log("Device proxy could not be retrieved. broken");
    // With the setting empty again the lookup has to go on to the system properties, where the
    // exception waits.
    setting.clear();
    phone.Class("java.lang.System").Statics().Method("getProperty", [](const std::string&) -> int {
        throw JavaException("broken");
    });
    // A failure gives the same empty string as having no proxy, but it is not remembered, so two
    // calls log two warnings.
    AndroidNetworkInfo failing;
    EXPECT_EQ(failing.Proxy(), "");
    EXPECT_EQ(failing.Proxy(), "");
    EXPECT_EQ(log.Count(), 2) << "a failed lookup is tried again";
}

TEST(AndroidNetworkInfo, ReportsReachabilityAndAddress) {
    // The old callback is kept because SystemInfo::Current() outlives this test and others would
    // see the replacement.
    const auto previous =
        std::exchange(SystemInfo::Current().reachability, [] { return Reachability::CarrierNetwork; });
    AndroidNetworkInfo info;
    EXPECT_EQ(info.Connectivity(), INetworkInfoStatus::ReachableViaWWAN);
    EXPECT_THAT(info.IpAddress(), testing::MatchesRegex("[0-9]+\\.[0-9]+\\.[0-9]+\\.[0-9]+"));

    SystemInfo::Current().reachability = [] { return Reachability::NotReachable; };
    EXPECT_EQ(info.Connectivity(), INetworkInfoStatus::NotReachable);
    // A local server address overrides the platform's answer: the device still says NotReachable,
    // yet the game can reach its server.
    ServerOptions::Current().host = "127.0.0.1";
    EXPECT_EQ(info.Connectivity(), INetworkInfoStatus::ReachableViaWiFi) << "a server on this machine";
    ServerOptions::Current() = {};
    SystemInfo::Current().reachability = previous;
}

TEST(AndroidNativeUtils, OpensTheStoresPages) {
    EngineAppInfo app;
    // The space in the id is there to show that the id is escaped before it goes into the address,
    // where it becomes %20.
    app.SetId("com.lexmoor game");
    Dependency::DependencyContainer container;
    container.Bind<IAppInfo>().ToInstance(&app);
    AndroidNativeUtils utils;
    container.Inject(utils);
    std::vector<std::string> opened;
    const auto listener = Console::Listen([&](std::string_view text, auto, auto) { opened.emplace_back(text); });
    utils.OpenUpgrade();
    EXPECT_THAT(opened, ElementsAre("Opening market://details?id=com.lexmoor%20game"));
    EXPECT_FALSE(utils.IsInstalled("com.other"));
    // Nothing is expected of the result; asking for an app that isn't installed just has to return
    // without an exception.
    utils.OpenApp("com.other");
}

// Conversions are integer divisions that drop the remainder: 1536 KB is one and a half megabytes
// and becomes 1, and 3 bytes become 0 gigabytes. Converting down and back up can therefore lose
// bytes.
TEST(StorageAmount, ConvertsByWholeUnits) {
    EXPECT_EQ((StorageAmount{1, StorageUnit::GigaBytes}.Bytes()), 1073741824u);
    EXPECT_EQ((StorageAmount{5, StorageUnit::MegaBytes}.ToAmount(StorageUnit::KiloBytes)), 5120u);
    EXPECT_EQ((StorageAmount{1536, StorageUnit::KiloBytes}.Transform(StorageUnit::MegaBytes).ToString()),
              "[1 MegaBytes]");
    EXPECT_EQ((StorageAmount{3, StorageUnit::Bytes}.ToAmount(StorageUnit::GigaBytes)), 0u);
}

namespace {

// Binds the fakes that the watchers read and lets a test push time forward. The container is
// declared last so that it is destroyed first, while the objects it points to still exist.
class WatcherTest : public testing::Test {
protected:
    WatcherTest() {
        container.Bind<Scheduler::IUpdateScheduler>().ToInstance(&scheduler);
        container.Bind<IStorageInfo>().ToInstance(&storage);
        container.Bind<IDeviceInfo>().ToInstance(&device);
    }
    void Pass(float seconds) { scheduler.Update(seconds, seconds); }

    ManualClock clock;
    Scheduler::UpdateScheduler scheduler;
    EmptyStorageInfo storage;
    EngineDeviceInfo device;
    Dependency::DependencyContainer container;
};

} // namespace

TEST_F(WatcherTest, TheAnalyzerWarnsBelowTheMinimum) {
    // The minimum is 1 KB, so 1023 free bytes are too few and 1024 are just enough.
    StorageAnalyzer analyzer(
        {.AnalysisInterval = 2, .FreeStorageWarning = {1, StorageUnit::KiloBytes}, .StopOnFirstWarning = true});
    container.Inject(analyzer);
    storage.SetTotalStorage(4096);
    storage.SetFreeStorage(1023);
    analyzer.Start();
    // Free storage is already too low, but without a listener the warning doesn't count as the
    // first one, and StopOnFirstWarning leaves the analyzer running.
    Pass(2);
    EXPECT_TRUE(analyzer.Running()) << "nobody was there to be warned";

    std::vector<std::uint64_t> warnings;
    analyzer.LowStorage().Add([&](std::uint64_t free, std::uint64_t required) { warnings = {free, required}; });
    storage.SetFreeStorage(1024);
    Pass(2);
    EXPECT_THAT(warnings, ElementsAre());
    storage.SetFreeStorage(1023);
    Pass(2);
    EXPECT_THAT(warnings, ElementsAre(1023, 1024));
    EXPECT_FALSE(analyzer.Running());
    // A new configuration must not set a stopped analyzer going again.
    analyzer.SetConfig({});
    EXPECT_FALSE(analyzer.Running());
}

// A total of 0 means that storage hasn't been read, so a free amount of 0 is no reason to warn.
// Once the total is 4096 the same 0 free bytes fall below the minimum. AnalyzeNow works without
// Start.
TEST_F(WatcherTest, UnknownStorageIsNotCalledFull) {
    StorageAnalyzer analyzer({.FreeStorageWarning = {1, StorageUnit::KiloBytes}});
    container.Inject(analyzer);
    int warnings = 0;
    analyzer.LowStorage().Add([&](std::uint64_t, std::uint64_t) { ++warnings; });
    analyzer.AnalyzeNow();
    EXPECT_EQ(warnings, 0);
    storage.SetTotalStorage(4096);
    analyzer.AnalyzeNow();
    EXPECT_EQ(warnings, 1);
}

TEST_F(WatcherTest, TheThermalWatcherReportsChanges) {
    struct Listener : IThermalStatusListener {
        std::vector<ThermalStatus> seen;
        void OnChanged(ThermalStatus status) override { seen.push_back(status); }
    } listener;
    ThermalInfo info;
    container.Inject(info);
    info.AddThermalStatusListener(&listener);
    // Added twice on purpose: the single entry expected at the end shows that a listener is told
    // once per change.
    info.AddThermalStatusListener(&listener);
    Pass(5);
    device.SetThermalStatus(ThermalStatus::Serious);
    // Four seconds after the last check the new status is still unnoticed. The passes that follow
    // bring one report, not two, because the status stays Serious.
    Pass(4);
    EXPECT_TRUE(listener.seen.empty());
    Pass(1);
    Pass(5);
    EXPECT_THAT(listener.seen, ElementsAre(ThermalStatus::Serious));
}

TEST(HardwareInstaller, BindsOneInstancePerServiceAndFindsListeners) {
    struct Listener : Object, IThermalStatusListener {
        int changes = 0;
        void OnChanged(ThermalStatus) override { ++changes; }
    } listener;
    ManualClock clock;
    Scheduler::UpdateScheduler scheduler;
    Dependency::DependencyContainer container;
    container.Bind<Scheduler::IUpdateScheduler>().ToInstance(&scheduler);
    container.Bind<IThermalStatusListener>().ToInstance(&listener);
    const auto installer = std::make_shared<HardwareInstaller>();
    installer->Settings().AppShortVersion = "2.0";
    container.Install(installer);
    installer->Initialize(container);
    container.Resolve<IThermalStatusListener>();

    auto* thermal = container.Resolve<ThermalInfo>();
    EXPECT_TRUE(scheduler.Contains(thermal));
    // Asking by interface and by class must give the same object; a second ThermalInfo would be
    // one that the scheduler doesn't update.
    EXPECT_EQ(container.Resolve<IThermalInfo>(), thermal);
    EXPECT_FALSE(container.Resolve<IStorageAnalyzer>()->Running());

    EngineAppInfo app;
    // The installer fills in what the settings provide, here the version, and keeps a store id
    // that the app info already has.
    app.SetStoreId("own");
    installer->SetupEngineAppInfo(app);
    EXPECT_EQ(app.StoreId(), "own");
    EXPECT_EQ(app.ShortVersion(), "2.0");
}
