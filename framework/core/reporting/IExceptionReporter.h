#pragma once

#include "framework/Forward.h"

#include "engine/base/Object.h"

#include <exception>

namespace Brindle::Logging {

/// Reports errors to the makers of the program.
class IExceptionReporter {
public:
    virtual ~IExceptionReporter() = default;

    /// Whether logged errors are reported.
    virtual bool ErrorLogActive() const = 0;
    virtual void SetErrorLogActive(bool isActive) = 0;
    /// Whether exceptions that nobody handled are reported.
    virtual bool ExceptionLogActive() const = 0;
    virtual void SetExceptionLogActive(bool isActive) = 0;

    virtual void ReportHandledException(const std::exception_ptr& e) = 0;
};

class EmptyExceptionReporter : public Object, public IExceptionReporter {
public:
    bool ErrorLogActive() const override { return _errorLogActive; }
    void SetErrorLogActive(bool isActive) override { _errorLogActive = isActive; }
    bool ExceptionLogActive() const override { return _exceptionLogActive; }
    void SetExceptionLogActive(bool isActive) override { _exceptionLogActive = isActive; }
    void ReportHandledException(const std::exception_ptr&) override {}

private:
    bool _errorLogActive = false;
    bool _exceptionLogActive = false;
};

} // namespace Brindle::Logging
