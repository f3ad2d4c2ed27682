#pragma once

// A field that holds an object of any class derived from `Base`. It is written as {"type": "Circle", "value": {...}}:
//
//     TypeJsonConverterSetup::Register<Shape, Circle>("Circle");       // once, at the start
//     Tagged<Shape> Outline;                                           // fields.Field("outline", Outline)

#include "framework/core/json/JsonSerializer.h"

#include "engine/base/Exception.h"

#include <concepts>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

namespace Brindle::Json {

template <class Base>
class Tagged;

/// The rules of the JSON form: null is no object, what lacks "type" or "value" changes nothing, and an empty list
/// stands for an object without members.
class TypeJsonConverter : public JsonConverter {
public:
    using Visit = void (*)(void* tagged, FieldVisitor& fields);

    TypeJsonConverter(const std::type_info& type, Visit visit, bool (*hasValue)(const void*), void (*clear)(void*))
        : _type(type), _visit(visit), _hasValue(hasValue), _clear(clear) {}

    bool CanConvert(const std::type_info& type) const override { return type == _type; }
    void ReadJson(const JsonToken& token, void* value, const JsonSerializer& serializer) const override;
    JsonToken WriteJson(const void* value, const JsonSerializer& serializer) const override;

private:
    const std::type_info& _type;
    Visit _visit;
    bool (*_hasValue)(const void* tagged);
    void (*_clear)(void* tagged);
};

/// What "type" says of a class, as text: without a token of its own, the class's name.
class TypeToken {
public:
    TypeToken(const std::type_info& type, const std::string& name);
    /// An empty token counts as none.
    TypeToken(const std::type_info& type, const JsonToken& token);

    const std::string& Text() const { return _text; }
    bool Matches(const std::string& text) const;

private:
    std::string _text;
    std::string _fullName; // of a class without a token of its own, which may be called so, too
};

class TypeJsonConverterSetup {
public:
    template <class Base>
    struct Subtype {
        TypeToken Token;
        const std::type_info& Type;
        std::unique_ptr<Base> (*Make)();
        void (*VisitValue)(Base& value, FieldVisitor& fields);
    };

    /// `name` is what "type" says, in place of the class's own name.
    template <class Base, class Sub>
    static void Register(const std::string& name = {}) {
        Register<Base, Sub>(TypeToken(typeid(Sub), name));
    }
    /// The same for JSON of any kind.
    template <class Base, class Sub, std::same_as<JsonToken> Token>
    static void Register(const Token& token) {
        Register<Base, Sub>(TypeToken(typeid(Sub), token));
    }

    template <class Base>
    static std::vector<Subtype<Base>>& Subtypes() {
        static std::vector<Subtype<Base>> subtypes;
        return subtypes;
    }

private:
    template <class Base, class Sub>
    static void Register(TypeToken token) {
        static_assert(std::is_base_of_v<Base, Sub>);
        for (auto& known : Subtypes<Base>())
            if (known.Type == typeid(Sub)) {
                known.Token = std::move(token);
                return;
            }
        Subtypes<Base>().push_back(
            {std::move(token), typeid(Sub), []() -> std::unique_ptr<Base> { return std::make_unique<Sub>(); },
             [](Base& value, FieldVisitor& fields) { fields.Field("value", static_cast<Sub&>(value)); }});
    }
};

template <class Base>
class Tagged {
public:
    Tagged() = default;
    Tagged(std::unique_ptr<Base> value) : _value(std::move(value)) {}

    Base* Get() const { return _value.get(); }
    Base* operator->() const { return _value.get(); }
    explicit operator bool() const { return _value != nullptr; }

    /// For the converter, which gives "type" as text and first, wherever it stands.
    void VisitFields(FieldVisitor& fields) {
        static_cast<void>(kConverter); // whoever has such a field has it, too
        const auto* subtype = Find([&](const auto& known) { return _value && known.Type == typeid(*_value); });
        if (_value && !subtype)
            throw SerializationException(ShortTypeName(typeid(*_value)) + " is no registered " + ShortTypeName<Base>());
        const std::string before = subtype ? subtype->Token.Text() : "";
        _token = before;
        fields.Field("type", _token);
        if (_token != before && !(subtype && subtype->Token.Matches(_token))) {
            subtype = Find([&](const auto& known) { return known.Token.Matches(_token); });
            if (!subtype && !_token.empty())
                throw SerializationException("could not find " + ShortTypeName<Base>() + " subtype " + _token);
            std::shared_ptr<Base> value = subtype ? subtype->Make() : nullptr;
            if (value)
                subtype->VisitValue(*value, fields);
            _value = std::move(value); // whole, or the old one stays
        } else if (_value) {
            subtype->VisitValue(*_value, fields);
        }
    }

private:
    static const TypeJsonConverter& MakeConverter() {
        auto& converter = *new TypeJsonConverter(
            typeid(Tagged),
            [](void* tagged, FieldVisitor& fields) { static_cast<Tagged*>(tagged)->VisitFields(fields); },
            [](const void* tagged) { return static_cast<bool>(*static_cast<const Tagged*>(tagged)); },
            [](void* tagged) { *static_cast<Tagged*>(tagged) = {}; });
        JsonSerializer::AddDefaultConverter(converter);
        return converter;
    }
    static inline const TypeJsonConverter& kConverter = MakeConverter();

    template <class Test>
    static const TypeJsonConverterSetup::Subtype<Base>* Find(Test test) {
        for (const auto& subtype : TypeJsonConverterSetup::Subtypes<Base>())
            if (test(subtype))
                return &subtype;
        return nullptr;
    }

    std::shared_ptr<Base> _value;
    std::string _token; // a copy reads the original's fields after their visit
};

} // namespace Brindle::Json
