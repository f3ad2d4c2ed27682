/*
 * Keeps a start time and a duration per key, in one Measures for each kind of work. Times come in
 * through the private callbacks on events, through the login listener and through the public
 * OnLoadingEventStart and OnLoadingEventEnd. They share RealtimeSinceStartup as their clock, which
 * is what makes a start and an end comparable. The getters hand out copies of the finished
 * durations.
 */
#pragma once

// How long the stages of loading take. Parsing and the whole load go to analytics; the coarse stages are only kept.

#include "game/model/Forward.h"

#include "framework/dependency/IInjectable.h"
#include "framework/login/LoginListeners.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

#include <map>

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Lexmoor {

class GameLoader;
enum class GameLoadParseResult;

enum class ParseDataType { Config, Player, Custom };
// The list has to follow the enumerators. Their names in lower case end the names of the tracked
// parse documents.
ENUM_NAMES(ParseDataType, Config, Player, Custom)

class GameLoadTimeTracker : public Object, public Login::ILoginRequestListener, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    // Public, so that other code can time a stage under a key of its own. An end without a start
    // is ignored.
    void OnLoadingEventStart(const std::string& key) { _loadingOperationTimes.Start(key, RealtimeSinceStartup()); }
    void OnLoadingEventEnd(const std::string& key) { _loadingOperationTimes.End(key, RealtimeSinceStartup()); }
    void OnLoginRequest() override { OnLoadingEventStart("LoginRequest"); }
    // Uses the same key as the request, and leaves the error aside: a failed login is timed like a
    // successful one.
    void OnLoginResponse(const ErrorPtr&) override { OnLoadingEventEnd("LoginRequest"); }

    // In seconds.
    std::map<ParseDataType, float> DataParseTimes() const { return _dataParseTimes.Totals(); }
    // Keyed by language, tab and data type, whereas the parse times below are keyed by language
    // and tab.
    std::map<std::string, float> LanguageToAttrTimes() const { return _languageToAttrTimes.Totals(); }
    std::map<std::string, float> LanguageParseTimes() const { return _languageParseTimes.Totals(); }
    std::map<std::string, float> LoadingOperationTimes() const { return _loadingOperationTimes.Totals(); }
    float GameLoadTime() const { return _gameLoadTime; }
    /// Since the start of the process, or of the last restart.
    float RealtimeSinceStartup() const;

private:
    // Holds one interval per key, so two overlapping runs under the same key can't be told apart.
    template <class Key>
    class Measures {
    public:
        // A new key gets a total of 0 and is left out of Totals until its end. A key started again
        // keeps its earlier total until then.
        void Start(const Key& key, float now) { _times[key].StartTime = now; }
        /// None without a start.
        std::optional<float> End(const Key& key, float now) {
            const auto found = _times.find(key);
            if (found == _times.end())
                return {};
            // The entry stays, so another end measures from the same start: a start at 2 with ends
            // at 3 and 5 gives 1, then 3.
            return found->second.TotalTime = now - found->second.StartTime;
        }
        void Clear() { _times.clear(); }
        std::map<Key, float> Totals() const {
            std::map<Key, float> totals;
            for (const auto& [key, time] : _times)
                if (time.TotalTime > 0)
                    totals[key] = time.TotalTime;
            return totals;
        }

    private:
        struct TimeData {
            float StartTime = 0;
            float TotalTime = 0;
        };
        std::map<Key, TimeData> _times;
    };

    void OnDependencyReady();
    void MeasureStage(const std::string& key, Event<>& start, Event<>& end);
    void ReportParse(ParseDataType type, Event<>& start, Event<GameLoadParseResult>& end);
    void ReportTabConversions();
    void ReportTabParses();
    void OnGameWasLoaded();
    void OnGameWillRestart();

    GameLoader* _loader = nullptr;
    LevelManager* _levelManager = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;

    Measures<ParseDataType> _dataParseTimes;
    Measures<std::string> _languageToAttrTimes;
    Measures<std::string> _languageParseTimes;
    Measures<std::string> _loadingOperationTimes;
    float _gameLoadTime = 0;
    // On the clock's own scale, unlike the other times here, and in double to keep its precision.
    double _timeOnRestart = 0;
};

} // namespace Lexmoor
