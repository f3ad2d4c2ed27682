/*
 * Answers questions about an iOS device where the plugin's functions are absent. Most of the
 * answers go to OnlyIos, which raises an exception and never returns, so those bodies need no
 * return statement. The vendor id is taken once at construction, the unique id comes from a
 * keychain item, and the processor's frequency is looked up in a table by model.
 */
#include "framework/runtime/device/ios/IosDeviceInfo.h"

#include "framework/runtime/device/ios/OnlyIos.h"
#include "framework/runtime/platform/KeychainItem.h"

#include "platform/SystemInfo.h"

#include <map>
#include <string_view>

namespace Brindle::Hardware {
namespace {

/// MHz by model.
const std::map<std::string_view, int>& CpuFrequencies() {
    // Built at the first call and kept until the program ends. The keys are views of string
    // literals, which live as long. A model has to match in full, comma and number included:
    // "iPad5,3" gives 1500, "iPad5" nothing.
    static const std::map<std::string_view, int> kFrequencies{
        {"iPhone1,1", 412},   {"iPod1,1", 412},    {"iPhone1,2", 412},  {"Watch1,1", 520},    {"Watch1,2", 520},
        {"iPod2,1", 532},     {"iPhone2,1", 600},  {"iPod3,1", 600},    {"iPhone3,1", 800},   {"iPhone3,2", 800},
        {"iPhone3,3", 800},   {"iPod4,1", 800},    {"AppleTV2,1", 800}, {"iPhone4,1", 800},   {"iPod5,1", 800},
        {"iPad1,1", 1000},    {"iPad2,1", 1000},   {"iPad2,2", 1000},   {"iPad2,3", 1000},    {"iPad3,1", 1000},
        {"iPad3,2", 1000},    {"iPad3,3", 1000},   {"iPad2,5", 1000},   {"iPad2,6", 1000},    {"iPad2,7", 1000},
        {"AppleTV3,1", 1000}, {"iPod7,1", 1100},   {"iPhone5,1", 1300}, {"iPhone5,2", 1300},  {"iPhone5,3", 1300},
        {"iPhone5,4", 1300},  {"iPhone6,1", 1300}, {"iPhone6,2", 1300}, {"iPhone6,3", 1300},  {"iPad4,4", 1300},
        {"iPad4,5", 1300},    {"iPad4,6", 1300},   {"iPad4,7", 1300},   {"iPad4,8", 1300},    {"iPad4,9", 1300},
        {"iPad3,4", 1400},    {"iPad3,5", 1400},   {"iPad3,6", 1400},   {"iPad4,1", 1400},    {"iPad4,2", 1400},
        {"iPad4,3", 1400},    {"iPhone7,2", 1400}, {"iPhone7,1", 1400}, {"AppleTV5,3", 1400}, {"iPad5,1", 1400},
        {"iPad5,2", 1400},    {"iPad5,3", 1500},   {"iPad5,4", 1500},   {"iPhone8,1", 1850},  {"iPhone8,2", 1850},
        {"iPhone8,4", 1850},  {"iPad6,3", 2160},   {"iPad6,4", 2160},   {"iPad6,7", 2260},    {"iPad6,8", 2260},
        {"iPhone9,1", 2340},  {"iPhone9,3", 2340}, {"iPhone9,2", 2340}, {"iPhone9,4", 2340},
    };
    return kFrequencies;
}

} // namespace

// VendorId hands out this copy, so later calls do not ask for the identifier again.
IosDeviceInfo::IosDeviceInfo() : _vendorId(DeviceIdentifier()) {}

std::string IosDeviceInfo::String() { OnlyIos(); }
// The item is made anew for each call and its value is not kept here.
std::string IosDeviceInfo::Uid() { return Platform::KeychainItem("BRDeviceID", "es.brindle").Value(); }
std::string IosDeviceInfo::PlatformVersion() { OnlyIos(); }
std::string IosDeviceInfo::Architecture() { OnlyIos(); }
std::string IosDeviceInfo::Language() { OnlyIos(); }
std::string IosDeviceInfo::Country() { OnlyIos(); }
std::string IosDeviceInfo::AdvertisingId() { OnlyIos(); }
bool IosDeviceInfo::AdvertisingIdEnabled() { OnlyIos(); }
Hardware::ThermalStatus IosDeviceInfo::ThermalStatus() { OnlyIos(); }

int IosDeviceInfo::CpuFreq() {
    // Both calls return the same map, which makes the iterators comparable. A model that is
    // missing from the table gives -1, so callers have to check for it before they calculate with
    // the result.
    const auto found = CpuFrequencies().find(Model());
    return found != CpuFrequencies().end() ? found->second : -1;
}

} // namespace Brindle::Hardware
