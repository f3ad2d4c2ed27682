/*
 * Reads and writes a field through the type-erased `Find`, `Make` and `Set` of the derived
 * template, so the logic here is independent of the classes involved.
 */
#include "framework/core/json/setup/FixedTypeJsonConverter.h"

#include "engine/base/Exception.h"
#include "engine/base/TypeName.h"

#include <nlohmann/json.hpp>

namespace Brindle::Json {

void BaseFixedTypeJsonConverter::ReadJson(const JsonToken& token, void* value, const JsonSerializer& serializer) const {
    if (token.is_null())
        return Set(value, nullptr);
    // Filled in place, the object stays the same one for others who share it.
    if (void* const existing = Find(value))
        return serializer.Read(token, existing, _type);
    const auto made = Make();
    serializer.ReadNew(token, made.get(), _type);
    // Set only after reading, so an exception from `ReadNew` leaves the field as it was.
    Set(value, made);
}

JsonToken BaseFixedTypeJsonConverter::WriteJson(const void* value, const JsonSerializer& serializer) const {
    // Tested first because `Find` alone can't tell an empty field from one that holds another
    // class.
    if (_fieldType.isEmpty(value))
        return nullptr;
    const void* const existing = Find(value);
    if (!existing)
        throw SerializationException("What is written is no " + ShortTypeName(_type.type));
    return serializer.Write(existing, _type);
}

} // namespace Brindle::Json
