/*
 * Answers questions about the phone by calling its Java classes. The free functions do the
 * reading, and most methods pass one to a Cached field, so Java is asked at the first call only. A
 * reader that catches an error and returns a plain value has that value kept, while one that
 * returns an empty optional is asked again next time. Both advertising methods depend on the kept
 * answer about Google Play services; the thermal status is read anew at each call.
 */
#include "framework/runtime/device/AndroidDeviceInfo.h"

#include "framework/core/logging/Log.h"
#include "framework/runtime/platform/AndroidContext.h"

#include "engine/ui/canvas/Screen.h"
#include "platform/SystemInfo.h"

#include <cmath>

namespace Brindle::Hardware {
namespace {

using Platform::AndroidContext;
/// None as long as the phone has none.
using OptionalText = std::optional<std::string>;

std::string ReadName() {
    JavaClass& build = JavaClass::Find("android.os.Build");
    const auto manufacturer = build.Get<std::string>("MANUFACTURER");
    const auto model = build.Get<std::string>("MODEL");
    // Avoids naming the maker twice: "Acme" with "Acme One" stays "Acme One", while "Acme" with
    // "X1" becomes "Acme X1". Case counts, so "ACME" with "Acme One" gives "ACME Acme One".
    return model.starts_with(manufacturer) ? model : manufacturer + " " + model;
}

std::string ReadArchitecture() {
    try {
        JavaClass& build = JavaClass::Find("android.os.Build");
        // SUPPORTED_ABIS exists from API level 21 on; older phones have only the single field.
        if (AndroidContext::SDKVersion() <= 20)
            return build.Get<std::string>("CPU_ABI");
        const auto abis = build.Get<std::vector<std::string>>("SUPPORTED_ABIS");
        // Android lists the preferred ABI first.
        return abis.empty() ? std::string() : abis.front();
    } catch (const Exception&) {
        Log::e("Error retrieving DeviceInfo Architecture");
        // An empty text is still a value to the cache, so a failed reading is not repeated.
        return {};
    }
}

bool ReadIsTablet() {
    constexpr float kSmallestDiagonal = 6.9f; // inches
    const Screen& screen = Screen::Current();
    // Pixels divided by dots per inch give inches. 1600 x 2560 at 320 dpi is 5 x 8, a diagonal of
    // about 9.4, hence a tablet; 1080 x 2400 at 400 dpi is 2.7 x 6, about 6.6, hence a phone.
    return std::hypot(screen.Width() / screen.Dpi(), screen.Height() / screen.Dpi()) > kSmallestDiagonal;
}

JavaObjectPtr ReadDefaultLocale() { return JavaClass::Find("java.util.Locale").Call<JavaObjectPtr>("getDefault"); }

bool AskGooglePlayServices(const char* className) {
    // 0 is the SUCCESS code of Google's ConnectionResult; any other code counts as unavailable.
    return JavaClass::Find(className).Call<int>("isGooglePlayServicesAvailable", AndroidContext::CurrentActivity()) ==
           0;
}

bool ReadIsGooglePlayServicesAvailable() {
    try {
        try {
            return AskGooglePlayServices("com.google.android.gms.common.GoogleApiAvailability");
        } catch (const JavaException&) {
            // The older class is asked only after a Java exception from the newer one. An error
            // raised here leaves the inner handler and ends in the outer one, which answers false.
            return AskGooglePlayServices("com.google.android.gms.common.GooglePlayServicesUtil");
        }
    } catch (const Exception&) {
        Log::e("Error retrieving Google Play Services data");
        return false;
    }
}

// Google's client refuses to work on the main thread and throws, so the first question about the
// advertising id belongs on another thread.
JavaObjectPtr ReadAdvertisingIdInfo() {
    return JavaClass::Find("com.google.android.gms.ads.identifier.AdvertisingIdClient")
        .Call<JavaObjectPtr>("getAdvertisingIdInfo", AndroidContext::CurrentActivity());
}

JavaObjectPtr GetSystemService(const char* name) {
    // Takes the name of the constant in Context, not its value: "POWER_SERVICE" is looked up there
    // and yields "power", which getSystemService expects.
    const auto service = JavaClass::Find("android.content.Context").Get<std::string>(name);
    return AndroidContext::CurrentActivity()->Call<JavaObjectPtr>("getSystemService", service);
}

// Folds Android's seven levels into four: light and moderate become Fair, and critical, emergency
// and shutdown become Critical. A level that Android may add later is Unknown.
ThermalStatus ToThermalStatus(int androidStatus) {
    switch (androidStatus) {
    case 0:
        return ThermalStatus::Nominal;
    case 1:
    case 2:
        return ThermalStatus::Fair;
    case 3:
        return ThermalStatus::Serious;
    case 4:
    case 5:
    case 6:
        return ThermalStatus::Critical;
    default:
        return ThermalStatus::Unknown;
    }
}

} // namespace

std::string AndroidDeviceInfo::String() { return _string.Get(ReadName); }

std::string AndroidDeviceInfo::Uid() {
    return _uid.Get([] {
        // The setting can be null. That gives an empty text for now and leaves the cache open for
        // another try.
        return JavaClass::Find("android.provider.Settings$Secure")
            .Call<OptionalText>("getString", AndroidContext::ContentResolver(), "android_id");
    });
}

std::string AndroidDeviceInfo::PlatformVersion() {
    return _platformVersion.Get(
        [] { return JavaClass::Find("android.os.Build$VERSION").Get<OptionalText>("RELEASE"); });
}

int AndroidDeviceInfo::SdkInt() { return _sdkInt.Get(AndroidContext::SDKVersion); }

std::string AndroidDeviceInfo::Architecture() { return _architecture.Get(ReadArchitecture); }

bool AndroidDeviceInfo::Tablet() { return _tablet.Get(ReadIsTablet); }

std::string AndroidDeviceInfo::Language() {
    return _language.Get([] { return ReadDefaultLocale()->Call<OptionalText>("getLanguage"); });
}

std::string AndroidDeviceInfo::Country() {
    return _country.Get([] { return ReadDefaultLocale()->Call<OptionalText>("getCountry"); });
}

bool AndroidDeviceInfo::IsGooglePlayServicesAvailable() {
    return _isGooglePlayServicesAvailable.Get(ReadIsGooglePlayServicesAvailable);
}

std::string AndroidDeviceInfo::AdvertisingId() {
    return _advertisingId.Get([this] {
        try {
            return IsGooglePlayServicesAvailable() ? ReadAdvertisingIdInfo()->Call<std::string>("getId") : "";
        } catch (const JavaException&) {
            // Kept like a real id, so after a Java exception the id stays empty for the life of
            // this object.
            return std::string();
        }
    });
}

bool AndroidDeviceInfo::AdvertisingIdEnabled() {
    return _advertisingIdEnabled.Get([this] {
        try {
            // Android reports whether tracking is limited, hence the negation. Without Play
            // services the client isn't asked and the answer is false.
            return IsGooglePlayServicesAvailable() && !ReadAdvertisingIdInfo()->Call<bool>("isLimitAdTrackingEnabled");
        } catch (const JavaException&) {
            return false;
        }
    });
}

// Empty below API level 26; from there on DeviceIdentifier supplies it.
std::string AndroidDeviceInfo::VendorId() { return AndroidContext::SDKVersion() < 26 ? "" : DeviceIdentifier(); }

Hardware::ThermalStatus AndroidDeviceInfo::ThermalStatus() {
    try {
        // PowerManager has getCurrentThermalStatus from API level 29 on.
        if (AndroidContext::SDKVersion() < 29)
            return ThermalStatus::Unknown;
        return ToThermalStatus(GetSystemService("POWER_SERVICE")->Call<int>("getCurrentThermalStatus"));
    } catch (const Exception&) {
        return ThermalStatus::Unknown;
    }
}

} // namespace Brindle::Hardware
