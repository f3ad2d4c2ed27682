#pragma once

// The engine's console: every line the program writes, its uncaught errors included.

#include "engine/base/Event.h"

#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace Engine {

class Console {
public:
    enum class Kind { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

    static void Info(std::string_view text) { Write(Kind::Log, text); }
    static void Warning(std::string_view text) { Write(Kind::Warning, text); }
    static void Error(std::string_view text) { Write(Kind::Error, text); }
    /// Writes the error with its stack trace; an aggregate error gives one line per inner error.
    static void WriteException(const std::exception_ptr& error, const EngineObject* context = nullptr);
    /// The line ends with the name of `context`, when it has one.
    static void Write(Kind kind, std::string_view text, std::string_view stackTrace = {},
                      const EngineObject* context = nullptr);

    using Listener = std::function<void(std::string_view text, std::string_view stackTrace, Kind kind)>;

    /// Called for every line, on the thread that writes it, inside the write.
    [[nodiscard]] static Subscription Listen(Listener listener);

    /// Keeps plain information off the terminal; listeners still get it.
    static void SetQuiet(bool isQuiet);
    /// Keeps the lines off the terminal that `isHidden` chooses; it is called on any thread.
    static void Hide(bool (*isHidden)(std::string_view text));
};

/// Runs a callback from below; its error is written to the console and goes no further.
template <class Action>
void Guard(Action&& action) {
    try {
        action();
    } catch (...) {
        Console::WriteException(std::current_exception());
    }
}

} // namespace Engine
