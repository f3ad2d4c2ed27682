/*
 * Checks what the device, app and screen classes report when the platform beneath them is
 * scripted. Java classes are replaced by proxies whose fields and methods a test sets, while the
 * screen, application and system settings are changed through their shared Current() objects.
 * Those shared objects outlast a single test, so several tests put values back at the end. Some
 * tests make a new info object per case to get a fresh reading, and others keep one object on
 * purpose to see what it remembers.
 */
#include "tests/support/Warnings.h"

#include "framework/runtime/device/AndroidAppInfo.h"
#include "framework/runtime/device/AndroidDeviceInfo.h"
#include "framework/runtime/device/EngineDeviceInfo.h"
#include "framework/runtime/device/InfoToStringExtension.h"
#include "framework/runtime/device/ios/IosDeviceInfo.h"
#include "framework/runtime/device/ios/IosInfo.h"
#include "framework/runtime/platform/DeviceScreen.h"

#include "engine/base/Application.h"
#include "engine/ui/canvas/Screen.h"
#include "platform/HostRuntime.h"
#include "platform/SystemInfo.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using namespace Brindle;
using namespace Brindle::Hardware;

namespace {

class AndroidDeviceInfoTest : public testing::Test {
protected:
    // Returns a reference to the proxy for the class's static members, so that Field and Method
    // calls can be chained and later calls can replace earlier ones.
    JavaProxy& Statics(const std::string& name) { return phone.Class(name).Statics(); }
    void SetSdk(int level) { Statics("android.os.Build$VERSION").Field("SDK_INT", level); }

    // Must stay above info: members are built in this order, so the fake phone is in place before
    // the object that reads it, and is destroyed after it.
    HostRuntime phone;
    AndroidDeviceInfo info;
};

} // namespace

// The maker is put before the model unless the model already has it. The comparison minds upper
// and lower case, so "acme" with "Acme Phone" gives "acme Acme Phone".
TEST_F(AndroidDeviceInfoTest, NamesTheMakerOnce) {
    struct {
        const char* manufacturer;
        const char* model;
        const char* name;
    } const cases[]{{"Acme", "Phone 3", "Acme Phone 3"},
                    {"Acme", "Acme Phone", "Acme Phone"},
                    {"acme", "Acme Phone", "acme Acme Phone"},
                    {"Acme", "Acme", "Acme"}};
    for (const auto& test : cases) {
        Statics("android.os.Build").Field("MANUFACTURER", test.manufacturer).Field("MODEL", test.model);
        // A new object for each row, so a name kept from the row before can't answer.
        EXPECT_EQ(AndroidDeviceInfo().String(), test.name);
    }
}

// Neither a failure nor an empty id may be kept. Reading 1 throws, reading 2 gives null and so "",
// and reading 3 gives "id3". The last call must not read again, or it would return "id4".
TEST_F(AndroidDeviceInfoTest, KeepsWhatItReadAndTriesAgainAfterAFailure) {
    int readings = 0;
    Statics("android.provider.Settings$Secure").Method("getString", [&](const JavaObjectPtr&, const std::string&) {
        if (++readings == 1)
            throw JavaException("busy");
        return readings == 2 ? JavaValue() : JavaValue("id" + std::to_string(readings));
    });
    EXPECT_THROW(info.Uid(), JavaException);
    EXPECT_EQ(info.Uid(), "") << "the phone has none yet";
    EXPECT_EQ(info.Uid(), "id3");
    EXPECT_EQ(info.Uid(), "id3");
}

TEST_F(AndroidDeviceInfoTest, WritesAllFactsForDevelopers) {
    SetSdk(30);
    EXPECT_EQ(info.SdkInt(), 30);
    EngineDeviceInfo plain;
    plain.SetAdvertisingId("ad-id");
    plain.SetVendorId("maker");
    plain.SetPlatform("console");
    plain.SetLanguage("de");
    plain.SetCountry("CH");
    // Taken from the object itself, so the expected text holds whatever model and version the host
    // reports.
    const std::string model = plain.Model(), version = plain.PlatformVersion();
    // The whole text is compared, including the space after the advertising id and the empty
    // architecture, so a change to the layout must be made here too.
    EXPECT_EQ(InfoToStringExtension::ToString(plain), "string: " + model +
                                                          "\nuid: 0\nidfa: ad-id \nvendorid: maker False"
                                                          "\nplatform: console " +
                                                          version + "\narchitecture: \nlanguage: de\ncountry: CH");
}

TEST_F(AndroidDeviceInfoTest, ATabletIsLargerThanSevenInches) {
    Screen& screen = Screen::Current();
    const auto isTablet = [&](float width, float height, float dpi) {
        screen.Resize({width, height});
        screen.SetDpi(dpi);
        return AndroidDeviceInfo().Tablet();
    };
    EXPECT_FALSE(isTablet(1080, 1920, 480));
    EXPECT_TRUE(isTablet(1600, 2560, 320));
    // The screen is shared with other tests, so it is left at a fixed size and density and not at
    // the tablet's.
    screen.Resize({1080, 1920});
    screen.SetDpi(400);
}

TEST_F(AndroidDeviceInfoTest, MapsTheThermalStatus) {
    int status = 0;
    auto power = std::make_shared<JavaProxy>();
    // The lambda reads status by reference, so changing the variable changes the phone's answer
    // without a new proxy.
    power->Method("getCurrentThermalStatus", [&] { return status; });
    auto activity = std::make_shared<JavaProxy>();
    activity->Method("getSystemService", [&](const std::string&) { return power; });
    Statics("com.lexmoor.engine.Player").Field("currentActivity", activity);

    // The index is the number Android reports. Several numbers share a result, such as 1 and 2 for
    // Fair, and 7, which lies past Android's last status, must give Unknown.
    const ThermalStatus expected[]{ThermalStatus::Nominal,  ThermalStatus::Fair,     ThermalStatus::Fair,
                                   ThermalStatus::Serious,  ThermalStatus::Critical, ThermalStatus::Critical,
                                   ThermalStatus::Critical, ThermalStatus::Unknown};
    // The loop uses the captured variable itself. Declaring a new one here would leave the proxy
    // answering 0 each time.
    for (status = 0; status < 8; ++status)
        EXPECT_EQ(info.ThermalStatus(), expected[status]) << status;
    // Back to 0, which gave Nominal above, so the Unknown below can come from the older SDK level
    // alone. Android has had this status call since level 29.
    status = 0;
    SetSdk(28);
    EXPECT_EQ(info.ThermalStatus(), ThermalStatus::Unknown);
    EXPECT_EQ(info.VendorId().size(), 16u);
    // The same object answered with 16 characters at level 28, so the empty result shows that the
    // level is looked at again and the earlier id is not reused.
    SetSdk(25);
    EXPECT_EQ(info.VendorId(), "");
}

// Without Play services the id must be empty, tracking must count as disabled, and the advertising
// client must not be called at all, which the question counter shows.
TEST_F(AndroidDeviceInfoTest, AsksForTheAdvertisingIdOnlyWithGooglePlayServices) {
    int questions = 0;
    auto advertising = std::make_shared<JavaProxy>();
    advertising->Method("getId", [] { return "ad-id"; });
    advertising->Method("isLimitAdTrackingEnabled", [] { return false; });
    Statics("com.google.android.gms.ads.identifier.AdvertisingIdClient")
        .Method("getAdvertisingIdInfo", [&](const JavaObjectPtr&) {
            ++questions;
            return advertising;
        });
    EXPECT_EQ(info.AdvertisingId(), "");
    EXPECT_FALSE(info.AdvertisingIdEnabled());
    EXPECT_EQ(questions, 0);

    // The newer class is missing: the older one answers.
    Statics("com.google.android.gms.common.GoogleApiAvailability")
        .Method("isGooglePlayServicesAvailable", [](const JavaObjectPtr&) -> int { throw JavaException("missing"); });
    // Google Play services uses 0 for success, so this answer means they are available.
    Statics("com.google.android.gms.common.GooglePlayServicesUtil")
        .Method("isGooglePlayServicesAvailable", [](const JavaObjectPtr&) { return 0; });
    // A new object, so nothing the first one learned without Play services can affect the result.
    AndroidDeviceInfo later;
    EXPECT_EQ(later.AdvertisingId(), "ad-id");
    EXPECT_TRUE(later.AdvertisingIdEnabled());
}

TEST_F(AndroidDeviceInfoTest, AnUnknownArchitectureIsLoggedOnceAndEmpty) {
    // Made before the failing calls, so that it is listening when the message is written.
    const Tests::ExpectedLog log("Error retrieving DeviceInfo Architecture");
    // The field is given as a function, so the exception comes when the field is read and not
    // while the test is being set up.
    Statics("android.os.Build").Field("SUPPORTED_ABIS", []() -> JavaValue { throw JavaException("broken"); });
    EXPECT_EQ(info.Architecture(), "");
    EXPECT_EQ(info.CpuArchitecture(), "");
    // Two different getters were called, yet one message is expected, so the failed reading must
    // be shared between them and not repeated.
    EXPECT_EQ(log.Count(), 1);
}

// The version number is built from the three parts of the short version: 1.4.2 becomes 1 * 10000 +
// 4 * 100 + 2 = 10402.
TEST(AndroidAppInfo, ReadsThePackage) {
    Application::Current().version = "1.4.2";
    AndroidAppInfo info;
    EXPECT_EQ(InfoToStringExtension::ToString(info),
              "seed id: com.lexmoor.game\nid: com.lexmoor.game\nStore id: com.lexmoor.game\nversion: 10402\n"
              "short version: 1.4.2");
    SystemInfo::Current().platform = RuntimePlatform::Desktop;
    // The constructor itself must throw on a platform other than Android, so no half-usable object
    // exists.
    EXPECT_THROW(AndroidAppInfo(), NotSupportedException);
    // The platform is a shared setting; left at Desktop, it would make later tests that build an
    // AndroidAppInfo throw.
    SystemInfo::Current().platform = RuntimePlatform::Android;
}

// One object goes through three stages: no package manager, a manager without a record, then a
// record with a name. The first two give empty text, and neither may be remembered, or the last
// call could not return "1.2".
TEST(AndroidAppInfo, AsksAgainForAMissingRecord) {
    HostRuntime phone;
    const auto activity = std::make_shared<JavaProxy>(), manager = std::make_shared<JavaProxy>();
    phone.Class("com.lexmoor.engine.Player").Statics().Field("currentActivity", activity);
    activity->Method("getPackageName", [] { return "game"; });
    activity->Method("getPackageManager", [] { return JavaValue(); });
    AndroidAppInfo info;
    EXPECT_EQ(info.Version(), "");
    activity->Method("getPackageManager", [&] { return manager; });
    manager->Method("getPackageInfo", [](const std::string&, int) { return JavaValue(); });
    EXPECT_EQ(info.ShortVersion(), "");
    const auto record = std::make_shared<JavaProxy>();
    record->Field("versionName", "1.2");
    manager->Method("getPackageInfo", [&](const std::string&, int) { return record; });
    EXPECT_EQ(info.ShortVersion(), "1.2");
}

// Some languages are folded into a related code, such as "nb" into "no" and "hr" into "sr", and
// one the engine doesn't know gives an empty string.
TEST(EngineDeviceInfo, KnowsTheEnginesLanguages) {
    const std::string previous = SystemInfo::Current().language;
    for (const auto& [language, expected] :
         {std::pair("de", "de"), std::pair("nb", "no"), std::pair("hr", "sr"), std::pair("tlh", "")}) {
        SystemInfo::Current().language = language;
        EXPECT_EQ(EngineDeviceInfo().Language(), expected);
    }
    // EXPECT checks let the test go on after a mismatch, so this line still restores the language.
    SystemInfo::Current().language = previous;
    // Just the length is checked, so the version text may change as long as it stays ten
    // characters long.
    EXPECT_EQ(EngineAppInfo().Version().size(), 10u);
}

TEST(IosDeviceInfo, KnowsProcessorsByTheirDevice) {
    // Puts the test's model in and keeps the old one in a single step, for restoring below.
    const std::string previous = std::exchange(SystemInfo::Current().model, "iPhone9,3");
    IosDeviceInfo info;
    EXPECT_EQ(info.CpuFreq(), 2340);
    SystemInfo::Current().model = previous;
    // The same object now gives -1, the value for a model it has no frequency for, so the model is
    // read at each call and not kept from construction.
    EXPECT_EQ(info.CpuFreq(), -1);
    EXPECT_THROW(info.String(), NotImplementedException);
    EXPECT_THROW(info.Uid(), NotImplementedException);
    EXPECT_THROW(IosAppInfo("1"), NotImplementedException);
}

// Infinite sizes are accepted, while NaN and all-zero data are refused. Accepted data is handed
// back, which is why the results can be checked field by field.
TEST(DeviceScreen, RefusesWhatCanBeNoScreen) {
    constexpr float kNaN = std::numeric_limits<float>::quiet_NaN();
    constexpr float kInfinity = std::numeric_limits<float>::infinity();
    EXPECT_EQ(DeviceScreen::Validate(Vector2{kInfinity, 1}).y, 1);
    EXPECT_THROW(DeviceScreen::Validate(Vector2{kNaN, 1}), InvalidOperationException);
    EXPECT_THROW(DeviceScreen::Validate(Rect{}), InvalidOperationException);
    EXPECT_THROW(DeviceScreen::Validate(Rect{0, 0, kNaN, 1}), InvalidOperationException);
    EXPECT_EQ(DeviceScreen::Validate(Rect{-kInfinity, 0, kInfinity, 1}).height, 1);
    // EXPECT_THROW checks just the type, so the message is tested by catching the exception by
    // hand. FAIL is reached if nothing is thrown.
    try {
        DeviceScreen::Validate(Vector2{});
        FAIL();
    } catch (const InvalidOperationException& e) {
        EXPECT_STREQ(e.what(), "Invalid screen data (0,0)");
    }
}
