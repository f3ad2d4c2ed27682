#pragma once

// The record by which services report a failure without throwing. No record, or an empty one, means success.

#include "framework/Forward.h"

#include "engine/base/Exception.h"

#include <any>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace Brindle::ErrorHandling {

class Error;
using ErrorPtr = std::shared_ptr<Error>;

/// Receives the outcome of an operation: none on success.
using ErrorDelegate = std::function<void(const ErrorPtr& err)>;

class Error {
public:
    static constexpr char Separator = ':';

    Error() = default;
    explicit Error(std::string msg) : Msg(std::move(msg)) {}
    explicit Error(std::int32_t code, std::string msg = {}, std::string detail = {}, std::any context = {},
                   std::string source = {});

    static ErrorPtr FromContext(std::any context, std::string source = {});

    /// The record an `IErrorProvider` carries; none for a cancellation, which is no error; else a new record.
    static ErrorPtr FromException(const std::exception_ptr& e);

    /// For logs.
    std::string Msg;
    std::string Detail;
    /// For the player.
    std::string ClientMsg;
    /// The localisation key of `ClientMsg`.
    std::string ClientLocalize;
    /// 0 means no code.
    std::int32_t Code = 0;
    /// What the error is about: the platform's error message after a failed backend call.
    std::any Context;
    std::string Source;

    bool HasError() const { return Code != 0 || !Msg.empty() || Context.has_value(); }
    static bool IsNullOrEmpty(const ErrorPtr& err) { return !err || !err->HasError(); }

    /// Empties what makes it an error; the texts for the player and the source stay.
    void Clear();

    std::string ToString() const;
};

/// Anything that can hand out an error record.
class IErrorProvider {
public:
    virtual ~IErrorProvider() = default;
    virtual const ErrorPtr& Error() const = 0;
};

/// Wraps a record when a failure has to be thrown after all.
class ErrorException : public Exception, public IErrorProvider {
public:
    explicit ErrorException(ErrorPtr error, std::exception_ptr inner = nullptr);

    const ErrorPtr& Error() const override { return _error; }

private:
    ErrorPtr _error;
};

} // namespace Brindle::ErrorHandling

namespace Brindle {
using ErrorHandling::Error;
using ErrorHandling::ErrorDelegate;
using ErrorHandling::ErrorException;
using ErrorHandling::ErrorPtr;
} // namespace Brindle
