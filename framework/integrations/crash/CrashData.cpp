/*
 * Keeps the facts of one run and decides from them, in a later run, how that run ended. A live
 * record from Create subscribes to the app events, and its handlers flip flags and raise Changed
 * so that an owner can store it. ToJObject and Load are the two halves of the stored form and must
 * agree on keys and types. Update then classifies a loaded record from its flags, the present
 * build and platform, and an outside crash signal.
 */
#include "framework/integrations/crash/CrashData.h"

#include "framework/core/time/TimeUtils.h"
#include "framework/core/utils/Format.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/device/IDeviceInfo.h"
#include "framework/runtime/platform/IAppEvents.h"

#include <nlohmann/json.hpp>

namespace Brindle::Crash {

using Json::JsonToken;

namespace {

// Joins "1.4" and "207" to "1.4-207"; when either part is empty the other stands alone, without a
// hyphen. Classify compares the result with stored ids, so a new format makes earlier records look
// like those of an updated program.
std::string CreateBuildId(Hardware::IAppInfo& appInfo) {
    const std::string name = appInfo.ShortVersion(), number = appInfo.Version();
    return name + (name.empty() || number.empty() ? "" : "-") + number;
}

} // namespace

// Starts with a JSON null rather than a null pointer, so the data can be dereferenced without a
// check.
CrashData::CrashData() : _gameStateData(std::make_shared<JsonToken>()) {}

std::unique_ptr<CrashData> CrashData::Create(std::string id, Hardware::IDeviceInfo& deviceInfo,
                                             Hardware::IAppInfo& appInfo, AppEvents::IAppEvents& appEvents) {
    // The constructor is private, so std::make_unique can't reach it.
    std::unique_ptr<CrashData> data(new CrashData);
    data->_id = std::move(id);
    data->_buildId = CreateBuildId(appInfo);
    data->_platformVersion = deviceInfo.PlatformVersion();
    data->_timestamp = TimeUtils::Timestamp();
    data->_appEvents = &appEvents;
    // The handlers are bound to the raw address. Moving the unique_ptr keeps that address, and the
    // destructor unsubscribes through Dispose.
    appEvents.WillGoBackground().Add(Bind<&CrashData::OnWillGoBackground>(data.get()));
    appEvents.WasOnBackground().Add(Bind<&CrashData::OnWasOnBackground>(data.get()));
    appEvents.ReceivedMemoryWarning().Add(Bind<&CrashData::OnReceivedMemoryWarning>(data.get()));
    appEvents.ApplicationQuit().Add(Bind<&CrashData::OnApplicationQuit>(data.get()));
    return data;
}

void CrashData::Dispose() {
    // Clearing the pointer first makes a second call do nothing, as when the destructor follows an
    // explicit Dispose. Loaded records have no pointer and return here too.
    AppEvents::IAppEvents* appEvents = std::exchange(_appEvents, nullptr);
    if (!appEvents)
        return;
    appEvents->WillGoBackground().Remove(Bind<&CrashData::OnWillGoBackground>(this));
    appEvents->WasOnBackground().Remove(Bind<&CrashData::OnWasOnBackground>(this));
    appEvents->ReceivedMemoryWarning().Remove(Bind<&CrashData::OnReceivedMemoryWarning>(this));
    appEvents->ApplicationQuit().Remove(Bind<&CrashData::OnApplicationQuit>(this));
}

std::unique_ptr<CrashData> CrashData::Load(const JsonToken& stored) {
    // A missing key or a value of the wrong type throws, and the whole record is given up. A key
    // added here therefore makes records stored without it unreadable.
    try {
        std::unique_ptr<CrashData> data(new CrashData);
        stored.at("id").get_to(data->_id);
        // Enums are stored as numbers, so renumbering the enumerators changes the meaning of
        // records already written.
        data->_type = static_cast<CrashType>(stored.at("type").get<int>());
        stored.at("build_id").get_to(data->_buildId);
        stored.at("platform_version").get_to(data->_platformVersion);
        stored.at("timestamp").get_to(data->_timestamp);
        data->_gameState = static_cast<CrashGameStateType>(stored.at("game_state").get<int>());
        // Anything but an object is left as the JSON null set by the constructor.
        if (const JsonToken& state = stored.at("game_state_data"); state.is_object())
            data->_gameStateData = std::make_shared<JsonToken>(state);
        stored.at("background").get_to(data->_background);
        stored.at("memory_warning").get_to(data->_memoryWarning);
        stored.at("application_quit").get_to(data->_applicationQuit);
        stored.at("breadcrumbs").get_to(data->_breadcrumbs);
        return data;
    } catch (const nlohmann::json::exception&) {
        return nullptr;
    }
}

JsonToken CrashData::ToJObject() const {
    return {{"id", _id},
            {"type", static_cast<int>(_type)},
            {"build_id", _buildId},
            {"platform_version", _platformVersion},
            {"timestamp", _timestamp},
            {"game_state", static_cast<int>(_gameState)},
            {"game_state_data", *_gameStateData},
            {"background", _background},
            {"memory_warning", _memoryWarning},
            {"application_quit", _applicationQuit},
            {"breadcrumbs", _breadcrumbs}};
}

JsonToken CrashData::ToEventData() const {
    // The event numbers types differently from the stored form: OutOfMemory is 2 there and 1 here,
    // Crash is 1 there and 0 here.
    JsonToken mobile = {{"uuid", _id},
                        {"crash_timestamp", _timestamp},
                        {"type", _type == CrashType::OutOfMemory ? 1 : 0},
                        {"subtype", static_cast<int>(_gameState)},
                        {"crash_build_id", _buildId},
                        {"app_background", _background},
                        {"app_quit", _applicationQuit}};
    // Merges the state's data into the same level. An equal key replaces the value set above.
    if (_gameStateData->is_object())
        mobile.update(*_gameStateData);
    return {{"error", {{"mobile", std::move(mobile)}}}};
}

std::string CrashData::ToString() const {
    return Format("[Id={0} Type={1} BuildId={2} PlatformVersion={3} Timestamp={4} GameState={5} Background={6} "
                  "MemoryWarning={7} ApplicationQuit={8}]",
                  _id, _type, _buildId, _platformVersion, _timestamp, _gameState, _background, _memoryWarning,
                  _applicationQuit);
}

bool CrashData::Update(CrashType crashSignal, Hardware::IDeviceInfo& deviceInfo, Hardware::IAppInfo& appInfo) {
    // A type found earlier and stored is kept, because the present signal is about a more recent
    // run.
    if (_type == CrashType::None)
        _type = Classify(crashSignal, deviceInfo, appInfo);
    return _type != CrashType::None;
}

CrashType CrashData::Classify(CrashType crashSignal, Hardware::IDeviceInfo& deviceInfo,
                              Hardware::IAppInfo& appInfo) const {
    // An update ends the program, too.
    const bool wasUpdated = _buildId != CreateBuildId(appInfo) || _platformVersion != deviceInfo.PlatformVersion();
    // Checked before the signal, so a run that quit or was followed by an update counts as ended
    // well whatever the service says.
    if (_applicationQuit || wasUpdated)
        return CrashType::None;
    if (crashSignal != CrashType::None)
        return crashSignal;
    // Without a signal, a memory warning counts only if the run was last seen in the foreground.
    return _memoryWarning && !_background ? CrashType::OutOfMemory : CrashType::None;
}

void CrashData::GameStateStart(CrashGameStateType state, const JsonToken& data) {
    // Starting the running state again keeps its first data and raises nothing.
    if (state == _gameState)
        return;
    _gameState = state;
    _gameStateData = std::make_shared<JsonToken>(data);
    Changed.Raise();
}

void CrashData::GameStateEnd(CrashGameStateType state) {
    // Ending a state that another has since replaced must not clear the newer one. The nullptr
    // becomes a JSON null.
    if (state == _gameState)
        GameStateStart(CrashGameStateType::None, nullptr);
}

void CrashData::AddBreadcrumb(std::string text, size_t max) {
    _breadcrumbs.push_back(std::move(text));
    // Drops from the front: with 31 entries and a max of 30, the first one goes.
    if (_breadcrumbs.size() > max)
        _breadcrumbs.erase(_breadcrumbs.begin(), _breadcrumbs.end() - static_cast<std::ptrdiff_t>(max));
}

void CrashData::OnWillGoBackground() {
    // The exchange yields the old value, so only a real change is raised and stored.
    if (!std::exchange(_background, true))
        Changed.Raise();
}

void CrashData::OnWasOnBackground() {
    if (std::exchange(_background, false))
        Changed.Raise();
}

void CrashData::OnReceivedMemoryWarning() {
    // Only the first warning moves the timestamp; later ones leave the record untouched.
    if (std::exchange(_memoryWarning, true))
        return;
    _timestamp = TimeUtils::Timestamp();
    Changed.Raise();
}

void CrashData::OnApplicationQuit() {
    // Returns when nothing would change. A warning that comes after the quit lets a second quit
    // through, which clears it again.
    if (_applicationQuit && !_memoryWarning)
        return;
    _memoryWarning = false;
    _applicationQuit = true;
    Changed.Raise();
}

} // namespace Brindle::Crash
