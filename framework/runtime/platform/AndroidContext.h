#pragma once

// The Android objects that the framework works with, and what the Java side's collections hold.

#include "framework/Forward.h"

#include "platform/JavaObject.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Brindle::Platform {

class AndroidContext {
public:
    static JavaObjectPtr CurrentActivity();
    static JavaObjectPtr EnginePlayer();
    static JavaObjectPtr CurrentApplication();
    static JavaObjectPtr ContentResolver();
    static JavaObjectPtr PackageManager();
    static int SDKVersion();

    /// A part of the framework's own plugin by its class name; none when the plugin lacks it.
    static JavaObjectPtr GetKeystoneComponent(std::string_view name);

    /// Runs the action on the phone's own main thread, which draws its dialogs.
    static void RunOnMainThread(std::function<void()> action);
    /// Runs the action on the thread of the game.
    static void RunOnGameThread(std::function<void()> action);
};

class AndroidJavaExtensions {
public:
    /// The items of a java.util.List; none give an empty list.
    template <class T>
    static std::vector<T> ReadAsList(const JavaObjectPtr& javaList) {
        return ReadAsList(javaList, [](const JavaValue& item) { return item.As<T>(); });
    }
    /// `convert` makes an item of each Java object.
    template <class Convert>
    static auto ReadAsList(const JavaObjectPtr& javaList, Convert convert) {
        std::vector<decltype(convert(JavaValue()))> items;
        const int size = javaList ? javaList->Call<int>("size") : 0;
        for (int i = 0; i < size; ++i)
            items.push_back(convert(javaList->Call<JavaValue>("get", i)));
        return items;
    }

    /// A java.util.HashMap.
    static JavaObjectPtr ConvertDictionaryToJavaMap(const std::map<std::string, std::string>& dictionary);
};

} // namespace Brindle::Platform
