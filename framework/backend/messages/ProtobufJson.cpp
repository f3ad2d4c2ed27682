/*
 * Converts messages to JSON text and back by way of their binary form, with a set of schemas that
 * limits which types an Any may hold. Register widens the set for the whole process. Format and
 * Parse each build a RegistryResolver, which copies the set, adds the schema of the message at
 * hand and answers the library's questions about types. Only ToDiagnosticString goes around the
 * set.
 */
#include "framework/backend/messages/ProtobufJson.h"

#include "engine/base/Exception.h"

#include "BR/Rpc/Cindral/cross_promotion.pb.h"
#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/packet_service.pb.h"
#include "BR/Rpc/Cindral/status_details.pb.h"
#include "BR/Rpc/Cindral/user_service.pb.h"

#include <google/protobuf/util/json_util.h>
#include <google/protobuf/util/type_resolver_util.h>

#include <set>

namespace Brindle::GRPC {

namespace {

namespace pb = google::protobuf;
using Schemas = std::set<const pb::FileDescriptor*>;

// TypeUrl and the library's resolver must agree on this prefix, since that resolver turns down
// URLs with another one.
const std::string kTypeUrlPrefix = "type.googleapis.com";

void AddWithImports(Schemas& schemas, const pb::FileDescriptor* schema) {
    // A schema is entered before its imports are walked, and one that is already there is not
    // walked again. If A imports B and C, and both import D, then D is visited once.
    if (schemas.insert(schema).second)
        for (int i = 0; i < schema->dependency_count(); ++i)
            AddWithImports(schemas, schema->dependency(i));
}

Schemas& Registered() {
    // Set up on first use, so Register also works from the initializers of other sources' globals.
    static Schemas schemas = [] {
        using namespace br::rpc::cindral;
        Schemas first;
        for (const pb::Descriptor* type : {StatusDetails::descriptor(), Error::descriptor(), Packet::descriptor(),
                                           CrossPromotion::descriptor(), User::descriptor()})
            AddWithImports(first, type->file());
        return first;
    }();
    return schemas;
}

/// Knows the registered types and those that one message is made of; the library's own knows all that are linked.
class RegistryResolver : public pb::util::TypeResolver {
public:
    explicit RegistryResolver(const Message& message) { AddWithImports(_known, message.GetDescriptor()->file()); }

    pb::util::Status ResolveMessageType(const std::string& url, pb::Type* type) override {
        // The name is what follows the last slash: "type.googleapis.com/a.B" gives "a.B". Without
        // a slash, rfind gives npos, npos + 1 is 0, and the whole text is taken as the name.
        const auto* found = pb::DescriptorPool::generated_pool()->FindMessageTypeByName(url.substr(url.rfind('/') + 1));
        // Being linked into the program is not enough; the type's schema must be in the set, too.
        if (!found || !_known.contains(found->file()))
            return pb::util::NotFoundError("Type registry has no descriptor for " + url);
        return _all->ResolveMessageType(url, type);
    }

    pb::util::Status ResolveEnumType(const std::string& url, pb::Enum* type) override {
        // Enums pass unchecked, since they are reached as fields of messages that have passed the
        // check above.
        return _all->ResolveEnumType(url, type);
    }

private:
    // A copy, so the schema that the constructor adds counts for this one conversion and doesn't
    // stay registered.
    Schemas _known = Registered();
    std::unique_ptr<TypeResolver> _all{
        pb::util::NewTypeResolverForDescriptorPool(kTypeUrlPrefix, pb::DescriptorPool::generated_pool())};
};

std::string TypeUrl(const Message& message) { return kTypeUrlPrefix + "/" + message.GetTypeName(); }

} // namespace

void ProtobufJson::Register(const pb::Descriptor& type) { AddWithImports(Registered(), type.file()); }

std::string ProtobufJson::Format(const Message& message) {
    RegistryResolver resolver(message);
    std::string json;
    // The library's converter works on binary data, so the message is serialized first and
    // described to it by its type URL.
    const auto status = pb::util::BinaryToJsonString(&resolver, TypeUrl(message), message.SerializeAsString(), &json);
    if (!status.ok())
        throw InvalidDataException(status.ToString());
    return json;
}

void ProtobufJson::Parse(const std::string& json, Message& message) {
    RegistryResolver resolver(message);
    std::string bytes;
    const auto status = pb::util::JsonToBinaryString(&resolver, TypeUrl(message), json, &bytes);
    // The order matters: when the JSON can't be converted, ParseFromString isn't reached and the
    // message keeps its old content. When it is reached, it replaces that content rather than
    // merging into it.
    if (!status.ok() || !message.ParseFromString(bytes))
        throw InvalidDataException("Invalid " + message.GetTypeName() + ": " + status.ToString());
}

bool ProtobufJson::TryParse(const std::string& json, Message& message) {
    try {
        Parse(json, message);
        return true;
    } catch (const InvalidDataException&) {
        return false;
    }
}

std::string ProtobufJson::ToDiagnosticString(const Message& message) {
    std::string json;
    // This overload looks in the pool of all linked types, so unregistered ones work here. An Any
    // of a type that isn't linked fails and falls back to the debug text.
    return pb::util::MessageToJsonString(message, &json).ok() ? json : message.ShortDebugString();
}

} // namespace Brindle::GRPC
