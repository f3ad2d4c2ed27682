/*
 * Reads what features have in common: the "globals" of their table, which switch them on, and
 * their entry in the player document. In both cases the shared values are read first and the
 * feature's own part follows, through SetConfig or CustomParseData.
 */
#include "game/features/core/Feature.h"

#include "game/model/config/ConfigValues.h"
#include "game/model/player/PlayerServices.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/IReadFollower.h"
#include "framework/dependency/Injector.h"

namespace Lexmoor {

// With an IReadFollower in place the refusal is reported to it and reading goes on with an empty
// value; otherwise the exception ends the reading.
Attr RequiredEntry(const AttrDic& table, const char* key) {
    if (const auto entry = table.TryGet(key))
        return *entry;
    const std::string reason = std::string("A feature's table has no '") + key + "'";
    if (!IReadFollower::Current)
        throw KeyNotFoundException(reason);
    IReadFollower::Current->OnRefused(table, reason);
    return {};
}

void Feature::InjectMembers(Dependency::Injector& injector) { injector.Required(_playerData); }

bool Feature::IsCorrectVersion() const { return VersionUtils::IsAppWithin(_minVersion); }

bool Feature::PlayerIsEnoughLevel() const { return _playerData->Level() >= _minLevel; }

void Feature::InitWithConfig(const AttrDic& featureConfig) {
    const AttrDic globals = ConfigParser::ParseGlobalJson(RequiredEntry(featureConfig, "globals"));
    _enabled = RequiredEntry(globals, "enabled").AsValue().ToBool();
    _minLevel = RequiredEntry(globals, "minimum_level").AsValue().ToInt();
    _minVersion = RequiredEntry(globals, "minimum_version").AsValue().ToString();
    // Tries the version out once, while the table is read. A malformed one switches off this
    // feature alone, and clearing it keeps IsCorrectVersion from parsing the bad text later.
    try {
        VersionUtils::GetVersionIntValues(_minVersion);
    } catch (const FormatException& error) { // asked again and again from now on
        Log::e(error.what());
        _minVersion.clear();
        _enabled = false;
    }
    if (const auto time = globals.TryGet("time_to_auto_show"))
        _timeToAutoShow = time->AsValue().ToLong();
    SetConfig(featureConfig, globals);
}

void FeatureStorageManager::Parse(const AttrDic& document) {
    const AttrDic data = document[StorageKey()].AsDic();
    LastScheduleHashId = data.GetValue("last_schedule_id").ToInt();
    LastScheduleStart = data.GetValue("last_schedule_start").ToLong();
    LastTutorialHashId = data.GetValue("last_schedule_tutorial_id").ToInt();
    ShowedTutorial = data.GetValue("showed_tutorial").ToBool();
    LastAutoShowTimestamp = data.GetValue("last_auto_show_timestamp").ToLong();
    // Comes last, so a feature can already rely on the shared fields.
    CustomParseData(data);
}

void FeatureStorageManager::Serialize(AttrDic& document) const {
    AttrDic data;
    // The shared keys are written after the feature's own data, so their names are reserved.
    CustomSerializeData(data);
    data.SetValue("last_schedule_id", LastScheduleHashId);
    data.SetValue("last_schedule_start", LastScheduleStart);
    data.SetValue("last_schedule_tutorial_id", LastTutorialHashId);
    data.SetValue("last_auto_show_timestamp", LastAutoShowTimestamp);
    data.SetValue("showed_tutorial", ShowedTutorial);
    document.Set(StorageKey(), data);
}

} // namespace Lexmoor
