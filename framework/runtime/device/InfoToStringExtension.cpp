/*
 * Turns the device services into readable text. Each ToString asks its service for the values one
 * after another and joins them with line breaks, leaving none at the end. Byte counts go through
 * Amount, which relies on GetBytesReadable for the short form.
 */
#include "framework/runtime/device/InfoToStringExtension.h"

#include "framework/core/utils/Format.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/device/IDeviceInfo.h"
#include "framework/runtime/device/IMemoryInfo.h"
#include "framework/runtime/device/INetworkInfo.h"
#include "framework/runtime/device/IStorageInfo.h"

#include <array>

namespace Brindle::Hardware {
namespace {

// Keeps the exact count beside the rounded one: 1536 becomes "1536 (1.5 KB)", and an unknown 0
// becomes "0 (0 B)".
std::string Amount(std::uint64_t bytes) {
    return std::to_string(bytes) + " (" + MemoryInfoHelper::GetBytesReadable(bytes) + ")";
}

} // namespace

std::string InfoToStringExtension::ToString(IAppInfo& info) {
    return "seed id: " + info.SeedId() + "\nid: " + info.Id() + "\nStore id: " + info.StoreId() +
           "\nversion: " + info.Version() + "\nshort version: " + info.ShortVersion();
}

std::string InfoToStringExtension::ToString(IDeviceInfo& info) {
    return "string: " + info.String() + "\nuid: " + info.Uid() + "\nidfa: " + info.AdvertisingId() + " " +
           "\nvendorid: " + info.VendorId() + " " + (info.AdvertisingIdEnabled() ? "True" : "False") +
           "\nplatform: " + info.Platform() + " " + info.PlatformVersion() + "\narchitecture: " + info.Architecture() +
           "\nlanguage: " + info.Language() + "\ncountry: " + info.Country();
}

std::string InfoToStringExtension::ToString(IMemoryInfo& info) {
    return "total memory: " + Amount(info.TotalMemory()) + "\nfree memory: " + Amount(info.FreeMemory()) +
           "\nmemory used by this app/game: " + Amount(info.UsedMemory()) +
           "\nmemory status: " + EnumName(info.MemoryStatus());
}

std::string InfoToStringExtension::ToString(INetworkInfo& info) {
    return "connectivity: " + EnumName(info.Connectivity()) + "\nproxy: " + info.Proxy() +
           "\nip address: " + info.IpAddress();
}

std::string InfoToStringExtension::ToString(IStorageInfo& info) {
    return "total storage: " + Amount(info.TotalStorage()) + "\nfree storage: " + Amount(info.FreeStorage()) +
           "\nused in total storage: " + Amount(info.UsedStorage());
}

// Whole divisions by 1024 shrink the count until it is below 1024 * 1024, and the last division is
// done in floating point to keep the fraction. 123456789 becomes 120563 after one round, unit 1,
// and then 117.737 MB.
std::string MemoryInfoHelper::GetBytesReadable(std::uint64_t bytes) {
    static constexpr std::array kUnits{"KB", "MB", "GB", "TB", "PB", "EB"};
    if (bytes < 1024)
        return std::to_string(bytes) + " B";
    size_t unit = 0;
    // Even the largest 64-bit count leaves after five rounds, so the index stops at "EB", the last
    // entry of kUnits.
    for (; bytes >= 1024 * 1024; bytes /= 1024)
        ++unit;
    return Format("{0:0.###} {1}", static_cast<double>(bytes) / 1024, kUnits[unit]);
}

} // namespace Brindle::Hardware
