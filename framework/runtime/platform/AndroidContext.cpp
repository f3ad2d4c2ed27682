/*
 * Gives access to Android objects over the Java bridge. Most lookups start from the current
 * activity, which is read from a static field of the engine's player class at each call and not
 * cached here. The two thread helpers wrap an action in a Java Runnable and hand it to the
 * activity or to the player object.
 */
#include "framework/runtime/platform/AndroidContext.h"

#include "platform/JavaProxy.h"

namespace Brindle::Platform {

JavaObjectPtr AndroidContext::CurrentActivity() {
    return JavaClass::Find("com.lexmoor.engine.Player").Get<JavaObjectPtr>("currentActivity");
}

JavaObjectPtr AndroidContext::EnginePlayer() { return CurrentActivity()->Get<JavaObjectPtr>("player"); }

JavaObjectPtr AndroidContext::CurrentApplication() { return CurrentActivity()->Call<JavaObjectPtr>("getApplication"); }

JavaObjectPtr AndroidContext::ContentResolver() { return CurrentActivity()->Call<JavaObjectPtr>("getContentResolver"); }

JavaObjectPtr AndroidContext::PackageManager() { return CurrentActivity()->Call<JavaObjectPtr>("getPackageManager"); }

// The dollar sign is how Java names a nested class at runtime, here VERSION inside Build.
int AndroidContext::SDKVersion() { return JavaClass::Find("android.os.Build$VERSION").Get<int>("SDK_INT"); }

JavaObjectPtr AndroidContext::GetKeystoneComponent(std::string_view name) {
    return JavaClass::Find("es.brindle.keystone.base.Keystone").Call<JavaObjectPtr>("getComponent", name);
}

void AndroidContext::RunOnMainThread(std::function<void()> action) {
    CurrentActivity()->Call("runOnUiThread", JavaProxy::Runnable(std::move(action)));
}

void AndroidContext::RunOnGameThread(std::function<void()> action) {
    EnginePlayer()->Call("queueEvent", JavaProxy::Runnable(std::move(action)));
}

JavaObjectPtr AndroidJavaExtensions::ConvertDictionaryToJavaMap(const std::map<std::string, std::string>& dictionary) {
    // Each call fills a new map, so later changes to the dictionary do not reach it.
    const JavaObjectPtr map = JavaClass::Find("java.util.HashMap").New();
    for (const auto& [key, value] : dictionary)
        map->Call("put", key, value);
    return map;
}

} // namespace Brindle::Platform
