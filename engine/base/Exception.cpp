/*
 * Gives exceptions a call stack, and gathers several errors into one. The constructor stores bare
 * addresses only; finding and demangling the function names waits until `StackTrace` is asked for.
 * The free functions at the end describe any `exception_ptr`, also of foreign types, by throwing
 * it again and catching it on the spot.
 */
#include "engine/base/Exception.h"

#include "engine/base/Console.h"
#include "engine/base/TypeName.h"

#include <algorithm>
#include <cstdlib>
#include <cxxabi.h>
#include <execinfo.h>

namespace Engine {
namespace {

// Deeper stacks lose their outermost callers.
constexpr int kMaxFrames = 32;
// The first frame is the constructor of `Exception` itself.
constexpr int kOwnFrames = 1;

/// "path(mangled+0x12) [0x...]" as the function's readable name; without one, the line as it is.
std::string Readable(const std::string& line) {
    // "game(_Z3Foov+0x12)" gives "Foo()". In "game(+0x12)" nothing stands between the two signs,
    // so the line stays as it is, as it does for names that can't be demangled, like "main".
    const size_t begin = line.find('('), end = line.find('+', begin);
    if (begin == std::string::npos || end == std::string::npos || end == begin + 1)
        return line;
    int status = 0;
    char* name = abi::__cxa_demangle(line.substr(begin + 1, end - begin - 1).c_str(), nullptr, nullptr, &status);
    const std::string text = status == 0 ? name : line;
    std::free(name);
    return text;
}

/// A step of the C++ library between two of the program's: it tells nothing.
bool IsOfTheLibrary(std::string_view line) {
    // Mangled names in `std`: free functions, members, const members and those for rvalues. The
    // parenthesis ties the match to the start of the name, so the program's functions that merely
    // take `std` types stay in the trace.
    constexpr std::string_view kMangledStarts[] = {"(_ZSt", "(_ZNSt", "(_ZNKSt", "(_ZNOSt"};
    return std::ranges::any_of(kMangledStarts, [&](auto start) { return line.find(start) != line.npos; });
}

std::string DescribeAll(const std::vector<std::exception_ptr>& errors) {
    std::string text = "One or more errors occurred.";
    for (const auto& error : errors)
        text += " (" + MessageOf(error) + ")";
    return text;
}

} // namespace

Exception::Exception(const std::string& message, std::exception_ptr inner)
    : std::runtime_error(message), _inner(std::move(inner)), _frames(kMaxFrames) {
    // Cuts the list from its full room down to the frames that were found.
    _frames.resize(static_cast<size_t>(backtrace(_frames.data(), kMaxFrames)));
}

std::string Exception::StackTrace() const {
    char** lines = backtrace_symbols(_frames.data(), static_cast<int>(_frames.size()));
    std::string text;
    // Without memory `lines` is null, and the trace is empty.
    for (size_t i = kOwnFrames; lines && i < _frames.size(); ++i)
        if (!IsOfTheLibrary(lines[i]))
            text.append("  at ").append(Readable(lines[i])).append("\n");
    // The texts lie in the same block as the array, so this one call frees them all.
    std::free(lines);
    return text;
}

ArgumentNullException::ArgumentNullException(const std::string& parameter)
    : ArgumentException("Value cannot be null. (Parameter '" + parameter + "')") {}

// The base is built first, so the errors are described before they are moved away.
AggregateException::AggregateException(std::vector<std::exception_ptr> errors)
    : Exception(DescribeAll(errors)), _errors(std::move(errors)) {}

void ErrorCollector::RaiseAll() {
    // Moving leaves the collector empty: a second call raises nothing.
    if (!_errors.empty())
        throw AggregateException(std::move(_errors));
}

void ErrorCollector::RaiseFirst() const {
    if (_errors.empty())
        return;
    // Only one error can be thrown, so the others go to the console first and are not lost.
    std::for_each(_errors.begin() + 1, _errors.end(), [](const auto& error) { Console::WriteException(error); });
    std::rethrow_exception(_errors.front());
}

std::string MessageOf(const std::exception_ptr& error) {
    if (!error)
        return {};
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        return e.what();
    } catch (...) {
        return "Unknown error";
    }
}

std::string ShortTypeNameOf(const std::exception_ptr& error) {
    if (!error)
        return {};
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& e) {
        // `typeid` on the reference gives the type that was really thrown, not `std::exception`.
        return ShortTypeName(typeid(e));
    } catch (...) {
        return "UnknownError";
    }
}

} // namespace Engine
