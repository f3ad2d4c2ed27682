#pragma once

// The classes that every host runtime has, by what they stand for.

#include "platform/HostRuntime.h"

namespace Engine {

/// android.os.Build, settings, locale, system properties, proxy, Google Play services (there are none).
void AddHostSystem(HostRuntime& runtime);

/// The engine's player with the current activity and what hangs on it: application, packages, power manager.
void AddHostActivity(HostRuntime& runtime);

/// The framework's own plugin: components, sharing, launch sources, memory and storage.
void AddHostKeystone(HostRuntime& runtime);

/// The advert network's settings for privacy, which change nothing here.
void AddHostAds(HostRuntime& runtime);

/// Reminders, which the desktop shows while the program is in the background.
void AddHostNotifications(HostRuntime& runtime);

/// java.util.ArrayList and java.util.HashMap.
void AddHostCollections(HostRuntime& runtime);

/// An object that only tells something, by its getters' names.
JavaObjectPtr MakeJavaObject(std::initializer_list<std::pair<const char*, JavaValue>> getters);

/// A java.util.List of these items.
JavaObjectPtr MakeJavaList(JavaValue::Array items);

} // namespace Engine
