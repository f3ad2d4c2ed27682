/*
 * Stores a record of the current run and reports the earlier runs that crashed. Init first loads
 * and classifies the stored records, then adds a live one, which is saved on each change it
 * raises. SendCrashes turns classified records into server events and tells the senders once an
 * event was accepted. Logged breadcrumbs go to the main thread, where they are shortened, added to
 * the live record and saved. Dispose ends the logging and the live record's subscriptions.
 */
#include "framework/integrations/crash/CrashReporter.h"

#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/storage/IJsonStorage.h"
#include "framework/core/storage/StorageTags.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/runtime/device/IDeviceInfo.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/base/MainThread.h"

#include <nlohmann/json.hpp>

namespace Brindle::Crash {

using Json::JsonToken;

CrashReporter::CrashReporter() : _executionId(RandomUtils::GetUuid()) {}

void CrashReporter::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appInfo);
    injector.Required(_deviceInfo);
    injector.Required(_appEvents);
    injector.Required(_storage, Storage::VolatileTag);
    injector.Required(_eventTracker);
    injector.Optional(_typeSource);
    injector.Initializer<&CrashReporter::Init>(this);
}

void CrashReporter::Init() {
    // Must come first: the Save below overwrites the same storage key, and the list has to run
    // from the oldest to the newest.
    Load();
    _current = CrashData::Create(_executionId, *_deviceInfo, *_appInfo, *_appEvents);
    _current->Changed.Add(Bind<&CrashReporter::Save>(this));
    _crashes.push_back(_current);
    Save();
    // Comes last, so that breadcrumbs find a current record.
    Logging::Log::AddLogger(this);
}

void CrashReporter::Dispose() {
    Logging::Log::RemoveLogger(this);
    // Disposed explicitly, as another holder of the shared pointer could delay the destructor and
    // leave the event handlers in place.
    if (_current)
        _current->Dispose();
    _current = nullptr;
    _crashes.clear();
}

void CrashReporter::Load() {
    const CrashType crashSignal = _typeSource ? _typeSource->Crash() : CrashType::None;
    std::optional<JsonToken> stored;
    try {
        stored = _storage->Load(StorageKey);
    } catch (const Exception& error) {
        Logging::Log::e(LogTag, std::string("The records of earlier runs can't be read: ") + error.what());
    }
    if (!stored || !stored->is_array())
        return;
    // Damaged records and those of runs that ended well are skipped, and so vanish from storage
    // with the next Save.
    for (const JsonToken& record : *stored)
        if (auto crash = CrashData::Load(record); crash && crash->Update(crashSignal, *_deviceInfo, *_appInfo))
            _crashes.push_back(std::move(crash));
}

void CrashReporter::Save() {
    JsonToken records = JsonToken::array();
    // Keeps the newest ten: with 12 records it starts at index 2, with 3 at index 0. The std::min
    // keeps the unsigned subtraction from wrapping.
    for (size_t i = _crashes.size() - std::min(_crashes.size(), MaxStoredCrashes); i < _crashes.size(); ++i)
        records.push_back(_crashes[i]->ToJObject());
    try {
        _storage->Save(StorageKey, records);
        _didSavingFail = false;
    } catch (const Exception& error) {
        // Only the first failure in a row is logged; a successful save arms the message again.
        if (!std::exchange(_didSavingFail, true))
            Logging::Log::e(LogTag, std::string("This run's record can't be written: ") + error.what());
    }
}

void CrashReporter::GameStateStart(CrashGameStateType state, const JsonToken& data) {
    if (_current)
        _current->GameStateStart(state, data);
}

void CrashReporter::GameStateEnd(CrashGameStateType state) {
    if (_current)
        _current->GameStateEnd(state);
}

Task<> CrashReporter::SendCrashes() {
    std::vector<Task<>> sends;
    // Walks over a copy, because the loop erases from _crashes.
    for (const auto& crash : Crashes(_crashes)) {
        if (crash->Type() != CrashType::None) {
            sends.push_back(SendCrash(crash));
            std::erase(_crashes, crash);
            Save();
        } else if (crash->SubType() == CrashGameStateType::AdRunning) {
            _eventTracker->Track(EventNameAdAppClosed, crash->SubTypeData()).Forget();
        }
    }
    return WhenAll(std::move(sends));
}

// Holds the shared pointer by value, so the record outlives its removal from _crashes while the
// coroutine waits.
Task<> CrashReporter::SendCrash(std::shared_ptr<CrashData> crash) {
    const ErrorPtr error = co_await _eventTracker->Track(EventNameMobileCrashTriggered, crash->ToEventData());
    if (Error::IsNullOrEmpty(error))
        for (ICrashReporterSender* sender : _crashSenders)
            sender->SendCrash(*crash);
}

void CrashReporter::LogBreadcrumb(std::string_view message, const Object*) {
    if (RecordBreadcrumbs)
        AddBreadcrumb(std::string(message));
}

void CrashReporter::LogException(const std::exception_ptr& e, const Object* context) {
    // Goes through LogBreadcrumb and so obeys RecordBreadcrumbs too.
    if (const std::string message = MessageOf(e); !message.empty())
        LogBreadcrumb("[Exception] " + message, context);
}

void CrashReporter::AddBreadcrumb(std::string text) {
    // Any thread may log. The record stands for the reporter, which may be gone by then.
    MainThread::Run([this, run = std::weak_ptr(_current), text = std::move(text)] {
        const auto current = run.lock();
        if (!current)
            return;
        // Cuts by code points, not bytes, so a character of several bytes is never split.
        const std::u32string characters = ToCodePoints(text);
        current->AddBreadcrumb(FromCodePoints(characters.substr(0, static_cast<size_t>(MaxBreadcrumbLength))),
                               static_cast<size_t>(MaxBreadcrumbs));
        // Breadcrumbs don't raise Changed, so the record must be saved here.
        Save();
    });
}

} // namespace Brindle::Crash
