#pragma once

#include "framework/Forward.h"
#include "framework/core/json/JsonToken.h"

#include "engine/base/Enum.h"
#include "engine/base/Object.h"
#include "engine/base/Task.h"

namespace Brindle::Crash {

/// What the game was doing, as far as a crash report wants to know.
enum class CrashGameStateType { None = 0, AdRunning = 1 };
ENUM_NAMES(CrashGameStateType, None, AdRunning)

/// Remembers how each run of the program ended.
class ICrashReporter {
public:
    virtual ~ICrashReporter() = default;

    /// Names this run.
    virtual std::string ExecutionId() const = 0;
    /// From now on a crash is reported with this state and its data: an object, or null.
    virtual void GameStateStart(CrashGameStateType state, const Json::JsonToken& data) = 0;
    /// Ignored when another state has taken its place.
    virtual void GameStateEnd(CrashGameStateType state) = 0;
    /// Reports the runs that crashed. Over when all are sent.
    virtual Task<> SendCrashes() = 0;
};

/// Writes what crash reports say about their circumstances.
class ICrashReporterKeysHandler {
public:
    virtual ~ICrashReporterKeysHandler() = default;

    virtual void SetUserId(const std::string& userId) = 0;
    virtual void SetKey(const std::string& key, const std::string& value) = 0;
};

/// Whatever is bound as one is given the handler, once, when the crash-reporting service is there.
class ICrashReporterKeysConfigurer {
public:
    virtual ~ICrashReporterKeysConfigurer() = default;
    virtual void Configure(ICrashReporterKeysHandler& handler) = 0;
};

class EmptyCrashReporter : public Object, public ICrashReporter {
public:
    std::string ExecutionId() const override { return {}; }
    void GameStateStart(CrashGameStateType, const Json::JsonToken&) override {}
    void GameStateEnd(CrashGameStateType) override {}
    Task<> SendCrashes() override { return {}; }
};

} // namespace Brindle::Crash
