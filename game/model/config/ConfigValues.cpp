/*
 * Reads versions, colours and the looks of levels from configuration data. Versions become lists
 * of numbers, which are compared with each other and, for the running app, with a lowest and a
 * highest one. LevelsCustomizationConfig builds a table by background image, using ColorHelper for
 * its colours, and its getters each pick one field from the entry they find there.
 */
#include "game/model/config/ConfigValues.h"

#include "game/model/config/LevelsCustomizationConfig.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Numbers.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/device/IAppInfo.h"

#include "engine/base/ColorText.h"
#include "engine/base/Exception.h"

namespace Lexmoor {

std::vector<int> VersionUtils::GetVersionIntValues(std::string_view version) {
    std::vector<int> parts;
    if (version.empty())
        return parts;
    for (const std::string_view part : StringUtils::Split(version, '.')) {
        const auto number = ParseNumber<std::int32_t>(part);
        // One unreadable part refuses the whole version, since leaving it out would shift the
        // parts behind it.
        if (!number)
            throw FormatException("This is no version: " + std::string(version));
        parts.push_back(*number);
    }
    // Without trailing zeros "1.2.0" equals "1.2": both become 1, 2.
    while (!parts.empty() && parts.back() == 0)
        parts.pop_back();
    return parts;
}

VersionUtils::VersionComparisonResult VersionUtils::CompareVersions(std::string_view versionToCheck,
                                                                    std::string_view referenceVersion) {
    using enum VersionComparisonResult;
    // Lists compare part by part as numbers, so "1.10" is above "1.9", which a comparison of texts
    // would turn round. If one list begins with the whole of the other, the longer is higher.
    const auto order = GetVersionIntValues(versionToCheck) <=> GetVersionIntValues(referenceVersion);
    return order < 0 ? LOWER : order > 0 ? BIGGER : EQUAL;
}

bool VersionUtils::IsValidVersion(std::string_view versionToCheck, std::string_view minVersion,
                                  std::string_view maxVersion) {
    using enum VersionComparisonResult;
    // Both bounds are included, and an empty one is open. A highest version of "2.1" shuts out
    // "2.1.3", because 2, 1, 3 is above 2, 1.
    return (minVersion.empty() || CompareVersions(versionToCheck, minVersion) != LOWER) &&
           (maxVersion.empty() || CompareVersions(versionToCheck, maxVersion) != BIGGER);
}

bool VersionUtils::IsAppWithin(std::string_view minVersion, std::string_view maxVersion) {
    try {
        return IsValidVersion(Service<Hardware::IAppInfo>().ShortVersion(), minVersion, maxVersion);
    } catch (const FormatException& error) {
        // A malformed version counts as outside the range. With both bounds empty nothing is
        // parsed, so the answer is true even then.
        Log::e(error.what());
        return false;
    }
}

std::optional<Color> ColorHelper::GetColor(const AttrDic& table, std::string_view key) {
    return GetColor(table.GetValue(key).ToString());
}

std::optional<Color> ColorHelper::GetColor(std::string_view text) {
    // No text means no colour, which leaves the choice to the caller. A text that cannot be read
    // gives white instead, and an error in the log.
    if (text.empty())
        return {};
    if (const auto color = ParseColor(text))
        return color;
    Log::e("Error parsing color " + std::string(text));
    return kWhite;
}

void LevelsCustomizationConfig::Parse(const AttrDic& config) {
    // Cleared first, so that a background missing from the new configuration does not survive a
    // reload.
    _backgrounds.clear();
    for (const Attr& entry : config["map_v3"].AsDic()["map"].AsList()) {
        const AttrDic row = entry.AsDic();
        // The values fill the entry by position, so their order must follow its fields. If two
        // rows name the same background, the later one replaces the earlier.
        _backgrounds[row.GetValue("background_image").ToString()] = {
            ColorHelper::GetColor(row, "board_color"), ColorHelper::GetColor(row, "board_text_color"),
            ColorHelper::GetColor(row, "wheel_letter_color"), row.GetValue("ambiance_music").ToString()};
    }
}

LevelsCustomizationConfig::LevelCustomizationConfig
LevelsCustomizationConfig::Of(const std::string& levelBackground) const {
    const auto found = _backgrounds.find(levelBackground);
    // An unknown background gets a default entry. The result is a copy, so it stays valid after
    // the next parse.
    return found == _backgrounds.end() ? LevelCustomizationConfig() : found->second;
}

// Empty both for an unknown background and for a row that gives no colour; the caller cannot tell
// them apart.
std::optional<Color> LevelsCustomizationConfig::GetBaseColor(const std::string& levelBackground) const {
    return Of(levelBackground).Base;
}

std::optional<Color> LevelsCustomizationConfig::GetBoardLetterColor(const std::string& levelBackground) const {
    return Of(levelBackground).BoardText;
}

std::optional<Color> LevelsCustomizationConfig::GetWheelLetterColor(const std::string& levelBackground) const {
    return Of(levelBackground).WheelLetter;
}

std::string LevelsCustomizationConfig::GetAmbianceMusic(const std::string& levelBackground) const {
    return Of(levelBackground).AmbianceMusic;
}

} // namespace Lexmoor
