/*
 * Passes log calls on to the engine's console, with the method called deciding the kind of entry.
 * Messages share the local `Write`, while exceptions take the console's own call for them.
 */
#include "framework/core/logging/DefaultLogger.h"

#include "engine/base/Console.h"

namespace Brindle::Logging {
namespace {

// The console wants an `EngineObject`, so the more general `context` is cast with `As` first.
void Write(Console::Kind kind, std::string_view message, const Object* context) {
    Console::Write(kind, message, {}, As<const EngineObject>(context));
}

} // namespace

void DefaultLogger::Log(std::string_view message, const Object* context) {
    Write(Console::Kind::Log, message, context);
}

void DefaultLogger::LogBreadcrumb(std::string_view message, const Object* context) {
    Write(Console::Kind::Log, message, context);
}

void DefaultLogger::LogWarning(std::string_view message, const Object* context) {
    Write(Console::Kind::Warning, message, context);
}

void DefaultLogger::LogError(std::string_view message, const Object* context) {
    Write(Console::Kind::Error, message, context);
}

// Hands over the exception itself rather than a text made from it.
void DefaultLogger::LogException(const std::exception_ptr& e, const Object* context) {
    Console::WriteException(e, As<const EngineObject>(context));
}

} // namespace Brindle::Logging
