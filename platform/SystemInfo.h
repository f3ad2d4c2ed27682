#pragma once

// Facts about the machine, read once at first use. Tests and developers change what they want the program to see.

#include <cstdint>
#include <functional>
#include <string>

namespace Engine {

enum class RuntimePlatform { Android, Ios, Desktop };

/// How the internet can be reached.
enum class Reachability { NotReachable, CarrierNetwork, LocalNetwork };

struct Battery {
    std::string status = "Unknown"; // or "Charging", "Discharging", "NotCharging", "Full"
    float level = 1;                // from 0 to 1
};

/// All zero without one.
struct Display {
    int width = 0;
    int height = 0;
    int refreshRate = 0;
};

struct SystemInfo {
    /// The desktop plays an Android phone, so that the program takes the same ways on both.
    RuntimePlatform platform = RuntimePlatform::Android;
    std::string manufacturer;
    std::string model;
    std::string operatingSystem;
    std::string language; // two letters
    std::string country;  // two capitals, or empty

    std::string architecture;
    std::string processorType;
    int processorCount = 1;
    int processorFrequency = 0; // MHz

    std::string graphicsVendor;
    std::string graphicsName;
    std::string graphicsApi;
    std::string graphicsVersion;
    int graphicsMemory = 0; // MB
    int graphicsShaderLevel = 0;
    bool supportsInstancing = false;
    int maxTextureSize = 4096;

    std::string qualityLevel = "High";

    std::function<Reachability()> reachability;
    std::function<Engine::Battery()> battery;
    /// The one that the game's window is on.
    std::function<Engine::Display()> display;
    /// Bytes that downloaded content takes on the disk.
    std::function<std::uint64_t()> assetCacheSize = [] { return 0; };

    static SystemInfo& Current();
};

/// The proxy for the internet as "host:port"; empty for none.
std::string SystemProxy();

/// Sixteen hexadecimal digits that stay the same for this player's folder.
std::string DeviceIdentifier();

} // namespace Engine
