#pragma once

#include "framework/integrations/ICrashReporter.h"

#include "engine/base/Event.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Hardware {
class IAppInfo;
class IDeviceInfo;
} // namespace Brindle::Hardware

namespace Brindle::Crash {

enum class CrashType { None = 0, Crash = 1, OutOfMemory = 2 };
ENUM_NAMES(CrashType, None, Crash, OutOfMemory)

/// What is remembered of one run of the program.
class CrashData {
public:
    /// The record of this run. It follows the app events until it is disposed.
    static std::unique_ptr<CrashData> Create(std::string id, Hardware::IDeviceInfo& deviceInfo,
                                             Hardware::IAppInfo& appInfo, AppEvents::IAppEvents& appEvents);
    /// A stored record; none when it is damaged.
    static std::unique_ptr<CrashData> Load(const Json::JsonToken& stored);

    ~CrashData() { Dispose(); }
    CrashData& operator=(const CrashData&) = delete;
    void Dispose();

    const std::string& Id() const { return _id; }
    CrashType Type() const { return _type; }
    CrashGameStateType SubType() const { return _gameState; }
    /// An object, or null.
    const Json::JsonToken& SubTypeData() const { return *_gameStateData; }
    const std::vector<std::string>& Breadcrumbs() const { return _breadcrumbs; }

    /// Finds out how the run ended, given what the crash-reporting service says of it. False when it ended well.
    bool Update(CrashType crashSignal, Hardware::IDeviceInfo& deviceInfo, Hardware::IAppInfo& appInfo);

    void GameStateStart(CrashGameStateType state, const Json::JsonToken& data);
    void GameStateEnd(CrashGameStateType state);
    /// Keeps the last `max`.
    void AddBreadcrumb(std::string text, size_t max);

    Json::JsonToken ToJObject() const;
    Json::JsonToken ToEventData() const;
    std::string ToString() const;

    /// Raised by every change but breadcrumbs.
    Event<> Changed;

private:
    CrashData();

    CrashType Classify(CrashType crashSignal, Hardware::IDeviceInfo& deviceInfo, Hardware::IAppInfo& appInfo) const;
    void OnWillGoBackground();
    void OnWasOnBackground();
    void OnReceivedMemoryWarning();
    void OnApplicationQuit();

    std::string _id;
    CrashType _type = CrashType::None;
    std::string _buildId;
    std::string _platformVersion;
    /// The start of the run, or its first memory warning.
    std::int64_t _timestamp = 0;
    CrashGameStateType _gameState = CrashGameStateType::None;
    std::shared_ptr<const Json::JsonToken> _gameStateData;
    bool _background = false;
    bool _memoryWarning = false;
    bool _applicationQuit = false;
    std::vector<std::string> _breadcrumbs;
    /// Set in this run's record only.
    AppEvents::IAppEvents* _appEvents = nullptr;
};

} // namespace Brindle::Crash
