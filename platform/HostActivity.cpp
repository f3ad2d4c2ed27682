/*
 * Gives the game's Android calls an activity to talk to on the desktop. `AddHostActivity`
 * registers it as `currentActivity` along with the names of two services, and everything else
 * hangs on it: player, packages, power manager. Work for either of the phone's threads goes
 * through `Post` to the main thread, and both ways of leaving end in `Application::Quit`.
 */
#include "engine/base/Application.h"
#include "engine/base/MainThread.h"
#include "platform/HostClasses.h"

#include <SDL.h>
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>

namespace Engine {
namespace {

// The phone's two threads are the main thread here. What is handed over runs in the next frame, never at once.
void Post(const JavaObjectPtr& runnable) {
    // The lambda keeps its own pointer, so the runnable is still there when the frame comes.
    MainThread::Post([runnable] { runnable->Call("run"); });
}

/// A phone keeps in the background what its player leaves. On a desktop whoever leaves the game means to end it.
bool LeaveWindow() {
    // SDL counts window ids from 1. Without a window nothing is quit and the answer is false.
    const bool hasWindow = SDL_GetWindowFromID(1) != nullptr; // the game has one window
    if (hasWindow)
        Application::Current().Quit();
    return hasWindow;
}

/// From 0 (cool) to 4 (critical), by the hottest sensor.
int ReadThermalStatus() {
    int hottest = 0;
    std::error_code error;
    // With the error code a missing folder means no rounds instead of an exception. A sensor that
    // can't be read is passed over, and with none at all the status is 0.
    for (const auto& zone : std::filesystem::directory_iterator("/sys/class/thermal", error)) {
        int millidegrees = 0;
        if (std::ifstream(zone.path() / "temp") >> millidegrees)
            hottest = std::max(hottest, millidegrees / 1000);
    }
    // Whole degrees decide: 84 gives 0, 85 to 94 give 2, 95 to 99 give 3 and 100 gives 4. No
    // temperature gives 1.
    return hottest < 85 ? 0 : hottest < 95 ? 2 : hottest < 100 ? 3 : 4;
}

std::shared_ptr<JavaProxy> MakePackageInfo() {
    auto info = std::make_shared<JavaProxy>();
    info->Field("versionName", [] { return Application::Current().version; });
    info->Field("versionCode", [] {
        int major = 0, minor = 0, patch = 0;
        std::sscanf(Application::Current().version.c_str(), "%d.%d.%d", &major, &minor, &patch);
        // "2.13.4" becomes 21304. Parts that are absent stay 0, so "2.13" becomes 21300. Minor and
        // patch have to stay below 100 to keep the order: 1.100.0 would equal 2.0.0.
        return major * 10000 + minor * 100 + patch;
    });
    return info;
}

std::shared_ptr<JavaProxy> MakePackageManager() {
    auto manager = std::make_shared<JavaProxy>();
    manager->Method("getPackageInfo", [](const std::string&, int) { return MakePackageInfo(); });
    manager->Method("getLaunchIntentForPackage", [](const std::string&) { return JavaValue(); });
    return manager;
}

std::shared_ptr<JavaProxy> MakePowerManager() {
    auto manager = std::make_shared<JavaProxy>();
    manager->Method("getCurrentThermalStatus", ReadThermalStatus);
    return manager;
}

std::shared_ptr<JavaProxy> MakePlayer() {
    auto player = std::make_shared<JavaProxy>();
    player->Method("queueEvent", Post);
    return player;
}

std::shared_ptr<JavaProxy> MakeActivity() {
    auto activity = std::make_shared<JavaProxy>();
    activity->Field("player", MakePlayer());
    activity->Method("runOnUiThread", Post);
    // Made once, in the capture, so that every call returns the same object. The resolver, the
    // package manager and the power manager are held in the same way.
    activity->Method("getApplication", [application = std::make_shared<JavaProxy>()] { return application; });
    activity->Method("getContentResolver", [resolver = std::make_shared<JavaProxy>()] { return resolver; });
    activity->Method("getPackageManager", [manager = MakePackageManager()] { return manager; });
    activity->Method("getPackageName", [] { return Application::Current().identifier; });
    activity->Method("getSystemService", [power = MakePowerManager()](const std::string& name) {
        // Other names, "activity" among them, get an empty value.
        return name == "power" ? JavaValue(power) : JavaValue();
    });
    activity->Method("startActivity", [](const JavaObjectPtr&) {});
    activity->Method("moveTaskToBack", [](bool) { return LeaveWindow(); });
    activity->Method("finishAndRemoveTask", [] { Application::Current().Quit(); });
    return activity;
}

} // namespace

void AddHostActivity(HostRuntime& runtime) {
    runtime.Class("com.lexmoor.engine.Player").Statics().Field("currentActivity", MakeActivity());
    runtime.Class("android.content.Context")
        .Statics()
        .Field("POWER_SERVICE", "power")
        .Field("ACTIVITY_SERVICE", "activity");
}

} // namespace Engine
