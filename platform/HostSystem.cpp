#include "platform/HostClasses.h"
#include "platform/SystemInfo.h"

namespace Engine {
namespace {

std::string AndroidArchitecture(const std::string& machine) { return machine == "aarch64" ? "arm64-v8a" : machine; }

} // namespace

void AddHostSystem(HostRuntime& runtime) {
    const SystemInfo& info = SystemInfo::Current();
    runtime.Class("android.os.Build")
        .Statics()
        .Field("MANUFACTURER", info.manufacturer)
        .Field("MODEL", info.model)
        .Field("SUPPORTED_ABIS", std::vector{AndroidArchitecture(info.architecture)});
    runtime.Class("android.os.Build$VERSION").Statics().Field("RELEASE", "13").Field("SDK_INT", 33);

    runtime.Class("android.provider.Settings$Secure")
        .Statics()
        .Method("getString", [](const JavaObjectPtr&, const std::string& name) {
            return name == "android_id" ? JavaValue(DeviceIdentifier()) : JavaValue();
        });
    runtime.Class("android.provider.Settings$Global")
        .Statics()
        .Method("getString", [](const JavaObjectPtr&, const std::string& name) {
            return name == "http_proxy" ? JavaValue(SystemProxy()) : JavaValue();
        });

    runtime.Class("java.util.Locale").Statics().Method("getDefault", [] {
        auto locale = std::make_shared<JavaProxy>();
        locale->Method("getLanguage", [] { return SystemInfo::Current().language; });
        locale->Method("getCountry", [] { return SystemInfo::Current().country; });
        return locale;
    });
    runtime.Class("java.lang.System").Statics().Method("getProperty", [](const std::string&) { return JavaValue(); });
    runtime.Class("android.net.Proxy")
        .Statics()
        .Method("getHost", [](const JavaObjectPtr&) { return JavaValue(); })
        .Method("getPort", [](const JavaObjectPtr&) { return -1; });

    constexpr int kServiceMissing = 1;
    runtime.Class("com.google.android.gms.common.GoogleApiAvailability")
        .Statics()
        .Method("isGooglePlayServicesAvailable", [](const JavaObjectPtr&) { return kServiceMissing; });
}

} // namespace Engine
