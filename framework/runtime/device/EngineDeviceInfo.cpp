/*
 * Works out platform, language and app version from the engine alone. A platform or language that
 * was set takes precedence over a detected one, and a detected language is kept after the first
 * call.
 */
#include "framework/runtime/device/EngineDeviceInfo.h"

#include "framework/core/utils/DateTime.h"

#include "engine/base/Application.h"
#include "platform/SystemInfo.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace Brindle::Hardware {
namespace {

std::string ReadLanguage() {
    static constexpr auto kLanguages = std::to_array<std::string_view>(
        {"af", "ar", "eu", "be", "bg", "ca", "zh", "cs", "da", "nl", "en", "et", "fo", "fi",
         "fr", "de", "el", "he", "hu", "is", "id", "it", "ja", "ko", "lv", "lt", "no", "pl",
         "pt", "ro", "ru", "sr", "sk", "sl", "es", "sv", "th", "tr", "uk", "vi"});
    const std::string& language = SystemInfo::Current().language;
    // Both written forms of Norwegian share the code "no". This comes before the search, as
    // neither "nb" nor "nn" is in the list.
    if (language == "nb" || language == "nn")
        return "no";
    if (language == "hr" || language == "bs")
        return "sr";
    // "da" is listed and comes back unchanged; a code that isn't listed gives an empty text.
    return std::ranges::find(kLanguages, language) != kLanguages.end() ? language : std::string();
}

} // namespace

std::string EngineDeviceInfo::Platform() {
    if (!_platform.empty())
        return _platform;
    switch (SystemInfo::Current().platform) {
    case RuntimePlatform::Android:
        return "android";
    case RuntimePlatform::Ios:
        return "ios";
    case RuntimePlatform::Desktop:
        break;
    }
    // Reached on the desktop, which has no name of its own here.
    return "engine";
}

std::string EngineDeviceInfo::PlatformVersion() { return SystemInfo::Current().operatingSystem; }

std::string EngineDeviceInfo::Language() {
    if (!_language)
        _language = ReadLanguage();
    return *_language;
}

// The version has ten digits, two each for year, month, day, hour and minute in UTC, so within a
// century a later start also sorts later as text.
EngineAppInfo::EngineAppInfo()
    : _id(Application::Current().identifier), _version(DateTime::UtcNow().ToString("%y%m%d%H%M")),
      _shortVersion(Application::Current().version) {}

} // namespace Brindle::Hardware
