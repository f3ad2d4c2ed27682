#pragma once

#include "framework/runtime/device/BaseDeviceInfo.h"

namespace Brindle::Hardware {

/// Asks the framework's iOS plugin. On other platforms its answers are missing: they raise a `NotImplementedException`.
class IosDeviceInfo : public BaseDeviceInfo {
public:
    IosDeviceInfo();

    std::string String() override;
    std::string Uid() override;
    std::string Platform() override { return "ios"; }
    std::string PlatformVersion() override;
    std::string Architecture() override;
    std::string CpuArchitecture() override { return Architecture(); }
    bool Tablet() override { return false; }
    std::string Language() override;
    std::string Country() override;
    std::string AdvertisingId() override;
    bool AdvertisingIdEnabled() override;
    std::string VendorId() override { return _vendorId; }
    bool Rooted() override { return false; }
    /// By the device's model, since iOS does not tell; -1 for an unknown one.
    int CpuFreq() override;
    Hardware::ThermalStatus ThermalStatus() override;

private:
    std::string _vendorId;
};

} // namespace Brindle::Hardware
