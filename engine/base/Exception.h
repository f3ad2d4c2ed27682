#pragma once

// Errors raised for programming mistakes and broken input. Expected failures travel as values instead.
// Every exception keeps the error it was raised for (if any) and where it was raised.

#include <exception>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Exception : public std::runtime_error {
public:
    explicit Exception(const std::string& message, std::exception_ptr inner = nullptr);

    const std::exception_ptr& Inner() const { return _inner; }

    /// One line per frame, made when asked for.
    std::string StackTrace() const;

private:
    std::exception_ptr _inner;
    std::vector<void*> _frames;
};

/// Declares a kind of error that adds nothing but its type.
#define ENGINE_EXCEPTION(Name, Base)                                                                                   \
    class Name : public Base {                                                                                         \
    public:                                                                                                            \
        using Base::Base;                                                                                              \
    }

ENGINE_EXCEPTION(ArgumentException, Exception);
ENGINE_EXCEPTION(ArgumentOutOfRangeException, ArgumentException);
ENGINE_EXCEPTION(InvalidOperationException, Exception);
ENGINE_EXCEPTION(ObjectDisposedException, InvalidOperationException);
ENGINE_EXCEPTION(InvalidCastException, Exception);
ENGINE_EXCEPTION(FormatException, Exception);
ENGINE_EXCEPTION(OverflowException, Exception);
ENGINE_EXCEPTION(KeyNotFoundException, Exception);
ENGINE_EXCEPTION(NotSupportedException, Exception);
ENGINE_EXCEPTION(NotImplementedException, Exception);
ENGINE_EXCEPTION(MissingMemberException, Exception);
ENGINE_EXCEPTION(IoException, Exception);
ENGINE_EXCEPTION(FileNotFoundException, IoException);
ENGINE_EXCEPTION(InvalidDataException, Exception);
ENGINE_EXCEPTION(SerializationException, Exception);
ENGINE_EXCEPTION(JsonException, SerializationException);
ENGINE_EXCEPTION(TaskCancelledException, Exception);

/// An argument that must be given is absent.
class ArgumentNullException : public ArgumentException {
public:
    explicit ArgumentNullException(const std::string& parameter);
};

/// Errors of several handlers, in the order they were caught.
class AggregateException : public Exception {
public:
    explicit AggregateException(std::vector<std::exception_ptr> errors);

    const std::vector<std::exception_ptr>& Errors() const { return _errors; }

private:
    std::vector<std::exception_ptr> _errors;
};

/// Collects the errors of a walk in which one failure must not stop the rest.
class ErrorCollector {
public:
    /// Runs `action`; an error is kept and the walk goes on.
    template <class Action>
    void Try(Action&& action) {
        try {
            action();
        } catch (...) {
            _errors.push_back(std::current_exception());
        }
    }

    bool IsEmpty() const { return _errors.empty(); }
    const std::vector<std::exception_ptr>& Errors() const { return _errors; }

    /// Raises one `AggregateException` when anything was caught.
    void RaiseAll();

    /// Raises the first error unchanged when anything was caught; the further ones are written to the console.
    void RaiseFirst() const;

private:
    std::vector<std::exception_ptr> _errors;
};

/// The error's own text; also for errors that are not `std::exception`s.
std::string MessageOf(const std::exception_ptr& error);

/// The error's type as the system names it ("InvalidOperationException").
std::string ShortTypeNameOf(const std::exception_ptr& error);

} // namespace Engine
