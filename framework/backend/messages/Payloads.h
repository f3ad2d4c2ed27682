#pragma once

// Free-form data travels as JSON text in the platform's `Json` message, mostly packed in an `Any`:
//
//     AnyPtr data = AttrGrpcExtensions::ToAny(document);
//     JsonToken answer = AnyExtensions::ToJsonObject(*response);

#include "framework/backend/messages/Forward.h"
#include "framework/core/json/JsonSerializer.h"
#include "framework/core/json/JsonToken.h"
#include "framework/core/utils/DateTime.h"

#include <optional>
#include <string>

namespace Brindle::Attributes {
class Attr;
}

namespace Brindle::GRPC {

class AnyExtensions {
public:
    static AnyPtr FromJsonText(std::string json);

    static bool IsJson(const Any& any);
    /// The JSON text; none when it is empty or the `Any` holds something else.
    static std::optional<std::string> TryGetPayload(const Any& any);
    /// An empty object without a payload. Raises a `JsonException` for what is no JSON object.
    static Json::JsonToken ToJsonObject(const Any& any);
    /// Null without a payload.
    static Json::JsonToken ToJsonToken(const Any& any);
};

class AttrGrpcExtensions {
public:
    static std::string ToByteString(const Attributes::Attr& attr);
    static AnyPtr ToAny(const Attributes::Attr& attr);
};

class JsonObjectGrpcExtensions {
public:
    static AnyPtr ToAny(const Json::JsonToken& object);
};

class JsonGrpcExtensions {
public:
    template <class T>
    static T Deserialize(const br::rpc::cindral::Json& json, const Json::JsonSerializer& serializer) {
        return serializer.DeserializeText<T>(PayloadOf(json));
    }

private:
    static const std::string& PayloadOf(const br::rpc::cindral::Json& json);
};

class TimestampExtensions {
public:
    static google::protobuf::Timestamp ToTimestamp(const DateTime& time);
    static DateTime ToDateTime(const google::protobuf::Timestamp& timestamp);
};

} // namespace Brindle::GRPC

namespace Brindle::Tornel {

/// Has a serializer write each `Any` for people to read.
class JsonAnyConverter : public Json::JsonConverter {
public:
    bool CanConvert(const std::type_info& type) const override;
    bool CanRead() const override { return false; }
    void ReadJson(const Json::JsonToken& token, void* value, const Json::JsonSerializer& serializer) const override;
    Json::JsonToken WriteJson(const void* value, const Json::JsonSerializer& serializer) const override;
};

} // namespace Brindle::Tornel

namespace Engine {

template <>
const FieldType& FieldTypeOf<google::protobuf::Any>();

} // namespace Engine
