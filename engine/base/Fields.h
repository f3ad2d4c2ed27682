#pragma once

// What a component or data asset saves and which of its operations others may name. Listed once per class:
//
//     void OfferPopup::VisitFields(FieldVisitor& fields) {
//         fields.Required("title", _title);              // a Ref<Text>: the template must fill it
//         fields.Field("showTime", _showTime);
//         fields.Operation<&OfferPopup::Close>("Close", this);   // a button may name it
//         Screen::VisitFields(fields);
//     }
//
// The same list loads templates and data assets, clones objects, reads and writes JSON and checks files.
// Saved are: bool, numbers, named enumerations, text, vectors, colours, `Ref` to objects, components and interfaces,
// `shared_ptr` to assets and to interfaces of data assets, bound events, structs with a `VisitFields` of their own, and
// `vector`s and `optional`s of all these.
// A struct may have a `BeforeWrite()` and an `AfterRead()`; they run around the writing and reading of its fields.

#include "engine/base/Asset.h"
#include "engine/base/Enum.h"
#include "engine/base/Exception.h"
#include "engine/base/Math.h"
#include "engine/base/Ref.h"
#include "engine/base/TypeName.h"

#include <concepts>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace Engine {

class FieldVisitor;

/// A call that a template fixes: the operation that `target` lists under a name, with its argument as text.
struct Binding {
    Ref<EngineObject> target;
    std::string operation;
    std::string argument;
};

struct FieldType;

/// A value being read from a template, a data asset or JSON. Wrong content is an error that names its place.
class FieldReader {
public:
    virtual ~FieldReader() = default;

    virtual bool ReadBool() = 0;
    virtual std::int64_t ReadInteger() = 0;
    /// Where numbers can be larger than a signed one.
    virtual std::uint64_t ReadUnsigned() {
        const std::int64_t number = ReadInteger();
        if (number < 0)
            FailToFit();
        return static_cast<std::uint64_t>(number);
    }
    virtual double ReadNumber() = 0;
    virtual std::string ReadText() = 0;
    /// A text that names something. JSON gives texts also for numbers, but no names.
    virtual std::string ReadName() { return ReadText(); }
    /// The number of one of the members.
    virtual std::int64_t ReadEnum(std::span<const EnumEntry<std::int64_t>> members) = 0;
    /// Up to `count` numbers; those that are not given keep their value.
    virtual void ReadNumbers(float* numbers, size_t count) = 0;
    virtual Color ReadColor() = 0;
    /// The object or component that the value names and `accepts` takes; none when it says none.
    virtual EngineObject* ReadReference(const std::type_info& type, bool (*accepts)(EngineObject*)) = 0;
    virtual std::shared_ptr<Asset> ReadAsset(const std::type_info& type) = 0;
    virtual Binding ReadBinding() = 0;
    /// Says that there is no value; only readers of JSON do.
    virtual bool IsNull() { return false; }
    /// For a value that may be missing: readers of JSON take an unknown member of an enumeration for none.
    virtual bool HasMember(const std::type_info& /*type*/, std::span<const EnumEntry<std::int64_t>> /*members*/) {
        return true;
    }
    virtual void ReadList(const std::function<void(FieldReader&)>& item) = 0;
    /// An element of a list, or what an optional holds. Readers that treat some types in their own way do it here.
    virtual void ReadValue(void* value, const FieldType& type);
    /// The same for content that was there before: what isn't named stays.
    virtual void UpdateValue(void* value, const FieldType& type) { ReadValue(value, type); }
    virtual void ReadGroup(const std::function<void(FieldVisitor&)>& visitFields) = 0;
    [[noreturn]] virtual void Fail(const std::string& message) = 0;
    /// The number is out of its field's range.
    [[noreturn]] virtual void FailToFit() { Fail("the number does not fit"); }
};

/// Takes values in the same shapes as `FieldReader` gives them.
class FieldWriter {
public:
    virtual ~FieldWriter() = default;

    virtual void WriteBool(bool value) = 0;
    virtual void WriteInteger(std::int64_t value) = 0;
    virtual void WriteUnsigned(std::uint64_t value) { WriteInteger(static_cast<std::int64_t>(value)); }
    virtual void WriteNumber(double value) = 0;
    virtual void WriteText(std::string_view value) = 0;
    virtual void WriteEnum(std::int64_t value, std::string_view name) = 0;
    virtual void WriteNumbers(const float* numbers, size_t count) = 0;
    virtual void WriteColor(const Color& value) = 0;
    virtual void WriteReference(EngineObject* object) = 0;
    virtual void WriteAsset(const std::shared_ptr<Asset>& asset) = 0;
    virtual void WriteBinding(const Binding& binding) = 0;
    virtual void WriteNull() { WriteText(""); }
    virtual void WriteValue(const void* value, const FieldType& type);
    virtual void WriteList(size_t count, const std::function<void(size_t index, FieldWriter&)>& item) = 0;
    virtual void WriteGroup(const std::function<void(FieldVisitor&)>& visitFields) = 0;
};

/// Where references lead in a copy: to the copy inside the cloned part, unchanged outside.
class CloneMap {
public:
    virtual ~CloneMap() = default;
    virtual EngineObject* Find(EngineObject* original) const = 0;
    /// Copies share data assets unless told otherwise.
    virtual std::shared_ptr<DataAsset> FindAsset(const std::shared_ptr<DataAsset>& original) const { return original; }
};

/// How values of one C++ type are read, written, copied and tested.
struct FieldType {
    const std::type_info& type;
    void (*read)(void* value, FieldReader& reader);
    void (*write)(const void* value, FieldWriter& writer);
    void (*copy)(void* to, const void* from, const CloneMap& map);
    /// Nothing is there: no reference, no text, no items.
    bool (*isEmpty)(const void* value);
    // None where the type can't.
    std::shared_ptr<void> (*make)() = nullptr;
    void (*move)(void* to, void* from) = nullptr;
};

inline void FieldReader::ReadValue(void* value, const FieldType& type) { type.read(value, *this); }
inline void FieldWriter::WriteValue(const void* value, const FieldType& type) { type.write(value, *this); }

template <class T>
const FieldType& FieldTypeOf();

enum class FieldUse { Optional, Required };

/// An operation that a class lists.
struct OperationType {
    /// `void` when it takes none.
    const std::type_info& argument;
    /// `text` is the argument from the template, empty when none is given. Without a target it is only read, which
    /// raises when it is wrong.
    void (*call)(EngineObject* target, const std::string& text);
};

class FieldVisitor {
public:
    virtual ~FieldVisitor() = default;

    template <class T>
    void Field(std::string_view name, T& value) {
        VisitField(name, &value, FieldTypeOf<T>(), FieldUse::Optional);
    }

    /// A field that the object can't work without: the template checker reports it when it is empty.
    template <class T>
    void Required(std::string_view name, T& value) {
        VisitField(name, &value, FieldTypeOf<T>(), FieldUse::Required);
    }

    /// An operation with no argument, or one that reads from text (text, bool, number, enumeration).
    template <auto Method, class T>
    void Operation(std::string_view name, T* owner);

protected:
    virtual void VisitField(std::string_view name, void* value, const FieldType& type, FieldUse use) = 0;
    virtual void VisitOperation(std::string_view name, EngineObject* owner, const OperationType& operation) = 0;
};

/// Reads an operation's argument.
template <class T>
T ParseArgument(const std::string& text);

// ---------------------------------------------------------------------------------------------------------------------

namespace Detail {

template <class T>
concept HasFields = requires(T value, FieldVisitor& visitor) { value.VisitFields(visitor); };

/// A type that saves one value inside it in its own place.
template <class T>
concept Wrapper = requires(T value) { value.SavedValue(); };

template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
    using Target = T;
};

template <class T>
struct IsShared : std::false_type {};
template <class T>
struct IsShared<std::shared_ptr<T>> : std::true_type {
    using Target = T;
};

template <class T>
inline constexpr bool IsDataAsset = false;
template <class T>
inline constexpr bool IsDataAsset<std::shared_ptr<T>> = std::derived_from<T, DataAsset> || !std::derived_from<T, Asset>;

template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<std::vector<T>> : std::true_type {};

template <class T>
inline constexpr bool IsOptional = false;
template <class T>
inline constexpr bool IsOptional<std::optional<T>> = true;

template <class T>
inline constexpr size_t kNumbersOf = std::is_same_v<T, Vector2>   ? 2
                                     : std::is_same_v<T, Vector3> ? 3
                                     : std::is_same_v<T, Rect>    ? 4
                                                                  : 0;

template <NamedEnum E>
std::span<const EnumEntry<std::int64_t>> EnumNumbers() {
    static const auto numbers = [] {
        std::vector<EnumEntry<std::int64_t>> all;
        for (const auto& entry : EnumEntries<E>())
            all.push_back({static_cast<std::int64_t>(entry.value), entry.name, entry.description});
        return all;
    }();
    return numbers;
}

template <class T>
void ReadField(T& value, FieldReader& reader) {
    if constexpr (std::is_same_v<T, bool>) {
        value = reader.ReadBool();
    } else if constexpr (std::is_same_v<T, std::uint64_t>) {
        value = reader.ReadUnsigned();
    } else if constexpr (std::is_integral_v<T>) {
        const std::int64_t number = reader.ReadInteger();
        if (!std::in_range<T>(number))
            reader.FailToFit();
        value = static_cast<T>(number);
    } else if constexpr (std::is_floating_point_v<T>) {
        value = static_cast<T>(reader.ReadNumber());
    } else if constexpr (std::is_same_v<T, std::string>) {
        value = reader.ReadText();
    } else if constexpr (NamedEnum<T>) {
        value = static_cast<T>(reader.ReadEnum(EnumNumbers<T>()));
    } else if constexpr (std::is_same_v<T, Color>) {
        value = reader.ReadColor();
    } else if constexpr (kNumbersOf<T> > 0) {
        reader.ReadNumbers(reinterpret_cast<float*>(&value), kNumbersOf<T>);
    } else if constexpr (IsRef<T>::value) {
        using Target = typename IsRef<T>::Target;
        value = As<Target>(
            reader.ReadReference(typeid(Target), [](EngineObject* object) { return As<Target>(object) != nullptr; }));
    } else if constexpr (IsShared<T>::value) {
        using Target = typename IsShared<T>::Target;
        const std::shared_ptr<Asset> asset = reader.ReadAsset(typeid(Target));
        value = std::dynamic_pointer_cast<Target>(asset);
        if (asset && !value)
            reader.Fail("this is no " + ShortTypeName<Target>());
    } else if constexpr (std::is_same_v<T, Binding>) {
        value = reader.ReadBinding();
    } else if constexpr (Wrapper<T>) {
        if constexpr (std::is_same_v<decltype(value.SavedValue()), std::string&>)
            value.SavedValue() = reader.ReadName();
        else
            ReadField(value.SavedValue(), reader);
        if constexpr (requires { value.AfterRead(); })
            value.AfterRead();
    } else if constexpr (IsOptional<T>) {
        using Content = typename T::value_type;
        bool isThere = !reader.IsNull();
        if constexpr (NamedEnum<Content>)
            isThere = isThere && reader.HasMember(typeid(Content), EnumNumbers<Content>());
        if (!isThere) {
            value.reset();
        } else if (value) {
            reader.UpdateValue(&*value, FieldTypeOf<Content>());
        } else {
            Content content{};
            reader.ReadValue(&content, FieldTypeOf<Content>());
            value = std::move(content);
        }
    } else if constexpr (IsList<T>::value) {
        T list; // a list that can't be read to its end leaves the old one
        reader.ReadList([&](FieldReader& item) {
            typename T::value_type element{};
            item.ReadValue(&element, FieldTypeOf<typename T::value_type>());
            list.push_back(std::move(element));
        });
        value = std::move(list);
    } else {
        static_assert(HasFields<T>, "This type can't be saved: give it a VisitFields");
        reader.ReadGroup([&](FieldVisitor& visitor) { value.VisitFields(visitor); });
        if constexpr (requires { value.AfterRead(); })
            value.AfterRead();
    }
}

/// The double with the fewest digits that reads back as the same float: 0.1 stays 0.1.
double ShortestDouble(float value);
inline double ShortestDouble(double value) { return value; }

template <class T>
void WriteField(const T& value, FieldWriter& writer) {
    if constexpr (std::is_same_v<T, bool>)
        writer.WriteBool(value);
    else if constexpr (std::is_same_v<T, std::uint64_t>)
        writer.WriteUnsigned(value);
    else if constexpr (std::is_integral_v<T>)
        writer.WriteInteger(static_cast<std::int64_t>(value));
    else if constexpr (std::is_floating_point_v<T>)
        writer.WriteNumber(ShortestDouble(value));
    else if constexpr (std::is_same_v<T, std::string>)
        writer.WriteText(value);
    else if constexpr (NamedEnum<T>)
        writer.WriteEnum(static_cast<std::int64_t>(value), EnumName(value));
    else if constexpr (std::is_same_v<T, Color>)
        writer.WriteColor(value);
    else if constexpr (kNumbersOf<T> > 0)
        writer.WriteNumbers(reinterpret_cast<const float*>(&value), kNumbersOf<T>);
    else if constexpr (IsRef<T>::value)
        writer.WriteReference(As<EngineObject>(value.Get()));
    else if constexpr (IsShared<T>::value)
        writer.WriteAsset(std::dynamic_pointer_cast<Asset>(value));
    else if constexpr (IsList<T>::value)
        writer.WriteList(value.size(), [&](size_t i, FieldWriter& item) {
            const typename T::value_type element = value[i];
            item.WriteValue(&element, FieldTypeOf<typename T::value_type>());
        });
    else if constexpr (IsOptional<T>)
        value ? writer.WriteValue(&*value, FieldTypeOf<typename T::value_type>()) : writer.WriteNull();
    else if constexpr (std::is_same_v<T, Binding>)
        writer.WriteBinding(value);
    else if constexpr (Wrapper<T>)
        WriteField(const_cast<T&>(value).SavedValue(), writer);
    else {
        T& group = const_cast<T&>(value); // a visit changes nothing while it writes
        if constexpr (requires { group.BeforeWrite(); })
            group.BeforeWrite();
        writer.WriteGroup([&](FieldVisitor& visitor) { group.VisitFields(visitor); });
    }
}

template <class T>
void CopyField(T& to, const T& from, const CloneMap& map);

/// Copies the fields of a nested group in two walks: the second one follows the first one's order.
class GroupCopy {
public:
    template <class T>
    static void Copy(T& to, const T& from, const CloneMap& map) {
        GroupCopy copy(map);
        copy.CopyGroup([&](FieldVisitor& visitor) { const_cast<T&>(from).VisitFields(visitor); },
                       [&](FieldVisitor& visitor) { to.VisitFields(visitor); });
    }

private:
    explicit GroupCopy(const CloneMap& map) : _map(map) {}
    void CopyGroup(const std::function<void(FieldVisitor&)>& from, const std::function<void(FieldVisitor&)>& to);

    const CloneMap& _map;
};

template <class T>
void CopyField(T& to, const T& from, const CloneMap& map) {
    if constexpr (IsRef<T>::value) {
        using Target = typename IsRef<T>::Target;
        to = As<Target>(map.Find(As<EngineObject>(from.Get())));
    } else if constexpr (IsList<T>::value) {
        to.clear();
        to.reserve(from.size());
        for (const typename T::value_type& element : from) {
            typename T::value_type copy{};
            FieldTypeOf<typename T::value_type>().copy(&copy, &element, map);
            to.push_back(std::move(copy));
        }
    } else if constexpr (IsOptional<T>) {
        to.reset();
        if (from)
            FieldTypeOf<typename T::value_type>().copy(&to.emplace(), &*from, map);
    } else if constexpr (IsDataAsset<T>) {
        const auto asset = std::dynamic_pointer_cast<DataAsset>(from);
        to = from && !asset ? from // nobody knows how to copy another object behind an interface
                            : std::dynamic_pointer_cast<typename T::element_type>(map.FindAsset(asset));
    } else if constexpr (std::is_same_v<T, Binding>) {
        to = {map.Find(from.target), from.operation, from.argument};
    } else if constexpr (Wrapper<T>) {
        CopyField(to.SavedValue(), const_cast<T&>(from).SavedValue(), map);
    } else if constexpr (HasFields<T>) {
        if constexpr (requires { to.BeforeWrite(); })
            const_cast<T&>(from).BeforeWrite();
        GroupCopy::Copy(to, from, map);
        if constexpr (requires { to.AfterRead(); })
            to.AfterRead();
    } else {
        to = from;
    }
}

template <class T>
bool IsFieldEmpty(const T& value) {
    if constexpr (IsRef<T>::value || IsShared<T>::value || IsOptional<T>)
        return !value;
    else if constexpr (std::is_same_v<T, std::string> || IsList<T>::value)
        return value.empty();
    else if constexpr (Wrapper<T>)
        return IsFieldEmpty(const_cast<T&>(value).SavedValue());
    else
        return false;
}

template <class Method>
struct MethodTraits;
template <class C, class R>
struct MethodTraits<R (C::*)()> {
    using Class = C;
    using Argument = void;
};
template <class C, class R>
struct MethodTraits<R (C::*)() const> : MethodTraits<R (C::*)()> {};
template <class C, class R, class A>
struct MethodTraits<R (C::*)(A)> {
    using Class = C;
    using Argument = std::remove_cvref_t<A>;
};

} // namespace Detail

template <class T>
const FieldType& FieldTypeOf() {
    static const FieldType type{
        typeid(T),
        [](void* value, FieldReader& reader) { Detail::ReadField(*static_cast<T*>(value), reader); },
        [](const void* value, FieldWriter& writer) { Detail::WriteField(*static_cast<const T*>(value), writer); },
        [](void* to, const void* from, const CloneMap& map) {
            Detail::CopyField(*static_cast<T*>(to), *static_cast<const T*>(from), map);
        },
        [](const void* value) { return Detail::IsFieldEmpty(*static_cast<const T*>(value)); },
        [] {
            std::shared_ptr<void> (*make)() = nullptr;
            if constexpr (std::is_default_constructible_v<T>)
                make = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };
            return make;
        }(),
        [] {
            void (*move)(void*, void*) = nullptr;
            if constexpr (std::is_move_assignable_v<T>)
                move = [](void* to, void* from) { *static_cast<T*>(to) = std::move(*static_cast<T*>(from)); };
            return move;
        }(),
    };
    return type;
}

template <auto Method, class T>
void FieldVisitor::Operation(std::string_view name, T* owner) {
    using Argument = typename Detail::MethodTraits<decltype(Method)>::Argument;
    static const OperationType type{typeid(Argument), [](EngineObject* target, const std::string& text) {
                                        auto* self = static_cast<T*>(target);
                                        if constexpr (std::is_void_v<Argument>) {
                                            if (self)
                                                (self->*Method)();
                                        } else {
                                            auto argument = ParseArgument<Argument>(text);
                                            if (self)
                                                (self->*Method)(std::move(argument));
                                        }
                                    }};
    VisitOperation(name, owner, type);
}

/// Copies every saved field of one object to another of the same class.
void CopyFields(EngineObject& to, const EngineObject& from, const CloneMap& map);

/// Calls the operation that `target` lists under `name`; false when it lists none.
bool CallOperation(EngineObject& target, std::string_view name, const std::string& argument = {});

template <class T>
T ParseArgument(const std::string& text) {
    if constexpr (std::is_same_v<T, std::string>) {
        return text;
    } else if constexpr (std::is_same_v<T, bool>) {
        if (text != "true" && text != "false")
            throw FormatException("'" + text + "' is neither true nor false");
        return text == "true";
    } else if constexpr (NamedEnum<T>) {
        if (const auto value = ParseEnum<T>(text))
            return *value;
        throw FormatException("'" + text + "' is no " + ShortTypeName<T>());
    } else {
        static_assert(std::is_arithmetic_v<T>);
        return static_cast<T>(ParseArgument<double>(text));
    }
}

template <>
double ParseArgument<double>(const std::string& text);

} // namespace Engine
