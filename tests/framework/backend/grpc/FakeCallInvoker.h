/*
 * Keeps every started call in a list until a test takes it out and ends it by hand. Start stores
 * the request as bytes and returns a task bound to the entry's completion; Take hands the entry
 * over, and Answer or Fail then finishes that task.
 */
#pragma once

// Stands where the channel would; calls wait until the test ends them:
//
//     const auto call = backend.Take("Ping");
//     EXPECT_EQ(call->RequestAs<Ping::Request>().context().user_id(), 1);
//     call->Fail(StatusCode::Unavailable);

#include "framework/backend/grpc/CallInvoker.h"

#include <google/protobuf/message.h>

#include <list>

namespace Tests {

class FakeCallInvoker : public Engine::Object, public Brindle::GRPC::CallInvoker {
public:
    struct Waiting {
        Brindle::GRPC::Call call;
        std::string request;
        Engine::TaskCompletion<> completion;

        // Parses a new message from the stored bytes on each call, so Request must be the type
        // that the client sent.
        template <class Request>
        Request RequestAs() const {
            Request parsed;
            parsed.ParseFromString(request);
            return parsed;
        }
        bool IsCancelled() const { return call.Options.Cancellation.IsCancelled(); }

        // Delivers one response without ending the call. The copy is created from the call's
        // ResponseType, so the given message must be of that same type.
        void Stream(const google::protobuf::Message& response) const {
            const std::unique_ptr<google::protobuf::Message> copy(call.ResponseType->New());
            copy->CopyFrom(response);
            call.OnResponse(*copy);
        }
        void Answer(const google::protobuf::Message& response) const {
            // The response goes out before the task completes, so whoever awaits the task finds it
            // already delivered.
            Stream(response);
            completion.TrySetResult();
        }
        void Answer() const { Answer(*call.ResponseType); }
        void Fail(const Brindle::GRPC::RpcException& failure) const {
            completion.TrySetException(std::make_exception_ptr(failure));
        }
        void Fail(Brindle::GRPC::StatusCode code) const { Fail({code, "as the test says"}); }
    };

    Engine::Task<> Start(Brindle::GRPC::Call call) override {
        // Turned into bytes before the call is moved away, so tests don't depend on how long the
        // request lives. A call without a request is kept as an empty string.
        const std::string request = call.Request ? call.Request->SerializeAsString() : "";
        return _waiting.emplace_back(new Waiting{std::move(call), request, {}})->completion.GetTask();
    }

    // Counts only the calls that are still waiting; those already taken are no longer included.
    int Count(const std::string& method) const {
        return static_cast<int>(std::ranges::count(_waiting, method, &MethodOf));
    }

    /// The oldest that is not taken yet.
    std::shared_ptr<Waiting> Take(const std::string& method) {
        const auto found = std::ranges::find(_waiting, method, &MethodOf);
        if (found == _waiting.end())
            throw Engine::InvalidOperationException("Nobody has called " + method);
        const auto waiting = *found;
        _waiting.erase(found);
        return waiting;
    }

    /// The calls never end.
    void Clear() { _waiting.clear(); }

private:
    static const std::string& MethodOf(const std::shared_ptr<Waiting>& waiting) { return waiting->call.Method; }

    std::list<std::shared_ptr<Waiting>> _waiting;
};

} // namespace Tests
