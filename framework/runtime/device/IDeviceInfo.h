#pragma once

#include "framework/runtime/device/ThermalStatus.h"

#include "engine/base/Math.h"

#include <string>

namespace Brindle::Hardware {

/// Facts about the player's device. What is unknown is empty.
class IDeviceInfo {
public:
    virtual ~IDeviceInfo() = default;

    /// The device's name for people.
    virtual std::string String() = 0;
    /// Stands for the player's device towards the server.
    virtual std::string Uid() = 0;
    /// "android", "ios" or "engine".
    virtual std::string Platform() = 0;
    virtual std::string PlatformVersion() = 0;
    virtual std::string Architecture() = 0;
    virtual std::string Model() = 0;
    virtual bool Tablet() = 0;
    /// Two letters.
    virtual std::string Language() = 0;
    virtual std::string Country() = 0;

    virtual std::string AdvertisingId() = 0;
    /// The player lets adverts follow them.
    virtual bool AdvertisingIdEnabled() = 0;
    virtual std::string VendorId() = 0;
    virtual bool Rooted() = 0;

    virtual int MaxTextureSize() = 0;
    /// In pixels, as is the safe area.
    virtual Vector2 ScreenSize() = 0;
    virtual Rect SafeArea() = 0;
    virtual float ScreenDpi() = 0;

    virtual int CpuCores() = 0;
    /// MHz.
    virtual int CpuFreq() = 0;
    virtual std::string CpuModel() = 0;
    virtual std::string CpuArchitecture() = 0;

    virtual std::string OpenglVendor() = 0;
    virtual std::string OpenglRenderer() = 0;
    virtual std::string OpenglExtensions() = 0;
    virtual int OpenglShadingVersion() = 0;
    virtual std::string OpenglVersion() = 0;
    /// MB.
    virtual int OpenglMemorySize() = 0;

    virtual Hardware::ThermalStatus ThermalStatus() = 0;
};

} // namespace Brindle::Hardware
