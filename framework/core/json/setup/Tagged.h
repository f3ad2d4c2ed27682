#pragma once

// A field that holds an object of any class derived from `Base`. It is written as {"type": "Circle", "value": {...}}:
//
//     TypeJsonConverterSetup::Register<Shape, Circle>("Circle");       // once, at the start
//     Tagged<Shape> Outline;                                           // fields.Field("outline", Outline)

#include "framework/Forward.h"

#include "engine/base/Exception.h"
#include "engine/base/Fields.h"

#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

namespace Brindle::Json {

class TypeJsonConverterSetup {
public:
    template <class Base>
    struct Subtype {
        std::string Token;
        const std::type_info& Type;
        std::unique_ptr<Base> (*Make)();
        void (*VisitValue)(Base& value, FieldVisitor& fields);
    };

    /// `token` is what "type" says.
    template <class Base, class Sub>
    static void Register(std::string token = ShortTypeName<Sub>()) {
        static_assert(std::is_base_of_v<Base, Sub>);
        Subtypes<Base>().push_back(
            {std::move(token), typeid(Sub), []() -> std::unique_ptr<Base> { return std::make_unique<Sub>(); },
             [](Base& value, FieldVisitor& fields) { fields.Field("value", static_cast<Sub&>(value)); }});
    }

    template <class Base>
    static std::vector<Subtype<Base>>& Subtypes() {
        static std::vector<Subtype<Base>> subtypes;
        return subtypes;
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

    /// Whatever stands first in the JSON, "type" is read first.
    void VisitFields(FieldVisitor& fields) {
        const auto* subtype = Find([&](const auto& known) { return _value && known.Type == typeid(*_value); });
        if (_value && !subtype)
            throw SerializationException(ShortTypeName(typeid(*_value)) + " is no registered " + ShortTypeName<Base>());
        const std::string before = subtype ? subtype->Token : "";
        std::string token = before;
        fields.Field("type", token);
        if (token != before) {
            subtype = Find([&](const auto& known) { return known.Token == token; });
            if (!subtype && !token.empty())
                throw SerializationException("could not find " + ShortTypeName<Base>() + " subtype " + token);
            _value = subtype ? subtype->Make() : nullptr;
        }
        if (_value)
            subtype->VisitValue(*_value, fields);
    }

private:
    template <class Test>
    static const TypeJsonConverterSetup::Subtype<Base>* Find(Test test) {
        for (const auto& subtype : TypeJsonConverterSetup::Subtypes<Base>())
            if (test(subtype))
                return &subtype;
        return nullptr;
    }

    std::shared_ptr<Base> _value;
};

} // namespace Brindle::Json
