/*
 * Reads faults from a JSON file and hands them out by method name. `Take` and `Holds` first look
 * whether the file changed, so an edit takes effect at the next request without a restart. What is
 * left of the counts is kept only in `_faults`, which a new reading replaces.
 */
#include "server/Faults.h"

#include "server/base/Basics.h"

#include <nlohmann/json.hpp>

namespace Server {
namespace {

Fault ReadFault(const nlohmann::json& entry) {
    Fault fault;
    fault.Method = entry.at("method");
    if (entry.contains("times"))
        fault.Times = entry["times"].get<int>();
    fault.Delay = std::clamp(entry.value("delay", 0.0), 0.0, 3600.0);
    fault.IsHeld = entry.value("held", false);
    fault.Status = entry.value("status", 0);
    fault.Drop = entry.value("drop", false);
    fault.Rate = entry.value("rate", size_t{0});
    fault.Cut = entry.value("cut", size_t{0});
    fault.Without = entry.value("without", "");
    fault.Odd = std::max(entry.value("odd", 0), 0);
    if (entry.contains("error"))
        fault.Error = entry["error"].dump();
    if (entry.contains("answer"))
        fault.Answer = entry["answer"].dump();
    if (entry.contains("push")) {
        fault.PushName = entry["push"].at("name");
        fault.PushData = entry["push"].value("data", nlohmann::json::object()).dump();
    }
    return fault;
}

} // namespace

Fault Faults::Take(const std::string& method) {
    ReadWhenChanged();
    for (Fault& fault : _faults) {
        // No `Times` reads as 1 and is not counted down, so such an entry never runs out. With 2,
        // two calls get the fault; then the entry is passed over, and a later one for the same
        // method may serve.
        if (fault.Method != method || fault.Times.value_or(1) <= 0)
            continue;
        if (fault.Times)
            --*fault.Times;
        return fault;
    }
    return {};
}

// Ignores `Times` and uses nothing up, so an entry goes on holding after `Take` has spent it.
bool Faults::Holds(const std::string& method) {
    ReadWhenChanged();
    return std::ranges::any_of(_faults, [&](const Fault& fault) { return fault.IsHeld && fault.Method == method; });
}

void Faults::ReadWhenChanged() {
    std::error_code missing;
    const auto written = std::filesystem::last_write_time(_file, missing);
    const std::string text = ReadFile(_file).value_or("[]");
    // The time catches a rewrite with the same text; the text catches an edit that leaves the time
    // the same. A missing file reads as an empty list.
    if (written == _written && text == _text)
        return;
    // Noted before parsing, so a broken file is reported once and not at every request.
    _written = written;
    _text = text;
    _faults.clear();
    try {
        for (const auto& entry : nlohmann::json::parse(text))
            _faults.push_back(ReadFault(entry));
    } catch (const nlohmann::json::exception& error) {
        Report(_file.string() + ": " + error.what());
    }
}

} // namespace Server
