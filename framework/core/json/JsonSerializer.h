#pragma once

// Reads and writes values by their C++ type: whatever has a `VisitFields` or is known to `Fields.h`.
//
//     const auto environment = serializer.DeserializeText<Environment>(json);
//
// Reading is tolerant, since servers and older versions write the same thing in different ways: numbers and truth
// values are taken from any plain value, enumerations by name or number, colours from 0 to 255.

#include "framework/core/json/JsonToken.h"

#include "engine/base/Fields.h"

namespace Brindle::Json {

class JsonSerializer;

/// Reads or writes the values of some types in a way of its own.
class JsonConverter {
public:
    virtual ~JsonConverter() = default;

    virtual bool CanConvert(const std::type_info& type) const = 0;
    virtual bool CanRead() const { return true; }
    virtual bool CanWrite() const { return true; }

    /// `value` is an existing value of a type that `CanConvert` accepted.
    virtual void ReadJson(const JsonToken& token, void* value, const JsonSerializer& serializer) const = 0;
    virtual JsonToken WriteJson(const void* value, const JsonSerializer& serializer) const = 0;
};

/// How a member of an object stands in JSON.
struct JsonProperty {
    std::string_view Name;
    const std::type_info& Type;
    /// For this member alone; without one it is read and written by its type.
    const JsonConverter* Converter = nullptr;
    bool IsIgnored = false;
};

/// Changes members of classes that it doesn't own.
class IJsonContractListener {
public:
    virtual ~IJsonContractListener() = default;
    /// Called whenever a member is read or written.
    virtual void OnProperty(JsonProperty& property) const = 0;
};

/// For copies of values in this process.
class SameReferences : public CloneMap {
    EngineObject* Find(EngineObject* original) const override { return original; }
};

class JsonSerializer {
public:
    /// The member that unknown values of an enumeration become; the lowest one of enumerations without it.
    std::string UnknownValueFallback = "Unknown";

    /// The first that accepts a type is taken. It must outlive the serializer.
    void AddConverter(const JsonConverter& converter) { _converters.push_back(&converter); }
    /// Asked in the order in which they were added. It must outlive the serializer.
    void AddListener(const IJsonContractListener& listener) { _listeners.push_back(&listener); }
    /// A converter for all serializers, asked after their own ones.
    static void AddDefaultConverter(const JsonConverter& converter);
    /// None when the type is read or written by its fields.
    const JsonConverter* GetReadConverter(const std::type_info& type) const;
    const JsonConverter* GetWriteConverter(const std::type_info& type) const;

    template <class T>
    T Deserialize(const JsonToken& token) const {
        T value{};
        ReadNew(token, &value, FieldTypeOf<T>());
        return value;
    }
    template <class T>
    T DeserializeText(std::string_view json) const {
        T value{};
        ReadNewText(json, &value, FieldTypeOf<T>());
        return value;
    }
    /// Members that the JSON doesn't name stay as they are.
    template <class T>
    void Populate(const JsonToken& token, T& target) const {
        Read(token, &target, FieldTypeOf<T>());
    }
    template <class T>
    auto SerializeToToken(const T& value) const {
        return Write(&value, FieldTypeOf<T>());
    }

    void Read(const JsonToken& token, void* value, const FieldType& type) const;
    /// The same for a list, of which each object keeps what its item doesn't name. Items that hold arrays make new
    /// ones.
    void UpdateList(const JsonToken& items, void* list, const FieldType& type) const;
    /// For a value that was only made to be read: a colour then has no channels yet that could stay.
    void ReadNew(const JsonToken& token, void* value, const FieldType& type) const;
    void ReadNewText(std::string_view json, void* value, const FieldType& type) const;
    JsonToken Write(const void* value, const FieldType& type) const;

    // For converters of types that are an object of fields after all.
    void ReadFields(const JsonToken& object, const std::function<void(FieldVisitor&)>& visitFields) const;
    JsonToken WriteFields(const std::function<void(FieldVisitor&)>& visitFields) const;
    // One of these fields.
    void ReadField(const JsonToken& object, std::string_view name, void* value, const FieldType& type) const;
    void WriteField(JsonToken& object, std::string_view name, const void* value, const FieldType& type) const;

private:
    JsonProperty Describe(std::string_view name, const FieldType& type) const;

    std::vector<const JsonConverter*> _converters;
    std::vector<const IJsonContractListener*> _listeners;
};

} // namespace Brindle::Json
