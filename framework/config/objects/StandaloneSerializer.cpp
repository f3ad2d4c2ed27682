/*
 * Wraps a plain object's fields in JSON together with its registered class name, and reads them
 * back. Deserialize fills an object that the caller has, while DeserializeWeak makes one from the
 * name in the text. The injected JSON provider does the work on the fields, so InjectMembers must
 * run before the other methods.
 */
#include "framework/config/objects/StandaloneSerializer.h"

#include "framework/dependency/Injector.h"

#include <nlohmann/json.hpp>

namespace Brindle::GameData {
namespace {

struct Tagged {
    std::string Type;
    Json::JsonToken Value;
};

// Checks only the envelope; whether the class name is known is left to the callers.
Tagged ReadTagged(std::string_view text) {
    Json::JsonToken token = Json::ParseToken(text);
    if (!token.is_object() || !token.contains("type") || !token["type"].is_string() || !token.contains("value"))
        throw JsonException("type json data is not an object");
    return {token["type"].get<std::string>(), std::move(token["value"])};
}

} // namespace

void StandaloneSerializer::InjectMembers(Dependency::Injector& injector) { injector.Required(_jsonSerializer); }

std::string StandaloneSerializer::Serialize(const PlainObject& object, DataFormatEnum) const {
    const std::string name = PlainClasses::NameOf(object);
    if (name.empty())
        throw InvalidOperationException(ShortTypeName(object.Type()) + " is no registered class of plain objects");
    return Json::WriteToken(
        {{"type", name}, {"value", _jsonSerializer->Serializer().Write(object.Address(), object.Fields())}});
}

void StandaloneSerializer::Deserialize(const PlainObject& object, std::string_view text, DataFormatEnum) const {
    const Tagged tagged = ReadTagged(text);
    // Compared before reading, so data of another class leaves the object untouched.
    if (tagged.Type != PlainClasses::NameOf(object))
        throw JsonException("The data is of the class '" + tagged.Type + "', not " + ShortTypeName(object.Type()));
    _jsonSerializer->Serializer().Read(tagged.Value, object.Address(), object.Fields());
}

PlainObject StandaloneSerializer::DeserializeWeak(std::string_view text, DataFormatEnum) const {
    const Tagged tagged = ReadTagged(text);
    const PlainObject object = PlainClasses::Make(tagged.Type);
    // Must precede the read: an empty PlainObject has no field description to dereference.
    if (!object)
        throw JsonException("There is no plain class '" + tagged.Type + "'");
    _jsonSerializer->Serializer().Read(tagged.Value, object.Address(), object.Fields());
    return object;
}

} // namespace Brindle::GameData
