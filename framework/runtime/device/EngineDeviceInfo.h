/*
 * Declares device and app information that can be set by hand. Getters return the stored value,
 * and only a few fall back on the engine: platform and language when nothing was set, and the
 * app's id and versions at construction. Setters check nothing, so a test gets back exactly what
 * it put in.
 */
#pragma once

#include "framework/runtime/device/BaseDeviceInfo.h"
#include "framework/runtime/device/IAppInfo.h"

#include <optional>

namespace Brindle::Hardware {

/// Only what the engine knows; the rest is whatever it is told. For tools and tests.
class EngineDeviceInfo : public BaseDeviceInfo {
public:
    std::string String() override { return Model(); }
    // The same on every machine, so it can't tell two devices apart.
    std::string Uid() override { return "0"; }
    std::string Platform() override;
    // An empty text brings the detected platform back.
    void SetPlatform(std::string platform) { _platform = std::move(platform); }
    std::string PlatformVersion() override;
    std::string Architecture() override { return {}; }
    bool Tablet() override { return false; }
    /// Of the languages that the engine tells apart; else empty.
    std::string Language() override;
    // Not limited to the known languages. It also replaces a detected language that was already
    // kept, and an empty text counts as set.
    void SetLanguage(std::string language) { _language = std::move(language); }

    std::string Country() override { return _country; }
    void SetCountry(std::string country) { _country = std::move(country); }
    std::string AdvertisingId() override { return _advertisingId; }
    void SetAdvertisingId(std::string advertisingId) { _advertisingId = std::move(advertisingId); }
    bool AdvertisingIdEnabled() override { return _advertisingIdEnabled; }
    void SetAdvertisingIdEnabled(bool isEnabled) { _advertisingIdEnabled = isEnabled; }
    std::string VendorId() override { return _vendorId; }
    void SetVendorId(std::string vendorId) { _vendorId = std::move(vendorId); }
    bool Rooted() override { return _rooted; }
    void SetRooted(bool isRooted) { _rooted = isRooted; }
    // Independent of Architecture, which stays empty whatever is set here.
    std::string CpuArchitecture() override { return _cpuArchitecture; }
    void SetCpuArchitecture(std::string cpuArchitecture) { _cpuArchitecture = std::move(cpuArchitecture); }
    Hardware::ThermalStatus ThermalStatus() override { return _thermalStatus; }
    void SetThermalStatus(Hardware::ThermalStatus status) { _thermalStatus = status; }

private:
    std::string _platform;
    // Optional because an empty text is a valid answer: it means an unknown language, not one that
    // is still to be read.
    std::optional<std::string> _language;
    std::string _country;
    std::string _advertisingId;
    bool _advertisingIdEnabled = false;
    std::string _vendorId;
    bool _rooted = false;
    std::string _cpuArchitecture;
    // Starts as Nominal, so code that reacts to heat stays quiet until a test sets another status.
    Hardware::ThermalStatus _thermalStatus = Hardware::ThermalStatus::Nominal;
};

/// The version is the minute in which the program was started.
class EngineAppInfo : public Object, public IAppInfo {
public:
    // Takes id and short version from the application once; later changes there don't show here.
    EngineAppInfo();

    // Doesn't follow Id, unlike on Android: empty until it is set.
    std::string SeedId() override { return _seedId; }
    void SetSeedId(std::string seedId) { _seedId = std::move(seedId); }
    std::string Id() override { return _id; }
    void SetId(std::string id) { _id = std::move(id); }
    // Also separate from Id and empty at first.
    std::string StoreId() override { return _storeId; }
    void SetStoreId(std::string storeId) { _storeId = std::move(storeId); }
    std::string Version() override { return _version; }
    void SetVersion(std::string version) { _version = std::move(version); }
    std::string ShortVersion() override { return _shortVersion; }
    void SetShortVersion(std::string shortVersion) { _shortVersion = std::move(shortVersion); }

private:
    std::string _seedId;
    std::string _id;
    std::string _storeId;
    // Fixed at construction, so repeated calls agree even when the minute has passed.
    std::string _version;
    std::string _shortVersion;
};

} // namespace Brindle::Hardware
