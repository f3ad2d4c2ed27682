/*
 * Keeps the player's two answers as one line of text in a file, and that text is also the id by
 * which they can be restored. Answer, Restore and Reset all pass through Keep, which stores the
 * text and then puts it into effect. Nothing is held in memory: Current and Id read the file at
 * each call.
 */
#include "platform/services/LocalConsent.h"

#include "framework/core/utils/RandomUtils.h"

#include "engine/base/Files.h"
#include "platform/services/CrashHandler.h"
#include "platform/services/LocalAnalytics.h"
#include "platform/services/LocalCrashReports.h"
#include "platform/services/ServicesFolder.h"

#include <algorithm>

namespace Engine {
namespace {

/// 32 hexadecimal digits of chance, then 0 or 1 for each answer.
constexpr size_t kRandomDigits = 32;

std::filesystem::path File() { return ServicesFolder() / "consent"; }

// The size is tested first, so the substrings exist, and Current may index both answers. An id
// ending in "10" allows the usage log and refuses crash files.
bool IsId(const std::string& id) {
    const auto isDigit = [](char c) { return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'f'); };
    const auto isAnswer = [](char c) { return c == '0' || c == '1'; };
    return id.size() == kRandomDigits + 2 && std::ranges::all_of(id.substr(0, kRandomDigits), isDigit) &&
           std::ranges::all_of(id.substr(kRandomDigits), isAnswer);
}

// The answers are read back from the file, so what takes effect is what was stored. The empty id
// from Reset is not valid and counts as two refusals, which deletes both logs.
void Keep(const std::string& id) {
    TryWriteFile(File(), id);
    const LocalConsent::Answers answers = LocalConsent::Current();
    if (!answers.usageLog)
        LocalAnalytics::DeleteLog();
    if (!answers.crashFiles)
        LocalCrashReports::DeleteFiles();
    CrashHandler::SetDetailed(answers.crashFiles);
}

} // namespace

LocalConsent::Answers LocalConsent::Current() {
    const std::string id = Id();
    return id.empty() ? Answers{} : Answers{id[kRandomDigits] == '1', id[kRandomDigits + 1] == '1'};
}

void LocalConsent::Answer(Answers answers) {
    // The format "N" has no hyphens, which IsId would reject.
    Keep(Brindle::RandomUtils::GetUuid("N") + (answers.usageLog ? "1" : "0") + (answers.crashFiles ? "1" : "0"));
}

std::string LocalConsent::Id() {
    const std::string id = ReadWholeFile(File()).value_or("");
    return IsId(id) ? id : "";
}

bool LocalConsent::Restore(const std::string& id) {
    if (!IsId(id))
        return false;
    Keep(id);
    return true;
}

void LocalConsent::Reset() { Keep({}); }

} // namespace Engine
