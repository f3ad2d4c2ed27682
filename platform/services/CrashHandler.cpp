/*
 * Writes a note when a fatal signal arrives, using only what was prepared beforehand. `Install`
 * puts a note of the former run aside, opens a fresh file and registers the handler. `AddLine` and
 * `SetContext` fill fixed buffers while the program runs, and `OnSignal` writes them through the
 * open descriptor. A run without a crash leaves the file empty, which is why only a file with
 * content is put aside.
 */
#include "platform/services/CrashHandler.h"

#include "platform/services/LocalConsent.h"
#include "platform/services/ServicesFolder.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <csignal>
#include <cstring>
#include <execinfo.h>
#include <fcntl.h>
#include <mutex>
#include <unistd.h>

namespace Engine {
namespace {

// The handler may neither allocate nor wait, so all it needs lies ready here.
constexpr size_t kLines = 64;
constexpr size_t kLineLength = 200;
// A ring: a new line overwrites the oldest once all slots are full. The extra character is for the
// terminator.
std::array<std::array<char, kLineLength + 1>, kLines> lines;
std::atomic<size_t> lineCount = 0;
std::array<char, 4096> context;
std::atomic<int> note = -1;
std::atomic<bool> isDetailed = false;
alignas(16) std::array<char, 64 * 1024> stack;

void WriteText(const char* text) { [[maybe_unused]] const ssize_t written = write(note, text, std::strlen(text)); }

const char* NameOf(int signal) {
    switch (signal) {
    case SIGSEGV:
        return "SIGSEGV";
    case SIGBUS:
        return "SIGBUS";
    case SIGFPE:
        return "SIGFPE";
    case SIGILL:
        return "SIGILL";
    default:
        return "SIGABRT";
    }
}

void OnSignal(int signal) {
    WriteText(NameOf(signal));
    WriteText("\n");
    if (isDetailed) {
        std::array<void*, 64> frames;
        backtrace_symbols_fd(frames.data(), backtrace(frames.data(), frames.size()), note);
        WriteText(context.data());
        const size_t end = lineCount;
        // Oldest first. After 70 lines `i` runs from 6 to 69, thus through slots 6 to 63 and then
        // 0 to 5; after 10 lines it starts at 0.
        for (size_t i = end - std::min(end, kLines); i < end; ++i) {
            WriteText(lines[i % kLines].data());
            WriteText("\n");
        }
    }
    // The signal is blocked while its handler runs, so this one is delivered when the handler
    // returns.
    raise(signal); // the usual end now: the handler was for one time
}

} // namespace

void CrashHandler::Install() {
    std::error_code error;
    create_directories(ServicesFolder(), error);
    const auto file = ServicesFolder() / "crash";
    if (const auto size = file_size(file, error); !error && size > 0)
        rename(file, LastNote(), error);
    // Opening empties the file, so the former note must have been moved by now. Child processes
    // don't inherit the descriptor across exec.
    note = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (note < 0)
        return;
    SetDetailed(LocalConsent::Current().crashFiles);

    std::array<void*, 1> frame;
    backtrace(frame.data(), frame.size()); // the first call loads a library
    // After a stack overflow the thread's own stack has no room for a handler, so it runs on this
    // one. The setting counts for the calling thread.
    const stack_t own{.ss_sp = stack.data(), .ss_flags = 0, .ss_size = stack.size()};
    sigaltstack(&own, nullptr);
    struct sigaction action = {};
    action.sa_handler = OnSignal;
    action.sa_flags = SA_ONSTACK | static_cast<int>(SA_RESETHAND);
    for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT})
        sigaction(signal, &action, nullptr);
}

void CrashHandler::SetDetailed(bool isSo) { isDetailed = isSo; }

void CrashHandler::AddLine(std::string_view line) {
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    auto& slot = lines[lineCount % kLines];
    // `copy` returns how many characters it took, at most 200, and the terminator goes right
    // behind them.
    slot[line.copy(slot.data(), kLineLength)] = '\0';
    ++lineCount;
}

void CrashHandler::SetContext(std::string_view text) { context[text.copy(context.data(), context.size() - 1)] = '\0'; }

std::filesystem::path CrashHandler::LastNote() { return ServicesFolder() / "last_crash"; }

} // namespace Engine
