/*
 * Writes error reports as text files, if the player allows crash files. RecordException files an
 * error at once, while AddHostCrashReports files the note that the previous run left behind; both
 * end in WriteReport, which also thins out the folder. Log lines and keys are handed to
 * CrashHandler as they come in.
 */
#include "platform/services/LocalCrashReports.h"

#include "engine/base/Files.h"
#include "platform/services/CrashHandler.h"
#include "platform/services/LocalConsent.h"
#include "platform/services/ServicesFolder.h"

#include <algorithm>
#include <chrono>

namespace Engine {
namespace {

std::filesystem::path Folder() { return ServicesFolder() / "crashes"; }

/// Named by the time, so that names are in the order of the reports.
void WriteReport(const std::string& text) {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    const auto time = std::chrono::duration_cast<std::chrono::microseconds>(now).count();
    TryWriteFile(Folder() / (std::to_string(time) + ".txt"), text);

    std::error_code ignored;
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(Folder(), ignored))
        files.push_back(entry.path());
    // Names are compared as text, which follows the time only while the numbers are equally long.
    // Microseconds since 1970 have 16 digits until the year 2286.
    std::ranges::sort(files);
    // Adding on the left avoids a subtraction that would wrap around with fewer than ten files.
    // With 12 files, i takes 0 and 1, and the two oldest go.
    for (size_t i = 0; i + LocalCrashReports::kMaxFiles < files.size(); ++i)
        std::filesystem::remove(files[i], ignored);
}

} // namespace

void LocalCrashReports::Log(const std::string& line) { CrashHandler::AddLine(line); }

void LocalCrashReports::SetCustomKey(const std::string& key, const std::string& value) {
    std::lock_guard lock(_mutex);
    _keys[key] = value;
    CrashHandler::SetContext(KeyLines());
}

// The caller must hold _mutex. It is not recursive, so it must not be locked again here.
std::string LocalCrashReports::KeyLines() const {
    std::string lines;
    for (const auto& [key, value] : _keys)
        lines += key + " = " + value + "\n";
    return lines;
}

void LocalCrashReports::SetUserId(const std::string& userId) { SetCustomKey("user", userId); }

void LocalCrashReports::RecordException(const std::string& type, const std::string& message,
                                        const std::string& stackTrace) {
    std::lock_guard lock(_mutex);
    const std::string error = type + ": " + message + "\n" + stackTrace + "\n";
    // Consent is asked first, so an error that was refused is not remembered and can still be
    // reported after the player agrees.
    if (!LocalConsent::Current().crashFiles || !_reported.insert(error).second)
        return;
    WriteReport(error + KeyLines());
}

void LocalCrashReports::DeleteFiles() {
    std::error_code ignored;
    remove_all(Folder(), ignored);
}

void AddHostCrashReports(HostRuntime& runtime) {
    // The note is read before it is removed, and removed whatever the player has answered. Consent
    // decides only about the report: didCrashOnPreviousExecution tells of the crash in either
    // case.
    const auto note = ReadWholeFile(CrashHandler::LastNote());
    std::error_code ignored;
    std::filesystem::remove(CrashHandler::LastNote(), ignored); // it counts for one start
    if (note && LocalConsent::Current().crashFiles)
        WriteReport(*note);

    const auto service = std::make_shared<JavaProxy>();
    service->Method("didCrashOnPreviousExecution", [didCrash = note.has_value()] { return didCrash; });
    runtime.Class("com.google.firebase.crashlytics.FirebaseCrashlytics").Statics().Method("getInstance", [service] {
        return JavaObjectPtr(service);
    });
}

} // namespace Engine
