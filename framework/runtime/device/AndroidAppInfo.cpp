#include "framework/runtime/device/AndroidAppInfo.h"

#include "framework/runtime/platform/AndroidContext.h"

#include "platform/SystemInfo.h"

namespace Brindle::Hardware {

using Platform::AndroidContext;

AndroidAppInfo::AndroidAppInfo() {
    if (SystemInfo::Current().platform != RuntimePlatform::Android)
        throw NotSupportedException("Only android platform supported.");
}

std::string AndroidAppInfo::Id() {
    return _packageName.Get([] { return AndroidContext::CurrentActivity()->Call<std::string>("getPackageName"); });
}

std::string AndroidAppInfo::Version() {
    return _version.Get([this] { return std::to_string(ReadPackageInfo<int>("versionCode")); });
}

std::string AndroidAppInfo::ShortVersion() {
    return _shortVersion.Get([this] { return ReadPackageInfo<std::string>("versionName"); });
}

template <class T>
T AndroidAppInfo::ReadPackageInfo(const char* field) {
    return AndroidContext::PackageManager()->Call<JavaObjectPtr>("getPackageInfo", Id(), 0)->Get<T>(field);
}

} // namespace Brindle::Hardware
