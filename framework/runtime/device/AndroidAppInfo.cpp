/*
 * Asks Android for the app's own package name and version, and keeps the answers. The name comes
 * from the current activity and is the key to both version lookups, which ask again as long as
 * their text is empty.
 */
#include "framework/runtime/device/AndroidAppInfo.h"

#include "framework/runtime/platform/AndroidContext.h"

#include "platform/SystemInfo.h"

namespace Brindle::Hardware {

using Platform::AndroidContext;

namespace {

JavaObjectPtr PackageInfo(const std::string& package) {
    const JavaObjectPtr manager = AndroidContext::PackageManager();
    // Flags of 0 ask for the plain record, which already holds the version code and name.
    return manager ? manager->Call<JavaObjectPtr>("getPackageInfo", package, 0) : nullptr;
}

} // namespace

AndroidAppInfo::AndroidAppInfo() {
    // Checked here so that no method reaches for Java classes elsewhere.
    if (SystemInfo::Current().platform != RuntimePlatform::Android)
        throw NotSupportedException("Only android platform supported.");
}

std::string AndroidAppInfo::Id() {
    return _packageName.Get([] { return AndroidContext::CurrentActivity()->Call<std::string>("getPackageName"); });
}

std::string AndroidAppInfo::Version() {
    if (_version.empty())
        if (const JavaObjectPtr info = PackageInfo(Id()))
            _version = std::to_string(info->Get<int>("versionCode"));
    return _version;
}

std::string AndroidAppInfo::ShortVersion() {
    if (_shortVersion.empty())
        if (const JavaObjectPtr info = PackageInfo(Id()))
            _shortVersion = info->Get<std::string>("versionName");
    return _shortVersion;
}

} // namespace Brindle::Hardware
