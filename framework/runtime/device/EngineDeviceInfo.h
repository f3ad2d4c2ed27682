#pragma once

#include "framework/runtime/device/BaseDeviceInfo.h"
#include "framework/runtime/device/IAppInfo.h"

#include <optional>

namespace Brindle::Hardware {

/// Only what the engine knows; the rest is whatever it is told. For tools and tests.
class EngineDeviceInfo : public BaseDeviceInfo {
public:
    std::string String() override { return Model(); }
    std::string Uid() override { return "0"; }
    std::string Platform() override;
    void SetPlatform(std::string platform) { _platform = std::move(platform); }
    std::string PlatformVersion() override;
    std::string Architecture() override { return {}; }
    bool Tablet() override { return false; }
    /// Of the languages that the engine tells apart; else empty.
    std::string Language() override;
    void SetLanguage(std::string language) { _language = std::move(language); }

    std::string Country() override { return country; }
    std::string AdvertisingId() override { return advertisingId; }
    bool AdvertisingIdEnabled() override { return advertisingIdEnabled; }
    std::string VendorId() override { return vendorId; }
    bool Rooted() override { return rooted; }
    std::string CpuArchitecture() override { return cpuArchitecture; }
    Hardware::ThermalStatus ThermalStatus() override { return thermalStatus; }

    std::string country;
    std::string advertisingId;
    bool advertisingIdEnabled = false;
    std::string vendorId;
    bool rooted = false;
    std::string cpuArchitecture;
    Hardware::ThermalStatus thermalStatus = Hardware::ThermalStatus::Nominal;

private:
    std::string _platform;
    std::optional<std::string> _language;
};

/// The version is the minute in which the program was started.
class EngineAppInfo : public Object, public IAppInfo {
public:
    EngineAppInfo();

    std::string SeedId() override { return seedId; }
    std::string Id() override { return id; }
    std::string StoreId() override { return storeId; }
    std::string Version() override { return version; }
    std::string ShortVersion() override { return shortVersion; }

    std::string seedId;
    std::string id;
    std::string storeId;
    std::string version;
    std::string shortVersion;
};

} // namespace Brindle::Hardware
