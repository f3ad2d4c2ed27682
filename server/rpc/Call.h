#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace Server {

/// gRPC's numbers.
enum class Status {
    Ok = 0,
    InvalidArgument = 3,
    PermissionDenied = 7,
    Unimplemented = 12,
    Internal = 13,
    Unavailable = 14,
    Unauthenticated = 16
};

/// How a call ends.
struct Ending {
    Status Code = Status::Ok;
    std::string Message = {};
    /// The trailer "grpc-status-details"; ASCII only.
    std::string Details = {};
};

/// The way back to one caller. What is written after the end, or to a caller who has gone, is dropped.
class IStream {
public:
    virtual ~IStream() = default;

    virtual void Write(std::string message) = 0;
    virtual void End(Ending ending) = 0;
    virtual bool IsOpen() const = 0;
    /// Soon after its end, whoever ended it.
    virtual void WhenClosed(std::function<void()> job) = 0;
};

constexpr int kLargestRequest = 30 << 20;

/// A call as it came in: nothing of it is checked.
struct Call {
    /// "/package.Service/Method"
    std::string Path;
    std::string Request;
    std::uint64_t UserId = 0;
    std::uint64_t SessionId = 0;
    std::string Authorization;
    std::shared_ptr<IStream> Stream;
};

class ICallHandler {
public:
    virtual ~ICallHandler() = default;

    /// The request's largest size. It has not come yet: a caller who may not make the call is sent away before.
    virtual size_t Admit(const Call& call) = 0;
    virtual void Handle(const Call& call) = 0;
};

} // namespace Server
