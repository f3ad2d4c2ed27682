/*
 * Turns logged errors and exceptions into analytics events. Log sources call HandleLog, which
 * filters by kind, while ReportHandledException comes in directly; both end in TrackException.
 * There the texts are cut, repeats are dropped by their hash, and the rest goes to the tracker.
 * Loading a scene empties the set of hashes.
 */
#include "framework/core/reporting/ExceptionReporter.h"

#include "framework/core/logging/ErrorText.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/utils/CryptographyUtils.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Injector.h"

#include "engine/base/Exception.h"
#include "engine/scene/World.h"

#include <nlohmann/json.hpp>

namespace Brindle::Logging {
namespace {

/// Counts characters, not bytes; broken ones are mended, since the text goes into JSON.
std::string Cut(std::string_view text, size_t max) {
    const std::u32string characters = ToCodePoints(text);
    if (characters.size() <= max)
        return FromCodePoints(characters);
    // The suffix comes on top of the limit: with a max of 5000 the result has 5015 characters.
    return FromCodePoints(std::u32string_view(characters).substr(0, max)) + "...\n[TRUNCATED]";
}

} // namespace

void ExceptionReporter::InjectMembers(Dependency::Injector& injector) {
    // May stay null; TrackException then does nothing.
    injector.Optional(_eventTracker);
    injector.RequiredList(_logSources);
    injector.Initializer<&ExceptionReporter::Init>(this);
}

void ExceptionReporter::Init() {
    for (ILogSource* source : _logSources)
        source->RegisterMessageHandler(Bind<&ExceptionReporter::HandleLog>(this));
    _sceneLoaded = World::Current().sceneLoaded.Subscribe([this](Scene&, SceneMode) { ClearUniqueExceptions(); });
}

void ExceptionReporter::Dispose() {
    // Must build the same callback as Init, or the source will not find it.
    for (ILogSource* source : _logSources)
        source->UnregisterMessageHandler(Bind<&ExceptionReporter::HandleLog>(this));
    _sceneLoaded.Reset();
}

void ExceptionReporter::ReportHandledException(const std::exception_ptr& e) {
    // Goes past the two switches, which are checked in HandleLog only.
    TrackException(ErrorHandling::FullTextOf(e), ErrorHandling::StackTraceOf(e), true);
}

void ExceptionReporter::HandleLog(int, LogKind type, const std::string& message, const std::string& stackTrace) {
    if ((type == LogKind::Error && _errorLogActive) || (type == LogKind::Exception && _exceptionLogActive))
        TrackException(message, stackTrace, type == LogKind::Error);
}

void ExceptionReporter::TrackException(std::string_view message, std::string_view stackTrace, bool isHandled) {
    // Leaves before the hash is stored, so what is dropped here can still be tracked later.
    if (!_eventTracker || _isTracking)
        return;
    const std::string text = Cut(message, MaxLogSize);
    // The stack trace counts too: one message with two different traces is tracked twice. Texts
    // that differ only behind the cut count as the same.
    const std::string hash = CryptographyUtils::SHA256(text + Cut(stackTrace, MaxStacktraceSize));
    if (!_uniqueTrackedExceptions.insert(hash).second)
        return;
    const nlohmann::ordered_json exception{{"uuid", RandomUtils::GetUuid()}, {"message", text}, {"type", isHandled}};
    const nlohmann::ordered_json data{{"error", {{"engine_exception", exception}}}};
    _isTracking = true;
    Guard([&] {
        // Looking at the outcome keeps a failure off the console.
        _eventTracker->Track(EventNameEngineException, data, ServerEvents::TrackOptions::System, {})
            .Then([](const auto& task) { task.Error(); });
    });
    _isTracking = false;
}

} // namespace Brindle::Logging
