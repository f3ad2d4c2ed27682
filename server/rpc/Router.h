#pragma once

// Leads each call to the function that answers it:
//
//     Inbox::Messages::Response GetMessages(Backend& backend, const Caller& caller,
//                                           const Inbox::Messages::Request& request);
//     router.Add("/lexmoor.rpc.InboxService/GetMessages", GetMessages);
//
// Unless the method is added with another `Access`, the function runs only for a caller who is logged in, and whose
// id, session and token are those in the request's context and its "user_id". It answers or raises a `Refusal`.

#include "server/Backend.h"
#include "server/rpc/Refusal.h"

#include <google/protobuf/message.h>

#include <functional>
#include <map>

namespace Server {

enum class Access {
    User,
    /// A user whose request may be about somebody else.
    AboutOthers,
    Anybody,
    Operator
};

struct Caller {
    /// 0 unless the method is for users.
    std::uint64_t UserId = 0;
    std::uint64_t SessionId = 0;
    /// Of the token that the user logged in with: it stands for the device.
    std::string TokenHash;
    std::shared_ptr<IStream> Stream;
};

class Router : public ICallHandler {
public:
    explicit Router(Backend& backend) : _backend(backend) {}

    /// A function without a result keeps the caller's stream open.
    template <class Request, class Response>
    void Add(const std::string& path, Response (*answer)(Backend&, const Caller&, const Request&),
             Access access = Access::User) {
        _methods[path] = {&Request::default_instance(), access,
                          [answer, this](const Caller& caller, const Message& request) -> std::unique_ptr<Message> {
                              if constexpr (std::is_void_v<Response>)
                                  return answer(_backend, caller, static_cast<const Request&>(request)), nullptr;
                              else
                                  return std::make_unique<Response>(
                                      answer(_backend, caller, static_cast<const Request&>(request)));
                          }};
    }

    size_t Admit(const Call& call) override;
    void Handle(const Call& call) override;

private:
    using Message = google::protobuf::Message;

    struct Method {
        const Message* RequestKind;
        Server::Access Access;
        std::function<std::unique_ptr<Message>(const Caller&, const Message&)> Answer;
    };

    /// Does a part of the work on a call; what it raises becomes an ending.
    static Ending Try(const Call& call, const std::function<void()>& work);
    void SendLater(std::function<void()> send, const Fault& fault);
    /// None when the stream stays open.
    std::optional<std::string> Answer(const Call& call, Fault& fault);
    /// Refuses whoever may not make such a call.
    Caller CallerOf(const Call& call, Access access) const;

    Backend& _backend;
    std::map<std::string, Method> _methods;
};

} // namespace Server
