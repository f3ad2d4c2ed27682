/*
 * Times the loading by listening to pairs of start and end events from the loader and the level
 * manager. A start stores the present time under a key, and the matching end turns it into
 * seconds, which for parses and conversions are also sent to tracking. The subscriptions are made
 * once the dependencies are there, and a stage that began before then isn't measured. All times
 * count from the process start or the last restart.
 */
#include "game/bootstrap/loading/GameLoadTimeTracker.h"

#include "game/bootstrap/loading/GameLoader.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/utils/Documents.h"
#include "game/model/utils/LXUtils.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/Clock.h"

namespace Lexmoor {
namespace {

using Tab = LevelManager::LevelsConfigInfo;
using Origin = LevelManager::LevelsDataInfo;

// Language "en" and tab "words" give "en_words". The key both pairs a start with its end and
// closes the name of the tracked document.
std::string KeyOf(const Tab& tab) { return tab.LanguageId + "_" + tab.TabName; }

AttrDic TabReport(std::string_view timeKey, float seconds, const Tab& tab) {
    AttrDic data;
    data.SetValue(timeKey, seconds);
    data.SetValue("language", tab.LanguageId);
    data.SetValue("tab", tab.TabName);
    return data;
}

} // namespace

void GameLoadTimeTracker::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_loader);
    injector.Required(_levelManager);
    injector.Required(_appEvents);
    // OnDependencyReady uses all three pointers without a check, so it is handed over as an
    // initializer and not called here.
    injector.Initializer<&GameLoadTimeTracker::OnDependencyReady>(this);
}

// The callbacks hold this, so the tracker has to live as long as these events can fire.
void GameLoadTimeTracker::OnDependencyReady() {
    ReportParse(ParseDataType::Config, _loader->ParseConfigStart, _loader->ParseConfigEnd);
    ReportParse(ParseDataType::Player, _loader->ParsePlayerStart, _loader->ParsePlayerEnd);
    ReportParse(ParseDataType::Custom, _loader->ParseCustomDataStart, _loader->ParseCustomDataEnd);
    ReportTabConversions();
    ReportTabParses();

    MeasureStage("GameDataUnpack", _loader->GameDataUnpackStart, _loader->GameDataUnpackEnd);
    MeasureStage("GameDataJsonToAttr", _loader->GameDataJsonToAttrStart, _loader->GameDataJsonToAttrEnd);
    MeasureStage("GameDataParse", _loader->GameDataParseStart, _loader->GameDataParseEnd);
    MeasureStage("LevelConfigRequest", _levelManager->LevelConfigRequestStart, _levelManager->LevelConfigRequestEnd);
    MeasureStage("LevelConfigParse", _levelManager->LevelConfigParseStart, _levelManager->LevelConfigParseEnd);

    // The smallest priority is meant to give the tracker its turn after the other listeners, so
    // that the load time includes their work.
    constexpr int kLast = std::numeric_limits<int>::min();
    _appEvents->GameWasLoaded().Add(kLast, Bind<&GameLoadTimeTracker::OnGameWasLoaded>(this));
    _appEvents->GameWillRestart().Add(kLast, Bind<&GameLoadTimeTracker::OnGameWillRestart>(this));
}

float GameLoadTimeTracker::RealtimeSinceStartup() const {
    // Subtracts in double and narrows afterwards, since a float loses fractions of a second once
    // the process has run for long. With a restart at 90 and the clock at 95.5, this gives 5.5.
    return static_cast<float>(Clock::Current().RealTimeSinceStart() - _timeOnRestart);
}

void GameLoadTimeTracker::MeasureStage(const std::string& key, Event<>& start, Event<>& end) {
    // The key is copied into both callbacks, because the reference is no longer valid when the
    // events fire.
    start.Add([this, key] { OnLoadingEventStart(key); });
    end.Add([this, key] { OnLoadingEventEnd(key); });
}

void GameLoadTimeTracker::ReportParse(ParseDataType type, Event<>& start, Event<GameLoadParseResult>& end) {
    start.Add([this, type] { _dataParseTimes.Start(type, RealtimeSinceStartup()); });
    // A parse that began at 2 and ended at 3.5 reports 1.5, whatever its result. An end without a
    // known start sends nothing.
    end.Add([this, type](GameLoadParseResult result) {
        const auto seconds = _dataParseTimes.End(type, RealtimeSinceStartup());
        if (!seconds)
            return;
        AttrDic data;
        data.SetValue("parse_time", *seconds);
        data.SetValue("result", LXUtils::GetEnumStringLowercaseInvariant(result));
        Documents::Track("game.time.parse_" + LXUtils::GetEnumStringLowercaseInvariant(type),
                         Documents::Wrap("parse_data", data));
    });
}

void GameLoadTimeTracker::ReportTabConversions() {
    _levelManager->LanguageDataToAttrStart.Add([this](const Tab& tab, const Origin& origin) {
        // The data type is part of the key because one tab can convert several kinds of data, and
        // without it a second start would overwrite the first. The tracked name lacks it, so the
        // document carries it as a field.
        _languageToAttrTimes.Start(KeyOf(tab) + "_" + origin.DataType, RealtimeSinceStartup());
    });
    _levelManager->LanguageDataToAttrEnd.Add([this](const Tab& tab, const Origin& origin) {
        const auto seconds = _languageToAttrTimes.End(KeyOf(tab) + "_" + origin.DataType, RealtimeSinceStartup());
        if (!seconds)
            return;
        AttrDic data = TabReport("attr_time", *seconds, tab);
        data.SetValue("data_type", origin.DataType);
        data.SetValue("data_origin", origin.Origin);
        Documents::Track("game.time.language_data_to_attr_" + KeyOf(tab),
                         Documents::Wrap("data_to_attr_language", data));
    });
}

void GameLoadTimeTracker::ReportTabParses() {
    _levelManager->LanguageAttrParseStart.Add(
        [this](const Tab& tab) { _languageParseTimes.Start(KeyOf(tab), RealtimeSinceStartup()); });
    _levelManager->LanguageAttrParseEnd.Add([this](const Tab& tab) {
        if (const auto seconds = _languageParseTimes.End(KeyOf(tab), RealtimeSinceStartup()))
            Documents::Track("game.time.language_parse_" + KeyOf(tab),
                             Documents::Wrap("parse_language", TabReport("parse_time", *seconds, tab)));
    });
}

void GameLoadTimeTracker::OnGameWasLoaded() {
    _gameLoadTime = RealtimeSinceStartup();
    AttrDic data;
    data.SetValue("load_time", _gameLoadTime);
    // The restart time is 0 until the first restart, which makes it serve as a flag too.
    data.SetValue("was_restart", _timeOnRestart > 0);
    Documents::Track("game.time.load", Documents::Wrap("load_data", data));
}

// Moves the zero of all later times to now. Starts from before would no longer fit: one at 80 with
// a restart at 90, ended at 5, would give -75. Hence the parse times are forgotten.
void GameLoadTimeTracker::OnGameWillRestart() {
    _timeOnRestart = Clock::Current().RealTimeSinceStart();
    _dataParseTimes.Clear();
    _languageToAttrTimes.Clear();
    _languageParseTimes.Clear();
}

} // namespace Lexmoor
