/*
 * Passes each question straight on to the engine's system information or to the screen classes.
 * Nothing is kept, so a size or safe area that changes while the program runs shows at the next
 * call.
 */
#include "framework/runtime/device/BaseDeviceInfo.h"

#include "framework/runtime/platform/DeviceScreen.h"

#include "engine/ui/canvas/Screen.h"
#include "platform/SystemInfo.h"

namespace Brindle::Hardware {

std::string BaseDeviceInfo::Model() { return SystemInfo::Current().model; }
int BaseDeviceInfo::MaxTextureSize() { return SystemInfo::Current().maxTextureSize; }
// Size and safe area come from the framework's DeviceScreen, while the density below comes from
// the engine's Screen.
Vector2 BaseDeviceInfo::ScreenSize() { return DeviceScreen::Size(); }
Rect BaseDeviceInfo::SafeArea() { return DeviceScreen::SafeArea(); }
float BaseDeviceInfo::ScreenDpi() { return Screen::Current().Dpi(); }
int BaseDeviceInfo::CpuCores() { return SystemInfo::Current().processorCount; }
int BaseDeviceInfo::CpuFreq() { return SystemInfo::Current().processorFrequency; }
std::string BaseDeviceInfo::CpuModel() { return SystemInfo::Current().processorType; }
std::string BaseDeviceInfo::OpenglVendor() { return SystemInfo::Current().graphicsVendor; }
std::string BaseDeviceInfo::OpenglRenderer() { return SystemInfo::Current().graphicsName; }
// The engine's number for the shader level, whereas OpenglVersion returns a text.
int BaseDeviceInfo::OpenglShadingVersion() { return SystemInfo::Current().graphicsShaderLevel; }
std::string BaseDeviceInfo::OpenglVersion() { return SystemInfo::Current().graphicsVersion; }
int BaseDeviceInfo::OpenglMemorySize() { return SystemInfo::Current().graphicsMemory; }

} // namespace Brindle::Hardware
