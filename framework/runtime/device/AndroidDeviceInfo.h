/*
 * Declares the Android side of the device information, where each kept answer has its own Cached
 * field that is filled at the first call. The caches belong to the object, so a new object reads
 * everything again. What varies while the program runs, such as the thermal status, has no field
 * here.
 */
#pragma once

#include "framework/runtime/device/BaseDeviceInfo.h"
#include "framework/runtime/device/Cached.h"

namespace Brindle::Hardware {

/// Reads the phone's own classes. Most answers are kept, so a setting changed meanwhile counts from the next start.
class AndroidDeviceInfo : public BaseDeviceInfo {
public:
    std::string String() override;
    std::string Uid() override;
    std::string Platform() override { return "android"; }
    std::string PlatformVersion() override;
    int SdkInt();
    std::string Architecture() override;
    std::string CpuArchitecture() override { return Architecture(); }
    bool Tablet() override;
    std::string Language() override;
    std::string Country() override;
    // Both advertising methods ask this first, so an early false also settles their answers.
    bool IsGooglePlayServicesAvailable();
    std::string AdvertisingId() override;
    bool AdvertisingIdEnabled() override;
    std::string VendorId() override;
    // A constant: nothing is examined.
    bool Rooted() override { return false; }
    Hardware::ThermalStatus ThermalStatus() override;

private:
    // Filled by String, with the maker and model as one text.
    Cached<std::string> _string;
    Cached<std::string> _uid;
    Cached<std::string> _platformVersion;
    Cached<int> _sdkInt;
    Cached<std::string> _architecture;
    Cached<bool> _tablet;
    Cached<std::string> _language;
    Cached<std::string> _country;
    Cached<bool> _isGooglePlayServicesAvailable;
    Cached<std::string> _advertisingId;
    Cached<bool> _advertisingIdEnabled;
};

} // namespace Brindle::Hardware
