/*
 * Looks for other programs, starts them and opens store pages on Android. IsInstalled and OpenApp
 * share one lookup of the launch intent, so a package with nothing to launch counts as not
 * installed. InjectMembers has to run before the OpenStore that takes no id, since that one reads
 * the id from the injected app info.
 */
#include "framework/runtime/device/AndroidNativeUtils.h"

#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/platform/AndroidContext.h"

#include "platform/OpenUrl.h"
#include "platform/SystemInfo.h"

#include <cstdlib>

namespace Brindle::Hardware {
namespace {

using Platform::AndroidContext;

/// What starts the program; none when it is not installed.
JavaObjectPtr FindLaunchIntent(const std::string& appId) {
    // For apps that target API level 30 or higher, Android also hides packages that the manifest
    // doesn't make visible through its queries.
    return AndroidContext::PackageManager()->Call<JavaObjectPtr>("getLaunchIntentForPackage", appId);
}

} // namespace

void AndroidNativeUtils::InjectMembers(Dependency::Injector& injector) { injector.Required(_appInfo); }

bool AndroidNativeUtils::PlatformAvailable() { return SystemInfo::Current().platform == RuntimePlatform::Android; }

bool AndroidNativeUtils::IsInstalled(const std::string& appId) {
    try {
        return FindLaunchIntent(appId) != nullptr;
    } catch (const Exception&) {
        return false;
    }
}

void AndroidNativeUtils::OpenApp(const std::string& appId) {
    try {
        if (const JavaObjectPtr intent = FindLaunchIntent(appId))
            AndroidContext::CurrentActivity()->Call("startActivity", intent);
    } catch (const Exception&) {
        // A program that can't be opened is left alone.
    }
}

void AndroidNativeUtils::OpenStore(const std::string& appId) {
    // Escaping keeps the id a single query value: "a&b" is sent as "a%26b".
    OpenUrl("market://details?id=" + StringUtils::EscapeUriData(appId));
}

void AndroidNativeUtils::OpenStore() { OpenStore(_appInfo->Id()); }

// Ends the process by a signal, which no catch block can stop.
void AndroidNativeUtils::ForceCrash() { std::abort(); }

void EmptyNativeUtils::ForceCrash() { throw InvalidOperationException("This platform can't be made to crash."); }

} // namespace Brindle::Hardware
