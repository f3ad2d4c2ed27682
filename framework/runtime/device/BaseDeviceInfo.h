/*
 * Gives device classes a common base that answers whatever the engine can tell without platform
 * code. Derived classes add the rest, such as language and identifiers.
 */
#pragma once

#include "framework/runtime/device/IDeviceInfo.h"

#include "engine/base/Object.h"

namespace Brindle::Hardware {

/// What the engine knows of the device, the same on every platform.
class BaseDeviceInfo : public Object, public IDeviceInfo {
public:
    std::string Model() override;
    int MaxTextureSize() override;
    Vector2 ScreenSize() override;
    Rect SafeArea() override;
    float ScreenDpi() override;
    int CpuCores() override;
    int CpuFreq() override;
    std::string CpuModel() override;
    std::string OpenglVendor() override;
    std::string OpenglRenderer() override;
    // Not read from the engine: empty until SetOpenglExtensions is called.
    std::string OpenglExtensions() override { return _openglExtensions; }
    void SetOpenglExtensions(std::string extensions) { _openglExtensions = std::move(extensions); }
    int OpenglShadingVersion() override;
    std::string OpenglVersion() override;
    int OpenglMemorySize() override;

private:
    // The only state of this class.
    std::string _openglExtensions;
};

} // namespace Brindle::Hardware
