#pragma once

// Reads and writes what a field holds through its interface or base `T` always as a `K`, without naming the class:
//
//     container.Bind<JsonConverter>().ToSingle<FixedTypeJsonConverter<IReward, Coins>>();
//     std::shared_ptr<IReward> Reward;                        // fields.Field("reward", Reward)
//
// It serves the fields that are declared so. A `std::shared_ptr<Coins>` takes a `<Coins, Coins>` of its own.

#include "framework/core/json/JsonSerializer.h"

#include "engine/base/Object.h"

#include <concepts>
#include <memory>

namespace Brindle::Json {

class BaseFixedTypeJsonConverter : public Object, public JsonConverter {
public:
    bool CanConvert(const std::type_info& type) const override { return type == _fieldType.type; }
    /// Fills the `K` that is there, and makes one where none is. Null empties the field.
    void ReadJson(const JsonToken& token, void* value, const JsonSerializer& serializer) const override;
    JsonToken WriteJson(const void* value, const JsonSerializer& serializer) const override;

protected:
    BaseFixedTypeJsonConverter(const FieldType& fieldType, const FieldType& type)
        : _fieldType(fieldType), _type(type) {}

    /// None when the field holds no `K`.
    virtual void* Find(const void* field) const = 0;
    virtual std::shared_ptr<void> Make() const = 0;
    virtual void Set(void* field, std::shared_ptr<void> value) const = 0;

private:
    const FieldType& _fieldType;
    const FieldType& _type;
};

template <class T, std::derived_from<T> K>
class FixedTypeJsonConverter : public BaseFixedTypeJsonConverter {
public:
    FixedTypeJsonConverter() : BaseFixedTypeJsonConverter(FieldTypeOf<Field>(), FieldTypeOf<K>()) {}

protected:
    using Field = std::shared_ptr<T>;

    void* Find(const void* field) const override { return As<K>(static_cast<const Field*>(field)->get()); }
    std::shared_ptr<void> Make() const override { return std::make_shared<K>(); }
    void Set(void* field, std::shared_ptr<void> value) const override {
        *static_cast<Field*>(field) = std::static_pointer_cast<K>(std::move(value));
    }
};

} // namespace Brindle::Json
