/*
 * Prints each line to stderr unless it is filtered out, then hands it to all listeners on the
 * writing thread. The listeners stand in a map that is replaced as a whole under the mutex, never
 * altered in place. They are called without the mutex, since one that wrote a line itself would
 * otherwise deadlock. Exceptions are turned into lines of the same kind of path, with their type,
 * message and stack.
 */
#include "engine/base/Console.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <map>
#include <memory>
#include <mutex>

namespace Engine {
namespace {

using Listeners = std::map<int, Console::Listener>;

std::mutex mutex;
std::atomic<bool> quiet = false;
std::atomic<bool (*)(std::string_view)> hidden = nullptr;

// Never destroyed, so that lines written while the program exits still find a list.
std::shared_ptr<const Listeners>& Current() {
    static auto& listeners = *new std::shared_ptr<const Listeners>(std::make_shared<Listeners>());
    return listeners;
}

std::shared_ptr<const Listeners> Snapshot() {
    std::lock_guard lock(mutex);
    return Current();
}

// `change` runs with the mutex held, so it must not write to the console or listen: both would
// lock it again.
void Change(const std::function<void(Listeners&)>& change) {
    std::lock_guard lock(mutex);
    auto changed = std::make_shared<Listeners>(*Current());
    change(*changed);
    Current() = std::move(changed);
}

const char* Label(Console::Kind kind) {
    switch (kind) {
    case Console::Kind::Error:
        return "error";
    case Console::Kind::Assert:
        return "assert";
    case Console::Kind::Warning:
        return "warning";
    case Console::Kind::Exception:
        return "exception";
    default:
        return "info";
    }
}

void Print(Console::Kind kind, std::string_view text, std::string_view stackTrace) {
    // The line is built first and goes out in one call, so that lines of several threads don't
    // mix.
    std::string line = std::string("[") + Label(kind) + "] " + std::string(text) + "\n" + std::string(stackTrace);
    std::fwrite(line.data(), 1, line.size(), stderr);
}

} // namespace

void Console::Write(Kind kind, std::string_view text, std::string_view stackTrace, const EngineObject* context) {
    // The second call passes no context, so the name is added once and the recursion ends.
    if (context && !context->LogName().empty())
        return Write(kind, std::string(text) + " (" + std::string(context->LogName()) + ")", stackTrace);
    // Loaded once, so that the test for null and the call see the same function even if `Hide`
    // runs in between.
    const auto isHidden = hidden.load();
    // Quiet holds back `Log` only, while the filter may hide any kind. Neither affects the
    // listeners below.
    if ((!quiet || kind != Kind::Log) && !(isHidden && isHidden(text)))
        Print(kind, text, stackTrace);
    for (const auto& [id, listener] : *Snapshot()) {
        try {
            listener(text, stackTrace, kind);
        } catch (...) {
            // Goes straight to `Print`, because `Write` would call the failing listener again,
            // without end. The other listeners still get their line.
            Print(Kind::Exception, "A console listener failed: " + MessageOf(std::current_exception()), {});
        }
    }
}

void Console::WriteException(const std::exception_ptr& error, const EngineObject* context) {
    try {
        std::rethrow_exception(error);
    } catch (const AggregateException& e) {
        for (const auto& inner : e.Errors())
            WriteException(inner, context);
    } catch (const Exception& e) {
        Write(Kind::Exception, ShortTypeNameOf(error) + ": " + e.what(), e.StackTrace(), context);
    } catch (...) {
        Write(Kind::Exception, ShortTypeNameOf(error) + ": " + MessageOf(error), {}, context);
    }
}

Subscription Console::Listen(Listener listener) {
    static std::atomic<int> lastId = 0;
    // Ids rise and the map is ordered by them, so listeners are called in the order in which they
    // were added.
    const int id = ++lastId;
    Change([&](Listeners& listeners) { listeners.emplace(id, std::move(listener)); });
    return Subscription([id] { Change([id](Listeners& listeners) { listeners.erase(id); }); });
}

void Console::SetQuiet(bool isQuiet) { quiet = isQuiet; }

void Console::Hide(bool (*isHidden)(std::string_view text)) { hidden = isHidden; }

} // namespace Engine
