#include "server/rpc/Router.h"

#include "server/base/Basics.h"
#include "server/rpc/OddAnswers.h"
#include "server/services/Services.h"

#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/util/json_util.h>
#include <google/protobuf/wire_format_lite.h>

namespace Server {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

/// Of a caller without a login.
constexpr size_t kLargestOpenRequest = 1 << 20;
/// In one request: the smallest take forty times their size once they are parsed.
constexpr int kMostFields = 500'000;

/// Whether there is room for all fields of a message of this kind, and of those within it.
bool HasRoom(const google::protobuf::Descriptor& kind, google::protobuf::io::CodedInputStream& bytes, int& room) {
    using Wire = google::protobuf::internal::WireFormatLite;
    while (const std::uint32_t tag = bytes.ReadTag()) {
        if (--room < 0)
            return false;
        const FieldDescriptor* field = kind.FindFieldByNumber(Wire::GetTagFieldNumber(tag));
        int size = 0;
        if (!field || !field->message_type() || Wire::GetTagWireType(tag) != Wire::WIRETYPE_LENGTH_DELIMITED) {
            if (!Wire::SkipField(&bytes, tag))
                return false;
        } else if (!bytes.ReadVarintSizeAsInt(&size)) {
            return false;
        } else {
            const auto [limit, depth] = bytes.IncrementRecursionDepthAndPushLimit(size);
            if (depth < 0 || !HasRoom(*field->message_type(), bytes, room) ||
                !bytes.DecrementRecursionDepthAndPopLimit(limit))
                return false;
        }
    }
    return true;
}

bool Parse(const std::string& bytes, Message& message) {
    google::protobuf::io::CodedInputStream stream(reinterpret_cast<const std::uint8_t*>(bytes.data()),
                                                  static_cast<int>(bytes.size()));
    int room = kMostFields;
    return HasRoom(*message.GetDescriptor(), stream, room) && message.ParseFromString(bytes);
}

/// Whether nobody but the caller is named. A request about others may name them outside its context.
bool NamesOnly(const Message& message, const Call& call, const std::string& tokenHash, bool isAboutOthers = false) {
    const auto* reflection = message.GetReflection();
    const auto field = [&](const char* name) { return message.GetDescriptor()->FindFieldByName(name); };

    const auto* user = isAboutOthers ? nullptr : field("user_id");
    if (user && reflection->GetUInt64(message, user) != call.UserId)
        return false;
    if (const auto* session = field("session_id"); session && reflection->GetUInt64(message, session) != call.SessionId)
        return false;
    if (const auto* token = field("security_token"); token && Hash(reflection->GetString(message, token)) != tokenHash)
        return false;
    for (const auto* context : {field("context"), field("request_context")})
        if (context && !NamesOnly(reflection->GetMessage(message, context), call, tokenHash))
            return false;
    return true;
}

void Spoil(Message& answer, const Fault& fault) {
    if (!fault.Answer.empty()) {
        const std::unique_ptr<Message> addition(answer.New());
        if (const auto status = google::protobuf::util::JsonStringToMessage(fault.Answer, addition.get()); !status.ok())
            throw std::runtime_error("The fault's answer doesn't fit: " + status.ToString());
        answer.MergeFrom(*addition);
    }
    if (const FieldDescriptor* field = answer.GetDescriptor()->FindFieldByName(fault.Without))
        answer.GetReflection()->ClearField(&answer, field);
    if (fault.Odd > 0)
        MakeOdd(answer, fault.Odd);
}

} // namespace

size_t Router::Admit(const Call& call) {
    const auto method = _methods.find(call.Path);
    if (method == _methods.end()) {
        call.Stream->End({Status::Unimplemented, "There is no such method."});
        return 0;
    }
    const Ending ending = Try(call, [&] {
        const Database::Transaction transaction(_backend.Store);
        CallerOf(call, method->second.Access);
    });
    if (ending.Code != Status::Ok)
        call.Stream->End(ending);
    return method->second.Access == Access::Anybody ? kLargestOpenRequest : kLargestRequest;
}

void Router::Handle(const Call& call) {
    Fault fault;
    std::optional<std::string> answer;
    Ending ending = Try(call, [&] { answer = Answer(call, fault); });
    if (ending.Code == Status::Ok && !answer)
        return;
    if (fault.Drop) {
        answer.reset();
        ending = {Status::Unavailable, "The answer got lost."};
    }
    SendLater(
        [stream = call.Stream, answer = std::move(answer), ending] {
            if (answer)
                stream->Write(*answer);
            stream->End(ending);
        },
        fault);
}

void Router::SendLater(std::function<void()> send, const Fault& fault) {
    constexpr double kHeld = 0.02; // until the next look
    _backend.Worker.Post(
        [this, send = std::move(send), fault] {
            if (fault.IsHeld && _backend.Faults.Holds(fault.Method))
                SendLater(send, fault);
            else
                send();
        },
        fault.IsHeld ? kHeld : fault.Delay);
}

Ending Router::Try(const Call& call, const std::function<void()>& work) {
    try {
        work();
        return {};
    } catch (const Refusal& refusal) {
        return refusal.GetEnding();
    } catch (const StoreUnavailable& error) {
        // The game then plays on without the server, and sends everything again.
        Report(call.Path + ": " + error.what());
        return {Status::Unavailable, "The server's store has failed."};
    } catch (const std::exception& error) {
        Report(call.Path + ": " + error.what());
        return {Status::Internal, "The server has failed."};
    }
}

std::optional<std::string> Router::Answer(const Call& call, Fault& fault) {
    Database::Transaction transaction(_backend.Store);
    fault = _backend.Faults.Take(call.Path.substr(call.Path.rfind('/') + 1));
    if (!fault.Error.empty())
        throw Refusal::FromJson(fault.Error);

    const Method& method = _methods.at(call.Path);
    const Caller caller = CallerOf(call, method.Access);
    const std::unique_ptr<Message> request(method.RequestKind->New());
    Require(Parse(call.Request, *request), "The request is malformed, or holds too much.");
    if (caller.UserId != 0 && !NamesOnly(*request, call, caller.TokenHash, method.Access == Access::AboutOthers))
        throw Refusal::SessionLost();
    if (!fault.PushName.empty() && caller.UserId != 0)
        AddPush(_backend, caller.UserId, fault.PushName, fault.PushData);

    const std::unique_ptr<Message> answer = method.Answer(caller, *request);
    if (answer)
        Spoil(*answer, fault);
    transaction.Commit();
    return answer ? std::optional(answer->SerializeAsString()) : std::nullopt;
}

Caller Router::CallerOf(const Call& call, Access access) const {
    if (access == Access::Operator && !MatchesBearer(call.Authorization, _backend.Settings.OperatorToken))
        throw Refusal::AccessRestricted();
    if (access != Access::User && access != Access::AboutOthers)
        return {0, 0, "", call.Stream};

    const auto session = _backend.Store.Find("SELECT token_hash FROM sessions WHERE user_id = ? AND id = ?",
                                             call.UserId, call.SessionId);
    if (!session)
        throw Refusal::SessionLost();
    return {call.UserId, call.SessionId, session->Text(0), call.Stream};
}

} // namespace Server
