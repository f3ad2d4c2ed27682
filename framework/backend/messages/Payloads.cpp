/*
 * Wraps JSON text in the platform's Json message, packs that in an Any, and takes it out again.
 * The ToAny helpers first turn their input into text and then share FromJsonText; the readers
 * share TryGetPayload and differ only in what stands in for a missing payload. Timestamps are
 * converted here as well. The last two parts write an Any as JSON: JsonAnyConverter for people to
 * read, and FieldTypeOf for saved fields, which can be read back.
 */
#include "framework/backend/messages/Payloads.h"

#include "framework/backend/messages/ProtobufJson.h"
#include "framework/core/attributes/JsonAttrSerializer.h"
#include "framework/core/utils/CryptographyUtils.h"

#include "BR/Rpc/Cindral/json.pb.h"

#include <nlohmann/json.hpp>

namespace Brindle::GRPC {

using Json::JsonToken;
using JsonMessage = br::rpc::cindral::Json;

AnyPtr AnyExtensions::FromJsonText(std::string json) {
    JsonMessage message;
    message.set_payload(std::move(json));
    const auto any = std::make_shared<Any>();
    any->PackFrom(message);
    return any;
}

bool AnyExtensions::IsJson(const Any& any) { return any.Is<JsonMessage>(); }

// UnpackTo fails when the type URL names another message or the bytes are damaged, so both cases
// give none, just as an empty text does.
std::optional<std::string> AnyExtensions::TryGetPayload(const Any& any) {
    JsonMessage message;
    if (!any.UnpackTo(&message) || message.payload().empty())
        return std::nullopt;
    // The message is a local about to go, so its text is moved out rather than copied.
    return std::move(*message.mutable_payload());
}

// The "{}" applies only where there is no payload. A payload such as "[1]" is parsed as it is and
// then raises, because callers may look up members in the result without checking its kind.
JsonToken AnyExtensions::ToJsonObject(const Any& any) {
    JsonToken object = Json::ParseToken(TryGetPayload(any).value_or("{}"));
    if (!object.is_object())
        throw JsonException("The payload is no JSON object");
    return object;
}

JsonToken AnyExtensions::ToJsonToken(const Any& any) { return Json::ParseToken(TryGetPayload(any).value_or("null")); }

// The result is JSON text, not protobuf's binary form, so that ToAny can use it as a payload.
std::string AttrGrpcExtensions::ToByteString(const Attributes::Attr& attr) {
    return Attributes::JsonAttrSerializer().Serialize(attr);
}

AnyPtr AttrGrpcExtensions::ToAny(const Attributes::Attr& attr) {
    return AnyExtensions::FromJsonText(ToByteString(attr));
}

AnyPtr JsonObjectGrpcExtensions::ToAny(const JsonToken& object) {
    return AnyExtensions::FromJsonText(Json::WriteToken(object, Json::JsonLayout::Indented));
}

const std::string& JsonGrpcExtensions::PayloadOf(const JsonMessage& json) { return json.payload(); }

google::protobuf::Timestamp TimestampExtensions::ToTimestamp(const DateTime& time) {
    // Rounds down, not towards zero, because a Timestamp's nanos must not be negative. A time 0.25
    // s before the epoch gives seconds -1 and nanos 750000000; a plain cast would give 0 and
    // -250000000.
    const auto seconds = std::chrono::floor<std::chrono::seconds>(time.SinceEpoch());
    google::protobuf::Timestamp timestamp;
    timestamp.set_seconds(seconds.count());
    timestamp.set_nanos(static_cast<int>(std::chrono::nanoseconds(time.SinceEpoch() - seconds).count()));
    return timestamp;
}

DateTime TimestampExtensions::ToDateTime(const google::protobuf::Timestamp& timestamp) {
    // Whatever is finer than a TimeSpan can hold is cut off, so a round trip from a Timestamp may
    // lose its last digits.
    return DateTime::FromUnixSeconds(timestamp.seconds()) +
           std::chrono::duration_cast<TimeSpan>(std::chrono::nanoseconds(timestamp.nanos()));
}

} // namespace Brindle::GRPC

namespace Brindle::Tornel {

using namespace GRPC;

bool JsonAnyConverter::CanConvert(const std::type_info& type) const { return type == typeid(Any); }

// CanRead returns false, so this is only the answer to a direct call.
void JsonAnyConverter::ReadJson(const JsonToken&, void*, const Json::JsonSerializer&) const {
    throw NotImplementedException("An Any is only written");
}

JsonToken JsonAnyConverter::WriteJson(const void* value, const Json::JsonSerializer&) const {
    const Any& any = *static_cast<const Any*>(value);
    JsonMessage json;
    // Content other than Json has no readable form here, so its raw bytes are shown as Base64.
    if (!any.UnpackTo(&json))
        return {{"TypeUrl", any.type_url()}, {"Value", CryptographyUtils::ToBase64(any.value())}};
    // With exceptions turned off, malformed text gives a discarded value, which is no object. It
    // is therefore written as {}, and so is valid JSON of another kind, such as "[1]".
    const JsonToken payload = JsonToken::parse(json.payload(), nullptr, false);
    return {
        {"TypeUrl", any.type_url()},
        {"Value", {{"Checksum", json.checksum()}, {"Payload", payload.is_object() ? payload : JsonToken::object()}}}};
}

} // namespace Brindle::Tornel

namespace Engine {

template <>
const FieldType& FieldTypeOf<google::protobuf::Any>() {
    using Brindle::GRPC::ProtobufJson;
    using google::protobuf::Any;
    // Built on the first call and kept for the whole run, so the returned reference stays valid.
    static const FieldType type{
        typeid(Any),
        [](void* value, FieldReader& reader) { ProtobufJson::Parse(reader.ReadText(), *static_cast<Any*>(value)); },
        [](const void* value, FieldWriter& writer) {
            // Goes through the type registry: a packed type that ProtobufJson doesn't know raises
            // instead of being saved.
            writer.WriteText(ProtobufJson::Format(*static_cast<const Any*>(value)));
        },
        [](void* to, const void* from, const CloneMap&) { *static_cast<Any*>(to) = *static_cast<const Any*>(from); },
        [](const void* value) { return static_cast<const Any*>(value)->type_url().empty(); },
    };
    return type;
}

} // namespace Engine
