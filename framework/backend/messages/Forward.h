#pragma once

// The generated classes are costly to include. Headers name them; only sources include their ".pb.h".

#include "framework/Forward.h"

#include <memory>

namespace google::protobuf {
class Any;
class Descriptor;
class Empty;
class Message;
class Timestamp;
} // namespace google::protobuf

namespace br::rpc::cindral {
class BasicRequestContext;
class Json;
class RequestContext;
} // namespace br::rpc::cindral

namespace Brindle::GRPC {

using google::protobuf::Any;
using google::protobuf::Empty;
using google::protobuf::Message;
/// Can be handed on without knowing what an `Any` is. May be none.
using AnyPtr = std::shared_ptr<const Any>;

} // namespace Brindle::GRPC
