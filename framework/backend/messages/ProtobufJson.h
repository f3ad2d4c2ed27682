#pragma once

// Messages as JSON text, without the fields that hold their defaults.

#include "framework/backend/messages/Forward.h"

#include <string>

namespace Brindle::GRPC {

class ProtobufJson {
public:
    /// An `Any` can only hold registered types. With a type come all messages of its schema and of what that imports.
    /// The platform's errors, packets, cross-promotions and users are there from the start.
    static void Register(const google::protobuf::Descriptor& type);

    // `Format` and `Parse` raise an `InvalidDataException`.
    static std::string Format(const Message& message);
    static void Parse(const std::string& json, Message& message);
    static bool TryParse(const std::string& json, Message& message);

    /// For logs; never fails.
    static std::string ToDiagnosticString(const Message& message);
};

} // namespace Brindle::GRPC
