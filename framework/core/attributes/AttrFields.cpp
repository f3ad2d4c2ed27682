/*
 * Describes the tree types and Decimal to the field system, so that objects can load, save and
 * copy them as fields. Each FieldTypeOf builds its description once, on the first call, and
 * returns the same object from then on. For the tree types that first call also registers a JSON
 * converter. JSON fields go through TreeConverter, while templates carry the tree as JSON text.
 */
#include "framework/core/attributes/AttrFields.h"

#include "framework/core/attributes/AttrJsonConverter.h"
#include "framework/core/json/JsonSerializer.h"

#include <nlohmann/json.hpp>

namespace Brindle::Json {
namespace {

// One overload per field type lets the templates below stay generic: the tree is narrowed to the
// handle type that the field has.
void Assign(Attr& to, Attr tree) { to = std::move(tree); }
void Assign(AttrDic& to, const Attr& tree) { to = tree.AsDic(); }
void Assign(AttrList& to, const Attr& tree) { to = tree.AsList(); }
void Assign(AttrValue& to, const Attr& tree) { to = tree.AsValue(); }

/// What the JSON doesn't name stays.
template <class T>
class TreeConverter : public JsonConverter {
public:
    bool CanConvert(const std::type_info& type) const override { return type == typeid(T); }
    void ReadJson(const JsonToken& token, void* value, const JsonSerializer&) const override {
        T& tree = *static_cast<T*>(value);
        // The field's present tree goes in as the one to fill, so nested dictionaries and lists
        // are updated in place. Other handles on the same nodes see the change.
        Assign(tree, AttrJsonConverter::ReadJson(token, tree));
    }
    JsonToken WriteJson(const void* value, const JsonSerializer&) const override {
        return AttrJsonConverter::WriteJson(*static_cast<const T*>(value));
    }
};

template <class T>
FieldType MakeType() {
    // The converter is registered by reference and nothing here deletes it, so it must outlive
    // this call; hence new instead of a local. The static in FieldTypeOf keeps this to one
    // registration per type.
    JsonSerializer::AddDefaultConverter(*new TreeConverter<T>);
    return {
        typeid(T),
        [](void* value, FieldReader& reader) {
            // No present tree is passed here, unlike in TreeConverter: the text describes the
            // whole field, and keys from before don't survive.
            Assign(*static_cast<T*>(value), AttrJsonConverter::ReadJson(ParseToken(reader.ReadText())));
        },
        [](const void* value, FieldWriter& writer) {
            writer.WriteText(WriteToken(AttrJsonConverter::WriteJson(*static_cast<const T*>(value))));
        },
        [](void* to, const void* from, const CloneMap&) {
            // Assigning the handle alone would leave both objects on one node, and a change to one
            // would show in the other.
            Assign(*static_cast<T*>(to), static_cast<const T*>(from)->Clone());
        },
        [](const void* value) { return static_cast<const T*>(value)->IsNullOrEmpty(); },
    };
}

} // namespace
} // namespace Brindle::Json

namespace Engine {

template <>
const FieldType& FieldTypeOf<Brindle::Attr>() {
    static const FieldType type = Brindle::Json::MakeType<Brindle::Attr>();
    return type;
}

template <>
const FieldType& FieldTypeOf<Brindle::AttrDic>() {
    static const FieldType type = Brindle::Json::MakeType<Brindle::AttrDic>();
    return type;
}

template <>
const FieldType& FieldTypeOf<Brindle::AttrList>() {
    static const FieldType type = Brindle::Json::MakeType<Brindle::AttrList>();
    return type;
}

template <>
const FieldType& FieldTypeOf<Brindle::AttrValue>() {
    static const FieldType type = Brindle::Json::MakeType<Brindle::AttrValue>();
    return type;
}

template <>
const FieldType& FieldTypeOf<Brindle::Attributes::Decimal>() {
    using Brindle::Attributes::Decimal;
    // A Decimal has no node to share, so plain assignment copies it. It is read and written as a
    // number, and the last callback says false for every value, zero included.
    static const FieldType type{
        typeid(Decimal),
        [](void* value, FieldReader& reader) { *static_cast<Decimal*>(value) = Decimal::From(reader.ReadNumber()); },
        [](const void* value, FieldWriter& writer) {
            writer.WriteNumber(static_cast<const Decimal*>(value)->To<double>());
        },
        [](void* to, const void* from, const CloneMap&) {
            *static_cast<Decimal*>(to) = *static_cast<const Decimal*>(from);
        },
        [](const void*) { return false; },
    };
    return type;
}

} // namespace Engine
